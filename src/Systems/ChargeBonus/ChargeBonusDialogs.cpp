#include "src/Common/ClassRegistry.h"
#include "src/Systems/ChargeBonus/BoosterTime.h"
#include "src/Systems/ChargeBonus/ChargeBonusController.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

/// A dialog that only tells of boosters: its buttons close it.
class BoosterDialog : public CreatorNode {
protected:
    explicit BoosterDialog(const std::string& layout) : CreatorNode("charge_bonus/ui/" + layout)
    {
        closer = Closer::closeDialog;
        UICommonButton::create(root().need("collect"), {"LET'S PLAY", [this] { hide(); }});
        if (root().find("btn_close"))
            onClick("root.btn_close", [this] { hide(); }).setFeedback(Button::Feedback::Grey);
    }

    /// The popup closes at the booster's end. A page stays until the events center is rebuilt.
    void countDownTo(double endTs)
    {
        showBoosterTime(root().need<Label>("time_node.time_label"), endTs, [this] {
            if (!isFromActivityCenter()) hide();
        });
    }
};

/// Thanks the player for the first purchase. Showing it starts the boosters. The data's function `event` is
/// called when it closes.
class ChargeBonusDialog : public BoosterDialog {
public:
    explicit ChargeBonusDialog(const Value& data)
        : BoosterDialog(ChargeBonusController::hasLockedThemes() ? "tip_pop" : "tip_pop_xp"),
          event_(data["event"])
    {
    }

    void show(double delay) override
    {
        BoosterDialog::show(delay);
        if (isRunning()) ChargeBonusController::getInstance().startBoosters(); // not while the game ends
    }

private:
    void onClose() override { event_(); }

    Value event_;
};

class AllUnLockDialog : public BoosterDialog {
public:
    AllUnLockDialog() : BoosterDialog("all_unlock_pop")
    {
        countDownTo(ChargeBonusController::getInstance().getAllThemeUnlockEndTs());
    }
};

class ExpDoubleDialog : public BoosterDialog {
public:
    ExpDoubleDialog() : BoosterDialog("exp_double_pop")
    {
        countDownTo(ChargeBonusController::getInstance().getDoubleExpEndTs());
    }
};

template <class Body>
std::shared_ptr<Object> makeBoosterPage(const Value&, const Once<>&)
{
    auto page = std::make_shared<Node>();
    page->setScale(0.95f);
    std::make_shared<Body>()->showInActivityCenter(*page);
    return page;
}

const Popup<ChargeBonusDialog> chargeBonusPopup("ChargeBonusDialog", {"charge_bonus"});
const Popup<AllUnLockDialog> allUnLockPopup("AllUnLockDialog", {"charge_bonus"});

const ClassRegistry::Entry boosterPages[] = {
    {"Systems/ChargeBonus/AllUnLockMission", makeBoosterPage<AllUnLockDialog>},
    {"Systems/ChargeBonus/ExpDoubleMission", makeBoosterPage<ExpDoubleDialog>},
};

} // namespace
