#pragma once

#include "src/Systems/Activity/Boards/GameBoard.h"

class EggsPickGameController;

/// The egg hunt's board: 25 nests, the chicks that are found, the slingshot and the wheel.
class EggsPickMainDialog : public GameBoard {
public:
    EggsPickMainDialog(EggsPickGameController& game, const Value& data);

private:
    void onScreenResize() override;
    void showState() override;
    void onIdle() override;
    bool showGuide();
    int shellsOf(int egg) const;
    void showEgg(int egg, int64_t level, int64_t hint, bool hasChick) const;
    void showChicks() const;
    /// With the uses that its tokens pay for. The server does not know yet of those that are `spent`.
    void showTool(Node& tool, const char* tokens, int spent = 0) const;
    Node& addPicture(Node& parent, const std::string& name) const;
    Node& nest(int egg) const;
    /// The node's origin on the stage.
    Vec2 placeOf(const Node& node) const { return stage().fromWorld(node.toWorld({})); }

    void knock(int egg);
    void shoot();
    void openWheel();
    /// The first hit lands after `wait` seconds.
    void playHits(const Prize& prize, double wait);
    void playHit(int egg, const Value& hit);
    void scatterShell(int egg, int pieces);
    void fly(const char* picture, Node& from, Node& to);

    EggsPickGameController& game_;
    Node &slingshot_, &chicks_, &wheel_; // the guide lifts them off the stage
    Value shells_; // of the eggs on screen; the stored state may already have the next level
};
