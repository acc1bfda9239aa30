#pragma once

#include "engine/core/Object.h"
#include "engine/core/Singles.h"
#include "src/SlotGameTheme/Config/SlotCommonConfig.h"
#include "src/SlotGameTheme/core/BonusStorage.h"
#include "src/SlotGameTheme/core/SlotBets.h"
#include "src/SlotGameTheme/core/SlotFeatures.h"
#include "src/SlotGameTheme/core/SlotSpinResult.h"
#include "src/SlotGameTheme/core/SlotThemeTables.h"

/// The data of the running slot theme: its tables, bets, spins, features and wins. Each base class adds one
/// topic.
class SlotDataManager : public Object,
                        public SlotThemeTables,
                        public SlotBets,
                        public SlotFeatures,
                        public SlotSpinResult,
                        public BonusStorage,
                        public Single<SlotDataManager> {
public:
    // --- A visit, as the theme controller leads it ---
    void loadNewTheme(int themeid, bool isQuest, const std::string& folder = "");
    void onEnterTheme(const Value& data);
    /// A copy of the server's reply.
    const Value& getEnterThemeData() const { return enterThemeData_; }
    void setReconnectState();
    void onExit();
    /// The step of the entrance that runs, from 1; 0 before and after.
    int getInEnterThemeProcess() const { return inEnterThemeProcess_; }
    void setInEnterThemeProcess(int step) { inEnterThemeProcess_ = step; }
    /// Whether a theme has been entered in this run, so that replies to theme commands apply.
    bool getRequestStatus() const { return canRequestStatus_; }

    // --- A spin ---
    /// Takes the stake from the player's coins. False, and nothing is taken, when they don't cover it. Free
    /// spins and a granted one cost nothing.
    bool checkCoinsCanSpin(bool is_ooc_spin = false);
    /// Whether the player has too few coins for the current bet, outside free games.
    bool checkOutOfCoins() const;
    void onSpinStart();
    /// The fields of the request to the server. Each call counts as a spin.
    Value packageBatchSpinData();
    /// When the latest spin was requested, in seconds on the clock; 0 before the first.
    double getSpinRequestTime() const { return spinRequestTime_; }
    void onRecvBatchSpinData(const Value& result);
    /// The server refused the spin and took no stake: it is given back, unless the server says how many coins
    /// there are. The reels still have to come to rest.
    void onSpinRefused(const Value& result);
    void onRecvCollectCoinsData(const Value& data);
    void onJackpotBoostCollect(const Value& data) { saveBroadcastJp(data); }
    /// The steps after a spin are done.
    void onMainFinish();
    /// Between free spins: the next may start.
    void enableFreeAutoSpin();

    /// Whether the reels are moving.
    bool isSpinning() const { return spinning_; }
    void setSpinning(bool state) { spinning_ = state; }
    /// A spin has started, and its steps are not done.
    bool isSpinProcessing() const { return spin_processing_; }
    void setSpinProcessing(bool state) { spin_processing_ = state; }
    /// Whether the steps that follow the reels' stop are running.
    bool getIsProcessing() const { return isProcessing_; }
    void setProcessing(bool state) { isProcessing_ = state; }
    /// A spin or a feature is under way. The rest of the game locks its buttons meanwhile.
    bool isSpinOrFeatureState() const { return spinOrFeatureState_; }
    /// Sets the state and announces it, even when it is unchanged.
    void changeSpinOrFeatureState(bool state);
    bool isAutoSpin() const { return autoSpin_; }
    void setAutoSpin(bool enable) { autoSpin_ = enable; }
    /// Whether auto spin was interrupted and will resume.
    bool isAutoRecoverState() const { return recoverAutoSpin_; }
    void setAutoRecoverState(bool state) { recoverAutoSpin_ = state; }
    /// The running spin is a quick one.
    bool getIsTurbo() const { return isTurbo_; }
    /// Whether the player has chosen fast spins, which holds for all themes.
    static bool G_THEME_FAST_TAG();

    /// Asks the live events for their extra coin rate: a factor on the bet that raises a spin's cost and
    /// rewards.
    void broadCastIsAnyExtraCoinRate();
    /// Called by a live event to report its rate.
    void setAnyExtraCoinRate(const Value& rate);
    double getAnyExtraCoinRate() const { return anyExtraCoinRate_; }

    // --- Features ---
    /// Switching off makes the board that triggered the free games the current one again.
    void setFreeGameState(bool state);
    /// Starts a bonus game, by default the current one, and returns what it has kept on the device.
    Value prepareBonusStorage(const Value& bonusData = {});
    /// The booster flag of a feature or, without one, of the whole result. Read from `data`, else the latest
    /// result.
    int getGMFlag(std::string_view feature = "", const Value& data = {}) const;
    /// The symbols of this kind on the board, column by column, as far as the theme calls them features.
    const std::vector<SymbolCell>& getFeatureItemPosList(SYMBOL_TYPE type) const;
    /// The keys of the same symbols, by their place.
    std::map<BoardCell, int> getFeatureItemMap(SYMBOL_TYPE type) const;

    // --- Wins ---
    /// The win of the paid spin, its free games and its bonus.
    double getTotalWin() const { return totalWin_; }
    void setTotalWin(double coins) { totalWin_ = coins; }
    void updateTotalWin(double delta) { totalWin_ += delta; }
    /// The part of the total win that the footer has shown.
    double getCurrentWin() const { return currentWin_; }
    void setCurrentWin(double coins) { currentWin_ = coins; }
    void updateCurrentWin(double delta) { currentWin_ += delta; }

    // --- What the server keeps for each bet ---
    const Value& getAllDiskData() const { return all_disk_data_; }
    Value getCurBetDiskData() const { return all_disk_data_[getCurBetString()]; }
    void setCurBetDiskData(const Value& data);

private:
    void resetVisit();
    static bool canPay(double cost);
    void takeBalance(const Value& data);
    void resumeFeatures(const Value& data);
    void listFeatureItems(const Value& itemList);
    void setProcessed();

    Value enterThemeData_;
    int inEnterThemeProcess_ = 0;
    bool canRequestStatus_ = false;

    int request_id_ = 1;
    double spinRequestTime_ = 0, stake_ = 0, anyExtraCoinRate_ = 1;
    bool spinning_ = false, spin_processing_ = false, isProcessing_ = false, spinOrFeatureState_ = false;
    bool autoSpin_ = false, recoverAutoSpin_ = false, isTurbo_ = false;

    double totalWin_ = 0, currentWin_ = 0;
    Value all_disk_data_ = Value::table();
    std::map<SYMBOL_TYPE, std::vector<SymbolCell>> featureItems_;
};
