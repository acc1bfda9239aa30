#include "src/UI/Popup/OfferPause.h"

#include "src/Common/RunningTheme.h"
#include "src/Common/ServerClock.h"
#include "src/Model/DataCenter.h"
#include "src/Model/libMM.h"

namespace {

constexpr const char *kShownAt = "offer_shown_at", *kShownKind = "offer_shown_kind",
                     *kHeldBack = "offer_held_back";

double serverSeconds()
{
    return ServerClock::getNewServerTime() / 1000;
}

} // namespace

bool OfferPause::takeTurn(const char* kind)
{
    double pause = DataCenter::get("user.offer_pause").number(), now = serverSeconds();
    double passed = now - static_cast<double>(libMM::getIntegerForKey(kShownAt));
    bool isRepeated = libMM::getStringForKey(kShownKind) == kind;
    if (isRepeated && libMM::getIntegerForKey(kHeldBack) == 1) pause *= 2;
    auto theme = RunningTheme::get();
    if ((passed >= 0 && passed < pause) || (theme && theme->isAutoSpin())) {
        if (!isRepeated) libMM::setIntegerForKey(kHeldBack, 1);
        return false;
    }
    libMM::setIntegerForKey(kShownAt, now);
    libMM::setStringForKey(kShownKind, kind);
    libMM::setIntegerForKey(kHeldBack, 0);
    return true;
}

Once<> OfferPause::afterwards(const Once<>& next)
{
    return [next] {
        libMM::setIntegerForKey(kShownAt, serverSeconds());
        next();
    };
}
