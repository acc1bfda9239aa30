#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"
#include "src/Systems/CommonRewards/Prize.h"

class FishingFrenzyController;

/// The treasure hoarder's shells, of which the player opens one. The others then show what they held.
class FishingPickDialog : public GameDialog {
public:
    explicit FishingPickDialog(FishingFrenzyController& played);

private:
    bool closesOnBack() const override { return false; }
    void pick(int shell);
    void open(int shell, const Rewards& content, bool isPicked);
    /// `before` is the state before the pick: charges that it has won are told there alone.
    void showPrizes(const Prize& prize, int picked, const Value& before);

    FishingFrenzyController& game_;
    int shells_;
    bool isPicked_ = false;
};
