#pragma once

#include "src/Systems/Activity/Activities/MergeGame/MergeMainDialog.h"

class MagicMergeController;

/// The board of the magic things, with the catalogue that pots fill.
class MagicMergeMainDialog : public MergeMainDialog {
public:
    MagicMergeMainDialog(MagicMergeController& game, const Value& data);

private:
    void onIdle() override;
    void showCards(const Prize& prize) override;
    /// Asks for the next prize of the catalogue. False when none waits.
    bool checkCompleteCard();

    MagicMergeController& game_;
    int64_t asked_ = -1; // the prize that was asked for last; a refused one waits for the next visit
};
