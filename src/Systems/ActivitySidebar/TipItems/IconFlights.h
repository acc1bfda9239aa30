#pragma once

#include "src/Systems/ActivitySidebar/TipItems/FlyingNode.h"

#include <optional>

class BaseTipItem;

/// A token that a spin has produced.
struct ReelToken {
    std::string token_path;
    Once<> callback = {}; // only when it was seen to arrive, before the flight's own callback
};

/// Tokens that the challenge ladder or a dialog has paid.
struct ChallengeFlight {
    Handle<Node> start_node;
    double delta_count = 0;
    std::string picture;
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
    void bounce(const ChallengeFlight& landed);
    void endChallenge() { _is_flying_from_challenge = static_cast<bool>(prepared.start_node); }

    std::vector<Handle<FlyingNode>> flights_;
};
