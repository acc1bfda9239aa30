/*
 * Lists activities whose download depends on the player's situation, each with a condition to ask.
 * The conditions read the player's stored data, the activity's controller or the state of its
 * package, and change nothing. Rows store the functions themselves, so a condition is judged when
 * it is called and not when the table is built. Nothing here starts a download; the table is only
 * handed out.
 */
#include "src/Controllers/Download/DownloadController.h"
#include "src/Model/DataCenter.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityController.h"

namespace ActivityTables {

namespace {

// Names for the last two columns, so that a row reads without counting booleans. Rows that stop
// earlier take the defaults of ConditionalActivity.
constexpr bool kOnLoading = true, kLater = false, kOwnPackageOnly = true;

// The one place that builds this path, shared by the two prize conditions: for 50040 it is
// "user.inbox_expired_prize.50040".
Value expiredPrizeOf(const ConditionalActivity& row)
{
    return DataCenter::get("user.inbox_expired_prize." + std::to_string(row.ActivityId));
}

// Any entry counts, whatever it contains, so a prize left over from an ended activity is enough.
bool hasExpiredPrize(const ConditionalActivity& row)
{
    return expiredPrizeOf(row).exists();
}

// Stricter than hasExpiredPrize: an entry that lacks the field "prize" passes there but not here.
bool hasLotteryPrize(const ConditionalActivity& row)
{
    return expiredPrizeOf(row).has("prize");
}

// Both halves are needed: the activity can be played, yet its package still has to be downloaded.
// Once the package is there, the condition turns false by itself.
bool runsWithoutPackage(const ConditionalActivity& row)
{
    return ActivityCenterControl::getInstance().canPlay(row.ActivityName) &&
           DownloadController::getInstance().needDownload(DOWNLOAD_TYPE::SYSTEM, row.ActivityName);
}

// Asks only whether any state is stored for the activity, not what it says. An empty state counts
// as none.
bool hasState(const ConditionalActivity& row)
{
    return !DataCenter::get("user.activity_data." + std::to_string(row.ActivityId)).empty();
}

bool hasUnfinishedDeal(const ConditionalActivity& row)
{
    return ActivityCenterControl::isDealUnfinished(row.ActivityId);
}

// The controller decides. An activity that has none yet answers false instead of failing.
bool wantsToPopUp(const ConditionalActivity& row)
{
    auto* controller = ActivityCenterControl::getInstance().getController(row.ActivityName);
    return controller && controller->checkCanPopupOnEnterLobby();
}

// The row is ignored, and the parameter is there to fit the column's type. What counts is a gift
// in the list whose "log_id" is 60001, so a second row with this condition would get the same
// answer as the first.
bool hasGiftInInbox(const ConditionalActivity&)
{
    constexpr int kOfferGift = 60001;
    for (const auto& [key, gift] : DataCenter::get("user.gift_list").fields())
        if (gift["log_id"] == kOfferGift) return true;
    return false;
}

// The stored purchase names a single activity, so this holds just for the row whose id equals it;
// for 40166 the field must be 40166.
bool hasUnfinishedPurchase(const ConditionalActivity& row)
{
    return DataCenter::get("user.disconnections.store.act_id") == row.ActivityId;
}

} // namespace

const std::vector<ConditionalActivity>& ConditionalActivityConfig()
{
    // Names and ids are not unique. "feast_day_pass_2026", "confetti_day_pass_2026" and
    // "beer_festival_pass_2026" each stand here twice: once for an expired prize with the default
    // flags, and once for stored state, on loading and for their own package only. Code that
    // searches by name or id must therefore expect more than one row, and a change to one of a
    // pair leaves the other as it was.
    static const std::vector<ConditionalActivity> rows = {
        {"gow_act", 5002902, hasExpiredPrize},
        {"easter_day_sign", 5003304, runsWithoutPackage, kOnLoading},
        {"st_patricks_sign", 5003204, runsWithoutPackage, kOnLoading},
        {"st_patricks_pass", 5003203, runsWithoutPackage, kOnLoading},
        {"sp_day_mini_game", 5003202, runsWithoutPackage, kOnLoading},
        {"easter_mini_game", 5003302, hasExpiredPrize},
        {"father_day_pass", 5003903, hasExpiredPrize},
        {"lucky_lottery", 50040, hasLotteryPrize, kOnLoading},
        {"independence_day_pass", 5004103, hasExpiredPrize},
        {"summer_pass", 5004203, hasExpiredPrize},
        {"summer_mini_game", 5004202, hasExpiredPrize},
        {"lucky_clover_mini_game", 5006202, hasExpiredPrize},
        {"balloon_day_pass", 5004303, hasExpiredPrize},
        {"boxing_pass", 5005603, hasExpiredPrize},
        {"ski_fun_pass", 5005903, hasExpiredPrize},
        {"mother_day_pass_2026", 5006903, hasExpiredPrize},
        {"father_day_pass_2026", 5007303, hasExpiredPrize},
        {"confetti_day_pass_2026", 5007803, hasExpiredPrize},
        {"beer_festival_pass_2026", 5008303, hasExpiredPrize},
        {"sp_day_pass_2026", 5006203, hasExpiredPrize},
        {"feast_day_pass_2026", 5006603, hasExpiredPrize},
        {"shell_bounty", 5007004, hasExpiredPrize},
        {"xmax_long_pass_2026", 5007703, hasExpiredPrize},
        {"labor_day_pass2", 5004603, hasExpiredPrize},
        {"moon_mini_game", 5004702, hasExpiredPrize},
        {"mid_autumn_pass", 5004703, hasExpiredPrize},
        {"mid_autumn_pass_2026", 5008703, hasExpiredPrize},
        {"beer_pass", 5004803, hasExpiredPrize},
        {"circus_carnival_game", 5004902, hasExpiredPrize},
        {"circus_carnival_pass", 5004903, hasExpiredPrize},
        {"halloween_pass_2025", 5005103, hasExpiredPrize},
        {"new_year_pass_2025", 5005703, hasExpiredPrize},
        {"spring_festival_pass_2026", 5006103, hasExpiredPrize},
        {"valentine_day_pass_2025", 5006003, hasExpiredPrize},
        {"thanksgiving_pass_2025", 5005303, hasExpiredPrize},
        {"shopping_pass", 5005403, hasExpiredPrize},
        {"christmas_pass_2025", 5005503, hasExpiredPrize},
        {"easter_pass_2026", 5006303, hasExpiredPrize},
        {"genie_treasure", 50071, hasExpiredPrize},
        {"joyful_harvest", 50058, hasExpiredPrize},
        {"magic_deal", 40025, hasUnfinishedDeal, kOnLoading, kOwnPackageOnly},
        {"coin_boost_deal", 40038, hasUnfinishedDeal, kOnLoading, kOwnPackageOnly},
        {"totem_deal_2025", 40116, wantsToPopUp, kOnLoading, kOwnPackageOnly},
        {"spring_festival_mini_game_2026", 5006102, hasExpiredPrize, kLater, kOwnPackageOnly},
        {"easter_day_sign_2026", 5006304, runsWithoutPackage, kOnLoading},
        {"c_act_40139", 40139, hasGiftInInbox, kLater, kOwnPackageOnly},
        {"feast_day_pass_2026", 5006603, hasState, kOnLoading, kOwnPackageOnly},
        {"independence_day_mini_game_2026", 5007602, hasExpiredPrize, kLater, kOwnPackageOnly},
        {"independence_day_sign_2026", 5007604, runsWithoutPackage, kOnLoading},
        {"independence_day_pass_2026", 5007603, hasState, kOnLoading, kOwnPackageOnly},
        {"confetti_day_pass_2026", 5007803, hasState, kOnLoading, kOwnPackageOnly},
        {"summer_carnival_pass_2026", 5008203, hasState, kOnLoading, kOwnPackageOnly},
        {"beer_festival_pass_2026", 5008303, hasState, kOnLoading, kOwnPackageOnly},
        {"c_act_40166", 40166, hasUnfinishedPurchase, kOnLoading, kOwnPackageOnly},
        {"act_5007804_daily", 5007804, hasExpiredPrize, kOnLoading, kOwnPackageOnly},
    };
    return rows;
}

} // namespace ActivityTables
