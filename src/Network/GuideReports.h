#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"

#include <map>
#include <string>

/// Tells the server how far the player has come in a feature's guide. What it has not confirmed goes out
/// again over the next connection, or the guide would begin anew after the next start.
class GuideReports : public Controller, public Single<GuideReports> {
public:
    GuideReports();

    /// `gtype` is the guide's name on the server.
    void send(const std::string& gtype, int step);
    void reset() override { unconfirmed_.clear(); }

private:
    std::map<std::string, int> unconfirmed_; // the latest step of each guide
};
