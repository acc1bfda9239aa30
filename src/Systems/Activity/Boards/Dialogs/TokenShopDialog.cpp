/*
 * Sells token offers from the game's state for the player's chips. showOffers() draws the row and
 * unlocks it, buy() locks it and sends the request, and a failure comes back to showOffers(). A
 * successful purchase opens the convert dialog, if the game has one, and closes the shop.
 * `isBuying_` holds off both a second purchase and a redraw in the meantime.
 */
#include "src/Systems/Activity/Boards/Dialogs/TokenShopDialog.h"

#include "src/Common/Counted.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Ports/Store.h"
#include "src/Systems/Activity/Boards/PickOne.h"

bool TokenShopDialog::hasOffers(const MiniGameController& game)
{
    Value offers = game.state()[game.descriptor().offersField];
    return game.hasDialog("CHIPS_BUY_TOKEN_DIALOG") && offers[1]["chips"].number() > 0;
}

TokenShopDialog::TokenShopDialog(MiniGameController& played, const Value& data)
    : GameDialog(played, "game_boards/ui/token_shop", data)
{
    game.updateOpenBoosterEndTs();
    showOffers();
    EventCenter::registerObjectEvent(
        EVENTNAMES::USER::BLOCKS_REFRESHED,
        [this](const Value&) {
            // The balance decides which offers are affordable, so a change redraws them. Not
            // during a purchase, though: showOffers() clears `isBuying_`, and a second tap could
            // then send another request.
            if (!isBuying_) showOffers();
        },
        *this);
}

void TokenShopDialog::showOffers()
{
    isBuying_ = false;
    double chips = User::getInstance().getChips();
    std::vector<PickOne::Choice> choices;
    for (const Value& offer : game.state()[game.descriptor().offersField].list()) {
        double tokens = Rewards::described(offer["benefits"]).amountOf(RewardKind::Token),
               boosters = offer["benefits"]["token_booster"].number(), price = offer["chips"].number();
        choices.push_back({game.getIconPath(), tokens > 0 ? counted("{} TOKEN(S)", tokens) : "",
                           boosters > 0 ? counted("+ {} booster(s)", boosters) : "",
                           "game_boards/nopack/chips.png", price, price <= chips});
    }
    PickOne::fill(root().need("offers"), choices, [this](int index) { buy(index); }).setName("row");
    setText("chips", FONTS::format(chips, true));
}

void TokenShopDialog::buy(int index)
{
    if (isBuying_) return;
    Value offer = game.state()[game.descriptor().offersField][index];
    // Compares with the balance at the time of the tap, not the one the row was drawn with. Too
    // few chips lead to the chip store, and no request is sent.
    if (offer["chips"].number() > User::getInstance().getChips()) {
        hide();
        return Ports::Store::openChipStore();
    }
    isBuying_ = true;
    root().need<PickOne>("offers.row").showPicked(index);
    Handle<Node> self(*this);
    auto bought = [self, this, offer](const Value&) {
        if (!self) return;
        BoardKit::playSound("win");
        if (game.hasDialog("CONVERT_DIALOG")) game.openDialogByKey("CONVERT_DIALOG", offer, takeClosed());
        hide();
    };
    game.requestConverseToken(index, {bought, [self, this] {
                                          if (self) showOffers();
                                      }});
}
