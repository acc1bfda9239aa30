#pragma once

#include <functional>
#include <string>
#include <vector>

/// An event that takes points or tokens from spins. A line beside its controller enters it in the table that
/// is walked before each paid spin's win is shown:
///
///     const SpinActivity raffleSpins("raffle", [] { RaffleControl::getInstance().onCheckSpin(); });
class SpinActivity {
public:
    /// `key` names both the event and its package.
    SpinActivity(std::string key, std::function<void()> onCheckSpin, int rank = 0);
    ~SpinActivity();
    SpinActivity(const SpinActivity&) = delete;
    SpinActivity& operator=(const SpinActivity&) = delete;

    /// All rows by rank, the lowest first, and within a rank by key.
    static std::vector<const SpinActivity*> activityConfigs() { return table(); }
    /// Whether the event may show in the theme, and its package is on the device.
    static bool takesPart(const std::string& key);

    const std::string key;
    const std::function<void()> onCheckSpin;
    const int rank;

private:
    static std::vector<const SpinActivity*>& table();
};
