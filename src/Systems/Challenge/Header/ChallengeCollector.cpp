/*
 * Pairs crowns with the queued token records and plays them one after another. A crown is put in
 * held_ when it takes off and moves to due_ when it may be collected; tryCollectToken() then takes
 * one entry of due_ and one record from the queue, so the two match by order and count alone. The
 * crown or star is followed by the bar, then by the prize if a target was completed, and finish()
 * starts the next entry. While the header runs, each path from collectToken() has to end in
 * finish(), or isPlaying_ stays set and nothing more is played.
 */
#include "src/Systems/Challenge/Header/ChallengeCollector.h"

#include "engine/draw/Particles.h"
#include "engine/scene/Stage.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/Challenge/ChallengeArt.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/Systems/Challenge/ChallengePrizeBar.h"
#include "src/Systems/Challenge/Header/ChallengeBoard.h"
#include "src/Systems/Challenge/Header/ChallengeProgress.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/FlightPath.h"
#include "src/UI/NodeTools.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/SpineTools.h"

namespace {

constexpr double kCrownWait = 0.8, kCrownFlight = 0.4;

Action crownFlight(Vec2 start, Vec2 end)
{
    return FlightPath::getBezierControlPoints(start, end, {{0, 0}, {-246, 27}, {-336, 366}, {-319, 580}})
        .move(kCrownFlight);
}

void playCrownSound(const char* name)
{
    Jukebox::playMusic(name, {.resPath = ChallengeConfig::kSounds});
}

MirtQueue<TokenRecord>& tokenRecords()
{
    return ChallengeControl::getInstance().queue;
}

} // namespace

ChallengeCollector::ChallengeCollector(ChallengeHeader& header, ChallengeProgress& progress,
                                       ChallengeBoard& board)
    : header_(header), progress_(progress), board_(board),
      prizeBar_(header.add(std::make_shared<ChallengePrizeBar>(header.need("root.fly_node")), -1))
{
}

void ChallengeCollector::onGetToken()
{
    header_.inCollectToken = true;
    isSpinOver_ = false;
    // Outside a spin there is no end of spin to wait for, so the sweep for late crowns is set up
    // at once.
    if (!header_.spinFlag) expectNoMoreTokens();
}

// --- Flights ---

/// Above the theme's header and footer, and scaled so that a crown keeps its size when it lands.
Node& ChallengeCollector::flightParent()
{
    Node& target = progress_.node_token_target;
    Node* layer = Stage::shared().scene()->find("footer_header_top");
    if (!layer) return target;
    if (!spine_parent) spine_parent = Handle<Node>(layer->add(std::make_shared<Node>()));
    spine_parent->setScale(target.worldScale().x / layer->worldScale().x);
    return *spine_parent;
}

void ChallengeCollector::startCollectToken(const Value& flight)
{
    const ChallengeConfig::Mission* mission = ChallengeControl::getInstance().getMissionConfig();
    if (!mission || tokenRecords().isEmpty()) return;
    auto lent = flight["spine_parent"].object<Node>();
    Node& parent = lent ? *lent : flightParent();
    Value from = flight["token_world_pos"];
    Vec2 start = from ? parent.fromWorld({from["x"].number(), from["y"].number()}) : Vec2();
    Vec2 end = NodeTools::toNodePos(parent, progress_.node_token_target);
    Skeleton* token = ChallengeArt::createSpine("token", parent, start);
    if (!token) return;
    token->play(mission->token_show_anim, false);
    token->queue(mission->token_idle_anim, true);
    playCrownSound("Crown_Appear");
    flyTrail(parent, start, end);
    // held_ takes the crown at take-off, so collectRecordsWithoutToken() counts it and makes no
    // blank entry for its record.
    held_.emplace_back(*token);

    bool waitsForSpin = mission->type == ChallengeRules::kBigWinMission;
    // The crown may fly in a lent node and land after the collector has gone, so the handle is
    // tested before any member is used.
    auto land = [this, self = Handle<Node>(*this), token, waitsForSpin,
                 temporary = lent ? Handle<Node>(*lent) : Handle<Node>()] {
        self ? token->changeParent(progress_.node_token_target) : token->removeFromParent();
        // Only after the crown has moved out can the lent node go, or it would take the crown with
        // it.
        if (temporary) temporary->removeFromParent();
        if (self && isRunning() && (!waitsForSpin || isSpinOver_)) collectHeldTokens();
    };
    token->run(sequence(delay(kCrownWait), crownFlight(start, end), call(land)));
}

void ChallengeCollector::flyTrail(Node& parent, Vec2 start, Vec2 end)
{
    Node& trail = parent.add(CreatorUITools::getInstance().createUi("challenge/ui/token_trail"), -1);
    for (const auto& part : trail.children()) {
        auto rest = [sparks = dynamic_cast<Particles*>(part.get())] {
            if (sparks) sparks->setEmissionRate(0);
        };
        part->setPosition(start);
        part->run(sequence(delay(kCrownWait), crownFlight(start, end), delay(0.1), call(rest)));
    }
    // Emission stops at 0.8 + 0.4 + 0.1 = 1.3 seconds, which leaves the last sparks one second to
    // die out.
    trail.run(sequence(delay(2.3), removeSelf()));
}

// --- What is due ---

void ChallengeCollector::addProgress(const Value& callback)
{
    bool isBigWin = ChallengeControl::getInstance().getMissionType() == ChallengeRules::kBigWinMission;
    bool collectsNow = isBigWin && !held_.empty();
    // A big win with its crown waiting keeps the callback until that is played. If other callbacks
    // are waiting, this one queues behind them, which keeps their order. Otherwise it runs at
    // once.
    collectsNow || !collectCallbacks_.empty() ? hold(callback) : void(callback());
    expectNoMoreTokens();
    if (collectsNow) collectHeldTokens();
}

void ChallengeCollector::guideProgress(const Value& callback)
{
    hold(callback);
    collectRecordsWithoutToken();
    // With no record to play, finish() does not come, so the callback has to be let go here.
    if (!isPlaying_) release();
}

void ChallengeCollector::expectNoMoreTokens()
{
    constexpr int kSweep = 1;
    constexpr double kLatestToken = 5; // the crown of a big win stays at the footer for less than this
    isSpinOver_ = true;
    if (!header_.inCollectToken || isActing(kSweep)) return;
    auto sweep = [this] {
        // A record that came during the wait has cleared the flag; its spin is still on, so this
        // sweep does nothing.
        if (!isSpinOver_) return;
        collectRecordsWithoutToken();
        collectHeldTokens();
        if (!isPlaying_) finish();
    };
    run(sequence(delay(kLatestToken), call(sweep)), kSweep);
}

void ChallengeCollector::collectHeldTokens()
{
    for (const Handle<Skeleton>& token : std::exchange(held_, {})) due_.push_back(token);
    tryCollectToken();
}

// Blank entries fill up what is missing: 3 records with 1 crown in held_ and none in due_ get 2.
// The record being played is in neither count, as it left the queue together with its entry.
void ChallengeCollector::collectRecordsWithoutToken()
{
    while (due_.size() + held_.size() < tokenRecords().getSize()) due_.emplace_back();
    tryCollectToken();
}

// --- One collection ---

void ChallengeCollector::tryCollectToken()
{
    if (isPlaying_ || due_.empty()) return;
    isPlaying_ = true;
    Handle<Skeleton> token = due_.front();
    due_.pop_front();
    collectToken(token.get());
}

void ChallengeCollector::collectToken(Skeleton* token)
{
    TokenRecord record = tokenRecords().deQueue();
    if (tokenRecords().isEmpty()) ChallengeControl::getInstance().resetShowToken();
    // More crowns were due than records queued; the spare crown fades and the chain goes on.
    if (record.empty()) {
        if (token) token->run(sequence(fadeOut(0.2), removeSelf()));
        return finish();
    }
    board_.showBoard(false);
    playCrownSound("Crown_Jump");
    if (progress_.mode() == ChallengeGuideMode::Star) return playStar(record);
    token ? playToken(*token, record) : playProgress(record);
}

void ChallengeCollector::playToken(Skeleton& token, const TokenRecord& record)
{
    constexpr float kInsideScreen = 0.85f; // it jumps close to the edge
    auto count = std::make_shared<Label>("commonfonts/Glober-Heavy.ttf", 36);
    count->setName("label_token");
    count->setOutline({116, 0, 186}, 3);
    count->setText("+" + FONTS::format(record.fields["delta_token"].number(1), true));
    count->shrinkToWidth(96);
    token.attachToSlot("sz", count);
    token.run(scaleTo(0.1, kInsideScreen * token.scale().x));
    if (auto* mission = ChallengeControl::getInstance().getMissionConfig())
        token.play(mission->token_collect_anim, false);
    token.run(sequence(delay(50 / 30.0), removeSelf()));
    // The bar starts at 35/30, about 1.17 seconds, half a second before the crown goes at 1.67.
    // The collector runs this delay itself, so it does not depend on the crown.
    run(sequence(delay(35 / 30.0), call([this, record] { playProgress(record); })));
}

void ChallengeCollector::playStar(const TokenRecord& record)
{
    Node& parent = flightParent();
    if (Skeleton* star = SpineTools::addSpineAnimation(
            parent, {.file = "challenge/spines/shouji/spine",
                     .pos = NodeTools::toNodePos(parent, progress_.node_token_target),
                     .isRetain = true}))
        star->run(sequence(delay(55 / 30.0), removeSelf()));
    run(sequence(delay(40 / 30.0), call([this, record] { playProgress(record); })));
}

void ChallengeCollector::playProgress(const TokenRecord& record)
{
    auto done = [this, self = Handle<Node>(*this), isEnd = progress_.endsGuide(record.fields)] {
        if (self && isRunning()) isEnd ? endGuide() : finish();
    };
    progress_.playCollect();
    progress_.addProgress(record.fields, [this, record, done] {
        if (record.fields["target_complete"].empty()) return done();
        prizeBar_.createPrize(ChallengePayout::listOf(record.fields));
        prizeBar_.showPrize(record, done);
    });
}

/// The last guide asks for the next ladder, which replaces this header; so the callbacks go with the guide.
void ChallengeCollector::endGuide()
{
    tokenRecords().clear();
    due_.clear();
    // finish() would run the callbacks through release(), so they are taken out first and wait for
    // the popup.
    auto callbacks = std::exchange(collectCallbacks_, {});
    finish();
    PopupController::getInstance().popupDialogDirectly(ChallengeConfig::kLastGuidePopup, {},
                                                       [callbacks](const Value&) {
                                                           for (const Once<>& callback : callbacks)
                                                               callback();
                                                       });
}

// Entries left in due_ go on at once and the callbacks keep waiting. With due_ empty, records may
// still be queued whose crown has not landed or not come: inCollectToken stays true for them, and
// if the spin is over a new sweep is set up to play them.
void ChallengeCollector::finish()
{
    isPlaying_ = false;
    if (!due_.empty()) return tryCollectToken();
    header_.inCollectToken = !tokenRecords().isEmpty();
    if (!header_.inCollectToken) onIdle();
    if (isSpinOver_) expectNoMoreTokens();
    EventCenter::pushEvent(EVENTNAMES::CHALLENGE::UPDATE_EXTRA_ITEM);
    release();
}

// --- Callbacks ---

void ChallengeCollector::hold(const Value& callback)
{
    // The same function serves both ends: the call from release(), and the loss of the Once when
    // the collector goes before it.
    auto goOn = [callback] { callback(); };
    if (callback) collectCallbacks_.emplace_back(goOn, goOn);
}

void ChallengeCollector::release()
{
    // The list is emptied before the calls, so a callback that leads to hold() adds to a fresh
    // list and not to the one being walked.
    for (const Once<>& callback : std::exchange(collectCallbacks_, {})) callback();
}
