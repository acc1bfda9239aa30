/*
 * Fills the friends tab of the inbox and keeps its two panels, asking and sending, in step with
 * the player's data. The constructor builds the buttons and the row of heads once, then calls
 * refresh, which runs again on each inbox update event. Both panels go through showTrade, which
 * gets its texts and numbers in a Trade and finds its nodes by the panel's name.
 */
#include "src/Systems/Inbox/InboxFriendsPage.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/widgets/ListView.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Systems/Activity/ActivityEvents.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/Inbox/InboxControl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/UICommonButton.h"

/// Asking or sending.
struct InboxFriendsPage::Trade {
    // Names the panel's node and, as a prefix, the node that holds its button.
    const char* panel;
    // What remains today, and the day's full number. The label shows the difference, which is what
    // was used.
    int left, limit;
    const char *daily, *again, *lonely; // before the count, before the countdown, without friends
};

namespace {

std::string askingLine()
{
    auto card = CollectionControl::getCardInfo(DataCenter::get("user.friend_system.asked_card"));
    if (!card) return "A friend finds a card\nthat you are missing.";
    return "Looking for\n\"" + CollectionControl::getCardName(card->set_idx, card->card_idx) + "\"...";
}

} // namespace

InboxFriendsPage::InboxFriendsPage()
    : root_(add(CreatorUITools::getInstance().createUi("inbox/ui/friends_page")).need("root"))
{
    using Purpose = CollectionControl::Purpose;
    UICommonButton::create(root_.need("ask.ask_node"),
                           {"ASK", [] { CollectionControl::popupPickCardDialog(Purpose::Ask); }, 3});
    UICommonButton::create(
        root_.need("send.send_node"),
        {"SEND", [] { CollectionControl::popupPickCardDialog(Purpose::Send); }, 3, "blue"});
    for (const char* motif : {"ask.motif", "send.motif"}) ActionTools::floatingBreathNode(root_.need(motif));
    showFriends();
    refresh();
    EventCenter::registerObjectEvent(
        EVENTNAMES::INBOX::UPDATE_DATA, [this](const Value&) { refresh(); }, *this);
}

void InboxFriendsPage::showFriends()
{
    constexpr float kFriendWidth = 206;
    // The row maker keeps this copy, so its indexes go on matching the row count given below,
    // whatever becomes of the live data.
    Value friends = InboxControl::getRealFriendsData().deepCopy();
    auto makeFriend = [friends](int row, const std::shared_ptr<Node>&) {
        auto head = CreatorUITools::getInstance().createUi("inbox/ui/friend_head");
        head->need<Sprite>("head").setPicture(InboxControl::getFriendPicture(friends[row]));
        head->need<Label>("label_name").setText(CollectionControl::getFriendDisplayName(friends[row]));
        return head;
    };
    root_.need<ListView>("heads").setRows(static_cast<int>(friends.length()), kFriendWidth, makeFriend);
}

void InboxFriendsPage::refresh()
{
    root_.need<Label>("ask.line").setText(askingLine());
    showTrade({"ask", CollectionControl::getAskCardLeft(), CollectionControl::getAskLimit(),
               "Daily Card Request", "Ask again in ", "Add a friend to ask"});
    showTrade({"send", CollectionControl::getSendCardLeft(), CollectionControl::getSendLimit(),
               "Daily Card Sent", "Send again in ", "Add a friend to send"});
}

// The button needs unlocked cards, a friend and something left for today. The status names the
// first of these that fails, in that order, so the order of the returns matters.
void InboxFriendsPage::showTrade(const Trade& trade)
{
    const auto& collection = CollectionControl::getInstance();
    Node& panel = root_.need(trade.panel);
    auto& status = panel.need<Label>("status");
    bool hasFriends = InboxControl::getFriendsCount() > 0;
    // For "ask" this finds "ask_node.btn" inside the panel.
    panel.need<Button>(format("%s_node.btn", trade.panel))
        .setEnabled(collection.isUnlock() && hasFriends && trade.left > 0);

    // An earlier refresh may have left a countdown on this label, which would write over the text
    // set below.
    CountDownLabel::stop(status);
    if (!collection.isUnlock())
        return status.setText(format("Cards unlock at level %d", collection.getUnlockLevel()));
    if (!hasFriends) return status.setText(trade.lonely);
    // With a limit of 5 and 3 left, the asking panel reads "Daily Card Request 2/5".
    if (trade.left > 0)
        return status.setText(format("%s %d/%d", trade.daily, trade.limit - trade.left, trade.limit));
    // Reached only when the day's number is used up.
    CountDownLabel::start(status,
                          [] { return ServerClock::getTsLeftTimeNew(User::getInstance().getNextDayTs()); },
                          {}, {.before = trade.again, .after = ""});
}
