#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Common/ClassRegistry.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/ActivitySidebar/SidebarEvents.h"
#include "src/Systems/ActivitySidebar/TipItems/BaseTipItem.h"
#include "src/Systems/JackpotBoost/JackpotBoostControl.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Popup/PopupController.h"

#include <algorithm>

namespace {

/// The sidebar's icon of the tickets: how many serve and for how long, and in its red point how many have
/// expired.
class JackpotBoostIcon : public BaseTipItem {
public:
    explicit JackpotBoostIcon(bool is_temp)
        : BaseTipItem("common_theme/boosted_jackpot/ui/sidebar_item"), isInert_(is_temp)
    {
        root().need<Button>("enter_btn").setTouchable(!is_temp);
        registerRedPoint({.func = countExpired, .red_scale = 0.77f, .relate_node = &root()});
        updateWithData();
        // Tickets also come with purchases, and go with a balance that the server tells.
        for (const char* event :
             {EVENTNAMES::THEME::THEME_JP_BOOST_COLLECT, EVENTNAMES::THEME::THEME_JP_BOOST_COLLECT_EXPIRED,
              EVENTNAMES::LOBBY::REFRESH_DAY, EVENTNAMES::SIDEBAR::UPDATE_LOBBY_ICON})
            EventCenter::registerObjectEvent(
                event, [this](const Value&) { updateWithData(); }, *this);
    }

    void on_enter_btn_clicked() override
    {
        if (!isInert_) PopupController::getInstance().popupDialogDirectly("theme_jackpot_boost_popup");
    }

private:
    static int countExpired()
    {
        return static_cast<int>(
            std::ranges::count_if(JackpotBoostControl::tickets(), &JackpotBoostControl::Ticket::isExpired));
    }

    void updateWithData()
    {
        auto tickets = JackpotBoostControl::tickets();
        if (tickets.empty()) // the sidebar then drops this icon
            return run(sequence(
                delay(0), call([] { EventCenter::pushEvent(EVENTNAMES::SIDEBAR::UPDATE_LOBBY_ICON); })));
        updateBaseRedPoint();
        auto usable = std::ssize(tickets) - countExpired();
        bool isCounting = usable > 0 && !tickets.back().isExpired() && tickets.back().expiry;
        root().need("fake_btn").setVisible(usable == 0);
        root().need("time_node").setVisible(isCounting);
        root().need<Label>("lbl").setText(usable > 0 ? std::to_string(usable) : "");
        if (isCounting)
            CountDownLabel::start(
                root().need<Label>("time_node.time_label"),
                [latest = tickets.back()] { return latest.secondsLeft(); }, [this] { updateWithData(); });
    }

    const bool isInert_;
};

const ClassRegistry::Entry boostIconEntry("common_theme/boosted_jackpot/SidebarItem", [](const Value& options,
                                                                                         const Once<>&) {
    return std::make_shared<JackpotBoostIcon>(options["is_temp"].boolean());
});

} // namespace
