/*
 * Shows how many wild cards are held and how long the first one lasts, opens the dialog for using
 * them, and puts the button under ice when the album allows it. updateWild redraws the button from
 * the stock; the constructor, an expiry and the arrival of the ice all go through it. The ice
 * node's presence is itself the frozen state, so no flag has to be kept in step.
 */
#include "src/Systems/Collection/Header/AlbumWildButton.h"

#include "engine/skeleton/Skeleton.h"
#include "src/Common/ServerClock.h"
#include "src/Config/ClientRecord.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Collection/Album/AlbumSkin.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/Collection/Header/AlbumHeaderTools.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/RedPointTools.h"

#include <algorithm>

namespace {

constexpr int kWildExpiryTag = 10004;

void onClickWild()
{
    CollectionControl& collection = CollectionControl::getInstance();
    int count = collection.getWildCardCount();
    if (count > 0) {
        if (collection.getGuideActive() && collection.getGuideStep(GuideType::card_wild) == 2)
            EventCenter::pushEvent(EVENTNAMES::COLLECTION::GUIDE_NEXT_STEP);
        collection.popupWildUseDialog(OpenStyle::AtOnce);
    }
    // The tap is recorded even when no card is held and no dialog opens.
    send_codeInfo_VL(
        Splunk_Type::RECORD,
        {{"pid", PID::collection}, {"bid", 3}, {"aid", 103}, {"wild_count", count}, {"step_index", 1}});
}

/// The time that the first wild card will have left when the next sets open; its time left now when it
/// expires before that.
double frozenWildSeconds()
{
    int nextSet = CollectionControl::getInstance().getSetMaxCount() + CollectionConfig::SET_COUNT_EACH_LINE;
    std::vector<int> scheduled = CollectionSeason::getNewSet();
    auto line = std::ranges::find(scheduled, nextSet);
    // Open infos are numbered from 1, hence the added one. A set that is not among the season's
    // new ones takes its time from the fixed schedule.
    double opening =
        line == scheduled.end()
            ? CollectionSeason::getSetOpenTs(nextSet)
            : CollectionSeason::getOpenInfo(static_cast<int>(line - scheduled.begin()) + 1).open_ts;
    double end = CollectionStock::getWildEndTs(), left = ServerClock::getTsLeftTimeNew(end);
    // The fixed schedule's opening may be long past.
    return end > opening ? std::min(end - opening, left) : left;
}

} // namespace

AlbumWildButton::AlbumWildButton(Node& holder, Node& tipNode, std::function<void()> ranOut)
    : holder_(holder), ranOut_(std::move(ranOut))
{
    AlbumSkin::buildLayout("node_wild", holder);
    AlbumHeaderTools::bindButton(holder.need<Button>("btn_wild"), holder, Button::Feedback::Grey,
                                 onClickWild);
    AlbumHeaderTools::bindTip(holder.need<Button>("btn_tip"), "collection/ui/tip_wild", tipNode,
                              holder.need("tip_node"));
    holder.need("red_point").setZ(100);
    // checkWild returns early when there is nothing to freeze, so updateWild must still follow.
    checkWild(true);
    updateWild();
}

bool AlbumWildButton::isFrozen() const
{
    return CollectionSpines::findSpine(CollectionSpine::wild_ice, holder_) != nullptr;
}

void AlbumWildButton::updateWild()
{
    int count = CollectionStock::getWildCardCount();
    auto& time = holder_.need<Label>("label_countdown");
    CountDownLabel::stop(time);
    // Cancels a pending expiry or fade-out; the lines below undo what the fade may have changed.
    holder_.stop(kWildExpiryTag); // a guide may be tinting it
    holder_.setOpacity(255);
    holder_.setVisible(count > 0);
    if (count == 0) return;
    holder_.need<Button>("btn_wild").setTouchable(true);
    RedPointTools::updateCommonRedCount(holder_.need("red_point"), count);
    if (isFrozen()) return time.setText(CountDownLabel::text(frozenWildSeconds()));
    // The expiry runs as the holder's action, since it may lead back to updateWild, which stops
    // this very countdown.
    CountDownLabel::start(
        time, [end = CollectionStock::getWildEndTs()] { return ServerClock::getTsLeftTimeNew(end); },
        [this] { holder_.run(call([this] { onExpired(); }), kWildExpiryTag); });
}

void AlbumWildButton::onExpired()
{
    // Only the first card has expired; the countdown starts again with the next end.
    if (CollectionStock::getWildCardCount() > 0) return updateWild();
    holder_.need<Button>("btn_wild").setTouchable(false);
    holder_.run(sequence(fadeOut(0.5), hide(), call(ranOut_)), kWildExpiryTag);
}

void AlbumWildButton::checkWild(bool no_animation)
{
    if (CollectionStock::getWildCardCount() == 0 || isFrozen() ||
        !CollectionControl::getInstance().isOpenFinished())
        return;
    Skeleton* ice = CollectionSpines::createSpine(CollectionSpine::wild_ice, holder_, {9, -8.5f});
    if (!ice) return;
    // The ice exists by now, so this call replaces the running countdown with the frozen time.
    updateWild();
    // Without animation the lasting loop starts at once; otherwise ani4_1 plays once and leads
    // into it.
    ice->play(no_animation ? "ani4_2" : "ani4_1", no_animation);
    if (!no_animation) ice->queue("ani4_2", true);
    holder_.need("btn_wild").setVisible(false);
    holder_.need("btn_tip").setVisible(true);
}
