#pragma once

#include "engine/scene/Node.h"

/// The heads of a room's players on the cake. Its origin is the middle of the cake's picture.
class CakeHeads : public Node {
public:
    /// `focus` is the player's own {stage, placing, total_token1}, which may be an earlier one.
    void showRoom(const Value& leaderBoard, const Value& focus);
    /// The player's head jumps up, floor by floor. `landed` is called on each of them.
    void climb(const Value& from, const Value& to,
               const std::function<void(Vec2 place, bool isPodium)>& landed);

private:
    struct Stand {
        Vec2 place;
        float size;
    };
    /// `number` of `count` heads that stand on the stage.
    static Stand onStage(int stage, int number, int count);
    static Stand onPodium(int64_t placing);
    Stand ownStand(const Value& focus) const;
    Node& addHead(const Value& entry, const Stand& stand);
    void addHiddenCount(size_t hidden, const Stand& last);
    void addOwnHead(const Value& focus);

    Handle<Node> own_;
    std::vector<int> crowd_; // heads on each stage, the player's own included
};
