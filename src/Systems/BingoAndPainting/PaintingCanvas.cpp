/*
 * Shows the picture and the grid of tiles that hides it. A caller sets the picture, then cover()
 * rebuilds the tiles that are still hidden, and uncover() animates one of them away. Tiles are
 * addressed by a single number, which placeOf() turns into row and column and onTap() turns back.
 */
#include "src/Systems/BingoAndPainting/PaintingCanvas.h"

#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/text/Label.h"
#include "rules/BingoAndPainting/PaintingRules.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/BingoAndPainting/BingoAndPaintingControl.h"
#include "src/UI/CreatorUITools.h"

using PaintingRules::kMissions;
using PaintingRules::kTargets;

PaintingCanvas::PaintingCanvas()
    : root_(add(CreatorUITools::getInstance().createUi(BingoAndPaintingControl::getUiPath("canvas")))),
      grid_(BoardGrid::fill(root_.need("tiles"), kTargets, kMissions, {kTile, kTile}))
{
    // A finished download may have brought the picture's package, so the same number is tried
    // again.
    EventCenter::registerObjectEvent(
        EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS, [this](const Value&) { showPicture(shown_); }, *this);
}

BoardGrid::Place PaintingCanvas::placeOf(int cell)
{
    // With five targets to a mission, cell 7 is row 6 % 5 + 1 = 2 of column 6 / 5 + 1 = 2.
    return {(cell - 1) % kTargets + 1, (cell - 1) / kTargets + 1};
}

/// Each picture has a package of its own. Until it has come, the canvas is dark.
void PaintingCanvas::showPicture(int64_t number)
{
    // Remembered even if the file is missing, because the download event retries with it.
    shown_ = number;
    std::string path = "background_" + std::to_string(number) + "/nopack/painting.png";
    bool isThere = Files::exists(path);
    root_.need("picture").setVisible(isThere);
    if (isThere) root_.need<Sprite>("picture").setPicture(path);
}

void PaintingCanvas::cover(const std::function<bool(int cell)>& isUncovered, bool showsTargets)
{
    Value missions = BingoAndPaintingControl::getInstance().getData()["mission_info"];
    for (int cell = 1; cell <= kMissions * kTargets; ++cell) {
        Node& holder = tile(cell);
        // The old tile goes first, also one still in flight, so a holder has at most one.
        if (Node* old = holder.find("tile")) old->removeFromParent();
        if (isUncovered(cell)) continue;
        auto& cover =
            holder.add(CreatorUITools::getInstance().createUi(BingoAndPaintingControl::getUiPath("tile")));
        auto [line, mission] = placeOf(cell);
        if (showsTargets)
            cover.need<Label>("target").setText(
                FONTS::format(missions[mission]["target"][line].number(), true));
    }
}

void PaintingCanvas::uncover(int cell, double wait)
{
    Node* cover = tile(cell).find("tile");
    // A tile that is already uncovered has nothing to animate.
    if (!cover) return;
    constexpr double kLift = 0.18, kFly = 0.35;
    cover->run(
        sequence(delay(wait), call([] { BingoAndPaintingControl::getInstance().playMusic("uncover"); }),
                 eased(ease::quadOut, scaleTo(kLift, 1.2f)),
                 together(eased(ease::quadIn, scaleTo(kFly, 0.1f)), rotateBy(kFly, 140), fadeOut(kFly)),
                 removeSelf()));
}

Node& PaintingCanvas::tile(int cell) const
{
    return grid_.cell(placeOf(cell));
}

void PaintingCanvas::onTap(std::function<void(int cell)> tapped)
{
    grid_.listen({.tapped = [tapped = std::move(tapped)](BoardGrid::Place place) {
        // The inverse of placeOf(): row 2 of column 2 gives 1 * 5 + 2 = 7 with five targets.
        tapped((place.column - 1) * kTargets + place.row);
    }});
}
