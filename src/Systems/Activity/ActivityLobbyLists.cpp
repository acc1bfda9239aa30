/*
 * Prepares what the lobby shows: adverts, popups, recommendations and icons, and answers a few
 * questions about single events. Server replies and configurations fill the stored lists, and the
 * getters for adverts, slots and popups filter them on each call, so a newly unlocked activity
 * appears without a new reply. The icon list is filtered when initLobbyIconConfig() runs and keeps
 * that result until the next run.
 */
#include "src/Systems/Activity/ActivityLobbyLists.h"

#include "engine/scene/Node.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Ports/MiniGames.h"

#include <climits>

// --- Adverts ---

Value ActivityLobbyLists::getActivityGroup() const
{
    Value groups = Value::table();
    for (const auto& [number, adverts] : activityGroup) {
        Value group = Value::table();
        for (const Value& advert : adverts) {
            int id = idOf(advert["activityType"]);
            if (isActivityUnlocked(id) && !Ports::MiniGames::isGameLeftOut(id)) group.add(advert.deepCopy());
        }
        // Groups left without adverts are dropped, so a position in the result is not the group's
        // number: with groups 1, 2 and 5 and all of 2 locked, group 5 comes second.
        if (!group.empty()) groups.add(group);
    }
    return groups;
}

void ActivityLobbyLists::handleSpecialAdv(const Value& list)
{
    // Counts the adverts already put in front, so that they keep the table's order; inserting each
    // at the first place would reverse them.
    size_t heads = 0;
    for (const auto& advert : ActivityTables::special_adv_config().head)
        if (advert.show_func()) list.insert(++heads, {{"type", advert.type}, {"group", advert.group}});
    for (const auto& advert : ActivityTables::special_adv_config().tail)
        if (advert.show_func()) list.add({{"type", advert.type}, {"group", advert.group}});
    // Numbered only after both ends are in place: two heads, three server adverts and one tail get
    // 1 to 2, 3 to 5 and 6. An entry that is no table uses up no number.
    int order = 0;
    for (const Value& advert : list.list())
        if (advert.isTable()) advert.set("order", ++order);
}

Value ActivityLobbyLists::dealLobbyShowInfo() const
{
    Value slots = Value::table();
    std::map<double, int> sizes; // by group
    // The copy is needed because groups and orders are rewritten below, while `lobbyShowInfo` must
    // keep its own.
    for (const Value& slot : lobbyShowInfo.deepCopy().list()) {
        // The division cuts off the last two digits of the type: 3001601 belongs to activity
        // 30016.
        std::string name = getActivityName(idOf(slot["type"]) / 100);
        // A slot without a type belongs to no activity and always stays.
        if (slot.has("type") && !(getActivityEnableByID(name) && isActivityUnlockedByName(name))) continue;
        slots.add(slot);
        if (!slot.has("group")) continue;
        // Creates the group's entry even for a slot without an order, since the second loop looks
        // up each group here.
        int& size = sizes[slot["group"].number()];
        // Slots are counted as they come in the list: orders 3 and 7 in one group become 1 and 2.
        if (slot.has("order")) slot.set("order", ++size);
    }
    // Needs a loop of its own, because a group's new number is its rank among all groups that are
    // left: 2 and 5 become 1 and 2, but a later slot in group 1 would move both up.
    for (const Value& slot : slots.list())
        if (slot.has("group"))
            slot.set("group", std::distance(sizes.begin(), sizes.find(slot["group"].number())) + 1);
    return slots;
}

void ActivityLobbyLists::setNewThemeIds(const Value& reply)
{
    // A reply without theme information leaves the old list as it is.
    if (!reply["theme_info"].isTable()) return;
    new_theme_id_list.clear();
    for (const auto& [key, theme] : reply["theme_info"].fields())
        if (theme["attribute"] == 1 && new_theme_id_list.size() < 3)
            new_theme_id_list.push_back(idOf(theme["theme_id"]));
}

void ActivityLobbyLists::setComingSoonAdData(const Value& reply)
{
    constexpr size_t kMost = 4; // that a page has room for
    coming_theme_advertise = Value::table();
    // A record without a valid theme id takes none of the four places.
    for (const Value& slot : reply["coming_theme_advertise"].list())
        if (slot["theme_id"].whole(1, INT_MAX) && coming_theme_advertise.length() < kMost)
            coming_theme_advertise.add(slot.deepCopy());
}

Value ActivityLobbyLists::getAdRecommendData()
{
    constexpr int kMissionPass = 30016, kPassRush = 20009;
    // Sorted by number, which gives the result its order.
    std::map<int, Value> blocks;
    for (const auto& [id, state] : states().fields())
        if (state.isTable()) blocks[idOf(id)] = state;
    // Lets the mission pass be recommended even without a state from the server, as long as the
    // other pass has none either; emplace() leaves a state that is already there untouched.
    if (!blocks.contains(kPassRush)) blocks.emplace(kMissionPass, Value::table());

    Value list = Value::table();
    for (const auto& [id, state] : blocks) {
        const ActivityConfigEntry* entry = getActivityByActivityNumberConfig(id);
        if (!entry || !entry->showRecommend) continue;
        double lock = entry->show_recommend_lock ? entry->show_recommend_lock(*entry) : 0;
        // A recommendation level of 0 falls back to the unlock level: with 0 and an unlock level
        // of 20, a player is left out at 19 and included at 20.
        if (User::getInstance().getLevel() < (lock != 0 ? lock : entry->unlockLevel())) continue;
        Value item = state.deepCopy();
        item.set("activityId", id);
        list.add(item);
    }
    DataCenter::set("config.currentAdRecommend", list);
    return list;
}

void ActivityLobbyLists::initLobbyIconConfig()
{
    lobbyThemeIconConfig = Value::table();
    for (const auto& [id, showType] : ActivityTables::lobbyThemeIcon)
        if (getActivityByActivityNumberConfig(id) &&
            User::getInstance().getLevel() > getActivityUnlockLevel(id))
            lobbyThemeIconConfig.add({{"id", std::to_string(id)}, {"showType", showType}});
}

// --- Popups ---

std::vector<std::string> ActivityLobbyLists::managePopopList(bool isLogin)
{
    std::vector<std::string> names;
    // Names with the same order are all kept, in the sequence in which they were added.
    for (const auto& [order, name] : getPopupList(isLogin))
        if (isActivityUnlockedByName(name) && checkActivityAndRelativeResourceDownloadEnd(name))
            names.push_back(name);
    return names;
}

std::vector<std::string> ActivityLobbyLists::getActivityHotPop(std::vector<std::string> names) const
{
    Value login = User::getInstance().loginValue("daily_login_count").number();
    std::erase_if(names, [&](const std::string& name) {
        // A flag of 2 keeps the name only while the day's login count is 2.
        return activityData[getActivityID(name)]["pop_flag_by_login"] != login;
    });
    return names;
}

int ActivityLobbyLists::getComebackUserType()
{
    return std::max(0, idOf(User::getInstance().loginValue("login_load_type")));
}

// --- Questions of single events ---

std::optional<int> ActivityLobbyLists::isMagicDealDisconnet()
{
    // When both deals are unfinished, the first id is the answer.
    for (int id : {40025, 40038})
        if (isDealUnfinished(id)) return id;
    return {};
}

// One of three signs is enough: a lost purchase recorded for this deal, all three parts bought
// with the chest still in the state, or a chest among the inbox's expired prizes.
bool ActivityLobbyLists::isDealUnfinished(int id)
{
    Value purchase = DataCenter::get("user.disconnections.store");
    if (purchase["type"] == "magic_deal" && purchase["activity_data"] && purchase["act_id"] == id)
        return true;
    Value state = states()[std::to_string(id)], bought = state["purchase_flag"];
    if (bought[1] == 1 && bought[2] == 1 && bought[3] == 1 && !state["chest"].empty()) return true;
    return DataCenter::get("user.inbox_expired_prize." + std::to_string(id) + ".chest").exists();
}

std::shared_ptr<Node> ActivityLobbyLists::createPropItem(const Value& params) const
{
    constexpr Name kHunt = "romantic_treasure";
    constexpr int kHiddenToday = 2;
    if (!canPlayAndDownloaded(kHunt)) return nullptr;
    Value state = getActivityConfig(kHunt)->state(), day = state["day"].number(-1);
    auto parent = params["parent"].object<Node>();
    if (params["index"] != day || state["reward_status"][day] != kHiddenToday) return nullptr;
    if (!parent || parent->marks()["hide_item"].object<Node>()) return nullptr;
    auto item = createObject<Node>(kHunt, "HideItem", params);
    // The mark on the parent is what makes the next call for the same parent return null.
    if (item) parent->mark("hide_item", std::static_pointer_cast<Object>(item));
    return item;
}

const ActivityTables::OnePlusOne* ActivityLobbyLists::checkOnePlusOneFreeActivity()
{
    // When several offers have a reward, the table's order decides.
    for (const auto& offer : ActivityTables::onePlusOne_Free)
        if (offer.checkActHasValidCollectData()) return &offer;
    return nullptr;
}

void ActivityLobbyLists::showOnePlusOneFreeActivity(int type, Once<Value> callback)
{
    for (const auto& offer : ActivityTables::onePlusOne_Free)
        if (offer.ActivityType == type) return offer.showActPopup(std::move(callback));
}
