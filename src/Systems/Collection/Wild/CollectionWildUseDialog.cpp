/*
 * Lists the sets a wild card can help to complete, shows the cards of the chosen set and passes a
 * missing card on to the confirm dialog. The list of sets is fixed at construction, and list rows
 * are mapped to it by index. chooseSet() is the one place where the choice changes: it updates the
 * marks of the tiles, the name and the card slots. Separately, showStock() follows the number of
 * wild cards and closes the dialog when none is left.
 */
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/ListView.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Collection/Cards/CollectionCardItem.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/Collection/Guide/CollectionGuide.h"
#include "src/Systems/CommonUI/CommonCountDownNode.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/Popup.h"

#include <algorithm>

namespace {

/// The unlocked sets that lack a card, the fullest first.
std::vector<int> setsForWildCard()
{
    const CollectionControl& ctl = CollectionControl::getInstance();
    std::vector<int> sets;
    for (int set_idx = 1; set_idx <= ctl.getSetMaxCount(); ++set_idx)
        if (!ctl.isSetLocked(set_idx) && !ctl.isSetCompleted(set_idx)) sets.push_back(set_idx);
    // Compares the number of cards, not their share of the set. Sets with equal progress keep
    // their order: with 3, 7 and 7 cards, sets 1, 2 and 3 become 2, 3, 1.
    std::ranges::stable_sort(sets, std::greater(),
                             [&](int set_idx) { return ctl.getSetCurProgress(set_idx); });
    return sets;
}

/// Lets the player choose the card that a wild card becomes: first a set, then one of its missing cards.
class CollectionWildUseDialog : public CreatorNode {
public:
    CollectionWildUseDialog()
        : CreatorNode("collection/ui/collection_wild_use"), sets_(setsForWildCard()),
          list_(root().need<ListView>("centerNode.node_sets")), cards_(root().need("centerNode.node_card")),
          setName_(root().need<Label>("centerNode.label_name")),
          countdown_(root().need("node_countdown").add(std::make_shared<CommonCountDownNode>()))
    {
        setName_.shrinkToWidth(600);
        // List rows count from 1 and the vector from 0, hence the shift here and in chooseSet().
        list_.setRows(static_cast<int>(sets_.size()), 164, [this](int row, std::shared_ptr<Node> reuse) {
            return fillTile(sets_.at(static_cast<size_t>(row - 1)), std::move(reuse));
        });
        // Comes after setRows(), so that tiles which already exist get their mark; they were
        // filled while no set was chosen.
        if (!sets_.empty()) chooseSet(sets_.front());
        EventCenter::registerObjectEvent(
            EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { hide(); }, *this);
    }

protected:
    void onShow() override
    {
        showStock();
        // showStock() may just have hidden the dialog for want of wild cards, and then no guide
        // may start on it.
        if (isHiding() || CollectionControl::getInstance().getGuideStep(GuideType::card_wild) != 2) return;
        auto& guide = CollectionGuide::create(root().need("node_guide"), *this);
        guide.playIntroduction(GuideType::card_wild, 3);
    }

private:
    /// Runs again whenever a wild card expires.
    void showStock()
    {
        int count = CollectionStock::getWildCardCount();
        if (count == 0) return hide();
        root().need<Label>("label_count").setText("x" + std::to_string(count));
        // The end time is captured once for this countdown. When it runs out, showStock() is
        // called a second later and reads both the count and the next end time anew.
        countdown_.updateWithTime(
            [end = CollectionStock::getWildEndTs()] { return ServerClock::getTsLeftTimeNew(end); },
            [this] { run(sequence(delay(1), call([this] { showStock(); }))); });
    }

    // `tile` is null or a tile that may have shown another set. So name, icon, progress, mark and
    // click handler are all set on each call.
    std::shared_ptr<Node> fillTile(int set_idx, std::shared_ptr<Node> tile)
    {
        CollectionControl& ctl = CollectionControl::getInstance();
        constexpr float kIconScale = 0.52f;
        if (!tile) tile = CreatorUITools::getInstance().createUi("collection/ui/item_wild_set");
        tile->setName("wild_set_" + std::to_string(set_idx));
        auto& icon = tile->need<Sprite>("root.sprt_icon");
        // When the texture cannot be applied yet, the icon is registered to receive it after the
        // download.
        if (!ctl.applySetIconTexture(icon, set_idx, kIconScale))
            ctl.registerIconDownloadListener(icon, set_idx, kIconScale);
        tile->need<Label>("root.label_progress")
            .setText(std::to_string(ctl.getSetCurProgress(set_idx)) + "/" +
                     std::to_string(ctl.getSetTarProgress(set_idx)));
        markChosen(*tile, set_idx == chosenSet_);
        auto& button = tile->need<Button>("root.btn");
        button.setSwallows(false);
        button.setPressedNode(tile->need("root"));
        button.onClick([this, set_idx] { chooseSet(set_idx); });
        return tile;
    }

    static void markChosen(Node& tile, bool isChosen)
    {
        tile.need("root.chosen").setVisible(isChosen);
        tile.need("root.sprt_icon").setColor(isChosen ? Color{255, 255, 255} : Color{160, 160, 160});
    }

    void chooseSet(int set_idx)
    {
        // Stores the new set and compares the old one in a single step. Clicking the chosen set
        // again thus leaves the cards alone and does not build them anew.
        if (std::exchange(chosenSet_, set_idx) == set_idx) return;
        // Rows without a tile at the moment give null here; fillTile() marks them by chosenSet_
        // when their tile is made.
        for (size_t i = 0; i < sets_.size(); ++i)
            if (Node* tile = list_.cellAt(static_cast<int>(i + 1))) markChosen(*tile, sets_[i] == set_idx);
        setName_.setText(CollectionAlbum::getSetName(set_idx));
        for (int card_idx = 1; card_idx <= CollectionAlbum::getCardCountEachSet(); ++card_idx)
            showCard({set_idx, card_idx});
    }

    /// All cards show their pictures; those that the player has are dimmed and ticked.
    void showCard(CardInfo card)
    {
        using enum CollectionAlbum::CardState;
        // The real state decides about click, colour and tick, while the item below is always
        // given Owned so that it shows its picture.
        bool isMissing =
            CollectionControl::getInstance().getCardState(card.set_idx, card.card_idx) == Missing;
        Node& slot = cards_.need("slot_" + std::to_string(card.card_idx));
        // The slots are used again for every set, so the card of the set before has to go first or
        // the two would lie in one slot.
        if (Node* earlier = slot.find("card")) earlier->removeFromParent();
        auto& item = slot.add(std::make_shared<CollectionCardItem>(
                                  CollectionCardItem::Options{.set_idx = card.set_idx,
                                                              .card_idx = card.card_idx,
                                                              .state = Owned,
                                                              .enable_btn = isMissing,
                                                              .hide_btn = !isMissing,
                                                              .click_func = [this, card] { confirm(card); },
                                                              .parent = *this}),
                              -1);
        item.setName("card");
        item.setColor(isMissing ? Color{255, 255, 255} : Color{84, 76, 104});
        slot.need("owned").setVisible(!isMissing);
    }

    void confirm(CardInfo card)
    {
        // Must come before the popup, whose create() returns null when no card is chosen.
        CollectionControl::getInstance().setChooseWild(card);
        // Passes this dialog along, so that the confirm dialog can close both.
        CollectionPopups::popupWildConfirmDialog(OpenStyle::AtOnce, {{"chooser", shared_from_this()}});
    }

    std::vector<int> sets_;
    // 0 means none yet. Sets count from 1, so the first call of chooseSet() always gets past its
    // comparison.
    int chosenSet_ = 0;
    ListView& list_;
    Node& cards_;
    Label& setName_;
    CommonCountDownNode& countdown_;
};

const Popup<CollectionWildUseDialog> wildUsePopup("collection_wild_use_popup",
                                                  {"collection", "collection_pack"});

} // namespace
