/*
 * Supplies the rows for seasons that start and end, and for routes that lead the player to a board
 * or a theme. Locks and package names are largely fetched from feature services by name, with a
 * fallback where no text comes back. Many taps are split by autoPopOr: an automatic popup gets the
 * promotion, another tap goes to the feature itself.
 */
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Ports/Painting.h"
#include "src/Ports/Services.h"
#include "src/Systems/Activity/ActivityController.h"
#include "src/Systems/Activity/Registry/Vocabulary.h"

namespace ActivityRows {
namespace {

double memoriesLevel(const Row& row)
{
    // A missing `show` defaults to 2 and hides the row; a value of 1 gives level 100.
    return row.state()["show"].number(2) < 2 ? 100 : kHidden;
}

void openPaintingBoard(const Row& row, const TouchRequest&)
{
    // Without a controller the tap does nothing, and the callback is not used in either case.
    if (auto* board = controllerOf(row, Owner::Game)) board->openMainDialog();
}

/// A resource's `key` is {download type, package}.
Row::Related blitzChallengePackages()
{
    Row::Related related;
    Value resources = Services::value("blitzChallengeCtl.getResource");
    for (const Value& resource : resources.list())
        if (Value package = resource["key"][2]; package.isText()) related.keys.push_back(package.text());
    return related;
}

// Start and end of a season differ only in two service names. Both are kept as bare pointers in
// functions that run later, so pass string literals or other text that outlives the row.
Row blitzSeason(const char* name, int id, const char* packageQuestion, const char* popupRequest)
{
    auto popUp = [popupRequest](const Row&, const TouchRequest& request) {
        // Set before asking, since the same params go out with the request; an earlier `type` is
        // replaced.
        request.params.set("type", 3);
        Services::ask(popupRequest, request.params, request.callback);
    };
    return Row(name, id, whenService("blitzChallengeCtl.isUnlock", 1),
               autoPopOr(popUp, serviceTap("blitzChallengeCtl.showBlitzChanllengeInMission")),
               packageAd("LobbyAdv"))
        .package("blitz_challenge")
        .tapOpens()
        .with(&Row::resource_key_func,
              [packageQuestion] { return Services::value(packageQuestion).text("blitz_challenge"); });
}

void openJackpotRanking(const Row&, const TouchRequest& request)
{
    Services::ask("ultimateJackpotCtl.popupRankDialog", {{"style", 1}, {"data", request.data()}},
                  request.callback);
}

std::string jackpotSeasonPackage()
{
    constexpr const char* kPackage = "ultimate_jackpot_lobby_season";
    // The default serves twice: it is sent along with the question, and it is used if the answer
    // holds no text.
    return Services::value("ultimateJackpotCtl.getSeasonResourceKey", kPackage).text(kPackage);
}

double newGameRouteLevel(const Row& row)
{
    Value theme = row.state()["tid"];
    // The theme's presence is checked before isBarredTheme sees it. A finished route, no theme or
    // a barred theme hides the row; otherwise level 1 is enough.
    return Services::isTrue("NewGameRouteControl.isOver") || !theme || isBarredTheme(theme) ? kHidden : 1;
}

void scrollToRouteTheme(const Row&, const TouchRequest&)
{
    // The theme is read from the user's data at the moment of the tap. No dialog opens; the lobby
    // is told by event where to scroll.
    EventCenter::pushEvent(EVENTNAMES::LOBBY::SCROLL_TO_THEME,
                           {{"themeId", DataCenter::get("user.new_game_route.tid")}});
}

// std::cref passes needShowLobbyAdv by reference instead of copying it, so it must outlive the
// row. The `ultimate_jackpot_season_start` package is also the fallback in jackpotSeasonPackage;
// keep the two names equal.
Rows seasonsAndRoutes()
{
    // clang-format off
    return {
        Row("memories_2025", 50064, memoriesLevel, tail("@_main")).tapOpens(),
        Row("bingo_and_painting", 50065, when(std::cref(Ports::Painting::needShowLobbyAdv), 100), autoPopOr(tail("@_ad"), openPaintingBoard), packageAd("AdvNode")).needs({"game_boards"}).tapOpens(),
        Row("blitz_rush", 50075, until({}, 2), tail("@_dialog"), packageAd()).with(&Row::relative_resource_key, blitzChallengePackages),
        blitzSeason("blitz_challenge_season_start", 50067, "blitzChallengeCtl.getSeasonStartResourceKey", "blitzChallengeCtl.popupBlitzChallengeSeasonStartDialog"),
        blitzSeason("blitz_challenge_season_end", 50068, "blitzChallengeCtl.getSeasonEndResourceKey", "blitzChallengeCtl.popupBlitzChallengeSeasonEndDialog"),
        Row("ultimate_jackpot_season_start", 50074, ifPresent("ultimateJackpotCtl", level(50)), autoPopOr(tail("@_popup"), openJackpotRanking), packageAd("LobbyAdv")).package("ultimate_jackpot_lobby_season").tapOpens().with(&Row::resource_key_func, jackpotSeasonPackage),
        Row("new_game_route_act", 50079, ifPresent("NewGameRouteControl", newGameRouteLevel), autoPopOr(tail("@_popup"), scrollToRouteTheme), packageAd()).tapOpens(),
    };
    // clang-format on
}

const Family seasonAndRouteFamily(200, seasonsAndRoutes);

} // namespace
} // namespace ActivityRows
