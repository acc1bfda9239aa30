#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"

class FishingFrenzyController;

/// The fish book: a card for each set on its front page, and a page for each set with its kinds.
class FishingCatalogDialog : public GameDialog {
public:
    explicit FishingCatalogDialog(FishingFrenzyController& played);
    /// The page of `data.set`. What it shows counts as seen.
    static std::shared_ptr<CreatorNode> createPage(FishingFrenzyController& played, const Value& data);

private:
    void showSet(int set);

    FishingFrenzyController& game_;
};
