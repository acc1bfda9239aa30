/*
 * Builds the combo dialog and registers it with the PopupController under `activity_multi`. The
 * creator reads the combo's open entries and hands them to the dialog, which makes one tab for
 * each of them. A chosen tab leads to onSelectToggleChanged, which creates that activity's popup
 * on first need and has the page host show it; a step from the host goes through the tabs as well.
 * `current_` and `pages_` carry the state between choices.
 */
#include "engine/draw/Sprite.h"
#include "engine/widgets/Button.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/ActivityCenter/PageHost.h"
#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/Systems/Activity/ActivityMulti/ActivityMultiController.h"
#include "src/Systems/Activity/Generic/ActivityLook.h"
#include "src/UI/CreatorUI/CreatorToggleBtn.h"
#include "src/UI/CreatorUITools.h"

namespace {

/// A tab for each running activity of a combo, which hosts that activity's own popup. When one of them
/// closes, the combo does. It never closes by itself.
class ActivityMultiDialog : public ActivityBaseDialogCreator {
public:
    // The order of the fields matters here: `open` has been moved from by the time `pages_` is
    // sized, so the size is taken from `entries_`.
    explicit ActivityMultiDialog(std::vector<ActivityMultiController::Entry> open)
        : ActivityBaseDialogCreator("activity_multi", "activity_common/ui/combo",
                                    {{"ignore_left_time", true}}),
          entries_(std::move(open)), pages_(entries_.size()),
          host_(root().need("content").add(
              std::make_shared<PageHost>([this](int step) { tabs_.switchToPage(current_ + step); }))),
          tabs_(root().need("tabs").attach(std::make_shared<CreatorToggleBtn>()))
    {
        host_.setSize({720, 1130});
        std::vector<Button*> toggles;
        // `toggles.size()` is read before the push, so the places run 0, 1, 2.
        for (const auto& entry : entries_) toggles.push_back(&createToggleItem(entry, toggles.size()));
        tabs_.reload({.toggles = toggles, .chosen = [this](int page) { onSelectToggleChanged(page); }});
        // Page 1 is shown from the start. Should the tabs have chosen it already, the repeat
        // returns at once.
        onSelectToggleChanged(1);
        // Hosted dialogs ask to close as pages of the events center do.
        EventCenter::registerObjectEvent(
            EVENTNAMES::ACTIVITY_CENTER::CLOSE, [this](const Value&) { hide(); }, *this);
    }

private:
    void launchCountDown() override {}

    Button& createToggleItem(const ActivityMultiController::Entry& entry, size_t place)
    {
        Node& tab =
            root().need("tabs").add(CreatorUITools::getInstance().createUi("activity_common/ui/combo_tab"));
        tab.setName("tab_" + std::to_string(place + 1));
        // Three tabs stand at x = 82.5, 252.5 and 422.5.
        tab.setPosition(82.5f + 170 * static_cast<float>(place), 0);
        ActivityLook look = ActivityLook::of(entry.act);
        tab.need<Sprite>("toggle_btn.motif").setPicture(ActivityLook::pictureOf(look.motif));
        tab.need<Sprite>("toggle_btn.second_motif").setPicture(ActivityLook::pictureOf(look.secondMotif));
        return tab.need<Button>("toggle_btn");
    }

    void onSelectToggleChanged(int page_index)
    {
        if (std::exchange(current_, page_index) == page_index) return;
        Handle<Node>& page = pages_[page_index - 1];
        // A popup that could not be made leaves the handle empty, so the next choice of this tab
        // tries again, for example after its package has come.
        if (!page)
            if (auto dialog = ActivityMultiController::createContentForSlot(entries_[page_index - 1]))
                page = host_.addPage(dialog);
        host_.showPage(page.get());
    }

    const std::vector<ActivityMultiController::Entry> entries_;
    std::vector<Handle<Node>> pages_;
    PageHost& host_;
    CreatorToggleBtn& tabs_;
    // Pages count from 1, so 0 means that none has been chosen and the first choice is not taken
    // for a repeat.
    int current_ = 0;
};

// Initialising this constant is what runs the registration.
const bool comboPopup = [] {
    auto create = [](const std::string&, const Value& data) -> std::shared_ptr<CreatorNode> {
        auto open = ActivityMultiController::getOpenComboConfig(data["combo_name"].text());
        return open.empty() ? nullptr : std::make_shared<ActivityMultiDialog>(std::move(open));
    };
    auto packagesFor = [](const Value& data) {
        return ActivityMultiController::getComboDownloadInfoList(data["combo_name"].text());
    };
    // The page host's loading picture is the events center's.
    PopupController::declare("activity_multi",
                             {create,
                              {{"system", "activity_center"}, {"system", "activity_common"}},
                              PopupEntry::Mode::WaitCanSkip,
                              packagesFor});
    return true;
}();

} // namespace
