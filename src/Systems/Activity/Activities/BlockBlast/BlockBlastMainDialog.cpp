/*
 * Plays the block puzzle on screen: it draws the controller's state, turns drops and taps into
 * requests, and leads on to the dialogs that end a board. A move made on the board is claimed with
 * beginMove(), sent with a handler wrapped by awaitMove(), and closed by finishMove(). Dropped and
 * turned blocks are shown before the reply, while a magnet's pull waits for it; showState()
 * rebuilds board and tray from the state. onIdle() picks what comes next: guide, end of the board,
 * hand, or a drop that has waited. offersBoard_, isToldOfSpace_ and awaitsChallenge_ remember
 * between moves which question is due.
 */
#include "src/Systems/Activity/Activities/BlockBlast/BlockBlastMainDialog.h"

#include "engine/core/Text.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "rules/Pass/RankBands.h"
#include "src/Common/FONTS.h"
#include "src/Config/Config.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/Activities/BlockBlast/BlockBlastController.h"
#include "src/Systems/Activity/Boards/ChallengePanel.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Banner.h"
#include "src/UI/Labels/Known.h"
#include "src/UI/LoadingMark.h"
#include "src/UI/RedPointTools.h"
#include "src/UI/UICommonButton.h"

namespace {
// Tags of two delayed actions on the stage: the wait before a dialog, and the word that no block
// fits. endBoard() stops both by tag when play can go on.
constexpr int kLookTag = 1, kStuckTag = 2;
} // namespace

// view_ must be made before tray_, which takes it. offersBoard_ starts true if the challenge has
// no points yet but the board has some, say pass_score 0 and score 340: the player then chooses
// whether to keep that board.
BlockBlastMainDialog::BlockBlastMainDialog(BlockBlastController& game, const Value& data)
    : GameBoard(game, game.getUiPath("board"), data), game_(game),
      view_(stage().need("board.holder").add(std::make_shared<BlockBoardView>(game))),
      tray_(stage(), view_, [this](int slot, BlockBoard::Place corner) { dropBlock(slot, corner); }),
      challenge_(stage().add(
          std::make_shared<ChallengePanel>(
              game, ChallengePanel::Challenge{.title = "BLOCK CHALLENGE",
                                              .unit = "POINTS",
                                              .reachedLevels = [this] { return reachedLevels(); },
                                              .countFor = [&game](int) { return game.state()["pass_score"]; },
                                              .collect = [this](bool) { collectChallenge(); },
                                              .firstRow = {0, 48},
                                              .rowPitch = 101,
                                              .paysAllAtOnce = true}),
          1)),
      fan_(stage().need("fan")), magnet_(stage().need("magnet")), goal_(stage().need("goal")),
      score_(stage().need("score")),
      offersBoard_(game.state()["pass_score"] == 0 && game.state()["score"].number() > 0)
{
    fan_.need<Button>("btn").onClick([this] { tapFan(); });
    magnet_.need<Button>("btn").onClick([this] { tapMagnet(); });
    goal_.need<Button>("btn").onClick([this] { openChallenge(); });
    score_.need<Button>("btn").onClick([this] { openRanking(false); });
    if (Config::appDebugMode)
        UICommonButton::create(score_, {.label_str = "Operation Rank",
                                        .touchFunc = [this] { openRanking(true); },
                                        .btn_size = 0.5,
                                        .btn_pos = {0, 100}});
    for (std::string_view way : BlockBoard::kWays)
        stage().need<Button>("board.ways." + std::string(way)).onClick([this, way] { useMagnet(way); });
    for (Node* tile : {&fan_, &magnet_}) {
        Node& light = tile->need("light");
        game_.createSpine("wild_light", light, {light.width() / 2, light.height() / 2});
    }
    // A ranking reply can arrive in the middle of a move, so it redraws just the counters;
    // showState() would replace the board and tray that the move is showing.
    EventCenter::registerObjectEvent(
        game_.eventName("REFRESH_RANK"), [this](const Value&) { showCounts(); }, view_);
    BlockBlastMainDialog::onScreenResize();
}

/// On a low screen the blocks stand beside the board.
void BlockBlastMainDialog::onScreenResize()
{
    constexpr float kColumn = 230, kRow = 180;
    GameBoard::onScreenResize();
    Node& board = stage().need("board");
    Size frame = board.need("frame").size();
    // A positive `side` is the x of a column for the blocks; otherwise they form a row below. With
    // `place` at -1, 0 and 1, the column has slot 1 on top, 300 above the board's middle, and the
    // row has it at x -238.
    float side = growBeside(board, frame, {0, (kStage.height - frame.height) / 2}, kColumn, kRow);
    for (int slot = 1; slot <= BlockBoard::kOffered; ++slot) {
        auto place = static_cast<float>(slot - 2);
        stage()
            .need(format("slot_%d", slot))
            .setPosition(side > 0 ? Vec2{side, board.y() - 300 * place} : Vec2{238 * place, -262});
    }
    // `place` runs through -1.5, -0.5, 0.5 and 1.5, which centres the four tiles on the board: at
    // a pitch of 178 they stand at -267, -89, 89 and 267 from its x.
    for (float place = -1.5f; Node * tile : {&fan_, &magnet_, &goal_, &score_})
        tile->setPosition(board.x() + (side > 0 ? 220.f : 178.f) * place++, -458);
    if (Node& hand = stage().need("hand"); !hand.children().empty()) { // its way has changed
        // showHand() leaves a hand that is already there alone, so the old one has to go first.
        hand.removeAllChildren();
        showHand();
    }
}

// --- The state ---

void BlockBlastMainDialog::showState()
{
    // What the moves have changed in board_ ahead of the reply is dropped here in favour of the
    // state.
    board_ = BlockBoard(game_.state()["hole"]);
    view_.show(board_);
    tray_.show(game_.state()["block_list"]);
    aimMagnet(false);
    showCounts();
    challenge_.show();
    // reached_ starts at -1, so even a count of 0 asks for the ranking on the first show. Later
    // only a rise does, as from 2 to 3.
    int reached = reachedLevels(), before = std::exchange(reached_, reached);
    if (reached > before) game_.requestGetPassRanking();
    // Some servers begin the next challenge by themselves, others when they are asked for its board.
    bool isOver = game_.state()["level"].number() > game_.getMaxLevel() && challenge_.dueLevels() == 0;
    bool wasOver = std::exchange(isOver_, isOver);
    // Set on a change, not on a condition that lasts: either the challenge has just ended, or the
    // count fell, say from 8 to 0, because the next one has begun. If the end was already seen,
    // the later fall does not ask a second time. `|=` keeps an offer that has not been made yet.
    offersBoard_ |= !wasOver && (isOver || reached < before);
}

// With getCurLevel() at 3 and two prizes waiting this gives 3 - 1 + 2 = 4. showState() compares it
// with the last count, and onIdle() with getMaxLevel().
int BlockBlastMainDialog::reachedLevels() const
{
    return game_.getCurLevel() - 1 + static_cast<int>(game_.getWaitingCollectPassRewardList().length());
}

void BlockBlastMainDialog::showCounts()
{
    Value state = game_.state();
    for (const auto& [tile, item] : {std::pair(&fan_, "act_wild"), std::pair(&magnet_, "act_wild_2")}) {
        double count = game_.getTokenByName(item);
        // The first count of a tile is stored as its own predecessor, so opening the board plays
        // no effect. After that a rise from 1 to 2 plays it, and a fall from 2 to 1 is stored
        // silently.
        auto [shown, isFirst] = items_.try_emplace(tile, count);
        Node& icon = tile->need("icon");
        if (count > std::exchange(shown->second, count))
            game_.createSpine("buff_boll", icon, {icon.width() / 2, icon.height() / 2});
        tile->need<Label>("count").setText("x" + Value(count).toText());
        tile->need("light").setVisible(count > 0);
        icon.setOpacity(count > 0 ? 255 : 130);
    }
    int due = challenge_.dueLevels();
    // `level` goes past getMaxLevel() once the last prize is earned, so it is capped before it
    // picks an entry of target_list.
    auto level = std::min<int64_t>(state["level"].integer(), game_.getMaxLevel());
    double target = state["target_list"][Value(level)].number(), points = state["pass_score"].number();
    double waiting = game_.getCanCollectMergePrizeList().amountOf(RewardKind::Coins);
    // Waiting prizes may hold no coins; the tile then has no amount to name and says "GET IT!".
    std::string prize = waiting > 0 ? "GET " + FONTS::format(waiting, false, false, 3) : "GET IT!";
    Known::show(goal_.need<Label>("count"), due > 0 || state.has("pass_score"),
                due > 0 ? prize : format("%.0f/%.0f", points, target));
    goal_.need("light").setVisible(due > 0);
    RedPointTools::updateCommonRedCount(goal_.need("mark"), due);
    Known::show(score_.need<Label>("count"), state.has("score"),
                FONTS::format(state["score"].number(), true));
    RedPointTools::updateCommonRedCount(root().need("top.catalog.mark"), game_.getJewelsRedPointCount(),
                                        0.8f);
    showRank();
}

/// Green after a rise, and red after a fall.
void BlockBlastMainDialog::showRank()
{
    // A smaller place is better: from 12 to 9 is a rise and turns green. Without an older entry
    // `before` equals `place`, and the label stays white.
    int64_t place = game_.getSelfRank(), before = game_.getOldSelfRankData()["placing"].integer(place);
    auto& label = score_.need<Label>("place");
    label.setText(place > RankBands::kPlaces ? "RANKING" : format("RANK %d", static_cast<int>(place)));
    label.setColor(Color::hex(place < before ? 0x6CF08A : place > before ? 0xFF8A8A : 0xFFFFFF));
}

// The order matters: an open challenge panel, a guide step or the end of the board takes this
// turn, and a drop in waiting_ stays there until a later one.
void BlockBlastMainDialog::onIdle()
{
    if (challenge_.isVisible() || showGuide() || endBoard()) return;
    // The last level is reached but not all is collected, so the panel opens by itself. With
    // isOver_ there is nothing left to collect, and endBoard() has the word.
    if (reachedLevels() == game_.getMaxLevel() && !isOver_) afterLook([this] { challenge_.open(); });
    showHand();
    // waiting_ is emptied before dropBlock() runs, because that begins by sending a waiting block
    // back to its slot. The corner is tested again too, as the move in between has changed the
    // board.
    if (auto drop = std::exchange(waiting_, {})) {
        auto [slot, corner, block] = *drop; // a fan may have turned it meanwhile
        bool fits = tray_.block(slot).sameAs(block) && board_.fits(block, corner);
        fits ? dropBlock(slot, corner) : tray_.putBack(slot);
    }
}

// The first guide() that returns true ends the chain, so the steps keep their order and at most
// one is shown in a call.
bool BlockBlastMainDialog::showGuide()
{
    return guide(1, stage().need("slot_2"), "Drag a block onto the board. Full rows and columns burst!") ||
           guide(2, goal_, "Bursting lines earns points, and points win prizes. Collect them here!") ||
           guide(3, fan_, "Stuck? A fan turns your blocks, and the magnet beside it makes room.");
}

/// Until the first points, a hand shows how to drag a block.
void BlockBlastMainDialog::showHand()
{
    constexpr double kWay = 0.9;
    Node& holder = stage().need("hand");
    bool isFirst = game_.state()["best_score"] == 0;
    // Goes on in two cases: a hand is wanted and missing, or present and no longer wanted. In the
    // other two the holder is already right, and a running hand keeps its rhythm.
    if (isFirst != holder.children().empty()) return;
    holder.removeAllChildren();
    if (!isFirst) return;
    Node& hand = holder.add(std::make_shared<Node>());
    game_.createSpine("lion_hand", hand, {30, -50});
    Vec2 from = stage().need("slot_2").position(), to = stage().need("board").position();
    // moveTo() leaves the hand on the board, so each round first sets it back to the middle slot
    // while it is faded out.
    hand.run(forever(sequence(call([&hand, from] { hand.setPosition(from); }), fadeIn(0.2),
                              eased(ease::sineInOut, moveTo(kWay, to)), fadeOut(0.2), delay(0.6))));
}

// --- Blocks ---

void BlockBlastMainDialog::dropBlock(int slot, BlockBoard::Place corner)
{
    // One drop can wait at a time: a newer one replaces it, and the older block returns to its
    // slot.
    if (waiting_) tray_.putBack(waiting_->slot);
    waiting_.reset();
    if (isBusy()) {
        waiting_ = {slot, corner, tray_.block(slot)};
        return;
    }
    if (!beginMove()) return tray_.putBack(slot);
    // awaitsChallenge_ is still true here if the last reset was not carried out; while the
    // challenge is over, the offer is then renewed for endBoard(). As exchange() stands left of
    // `&&`, the flag is cleared either way.
    offersBoard_ |= std::exchange(awaitsChallenge_, false) && isOver_;
    // The block is laid and its lines burst before the request is sent, so the player does not
    // wait for the server. The reply goes on to finishBlocks(), without laying the block again.
    board_.put(tray_.take(slot), corner);
    view_.show(board_);
    burstLines();
    game_.sendAddBlock(slot, corner, awaitMove([this](const Prize& prize) { finishBlocks(prize); }));
}

void BlockBlastMainDialog::burstLines()
{
    // Indexed by the number of lines, with 4 for all above: two give "DOUBLE!", five "FANTASTIC!".
    // The first two entries just fill the index, since fewer than two lines return before the
    // lookup.
    constexpr const char* kPraise[] = {"", "", "DOUBLE!", "TRIPLE!", "FANTASTIC!"};
    BlockBoard::Cleared cleared = board_.clearLines();
    if (cleared.lines == 0) return game_.playMusic("place");
    // clearLines() has already emptied the cells of board_, so the view shows the cleared board
    // first and plays the burst from what `cleared` recorded.
    view_.show(board_);
    view_.burst(cleared);
    game_.playMusic(cleared.lines > 1 ? "burst_big" : "burst");
    game_.createSpine("score_fly_end_boll", goal_);
    if (cleared.lines < 2) return;
    ActionTools::shakeScene(stage().need("board.holder"), 0.25, 6);
    Label& praise = showWord(kPraise[std::min(cleared.lines, 4)], 0.5);
    game_.createSpine("ji_li", praise, {praise.width() / 2, praise.height() / 2});
}

// Grows for 0.25 s, stays for `seconds`, then rises and fades for 0.3 s: 1.05 s in all for 0.5.
// The label removes itself after that, so a caller must not keep the reference.
Label& BlockBlastMainDialog::showWord(const char* word, double seconds) const
{
    Label& label = BoardKit::addText(stage().need("board"), word, 84, 640);
    label.setColor(Color::hex(0xFFE08A));
    label.setPosition(0, -170);
    label.setScale(0);
    label.run(sequence(eased(ease::backOut, scaleTo(0.25, 1)), delay(seconds),
                       together(moveBy(0.3, {0, 90}), fadeOut(0.3)), removeSelf()));
    return label;
}

void BlockBlastMainDialog::finishBlocks(const Prize& prize)
{
    constexpr double kBurst = 0.8;
    Node& source = stage().need("board.source");
    const Value& reply = prize.reply();
    bool hasDialog = reply.has("catalog_set_reward") || reply.has("catalog_grand_reward");
    if (!hasDialog) return finishMove(prize, source);
    // A jewel's reward waits 0.8 s, so that the burst is seen first. The action outlives this
    // call, which is why it holds its own copy of `prize`.
    run(sequence(delay(kBurst), call([this, prize, &source] { finishMove(prize, source); })));
}

// --- Fan and magnet ---

void BlockBlastMainDialog::tapFan()
{
    if (isBusy()) return;
    if (game_.getTokenByName("act_wild") < 1)
        return openOver("GUIDE_DIALOG", {{"index", BlockBlastController::FanPage}},
                        [this](const Value&) { settle(); });
    // Tested before beginMove(), so no request is sent and no fan is spent on blocks that look the
    // same when turned.
    if (game_.isUseFanAllUnChangeBlock()) return Banner::show("Turning these blocks would not change them.");
    if (!beginMove(0)) return;
    // Turned blocks may fit, so an earlier notice no longer counts: if the board is stuck after
    // this too, endBoard() tells the player again.
    isToldOfSpace_ = false;
    game_.playMusic("fan");
    tray_.turn();
    game_.sendUseFan(awaitMove([this](const Prize& prize) {
        run(sequence(delay(0.25), call([this, prize] { finishMove(prize, fan_); })));
    }));
}

// With a magnet in stock a tap shows or hides the buttons of the ways; nothing is spent until one
// of them calls useMagnet(). Without one, its guide page opens.
void BlockBlastMainDialog::tapMagnet()
{
    if (isBusy()) return;
    if (game_.getTokenByName("act_wild_2") >= 1) return aimMagnet(!stage().need("board.ways").isVisible());
    openOver("GUIDE_DIALOG", {{"index", BlockBlastController::MagnetPage}},
             [this](const Value&) { settle(); });
}

void BlockBlastMainDialog::aimMagnet(bool isAiming) const
{
    stage().need("board.ways").setVisible(isAiming);
}

void BlockBlastMainDialog::useMagnet(std::string_view way)
{
    // The pull is tried on a copy. If that equals the board, no move begins and the magnet is
    // kept.
    BlockBoard pulled = board_;
    pulled.pull(way);
    if (pulled == board_) return Banner::show("There is nothing to pull this way.");
    if (!beginMove(0)) return;
    isToldOfSpace_ = false;
    aimMagnet(false);
    game_.playMusic("magnet");
    if (Skeleton* magnet = game_.createSpine("use_magnet", stage().need("board"))) {
        magnet->play(std::string(way), false);
        magnet->run(sequence(delay(0.7), fadeOut(0.15), removeSelf()));
    }
    // Here the board changes after the reply: the view slides first, and once kSlide has passed
    // board_ is pulled to match. Lines that the pull has filled burst then, so this ends like a
    // dropped block.
    game_.sendUseMagnet(way, awaitMove([this, way](const Prize& prize) {
                            view_.slide(way);
                            run(sequence(delay(BlockBoardView::kSlide), call([this, way, prize] {
                                             board_.pull(way);
                                             view_.show(board_);
                                             burstLines();
                                             finishBlocks(prize);
                                         })));
                        }));
}

// --- The end of a board ---

bool BlockBlastMainDialog::endBoard()
{
    Value state = game_.state();
    // The offer comes before the test for a stuck board and is cleared as it is made. An answer
    // other than "new" starts the next challenge on the old board.
    if (std::exchange(offersBoard_, false)) {
        openOver("BOARD_DIALOG", {{"is_challenge", true}},
                 [this](const Value& choice) { resetBoard(choice == "new"); });
        return true;
    }
    bool isStuck = board_.isStuck(state["block_list"]), isFailed = state["failed_flag"] == 1;
    // Once a block fits again the notice is forgotten, so the next time the board is stuck is told
    // anew.
    isToldOfSpace_ &= isStuck;
    if (!isFailed && (!isStuck || isToldOfSpace_)) {
        for (int tag : {kLookTag, kStuckTag}) stage().stop(tag); // a fan or the magnet has helped meanwhile
        return false;
    }
    // endBoard() can run again during the wait. afterLook() then starts its time afresh, but the
    // word is not shown twice.
    if (!stage().isActing(kLookTag)) showStuck();
    afterLook([this, isFailed, isRecord = state["record_flag"] == 1] {
        if (isFailed)
            return openOver(isRecord ? "RECORD_DIALOG" : "BOARD_DIALOG", {},
                            [this](const Value&) { resetBoard(true); });
        // Marked before the dialog opens: a player who keeps the board is not asked again at the
        // next idle turn, and can look for a use of his fans and magnets.
        isToldOfSpace_ = true;
        openOver("GUIDE_DIALOG", {{"index", BlockBlastController::OutOfSpacePage}},
                 [this](const Value& choice) { choice == "new" ? resetBoard(true) : settle(); });
    });
    return true;
}

// Both callers share one tag, so a new wait replaces the old one. If a move is under way when the
// time is up, `then` is dropped; if the challenge panel is open, the wait of 1.8 s starts over.
void BlockBlastMainDialog::afterLook(std::function<void()> then)
{
    constexpr double kLook = 1.8;
    stage().stop(kLookTag);
    stage().run(sequence(delay(kLook), call([this, then] {
                             if (isBusy()) return; // the end of that move looks again
                             challenge_.isVisible() ? afterLook(then) : then();
                         })),
                kLookTag);
}

// The word starts at 0.5 s and takes 0.25 + 0.7 + 0.3 s, so it is gone at 1.75 s, just before
// afterLook() opens the dialog at 1.8 s. Longer times here would make them overlap.
void BlockBlastMainDialog::showStuck()
{
    constexpr double kLanding = 0.5;
    stage().run(sequence(delay(kLanding), call([this] {
                             tray_.refuse();
                             BoardKit::playSound("miss");
                             showWord("NO BLOCK FITS", 0.7);
                         })),
                kStuckTag);
}

void BlockBlastMainDialog::resetBoard(bool isNewBoard)
{
    // Raised before the request and lowered in the handler of the reply, so it stays up if that
    // handler does not run. After an ordinary failed board isOver_ is false, and no offer follows.
    awaitsChallenge_ = isOver_; // when this is refused, the player is asked again after his next move
    game_.sendIsReset(isNewBoard, awaitMove([this, isNewBoard](const Prize& prize) {
                          awaitsChallenge_ = false;
                          if (isNewBoard) {
                              game_.refreshCurBlockColor();
                              game_.createSpine("board_diffusion", stage().need("board"));
                          }
                          finishMove(prize, stage());
                      }));
}

// --- Prizes and places ---

void BlockBlastMainDialog::openChallenge()
{
    if (!isBusy()) challenge_.open();
}

void BlockBlastMainDialog::collectChallenge()
{
    if (!beginMove(0)) return;
    game_.sendCollectPassPrize(awaitMove([this](const Prize& prize) {
        // The panel is hidden before the move is finished, because onIdle() does nothing while it
        // is visible.
        challenge_.setVisible(false);
        finishMove(prize, goal_);
    }));
}

void BlockBlastMainDialog::openRanking(bool isOperateUser)
{
    // The reply may come when this dialog is gone, so the handle is tested before a member is
    // touched. If the player has begun a move meanwhile, the ranking does not open over it.
    auto open = [self = Handle<Node>(*this), this, isOperateUser] {
        if (self && !isHiding() && !isBusy())
            openOver("RANK_DIALOG", {{"isOperateUser", isOperateUser}}, [this](const Value&) { settle(); });
    };
    game_.requestGetPassRanking(
        isOperateUser, LoadingMark::until<>(open, [] { Banner::show("No answer yet. Please try again."); }));
}
