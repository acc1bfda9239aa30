#pragma once

#include "engine/core/Singles.h"
#include "src/Controllers/Download/DownloadResource.h"
#include "src/Network/Controller.h"
#include "src/Network/Pending.h"
#include "src/UI/Popup/PopupController.h"

class Node;

namespace EVENTNAMES::CHARGE_BONUS {
/// The boosters have started.
inline constexpr const char* ON_ALL_SLOTS_UNLOCK = "CHARGE_BONUS.ON_ALL_SLOTS_UNLOCK";
/// Double experience has ended.
inline constexpr const char* REMOVE_EXP_DOUBLE_TAG = "CHARGE_BONUS.REMOVE_EXP_DOUBLE_TAG";
} // namespace EVENTNAMES::CHARGE_BONUS

/// The two boosters of a player's first purchase: all slot themes unlocked, and double experience. The first
/// is neither promised nor shown while the player's level opens all themes anyway.
///
/// The purchase leaves a mark in `user.booster_info`. The dialog that the mark makes due starts the boosters,
/// so none of their time passes before the player has seen them. The server does the doubling.
class ChargeBonusController : public Controller, public Single<ChargeBonusController> {
public:
    ChargeBonusController();

    /// Whether the player's level is too low for one of the lobby's themes.
    static bool hasLockedThemes();
    bool canPlayAllUnLock();
    bool canPlayExpDouble();
    /// In seconds of the new server clock; 0 for a booster that was never started.
    double getAllThemeUnlockEndTs();
    double getDoubleExpEndTs();
    /// A copy of the booster block; null when there is none.
    Value getChargeBonusData();
    /// True while the first-purchase dialog is due.
    bool checkChargeBonusCollected();

    /// Opens the first-purchase dialog. When it is not due, returns false and does not call back.
    bool createChargeBonusDialog(const Once<Value>& callback = {}, OpenStyle style = OpenStyle::Tail);
    /// Queues the popup of the all-themes booster. When that does not run, calls back and returns false.
    bool createAllThemeUnlockDialog(const Once<Value>& callback = {});
    /// The tag for the level bar. Its owner removes it on REMOVE_EXP_DOUBLE_TAG.
    std::shared_ptr<Node> createExpDoubleTag();

    void startBoosters();
    /// Shows a booster that a prize has started or made longer.
    void announceStart();

private:
    /// When the boosters end; 0 for one that does not run.
    struct Running {
        double allThemes = 0, doubleExp = 0;
        bool any() const { return allThemes > 0 || doubleExp > 0; }
    };

    void offerAfterPurchase(const Once<>& next);
    void onFirstBuy(const Value& reply);
    void catchUp();

    Running running();
    void activeTimeCountDown();
    void runTimeCountDown();
    void checkForEnds();

    bool wasWatchStarted_ = false;
    Running lastSeen_; // the watch ticks while one of them runs
    Pending<> start_;
    DownloadResource package_{{.getResource = [] {
        return DownloadResource::List{{DOWNLOAD_TYPE::SYSTEM, "charge_bonus"}};
    }}};
};
