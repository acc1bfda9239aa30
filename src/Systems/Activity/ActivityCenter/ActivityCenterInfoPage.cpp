/*
 * Builds an events center page from a look, a button caption and two optional callbacks, one to
 * open something and one to count down. The factory registered here first tries an offer dialog
 * for the activity's name, and falls back to this page, filled from the activity's config entry.
 * When the countdown ends, the page asks for new lists by pushing REFRESH.
 */
#include "src/Systems/Activity/ActivityCenter/ActivityCenterInfoPage.h"

#include "engine/text/Label.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/Activity/Generic/OfferDialogs.h"
#include "src/UI/Labels/CountDownLabel.h"

namespace {

/// The page of an activity without one of its own. Its button does what the activity's advert would.
std::shared_ptr<Object> makeGenericCenterPage(const Value& told, const Once<>&)
{
    std::string name = told["activity_name"].text();
    if (auto offer = makeOfferDialog(name, {})) return offer;
    auto& hub = ActivityCenterControl::getInstance();
    const ActivityConfigEntry* entry = hub.getActivityConfig(name);
    ActivityCenterInfoPage::Info info{ActivityLook::of(name), "OK"};
    if (entry && entry->touchFunc) {
        info.caption = "LET'S GO";
        // The activity's slot is looked up at the press, not when the page is built, so it is
        // current by then.
        info.open = [&hub, entry] {
            entry->touch(
                {.params = {{"data", Value::table()}, {"from", Origin::kCenter}, {"act_id", entry->id()}},
                 .slot = hub.getActivityData(entry->id())});
        };
    }
    // With no time left the callback stays null, which hides the label and its plate in the
    // constructor.
    if (hub.getActivityLeftTime(name) > 0)
        info.secondsLeft = [&hub, name] { return hub.getActivityLeftTime(name); };
    return std::make_shared<ActivityCenterInfoPage>(info);
}

const ClassRegistry::Entry genericCenterPage("Systems/Activity/Generic/ActivityCenterDialog",
                                             makeGenericCenterPage);

} // namespace

ActivityCenterInfoPage::ActivityCenterInfoPage(const Info& info) : CreatorNode("activity_common/ui/dialog")
{
    dressActivityDialog(root(), info.look);
    root().need<Label>("btn_ok.lbl").setText(info.caption);
    // `open` is copied into the handler because `info` is a reference that may not outlive the
    // constructor.
    onClick("root.btn_ok", [this, open = info.open] {
        hide();
        if (open) open();
    });
    for (const char* part : {"time_label", "time_plate"})
        root().need(part).setVisible(info.secondsLeft != nullptr);
    if (info.secondsLeft)
        CountDownLabel::start(root().need<Label>("time_label"), info.secondsLeft,
                              [] { EventCenter::pushEvent(EVENTNAMES::ACTIVITY_CENTER::REFRESH); });
}

ActivityLook ActivityCenterInfoPage::lookOf(std::string title, std::string line, std::string motif,
                                            std::string secondMotif)
{
    // Four fields are replaced; the others stay as of() gives them.
    ActivityLook look = ActivityLook::of("");
    look.title = std::move(title);
    look.line = std::move(line);
    look.motif = std::move(motif);
    look.secondMotif = std::move(secondMotif);
    return look;
}
