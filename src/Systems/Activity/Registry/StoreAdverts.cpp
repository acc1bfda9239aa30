/*
 * Defines the activity rows that lead to the store, the money bank and the ticket offer. A row
 * joins an optional lock, which gives the level from which it is seen, with a tap and an advert
 * builder. The family object at the end carries the function that makes the rows.
 */
#include "src/Ports/Store.h"
#include "src/Ports/Tickets.h"
#include "src/Systems/Activity/Registry/Vocabulary.h"

namespace ActivityRows {
namespace {

double savedMoneyBankLevel(const Row& row)
{
    // With the countdown running, the level is 2 if the bank has data, else the new players'
    // level.
    return isMoneyBankCountingDown() ? moneyBankLevel(2)(row) : kHidden;
}

void openStorePage(const Row&, const TouchRequest&)
{
    Ports::Store::openStore();
}

void openTicketOffer(const Row& row, const TouchRequest& request)
{
    // Captures by reference, so it must not outlive this call.
    auto show = [&](OpenStyle how, const std::string& from) {
        open(row, how, "ticket_bucks_popup", {{"from", from}}, request.callback);
    };
    std::string origin = request.params["from"].text("act_center");
    // The order decides: an automatic popup queues even if no callback waits, and an inbox touch
    // is reported as "inbox_adv" whatever its origin. Another origin keeps its name only while a
    // callback waits; otherwise it becomes "act_center".
    if (origin == Origin::kAutoPop) return show(OpenStyle::Tail, origin);
    if (request.params["from_inbox"]) return show(OpenStyle::AtOnce, "inbox_adv");
    if (origin == Origin::kStore || origin == Origin::kStoreBucks) return show(OpenStyle::AtOnce, origin);
    if (request.callback.waiting()) return show(OpenStyle::Tail, origin);
    show(OpenStyle::AtOnce, "act_center");
}

Node* ticketOfferAd(const Row& row, Node& parent, const Value& slot)
{
    // A slot of type 50080 gets the first layout; one of type 1011, the row's other id, gets the
    // second.
    bool isBucks = slot["activityType"] == row.id();
    return layout(isBucks ? "activities/vl_bucks/ui/adv" : "ticket/ticket_inbox/ui/lobby_ad")(row, parent,
                                                                                              slot);
}

Rows storeAdverts()
{
    // clang-format off
    return {
        Row("store", 1001, {}, openStorePage, moduleAd("Systems/Store/Adv/StoreAdv")).tapOpens().neverPops().with(&Row::popup_dialog, "StoreMainDialog"),
        Row("store_free_coins", 1004, {}, openStorePage, moduleAd("Systems/Store/Adv/GiftAdv")).package("store").tapOpens().neverPops(),
        Row("moneybank", 1009, savedMoneyBankLevel, moneyBankTap, serviceAd("moneyBankCtl.createMoneyBankLobbyAd")).tapOpens(),
        Row("ticket_inbox", 50080, when(std::cref(Ports::Tickets::isConversionTargetUser), 0), notingAutoPop(openTicketOffer), ticketOfferAd).alsoId(1011).blank().needs({"vl_bucks"}).with(&Row::is_auto_pop_func, std::cref(Ports::Tickets::isConversionTargetUser)).with(&Row::back_lobby_cd, 1800),
    };
    // clang-format on
}

const Family storeAdvertFamily(11, storeAdverts);

} // namespace
} // namespace ActivityRows
