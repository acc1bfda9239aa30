/*
 * Finds activity tokens among a prize's fields and flies them to the icon of their activity.
 * flyToken looks up the picture and the icon, lifts the sidebar if asked to, and runs one
 * sequence: carry, land, rest, finish. Its events report the start and the landing, or an error if
 * tokens cannot be shown. An activity is known by a number, except the returning players' one,
 * which goes by a text key throughout.
 */
#include "src/Systems/Challenge/ActivityTokenFlights.h"

#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/UI/Popup/PopupController.h"

#include <algorithm>

namespace {

constexpr const char* kReturningPlayers = "user_back_4";

std::vector<ActivityTokenFlights::Tokens> activityTokensIn(const Value& prize)
{
    std::vector<ActivityTokenFlights::Tokens> found;
    // A field such as `12_token` gives the id 12. The returning players' field has no number in
    // front and is matched by its full name. A field without `_token` is turned down even if it is
    // a bare number.
    for (const auto& [field, count] : prize.fields()) {
        std::string key = field.text();
        size_t suffix = key.find("_token");
        if (key == "welcome_back_new_token")
            found.push_back({kReturningPlayers, count.number()});
        else if (double id = Value(key.substr(0, suffix)).toNumber(-1); suffix != key.npos && id >= 0)
            found.push_back({id, count.number()});
    }
    return found;
}

void landOnIcon(BaseTipItem& icon, bool isPlayable, const Value& landed)
{
    // The tip may play much later, when the icon could be gone, hence the Handle.
    auto playTip = [held = Handle(icon)] {
        if (held) held->playCollectTokenTip();
    };
    PopupController& popups = PopupController::getInstance();
    // With dialogs open the tip waits for the popups to end, while the pulse and the event below
    // do not wait.
    if (isPlayable) popups.getDialogCount() > 0 ? popups.setPopupEndCallback(playTip) : playTip();
    icon.run(IconFlights::pulse());
    EventCenter::pushEvent(EVENTNAMES::ACTIVITY_B::FLY_TOKEN_END, landed);
}

} // namespace

std::optional<ActivityTokenFlights::Tokens> ActivityTokenFlights::getBTokenInfo(const Value& prize)
{
    // The first match in field order counts, and whether it can be played is not checked, unlike
    // in getBTokenInfoList.
    auto found = activityTokensIn(prize);
    return found.empty() ? std::nullopt : std::optional(found.front());
}

std::vector<ActivityTokenFlights::Tokens> ActivityTokenFlights::getBTokenInfoList(const Value& prize)
{
    auto found = activityTokensIn(prize);
    // Only numbered activities are checked, so the returning players' tokens stay in the list.
    std::erase_if(found, [](const Tokens& tokens) {
        return tokens.act_id.isNumber() &&
               !ActivityCenterControl::getInstance().canPlay(static_cast<int>(tokens.act_id.integer()));
    });
    // False sorts before true, so numbers come first in rising order and the text key last: 12,
    // user_back_4, 3 becomes 3, 12, user_back_4.
    std::ranges::sort(found, {}, [](const Tokens& tokens) {
        return std::pair(tokens.act_id.isText(), tokens.act_id.number());
    });
    return found;
}

ActivityTokenFlights::Info ActivityTokenFlights::getBActInfo(const Value& act_id)
{
    if (act_id == kReturningPlayers)
        return {kReturningPlayers, "user_back/user_back_4/nopack/sign_reward_2.png"};
    std::string name = ActivityQueries::getActivityName(static_cast<int>(act_id.integer(-1)));
    // An unknown activity gives an empty Info, whose empty `down_key` makes flyToken refuse the
    // flight.
    return name.empty() ? Info() : Info{name, IconFlights::tokenPictureOf(name)};
}

BaseTipItem* ActivityTokenFlights::getSidebarNode(const Value& act_id) const
{
    // An icon given through setSidebarNode goes before the sidebar's own, as long as it still
    // exists. Ids are compared as text, so the number 12 and the text "12" find the same entry.
    auto given = sidebarNode.find(act_id.toText());
    if (given != sidebarNode.end() && given->second) return static_cast<BaseTipItem*>(given->second.get());
    return ActivitySidebarController::getInstance().getSideBarItemNode(getBActInfo(act_id).down_key);
}

void ActivityTokenFlights::setSidebarNode(BaseTipItem& node, const Value& act_id)
{
    if (act_id.exists()) sidebarNode[act_id.toText()] = Handle<Node>(node);
}

// Returns the seconds that the caller should allow for the flight, a fixed 2, or 0 if nothing
// flies. The callback is called either way: at once without a flight, otherwise when the token is
// finished.
double ActivityTokenFlights::flyToken(const Flight& flight, const Once<>& callback) const
{
    constexpr int kAboveSidebar = 100;
    constexpr double kTimeToAllow = 2, kRest = 50 / 60.0, kRestOnTemporaryIcon = kRest + 1;
    Info info = getBActInfo(flight.act_id);
    BaseTipItem* icon = getSidebarNode(flight.act_id);
    bool isForReturning = flight.act_id == kReturningPlayers;
    bool isShown =
        isForReturning || (!info.down_key.empty() && ActivityPackages::isActivityDownloaded(info.down_key));
    // Without a parent the token flies in the start node. The check below tests `start_node`
    // before it uses `parent`, which therefore cannot be null there.
    Handle<Node> parent = flight.parent ? flight.parent : flight.start_node;
    if (!isShown || !icon || !flight.start_node || !parent->isRunning() || flight.delta_count <= 0) {
        callback();
        // Having no tokens to fly is no error, so the event is left out for a count of 0 or less.
        if (flight.delta_count > 0) EventCenter::pushEvent(EVENTNAMES::ACTIVITY_B::FLY_TOKEN_ERROR);
        return 0;
    }
    bool isPlayable = isForReturning || ActivityCenterControl::getInstance().canPlay(info.down_key);
    Value told{{"delta_count", flight.delta_count}, {"act_id", flight.act_id}};
    // Listeners to the start get a copy without `from`; that field is added afterwards, and the
    // landing event carries it.
    EventCenter::pushEvent(EVENTNAMES::ACTIVITY_B::FLY_TOKEN_START, told.deepCopy());
    told.set("from", flight.from);

    bool liftsSidebar = !flight.withoutHighLight;
    if (liftsSidebar)
        ActivitySidebarController::getInstance().setHighLight(*parent, {icon->getKey()}, flight.fly_zorder);
    // Undoes the highlight only if this flight has set it. A temporary icon fades out and removes
    // itself, and the callback comes last.
    auto end = [held = Handle(*icon), liftsSidebar, callback] {
        if (liftsSidebar) ActivitySidebarController::getInstance().resetHighLight();
        if (held && held->isTemp) held->run(sequence(fadeOut(10 / 30.0), removeSelf()));
        callback();
    };
    auto land = [held = Handle(*icon), isPlayable, told] {
        if (held) landOnIcon(*held, isPlayable, told);
    };
    auto& token = parent->add(std::make_shared<FlyingNode>(FlyingNode::Kind::ChallengeToken, *icon, end),
                              kAboveSidebar);
    token.setOff();
    // The rest after landing is about 0.83 s, and one second longer on a temporary icon, which
    // fades out afterwards.
    token.run(sequence(IconFlights::carryToken(token, info.token_path, *flight.start_node,
                                               icon->getOpenStateWorldPos(), flight.scale),
                       call(land), delay(icon->isTemp ? kRestOnTemporaryIcon : kRest),
                       call([&token] { token.finish(); })));
    return kTimeToAllow;
}
