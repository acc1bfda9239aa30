/*
 * Picks a card and opens the friend dialog for it. Asking goes straight to the page of cards;
 * sending starts at the page of sets, and CLICK_CARD_SET leads from there to the duplicates of one
 * set. Both pages exist from the start and showPage switches between them, so going back does not
 * build the sets again. Golden cards are left out in both directions, because the loops over a set
 * end at its first golden card.
 */
#include "engine/text/Label.h"
#include "engine/widgets/ListView.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Collection/Cards/CollectionCardItem.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/Popup.h"

namespace {

/// The player picks a card to ask for from all that are missing, or one to send: first its set, then one of
/// that set's duplicates.
class CollectionPickCardDialog : public CreatorNode {
public:
    using Purpose = CollectionControl::Purpose;

    explicit CollectionPickCardDialog(const Value& data)
        : CreatorNode("collection/ui/collection_pick_card"),
          isAsking_(data["purpose"] != Value(Purpose::Send)), sets_(root().need<ListView>("sets")),
          cards_(root().need<ListView>("cards")),
          back_(onClick("root.btn_back", [this] { showPage(sets_, "Choose a set"); }))
    {
        for (ListView* list : {&sets_, &cards_}) {
            list->setColumns(3);
            list->setSpacing(8, 8, 0);
        }
        if (isAsking_)
            showCards(missingCards(), "Which card are you missing?");
        else
            showSets();
    }

private:
    static constexpr float kSetHeight = 276, kCardHeight = 240;

    static std::vector<CardInfo> missingCards()
    {
        const auto& collection = CollectionControl::getInstance();
        std::vector<CardInfo> missing;
        // Stops at the first locked set, so the sets behind it are not looked at even if one of
        // them were open. A card counts as missing when the player holds 0 of it.
        for (int set = 1; set <= collection.getSetMaxCount() && !collection.isSetLocked(set); ++set)
            for (CardInfo card{set, 1}; !card.isGolden(); ++card.card_idx)
                if (collection.getCardNum(set, card.card_idx) == 0) missing.push_back(card);
        return missing;
    }

    void showPage(ListView& page, std::string_view hint)
    {
        for (ListView* list : {&sets_, &cards_}) list->setVisible(list == &page);
        // Asking has no page of sets to return to, so its cards get no back button.
        back_.setVisible(!isAsking_ && &page == &cards_);
        root().need<Label>("label_hint").setText(hint);
        // Relies on the rows of the page being set before this call.
        root().need("label_empty").setVisible(page.rowCount() == 0);
    }

    /// The sets with duplicates come first.
    void showSets()
    {
        auto& collection = CollectionControl::getInstance();
        std::vector<int> sets;
        for (const auto& [set_idx, duplicates] : collection.getDumpSetList()) sets.push_back(set_idx);
        auto canSend = [&](int set_idx) { return collection.isSetCanSend(set_idx); };
        // The partition is stable: within the sendable sets, and within the rest, the order of
        // getDumpSetList is kept.
        std::ranges::stable_partition(sets, canSend);
        // The builder holds a copy of the list, which is local to this method. Rows count from 1
        // and the vector from 0.
        sets_.setRows(static_cast<int>(sets.size()), kSetHeight,
                      [sets](int row, const std::shared_ptr<Node>&) { return makeSet(sets.at(row - 1)); });
        showPage(sets_, std::ranges::any_of(sets, canSend) ? "Choose a set"
                                                           : "No duplicates yet. Card packs bring them!");
        // Registered here and not in showPage, which runs at each change of page and would add the
        // listener again. When asking, the dialog does not react to the event.
        EventCenter::registerObjectEvent(
            EVENTNAMES::INBOX::CLICK_CARD_SET,
            [this](const Value& set) { showDuplicates(static_cast<int>(set["set_idx"].integer())); }, *this);
    }

    static std::shared_ptr<Node> makeSet(int set_idx)
    {
        const auto& collection = CollectionControl::getInstance();
        auto cell = CreatorUITools::getInstance().createUi("collection/ui/item_send_set");
        cell->setName("set_" + std::to_string(set_idx));
        // The tile can be null; the cell then shows without it, with its count still filled in.
        if (auto tile = collection.createSetItem(collection.convertSetIdx(set_idx),
                                                 CollectionControl::SetItemStyle::Picker))
            cell->need("node_tile").add(tile);
        // Counts copies, not kinds of cards: two spares of one card and one of another give "3 to
        // send". With none, the label stays empty.
        int spare = 0;
        for (CardInfo card{set_idx, 1}; !card.isGolden(); ++card.card_idx)
            spare += collection.getCardExtraCount(set_idx, card.card_idx);
        cell->need<Label>("label_spare").setText(spare > 0 ? std::to_string(spare) + " to send" : "");
        return cell;
    }

    // A card is listed once, however many spare copies of it there are. If the set has none,
    // showPage brings up the empty label.
    void showDuplicates(int set_idx)
    {
        std::vector<CardInfo> spare;
        for (CardInfo card{set_idx, 1}; !card.isGolden(); ++card.card_idx)
            if (CollectionControl::getInstance().getCardExtraCount(set_idx, card.card_idx) > 0)
                spare.push_back(card);
        showCards(spare, "Which card will you send?");
    }

    // Serves both purposes: the missing cards when asking, one set's duplicates when sending. New
    // rows replace those of the set that was opened before.
    void showCards(const std::vector<CardInfo>& cards, std::string_view hint)
    {
        cards_.setRows(static_cast<int>(cards.size()), kCardHeight,
                       [this, cards](int row, const std::shared_ptr<Node>&) {
                           // Copied out of the vector so that the click below keeps its own card.
                           CardInfo card = cards.at(row - 1);
                           auto item = std::make_shared<CollectionCardItem>(
                               CollectionCardItem::Options{.set_idx = card.set_idx,
                                                           .card_idx = card.card_idx,
                                                           .forbidden_new = true,
                                                           .forbidden_shiny = true,
                                                           .show_dump = true,
                                                           .enable_btn = true,
                                                           .click_func = [this, card] { pick(card); },
                                                           .parent = *this});
                           // The set is part of the name because the missing cards of several sets
                           // can share one list.
                           item->setName("card_" + std::to_string(card.set_idx) + "_" +
                                         std::to_string(card.card_idx));
                           return item;
                       });
        showPage(cards_, hint);
    }

    void pick(CardInfo card)
    {
        // The cards can still be tapped while the dialog closes; a second tap must not open a
        // second friend dialog.
        if (isHiding()) return;
        hide();
        if (isAsking_) return CollectionControl::popupAskCardDialog(card);
        CollectionControl::popupSendCardDialog(card);
    }

    bool isAsking_;
    ListView &sets_, &cards_;
    Button& back_;
};

const Popup<CollectionPickCardDialog> pickCardPopup("collection_pick_card_popup",
                                                    {"collection", "collection_pack"});

} // namespace
