#include "src/Systems/Badge/Badge_Pick_Dialog.h"

#include "engine/core/Text.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/widgets/Gauge.h"
#include "src/Event/EventCenter.h"
#include "src/HControllers/AudioControl.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/Activity/Boards/BaseReel.h"
#include "src/Systems/Badge/BadgeArt.h"
#include "src/Systems/Badge/BadgeEvents.h"
#include "src/UI/ActionTools.h"
#include "src/UI/AnimationCommon.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/NodeTools.h"
#include "src/UI/Popup/Popup.h"

namespace {

constexpr double kTick = 1 / 30.0;
constexpr Color kGreyed{123, 123, 123}, kPlain{255, 255, 255};
constexpr Vec2 kMultiplierPlace{92.5f, -108.5f};

constexpr BadgeArt::Rows kBoxRows{"1",   "2",   "3",   "22",  "32",   "33",   "34",  "44",
                                  "333", "334", "344", "444", "3334", "3344", "3444"};

const char* soundOf(bool isBooster)
{
    return isBooster ? "theme_main_booster_bg" : "theme_main_normal_bg";
}

void tint(Node& node, Color color)
{
    NodeTools::setEnableRecursiveCascading(node, true);
    node.setColor(color);
}

const Popup<Badge_Pick_Dialog> badgePickPopup("badge_pick", {"badge"});

} // namespace

// --- Opening and closing ---

Badge_Pick_Dialog::Badge_Pick_Dialog() : CreatorNode("badge/ui/badge_pick")
{
    isPlayCommonMusicShow = isPlayCommonMusicClose = false;
    for (int i = 1; i <= pickCount; ++i) {
        Node& box = root().need(format("pick_node.box%d", i));
        boxes_.push_back({&box, BadgeArt::playSpine(box.need("spine_box"), "pick", "animation1")});
        box.need("mulit_node").setVisible(false);
        box.need<Button>("btn_pick").onClick([this, i] { onPick(i); });
    }
    onClick("root.top_node.btn_info", [this] { badges_.showBadgePickInfoDialog(); });
    onClick("root.top_node.btn_close", [this] { hide(); });
    onClick("root.btn_prize", [this] { showBubble("info_node"); });
    for (Node* hidden : {&bottom("info_node"), &bottom("sign_node"), &mul_, &root().need("booster_title")})
        hidden->setVisible(false);

    std::vector<int> factors;
    for (int factor = 1; factor <= badges_.getPickProgressLen(); ++factor) factors.push_back(factor);
    auto draw = [most = factors.back()](Node& cell, int factor) {
        Node& item = cell.add(CreatorUITools::getInstance().createUi("badge/ui/pick_reel_item")).need("root");
        for (const char* name : {"label_mul", "label_mul_booster"}) {
            item.need<Label>(name).setText(format("x%d", factor));
            item.need(name).setVisible((factor == most) == (std::string_view(name) == "label_mul_booster"));
        }
    };
    mulReel = &mul_.add(std::make_shared<BaseReel>(Size{270, 84}, factors, draw));
    mulReel->motion = {
        .speedUpTime = 1, .maxSpeed = 1260, .speedDownTime = 2.5, .downBounce = 56, .downBounceTime = 0.3};

    EventCenter::registerObjectEvent(
        EVENTNAMES::BADGE::PICK_BADGE_BONUS_GAME, [this](const Value&) { dealPickRes(); }, *this);
    EventCenter::registerObjectEvent(
        EVENTNAMES::BADGE::GET_BADGE_BASE_STATUS, [this](const Value&) { onStatus(); }, *this);
    setBoosterPickFlag();
    refreshBg(false);
    refreshProgressNode();
    refreshLabelLeft();
    refreshInfoOtherPrize();
}

/// On a low screen the game is drawn smaller, but not what lies behind it.
void Badge_Pick_Dialog::onScreenResize()
{
    for (const char* ground : {"normal_bg", "booster_bg"}) root().need(ground).setScale(1 / scale().x);
}

void Badge_Pick_Dialog::onShow()
{
    onScreenResize();
    AudioControl::getInstance().volumeGroupAudio(0);
    BadgeArt::playSound(soundOf(isBoosterPick), true);
    badges_.getPickLeft() > 0 ? arm() : hide();
}

void Badge_Pick_Dialog::hide()
{
    if (isHiding()) return;
    badges_.showBadgePickWinDialog([self = Handle<Badge_Pick_Dialog>(*this)] {
        if (self) self->CreatorNode::hide();
    });
}

void Badge_Pick_Dialog::onExit()
{
    Jukebox::stopMusic(soundOf(isBoosterPick));
    AudioControl::getInstance().volumeGroupAudio(1);
    CreatorNode::onExit();
}

// --- A pick ---

void Badge_Pick_Dialog::enablePicks(bool enable)
{
    state_ = enable ? State::Armed : State::Busy;
    for (Box& box : boxes_)
        box.node->need<Button>("btn_pick").setTouchable(enable && badges_.getPickLeft() > 0);
    root().need<Button>("top_node.btn_info").setTouchable(enable);
    root().need<Button>("btn_prize").setTouchable(enable && badges_.hasPickPrize());
    if (!enable) bottom("info_node").setVisible(false);
}

void Badge_Pick_Dialog::onPick(int box)
{
    BadgeArt::playSound("pick");
    pickIndex = static_cast<size_t>(box) - 1;
    enablePicks(false);
    badges_.sendPickBadgeBonusGame([self = Handle<Badge_Pick_Dialog>(*this)] {
        if (self) self->enablePicks(true);
    });
}

/// The server has corrected the state, after a reply that went astray.
void Badge_Pick_Dialog::onStatus()
{
    if (state_ != State::Armed) return;
    refreshLabelLeft();
    refreshInfoOtherPrize();
    refreshProgressNode();
    if (badges_.getPickLeft() <= 0) return hide();
    bool wasBooster = isBoosterPick;
    setBoosterPickFlag();
    if (wasBooster == isBoosterPick) return enablePicks(true);
    for (Box& box : boxes_) box.node->need("mulit_node").setVisible(false);
    refreshBg(true);
    arm();
}

void Badge_Pick_Dialog::dealPickRes()
{
    for (int entry = 2; Box & box : boxes_) box.entry = &box == &boxes_[pickIndex] ? 1 : entry++;
    refreshLabelLeft();
    refreshInfoOtherPrize();

    BadgeArt::playSound("pick_open_box");
    boxes_[pickIndex].spine->play("animation2", false);
    for (Box& box : boxes_)
        if (box.entry > 1) tint(*box.node, kGreyed);
    playOthers("animation5");
    BadgeArt::playSpine(bottom("spine_change"), "pick_particle", "animation", false);
    if (!isBoosterPick) playPickProgressSpine();
    double merge = isBoosterPick ? 26 / 60.0 + 1 : 0;
    run(sequence(delay(10 * kTick), call([this] { refreshOtherPrizeNode(boxes_[pickIndex], false); }),
                 delay(22 * kTick + 0.5), call([this] {
                     if (isBoosterPick) playMultiAddSpine();
                 }),
                 delay(merge), call([this] { playPrizeFly(); }), delay(0.5),
                 call([this] { playOthers("animation6"); }), delay(14 * kTick), call([this] {
                     for (Box& box : boxes_)
                         if (box.entry > 1) refreshOtherPrizeNode(box, isBoosterPick);
                 }),
                 delay(18 * kTick), call([this] { playOthers("animation3"); }), delay(1),
                 call([this] { finishPick(); })));
}

void Badge_Pick_Dialog::playOthers(const char* animation)
{
    for (Box& box : boxes_)
        if (box.entry > 1) box.spine->play(animation, false);
}

void Badge_Pick_Dialog::refreshOtherPrizeNode(Box& box, bool multiplied)
{
    constexpr float kScale = 0.6f;
    constexpr Vec2 kPitch{80, 73};
    Node& holder = box.node->need("other_prize");
    holder.stopAll();
    holder.setScale(kScale);
    auto cells = BadgeArt::fillCells(holder, badges_.getPickInfo(multiplied, box.entry),
                                     {.size = 290, .num_scale = 1.2f});
    auto places = BadgeArt::places(cells.size(), kBoxRows, kPitch * (1 / kScale));
    for (size_t i = 0; i < cells.size(); ++i) cells[i]->setPosition(places[i]);
    if (box.entry > 1) tint(*box.node, kGreyed);
    if (multiplied && box.entry == 1)
        holder.run(sequence(scaleTo(5 * kTick, 1.8f * kScale), scaleTo(5 * kTick, kScale)));
    else
        Build::createAnimPop(holder)->runAnim();
}

/// The picked box's multiplier moves into its prize, and the others go.
void Badge_Pick_Dialog::playMultiAddSpine()
{
    Box& picked = boxes_[pickIndex];
    for (Box& box : boxes_)
        if (&box != &picked) ActionTools::graduallyHide(box.node->need("mulit_node"), 0, 0.5);
    Node& factor = picked.node->need("mulit_node");
    factor.run(sequence(together(scaleTo(10 * kTick, 2), moveTo(10 * kTick, {-4.5f, -24.5f})),
                        scaleTo(5 * kTick, 0), ::hide(), call([this, &factor, &picked] {
                            factor.setScale(1);
                            factor.setPosition(kMultiplierPlace);
                            refreshOtherPrizeNode(picked, true);
                        })));
}

void Badge_Pick_Dialog::playPrizeFly()
{
    Box& picked = boxes_[pickIndex];
    picked.spine->play("animation3", false);
    BadgeArt::playSound("pick_fly_prize");
    picked.node->need("other_prize").removeAllChildren();
    Vec2 from = root().fromWorld(picked.node->need("particle").worldCenter());
    fly(root(), from, root().need("btn_prize").position(), [this] {
        BadgeArt::playSpine(bottom("spine_get"), "pick_particle", "animation", false);
        Build::createAnimPopByScale(root().need("btn_prize"))->runAnim();
    });
}

void Badge_Pick_Dialog::fly(Node& parent, Vec2 from, Vec2 to, std::function<void()> arrived)
{
    constexpr Vec2 kSwing{300, 0};
    Node& light = parent.add(CreatorUITools::getInstance().createUi("badge/ui/pick_flight"), 5);
    light.setPosition(from);
    light.run(sequence(bezierTo(0.6, from - kSwing, to + kSwing, to), call(std::move(arrived)), fadeOut(0.3),
                       removeSelf()));
}

/// The boxes close for the next pick. After the last one they stay open behind the prize.
void Badge_Pick_Dialog::finishPick()
{
    if (badges_.getPickLeft() <= 0) return hide();
    for (Box& box : boxes_) box.spine->play("animation4", false);
    setBoosterPickFlag();
    refreshBg(true);
    if (isBoosterPick)
        BadgeArt::playSpine(booster_.need("spine_progress"), "pick_progress", "animation", false);
    run(sequence(delay(5 * kTick), call([this] {
                     for (Box& box : boxes_) {
                         box.node->need("other_prize").removeAllChildren();
                         box.node->setColor(kPlain);
                     }
                 }),
                 delay(6 * kTick), call([this] {
                     for (Box& box : boxes_) box.spine->play("animation1", true);
                 }),
                 delay(isBoosterPick ? 14 * kTick : 0), call([this] {
                     arm();
                     if (!isBoosterPick && !std::exchange(hadShowPrizeInfo, true)) showBubble("sign_node");
                 })));
}

// --- The bar and the multiplier ---

void Badge_Pick_Dialog::arm()
{
    enablePicks(!isBoosterPick);
    if (isBoosterPick) playMultiNodeSpine();
}

void Badge_Pick_Dialog::setBoosterPickFlag()
{
    isBoosterPick = badges_.getPickProgress() >= badges_.getPickProgressLen();
}

void Badge_Pick_Dialog::refreshBg(bool animate)
{
    Node& now = root().need(isBoosterPick ? "booster_bg" : "normal_bg");
    Node& other = root().need(isBoosterPick ? "normal_bg" : "booster_bg");
    if (now.isVisible() && !other.isVisible()) return;
    root().need("booster_title").setVisible(false);
    if (!animate) {
        now.setVisible(true);
        return other.setVisible(false);
    }
    BadgeArt::playSound("pick_change_bg");
    Jukebox::stopMusic(soundOf(!isBoosterPick));
    BadgeArt::playSound(soundOf(isBoosterPick), true);
    ActionTools::graduallyShow(now, 0, 0.5);
    ActionTools::graduallyHide(other, 0, 0.5);
    if (isBoosterPick) return;
    refreshProgressNode();
    ActionTools::graduallyHide(mul_, 0, 0.5);
    ActionTools::graduallyShow(booster_, 0, 0.5);
}

/// The server counts the picks; the bar follows by one step.
void Badge_Pick_Dialog::playPickProgressSpine()
{
    double length = badges_.getPickProgressLen(), current = std::max(badges_.getPickProgress(), 1);
    if (current > length) return;
    auto& bar = booster_.need<Gauge>("progress");
    bar.setPercentage(100 * (current - 1) / length);
    bar.progressTo(1, 100 * current / length, [this] { refreshProgressNode(); });
}

void Badge_Pick_Dialog::refreshProgressNode()
{
    int current = badges_.getPickProgress(), length = badges_.getPickProgressLen();
    booster_.need<Gauge>("progress").setPercentage(100.0 * current / length);
    booster_.need<Label>("label_progress").setText(format("%d/%d PICKS", current, length));
}

/// The reel takes the bar's place and stops at the server's multiplier.
void Badge_Pick_Dialog::playMultiNodeSpine()
{
    constexpr double kAtFullSpeed = 1;
    ActionTools::graduallyHide(booster_, 0, 0.5);
    mul_.stopAll();
    mul_.setOpacity(255);
    mul_.setScale(0);
    mul_.run(
        sequence(delay(0.5), ::show(), scaleTo(0.2, 1.5f), scaleTo(0.1, 0.95f), scaleTo(0.1, 1), call([this] {
                     BadgeArt::playSound("pick_mul_spine");
                     mulReel->startSpin();
                     mulReel->doStopSpin(badges_.getPickMulti(), mulReel->motion.speedUpTime + kAtFullSpeed,
                                         [this] { onReelStop(); });
                 })));
}

void Badge_Pick_Dialog::onReelStop()
{
    BadgeArt::playSound("pick_reel_stop");
    Build::createAnimSequence(mul_, {Build::createAnimDelayTime(mul_, 0.5), Build::createAnimJump(mul_, 1),
                                     Build::createAnimDelayTime(mul_, 0.5),
                                     Build::createAnimCallFunc(mul_, [this] { playMulitFly(); })})
        ->runAnim();
}

/// The multiplier flies to all boxes, which can then be picked.
void Badge_Pick_Dialog::playMulitFly()
{
    for (Box& box : boxes_) {
        Node& factor = box.node->need("mulit_node");
        fly(root(), mul_.position(), root().fromWorld(factor.worldCenter()), [this, &factor] {
            factor.need<Label>("label_mul").setText(format("x%d", badges_.getPickMulti()));
            factor.setOpacity(255);
            factor.setVisible(true);
        });
    }
    run(sequence(delay(1), call([this] {
                     Node& title = root().need("booster_title");
                     title.setVisible(true);
                     title.setScale(0);
                     Build::createAnimBreakingDown(title, 1)->runAnim();
                     enablePicks(true);
                 })));
}

// --- The bag ---

void Badge_Pick_Dialog::refreshLabelLeft()
{
    bottom_.need<Label>("label_left").setText(format("PICKS LEFT: %d", std::max(badges_.getPickLeft(), 0)));
}

/// Rows of five fill up from the bottom; the lowest has the rest.
void Badge_Pick_Dialog::refreshInfoOtherPrize()
{
    constexpr float kScale = 0.6f;
    constexpr int kRow = 5;
    const Vec2 kPitch = Vec2{80, 73} * (1 / kScale);
    Node& panel = bottom("info_node");
    Node& holder = panel.need("other_prize");
    holder.setScale(kScale);
    auto cells = BadgeArt::fillCells(holder, badges_.getPickPrize(),
                                     {.size = 133, .icon_scale = 1.2f, .num_scale = 1.3f});
    auto count = static_cast<int>(cells.size());
    int rows = (count + kRow - 1) / kRow, inFirst = count - kRow * (rows - 1);
    for (int i = 0; i < count; ++i) {
        int row = i < inFirst ? 0 : (i - inFirst) / kRow + 1;
        int place = i < inFirst ? i : (i - inFirst) % kRow;
        cells[static_cast<size_t>(i)]->setPosition((static_cast<float>(place) + 0.5f) * kPitch.x,
                                                   (static_cast<float>(row) + 0.5f) * kPitch.y);
    }
    Size size{static_cast<float>(std::min(count, kRow)) * 75 + 68, static_cast<float>(rows) * 64 + 77};
    for (const char* ground : {"normal_bg", "booster_bg"}) panel.need(ground).setSize(size);
}

/// Shows a bubble for some seconds, or hides it when it is open. There is one at a time.
void Badge_Pick_Dialog::showBubble(const char* name)
{
    Node& bubble = bottom(name);
    bool isOpen = bubble.isVisible();
    for (const char* any : {"info_node", "sign_node"}) {
        bottom(any).stopAll();
        bottom(any).setVisible(false);
    }
    if (isOpen) return;
    Node& panel = bottom("info_node");
    panel.need("normal_bg").setVisible(!isBoosterPick);
    panel.need("booster_bg").setVisible(isBoosterPick);
    bubble.setVisible(true);
    bubble.setScale(0);
    bubble.run(sequence(scaleTo(0.2, 1.1f), scaleTo(0.1, 1), delay(5), scaleTo(0.1, 1.1f), scaleTo(0.2, 0),
                        ::hide()));
}
