#pragma once

#include "engine/core/Singles.h"
#include "src/Controllers/Download/DownloadResource.h"
#include "src/Systems/CommonRewards/Claim.h"

class ChestIndicator;

namespace EVENTNAMES::FORTUNE_CHEST {
/// A chest waits now, or none does any more.
inline constexpr const char* ON_WAITING = "FORTUNE_CHEST.ON_WAITING";
} // namespace EVENTNAMES::FORTUNE_CHEST

/// The chest that a huge win brings. It waits on the server until it is opened. It is offered after the spin
/// that won it and after the first spin of a later login; one that the player keeps opens from the indicator.
class FortuneChestController : public Controller, public Single<FortuneChestController> {
public:
    FortuneChestController();
    void reset() override;

    /// The chest that the player has not been offered yet: {quality, coins, chips}; empty when there is none.
    Value checkDisConnectionData() const;
    static bool hasChest();
    /// For a tap: opens the chest that waits, after the spin that is under way. Without one it tells how it
    /// is won.
    void openChest();
    /// Opens the chest. The prize is empty when the server had paid it already.
    void collect(Once<Prize> opened)
    {
        collect_.send({}, std::move(opened), [this] { clearChestPrize(); });
    }

    /// The picture of the chest of a quality from 1 to ChestRules::kBestQuality.
    static std::string picture(int64_t quality);

private:
    void onSpin(const Value& result);
    bool showWaitingChest(const Once<>& next);
    void offer(const Once<>& closed);
    void clearChestPrize();

    void addIndicator();
    void refreshIndicator();

    bool isOffered_ = false;
    bool isAskedFor_ = false; // by a tap while the reels spin
    double progress_ = 0;     // the latest spin's win, in percent of the win that brings a chest
    Handle<ChestIndicator> indicator_;
    DownloadResource package_{
        {.getResource =
             [] {
                 return DownloadResource::List{{DOWNLOAD_TYPE::SYSTEM, "fortune_chest"}};
             },
         .listen_level = false}};
    Claim collect_{*this, "collect_fortune_chest"};
};
