/*
 * Runs the raffle's main screen: it shows tickets, prizes and schedule, and stages each draw live.
 * A tick every second compares the clock with the next draw; when one falls due, control passes
 * from holdDraw to awaitWinners, which asks for the records until winners appear, and on to
 * showWinner. While isDrawing_ is set, this chain owns the countdown and the drum, and tick leaves
 * both alone. Changes of the state arrive by event and redraw through showState.
 */
#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoMainDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Screen.h"
#include "engine/widgets/Gauge.h"
#include "src/Common/Counted.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoController.h"
#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoDrum.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/Systems/Activity/Generic/ActivityClock.h"
#include "src/UI/ActionTools.h"
#include "src/UI/BackKey.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Labels/Known.h"

// Members are initialised in the order of their declaration, so drumPlace_ has to be declared
// before drum_, which is added to it.
LuckyLumoMainDialog::LuckyLumoMainDialog(LuckyLumoController& raffle, const Value& data)
    : ActivityScreen(raffle.getActivityName(), raffle.getUiPath("main"), data), raffle_(raffle),
      tickets_(root().need("tickets")), drumPlace_(root().need("drum")),
      drum_(drumPlace_.add(std::make_shared<LuckyLumoDrum>(raffle))), panel_(raffle, root().need("panel"))
{
    useCommonResolution = false;
    showTimeLeft(root().need<Label>("time.label"), activityName);
    onClick("root.btn_rules", [this] { raffle_.openDialogByKey("RULE_DIALOG"); });
    BackKey::taps(onClick("root.btn_close", [this] { leave(); }));
    EventCenter::registerObjectEvent(
        EVENTNAMES::ACTIVITY_C::UPDATE_DATA,
        [this](const Value& changed) {
            // A change that names no activity is taken as meant for this one. Empty data would
            // leave nothing to show.
            if (changed["act_id"].number(activityID) == activityID && !raffle_.isEmptyData()) showState();
        },
        *this);
    for (const char* news : {"RAFFLE_RESULT", "RAFFLE_NO_WIN"})
        EventCenter::registerObjectEvent(
            raffle.eventName(news),
            [this](const Value&) {
                panel_.updateRank();
                // During a draw awaitWinners asks for the records itself.
                if (!isDrawing_) updateRecords();
            },
            *this);
    onScreenResize();
}

// --- Opening and closing ---

void LuckyLumoMainDialog::onShowStart()
{
    // Remembers that the dialog count and the music were taken, so that onExit gives them back
    // once, and not at all if the screen was never shown.
    isCounted_ = true;
    raffle_.addDialogCount();
    raffle_.playBgMusic();
    // Has to be set before the first tick, which takes the stored value for the draw that was next
    // until now.
    nextDraw_ = raffle_.getNextRaffleTs();
    panel_.turnTo(LuckyLumoPanel::Page::Missions);
    showState();
    updateRecords();
    // The call stands before the delay, so the countdown is filled at once and not after a second.
    run(forever(sequence(call([this] { tick(); }), delay(1))));
}

void LuckyLumoMainDialog::onExit()
{
    if (std::exchange(isCounted_, false)) {
        raffle_.reduceDialogCount();
        raffle_.recoverLastMusic();
    }
    ActivityScreen::onExit();
}

/// Asks once about prizes that wait.
void LuckyLumoMainDialog::leave()
{
    bool hasWon = raffle_.isExistRafflePrize();
    // The flag is set only if something waits, since && and || stop early. With prizes, the first
    // tap asks and a second one closes.
    if ((!hasWon && raffle_.getSavedRewardsCount() == 0) || std::exchange(hasAsked_, true)) return close();
    BoardKit::openOver(raffle_, *this, "CONFIRM_DIALOG", {}, [this, hasWon](const Value& choice) {
        if (choice != "collect") return close();
        // When both kinds wait, the draw's prize goes first. The missions' prizes stay uncollected
        // and can be fetched at another visit.
        BoardKit::openOver(raffle_, *this, hasWon ? "COLLECT_JP_DIALOG" : "COLLECT_ALL_DIALOG", {},
                           [this](const Value&) { close(); });
    });
}

void LuckyLumoMainDialog::showGuide()
{
    const struct {
        const char *node, *text;
    } steps[] = {{"tickets", "These are your tickets. Every spin on any slot earns more!"},
                 {"drum", "They all take part in each draw. Be here when the drum turns!"},
                 {"panel.tabs", "Missions bring prizes too, and here you see who has won."}};
    for (int step = 0; const auto& [name, text] : steps) {
        // Steps count from 1, and the saved number is the last one shown. With 1 saved, the
        // tickets are skipped and the drum is explained next; with 3 the loop ends and nothing
        // opens.
        if (++step <= raffle_.getGuideStep()) continue;
        // Saved before the dialog opens, because its closing calls showGuide again, which would
        // otherwise repeat the same step.
        raffle_.setGuideStep(step);
        return BoardKit::openOver(raffle_, *this, "GUIDE_DIALOG",
                                  {{"node", Value(root().need(name).shared_from_this())}, {"text", text}},
                                  [this](const Value&) { showGuide(); });
    }
}

// --- Places ---

void LuckyLumoMainDialog::onScreenResize()
{
    constexpr float kTallFrom = 1300;
    float height = Screen::height(), top = height / 2;
    Node& background = root().need("background");
    // The larger ratio covers the screen in both directions, and the picture is never shrunk below
    // its own size.
    background.setScale(std::max({1.f, height / background.height(), Screen::width() / background.width()}));
    bool isTall = height >= kTallFrom;
    root().need("logo").setVisible(isTall);
    isTall ? placeTall(top) : placeShort(top);
}

/// From the top down, with the drum in the middle.
void LuckyLumoMainDialog::placeTall(float top)
{
    constexpr float kHeader = 236, kDrum = 500, kBelowDrum = 330, kLeastPanel = 400, kGap = 8;
    // The drum gives way so that the panel keeps its 400. A height of 1300 leaves 1300 - 236 - 330
    // - 400 = 334 for the drum; from 1466 on it has its full 500.
    float drumHeight = std::min(kDrum, 2 * top - kHeader - kBelowDrum - kLeastPanel);
    float y = top - kHeader - drumHeight;
    root().need("logo").setPosition(0, top - 84);
    // The fifth letter tells the buttons apart: 'r' of btn_rules goes to the left, btn_close to
    // the right.
    for (const char* side : {"btn_rules", "btn_close"})
        root().need(side).setPosition(side[4] == 'r' ? -306 : 306, top - 76);
    tickets_.setPosition(-190, top - 196);
    root().need("time").setPosition(206, top - 196);
    // An earlier placeShort may have shrunk these parts, so each layout sets all the scales that
    // the other one changes.
    for (Node* part : {&tickets_, &root().need("time"), &root().need("countdown")}) part->setScale(1);
    drumPlace_.setPosition(0, y + drumHeight / 2);
    drumPlace_.setScale(drumHeight / kDrum);
    root().need("countdown").setPosition(0, y - 44);
    // The exchange yields the old x and moves on, which puts the prizes at -234, 0 and 234.
    for (float x = -234; const char* prize : {"grand", "major", "minor"}) {
        root().need("prizes").need(prize).setPosition(std::exchange(x, x + 234), y - 158);
        root().need("prizes").need(prize).setScale(1);
    }
    root().need("schedule").setPosition(0, y - 270);
    float panelHeight = y - kBelowDrum + top + kGap;
    root().need("panel").setPosition(0, panelHeight / 2 - top + kGap);
    panel_.setHeight(panelHeight - kGap);
}

/// The drum stands beside the prizes.
void LuckyLumoMainDialog::placeShort(float top)
{
    constexpr float kPanelFrom = 478, kGap = 8;
    for (const char* side : {"btn_rules", "btn_close"})
        root().need(side).setPosition(side[4] == 'r' ? -314 : 314, top - 50);
    tickets_.setPosition(-136, top - 50);
    root().need("time").setPosition(170, top - 50);
    for (Node* part : {&tickets_, &root().need("time"), &root().need("countdown")}) part->setScale(0.9f);
    drumPlace_.setPosition(-212, top - 242);
    drumPlace_.setScale(0.58f);
    root().need("countdown").setPosition(148, top - 140);
    Vec2 prizesAt[] = {{148, top - 238}, {50, top - 342}, {246, top - 342}};
    for (const Vec2* at = prizesAt; const char* prize : {"grand", "major", "minor"}) {
        root().need("prizes").need(prize).setPosition(*at++);
        root().need("prizes").need(prize).setScale(0.84f);
    }
    root().need("schedule").setPosition(0, top - 434);
    // The panel takes what is left below the schedule: at a height of 1200 that is 1200 - 478 - 8
    // = 714.
    float panelHeight = 2 * top - kPanelFrom - kGap;
    root().need("panel").setPosition(0, kGap - top + panelHeight / 2);
    panel_.setHeight(panelHeight);
}

// --- The state ---

void LuckyLumoMainDialog::showState()
{
    double tickets = raffle_.getToken(), needed = raffle_.getMaxToken();
    tickets_.need<Label>("count").setText(FONTS::format(tickets, true));
    tickets_.need("booster").setVisible(raffle_.hasBooster());
    tickets_.need<Label>("booster.spins").setText(counted("{} SPIN(S)", raffle_.getBoosterNum()));
    for (const char* type : {"grand", "major", "minor"}) {
        double coins = raffle_.getDrawPrize(type);
        Known::show(root().need("prizes").need(type).need<Label>("coins"), coins > 0,
                    FONTS::format(coins, false, false, 3));
    }
    Node& grand = root().need("prizes.grand");
    // With 30 tickets of 120 needed, the bar stands at 25 and the label shows both numbers. From
    // 120 on, the label says that the player is in.
    grand.need<Gauge>("tickets.bar").setPercentage(100 * tickets / needed);
    grand.need<Label>("tickets.count")
        .setText(tickets >= needed ? "YOU ARE IN!"
                                   : FONTS::format(tickets, true) + " / " + FONTS::format(needed, true));
    panel_.refresh();
}

void LuckyLumoMainDialog::showSchedule() const
{
    using State = LuckyLumoController::DrawState;
    // Slots count from 1, and the loop ends at the first index for which the controller has no
    // state.
    for (int index = 1; auto state = raffle_.getScheduleState(index); ++index) {
        Node& slot = root().need(format("schedule.slot_%d", index));
        auto draw = raffle_.getLocalScheduleTime(index);
        slot.need<Label>("time").setText(draw.time);
        slot.need<Label>("day").setText(draw.day());
        slot.need("tick").setVisible(state == State::Finished);
        slot.need("next").setVisible(state == State::Next);
        slot.need("dot").setVisible(state == State::Next);
        slot.setOpacity(state == State::Finished ? 150 : 255);
        // This runs every second, so the animation is created only while the dot has no child yet.
        if (state == State::Next && slot.need("dot").children().empty())
            raffle_.createSpine("schedule_dot", slot.need("dot"));
    }
}

// --- Draws ---

void LuckyLumoMainDialog::tick()
{
    constexpr int64_t kWarmUp = 10; // seconds
    if (isHiding()) return;
    // `due` is the draw that was next a second ago, while nextDraw_ already moves on to the
    // following one. This way a draw that has just passed is noticed, and only once: if 1000 was
    // stored and it is now 1000, holdDraw(1000) starts.
    int64_t due = std::exchange(nextDraw_, raffle_.getNextRaffleTs()),
            now = LuckyLumoController::getServerTime();
    showSchedule();
    panel_.refreshAfterMidnight();
    if (due > 0 && due <= now) return holdDraw(due);
    if (isDrawing_) return;
    // The drum begins to turn ten seconds ahead of the draw. In all other ticks this line stops
    // it, also after a draw that found no winners.
    drum_.setWhirling(nextDraw_ > 0 && nextDraw_ - now <= kWarmUp);
    // Zero means that no further draw is scheduled.
    if (nextDraw_ == 0) return showCountDown("All draws are over", "THANK YOU!");
    showCountDown("NEXT DRAW IN", CountDownLabel::text(static_cast<double>(nextDraw_ - now)));
}

void LuckyLumoMainDialog::showCountDown(const std::string& caption, const std::string& text) const
{
    root().need<Label>("countdown.caption").setText(caption);
    root().need<Label>("countdown.left").setText(text);
}

void LuckyLumoMainDialog::holdDraw(int64_t due)
{
    // With three seconds to a turn, the winners have nine seconds to arrive.
    constexpr int kMostTurns = 3;
    isDrawing_ = true;
    drum_.setWhirling(true);
    BoardKit::playSound("move");
    showCountDown("THE DRUM TURNS", "GOOD LUCK!");
    awaitWinners(due, kMostTurns);
}

/// The list of draws may come late, or have been asked for before this one.
void LuckyLumoMainDialog::awaitWinners(int64_t due, int turns)
{
    constexpr double kTurn = 3;
    raffle_.sendGetRaffleRecords();
    auto look = [this, due, turns] {
        Value winners;
        // Looks for a draw at or after the due time, so the winners of earlier draws are not shown
        // again as new.
        for (const Value& draw : raffle_.getRaffleRecords().list())
            if (draw["draw_slot"].integer() >= due) winners = draw["records"];
        if (winners) return showWinner(winners);
        if (turns > 1) return awaitWinners(due, turns - 1);
        // Nobody was found in the last turn: the next tick takes the countdown back, and the
        // records are asked for once more for the panel.
        isDrawing_ = false;
        updateRecords();
    };
    run(sequence(delay(kTurn), call(look)));
}

/// A golden ball leaves the drum with the name of the first winner, or the player's own.
void LuckyLumoMainDialog::showWinner(const Value& winners)
{
    constexpr double kTimeToRead = 5;
    drum_.setWhirling(false);
    // The first winner is the default, and the loop replaces it if the player is on the list too,
    // at whatever place.
    Value shown = winners[1];
    int64_t player = User::getInstance().getUserID();
    for (const Value& winner : winners.list())
        if (winner["user_id"] == player) shown = winner;
    bool isPlayer = shown["user_id"] == player;
    if (shown)
        showCountDown(isPlayer ? "YOU WIN" : shown["nick_name"].text() + " WINS",
                      FONTS::format(shown["prize_amount"].number(), true));
    // Added to the drum's place and not to the screen, so it shares the drum's position and scale
    // in both layouts.
    Node& ball = drumPlace_.add(std::make_shared<Sprite>(raffle_.getPicturePath("ball_gold.png")));
    ball.setName("winning_ball");
    // The globe's middle, the same point around which LuckyLumoDrum moves its balls.
    ball.setPosition(0, 38);
    ball.setScale(0);
    // The steps take 0.5 + 4 + 0.4 seconds, so the ball is gone just before the five seconds of
    // reading end.
    ball.run(sequence(eased(ease::backOut, scaleTo(0.5, 1.5f)), delay(kTimeToRead - 1), scaleTo(0.4, 0),
                      removeSelf()));
    BoardKit::playSound(isPlayer ? "round" : "win");
    panel_.turnTo(LuckyLumoPanel::Page::Winners);
    // A player without tickets took no part, and is not told of having lost.
    bool hasLost = !isPlayer && raffle_.getToken() > 0;
    // isDrawing_ stays set for five seconds, or ten with the message to those who lost. Cleared
    // earlier, the next tick would write the countdown over the winner's name.
    run(sequence(delay(kTimeToRead), call([this, hasLost] {
                     if (hasLost) showCountDown("NO PRIZE FOR YOUR TICKETS", "THEY STAY IN!");
                 }),
                 delay(hasLost ? kTimeToRead : 0), call([this] { isDrawing_ = false; })));
}

void LuckyLumoMainDialog::updateRecords()
{
    // The reply can outlast the screen, so the callback checks its handle before it refreshes the
    // panel.
    raffle_.sendGetRaffleRecords([self = Handle<LuckyLumoMainDialog>(*this)] {
        if (self) self->panel_.refresh();
    });
}
