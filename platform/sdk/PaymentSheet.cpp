/*
 * Ends a payment with the outcome set in the Store, which serves once, or else lets show ask the
 * player; with neither, the payment is cancelled.
 */
#include "platform/sdk/PaymentSheet.h"

#include "engine/core/Scheduler.h"
#include "engine/io/Store.h"

namespace {

constexpr const char* kNextOutcome = "simulated_payment_outcome";

} // namespace

void PaymentSheet::setNextOutcome(Outcome outcome)
{
    Store::shared().set(kNextOutcome, outcome);
}

void PaymentSheet::open() const
{
    int64_t next = Store::shared().integer(kNextOutcome, -1);
    if (next < 0 && show) return show(*this);
    Store::shared().set(kNextOutcome, {});
    Outcome outcome = next < 0 ? Outcome::Cancel : static_cast<Outcome>(next);
    // Copies the callback, since the sheet may be a temporary that is gone by then.
    Scheduler::shared().after(0, [done = ended, outcome] { done(outcome); });
}
