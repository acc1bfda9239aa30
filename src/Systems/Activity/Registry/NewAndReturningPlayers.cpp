/*
 * Holds the rows for players who are new or have come back, together with the small conditions and
 * taps they need. Most conditions ask a named service through Services, and the lock of a row
 * decides from that answer. The conditions are handed over as functions or service names, not as
 * results, so they can be asked again when the state of the player changes.
 */
#include "src/Model/User.h"
#include "src/Ports/Services.h"
#include "src/Systems/Activity/Registry/Vocabulary.h"

namespace ActivityRows {
namespace {

// Anything but a true guideCtl.isFinished counts as a running guide.
bool isUserGuideRunning()
{
    return !Services::isTrue("guideCtl.isFinished");
}

// Does nothing unless the events center popup is there; the row's id goes along as act_id.
void openUserGuidePage(const Row& row, const TouchRequest&)
{
    if (hasEventsCenterPopup())
        open(row, OpenStyle::Tail, kEventsCenterPopup,
             {{"form", Origin::kLobby}, {"act_id", row.id()}, {"default_page", 3}});
}

void openGuidePass(const Row& row, const TouchRequest& request)
{
    // Only the store is kept as an origin; an automatic popup, for instance, is passed on as the
    // lobby.
    const char* from = request.isFrom(Origin::kStore) ? Origin::kStore : Origin::kLobby;
    withFixedData({{"from", from}}, storeDirect("user_guide_pass_dialog"))(row, request);
}

// Reaching the configured level exactly is enough. The level is compared only once the service
// says the event is available.
bool isRookieRushOpen()
{
    return Services::isTrue("rookieRichesRushCtl.isAvailable") &&
           User::getInstance().getLevel() >= Services::value("NewUserLevelConfig.newbie_push_map").number(2);
}

// The row's lock asks only whether roadMapCtl is present, so availability is tested here, and a
// null result stands for no advert.
Node* roadMapAd(const Row& row, Node& parent, const Value& slot)
{
    if (!Services::isTrue("roadMapCtl.isAvailable")) return nullptr;
    return layout("roadMap/ui/road_map_ad")(row, parent, slot);
}

// Used as the lock of user_back, so a false isShowLobbyAd holds back the row and not just its
// advert.
bool isUserBackAdvertised()
{
    return Services::isTrue("UserBackController.isUserBackAvailable") &&
           Services::isTrue("UserBackController.isShowLobbyAd");
}

// mission_pass_new_user passes an empty tap on purpose of its position: the advert is the fifth
// argument.
Rows newAndReturningPlayers()
{
    // clang-format off
    return {
        Row("mission_pass_new_user", 1002, ifPresent("MissionPassControl", level(0)), {}, packageAd()).package("mission_pass_season"),
        Row("user_guide_script", 1008, when(isUserGuideRunning, 2), openUserGuidePage, moduleAd("Systems/UserGuide/UserGuideAdNode")).tapOpens().silent(),
        Row("guide_pass", 999, whenService("guideCtl.isPassAvailable", 10), openGuidePass, moduleAd("Systems/UserGuide/UserGuidePass/GuidePassAdNode")).tapOpens(),
        Row("rookie_riches_rush", 10, when(isRookieRushOpen, 2), autoPopOr(tail("@_ad"), serviceTap("rookieRichesRushCtl.openMainDialog")), packageAd("AdvNode")).tapOpens(),
        Row("wealth_vault", 998, whenService("wealthVaultCtl.isAvailable", 2), withFixedData({{"from", Origin::kLobby}}, tail("@_main")), moduleAd("Systems/WealthVault/WealthVaultAdNode")).tapOpens(),
        Row("road_map", 1034, ifPresent("roadMapCtl", level(0)), withFixedData({{"from", "road_map_ad"}}, direct("@_promo")), roadMapAd).package("roadMap").tapOpens(),

        Row("back_week", 1032, whenService("BackWeekControl.canPlay", 1), directWithoutData("@_main_dialog"), moduleAd("Systems/WelcomeBack/Week/LobbyAd")).package("welcome_back"),
        Row("back_pass", 1033, whenService("BackPassControl.canPlay", 1), directWithoutData("@_main_dialog"), moduleAd("Systems/WelcomeBack/Pass/LobbyAd")).package("welcome_back"),
        Row("user_back", 1099, when(isUserBackAdvertised, 2), serviceTap("UserBackController.openSpecificPromoDialog"), serviceAd("UserBackController.createCommonLobbyAd")).package("user_back_common").blank(),
    };
    // clang-format on
}

// Takes the whole list, new and returning players alike.
const Family newAndReturningPlayerFamily(13, newAndReturningPlayers);

} // namespace
} // namespace ActivityRows
