/*
 * Answers questions about VIP level, tier, boost and opened themes from the `user.vip` record,
 * which is looked up anew at each question. The constructor provides two of the answers as ports
 * and starts a repeating check of the boost. That check, watchBoost(), notes the moment a boost
 * ends, and checkVipBoostEnd() later uses up the note to tell the player. reset() clears both
 * flags that this hand-over relies on.
 */
#include "src/Systems/VIP/VIPController.h"

#include "engine/core/Text.h"
#include "src/Common/Feature.h"
#include "src/Common/ServerClock.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Network/Keeper.h"
#include "src/Ports/VIP.h"
#include "src/UI/Banner.h"
#include "src/UI/Labels/CountDownLabel.h"

#include <algorithm>

namespace {

// Ordered from level 1 up, since getTierName() takes entry level - 1; the length of the list also
// sets the highest level.
constexpr const char* kVipTiers[] = {"Bronze",   "Silver",  "Gold", "Platinum",
                                     "Sapphire", "Emerald", "Ruby", "Diamond"};
constexpr int kHighestVipLevel = std::size(kVipTiers);

Value vipRecord()
{
    return DataCenter::get("user.vip");
}

} // namespace

const Feature<VIPController> vipFeature;
const KeptBlock vipBlock{"vip"};

VIPController::VIPController() : Controller(ResetTurn::VIPController)
{
    Ports::VIP::isHighLimitEnabled.provide(*this, &VIPController::isHighLimitEnabled);
    Ports::VIP::checkVipBoostEnd.provide(*this, &VIPController::checkVipBoostEnd);
    TimerCallFunc::addLoopCallFunc([this] { watchBoost(); }, 1, *this);
}

int VIPController::getVipLevel() const
{
    // Keeps the level within 1 to 8: a record with 0 gives 1, one with 12 gives 8.
    return static_cast<int>(std::clamp<int64_t>(vipRecord()["level"].integer(), 1, kHighestVipLevel));
}

std::string VIPController::getTierName(int level, bool isUpperCase)
{
    std::string name = kVipTiers[std::clamp(level, 1, kHighestVipLevel) - 1];
    return isUpperCase ? toUpper(name) : name;
}

bool VIPController::isVipBoostAvailable() const
{
    return ServerClock::getTsLeftTimeNew(vipRecord()["vboost_end"]) > 0;
}

double VIPController::getVipBoostEndTs() const
{
    return vipRecord()["vboost_end"].number();
}

double VIPController::getVipBoostMul() const
{
    return vipRecord()["vip_mul"].number(1);
}

bool VIPController::getIsGMTheme(int themeId) const
{
    // Places count from 1, so 0 means that the theme is not in the period's list. Being listed is
    // not enough: the period must also have time left.
    return vipRecord()["gm_theme"].placeOf(themeId) > 0 &&
           ServerClock::getTsLeftTimeNew(vipRecord()["gm_end"]) > 0;
}

bool VIPController::getIsThemeGMAvailable(int themeId) const
{
    auto place = static_cast<double>(vipRecord()["gm_theme"].placeOf(themeId));
    // With gm_count 2, the themes in places 1 and 2 pass and the one in place 3 does not. An
    // unlisted theme has place 0, which would pass this comparison; getIsGMTheme() is what turns
    // it down.
    return isVipBoostAvailable() && getIsGMTheme(themeId) && place <= vipRecord()["gm_count"].number();
}

int VIPController::getGMUnlockLevel(size_t place)
{
    // Place 3 gives level 3, and places from 6 on share level 6. Place 0, an unlisted theme, gives
    // 1.
    return static_cast<int>(std::clamp<size_t>(place, 1, kAllGMThemesLevel));
}

void VIPController::popupVipDialogDirectly(const Once<>& closed) const
{
    std::string left = CountDownLabel::text(ServerClock::getTsLeftTimeNew(getVipBoostEndTs()));
    Banner::show(getTierName(getVipLevel()) + " VIP" +
                 (isVipBoostAvailable() ? ", boosted for " + left : ""));
    closed();
}

bool VIPController::checkVipBoostEnd(const Once<>& next)
{
    // The exchange uses up the note even if a new boost has begun meanwhile; then nothing is
    // announced and the result is false. next() is called in both cases, so a chain of steps goes
    // on.
    bool hasEnded = std::exchange(isEndUntold_, false) && !isVipBoostAvailable();
    if (hasEnded) Banner::announce("Your VIP boost has ended.");
    next();
    return hasEnded;
}

void VIPController::watchBoost()
{
    bool isBoosted = isVipBoostAvailable();
    // Goes on only when the last check saw a boost and this one does not. A boost that was over
    // before the first check, or before the first one after reset(), therefore pushes no event.
    if (!std::exchange(wasBoosted_, isBoosted) || isBoosted) return;
    // Set before the event is pushed, so that a listener that calls checkVipBoostEnd() at once
    // finds it.
    isEndUntold_ = true;
    EventCenter::pushEvent(EVENTNAMES::VIP::ON_VBOOST_EXPIRE);
}
