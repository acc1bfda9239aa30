/*
 * Fills two small layouts that show a multiplier, one a button written as "X2", the other a die
 * written as "50X" that can be shaken.
 */
#include "src/Systems/CommonUI/Multipliers.h"

#include "engine/core/Text.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/UI/CreatorUITools.h"

ChooseMultiStar::ChooseMultiStar(int multi_star_value, std::function<void()> click_func)
{
    CreatorUITools::getInstance().createUi("commonUi/ui/choose_multi_star", *this);
    setMultiplier(multi_star_value);
    auto& button = need<Button>("btn");
    // The whole star is the pressed node, not just the button within it.
    button.setPressedNode(*this);
    button.onClick(std::move(click_func));
}

void ChooseMultiStar::setMultiplier(int multiplier)
{
    need<Label>("label_mul").setText("X" + std::to_string(multiplier));
}

CommonMulNode2::CommonMulNode2(double mul)
{
    CreatorUITools::getInstance().createUi("commonUi/ui/mul_node2", *this);
    need<Label>("lbl_mul").setText(numberText(mul) + "X");
}

void CommonMulNode2::playMulNodeAnimation(bool isHighMul)
{
    auto& die = need<Skeleton>("spine_touzi");
    die.play(isHighMul ? "animation2_3" : "animation2_2", false);
    // Queued behind the single shake, so the die then goes on in its looping animation.
    die.queue("animation2_1", true);
}
