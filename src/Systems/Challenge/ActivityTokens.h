#pragma once

#include "src/Systems/ActivitySidebar/TipItems/IconFlights.h"

#include <map>
#include <optional>
#include <vector>

/// Recognises the tokens of any event in a prize, and flies them to the event's icon; a base of
/// ChallengeControl. An `act_id` is an activity's number, or the text "user_back_4".
class ActivityTokens {
public:
    struct Tokens {
        Value act_id;
        double token_num = 0;
    };
    /// The first tokens in a reward descriptor.
    static std::optional<Tokens> getBTokenInfo(const Value& prize);
    /// All whose event can be played now: numbers in rising order, then texts.
    static std::vector<Tokens> getBTokenInfoList(const Value& prize);

    struct Info {
        std::string down_key; // the activity's name
        std::string token_path;
    };
    /// Empty for an unknown id.
    static Info getBActInfo(const Value& act_id);

    /// The sidebar's own icon of the activity, unless another was set that still lives. Null for none.
    BaseTipItem* getSidebarNode(const Value& act_id) const;
    /// For an icon that a feature shows outside the sidebar.
    void setSidebarNode(BaseTipItem& node, const Value& act_id);

    /// ActivitySidebarController::fly() for an `act_id`. It announces tokens that have no icon.
    double flyToken(ChallengeFlight tokens, const Once<>& callback = {}) const;

    void setFlyingFromChallenge(bool value) { flyingFromChallenge = value; }
    bool isFlyingFromChallenge() const { return flyingFromChallenge; }

private:
    std::map<std::string, Handle<Node>> sidebarNode;
    bool flyingFromChallenge = false;
};
