/*
 * Opens a mini-game's screens, and handles its inbox prizes, package files and music. showDialog()
 * downloads the package if the descriptor asks for it, then showGameDialog() and openMainDialog()
 * check in turn whether the game can be played, whether another game has to be chosen and whether
 * a multiplier is due, before the main dialog opens. Dialog keys become popup keys through
 * popupKeyOf(), both when a dialog is entered and when it is opened. The count of open dialogs is
 * shared: it holds back both the music's end and the work that waits for a closed board.
 */
#include "src/Systems/Activity/MiniGame/MiniGameController.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/DataCenter.h"
#include "src/Ports/MiniGames.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Inbox/InboxControl.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/PopupMusic.h"
#include "src/UI/SpineTools.h"

#include <cmath>

MiniGameController::MiniGameController(MiniGameDescriptor descriptor) : MiniGameTokens(std::move(descriptor))
{
    // The handler is virtual, so a game that overrides it receives the reply in its own version.
    on("collect_inbox_expired_prize", &MiniGameController::onReceiveInboxExpiredData);
}

MiniGameController* MiniGameController::find(std::string_view activityName)
{
    // The cast turns a controller of some other kind into null, so callers have one case to test.
    return dynamic_cast<MiniGameController*>(
        ActivityCenterControl::getInstance().getController(activityName));
}

MiniGameController* MiniGameController::find(int activityId)
{
    return find(ActivityQueries::getActivityName(activityId));
}

bool MiniGameController::isOnline()
{
    const Socket& socket = Socket::getInstance();
    return socket.isConnected() && socket.hasLoginBefore() && !socket.isReconnecting();
}

void MiniGameController::onBackWhileClosed(std::function<void()> back)
{
    // The count is read when the timer fires and not when the greeting arrives, so a dialog that
    // was counted in between still holds `back` off.
    auto callIfClosed = [this, back = std::move(back)] {
        if (getDialogCount() == 0) back();
    };
    for (const char* greeting : {"login", "reconnect", "enter_lobby"}) // whose other handlers come first
        on(greeting,
           [=, this](const Value&) { TimerCallFunc::addCallFunc(callIfClosed, 0.1, *this, "back"); });
}

// --- Entering ---

void MiniGameController::showDialog(const Value& data, Once<Value> callback, bool)
{
    if (canPlay() || !descriptor().downloadsFirst) return showGameDialog(data, std::move(callback));
    // The download's result is ignored because showGameDialog() asks canPlay() again, which also
    // covers an event that ended meanwhile.
    PopupController::getInstance().downloadMultiThenCallback(
        {{"system", getActivityName()}}, [this, data, callback](bool) { showGameDialog(data, callback); });
}

void MiniGameController::showGameDialog(const Value& data, Once<Value> callback)
{
    // yieldToChooser() opens the chooser as it answers, so it is asked only for games that
    // download first. `callback` runs here only if no chooser has opened.
    if (!canPlay()) {
        // A game that could not be downloaded still leads to the choice of another.
        if (!descriptor().downloadsFirst || !yieldToChooser()) callback({});
        return;
    }
    // The copy keeps the new `style` out of the caller's table.
    Value options = data.isTable() ? data.deepCopy() : Value::table();
    // Styles are numbered from 1: this finds the place of AtOnce in the game's own list and
    // overwrites any `style` the caller gave. A list of Front, AtOnce, Tail gives 2.
    options.set("style",
                std::ranges::find(descriptor().styles, OpenStyle::AtOnce) - descriptor().styles.begin() + 1);
    openMainDialog(options, std::move(callback));
}

void MiniGameController::openMainDialog(const Value& data, Once<Value> callback)
{
    auto placement = placementOf(data);
    // The placement is tested first, since yieldToChooser() may open a screen and must not do so
    // for a request that has no placement.
    if (!placement || yieldToChooser()) return;
    if (descriptor().closesEventsCenter == MiniGameDescriptor::ClosesCenter::Always)
        EventCenter::pushEvent(EVENTNAMES::ACTIVITY_CENTER::CLOSE);
    if (isNeedChooseMul()) {
        // Runs after this method has returned, so it holds copies. The popup's answer is not read:
        // openAfterChoice() asks the state whether a choice is still due.
        auto goOn = [this, data, callback, placement](const Value&) {
            openAfterChoice(data, callback, *placement);
        };
        return openAt(*placement, kChoosePopup, {{"act_type", getActId()}, {"act_data", data}}, goOn);
    }
    // With `opensOnce`, a main dialog that is already open stays as it is and no second one is
    // opened.
    if (!descriptor().opensOnce || !tryGetRecordMainDialog())
        openDialogByKey("MAIN_DIALOG", data, std::move(callback), *placement);
}

bool MiniGameController::yieldToChooser() const
{
    return descriptor().yieldsToChooser && Ports::MiniGames::openChooserIfAnyFinished();
}

void MiniGameController::openAfterChoice(const Value& data, Once<Value> callback, OpenStyle placement)
{
    if (isNeedChooseMul() || !canPlay()) return callback({}); // the player has left without choosing
    if (descriptor().closesEventsCenter == MiniGameDescriptor::ClosesCenter::AfterChoice)
        EventCenter::pushEvent(EVENTNAMES::ACTIVITY_CENTER::CLOSE);
    // Only the main dialog keeps the placement that was asked for. Another one, such as the
    // CHOOSE_LEVEL_DIALOG of a token board, follows the choice at once.
    if (descriptor().afterChoice != "MAIN_DIALOG") placement = OpenStyle::AtOnce;
    Value options = data.isTable() ? data.deepCopy() : Value::table();
    options.set("from", descriptor().choiceTag);
    openDialogByKey(descriptor().afterChoice, options, std::move(callback), placement);
}

std::shared_ptr<CreatorNode> MiniGameController::tryGetRecordMainDialog() const
{
    return PopupController::getInstance().getDialogByKey(descriptor().MAIN_DIALOG);
}

// --- Dialogs ---

std::string MiniGameController::popupKeyOf(std::string_view dialogKey) const
{
    // These two have descriptor fields of their own and are resolved before the map is searched. A
    // key found nowhere is returned unchanged, which lets callers pass a popup key directly.
    if (dialogKey == "MAIN_DIALOG") return descriptor().MAIN_DIALOG;
    if (dialogKey == "PROMO_DIALOG") return descriptor().PROMO_DIALOG;
    auto found = descriptor().popupNameEnum.find(dialogKey);
    return found == descriptor().popupNameEnum.end() ? std::string(dialogKey) : found->second;
}

void MiniGameController::addDialog(std::string_view dialogKey, MakeDialog make, const char* alsoNeeded) const
{
    // The entry keeps a copy of `make` and runs it each time the popup is created, long after the
    // constructor. Whatever `make` captures has to live as long as the entry.
    PopupEntry entry{
        .create = [make](const std::string&, const Value& data) { return make(data); },
        .packages = {{"system", getActivityName()}, {"system", "game_boards"}, {"system", "activity_common"}},
        .mode = PopupEntry::Mode::WaitCanSkip};
    if (alsoNeeded) entry.packages.push_back({"system", alsoNeeded});
    // Uses the same translation as openDialogByKey(), so both reach the same popup from one dialog
    // key.
    PopupController::getInstance().mergePopupConfig(popupKeyOf(dialogKey), std::move(entry));
}

void MiniGameController::openDialogByKey(std::string_view dialogKey, const Value& data, Once<Value> callback,
                                         OpenStyle placement) const
{
    openAt(placement, popupKeyOf(dialogKey), data, std::move(callback));
}

void MiniGameController::showInfoDialog(const Value& data, Once<Value> callback, bool overlap) const
{
    if (!canPlay()) return callback({});
    openDialogByKey("RULE_DIALOG", data, std::move(callback), overlap ? OpenStyle::AtOnce : OpenStyle::Front);
}

void MiniGameController::onClickChooseMultiStar() const
{
    openDialogByKey("RULE_DIALOG", {{"startIndex", descriptor().RULE_DIALOG_START_INDEX}});
}

// --- The inbox ---

Value MiniGameController::getMailData() const
{
    // Entries are keyed by the activity's id as text. The copy lets callers change what they get
    // without touching the DataCenter.
    Value mail = DataCenter::get("user.inbox_expired_prize")[std::to_string(getActId())];
    return mail.isTable() ? mail.deepCopy() : Value::table();
}

void MiniGameController::requestCollectInboxReward(Once<Prize> answered, std::string_view prize_type,
                                                   int collect_type) const
{
    InboxControl::getInstance().sendCollectExpire(
        {{"id", getActId()}, {"prize_type", prize_type}, {"collect_type", collect_type}},
        std::move(answered));
}

void MiniGameController::onReceiveInboxExpiredData(const Value& reply)
{
    if (reply["inbox_expired_prize"][std::to_string(getActId())].has("prize_dict"))
        EventCenter::pushEvent(eventName("COLLECT_INBOX_REWARD"));
}

// --- The package's files ---

std::string MiniGameController::packagePath(std::string_view folder, std::string_view name) const
{
    // No separator is added between the parts, so `folder` has to end in a slash.
    return "activities/" + getActivityName() + "/" + std::string(folder) + std::string(name);
}

std::string MiniGameController::getChooseModeCoinsIconPath() const
{
    const std::string& own = descriptor().chooseModeCoins;
    return own.empty() ? "game_boards/nopack/chest.png" : getPicturePath(own);
}

void MiniGameController::loadCardMulNode(Node& node, Badge type, std::optional<double> mul) const
{
    constexpr double kHighAbove = 15;
    auto* label = node.find<Label>("Label_Mul");
    if (!label) label = node.find<Label>("Label_Ratio");
    auto* ground = node.find<Sprite>("Sprite_Bg");
    if (!label || !ground) return;
    // Rounded before the comparison, so that the picture agrees with the text: a factor of 1.154
    // reads +15% and keeps its ground, while 1.2 reads +20% and gets the high one.
    double percent = std::round((mul.value_or(getCardMul()) - 1) * 100);
    if (type == Badge::Ratio) label->setText(format("+%.0f%%", percent));
    if (percent <= kHighAbove) return;
    std::string frame = packagePath("textures/", descriptor().highBonusPicture);
    // The sheet is named after the frame's folder, so `badges/high.png` needs
    // `textures/badges.plist`. It is loaded before the sprite asks for the frame.
    Sheets::load(frame.substr(0, frame.rfind('/')) + ".plist");
    ground->setPicture("#" + frame);
}

std::string MiniGameController::getSpinePath(std::string_view name) const
{
    // A name that the descriptor does not list is taken as the file name itself.
    std::string listed = BaseActController::getSpinePath(name);
    return packagePath("spines/", listed.empty() ? name : listed);
}

Skeleton* MiniGameController::createSpine(std::string_view name, Node& node, Vec2 pos) const
{
    auto found = descriptor().spines.find(name);
    if (found == descriptor().spines.end()) return nullptr;
    // These bind by position, so they have to follow the order of the struct's fields.
    const auto& [path, animation, z, loops, isKept, isShared] = found->second;
    // A shared skeleton's path is used as written; any other is looked up in the game's package. A
    // looping one is retained even if it is not marked as kept.
    return SpineTools::addSpineAnimation(node, {.file = isShared ? path : getSpinePath(path),
                                                .animateName = animation,
                                                .pos = pos,
                                                .zOrder = z,
                                                .isLoop = loops,
                                                .isRetain = loops || isKept});
}

// --- Music ---

void MiniGameController::playBgMusic()
{
    // The flag lets the first dialog start the music and makes further calls do nothing until
    // recoverLastMusic() clears it.
    if (!std::exchange(playing_music, true))
        PopupMusic::playBgMusic(*this, packagePath("sounds/", descriptor().music));
}

void MiniGameController::recoverLastMusic()
{
    // A closing dialog has to call reduceDialogCount() before this. With two open, the first to
    // close leaves a count of 1 and the music plays on.
    if (descriptor().musicOutlastsDialogs && dialog_count > 0) return;
    if (std::exchange(playing_music, false)) PopupMusic::recoverLastMusic(*this);
}

void MiniGameController::playLoop(std::string_view name) const
{
    if (!name.empty()) Jukebox::playMusic(name, {.resPath = packagePath("sounds/", ""), .loop = true});
}

void MiniGameController::stopMusic(std::string_view name)
{
    if (!name.empty()) Jukebox::stopMusic(name); // an empty name would stop the music
}
