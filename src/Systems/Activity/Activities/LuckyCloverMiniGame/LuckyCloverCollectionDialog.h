#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"

class LuckyCloverActController;

/// The clover event's album: its cards, and the boxes that they open.
class LuckyCloverCollectionDialog : public GameDialog {
public:
    LuckyCloverCollectionDialog(LuckyCloverActController& played, const Value& data);
};
