/*
 * Plays a guide over a screen, step by step: it lifts the nodes in question above a mask, explains
 * them in a bubble and waits for a tap. playIntroduction starts a run, nextGuide clears the last
 * step and shows the next, and finish or endQuietly ends it and calls back. Steps move on by the
 * full-screen button, the back key or the GUIDE_NEXT_STEP event. handlePreNode undoes what a step
 * changed and has to run before another begins. While a run is on, the controller's active flag is
 * set, and stopRun clears it.
 */
#include "src/Systems/Collection/Guide/CollectionGuide.h"

#include "engine/scene/Screen.h"
#include "src/Config/ClientRecord.h"
#include "src/Event/EventCenter.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/Collection/Guide/CollectionGuideScript.h"
#include "src/Systems/CommonUI/CountDownLine.h"
#include "src/UI/ActionTools.h"
#include "src/UI/BackKey.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/NodeTools.h"
#include "src/UI/SpineTools.h"

namespace {

constexpr int kEndOfRun = 99; // a step that is never stored
constexpr int kFirstSetPageStep = 3, kDecorationStep = 4;
// Marks the tint of lifted nodes, so that it can be stopped without touching their other actions.
constexpr int kGuideTintTag = 10'110;

/// Shows the node's children one after the other, again and again.
void cycleChildren(Node& chest)
{
    auto showNext = [&chest, shown = size_t{0}]() mutable {
        ActionTools::showOnlyChild(chest, chest.children()[shown++ % chest.children().size()]->name());
    };
    showNext();
    auto shared = std::make_shared<decltype(showNext)>(showNext); // a repeat runs copies of its action
    chest.run(forever(sequence(delay(20 / 60.0), call([shared] { (*shared)(); }))));
}

/// How far a stretch has to move until it lies between 0 and `length`.
float wayInside(float from, float to, float length)
{
    // Positive moves up or right, negative down or left. With a length of 1000, a stretch from -20
    // to 80 moves by 30 and one from 950 to 1050 by -60, which leaves the margin of 10.
    constexpr float kMargin = 10;
    return std::max(0.f, kMargin - from) - std::max(0.f, to + kMargin - length);
}

/// Puts a bubble at this place of its parent, or beside it where its `bg` would leave the screen. Its `tail`
/// stays where it was in the width.
void keepOnScreen(Node& bubble, Vec2 place)
{
    const Node& parent = *bubble.parent();
    float scale = parent.worldScale().x;
    // The scale is a divisor below, and at 0 nothing can be measured.
    if (scale <= 0) return;
    const Node& bg = bubble.need("root.bg");
    // The background's box in the bubble's own space. The bubble's transform is left out, so an
    // animation of its scale does not change the outcome.
    Rect box = (bubble.need("root").local() * bg.local()).bounds({0, 0, bg.width(), bg.height()});
    // Measured from `place`, not from the current position. Calls in successive frames therefore
    // give the same result and do not add up.
    Rect seen = parent.world().bounds({place.x + box.x, place.y + box.y, box.width, box.height});
    Vec2 way{wayInside(seen.x, seen.right(), Screen::width()),
             wayInside(seen.y, seen.top(), Screen::height())};
    float before = bubble.x();
    // The way is in screen units and the position in the parent's: at a scale of 0.5, 30 on the
    // screen are 60 here.
    bubble.setPosition(place + way * (1 / scale));
    // Moves the tail against the bubble by what changed in this call, which is 0 once the bubble
    // has settled.
    if (Node* tail = bubble.find("root.tail")) tail->setPosition(tail->x() + before - bubble.x(), tail->y());
}

} // namespace

CollectionGuide& CollectionGuide::create(Node& node, CreatorNode& parent)
{
    // The earlier guide has to stop first: that puts the lifted nodes back and clears the active
    // flag if it was playing.
    if (auto* earlier = node.find<CollectionGuide>("guide")) {
        earlier->stopRun();
        earlier->removeFromParent();
    }
    return node.add(std::make_shared<CollectionGuide>(node, parent));
}

CollectionGuide::CollectionGuide(Node& node, CreatorNode& parent)
    : node_(node), mask_(node.need("mask")), contentNode_(node.need("content")),
      btnNext_(node.need<Button>("btn_next")), parent_(parent)
{
    setName("guide");
    btnNext_.setSwallows(true);
    btnNext_.setFeedback(Button::Feedback::None);
    btnNext_.onClick([this] { onClickNextGuide(); });
    BackKey::listen(btnNext_, [this] { onClickNextGuide(); });
    // Hides the host until playIntroduction shows it.
    stopRun();

    // The guides of all open screens hear these events.
    EventCenter::registerObjectEvent(
        EVENTNAMES::COLLECTION::GUIDE_MASK,
        [this](const Value& data) {
            if (isPlaying_) showMask(static_cast<bool>(data["state"]));
        },
        *this);
    EventCenter::registerObjectEvent(
        EVENTNAMES::COLLECTION::GUIDE_NEXT_STEP,
        [this](const Value&) {
            if (isPlaying_) nextGuide();
        },
        *this);
}

void CollectionGuide::playIntroduction(GuideType gtype, int start_step, Once<> callback)
{
    // A run may begin while another is still showing a step; its nodes go back before the state is
    // overwritten.
    handlePreNode();
    gtype_ = gtype;
    index_ = start_step;
    callback_ = std::move(callback);
    isPlaying_ = true;
    allowClick_ = false;
    node_.setVisible(true);
    btnNext_.setTouchable(true);
    CollectionControl::getInstance().setGuideActive(true);
    // A run that resumes at a later step sends no second start.
    if (start_step == 1) sendRecord("start");

    // From step 3 on, the card guide needs the set page. It then begins unmasked and idle, until
    // GUIDE_MASK brings the mask and GUIDE_NEXT_STEP the first step.
    bool waitsForSetPage = gtype == GuideType::card && start_step >= kFirstSetPageStep;
    showMask(!waitsForSetPage);
    if (!waitsForSetPage) nextGuide();
}

// --- Steps ---

void CollectionGuide::onClickNextGuide()
{
    if (allowClick_) nextGuide();
}

void CollectionGuide::nextGuide()
{
    auto keep = shared_from_this(); // the host may replace the guide when the run ends
    handlePreNode();
    // Recorded as the step is about to show, not when it is done. An index that has no step, as
    // after the last one, ends the run below.
    CollectionControl::getInstance().setGuideStep(gtype_, index_);
    if (auto step = CollectionGuideStep::of(gtype_, index_))
        showStep(*step);
    else
        finish();
}

void CollectionGuide::showStep(const CollectionGuideStep& step)
{
    using enum CollectionGuideStep::Tap;
    // Pushed before the nodes are looked up, so that what its listeners add can be found.
    if (gtype_ == GuideType::card && index_ == kDecorationStep)
        EventCenter::pushEvent(EVENTNAMES::COLLECTION::LOAD_DECORATION);
    std::vector<Node*> nodes = step.nodes(parent_.root());
    // The first node is required. Without it the step cannot be explained, and the run ends
    // without a record.
    if (!nodes.front()) return endQuietly();

    // The higher of the two gets the touches: the button when a tap anywhere goes on, the lifted
    // content when the subject itself must be tapped.
    btnNext_.setZ(step.tap == Anywhere ? 2 : 1);
    contentNode_.setZ(step.tap == Anywhere ? 1 : 2);
    for (Node* node : nodes)
        if (node) showGradually(*node);
    Node& subject = step.tap == OnSubject ? *nodes.back() : *nodes.front();
    showBubble(step, subject);
    if (step.tap == OnSubject)
        startHandAction(subject);
    else
        run(sequence(delay(0.5), call([this] { allowClick_ = true; })));
    // Names the step for the next call: after step 2 it is 3, which is recorded when nextGuide
    // runs again. A step that ends the run jumps past the rest.
    index_ = step.endsRun ? kEndOfRun : index_ + 1;
}

void CollectionGuide::showBubble(const CollectionGuideStep& step, Node& subject)
{
    bubble_ = LiftedNodes::addHolder(contentNode_, subject, 10);
    Node& bubble =
        bubble_->add(CreatorUITools::getInstance().createUi("collection_pack/ui/guide_" + step.bubble));
    bubble.setPosition(step.tip_pos);
    if (Node* chest = bubble.find("root.chest")) cycleChildren(*chest);
    if (step.goesOn) addCountDown(bubble);
    // The screen that it explains may still be opening, or change its size with the window.
    bubble_->run(eachFrame([&bubble, place = step.tip_pos](double) { keepOnScreen(bubble, place); }));
    ActionTools::scaleShow(bubble);
    Jukebox::playMusic("side_bar_popups_open");
}

/// The bubble grows downwards to hold it.
void CollectionGuide::addCountDown(Node& bubble)
{
    constexpr float kRoom = 44;
    Node& bg = bubble.need("root.bg");
    bg.setSize({bg.width(), bg.height() + kRoom});
    // Moving down by half the added height keeps the top edge in place: a height of 100 at y 0
    // becomes 144 at y -22, and both have their top at 50.
    bg.setPosition(bg.position() - Vec2{0, kRoom / 2});
    CountDownLine::Options options{
        .text = "Tap to continue", .fontSize = 22, .size = {160, 2}, .runTime = 7, .touchFunc = [this] {
            onClickNextGuide();
        }};
    auto& line = bubble.need("root").add(std::make_shared<CountDownLine>(options));
    line.label().setColor({255, 224, 138});
    // 22 is half of kRoom, so the line sits in the middle of the added strip.
    line.setPosition(66, bg.y() - bg.height() / 2 + 22);
}

void CollectionGuide::showGradually(Node& node)
{
    // Lets the tint reach the children as well.
    NodeTools::setEnableRecursiveCascading(node, true);
    lifted_.lift(node, contentNode_);
    node.setColor({123, 123, 123});
    node.run(tintTo(0.5, {255, 255, 255}), kGuideTintTag);
}

void CollectionGuide::startHandAction(Node& target)
{
    spineHand_ = LiftedNodes::addHolder(contentNode_, target, 99);
    SpineTools::addSpineAnimation(*spineHand_, {.file = "commonEffect/fc_yddj/spine",
                                                .animateName = "spine_hand",
                                                .pos = {target.width() / 2, target.height() / 2},
                                                .isLoop = true});
    spineHand_->setName("spine_hand");
    ActionTools::graduallyShow(*spineHand_, 0.5);
    // Only a tap on the target leads on, and it may go: a wild card expires.
    run(eachFrame([this, target = Handle<Node>(target)](double) {
        if (!target || !target->isVisible()) endQuietly();
    }));
}

/// Without the mask the guide waits for the set page, which may never come: the host takes touches meanwhile.
void CollectionGuide::showMask(bool value)
{
    mask_.setVisible(value);
    btnNext_.setVisible(value);
    // Removing the mask also puts the lifted nodes back, as the player is now meant to use the
    // screen itself.
    if (!value) handlePreNode();
}

void CollectionGuide::handlePreNode()
{
    // Cancels the pending permission to tap and the watch on the target, either of which could
    // otherwise act on the next step.
    stopAll();
    allowClick_ = false;
    // Stopping a tint midway would leave the node grey, so white is set by hand, before putBack
    // ends the lift.
    for (Node* node : lifted_.nodes()) {
        node->stop(kGuideTintTag);
        node->setColor({255, 255, 255});
    }
    lifted_.putBack();
    for (const Handle<Node>& added : {bubble_, spineHand_})
        if (added) added->removeFromParent();
}

// --- The end ---

void CollectionGuide::finish()
{
    // Comes before the callback, which may start a new run; stopping afterwards would end that
    // one.
    stopRun();
    // A run can cover just part of a guide, so the end is recorded when the controller counts the
    // whole guide as finished.
    if (CollectionControl::getInstance().isGuideFinished(gtype_)) sendRecord("end");
    // Taken out before it is called, so that a callback given to a new run is not overwritten.
    Once<> callback = std::exchange(callback_, {});
    EventCenter::pushEvent(EVENTNAMES::COLLECTION::GUIDE_END,
                           {{"gtype", CollectionGuideSteps::getGuideName(gtype_)}});
    callback();
}

// Skips the record and GUIDE_END but still calls back, so whoever started the run can go on. It
// takes its own hold on the guide because the frame watch calls it without passing through
// nextGuide.
void CollectionGuide::endQuietly()
{
    auto keep = shared_from_this();
    stopRun();
    std::exchange(callback_, {})();
}

void CollectionGuide::stopRun()
{
    handlePreNode();
    node_.setVisible(false);
    clearActiveFlag();
}

/// An idle guide leaves the flag alone: it may belong to the guide of a screen below.
void CollectionGuide::clearActiveFlag()
{
    // The exchange makes a second stop harmless: the flag is cleared once for a run.
    if (std::exchange(isPlaying_, false)) CollectionControl::getInstance().setGuideActive(false);
}

void CollectionGuide::sendRecord(const char* type) const
{
    send_codeInfo_VL(Splunk_Type::RECORD, {{"pid", PID::collection},
                                           {"aid", 102},
                                           {"bid", 2},
                                           {"gtype", CollectionGuideSteps::getGuideName(gtype_)},
                                           {"type", type}});
}
