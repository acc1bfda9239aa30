/*
 * Decides how the next payment ends and buys an item through the client's PurchaseControl. The
 * outcome is laid down on the payment sheet beforehand, so "purchase" belongs before the "buy"
 * that it is meant for. Buying needs a started client.
 */
#include "platform/sdk/PaymentSheet.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "tools/scenario/Scenario.h"

#include <map>
#include <stdexcept>

namespace {

void setPaymentOutcome(Scenario&, Scenario::Line& line)
{
    using enum PaymentSheet::Outcome;
    static const std::map<std::string, PaymentSheet::Outcome> outcomes = {
        {"succeed", Succeed}, {"fail", Fail}, {"cancel", Cancel}, {"silent", Silent}, {"defer", Defer}};
    auto outcome = outcomes.find(line.word());
    // An unknown word throws before the sheet is touched, so an outcome set earlier stays.
    if (outcome == outcomes.end()) throw std::runtime_error("no payment ends so");
    PaymentSheet::setNextOutcome(outcome->second);
}

void buyItem(Scenario& scenario, Scenario::Line& line)
{
    scenario.client();
    // The item is read before the bonus, as they stand in this order on the line. Without a bonus,
    // 0 is passed.
    int64_t item = Value(line.number()).integer();
    PurchaseControl::getInstance().betterBuy(
        {.item_id = item, .payment_link_coins = line.empty() ? 0 : line.number()});
}

const bool purchaseSteps = [] {
    Scenario::addStep(
        "purchase",
        "purchase OUTCOME: the next payment shows no sheet, and ends so: succeed, fail, cancel, "
        "defer, or silent (paid, but the game is not told)",
        setPaymentOutcome);
    Scenario::addStep("buy", "buy ITEM [BONUS]: as a tap on the item's button; with a bonus for web payment",
                      buyItem);
    return true;
}();

} // namespace
