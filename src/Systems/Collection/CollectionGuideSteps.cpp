/*
 * Tracks the player's step in each guide. A step set since the login is kept in memory and
 * reported to the server, and it takes precedence over the step in the server's block until
 * resetGuides() drops it. Whether a guide is finished, and the marker stored on the device, both
 * follow from that step.
 */
#include "src/Systems/Collection/CollectionGuideSteps.h"

#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Network/Reports.h"
#include "src/Systems/Collection/CollectionBlock.h"

namespace {

struct GuideRecord {
    const char* name;
    const char* field = nullptr; // of the server's block; null when the steps are not kept
    int lastStep = 0;
};

const GuideRecord& guideRecordOf(GuideType gtype)
{
    // Indexed by the value of GuideType, so the rows must keep the order of the enumerators.
    static const GuideRecord records[] = {{"card", "guide", 5},
                                          {"card_extra", "guide_extra", 2},
                                          {"card_wild", "guide_wild", 3},
                                          {"card_lock"}};
    return records[static_cast<size_t>(gtype)];
}

} // namespace

const char* CollectionGuideSteps::getGuideName(GuideType gtype)
{
    return guideRecordOf(gtype).name;
}

int CollectionGuideSteps::getGuideStep(GuideType gtype) const
{
    if (steps_.contains(gtype)) return steps_.at(gtype);
    const char* field = guideRecordOf(gtype).field;
    return field ? CollectionBlock::count(CollectionBlock::get()[field]) : 0;
}

void CollectionGuideSteps::setGuideStep(GuideType gtype, int step)
{
    if (step >= 99 || !guideRecordOf(gtype).field) return;
    steps_[gtype] = step;
    Reports::getInstance().send("get_guide_info", {{"gtype", getGuideName(gtype)}, {"step", step}});
}

bool CollectionGuideSteps::isGuideFinished(GuideType gtype) const
{
    // The last step has to be passed: `card` is finished at 6, not at 5. `card_lock` stays at 0,
    // which is not above its last step of 0.
    return getGuideStep(gtype) > guideRecordOf(gtype).lastStep;
}

void CollectionGuideSteps::resetGuides()
{
    steps_.clear();
    guideActive_ = false;
}

void CollectionGuideSteps::updateGuideMarker(bool isLogin) const
{
    constexpr const char *kMarker = "collection_ad_guide", *kCheckedUntil = "collection_ad_guide_ts";
    double nextDay = User::getInstance().getNextDayTs();
    bool isCheckedToday = libMM::getTimeForKey(kCheckedUntil, libMM::kDay) >= nextDay;
    // Once the marker is set it is final. Until then a login checks once a day, and other calls
    // check each time.
    if (libMM::getIntegerForKey(kMarker) != 0 || (isLogin && isCheckedToday)) return;
    libMM::setIntegerForKey(kMarker, isGuideFinished(GuideType::card));
    libMM::setIntegerForKey(kCheckedUntil, nextDay);
}
