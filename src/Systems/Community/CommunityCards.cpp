/*
 * Builds up to four cards under a holder node, for the popup and for the events center's page.
 * Both go through addCommunityCards(), which takes the names from CommunityController, creates
 * each layout and wires its button. They differ in the holder and in the `opened` callback: the
 * popup hides itself, the page does nothing.
 */
#include "src/Systems/Community/CommunityCards.h"

#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Community/CommunityController.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/Popup/PopupController.h"

namespace {

constexpr size_t kMost = 4;
constexpr float kPitch = 232;

void showCoins(Node& card, double coins)
{
    // A layout without this group is left as it is. With it, an amount of 0 or less hides the
    // group.
    Node* group = card.find("coins_node");
    if (!group) return;
    group->setVisible(coins > 0);
    for (const char* name : {"coins_lbl", "lbl_coins"})
        if (auto* label = group->find<Label>(name)) {
            label->shrinkToWidth(label->width());
            label->setText(FONTS::format(coins, true));
        }
}

class CommunityDialog : public CreatorNode {
public:
    CommunityDialog() : CreatorNode("commontips/ui/dialog")
    {
        addCommunityCards(root().need("node_item"), [this] { hide(); });
        for (const char* leave : {"root.btn_close", "root.sprt_1"}) onClick(leave, [this] { hide(); });
    }
};

/// The same on a page of the events center.
class ActivityCenterCommunity : public Node {
public:
    ActivityCenterCommunity()
    {
        addCommunityCards(*this, [] {});
    }
};

const Popup<CommunityDialog> communityPopup("community_dialog", {"commontips"});
const auto page =
    ClassRegistry::entryOf<ActivityCenterCommunity>("Systems/Community/ActivityCenterCommunity");

} // namespace

void addCommunityCards(Node& holder, const std::function<void()>& opened)
{
    auto names = CommunityController::getInstance().cards();
    names.resize(std::min(names.size(), kMost));
    // Centers the column on the holder: four cards give 232 * 3 / 2 = 348, so they stand at 348,
    // 116, -116 and -348.
    float top = kPitch * static_cast<float>(names.size() - 1) / 2;
    for (size_t i = 0; i < names.size(); ++i) {
        Node& card = holder.add(CreatorUITools::getInstance().createUi("commontips/ui/" + names[i]));
        card.setPosition(0, top - kPitch * static_cast<float>(i));
        showCoins(card, CommunityController::coins(names[i]));
        // Name and callback are captured by value, since `names` is gone by the time of a tap.
        card.need<Button>("buy_btn").onClick([name = names[i], opened] {
            CommunityController::open(name);
            opened();
        });
    }
}
