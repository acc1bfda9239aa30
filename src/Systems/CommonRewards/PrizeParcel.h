#pragma once

#include "engine/core/Object.h"
#include "src/Systems/CommonRewards/Prize.h"

/// Carries a Prize in a popup's data. When the popup never opens, the prize is dropped, and so credited.
///
///     popups.addDialogToPopupTail("raffle_prize", {{"prize", PrizeParcel::wrap(prize)}});
class PrizeParcel : public Object {
public:
    explicit PrizeParcel(Prize prize) : prize_(std::move(prize)) {}

    static Value wrap(const Prize& prize)
    {
        // A Value owns the captures of a function, but not an object.
        return Value::function(
            [parcel = std::make_shared<PrizeParcel>(prize)](const Value&) { return Value(parcel); });
    }
    /// An empty prize when the value is no parcel.
    static Prize unwrap(const Value& value)
    {
        auto parcel = value().object<PrizeParcel>();
        return parcel ? parcel->prize_ : Prize();
    }

private:
    Prize prize_;
};
