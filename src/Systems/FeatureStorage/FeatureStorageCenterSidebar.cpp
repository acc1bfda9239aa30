/*
 * Shows in the sidebar whether features are stored, and opens their center from the icon or from a
 * tip. The count comes from `FeatureStorageController` each time and is not kept here. An update
 * event or the sidebar's showing refreshes the red point and the icon's state, while the lobby's
 * ready event brings up the tip.
 */
#include "src/Systems/FeatureStorage/FeatureStorageCenterSidebar.h"

#include "engine/widgets/Button.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/CurrentScene.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/FeatureStorage/FeatureStorageController.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Popup/PopupController.h"

static const auto storageIcon = ClassRegistry::entryOf<FeatureStorageCenterSidebar>(
    "Systems/Activity/ActivityCenter/FeatureStorageCenterSidebar");

FeatureStorageCenterSidebar::FeatureStorageCenterSidebar()
    : BaseTipItem("feature_storage_center/ui/sidebar_item"), tip_(root().need("Node_Feature.Node_Tip"))
{
    // Gets the function and not a number, so the count can be asked for again.
    registerRedPoint({.func = FeatureStorageController::getFeatureListNum});
    updateWithData();
    tip_->need<Button>("enter_btn").onClick([] {
        Jukebox::playMusic("common_btn_open");
        PopupController::getInstance().popupDialogDirectly(FeatureStorageController::kPopup);
    });
    EventCenter::registerObjectEvent(
        EVENTNAMES::LOBBY::ON_STAGE_READY, [this](const Value&) { showTip(); }, *this);
    EventCenter::registerObjectEvent(
        EVENTNAMES::QUEST::UPDATE_FEATURE_LIST, [this](const Value&) { refresh(); }, *this);
}

void FeatureStorageCenterSidebar::on_enter_btn_clicked()
{
    // `setEnterBtnEnable` can make the button touchable by itself, so the flag is tested here as
    // well.
    if (disable) return;
    Jukebox::playMusic("common_btn_open_music");
    PopupController::getInstance().popupDialogDirectly(FeatureStorageController::kPopup);
}

void FeatureStorageCenterSidebar::setBoxBtnEnable(bool spin_or_feature)
{
    disable = spin_or_feature;
    setEnterBtnEnable(!disable);
    root().setColor(disable ? Color{224, 224, 224} : Color{255, 255, 255});
}

void FeatureStorageCenterSidebar::setEnterBtnEnable(bool able)
{
    root().need<Button>("enter_btn").setTouchable(able);
}

void FeatureStorageCenterSidebar::refresh()
{
    // Both depend on the same count and are updated together, lest the number and the picture
    // disagree.
    updateBaseRedPoint();
    updateWithData();
}

void FeatureStorageCenterSidebar::updateWithData()
{
    bool hasFeatures = FeatureStorageController::getFeatureListNum() > 0;
    root().need("Node_Feature").setVisible(hasFeatures);
    root().need("Node_UnFeature").setVisible(!hasFeatures);
}

void FeatureStorageCenterSidebar::showTip()
{
    constexpr double kShown = 5;
    // No tip inside a theme or when nothing is stored. The handle is tested because the tip may
    // leave this node for the bubble layer.
    if (!tip_ || CurrentScene::inTheme() || FeatureStorageController::getFeatureListNum() == 0) return;
    ActivitySidebarController::getInstance().addBubbleTip(*tip_);
    // The callback holds the tip's handle rather than `this`, as the tip lies on another layer by
    // then.
    ActionTools::scaleShow(*tip_, 0, 0.3, [tip = tip_] { ActionTools::scaleHide(*tip, kShown); });
}
