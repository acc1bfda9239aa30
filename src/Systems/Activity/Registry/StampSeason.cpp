/*
 * Provides the rows of the stamp season: its offer, end, sale, pass and related events. Unlock
 * levels and package names come from the stamp book service, and automatic popups are kept apart
 * from taps that open the book. Two functions also store values on the device, namely the player's
 * first level in a season and the season of the last offer popup.
 */
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Ports/Services.h"
#include "src/Systems/Activity/Registry/Vocabulary.h"
#include "src/Systems/Stamp/StampControl.h"

namespace ActivityRows {
namespace {

/// Each season has a package of its own.
Row stampSeasonRow(const char* name, int id, Lock lock, Tap tap)
{
    // The row's name is both the argument and the fallback. Only the pointer is captured, so the
    // name must outlive the row.
    auto package = [name] { return Services::value("stampBook.getSeasonResourceKey", name).text(name); };
    return Row(name, id, std::move(lock), std::move(tap), packageAd()).with(&Row::resource_key_func, package);
}

double stampLevel(const Row&)
{
    // Without a level from the service the row stays hidden.
    return Services::value("stampBook.getUnlockLevel").number(kHidden);
}

/// Also notes the level that the player had when he first met this season.
double eliteStampLevel(const Row& row)
{
    if (Value end = Services::value("stampBook.getEndTs")) {
        std::string key = "elite_stamp_user_level" + end.toText();
        // The season's end is part of the key, so a new season gets a new entry. Stored 0 means
        // not yet noted; later calls leave the first level alone, even though the lock is asked
        // again.
        if (libMM::getIntegerForKey(key) == 0) libMM::setIntegerForKey(key, User::getInstance().getLevel());
    }
    return stampLevel(row);
}

bool isStampRushBought(const Value& state)
{
    Value bought = state["purchase_flag"];
    // No purchase record counts as bought, which ends the sale. Otherwise three flags of 1 add up
    // to 3.
    return !bought || bought[1].number() + bought[2].number() + bought[3].number() == 3;
}

void openStampOffer(const Row& row, const TouchRequest& request)
{
    if (!request.isFrom(Origin::kAutoPop)) return tail("stamp_main_popup")(row, request);
    // Noted only for an automatic popup, as other taps have already returned to the main stamp
    // popup.
    libMM::setIntegerForKey("stamp_offer_open_season", StampControl::getInstance().getSeason());
    tail("@_popup")(row, request);
}

Tap promoOrStampBook(int style, const Value& data)
{
    // Style and data are captured by value, because the tap runs long after this call has ended.
    return autoPopOr(tail("@_popup"), [style, data](const Row&, const TouchRequest&) {
        Services::tell("stampBook.popupStampDialog", {{"style", style}, {"data", data}});
    });
}

Rows stampSeasonRows()
{
    // clang-format off
    return {
        stampSeasonRow("stamp_offer", 50024, stampLevel, openStampOffer).tapOpens(),
        stampSeasonRow("stamp_season_end", 50025, stampLevel, promoOrStampBook(2, {{"from", "50025"}})).tapOpens(),
        stampSeasonRow("stamp_rush_sale", 40029, unless(isStampRushBought, 100), storeDirect("@_popup")),
        Row("elite_stamp", 50035, eliteStampLevel, promoOrStampBook(1, {{"page_index", 3}}), packageAd()).tapOpens(),
        Row("stamps_pass", 50045, until(is("is_open", 0), 100), fromAdv(tail("@")), packageAd("StampsPassAdNode")).tapOpens(),
        Row("stamp_fever", 50095, level(100), tail("@_ad"), packageAd()),
        Row("card_stamp_challenge", 50028, level(100), tail("@")),
    };
    // clang-format on
}

const Family stampSeasonRowFamily(52, stampSeasonRows);

} // namespace
} // namespace ActivityRows
