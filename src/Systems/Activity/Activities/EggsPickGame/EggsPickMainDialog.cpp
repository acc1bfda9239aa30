/*
 * Draws the field of eggs with the slingshot, the chicks' counter and the wheel, and plays the
 * moves made on them. A knock or a shot begins a move, sends its request and hands the reply to
 * playHits, which spaces out the hits and then calls finishMove. The wheel runs in a dialog of its
 * own and ends with settle instead. During a move the nests are drawn from the reply's hits, and
 * showState draws the whole board from the stored state.
 */
#include "src/Systems/Activity/Activities/EggsPickGame/EggsPickMainDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Systems/Activity/Activities/EggsPickGame/EggsPickGameConfig.h"
#include "src/Systems/Activity/Activities/EggsPickGame/EggsPickGameController.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/Banner.h"
#include "src/UI/Labels/Known.h"

#include <cmath>

namespace {

using EggsPickGameConfig::EggsConfig, EggBoard::kEggs, EggBoard::kEggsInRow;

constexpr float kEggPictureScale = 0.56f; // the nests' pictures are large enough for the field's scale
// One bounce of the stone takes as long as the gap between two hits, so each egg breaks just as
// the stone lands on it.
constexpr double kEggHitStep = 0.3;

} // namespace

EggsPickMainDialog::EggsPickMainDialog(EggsPickGameController& game, const Value& data)
    : GameBoard(game, game.getUiPath("board"), data), game_(game), slingshot_(stage().need("slingshot")),
      chicks_(stage().need("chicks")), wheel_(stage().need("wheel"))
{
    auto addButton = [](Node& parent, Size size, std::function<void()> tapped) {
        auto& button = parent.add(std::make_shared<Button>());
        button.setName("btn");
        button.setSize(size);
        button.onClick(std::move(tapped));
    };
    for (int egg = 1; egg <= kEggs; ++egg) {
        Node& place = stage().need("field.nests").add(std::make_shared<Node>());
        place.setName(format("egg_%d", egg));
        // The middle column lies at x = 0. Egg 14 is in row 2, column 3 counted from 0, so it
        // stands at (96, 0), and egg 1 at (-192, 247).
        place.setPosition(EggsConfig.dx * static_cast<float>((egg - 1) % kEggsInRow - kEggsInRow / 2),
                          EggsConfig.pos_y[(egg - 1) / kEggsInRow]);
        // showEgg empties and refills this child. The button is its sibling, so it survives the
        // redrawing.
        place.add(std::make_shared<Node>()).setName("look");
        addButton(place, {EggsConfig.dx, 120}, [this, egg] { afterMove([this, egg] { knock(egg); }); });
    }
    addButton(slingshot_, {170, 170}, [this] { afterMove([this] { shoot(); }); });
    addButton(wheel_, {170, 170}, [this] { afterMove([this] { openWheel(); }); });
    for (const char* tool : {"slingshot.light", "wheel.light"})
        game.createSpine("wheel_js", stage().need(tool));
    // In a constructor a virtual call cannot reach a subclass, and the class name makes that
    // plain. The tools have to be bound before this places them.
    EggsPickMainDialog::onScreenResize();
}

/// On a low screen the tools stand beside the field.
void EggsPickMainDialog::onScreenResize()
{
    constexpr float kColumn = 310;
    constexpr Size kField{514, 662};
    GameBoard::onScreenResize();
    Node& field = stage().need("field");
    float side = growBeside(field, kField, {0, 96}, kColumn);
    // With no room beside the field, growBeside gives 0 and the field gets a fixed scale.
    if (side == 0) field.setScale(1.39f);
    // The place runs through -1, 0 and 1. Beside the field the tools stand at heights 330, 0 and
    // -330, and below it at x = -250, 0 and 250.
    for (float place = -1; Node * tool : {&slingshot_, &chicks_, &wheel_}) {
        tool->setScale(side > 0 ? 1.12f : 1);
        tool->setPosition(side > 0 ? Vec2{side, -330 * place} : Vec2{250 * place, -450});
        ++place;
    }
}

// --- The state ---

Node& EggsPickMainDialog::nest(int egg) const
{
    return stage().need(format("field.nests.egg_%d", egg));
}

Node& EggsPickMainDialog::addPicture(Node& parent, const std::string& name) const
{
    Node& picture = parent.add(std::make_shared<Sprite>(game_.getPicturePath(name + ".png")));
    picture.setName(name);
    picture.setScale(kEggPictureScale);
    return picture;
}

void EggsPickMainDialog::showState()
{
    Value state = game_.state();
    // Without a shell_list, the knocks still needed stand in for the shells' first thickness. The
    // copy keeps the thickness as it was when the board was drawn, even when a reply changes the
    // state.
    shells_ = state[state.has("shell_list") ? "shell_list" : "map"].deepCopy();
    for (int egg = 1; egg <= kEggs; ++egg)
        showEgg(egg, game_.getEggLevel(egg), state["hint_list"][egg].integer(),
                state["chick_list"].placeOf(egg) > 0);
    showChicks();
    showTool(slingshot_, "act_wild");
    showTool(wheel_, "wheel_token");
}

int EggsPickMainDialog::shellsOf(int egg) const
{
    // Pictures exist for thickness 1 to 3, and anything else is shown as 1.
    return shells_[egg].place(3).value_or(1);
}

// Level is the number of knocks still needed, and the chick and the hint matter only once it is 0.
// The names given to the pictures are also what showGuide searches for.
void EggsPickMainDialog::showEgg(int egg, int64_t level, int64_t hint, bool hasChick) const
{
    Node& look = nest(egg).need("look");
    look.removeAllChildren();
    addPicture(look, "nest").setPosition(0, -34);
    if (level > 0) {
        Node& shell = addPicture(look, format("shell_%d", shellsOf(egg)));
        // An egg that has been hit gets its crack and returns here, so just the untouched ones
        // wobble. A shell of 3 shows crack_1 with two knocks left and crack_2 with one.
        if (level < shellsOf(egg)) return void(addPicture(look, level == 1 ? "crack_2" : "crack_1"));
        // Since 7 and 25 share no factor, the 25 eggs get 25 different pauses from 2 to 10.4
        // seconds and do not wobble in step. Egg 1 waits 2 + 7 * 0.35 = 4.45 seconds.
        shell.run(forever(sequence(delay(2 + (egg * 7) % 25 * 0.35), rotateTo(0.08, -7), rotateTo(0.16, 7),
                                   rotateTo(0.08, 0))));
    } else if (hasChick) {
        addPicture(look, "chick").run(forever(sequence(jumpBy(0.35, {}, 7, 1), delay(0.9))));
    } else if (hint > 0) {
        addPicture(look, "sign");
        Label& number = BoardKit::addText(look, std::to_string(hint), 44, 60);
        number.setName("hint");
        number.setColor(Color::hex(0xFFE08A));
        number.setPosition(0, 12);
    } else {
        addPicture(look, "shell").setPosition(0, -18);
    }
}

void EggsPickMainDialog::showChicks() const
{
    int found = static_cast<int>(game_.state()["chick_list"].length());
    // The fallback of 1 also keeps the division below from meeting a zero.
    int all = game_.state()["chick_count"].place(kEggs).value_or(1);
    Known::showCount(stage().need<Label>("chicks.count"), found, game_.state()["chick_count"]);
    Node& row = stage().need("chicks.row");
    row.removeAllChildren();
    for (int i = 0; i < all; ++i) {
        Node& chick = BoardKit::fitInto(addPicture(row, "chick"), 70);
        // The chicks share a width of 220 evenly around the middle. Four of them stand at -82.5,
        // -27.5, 27.5 and 82.5, and a single one at 0.
        chick.setPosition(static_cast<float>(2 * i + 1 - all) * 110 / static_cast<float>(all), 0);
        if (i >= found) chick.setColor(Color::hex(0x40305A));
    }
}

// Spent counts uses that the state still includes, so that a shot can lower the number before its
// reply arrives.
void EggsPickMainDialog::showTool(Node& tool, const char* tokens, int spent) const
{
    bool isTold = game_.state().has(tokens);
    int64_t uses = std::max<int64_t>(0, game_.playsOf(tokens) - spent);
    Known::show(tool.need<Label>("count"), isTold, std::to_string(uses), &tool.need("plate"));
    tool.need("light").setVisible(uses > 0);
    // The icon fades when the state says that nothing is left, but not when the state does not
    // mention the tokens.
    tool.need("icon").setOpacity(isTold && uses == 0 ? 150 : 255);
}

void EggsPickMainDialog::onIdle()
{
    // The sale opens by itself only when no guide step shows and no knock, shot or spin can be
    // paid for.
    if (showGuide() || game_.getRedPointCnt() != 0 || game_.getSpins() > 0) return;
    if (!game_.isFirstShowSaleDialog()) return;
    // The run is marked before the offer opens, so coming to rest again does not bring it back.
    game_.setFirstShowSaleDialog();
    offerTokens();
}

bool EggsPickMainDialog::showGuide()
{
    // Looks for the first nest that shows a picture of this name, and gives null when there is
    // none.
    auto firstNest = [this](const char* picture) -> Node* {
        for (int egg = 1; egg <= kEggs; ++egg)
            if (Node& look = nest(egg).need("look"); look.find(picture)) return &look;
        return nullptr;
    };
    auto when = [](bool holds, Node* node) { return holds ? node : nullptr; };
    int level = game_.getCurLevel();
    // A step's number is its position in this table. Inserting an entry would renumber those after
    // it, including the wheel's step 8, which the seventh entry names.
    const struct {
        Node* node; // null while the step is not due
        const char* text;
    } steps[] = {
        {&nest(13).need("look"), "My chicks hide in these eggs. Tap one to knock it open!"},
        {&chicks_, "Find them all, and the level's prize is yours."},
        {firstNest("sign"), "So many chicks still hide in the eggs around this nest."},
        {firstNest("crack_2"), "A thick shell! One more knock will do it."},
        {when(level > 1, firstNest("shell_2")), "Some blue eggs hold a stone for the slingshot."},
        {when(game_.getShots() > 0, &slingshot_), "Tap the slingshot: it hits three eggs for free!"},
        {when(level > 1 && !game_.hasSeenGuide(8), firstNest("shell_3")),
         "Each golden egg holds a spin of the wheel."},
        {when(game_.getSpins() > 0, &wheel_), "You have won a spin. Tap the wheel!"},
        {when(level == game_.getMaxLevel(), &chicks_), "These last chicks bring the grand prize!"},
    };
    // The counter also moves on for steps that are not due, so the numbers stay fixed. Such a step
    // can still show later, when its node is found.
    for (int step = 0; const auto& [node, text] : steps)
        if (++step; node && guide(step, *node, text)) return true;
    return false;
}

// --- Moves ---

void EggsPickMainDialog::knock(int egg)
{
    constexpr double kSwing = 0.14;
    // The level is checked first, so a tap on an open nest begins no move.
    if (game_.getEggLevel(egg) <= 0 || !beginMove()) return;
    Node& hammer = addPicture(stage().need("flying"), "hammer");
    hammer.setScale(0.9f);
    hammer.setAnchor(0.85f, 0.1f);
    hammer.setPosition(placeOf(nest(egg)) + Vec2{110, 10});
    hammer.setRotation(45);
    hammer.run(
        sequence(eased(ease::quadIn, rotateTo(kSwing, -20)), rotateTo(0.1, 5), fadeOut(0.12), removeSelf()));
    game_.requestKnock(egg, awaitMove([this](const Prize& prize) { playHits(prize, kSwing); }));
}

void EggsPickMainDialog::shoot()
{
    // This check comes before beginMove, so the banner leaves no move open.
    if (game_.lacks("act_wild", game_.getTokenPerConsume()))
        return Banner::show("Blue eggs may hold a stone for the slingshot.");
    if (!beginMove(0)) return;
    showTool(slingshot_, "act_wild", 1);
    BoardKit::pulse(slingshot_.need("icon"));
    game_.requestShoot(awaitMove([this](const Prize& prize) {
        Node& stone = addPicture(stage().need("flying"), "stone");
        stone.setPosition(placeOf(slingshot_));
        std::vector<Action> bounces;
        // Hits without a valid egg are left out here just as in playHits, which keeps the bounces
        // and the hits in step.
        for (const Value& hit : prize.reply()["hit_list"].list())
            if (auto egg = hit["pos"].place(kEggs))
                bounces.push_back(jumpTo(kEggHitStep, placeOf(nest(*egg)), 120, 1));
        stone.run(sequence(sequenceOf(std::move(bounces)), removeSelf()));
        playHits(prize, kEggHitStep);
    }));
}

void EggsPickMainDialog::openWheel()
{
    if (game_.lacks("wheel_token", game_.getTokenPerConsume()))
        return Banner::show("Golden eggs hold a spin of the wheel.");
    openOver("WHEEL_DIALOG", {}, [this](const Value& won) {
        showTool(wheel_, "wheel_token");
        Prize prize = PrizeParcel::unwrap(won);
        // A slot with shots may bring no prize to show, so the stone's flight is decided by the
        // slot and not by the prize.
        bool isStone = game_.state()["wheel_list"][Value(game_.getWheelResult())].has("shots");
        if (won && isStone) fly("stone.png", stage(), slingshot_);
        // Without a prize the board settles at once. Otherwise it settles when the reward dialog
        // closes.
        if (prize.empty()) return settle();
        openOver("REWARD_DIALOG", {{"prize", won}, {"title", "LUCKY SPIN!"}},
                 [this](const Value&) { settle(); });
    });
}

void EggsPickMainDialog::playHits(const Prize& prize, double wait)
{
    double end = wait;
    for (const Value& hit : prize.reply()["hit_list"].list()) {
        auto egg = hit["pos"].place(kEggs);
        if (!egg) continue;
        run(sequence(delay(wait), call([this, hit, egg] { playHit(*egg, hit); })));
        // The move ends after the longest effect, not simply after the last hit, since a chick or
        // a bonus has to finish its flight. Three plain hits of the slingshot come at 0.3, 0.6 and
        // 0.9 seconds, and the move ends at 1.02.
        end = std::max(end,
                       wait + (hit.has("chick") || hit.has("bonus") ? BoardKit::kFlightTime + 0.15 : 0.12));
        wait += kEggHitStep;
    }
    run(sequence(delay(end), call([this, prize] { finishMove(prize, chicks_); })));
}

void EggsPickMainDialog::playHit(int egg, const Value& hit)
{
    int64_t level = hit["level"].integer();
    Vec2 at = placeOf(nest(egg));
    // The nest is drawn from the hit, because the stored state may already include the hits that
    // are still to be played.
    showEgg(egg, level, hit["hint"].integer(), hit.has("chick"));
    BoardKit::pulse(nest(egg).need("look"));
    BoardKit::playSound(hit.has("chick") ? "win" : level > 0 ? "pick" : "hit");
    // An egg that stays closed loses three shards, and one that opens loses eight.
    scatterShell(egg, level > 0 ? 3 : 8);
    if (hit.has("chick")) {
        game_.createSpine("slingshot", stage().need("flying"), at);
        fly("chick.png", nest(egg), chicks_);
    }
    if (hit["bonus"] == "shot") fly("stone.png", nest(egg), slingshot_);
    if (hit["bonus"] == "spin") fly("wheel.png", nest(egg), wheel_);
    Vec2 above = stage().fromWorld(nest(egg).toWorld({0, EggsConfig.eggRewardDy}));
    // The sideways limit keeps the gains of the outer columns nearer to the middle, while their
    // height stays that of the nest.
    BoardKit::showGain(stage(), {std::clamp(above.x, -230.f, 230.f), above.y}, hit["coins"].number());
}

void EggsPickMainDialog::scatterShell(int egg, int pieces)
{
    for (int i = 0; i < pieces; ++i) {
        Node& piece = addPicture(stage().need("flying"), format("shard_%d", shellsOf(egg)));
        // Steps of 2.4 radians scatter the shards around the nest without lining them up. Shard 0
        // moves by (110, -60) and shard 1 by about (-81, -26). The -60 outweighs the 50 of the
        // sine, so they all land below their start.
        float angle = static_cast<float>(i) * 2.4f;
        piece.setPosition(placeOf(nest(egg)));
        piece.run(
            sequence(together(jumpBy(0.45, {110 * std::cos(angle), 50 * std::sin(angle) - 60}, 80, 1),
                              rotateBy(0.45, 300 * std::cos(angle)), eased(ease::cubicIn, fadeOut(0.45))),
                     removeSelf()));
    }
}

void EggsPickMainDialog::fly(const char* picture, Node& from, Node& to)
{
    // The target must have a child named "count", as the two tools and the chicks' counter do. It
    // is held by reference until the picture lands.
    BoardKit::fly(stage().need("flying"), game_.getPicturePath(picture), from, to,
                  [&to] { BoardKit::pulse(to.need("count")); });
}
