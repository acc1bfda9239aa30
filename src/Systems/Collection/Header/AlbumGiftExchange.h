#pragma once

#include "src/Systems/Collection/Header/AlbumGiftRing.h"
#include "src/Systems/CommonRewards/Prize.h"
#include "src/UI/Popup/CreatorNode.h"

/// Opens the gifts that wait, one at a time: the ring fills while the server is asked, and the gift's dialog
/// opens when both are done. As a node it is the invisible button over the album that skips the fill.
class AlbumGiftExchange : public Button {
public:
    AlbumGiftExchange(CreatorNode& album, Node& ringHolder, Node& tipNode);

    bool isExchanging() const { return isExchanging_; }
    /// `shown` says whether the gift held a new card, after its dialogs. It is dropped when the server
    /// refuses or does not answer.
    void exchange(Once<bool> shown);
    /// Moves the ring to the server's figures, and notes that the player has seen them. Does nothing while a
    /// gift waits or is being opened.
    void catchUp();
    /// The server's block has come. True when gifts wait that an exchange without a reply has held up.
    bool recover();

private:
    void beginNextGift();
    void onReply(const Prize& gift);
    void tryPopGift(bool is_skip);
    void openGift();
    void popGift(const Prize& gift, bool is_skip);
    Once<bool> end();

    CreatorNode& album_;
    AlbumGiftRing ring_;
    int oldCur_, oldTar_; // where the next fill starts
    bool isExchanging_ = false, isFull_ = false;
    int unansweredCount_ = 0; // the gifts that waited when no reply came; 0 when that is settled
    std::optional<Prize> giftRetData_;
    Once<bool> shown_;
};
