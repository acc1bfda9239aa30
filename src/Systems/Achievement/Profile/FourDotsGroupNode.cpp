/*
 * Fills a row with cells and keeps, for each position, the node and the seal that it shows. Adding
 * a cell first removes the one at that position, and both steps lay the row out again from the
 * map. The marks do not follow the strip by themselves: they start hidden, and the owner calls
 * updateMarks when the seals or the selection change.
 */
#include "src/Systems/Achievement/Profile/FourDotsGroupNode.h"

#include "engine/widgets/Button.h"
#include "src/Systems/Achievement/Profile/EditNode.h"
#include "src/Systems/Achievement/Profile/EditSingleNode.h"
#include "src/UI/CreatorUITools.h"

FourDotsGroupNode::FourDotsGroupNode(std::span<const FavouriteKey> seals,
                                     std::function<void(FavouriteKey)> tapped)
    : tapped_(std::move(tapped))
{
    CreatorUITools::getInstance().createUi("achievement_packs/achievement_base/ui/pack_single_group", *this);
    updateAllNodes(seals);
}

void FourDotsGroupNode::updateAllNodes(std::span<const FavouriteKey> seals)
{
    // Runs over all positions, not over the seals: with two seals, cells 3 and 4 are made empty
    // and replace what an earlier call left there.
    for (int position = 1; position <= kCells; ++position)
        addSingleNode(position,
                      position <= std::ssize(seals) ? std::optional(seals[position - 1]) : std::nullopt);
}

Node* FourDotsGroupNode::addSingleNode(int position, const std::optional<FavouriteKey>& seal)
{
    if (position < 1 || position > kCells) return nullptr;
    // The old node must go before its entry is overwritten, or it would stay in the container with
    // nothing pointing to it.
    removeSingleNode(position);
    Node& cell = need("root.container")
                     .add(CreatorUITools::getInstance().createUi(
                         "achievement_packs/achievement_base/ui/pack_single_node"));
    dotNodes[position] = {&cell, seal};
    updateLayout();
    for (const char* mark : {"root.selected", "root.selected_frame"}) cell.need(mark).setVisible(false);
    auto& button = cell.need<Button>("root.btn");
    button.setVisible(seal.has_value());
    // An empty cell ends here: it takes its place in the row, but has no name and its button stays
    // hidden.
    if (!seal) return &cell;

    cell.setName("cell_" + seal->text());
    Node& icon = cell.need("root.icon_node");
    icon.setScale(0.86f); // a slot is larger than a cell
    EditSingleNode::showSeal(icon, seal);
    button.setSwallows(false);
    button.setPressedNode(icon);
    button.onClick([tapped = tapped_, seal] { tapped(*seal); });
    return &cell;
}

void FourDotsGroupNode::removeSingleNode(int position)
{
    // Taking the entry out of the map yields an empty handle when the position has no cell, so
    // removing twice does no harm.
    if (auto cell = dotNodes.extract(position)) cell.mapped().node->removeFromParent();
    updateLayout();
}

void FourDotsGroupNode::clear()
{
    // Counts positions instead of walking the map, since each removal erases from it.
    for (int position = 1; position <= kCells; ++position) removeSingleNode(position);
}

void FourDotsGroupNode::updateLayout()
{
    constexpr float kCellDistance = 136;
    // The map is ordered by position, and x grows per cell present. With cells 1, 3 and 4 they lie
    // at 0, 136 and 272, yet keep their numbers, so a new cell 2 goes between them.
    for (float x = 0; const auto& [position, cell] : dotNodes) {
        cell.node->setPosition(x, 0);
        x += kCellDistance;
    }
}

void FourDotsGroupNode::updateMarks(const EditNode& strip)
{
    for (const auto& [position, cell] : dotNodes) {
        if (!cell.seal) continue;
        cell.node->need("root.selected").setVisible(strip.slotOf(*cell.seal) > 0);
        // With no selection sealIn(0) is empty and cannot equal the seal of this cell, so no frame
        // is shown.
        cell.node->need("root.selected_frame")
            .setVisible(strip.sealIn(strip.getSelectedBallIndex()) == cell.seal);
    }
}
