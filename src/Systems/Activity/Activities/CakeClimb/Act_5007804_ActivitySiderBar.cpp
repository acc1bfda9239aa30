/*
 * Shows the cake climb's entry in the sidebar, with one label that holds either the player's place
 * or the cream. The label is filled once on creation and then again on each REFRESH_SIDEBAR_RED,
 * which the controller sends when a room, ranking or settlement reply comes in. The same refresh
 * updates the red point. The registry at the end lets the item and its tip be created by name.
 */
#include "engine/text/Label.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityConfig.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityController.h"
#include "src/Systems/ActivitySidebar/TipItems/SidebarItem.h"
#include "src/Systems/ActivitySidebar/Tips/SidebarTip.h"
#include "src/UI/ActionTools.h"

namespace {

/// The cake climb in the sidebar: the day's cream, or the place of a player in the ranking.
class Act_5007804_ActivitySiderBar : public SidebarItem {
public:
    Act_5007804_ActivitySiderBar()
        : SidebarItem("act_5007804"),
          count_(root().add(std::make_shared<Label>("commonfonts/Glober_Heavy.ttf", 26), 5))
    {
        count_.setName("cream");
        count_.setPosition(0, 2); // above the NEW mark
        count_.setColor(Color::hex(0xFFE08A));
        count_.setOutline(Color::hex(0x5A1040), 3);
        // The function is asked anew at each update, so it reads the controller's present state
        // and keeps nothing.
        registerRedPoint(
            {.func = [] { return hasNews() ? RedPointTools::kExclamation : 0; }, .relate_node = &root()});
        showCount();
        EventCenter::registerObjectEvent(
            EVENTNAMES::C_ACT_5007804::REFRESH_SIDEBAR_RED, [this](const Value&) { showCount(); }, count_);
    }

    void on_enter_btn_clicked() override
    {
        // Bubbles still in flight are collected first, before the base class handles the tap.
        CakeBubbles::forceCollectFloatingBubblesOnSidebarEnter();
        SidebarItem::on_enter_btn_clicked();
    }

private:
    /// Gifts or the settlement of a past day wait.
    static bool hasNews()
    {
        auto& cake = Act_5007804_ActivityController::getInstance();
        return cake.checkIsMailActive() || !cake.getBubblePrizeList().empty();
    }

    void showCount()
    {
        auto& cake = Act_5007804_ActivityController::getInstance();
        int64_t place = cake.getSidebarPlayerRank();
        // Place 12 reads "#12". Zero or less means no place, and the cream is shown instead.
        std::string text = place > 0 ? "#" + std::to_string(place)
                                     : FONTS::formatByCount(cake.getSidebarDisplayTokenCnt(), 5);
        // Must be compared before setText(). The first filling finds an empty label and doesn't
        // bounce; a later change does, also one from cream to a place.
        bool isNews = !count_.text().empty() && count_.text() != text;
        count_.setText(text);
        count_.setVisible(_isUnlock());
        if (isNews) ActionTools::scaleShow(count_);
        updateBaseRedPoint();
    }

    Label& count_;
};

// Both entries are filed under the activity's resource name. Neither uses the arguments it is
// given.
const ClassRegistry::Entry cakeClasses[] = {
    {"act_5007804", "Act_5007804_ActivitySiderBar",
     [](const Value&, const Once<>&) { return std::make_shared<Act_5007804_ActivitySiderBar>(); }},
    {"act_5007804", "Act_5007804_SideTip",
     [](const Value&, const Once<>&) {
         return std::make_shared<SidebarTip>(
             "act_5007804", Value{{"line", "Your cream lifts you up the cake. Tap to see!"}});
     }},
};

} // namespace
