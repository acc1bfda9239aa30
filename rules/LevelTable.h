#pragma once

/// How much experience each level takes.
namespace LevelTable {

/// The experience at which a level is reached. Players of the faster start (`isNewTable`) need less below
/// level 28.
double getDiamondLevel(double level, bool isNewTable);

} // namespace LevelTable
