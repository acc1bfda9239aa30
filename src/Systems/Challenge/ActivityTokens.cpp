#include "src/Systems/Challenge/ActivityTokens.h"

#include "src/Systems/Activity/ActivityCenterControl.h"

#include <algorithm>

namespace {

constexpr const char* kReturningPlayers = "user_back_4";

std::vector<ActivityTokens::Tokens> activityTokensIn(const Value& prize)
{
    std::vector<ActivityTokens::Tokens> found;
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

} // namespace

std::optional<ActivityTokens::Tokens> ActivityTokens::getBTokenInfo(const Value& prize)
{
    auto found = activityTokensIn(prize);
    return found.empty() ? std::nullopt : std::optional(found.front());
}

std::vector<ActivityTokens::Tokens> ActivityTokens::getBTokenInfoList(const Value& prize)
{
    auto found = activityTokensIn(prize);
    std::erase_if(found, [](const Tokens& tokens) {
        return tokens.act_id.isNumber() &&
               !ActivityCenterControl::getInstance().canPlay(static_cast<int>(tokens.act_id.integer()));
    });
    std::ranges::sort(found, {}, [](const Tokens& tokens) {
        return std::pair(tokens.act_id.isText(), tokens.act_id.number());
    });
    return found;
}
