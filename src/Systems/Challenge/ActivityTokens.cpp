/*
 * Finds event tokens in a prize by their field names and flies them to the event's icon. Both
 * lookups read the same scan of the prize, and the ids they give lead through getBActInfo() to a
 * name and a picture. flyToken() joins these with the icon from getSidebarNode(), and sees to the
 * callback itself when no flight comes about.
 */
#include "src/Systems/Challenge/ActivityTokens.h"

#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"

#include <algorithm>

namespace {

constexpr const char* kReturningPlayers = "user_back_4";

std::vector<ActivityTokens::Tokens> activityTokensIn(const Value& prize)
{
    std::vector<ActivityTokens::Tokens> found;
    for (const auto& [field, count] : prize.fields()) {
        std::string key = field.text();
        // A field such as "12_token" gives the id 12. Without the suffix, substr() takes the whole
        // key, so the check against npos below has to turn down a key that is a bare number.
        size_t suffix = key.find("_token");
        if (key == "welcome_back_new_token")
            found.push_back({kReturningPlayers, count.number()});
        else if (double id = Value(key.substr(0, suffix)).toNumber(-1); suffix != key.npos && id >= 0)
            found.push_back({id, count.number()});
    }
    return found;
}

} // namespace

std::optional<ActivityTokens::Tokens> ActivityTokens::getBTokenInfo(const Value& prize)
{
    auto found = activityTokensIn(prize);
    return found.empty() ? std::nullopt : std::optional(found.front());
}

std::vector<ActivityTokens::Tokens> ActivityTokens::getBTokenInfoList(const Value& prize)
{
    auto found = activityTokensIn(prize);
    // Texts stay in the list unchecked, since canPlay() is asked by number.
    std::erase_if(found, [](const Tokens& tokens) {
        return tokens.act_id.isNumber() &&
               !ActivityCenterControl::getInstance().canPlay(ActivityQueries::idOf(tokens.act_id));
    });
    // False sorts before true, so 7 and 12 come before "user_back_4".
    std::ranges::sort(found, {}, [](const Tokens& tokens) {
        return std::pair(tokens.act_id.isText(), tokens.act_id.number());
    });
    return found;
}

ActivityTokens::Info ActivityTokens::getBActInfo(const Value& act_id)
{
    if (act_id == kReturningPlayers)
        return {kReturningPlayers, "user_back/user_back_4/nopack/sign_reward_2.png"};
    std::string name = ActivityQueries::getActivityName(ActivityQueries::idOf(act_id));
    return name.empty() ? Info() : Info{name, IconFlights::tokenPictureOf(name)};
}

BaseTipItem* ActivityTokens::getSidebarNode(const Value& act_id) const
{
    auto given = sidebarNode.find(act_id.toText());
    // The handle of a destroyed icon is empty, and the sidebar's own icon is then used again.
    if (given != sidebarNode.end() && given->second) return static_cast<BaseTipItem*>(given->second.get());
    return ActivitySidebarController::getInstance().getSideBarItemNode(getBActInfo(act_id).down_key);
}

void ActivityTokens::setSidebarNode(BaseTipItem& node, const Value& act_id)
{
    if (act_id.exists()) sidebarNode[act_id.toText()] = Handle<Node>(node);
}

double ActivityTokens::flyToken(ChallengeFlight tokens, const Once<>& callback) const
{
    Info info = getBActInfo(tokens.act_id);
    BaseTipItem* icon = getSidebarNode(tokens.act_id);
    if (tokens.picture.empty()) tokens.picture = info.token_path;
    double seconds = 0;
    // The returning players' tokens fly without a check for a downloaded package.
    if (icon && (tokens.act_id == kReturningPlayers || ActivityPackages::isActivityDownloaded(info.down_key)))
        seconds = ActivitySidebarController::getInstance().fly(*icon, tokens, callback);
    if (seconds > 0) return seconds;
    // Zero seconds mean that no flight began, so whoever waits for the callback is released here.
    callback();
    if (tokens.delta_count > 0) EventCenter::pushEvent(EVENTNAMES::ACTIVITY_B::FLY_TOKEN_ERROR);
    return 0;
}
