#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"

class SummerActController;

/// The beach album: its photos, and the boxes that they open.
class SummerCollectionDialog : public GameDialog {
public:
    SummerCollectionDialog(SummerActController& played, const Value& data);

private:
    void showAlbum();
    void collect();

    SummerActController& beach_;
};
