#pragma once

#include "src/UI/Popup/CreatorNode.h"

/// The pays and rules of the running slot theme, in the frame that all themes share.
///
/// The pages are the children of `root.pages` in the theme's layout `ui/paytable`. Their figures come from
/// `paytable` in the server's reply to `enter_theme`: a text names one by its path, as "{games.more}". Those
/// below `bets` are multiples of the bet and are shown in coins; "{bet}" is the bet itself.
class PaytableDialog : public CreatorNode {
public:
    static constexpr const char* kKey = "paytable";
    /// Whether the running theme has pages, and the server has sent their figures.
    static bool isAvailable();

    PaytableDialog();

protected:
    void playShow() override;
    double playHide() override;

private:
    void turn(int pages);

    Node* pages_;
    int page_ = 0;
};
