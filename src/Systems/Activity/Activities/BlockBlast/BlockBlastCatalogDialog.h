#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"

class BlockBlastController;

/// The jewel case: a cover for each set, which opens the set's page.
class BlockBlastCatalogDialog : public GameDialog {
public:
    BlockBlastCatalogDialog(BlockBlastController& played, const Value& data);

private:
    void showCovers();

    BlockBlastController& blocks_;
};
