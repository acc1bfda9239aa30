/*
 * Shows the tickets in the sidebar: a count of the usable ones, a countdown and a red point for
 * the expired ones. The work is done in updateWithData, which reads the tickets anew and is called
 * by the constructor, by events and by its own countdown. When no ticket is left it pushes the
 * sidebar's update event instead of drawing.
 */
#include "src/Systems/JackpotBoost/JackpotBoostIcon.h"

#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Common/ClassRegistry.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/ActivitySidebar/SidebarEvents.h"
#include "src/Systems/JackpotBoost/JackpotBoostControl.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Popup/PopupController.h"

#include <algorithm>

namespace {

int countExpiredTickets()
{
    // Tickets without an expiry are never counted here.
    return static_cast<int>(
        std::ranges::count_if(JackpotBoostControl::tickets(), &JackpotBoostControl::Ticket::isExpired));
}

const ClassRegistry::Entry boostIconEntry("common_theme/boosted_jackpot/SidebarItem", [](const Value& options,
                                                                                         const Once<>&) {
    return std::make_shared<JackpotBoostIcon>(options["is_temp"].boolean());
});

} // namespace

JackpotBoostIcon::JackpotBoostIcon(bool is_temp)
    : BaseTipItem("common_theme/boosted_jackpot/ui/sidebar_item"), isInert_(is_temp)
{
    root().need<Button>("enter_btn").setTouchable(!is_temp);
    registerRedPoint({.func = countExpiredTickets, .red_scale = 0.77f, .relate_node = &root()});
    updateWithData();
    for (const char* event :
         {EVENTNAMES::THEME::THEME_JP_BOOST_COLLECT, EVENTNAMES::THEME::THEME_JP_BOOST_COLLECT_EXPIRED,
          EVENTNAMES::LOBBY::REFRESH_DAY})
        EventCenter::registerObjectEvent(
            event, [this](const Value&) { updateWithData(); }, *this);
    // Tickets also come with purchases. Without any, the refresh would push this very event again.
    auto sidebarChanged = [this](const Value&) {
        if (!JackpotBoostControl::tickets().empty()) updateWithData();
    };
    EventCenter::registerObjectEvent(EVENTNAMES::SIDEBAR::UPDATE_LOBBY_ICON, sidebarChanged, *this);
}

void JackpotBoostIcon::on_enter_btn_clicked()
{
    if (!isInert_) PopupController::getInstance().popupDialogDirectly("theme_jackpot_boost_popup");
}

void JackpotBoostIcon::setBoxBtnEnable(bool spin_or_feature)
{
    // A temporary icon was made untouchable in the constructor, and this keeps a finished spin
    // from enabling it.
    if (isInert_) return;
    root().need<Button>("enter_btn").setTouchable(!spin_or_feature);
    root().setColor(spin_or_feature ? Color{224, 224, 224} : Color{255, 255, 255});
}

void JackpotBoostIcon::updateWithData()
{
    auto tickets = JackpotBoostControl::tickets();
    // The event is pushed from an action, not directly, since this method may be running inside
    // the constructor or another event's handler.
    if (tickets.empty()) // the sidebar then drops this icon
        return run(
            sequence(delay(0), call([] { EventCenter::pushEvent(EVENTNAMES::SIDEBAR::UPDATE_LOBBY_ICON); })));
    updateBaseRedPoint();
    // Five tickets of which two have expired show a count of 3.
    auto usable = std::ssize(tickets) - countExpiredTickets();
    // The last ticket has the latest expiry. If it has none, no ticket has one and there is
    // nothing to count down. If it has expired, the usable ones are those without an expiry, and
    // the time is hidden too.
    bool isCounting = usable > 0 && !tickets.back().isExpired() && tickets.back().expiry;
    root().need("fake_btn").setVisible(usable == 0);
    root().need("time_node").setVisible(isCounting);
    root().need("count").setVisible(usable > 0);
    root().need<Label>("count.lbl").setText(std::to_string(usable));
    if (isCounting)
        CountDownLabel::start(
            root().need<Label>("time_node.time_label"),
            [latest = tickets.back()] { return latest.secondsLeft(); }, [this] { updateWithData(); });
}
