/*
 * Holds a fixed table of the games that can be chosen and answers questions about them from their
 * current state. An entry pairs an id with the function that starts the game, its pictures, the
 * fields of its special boosters and the description rows, where a row has a condition and a
 * function that builds its node. The methods of Game use the id to find the controller, the state
 * and the package's pictures when they are called, so the table itself never changes.
 */
#include "src/Systems/Activity/ChooseMiniGame/ChooseMiniGameActConfig.h"

#include "engine/io/Files.h"
#include "engine/text/Label.h"
#include "rules/Games.h"
#include "src/Model/DataCenter.h"
#include "src/Systems/Activity/ActivityBase/EventLayout.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityController.h"
#include "src/UI/CreatorUITools.h"

#include <algorithm>

namespace ChooseMiniGameActConfig {
namespace {

// Two of these share a field name but are read from the states of different games, so the same
// field means gold tokens in one and walls in another.
constexpr const char *kGoldTokens = "act_wild", *kWalls = "act_wild", *kPushes = "act_wild_2";

std::shared_ptr<Node> descLayout(const std::string& name)
{
    return CreatorUITools::getInstance().createUi("activities/choose_mini_game/ui/Node_Desc_" + name);
}

bool hasCollectionCollect(const Value& state)
{
    // One set in which placeOf(1) finds a place is enough; an empty catalogue gives false.
    for (const Value& set : state["catalog"].list())
        if (set.placeOf(1) > 0) return true;
    return false;
}

std::shared_ptr<Node> goldTokenRow(const Value& state)
{
    auto row = descLayout("50048");
    row->need<Label>("root.Label_Token").setText(std::to_string(state[kGoldTokens].integer()));
    return row;
}

std::shared_ptr<Node> pushAndWallRow(const Value& state)
{
    auto row = descLayout("50055_1");
    Node& line = row->need("root.Node_Desc");
    for (auto [path, field] : {std::pair{"desc_5.Label_Push", kPushes}, {"desc_1.Label_Wall", kWalls}}) {
        auto& count = line.need<Label>(path);
        count.setText(std::to_string(state[field].integer()));
        // A count of zero takes its part out of the line, together with the joint between the two.
        // With 3 pushes and no walls, only the pushes remain. The label goes with its parent, so
        // count must not be used after that.
        if (state[field].number() > 0) continue;
        count.parent()->removeFromParent();
        if (Node* joint = line.find("desc_4")) joint->removeFromParent();
    }
    EventLayout::adaptRootContent(line, 450, 10);
    return row;
}

void showGame(ActivityController& game)
{
    game.showDialog({}, {}, true);
}

std::string pictureOfGame(int id, const char* file, const char* common)
{
    // The file is looked for at each call, so a package that arrives later shows its own picture
    // from the next call on.
    std::string own = "activities/" + ActivityQueries::getActivityName(id) + "/nopack/" + file;
    return Files::exists(own) ? own : "commonpics/commonRewards/" + std::string(common);
}

} // namespace

// The table is static, so a returned pointer stays valid and may be kept. The functions in it are
// plain pointers, so its lambdas cannot capture anything. The first entry with the id wins.
const Game* SpecificActConfig(int id)
{
    // clang-format off
    static const Game games[] = {
        {Games::kThanksgivingDayMiniGames.id, showGame, "booster_icon2_new.png"},
        {Games::kBeerMiniGame2025.id, [](ActivityController& bingo) { bingo.openMainDialog({{"style", 1}}); },
         "5004802_booster_t_2.png", {kGoldTokens},
         {{[](const Value& state) { return state[kGoldTokens].number() > 0; }, goldTokenRow}}, {0, -20}},
        {Games::kHauntTheHouseMiniGame2025.id, showGame, "booster_icon.png", {},
         {{hasCollectionCollect, [](const Value&) { return descLayout("50051"); }}}},
        {Games::kXmasMiniGame2025.id, [](ActivityController& pusher) { pusher.enterGameScene(); },
         "5005502_booster_t.png", {kPushes, kWalls},
         {{hasCollectionCollect, [](const Value&) { return descLayout("50055_2"); }},
          {[](const Value& state) { return state[kPushes].number() > 0 || state[kWalls].number() > 0; },
           pushAndWallRow}}},
    };
    // clang-format on
    auto found = std::ranges::find(games, id, &Game::id);
    return found == std::end(games) ? nullptr : found;
}

ActivityController* Game::controller() const
{
    return ActivityCenterControl::getInstance().getController(ActivityQueries::getActivityName(id));
}

void Game::startChooseGame() const
{
    // Does nothing when the game has no controller.
    if (ActivityController* game = controller()) start(*game);
}

Value Game::state() const
{
    // Asked for anew at each call, so a caller that needs several fields of one moment should keep
    // the result.
    return DataCenter::get("user.activity_data." + std::to_string(id));
}

bool Game::getSpecialBoosterCondition() const
{
    // One field above 0 is enough: no pushes but 2 walls give true. A game without such fields
    // gives false.
    return std::ranges::any_of(specialBoosters,
                               [this](const char* field) { return state()[field].number() > 0; });
}

std::string Game::getTokenSpritePath() const
{
    return pictureOfGame(id, "challenge_token.png", "any_token.png");
}

std::string Game::getBoosterSpritePath() const
{
    return pictureOfGame(id, boosterPicture, "item_token_booster.png");
}

} // namespace ChooseMiniGameActConfig
