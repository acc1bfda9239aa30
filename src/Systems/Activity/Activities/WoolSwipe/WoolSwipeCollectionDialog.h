#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameCatalogDialog.h"

/// The yarn puzzle's catalogue. A tap on a set opens its page.
class WoolSwipeCollectionDialog : public GameCatalogDialog {
public:
    WoolSwipeCollectionDialog(MiniGameController& played, const Value& data);
};
