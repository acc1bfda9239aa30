#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"
#include "src/SlotGameTheme/core/ThemeFooter.h"

/// The player's bet, chosen from the theme's list, which depends on level and room. A feature can fix a bet
/// of its own, the point bet, which holds until the steps after a paid spin remove it.
class SlotBetManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

    /// The point bet, else the chosen one; the theme's first where there is no list to choose from.
    double getCurBet() const { return pointBet_.value_or(curBet_.value_or(slotDataManager.getDefaultBet())); }
    void setCurBet(double bet, bool isUp = false);
    /// After the largest bet comes the smallest, and the other way round.
    void changeToUpBet();
    void changeToDownBet();
    void setMaxBet();
    void setMinBet();
    /// Counts from 1. An index outside the list changes nothing.
    void setCurBetToIndex(size_t index);

    void setPointBet(std::optional<double> bet);
    /// Removes the point bet and continues with the neighbouring bet of the list.
    void removePointBet();

protected:
    EventMap getBaseEventMap() override;

private:
    void onSetFooter(const Value& data);
    void onSetCurBet(const Value& data) { setCurBet(data["bet"].toNumber()); }
    void onSetPointBet(const Value& data);
    void onInitReconnectView(const Value& data);
    void onRefreshBetList(const Value& data) { refreshBetList(data["silent"].boolean()); }
    void onRefreshDay() { announce(true); }
    void onAdjustThemeBet() { announce(); }

    void refreshBetList(bool silent = false);
    bool isUsual() const;
    void tellRaise() const;
    void onLargerBets(bool silent);
    double nextBet(double bet) const;
    void playSounds(bool isUp) const;
    void announce(bool isRefreshDay = false, bool silent = false);
    void showLimits();

    SlotBets::List betList_;
    std::optional<double> curBet_, pointBet_; // curBet_ is set as soon as there is a list
    Handle<ThemeFooter> footer_;
};
