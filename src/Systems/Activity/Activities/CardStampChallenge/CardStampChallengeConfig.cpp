/*
 * Keeps one table of mini-games, with the place and scale of each token's picture, and looks rows
 * up by activity id. The rows start without moves; constructing a Game fills them in, and only
 * then does takesPart() accept the id. Callers get references into this shared table, so games
 * have to be registered before anyone holds on to a row.
 */
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"

#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/Generic/ActivityLook.h"

#include <algorithm>

namespace CardStampChallengeConfig {
namespace {

// A static inside a function is built at its first use. Game objects that are constructed as
// globals in other source files therefore find the table ready, whatever the order of
// initialization.
std::vector<ActInfo>& stampGames()
{
    // clang-format off
    static std::vector<ActInfo> games = {
        {50001, {-65, 22}},          // hidden_temple
        {50006, {-30, 22}},          // new_voyages_cash_party
        {50007, {-20, 22}},          // new_scratch_card
        {50008, {-71, 22}},          // new_firework_party
        {50009, {-30, 22}},          // new_disco_pick
        {50010, {-80, 22}, 0.37f},   // linking_cooking_renew
        {50011, {-68, 22}},          // treasure_miner
        {50013, {-30, 22}},          // words_game
        {5001802, {-68, 22}, 0.37f}, // labor_day_mini_games
        {5002202, {-68, 22}},        // thanksgiving_day_mini_games
        {5002302, {-68, 22}},        // christmas_merge_mini_games
        {5003102, {-70, 22}},        // valentine_day_mini_games
        {5003202, {-35, 22}},        // sp_day_mini_game
        {5003702, {-60, 22}},        // mother_day_mini_games
        {5003902, {-47, 22}},        // father_mini_game
        {5003802, {-60, 22}},        // fishing_frenzy
        {5004102, {-47, 22}},        // ruri_zavude
        {5004302, {-67, 23}},        // words_mini_game
        {5004602, {-67, 23}},        // labor_mini_game_2025
        {5004802, {-77, 23}},        // beer_mini_game_2025
        {5005102, {-77, 23}},        // haunt_the_house_mini_game_2025
        {5005302, {-27, 23}},        // eggs_pick_game
        {5005402, {-77, 23}},        // shopping_mini_game
        {5005702, {-35, 25}},        // new_year_mini_game_2025
        {5005502, {-35, 23}},        // xmas_mini_game_2025
        {5006002, {-70, 22}},        // valentine_day_mini_game_2025
        {5006302, {-39, 22}},        // wool_swipe
        {50081, {-37, 22}},          // block_blast
        {50086, {-50, 22}},          // magic_merge
    };
    // clang-format on
    return games;
}

} // namespace

ActivityController* ActInfo::ctl() const
{
    return ActivityCenterControl::getInstance().getPackageController(ActivityQueries::getActivityName(id));
}

std::string ActInfo::title() const
{
    return ActivityLook::of(ActivityQueries::getActivityName(id)).title;
}

Game::Game(int id, const std::vector<std::string>& moves)
{
    auto& games = stampGames();
    auto row = std::ranges::find(games, id, &ActInfo::id);
    // An unlisted id gets a row at the end, with a default position and scale. The insertion can
    // move the whole vector, which invalidates earlier pointers and references to rows.
    if (row == games.end()) row = games.insert(row, {id, {-47, 22}});
    // Replaces the moves instead of adding to them: of two Game objects with the same id, the
    // later one counts.
    row->moves = moves;
}

const std::vector<ActInfo>& ACT_INFO()
{
    return stampGames();
}

bool takesPart(int id)
{
    // of() falls back to the first row, so the id is compared as well. For an unlisted id 7 it
    // gives the row of 50001, and the answer is false even if that row has moves.
    return !of(id).moves.empty() && of(id).id == id;
}

const ActInfo& of(int id)
{
    auto found = std::ranges::find(ACT_INFO(), id, &ActInfo::id);
    // front() needs a table that is not empty; that holds because it starts with rows and they are
    // only added to.
    return found == ACT_INFO().end() ? ACT_INFO().front() : *found;
}

} // namespace CardStampChallengeConfig
