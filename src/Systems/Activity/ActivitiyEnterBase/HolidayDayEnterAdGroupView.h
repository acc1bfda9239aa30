#pragma once

#include "engine/scene/Node.h"
#include "src/Systems/Activity/ActivityConfigEntry.h"

class HolidayDayEnterPageIndexView;

/// A carousel of adverts, one page at a time, centred on its position. The player swipes between the pages,
/// and a tap opens the activity. It shows no page until the first change: `onchangeAdView(0)`.
class HolidayDayEnterAdGroupView : public Node {
public:
    struct Params {
        Size size{321, 255};
        bool is_auto_change = false; // goes back and forth between the first and the last page
        int open_index = 0;
        const char* origin = Origin::kStore; // of its taps
        std::string dotLayout = {};          // without one there are no page dots
    };

    explicit HolidayDayEnterAdGroupView(Params params);

    /// Keeps the first ten adverts. The page that is shown stays until the next change.
    void setDataList(const Value& list);
    /// Steps by so many pages, unless a change is under way.
    void onchangeAdView(int addIndex, bool playMusic = false);
    /// Pages count from 1, and from -1 backwards.
    void forceChangeAdView(int index);
    /// To the activity's page, if that has been shown before.
    void forceChangeAdView(std::string_view activityName);
    /// Starts the wait for the next automatic change anew, or ends it.
    void daliyShowNext();
    void stopDailyShow() { stopAll(); }

private:
    int pageCount() const { return static_cast<int>(list_.length()); }
    Node& holderOf(int page) const;
    void showPage();
    void initAdView(Node& holder);
    void showLoading(Node& holder, const std::vector<std::string>& packages);
    void updateActivityNode(Node& holder, const ActivityConfigEntry& entry, const Value& advert) const;
    void onTouchEnded(const Touch& touch);
    void on_clicked_clicked() const;

    Params params_;
    Value list_ = Value::table();
    std::vector<Handle<HolidayDayEnterPageIndexView>> dots_;
    int page_, direction_ = 1;
    bool isChanging_ = false;
};
