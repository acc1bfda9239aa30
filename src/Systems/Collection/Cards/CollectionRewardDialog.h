#pragma once

#include "src/UI/Popup/CreatorNode.h"

/// Base of the dialogs that show what the collection has brought: packs, gifts, completed sets and the
/// season's prize. They have no panel and no close button, and the back key does not close them.
class CollectionRewardDialog : public CreatorNode {
protected:
    explicit CollectionRewardDialog(std::string_view layout) : CreatorNode(layout) {}

    bool closesOnBack() const override { return false; }
    /// Fades the mask in anew, darker than usual.
    void darken(double seconds);
    /// Runs the step after so many seconds, unless the dialog is closing by then.
    void after(double seconds, std::function<void()> step);
    /// Explains the player's first points or first wild card on the layout's `node_guide`, once the album's
    /// tour is over. `callback` follows the guide, or runs at once.
    void checkGuide(bool hasPoints, bool hasWild, const Once<>& callback);

    /// Notes the first of a list of set ids.
    void addCompletedSet(const Value& card_set_win);
    /// For onClose(): the dialogs of the noted sets come between the exit and the close callback. `left` runs
    /// after the exit, once the first of them or the callback has its turn.
    void continueAfterExit(std::function<void()> left = {});

private:
    std::vector<int> cardSetWin_;
};
