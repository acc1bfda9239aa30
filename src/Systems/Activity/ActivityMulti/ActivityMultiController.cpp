/*
 * Works out which entries of a combo can be played and builds on that answer the package list, the
 * popup and the advert. The open entries are computed anew on each call, so two calls may differ
 * when an activity starts or ends between them. Whatever needs an entry's popup configuration goes
 * through popupOf, which has the popup prepared before it reads it.
 */
#include "src/Systems/Activity/ActivityMulti/ActivityMultiController.h"

#include "engine/core/Log.h"
#include "engine/widgets/Button.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/Systems/Activity/Generic/ActivityPoster.h"

#include <algorithm>

namespace ActivityMultiController {
namespace {

const PopupEntry& popupOf(const Entry& entry)
{
    // Must come first: the next line dereferences the lookup without a check.
    ActivityCenterControl::getInstance().preparePopup(entry.act, entry.popupCfg_key);
    return *PopupController::getInstance().getPopupDialogConfig(entry.popupCfg_key);
}

} // namespace

std::vector<Entry> getOpenComboConfig(std::string_view combo_name)
{
    auto combo =
        std::ranges::find(ActivityMultiConfig::combo_list, combo_name, &ActivityMultiConfig::Combo::name);
    // An unknown name gives the same empty list as a combo with nothing running.
    if (combo == ActivityMultiConfig::combo_list.end()) return {};
    std::vector<Entry> open = combo->entries;
    std::erase_if(
        open, [](const Entry& entry) { return !ActivityCenterControl::getInstance().canPlay(entry.act); });
    return open;
}

std::vector<PopupEntry::Package> getComboDownloadInfoList(std::string_view combo_name)
{
    std::vector<PopupEntry::Package> packages;
    for (const Entry& entry : getOpenComboConfig(combo_name))
        for (const auto& package : popupOf(entry).packages) packages.push_back(package);
    return packages;
}

std::shared_ptr<CreatorNode> createContentForSlot(const Entry& entry)
{
    const PopupEntry& popup = popupOf(entry);
    std::shared_ptr<CreatorNode> dialog;
    // A popup without packages passes this test and is made at once.
    if (std::ranges::all_of(popup.packages, std::cref(Ports::Packages::isHere)))
        errors::guard("combo", [&] {
            dialog = popup.create(entry.popupCfg_key, {{"from", ActivityBaseDialogCreator::kFromCombo},
                                                       {"ignore_left_time", true}});
        });
    return dialog;
}

void popupActivityMultiByComboName(std::string_view combo_name, Once<Value> callback)
{
    auto& popups = PopupController::getInstance();
    // One open entry needs no tabs, so its own popup is opened. With none or several the combo
    // dialog is asked for, and its creator returns null for none.
    if (auto open = getOpenComboConfig(combo_name); open.size() == 1) {
        popupOf(open[0]); // enters the generic one, where there is no other
        return popups.popupDialogDirectly(open[0].popupCfg_key, {{"from", Origin::kLobby}},
                                          std::move(callback));
    }
    popups.popupDialogDirectly("activity_multi", {{"combo_name", combo_name}}, std::move(callback));
}

std::shared_ptr<Node> createRecommendNode(std::string_view combo_name, Size size)
{
    auto advert = std::make_shared<Button>();
    advert->setName("combo");
    advert->setSize(size);
    advert->setFeedback(Button::Feedback::Grey);
    advert->add(std::make_shared<ActivityPoster>(combo_name, size))
        .setPosition(size.width / 2, size.height / 2);
    // The name is copied because the click may come after the text behind the caller's string_view
    // is gone.
    advert->onClick([name = std::string(combo_name)] { popupActivityMultiByComboName(name); });
    return advert;
}

} // namespace ActivityMultiController
