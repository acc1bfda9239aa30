#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"
#include "src/Systems/CommonRewards/Rewards.h"

/// A game's catalogue: the grand prize, and a row for each set with its pieces and its prize. What it shows
/// counts as seen. A game whose player collects the grand prize by hand derives from it, and puts a button
/// into the root's `collect_node`, in place of the label `hint`.
class GameCatalogDialog : public GameDialog {
public:
    GameCatalogDialog(MiniGameController& played, const Value& data);

protected:
    /// Draws the stored catalogue anew.
    void showCatalog() { turnTo(page_); }

private:
    void turnTo(int page);
    Rewards prizeOf(int set) const;
    void showSet(Node& row, int set, float height) const;

    int page_ = 1;
    size_t columns_ = 0; // of the page's prizes
};
