/*
 * Draws one level in three tiers, floor, goods and boxes, and plays the opening of single boxes.
 * It works on its own copy of the map, which cutFirstLayer() and open() change as they play, so
 * boxAt() and isFree() answer for what is on the screen and not for the stored state.
 */
#include "src/Systems/Activity/Activities/ShoppingMiniGame/ShoppingMapView.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "src/Systems/Activity/Activities/ShoppingMiniGame/ShoppingController.h"
#include "src/Systems/Activity/Boards/BoardKit.h"

namespace {

constexpr float kBoxSide = 160;
constexpr Size kMapRoom{660, 790};

// Clamped to 1 up to the number of configured types, so that the lookup by type - 1 stays inside
// the table: a type of 0 is drawn as type 1.
int goodsTypeOf(const Value& goods)
{
    return static_cast<int>(
        std::clamp<int64_t>(goods["type"].integer(), 1, std::size(ShoppingBoard::goodsConfig)));
}

} // namespace

// The copy is deep because cells are changed in place, which must not reach the game's state.
ShoppingMapView::ShoppingMapView(const ShoppingController& game, const std::function<void(Place)>& tapped)
    : game_(game), map_(game.state()["map"].deepCopy())
{
    // At least one row and column, or an empty map would divide by 0 in the scale below. With 6
    // rows and 5 columns the height decides: min(660 / 5, 790 / 6) / 160 is about 0.82.
    int rows = std::max(1, static_cast<int>(map_.length()));
    int columns = std::max(1, static_cast<int>(map_[1].length()));
    setName("view");
    setScale(
        std::min(kMapRoom.width / static_cast<float>(columns), kMapRoom.height / static_cast<float>(rows)) /
        kBoxSide);
    grid_ = &add(std::make_shared<BoardGrid>(rows, columns, Size{kBoxSide, kBoxSide}), 2);
    grid_->listen({tapped});
    std::string floor = game.getPicturePath(format("floor_%s.png", game.getMapConfig().color));
    for (int row = 1; row <= rows; ++row)
        for (int column = 1; column <= columns; ++column) {
            Place place{row, column};
            add(std::make_shared<Sprite>(floor)).setPosition(grid_->positionOf(place));
            int box = boxAt(place);
            grid_->cell(place).need("btn").setVisible(box != ShoppingBoard::Open);
            if (box == ShoppingBoard::Open) continue;
            std::string picture = format("box_%d.png", std::clamp<int>(box, 1, ShoppingBoard::SecondLayer));
            grid_->cell(place).add(std::make_shared<Sprite>(game.getPicturePath(picture))).setName("box");
        }
    for (const Value& goods : ShoppingBoard::goodsIn(game.state()).list()) addGoods(goods);
}

std::shared_ptr<Node> ShoppingMapView::makeGoods(const Value& goods) const
{
    const auto [rows, columns] = ShoppingBoard::goodsConfig[goodsTypeOf(goods) - 1];
    auto made = std::make_shared<Node>();
    made->setName("goods_" + goods["goods_index"].toText());
    std::string mat = format("mat_%d_%d.png", rows, columns),
                picture = format("goods_%d.png", goodsTypeOf(goods));
    made->add(std::make_shared<Sprite>(game_.getPicturePath(mat)), -2).setName("mat");
    made->add(std::make_shared<Sprite>(game_.getPicturePath(picture))).setName("picture");
    return made;
}

void ShoppingMapView::addGoods(const Value& goods)
{
    Node& added = add(makeGoods(goods), 1);
    Size size = added.need("mat").size();
    // `pos` names the top left square, while a node is placed by its middle. Goods 320 wide and
    // 160 high move 80 to the right and not down.
    added.setPosition(grid_->positionOf(ShoppingController::placeOf(goods["pos"])) +
                      Vec2{(size.width - kBoxSide) / 2, (kBoxSide - size.height) / 2});
    if (isFree(goods["goods_index"])) game_.createSpine("goods_light", added);
}

bool ShoppingMapView::isFree(const Value& goodsIndex) const
{
    // One closed box above the goods is enough to say no. An index that no cell carries counts as
    // free.
    for (const Value& row : map_.list())
        for (const Value& cell : row.list())
            if (cell[3] == goodsIndex && cell[1].toNumber() != 0) return false;
    return true;
}

void ShoppingMapView::shake(Place place, bool isHard) const
{
    Node* box = grid_->cell(place).find("box");
    // A box that trembles already is left as it is, so repeated taps do not pile up actions. The
    // trembling has no end of its own; it goes when throwOffBox() removes the box.
    if (!box || box->isActing()) return;
    float angle = isHard ? 7 : 3;
    grid_->cell(place).bringToFront();
    box->setScale(1.08f);
    box->run(forever(sequence(rotateTo(0.05, angle), rotateTo(0.05, -angle))));
}

void ShoppingMapView::cutFirstLayer(Place place) const
{
    // The old box leaves first, so that the name "box" then belongs to the new one alone.
    throwOffBox(place, "cut2");
    cellAt(place).set(1, ShoppingBoard::SecondLayer);
    grid_->cell(place).add(std::make_shared<Sprite>(game_.getPicturePath("box_3.png")), -1).setName("box");
}

int ShoppingMapView::open(Place place) const
{
    if (boxAt(place) == ShoppingBoard::Open) return 0;
    Value index = cellAt(place)[3];
    Node* goods = find("goods_" + index.toText());
    throwOffBox(place, goods ? "cut3" : "cut1");
    // Set before isFree() is asked, or this very box would still count as a cover and the last one
    // would never free the goods.
    cellAt(place).set(1, ShoppingBoard::Open);
    if (goods) BoardKit::playSound("hit");
    if (!goods || !isFree(index)) return 0;
    BoardKit::playSound("win");
    game_.createSpine("goods_light", *goods);
    game_.createSpine("fireworks", grid(), goods->position());
    goods->need("picture").run(sequence(scaleTo(0.15, 1.25f), eased(ease::backOut, scaleTo(0.35, 1))));
    return static_cast<int>(index.integer());
}

void ShoppingMapView::throwOffBox(Place place, const char* effect) const
{
    Vec2 at = grid_->positionOf(place);
    if (Node* box = grid_->cell(place).find("box")) box->removeFromParent();
    game_.playSound("cut");
    if (Node* opened = game_.createSpine("box", grid(), at)) {
        // Neighbouring boxes fly to opposite sides: (2, 2) to the right, (2, 3) to the left.
        float side = (place.row + place.column) % 2 == 0 ? 1 : -1;
        opened->run(sequence(together(jumpBy(0.45, {90 * side, -60}, 110, 1), rotateBy(0.45, 50 * side),
                                      sequence(delay(0.2), fadeOut(0.25))),
                             removeSelf()));
    }
    game_.createSpine(effect, grid(), at);
}
