#pragma once

#include "engine/scene/Node.h"
#include "src/Common/Once.h"

#include <deque>
#include <map>
#include <optional>

/// An icon's own small bubbles, queued by priority. They are shown only where the icon supplies a Bubble,
/// which none of this product's icons does; the paged tips beside the sidebar have nothing to do with them.
class TipItemsControl : public Object {
public:
    using TouchFunc = std::function<void()>;
    struct Tip {
        std::string desc = {};
        Handle<Node> custom_node = {};   // in place of the text
        std::function<void()> func = {}; // runs each time the tip is shown
        TouchFunc touch_func = {};
        std::string key = {};
        bool collectable = false;
    };
    /// The node that shows the tips.
    struct Bubble : Node {
        virtual void updateContentWithData(const Tip& tip) = 0;
        virtual void popUp(Once<> done) = 0;
        virtual void changeTo(const Tip& tip, Once<> done) = 0;
        virtual void popNarrow(double delay, Once<> done) = 0;
        virtual void hidePop() = 0;
        virtual void setPopTouchFunc(TouchFunc func) = 0;
    };

    void setTipNode(Bubble& bubble) { tip_ = bubble; }
    Bubble* getTipNode() const { return tip_.get(); }

    /// Smaller priorities leave first, equal ones in their order of arrival.
    void addTip(Tip tip, double priority = 0);
    std::optional<Tip> popNextTip();
    /// Empties the queue and counts as hidden.
    void resetList();
    void reset();
    /// False from addTip() until popNextTip() has found nothing, and while a bubble shows.
    bool isListEmpty() const { return isEmpty_ && !isPopShowing(); }

    // --- These do nothing without a bubble ---

    /// Shows the next tip until it is replaced or hidden.
    void showTipsAndKeep(bool not_show_sidebar = false);
    /// Retracts the bubble, then empties the queue.
    void hideTips();
    /// The same at once.
    void hideAllTips();
    void setPopTouchFunc(TouchFunc func);
    /// Stops what the shown bubble was about to do.
    void resetPopShowTime();
    void destroyPop();

    bool isPopShowing() const { return state_ != State::HIDDEN; }
    /// Empty while no bubble shows.
    std::string getPopKey() const { return isPopShowing() ? currentTip.key : ""; }

private:
    enum class State { HIDDEN, MOVING, SHOW };

    std::map<double, std::deque<Tip>> tipQueueList;
    State state_ = State::HIDDEN;
    bool isEmpty_ = true;
    Tip currentTip;
    Handle<Bubble> tip_;
};
