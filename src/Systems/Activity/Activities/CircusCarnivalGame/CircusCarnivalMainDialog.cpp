/*
 * Shows a road of cells in stacked levels with a die beside it, and plays the game's replies on
 * them. A tap on the die leads through roll, playRoll and playStep: the request goes out, a light
 * circles the ring to the rolled side, then the piece moves step by step along the reply and its
 * finds fly to the feature panel. The reply's steps are played on level_, which showState sets,
 * because the stored state may already have moved on. finishMove ends the chain once the steps run
 * out.
 */
#include "src/Systems/Activity/Activities/CircusCarnivalGame/CircusCarnivalMainDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Systems/Activity/Activities/CircusCarnivalGame/CircusCarnivalConfig.h"
#include "src/Systems/Activity/Activities/CircusCarnivalGame/CircusCarnivalController.h"
#include "src/Systems/Activity/Boards/BoardRoad.h"
#include "src/Systems/Activity/Boards/FeatureBetRow.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"

namespace {

using namespace CircusCarnivalConfig;

constexpr Size kRoadView{700, 640};
// It is also the modulus of the light's lap in playRoll, so a lap covers the ring as long as the
// config has as many sides as placeInRing has cells, eight.
constexpr int kDieSides = static_cast<int>(std::size(SpinConfig));

/// The corners and sides of a square, clockwise from the upper left.
Vec2 placeInRing(int cell)
{
    // Cells count from 1 to 8, and a number outside that range would read past the array. Cell 4,
    // for example, lies at (92, 0).
    constexpr float kStep = 92;
    constexpr Vec2 kRing[] = {{-1, 1}, {0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}};
    return kRing[cell - 1] * kStep;
}

} // namespace

CircusCarnivalMainDialog::CircusCarnivalMainDialog(CircusCarnivalController& game, const Value& data)
    : GameBoard(game, game.getUiPath("board"), data), game_(game)
{
    addRoad();
    addDie();
    FeatureBetRow::addSwitch(stage().need("boost"), game_);
    auto& collection = stage().need("feature").add(std::make_shared<Button>());
    collection.setName("btn");
    // The button takes the size of the panel's background, so a tap on the panel's picture opens
    // the collection.
    collection.setSize(stage().need("feature.bg").size());
    collection.onClick([this] { openAfterMove("COLLECTION_DIALOG"); });
}

Node& CircusCarnivalMainDialog::addPicture(Node& parent, const std::string& name, float side) const
{
    return BoardKit::fitInto(parent.add(std::make_shared<Sprite>(game_.getPicturePath(name))), side);
}

// --- The road ---

int CircusCarnivalMainDialog::placeOf(int level, int cell)
{
    // Each level below takes up last + 1 places, since its cells count from 0. If level 1 ended at
    // cell 20, cell 3 of level 2 would be place 24. The result indexes the list that addRoad
    // fills, so both must go through the levels in the same order.
    for (int below = 1; below < level; ++below)
        cell += CircusRoad::levels()[static_cast<size_t>(below - 1)].last + 1;
    return cell;
}

void CircusCarnivalMainDialog::addRoad()
{
    std::vector<Vec2> places;
    std::vector<float> signs;
    float y = 90;
    for (const CircusRoad::Level& level : CircusRoad::levels()) {
        for (int cell = 0; cell <= level.last; ++cell) {
            int line = cell / kCellsInLine, column = cell % kCellsInLine;
            if (line % 2 == 1) column = kCellsInLine - 1 - column;
            places.push_back(
                {kLeft + kPitch * static_cast<float>(column), y + kLineHeight * static_cast<float>(line)});
        }
        // The next free line after the level's last cell holds its sign, and kSignHeight then
        // makes room before the next level. After the last level, y is the height of the whole
        // map.
        y = places.back().y + kLineHeight;
        signs.push_back(y - 20);
        y += kSignHeight;
    }
    // The planks, signs, cells and piece below hang on nodes that road_ owns, so it has to exist
    // first.
    road_ =
        &stage().need("road").add(std::make_shared<BoardRoad>(kRoadView, Size{kRoadView.width, y}, places));
    // A plank lies halfway between two neighbouring places, also where one level ends and the next
    // begins.
    for (size_t i = 1; i < places.size(); ++i) {
        Node& plank = road_->content().add(std::make_shared<Sprite>(game_.getPicturePath("plank.png")), -1);
        plank.setPosition((places[i - 1] + places[i]) * 0.5f);
    }
    // Every level is drawn once here, because showState later redraws just the level that the
    // player is on.
    for (int number = 1; number <= std::ssize(signs); ++number) {
        Vec2 at{kRoadView.width / 2, signs[static_cast<size_t>(number - 1)]};
        addPicture(road_->content(), "sign.png", 300).setPosition(at);
        BoardKit::addText(road_->content(), format("SHOW %d", number), 30, 240).setPosition(at + Vec2{0, 6});
        showCells(number);
    }
    addPicture(road_->piece(), "clown.png", 120).setPosition(0, 44);
}

/// Of other levels than the player's, only the coins are known.
void CircusCarnivalMainDialog::showCells(int level)
{
    const CircusRoad::Level& road = CircusRoad::levels()[static_cast<size_t>(level - 1)];
    // Outside the player's level this stays empty, and the coins then come from the level's fixed
    // coinReward. On the player's level the state alone decides, so a coin that it no longer lists
    // is not put back.
    Value cells = level == game_.getCurLevel() ? game_.state()["cells"] : Value();
    for (int cell = 0; cell <= road.last; ++cell) {
        Node& place = road_->place(placeOf(level, cell));
        // The cells are redrawn on each showState, and without this the pictures would pile up.
        place.removeAllChildren();
        addPicture(place, format("pad_%d.png", CircusRoad::colourOf(cell, road.last)), 122);
        std::string kind = cells[cell].text();
        if (!cells && std::ranges::count(road.coinReward, cell) > 0) kind = "win";
        if (const Find* find = findOf(kind))
            addPicture(place, std::string(find->picture), 74).setPosition(0, 8);
        if (cell == road.last) addPicture(place, "tent.png", 120).setPosition(0, 16);
        // A slide that starts from cell 0 is not drawn, so a level whose slide.from is 0 shows
        // none.
        if (cell == road.slide.from && cell > 0) addPicture(place, "slide.png", 40).setPosition(40, -34);
    }
}

void CircusCarnivalMainDialog::showFeature() const
{
    Node& feature = stage().need("feature");
    for (const auto& [field, count] : {std::pair{"fg_num", game_.getFeatureGames().number()},
                                       {"row", game_.getFeatureRows().number()},
                                       {"hammer", game_.getTokenByName("hammer")}})
        feature.need<Label>(field).setText(format("%.0f", count));
}

void CircusCarnivalMainDialog::showState()
{
    // A current level outside the road is drawn as the nearest one that exists. If there were
    // three levels, a current level of 4 would show the third. Without the clamp, the index below
    // could leave the list.
    level_ = std::clamp(game_.getCurLevel(), 1, static_cast<int>(CircusRoad::levels().size()));
    showCells(level_);
    showFeature();
    int last = CircusRoad::levels()[static_cast<size_t>(level_ - 1)].last;
    road_->standAt(placeOf(level_, game_.state()["pos"].countUpTo(last)));
    stage().need<Label>("die.caption").setText(game_.checkResumeFeature() ? "PLAY" : "ROLL");
}

void CircusCarnivalMainDialog::onIdle()
{
    if (game_.checkResumeFeature()) {
        // The waiting feature is offered once by itself. Without the flag, the dialog would open
        // again each time the board comes to rest while the feature still waits.
        if (std::exchange(hasOffered_, true)) return;
        return openOver("RESUME_FEATURE_DIALOG", {}, [this](const Value&) { settle(); });
    }
    // With no feature waiting, the flag is cleared so that the next one is offered again.
    hasOffered_ = false;
    if (guide(1, stage().need("die"), "Roll the die, and I will walk to its color!")) return;
    if (game_.state()["pos"].integer() > 0)
        guide(2, stage().need("feature"), "All that I find makes your free games better.");
}

// --- The die ---

void CircusCarnivalMainDialog::addDie()
{
    Node& die = stage().need("die");
    for (int side = 1; side <= kDieSides; ++side) {
        // The picture sits at the side's gridPos in the ring, not in the order of the sides. Its
        // name carries the side's number, and playRoll finds it by that name.
        Node& cell = addPicture(die.need("ring"), format("side_%s.png", SpinConfig[side - 1].color), 86);
        cell.setName(format("side_%d", side));
        cell.setPosition(placeInRing(SpinConfig[side - 1].gridPos));
    }
    die.need<Button>("btn").onClick([this] { afterMove([this] { roll(); }); });
}

void CircusCarnivalMainDialog::roll()
{
    if (isBusy()) return;
    // While a feature waits, the button reads PLAY and sends no roll. Clearing the flag lets
    // onIdle open the offer once more.
    if (game_.checkResumeFeature()) {
        hasOffered_ = false;
        return onIdle();
    }
    if (!beginMove()) return;
    BoardKit::pulse(stage().need("die.btn"));
    game_.requestSpinCube(awaitMove([this](const Prize& prize) { playRoll(prize); }));
}

/// The light runs once around the ring and on to the side.
void CircusCarnivalMainDialog::playRoll(const Prize& prize)
{
    constexpr double kStep = 0.06;
    int side = prize.reply()["result"].place(kDieSides).value_or(1);
    // One full lap, then on to the side's cell. With eight sides and gridPos 3 there are 11
    // lights, and the last falls on (11 - 1) % 8 + 1 = 3. The last four wait 0.15 seconds instead
    // of 0.06, so the light seems to slow down.
    int lights = kDieSides + SpinConfig[side - 1].gridPos;
    Node& light = stage().need("die.light");
    std::vector<Action> steps;
    steps.push_back(::show());
    for (int i = 1; i <= lights; ++i) {
        Vec2 at = placeInRing((i - 1) % kDieSides + 1);
        double slowing = i > lights - 4 ? 2.5 : 1;
        steps.push_back(call([&light, at] {
            light.setPosition(at);
            BoardKit::playSound("pick");
        }));
        steps.push_back(delay(kStep * slowing));
    }
    // The sequence runs after this method has returned, so the side and the prize are captured by
    // value.
    steps.push_back(call([this, side, prize] {
        BoardKit::pulse(stage().need(format("die.ring.side_%d", side)),
                        stage().need(format("die.ring.side_%d", side)).scale().x);
        BoardKit::showGain(stage().need("die"), placeInRing(SpinConfig[side - 1].gridPos),
                           prize.reply()["side_win"].number());
    }));
    steps.push_back(delay(0.4));
    steps.push_back(::hide());
    steps.push_back(call([this, prize] { playStep(prize, 1); }));
    light.run(sequenceOf(std::move(steps)));
}

void CircusCarnivalMainDialog::playStep(const Prize& prize, int number)
{
    // Steps count from 1, and the first missing one ends the move.
    Value step = prize.reply()["steps"][number];
    if (!step) return finishMove(prize, stage().need("die"));
    auto cell = step["pos"].whole(0, CircusRoad::levels()[static_cast<size_t>(level_ - 1)].last);
    // A step without a valid cell on this level is skipped, and the rest still play.
    if (!cell) return playStep(prize, number + 1);
    int place = placeOf(level_, *cell);
    // The find gets half a second on screen before the next step begins.
    auto takeFind = [this, prize, step, number] {
        playFind(step);
        run(sequence(delay(0.5), call([this, prize, number] { playStep(prize, number + 1); })));
    };
    // A step that brings a wheel or a card opens its dialog first. Its find, and with it the rest
    // of the steps, waits until that dialog closes.
    auto arrived = [this, prize, step, takeFind] {
        auto then = [takeFind](const Value&) { takeFind(); };
        if (step.has("wheel_res"))
            return openOver("WHEEL_DIALOG",
                            {{"prize", PrizeParcel::wrap(prize)}, {"slot", step["wheel_res"]}}, then);
        if (step.has("card_res"))
            return openOver("SHOW_CHANCE_CARD_DIALOG", {{"card", step["card_res"]}}, then);
        takeFind();
    };
    // walk takes a distance: from place 4 to place 9 it is 5. leapTo takes the target place
    // itself.
    if (number == 1)
        road_->walk(place - road_->position(), arrived);
    else
        road_->leapTo(place, 0, arrived); // down a slide
}

void CircusCarnivalMainDialog::playFind(const Value& step)
{
    Node& piece = road_->piece();
    for (const auto& [kind, amount] : step["found"].fields()) {
        const Find* find = findOf(kind.text());
        // Kinds that the config does not know are passed over without sound or picture.
        if (!find) continue;
        BoardKit::playSound("win");
        // A find without a counter on the feature panel shows its amount above the piece instead
        // of flying.
        if (find->field.empty()) {
            BoardKit::showGain(stage(), stage().fromWorld(piece.toWorld({0, 110})), amount.number());
            continue;
        }
        Node& sum = stage().need("feature").need(find->field);
        Node& flier = addPicture(stage().need("flying"), std::string(find->picture), 80);
        flier.setPosition(stage().fromWorld(piece.toWorld({0, 60})));
        // The counter pulses on landing but keeps its number, which changes when showFeature next
        // runs.
        flier.run(sequence(jumpTo(0.45, stage().fromWorld(sum.worldCenter()), 120, 1),
                           call([&sum] { BoardKit::pulse(sum); }), removeSelf()));
    }
}
