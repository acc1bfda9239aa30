#pragma once

#include "engine/core/Singles.h"
#include "src/Controllers/Download/DownloadResource.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BasePassControl.h"
#include "src/Systems/CommonRewards/Claim.h"

/// Owns the controllers of all holiday passes, and what they share: the package, and the replies of their
/// commands. It also takes in the leaderboards of the long passes.
class HolidayPasses : public Controller, public Single<HolidayPasses> {
public:
    static constexpr const char* kPackage = "holiday_pass";

    HolidayPasses();

    /// Null for an activity that is no holiday pass.
    BasePassControl* find(std::string_view activityName) const;
    bool hasPackage() const { return package_.hasDownloadEnd(); }

    /// For BasePassControl. Of all passes, one collects at a time.
    void collect(const Value& request, Once<Prize> answered, std::function<void()> granted);
    bool isCollecting() const { return collect_.waiting(); }

private:
    void checkMarks(const Value& reply) const;
    static void tellRanking(const Value& reply);
    void fetchPackage();

    std::vector<std::shared_ptr<BasePassControl>> passes_;
    Claim collect_{*this, "collect_holiday_pass", [this](const Value& reply) { checkMarks(reply); }};
    DownloadResource package_{{.getResource =
                                   [] {
                                       return DownloadResource::List{{DOWNLOAD_TYPE::SYSTEM, kPackage}};
                                   },
                               .listen_level = false}};
};
