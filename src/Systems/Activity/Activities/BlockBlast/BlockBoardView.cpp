/*
 * Draws the puzzle's board and remembers the last one shown. placeFor(), aim() and slide() all
 * work from that remembered board, so show() must have run with the current one first. Landing
 * lights and bursts live in nodes of their own beside the grid, and a show() during a burst leaves
 * its pieces alone. slide() moves sprites without changing the remembered board, so a show() with
 * the new board has to follow it.
 */
#include "src/Systems/Activity/Activities/BlockBlast/BlockBoardView.h"

#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "src/Systems/Activity/Activities/BlockBlast/BlockBlastController.h"
#include "src/Systems/Activity/Boards/BoardKit.h"

#include <cmath>

namespace {

/// The block's cells in rows and columns.
Size extentOf(const Value& block)
{
    // Grows to the farthest cell: with cells (0,0), (0,1) and (1,0) it ends as 2 by 2.
    Size extent{0, 0};
    for (auto [row, column] : BlockBoard::cellsOf(block["type"].integer()))
        extent = {std::max(extent.width, static_cast<float>(column + 1)),
                  std::max(extent.height, static_cast<float>(row + 1))};
    return extent;
}

const char* pictureOfItem(BlockBoard::Cell cell)
{
    // Whatever is neither Jewel nor Fan gets the magnet, so callers must sort out Free and Filled
    // first.
    return cell == BlockBoard::Jewel ? "jewel.png" : cell == BlockBoard::Fan ? "fan.png" : "magnet.png";
}

} // namespace

BlockBoardView::BlockBoardView(const BlockBlastController& game)
    : game_(game),
      grid_(add(std::make_shared<BoardGrid>(BlockBoard::kSide, BlockBoard::kSide, Size{kCell, kCell}))),
      aim_(add(std::make_shared<Node>())), effects_(add(std::make_shared<Node>()))
{
    setName("view");
}

void BlockBoardView::show(const BlockBoard& board)
{
    // The right-hand color_ is read only after the exchange has stored the new colour, so this
    // compares old with new.
    bool isRecoloured = std::exchange(color_, game_.getCurBlockColor()) != color_;
    for (int row = 1; row <= BlockBoard::kSide; ++row)
        for (int column = 1; column <= BlockBoard::kSide; ++column) {
            Node& holder = grid_.cell({row, column});
            BlockBoard::Cell cell = board.at({row, column});
            // After slide() a sprite stands off its holder's origin. It must be rebuilt even if
            // the cell's value is the same as before.
            bool isMoved = !holder.children().empty() && holder.children().front()->position() != Vec2{};
            if (cell == board_.at({row, column}) && !isRecoloured && !isMoved) continue;
            holder.removeAllChildren();
            if (cell != BlockBoard::Free) addCell(holder, cell);
        }
    // Stored only after the loop, which compares with the old board. The lights go too, as they
    // were worked out for that board.
    board_ = board;
    aim({}, {});
}

void BlockBoardView::addCell(Node& holder, BlockBoard::Cell cell) const
{
    Node& block = holder.add(std::make_shared<Sprite>(game_.getPicturePath("block_" + color_ + ".png")));
    block.setName("block");
    if (cell == BlockBoard::Filled) return;
    // The socket comes first, so that the item lies on top of it: 67.2 and 45.36 units for a cell
    // of 84.
    for (const auto& [picture, size] : {std::pair("socket.png", 0.8f), std::pair(pictureOfItem(cell), 0.54f)})
        BoardKit::fitInto(block.add(std::make_shared<Sprite>(game_.getPicturePath(picture))), size * kCell)
            .setPosition(block.width() / 2, block.height() / 2);
}

// --- Blocks ---

Vec2 BlockBoardView::cornerOf(const Value& block)
{
    Size extent = extentOf(block);
    // Rows count downwards but y grows upwards. A block 3 wide and 2 high gives (-84, 42).
    return {-kCell * (extent.width - 1) / 2, kCell * (extent.height - 1) / 2};
}

std::shared_ptr<Node> BlockBoardView::createBlock(const Value& block) const
{
    auto piece = std::make_shared<Node>();
    piece->setName("piece");
    Vec2 corner = cornerOf(block);
    for (int number = 0; auto [row, column] : BlockBoard::cellsOf(block["type"].integer())) {
        Node& cell = piece->add(std::make_shared<Node>());
        cell.setPosition(corner + Vec2{kCell * static_cast<float>(column), -kCell * static_cast<float>(row)});
        auto item = block["item"].whole(BlockBoard::Filled, BlockBoard::Magnet);
        // `at` counts the cells from 1 in the order of cellsOf(), so 3 puts the item on the third
        // one.
        bool hasItem = ++number == block["at"].integer() && item;
        addCell(cell, hasItem ? static_cast<BlockBoard::Cell>(*item) : BlockBoard::Filled);
    }
    return piece;
}

std::optional<BlockBoard::Place> BlockBoardView::placeFor(const Value& block, Vec2 corner) const
{
    Vec2 point = grid_.fromWorld(corner);
    std::optional<BlockBoard::Place> best;
    // The reach is 67.2 units. A point midway between four cells is 59.4 from each, so if the
    // nearest place is taken, a neighbour where the block fits can still win. Of equally near
    // places the first one stays.
    float nearest = 0.8f * kCell;
    for (int place = 0; place < BlockBoard::kSide * BlockBoard::kSide; ++place) {
        BlockBoard::Place tried{place / BlockBoard::kSide + 1, place % BlockBoard::kSide + 1};
        float distance = (positionOf(tried) - point).length();
        if (distance >= nearest || !board_.fits(block, tried)) continue;
        nearest = distance;
        best = tried;
    }
    return best;
}

void BlockBoardView::aim(const Value& block, std::optional<BlockBoard::Place> corner)
{
    aim_.removeAllChildren();
    if (!corner) return;
    auto addLight = [this](BlockBoard::Place place, const std::string& picture, int opacity) {
        Node& light = aim_.add(std::make_shared<Sprite>(game_.getPicturePath(picture)));
        light.setPosition(positionOf(place));
        light.setOpacity(opacity);
    };
    for (auto [row, column] : BlockBoard::cellsOf(block["type"].integer()))
        addLight({corner->row + row, corner->column + column}, "block_" + color_ + ".png", 120);
    // The block is put on a copy, so the preview leaves the remembered board as it is. The corner
    // must be one where the block fits, as placeFor() returns it.
    BlockBoard next = board_;
    next.put(block, *corner);
    for (const auto& [place, cell] : next.clearLines().cells) addLight(place, "shine.png", 255);
}

// --- Shows ---

void BlockBoardView::burst(const BlockBoard::Cleared& cleared) const
{
    constexpr double kWave = 0.022;
    for (const auto& [place, cell] : cleared.cells) {
        Node& piece = effects_.add(std::make_shared<Node>());
        addCell(piece, cell);
        piece.setPosition(positionOf(place));
        // Cells on one diagonal share this number, so they start together and fly the same way.
        // Cell (1,2) has 3: it waits 0.066 seconds and lands about 55 to the right and 116 down.
        auto number = static_cast<float>(place.row + place.column);
        float angle = number * 2.4f;
        piece.run(sequence(delay(kWave * number), scaleTo(0.07, 1.16f),
                           together(jumpBy(0.5, {90 * std::cos(angle), 30 * std::sin(angle) - 140}, 110, 1),
                                    rotateBy(0.5, 260 * std::cos(angle)), scaleTo(0.5, 0.35f),
                                    eased(ease::cubicIn, fadeOut(0.5))),
                           removeSelf()));
        Node& flash = effects_.add(std::make_shared<Sprite>(game_.getPicturePath("shine.png")));
        flash.setPosition(positionOf(place));
        flash.run(sequence(delay(kWave * number), fadeOut(0.35), removeSelf()));
        // Sparks appear on every other cell, like one colour of a chessboard.
        if ((place.row + place.column) % 2 == 0) continue;
        if (Skeleton* sparks = game_.createSpine("remove_block", effects_, positionOf(place)))
            sparks->play(color_, false);
    }
}

void BlockBoardView::slide(std::string_view way) const
{
    for (int line = 1; line <= BlockBoard::kSide; ++line)
        for (int number = 1, next = 1; number <= BlockBoard::kSide; ++number) {
            // Numbers count from the side the blocks slide to. `next` advances only on occupied
            // cells, which closes the gaps: blocks at 2 and 5 go to 1 and 2.
            BlockBoard::Place from = BlockBoard::placeInLine(line, number, way);
            if (board_.at(from) == BlockBoard::Free) continue;
            BlockBoard::Place to = BlockBoard::placeInLine(line, next++, way);
            if (Node* block = grid_.cell({from.row, from.column}).find("block"))
                block->run(eased(ease::quadIn, moveTo(kSlide, positionOf(to) - positionOf(from))));
        }
}
