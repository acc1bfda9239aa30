#pragma once

#include "src/SlotGameTheme/Common/BaseSlotSymbol.h"
#include "src/SlotGameTheme/Common/ReelCore.h"

class BaseSlotReel;

/// A reel of a board: the reel's arithmetic, shown by a ring of symbol cells.
///
/// The cells lie beside `reelNode` in its parent, whose lower left corner is that of the window and which
/// cuts off what lies outside. The column itself hangs in `reelNode` and is the owner of its actions.
class BaseSlotCol : public Node, public ReelCore {
public:
    BaseSlotCol(int colid, BaseSlotReel& spinLayer, const Value& column);
    /// Call once the column has been added to its reel node.
    void makeCells(const std::shared_ptr<const ThemeArt>& art);

    using Node::stop;
    using ReelCore::stop;

    double cellWidth() const { return cellWidth_; }
    int rows() const { return ring().rows(); }
    const std::vector<Handle<BaseSlotSymbol>>& getCells() const { return cells_; }
    BaseSlotSymbol& cell(int index) const;
    /// The cell of a row; null outside the window. Pass `on_normal_damp` while the column is landing
    /// normally; it is not needed after a fast stop.
    BaseSlotSymbol* getRetCell(int row, bool on_normal_damp = false) const;
    /// Where the row's middle is at rest, from the window's lower left corner.
    Vec2 getCellPos(int row) const;

    /// At rest 0 is the top row's cell, 1 the one above it, -1 the first below the window.
    BaseSlotSymbol& getIconAtIndex(int index) const;
    void setIconAtIndex(int index, int key) { getIconAtIndex(index).updateSymbolView(key, colid()); }
    /// Moves a resting column down by so many cells. What comes into the window keeps its symbol.
    void moveReel(int count, double time, std::function<void()> moveEndFunc = {});

    /// Each cell lies below the one before it: from the first on, or from the lowest.
    void refreshCellsZOrder();
    void refreshCellsZOrderFromBottom();
    int getCurrentColLocalZorder() const { return localZorder_; }
    void stopChildActions();
    /// Ends all animations and shows or hides the symbols.
    void setSymbolStatus(bool visible);
    void resetCol();

private:
    void showSymbol(int cell, int key) override;
    void cellEntered(int cell) override { refreshCellZOrder(cell); }
    void cellsMoved(double distance) override;
    void cellsJumped(double distance) override;
    void onSpinStarted() override;
    void onSymbolRolled(int key) override;
    void onLanding() override;
    void onFallBottom(bool isFast) override;
    void onRest() override;

    void refreshCellZOrder(int cell);
    void place();

    Handle<BaseSlotReel> spinLayer_;
    double cellWidth_;
    std::vector<Handle<BaseSlotSymbol>> cells_; // by ring index
    int localZorder_ = 0;
    int resets_ = 0;
};
