/*
 * Runs the fishing board, from a touch to the prize. A touch or the auto mode casts a net, a net
 * that hits sends a request, and the reply plays a catch or a miss. The first net begins a move
 * and later ones extend it, until no net, reply or free blow is outstanding; then rest() settles
 * the move. What turned up meanwhile, such as full sets, a chest, a finished round or a lack of
 * tokens, waits for goOn(), which takes one thing at a time. A frozen sea holds back dialogs, so
 * that the ice is not wasted.
 */
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingFrenzyMainDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Screen.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Common/FONTS.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingFrenzyController.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingFrenzyEvents.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingPassBar.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/Sea.h"
#include "src/Systems/Activity/Boards/CatalogButton.h"
#include "src/UI/Banner.h"
#include "src/UI/TouchTools.h"

#include <cmath>
#include <numbers>

using namespace FishingFrenzyConfig;

namespace {

// Tags let a new action replace the old one of its kind. The repeat tag serves both the held
// finger, on the sea, and the auto mode, on the footer, so stopping one leaves the other running.
constexpr int kRepeatTag = 1, kRestTag = 2, kAimTag = 3;
constexpr double kShotPause = 0.28;

/// The player notices where those go that he has won.
void showCharges(Node& place, double count)
{
    auto& label = place.need<Label>("count");
    // The label itself remembers the last count, so it must be compared before it is overwritten.
    // Going from 2 to 3 pulses, from 3 to 2 does not.
    if (count > std::atof(label.text().c_str())) BoardKit::pulse(place);
    label.setText(format("%.0f", count));
    place.need("btn").setOpacity(count > 0 ? 255 : 130);
}

} // namespace

FishingFrenzyMainDialog::FishingFrenzyMainDialog(FishingFrenzyController& game, const Value& data)
    : GameBoard(game, game.getUiPath("board"), data), game_(game),
      sea_(root().add(std::make_shared<Sea>(), -1)),
      pass_(root()
                .need("top.track_node")
                .add(std::make_shared<FishingPassBar>(
                    game,
                    [this] {
                        // Once the round is finished its prizes are handed out by finishRound(),
                        // so a tap gives just the hint.
                        game_.getCollectCount() > 0 && !game_.isRoundFinished()
                            ? openSoon("COLLECT_LEVEL_DIALOG")
                            : Banner::show("Catch fish to finish levels and win their prizes.");
                    }))),
      footer_(stage().need("footer")), folds_(game, root().need("top"), footer_)
{
    // The sea was added at -1, so the background has to go below that to leave the fish visible.
    root().need("background").setZ(-2);
    root().need("top.track_node.track").setVisible(false);
    game.setCurrentBet(kBets[game.getCurrentBetIndexByCache() - 1]);
    footer_.need<Button>("bet.btn").onClick([this] { changeBet(); });
    game.createSpine("token_light", footer_.need("double.light"));
    TouchTools::addSwitchEvent(footer_.need<Button>("auto.btn"), [this] { setAuto(!isAuto_); });
    footer_.need<Button>("freeze.btn").onClick([this] { freeze(); });
    TouchTools::addSwitchEvent(footer_.need<Button>("double.btn"), [this] { toggleDouble(); });
    root().need<Button>("top.catalog.btn").onClick([this] { openSoon("CATALOG_DIALOG"); });
    root().need<Button>("top.btn_rules").onClick([this] { openSoon("RULE_DIALOG"); });
    // Unlike the book and the rules, buying tokens is possible while the sea is frozen, when the
    // player may need them most.
    root().need<Button>("top.tokens.btn_more").onClick([this] { openAfterNets("CHIPS_BUY_TOKEN_DIALOG"); });
    listen();
    FishingFrenzyMainDialog::onScreenResize();
}

/// A finger that stays down goes on shooting.
void FishingFrenzyMainDialog::listen()
{
    auto ended = [this](const Touch&) { sea_.stop(kRepeatTag); };
    sea_.setTouch(
        {.began =
             [this](const Touch& touch) {
                 // The repeated shots read finger_ when they are cast, so moving the finger steers
                 // the next net.
                 finger_ = sea_.fromWorld(touch.position);
                 shootAt(finger_, false);
                 // A second finger replaces the running repeat here; otherwise two of them would
                 // shoot at double speed.
                 sea_.stop(kRepeatTag);
                 sea_.run(forever(sequence(delay(kShotPause), call([this] { shootAt(finger_, false); }))),
                          kRepeatTag);
                 return true;
             },
         .moved = [this](const Touch& touch) { finger_ = sea_.fromWorld(touch.position); },
         .ended = ended,
         .cancelled = ended});
    using namespace EVENTNAMES::FISHING_FRENZY;
    sea_.lordChanged = [this](const SeaFish* lord) { game_.playBgMusic(lord ? 2 : 1); };
    // Dialogs that the ice held back get their turn now. During a move nothing is done, as rest()
    // settles it later.
    sea_.thawed = [this] {
        if (!isBusy()) settle();
    };
    EventCenter::registerObjectEvent(
        ENABLE_DOUBLE_BOOSTER, [this](const Value&) { showFooter(); }, footer_);
    EventCenter::registerObjectEvent(
        ROUND_FINISHED, [this](const Value&) { setAuto(false); }, footer_);
    EventCenter::registerObjectEvent(
        UPDATE_CATA_RED_POINT, [this](const Value&) { root().need<CatalogButton>("top.catalog").show(); },
        footer_);
}

void FishingFrenzyMainDialog::onShowStart()
{
    game_.registerMainDialog(*this);
    GameBoard::onShowStart();
    sea_.freeze(frozenSeconds());
}

void FishingFrenzyMainDialog::onExit()
{
    // Another screen of this game may have registered itself by now, and its entry must stay.
    if (game_.getMainDialog() == this) game_.unregisterMainDialog();
    GameBoard::onExit();
}

/// The footer stands on the screen's lower edge, as large as the top.
void FishingFrenzyMainDialog::onScreenResize()
{
    GameBoard::onScreenResize();
    // The footer is inside the stage, whose own scale has to be divided out. With the top at 0.8
    // and the stage at 0.5 the footer gets 1.6, which appears as 0.8 again.
    float scale = root().need("top").scale().x / root().need("stage").scale().x;
    footer_.setScale(scale);
    // The root's origin is the middle of the screen, so half the height below it is the lower
    // edge.
    footer_.setPosition(stage().fromWorld(root().toWorld({0, -Screen::height() / 2})));
}

double FishingFrenzyMainDialog::frozenSeconds() const
{
    return ServerClock::getTsLeftTimeNew(game_.getTokenByName("frozen_until"));
}

bool FishingFrenzyMainDialog::hasBulletOrFrozenInGame() const
{
    return sea_.netsInFlight() > 0 || sea_.isFrozen();
}

// --- The state ---

void FishingFrenzyMainDialog::showState()
{
    // Gives up the count that shootAt() lowered ahead of the replies, so the footer shows the
    // state's own.
    game_.updateDoubleBuff();
    pass_.show();
    showFooter();
}

void FishingFrenzyMainDialog::showFooter()
{
    double bet = game_.getCurrentBet();
    footer_.need<Label>("bet.count").setText(format("%.0f", bet));
    footer_.need<Label>("cost").setText(FONTS::format(bet * game_.getTokenPerConsume(), true));
    showCharges(footer_.need("freeze"), game_.getFrozenBuff());
    showCharges(footer_.need("double"), game_.getDoubleBuff());
    // The booster can stay on without charges. The light then goes out, and returns with the next
    // charge.
    footer_.need("double.light").setVisible(game_.getDoubleBoosterState() && game_.getDoubleBuff() > 0);
    footer_.need<Button>("auto.btn").setPictures(game_.getPicturePath(isAuto_ ? "stop.png" : "auto.png"));
}

// The order is full sets, chest, free blows, the end of the round, and last the offer of tokens.
// Ice delays just the first two, and no longer does so once the round is finished.
void FishingFrenzyMainDialog::goOn()
{
    bool mayOpen = !isKeptOpenByIce();
    if (mayOpen && !completions_.empty()) {
        // Copied before the entry is removed, as finishMove() still needs the prize.
        Prize next = completions_.front();
        completions_.pop_front();
        if (!beginMove(0)) return;
        return finishMove(next, sea_);
    }
    if (mayOpen && !game_.getChestData().empty()) return openAfterMove("PICK_DIALOG");
    if (blowsLeft() > 0) return dealBlows();
    if (game_.isRoundFinished()) return finishRound();
    // The mark is cleared as it is read, so one shortage leads to one offer.
    if (std::exchange(lacksTokens_, false)) offerTokens();
}

/// The grand prize begins the next round, in which nothing is left of this one's other prizes.
void FishingFrenzyMainDialog::finishRound()
{
    // Earlier levels are collected first, in a dialog of their own. If some are still left when it
    // closes, the board closes too, because settling would bring up the same dialog again;
    // otherwise settling leads back here for the grand prize.
    if (game_.hasLevelsBeforeFinal())
        return openOver("COLLECT_LEVEL_DIALOG", {}, [this](const Value&) {
            game_.hasLevelsBeforeFinal() ? close(true) : settle(); // what is left waits for his next visit
        });
    auto closed = [self = Handle<Node>(*this), this](const Value& isPaid) {
        if (!self || isHiding()) return;
        // Without a confirmed payment the state decides: a round still finished closes the board,
        // while a new round shows that the reset went through, and play goes on.
        if (isPaid != true) return game_.isRoundFinished() ? close(true) : settle(); // the reply may be lost
        showState();
        openOver("REPLAY_DIALOG", {},
                 [this](const Value& choice) { choice == "later" ? close(true) : settle(); });
    };
    // The move of 0 keeps the board busy behind the dialog. If the dialog goes away without an
    // answer, the second function reports it as unpaid, so the move does not stay open.
    if (beginMove(0)) game_.popupFinishedDialog({closed, [closed] { closed({}); }});
}

void FishingFrenzyMainDialog::onIdle()
{
    if (!isKeptOpenByIce()) showGuide();
}

bool FishingFrenzyMainDialog::showGuide()
{
    // The chain ends at the first hint that is shown, so one appears at a time. Hints 3 to 5 wait
    // until there is some experience or a finished level for them to point at.
    return guide(1, footer_.need("cannon"), "Tap a fish, and my cannon casts a net at it!") ||
           guide(2, footer_.need("bet"), "Higher bets cost more tokens, and bring more for each fish.") ||
           (game_.getCurExp() + game_.getCurLevel() > 0 &&
            (guide(3, pass_, "Catches fill this bar. Tap it to collect the prizes of finished levels.") ||
             guide(4, root().need("top.catalog"),
                   "All that you catch is in this book. Full sets pay prizes.") ||
             guide(5, footer_.need("freeze"),
                   "Ice stops all fish for a while. They are easier to catch then.")));
}

// --- Footer ---

void FishingFrenzyMainDialog::changeBet()
{
    // Steps through the bets and around again: with five bets, 2 becomes 3, and 5 becomes 5 % 5 +
    // 1 = 1.
    chooseBet(game_.getCurrentBetIndexByCache() % static_cast<int>(std::size(kBets)) + 1);
}

/// When the tokens that are left suffice for a lower one only.
void FishingFrenzyMainDialog::lowerBet()
{
    double shots = game_.getCurToken() / game_.getTokenPerConsume();
    int index = game_.getCurrentBetIndexByCache();
    // With 30 tokens at 10 each, shots is 3, so a bet of 5 falls to the highest one not above 3.
    // If even the smallest is too much the bet stays, and the failing shot deals with the lack.
    // That check also keeps the loop from running below index 1.
    if (shots < kBets[0] || kBets[index - 1] <= shots) return;
    while (kBets[index - 1] > shots) --index;
    chooseBet(index);
}

void FishingFrenzyMainDialog::chooseBet(int index)
{
    // The saved index and the current bet change together, since the index is what the next step
    // up or down starts from.
    game_.setCurrentBetIndexByCache(index);
    game_.setCurrentBet(kBets[index - 1]);
    BoardKit::pulse(footer_.need("bet.count"));
    showFooter();
}

void FishingFrenzyMainDialog::toggleDouble()
{
    if (game_.getDoubleBuff() < 1) return Banner::show("Levels and shells bring X2 nets.");
    // The footer is not redrawn here: the event that the controller pushes does it.
    game_.updateDoubleBoosterState(!game_.getDoubleBoosterState());
}

void FishingFrenzyMainDialog::freeze()
{
    if (sea_.isFrozen()) return;
    if (game_.getFrozenBuff() < 1) return Banner::show("Levels and shells bring ice.");
    BoardKit::pulse(footer_.need("freeze"));
    game_.sendFishingFrenzyFreeze([self = Handle<Node>(*this), this](const Prize& prize) {
        // The reply may come after the screen has gone, so the handle is asked before any member
        // is touched.
        if (!self || isHiding() || prize.isRefused()) return;
        BoardKit::playSound("win");
        double left = frozenSeconds();
        // If the state tells no time ahead, or the clock is already past it, the ice lasts its
        // usual time.
        sea_.freeze(left > 0 ? left : kFreezeSeconds);
        showFooter();
    });
}

void FishingFrenzyMainDialog::setAuto(bool isOn)
{
    isAuto_ = isOn;
    // Also stopped when switching on, so that two calls in a row do not leave two repeats.
    footer_.stop(kRepeatTag);
    showFooter();
    if (!isOn) return;
    footer_.run(forever(sequence(call([this] {
                                     // Aims at where the fish is at this beat. With an empty sea
                                     // the beat passes without a shot.
                                     if (SeaFish* fish = sea_.anyFish()) shootAt(fish->position(), true);
                                 }),
                                 delay(kShotPause))),
                kRepeatTag);
}

void FishingFrenzyMainDialog::openSoon(const char* dialogKey)
{
    if (isKeptOpenByIce()) return Banner::show("Quick, cast your nets! The ice melts soon.");
    openAfterNets(dialogKey);
}

void FishingFrenzyMainDialog::openAfterNets(const char* dialogKey)
{
    // Auto goes off for good, so the player has to start it again after the dialog.
    setAuto(false);
    openAfterMove(dialogKey);
}

bool FishingFrenzyMainDialog::isKeptOpenByIce() const
{
    return sea_.isFrozen() && !game_.isRoundFinished();
}

// --- Shots ---

void FishingFrenzyMainDialog::shootAt(Vec2 point, bool isAuto)
{
    // A move that is already shooting takes more nets, but one that shows something else does not.
    // Nor is a net cast while a dialog waits, or the sea would never come to rest for it.
    if (!isUppermost() || (isBusy() && !isShooting_) || isDialogDue()) return;
    lowerBet();
    double bet = game_.getCurrentBet();
    if (isShooting_ ? !extendMove(bet) : !beginMove(bet)) {
        sea_.stop(kRepeatTag);
        // When tokens run out in the middle of a volley, the offer waits for goOn() until the nets
        // are in. If the very first shot fails there is no volley to wait for, and no mark is set.
        lacksTokens_ = isShooting_;
        return setAuto(false);
    }
    isShooting_ = true;
    // A rest that was already timed would settle the move under the new net.
    stop(kRestTag);
    if (game_.isGuideShoot()) game_.setGuideStep(1, 6);
    bool isDouble = game_.getDoubleBoosterState() && game_.getDoubleBuff() >= 1;
    // Taken off at once, before the server answers. With one charge left and two quick shots, the
    // first net is double and the second is plain.
    if (isDouble) game_.updateDoubleBuff(game_.getDoubleBuff() - 1);
    showFooter();

    Node& cannon = footer_.need("cannon");
    Vec2 pivot = sea_.fromWorld(footer_.toWorld(cannon.position())), way = point - pivot;
    // Measured from straight up: a point 100 right and 100 up gives 45 degrees. Points level with
    // the cannon or below count as 1 up, so 300 left and 50 down gives nearly -90, held at -85.
    float angle =
        std::clamp(std::atan2(way.x, std::max(1.f, way.y)) * 180 / std::numbers::pi_v<float>, -85.f, 85.f);
    cannon.stop(kAimTag);
    cannon.setRotation(angle);
    cannon.setScale(1, 0.86f);
    cannon.run(eased(ease::backOut, scaleTo(0.2, 1)), kAimTag);
    // Worked out after the cannon was turned, so that the net leaves from where the muzzle now
    // points.
    Vec2 muzzle = sea_.fromWorld(cannon.toWorld({cannon.width() / 2, cannon.height()}));
    sea_.burst(muzzle, 3);
    // Bet and double are captured as they were at the shot, so changing them while the net flies
    // does not affect it.
    sea_.shoot(muzzle, point, sea_.fishAt(point), isDouble, [this, isDouble, bet, isAuto](SeaFish& fish) {
        hit(fish, isDouble ? DoubleNet : Net, bet, isAuto);
    });
}

bool FishingFrenzyMainDialog::isDialogDue() const
{
    bool isPrizeDue = !completions_.empty() || !game_.getChestData().empty();
    return lacksTokens_ || isDialogWanted() || game_.isRoundFinished() || (isPrizeDue && !isKeptOpenByIce());
}

void FishingFrenzyMainDialog::hit(SeaFish& fish, Bullet bullet, double bet, bool isAuto)
{
    // This may have been the last net in flight, so the move still has to be given its rest.
    if (isHiding() || game_.isRoundFinished()) return restIfQuiet(); // nothing was paid yet
    int uid = fish.uid();
    Node& net = sea_.add(std::make_shared<Sprite>(Sea::pictureOf(bullet == Blow ? "spark" : "net")), 1);
    net.setPosition(fish.position());
    net.setScale(0.2f);
    // A radius of 80 gives 1.3 and one of 120 gives 1.95; small fish get at least 0.7, so that the
    // net can be seen.
    net.run(eased(ease::backOut, scaleTo(0.18, std::max(0.7f, 1.3f * fish.radius() / 80))));
    if (bullet == DoubleNet) net.setColor(Color::hex(0xFFB0A0));
    ++unanswered_;
    unansweredBlows_ += bullet == Blow;
    auto answered = [self = Handle<Node>(*this), this, &game = game_, held = Handle<Node>(net), uid,
                     bullet](const Prize& won) {
        // The prize reaches the game even when the screen is gone, which is why the game is
        // captured apart from the screen and this comes before the check.
        Prize prize = MovePrize::setToldAnyway(game, won);
        if (!self || isHiding()) return;
        --unanswered_;
        unansweredBlows_ -= bullet == Blow;
        if (held) playAnswer(prize, *held, uid);
        restIfQuiet();
    };
    // A shot that is refused or lost is answered with an empty prize. Without that the counts
    // would never come down again, and the move could not rest.
    game_.sendCatchFish(fish.kind(), uid, bullet, isAuto, bet, {answered, [answered] { answered({}); }});
}

void FishingFrenzyMainDialog::playAnswer(const Prize& prize, Node& net, int uid)
{
    SeaFish* fish = sea_.find(uid);
    // The fish may have swum on during the wait, so the net catches up with it.
    if (fish) net.setPosition(fish->position());
    const Value& reply = prize.reply();
    bool hasChest = !reply["activity_data"][std::to_string(game_.getActId())]["chest"].empty();
    // A chest counts as a catch only when the reply has no delta_exp at all. With a delta_exp of 0
    // the chest is one from before, and the shot was a miss.
    if (reply["delta_exp"].number() > 0 || (hasChest && !reply.has("delta_exp")))
        return playCatch(prize, net, fish);
    if (fish && !sea_.isFrozen()) fish->flee();
    net.run(sequence(together(fadeOut(0.25), scaleBy(0.25, 1.25f)), removeSelf()));
    if (!prize.isRefused()) BoardKit::playSound("miss");
}

void FishingFrenzyMainDialog::playCatch(const Prize& prize, Node& net, SeaFish* fish)
{
    const Value& reply = prize.reply();
    BoardKit::playSound("hit");
    sea_.burst(net.position(), 9);
    if (fish) fish->endCaught();
    if (reply["bull_madness"] == 1) sea_.announce("WATCH OUT!", "BULL MADNESS");
    Vec2 home = sea_.fromWorld(pass_.worldCenter());
    // The bar is redrawn as the net arrives, so the gain seems to be carried there.
    net.run(sequence(delay(0.15), eased(ease::quadIn, together(moveTo(0.5, home), scaleTo(0.5, 0.2f))),
                     call([this] { pass_.show(); }), removeSelf()));
    Value piece = reply["catalog_piece"];
    auto& book = root().need<CatalogButton>("top.catalog");
    if (reply.has("catalog_set_reward")) {
        completions_.push_back(prize); // its dialog is followed by the coins, and the piece
    } else {
        // Where all of it can be seen, also when the fish was at the edge or behind the header.
        Vec2 edge{Screen::width() / 2 - 110, Screen::height() / 2 - 330};
        // On a sea 1000 wide the limit is 390 to each side, so coins won at 480 appear at 390.
        BoardKit::showGain(sea_, {std::clamp(net.x(), -edge.x, edge.x), std::min(net.y(), edge.y)},
                           prize.rewards().amountOf(RewardKind::Coins));
        // A count of 1 is the first catch of this kind, the one that adds a new picture to the
        // book.
        if (game_.getCatalogSets()[piece[1]][piece[2]] == 1) book.flyIn(piece, net);
    }
    book.show();
    // A chain already running asks blowsLeft() at each beat and finds added blows by itself.
    if (!isBlowing_ && blowsLeft() > 0) dealBlows();
}

/// Those that outlast the round are paid in coins with the grand prize.
int FishingFrenzyMainDialog::blowsLeft() const
{
    constexpr int kMostBlows = 100;
    if (game_.isRoundFinished()) return 0;
    // The state still counts blows whose replies are missing: with 5 left and 2 unanswered, 3 may
    // be dealt.
    return game_.state()["blow"]["left"].countUpTo(kMostBlows) - unansweredBlows_;
}

/// The free hits of a caught crab or lord strike one fish after the other.
void FishingFrenzyMainDialog::dealBlows()
{
    constexpr double kPause = 0.5;
    // Joins the volley under way, or begins a free move, as when blows remain from an earlier
    // visit.
    isBlowing_ = blowsLeft() > 0 && !isHiding() && (isShooting_ || beginMove(0));
    if (!isBlowing_) return restIfQuiet();
    isShooting_ = true;
    int kind = game_.state()["blow"]["kind"].place(kKinds).value_or(1);
    // With no fish in sight no blow is spent, and the next beat tries again.
    if (SeaFish* fish = sea_.anyFish())
        sea_.strike(fishConfig[kind - 1], *fish, [this](SeaFish& struck) { hit(struck, Blow, 1, false); });
    run(sequence(delay(kPause), call([this] { dealBlows(); })));
}

void FishingFrenzyMainDialog::restIfQuiet()
{
    constexpr double kLookAtIt = 0.6;
    // Called wherever one of these may have ended; the last to end finds the others clear and
    // starts the timer.
    if (sea_.netsInFlight() > 0 || unanswered_ > 0 || isBlowing_ || isHiding()) return;
    stop(kRestTag);
    run(sequence(delay(kLookAtIt), call([this] { rest(); })), kRestTag);
}

void FishingFrenzyMainDialog::rest()
{
    // Cleared as it is read, so a volley is settled once.
    if (!std::exchange(isShooting_, false)) return;
    settle();
}
