#pragma once

#include "engine/scene/Node.h"
#include "src/Common/Once.h"
#include "src/Ports/Challenge.h"

#include <map>
#include <optional>

class BaseTipItem;

/// Recognises the tokens of any event in a prize, and flies them to the event's icon in the sidebar; a base
/// of ChallengeControl. An `act_id` is an activity's number, or the text "user_back_4".
class ActivityTokenFlights {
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

    struct Flight {
        Handle<Node> start_node;
        Value act_id;
        double delta_count = 0;
        Handle<Node> parent = {};      // in which the token flies; else `start_node`
        bool withoutHighLight = false; // the caller lifts the sidebar into `parent` himself
        Ports::Challenge::CHALLENGE_FLY_TOKEN_FROM from = {};
        float scale = 1;
        int fly_zorder = -1; // of the lifted sidebar
    };
    /// Flies one token, between the events ACTIVITY_B::FLY_TOKEN_START and FLY_TOKEN_END. Returns the seconds
    /// to allow for it; 0 when it cannot be shown. The callback runs once in any case, also when `parent`
    /// goes.
    double flyToken(const Flight& flight, const Once<>& callback = {}) const;

    void setFlyingFromChallenge(bool value) { flyingFromChallenge = value; }
    bool isFlyingFromChallenge() const { return flyingFromChallenge; }

private:
    std::map<std::string, Handle<Node>> sidebarNode;
    bool flyingFromChallenge = false;
};
