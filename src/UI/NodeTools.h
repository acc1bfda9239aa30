#pragma once

#include "engine/draw/Shape.h"

#include <optional>

class ProgressBar;

/// Operations on nodes and whole trees of them, and a few ready-made nodes.
namespace NodeTools {

// --- Trees ---

/// Sets the colour of the node and of every node in it.
void tintNode(Node& node, Color color);
/// Sets the node's colour to grey, or back to white.
void dimNode(Node& node, bool dim);
/// Sets whether colour and opacity pass from parent to child throughout the tree. A node with the mark
/// `unchanged` is skipped with its subtree, and its children keep their own colours.
void setEnableRecursiveCascading(Node& node, bool enable);
/// Stops the actions of the node and of every node in it. A child whose mark `stopTag` is "ignore" is skipped
/// with its subtree.
void stopAllActions(Node& node);

// --- Positions ---

/// Changes the anchor and moves the node so that, unscaled and unrotated, it stays where it was drawn.
void changeAnchor(Node& node, std::optional<float> anchorX, std::optional<float> anchorY = {});
/// The node's position in the world; (0, 0) without a parent.
Vec2 getWorldPos(const Node& node);
/// The position of `reference` in the space of `node`, plus `offset`; (0, 0) when `reference` has no parent.
Vec2 toNodePos(const Node& node, const Node& reference, Vec2 offset = {});
/// The world position of the point (`anchor` minus the node's anchor) times its size, in the node's space.
Vec2 getGlobalPosWithPoint(const Node& node, Vec2 anchor);

// --- Ready-made nodes ---

/// A rounded rectangle with a border. Width and height may be negative.
std::shared_ptr<Shape> drawNodeRoundRect(Rect rect, float borderWidth, float radius, Shape::Ink border,
                                         Shape::Ink fill = {{}, 0});
/// Adds an empty progress ring of the picture `loading` at z 2, between the optional pictures `background`
/// (z 1) and `foreground` (z 3).
ProgressBar& createCircleLoadingBar(std::string_view background, std::string_view loading,
                                    std::string_view foreground, Node& parent, Vec2 position);
/// For debugging: a large green text that rises over the running scene and stays for five seconds.
void addTips(std::string_view text);

} // namespace NodeTools
