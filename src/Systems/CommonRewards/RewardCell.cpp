/*
 * Lays out a square box with a reward's picture and its amount, both sized in proportion to the
 * box. The constructor places the children and ends in setData, which also serves later changes of
 * the amount, on the label and in the tip alike.
 */
#include "src/Systems/CommonRewards/RewardCell.h"

#include "src/Systems/CommonRewards/CommonItemBtn.h"

#include <algorithm>

RewardCell::RewardCell(const Reward& reward, const Style& style)
    : icon(add(std::make_shared<Sprite>(reward.picture()))),
      num(add(std::make_shared<Label>("commonfonts/Glober-Heavy.ttf", style.size * 0.25f * style.num_scale))),
      reward_(reward), isPlus_(style.isPlus)
{
    setName(reward.name());
    setSize({style.size, style.size});
    Vec2 middle{style.size / 2, style.size / 2};
    if (style.decorate) {
        Node& behind = add(std::make_shared<Node>(), -1);
        behind.setPosition(middle);
        style.decorate(behind);
    }

    icon.setName("icon");
    icon.setPosition(middle + Vec2{0, style.size * 0.13f});
    // The longer side of the picture is made to fit 68% of the box, about 100 of 148; the 1.0
    // keeps a picture without a size from dividing by zero.
    icon.setScale(style.size * 0.68f * style.icon_scale / std::max({icon.width(), icon.height(), 1.0f}));
    if (style.common_item_btn) CommonItemBtn::on(icon).setReward(reward);

    num.setName("num");
    num.setPosition(middle - Vec2{0, style.size * 0.33f});
    num.setColor({255, 224, 138});
    num.setOutline(style.outline_color, std::max(2.0f, style.size / 50));
    num.shrinkToWidth(style.size);
    setData(reward.amount);
}

void RewardCell::setData(double amount)
{
    reward_.amount = amount;
    std::string text = reward_.amountText();
    num.setText(isPlus_ && !text.empty() ? "+" + text : text);
    if (auto* tip = icon.component<CommonItemBtn>()) tip->setReward(reward_);
}
