#include "src/Systems/Activity/Boards/Dialogs/TokenShopDialog.h"

#include "src/Common/Counted.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Ports/Store.h"
#include "src/Systems/Activity/Boards/PickOne.h"

namespace {

double tokensIn(const Value& offer)
{
    return offer["token"].number(Rewards::described(offer["benefits"]).amountOf(RewardKind::Token));
}

} // namespace

bool TokenShopDialog::hasOffers(const MiniGameController& game)
{
    return game.hasDialog("CHIPS_BUY_TOKEN_DIALOG") && !game.state()[game.descriptor().offersField].empty();
}

TokenShopDialog::TokenShopDialog(MiniGameController& played, const Value& data)
    : GameDialog(played, "game_boards/ui/token_shop", data)
{
    game.updateOpenBoosterEndTs();
    showOffers();
    EventCenter::registerObjectEvent(
        EVENTNAMES::USER::BLOCKS_REFRESHED,
        [this](const Value&) {
            if (!isBuying_) showOffers();
        },
        *this);
}

void TokenShopDialog::showOffers()
{
    isBuying_ = false;
    double chips = User::getInstance().getChips();
    std::vector<PickOne::Choice> choices;
    for (const Value& offer : game.state()[game.descriptor().offersField].list())
        choices.push_back(
            {game.getIconPath(), counted("{} TOKEN(S)", tokensIn(offer)),
             offer["booster"].number() > 0 ? counted("+ {} booster(s)", offer["booster"].number()) : "",
             "game_boards/nopack/chips.png", offer["chips"].number(), offer["chips"].number() <= chips});
    PickOne::fill(root().need("offers"), choices, [this](int index) { buy(index); }).setName("row");
    setText("chips", FONTS::format(chips, true));
}

void TokenShopDialog::buy(int index)
{
    if (isBuying_) return;
    Value offer = game.state()[game.descriptor().offersField][index];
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
