/*
 * Runs a game of guessing a hidden order. `order_` is the player's arrangement; taps and drags end
 * in exchange(), which swaps two entries and saves them. check() sends the arrangement as a move,
 * and playGuess() then reveals the marks place by place before the move is finished. Places
 * already found are locked through the state's `found_list`. What the player does while a guess is
 * under way goes through inTurn() and waits in `waiting_` until the move is over. Places count
 * from 1, but `order_` is indexed from 0.
 */
#include "src/Systems/Activity/Activities/SortingGame/SortingBoard.h"

#include "engine/draw/Sprite.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Activity/Activities/SortingGame/SortingGameController.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Banner.h"
#include "src/UI/UICommonButton.h"

namespace {

constexpr int kSortingRight = 2, kShownTries = 4;
constexpr float kItemShare = 1.22f; // an item's height, by the pitch
constexpr float kItemLift = 34;

} // namespace

SortingBoard::SortingBoard(SortingGameController& game, const Value& data)
    : GameBoard(game, "game_boards/ui/sorting", data), game_(game)
{
    for (const char* board : {"shelf_board", "row_board"})
        stage().need<Sprite>(board).setPicture(game.getPicturePath("shelf.png"));
    stage().need<Sprite>("hero").setPicture(game.getPicturePath("hero.png"));
    stage().need<Sprite>("cost_icon").setPicture(game.getIconPath());
    ActionTools::respirationNode(stage().need("hero"));
    // During a guess, a tap on CHECK is queued only if another step is waiting already, for then
    // the order may have changed.
    UICommonButton::create(stage().need("check_node"), {"CHECK", [this] {
                                                            // The second tap of a double tap means nothing.
                                                            if (!isBusy() || !waiting_.empty())
                                                                inTurn([this] { check(); });
                                                        }});
}

// --- The state ---

void SortingBoard::showState()
{
    // The order comes first, since fitWidth() divides the width by its size and the three drawing
    // methods use the resulting pitch.
    order_ = game_.getArrangement();
    fitWidth();
    selected_ = 0;
    stage().need<Label>("cost").setText(FONTS::format(game_.getTokenPerConsume(), true));
    showShelf();
    showTries();
    showRow();
}

void SortingBoard::onScreenResize()
{
    GameBoard::onScreenResize();
    // Left out during a move, because drawing anew would replace the items that are being
    // animated. The order is empty until the first showState().
    if (!isBusy() && !order_.empty()) showState();
}

/// On a low screen the stage shrinks, and the shelves grow into the room that this leaves at its sides.
void SortingBoard::fitWidth()
{
    float width = std::min(1060.f, stageWidth());
    for (auto [name, margin] : {std::pair{"shelf_board", 4.f}, {"row_board", 4.f}, {"tries.bg", 20.f}})
        stage().need(name).setSize({width - margin, stage().need(name).height()});
    // At the full width of 1060, 5 items would have 202 each and get the cap of 136, while 10
    // items get 101.2. The lower bound of 1 covers an empty order.
    pitch_ = std::min(136.f, (width - 48) / std::max<float>(1, static_cast<float>(order_.size())));
}

void SortingBoard::onIdle()
{
    std::string items = game_.getItemsName();
    if (guide(1, stage().need("shelf"), "I have hidden my " + items + " here. Can you find their order?"))
        return;
    if (guide(2, stage().need("row"), "Tap two " + items + " to swap them. Then tap CHECK.")) return;
    if (!game_.state()["try_list"].empty())
        guide(3, stage().need("tries"),
              "Mind the marks: a yellow one is just one place off, a red one further away.");
}

// `share` is a part of the pitch, so callers that want a fixed size divide by the pitch: 44 /
// pitch_ gives 44 again.
Sprite& SortingBoard::addPicture(Node& cell, const std::string& picture, const char* name, float share) const
{
    auto& sprite = cell.add(std::make_shared<Sprite>(picture));
    sprite.setName(name);
    BoardKit::fitInto(sprite, pitch_ * share);
    return sprite;
}

void SortingBoard::addMark(Node& cell, const Value& mark, Vec2 at) const
{
    const char* name = mark == kSortingRight ? "tick" : mark == 1 ? "near" : "far";
    auto& sprite = cell.add(std::make_shared<Sprite>("game_boards/nopack/" + std::string(name) + ".png"), 1);
    sprite.setName("mark");
    sprite.setPosition(at);
    BoardKit::fitInto(sprite, 44);
}

void SortingBoard::showShelf()
{
    auto& shelf =
        BoardGrid::fill(stage().need("shelf"), 1, static_cast<int>(order_.size()), {pitch_, pitch_});
    shelf.setPosition(0, pitch_ * kItemShare / 2);
    size_t found = 0;
    for (int place = 1; place <= shelf.columns; ++place) {
        bool isFound = !isMovable(place);
        found += isFound;
        // A found place shows the item from the player's own order, which relies on `order_`
        // holding the right item there.
        addPicture(shelf.cell({1, place}),
                   isFound ? game_.getItemPicture(order_[place - 1]) : game_.getPicturePath("cover.png"),
                   "item", kItemShare);
    }
    showTicks(found);
}

void SortingBoard::showTicks(size_t found)
{
    found_ = found;
    Node& ticks = stage().need("ticks");
    ticks.removeAllChildren();
    for (Vec2 position : game_.checkPosConfig(order_.size())) {
        // The children added so far serve as the index: with 2 found, the sizes 0 and 1 give ticks
        // and the later ones stops.
        bool isTicked = ticks.children().size() < found;
        auto& tick = ticks.add(std::make_shared<Sprite>(isTicked ? "game_boards/nopack/tick.png"
                                                                 : "game_boards/nopack/stop.png"));
        BoardKit::fitInto(tick, order_.size() > 4 ? 36 : 52).setPosition(position);
    }
}

/// The latest guess stands next to the player's row.
void SortingBoard::showTries()
{
    constexpr float kRowHeight = 96;
    Value tries = game_.state()["try_list"];
    auto& grid = BoardGrid::fill(stage().need("tries.rows"), kShownTries, static_cast<int>(order_.size()),
                                 {pitch_, kRowHeight});
    stage().need("tries.hint").setVisible(tries.empty());
    for (int row = 1; row <= kShownTries; ++row) {
        // Lines the tries up at the bottom. With 6 tries the rows show 3 to 6; with 2 tries the
        // first two rows ask for -1 and 0, find nothing and get placeholders.
        Value tried = tries[static_cast<int>(tries.length()) - kShownTries + row];
        for (int place = 1; place <= grid.columns; ++place) {
            Node& cell = grid.cell({row, place});
            if (!tried) {
                addPicture(cell, "game_boards/nopack/stop.png", "empty", 44 / pitch_).setOpacity(110);
                continue;
            }
            addPicture(cell, game_.getItemPicture(static_cast<int>(tried["guess_list"][place].integer())),
                       "item", (kRowHeight - 6) / pitch_);
            addMark(cell, tried["mark_list"][place], {24, -24});
        }
    }
}

/// The cells stay, so that a drag goes on.
void SortingBoard::showRow()
{
    int places = static_cast<int>(order_.size());
    auto* row = stage().find<BoardGrid>("row.grid");
    // A grid that still fits is reused along with its listeners; another number of places or
    // another pitch needs a new one.
    if (!row || row->columns != places || row->pitch != Size{pitch_, 240}) row = &addRow(places);
    row->setPosition(0, pitch_ * kItemShare / 2);
    for (int place = 1; place <= places; ++place) {
        Node& cell = row->cell({1, place});
        // Loops over a copy, since removing a child changes the list itself. The "btn" stays,
        // because a running drag depends on it.
        for (const auto& child : std::vector(cell.children()))
            if (child->name() != "btn") child->removeFromParent();
        // Found places get a hidden item, so that item() works for each place; playGuess() skips
        // them by their visibility.
        addPicture(cell, game_.getItemPicture(order_[place - 1]), "item", kItemShare)
            .setVisible(isMovable(place));
        if (!isMovable(place)) addMark(cell, kSortingRight, {0, 30 - pitch_ * kItemShare / 2});
    }
}

BoardGrid& SortingBoard::addRow(int places)
{
    auto& row = BoardGrid::fill(stage().need("row"), 1, places, {pitch_, 240});
    auto dragged = [this, &row](BoardGrid::Place from, Vec2 to) {
        if (isBusy() || !isMovable(from.column)) return;
        row.cell(from).bringToFront();
        item(from.column).stopAll();
        // The drag reports a point of the grid, but the item is placed within its cell, so the
        // cell's own position is taken off.
        item(from.column).setPosition(to - row.positionOf(from));
    };
    auto dropped = [this](BoardGrid::Place from, std::optional<BoardGrid::Place> to) {
        // Whether the places can move is asked when the step runs, as the guess before it may have
        // found one of them. A drop outside the grid or on a found place turns into an exchange
        // with itself, which brings the item back.
        inTurn([this, from = from.column, to = to ? to->column : from.column] {
            if (isMovable(from)) exchange(from, isMovable(to) ? to : from);
        });
    };
    auto tapped = [this](BoardGrid::Place place) {
        // During a guess the item is lifted at once as an answer to the tap, while the selection
        // itself waits for its turn.
        if (isBusy() && isMovable(place.column)) lift(place.column);
        inTurn([this, place] { select(place.column); });
    };
    row.listen({tapped, dragged, dropped});
    return row;
}

// --- Arranging ---

bool SortingBoard::isMovable(int place) const
{
    return game_.state()["found_list"][place].number() == 0;
}

Node& SortingBoard::item(int place) const
{
    return stage().need<BoardGrid>("row.grid").cell({1, place}).need("item");
}

/// What the player does during a guess follows it, step by step.
void SortingBoard::inTurn(std::function<void()> step)
{
    if (!isBusy()) return step();
    waiting_.push_back(std::move(step));
    afterMove([this] {
        // The list is emptied before its steps run, and each goes through inTurn() again: if one
        // of them starts a new guess, those after it are queued behind that. Several afterMove()
        // calls do no harm, as the later ones find the list empty.
        for (const auto& next : std::exchange(waiting_, {})) inTurn(next);
    });
}

void SortingBoard::select(int place)
{
    if (!isMovable(place)) return;
    // A second tap on the selected item exchanges it with itself, which puts it down.
    if (selected_) return exchange(selected_, place);
    selected_ = place;
    lift(place);
    item(place).run(forever(sequence(rotateTo(0.2, 6), rotateTo(0.2, -6))));
}

void SortingBoard::lift(int place) const
{
    BoardKit::playSound("pick");
    item(place).stopAll();
    item(place).run(eased(ease::backOut, moveTo(0.12, {0, kItemLift})));
}

void SortingBoard::exchange(int from, int to)
{
    if (int lifted = std::exchange(selected_, 0)) putDown(lifted, item(lifted).position());
    std::swap(order_[from - 1], order_[to - 1]);
    game_.savePosListCache(order_);
    BoardKit::playSound("swap");
    // The nodes stay in their cells and only swap pictures, so each starts at the other's place.
    // From 2 to 4 at a pitch of 136, `way` is 272: the item of cell 2 starts 272 to the right, and
    // that of cell 4 starts where the dragged one was let go. If both places are the same, the
    // second call decides and the item returns from there.
    Vec2 way{pitch_ * static_cast<float>(to - from), 0}, start = item(from).position();
    putDown(from, way);
    putDown(to, start - way);
}

/// The place's item hops there from a point of its cell.
void SortingBoard::putDown(int place, Vec2 from) const
{
    auto& sprite = static_cast<Sprite&>(item(place));
    sprite.stopAll();
    sprite.setPicture(game_.getItemPicture(order_[place - 1]));
    sprite.setRotation(0);
    sprite.setPosition(from);
    // The item that comes from the right jumps higher, so that the two pass above one another.
    sprite.run(jumpTo(0.22, {}, from.x > 0 ? 50 : 16, 1));
}

// --- A guess ---

void SortingBoard::check()
{
    // Asked before beginMove(), so repeating an earlier guess only shakes the row and starts no
    // move.
    if (game_.wasTried(order_)) {
        ActionTools::shakeScene(stage().need("row.grid"), 0.3, 8);
        return Banner::show("You have tried this order. Swap two " + game_.getItemsName() + " first.");
    }
    if (!beginMove()) return;
    waiting_.clear(); // what a dialog has come between
    game_.savePosListCache(order_);
    for (int place = 1; place <= std::ssize(order_); ++place) {
        // Ends a lift, a drag or the rocking of a selected item before the shaking starts.
        putDown(place, item(place).position());
        item(place).run(forever(sequence(rotateTo(0.07, 8), rotateTo(0.07, -8))));
    }
    game_.consume(order_, awaitMove([this](const Prize& prize) { playGuess(prize); }));
}

void SortingBoard::playGuess(const Prize& prize)
{
    constexpr double kFirst = 0.25, kStep = 0.17, kLastFlight = 0.65;
    double coins = prize.reply()["find_coins"].number();
    Value tries = game_.state()["try_list"], latest = tries[static_cast<int>(tries.length())];
    double wait = kFirst;
    for (int place = 1; place <= std::ssize(order_); ++place) {
        // Found places are hidden and take no time. With 3 open places the reveals come at 0.25,
        // 0.42 and 0.59 s, and the move is finished at 0.76 + 0.65 = 1.41 s.
        if (!item(place).isVisible()) continue;
        // No tries are left when the level is won.
        Value mark = latest ? latest["mark_list"][place] : Value(kSortingRight);
        run(sequence(delay(wait), call([this, place, coins, mark] { reveal(place, mark, coins); })));
        wait += kStep;
    }
    run(sequence(delay(wait + kLastFlight),
                 call([this, prize] { finishMove(prize, stage().need("shelf")); })));
}

void SortingBoard::reveal(int place, const Value& mark, double coins)
{
    Node &shown = item(place), &cell = *shown.parent();
    // The shaking from check() has no end of its own and would go on turning the item.
    shown.stopAll();
    shown.setRotation(0);
    shown.setPosition({});
    addMark(cell, mark, {0, 30 - pitch_ * kItemShare / 2});
    BoardKit::pulse(cell.need("mark"), cell.need("mark").scale().x * 1.3f);
    BoardKit::playSound(mark == kSortingRight ? "hit" : "miss");
    // A wrong item stays in the row with its mark; only a right one flies to the shelf.
    if (mark != kSortingRight) return;

    Node& home = stage().need<BoardGrid>("shelf.grid").cell({1, place});
    game_.createSpine("flower_down_spine", cell);
    home.need("item").run(sequence(delay(0.15), together(moveBy(0.3, {0, 90}), fadeOut(0.3))));
    // The item remains a child of its row cell, so the target on the shelf is converted into that
    // cell's coordinates.
    shown.run(sequence(
        eased(ease::quadInOut, moveTo(0.4, cell.fromWorld(home.toWorld({})))),
        call([this, &home, coins, place] {
            float below = place % 2 == 0 ? 108 : 60; // neighbours' sums would lie on each other
            BoardKit::showGain(stage(),
                               stage().fromWorld(home.toWorld({0, -pitch_ * kItemShare / 2 - below})), coins);
            game_.createSpine("flower_up_spine", home);
            // `found_` is read when the item lands, so right places that land one after another
            // each add one tick.
            showTicks(found_ + 1);
        })));
}
