/*
 * Connects the header's panels to the album's events and places those that share its row. Most
 * changes end in refresh(), which updates the sale, the wild card and the counter from
 * CollectionControl. New cards also reach AlbumChecks, whose round comes back through checkGift():
 * it exchanges waiting gifts, or lowers the mask and may then explain something new. The season
 * decides in the constructor whether there is a shop or a gift exchange, so code that uses
 * `gifts_` has to allow for null.
 */
#include "src/Systems/Collection/Album/AlbumHeader.h"

#include "engine/text/Label.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Advantisement/AdvantisementControl.h"
#include "src/Systems/Collection/Album/CollectionMainDialog.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/Collection/Header/AlbumGiftExchange.h"
#include "src/Systems/Collection/Header/AlbumHeaderTools.h"
#include "src/Systems/Collection/Header/AlbumSeasonDress.h"
#include "src/Systems/Collection/Header/AlbumShopEntry.h"
#include "src/Systems/Collection/Header/AlbumTaskPanel.h"
#include "src/UI/CreatorUI/CreatorLayout.h"

// The album is still being built, so the code here asks it for nothing but root() and tipNode().
// `checks()`, `sets()` and the guides are left to later calls.
AlbumHeader::AlbumHeader(CollectionMainDialog& album)
    : album_(album), cardNode_(album.root().need("header.node_card")),
      wildNode_(album.root().need("header.node_wild")),
      task_(album.root().need("header.node_task").add(std::make_shared<AlbumTaskPanel>(album.tipNode()))),
      advertSlot_(album, album.root().need("header.node_ad"), album.root().need("header.node_sale")),
      wild_(wildNode_, album.tipNode(), [this] { placeCounter(0.5); })
{
    constexpr int kSkipButtonZ = 99;
    Node& root = album.root();
    handleSeason(root, task_);
    // Read after handleSeason(), so that it holds the season's place, and before refresh(), which
    // may move the node to make room for the advert.
    wildX_ = wildNode_.x();
    Node &shop = root.need("header.node_shop"), &ring = root.need("header.node_progress");
    shop.setVisible(CollectionControl::isShopSeason());
    ring.setVisible(!shop.isVisible());
    if (shop.isVisible())
        AlbumShopEntry::create(shop);
    else
        gifts_ = &root.add(std::make_shared<AlbumGiftExchange>(album, ring, album.tipNode()), kSkipButtonZ);
    bindCardTip();
    refresh();
    listen();
}

void AlbumHeader::listen()
{
    using namespace EVENTNAMES::COLLECTION;
    auto on = [this](const char* event, const std::function<void()>& handler) {
        EventCenter::registerObjectEvent(
            event, [handler](const Value&) { handler(); }, *this);
    };
    for (const char* event : {WILD_EXPIRE, ON_CONSUME_WILD_CARD, UPDATE_MAIN, UPDATE_MAIN2, UPDATE_FROM_GIFT,
                              EVENTNAMES::ADVERTISE::UPDATE_SCENE, EVENTNAMES::ACTIVITY_C::UPDATE_DATA})
        on(event, [this] { refresh(); });
    for (const char* event : {UPDATE_TASK, EVENTNAMES::VIP::UPDATE_VIP_LEVEL})
        on(event, [this] { task_.updateTaskNode(); });
    on(UNLOCK_SYSTEM, [this] { onBlockReplaced(); });
    on(EVENTNAMES::ADVERTISE::ON_COLLECT_AD_REWARD, [this] { advertSlot_.updateAd(); });
    on(ON_GET_NEW_CARD, [this] {
        task_.updateTaskNode();
        refresh();
        wild_.checkWild();
    });
}

void AlbumHeader::refresh()
{
    // The sale is updated before the wild card and the counter are placed, because both places
    // depend on whether the advert slot is in use.
    advertSlot_.updateRushSale();
    wild_.updateWild();
    wildNode_.setPosition(AlbumAdvertSlot::isInUse() ? -128 : wildX_, wildNode_.y());
    updateCardNum();
}

/// The server's block comes with a new season, and after a reply was lost, with whatever that reply has paid.
void AlbumHeader::onBlockReplaced()
{
    // The event starts a whole round of checks and also refreshes the header through listen().
    // Without anything recovered, catching up is enough.
    if (gifts_ && gifts_->recover())
        EventCenter::pushEvent(EVENTNAMES::COLLECTION::ON_GET_NEW_CARD, Value::table());
    else if (gifts_)
        gifts_->catchUp();
    countToSeasonEnd(album_.root().need("header"));
    task_.updateTaskNode();
    advertSlot_.updateAd();
    refresh();
}

// --- Gifts ---

void AlbumHeader::checkGift()
{
    if (gifts_ && gifts_->isExchanging()) return; // another check follows its dialog
    // The mask stays up during the exchange. Its success pushes ON_GET_NEW_CARD, so the round
    // returns here and reaches endCheck() once the count is 0.
    if (gifts_ && CollectionControl::getGiftCount() > 0) return exchangeGift();
    if (gifts_) gifts_->catchUp();
    bool hasStarted = album_.checks().endCheck();
    // When the start sequence has just run, the explanations are left to a later round, so that
    // the two do not overlap.
    if (gifts_ && !hasStarted) explainWhatIsNew();
}

void AlbumHeader::exchangeGift()
{
    // The exchange may answer after the header has gone, so both callbacks check the handle first.
    Handle<AlbumHeader> self(*this);
    auto shown = [self](bool has_new_card) {
        if (!self) return;
        EventCenter::pushEvent(EVENTNAMES::COLLECTION::CLOSE_GIFT_DIALOG);
        EventCenter::pushEvent(EVENTNAMES::COLLECTION::ON_GET_NEW_CARD, {{"has_new_card", has_new_card}});
    };
    // A failure starts no new round, which would find the same gifts and try again. It ends this
    // one, or the mask would stay up.
    auto failed = [self] {
        if (!self) return;
        self->gifts_->catchUp();
        self->album_.checks().endCheck();
    };
    gifts_->exchange({shown, failed});
}

void AlbumHeader::explainWhatIsNew()
{
    const auto& control = CollectionControl::getInstance();
    auto isDue = [&](GuideType guide) {
        // Steps 1 and 2 count as due; 0 and anything from 3 on do not.
        return control.getGuideStep(guide) == 1 || control.getGuideStep(guide) == 2;
    };
    if (control.getGuideActive()) return;
    if (isDue(GuideType::card_extra)) return album_.playGuide(GuideType::card_extra, 2);
    // At most one explanation is given in a round, and the extra cards come first. The task's tip
    // shows when the wild card's guide is not due. When that guide is due but the card is frozen,
    // nothing is shown.
    if (control.getWildCardCount() == 0 || !isDue(GuideType::card_wild)) return task_.showExtraTip();
    if (!wild_.isFrozen()) album_.playGuide(GuideType::card_wild, 2);
}

// --- The card counter ---

void AlbumHeader::bindCardTip()
{
    auto fill = [](Node& tip) {
        const auto& control = CollectionControl::getInstance();
        Node& row = tip.need("root.layout_node");
        row.need<Label>("label_cur").setText(std::to_string(control.getCardCount()));
        row.need<Label>("label_total").setText(std::to_string(control.getCardMaxCount()));
        CreatorLayout& layout = CreatorLayout::on(row);
        layout.setType(CreatorLayout::Row);
        layout.setResize(1);
        layout.setSpacingX(5);
        // Follows the texts, because the row is arranged by the widths that they give the labels.
        layout.updateLayout();
    };
    AlbumHeaderTools::bindTip(cardNode_.need<Button>("btn_card"), "collection/ui/tip_card", album_.tipNode(),
                              cardNode_.need("tip_node"), fill);
}

void AlbumHeader::updateCardNum()
{
    const auto& control = CollectionControl::getInstance();
    cardNode_.need<Label>("label_card")
        .setText(std::to_string(control.getCardCount()) + "/" + std::to_string(control.getCardMaxCount()));
    // Placed without a slide; the half-second move is kept for the callback of `wild_`.
    placeCounter(0);
}

/// The card counter and the season's countdown below it stand beside the wild card.
void AlbumHeader::placeCounter(double seconds)
{
    constexpr int kMoveTag = 10005;
    bool hasWild = CollectionControl::getWildCardCount() > 0;
    // With a wild card and an empty advert slot both nodes go to x = 42; with the slot in use and
    // no wild card, to -18. Their heights stay as they are.
    float besideWild = AlbumAdvertSlot::isInUse() ? 80 : 42, alone = AlbumAdvertSlot::isInUse() ? -18 : 0;
    for (Node* node : {&cardNode_, &album_.root().need("header.node_season_countdown")}) {
        Vec2 place{hasWild ? besideWild : alone, node->y()};
        // A slide that is still running would otherwise carry the node away from the place set
        // here.
        node->stop(kMoveTag);
        seconds > 0 ? node->run(moveTo(seconds, place), kMoveTag) : node->setPosition(place);
    }
}
