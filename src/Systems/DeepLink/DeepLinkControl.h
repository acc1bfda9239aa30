#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/CommonRewards/Claim.h"

/// Links that open the game: some bring a gift, others an invitation.
///
/// The server answers `check_gift_link` with {result, rewards, vvip, next}: the result is "gift", "bonus" (a
/// gift for everybody), "collected", "expired" or "invalid"; `next` are the seconds until the next gift.
class DeepLinkControl : public Controller, public Single<DeepLinkControl> {
public:
    /// The result of the gift's dialog when no reply has said whether the gift was paid. The server is then
    /// asked about the link once more, and the player sees that it was collected, or the gift again.
    static constexpr const char* kUnanswered = "unanswered";

    DeepLinkControl();

    /// An invitation is told with one login.
    void reset() override;

    /// The parameter of the latest link; "" without a link.
    const std::string& getDeeplinkParam();
    bool isFromInvite() const;

    /// Shows what a waiting link brings, for which it may ask the server. The link waits until the lobby has
    /// opened, since a login drops what waits for its turn.
    void tryCheckOut();

    void collect(Once<Prize> collected)
    {
        collect_.send({{"link", link_}}, std::move(collected), [this, link = link_] {
            if (link_ == link) link_.clear(); // a late reply may find the next one
        });
    }

private:
    bool isFromPayment() const;
    bool takePaymentLink();
    bool takeFromPlatform();
    void onChecked(const Value& reply);

    std::string link_;
    std::string webLoginCode_; // the player is to confirm a login on the official site with it
    bool isGiftShown_ = false; // its popup waits or is open
    Pending<> check_{Unanswered::AskAgain};
    Claim collect_{*this, "collect_gift_link"};
};
