#include "engine/draw/Sprite.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/FortuneChest/FortuneChestController.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/Popup.h"

namespace {

std::string chestPicture(const Value& chest)
{
    int64_t quality = std::clamp<int64_t>(chest["quality"].integer(1), 1, 6);
    return "commonpics/commonRewards/chest_" + std::to_string(quality) + ".png";
}

void addChestFrame(Node& behind)
{
    Node& frame =
        behind.add(CreatorUITools::getInstance().createUi("fortune_chest/ui/reward_item")).need("root");
    for (const char* placeholder : {"icon_node", "ball_max_node", "num_label"})
        frame.need(placeholder).setVisible(false);
}

/// Shows what lay in the chest. A tap anywhere collects it.
class CollectRewards : public CreatorNode {
public:
    CollectRewards(const Value& chest, const Prize& prize) : CreatorNode("fortune_chest/ui/collect_rewards")
    {
        for (int i = 1; i <= 4; ++i) root().need("logo_node.logo_" + std::to_string(i)).setVisible(false);
        root().need("chest_node").add(std::make_shared<Sprite>(chestPicture(chest)));
        Node& cells = root().need("reward_items_node.layout_node");
        cells.setScale(1.4f);
        CommonRewardLayout::fill(cells, prize.rewards(),
                                 {.cell = {.decorate = addChestFrame}, .spacing = 40, .maxWidth = 470});
        onClick("root.btn_collect", [this, &cells, prize] {
            enableButtons(false);
            prize.flyFrom(cells, [this] { hide(); });
        });
    }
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
        auto opened = [self = Handle<ChestDialog>(*this)](const Prize& prize) {
            if (self) self->showPrize(prize);
        };
        auto failed = [self = Handle<ChestDialog>(*this)] {
            if (self) self->enableButtons(true);
        };
        FortuneChestController::getInstance().collect({opened, failed});
    }

    /// The close callback goes on to the dialog of the prize.
    void showPrize(const Prize& prize)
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

const Popup<ChestDialog> chestPopup("fortune_chest_collect", {"fortune_chest"});
const Popup<ChestRules> chestRulesPopup("fortune_chest_rules", {"fortune_chest"});

} // namespace
