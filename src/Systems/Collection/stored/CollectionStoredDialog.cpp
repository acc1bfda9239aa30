/*
 * Shows the stored packs as a centred row of cells and, depending on the lock, offers either to
 * open them or just to close. Opening sends one request; its prize fades the dialog out and flies
 * from the place of the cells, and the end of that flight hides the dialog. The result starts as
 * false and is cleared when an accepted prize is about to be shown, so every earlier way out
 * reports false.
 */
#include "src/Event/EventCenter.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/CommonRewards/RewardCell.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

/// The packs that were won while the collection was locked. Once it is unlocked, they are opened here. It
/// closes without a result after their cards have been shown, and with false while they stay stored.
class CollectionStoredDialog : public CreatorNode {
public:
    CollectionStoredDialog() : CreatorNode("collection_stored/ui/collection_stored_pack")
    {
        setResult(false);
        addCells();
        // Read once, so that the visible part, the button's label and its action agree even if the
        // lock changes while the dialog is open.
        bool isUnlock = ctl_.isUnlock();
        root().need("node_stored").setVisible(!isUnlock);
        root().need("node_unlock").setVisible(isUnlock);
        auto goOn = [this, isUnlock] { isUnlock ? open() : hide(); };
        UICommonButton::create(root().need(isUnlock ? "node_unlock.btn_open" : "node_stored.btn_main"),
                               {isUnlock ? "OPEN" : "OK", goOn});
        // A tap on the mask does the same as the main button. It is placed at -1 to lie below the
        // other buttons, which would otherwise lose their taps to it.
        Button& anywhere = onClick("root.mask", goOn);
        anywhere.setFeedback(Button::Feedback::None);
        anywhere.setZ(-1);
        // Unlike the mask, this just closes, even when the packs could be opened.
        onClick("root.btn_close", [this] { hide(); });
    }

private:
    void addCells()
    {
        constexpr float kPitch = 178;
        Value counts = ctl_.getStoredCardPack();
        Rewards packs = {{RewardKind::CardPack, counts[1].number(), "1"},
                         {RewardKind::CardPack, counts[2].number(), "2"},
                         {RewardKind::WildCard, counts[3].number()}};
        // Has to happen before the row is centred, since the start position depends on how many
        // kinds are left.
        std::erase_if(packs, [](const Reward& pack) { return pack.amount <= 0; });
        // Centres the row on 0: three packs stand at -178, 0 and 178, two at -89 and 89.
        float x = -kPitch * (static_cast<float>(packs.size()) - 1) / 2;
        std::vector<Node*> cells;
        for (const Reward& pack : packs) {
            Node& cell =
                root()
                    .need("node_collection")
                    .add(CreatorUITools::getInstance().createUi("collection_stored/ui/item_stored_pack"));
            // exchange() returns the position of this cell and moves x on to the next.
            cell.setPosition(std::exchange(x, x + kPitch), 0);
            cell.need("node_reward")
                .add(std::make_shared<RewardCell>(pack, RewardCell::Style{.size = 176, .icon_scale = 1.2f}));
            cells.push_back(&cell);
        }
        ActionTools::popupSuccessively(cells, 0.15, 0.1);
    }

    void open()
    {
        // Prevents a second request while the first is under way; the failure callback may enable
        // the buttons again.
        enableButtons(false);
        Handle<CollectionStoredDialog> self(*this);
        // The event is sent even if the dialog has gone meanwhile, as it does not depend on the
        // dialog. The cards need it to be there and not hiding.
        ctl_.sendCollectPack({[self](const Prize& prize) {
                                  EventCenter::pushEvent(EVENTNAMES::COLLECTION::UPDATE_FOOTER_RED);
                                  if (self && !self->isHiding()) self->showCards(prize);
                              },
                              [self] {
                                  if (!self || self->isHiding()) return;
                                  // After a failure the player can try again if packs can still be
                                  // stored; otherwise the dialog closes with its result still
                                  // false.
                                  CollectionControl::checkCanStored() ? self->enableButtons(true)
                                                                      : self->hide();
                              }});
    }

    /// The dialog stays, unseen, so that its owner goes on only after the cards.
    void showCards(const Prize& prize)
    {
        if (prize.isRefused()) return hide();
        // Set before the flight starts, so that a close during the flight no longer reports the
        // packs as stored.
        setResult({});
        ActionTools::graduallyHide(root());
        hideMask(0.3);
        isPlayCommonMusicClose = false;
        prize.flyFrom(root().need("node_collection"), [this] { hide(); }, {.chain = {.from = "stored"}});
    }

    CollectionControl& ctl_ = CollectionControl::getInstance();
};

const Popup<CollectionStoredDialog> storedPacksPopup("CollectionStoredDialog", {"collection_stored"});

} // namespace
