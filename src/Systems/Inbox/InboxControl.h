#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/CommonRewards/Claim.h"
#include "src/Systems/Inbox/InboxFriends.h"

#include <set>

/// What waits in the inbox: an entry of `user.inbox_expired_prize`, or a gift of `user.gift_list`.
struct InboxMail {
    std::string activityName; // empty for a gift
    std::string title;
    Value request; // the fields of the command that collects it
    Value content; // a copy of the entry or gift; `prize` is its reward descriptor
    /// The path of the event's own class for its row, which gets `content`; empty when it has none.
    std::string ownClass = {};

    /// What the row promises. A road's entry has its prizes by stop.
    Rewards prizes() const;

    bool operator==(const InboxMail& other) const
    {
        return request.sameAs(other.request) && content.sameAs(other.content) && ownClass == other.ownClass;
    }
};

/// The inbox keeps gifts, and the prizes that ended events have left, until the player collects them.
/// EVENTNAMES::INBOX::UPDATE_DATA tells that they may have changed.
class InboxControl : public Controller, public InboxFriends, public Single<InboxControl> {
public:
    static constexpr const char* kPopup = "inbox";

    enum class Tab { Gifts = 1, Friends };

    InboxControl();

    /// Opens the inbox at once, and asks the server for news. `open_callback` runs when it appears.
    void showInboxDialog(Tab index = Tab::Gifts, std::function<void()> open_callback = {});
    /// Events first. An entry without a `prize` is listed only when its event has a class for its row
    /// and the package that the row is drawn from has come.
    std::vector<InboxMail> getMails() const;
    static InboxMail mailOfEvent(const std::string& activityName);
    /// Keeps the number of mails on the node, as a red badge.
    void showCountOn(Node& badge);

    void sendGetGiftList() const;
    /// Has screens read the store again, and with `asksServer` also once the server has answered.
    void updateInboxData(bool asksServer = false) const;

    /// Collects {id, prize_type, collect_type} of an ended event. All events collect through this.
    void sendCollectExpire(const Value& request, Once<Prize> answered);
    void collect(const InboxMail& mail, Once<Prize> answered);
    bool isCollecting() const { return expired_.waiting() || gift_.waiting(); }

private:
    void tellNews(const Value& reply);
    static std::set<std::string> eventsWithPrizes();
    /// An event leaves its prizes at its end, without the player's doing.
    void announceEventPrizes();
    void refreshCount() const;

    Handle<Node> badge_;
    std::set<std::string> told_; // the events whose prizes the player knows of
    Claim expired_{*this, "collect_inbox_expired_prize"}, gift_{*this, "collect_gift"};
};
