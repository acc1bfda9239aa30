/*
 * Shows an amount of coins as a picture, a label and an optional plus sign. setCoinValue() works
 * in a fixed order: it settles the amount, sets the text, scales the parts to the height limit,
 * lays them out, and only then holds the measured width against the width limit. One fit scale
 * applies to all parts and to the gaps, on top of the design scales of picture and plus.
 */
#include "src/Systems/CommonRewards/LongCoinReward.h"

#include "src/Common/FONTS.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/UI/CreatorUITools.h"

#include <algorithm>

namespace {

constexpr float kLayoutGap = 6, kDesignCoinScale = 0.75f, kDesignPlusScale = 1.75f;
constexpr int kCoinLabelMaxLen = 8;

Node& builtInto(Node& owner)
{
    CreatorUITools::getInstance().createUi("commonUi/ui/Node_LongCoinReward", owner);
    return owner.need("root");
}

float drawnWidth(const Node& part)
{
    return part.width() * part.scale().x;
}

float drawnHeight(const Node& part)
{
    return part.height() * part.scale().y;
}

} // namespace

LongCoinReward::LongCoinReward(const Options& options)
    : coin_(builtInto(*this).need<Sprite>("Sprite_Coin")), label_(need<Label>("root.Label_Coin")),
      plus_(need<Label>("root.Sprite_Plus"))
{
    plus_.setVisible(!options.hidePlus);
    setCoinValue(options);
}

double LongCoinReward::resolveCoins(const Options& options)
{
    if (options.coins > 0) return options.coins;
    if (options.cash <= 0) return 0;
    return PrizeDataGenerator::getCommonCoins({{"cash", options.cash}})["coins"].number();
}

void LongCoinReward::setCoinValue(const Options& options)
{
    if (options.maxLabelHeight) maxLabelHeight_ = options.maxLabelHeight;
    if (options.maxWidth) maxWidth_ = options.maxWidth;
    coins_ = resolveCoins(options);
    setVisible(coins_ > 0);
    // Clears the size of the previous value, so that a hidden row takes no room.
    setSize({});
    fitScale_ = 1;
    if (coins_ <= 0) return;
    label_.setText(FONTS::formatCoinsByCount(coins_, kCoinLabelMaxLen, true));
    applyFitScale(calcFitScale());
    updateLayout();
    fitMaxWidth();
}

void LongCoinReward::setLayoutMaxWidth(float maxWidth)
{
    maxWidth_ = maxWidth;
    // Starts again from scale 1, so a wider limit lets the row grow back. The plus sign stays as
    // the constructor set it.
    if (coins_ > 0) setCoinValue({.coins = coins_});
}

float LongCoinReward::calcFitScale() const
{
    float limit = maxLabelHeight_.value_or(0);
    // No limit, or one of 0, leaves the scale at 1. A label 50 high under a limit of 40 gets 0.8.
    return limit <= 0 || label_.height() <= limit ? 1 : limit / label_.height();
}

void LongCoinReward::applyFitScale(float scale)
{
    fitScale_ = scale;
    label_.setScale(scale);
    coin_.setScale(kDesignCoinScale * scale);
    plus_.setScale(kDesignPlusScale * scale);
}

void LongCoinReward::updateLayout()
{
    std::vector<Node*> parts = {&coin_, &label_};
    if (plus_.isVisible()) parts.push_back(&plus_);
    // Starts one gap below zero because the loop adds a gap before the first part too. Parts of
    // 40, 100 and 20 with gaps of 6 make 172, and their centres lie at -66, 10 and 76.
    float gap = kLayoutGap * fitScale_, width = -gap, height = 0;
    for (const Node* part : parts) {
        width += gap + drawnWidth(*part);
        height = std::max(height, drawnHeight(*part));
    }
    setSize({width, height});
    setAnchor(0, 0);
    for (float x = -width / 2; Node * part : parts) {
        part->setPosition(x + drawnWidth(*part) / 2, part->y());
        x += drawnWidth(*part) + gap;
    }
}

void LongCoinReward::fitMaxWidth()
{
    float limit = maxWidth_.value_or(0);
    if (limit <= 0 || width() <= limit) return;
    // Builds on the scale that the height limit gave: 0.8 with a row of 500 under a limit of 400
    // becomes 0.64. Gaps shrink along with the parts, so the second layout meets the limit.
    applyFitScale(fitScale_ * limit / width());
    updateLayout();
}
