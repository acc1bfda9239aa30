#include "src/UI/Popup/MayOpen.h"

#include "src/Common/ServerClock.h"
#include "src/Model/DataCenter.h"
#include "src/Model/libMM.h"
#include "src/UI/Popup/HandsFree.h"
#include "src/UI/Popup/PopupController.h"

namespace {

constexpr double kNever = HandsFree::kForever;

/// When a window may cover the reels during auto spin.
struct AutoSpinRule {
    double freeReels;    // after so many seconds without a window over them
    bool followsAnother; // and also right after another window
};

AutoSpinRule duringAutoSpin(Reason reason)
{
    switch (reason) {
    case Reason::Prize:
    case Reason::News:
        return {180, true};
    case Reason::Question:
    case Reason::Offer:
        return {kNever, false};
    }
    return {};
}

bool mayCoverReels(Reason reason)
{
    double free = HandsFree::reelsFreeFor();
    auto rule = duringAutoSpin(reason);
    return free >= rule.freeReels || (rule.followsAnother && free < HandsFree::kTogether);
}

/// Between two spins one window opens, prizes aside. In auto spin, those that are due come together.
bool mayFollow(Reason reason)
{
    return reason == Reason::Prize || HandsFree::isOn() || !HandsFree::hasWindowOpened();
}

// --- The pause between offers ---

constexpr const char *kShownAt = "offer_shown_at", *kShownKind = "offer_shown_kind",
                     *kHeldBack = "offer_held_back";

double serverSeconds()
{
    return ServerClock::getNewServerTime() / 1000;
}

/// Whether the latest offer's dialog, or one that followed it, is still open.
bool& isOfferOpen()
{
    struct Latest {
        bool isOpen = false;
    };
    return Singles::get<Latest>().isOpen;
}

void beginPause()
{
    isOfferOpen() = false;
    libMM::setIntegerForKey(kShownAt, serverSeconds());
}

bool takeOffersTurn(const char* kind, bool isHeldBack)
{
    double pause = DataCenter::get("user.offer_pause").number(), now = serverSeconds();
    double passed = now - static_cast<double>(libMM::getIntegerForKey(kShownAt));
    bool isRepeated = libMM::getStringForKey(kShownKind) == kind;
    if (isRepeated && libMM::getIntegerForKey(kHeldBack) == 1) pause *= 2;
    if (isHeldBack || (pause > 0 && (isOfferOpen() || (passed >= 0 && passed < pause)))) {
        if (!isRepeated) libMM::setIntegerForKey(kHeldBack, 1);
        return false;
    }
    libMM::setIntegerForKey(kShownAt, now);
    libMM::setStringForKey(kShownKind, kind);
    libMM::setIntegerForKey(kHeldBack, 0);
    isOfferOpen() = true;
    PopupController::getInstance().setPopupEndCallback({beginPause, [] { isOfferOpen() = false; }});
    return true;
}

} // namespace

bool mayOpen(Reason reason, const char* kind)
{
    bool opens = mayCoverReels(reason) && mayFollow(reason);
    return reason == Reason::Offer ? takeOffersTurn(kind, !opens) : opens;
}
