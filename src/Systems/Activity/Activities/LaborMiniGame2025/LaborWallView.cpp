/*
 * Draws the bricks from a private copy of the game state and animates the blows on them. The
 * constructor gives each cell a "look" node, which showBrick clears and fills again whenever the
 * cell's data changes. The caller drives it: swing plays a blow without changing the count, and
 * hit writes the new count into the copy and redraws. Places count rows and columns from 1, the
 * stored wall from 0.
 */
#include "src/Systems/Activity/Activities/LaborMiniGame2025/LaborWallView.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "src/Systems/Activity/Activities/LaborMiniGame2025/LaborActConfig.h"
#include "src/Systems/Activity/Activities/LaborMiniGame2025/LaborActController.h"
#include "src/Systems/Activity/Boards/BoardKit.h"

#include <cmath>

namespace {

using LaborActConfig::E_ELEMENT_ZORDER;

/// The light of each wall.
const Color kMineLight[] = {Color::hex(0xFFE2C8), Color::hex(0xC8D8FF), Color::hex(0xE4C4FF)};

} // namespace

// The deep copy lets the shown wall lag behind the game's state: a brick changes here only when
// hit is called for it.
LaborWallView::LaborWallView(const LaborActController& game, const std::function<void(Place)>& tapped)
    : game_(game), wall_{game.state().deepCopy()}
{
    setName("view");
    grid_ = &add(std::make_shared<BoardGrid>(MineWall::kRows, MineWall::kColumns, LaborActConfig::kBrick));
    for (int row = 1; row <= MineWall::kRows; ++row)
        for (int column = 1; column <= MineWall::kColumns; ++column) {
            grid_->cell({row, column}).add(std::make_shared<Node>()).setName("look");
            showBrick({row, column});
        }
    grid_->listen({tapped});
}

void LaborWallView::showBrick(Place place) const
{
    Node& look = grid_->cell(place).need("look");
    look.removeAllChildren();
    // Clamped because it indexes the three colours of kMineLight.
    int wall = std::clamp(MineWall::wallOf(wall_.level()), 0, 2), left = knocksLeft(place);
    auto addPicture = [&](const std::string& name) -> Node& {
        Node& picture = look.add(std::make_shared<Sprite>(game_.getPicturePath(name + ".png")));
        picture.setName(name);
        return picture;
    };
    Value cell = wall_.cell(place.row - 1, place.column - 1);
    if (left <= 0) {
        addPicture("hollow");
        if (cell[3] == 1) addPicture(format("vein_%d", wall + 1));
        return;
    }
    int kind = static_cast<int>(std::clamp<int64_t>(cell[1].integer(), MineWall::kEarth, MineWall::kPowder));
    addPicture(format("brick_%d", kind)).setColor(kMineLight[wall]);
    // The brick is whole while the knocks left are no fewer than its kind. Kind 3 shows crack_1
    // with 2 left and crack_2 with 1; kind 1 has no cracked stage, and powder is left out.
    if (kind != MineWall::kPowder && left < kind) addPicture(left == 1 ? "crack_2" : "crack_1");
}

void LaborWallView::swing(Place place) const
{
    constexpr double kBlow = 0.07;
    Node& pickaxe = grid_->add(std::make_shared<Node>(), E_ELEMENT_ZORDER::TOOL);
    game_.createSpine("pickaxeDig", pickaxe);
    pickaxe.setPosition(grid_->positionOf(place) + Vec2{52, 34});
    pickaxe.setRotation(40);
    pickaxe.run(
        sequence(eased(ease::quadIn, rotateTo(kBlow, -28)), rotateTo(0.09, 2), fadeOut(0.1), removeSelf()));
    Node& look = grid_->cell(place).need("look");
    look.setPosition(0, 0);
    // The shake waits for kBlow, so it starts as the pickaxe lands, and its last step brings the
    // brick back to the centre.
    look.run(sequence(delay(kBlow), moveTo(0.03, {-4, -3}), moveTo(0.04, {3, 1}), moveTo(0.04, {})));
    scatter(place, static_cast<int>(wall_.cell(place.row - 1, place.column - 1)[1].integer()), 3);
    game_.playSound("knock");
}

void LaborWallView::hit(Place place, int left, bool hasOre) const
{
    // A brick that is already gone ignores further hits, so its crash plays once.
    if (knocksLeft(place) <= 0) return;
    Value cell = wall_.cell(place.row - 1, place.column - 1);
    int kind = static_cast<int>(cell[1].integer());
    // Set before showBrick, which reads the count again from the wall.
    cell.set(2, left);
    if (hasOre) cell.set(3, 1);
    showBrick(place);
    if (left > 0) return game_.playSound("crack");
    game_.playSound(kind == MineWall::kPowder ? "blast" : "crumble");
    std::string crash = kind == MineWall::kPowder ? "bombBrick" : format("brickCrash_%d", kind);
    if (Skeleton* burst = game_.createSpine(crash, *grid_, grid_->positionOf(place)))
        burst->setZ(E_ELEMENT_ZORDER::BRICK_CRASH);
    scatter(place, kind, 8);
}

void LaborWallView::scatter(Place place, int kind, int pieces) const
{
    kind = std::clamp(kind, MineWall::kEarth, MineWall::kStone);
    for (int i = 0; i < pieces; ++i) {
        Node& piece = grid_->add(std::make_shared<Sprite>(game_.getPicturePath(format("shard_%d.png", kind))),
                                 E_ELEMENT_ZORDER::BRICK_CRASH);
        // Steps of 2.4 radians spread the pieces around the brick without chance, and the column
        // turns the pattern so that neighbours in a row differ.
        float angle = static_cast<float>(i) * 2.4f + static_cast<float>(place.column);
        piece.setPosition(grid_->positionOf(place) + Vec2{20 * std::cos(angle), 20 * std::sin(angle)});
        piece.setScale(0.6f + 0.13f * static_cast<float>(i % 4));
        piece.run(sequence(together(jumpBy(0.5, {100 * std::cos(angle), 40 * std::sin(angle) - 130}, 90, 1),
                                    rotateBy(0.5, 400 * std::cos(angle)), eased(ease::cubicIn, fadeOut(0.5))),
                           removeSelf()));
    }
}
