#pragma once

#include "engine/scene/Node.h"

#include <functional>
#include <optional>
#include <string>

/// Coins and other small things that fly from one place to another. Positions are in the space of `parent`.
/// Each flight returns the seconds until its last piece has arrived.
namespace ANIMATE {

struct Flight {
    int count = 10;
    double duration = 1;                               // flight time of one piece
    std::string textureName = "commonImages/coin.png"; // a picture, or the frames of an animation ("%d")
    float scale = 1;
    std::optional<double> interval;     // from piece to piece; else all start within the duration
    std::optional<Action> customAction; // of each piece, shortly before it arrives
    std::function<void(Node& piece, int index)> addTextureSpine; // decorates a new piece; counted from 1
    Handle<Node> target; // pulses each time a piece arrives; its own scale is 1
};

/// Flies pictures on steep arcs.
double bezier(Node& parent, Vec2 from, Vec2 to, const Flight& flight);
/// Pictures in one high arc.
void bezier_back(Node& parent, Vec2 from, Vec2 to, int count, double duration);
/// Animated pieces on flat arcs.
double bezierForNewCoins(Node& parent, Vec2 from, Vec2 to, const Flight& flight);
/// The usual flight of won coins: a burst at the start that scatters the pieces, then a high arc up to the
/// header, each on a way of its own. Coins turn in the air.
/// `baseSpine` is the burst's skeleton; `flipHorizontal` bows to the other side.
double bezierForNewCoins2(Node& parent, Vec2 from, Vec2 to, const Flight& flight, std::string baseSpine = "",
                          bool flipHorizontal = false);

struct Move {
    double duration = 1, beginInterval = 0;
    std::function<void()> callFunc;   // on arrival
    std::optional<Action> showAction; // as it sets off; else it just appears
    bool initVisible = false;
};
/// Takes one node along a steep arc, or straight. It stays there.
double bezierAction(Node& node, Vec2 from, Vec2 to, const Move& move = {});
double moveAction(Node& node, Vec2 from, Vec2 to, const Move& move = {});

} // namespace ANIMATE
