/*
 * Opens the collection's dialogs and sees to it that what follows a reward comes in order. The
 * pages go through openIfAvailable() or openInStyle() to the popup controller. A pack or gift
 * first passes thenSeasonPrize(), which registers the reply's coins in `cardPrizes_` and returns
 * the close callback that may show the season's prize. While that callback lives, the dialogs of
 * completed sets find their coins through cardPrizeOf().
 */
#include "src/Systems/Collection/CollectionPopups.h"

#include "engine/scene/Stage.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/Collection/Cards/WonCard.h"
#include "src/Systems/Collection/CollectionBlock.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/Popup/HandsFree.h"
#include "src/UI/Popup/MayOpen.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupController.h"

#include <set>

namespace {

constexpr const char* kStoredPopup = "CollectionStoredDialog";

void openInStyle(OpenStyle style, const char* key, const Value& params, Once<Value> closed)
{
    PopupController::getInstance().open(style, key, params.isTable() ? params : Value::table(),
                                        std::move(closed));
}

void openIfAvailable(OpenStyle style, const char* key, const Value& params, Once<Value> closed)
{
    // The callback still runs, with a null result, so a chain of dialogs that waits for it goes
    // on.
    if (!CollectionControl::getInstance().isAvailable()) return closed({});
    openInStyle(style, key, params, std::move(closed));
}

/// Packs that hold nothing new fly into the album's icon, and so do others that come soon after a window: the
/// album shows their cards as new. False when they have to be opened.
bool flyUnopened(const Value& reply)
{
    std::vector<Value> packs;
    for (const Value& pack : reply["card_list_res"].list()) packs.push_back(pack);
    // A reply without a list is itself the only pack.
    if (packs.empty()) packs.push_back(reply);
    std::set<PackKind> kinds;
    std::set<int> newIn;
    for (const Value& pack : packs) {
        auto won = WonCard::ofReward(pack);
        // All packs are checked before anything is tagged or flown, so a single pack that must be
        // opened sends the whole reply to the dialog. A pack that completes a set is one of these.
        if (!won || !pack["card_set_win"].empty()) return false;
        // A pack without points may fly only while mayOpen() refuses a window for a prize.
        if (!won->hasPoints() && mayOpen(Reason::Prize)) return false;
        // Packs of one kind share a flight: five normal packs and a golden one make two.
        kinds.insert(won->packKind());
        if (won->state() == RevealState::New) newIn.insert(won->card.set_idx);
    }
    for (int set : newIn) CollectionAlbum::setNewTag(set);
    double seconds = 0;
    for (PackKind kind : kinds)
        seconds = CollectionFlights::flyPack(*Stage::shared().scene(), kind,
                                             ActivitySidebarController::getFlyLayer(), {});
    if (seconds > 0) EventCenter::pushEvent(EVENTNAMES::COLLECTION::ON_GET_NEW_CARD, Value::table());
    return seconds > 0;
}

bool holdsCards(const Value& reply)
{
    return reply["new_card"] || reply["card_list_res"];
}

/// Shows the task's prize: it leaves the block, and its frame leaves the task.
void popupSeasonPrize(const Value& taskWin, const Value& prize, const Once<>& closed)
{
    // The coins are added to a copy, so that the caller's data stays as it was.
    Value data = taskWin.deepCopy(), offered = CollectionSeason::getSeasonTask()["prize"];
    data.set("prize", prize);
    // Cleared before the dialog opens, so that another reward which closes meanwhile and looks
    // into the block does not show the same win again.
    CollectionBlock::get().set("card_task_win", {});
    // The task may offer another frame by now, and that one must stay.
    if (taskWin["frame"] && taskWin["frame"] == offered["frame"]) {
        offered.set("frame", {});
        EventCenter::pushEvent(EVENTNAMES::COLLECTION::UPDATE_TASK);
    }
    openInStyle(OpenStyle::AtOnce, "collection_season_prize_popup", data,
                [closed](const Value&) { closed(); });
}

} // namespace

// --- The album and its pages ---

bool CollectionPopups::isAlbumOpen()
{
    Scene* scene = Stage::shared().scene();
    return scene && scene->find(kAlbumNodeName);
}

void CollectionPopups::popupCollectionDialog(OpenStyle style, const Value& params, Once<Value> closed)
{
    if (isAlbumOpen()) return closed({});
    openIfAvailable(style, "collection_main_popup", params, std::move(closed));
}

void CollectionPopups::popupCollectionSetDialog(OpenStyle style, int set_idx, Node& parent,
                                                Once<Value> closed)
{
    // The one place here where a refused dialog does not run `closed`; a caller must not rely on
    // it to go on.
    if (!CollectionControl::getInstance().isAvailable() || !parent.children().empty()) return;
    openInStyle(style, "collection_set_popup", {{"set_idx", set_idx}, {"parent", parent.shared_from_this()}},
                std::move(closed));
}

void CollectionPopups::popupCollectCardDialog(OpenStyle style, const Value& params, Once<Value> closed)
{
    openIfAvailable(style, "collection_card_popup", params, std::move(closed));
}

void CollectionPopups::popupWildUseDialog(OpenStyle style, const Value& params, Once<Value> closed)
{
    openIfAvailable(style, "collection_wild_use_popup", params, std::move(closed));
}

void CollectionPopups::popupWildConfirmDialog(OpenStyle style, const Value& params, Once<Value> closed)
{
    openIfAvailable(style, "collection_wild_confirm_popup", params, std::move(closed));
}

void CollectionPopups::popupRuleDialog(OpenStyle style, const Value& params, Once<Value> closed)
{
    openIfAvailable(style, "collection_rules_popup", params, std::move(closed));
}

void CollectionPopups::popupShopDialog(OpenStyle style, const Value& params, Once<Value> closed)
{
    // Opens without the check of the collection's availability that the album and the rules make.
    openInStyle(style, "CollectionShop", params, std::move(closed));
}

// --- Stored packs ---

void CollectionPopups::popupCollectionStoredDialog(Once<Value> closed)
{
    openInStyle(OpenStyle::Tail, kStoredPopup, {}, std::move(closed));
}

void CollectionPopups::popupCollectionStoredDialogForce(Once<Value> closed)
{
    openInStyle(OpenStyle::AtOnce, kStoredPopup, {}, std::move(closed));
}

void CollectionPopups::checkCollectStoredCard(Once<Value> closed)
{
    if (!CollectionStock::checkCanStored()) return closed({});
    popupCollectionStoredDialog(std::move(closed));
}

void CollectionPopups::checkCollectStoredCardForce(Once<bool> taken)
{
    if (!CollectionStock::checkCanStored()) return taken(false);
    // Once the packs are gone, closing without a result reports true, and the result false reports
    // false. A result that counts as true runs nothing, so `taken` is dropped.
    popupCollectionStoredDialogForce([taken](const Value& result) {
        // A dialog that could not open has no result either, but its packs are still there.
        if (!result) taken(!result.exists() && !CollectionStock::checkCanStored());
    });
}

// --- Rewards ---

void CollectionPopups::popupCollectPackDialog(OpenStyle style, const Value& params, const Once<>& closed)
{
    Value data = params["data"];
    // Made before the dialog opens, since it also registers the coins that the dialogs of
    // completed sets look up.
    Once<Value> ended = thenSeasonPrize(data, holdsCards(data), closed);
    Once<bool> open([=](bool hasPackage) {
        // Without the package there is no dialog, and the season's prize is passed over too.
        if (!hasPackage) return closed();
        // A `card_list` of two still opens the single dialog, one of three the multi dialog; a
        // `card_list_res` opens the multi dialog whatever its length.
        bool isMulti = data["card_list_res"] || params["card_list"].length() > 2;
        const char* key = isMulti ? "collection_collect_multi_pack_popup" : "collection_collect_pack_popup";
        openInStyle(style, key, params, ended);
    });
    OnScreen::await(Layer::Dialog, [=] {
        // Tried before the package is looked for, as a flight does not need it. The season's prize
        // can still follow through `ended`.
        if (HandsFree::isOn() && flyUnopened(data)) return ended({});
        const PopupEntry::Package package{"system", "collection_pack"};
        if (Ports::Packages::isHere(package)) return open(true);
        PopupController::getInstance().waitForPackages({package}, false, open);
    });
}

void CollectionPopups::popupCollectGiftDialog(OpenStyle style, const Prize& gift, const Value& params,
                                              const Once<bool>& closed)
{
    const Value& reply = gift.reply();
    // A card that turned into points or overflowed does not count as new.
    bool hasNewCard = reply["new_card"] && reply["delta_extra_points"].number() <= 0 && !reply["is_overflow"];
    Once<> ended([closed, hasNewCard] { closed(hasNewCard); });
    // Even with no dialog the caller learns whether the gift held a new card.
    if (!CollectionControl::getInstance().isAvailable()) return ended();
    Value data = params.isTable() ? params.deepCopy() : Value::table();
    data.set("data", reply);
    data.set("prize", PrizeParcel::wrap(gift));
    // A gift can win the season's task without holding a card, so the reply's own win counts as
    // well.
    bool bringsPrize = holdsCards(reply) || reply.at("card_system.card_task_win.win");
    openInStyle(style, "collection_collect_gift_popup", data,
                thenSeasonPrize(gift.cardData(), bringsPrize, ended));
}

/// The close callback of a dialog that shows the reply's cards. While it waits, their coins do too. A prize
/// that was won without a card waits in the stored block; the reply's own may have left it by then.
Once<Value> CollectionPopups::thenSeasonPrize(const Value& reply, bool mayFollow, const Once<>& closed)
{
    // Copied now, so that the win is still at hand when the dialog closes, whatever has become of
    // the stored block.
    Value won = reply.at("card_system.card_task_win").deepCopy();
    // The returned callback holds the only lasting owner. When it is destroyed the entry in
    // `cardPrizes_` expires, and the next reward clears it away.
    auto prizes = std::make_shared<const Value>(reply["card_prizes"]);
    std::erase_if(cardPrizes_, [](const auto& shown) { return shown.expired(); });
    cardPrizes_.push_back(prizes);
    return [this, prizes, mayFollow, won, closed](const Value&) {
        // Another reward's dialog may have shown it.
        Value taskWin = prizes->has("task") ? won : CollectionBlock::get()["card_task_win"];
        // Asked at the close and not at the opening, since another dialog may have shown the prize
        // in between.
        if (!mayFollow || !taskWin["win"]) return closed();
        // A reply without coins for the task borrows those of another reward that is still being
        // shown.
        Value prize = prizes->has("task") ? (*prizes)["task"] : cardPrizeOf("task");
        // Takes the same coins out of each reward that holds them, so that a later close does not
        // offer them a second time.
        for (const auto& shown : cardPrizes_)
            if (auto others = shown.lock(); others && prize && (*others)["task"] == prize)
                others->set("task", {});
        popupSeasonPrize(taskWin, prize, closed);
    };
}

Value CollectionPopups::cardPrizeOf(const std::string& key) const
{
    // The oldest reward still being shown wins when two hold the key. Null means that its dialog
    // opens without coins.
    for (const auto& shown : cardPrizes_)
        if (auto prizes = shown.lock(); prizes && prizes->has(key)) return (*prizes)[key];
    return {};
}

void CollectionPopups::popupCollectSetDialog(OpenStyle style, int set_idx, const Once<>& closed)
{
    // The coins are filed under the converted index, while the dialog gets the plain one.
    openInStyle(style, "collection_collect_set_popup",
                {{"set_idx", set_idx}, {"prize", cardPrizeOf(CollectionConfig::convertSetIdx(set_idx))}},
                [closed](const Value&) { closed(); });
}

void CollectionPopups::collectMultiSet(OpenStyle style, std::vector<int> sets, const Once<>& closed)
{
    // Also ends the recursion. For the sets 2 and 5, the dialog of 2 opens in the given style, its
    // close opens 5 at once, and the close of 5 arrives here with an empty list and runs `closed`.
    if (sets.empty()) return closed();
    int first = sets.front();
    sets.erase(sets.begin());
    popupCollectSetDialog(style, first, [=, this] { collectMultiSet(OpenStyle::AtOnce, sets, closed); });
}
