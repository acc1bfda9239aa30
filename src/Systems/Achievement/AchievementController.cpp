/*
 * Ties the achievements to the server, to other features and to their screens. Replies to its own
 * commands have separate handlers, while the rest pass through onCheckOnCmdData, which announces
 * their news and requests the full data. The answer to that request refreshes the red points and
 * also opens the main screen if `opening_` is waiting. Collecting and buying go through the two
 * claims and then tellPaid, before the caller gets its prize; `saving_` waits in the same way for
 * an edited list of favourites.
 */
#include "src/Systems/Achievement/AchievementController.h"

#include "src/Common/CurrentScene.h"
#include "src/Common/Feature.h"
#include "src/Common/RunningTheme.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Network/Keeper.h"
#include "src/Network/Reports.h"
#include "src/Network/SystemController.h"
#include "src/Ports/Achievements.h"
#include "src/Systems/Achievement/Profile/ProfileEditNode.h"
#include "src/Systems/CommonRewards/Spending.h"
#include "src/Systems/Profile/ProfileControl.h"
#include "src/UI/Banner.h"
#include "src/UI/LoadingMark.h"

namespace {

namespace AchievementEvent = EVENTNAMES::ACHIEVEMENT;

constexpr const char *kInfo = "get_achievement_info", *kCollect = "collect_achievement_prize",
                     *kRedeem = "redeem_achievement_market", *kFavourites = "edit_favourite_achievement";
/// Their replies have handlers of their own.
constexpr std::string_view kOwnCommands[] = {kInfo, kCollect, kRedeem, kFavourites};

// Turns a dropped callback into a call with an empty prize, which counts as refused. This is how a
// request keeps the promise that its callback runs even when no reply comes.
Once<Prize> refusedWhenDropped(const Once<Prize>& done)
{
    return {[done](const Prize& prize) { done(prize); }, [done] { done(Prize()); }};
}

} // namespace

const Feature<AchievementController> achievementFeature;
const KeptBlock achievementBlock{"achievement"};

AchievementController::AchievementController()
{
    // A reply that comes after the player has left the theme has no reels to wait for.
    on("batch_spin", [this](const Value&) { setSpinState(CurrentScene::inTheme()); });
    // Hears the replies to all commands, so those that also have a handler below, such as "login",
    // are dealt with in both places.
    SystemController::getInstance().hearAll(
        *this, [this](const std::string& command, const Value& reply) { onCheckOnCmdData(reply, command); });
    on("login", [this](const Value& reply) {
        keepAnnouncementsFor(User::getInstance().getUserID());
        triggerAchievementResourceDownload();
        if (reply["new_ach"] || reply["new_theme_ach"])
            DownloadResource::setResourceListForceDownload(getFinishDialogResourceList(reply));
    });
    for (const char* command : {"enter_lobby", "reconnect"})
        on(command, [this](const Value&) { onEnterLobby(); });
    on("enter_theme", [this](const Value& reply) {
        auto running = CurrentScene::getThemeCtl<RunningTheme>();
        // Looks in `info.themeid`, then in `themeid`, then at the running theme, and ends at 0. A
        // reply with neither field, received while theme 42 runs, gives 42.
        int64_t theme =
            reply.at("info.themeid").integer(reply["themeid"].integer(running ? running->getThemeId() : 0));
        if (isDownloadResLevelAvailable()) prepareSlotsThemeLoadingResource(static_cast<int>(theme));
    });
    on(kInfo, &AchievementController::onGetAchievementInfo);
    on(kFavourites, &AchievementController::onEditFavouriteAchievement);

    onEvent(EVENTNAMES::USER::LEVEL, [this](const Value&) { triggerAchievementResourceDownload(); });
    onEvent(EVENTNAMES::USER::BLOCKS_REFRESHED,
            [](const Value&) { EventCenter::pushEvent(AchievementEvent::ON_RED_POINT_UPDATE); });
    onEvent(EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS, [this](const Value& pack) {
        // The name is taken out of the event as text, since the timer's call uses it after this
        // handler has returned.
        TimerCallFunc::addCallFunc([this, name = pack["down_key"].toText()] { onIconPackageArrived(name); },
                                   0, *this);
    });
    providePorts();
}

void AchievementController::providePorts()
{
    namespace ports = Ports::Achievements;
    ports::openMain.provide(*this, [this] { onEnterMain(); });
    ports::setSpinState.provide(*this, &AchievementController::setSpinState);
    ports::setEnterLobbyState.provide(*this, &AchievementController::setEnterLobbyState);
    ports::switchToManualMode.provide(*this, &AchievementController::switchToManualMode);
    // "front" is the one place that is recognised; another text or none means AtOnce. `pay_end`
    // and `LobbyState` cannot be passed here, so a call through this port leaves manual mode
    // unless a spin, a payout or an entrance blocks it.
    ports::switchToAutoMode.provide(*this, [this](const Value& options, const Once<>& next) {
        return switchToAutoMode({.isShow = options["isShow"].boolean(),
                                 .place = options["place"] == "front" ? OpenStyle::Front : OpenStyle::AtOnce,
                                 .collectToHeader = options["collectToHeader"].boolean()},
                                next);
    });
    ports::isHiddenAchievementUnlocked.provide(*this, [this](int index) {
        return isAchievementUnlocked({AchievementCategory::Hidden, index});
    });
    ports::sendUpdateSimpleAchievement.provide(*this, &AchievementController::sendUpdateSimpleAchievement);
}

void AchievementController::reset()
{
    // Clears the modes but not the waiting news, which is dropped at a login with a different user
    // id.
    resetAnnouncements();
}

// --- Replies ---

void AchievementController::onCheckOnCmdData(const Value& reply, const std::string& command)
{
    // Needed to prevent a loop as well: if the answer to `kInfo` carried news and went on from
    // here, onEnterLobby would send `kInfo` again, and its answer could do the same.
    if (std::ranges::count(kOwnCommands, command) > 0) return;
    // Done before the test for news, since a reply may change the block without announcing
    // anything.
    if (reply["achievement"].isTable()) EventCenter::pushEvent(AchievementEvent::ON_RED_POINT_UPDATE);
    if (!reply["new_ach"] && !reply["new_theme_ach"]) return;
    // The reply may tell of nothing but the news, while the screens need all that has been counted.
    onEnterLobby();
    announce(reply, command);
}

void AchievementController::onEnterLobby()
{
    // Asked for here as well as at login and at a level-up, so that packages the player has since
    // become entitled to are not left until the next login.
    triggerAchievementResourceDownload();
    Socket::getInstance().send(kInfo, Value::table());
}

/// Any reply is fresh enough for the main screen, whichever request it answers.
void AchievementController::onGetAchievementInfo(const Value& reply)
{
    // News in this answer is stored without being announced. It comes out with the next
    // announcement or call of switchToAutoMode.
    storePendingAchievementData(reply);
    EventCenter::pushEvent(AchievementEvent::ON_RED_POINT_UPDATE);
    // Opens the main screen if onEnterMain has asked for it. The data is in place by now, so the
    // screen starts with fresh figures.
    opening_.finish();
}

void AchievementController::tellPaid(const Value& reply, const char* event)
{
    // A figure that is not read as it was sent is damaged, and the server is asked again.
    Value block = reply["achievement"];
    // Compares the figure as sent with what the model reads back. A figure missing from the reply
    // is no damage: with token 120 in the reply and 100 read, the balance is refreshed, but
    // without a token in the reply nothing happens.
    auto isDamaged = [&block](const char* figure, const Value& read) {
        return block.has(figure) && block[figure] != read;
    };
    if (isDamaged("token", getToken()) || isDamaged("total_exp", getTotalExp()) ||
        isDamaged("collected", getPrivateLevelData()))
        Balance::getInstance().refresh();
    // Sent even after a refresh was requested, so the screens do not wait for the second answer.
    // Listeners get a copy of their own.
    EventCenter::pushEvent(event, reply.deepCopy());
}

void AchievementController::onEditFavouriteAchievement(const Value& reply)
{
    Value list = reply["achievement"]["favourite"];
    // Without a list `saving_` is not finished, so sendEditFavouriteAchievement still treats the
    // save as unanswered.
    if (!list.isTable()) return;
    EventCenter::pushEvent(AchievementEvent::ON_EDIT_FAVOURITE_ACHIEVEMENT, list.deepCopy());
    EventCenter::pushEvent(AchievementEvent::ON_RED_POINT_UPDATE);
    saving_.finish();
}

// --- Requests ---

void AchievementController::sendCollectAchievementPrize(const AchievementKey& key, Once<Prize> done)
{
    // The level keeps a request that is sent twice from collecting the next one too.
    auto item = getState(key);
    Once<Prize> answered = refusedWhenDropped(done);
    // The event goes out before the caller's callback, and a refused prize causes no event at all.
    auto paid = [this, answered](const Prize& prize) {
        if (!prize.isRefused()) tellPaid(prize.reply(), AchievementEvent::ON_COLLECT_ACHIEVEMENT_PRIZE);
        answered(prize);
    };
    // An achievement without a state is sent with level 0. If the claim drops the request, the
    // drop is passed on and reaches `done` as a refused prize.
    collect_.send({{"ach_key", key.text()}, {"level", item ? item->cur_level : 0}},
                  {paid, [answered] { answered.drop(); }});
}

void AchievementController::sendCollectItem(const MarketItem& item, int count, Once<Prize> done)
{
    // A background that cannot be redeemed is refused at once, without a request and without
    // involving Spending.
    if (item.type == MarketItem::Type::Background &&
        !ProfileControl::getInstance().canRedeemProfileItem(item.field(), item.index))
        return done(Prize());
    // The item's field name is the key and its index the value. A normal item bought three times
    // adds a `count` of 3; other types are sent without a count.
    Value fields{{item.field(), item.index}};
    if (item.type == MarketItem::Type::Normal) fields.set("count", count);
    Once<Prize> answered = refusedWhenDropped(done);
    auto paid = [this, answered, item](const Prize& prize) {
        if (!prize.isRefused()) {
            // Marked before tellPaid, so that a screen redrawing on the event already finds the
            // item owned.
            if (item.ownedList())
                ProfileControl::getInstance().markProfileItemOwned(item.field(), item.index);
            tellPaid(prize.reply(), AchievementEvent::ON_REDEEM_ACHIEVEMENT_MARKET);
        }
        answered(prize);
    };
    // Spending is given a way to read the tokens, the handler of the result and the step that
    // sends the request. That last step holds `fields` by reference, so it must run before this
    // method returns and must not be kept for later.
    Spending::getInstance().start([this] { return getToken(); },
                                  Once<Prize>{paid, [answered] { answered.drop(); }},
                                  [&](const Once<Prize>& asked) { redeem_.send(fields, asked); });
}

void AchievementController::sendEditFavouriteAchievement(const Favourites& favourites)
{
    saving_.take().cancel(); // this list replaces one that still waits
    Value list = Value::table();
    // An empty place is sent as an empty text, which keeps the others in position: a first and a
    // third favourite go out as three entries with "" in the middle.
    for (const auto& key : favourites) list.add(key ? key->text() : "");
    // Silence does not prove failure. If the stored favourites already equal the list, it was
    // saved, and the event that the missing reply would have caused is sent from here.
    auto unanswered = [list] {
        if (!DataCenter::get("user.achievement.favourite").sameAs(list))
            return Banner::show("That could not be saved. Please try again.");
        EventCenter::pushEvent(AchievementEvent::ON_EDIT_FAVOURITE_ACHIEVEMENT, list);
    };
    // The success handler is empty because onEditFavouriteAchievement has already sent the events
    // when it finishes `saving_`.
    saving_.send(kFavourites, {{"favourite", list}}, {[] {}, unanswered});
}

void AchievementController::sendUpdateSimpleAchievement(const std::string& key)
{
    // A stored progress of -1 stops the report. Nothing waits for the answer here; news in it
    // arrives through onCheckOnCmdData like that of other commands.
    if (getAchievementData()["missions"][key]["progress"] == -1) return;
    Socket::getInstance().send("update_simple_achievement", {{"ach_key", key}});
}

int AchievementController::getAchievementGuide() const
{
    return static_cast<int>(getAchievementData()["guide"].integer(kNoGuide));
}

void AchievementController::setGuideFlag(int step)
{
    // Stored on the client first, so the step does not depend on an answer to the report.
    DataCenter::set("user.achievement.guide", step);
    Reports::getInstance().send("get_guide_info", {{"gtype", "achievement"}, {"step", step}});
}

// --- Screens ---

void AchievementController::onEnterMain(std::optional<OpenKey> at, const Once<>& callback)
{
    // A second tap while the answer is awaited sends nothing, and its callback runs at once
    // instead of waiting for the first one's screen.
    if (opening_.waiting()) return callback();
    Value data = at ? Value{{"ach_key", at->text()}} : Value::table();
    auto unanswered = [callback] {
        Banner::show("No answer yet. Please try again.");
        callback();
    };
    // The answer does not open the screen directly: onGetAchievementInfo finishes `opening_`,
    // which runs the first of these two functions. Without an answer the second shows the banner,
    // and the caller is still called back.
    opening_.send(
        kInfo, {{"open", 1}},
        LoadingMark::until<>([this, data, callback] { openAchievement(data, callback); }, unanswered));
}

void AchievementController::openAchievement(const Value& data, const Once<>& callback)
{
    // Checked again here because the popup may have been queued by other means while the answer
    // was on its way.
    if (PopupController::getInstance().checkPopupListHasAct(kMainPopup)) return callback();
    popupAchievementDialog(OpenStyle::Front, kMainPopup, data, callback);
    libMM::setIntegerForKey("achievement_enter_state", 1);
}

void AchievementController::openPersonalCenter(const Value& data, const Once<>& callback, OpenStyle place)
{
    popupAchievementDialog(place, "achievement_personal_center", data, callback);
}

void AchievementController::openFavouritesEditor()
{
    constexpr const char* kEditor = "achievement_edit_dialog";
    // An editor that is already open is left as it is, so repeated taps do not stack a second one
    // on it.
    if (!PopupController::getInstance().getDialogByKey(kEditor))
        popupAchievementDialog(OpenStyle::AtOnce, kEditor);
}

void AchievementController::addProfileFavourites(Node& place) const
{
    // Leaves `place` empty until achievements are open to the player.
    if (!isAvailable()) return;
    place.add(std::make_shared<ProfileEditNode>(getFavourites(), getPrivateLevelData())).letPlayerEdit();
}
