/*
 * Holds the client's own tabs of the events center as static tables, with the rules that decide
 * whether a row is listed, what its caption says and which package it needs. Each table is built
 * on its first use and then stays, but its rows carry functions, so captions and conditions are
 * asked anew when the controller rebuilds its pages. Small helpers turn the names of services and
 * activities into such functions; larger ones combine the player's level, server time and saved
 * marks. A row's content stays a name until node_file() turns it into a factory.
 */
#include "src/Systems/Activity/ActivityCenter/ActivityCenterConfig.h"

#include "engine/core/Clock.h"
#include "engine/io/Store.h"
#include "src/Common/DeviceFlags.h"
#include "src/Common/ServerClock.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Ports/Ads.h"
#include "src/Ports/BonusCenter.h"
#include "src/Ports/Cashback.h"
#include "src/Ports/Challenge.h"
#include "src/Ports/ChargeBonus.h"
#include "src/Ports/Collection.h"
#include "src/Ports/Friends.h"
#include "src/Ports/Painting.h"
#include "src/Ports/Services.h"
#include "src/Ports/Store.h"
#include "src/Ports/Tickets.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/Generic/ActivityLook.h"
#include "src/Systems/Community/CommunityController.h"
#include "src/Systems/Community/FaceBook/FaceBookControl.h"
#include "src/Systems/FeatureStorage/FeatureStorageController.h"
#include "src/Systems/Stamp/StampControl.h"
#include "src/Systems/VIP/VIPController.h"

#include <cmath>

namespace ActivityCenterConfig {

// Asks the name once and works on that text, so a factory made from a class path no longer depends
// on this Content or on what its rule would answer later. The lookup sees only what is known at
// the time of the call; for a package that arrives afterwards it has to be made again.
ClassRegistry::Factory Content::node_file() const
{
    std::string path = name();
    // Here the name is an activity and not a class path, so the class is looked up by the activity
    // together with a fixed class name.
    if (kind == PageOfActivity) return ActivityPackages::getObjectClass(path, "ActivityCenterDialog");
    // Module and PackageClass share this lookup. They differ in isInBuild(): a package class is
    // listed before it is registered, which is why it can be absent here.
    if (!ClassRegistry::has(path)) return {};
    return [path](const Value& data, Once<> closed) {
        return ClassRegistry::create(path, data, std::move(closed));
    };
}

namespace {

constexpr double kDaySeconds = 86'400;
using Test = std::function<bool()>;

// The activity's name serves for the content only. The row's download key is given separately and
// may differ, as with halloween_crazy_offer in the package halloween_deal_and_adv.
Content pageOf(const char* activity)
{
    return {Content::PageOfActivity, activity};
}

Content inPackage(const char* path)
{
    return {Content::PackageClass, path};
}

// Wraps a yes-or-no service as a row's condition, asked at each call and not when the table is
// built. The pointer itself is captured, so the text must live as long as the table; a string
// literal does.
Test service(const char* question)
{
    return [question] { return Services::isTrue(question); };
}

// The same with the answer turned round, for rows that stay until something is done. An answer
// that is not true lists the row.
Test unlessService(const char* question)
{
    return [question] { return !Services::isTrue(question); };
}

int playerLevel()
{
    return User::getInstance().getLevel();
}

// Server time is in milliseconds, while the saved stamps and login times here are in seconds.
// Rounding down gives whole seconds: 1,999 becomes 1.
double serverSeconds()
{
    return std::floor(ServerClock::getServerTime() / 1000);
}

// --- Offers ---

Text crazyOr(const char* caption)
{
    // The deal's state is read whenever the caption is asked, so one row can change its text
    // between two rebuilds. In states 2 to 7 a crazy deal replaces the festival's caption; in
    // state 8 the festival keeps its own even if the deal is crazy.
    return [caption] {
        int state = Ports::Store::getDealState();
        return Ports::Store::isCrazyDeal() && state >= 2 && state <= 7 ? "Crazy\nOffer" : caption;
    };
}

// Gives both the package and the page's activity in the row of the crazy offer, so the two stay in
// step.
std::string crazyOfferKey()
{
    return Services::value("festivalDeals.getCrazyOfferKey").text();
}

std::string webStoreCaption()
{
    // One of the two prizes is enough for the coin caption, and their amounts are not looked at.
    // With neither, the other caption is used.
    Value prize = DataCenter::get("user.activity_data.40134.prize");
    return prize.has("cash") || prize.has("coins") ? "Go Coins\nGo Web Store" : "Go Wild\nGo Web Store";
}

// --- New and returning players ---

bool isMissionPassReduced()
{
    // Both reductions must hold at once, and state 3 of the pass rules the tab out even then.
    return Services::isTrue("MissionPassControl.isReductionPrice") &&
           Services::isTrue("MissionPassControl.isReductionPriceFourWeek") &&
           Services::value("MissionPassControl.getMissionPassState") != 3;
}

// For players in their first seven days, from level 2, whose pass state is known and not above 0.
bool isNewMissionPassSeason()
{
    auto& hub = ActivityCenterControl::getInstance();
    Value state = Services::value("MissionPassControl.getMissionPassState");
    // No answer from the service is kept apart from state 0: the first hides the tab, the second
    // allows it. The row also gives way while the hub can play either of the two activities named
    // here.
    if (!state.exists() || state.number() > 0 || hub.canPlay("pass_rush_offer_triple") ||
        hub.canPlay("mission_pass_season"))
        return false;
    Value registered = DataCenter::get("user.flogin");
    // A started day counts as a whole one. At 6.2 days after the first login this gives 7 and the
    // tab is still listed; at 7.1 it gives 8 and the tab is gone. The user's own day count is used
    // only without a login time.
    double days = registered ? std::ceil((serverSeconds() - registered.number()) / kDaySeconds)
                             : User::getInstance().getRegisterDays();
    return days <= 7 && playerLevel() >= 2;
}

bool isRookieRushOn()
{
    // The level needed comes from the configuration, with 2 as the value to fall back on. It is
    // not asked for while the rush is unavailable.
    return Services::isTrue("rookieRichesRushCtl.isAvailable") &&
           playerLevel() >= Services::value("NewUserLevelConfig.newbie_push_map").number(2);
}

const char* rookieRushCaption()
{
    return Services::value("rookieRichesRushCtl.getData")["act_type"].toNumber() == 1 ? "Comeback\nRush"
                                                                                      : "Rookie Riches\nRush";
}

// --- Notices and slots ---

/// It stays for the rest of the day on which an address was bound.
bool isEmailWanted()
{
    // The default is one second before the start of the day, so a player with an address but no
    // saved time fails the comparison. With a day starting at 1,000, a time of 1,000 or later
    // keeps the tab, while the default of 999 drops it.
    auto dayStart = static_cast<int64_t>(User::getInstance().getLastDayTs());
    return DataCenter::get("user.email_login").text().empty() ||
           dayStart <= libMM::getIntegerForKey("bind_email_success_time", dayStart - 1);
}

/// Once a speed is chosen, the page stays for the rest of that day, if the player has seen it.
bool isSpinSpeedNews()
{
    auto chosen = static_cast<double>(Store::shared().integer("set_speed_of_spin_time"));
    // Numbers the days by the local calendar, because the zone is added before dividing. With a
    // zone of 3,600, the times 82,000 and 83,000 fall on days 0 and 1 although they are only 1,000
    // seconds apart.
    auto dateOf = [](double time) { return std::floor((time + Clock::zone()) / kDaySeconds); };
    // A speed of 0 means none was chosen yet, and then neither the seen mark nor the date matters.
    return chosen == 0 || (Store::shared().integer("has_see_speed_of_spin") == 1 &&
                           dateOf(serverSeconds()) == dateOf(chosen));
}

bool hasComingSlots()
{
    // Two conditions that are independent of each other: the login must report no address error,
    // and the hub must have something to announce. Without announcements the tab is left out
    // instead of showing an empty page.
    return !LoginControl::getInstance().userIPError() &&
           !ActivityCenterControl::getInstance().getComingSoonAdData().empty();
}

bool isBirthdayWanted()
{
    // The tab goes as soon as a birthday is stored, even while editing is still allowed.
    return Services::isTrue("VvipControl.isCanEditBirthday") && DataCenter::get("user.vvip") == 1 &&
           DataCenter::get("user.birthday").text().empty();
}

bool isPostcardNews()
{
    // The level is tested first, so below level 5 neither quest service is asked.
    return playerLevel() >= 5 && Services::value("questCtl.hasResourceListConfigured", "quest_preview") &&
           Services::isTrue("questCtl.isNextLevelPostShow");
}

// --- The card collection ---

const char* collectionCaption()
{
    constexpr double kReleased = 1'711'598'399;
    // A missing login time takes the release moment itself as its default. That is not earlier
    // than the release, so such a player gets the caption for newcomers.
    return DataCenter::get("user.flogin").number(kReleased) < kReleased ? "Collection\nReleased"
                                                                        : "Collection\nUnlocked";
}

/// Whole days until the new set of this number opens; below 0 since it did.
double daysUntilSet(int set)
{
    // Rounds away from zero on both sides, then puts the sign back. 90,000 seconds ahead gives 2
    // and 90,000 seconds past gives -2; rounding up directly would turn the second into -1 and
    // stretch the time for which a set counts as new.
    double left = ServerClock::getTsLeftTimeNew(Ports::Collection::getOpenTime(set));
    return std::copysign(std::ceil(std::abs(left) / kDaySeconds), left);
}

bool isNextSetNear()
{
    int stage = Ports::Collection::getNewSetState();
    // The state is the number of sets reached, so the next one is a step higher. The count is
    // compared first, since after the last set there is no next one whose opening could be asked.
    return stage < Ports::Collection::getNewSetCount() && daysUntilSet(stage + 1) <= 3;
}

/// A set that opened long ago stays news until the player has been in the album.
bool areSetsNews()
{
    // Limits the state to the number of sets, so that no opening time is asked for a set beyond
    // the last.
    int latest = std::min(Ports::Collection::getNewSetState(), Ports::Collection::getNewSetCount());
    if (!Ports::Collection::isAvailable()) return false;
    // The latest set counts for three days after opening: 250,000 seconds ago rounds to -3 and
    // passes, 260,000 rounds to -4 and does not. After that the saved stamp decides, and the set
    // is news until the stamp equals its opening time exactly. With latest at 0 there is no set to
    // ask about.
    return isNextSetNear() ||
           (latest > 0 && (daysUntilSet(latest) >= -3 ||
                           static_cast<double>(libMM::getIntegerForKey("collection_last_unlock_ts")) !=
                               Ports::Collection::getOpenTime(latest)));
}

// The key doubles as the fallback: without a resource key for the season, the package is the one
// named by the key itself. It is looked up at each call, so a change of season needs no new table.
Text seasonPackage(const char* key)
{
    return [key] { return Ports::Collection::getSeasonResourceKey(key).value_or(key); };
}

} // namespace

// clang-format off
const Rows& front_activities()
{
    // The order of the rows is the order of the tabs. The number after the condition is the act_id
    // by which a tab can be found and remembered; rows without one have 0. std::cref makes a row
    // call the port itself, not a copy taken when the table was built.
    static const Rows rows = {
        {"Buckback\nBonanza", "buckback_bonanza", inPackage("buckback_bonanza/ActivityCenterDialog"), std::cref(Ports::Cashback::isAvailable), 1032},
        {"Mission Pass\nUp to 40% OFF", "mission_pass_new", "Systems/Mission/MissionPass/New/MPEndAdActivityCenterDialog", isMissionPassReduced, 1092},
        {"Link Pay\nSuper Bonus", "bonus_center_trigger", pageOf("bonus_center_trigger"), std::cref(Ports::BonusCenter::isTriggerPaidShow), 1093},
        {"Welcome Back\nParty", "user_back_4", inPackage("user_back_4/ActivityCenterDialog"), service("UserBackController.isUserBack4")},
        {"All Slot\nUnlocked", "charge_bonus", "Systems/ChargeBonus/AllUnLockMission", std::cref(Ports::ChargeBonus::canPlayAllUnLock), 1090},
        {"Buy 1\nGet 6 Free", "welcome_back", "Systems/WelcomeBack/Week/ActivityCenterDialog", service("BackWeekControl.canPlay"), 1034},
        {"Welcome Back\nPass", "welcome_back", "Systems/WelcomeBack/Pass/ActivityCenterDialog", service("BackPassControl.canPlay"), 1033},
        {"Level Road\nto Glory", "roadMap", "Systems/RoadMap/ActivityCenterPromoDialog", service("roadMapCtl.isShowLobbyAdv")},
        {rookieRushCaption, "rookie_riches_rush", pageOf("rookie_riches_rush"), isRookieRushOn},
        {"Riches\nPass", "guide_pass", "Systems/UserGuide/UserGuidePass/GuidePassCenterDialog", service("guideCtl.isPassAvailable"), 999},
        {"Double Ad\nRewards", "double_ad_rewards", "Systems/Advantisement/DoubleAdRewardsCenterDialog", std::cref(Ports::Ads::isDoubleAdRewardsOn)},
    };
    return rows;
}

const Rows& back_activities()
{
    // Follows the server's running activities and precedes the deal. Both rows have ids of their
    // own, so findPage() can lead to them.
    static const Rows rows = {
        {"Level Up\nFaster", "charge_bonus", "Systems/ChargeBonus/ExpDoubleMission", std::cref(Ports::ChargeBonus::canPlayExpDouble), 1091},
        {"Mission Pass\nNew Season", "mission_pass_season", pageOf("mission_pass_season"), isNewMissionPassSeason, 1002},
    };
    return rows;
}

const Rows& event_activities()
{
    // The 0 and the nullptr only fill the places before hasContent. The tab's red point therefore
    // uses the default name, default_commontips, and is held back while hasCoins answers no.
    static const Rows rows = {
        {"Get More\nFree Coins", "commontips", "Systems/Community/ActivityCenterCommunity", [] { return CommunityController::getInstance().checkIsPopup(); }, 0, nullptr, CommunityController::hasCoins},
    };
    return rows;
}

const std::map<std::string, Row>& dealConfig()
{
    // The keys must match the names that dealPopupName() gives; a name without a row means no deal
    // tab. The rows carry no act_id, because the controller sets the common deal id. Their package
    // also matters for comparison: a running activity with the same one takes the deal's place.
    static const std::map<std::string, Row> rows = {
        {"crazy_offer_popup", {"Crazy\nOffer", crazyOfferKey, {Content::PageOfActivity, crazyOfferKey}}},
        {"deal_special_popup", {"Special\nOffer", "store", "Systems/Deal/ActivityCenterDeal"}},
        {"starter_pack3_main_popup", {"Starter\nPack", "starter_pack2", "Systems/Deal/ActivityCenterStarterPack"}},
        {"starter_pack_main_popup", {"Starter\nPack", "starter_pack2", "Systems/Deal/ActivityCenterStarterPack"}},
        {"saint_patricks_offer_popup", {"ST. Patrick's Day\nOffer", "saint_patricks_offer", pageOf("saint_patricks_offer")}},
        {"easter_offer_popup", {"Easter Offer", "easter_offer", pageOf("easter_offer")}},
        {"halloween_crazy_offer_popup", {"TRICK OR\nTREAT", "halloween_deal_and_adv", pageOf("halloween_crazy_offer")}},
        {"black_friday_new_popup", {"Black Friday\nOffer", "black_friday_new", pageOf("black_friday_new")}},
        {"thanksgiving_sale_popup", {"Thanksgiving\nsale", "thanksgiving_sale", pageOf("thanksgiving_sale")}},
        {"cai_shen_offer_popup", {"Cai Shen\nOffer", "cai_shen_offer", pageOf("cai_shen_offer")}},
    };
    return rows;
}

const std::map<int, Row>& specialActivityConfig()
{
    // Consulted for page 1 only, by the server's activity id. A row here replaces the caption sent
    // by the server, and if its class is not in the build the activity gets no tab at all, not a
    // general page. No row has a condition, since the server's record already decides when the
    // activity runs.
    static const std::map<int, Row> rows = {
        {40006, {crazyOr("4TH of JULY\nOffer"), "independence_day_offer", pageOf("independence_day_offer")}},
        {40010, {crazyOr("Labor Day Offer"), "labor_crazy_deal", pageOf("labor_crazy_deal")}},
        {40014, {crazyOr(" TRICK OR\nTREAT"), "halloween_deal_and_adv", pageOf("halloween_crazy_offer")}},
        {40016, {"Thanksgiving\nSale", "thanksgiving_sale", pageOf("thanksgiving_sale")}},
        {40022, {"Black Friday\nOffer", "black_friday_new", pageOf("black_friday_new")}},
        {40032, {"Cai Shen\nOffer", "cai_shen_offer", pageOf("cai_shen_offer")}},
        {40134, {webStoreCaption, "c_act_40134", pageOf("c_act_40134")}},
        {50019, {[] { return "Card Rush\nSeason " + std::to_string(Ports::Collection::getSeason()); }, seasonPackage("collection_season"), pageOf("collection_season")}},
        {50021, {"Card Rush\nEnds Soon ", seasonPackage("collection_season_end"), pageOf("collection_season_end")}},
        {50025, {"Stamp Season\nEnds Soon", [] { return "stamp_season_end_" + std::to_string(StampControl::getInstance().getSeason()); }, pageOf("stamp_season_end")}},
        {50034, {"Champion\nTournament", "quest_tournament", "Systems/Quest/Tournament/ActivityCenterPromotion"}},
        {50080, {"Vexa Lumo\nBucks!", "ticket_inbox", "Systems/Store/Ticket/TicketBucksDialog"}},
        {50085, {"Daily Rewards\nin WhatsApp", "follow_rewards_whatsapp", "Systems/Community/WhatsApp/ActivityCenterWhatsapp"}},
    };
    return rows;
}

const Rows& slotConfig()
{
    // Empty braces in the place of the condition mean always listed. The names give fixed keys for
    // the red points, independent of the package. The list size of the feature storage serves as
    // hasContent: at 0 the tab stays but has no red point, and any other number counts as yes.
    static const Rows rows = {
        {[] { return ActivityLook::of("zezu_rerez_intro").title; }, "common_theme", "Systems/Activity/ActivityCenter/ActivityCenterRaroDozuvNode", {}, 2001, "zezu_rerez"},
        {"Coming\nSoon", "lobby", "Systems/Activity/ActivityCenter/ActivityCenterComingNode", hasComingSlots, 0, "coming_slot"},
        {"Games\nto Finish", "feature_storage_center", "Systems/Activity/ActivityCenter/FeatureStorageCenterDialog", {}, 0, "feature_storage_center", FeatureStorageController::getFeatureListNum},
        {"Faster Speed\nof Spin", "speed_of_spin", "Systems/Activity/ActivityCenter/ActivityCenterFasterSpeedOfSpin", isSpinSpeedNews, 0, "faster_speed_of_spin"},
    };
    return rows;
}

const Rows& eventConfig()
{
    // Theme surveys are put in behind the first listed row, so whichever row that is keeps the
    // front place. Conditions written as lambdas must end in a bool, hence the double negation
    // around the questionnaire's answer. Captions that depend on a state are rules too, and can
    // change while the row stays listed.
    static const Rows rows = {
        {"Vexa Lumo\nBucks!", "ticket_inbox", "Systems/Store/Ticket/TicketBucksDialog", std::cref(Ports::Tickets::isConversionTargetUser)},
        {"Take our\nSurvey", "high_value", "Systems/Questionnaire/HighValue/ActivityDialogs", [] { return !!Services::value("QuestionnaireController.isQuestionnaireActive", 4); }},
        {"Wealth\nVault", "wealth_vault", "Systems/WealthVault/WealthVaultCenterDialog", service("wealthVaultCtl.isAvailable"), 998},
        {"Celebrate\nYour Birthday", "vvip_regist_birthday", "Systems/Community/Vvip/VvipRegistBirthdayDialog", isBirthdayWanted},
        {[] { return libMM::getIntegerForKey("is_quest_new_or_old_user") == 1 ? "Quest\nLaunched" : "Quest\nUnlocked"; }, "quest_ad", "Systems/Quest/Promotion/QuestAdDialog", [] { return playerLevel() >= 5 && !Services::isTrue("questCtl.checkFirstFinishTask"); }},
        {[] { return Services::value("questCtl.isNextLevelPostShow")["is_open"] ? "New Postcard\nReleased" : "New Postcard\nis Coming"; }, "quest_preview", "Systems/Quest/PreView/QuestPreViewDialog", isPostcardNews},
        {"Union Rewards\n Awaits!", "winner_union_promotion", "Systems/WinnerUnion/ActCenter/UnlockDialog", [] { return Services::isTrue("winnerUnionCtl.isAvailable") && !Services::isTrue("winnerUnionCtl.checkJoinClub"); }},
        {collectionCaption, "collection", "Systems/Collection/Ad/ActivityCenterDialog", [] { return Ports::Collection::isAvailable() && libMM::getIntegerForKey("collection_ad_guide") != 1; }},
        {[] { return isNextSetNear() ? "New Sets\nAre Coming" : "New Sets\nReleased"; }, "collection", "Systems/Collection/Offer/ActivityCenterDialog", areSetsNews},
        {[] { return ActivityLook::of("bingo_and_painting").title; }, "bingo_and_painting", pageOf("bingo_and_painting"), std::cref(Ports::Painting::isAvailable)},
        {"Exchange Card\nSafely", "collection", "Systems/Collection/Offer/ExchangeActivityCenterDialog", [] { return playerLevel() >= 30; }},
        {"Play With\nFriends", "inbox", "Systems/Inbox/ActivityCenterDialog", std::cref(Ports::Friends::isNewToFriends)},
        {"Digger\nWinner", "digger_winner", "Systems/DiggerWinner/DiggerWinnerActivityCenter", service("diggerWinnerCtl.canPlay")},
        {"Magic\nAlchemy", "magic_alchemy", "Systems/MagicAlchemy/MagicAlchemyActivityCenter", service("magicAlchemyCtl.canPlay")},
        {"Super\nChallenge", "super_challenge", "Systems/SuperChallenge/SuperChallengeActivityCenter", service("superChallengeCtl.canPlay")},
        {[] { return Ports::Challenge::isGuideMode() ? "First Star\nChallenge" : "Crown\nChallenge"; }, "challenge", "Systems/Challenge/ActivityCenterDialog", std::cref(Ports::Challenge::canPlay)},
        {"New Feature\nPiggy Smash", "smash_ad", pageOf("smash_ad"), [] { return Services::value("SafeHeistControl.getOnceSettled") == 0; }},
        {"Login\nBonus", "loginBonus3", "Systems/LoginBonus/ActivityCenterLoginBonus", [] { return Services::value("LoginBonusControl.getLoginBonusVersion") == "loginBonus3"; }},
        {"VIP Boost\nActivated", "vip_vboost", "Systems/Vip/ActivityCenterBoosterActivate", [] { return VIPController::getInstance().isVipBoostAvailable(); }},
    };
    return rows;
}

const Rows& noticeConfig()
{
    // Every row needs a name here: listNotices() makes a string_view of it, which must not be
    // built from a null pointer. Being listed by the server is not enough, as the row's own
    // condition still applies. The id 50085 lets the WhatsApp tab be found by number; the
    // notification row loses its red point, but not its place, once notifications are on.
    static const Rows rows = {
        {"VVIP", "vvip", "Systems/Community/Vvip/ActivityCenterDialog", [] { return Services::isTrue("VvipControl.isVvip") && Services::value("VvipControl.getVvipState").number() < 3; }, 0, "VVIP"},
        {"Connect to\nFacebook", "facebook_new", "Systems/Community/FaceBook/FaceBookBindActivityCenter", [] { return !FaceBookControl::getInstance().isConnected(); }, 0, "FB"},
        {"Invite\n& Rewards", "invite_rewards", "Systems/InviiteRewards/ActivityCenterInvite", unlessService("InviteRewardsControl.isFinished"), 0, "IR"},
        {"Notifications", "notification", "Systems/Notification/ActivityCenterNotification", {}, 0, "NT", [] { return !DeviceFlags::isOpenNotifStatus(); }},
        {"Bind Your\nEmail", "collect_user_email", "Systems/Community/Email/ActivityCenterEmail", isEmailWanted, 0, "SF"},
        {"Super Group\non Facebook", "super_group", "Systems/Community/SuperGroup/ActivityCenterDialog", {}, 0, "SG"},
        {"Follow us\non Facebook", "guide_attention_fb", "Systems/Inbox/GuideAttention/ActivityCenterFb", {}, 0, "FUF"},
        {"Daily Rewards\nin WhatsApp", "follow_rewards_whatsapp", "Systems/Community/WhatsApp/ActivityCenterWhatsapp", {}, 50085, "DRW"},
        {"Follow us\non Twitter", "guide_attention_twitter", "Systems/Inbox/GuideAttention/ActivityCenterTwitter", {}, 0, "FUT"},
        {"Follow us\non Instagram", "guide_attention_ins", "Systems/Inbox/GuideAttention/ActivityCenterIns", {}, 0, "FUI"},
    };
    return rows;
}
// clang-format on

} // namespace ActivityCenterConfig
