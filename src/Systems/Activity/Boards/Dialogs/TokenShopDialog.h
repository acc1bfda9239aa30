#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"

/// Sells the game's offers of tokens for chips.
class TokenShopDialog : public GameDialog {
public:
    TokenShopDialog(MiniGameController& played, const Value& data);

    /// Whether anything is sold for chips. Nothing leads here otherwise.
    static bool hasOffers(const MiniGameController& game);

private:
    void showOffers();
    void buy(int index);

    bool isBuying_ = false;
};
