#pragma once

#include "src/SlotGameTheme/Managers/SlotBaseBoardManager.h"

class ThemeBaseViewControl;

/// The one board of a theme on the older base, in paid spins and free games alike. Tells the theme's control
/// of all that its reels do.
class ThemeBaseBoard : public SlotBaseBoardManager {
public:
    using SlotBaseBoardManager::SlotBaseBoardManager;

    bool hasReelAnticipation(int col) override;
    std::vector<BaseSlotSymbol*> getAnticipationSymbols(int col) override;
    void createReelAnticipationEffect(int col) override;
    void removeReelAnticipationEffect(int col) override;

protected:
    EventMap getExtraEventMap() override;
    EventMap getExtraActiveEventMap() override { return {}; }
    std::string getSpinBackgroundMusic() override;
    void onSpinStartHandler() override;
    void handleSpinResult(const Value& reply) override;
    void onStopBoard() override;
    bool isSpecialSpin() const override;
    Value getSpecialTypeData() override;
    ColumnStopConfig getSpinColStopAction(const ColumnStopConfig& usual, const Value& theme_info,
                                          int col) override;
    void onReelFallBottomHandler(int col, bool is_fast) override;
    std::string getReelStopAudioName() override;
    void onAllReelStopHandler() override;
    void finshSpin() override;

private:
    ThemeBaseViewControl& theme() const;
    double specialSpinTime() const;
    void onBetChange(const Value& data);
    void onOutOfCoins();
    void onSymbolRolled(const Value& data);
    void onSpinButton();

    bool isStopHeard_ = false; // the column that lands has a sound of its own
};
