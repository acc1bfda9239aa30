#pragma once

#include "src/Systems/Activity/ActivitiyEnterBase/HolidayDayEnterAdGroupView.h"

#include <map>

/// A frame with a carousel for each group of adverts, centred on its position. An advert joins its carousel
/// when its activity starts, and leaves when that ends.
class HolidayDayEnterAdView : public Node {
public:
    explicit HolidayDayEnterAdView(HolidayDayEnterAdGroupView::Params params = {});

    /// A list of groups, each a list of advert records.
    void setDataList(const Value& list);
    /// Shows or hides the carousels that have adverts.
    void setGroupShowState(bool state);
    /// Called whenever the carousels have been given their adverts.
    void setCallback(std::function<void()> callback) { callback_ = std::move(callback); }
    /// The carousel of a group, counted from 1; null while the group has no adverts.
    HolidayDayEnterAdGroupView* carousel(int group) const;

    /// An advert without an end time is always shown.
    static bool isCurrent(const Value& advert);

private:
    void filter();

    HolidayDayEnterAdGroupView::Params params_;
    Node& frame_;
    Value list_;
    struct Group {
        Handle<HolidayDayEnterAdGroupView> carousel;
        bool hasAdverts = false;
    };
    std::map<int, Group> groups_;
    double nextChange_ = 0; // the server's time of the next start or end
    std::function<void()> callback_;
};
