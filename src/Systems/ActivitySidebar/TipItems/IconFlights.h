#pragma once

#include "src/Systems/ActivitySidebar/TipItems/FlyingNode.h"

#include <optional>

class BaseTipItem;

/// A token that a spin has produced.
struct ReelToken {
    std::string token_path;
    Once<> callback = {}; // only when it was seen to arrive, before the flight's own callback
};

/// Tokens that the challenge ladder has paid.
struct ChallengeFlight {
    Handle<Node> start_node;
    double delta_count = 0;
    int act_id = 0;
    Handle<Node> fly_node = {}; // in which it is drawn; else the sidebar's
};

/// The fly-ins of one icon; BaseTipItem describes them. They end when the icon leaves the screen.
class IconFlights : public Component {
public:
    /// The picture in the activity's package, or else its motif.
    static std::string tokenPictureOf(const std::string& activityName);
    /// Puts the picture into `flight`, and that onto `start`. Returns its way to a place in the world, on
    /// which the picture swells and vanishes.
    static Action carryToken(Node& flight, const std::string& picture, const Node& start, Vec2 target,
                             float scale = 1);
    /// How an icon answers such a token.
    static Action pulse();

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
    void bounce(const ChallengeFlight& landed);
    void endChallenge() { _is_flying_from_challenge = static_cast<bool>(prepared.start_node); }

    std::vector<Handle<FlyingNode>> flights_;
};
