#pragma once

#include "src/UI/LiftedNodes.h"
#include "src/UI/Popup/CreatorNode.h"

class BigGuyClashControl;

/// Base of the two dialogs that end a round. The clash's header stays bright above their mask, and gives way
/// to the ladder's when they close. They read the round while they are built, since collecting empties it.
class ClashResultDialog : public CreatorNode {
protected:
    explicit ClashResultDialog(std::string_view layout);

    /// Fills `self_node` and `robot_node` of `sides`, whose avatars go into their child `head`.
    void showSides(Node& sides, const char* head, float playerSize, float opponentSize);
    void onShow() override;
    void onClose() override;

    BigGuyClashControl& clash_;
    bool refreshesHeader_ = true;

private:
    LiftedNodes lifted_;
};
