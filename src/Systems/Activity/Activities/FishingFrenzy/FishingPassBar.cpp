/*
 * Draws the round's progress from the controller's state whenever show() is called; the
 * constructor only builds the layout and wires its button. The level last drawn is remembered, so
 * show() can tell a change of level, where the bar jumps and a sound may play, from mere growth,
 * where the bar glides.
 */
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingPassBar.h"

#include "engine/core/Text.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/SpriteBar.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingFrenzyController.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/Known.h"
#include "src/UI/RedPointTools.h"

#include <cmath>

FishingPassBar::FishingPassBar(const FishingFrenzyController& game, std::function<void()> tapped)
    : game_(game)
{
    setName("pass");
    CreatorUITools::getInstance().createUi(game.getUiPath("pass"), *this);
    need<Button>("btn").onClick(std::move(tapped));
}

void FishingPassBar::show()
{
    int finished = game_.getCurLevel(), levels = game_.getMaxLevel(), level = std::min(finished + 1, levels);
    // With 3 of 10 levels finished this shows level 4; with all 10 finished it stays at 10.
    double exp = game_.getCurExp(), target = game_.getTargetExp(finished);
    // Past the last level both numbers take that level's target, so the bar stands full.
    if (finished >= levels) exp = target = game_.getTargetExp(levels - 1);
    need<Label>("level").setText(format("LEVEL %d/%d", level, levels));
    double prize = game_.getLevelPrize(level)["coins"].number();
    Known::show(need<Label>("prize"), prize > 0, FONTS::format(prize, true), &need("coin"));
    Known::show(need<Label>("exp"), game_.state().has("target_list"),
                FONTS::format(std::floor(exp), true) + " / " + FONTS::format(target, true));
    // level_ starts at 0, so the first call counts as a new level and sets the bar without
    // gliding.
    bool isNewLevel = std::exchange(level_, level) != level;
    auto& bar = need<SpriteBar>("bar");
    isNewLevel ? bar.setPercentage(100 * exp / target) : bar.progressTo(0.25, 100 * exp / target);
    int due = game_.getCollectCount();
    RedPointTools::updateCommonRedCount(need("mark"), due, 0.9f);
    // Without this, each call would add one more endless pulse to the chest.
    need("chest").stopAll();
    if (due > 0) need("chest").run(forever(sequence(scaleTo(0.4, 1.1f), scaleTo(0.4, 1))));
    if (!isNewLevel || level == 1 || !isRunning()) return;
    BoardKit::playSound("level");
    BoardKit::pulse(need("level"));
}
