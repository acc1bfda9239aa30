/*
 * Keeps the booster's tag in step with the booster: the place stays with its parent, while the tag
 * below it is added or removed as the two booster events arrive. The enabled state is stored in
 * the place, so that a new tag starts with it.
 */
#include "src/Systems/Advantisement/DoubleAdTagPlace.h"

#include "src/Event/EventCenter.h"
#include "src/Systems/Advantisement/AdvantisementControl.h"

DoubleAdTagPlace& DoubleAdTagPlace::create(Node& parent, Vec2 position, DoubleAdCountDown::Style style)
{
    constexpr int kTagZ = 10;
    auto& place = parent.add(std::make_shared<DoubleAdTagPlace>(style), kTagZ);
    place.setPosition(position);
    // A booster that already runs sends no start event, so the first update is made by hand.
    place.updateDoubleAdCountDown();
    for (const char* event :
         {EVENTNAMES::ADVERTISE::UPDATE_DOUBLE_AD_REWARDS, EVENTNAMES::ADVERTISE::DOUBLE_AD_REWARDS_END})
        EventCenter::registerObjectEvent(
            event, [&place](const Value&) { place.updateDoubleAdCountDown(); }, place);
    return place;
}

void DoubleAdTagPlace::setBtnEnabled(bool enabled)
{
    isEnabled_ = enabled;
    if (tag_) tag_->setBtnEnabled(enabled);
}

void DoubleAdTagPlace::updateDoubleAdCountDown()
{
    if (!AdvantisementControl::getInstance().isDoubleAdRewardsActive()) {
        if (tag_) tag_->removeFromParent();
        return;
    }
    // Nothing resets tag_ after a removal; the check relies on the handle going empty once the
    // node is gone.
    if (!tag_) tag_ = Handle<DoubleAdCountDown>(add(std::make_shared<DoubleAdCountDown>(style_)));
    tag_->setBtnEnabled(isEnabled_);
}
