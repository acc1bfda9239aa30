/*
 * Gives features one object to talk to about the sidebar, whichever scene shows it. The handle
 * sidebarNode names the current view. It is replaced by configSideBarNode(), and requests look it
 * up when they are made, so they follow the change of scene. A reward is first prepared on its
 * icon, then its callback is registered, and then its key goes into sidebar_action_list and the
 * view is asked to check that queue. Only a reward that leaves a node while a dialog is up, or
 * while the sidebar is highlighted, skips the queue and flies at once.
 */
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"

#include "engine/scene/Screen.h"
#include "src/Common/CurrentScene.h"
#include "src/Common/Feature.h"
#include "src/Event/AboveReels.h"
#include "src/Event/EventCenter.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Network/Keeper.h"
#include "src/Network/Reports.h"
#include "src/Ports/Ads.h"
#include "src/Ports/Inbox.h"
#include "src/Ports/Packages.h"
#include "src/Ports/Sidebar.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/UI/NodeTools.h"
#include "src/UI/Popup/OnScreen.h"

#include <algorithm>

namespace {

// A fixed allowance in seconds, returned to callers as soon as the flight is arranged. The actual
// end is told by the callback.
constexpr double kTimeToAllow = 2; // for a flight

// configSideBarNode() does not ask this itself, so fillLobby() and addToTheme() do before they
// build a view.
bool isPackageHere()
{
    return Ports::Packages::isHere({"system", "sidebar"});
}

} // namespace

const Feature<ActivitySidebarController> sidebarFeature;
const KeptBlock newMarks{"pop_up_new", {.storing = Keeping::Storing::Whole}};

ActivitySidebarController::ActivitySidebarController()
{
    // The view answers this event by rebuilding its list, so icons follow the activities without
    // an action of the player.
    on("keepalive", [](const Value&) { EventCenter::pushEvent(EVENTNAMES::SIDEBAR::UPDATE_LOBBY_ICON); });

    onEvent(EVENTNAMES::ABOVE_REELS::FURNISH, [this](const Value&) { addToTheme(); });
    onEvent(EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS, [this](const Value& package) {
        // With a sidebar on the screen nothing is needed here: the view hears the same event and
        // refreshes the slots that wait for the package.
        if (package["down_key"] == "sidebar" && !sidebarNode)
            EventCenter::pushEvent(EVENTNAMES::LOBBY::REFRESH_ADV); // the lobby asks for it again
    });

    namespace Port = Ports::Sidebar;
    Port::fillLobbySidebar.provide(*this, &ActivitySidebarController::fillLobby);
    Port::getSideBarNode.provide(*this,
                                 [this] { return sidebarNode ? Handle<Node>(*sidebarNode) : nullptr; });
    Port::getThemeSidebarState.provide(*this, [this] { return themeState; });
    Port::onAllReelStop.provide(*this, [this] {
        if (sidebarNode) sidebarNode->onAllReelStop();
    });
    Port::closeSidebar.provide(*this, [this] {
        if (sidebarNode) sidebarNode->makeRoom();
    });
    Port::collapseSidebarAndDismissTips.provide(*this,
                                                &ActivitySidebarController::collapseSidebarAndDismissTips);
    Port::addTips.provide(*this, [this](const std::string& key) { addTips(key); });
    Port::removeTipWithKey.provide(*this, &ActivitySidebarController::removeTipWithKey);
}

bool ActivitySidebarController::isAvailable() const
{
    return User::getInstance().getLevel() >= 2;
}

// --- The view ---

ActivitySidebarNode& ActivitySidebarController::configSideBarNode(Node& parent, int z)
{
    removeTips();
    sidebarNode = parent.add(std::make_shared<ActivitySidebarNode>(), z);
    // Comes after parent.add(), because adaptToScreen() places the view by its parent and returns
    // early without one.
    sidebarNode->adaptToScreen();
    return *sidebarNode;
}

// Without the package the lobby hears at once that no room is taken.
void ActivitySidebarController::fillLobby(Node& column, const std::function<void(bool)>& tellRoom)
{
    if (!isPackageHere()) return tellRoom(false);
    // The exchange notes the column even when there is no sidebar yet. If the same column asks
    // again, the existing view is only fitted anew and keeps the watcher it was built with.
    if (std::exchange(lobbyColumn_, column).get() == &column && sidebarNode)
        return sidebarNode->adaptToScreen();
    // watchRoom() reports the present state immediately, so the lobby need not wait for the first
    // change.
    configSideBarNode(column).watchRoom(tellRoom);
}

/// Above the theme, below its dialogs. It may be there already, or above them while a prize flies in.
void ActivitySidebarController::addToTheme()
{
    Node* layer = CurrentScene::inTheme() ? Stage::shared().scene()->find("theme_top") : nullptr;
    // A sidebar that is not in the running scene does not count, so the theme still gets one of
    // its own.
    bool isThere = sidebarNode && sidebarNode->isRunning();
    if (layer && !isThere && isPackageHere()) configSideBarNode(*layer, -1);
}

// Looked up afresh for each request, because the view and its icons can be replaced between two
// calls.
BaseTipItem* ActivitySidebarController::getSideBarItemNode(std::string_view key) const
{
    return sidebarNode ? sidebarNode->slots().iconOf(key) : nullptr;
}

// Each list is joined once per LL state and then kept. Adding the second list to a std::map does
// not move the first, so the entries that icons refer to stay where they are when the state
// changes.
const std::vector<SidebarEntry>& ActivitySidebarController::getActivityIconList()
{
    bool isUserLL = Ports::Ads::isUserLL();
    if (!entries_.contains(isUserLL)) entries_[isUserLL] = SidebarEntries::join(isUserLL);
    return entries_[isUserLL];
}

void ActivitySidebarController::collapseSidebarAndDismissTips()
{
    dismissTips();
    if (sidebarNode) sidebarNode->forceHideSidebar();
}

void ActivitySidebarController::tryToHide()
{
    EventCenter::pushEvent(EVENTNAMES::SIDEBAR::FORCE_HIDE_SIDEBAR);
}

bool ActivitySidebarController::isPopShowing() const
{
    auto showsBubble = [](const auto& icon) { return icon->getTipsCtl().isPopShowing(); };
    return sidebarNode && std::ranges::any_of(sidebarNode->slots().icons(), showsBubble);
}

// --- Rewards ---

double ActivitySidebarController::fly(const std::string& key, double amount, const FlyFrom& from,
                                      const Once<>& callback)
{
    BaseTipItem* icon = getSideBarItemNode(key);
    // The callback runs before this returns, and 0 tells the caller not to wait. An amount of 0
    // for "raffle" ends here; an amount of 3 from the reels is prepared, queued and answered with
    // 2 seconds.
    if (!icon || amount <= 0) {
        callback();
        return 0;
    }
    if (from.how == SidebarAction::FromChallenge)
        return fly(*icon,
                   {from.cell, amount, icon->activity_id(),
                    from.picture.empty() ? IconFlights::tokenPictureOf(key) : from.picture},
                   callback);
    // The icon has to know the amount before its key is queued, since the queue carries only the
    // key and the kind of action.
    from.how == SidebarAction::FromReels ? icon->prepareReelToken(amount) : icon->prepareFlyItem(amount);
    return playInTurn(*icon, from.how, callback);
}

double ActivitySidebarController::fly(BaseTipItem& icon, const ChallengeFlight& tokens,
                                      const Once<>& callback)
{
    if (!tokens.start_node || tokens.delta_count <= 0) {
        callback();
        return 0;
    }
    // Only an icon of the sidebar has an entry behind it. One that stands elsewhere skips the
    // lifting and flies where it is.
    bool isInSidebar = icon.origin_config();
    std::shared_ptr<void> lifted; // the flight then keeps it there
    if (isInSidebar) {
        // Nothing covers the sidebar in this case, so the tokens can wait for their turn like
        // other rewards.
        if (!sidebarNode->states().is(SidebarState::Highlight) && !OnScreen::isTaken(Layer::Dialog)) {
            icon.flyFromChallengePrepare(tokens);
            return playInTurn(icon, SidebarAction::FromChallenge, callback);
        }
        // The local owner holds the sidebar up until flyFromChallenge() has begun. Releasing it
        // earlier would let the sidebar drop back before the flight starts.
        lifted = sidebarNode->lift(getFlyLayer(), 0, true);
        // Slides without animation, so that the icon is already in view when the tokens set out
        // for it.
        slideToTopIcon({icon.getKey()}, {}, true);
    }
    icon.flyFromChallengePrepare(tokens);
    icon.flyFromChallenge({[callback] { callback(); }, [callback] { callback(); }});
    return kTimeToAllow;
}

double ActivitySidebarController::playInTurn(BaseTipItem& icon, SidebarAction how, const Once<>& callback)
{
    // Registered before the key is queued, so that it is in place whenever the action begins. Both
    // functions lead to the same callback, which runs once.
    icon.callAfterAction({[callback] { callback(); }, [callback] { callback(); }}); // also when it is stopped
    addSidebarAction(how, icon.getKey());
    return kTimeToAllow;
}

// The layer is found by its name among the scene's children and made on first use, so flights in
// one scene share it and a new scene gets its own.
Node& ActivitySidebarController::getFlyLayer()
{
    constexpr int kAboveDialogs = 11;
    constexpr const char* kName = "sidebar_flights";
    Scene& scene = *Stage::shared().scene();
    for (const auto& layer : scene.children())
        if (layer->name() == kName) return *layer;
    Node& layer = scene.add(std::make_shared<Node>(), kAboveDialogs);
    layer.setName(kName);
    return layer;
}

// --- Actions ---

void ActivitySidebarController::addSidebarAction(SidebarAction type, const std::string& key)
{
    if (!sidebarNode) return;
    // Keys are unique per type only: "raffle" may wait under JumpIn and FromReels together. Queued
    // twice under FromReels it stays one key, and the second call resets the icon's action
    // instead.
    bool isNew = sidebar_action_list[type].insert(key).second;
    if (BaseTipItem* icon = getSideBarItemNode(key); icon && !isNew) icon->resetSingleSidebarAction();
    sidebarNode->delayCheckAction();
}

void ActivitySidebarController::clearSidebarAction(const Keys& keys)
{
    if (!sidebarNode) return;
    for (auto& [type, queued] : sidebar_action_list)
        std::erase_if(queued, [&](const std::string& key) { return keys.contains(key); });
    // Types left without keys are dropped too, so that after clearing, an empty map means that
    // nothing waits.
    std::erase_if(sidebar_action_list, [](const auto& type) { return type.second.empty(); });
}

ActivitySidebarController::Keys ActivitySidebarController::getSidebarActionList(SidebarAction type) const
{
    // Uses find(), as operator[] would add an empty set for the type and is not possible in a
    // const method.
    auto keys = sidebar_action_list.find(type);
    return keys == sidebar_action_list.end() ? Keys{} : keys->second;
}

bool ActivitySidebarController::checkPassStateByKey(const std::string& key) const
{
    return sidebarNode && sidebarNode->runner().checkPassStateByKey(key);
}

// --- Flights ---

void ActivitySidebarController::slideToIndex(int index, const Once<bool>& callback, bool is_immediately) const
{
    // Without a sidebar the callback still runs, at once and with true, so a sequence that waits
    // for the slide goes on.
    sidebarNode ? sidebarNode->column().slideToIndex(index, callback, is_immediately) : callback(true);
}

void ActivitySidebarController::slideToTopIcon(const Keys& keys, const Once<>& callback,
                                               bool is_immediately) const
{
    std::vector<int> slots;
    for (const std::string& key : keys)
        if (BaseTipItem* icon = getSideBarItemNode(key)) slots.push_back(icon->getSidebarIndex());
    // There is no check of sidebarNode here because slots can only be filled through it:
    // getSideBarItemNode() finds no icon without a view.
    if (!slots.empty()) sidebarNode->column().slideToTopIcon(slots, callback, is_immediately);
}

// Needs a sidebar, which both callers check. A null target stands for the origin of
// fly_target_node, so in the sidebar's own space the answer is then (0, 0).
std::optional<Vec2> ActivitySidebarController::placeOf(const Node* target, bool isInWorld) const
{
    const Node& space = sidebarNode->fly_target_node();
    Vec2 world = target ? NodeTools::getWorldPos(*target) : space.toWorld({});
    return isInWorld ? world : space.fromWorld(world);
}

std::optional<Vec2> ActivitySidebarController::getFlyPos(int index, bool is_need_world_pos) const
{
    return sidebarNode ? placeOf(sidebarNode->column().getFlyTarget(index), is_need_world_pos) : std::nullopt;
}

std::optional<Vec2> ActivitySidebarController::getFlyPos2(int index, bool is_need_world_pos) const
{
    return sidebarNode ? placeOf(sidebarNode->column().getFlyTarget2(index), is_need_world_pos)
                       : std::nullopt;
}

float ActivitySidebarController::getTopY()
{
    // Leaves the same margin as getBottomY(): on a screen 720 high the range runs from 80 to 640.
    return Screen::height() - 80;
}

void ActivitySidebarController::setHighLight(Node& new_parent, const Keys& keys, int zorder,
                                             bool show_all_icon) const
{
    if (!sidebarNode) return;
    sidebarNode->setHighLight(new_parent, zorder, show_all_icon);
    // Scrolls after the move, once the column stands in its new parent. Empty keys leave the
    // scroll position alone.
    slideToTopIcon(keys, {}, true);
}

void ActivitySidebarController::resetHighLight() const
{
    if (sidebarNode) sidebarNode->resetHighLight();
}

void ActivitySidebarController::addBubbleTip(Node& bubble) const
{
    if (sidebarNode) sidebarNode->addBubbleTip(bubble);
}

void ActivitySidebarController::clearBubbleTip() const
{
    if (sidebarNode) sidebarNode->clearBubbleTip();
}

// --- NEW marks ---

bool ActivitySidebarController::isShowNewlyOpened(const std::string& keyFlag, const std::string& clearType)
{
    // Only a recorded 1 ends the mark, so a flag without any record still counts as new.
    return DataCenter::get("user.pop_up_new")[keyFlag][clearType] != 1;
}

void ActivitySidebarController::sendSidebarPopUpInfo(const std::string& sidebarKey, std::string keyFlag,
                                                     std::string clearType)
{
    // The entry fills in only what the caller left empty. With a flag given and no type, the flag
    // stays and just the type is taken from the entry.
    for (const SidebarEntry& entry : getActivityIconList()) {
        if (entry.key != sidebarKey || !entry.newly_opened) continue;
        if (keyFlag.empty()) keyFlag = entry.newly_opened->keyFlag;
        if (clearType.empty()) clearType = entry.newly_opened->clearType;
    }
    // Stops for a key without such an entry when the arguments are missing too, and for a mark
    // already cleared, so that it is not reported again.
    if (keyFlag.empty() || clearType.empty() || !isShowNewlyOpened(keyFlag, clearType)) return;
    Reports::getInstance().send("set_pop_up_new_info", {{"name", keyFlag}, {"type", clearType}, {"num", 1}});
    if (BaseTipItem* icon = getSideBarItemNode(sidebarKey)) icon->hideNewlyOpened();
}

// --- Other questions ---

bool ActivitySidebarController::isCActivityAvailable(int act_id, bool check_tid)
{
    // With check_tid the activity's data must hold a "tid"; otherwise it is enough that there is
    // any data.
    return ActivityQueries::isActivityUnlocked(act_id) &&
           (check_tid ? activity(act_id).has("tid") : !activity(act_id).empty());
}

// Takes the first icon in slot order that can collect and has an inbox picture. One that can
// collect but has no picture is passed over, and the search goes on.
Value ActivitySidebarController::getPathOfActivityWhichCanCollect() const
{
    if (!sidebarNode) return {};
    for (const auto& icon : sidebarNode->slots().icons()) {
        const SidebarEntry& entry = *icon->origin_config();
        if (!entry.can_collect || !entry.can_collect(entry)) continue;
        std::string path = Ports::Inbox::getActivityInboxIcon(icon->activity_id(), entry.tid);
        if (!path.empty()) return {{"path", path}, {"key", entry.key}};
    }
    return {};
}
