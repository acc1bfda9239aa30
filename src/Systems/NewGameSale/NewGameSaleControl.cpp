/*
 * Reads the sale and its spin task from the activity data, and adds the icon when a theme
 * announces that the space above its reels is being furnished. The one thing kept here is the
 * handle of that icon.
 */
#include "src/Systems/NewGameSale/NewGameSaleControl.h"

#include "engine/core/Text.h"
#include "src/Common/CurrentScene.h"
#include "src/Common/Feature.h"
#include "src/Event/AboveReels.h"
#include "src/Event/EventNames.h"
#include "src/Ports/NewGameSale.h"
#include "src/Ports/Packages.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/NewGameSale/NewGameSaleIcon.h"

const Feature<NewGameSaleControl> newGameSaleFeature;

NewGameSaleControl::NewGameSaleControl()
{
    onEvent(EVENTNAMES::ABOVE_REELS::FURNISH, [this](const Value& theme) { addIcon(theme["themeId"]); });
    // -1 tells that there is no icon, beside the icon's own 0 and 1.
    Ports::NewGameSale::getIconState.provide(
        *this, [this] { return newGameSaleIcon ? newGameSaleIcon->state() : -1; });
}

std::string NewGameSaleControl::Progress::text() const
{
    return format("%.0f/%.0f", current, target);
}

NewGameSaleControl::Progress NewGameSaleControl::progress()
{
    Value task = sale()["task"];
    double target = task["target"].number(1);
    // `canCollect` compares for equality, so extra spins are cut off: 12 of 10 become 10 of 10.
    return {std::min(task["current"].number(), target), target, sale()["purchased"] == 1,
            task["collect"] == 1};
}

double NewGameSaleControl::secondsLeft()
{
    return ActivityCenterControl::getInstance().getActivityLeftTime(kName);
}

void NewGameSaleControl::addIcon(const Value& theme)
{
    Node* layer = CurrentScene::inTheme() ? Stage::shared().scene()->find("theme_top") : nullptr;
    // A second icon is never added beside a living one, and the theme has to be the one that the
    // sale names.
    if (!layer || newGameSaleIcon || sale()["tid"] != theme ||
        !ActivityCenterControl::getInstance().canPlay(kName) ||
        !Ports::Packages::isHere({"system", "common_theme"}))
        return;
    newGameSaleIcon = layer->add(std::make_shared<NewGameSaleIcon>(theme), -1);
}
