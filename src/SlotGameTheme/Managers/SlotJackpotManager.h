#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"

/// A theme's own jackpots: meters that follow the bet, and after a great win the offer to boost it with a
/// ticket. Themes derive theirs and name the node with the meters.
///
/// The node's `jackpotConfig` holds the `jackpotList`, a table for each meter: the path of its label below
/// the node (`jp_label`), the value in bets (`multi`), what the bet is divided by before (`division`), and
/// the label's room (`maxWidth`).
class SlotJackpotManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

    /// Offers the boost after a win has been shown. Calls back once: with what the jackpot now pays, or at
    /// once with null when there is no offer. `extra_params` may name another `parent` for the dialog.
    void tryJackpotBoostCollectAfterPresentation(const Value& jp_win_data, const Value& continueCallback,
                                                 const Value& extra_params = {});
    /// Moves a theme's own dialog below the boost offer, which it would otherwise cover.
    void reparentJackpotCollectDialogToThemeTopBelowBoost(Node& dialog,
                                                          std::optional<int> under_boost_delta = {});

protected:
    EventMap getBaseEventMap() override;
    void onInit() override { initJackpotNode(); }

    virtual std::string getJackpotNodePath() const { return ""; }
    virtual void initJackpotNode();
    virtual bool shouldOfferJackpotBoostCollect(const Value& jp_win_data) const;
    virtual int getThemeJackpotBoostCollectZOrder() const { return 5000; }
    virtual int getThemeJackpotCollectDialogUnderBoostDelta() const { return 1000; }

    Handle<Node> jackpot_node;
    bool skipJackpotBoostCollect = false;
    /// What a meter stands at for this bet; they count from 1.
    double getMeterValue(int index, double bet) const;
    void showMeter(int index, double value);
    int meterCount() const { return static_cast<int>(jackpot_list_.length()); }
    virtual void onBetChange(const Value& data);

private:
    void onRequestJackpotBoostCollect(const Value& data);
    double getJackpotWinMultiplierForBoost(const Value& jp_win_data) const;

    Value jackpot_list_;
};
