/*
 * Shows the chosen card, tells whether it would complete its set, and sends the exchange when the
 * player confirms. The choice has to be stored in CollectionControl before the popup opens, since
 * create() takes the card from there, and closing clears it again. Whatever the outcome of the
 * request, this dialog and the chooser are hidden; an accepted exchange then opens the dialog that
 * presents the card.
 */
#include "engine/text/Label.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Collection/Cards/CollectionCardItem.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

/// Asks whether a wild card should become the chosen card (getChooseWild()), and makes the exchange. The
/// dialog in `chooser` closes with this one once the server was asked, since what it offers is out of date.
class CollectionWildConfirmDialog : public CreatorNode {
public:
    CollectionWildConfirmDialog(CardInfo card, Handle<CreatorNode> chooser)
        : CreatorNode("collection/ui/collection_wild_confirm"), card_(card), chooser_(std::move(chooser))
    {
        root()
            .need("node_card")
            .add(std::make_shared<CollectionCardItem>(
                CollectionCardItem::Options{.set_idx = card.set_idx,
                                            .card_idx = card.card_idx,
                                            .state = CollectionAlbum::CardState::Owned,
                                            .use_shiny = true,
                                            .hide_btn = true}));
        // The card is not yet counted in the progress, hence the 1: at 8 of 9 cards this one is
        // the last.
        bool isLast = CollectionControl::getInstance().getSetCurProgress(card.set_idx) + 1 ==
                      CollectionAlbum::getSetTarProgress(card.set_idx);
        root().need("label_completes").setVisible(isLast);
        ActionTools::respirationNode(root().need("arrow"));
        UICommonButton::create(root().need("node_confirm"), {"CONFIRM", [this] { consume(); }});
        EventCenter::registerObjectEvent(
            EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { hide(); }, *this);
    }

    // Returns null when no card is chosen. Otherwise the dialog gets its own copy of the card, so
    // it does not depend on the stored choice afterwards.
    static std::shared_ptr<CreatorNode> create(const Value& params)
    {
        std::optional<CardInfo> card = CollectionControl::getInstance().getChooseWild();
        if (!card) return nullptr;
        return std::make_shared<CollectionWildConfirmDialog>(*card, params["chooser"].object<CreatorNode>());
    }

protected:
    void onClose() override { CollectionControl::getInstance().clearChooseWild(); }

private:
    void consume()
    {
        // The buttons are not enabled again, because success, refusal and failure all end in
        // leave().
        enableButtons(false);
        // Holds handles by value and not `this`, so it can still run when either dialog has gone
        // before the reply.
        auto leave = [dialogs = std::array{Handle<CreatorNode>(*this), chooser_}] {
            for (const auto& dialog : dialogs)
                if (dialog) dialog->hide();
        };
        // The dialogs are hidden before the result is looked at, so a refusal closes them as well
        // and merely skips the card popup.
        auto answered = [leave](const Prize& prize) {
            leave();
            if (prize.isRefused()) return;
            // The prize checks the balance when it ends, so it has to outlive the coins of a completed set.
            CollectionControl::getInstance().popupCollectPackDialog(
                OpenStyle::AtOnce,
                {{"data", prize.cardData()}, {"from", "wild"}, {"is_direct", true}, {"not_fly", true}},
                [prize] {});
        };
        CollectionControl::getInstance().sendConsumeWildCard(card_, {answered, leave});
    }

    CardInfo card_;
    Handle<CreatorNode> chooser_;
};

const Popup<CollectionWildConfirmDialog> wildConfirmPopup("collection_wild_confirm_popup",
                                                          {"collection", "collection_pack"},
                                                          CollectionWildConfirmDialog::create);

} // namespace
