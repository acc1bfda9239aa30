/*
 * Remembers the latest step sent for each guide until the server echoes it, and sends the rest
 * again on "reconnect".
 */
#include "src/Network/GuideReports.h"

#include "src/Common/Feature.h"
#include "src/Network/Socket.h"

const Feature<GuideReports> guideReportsFeature;

GuideReports::GuideReports()
{
    on("get_guide_info", [this](const Value& reply) {
        auto report = unconfirmed_.find(std::string(reply["gtype"].text()));
        // With step 3 waiting, a late echo of step 2 does not clear it.
        if (report != unconfirmed_.end() && reply["step"] == report->second) unconfirmed_.erase(report);
    });
    on("reconnect", [this](const Value&) {
        // Loops over a copy, since send() writes to the same map.
        for (const auto& [gtype, step] : std::map(unconfirmed_)) send(gtype, step);
    });
}

void GuideReports::send(const std::string& gtype, int step)
{
    unconfirmed_[gtype] = step;
    Socket::getInstance().send("get_guide_info", {{"gtype", gtype}, {"step", step}});
}
