#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Community/CommunityController.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/Popup.h"

namespace {

constexpr size_t kMost = 4;
constexpr float kPitch = 232;

void showCoins(Node& card, double coins)
{
    Node* group = card.find("coins_node");
    if (!group) return;
    group->setVisible(coins > 0);
    for (const char* name : {"coins_lbl", "lbl_coins"})
        if (auto* label = group->find<Label>(name)) {
            label->shrinkToWidth(label->width());
            label->setText(FONTS::format(coins, true));
        }
}

/// The day's cards, one below the other. A tap on a card's button closes the dialog.
class CommunityDialog : public CreatorNode {
public:
    CommunityDialog() : CreatorNode("commontips/ui/dialog")
    {
        auto cards = CommunityController::getInstance().cards();
        cards.resize(std::min(cards.size(), kMost));
        float y = kPitch * (static_cast<float>(cards.size()) - 1) / 2;
        for (const auto& card : cards) addCard(card).setPosition(0, std::exchange(y, y - kPitch));
        for (const char* leave : {"root.btn_close", "root.sprt_1"}) onClick(leave, [this] { hide(); });
    }

private:
    Node& addCard(const CommunityController::Card& card)
    {
        Node& shown =
            root()
                .need("node_item")
                .add(CreatorUITools::getInstance().createUi(std::string("commontips/ui/") + card.name));
        showCoins(shown, card.coins ? card.coins() : 0);
        auto& button = shown.need<Button>("buy_btn");
        button.onClick([this, &button, open = card.open] {
            open(button);
            hide();
        });
        return shown;
    }
};

/// The same on a page of the events center.
class ActivityCenterCommunity : public Node {
public:
    ActivityCenterCommunity() { std::make_shared<CommunityDialog>()->showInActivityCenter(*this); }
};

const Popup<CommunityDialog> communityPopup("community_dialog", {"commontips"});
const auto page =
    ClassRegistry::entryOf<ActivityCenterCommunity>("Systems/Community/ActivityCenterCommunity");

} // namespace
