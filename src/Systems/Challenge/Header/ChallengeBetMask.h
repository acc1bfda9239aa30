#pragma once

#include "engine/scene/Node.h"

/// Shows its node over the ladder's bar while the bet is too low to earn crowns, and says which bet would.
/// Free games keep the bet that they were won with, so nothing is said meanwhile.
class ChallengeBetMask : public Component {
public:
    /// The text with the mission's lowest bet, times `factor`, in place of its "%s".
    static std::string withTargetBet(std::string text, double factor = 1);

    void refresh();
    /// While it is not allowed, the mask is hidden whatever the bet.
    void setAllowed(bool isAllowed);

private:
    void onEnter() override { refresh(); }
    void refreshMaskUnlockNode();

    bool isAllowed_ = true;
};
