#pragma once

#include <optional>
#include <string>
#include <vector>

/// The devices on which adverts are known to fail.
struct ADSConfig {
    std::vector<std::string> unsupportedDevicesList = {};
    std::optional<double> supportedMemory = {}; // the least total memory, in megabytes
    std::vector<std::string> unsupportedWebviewVersionList = {};

    /// From `adverts.json` on Google Play and Aptoide builds; empty on others.
    static ADSConfig ofThisBuild();
    bool allowsThisDevice() const;
};
