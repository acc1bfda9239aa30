/*
 * Runs the bingo board: spins, wilds, card changes, the bonus wheel and the challenge's prizes. A
 * move starts with beginMove(), sends its request and goes on in the awaitMove() callback, which
 * plays the result and ends in finishMove(). celebrate() compares the stored lines with lines_,
 * the ones already shown, to find what the move has completed. onIdle() then decides what comes by
 * itself: the wheel, the prizes or the next automatic spin. The flags isAuto_, awaitsDraw_ and
 * hasNewLines_ carry what it needs from one move to the next.
 */
#include "src/Systems/Activity/Activities/BeerMiniGame2025/BeerMainDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Stage.h"
#include "rules/BeerMiniGame2025/BingoCard.h"
#include "rules/MiniGame/GameLevels.h"
#include "src/Common/FONTS.h"
#include "src/Model/User.h"
#include "src/Ports/Store.h"
#include "src/Systems/Activity/Activities/BeerMiniGame2025/BeerActConfig.h"
#include "src/Systems/Activity/Activities/BeerMiniGame2025/BeerActController.h"
#include "src/Systems/Activity/Activities/BeerMiniGame2025/BeerCard.h"
#include "src/Systems/Activity/Boards/ChallengePanel.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Labels/Known.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/RedPointTools.h"
#include "src/UI/TouchTools.h"
#include "src/UI/UICommonButton.h"

using BeerActConfig::ChallengePosInfo;

// The stage owns the card and the challenge panel; the members are references into it. The
// challenge counts one running total of bingos, so countFor ignores the level it is asked for.
BeerMainDialog::BeerMainDialog(BeerActController& game, const Value& data)
    : GameBoard(game, game.getUiPath("board"), data), game_(game),
      card_(stage()
                .need("field.card_node")
                .add(std::make_shared<BeerCard>(game, [this](int place) { useWild(place); }))),
      challenge_(stage().add(std::make_shared<ChallengePanel>(
          game,
          ChallengePanel::Challenge{
              .title = "BINGO CHALLENGE",
              .unit = "BINGOS",
              .reachedLevels = [&game] { return BingoCard{game.state()}.reachedLevels(); },
              .countFor = [&game](int) { return game.state()["bingo_count"]; },
              .collect =
                  [this](bool isAll) { collect(isAll ? GameLevels::kCollectAll : GameLevels::kCollectOne); },
              .firstRow = ChallengePosInfo.unitInitPos + Vec2{0, ChallengePosInfo.bottomHeight},
              .rowPitch = ChallengePosInfo.unitDelatY})))
{
    UICommonButton::create(stage().need("main_node"), {"SPIN", [this] { onMainButton(); }});
    stage().need<Button>("gold.btn").onClick([this] {
        game_.getGoldToken() > 0 ? spin(BingoCard::kGoldSpin) : offerGoldTokens();
    });
    TouchTools::addSwitchEvent(stage().need<Button>("btn_auto"), [this] { toggleAuto(); });
    stage().need<Button>("btn_next_card").onClick([this] { nextCard(); });
    stage().need<Button>("wheel.btn").onClick([this] { openWheel(); });
    // Automatic spins end first, and the panel waits for the running move, so that it doesn't open
    // over turning reels.
    stage().need<Button>("challenge.btn").onClick([this] {
        if (isAuto_) toggleAuto();
        afterMove([this] { challenge_.open(); });
    });
    game.createSpine("wheelEffect", stage().need("wheel.light"));
    // The qualified call lays out the stage now that its parts exist. While the base class was
    // being constructed, a virtual call could not have reached this override.
    BeerMainDialog::onScreenResize();
}

/// A low screen leaves the stage wider than high: plates and buttons then stand beside a larger card.
void BeerMainDialog::onScreenResize()
{
    // Width of the column at the right that holds plates and buttons. On a stage 1000 wide its
    // middle is at x = 335, and the field, 670 wide, has its middle at -165, so the two meet at x
    // = 170.
    constexpr float kColumn = 330;
    GameBoard::onScreenResize();
    float width = stageWidth(), column = (width - kColumn) / 2;
    bool isWide = isStageWide();
    struct Part {
        const char* name;
        Vec2 usual, wide;
        float wideScale = 1;
    };
    float fieldScale = (width - kColumn) / stage().need("field.table").width();
    // The automatic button and the next-card button share a place, which works because
    // showButtons() never shows both.
    for (const Part& part : {Part{"field", {0, 56}, {-kColumn / 2, 54}, fieldScale},
                             {"hint_bg", {0, -364}, {-kColumn / 2, -486}, 1.25f},
                             {"hint", {0, -362}, {-kColumn / 2, -484}, 1.25f},
                             {"challenge", {-196, 496}, {column, 470}},
                             {"line", {66, 496}, {column, 344}, 1.45f},
                             {"wheel", {262, 496}, {column, 186}, 1.6f},
                             {"gold", {-274, -460}, {column, -10}, 1.4f},
                             {"auto_light", {274, -464}, {column, -260}, 1.4f},
                             {"btn_auto", {274, -464}, {column, -260}, 1.4f},
                             {"btn_next_card", {274, -464}, {column, -260}, 1.4f},
                             {"main_node", {0, -464}, {column, -430}, 1.05f}}) {
        stage().need(part.name).setPosition(isWide ? part.wide : part.usual);
        // The scale is also set back to 1, as an earlier wide layout may have changed it.
        stage().need(part.name).setScale(isWide ? part.wideScale : 1);
    }
}

// --- The state ---

void BeerMainDialog::showState()
{
    // From here on these lines count as shown. celebrate() must run before this, or it would find
    // nothing new.
    lines_ = BingoCard{game_.state()}.lines();
    card_.show();
    challenge_.show();
    showGoals();
    showButtons();
}

void BeerMainDialog::showGoals()
{
    Value state = game_.state(), bingos = state["bingo_count"];
    int due = challenge_.dueLevels();
    // At least 1, because the bar's percentage divides by it.
    double target = std::max(1.0, state["target_list"][game_.getCurLevel()].number());
    Known::show(stage().need<Label>("challenge.count"), bingos.exists(),
                due > 0 ? "COLLECT!" : format("BINGOS %.0f / %.0f", bingos.number(), target));
    // More bingos than the target would overfill the bar: 7 of 5 gives 140 and is cut to 100.
    stage().need<SpriteBar>("challenge.bar").setPercentage(std::min(100.0, 100 * bingos.number() / target));
    RedPointTools::updateCommonRedCount(stage().need("challenge.mark"), due);

    bool hasWheel = state["wheel_spin"].number() > 0;
    // At least 1, because the remainder below divides by it. With 3 lines per wheel, 7 bingos show
    // as 1 / 3.
    int perWheel = std::max(1, state["wheel_target"].countUpTo(BingoCard::kLines));
    Known::show(
        stage().need<Label>("wheel.count"), hasWheel || (bingos.exists() && state.has("wheel_target")),
        hasWheel ? "SPIN!" : format("%d / %d", static_cast<int>(bingos.integer() % perWheel), perWheel));
    stage().need("wheel.light").setVisible(hasWheel);

    // The number of the line that would come next. On a full card it lies past the last line, so
    // the caption changes and the reward is read from the last entry.
    int next = static_cast<int>(BingoCard{state}.lines().length()) + 1;
    Value coins = state["line_reward"][std::min(next, BingoCard::kLines)]["coins"];
    stage().need<Label>("line.name").setText(next > BingoCard::kLines ? "FULL HOUSE" : "NEXT BINGO");
    Known::show(stage().need<Label>("line.coins"), coins.exists(),
                FONTS::format(coins.number(), false, false, 3), &stage().need("line.coin"));
}

void BeerMainDialog::showButtons()
{
    BingoCard card{game_.getActData()};
    // A wild still to be placed comes before everything else: until it is used the card counts
    // neither as over nor as ready for extra spins.
    bool hasWild = card.hasWild(), isOver = card.isOver() && !hasWild;
    bool isExtra = card.hasUsedSpins() && !isOver && !hasWild;
    std::string hint = format("SPINS LEFT: %.0f", BingoCard::kSpins - card.state["spin"].number());
    if (isExtra)
        hint = format("EXTRA SPINS LEFT: %.0f", BingoCard::kExtraSpins - card.state["extra_spin"].number());
    // The later hints overwrite the earlier ones, so the order of these checks is their rank, with
    // the wild on top.
    if (isOver) hint = "This card is done.";
    if (hasWild) hint = "Wild! Tap a framed number.";
    stage().need<Label>("hint").setText(hint);

    auto& main = stage().need<UICommonButton>("main_node.btn");
    main.setCaption(isOver ? "NEW CARD" : isExtra ? "EXTRA SPIN" : "SPIN");
    // During automatic spins the player can't add a spin of his own; the automatic button stays
    // for stopping them.
    main.setEnabled(!hasWild && !isAuto_);
    stage().need("btn_next_card").setVisible(isExtra);
    stage().need("btn_auto").setVisible(!isExtra && !isOver);
    stage().need("auto_light").setVisible(isAuto_ && stage().need("btn_auto").isVisible());
    stage().need("gold").setVisible(!isOver && (game_.getGoldToken() > 0 || game_.getGoldOffer()));
    stage().need<Button>("gold.btn").setEnabled(!hasWild && !isAuto_);
    stage()
        .need<Label>("gold.count")
        .setText(game_.getGoldToken() > 0 ? format("GOLD x%.0f", game_.getGoldToken()) : "GET MORE");
}

/// Automatic spins go on after a wild and the wheel, and end with the card's normal spins.
void BeerMainDialog::onIdle()
{
    BingoCard card{game_.state()};
    // The exchange stands first so that the flag is cleared on each pass, whatever the tokens are.
    // A flag still set means that the last spin got no draw, and repeating it automatically could
    // go on without end.
    bool isStuck = std::exchange(awaitsDraw_, false) || game_.getToken() < game_.getTokenPerConsume();
    if (isAuto_ && (isStuck || card.hasUsedSpins() || card.isOver())) toggleAuto();
    // While the panel is open, a guide is shown or a wild waits, the player has to act, so nothing
    // starts by itself.
    if (challenge_.isVisible() || guideOn() || card.hasWild()) return;
    // The flag stays set here, so that after the wheel the check below can still open the prizes.
    if (hasNewLines_ && card.state["wheel_spin"].number() > 0) return openWheel();
    // Clears the flag even if the levels don't suffice, so the panel opens by itself once per new
    // line at most. It does so only when the last level is reached; earlier prizes wait for the
    // player.
    if (std::exchange(hasNewLines_, false) && card.reachedLevels() >= game_.getMaxLevel()) {
        if (isAuto_) toggleAuto();
        return challenge_.open();
    }
    if (!isAuto_) return;
    // The wait may take a while and the player can stop the automatic spins meanwhile, hence the
    // second look at isAuto_.
    OnScreen::await(Layer::Dialog, *this, [this] {
        if (isAuto_) spin(BingoCard::kNormalSpin);
    });
}

// Picks the one step that fits the state, the most pressing first, and tells whether it is shown.
// Cases that return directly hide the steps below them: with a wild waiting, for instance, no
// other step is tried.
bool BeerMainDialog::guideOn()
{
    BingoCard card{game_.state()};
    if (card.state["spin_res"].placeOf(BingoCard::kColumnWild) > 0)
        return guide(3, card_, "A wild! Tap any framed number of its column.");
    if (card.hasWild()) return guide(4, card_, "A gold wild! Tap any number of the card.");
    if (card.isOver()) return false;
    if (card.hasUsedSpins())
        return guide(6, stage().need("btn_next_card"),
                     "Begin a new card! Or take extra spins if a bingo is close.");
    if (card.reachedLevels() >= game_.getCurLevel()) {
        bool isTold = guide(7, stage().need("challenge"), "Your bingos have won a prize. Collect it here!");
        if (isTold && isAuto_) toggleAuto(); // a tap on the guide opens the prizes
        return isTold;
    }
    if (card.state["spin"] == 0)
        return guide(
            1, stage().need("main_node"),
            format("Each card has %d spins. Every spin draws a number for each column.", BingoCard::kSpins));
    if (guide(2, stage().need("line"), "Five mugs in a line are a bingo. Each one pays more than the last!"))
        return true;
    // Gold is explained late, once more than half of the normal spins are used, and only with a
    // token in hand and no automatic spins running.
    return !isAuto_ && card.state["spin"].number() > BingoCard::kSpins / 2 && game_.getGoldToken() > 0 &&
           guide(8, stage().need("gold"), "A spin with a gold token always has a gold wild.");
}

// --- The card ---

void BeerMainDialog::onMainButton()
{
    BingoCard{game_.state()}.isOver() ? nextCard() : spin(BingoCard::kNormalSpin);
}

// At rest, switching on spins at once. During a move only the flag, light and picture change, and
// onIdle() takes up the spins when the move is over.
void BeerMainDialog::toggleAuto()
{
    isAuto_ = !isAuto_;
    stage().need("auto_light").setVisible(isAuto_);
    stage().need<Button>("btn_auto").setPictures(game_.getPicturePath(isAuto_ ? "stop.png" : "auto.png"));
    if (!isBusy()) showButtons();
    if (!isAuto_ || isBusy() || BingoCard{game_.state()}.hasWild()) return;
    spin(BingoCard::kNormalSpin);
}

void BeerMainDialog::spin(int type)
{
    if (!beginMove()) return;
    // Set before the request and cleared only by its answer, which is how onIdle() recognises a
    // failed spin. The reels start without waiting for the answer and then land on the stored
    // draw.
    awaitsDraw_ = true;
    card_.startReels(isAuto_);
    game_.requestSpin(type, awaitMove([this](const Prize& prize) {
                          awaitsDraw_ = false;
                          card_.stopReels(isAuto_, [this, prize] { celebrate(prize); });
                      }));
}

void BeerMainDialog::useWild(int place)
{
    int reel = BingoCard{game_.state()}.wildFor(place);
    // A cell that no wild covers gives reel 0. That is tested first, so such a tap doesn't begin a
    // move.
    if (reel == 0 || !beginMove(0)) return;
    card_.playWild(reel, place);
    game_.requestUseWild(reel, place, awaitMove([this](const Prize& prize) {
                             run(sequence(delay(0.3), call([this, prize] { celebrate(prize); })));
                         }));
}

// Plays the lines that are stored but not in lines_, then finishes the move. With A shown and A
// and B stored, only B is played.
void BeerMainDialog::celebrate(const Prize& prize)
{
    showButtons();
    Value fresh = Value::table();
    for (const Value& line : BingoCard{game_.state()}.lines().list())
        if (lines_.placeOf(line) == 0) fresh.add(line);
    // Adds to the flag instead of replacing it, so a move without a line doesn't drop what an
    // earlier one has earned and onIdle() hasn't handled.
    hasNewLines_ |= !fresh.empty();
    run(sequence(delay(card_.playLines(fresh)), call([this, prize] { finishMove(prize, card_); })));
}

void BeerMainDialog::nextCard()
{
    if (!beginMove(0)) return;
    game_.requestNextCard(awaitMove([this](const Prize& prize) {
        finishMove(prize, card_);
        Stage::shared().touches().onChange(); // the same button now spins
        // Comes after finishMove(), because the deal turns up the cells of the card that is shown.
        card_.playDeal();
    }));
}

// --- Prizes ---

void BeerMainDialog::openWheel()
{
    if (isBusy()) return;
    if (game_.lacks("wheel_spin")) return ActionTools::redBlinkNode(stage().need("wheel.count"));
    openOver("WHEEL_DIALOG", {}, [this](const Value& won) {
        if (!won) {
            // Without a win the flag must go, or onIdle() would open the same wheel again as soon
            // as the board is at rest.
            hasNewLines_ = false;
            return settle();
        }
        Prize prize = PrizeParcel::unwrap(won);
        if (prize.empty()) BoardKit::pulse(stage().need("gold.btn"));
        finishMove(prize, card_);
    });
}

void BeerMainDialog::offerGoldTokens()
{
    Value offer = game_.getGoldOffer();
    if (isBusy() || !offer) return;
    openOver("TOKEN_SALE_DIALOG", {{"offer", offer}}, [this, offer](const Value& choice) {
        if (choice != "buy") return settle();
        if (offer["chips"].number() > User::getInstance().getChips()) {
            // Stopped before settle(), so that no automatic spin starts behind the chip store.
            if (isAuto_) toggleAuto();
            settle();
            return Ports::Store::openChipStore();
        }
        // The answer can arrive when the board is gone; the handle is therefore asked before the
        // board is touched. Success and failure both end here, so the board comes to rest either
        // way.
        auto ended = [self = Handle<Node>(*this), this] {
            if (self) settle();
        };
        game_.requestGoldTokens({[ended](const Value&) { ended(); }, ended});
    });
}

/// The last level ends the round, so the player first gets what the card still holds for him.
void BeerMainDialog::collect(int type)
{
    if (isBusy()) return;
    BingoCard card{game_.state()};
    // The highest level this collect would reach. If that is the last one, a waiting wild closes
    // the panel and an unused wheel opens instead, and nothing is collected until the player asks
    // again.
    int last = type == GameLevels::kCollectAll ? card.reachedLevels() : game_.getCurLevel();
    if (last == game_.getMaxLevel() && card.hasWild()) return challenge_.setVisible(false);
    if (last == game_.getMaxLevel() && card.state["wheel_spin"].number() > 0) return openWheel();
    if (!beginMove(0)) return;
    game_.requestCollectChallenge(type, last, awaitMove([this](const Prize& prize) {
                                      // Read after the answer, when the current level has moved
                                      // on. If level 3 was the only one due, the current level is
                                      // 4 with 3 reached, and the panel closes; with more due it
                                      // stays open.
                                      if (BingoCard{game_.state()}.reachedLevels() < game_.getCurLevel())
                                          challenge_.setVisible(false);
                                      finishMove(prize, challenge_);
                                  }));
}
