/*
 * Shows up to four of the day's cards, as a popup and inside the events center. showCards()
 * empties the holder and builds the column again from CommunityController::cards(), and addCard()
 * either wires a card's button or puts a countdown in its place. When a countdown ends,
 * showCards() runs again, so that order and state of the cards are fresh.
 */
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Community/CommunityController.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Labels/LabelMaker.h"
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

/// The day's cards, one below the other. A tap on a card's button closes the dialog. A card that pays again
/// later is grey, and tells when.
class CommunityDialog : public CreatorNode {
public:
    CommunityDialog() : CreatorNode("commontips/ui/dialog")
    {
        onClick("root.btn_close", [this] { hide(); });
        showCards();
    }

private:
    void showCards()
    {
        root().need("node_item").removeAllChildren();
        auto cards = CommunityController::getInstance().cards();
        cards.resize(std::min(cards.size(), kMost));
        // Cast before the subtraction, so that an empty list gives -1 and not a wrapped unsigned
        // number. Three cards stand at 232, 0 and -232.
        float y = kPitch * (static_cast<float>(cards.size()) - 1) / 2;
        for (const auto& card : cards) addCard(card).setPosition(0, std::exchange(y, y - kPitch));
    }

    Node& addCard(const CommunityController::Card& card)
    {
        Node& shown =
            root()
                .need("node_item")
                .add(CreatorUITools::getInstance().createUi(std::string("commontips/ui/") + card.name));
        // A card that names no amount gets 0, which hides its coins group.
        showCoins(shown, card.coins ? card.coins() : 0);
        auto& button = shown.need<Button>("buy_btn");
        if (card.isWaiting()) {
            shown.setGrey(true);
            button.setVisible(false);
            addWait(shown, button.position(), card.wait);
            return shown;
        }
        // `open` is copied, since the list of cards is local to showCards().
        button.onClick([this, &button, open = card.open] {
            hide(); // first, since it may lie over the store
            open(button);
        });
        return shown;
    }

    void addWait(Node& card, Vec2 place, double (*wait)())
    {
        Label& time = card.add(LabelMaker::create("commonfonts/Glober_Heavy.ttf", "", 34));
        time.setName("wait");
        time.setPosition(place);
        time.setAlign(HAlign::Center, VAlign::Center);
        time.setOutline({30, 14, 60}, 3);
        // showCards() removes this label, so it runs as an action of the dialog and not inside the
        // label's own callback.
        CountDownLabel::start(time, wait, [this] { run(call([this] { showCards(); })); });
    }
};

/// The same on a page of the events center.
class ActivityCenterCommunity : public Node {
public:
    // The pointer made here is temporary, so the dialog lives on only through what
    // showInActivityCenter() keeps.
    ActivityCenterCommunity() { std::make_shared<CommunityDialog>()->showInActivityCenter(*this); }
};

const Popup<CommunityDialog> communityPopup("community_dialog", {"commontips"});
const auto page =
    ClassRegistry::entryOf<ActivityCenterCommunity>("Systems/Community/ActivityCenterCommunity");

} // namespace
