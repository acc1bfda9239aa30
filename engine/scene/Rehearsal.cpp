/*
 * Holds nodes that wait to appear, each with the call to make when it is ready. draw() draws them
 * unseen and notes whether they came out whole; the next frame() acts on that note, so a node
 * waits for at least one drawing while the stage is seen.
 */
#include "engine/scene/Rehearsal.h"

#include "engine/core/Log.h"
#include "engine/draw/BackgroundDecoding.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Stage.h"

#include <utility>

namespace {

struct Piece {
    Handle<Node> node;
    std::function<void()> ready;
    Patience patience;
    bool isWhole = false;
};

std::vector<Piece>& pieces()
{
    static std::vector<Piece> pieces;
    return pieces;
}

} // namespace

void Rehearsal::of(Node& node, std::function<void()> ready)
{
    // An earlier call for the same node is dropped, even when the new one is made at once.
    std::erase_if(pieces(), [&](const Piece& piece) { return piece.node.get() == &node; });
    if (!Stage::shared().isSeen()) return ready();
    pieces().push_back({Handle<Node>(node), std::move(ready)});
}

void Rehearsal::frame(double seconds)
{
    // Taken out first, since a `ready` may call of() and add to the list.
    auto waiting = std::exchange(pieces(), {});
    for (Piece& piece : waiting) {
        if (!piece.node || !piece.node->isRunning()) continue;
        if (piece.isWhole || piece.patience.isOver(seconds) || !Stage::shared().isSeen())
            errors::guard("appearing", piece.ready);
        else
            pieces().push_back(std::move(piece));
    }
}

void Rehearsal::draw(Canvas& canvas)
{
    BackgroundDecoding behindTheScenes;
    for (Piece& piece : pieces()) {
        Node* node = piece.node.get();
        if (!node || !node->isRunning()) continue;
        bool wasVisible = node->isVisible();
        node->setVisible(true);
        // Starts with the parent's transform but fresh paint, so hidden or faded ancestors do not
        // matter.
        piece.isWhole = BackgroundDecoding::isWholeAfter(
            [&] { canvas.drawUnseen([&] { node->visit(canvas, node->parent()->world(), {}); }); });
        node->setVisible(wasVisible);
    }
}

void Rehearsal::drop()
{
    pieces().clear();
}
