/*
 * Opens one waiting gift for each call of exchange(), which starts the ring's fill and the
 * server's request side by side. Both report to tryPopGift(), which lets the gift through once
 * isFull_ is set and giftRetData_ holds the reply. popGift() then opens the dialog, and its
 * closing runs end(), which frees the state and hands back the caller's callback. When no reply
 * comes, the count of waiting gifts is kept until recover() compares it with the server's.
 */
#include "src/Systems/Collection/Header/AlbumGiftExchange.h"

#include "src/Systems/Collection/CollectionControl.h"
#include "src/UI/NodeTools.h"

AlbumGiftExchange::AlbumGiftExchange(CreatorNode& album, Node& ringHolder, Node& tipNode)
    : album_(album), ring_(ringHolder, tipNode), oldCur_(CollectionStock::getGiftCurPoints(true)),
      oldTar_(CollectionStock::getGiftTarPoints(true))
{
    setName("skip_btn");
    setSize({3000, 4000});
    setSwallows(false);
    // Takes taps only from exchange() until the gift is let through or the exchange ends.
    setTouchable(false);
    onClick([this] { openGift(); });
}

void AlbumGiftExchange::catchUp()
{
    if (isExchanging_ || CollectionStock::getGiftCount() > 0) return;
    CollectionControl::getInstance().updateSystemProgressData();
    oldCur_ = CollectionStock::getGiftCurPoints();
    oldTar_ = CollectionStock::getGiftTarPoints();
    ring_.updateGift();
}

bool AlbumGiftExchange::recover()
{
    if (isExchanging_) return false;
    // Tells whether the lost request took effect. If 3 gifts waited and now 2 do, the server has
    // opened one, so the ring moves on to the next target; if 3 still wait, nothing was opened and
    // the figures stay. Either way gifts wait, and the result is true.
    int before = std::exchange(unansweredCount_, 0), waiting = CollectionStock::getGiftCount();
    if (before > waiting) beginNextGift(); // the reply had brought one
    if (before > 0) ring_.showGiftCount();
    return before > 0 && waiting > 0;
}

/// The ring starts anew towards the next gift.
void AlbumGiftExchange::beginNextGift()
{
    oldCur_ = 0;
    oldTar_ = CollectionStock::getNextGiftTarget(oldTar_);
    CollectionControl::getInstance().updateSystemProgressData({{"exc_points", 0}, {"exc_target", oldTar_}});
}

void AlbumGiftExchange::exchange(Once<bool> shown)
{
    shown_ = std::move(shown);
    isExchanging_ = true;
    // Left set from the gift before, it would let the reply open this one ahead of the ring.
    isFull_ = false;
    setTouchable(true);
    ring_.fill(oldCur_, oldTar_, [this] {
        isFull_ = true;
        tryPopGift(false);
    });

    Handle<AlbumGiftExchange> self(*this);
    // The count is taken as the request goes out, so that recover() has the figure from before it.
    CollectionControl::getInstance().sendCollectGift({[self](const Prize& gift) {
                                                          if (self) self->onReply(gift);
                                                      },
                                                      [self, waiting = CollectionStock::getGiftCount()] {
                                                          if (!self) return;
                                                          self->unansweredCount_ = waiting;
                                                          self->end().drop();
                                                      }});
}

void AlbumGiftExchange::onReply(const Prize& gift)
{
    // The caller's callback is dropped without a call. The ring fills on, but its end finds no
    // gift in tryPopGift() and changes nothing.
    if (!gift.reply()["card_system"]) return end().drop();
    beginNextGift();
    giftRetData_ = gift;
    tryPopGift(false);
}

void AlbumGiftExchange::openGift()
{
    // Without a reply there is nothing to skip to, so an early tap is ignored. So is one during a
    // guide.
    if (!giftRetData_ || CollectionControl::getInstance().getGuideActive()) return;
    isFull_ = true;
    tryPopGift(true);
}

void AlbumGiftExchange::tryPopGift(bool is_skip)
{
    if (!isFull_ || !giftRetData_) return;
    // Taking the gift out makes a second call return above, so a tap and the end of the fill
    // cannot both open it.
    Prize gift = *std::exchange(giftRetData_, {});
    setTouchable(false);
    ring_.showGiftCount();
    if (is_skip) return popGift(gift, true);
    run(sequence(delay(10 / 60.0), call([this, gift] { popGift(gift, false); })));
}

void AlbumGiftExchange::popGift(const Prize& gift, bool is_skip)
{
    if (album_.isHiding()) return;
    // beginNextGift() has already moved oldTar_, so the ring stands at 0 of the next target behind
    // the dialog. This also drops a fill that was skipped.
    ring_.show(0, oldTar_);
    ring_.gift().setVisible(false);
    Vec2 from = NodeTools::getWorldPos(ring_.gift());
    Value params{{"gift_node_pos", {{"x", from.x}, {"y", from.y}}}, {"parent", album_.shared_from_this()}};
    if (is_skip) params.set("skip", true);
    // Runs after the dialogs, or with false when the second callback is called instead, so both
    // ways end the exchange.
    auto closed = [self = Handle<AlbumGiftExchange>(*this)](bool has_new_card) {
        if (self) self->end()(has_new_card);
    };
    CollectionControl::getInstance().popupCollectGiftDialog(OpenStyle::AtOnce, gift, params,
                                                            {closed, [closed] { closed(false); }});
}

/// Returns the caller's callback.
Once<bool> AlbumGiftExchange::end()
{
    // The state is freed and shown_ emptied before the caller runs the callback, so that callback
    // may start the next exchange() at once.
    isExchanging_ = false;
    setTouchable(false);
    ring_.gift().setVisible(true);
    return std::exchange(shown_, {});
}
