/*
 * Plays the haunting mini game on its board: it draws the stored state, guides the player when
 * idle, and turns taps into requests. A tap goes through `afterMove` to `haunt`, `pick` or
 * `collect`; each checks that its move makes sense, calls `beginMove`, and sends a request whose
 * callback is wrapped by `awaitMove`. Scares and pumpkins keep a deep copy of the state from
 * before the request, and the shows compare it with the new state to learn what was won.
 * `expInFlight_` joins `playScare` to `showChallenge`: it holds back experience whose drops have
 * not landed.
 */
#include "src/Systems/Activity/Activities/HauntTheHouseMiniGame2025/HauntTheHouseMainDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/SpriteBar.h"
#include "src/Systems/Activity/Activities/HauntTheHouseMiniGame2025/HauntGuest.h"
#include "src/Systems/Activity/Activities/HauntTheHouseMiniGame2025/HauntTheHouseController.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Banner.h"
#include "src/UI/RedPointTools.h"

namespace {

Value personList(const std::vector<int>& numbers)
{
    Value list = Value::table();
    for (int number : numbers) list.add(number);
    return list;
}

} // namespace

HauntTheHouseMainDialog::HauntTheHouseMainDialog(HauntTheHouseController& game, const Value& data)
    : GameBoard(game, game.getUiPath("board"), data), game_(game),
      house_(
          stage()
              .need("house_node")
              .add(std::make_shared<HauntHouseView>(
                  game,
                  HauntHouseView::Taps{
                      .furniture = [this](Piece piece) { afterMove([this, piece] { haunt(piece); }); },
                      .pumpkin = [this](int pumpkin) { afterMove([this, pumpkin] { pick(pumpkin); }); }}))),
      challenge_(stage().need("challenge")), chest_(stage().need("chest"))
{
    chest_.need<Button>("btn").onClick([this] { afterMove([this] { collect(); }); });
    HauntTheHouseMainDialog::onScreenResize();
}

/// On a low screen the stage shrinks, and more of the house fits beside it.
void HauntTheHouseMainDialog::onScreenResize()
{
    GameBoard::onScreenResize();
    house_.fit(stageWidth());
}

// --- The state ---

void HauntTheHouseMainDialog::showState()
{
    house_.showState();
    showChallenge();
    for (auto [name, isMax] :
         {std::pair{"buff_exp", game_.isMaxBuffExp()}, {"buff_scope", game_.isMaxBuffScope()}}) {
        Value level = game_.state()[name];
        Node& buff = stage().need(name);
        buff.need<Label>("level").setText(isMax ? "MAX" : "+" + level.toText("0"));
        buff.setOpacity(level.number() > 0 ? 255 : 120);
        Node& light = buff.need("light");
        // The state can be shown again and again, so the shine is created just when `light` is
        // still empty; otherwise spines would pile up.
        if (!isMax)
            light.removeAllChildren();
        else if (light.children().empty())
            game_.createSpine("buff_shiny", light);
    }
}

/// What still flies to the bar does not count yet.
void HauntTheHouseMainDialog::showChallenge()
{
    Value targets = game_.state()["target_list"];
    // The targets are running totals, so a level's span is the difference of two neighbours. With
    // totals of 100 and 250, an `exp` of 180 and 30 still in flight, the bar reads 50 / 150, which
    // is 33 percent. Levels already due move `next` on, but not past the last prize level.
    int due = game_.getDueLevels(), next = std::min(game_.getCurLevel() + due, game_.getMaxPrizeLevel());
    double before = targets[next - 1].number(), target = targets[next].number() - before;
    // The inner `max` keeps the upper bound from falling below the lower one, for which
    // `std::clamp` is undefined.
    double exp =
        std::clamp(game_.state()["exp"].number() - expInFlight_ - before, 0.0, std::max(0.0, target));
    bool isTold = game_.state().has("exp");
    challenge_.need<Label>("count").setText(isTold ? format("%.0f / %.0f", exp, target) : "SCARE GUESTS!");
    for (const char* part : {"groove", "bar"}) challenge_.need(part).setVisible(isTold);
    challenge_.need<SpriteBar>("bar").setPercentage(target > 0 ? 100 * exp / target : 0);
    chest_.need<Label>("label").setText(due > 0 ? "COLLECT!" : format("LEVEL %d", next));
    chest_.need("light").setVisible(due > 0);
    RedPointTools::updateCommonRedCount(chest_.need("mark"), due);
}

void HauntTheHouseMainDialog::onIdle()
{
    bool hasPumpkin = !game_.state()["pumpkin_list"].empty(), hasCandy = false;
    for (int set = 1; set <= std::ssize(HauntedHouse::kCandiesInSet); ++set)
        hasCandy |= game_.isUnSeeCandy(set);
    // The order is the priority: the first step that is due and that `guide` accepts ends the
    // search. The nodes are looked up for all the steps, due or not.
    const struct {
        int step;
        bool isDue;
        Node& node;
        const char* text;
    } steps[] = {
        {1, true, stage().need("house_node"),
         "Boo! Tap furniture that glows, and I will scare the guests beside it."},
        {2, game_.state()["exp"].number() > 0, challenge_,
         "Scared guests fill this bar. The more at once, the better!"},
        {3, game_.getDueLevels() > 0, chest_, "You have won a prize. Collect it here!"},
        {4, hasPumpkin && game_.getCurLevel() > 1, stage().need("house_node"),
         "A new floor! And do not miss the pumpkins: picking them is free."},
        {5, hasCandy, root().need("top.catalog"), "A candy! Each full set pays a prize."},
    };
    for (const auto& [step, isDue, node, text] : steps)
        if (isDue && guide(step, node, text)) return;
}

// --- Moves ---

void HauntTheHouseMainDialog::haunt(Piece piece)
{
    constexpr double kFright = 0.45;
    // With level 9, two levels due and 10 as the last prize level, 9 + 2 passes the end, and the
    // tap collects instead of scaring.
    if (game_.getDueLevels() > 0 && game_.getCurLevel() + game_.getDueLevels() > game_.getMaxPrizeLevel())
        return collect();
    std::vector<int> persons = house_.guestsNear(piece);
    if (persons.empty()) {
        ActionTools::shakeScene(house_.furniture(piece).need("picture"), 0.2, 5);
        return Banner::show("Nobody is near. Tap furniture that glows!");
    }
    // Comes after the check for guests, so that a tap with nobody near starts no move and sends
    // nothing.
    if (!beginMove()) return;
    house_.haunt(piece);
    Node& counter = root().need("top.tokens.icon");
    game_.createSpine("header_token", counter, {counter.width() / 2, counter.height() / 2});
    game_.playSound("haunt");
    // `before` is copied while the callback is built, ahead of the reply, since afterwards the
    // state already holds the gain.
    game_.sendCollectHalloweenThriller(
        {{"room", piece.room}, {"furniture", piece.number}, {"persons", personList(persons)}},
        awaitMove([this, piece, persons, before = game_.state().deepCopy()](const Prize& prize) {
            // `playScare` must come first: it places `sum`, from which `finishMove` starts 0.45
            // seconds later.
            playScare(prize, before, persons, house_.furniture(piece));
            run(sequence(delay(kFright), call([this, prize] { finishMove(prize, stage().need("sum")); })));
        }));
}

/// Coins rise from the guests, and five drops of their fright fly to the bar. The node `sum` then stands
/// above them all, so that the sum of the coins covers none.
void HauntTheHouseMainDialog::playScare(const Prize& prize, const Value& before, std::vector<int> guests,
                                        Node& source)
{
    constexpr double kStep = 0.07;
    constexpr int kMostExp = 1'000'000;
    constexpr float kAboveCoins = 60;
    // The `min` makes this a cut and never a growth, which would add guests numbered 0.
    guests.resize(std::min(guests.size(), HauntedHouse::kMaxScareNum));
    Vec2 sum = stage().fromWorld(source.toWorld({}));
    float from = source.position().x;
    for (int number : guests)
        if (HauntGuest* guest = house_.guest(number)) guest->scare(from);
    game_.playSound("guest_scare");

    size_t place = 0;
    for (double coins : HauntTheHouseController::getAllocateRewardsList(
             prize.rewards().amountOf(RewardKind::Coins), static_cast<int>(guests.size()))) {
        // `place` is raised here, before its other uses: the first guest has 1, which gives the
        // height 290 and a delay of 0.07 seconds, the second has 2, with 190 and 0.14. The
        // remainder wraps round if there are more shares than guests.
        Node* guest = house_.guest(guests.at(place++ % guests.size()));
        if (!guest) continue;
        Vec2 at =
            stage().fromWorld(guest->toWorld({0, place % 2 == 0 ? 190 : 290})); // side by side they overlap
        sum.y = std::max(sum.y, at.y + kAboveCoins);
        run(sequence(delay(kStep * static_cast<double>(place)),
                     call([this, at, coins] { BoardKit::showGain(stage(), at, coins); })));
    }
    stage().need("sum").setPosition(sum);
    double wait = 0;
    Value gained = game_.state()["exp"].number() - before["exp"].number();
    for (int exp : HauntTheHouseController::splitExpIntoFiveParts(gained.countUpTo(kMostExp))) {
        if (exp == 0) continue;
        // A share counts as in flight before its drop leaves, and is taken off when it lands. With
        // 40 points before and 65 now, 25 are held back at first, and the bar grows as the drops
        // arrive.
        expInFlight_ += exp;
        // `wait` grows while the sequence is built, so the drops leave 0.07 seconds apart.
        // `source` is held by reference and has to outlive the delay.
        run(sequence(delay(wait += kStep), call([this, exp, &source] {
                         BoardKit::fly(stage(), game_.getPicturePath("exp.png"), source,
                                       challenge_.need("icon"), [this, exp] {
                                           expInFlight_ -= exp;
                                           showChallenge();
                                           BoardKit::pulse(challenge_.need("icon"));
                                       });
                     })));
    }
}

void HauntTheHouseMainDialog::pick(int pumpkin)
{
    // `placeOf` gives 0 for a pumpkin that is not in the list; the test then stops, and no move
    // begins.
    if (game_.state()["pumpkin_list"].placeOf(pumpkin) == 0 || !beginMove(0)) return;
    house_.pumpkin(pumpkin).run(sequence(scaleTo(0.1, 1.2f), eased(ease::backOut, scaleTo(0.2, 1))));
    std::vector<int> guests = house_.allGuests();
    game_.sendOpenPumpkin({{"pumpkin", pumpkin}, {"persons", personList(guests)}},
                          awaitMove([this, pumpkin, guests, before = game_.state().deepCopy()](
                                        const Prize& prize) { playFind(prize, before, guests, pumpkin); }));
}

/// It has held a show when guests were scared, a buff when that has grown, and else a candy.
void HauntTheHouseMainDialog::playFind(const Prize& prize, const Value& before,
                                       const std::vector<int>& guests, int pumpkin)
{
    constexpr double kOpening = 0.35, kShow = 1.1;
    Node &source = stage().need("source"), &opened = house_.pumpkin(pumpkin);
    source.setPosition(stage().fromWorld(opened.toWorld({})));
    opened.run(together(scaleTo(0.25, 1.6f), fadeOut(0.25)));
    game_.playSound("pumpkin");
    double wait = kOpening;
    auto hasGrown = [this, &before](const char* field) {
        return game_.state()[field].number() > before[field].number();
    };
    bool isShow = hasGrown("exp");
    if (isShow) {
        static constexpr const char* kActs[] = {"ghost_play_a", "ghost_play_b", "ghost_play_c"};
        // The pumpkin's number picks the act: 4 leaves a remainder of 1 and plays `ghost_play_b`.
        game_.createSpine(kActs[static_cast<size_t>(pumpkin) % std::size(kActs)], source);
        // The prize, the old state and the guests are captured as copies, because this runs after
        // the method has returned and its parameters are gone.
        run(sequence(delay(kOpening), call([this, prize, before, guests, &source] {
                         playScare(prize, before, guests, source);
                     })));
        // The scare starts at 0.35 seconds and places `sum`; finishing at 1.1 leaves its coins
        // 0.75 seconds to rise.
        wait = kShow;
    }
    for (const char* buff : {"buff_exp", "buff_scope"}) {
        if (!hasGrown(buff)) continue;
        BoardKit::fly(stage(), game_.getPicturePath(std::string(buff) + ".png"), source, stage().need(buff),
                      [this, buff] { BoardKit::pulse(stage().need(buff)); });
        wait = BoardKit::kFlightTime;
    }
    Node& from = isShow ? stage().need("sum") : source;
    run(sequence(delay(wait), call([this, prize, &from] { finishMove(prize, from); })));
}

void HauntTheHouseMainDialog::collect()
{
    // Without `exp` in the state the request goes out even when no level is due.
    if (game_.state().has("exp") && game_.getDueLevels() == 0)
        return Banner::show("Scare more guests to fill the bar!");
    if (!beginMove(0)) return;
    game_.sendCollectPass(awaitMove([this](const Prize& prize) { finishMove(prize, chest_); }));
}
