#pragma once

#include "src/Systems/ActivitySidebar/TipItems/FlyingNode.h"

#include <optional>

class BaseTipItem;

/// Around each flight of tokens from the node that shows them to an icon.
namespace EVENTNAMES::ACTIVITY_B {
/// {act_id, delta_count}
inline constexpr const char* FLY_TOKEN_START = "ACTIVITY_B.FLY_TOKEN_START";
/// {act_id, delta_count, from}: they have reached the icon.
inline constexpr const char* FLY_TOKEN_END = "ACTIVITY_B.FLY_TOKEN_END";
/// ChallengeControl::flyToken cannot show the tokens.
inline constexpr const char* FLY_TOKEN_ERROR = "ACTIVITY_B.FLY_TOKEN_ERROR";
} // namespace EVENTNAMES::ACTIVITY_B

/// Where tokens come from. Side icons show no bubble for tokens from a chest.
enum class CHALLENGE_FLY_TOKEN_FROM { NONE, CHEST, DM };

/// A token that a spin has produced.
struct ReelToken {
    std::string token_path;
    Once<> callback = {}; // only when it was seen to arrive, before the flight's own callback
};

/// Tokens that the challenge ladder or a dialog has paid.
struct ChallengeFlight {
    Handle<Node> start_node;
    double delta_count = 0;
    Value act_id = {}; // an activity's number, or "user_back_4"
    std::string picture = {};
    CHALLENGE_FLY_TOKEN_FROM from = {};
};

/// The fly-ins of one icon; BaseTipItem describes them. They end when the icon leaves the screen.
class IconFlights : public Component {
public:
    /// The event's tokens: all holiday shops share one picture, and other events without one use their motif.
    static std::string tokenPictureOf(const std::string& activityName);

    void flyReelToken(const ReelToken& token, const Once<>& callback);
    void jump(double wait, std::shared_ptr<Node> item, const Once<>& callback);
    /// Removes the flights of this kind that have not set off.
    void stopWaiting(FlyingNode::Kind kind);

    void prepareChallenge(const ChallengeFlight& flight);
    void flyChallenge(const Once<>& callback);
    void stopChallenge();

    ChallengeFlight prepared;
    bool _is_flying_from_challenge = false;

private:
    void onExit() override;
    BaseTipItem& icon() const;
    FlyingNode& launch(FlyingNode::Kind kind, Node& layer, int z, Once<> callback);
    const Node& landingPlace() const;
    Vec2 openTarget() const;
    Action carry(Node& flight, const ChallengeFlight& tokens) const;
    void land(const ChallengeFlight& landed);
    void endChallenge() { _is_flying_from_challenge = static_cast<bool>(prepared.start_node); }

    std::vector<Handle<FlyingNode>> flights_;
};
