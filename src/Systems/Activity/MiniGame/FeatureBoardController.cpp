/*
 * Runs a board game whose prize can be a feature played in another theme, and takes the player
 * there and back. The feature is collected from the board or from the inbox, and both ways meet in
 * tryEnterActTheme(), which waits for the theme's packages before it enters. leaveActTheme()
 * writes a record under REWARD_EXTRA_DATA_KEY; comeBack() clears it on the way to the former
 * theme, while recoverToLobbyDialog() uses it to reopen the board or the inbox. A bought higher
 * bet waits in purchaseCallback_ until the entry has begun or failed.
 */
#include "src/Systems/Activity/MiniGame/FeatureBoardController.h"

#include "engine/scene/Screen.h"
#include "src/Common/CurrentScene.h"
#include "src/Controllers/Download/ThemeDownloads.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/SlotGameTheme/core/ThemeEntrance.h"
#include "src/Systems/Activity/Boards/Dialogs/FeatureNoticeDialog.h"
#include "src/Systems/Activity/Boards/FeatureBetRow.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/CommonRewards/Balance.h"
#include "src/Systems/CommonRewards/PurchaseBtn.h"
#include "src/Systems/CommonUI/Theme_Board_BaseConfig.h"
#include "src/Systems/Inbox/InboxControl.h"
#include "src/Systems/Lobby/LobbyControl.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/UI/LoadingMark.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/SpineTools.h"

namespace {

constexpr const char* kFeatureMail = "1"; // the `prize_type` of a feature, and its field in `prize_dict`

} // namespace

FeatureBoardDescriptor::FeatureBoardDescriptor(const GameFacts& facts, std::string activityName,
                                               std::string events, const std::string& popups)
    : MiniGameDescriptor(featureBoard(facts, std::move(activityName), std::move(events), popups))
{
    // The names are built from `popups`: with "Yarn", the record's key is
    // "extra.Yarn_Reward_Extra_Data" and REMIND_DIALOG stands for "Yarn_RemindDialog".
    REWARD_EXTRA_DATA_KEY = "extra." + popups + "_Reward_Extra_Data";
    for (auto [key, dialog] : {std::pair("REMIND_DIALOG", "_RemindDialog"),
                               {"TIP_DIALOG", "_TipDialog"},
                               {"RESUME_FEATURE_DIALOG", "_ResumeFeatureDialog"},
                               {"BUY_BET_DIALOG", "_BuyBetDialog"}})
        popupNameEnum[key] = popups + dialog;
}

// The base reads the descriptor before features_ moves it away, since bases are initialized before
// members.
FeatureBoardController::FeatureBoardController(FeatureBoardDescriptor descriptor)
    : MiniGameController(descriptor), features_(std::move(descriptor))
{
    if (!features_.collectCommand.empty())
        onGranted(
            features_.collectCommand,
            [this](const Value& reply) {
                // tellReply() stands first so that it runs for each reply. Where it returns false,
                // the collection still finishes if the board leaves without a state.
                if (tellReply(reply) || features_.leavesWithoutState) collect_.finish();
            },
            Refusal::noState);
    onEvent(EVENTNAMES::THEME_BOARD::JUDGE_SPECIAL_TOP,
            [this](const Value& request) { judgeActSpecialTop(request); });
    onEvent(EVENTNAMES::LOBBY::ON_SCENE_ENTER, [this](const Value&) { recoverToLobbyDialog(); });
    onEvent(EVENTNAMES::THEME::ON_ENTER_THEME_READY, [this](const Value&) {
        // Makes up for a tip that found no sidebar. The debt is cleared before the call, because
        // showSwitchTip() may have to note it again.
        if (std::exchange(owesSwitchTip_, false)) showSwitchTip();
    });
    addFeatureDialogs();
}

void FeatureBoardController::addFeatureDialogs()
{
    // A dialog is added only if the game has a popup for its key. The one about tokens also needs
    // a threshold above 0, as checkRemindPlay() does.
    auto add = [this](const char* key, FeatureNoticeDialog::Subject subject) {
        if (!hasDialog(key)) return;
        addDialog(key, [this, subject](const Value&) {
            return std::make_shared<FeatureNoticeDialog>(*this, subject);
        });
    };
    add("RESUME_FEATURE_DIALOG", FeatureNoticeDialog::Feature);
    add("BUY_BET_DIALOG", FeatureNoticeDialog::HigherBet);
    if (features_.remindThreshold > 0) add("TIP_DIALOG", FeatureNoticeDialog::Tokens);
    add("REMIND_DIALOG", FeatureNoticeDialog::Boost);
}

// --- Moves ---

bool FeatureBoardController::storeMove(const Value& reply) const
{
    bool isStored = tellReply(reply);
    // If the state holds no number for the board's currency, the balance is refreshed, whether or
    // not the reply was stored.
    if (!state()[descriptor().currency].isNumber()) Balance::getInstance().refresh();
    return isStored;
}

void FeatureBoardController::receiveMove(const Value& reply, std::string_view event) const
{
    if (!storeMove(reply)) return;
    // Listeners get the reply with its activity_data emptied, after storeMove() has seen the
    // whole. The deep copy leaves the caller's reply as it was.
    Value outcome = reply.deepCopy();
    outcome.set("activity_data", {});
    EventCenter::pushEvent(eventName(event), outcome);
}

// --- The inbox ---

int FeatureBoardController::getMailFeatureState() const
{
    return static_cast<int>(getMailData()["prize_dict"][kFeatureMail].integer());
}

bool FeatureBoardController::checkIsActMailActive() const
{
    constexpr int kPlayed = 1;
    // The field has to exist, so that a mail without a feature does not pass for one that is still
    // to be played.
    return getMailData()["prize_dict"].has(kFeatureMail) && getMailFeatureState() != kPlayed;
}

Value FeatureBoardController::getMailFeature() const
{
    // The qualified call uses this class's own test, even if a subclass has another of that name.
    if (!FeatureBoardController::checkIsActMailActive()) return {};
    Value told = getMailData()["features"][1];
    return {{"count", told["fg_num"]}, {"bet", told["bet"]}};
}

// `entered` is run once the way to the theme has begun, and dropped if the prize is refused or the
// wait for it fails. checkBuyHighBet() relies on hearing one of the two.
void FeatureBoardController::requestCollectMailFeature(Once<> entered)
{
    auto enter = [this, entered](const Prize& answer) {
        answer.isRefused() ? entered.drop() : tryEnterActTheme(entered, true);
    };
    requestCollectInboxReward(LoadingMark::until<Prize>(enter, [entered] { entered.drop(); }), kFeatureMail);
}

// --- To the theme ---

void FeatureBoardController::requestCollectFeature(Once<> entered)
{
    // The handler set up in the constructor finishes collect_, and the way to the theme starts
    // from there.
    collect_.send(
        features_.collectCommand, Value::table(),
        LoadingMark::until<>([this, entered] { tryEnterActTheme(entered); }, [entered] { entered.drop(); }));
}

bool FeatureBoardController::checkActRewardThemeDownloadEnd() const
{
    return ThemeDownloads::checkThemeLoadingImgAndCodeDownloadEnd(features_.REWARD_THEME_ID);
}

void FeatureBoardController::registerActRewardThemeDownloadEnd(Once<bool> ready) const
{
    // Packages that are here already are answered for within this call. Otherwise the download
    // starts and the answer comes later, with false if the wait is given up.
    if (checkActRewardThemeDownloadEnd()) return ready(true);
    ThemeDownloads::StartThemeDownload(features_.REWARD_THEME_ID);
    std::vector<PopupEntry::Package> packages;
    for (const char* type : {"theme_loading", "theme_loading2"})
        packages.push_back({type, features_.REWARD_THEME_ID});
    auto stay = [ready] { ready(false); };
    PopupController::getInstance().waitForPackages(packages, true,
                                                   {[ready](bool isHere) { ready(isHere); }, stay});
}

void FeatureBoardController::tryEnterActTheme(const Once<>& entered, bool isFromMail)
{
    isFromMail_ = isFromMail;
    registerActRewardThemeDownloadEnd([this, entered](bool isHere) {
        int theme = features_.REWARD_THEME_ID;
        // From the lobby the entry counts as under way at once; from a theme, toNewPlayScene()
        // decides. If the packages did not come, or the player is in neither place, `entered` is
        // dropped.
        bool isUnderWay = isHere && CurrentScene::isInLobby();
        if (isUnderWay)
            LobbyThemeControl::getInstance().enterTheme(theme, "Lobby");
        else if (isHere && CurrentScene::inTheme())
            isUnderWay = ThemeEntrance::getInstance().toNewPlayScene(
                theme, "Theme", [this](const Once<>& next) { comeBack(next); });
        isUnderWay ? entered() : entered.drop();
        // Lets a waiting purchase go on, whether or not the theme is being entered.
        checkBuyHighBetCallback();
    });
}

// --- And back ---

void FeatureBoardController::leaveActTheme(bool toBoard) const
{
    // Exactly one of Act and Mail is true, which tells recoverToLobbyDialog() where to lead. The
    // record is written before the event that allows the player to leave.
    DataCenter::set(features_.REWARD_EXTRA_DATA_KEY,
                    {{"bActive", true}, {"Act", toBoard}, {"Mail", !toBoard}});
    EventCenter::pushEvent(EVENTNAMES::THEME::ALLOW_QUIT_THEME);
}

/// To the theme that the player came from.
void FeatureBoardController::comeBack(const Once<>& next)
{
    // The board is opened right here. A record left in place could open it a second time when the
    // lobby is next entered.
    DataCenter::set(features_.REWARD_EXTRA_DATA_KEY, {});
    if (!checkIsActActive()) return next();
    // `next` runs when the board closes and also when its callback is dropped, so the way to the
    // former theme does not depend on the board.
    openMainDialog({{"style", 1}}, {[next](const Value&) { next(); }, [next] { next(); }});
}

void FeatureBoardController::recoverToLobbyDialog()
{
    // Read and cleared together, so that one record serves one entry into the lobby. An ordinary
    // entry finds nothing in it and passes the branches below.
    Value record = DataCenter::get(features_.REWARD_EXTRA_DATA_KEY);
    DataCenter::set(features_.REWARD_EXTRA_DATA_KEY, {});
    checkBuyHighBetCallback();
    if (record["Act"].boolean() && checkIsActActive()) openMainDialog({{"style", 3}, {"bAutoShow", true}});
    if (record["Mail"].boolean()) {
        // When the mail's feature is no longer open, the inbox is brought up to date. Its popup
        // comes back only if the board wants that and there is still mail data.
        if (!checkIsActMailActive()) InboxControl::getInstance().updateInboxData(true);
        if (features_.comesBackToInbox && !getMailData().empty())
            PopupController::getInstance().addDialogToPopupFront(InboxControl::kPopup);
    }
    if (record["bActive"].boolean() && features_.hasLobbyTransition) showFakeToLobbyTrans();
}

/// Covers the lobby for a moment, while the event's screen opens.
void FeatureBoardController::showFakeToLobbyTrans() const
{
    constexpr int kAboveAll = 10000;
    constexpr float kCoverHeight = 690; // of the skeleton's disc
    auto* cover = SpineTools::addSpineAnimation(
        *Stage::shared().scene(), {.file = LobbyControl::getLobbyTransition(),
                                   .animateName = "animation1",
                                   .pos = {Screen::width() / 2, Screen::height() / 2},
                                   .zOrder = kAboveAll,
                                   .isRetain = true,
                                   .completeCallback = [](Skeleton& played, const std::string& animation) {
                                       // The end of animation1 leaves the cover in place, as
                                       // animation2 is queued behind it.
                                       if (animation == "animation2") played.run(removeSelf());
                                   }});
    if (!cover) return;
    // The disc has to reach the corners, so it is scaled by the screen's diagonal: 1280 by 720
    // gives about 1469, and 1469 / 690 is a scale of about 2.13.
    cover->setScale(Vec2{Screen::width(), Screen::height()}.length() / kCoverHeight);
    cover->queue("animation2", false);
}

// --- The higher bet ---

Value FeatureBoardController::getHighBetOffer() const
{
    Value offer = state()["buy_bet"];
    // An offer needs both a price and a bet above 0. Anything else gives an empty value, at which
    // buyHighBet() stops.
    return PurchaseBtn::priceOf(offer) > 0 && offer["bet"].number() > 0 ? offer : Value();
}

void FeatureBoardController::buyHighBet()
{
    Value offer = getHighBetOffer();
    if (!offer) return;
    auto check = [this](const Value& purchase, const Value& collected, const Once<>& next) {
        return checkBuyHighBet(purchase, collected, next);
    };
    PurchaseControl::getInstance().betterBuy(
        {.item_id = offer["item_id"].integer(),
         .prizeType = getActivityName(),
         .payment_link_coins = offer["benefits"]["payment_link_coins"].number(),
         .register_key = {kBuyHighBet},
         .register_func = {{kBuyHighBet, check}}});
}

bool FeatureBoardController::checkBuyHighBet(const Value&, const Value&, const Once<>& next)
{
    // Kept so that the purchase can go on later, from whichever step ends the way to the theme.
    purchaseCallback_ = next;
    auto collect = [this](bool isHere) {
        if (!isHere) return checkBuyHighBetCallback();
        // Success needs no step here, because tryEnterActTheme() calls checkBuyHighBetCallback()
        // itself. The drop covers a collection that fails before getting that far.
        Once<> entered([] {}, [this] { checkBuyHighBetCallback(); });
        // While the event runs the feature is collected from the board, and after that from the
        // mail.
        checkIsActActive() ? requestCollectFeature(entered) : requestCollectMailFeature(entered);
    };
    registerActRewardThemeDownloadEnd(collect);
    return true;
}

// --- Reminders and the switch ---

bool FeatureBoardController::checkRemindPlay() const
{
    // A threshold of 0 turns the reminder off; without the first test, a player with no tokens
    // would reach it. With a threshold of 50, 50 tokens are enough and 49 are not.
    return features_.remindThreshold > 0 && getToken() >= features_.remindThreshold;
}

void FeatureBoardController::openTipDialog()
{
    openDialogByKey("TIP_DIALOG", {}, {}, OpenStyle::Tail);
}

void FeatureBoardController::openRemindDialog(const Value& data, Once<Value> callback)
{
    openDialogByKey("REMIND_DIALOG", data, std::move(callback), OpenStyle::Tail);
}

void FeatureBoardController::showSwitchTip()
{
    auto& sidebar = ActivitySidebarController::getInstance();
    // With no sidebar to show it, the tip is owed, and the constructor's handler tries again when
    // a theme is ready.
    owesSwitchTip_ = !sidebar.getSideBarNode();
    if (!owesSwitchTip_) sidebar.addTips(getActivityName() + "_switch", {{"is_switch", true}});
}

void FeatureBoardController::judgeActSpecialTop(const Value& remoteSpawnConfig)
{
    Value spawn = remoteSpawnConfig["spawnSpecialTopFunc"],
          param = remoteSpawnConfig["actItemConstructParam"];
    // The request goes unanswered unless the board has a boost text, the request brings both its
    // function and its parameter, and the game is unlocked and can be played.
    if (features_.boostText.empty() || !spawn || !param || !getIsActUnlock() || !canPlay()) return;
    spawn(Value(std::shared_ptr<Object>(createActSpecialTop(param))));
}

std::shared_ptr<Node> FeatureBoardController::createActSpecialTop(const Value&)
{
    // The row is built from the controller alone; the request's parameter only has to be present.
    return std::make_shared<FeatureBetRow>(*this);
}
