#include "src/Themes/GrimvaleScenery/BoardMasks.h"

namespace grimvale {

namespace {

constexpr double kFade = 0.2;

} // namespace

void BoardMasks::add(Node& parent, Vec2 foot, Size size, int zOrder)
{
    Value picture = host_.config("white_uint");
    auto& mask = parent.add(std::make_shared<Sprite>("commonpics/draw9patch_9.png"), zOrder);
    mask.setAnchor(0.5f, 0);
    mask.setPosition(foot);
    mask.setScale(size.width / static_cast<float>(picture["width"].number(1)),
                  size.height / static_cast<float>(picture["height"].number(1)));
    mask.setColor({255, 255, 180});
    mask.setVisible(false);
    masks_.emplace_back(mask);
}

void BoardMasks::show(bool animated)
{
    auto opacity = static_cast<int>(host_.config("board_mask")["opacity_value"].integer());
    for (const auto& mask : masks_) {
        if (!mask) continue;
        mask->stopAll();
        mask->setVisible(true);
        fade(*mask, 0, opacity, kFade, animated);
    }
}

void BoardMasks::hideByCol(int col, bool animated)
{
    auto place = static_cast<size_t>(col) - 1;
    if (place >= masks_.size() || !masks_[place]) return;
    Node& mask = *masks_[place];
    mask.stopAll();
    if (animated) return mask.run(sequence(fadeTo(kFade, 0), ::hide()));
    mask.setOpacity(0);
    mask.setVisible(false);
}

void BoardMasks::hide(bool animated)
{
    for (int col = 1; col <= static_cast<int>(masks_.size()); ++col) hideByCol(col, animated);
}

} // namespace grimvale
