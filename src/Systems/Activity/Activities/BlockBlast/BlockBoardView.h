#pragma once

#include "rules/BlockBlast/BlockBoard.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"

class BlockBlastController;

/// The cells of the block puzzle's board, around its origin.
class BlockBoardView : public Node {
public:
    static constexpr float kCell = 84;

    explicit BlockBoardView(const BlockBlastController& game);

    void show(const BlockBoard& board);
    /// The cells of an offered block, around its own origin.
    std::shared_ptr<Node> createBlock(const Value& block) const;
    /// From a block's origin to the middle of its upper left corner.
    static Vec2 cornerOf(const Value& block);

    /// Where the block would land with its corner near this point of the world.
    std::optional<BlockBoard::Place> placeFor(const Value& block, Vec2 corner) const;
    /// Shows the block there, and the lines that it would clear.
    void aim(const Value& block, std::optional<BlockBoard::Place> corner);

    /// The lines burst, from the first cells to the last.
    void burst(const BlockBoard::Cleared& cleared) const;
    /// All blocks slide to one side. Takes kSlide seconds.
    void slide(std::string_view way) const;
    static constexpr double kSlide = 0.3;

    Vec2 positionOf(BlockBoard::Place place) const { return grid_.positionOf({place.row, place.column}); }

private:
    void addCell(Node& holder, BlockBoard::Cell cell) const;

    const BlockBlastController& game_;
    BoardGrid& grid_;
    Node &aim_, &effects_;
    BlockBoard board_{Value()};
    std::string color_;
};
