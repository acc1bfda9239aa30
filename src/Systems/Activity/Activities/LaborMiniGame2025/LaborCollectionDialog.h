#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameCatalogDialog.h"

class LaborActController;

/// The museum of relics. A complete set has a button for its prize.
class LaborCollectionDialog : public GameCatalogDialog {
public:
    LaborCollectionDialog(LaborActController& played, const Value& data);

private:
    void showButtons();
    void collect(int set);

    LaborActController& mine_;
};
