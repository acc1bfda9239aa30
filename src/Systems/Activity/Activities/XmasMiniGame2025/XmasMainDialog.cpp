/*
 * The board of the coin pusher, between the machine, the state and the player. The table reports
 * taps and fallen coins; drop sends a tap to the server, count gathers the falls, and a timer
 * tells them in batches through tellFalls. What the answers bring, finds and turns of the
 * mini-slot, waits in lists until onIdle sees a free board and shows one at a time. A move is
 * opened with beginMove, extendMove or openOver and has to end in settle, finishMove or the
 * closing of the board, or else the board stays busy. Several drops can share one move, and
 * dropping_ counts them.
 */
#include "src/Systems/Activity/Activities/XmasMiniGame2025/XmasMainDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/SpriteBar.h"
#include "rules/MiniGame/GameLevels.h"
#include "src/Event/EventCenter.h"
#include "src/Model/User.h"
#include "src/Ports/Store.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/MachineView.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/PusherTable.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/XmasActController.h"
#include "src/Systems/Activity/Boards/ChallengePanel.h"
#include "src/Systems/CommonRewards/Balance.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Banner.h"
#include "src/UI/RedPointTools.h"

namespace {

constexpr double kTellEvery = 0.7; // seconds between two reports of fallen coins

} // namespace

// The table's callbacks reach other members, for instance challenge_ through isCovered, so the
// table may call them only after the board has been built.
XmasMainDialog::XmasMainDialog(XmasActController& game, const Value& data)
    : GameBoard(game, game.getUiPath("board"), data), game_(game),
      table_(stage()
                 .need("machine_node")
                 .add(std::make_shared<PusherTable>(
                     game, PusherTable::Events{[this](float x) { drop(x); },
                                               [this](const auto& falls) { count(falls); },
                                               [this] { return isCovered(); }}))),
      challenge_(stage().add(std::make_shared<ChallengePanel>(
          game, ChallengePanel::Challenge{
                    .title = "COIN CHALLENGE",
                    .unit = "COINS",
                    .reachedLevels = [&game] { return PusherCoins::reachedLevels(game.state()); },
                    .countFor = [&game](int) { return game.state()["points"]; },
                    .collect = [this](bool isAll) { collect(isAll); },
                    .firstRow = {0, 110},
                    .rowPitch = 165})))
{
    stage().need<Button>("challenge.btn").onClick([this] { challenge_.open(); });
    stage().need<Button>("bank.btn").onClick([this] { openAfterMove("BANK_DIALOG"); });
    stage().need<Button>("shake.btn").onClick([this] { shake(); });
    stage().need<Button>("items.btn").onClick([this] { useItems(); });
    // Registered for the table, which starts the machine again once items have been bought.
    EventCenter::registerObjectEvent(
        game.eventName("BUY_BOOSTER"), [this](const Value&) { table_.start(); }, table_);
    // Falls are told even while a move is running, but finds, slots and the guide wait for a free
    // board.
    run(forever(sequence(delay(kTellEvery), call([this] {
                             tellFalls();
                             if (!isBusy()) onIdle();
                         }))));
    onScreenResize();
}

/// On a low screen the stage is smaller, and so wider than usual. The machine takes all of that, and the
/// plates cover its curtain.
void XmasMainDialog::onScreenResize()
{
    constexpr float kUpper = 548, kLower = -544, kPlates = 98, kEdge = 8;
    GameBoard::onScreenResize();
    // The scale is read after the base class has handled the resize. At scale 1 the machine
    // reaches from -544 to 450, so it is 994 high with its middle at -47. At 0.75 it reaches up to
    // 548 and is 1092 high with its middle at 2.
    float scale = root().need("stage").scale().x, width = kStage.width / scale - 2 * kEdge,
          upper = scale < 0.8f ? kUpper : kUpper - kPlates;
    table_.view().fit({width, upper - kLower});
    stage().need("machine_node").setPosition(0, (upper + kLower) / 2);
    Node &shake = stage().need("shake"), &items = stage().need("items");
    // Moves both plates to the machine's edges. With a width of 700 and a plate of 140, the shake
    // plate's middle is at -280 and the items' at 280.
    shake.setPosition((shake.need("bg").width() - width) / 2, shake.y());
    items.setPosition((width - items.need("bg").width()) / 2, items.y());
}

void XmasMainDialog::onExit()
{
    // The places are saved and the last falls told while the board still exists. The answer may
    // come after it has gone, which tellFalls allows for.
    table_.save();
    tellFalls();
    GameBoard::onExit();
}

bool XmasMainDialog::isCovered() const
{
    return challenge_.isVisible() || !isUppermost();
}

// --- The state ---

void XmasMainDialog::showState()
{
    table_.show();
    challenge_.show();
    showGoals();
    showHelpers();
    showQueue();
}

void XmasMainDialog::showGoals()
{
    Value state = game_.state();
    // Levels that can be collected come first in the caption. Without a target or points in the
    // state, the plain title is shown instead of numbers that mean nothing.
    int due = challenge_.dueLevels();
    double points = state["points"].number(), target = state["target_list"][game_.getCurLevel()].number();
    bool isKnown = target > 0 && state.has("points");
    stage()
        .need<Label>("challenge.count")
        .setText(due > 0   ? "COLLECT!"
                 : isKnown ? format("COINS %.0f / %.0f", points, target)
                           : "CHALLENGE");
    // The divisor is at least 1, so a missing target cannot divide by zero. 30 points of 120 give
    // 25 percent, and 150 of 120 are cut to 100.
    stage()
        .need<SpriteBar>("challenge.bar")
        .setPercentage(std::min(100.0, 100 * points / std::max(1.0, target)));
    RedPointTools::updateCommonRedCount(stage().need("challenge.mark"), due);
    // exchange stores the new points and returns the old ones, so the effect plays when they have
    // grown and not at each refresh. After a fall in points, the next rise counts from the lower
    // value.
    if (points > std::exchange(points_, points))
        game_.createSpine("coinProgress", stage().need("challenge"),
                          stage().need("challenge.icon").position());
    double saved = 0;
    for (const auto& [name, coins] : state["bank"].fields()) saved += coins.number();
    // Without a known size the label shows only its name.
    double room = state["bank_target"].number();
    stage().need<Label>("bank.count").setText(room > 0 ? format("%.0f / %.0f", saved, room) : "BANK");
}

void XmasMainDialog::showHelpers()
{
    Value state = game_.state(), marks = state["machine_progress"];
    int level = PusherCoins::shakeLevel(state);
    bool lacksPower = PusherCoins::lacksPower(state);
    // A level of 2 shows "SHAKE x2". With 30 power and a first mark of 50 it shows "30 / 50", and
    // with neither a level nor a lack of power the plain word.
    stage()
        .need<Label>("shake.count")
        .setText(level > 0    ? format("SHAKE x%d", level)
                 : lacksPower ? format("%.0f / %.0f", state["power"].number(), marks[1].number())
                              : "SHAKE");
    stage().need("shake.icon").setGrey(lacksPower);
    stage().need<Label>("items.walls").setText(format("%.0f", game_.getWallCnt()));
    // Strokes over the whole machine and long strokes share one number: 2 and 3 show as 5.
    stage()
        .need<Label>("items.pushes")
        .setText(format("%.0f", game_.getPushCnt() + state["long_push"].number()));
    bool isPaused = state["pause"] == 1;
    bool hasItems = game_.getWallCnt() + game_.getPushCnt() + state["long_push"].number() > 0;
    // Having no items outranks the pause, since there is nothing to play or pause then. useItems
    // decides in the same order.
    stage().need<Label>("items.caption").setText(!hasItems ? "BUY" : isPaused ? "PLAY" : "PAUSE");
    shine("items.wall", "wall_sg", !isPaused && game_.getWallCnt() > 0);
    shine("items.pusher", "push_sg", !isPaused && game_.getPushCnt() + state["long_push"].number() > 0);
    if (level > std::exchange(shakeLevel_, level))
        game_.createSpine("shakeLevelChange", stage().need("shake"));
}

void XmasMainDialog::shine(const char* item, std::string_view effect, bool isInUse)
{
    Node& icon = stage().need(item);
    // The effect is the icon's child. It is added only to an empty icon, so repeated refreshes do
    // not stack it, and the icon must hold no other children, as they would be removed with it.
    if (!isInUse) return icon.removeAllChildren();
    if (icon.children().empty()) game_.createSpine(effect, icon, {icon.width() / 2, icon.height() / 2});
}

void XmasMainDialog::showQueue()
{
    for (int place = 1; place <= 4; ++place) {
        // Coins whose drop is still unanswered remain at the head of the queue in the state. With
        // two under way, the first place shows entry 3.
        Value coin = game_.state()["queue"][place + dropping_];
        auto& picture = stage().need<Sprite>(format("queue.coin_%d", place));
        auto kind = PusherCoins::kindOf(coin[2]);
        picture.setVisible(kind.has_value());
        if (!kind) continue;
        // The shown side is measured before the picture changes, because the new frame can have
        // another size and is fitted to the old side.
        float side = picture.width() * picture.scale().x;
        picture.setPicture(XmasActController::coinPicture(*kind));
        BoardKit::fitInto(picture, side);
    }
}

void XmasMainDialog::onIdle()
{
    if (challenge_.isVisible()) return;
    // Takes one thing per call and returns, so that the next one waits until this has closed.
    // Finds come before slots, and the guide appears when neither is left.
    if (!finds_.empty()) {
        Prize prize = finds_.front();
        finds_.erase(finds_.begin());
        return showFind(prize);
    }
    if (!slots_.empty()) return playSlot();
    guideOn();
}

bool XmasMainDialog::guideOn()
{
    // The first step that shows ends the chain, so two hints never appear together. Steps 2 and 5
    // also need something to point at: a level to collect or a shake that is ready.
    return guide(1, table_, "Tap the table to drop a coin. The pusher does the rest!") ||
           (challenge_.dueLevels() > 0 &&
            guide(2, stage().need("challenge"),
                  "You have pushed enough coins for a prize. Collect it here!")) ||
           (PusherCoins::shakeLevel(game_.state()) > 0 &&
            guide(5, stage().need("shake"), "The machine has gathered power. Give it a good shake!"));
}

// --- Coins ---

void XmasMainDialog::drop(float x)
{
    // Skips the coins already under way, as showQueue does, so that quick taps do not drop the
    // same coin twice.
    Value coin = game_.state()["queue"][1 + dropping_];
    bool isFree = dropping_ > 0 || !isBusy();
    if (!coin || !isFree || challenge_.isVisible()) return;
    auto kind = PusherCoins::kindOf(coin[2]);
    if (!kind) return Balance::getInstance().refresh(); // with the state
    // The first drop opens the move and the following ones extend it. dropping_ is raised only
    // after that has worked, because onDropped lowers it once for each drop.
    if (!(dropping_ > 0 ? extendMove() : beginMove())) return;
    ++dropping_;
    int64_t id = coin[1].integer();
    // The coin falls at once, without waiting for the server. If the drop is not accepted,
    // takeBack removes it again.
    table_.drop(id, *kind, x);
    showQueue();
    // The answer can arrive after the board has closed. The handle is then empty, and the members
    // are not touched.
    Handle<Node> self(*this);
    auto ended = [self, this, id](bool isAccepted) {
        if (self) onDropped(id, isAccepted);
    };
    // A refusal and a missing answer both count as not accepted, so each way leads to onDropped
    // and the move can end.
    game_.requestClickRefreshQueue(
        {{"id", id}, {"is_tower", table_.hasTower() ? 1 : 0}},
        {[ended](const Prize& prize) { ended(!prize.isRefused()); }, [ended] { ended(false); }});
}

void XmasMainDialog::onDropped(int64_t id, bool isAccepted)
{
    // Lowered first, because showQueue works with the number of drops still open. Only the last
    // answer settles the move.
    --dropping_;
    if (!isAccepted) table_.takeBack(id);
    dropping_ > 0 ? showQueue() : settle();
}

void XmasMainDialog::count(const std::vector<CoinMachine::Fall>& falls)
{
    // Both kinds are gathered for the next report. Only coins won set the place where the gain
    // will be shown.
    for (const auto& fall : falls) {
        (fall.isLost ? lost_ : collected_).add(fall.id);
        if (fall.isLost) continue;
        if (fall.type >= GAIN_CHIPS) table_.start(); // for the coins that a present brings
        latestFall_ = table_.placeOf(fall);
        BoardKit::playSound("hit");
    }
}

/// What gets no answer is told again: the server counts each coin once. After the round it counts none.
void XmasMainDialog::tellFalls()
{
    // While a multiplier still has to be chosen, no round is running, so old falls are dropped
    // instead of being told in the next one.
    if (game_.isNeedChooseMul()) {
        collected_ = Value::table();
        lost_ = Value::table();
    }
    // One report at a time, and none while a drop is unanswered. Until then the falls stay in
    // their lists, and the timer tries again.
    if ((collected_.empty() && lost_.empty()) || game_.isCollecting() || dropping_ > 0) return;
    // exchange empties the lists while filling the request. Coins that fall from now on go into
    // the next report, and tellAgain puts these ids back beside them.
    Value request{{"collect_coin_list", std::exchange(collected_, Value::table())},
                  {"lost_coin_list", std::exchange(lost_, Value::table())},
                  {"is_tower", table_.hasTower() ? 1 : 0}};
    Handle<Node> self(*this);
    auto answered = [self, this, &game = game_](const Prize& won) {
        // Done before the check for the board, so that the prize is taken over even if the player
        // has left. This is also why the game is captured apart from this.
        Prize prize = MovePrize::setToldAnyway(game, won);
        if (self && !prize.isRefused()) celebrate(prize);
    };
    auto tellAgain = [self, this, request] {
        if (!self) return;
        for (const Value& id : request["collect_coin_list"].list()) collected_.add(id);
        for (const Value& id : request["lost_coin_list"].list()) lost_.add(id);
    };
    game_.requestCoinCollect(request, {answered, tellAgain});
}

/// Coins are paid at once. A find for the collection waits until the board is free.
void XmasMainDialog::celebrate(const Prize& prize)
{
    BoardKit::showGain(table_, latestFall_, prize.reply()["win"].number());
    table_.bringBack(prize.reply()["stay_list"]);
    for (const Value& slot : prize.reply()["slots"].list()) slots_.add(slot);
    if (prize.reply().has("catalog_piece")) finds_.push_back(prize);
    // An answer can arrive during another move, such as an open dialog. That move settles by
    // itself, and ending it here would free the board too early.
    if (!isBusy()) settle();
}

void XmasMainDialog::showFind(const Prize& prize)
{
    // The prize is finished when the dialog closes, not when it opens.
    openOver("OPEN_PACK_DIALOG", {{"piece", prize.reply()["catalog_piece"]}},
             [this, prize](const Value&) { finishMove(prize, table_); });
}

// --- The mini-slot ---

void XmasMainDialog::playSlot()
{
    Value slot = slots_[1];
    // Removed before the dialog opens, so the same turn cannot be played twice.
    slots_.removeItem(1);
    openOver("SLOT_RES_DIALOG", {{"slot", slot}}, [this, slot](const Value&) {
        table_.start();
        // Another turn is offered only after one without a win, and only if the state names a
        // price above 0.
        if (!slot["won"] && game_.state()["one_more_slot"]["chips"].number() > 0) return offerSlot();
        settle();
    });
}

void XmasMainDialog::offerSlot()
{
    openOver("ONE_MORE_SLOT_DIALOG", {}, [this](const Value& choice) {
        if (choice != "buy") return settle();
        // Checked here, so that a player with too few chips is led to the store and no request is
        // sent. The move is settled first, or the board would stay busy behind the store.
        if (game_.state()["one_more_slot"]["chips"].number() > User::getInstance().getChips()) {
            settle();
            return Ports::Store::openChipStore();
        }
        Handle<Node> self(*this);
        auto bought = [self, this](const Value& reply) {
            if (!self) return;
            for (const Value& slot : reply["slots"].list()) slots_.add(slot);
            settle();
        };
        // Without an answer bought gets an empty reply, which adds no turns but still settles the
        // move.
        game_.requestOneMoreSlot(table_.hasTower(), {bought, [bought] { bought({}); }});
    });
}

// --- Prizes and helpers ---

void XmasMainDialog::collect(bool isAll)
{
    tellFalls(); // the last level ends the round
    if (!beginMove(0)) return;
    int type = isAll ? GameLevels::kCollectAll : GameLevels::kCollectOne;
    game_.requestCollectChallenge(type, game_.getCurLevel(), awaitMove([this](const Prize& prize) {
                                      challenge_.setVisible(false);
                                      // An ordinary level finishes the move here. The last one
                                      // shows the round's prize first and leaves the rest to
                                      // endRound.
                                      if (!game_.endsRound(prize.reply()))
                                          return finishMove(prize, challenge_);
                                      game_.createSpine("finalCongratsEffect", stage());
                                      openOver("COLLECT_ROUND_DIALOG", BoardKit::levelPrize(game_, prize),
                                               [this](const Value&) { endRound(); });
                                  }));
}

/// The machine is emptied, and the next round begins outside.
void XmasMainDialog::endRound()
{
    showGoals();
    openOver("REPLAY_DIALOG", {}, [this](const Value& choice) {
        game_.requestIsReset(choice == "again");
        // The result has to be set before closing, since the controller reads it then: "reset"
        // makes it leave for a new round. With another choice the board closes as usual.
        if (choice == "again") setResult("reset");
        close(true);
    });
}

void XmasMainDialog::shake()
{
    // The level is read before the request, because the answer may bring a state in which the
    // power has been spent.
    int level = PusherCoins::shakeLevel(game_.state());
    if (PusherCoins::lacksPower(game_.state()))
        return Banner::show("Coins that fall give the machine power for a shake.");
    if (!beginMove(0)) return;
    game_.requestConsumePower(awaitMove([this, level](const Prize&) {
        // Keeps the strength between 1 and 4: a level of 0 still shakes with 1, and 6 shakes with
        // 4.
        table_.shake(std::clamp(level, 1, 4));
        ActionTools::shakeScene(stage().need("machine_node"), 0.4, 14);
        BoardKit::playSound("win");
        settle();
    }));
}

/// They run by themselves until the player pauses them. Without any, they are for sale.
void XmasMainDialog::useItems()
{
    if (isBusy()) return;
    if (game_.getWallCnt() + game_.getPushCnt() + game_.getTokenByName("long_push") > 0) {
        // Asks for the opposite of the present state: 1 becomes 0 and anything else becomes 1.
        // When the pause ends, the table is started so that the items have a running machine.
        if (game_.state()["pause"] == 1) table_.start();
        return game_.requestIsPause(game_.state()["pause"] != 1);
    }
    openOver("BOOSTER_ACTIVE_DIALOG", {}, [this](const Value&) { settle(); });
}
