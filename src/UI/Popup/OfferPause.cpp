/*
 * Decides whether an offer may open now. takeTurn() either refuses, noting if a kind other than
 * the last one was held back, or records time and kind in libMM and marks the offer as open. The
 * popup end callback later starts the pause anew through beginPause().
 */
#include "src/UI/Popup/OfferPause.h"

#include "src/Common/RunningTheme.h"
#include "src/Common/ServerClock.h"
#include "src/Model/DataCenter.h"
#include "src/Model/libMM.h"
#include "src/UI/Popup/PopupController.h"

namespace {

constexpr const char *kShownAt = "offer_shown_at", *kShownKind = "offer_shown_kind",
                     *kHeldBack = "offer_held_back";

double serverSeconds()
{
    return ServerClock::getNewServerTime() / 1000;
}

/// Whether the latest offer's dialog, or one that followed it, is still open.
bool& isOpen()
{
    struct Latest {
        bool isOpen = false;
    };
    return Singles::get<Latest>().isOpen;
}

void beginPause()
{
    isOpen() = false;
    libMM::setIntegerForKey(kShownAt, serverSeconds());
}

} // namespace

bool OfferPause::takeTurn(const char* kind)
{
    double pause = DataCenter::get("user.offer_pause").number(), now = serverSeconds();
    double passed = now - static_cast<double>(libMM::getIntegerForKey(kShownAt));
    bool isRepeated = libMM::getStringForKey(kShownKind) == kind;
    // With a pause of 60, the kind shown last waits 120 once another was held back, which lets the
    // other go first.
    if (isRepeated && libMM::getIntegerForKey(kHeldBack) == 1) pause *= 2;
    auto theme = RunningTheme::get();
    // A negative `passed` means the stored time lies ahead of the clock; it does not pause, or
    // offers could stay away until the clock catches up.
    bool isPaused = pause > 0 && (isOpen() || (passed >= 0 && passed < pause));
    if (isPaused || (theme && theme->isAutoSpin())) {
        if (!isRepeated) libMM::setIntegerForKey(kHeldBack, 1);
        return false;
    }
    // Provisional: beginPause() overwrites it once the dialogs have ended, so the pause does not
    // count the time the offer was open.
    libMM::setIntegerForKey(kShownAt, now);
    libMM::setStringForKey(kShownKind, kind);
    libMM::setIntegerForKey(kHeldBack, 0);
    isOpen() = true;
    PopupController::getInstance().setPopupEndCallback({beginPause, [] { isOpen() = false; }});
    return true;
}
