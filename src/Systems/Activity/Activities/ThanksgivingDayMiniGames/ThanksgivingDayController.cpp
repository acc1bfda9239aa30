/*
 * Sets up the shared sorting game for the turkey's eggs. It takes the common descriptor, changes
 * some of its fields before the base class gets it, and turns an item's number into a picture
 * path.
 */
#include "src/Systems/Activity/Activities/ThanksgivingDayMiniGames/ThanksgivingDayController.h"

#include "rules/Games.h"
#include "src/Common/Feature.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"

namespace {

const Feature<ThanksgivingDayController> turkeyFeature;
const CardStampChallengeConfig::Game turkeyStamps(Games::kThanksgivingDayMiniGames.id,
                                                  {"turkey_sorting_guess"});

MiniGameDescriptor describeTurkeyGame()
{
    auto game = SortingGameController::describe(Games::kThanksgivingDayMiniGames,
                                                "thanksgiving_day_mini_games", "THANKSGIVING_DAY");
    game.tips = std::to_string(game.id);
    game.popupNameEnum.insert(
        {{"REPLAY_DIALOG", game.name + "_will_done"}, {"CHIPS_BUY_TOKEN_DIALOG", game.name + "_buy_token"}});
    game.yieldsToChooser = true;
    game.music = "bgm_base";
    game.spines = {{"token_light", {"booster/dan"}}};
    return game;
}

} // namespace

ThanksgivingDayController::ThanksgivingDayController()
    : SortingGameController(describeTurkeyGame(), "turkey_sorting_guess")
{
    installScreens();
}

std::string ThanksgivingDayController::getItemPicture(int item) const
{
    // Items count from 1 and the table from 0, so item 3 gives "egg_green.png". A number outside 1
    // to 7 is clamped before the lookup: 0 gives the black egg and 9 the yellow one.
    constexpr const char* skinConfig[] = {"black", "blue", "green", "purple", "red", "white", "yellow"};
    return getPicturePath("egg_" + std::string(skinConfig[std::clamp(item, 1, 7) - 1]) + ".png");
}
