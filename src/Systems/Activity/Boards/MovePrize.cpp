/*
 * Splits a move's prize into `finds`, which the board lets fly at once, and `milestones`, each
 * paid in a dialog of its own. The coins that the reply names for a milestone go to its dialog,
 * and the last dialog takes whatever remains. toldAnyway() attaches a fallback to a prize: if it
 * never flies, tellLater() makes the same split and queues dialogs or a banner, so the player
 * learns of it without the board.
 */
#include "src/Systems/Activity/Boards/MovePrize.h"

#include "src/Common/FONTS.h"
#include "src/Systems/Activity/ActivityQueries.h"
#include "src/Systems/Activity/Boards/Dialogs/GamePrizeDialog.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/Banner.h"

#include <algorithm>

namespace {

constexpr const char* kFindsPopup = "game_finds_popup";

// Initialised at program start only to declare the popup. The game is looked up by `act_id` when
// the popup is created, and one that is not found gives no popup.
const bool findsPopup = [] {
    auto create = [](const std::string&, const Value& data) -> std::shared_ptr<CreatorNode> {
        MiniGameController* game = MiniGameController::find(ActivityQueries::idOf(data["act_id"]));
        return game ? std::make_shared<GamePrizeDialog>(*game, data) : nullptr;
    };
    PopupController::declare(
        kFindsPopup,
        {create, {{"system", "game_boards"}, {"system", "activity_common"}}, PopupEntry::Mode::WaitCanSkip});
    return true;
}();

bool hasPacks(const Prize& prize)
{
    return std::ranges::any_of(prize.rewards(), [](const Reward& reward) {
        return reward.kind == RewardKind::CardPack || reward.kind == RewardKind::WildCard;
    });
}

void tellLater(const MiniGameController& game, const Prize& prize)
{
    MovePrize won(game, prize);
    for (const auto& [dialogKey, data] : won.milestones)
        game.openDialogByKey(dialogKey, data, {}, OpenStyle::Tail);
    double coins = won.finds.rewards().amountOf(RewardKind::Coins);
    // Cards are shown in a popup, which takes the coins along. Coins alone need only a banner, and
    // finds with neither are not announced.
    if (hasPacks(won.finds))
        game.openDialogByKey(kFindsPopup,
                             {{"act_id", game.getActId()},
                              {"prize", PrizeParcel::wrap(won.finds)},
                              {"title", "YOU HAVE WON!"}},
                             {}, OpenStyle::Tail);
    else if (coins > 0)
        Banner::announce("Your last move has won " + FONTS::format(coins, true) + " coins.");
}

} // namespace

MovePrize::MovePrize(const MiniGameController& game, const Prize& prize) : finds(prize)
{
    const Value reply = prize.reply();
    bool isRound = game.endsRound(reply), hasGrand = reply.has("grand_reward");
    // The stored level is already the next one, so the passed one lies below it: 5 gives 4. At the
    // end of a round it is the last level.
    int level = isRound ? game.getMaxLevel() : std::max(1, game.getCurLevel() - 1);
    const char* roundDialog =
        game.hasDialog("COLLECT_ROUND_DIALOG") ? "COLLECT_ROUND_DIALOG" : "COLLECT_LEVEL_DIALOG";
    // The order here is the order of the dialogs, and the last one found also gets the remainder.
    // A round that ends without a `grand_reward` shows its level reward in the round's dialog,
    // with level 0.
    const struct {
        const char *field, *dialogKey;
        Value data;
        const char* alsoPays = ""; // the field of another prize that this dialog names
    } kinds[] = {
        {"catalog_set_reward", "COLLECT_SET_DIALOG", {{"title", "SET COMPLETE!"}}, "catalog_all_reward"},
        {"catalog_grand_reward", "COLLECT_CATALOG_DIALOG", {{"title", "ALL COLLECTED!"}}},
        {"pass_level_reward",
         isRound && !hasGrand ? roundDialog : "COLLECT_LEVEL_DIALOG",
         {{"level", isRound && !hasGrand ? 0 : level}}},
        {"grand_reward", isRound ? roundDialog : "", {{"level", 0}}},
    };
    std::vector<double> coins;
    for (const auto& [field, dialogKey, data, alsoPays] : kinds) {
        if (!reply.has(field) || !game.hasDialog(dialogKey)) continue;
        milestones.push_back({dialogKey, data});
        coins.push_back(coinsNamed(game, reply, {field, alsoPays}));
    }
    // Without a dialog to pay in, `finds` stays the whole prize, as initialised.
    if (milestones.empty()) return;

    // The last one pays all that the others do not, such as cards, and what rounding has left.
    constexpr double kLeastFind = 0.001;
    double promised = 0, all = prize.rewards().amountOf(RewardKind::Coins);
    for (double share : coins) promised += share;
    Prize rest = prize;
    auto take = [&rest](double share) {
        // The share is capped by what is left: if 600 and 500 are named but only 1000 won, the
        // first dialog gets 600 and the last 400.
        auto [taken, left] = rest.split(std::min(share, rest.rewards().amountOf(RewardKind::Coins)));
        rest = left;
        return taken;
    };
    // Of 1000 coins with 300 and 500 named, 200 fly as finds. A difference of up to a thousandth,
    // here 1 coin, counts as rounding and stays for the last dialog. When no coins are named, that
    // dialog gets everything.
    finds = promised > 0 && all - promised > kLeastFind * all ? take(all - promised) : Prize();
    for (size_t i = 0; i < milestones.size(); ++i) {
        Prize own = i + 1 == milestones.size() ? rest : take(coins[i]);
        auto tell = [self = Handle(game), dialogKey = milestones[i].dialogKey,
                     data = milestones[i].data](const Prize& untold) {
            data.set("prize", PrizeParcel::wrap(untold));
            if (self) self->openDialogByKey(dialogKey, data, {}, OpenStyle::Tail);
        };
        // `tell` has captured the data as it was. The copy keeps the dialog's prize out of it, as
        // the fallback sets its own untold prize there.
        milestones[i].data = milestones[i].data.deepCopy();
        milestones[i].data.set("prize", PrizeParcel::wrap(own.unlessFlown(tell)));
    }
}

double MovePrize::coinsNamed(const MiniGameController& game, const Value& reply,
                             std::initializer_list<const char*> fields)
{
    double coins = 0;
    for (const char* field : fields)
        coins += Rewards::described(reply[field], game.state()).amountOf(RewardKind::Coins);
    return coins;
}

Prize MovePrize::toldAnyway(const MiniGameController& game, const Prize& prize)
{
    // An empty prize, such as a refused move may bring, goes back without a fallback, since there
    // is nothing to tell.
    if (prize.empty()) return prize;
    return prize.unlessFlown([self = Handle(game)](const Prize& untold) {
        if (self) tellLater(*self, untold);
    });
}

Prize MovePrize::setToldAnyway(const MiniGameController& game, const Prize& prize)
{
    // Only a reply that completes a set gets the fallback; any other prize is returned as it came.
    return prize.reply().has("catalog_set_reward") ? toldAnyway(game, prize) : prize;
}
