#pragma once

#include "engine/text/Label.h"
#include "engine/widgets/SpriteBar.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/UI/Popup/CreatorNode.h"

/// Base of the dialogs that tell where the ladder stands. They close with PLAY, and then fly into the
/// ladder's header if the theme shows it.
class ChallengeLadderDialog : public CreatorNode {
protected:
    /// With `is_auto` in `params`, PLAY presses itself.
    ChallengeLadderDialog(std::string_view layout, const Value& params);

    /// Counts down to so many seconds before the round's end, with which the dialog expires; not at all when
    /// the round is over.
    void startCountdown(double secondsEarlier);
    void showGrandPrize(Node& coin, Label& amount, float maxWidth) const;
    void showProgress(SpriteBar& bar, Label& text) const;

    const ChallengeControl& ladder_ = ChallengeControl::getInstance();

private:
    void onClickMain();
    void onShow() override;
    double playHide() override;
};
