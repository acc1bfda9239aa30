/*
 * Builds the strip below a buy button: the benefits become rewards, coins are taken out, and the
 * rest fills one row of cells whose drawn width then sets the size of the background. coinsLine()
 * puts into words the coins that the strip leaves out.
 */
#include "src/Systems/CommonRewards/BenefitsNode.h"

#include "src/Common/FONTS.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"

BenefitsNode::BenefitsNode(const Value& benefits) : BenefitsNode(Rewards::described(benefits)) {}

BenefitsNode::BenefitsNode(Rewards extras)
    : bg(add(std::make_shared<NineSlice>("commonpics/commonRewards/benefits_bg.png")))
{
    constexpr float kCell = 76, kMargin = 16, kAbove = 28; // the upper edge lies behind the button
    setName("benefits");
    std::erase_if(extras, [](const Reward& reward) { return reward.kind == RewardKind::Coins; });
    setVisible(!extras.empty());

    CommonRewardLayout::Style style{.spacing = 2, .perLine = 99, .maxWidth = 420};
    style.cell = {.size = kCell, .num_scale = 1.2f, .isPlus = true, .common_item_btn = true};
    auto& row = add(std::make_shared<CommonRewardLayout>(extras, style));
    row.setPosition(0, -kCell / 2);
    // Read after the row has shrunk to its 420 at most, so the strip is never wider than 452.
    // Without extras it comes to 32, and the node is hidden.
    total_width = row.totalWidth() + 2 * kMargin;
    bg.setAnchor(0.5f, 1);
    bg.setPosition(0, kAbove);
    bg.setSize({total_width, kAbove + kCell + kMargin});
}

std::string BenefitsNode::coinsLine(const Value& benefits)
{
    double coins = PrizeDataGenerator::getStoreCoins(benefits.deepCopy())["coins"].number();
    return coins > 0 ? "+" + FONTS::format(coins, false, false, 3) + " coins" : "";
}
