#pragma once

#include "engine/scene/Node.h"
#include "src/Common/Once.h"

class RaroDozuvManager;

/// The board over the reels that tells what Zezu Rerez does in this theme, and whether the player has it. The
/// theme goes on below it. It lives no longer than its delegate.
class ThemeBaseRaroDozuvDialogControl : public Node {
public:
    /// `closed` is called after close(). Without `notCountDown` it closes by itself.
    ThemeBaseRaroDozuvDialogControl(RaroDozuvManager& delegate, Once<> closed, bool notCountDown);

    void close();
    /// Shows the booster's state as it is now.
    void checkPurchaseState();

private:
    void showFeature();
    void bindButtons();

    RaroDozuvManager& delegate_;
    Once<> closed_;
    Node &root_, &board_;
    bool isClosing_ = false;
};
