#pragma once

#include "engine/scene/Node.h"
#include "src/Common/Once.h"

/// Carries something into a sidebar icon, and answers for the flight's callback: when the node is taken off
/// the screen before its end, the callback runs in the next frame, and the icon lives until then.
///
/// A paused theme does not hold it up.
class FlyingNode : public Node {
public:
    enum class Kind { ReelToken, JumpIn, ChallengeToken };

    FlyingNode(Kind kind, Node& icon, Once<> callback);

    /// The flights of all icons in this layer that have not set off yet, oldest first.
    static std::vector<FlyingNode*> waitingIn(const Node& layer, Kind kind);

    Kind kind() const { return kind_; }
    bool isWaiting() const { return isWaiting_; }
    void setOff();
    /// Removes the node and calls back.
    void finish();
    /// Removes the node and drops the callback.
    void abandon();

    /// Runs once, when it sets off or is removed before that.
    Once<> waited;

private:
    void onExit() override;

    Kind kind_;
    Handle<Node> icon_;
    Once<> callback_;
    bool isWaiting_ = true;
};
