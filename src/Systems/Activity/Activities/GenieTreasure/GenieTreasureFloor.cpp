/*
 * Builds the picture of one floor from the stored state and animates its lamps. Construction draws
 * the hall and, where the floor has lamps, a grid of them in which rewards already found are
 * shown. The board can then spread the lamps, rattle them as a hint, and open them once a choice
 * has been answered.
 */
#include "src/Systems/Activity/Activities/GenieTreasure/GenieTreasureFloor.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "src/Systems/Activity/Activities/GenieTreasure/GenieTreasureConfig.h"
#include "src/Systems/Activity/Activities/GenieTreasure/GenieTreasureController.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/Systems/Activity/Boards/BoardKit.h"

using namespace GenieTreasureConfig;

GenieTreasureFloor::GenieTreasureFloor(const GenieTreasureController& game,
                                       std::function<void(int lamp)> tapped)
    : game_(game)
{
    constexpr Vec2 kShelf{0, -130};
    setName("floor");
    add(std::make_shared<Sprite>(game.getPicturePath(format("floor_%d.png", game.getFloorIndex()))));
    // Without lamps the floor is only its hall and has no grid, so lamp() may be called only on a
    // floor that has one.
    if (!game.isInTower() || !game.isNormalRewardFloor()) return;
    auto& lamps = add(std::make_shared<BoardGrid>(1, GenieTower::kLamps, Size{180, 220}));
    lamps.setName("lamps");
    lamps.setPosition(kShelf);
    std::string picture = game.getPicturePath(format("lamp_%d.png", game.getCurType()));
    for (int number = 1; number <= GenieTower::kLamps; ++number) {
        lamp(number).add(std::make_shared<Sprite>(picture)).setName("picture");
        if (int reward = game.getHistory(number)) openLamp(number, reward, true);
        if (game.isPicked()) lamp(number).need("picture").setOpacity(130);
    }
    lamps.listen({.tapped = [tapped](BoardGrid::Place place) { tapped(place.column); }});
}

Node& GenieTreasureFloor::lamp(int number) const
{
    return need(format("lamps.cell_1_%d", number));
}

void GenieTreasureFloor::spreadLamps(double pace)
{
    if (!find("lamps")) return;
    for (int number = 1; number <= GenieTower::kLamps; ++number) {
        Node& each = lamp(number);
        // The place in the grid is read before the lamp goes to the middle, because it is the
        // target of the move back.
        Vec2 place = each.position();
        each.setPosition({});
        each.setOpacity(0);
        each.run(
            sequence(fadeIn(LAMP_APPEAR * pace), eased(ease::backOut, moveTo(LAMP_SPREAD * pace, place))));
    }
}

void GenieTreasureFloor::inviteToPick() const
{
    for (int number = 1; number <= GenieTower::kLamps; ++number) BoardKit::pulse(lamp(number));
}

// Each call adds another node to the lamp, so a lamp is to be opened once per floor object.
void GenieTreasureFloor::openLamp(int number, int reward, bool isWon) const
{
    constexpr Vec2 kAbove{0, 96};
    Node& held = lamp(number).add(std::make_shared<Node>());
    held.setName("held");
    if (isWon) held.add(std::make_shared<Sprite>("game_boards/nopack/glow.png")).setScale(0.7f);
    BoardKit::fitInto(held.add(std::make_shared<Sprite>(game_.getRewardPicture(reward))), isWon ? 112 : 84);
    held.setPosition(kAbove);
    held.setOpacity(isWon ? 255 : 120);
}
