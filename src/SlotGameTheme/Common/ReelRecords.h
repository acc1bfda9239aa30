#pragma once

#include <functional>
#include <optional>
#include <vector>

/// The parameters of reel motion. Lengths are design points, times seconds, speeds points a second. Columns
/// and rows count from 1, row 1 on top; symbols are given by their keys.

enum class ReelStatus {
    start = 1,
    running,
    stopping,   // on its way to the result
    downbounce, // past it, and coming back
    stop,
    waiting // rolls on: no stop reaches it
};

/// One part of a reel's motion.
struct ReelAction {
    double endSpeed = 0;
    double totalTime = 0;
    /// The speed is reached in this time, or with this acceleration; with neither, at once.
    std::optional<double> accelerationTime = {}, acceleration = {};
    std::optional<double> beginSpeed = {};
    /// Nothing moves; only the functions are called.
    bool delay = false;
    std::function<void(int col)> beginFun = {}, endFun = {};
};

/// How a column starts. Speeds are negative, whichever way it turns.
struct ColumnSpinConfig {
    double maxSpeed = 0;
    double speedUpTime = 0;
    bool inverse = false; // turns upwards
    bool locked = false;  // stays as it is
};

/// How a column stops.
struct ColumnStopConfig {
    double stopDelay = 0; // from stop() to the landing; the column adds 0.3
    int stopType = 1;     // 5 lands in speedDownTime, any other as fast as the reel rolls
    double downBounce = 0;
    double downBounceTime = 0;
    double speedDownTime = 0;
    double maxSpeed = 0; // that the order was made for; the landing starts from the reel's own speed
    bool turbo = false;  // a shorter way to the result
    /// The delay between columns in a forced stop, and in an early one.
    double quickStopDelay = 0.05, autoStopDelay = 0.05;
    /// The landing time of stopType 5 in an early stop; when unset, a fifth more than usual.
    std::optional<double> autoSpeedDownTime = {};
    /// More motion before the landing; with ClearAction in place of the rolling.
    std::vector<ReelAction> actions = {};
    bool ClearAction = false;
};

/// What a column shows when it has stopped. Missing keys leave the choice to the column.
struct ColumnResult {
    std::vector<int> itemList; // from row 1 down
    std::vector<int> upList;   // one, on the side that the strip comes from
    std::vector<int> downList; // on the other side, nearest first
};
