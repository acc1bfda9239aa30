/*
 * Shows the safe, its keypad, the marquee and the stethoscope, and plays the moves made on them.
 * showState redraws everything from the state. A tap goes through afterMove and beginMove to a
 * request, and the answer is played by timed actions whose last step is finishMove. Moves that may
 * win a tool keep a copy of the state from before the request, because the stored state is already
 * the new one when the answer is played. At rest, onIdle shows a guide step that is due or else
 * runs the marquee for a prize that waits.
 */
#include "src/Systems/Activity/Activities/FatherMiniGame/FatherMainDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/SpriteBar.h"
#include "rules/FatherMiniGame/CodeKeypad.h"
#include "src/Systems/Activity/Activities/FatherMiniGame/FatherActController.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/Systems/Activity/Boards/PrizeWheel.h"
#include "src/UI/Banner.h"
#include "src/UI/Labels/Known.h"

#include <cmath>

namespace {

using namespace CodeKeypad;

// A whole division: the alphabet has to fill its rows, or the keys left over would have no cell.
constexpr int kKeys = std::ssize(NumberCharMap), kKeyRows = kKeys / kKeysInRow;
constexpr Size kKeyPitch{124, 116};
const Color kAmber = Color::hex(0xFFC24A), kDim = Color::hex(0x8A7A66);

} // namespace

FatherMainDialog::FatherMainDialog(FatherActController& game, const Value& data)
    : GameBoard(game, game.getUiPath("board"), data), game_(game),
      keys_(BoardGrid::fill(stage().need("safe.keypad"), kKeyRows, kKeysInRow, kKeyPitch)),
      marquee_(stage().need("marquee")), tool_(stage().need("tool"))
{
    // showKey empties and refills this child alone, so effects attached to the cell itself outlive
    // a redraw of the key.
    for (int number = 1; number <= kKeys; ++number)
        keyAt(number).add(std::make_shared<Node>()).setName("look");
    keys_.listen({.tapped = [this](BoardGrid::Place place) {
        // The inverse of keyAt: with five keys in a row, row 2 and column 3 make key 8.
        afterMove([this, key = (place.row - 1) * kKeysInRow + place.column] { guess(key); });
    }});
    tool_.need<Button>("btn").onClick([this] { afterMove([this] { removeWrongKeys(); }); });
    // Named with its class because a constructor runs its own class's version in any case. The
    // base constructor could not reach this override, so the parts are placed here for the first
    // time.
    FatherMainDialog::onScreenResize();
}

/// A low screen leaves the stage wider than high: the stethoscope then stands beside a larger safe.
void FatherMainDialog::onScreenResize()
{
    constexpr float kWidth = 1110; // of the parts beside each other
    GameBoard::onScreenResize();
    bool isWide = isStageWide();
    // Shrinks positions and scales alike when a wide stage has less room than the parts need: a
    // width of 999 gives 0.9. It never enlarges them.
    float fit = isWide ? std::min(1.f, stageWidth() / kWidth) : 1;
    auto place = [fit](Node& part, Vec2 position, float scale) {
        part.setPosition(position * fit);
        part.setScale(scale * fit);
    };
    place(marquee_, {0, isWide ? 450.f : 480.f}, isWide ? 1.5f : 1);
    place(stage().need("safe"), isWide ? Vec2{-160, -100} : Vec2{0, 54}, isWide ? 1.12f : 1);
    place(tool_, isWide ? Vec2{390, -60} : Vec2{-180, -460}, isWide ? 1.4f : 1);
    place(stage().need("misses"), isWide ? Vec2{390, -330} : Vec2{110, -460}, isWide ? 0.9f : 1);
}

// --- The state ---

Node& FatherMainDialog::keyAt(int number) const
{
    // Numbers, rows and columns all start at 1, hence the 1 taken off before the division and
    // added after it. With five keys in a row, 5 is row 1, column 5, and 6 is row 2, column 1.
    return keys_.cell({(number - 1) / kKeysInRow + 1, (number - 1) % kKeysInRow + 1});
}

void FatherMainDialog::showState()
{
    Value data = game_.getActData();
    showMarquee();
    showCode(data);
    for (int number = 1; number <= kKeys; ++number) showKey(number, data["map"][number]);
    showTools();
}

void FatherMainDialog::showMarquee()
{
    constexpr float kWidth = 690;
    Value prizes = game_.state()["marquee_reward_list"];
    Node& lamps = marquee_.need("lamps");
    // This also takes away the light that runMarquee has put among the lamps. Its count of the
    // lamps relies on that.
    lamps.removeAllChildren();
    // At least 1, so that an empty list does not divide by zero. Three prizes are 230 apart, at
    // -230, 0 and 230.
    float pitch = kWidth / static_cast<float>(std::max<size_t>(1, prizes.length()));
    for (int number = 1; const Value& prize : prizes.list()) {
        Node& lamp = lamps.add(std::make_shared<Node>());
        lamp.setName("lamp_" + std::to_string(number));
        lamp.setPosition(pitch * (static_cast<float>(number++) - 0.5f) - kWidth / 2, 0);
        lamp.add(std::make_shared<Sprite>(game_.getPicturePath("lamp.png")));
        auto look = prize.has("tools") ? PrizeWheel::Sector{game_.getPicturePath("tool.png"), "+1"}
                                       : PrizeWheel::sectorOf(prize);
        BoardKit::fitInto(lamp.add(std::make_shared<Sprite>(look.picture)), 48).setPosition(0, 12);
        BoardKit::addText(lamp, look.text, 22, pitch - 12).setPosition(0, -28);
    }
}

void FatherMainDialog::showCode(const Value& data)
{
    constexpr float kPitch = 100;
    // The untranslated code, because the loop below ends at the first null and a place still to
    // find is null in `data`. Here it has a text, so its slot is drawn with a question mark.
    Value code = game_.state()["answer"];
    Node& slots = stage().need("safe.slots");
    slots.removeAllChildren();
    for (int place = 1; code[place]; ++place) {
        Node& slot = slots.add(std::make_shared<Node>());
        slot.setName("slot_" + std::to_string(place));
        // Centres the row: four slots stand at -150, -50, 50 and 150.
        slot.setPosition(kPitch * (static_cast<float>(2 * place - 1) - static_cast<float>(code.length())) / 2,
                         0);
        slot.add(std::make_shared<Sprite>(game_.getPicturePath("slot.png")));
        Value number = data["answer"][place];
        std::string text = number ? game_.getCharByNumber(static_cast<int>(number.integer())) : "?";
        Label& symbol = BoardKit::addText(slot, text, 64, 80);
        symbol.setName("symbol");
        symbol.setZ(1); // above its light
        // The check with has() is needed because getActData gives number 1 when there is no gold
        // symbol; a found "0" would otherwise turn gold.
        bool isGold = game_.state().has("marquee_answer") && number == data["marquee_answer"];
        symbol.setColor(!number ? kDim : isGold ? kAmber : Color::hex(0xA8FFB0));
        if (isGold) game_.createSpine("answerLight", slot);
    }
}

/// A key without a mark belongs to the larger keypad of a later level.
void FatherMainDialog::showKey(int number, const Value& mark)
{
    constexpr const char* kPictures[] = {"key", "key_cold", "key_warm", "key_right"};
    Node& look = keyAt(number).need("look");
    look.removeAllChildren();
    bool isInPlay = mark.isNumber();
    // Keeps the index within the four pictures, which lie in the order of the marks. A mark out of
    // range is drawn as an untried key.
    int kind = mark.whole(kUntried, kRight).value_or(kUntried);
    std::string picture = isInPlay ? kPictures[kind] : "socket";
    look.add(std::make_shared<Sprite>(game_.getPicturePath(picture + ".png")));
    if (!isInPlay) return;
    Label& symbol = BoardKit::addText(look, game_.getCharByNumber(number), 54, 90);
    if (mark == kCold) symbol.setColor(kDim);
    if (mark == kWarm) symbol.setColor(kAmber);
}

void FatherMainDialog::showTools()
{
    Value state = game_.state(), target = state["misses_per_tool"];
    // Tokens short of a whole use do not count: 5 tokens at 2 for each use show 2.
    double tools = std::floor(state["tool"].number() / game_.getTokenPerConsume());
    Known::show(tool_.need<Label>("count"), state.has("tool"), format("%.0f", tools), &tool_.need("plate"));
    // Dimmed, but it still takes a tap; removeWrongKeys then tells how a stethoscope is earned.
    tool_.need("icon").setOpacity(game_.lacks("tool", game_.getTokenPerConsume()) ? 150 : 255);
    stage().need("misses").setVisible(target.exists());
    // The lower bound of 1 prevents a division by zero when there is no target. With 2 misses of 5
    // the bar stands at 40.
    stage()
        .need<SpriteBar>("misses.bar")
        .setPercentage(100 * state["misses"].number() / std::max(1.0, target.number()));
    Known::showCount(stage().need<Label>("misses.count"), state["misses"].number(), target);
}

/// After a prize that was not paid, the server's next state tells whether it still waits.
void FatherMainDialog::onIdle()
{
    // The flag is raised before the marquee's request and lowered when its prize arrives. Still
    // raised here, it means that no prize came, and running the marquee again at once could repeat
    // that without end. Reading it also lowers it, so a later rest may try again.
    bool hasFailed = std::exchange(awaitsLamp_, false);
    if (!showGuide() && !hasFailed && !game_.getMarqueeRewardResult().empty()) runMarquee();
}

bool FatherMainDialog::hasHint() const
{
    // Only the marks matter here, so the map can be read with its symbols. A first guess that is
    // right leaves no such key, and the step about colours then waits for a later one.
    for (const auto& [symbol, mark] : game_.state()["map"].fields())
        if (mark == kWarm || mark == kCold) return true;
    return false;
}

// Shows one step at most for each call, the earlier ones first. The true it returns keeps onIdle
// from starting the marquee under the guide, so step 5 comes before the lamps run.
bool FatherMainDialog::showGuide()
{
    if (guide(1, keys_, "I have forgotten the code of my own safe! Tap a key to try it.")) return true;
    if (guide(2, stage().need("safe.slots"), "Find all of these symbols, and what's inside is yours."))
        return true;
    if (hasHint() && game_.getUserGuide(3).value_or(false) &&
        guide(3, keys_, "Orange is warm: a key that touches it is right. Blue is cold!")) {
        // The step is on screen now, so from here on hasSeenGuide can trust the server's mark for
        // it again.
        game_.clearRemotePreUpdate();
        return true;
    }
    if (game_.state()["tool"].number() > 0 &&
        guide(4, tool_, "Listen closely! The stethoscope rules out three wrong keys."))
        return true;
    return !game_.getMarqueeRewardResult().empty() &&
           guide(5, marquee_, "The golden symbol! It lights the lamps for an extra prize.");
}

// --- Moves ---

void FatherMainDialog::guess(int number)
{
    Value before = game_.getActData();
    // beginMove comes last, so that a key already tried, or one not in play, does not start a move
    // that nothing would finish.
    if (before["map"][number] != kUntried || !beginMove()) return;
    BoardKit::pulse(keyAt(number).need("look"));
    game_.requestGuessCode(
        number, awaitMove([this, number, before](const Prize& prize) { playGuess(prize, number, before); }));
}

void FatherMainDialog::playGuess(const Prize& prize, int number, const Value& before)
{
    constexpr double kFlight = 0.45;
    Node &key = keyAt(number), &slots = stage().need("safe.slots");
    // A key just tried must be cold, warm or right. If the state calls it neither, the state is no
    // longer that of the safe it was tried on.
    int mark = game_.getActData()["map"][number].whole(kCold, kRight).value_or(kUntried);
    auto place = static_cast<int>(game_.state()["answer"].placeOf(game_.getCharByNumber(number)));
    bool isOpened = mark == kUntried; // by the code's last symbol: the state has the next safe
    if (isOpened) {
        mark = kRight;
        // Stops at the first place that had no number before the guess, which is the one just
        // filled: 4, 9, null, 2 gives place 3.
        for (place = 1; before["answer"][place];) ++place;
    }
    showKey(number, mark);
    BoardKit::playSound(mark == kRight ? "hit" : "miss");
    game_.createSpine("keyCodeRefresh", key);
    // Seconds until finishMove. A wrong key takes 0.35, a right one 0.45 + 0.3 = 0.75, and one
    // that opens the safe 0.75 + 0.8 = 1.55.
    double end = 0.35;
    // Without a slot of that name the flight is left out, and the move still ends below.
    if (Node* found = slots.find("slot_" + std::to_string(place)); found && mark == kRight) {
        Node& slot = *found;
        Label& flier = BoardKit::addText(stage(), game_.getCharByNumber(number), 64, 90);
        flier.setPosition(stage().fromWorld(key.toWorld({})));
        // The landing writes to the slot through a reference, so the slots must not be rebuilt
        // during the flight. finishMove is called 0.3 seconds after it.
        flier.run(sequence(jumpTo(kFlight, stage().fromWorld(slot.toWorld({})), 70, 1),
                           call([this, &slot, number] {
                               slot.need<Label>("symbol").setText(game_.getCharByNumber(number));
                               slot.need("symbol").setColor(Color::hex(0xA8FFB0));
                               game_.createSpine("keyCardRecv", slot);
                               BoardKit::pulse(slot);
                               BoardKit::playSound("win");
                           }),
                           removeSelf()));
        end = kFlight + 0.3;
    }
    flyTool(key, before);
    if (isOpened) {
        run(sequence(delay(end), call([this] { game_.createSpine("openDoor", stage().need("safe")); })));
        end += 0.8;
    }
    run(sequence(delay(end), call([this, prize, &slots] { finishMove(prize, slots); })));
}

/// Not all keys that can be tried belong to the code.
bool FatherMainDialog::hasWrongKey() const
{
    // Each hidden place still needs one of the untried keys. With 6 untried and 2 hidden there are
    // wrong ones among them; with 2 and 2 there are none.
    int untried = 0, hidden = 0;
    Value marks = game_.getActData()["map"];
    for (int number = 1; number <= kKeys; ++number) untried += marks[number] == kUntried;
    for (const Value& symbol : game_.state()["answer"].list())
        hidden += !game_.getNumberByChar(symbol.text());
    return untried > hidden;
}

void FatherMainDialog::removeWrongKeys()
{
    // Both refusals return before beginMove, so there is no move to end after them.
    if (game_.lacks("tool", game_.getTokenPerConsume()))
        return Banner::show("Wrong guesses earn a stethoscope.");
    if (!hasWrongKey()) return Banner::show("All wrong keys are ruled out already.");
    if (!beginMove(0)) return;
    game_.requestRemoveWrongChoice(awaitMove([this](const Prize& prize) {
        double wait = 0;
        Value marks = game_.getActData()["map"];
        for (const Value& symbol : prize.reply()["wrong_answer_list"].list()) {
            // Null for a text that is no symbol or has no key here. Such an entry is skipped and
            // adds no pause.
            auto known = game_.getNumberByChar(symbol.text()).place(kKeys);
            if (!known) continue;
            run(sequence(delay(wait), call([this, number = *known, marks] {
                             showKey(number, marks[number]);
                             BoardKit::pulse(keyAt(number).need("look"));
                             BoardKit::playSound("pick");
                             game_.createSpine("removeItem", keyAt(number));
                         })));
            wait += 0.25;
        }
        // Three keys change at 0, 0.25 and 0.5 seconds, and the move ends at 0.95.
        run(sequence(delay(wait + 0.2), call([this, prize] { finishMove(prize, tool_); })));
    }));
}

void FatherMainDialog::runMarquee()
{
    constexpr int kRounds = 2;
    constexpr double kFastStep = 0.05, kSlowing = 0.006;
    Node& lamps = marquee_.need("lamps");
    // Has to be counted before the light is added, since that becomes a child of the same node.
    int count = static_cast<int>(lamps.children().size());
    if (!beginMove(0)) return;
    // The first prize that waits. An index that fits no lamp becomes 0: the light then makes its
    // full rounds and the whole marquee stands in for the lamp.
    int target = game_.getMarqueeRewardResult()[1]["index"].place(count).value_or(0);
    game_.createSpine("spotLight", lamps);
    Node& light = lamps.add(std::make_shared<Sprite>(game_.getPicturePath("lamp_lit.png")));
    std::vector<Action> steps;
    // Two rounds and then on to the target. With 8 lamps and target 3 there are 19 steps, and the
    // last falls on (19 - 1) % 8 + 1 = 3. Without lamps there is no step, so the remainder is
    // never taken by zero.
    for (int step = 1; step <= kRounds * count + target; ++step) {
        Vec2 at = lamps.need("lamp_" + std::to_string((step - 1) % count + 1)).position();
        steps.push_back(call([&light, at] {
            light.setPosition(at);
            BoardKit::playSound("pick");
        }));
        // Each stop is longer than the one before: 0.056 seconds at step 1, 0.164 at step 19.
        steps.push_back(delay(kFastStep + kSlowing * step));
    }
    steps.push_back(call([this, target] {
        Node* won = marquee_.find("lamps.lamp_" + std::to_string(target)); // null when nobody tells which
        Node& lamp = won ? *won : marquee_;
        BoardKit::pulse(lamp);
        BoardKit::playSound("win");
        game_.createSpine("lpmRecv", lamp);
        awaitsLamp_ = true;
        // Taken just before the request, so that flyTool sees a tool won from this prize and
        // nothing else.
        Value before = game_.getActData();
        game_.requestCollectMarqueeReward(awaitMove([this, &lamp, before](const Prize& prize) {
            awaitsLamp_ = false;
            flyTool(lamp, before);
            run(sequence(delay(0.6), call([this, prize, &lamp] { finishMove(prize, lamp); })));
        }));
    }));
    light.run(sequenceOf(std::move(steps)));
}

void FatherMainDialog::flyTool(Node& from, const Value& before)
{
    // Compares with the current state, so it has to be called after the answer has come in.
    if (game_.getTokenByName("tool") <= before["tool"].number()) return;
    BoardKit::fly(stage(), game_.getPicturePath("tool.png"), from, tool_,
                  [this] { game_.createSpine("tokenRecv", tool_); });
}
