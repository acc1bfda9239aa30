/*
 * Keeps one carousel per group and gives it the adverts that are running now. Both setDataList()
 * and the one-second tick lead to filter(), which sorts the stored list afresh, works out when it
 * next has to run, and then tells the callback. The tick does nothing until the server's time
 * reaches that moment. Carousels are made on first need and hidden, not removed, when their group
 * has no advert.
 */
#include "src/Systems/Activity/ActivitiyEnterBase/HolidayDayEnterAdView.h"

#include "engine/draw/ClipNode.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"

namespace {

constexpr double kNoChange = std::numeric_limits<double>::infinity();

std::shared_ptr<Node> clippingFrame(Size size)
{
    auto frame = std::make_shared<ClipNode>();
    frame->setSize(size);
    frame->clipToBox();
    return frame;
}

/// When the advert appears or leaves. One that lasts to the day's end stays until the new day's list comes.
double nextChangeOf(const Value& advert)
{
    double end = advert["end_time"].number();
    // An advert without an end, or one that is already over, needs no further look.
    if (end == 0 || ServerClock::getTsLeftTime(end) < 0) return kNoChange;
    if (!HolidayDayEnterAdView::isCurrent(advert)) return advert["start"].number();
    // The last second still counts as running: with an end of 1000 the advert is current at 1000
    // and leaves at 1001.
    return end == User::getInstance().getNextDayTs() - 1 ? kNoChange : end + 1;
}

} // namespace

HolidayDayEnterAdView::HolidayDayEnterAdView(HolidayDayEnterAdGroupView::Params params)
    : params_(std::move(params)), frame_(add(clippingFrame(params_.size)))
{
    auto onSecond = [this](const Value& time) {
        // Before the first setDataList() there is no list, and nextChange_ is still 0, so the time
        // alone would let every tick through.
        if (list_ && time.has("current_time") && time["current_time"].number() >= nextChange_) filter();
    };
    EventCenter::registerObjectEvent(EVENTNAMES::HEADER::REFRESH_TIME, onSecond, *this);
}

bool HolidayDayEnterAdView::isCurrent(const Value& advert)
{
    double end = advert["end_time"].number();
    return end == 0 || (ServerClock::getTsLeftTime(end) >= 0 &&
                        ServerClock::getTsLeftTime(advert["start"].number(1)) <= 0);
}

void HolidayDayEnterAdView::setDataList(const Value& list)
{
    list_ = list;
    filter();
}

void HolidayDayEnterAdView::filter()
{
    // Both are worked out from nothing on each run, since adverts may have come, gone or changed
    // group.
    nextChange_ = kNoChange;
    for (auto& [index, group] : groups_) group.hasAdverts = false;
    for (int index = 1; list_.has(index); ++index) {
        Value current = Value::table();
        for (const Value& advert : list_[index].list()) {
            if (isCurrent(advert)) current.add(advert);
            nextChange_ = std::min(nextChange_, nextChangeOf(advert));
        }
        // An old carousel of this group stays in groups_ with hasAdverts false, and is hidden
        // below.
        if (current.empty()) continue;
        Group& group = groups_[index];
        if (!group.carousel) {
            group.carousel = frame_.add(std::make_shared<HolidayDayEnterAdGroupView>(params_));
            group.carousel->setPosition(frame_.width() / 2, frame_.height() / 2);
        }
        group.hasAdverts = true;
        group.carousel->setDataList(current);
    }
    for (const auto& [index, group] : groups_) group.carousel->setVisible(group.hasAdverts);
    if (callback_) callback_();
}

void HolidayDayEnterAdView::setGroupShowState(bool state)
{
    for (const auto& [index, group] : groups_) group.carousel->setVisible(state && group.hasAdverts);
}

HolidayDayEnterAdGroupView* HolidayDayEnterAdView::carousel(int group) const
{
    auto found = groups_.find(group);
    return found != groups_.end() && found->second.hasAdverts ? found->second.carousel.get() : nullptr;
}
