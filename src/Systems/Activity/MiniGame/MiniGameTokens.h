#pragma once

#include "src/Network/Pending.h"
#include "src/SlotGameTheme/Managers/SpinActivity.h"
#include "src/Systems/Activity/MiniGame/MiniGameIcon.h"
#include "src/Systems/Activity/MiniGame/MiniGameMarks.h"

/// The part of a MiniGameController through which tokens come in, from spins and for chips, and which sets
/// what a play costs.
class MiniGameTokens : public MiniGameMarks {
public:
    explicit MiniGameTokens(MiniGameDescriptor descriptor);

    /// The name of an event of the game's group: "WOOL_SWIPE.ON_COLLECT_CONVERSE_TOKEN".
    std::string eventName(std::string_view name) const;

    /// `chosen` runs once the server has agreed, and is dropped once it is known that it has not.
    void sendChooseMulti(int chosen_multi, Once<> chosen = {});
    /// The multiplier that was sent last.
    int getRecordSelectMulti() const { return _recordSelectMulti; }

    /// Buys the offer with this place in the block's list of offers. `bought` gets the reply, as the event
    /// ON_COLLECT_CONVERSE_TOKEN does, and ends as Spending says.
    void requestConverseToken(int index, const Once<Value>& bought = {});
    /// Spends chips on anything else, which `goods` reads as for Spending. The reply is pushed as
    /// ON_CONSUME_CHIPS, and `bought` ends as above. False when nothing was sent.
    bool requestConsumeChips(const Value& fields, const std::function<Value()>& goods,
                             const Once<Value>& bought = {});

    /// Begins the time in which spins earn twice as much, if the player keeps a card for it. The reply is
    /// pushed as ON_START_BOOSTER.
    void requestStartBooster() const;

    /// Hands what the latest spin has earned to the sidebar's icon. Without an icon it is kept.
    virtual void onCheckSpin();
    void clearDeltaToken() { gain_ = {}; }

    void reset() override;

protected:
    /// Any game's multiplier has been chosen.
    virtual void onChooseMulti();
    /// What the spin of this reply has brought into the bar: `progress` and `token`.
    virtual MiniGameIcon::SpinGain gainOf(const Value& spinReply) const;
    /// A spin is over: the place for the sidebar's bubbles.
    virtual void showTokenTips();

private:
    void onBatchSpin(const Value& reply);
    void onReceiveChooseMulti(const Value& reply);
    void tellChoice() const;
    void onReceiveConverseToken(const Value& reply);

    SpinActivity spins_;
    MiniGameIcon::SpinGain gain_;
    double tokensSinceCheck_ = 0;
    Pending<> choice_;
    Pending<Value> conversion_;
    int _recordSelectMulti = 1, _recordSendConverseTokenIndex = 0;
};
