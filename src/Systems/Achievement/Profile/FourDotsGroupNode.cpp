#include "src/Systems/Achievement/Profile/FourDotsGroupNode.h"

#include "engine/widgets/Button.h"
#include "src/Systems/Achievement/Profile/EditNode.h"
#include "src/Systems/Achievement/Profile/EditSingleNode.h"
#include "src/UI/CreatorUITools.h"

FourDotsGroupNode::FourDotsGroupNode(std::span<const FavouriteKey> seals,
                                     const std::function<void(FavouriteKey)>& tapped)
{
    constexpr float kCellDistance = 136;
    auto& layouts = CreatorUITools::getInstance();
    layouts.createUi("achievement_packs/achievement_base/ui/pack_single_group", *this);
    for (size_t place = 0; place < kCells; ++place) {
        Node& cell = need("root.container")
                         .add(layouts.createUi("achievement_packs/achievement_base/ui/pack_single_node"));
        cell.setPosition(kCellDistance * static_cast<float>(place), 0);
        for (const char* part : {"root.btn", "root.selected", "root.selected_frame"})
            cell.need(part).setVisible(place < seals.size());
        if (place >= seals.size()) continue;

        FavouriteKey seal = seals[place];
        cell.setName("cell_" + seal.text());
        cell.need("root.icon_node").setScale(0.86f); // a slot is larger than a cell
        EditSingleNode::showSeal(cell.need("root.icon_node"), seal);
        auto& button = cell.need<Button>("root.btn");
        button.setSwallows(false);
        button.setPressedNode(cell.need("root.icon_node"));
        button.onClick([tapped, seal] { tapped(seal); });
        cells_.emplace_back(seal, &cell);
    }
}

void FourDotsGroupNode::updateMarks(const EditNode& strip)
{
    for (const auto& [seal, cell] : cells_) {
        cell->need("root.selected").setVisible(strip.slotOf(seal) > 0);
        cell->need("root.selected_frame").setVisible(strip.sealIn(strip.getSelectedBallIndex()) == seal);
    }
}
