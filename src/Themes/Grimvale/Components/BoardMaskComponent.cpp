/*
 * Lays one stretched, tinted sprite over each configured reel that is found, and fades these masks
 * in and out. init() builds them from the board's configuration and must run before show() has
 * anything to act on. show() brings up the whole board, while hideByCol() lets single columns go,
 * counted from 1. destroy() hides what is left and drops the handles.
 */
#include "src/Themes/Grimvale/Components/BoardMaskComponent.h"

#include "src/SlotGameTheme/Managers/SlotBoardManager.h"
#include "src/UI/CreatorUI/MRControllerBase.h"

namespace grimvale {

namespace {

constexpr double kFade = 0.2;

} // namespace

BoardMaskComponent::BoardMaskComponent(BaseThemeModule& board)
    : ThemeComponent(board), board_(dynamic_cast<SlotBoardManager&>(board))
{
}

void BoardMaskComponent::init()
{
    Value picture = SlotDataManager::getInstance().getCustomConfig("white_uint");
    for (const Value& column : nodeConfig(board_.boardNode(), "slotBoardConfig")["reelColumns"].list()) {
        // The entry is added before the reel is looked up, so a missing reel leaves an empty
        // handle and the later columns keep their index.
        masks_.emplace_back();
        Node* reel = board_.boardNode().find(column["reelNode"].text());
        if (!reel) continue;
        double height = column["cellHeight"].number() * column["rowCount"].number();
        auto& mask = reel->parent()->add(std::make_shared<Sprite>("commonpics/draw9patch_9.png"), 8000);
        mask.setAnchor(0.5f, 0);
        mask.setPosition(reel->position());
        // The scale is the wanted size over the picture's: cells 120 wide and a picture 40 wide
        // give 3. The height covers the column's rows, and the anchor makes it grow upwards from
        // the reel's position.
        mask.setScale(static_cast<float>(column["cellWidth"].number() / picture["width"].number(1)),
                      static_cast<float>(height / picture["height"].number(1)));
        mask.setColor({255, 255, 180});
        mask.setVisible(false);
        masks_.back() = mask;
    }
}

void BoardMaskComponent::destroy()
{
    // Must come before clear(), as hide() reaches the sprites through masks_.
    hide(false);
    masks_.clear();
}

void BoardMaskComponent::show(bool animated)
{
    Value shown = SlotDataManager::getInstance().getCustomConfig("board_mask")["opacity_value"];
    auto opacity = static_cast<int>(shown.integer());
    for (const auto& mask : masks_) {
        if (!mask) continue;
        // A fade-out that is still running would otherwise go on and hide the mask again.
        mask->stopAll();
        mask->setVisible(true);
        mask->setOpacity(animated ? 0 : opacity);
        if (animated) mask->run(fadeTo(kFade, opacity));
    }
}

void BoardMaskComponent::hideByCol(int col, bool animated)
{
    // Column 0 wraps round to a huge number here, so the one comparison below turns down columns
    // that are too low as well as too high.
    auto place = static_cast<size_t>(col) - 1;
    if (place >= masks_.size() || !masks_[place]) return;
    Node& mask = *masks_[place];
    mask.stopAll();
    // The `::` picks the action that hides a node; without it, the name would mean this class's
    // own hide().
    if (animated) return mask.run(sequence(fadeTo(kFade, 0), ::hide()));
    mask.setOpacity(0);
    mask.setVisible(false);
}

void BoardMaskComponent::hide(bool animated)
{
    for (int col = 1; col <= static_cast<int>(masks_.size()); ++col) hideByCol(col, animated);
}

} // namespace grimvale
