/*
 * Simulates purchases, with the unfinished orders held in the Store as one JSON table from order
 * id to the arguments of buy. A buy opens a PaymentSheet, whose end leads to endPayment, which
 * keeps the order and answers. Later queryPurchases makes transactions from the kept orders, until
 * finish removes them.
 */
#include "platform/sdk/BillingSimulator.h"

#include "engine/core/Json.h"
#include "engine/core/Scheduler.h"
#include "engine/io/Store.h"
#include "platform/sdk/PaymentSheet.h"
#include "platform/sdk/Receipt.h"

namespace {

constexpr const char* kUnfinishedOrders = "simulated_transactions";
constexpr double kTimeToApprove = 20; // seconds

Value transactionOf(const std::string& orderId, const Value& order)
{
    // The receipt is made from the order each time, so only the order has to be stored.
    Receipt receipt{order["store"].text(), order["productId"].text(), orderId, order["account"].integer(),
                    order["item"].integer()};
    return {{"productId", receipt.productId}, {"orderId", orderId}, {"receipt", receipt.write()}};
}

/// A null order is removed.
void keepOrder(const std::string& orderId, const Value& order)
{
    Value orders = BillingSimulator::unfinished();
    orders.set(orderId, order);
    Store::shared().set(kUnfinishedOrders, json::write(orders));
}

Value listTransactions(const Value& request)
{
    Value transactions = Value::table();
    for (const auto& [orderId, order] : BillingSimulator::unfinished().fields())
        if (order["account"] == request["account"]) transactions.add(transactionOf(orderId.text(), order));
    return transactions;
}

void endPayment(const Value& order, PaymentSheet::Outcome outcome, const Sdk::Answer& answer)
{
    using enum PaymentSheet::Outcome;
    if (outcome == Cancel || outcome == Fail)
        return answer(false, {{"reason", outcome == Cancel ? "cancelled" : "failed"}});
    std::string orderId = Receipt::newOrderId();
    // Kept before the answer, so that a game that stops in between still finds the payment through
    // queryPurchases. Silent orders are kept too, though neither line below answers for them, and
    // deferred ones although their answer is a failure.
    keepOrder(orderId, order);
    if (outcome == Defer) answer(false, {{"reason", "deferred"}});
    if (outcome == Succeed) answer(true, transactionOf(orderId, order));
}

} // namespace

BillingSimulator::BillingSimulator()
{
    setReply("queryPurchases", Value::function(listTransactions));
}

Value BillingSimulator::unfinished()
{
    Value orders = json::parse(Store::shared().text(kUnfinishedOrders, "{}")).value;
    // Text that does not hold a table counts as no orders, which gives keepOrder a table to write
    // into.
    return orders.isTable() ? orders : Value::table();
}

void BillingSimulator::call(const std::string& operation, const Value& arguments, Answer answer)
{
    if (operation == "finish") keepOrder(arguments["orderId"].text(), {});
    if (operation != "buy" && operation != "awaitApproval")
        return SdkSimulator::call(operation, arguments, std::move(answer));

    SdkSimulator::call(operation, arguments);
    if (operation == "awaitApproval") {
        // The answer carries no transaction: endPayment has kept the deferred order, and
        // queryPurchases lists it.
        Scheduler::shared().after(kTimeToApprove, [answer] { answer(true, {}); });
        return;
    }
    PaymentSheet{"Test store", arguments["name"].text(), arguments["price"].text(),
                 [arguments, answer](auto outcome) { endPayment(arguments, outcome, answer); }}
        .open();
}
