#include "engine/draw/Sprite.h"
#include "engine/scene/Stage.h"
#include "engine/text/Label.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/FONTS.h"
#include "src/Model/User.h"
#include "src/Systems/CommonRewards/RewardFlight.h"
#include "src/Systems/FortuneChest/FortuneChestController.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/CreatorUI/CreatorLayout.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/PopupController.h"

namespace {

constexpr const char* kRewards = "commonpics/commonRewards/";

std::string chestPicture(const Value& chest)
{
    int64_t quality = std::clamp<int64_t>(chest["quality"].integer(1), 1, 6);
    return std::string(kRewards) + "chest_" + std::to_string(quality) + ".png";
}

/// What lay in the chest. A tap anywhere collects it; it is paid as well when the screen closes under it.
class CollectRewards : public CreatorNode {
public:
    CollectRewards(const Value& chest, const Value& prize)
        : CreatorNode("fortune_chest/ui/collect_rewards"), prize_(prize)
    {
        for (int i = 1; i <= 4; ++i) root().need("logo_node.logo_" + std::to_string(i)).setVisible(false);
        root().need("chest_node").add(std::make_shared<Sprite>(chestPicture(chest)));
        Node& cells = root().need("reward_items_node.layout_node");
        addCell(cells, "coins", FONTS::format(prize["coins"].number()));
        addCell(cells, "chips", FONTS::format(prize["chips"].number()));
        auto& row = CreatorLayout::on(cells);
        row.setType(CreatorLayout::Row);
        row.setResize(1);
        row.setSpacingX(40);
        row.updateLayout();
        cells.setScale(1.4f);
        onClick("root.btn_collect", [this] { fly(); });
    }

protected:
    void onExit() override
    {
        pay();
        CreatorNode::onExit();
    }

private:
    static void addCell(Node& cells, const std::string& kind, const std::string& amount)
    {
        Node& cell = cells.add(CreatorUITools::getInstance().createUi("fortune_chest/ui/reward_item"));
        cell.setName(kind);
        cell.setSize({148, 148});
        Node& root = cell.need("root");
        root.setPosition(74, 74);
        root.need<Sprite>("icon_node.common_icon").setPicture(kRewards + kind + ".png");
        root.need<Label>("num_label").setText(amount);
        root.need("ball_max_node").setVisible(false);
    }

    void fly()
    {
        enableButtons(false);
        auto prize = std::exchange(prize_, {});
        double seconds = RewardFlight::commonShowRewards(prize, root().need("reward_items_node.layout_node"),
                                                         &Stage::shared().overlay());
        run(sequence(::delay(seconds), call([this] { hide(); })));
    }

    void pay()
    {
        Value prize = std::exchange(prize_, {});
        User::getInstance().addCoins(prize["coins"].number());
        User::getInstance().addChips(prize["chips"].number());
    }

    Value prize_;
};

/// The chest that was won.
class ChestDialog : public CreatorNode {
public:
    explicit ChestDialog(const Value& chest) : CreatorNode("fortune_chest/ui/get_chest_dialog"), chest_(chest)
    {
        root().need<Sprite>("effect_node.chest_node.chest").setPicture(chestPicture(chest));
        onClick("root.effect_node.footer_node.left_node.open_btn", [this] { open(); });
        onClick("root.effect_node.footer_node.right_node.btn",
                [] { PopupController::getInstance().popupDialogDirectly("fortune_chest_rules"); });
    }

protected:
    void playShow() override { root().need("effect_node").component<Animation>()->playCurrent(); }
    bool closesOnBack() const override { return false; }

private:
    void open()
    {
        enableButtons(false);
        auto opened = [self = Handle<ChestDialog>(*this)](const Value& prize) {
            if (self) self->showPrize(prize);
        };
        auto failed = [self = Handle<ChestDialog>(*this)] {
            if (self) self->enableButtons(true);
        };
        FortuneChestController::getInstance().collect({opened, failed});
    }

    /// Whoever waits for this dialog waits for the prize too.
    void showPrize(const Value& prize)
    {
        if (!prize.empty()) {
            auto rewards = std::make_shared<CollectRewards>(chest_, prize);
            rewards->onClosed(takeClosed());
            rewards->show();
        }
        hide();
    }

    Value chest_;
};

/// Two pages about where chests come from and what is in them.
class ChestRules : public CreatorNode {
public:
    ChestRules() : CreatorNode("fortune_chest/ui/rules") {}
};

const ClassRegistry::Entry chest("Systems/FortuneChest/ChestDialog", [](const Value& data, const Once<>&) {
    return std::make_shared<ChestDialog>(data);
});
const auto rules = ClassRegistry::entryOf<ChestRules>("Systems/FortuneChest/ChestRules");

} // namespace
