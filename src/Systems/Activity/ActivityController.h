#pragma once

#include "src/Common/Once.h"
#include "src/Network/Controller.h"

class Node;

/// What the registry's rows and tables ask of an activity's controller. They find it by the activity's name,
/// so the registry includes no feature. Most events derive from BaseActController instead.
class ActivityController : public Controller {
public:
    /// From now on the hub's getController() answers with this one.
    explicit ActivityController(std::string activityName);

    const std::string& getActivityName() const { return activityName_; }
    int getActId() const { return actId_; }
    virtual bool isEmptyData() const { return activity(actId_).empty(); }
    virtual bool checkIsActActive() const;

    /// The dialog that advertises the activity.
    virtual void openPromoDialog(const Value& data = {}, Once<Value> callback = {}) = 0;
    /// `data.style` 1 opens it at once.
    virtual void openMainDialog(const Value& data = {}, Once<Value> callback = {}) = 0;
    /// Null when there is none. `data` has the slot's `width` and `height`.
    virtual std::shared_ptr<Node> createLobbyAd(const Value& data) = 0;
    /// Its icon for the sidebar, a BaseTipItem: the package's "SidebarItem", or else the generic one.
    virtual std::shared_ptr<Node> createSideBar();
    /// A mini-game's screen; `overlap` opens it above other dialogs.
    virtual void showDialog(const Value& data, Once<Value> callback, bool overlap);
    /// For a game that is played in a scene of its own.
    virtual void enterGameScene() { openMainDialog({{"style", 1}}); }

    // --- Events with a reward theme ---
    virtual bool checkRemindPlay() const { return false; }
    virtual bool checkResumeFeature() const { return false; }
    virtual void openTipDialog() {}

    // --- Passes ---
    /// The points that the latest reply has earned.
    virtual void setCollectPointNum(double /*points*/) {}
    virtual bool checkShowNotifyDialog(const std::string& /*tag*/) const { return false; }
    virtual void showPassNotifyDialog(const Value& /*data*/) {}
    /// The bubble of its tip beside the sidebar; null for the generic one.
    virtual std::shared_ptr<Node> createSideTipNode(const Value& /*data*/) { return nullptr; }

    // --- Offers ---
    virtual bool checkActHasValidCollectData() const { return false; }
    virtual bool checkCanPopupOnEnterLobby() const { return false; }

private:
    std::string activityName_;
    int actId_;
};
