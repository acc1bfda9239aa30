#pragma once

#include "engine/scene/Node.h"
#include "src/Systems/CommonRewards/RewardCell.h"

#include <array>
#include <string>
#include <vector>

class Skeleton;

/// What the badge screens share.
namespace BadgeArt {

/// Shows the ground and the frame of a tier, and hides those of the others.
void showTier(Node& badge, int tier);
/// Puts the task's picture onto its badge; without one, the layout's stays.
void showTaskIcon(Node& icon, int theme, int task, bool isInList);
Skeleton* playSpine(Node& holder, const std::string& name, const std::string& animation = "animation",
                    bool loops = true);
void playSound(std::string_view name, bool loops = false);
/// A light flies in a curve, and goes out where it arrives. Places are those of the parent.
void flyLight(Node& parent, Vec2 from, Vec2 to, std::function<void()> arrived);

/// How up to 15 cells are divided into rows: for each number of cells, the lengths of the rows from the top.
using Rows = std::array<std::string_view, 15>;
/// The places of so many cells around the origin.
std::vector<Vec2> places(size_t count, const Rows& rows, Vec2 pitch);
/// Shows what a descriptor promises, in place of what the holder had.
std::vector<RewardCell*> fillCells(Node& holder, const Value& prize, const RewardCell::Style& style);

} // namespace BadgeArt
