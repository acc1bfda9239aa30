// The classes that stand in for those which an activity's package does not have. The hub gives each its
// `activity_name`, and what the caller passed as `data`.

#include "engine/text/Label.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/Activity/Generic/ActivityPoster.h"
#include "src/Systems/Activity/Generic/OfferDialogs.h"
#include "src/Systems/CommonUI/CommonCountDownNode.h"

namespace {

// An end time of 0 or less means that the activity has no end.
bool hasAnEnd(const std::string& name)
{
    auto& hub = ActivityCenterControl::getInstance();
    return hub.getActivityEndTimeByType(hub.getActivityID(name)) > 0;
}

/// Tells what the activity is and how long it runs.
class GenericActivityDialog : public ActivityBaseDialogCreator {
public:
    // Takes colours, motifs, title and line from the activity's name, so it needs nothing from the
    // activity's package. The label and plate for the time are shown only if there is an end to
    // count down to.
    GenericActivityDialog(const std::string& name, const Value& data)
        : ActivityBaseDialogCreator(name, "activity_common/ui/dialog", data)
    {
        ActivityLook look = ActivityLook::of(name);
        if (data["from"] == kFromCombo && !ActivityCenterControl::getInstance().canPlay(name))
            look.line = "This offer has ended."; // while the combo was open
        dressActivityDialog(root(), look);
        onClick("root.btn_ok", [this] { close(); });
        labelTime = root().need<Label>("time_label");
        for (const char* part : {"time_label", "time_plate"}) root().need(part).setVisible(hasAnEnd(name));
    }
};

// An activity that sells something gets its shared offer dialog, and any other gets the generic
// one. Either way `closed` is called when the dialog closes.
std::shared_ptr<Object> makeGenericDialog(const Value& told, const Once<>& closed)
{
    std::string name = told["activity_name"].text();
    // The flag below is set on a copy, so the caller's table stays unchanged. Anything that is not
    // a table, such as missing data, is replaced by an empty one.
    Value data = told["data"].isTable() ? told["data"].deepCopy() : Value::table();
    // The client's own activities have no record, and so no end.
    if (!hasAnEnd(name) && ActivityCenterControl::getActivityID(name) < 10000)
        data.set("ignore_left_time", true);
    auto dialog = makeOfferDialog(name, data);
    if (!dialog) dialog = std::make_shared<GenericActivityDialog>(name, data);
    dialog->onClosed([closed](const Value&) { closed(); });
    return dialog;
}

// Builds the poster in the size that the caller asks for, or 321 by 255 without one. Only an
// activity with an end gets a countdown, and for others `time_node` stays empty.
std::shared_ptr<Object> makeGenericAdvert(const Value& told, const Once<>&)
{
    std::string name = told["activity_name"].text();
    Size size{static_cast<float>(told["data"]["width"].number(321)),
              static_cast<float>(told["data"]["height"].number(255))};
    auto poster = std::make_shared<ActivityPoster>(name, size);
    if (hasAnEnd(name)) {
        auto& time = poster->need("root.time_node").add(std::make_shared<CommonCountDownNode>());
        time.setName("countdown");
        // The name is captured by value, because the countdown can ask for the time left after
        // this function has returned.
        time.updateWithTime(
            [name] { return ActivityCenterControl::getInstance().getActivityLeftTime(name); });
    }
    return poster;
}

// The three advert names share one builder, as their posters differ only by name and size.
const ClassRegistry::Entry genericClasses[] = {
    {"Systems/Activity/Generic/ActivityDialog", makeGenericDialog},
    {"Systems/Activity/Generic/LobbyAd", makeGenericAdvert},
    {"Systems/Activity/Generic/StampsPassAdNode", makeGenericAdvert},
    {"Systems/Activity/Generic/FestivalAd", makeGenericAdvert},
};

} // namespace
