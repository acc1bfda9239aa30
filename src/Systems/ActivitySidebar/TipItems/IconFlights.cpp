/*
 * Flies a token from the reels, a jumping item or the challenge ladder's tokens into one sidebar
 * icon. Each way works out a target in the coordinates of its layer, gets a FlyingNode from launch
 * and ends in finish, which runs the caller's callback; where no flight is possible, the callback
 * runs at once. launch records the flights in flights_, through which stopWaiting drops the
 * waiting ones and onExit takes down what is left. Challenge tokens need two calls:
 * prepareChallenge adds them up in prepared, and flyChallenge empties it.
 */
#include "src/Systems/ActivitySidebar/TipItems/IconFlights.h"

#include "engine/core/Log.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "rules/HolidayShop/HolidayShopRows.h"
#include "src/Event/EventCenter.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/Generic/ActivityLook.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/SpineTools.h"

#include <algorithm>
#include <cmath>

namespace {

using FlightKind = FlyingNode::Kind;

constexpr int kArrivalZ = 90, kTokenZ = 100, kJumpZ = 999, kLandingZ = 1000;
constexpr const char* kArrivalEffect = "commonEffect/token_fly/js";

ActivitySidebarNode* sidebarView()
{
    return ActivitySidebarController::getInstance().getSideBarNode();
}

/// Null outside of themes.
Node* layerAboveHeader()
{
    return CurrentScene::inTheme() ? Stage::shared().scene()->find("footer_header_top") : nullptr;
}

Sprite& addTokenPicture(Node& flight, const std::string& picture)
{
    constexpr float kLargest = 140;
    auto& sprite = flight.add(std::make_shared<Sprite>(picture), 1);
    // Shrinks a large picture and leaves a small one as it is: 280 x 200 gets the factor 140 / 280
    // and becomes 140 x 100, while 100 x 50 has the factor 1.
    sprite.setSize({sprite.width() * kLargest / std::max({kLargest, sprite.width(), sprite.height()}),
                    sprite.height() * kLargest / std::max({kLargest, sprite.width(), sprite.height()})});
    return sprite;
}

void playEffect(Node& parent, const SpineTools::Spine& effect)
{
    // The effect hangs on a layer or an icon, not on the flight, so it needs its own mark to play
    // on in a paused theme.
    if (Skeleton* skeleton = SpineTools::addSpineAnimation(parent, effect))
        skeleton->mark("isForbidPause", true);
}

void playLanding(Node& parent, Vec2 place, int z)
{
    SpineTools::Spine effect{"store/spines/purchase_success/tbz", "xxks2", place, z};
    if (!Skeleton::exists(effect.file)) // the store's package may still be missing
        effect = {kArrivalEffect, "animation", place, z};
    playEffect(parent, effect);
}

/// Dips below both ends, and bends most near the start.
Action swoop(double seconds, Vec2 from, Vec2 to)
{
    // From (0, 0) to (400, 100) the control points are (100, -160) and (200, -80). The dip grows
    // with the horizontal distance alone, so a flight straight up or down does not bend.
    float dx = to.x - from.x, low = std::min(from.y, to.y);
    return eased(ease::in(2), bezierTo(seconds, {from.x + 0.25f * dx, low - 0.4f * std::abs(dx)},
                                       {from.x + 0.5f * dx, low - 0.2f * std::abs(dx)}, to));
}

/// The sidebar's button does not close it until no token waits in the layer.
void holdSidebarOpen(ActivitySidebarNode& view, FlyingNode& token, bool isOpen)
{
    view._collect_token_hide_btn_disabled |= isOpen;
    // The token must already be in its layer here. setOff clears isWaiting_ before it calls this,
    // so the token does not count itself: of two waiting tokens, the first leaves the flag set and
    // the second clears it.
    token.waited = [held = Handle(view), layer = Handle(*token.parent())] {
        if (held && layer && FlyingNode::waitingIn(*layer, FlightKind::ReelToken).empty())
            held->_collect_token_hide_btn_disabled = false;
    };
}

} // namespace

std::string IconFlights::tokenPictureOf(const std::string& activityName)
{
    std::string own = "activities/" + activityName + "/nopack/challenge_token.png";
    if (Files::exists(own)) return own;
    if (std::ranges::find(HolidayShopRows::kAll, activityName, &HolidayShopRows::Row::name) !=
        std::end(HolidayShopRows::kAll))
        return "commonpics/commonRewards/holiday_store_token.png";
    return ActivityLook::pictureOf(ActivityLook::of(activityName).motif);
}

BaseTipItem& IconFlights::icon() const
{
    // The cast is unchecked, so this component belongs on a BaseTipItem only.
    return static_cast<BaseTipItem&>(node());
}

FlyingNode& IconFlights::launch(FlightKind kind, Node& layer, int z, Once<> callback)
{
    // Spent flights do not take themselves off the list; their empty handles are cleared at the
    // next launch, and the loops below skip them until then.
    std::erase(flights_, Handle<FlyingNode>());
    auto& flight = layer.add(std::make_shared<FlyingNode>(kind, icon(), std::move(callback)), z);
    flights_.push_back(flight);
    OnScreen::on(Layer::Win, flight);
    return flight;
}

/// The icon, or the arrow behind which all of it is scrolled.
const Node& IconFlights::landingPlace() const
{
    ActivitySidebarNode* view = sidebarView();
    int slot = icon().getSidebarIndex();
    return view && view->slots().iconAt(slot) == &icon() ? *view->column().getFlyTarget2(slot) : node();
}

Vec2 IconFlights::openTarget() const
{
    if (!icon().origin_config()) return icon().worldCenter();
    // Carries the offset between icon and landing place over to the open state: an icon at (-100,
    // 300), an arrow at (-100, 80) and the open position (60, 300) give (60, 80).
    return icon().getOpenStateWorldPos() + landingPlace().worldCenter() - icon().worldCenter();
}

void IconFlights::stopWaiting(FlightKind kind)
{
    // The caller's callback is dropped here, but waited still runs, so a stopped reel token does
    // not keep the sidebar open.
    for (const auto& flight : flights_)
        if (flight && flight->kind() == kind && flight->isWaiting()) flight->abandon();
}

void IconFlights::onExit()
{
    // Removal without abandon leaves the callbacks to run in the next frame. The list is emptied
    // first, so that nothing set off by a removal can change it during the loop.
    for (const auto& flight : std::exchange(flights_, {}))
        if (flight) flight->removeFromParent();
}

// --- From the reels ---

void IconFlights::flyReelToken(const ReelToken& token, const Once<>& callback)
{
    ActivitySidebarNode* view = sidebarView();
    auto theme = CurrentScene::getThemeCtl<BaseSlotControl>();
    if (!view || !theme || !icon().isRunning()) return callback();
    view->cancelDelayedChange();
    if (token.token_path.empty() || !Files::exists(token.token_path)) return callback();

    using enum SidebarState;
    SidebarState state = view->states().state();
    bool isOpen = state == Visible || state == Collecting || state == Locked;
    // The layer is null outside of themes, so the check for a theme has to come first.
    Node& layer = *layerAboveHeader();
    Vec2 target = layer.fromWorld(isOpen ? openTarget() : icon().getButtonWorldPos());
    float size = view->worldScale().x;

    FlyingNode& flight = launch(FlightKind::ReelToken, layer, kTokenZ, callback);
    holdSidebarOpen(*view, flight, isOpen);
    flight.setPosition(layer.fromWorld(theme->takePrizePlace()));
    flight.setScale(0.6f * size);
    addTokenPicture(flight, token.token_path);
    Skeleton* trail = SpineTools::addSpineAnimation(
        flight, {.file = "commonEffect/token_fly/cbl", .animateName = "show", .zOrder = -1, .isLoop = true});

    // These lambdas run as actions of the flight, so they may hold references to it and its layer.
    // The effect goes into the layer, because finish takes away the flight with its children.
    auto arrive = [&flight, &layer, target, arrived = token.callback] {
        playEffect(layer, {.file = kArrivalEffect, .pos = target, .zOrder = kArrivalZ});
        errors::guard("token arrival", arrived);
        flight.finish();
    };
    auto setOff = [&flight, trail, target, size, arrive] {
        if (trail) trail->play("idle", true);
        flight.setOff();
        flight.run(sequence(together(swoop(0.3, flight.position(), target),
                                     sequence(delay(0.15), scaleTo(0.15, 0.5f * size))),
                            call(arrive)));
    };
    // The token waits for 0.1 + 0.05 + 0.3 = 0.45 s, during which stopWaiting can still drop it.
    // The swoop takes another 0.3 s, and the token shrinks to half size in the second half of
    // that.
    flight.run(sequence(scaleTo(0.1, 1.1f * size), scaleTo(0.05, size), delay(0.3), call(setOff)));
}

// --- Jump-ins ---

void IconFlights::jump(double wait, std::shared_ptr<Node> item, const Once<>& callback)
{
    constexpr float kBeside = 123, kJumpHeight = 100;
    if (!item || !icon().isRunning()) return callback();
    ActivitySidebarNode* view = sidebarView();
    bool isClosed = view && view->states().is(SidebarState::Hidden);
    // This layer slides with the sidebar, so the target holds while that opens.
    Node& layer = view ? view->fly_target_node() : *icon().parent();
    Vec2 target = layer.fromWorld(isClosed ? icon().getButtonWorldPos() : landingPlace().worldCenter());
    bool landsOnIcon = !isClosed && &landingPlace() == &node();
    auto theme = CurrentScene::getThemeCtl<BaseSlotControl>();

    FlyingNode& flight = launch(FlightKind::JumpIn, layer, kJumpZ, callback);
    flight.add(std::move(item));
    // Outside of themes there are no reels to start from, so the item jumps in from just left of
    // the target.
    flight.setPosition(theme ? layer.fromWorld(theme->takePrizePlace()) : target - Vec2{kBeside, 0});
    ActionTools::scaleShow(flight);
    auto land = [this, &flight, &layer, target, landsOnIcon] {
        // On the icon the effect becomes its child and moves along with it. Elsewhere the target
        // is converted at landing time, since the sidebar's layer may have slid after take-off.
        Node& above = layerAboveHeader() && !landsOnIcon ? *layerAboveHeader() : layer;
        landsOnIcon ? playLanding(icon(), {}, kLandingZ)
                    : playLanding(above, above.fromWorld(layer.toWorld(target)), kArrivalZ);
        flight.finish();
    };
    // Until the wait is over, stopWaiting can still drop the item together with its callback.
    flight.run(sequence(delay(wait), call([&flight] { flight.setOff(); }),
                        jumpTo(10 / 30.0, target, kJumpHeight, 1), call(land)));
}

// --- From the challenge ladder ---

void IconFlights::prepareChallenge(const ChallengeFlight& flight)
{
    if (!flight.start_node) return;
    // With 3 tokens prepared and 2 more coming, 5 fly from the newer start node with the newer
    // picture. If the older start node is gone, its count is dropped.
    double waiting = prepared.start_node ? prepared.delta_count : 0; // these fly together
    prepared = flight;
    prepared.delta_count += waiting;
    _is_flying_from_challenge = true;
}

/// Above everything, since its start lies in a dialog or in the header.
void IconFlights::flyChallenge(const Once<>& callback)
{
    // Counted from the arrival: about 0.83 s, or 1.83 s on a temporary icon, which fades out after
    // that.
    constexpr double kRest = 50 / 60.0, kRestOnTemporaryIcon = kRest + 1;
    // Emptied before the flight, so that endChallenge can tell whether more tokens were prepared
    // meanwhile and keeps the flag set for them.
    ChallengeFlight tokens = std::exchange(prepared, {});
    if (!tokens.start_node || !tokens.start_node->isRunning() || !icon().isRunning() ||
        tokens.delta_count <= 0) {
        endChallenge();
        return callback();
    }
    Node& layer = ActivitySidebarController::getFlyLayer();
    // The lift is held by copies of this pointer, first in the flight's callback and then in the
    // icon's action.
    auto lifted = icon().origin_config() ? sidebarView()->lift(layer, 0, false) : nullptr;
    FlyingNode& flight = launch(FlightKind::ChallengeToken, layer, kTokenZ, [this, callback, lifted] {
        endChallenge();
        // The sidebar stays until the icon's gain has been read.
        icon().run(sequence(delay(0.8), call([lifted] {})));
        if (icon().isTemp) icon().run(sequence(fadeOut(10 / 30.0), removeSelf()));
        callback();
    });
    icon().onFlyTokenStart(tokens);
    EventCenter::pushEvent(EVENTNAMES::ACTIVITY_B::FLY_TOKEN_START,
                           {{"act_id", tokens.act_id}, {"delta_count", tokens.delta_count}});
    // carry puts the flight at its start at once and returns the motion. The node stays after
    // landing, without a visible picture, so that the callback comes only after the rest.
    flight.run(sequence(carry(flight, tokens), call([this, tokens] { land(tokens); }),
                        delay(icon().isTemp ? kRestOnTemporaryIcon : kRest),
                        call([&flight] { flight.finish(); })));
}

/// On its way the picture swells and vanishes.
Action IconFlights::carry(Node& flight, const ChallengeFlight& tokens) const
{
    const Node &layer = *flight.parent(), &start = *tokens.start_node;
    flight.setPosition(layer.fromWorld(start.worldCenter()));
    // Makes the picture start at the scale of the start node: world scales of 0.8 there and 0.5 in
    // the layer give 1.6.
    flight.setScale(start.worldScale().x / layer.worldScale().x);
    // The picture is scaled on its own, which multiplies the flight's scale instead of replacing
    // it. Its 45/60 s end one sixtieth after the move.
    addTokenPicture(flight, tokens.picture)
        .run(sequence(delay(1 / 60.0), scaleTo(22 / 60.0, 1.2f), scaleTo(22 / 60.0, 0)));
    return eased(ease::sineInOut, moveTo(44 / 60.0, layer.fromWorld(openTarget())));
}

void IconFlights::land(const ChallengeFlight& landed)
{
    constexpr double kBeat = 10 / 60.0;
    // An id that is no number, such as "user_back_4", cannot be looked up as an activity and gets
    // its bubble without the question.
    if (!landed.act_id.isNumber() ||
        ActivityCenterControl::getInstance().canPlay(ActivityQueries::idOf(landed.act_id)))
        OnScreen::await(Layer::Bubble, icon(), [this] { icon().playCollectTokenTip(); });
    EventCenter::pushEvent(EVENTNAMES::ACTIVITY_B::FLY_TOKEN_END, {{"act_id", landed.act_id},
                                                                   {"delta_count", landed.delta_count},
                                                                   {"from", static_cast<int>(landed.from)}});
    // Three beats take 0.5 s, less than the shorter rest, so challengeFlyCallback has run before
    // the flight calls back.
    icon().run(sequence(scaleTo(kBeat, 1.2f), scaleTo(kBeat, 0.8f), scaleTo(kBeat, 1), call([this, landed] {
                            icon().challengeFlyCallback(landed);
                            endChallenge();
                        })));
}

void IconFlights::stopChallenge()
{
    stopWaiting(FlightKind::ChallengeToken); // it never sets off, so that it can be stopped at any time
    // An abandoned flight does not reach endChallenge, so the flag is cleared here. What lies in
    // prepared stays there.
    _is_flying_from_challenge = false;
}
