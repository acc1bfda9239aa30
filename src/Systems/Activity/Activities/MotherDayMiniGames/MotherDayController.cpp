/*
 * Sets up the flower version of the sorting game: it takes the shared description, changes some of
 * its settings, and hands it to the base, after which the screens are installed. Flowers are plain
 * numbers, turned into a skin and a kind by arithmetic.
 */
#include "src/Systems/Activity/Activities/MotherDayMiniGames/MotherDayController.h"

#include "rules/Games.h"
#include "src/Common/Feature.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"

namespace {

const Feature<MotherDayController> floralFeature;
const CardStampChallengeConfig::Game floralStamps(Games::kMotherDayMiniGames.id, {"floral_sorting_guess"});

MiniGameDescriptor describeFloralGame()
{
    auto game = SortingGameController::describe(Games::kMotherDayMiniGames, "mother_day_mini_games",
                                                "MOTHER_DAY_PASS");
    game.curve = MiniGameDescriptor::Curve::Older;
    game.popupNameEnum.emplace("REPLAY_DIALOG", game.name + "_well_done");
    game.choiceClearsNewMark = false;
    game.music = "BGM";
    game.spines = {
        {"token_light", {"all/bst"}},
        {"flower_down_spine", {.path = "all/huashu_chuxian", .animation = "shang1", .loops = false}},
        {"flower_up_spine", {.path = "all/huashu_chuxian", .animation = "xia1", .loops = false}}};
    return game;
}

} // namespace

MotherDayController::MotherDayController()
    : SortingGameController(describeFloralGame(), "floral_sorting_guess")
{
    installScreens();
}

MotherDayController::FlowerLook MotherDayController::getFlowerSpineConfig(int flower)
{
    // Three skins for each kind: flower 5 gives skin2 of kind 2. Flowers must count from 1.
    return {"skin" + std::to_string((flower - 1) % 3 + 1), (flower - 1) / 3 + 1};
}

std::string MotherDayController::getItemPicture(int item) const
{
    // Items outside 1 to 7 get the nearest flower's picture, so 9 shows flower 7, which is
    // flower_3_skin1.png.
    auto [skin, ani_index] = getFlowerSpineConfig(std::clamp(item, 1, 7));
    return getPicturePath("flower_" + std::to_string(ani_index) + "_" + skin + ".png");
}
