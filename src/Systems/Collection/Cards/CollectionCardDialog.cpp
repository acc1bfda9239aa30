/*
 * Shows one enlarged card and offers the trades that its number of copies allows. The constructor
 * builds the card view and binds the buttons, then updateBtn() works out all trade rows; inbox and
 * block events run it again. Asking and sending among friends share their code and differ by a
 * Trade constant, while the union has its own path through services called by name. Requests start
 * from callbacks or delayed actions, so they take care of a dialog that has gone in the meantime.
 */
#include "engine/core/Text.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Ports/Services.h"
#include "src/Systems/Collection/Cards/CollectionCardItem.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/Inbox/InboxControl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Banner.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/Popup/PopupAnimation.h"

namespace {

/// One card at double size. The player may ask the friends or the own union for a missing one, and send
/// friends a spare copy.
class CollectionCardDialog : public CreatorNode {
public:
    explicit CollectionCardDialog(const Value& params)
        : CreatorNode("collection/ui/collection_card"), card_{static_cast<int>(params["set_idx"].integer(1)),
                                                              static_cast<int>(params["card_idx"].integer(1))}
    {
        // No `state` is given, so the view asks the album itself and a missing card gets its
        // unowned frame. Hiding the item's button keeps a tap on the card from opening this detail
        // again.
        CollectionCardItem::Options options{.set_idx = card_.set_idx,
                                            .card_idx = card_.card_idx,
                                            .is_new = params["is_new"].boolean(),
                                            .use_shiny = true,
                                            .show_dump = true,
                                            .hide_btn = true};
        Node& item = root().need("node_card").add(std::make_shared<CollectionCardItem>(options));
        item.setName("cardItem");
        item.setScale(2);
        // Golden cards show this description, while showTrade() hides both trade rows for them.
        root().need("label_desc").setVisible(card_.isGolden());

        Button& area = onClick("root.btn", [this] { hide(); });
        area.setFeedback(Button::Feedback::None);
        // Off until the callback in playShow() turns it on, so a tap during the entrance cannot
        // close the dialog.
        area.setTouchable(false);
        bind(kAsk, [this] { onClickAskFriend(); });
        bind(kSend, [this] { CollectionFriends::popupSendCardDialog(card_); });
        root().need<Button>("node_ask.btn_ask_union").onClick([this] { onClickAskUnion(); });
        updateBtn();

        // Drops the event's value, which none of the handlers below needs.
        auto listen = [this](const char* event, auto handler) {
            EventCenter::registerObjectEvent(
                event, [handler](const Value&) { handler(); }, *this);
        };
        // A new day closes the dialog, whereas the trades below refresh it in place.
        listen(EVENTNAMES::LOBBY::REFRESH_DAY, [this] { hide(); });
        for (const char* trade : {EVENTNAMES::INBOX::SEND_CARD, EVENTNAMES::INBOX::SEND_CARD_REQUEST,
                                  EVENTNAMES::USER::BLOCKS_REFRESHED})
            listen(trade, [this] { updateBtn(); });
    }

protected:
    void playShow() override
    {
        PopupAnimation::popWin_4(node(), {.delay = 0, .callback = [this] {
                                              // If closing has begun during the entrance, the tap
                                              // area stays off.
                                              root().need<Button>("btn").setTouchable(!isHiding());
                                          }});
    }
    void onShow() override { showMask(true, 0.2, 225); } // darker than usual, since there is no panel
    double playHide() override { return PopupAnimation::popExitWin(node(), {.speed = 0.8}); }

private:
    /// Something to do with a friend, so many times a day.
    struct Trade {
        // Names of children in the layout. `button` is also the stem of the picture file, as in
        // btn_send_grey.png.
        const char *node, *button, *label;
        // `withoutFriends` replaces the count when there is no friend, `again` stands before the
        // countdown and `count` before used/limit.
        const char *withoutFriends, *again, *count; // texts
        // Functions rather than numbers, so each refresh and each tap reads the current values.
        int (*limit)();
        int (*left)();
    };
    static constexpr Trade kAsk{"node_ask",
                                "btn_ask_friend",
                                "label_friend",
                                "Add a friend to ask",
                                "Ask again in ",
                                "Daily Card Request ",
                                CollectionFriends::getAskLimit,
                                CollectionFriends::getAskCardLeft};
    static constexpr Trade kSend{"node_send",
                                 "btn_send",
                                 "label_send",
                                 "Add a friend to send",
                                 "Send again in ",
                                 "Daily Card Sent ",
                                 CollectionFriends::getSendLimit,
                                 CollectionFriends::getSendCardLeft};

    static bool isPossible(const Trade& trade)
    {
        return InboxControl::getFriendsCount() > 0 && trade.left() > 0;
    }

    /// A grey button still takes taps, to point at the reason.
    void bind(const Trade& trade, const std::function<void()>& begin)
    {
        Node& node = root().need(trade.node);
        // `trade` is captured by reference and must outlive the button, which holds for the static
        // kAsk and kSend but not for a temporary. The condition is tested again at the tap, so it
        // does not depend on the picture drawn last.
        node.need<Button>(trade.button).onClick([&trade, &node, begin] {
            if (isPossible(trade)) return begin();
            ActionTools::redBlinkNode(node.need(trade.label));
        });
    }

    void updateBtn()
    {
        // With no copy the ask row is offered, with two or more the send row, and with exactly one
        // neither.
        int num = CollectionControl::getInstance().getCardNum(card_.set_idx, card_.card_idx);
        showTrade(kAsk, num <= 0);
        showTrade(kSend, num > 1);
        showUnion();
    }

    void showTrade(const Trade& trade, bool isOffered)
    {
        Node& node = root().need(trade.node);
        node.setVisible(isOffered && !card_.isGolden());
        node.need<Button>(trade.button)
            .setPictures(format("#collection/textures/uncompress/%s%s.png", trade.button,
                                isPossible(trade) ? "" : "_grey"));

        Label& label = node.need<Label>(trade.label);
        // The day's end is read once per update, and the time left is worked out from it at each
        // call.
        auto secondsLeft = [end = User::getInstance().getNextDayTs()] {
            return ServerClock::getTsLeftTimeNew(end);
        };
        // A countdown started by an earlier update must end before the label gets a plain text.
        CountDownLabel::stop(label);
        // The order matters: without friends the count means nothing. With a limit of 5 and 2
        // left, the ask row reads "Daily Card Request 3/5". The countdown appears when nothing is
        // left and the day has not yet ended.
        if (InboxControl::getFriendsCount() <= 0)
            label.setText(trade.withoutFriends);
        else if (trade.left() > 0 || secondsLeft() <= 0)
            label.setText(format("%s%d/%d", trade.count, trade.limit() - trade.left(), trade.limit()));
        else
            CountDownLabel::start(label, secondsLeft, {}, {.before = trade.again});
    }

    /// Only where the game has unions.
    void showUnion()
    {
        // The union's button and label sit inside this node, so they vanish with it when
        // showTrade() hides the ask row.
        Node& node = root().need("node_ask");
        // Only the presence of an answer counts here. Whether it is true, meaning that the player
        // has joined a union, is tested further down.
        bool hasUnions = Services::value("winnerUnionCtl.checkJoinClub").exists();
        node.need("btn_ask_union").setVisible(hasUnions);
        node.need("label_union").setVisible(hasUnions);
        if (!hasUnions) return;

        node.need<Button>("btn_ask_union")
            .setPictures(
                format("#collection/textures/uncompress/btn_ask_union%s.png", canAskUnion() ? "" : "_grey"));
        auto& label = node.need<Label>("label_union");
        CountDownLabel::stop(label);
        // Three cases: no union, a free request, or a wait until nextUnionAsk(). The countdown is
        // given updateBtn() as a callback, since this wait has its own end; the friends' rows wait
        // for the next day, when the dialog closes.
        if (!Services::isTrue("winnerUnionCtl.checkJoinClub"))
            label.setText("Join a union to ask");
        else if (canAskUnion())
            label.setText("Daily Card Request 0/1");
        else
            CountDownLabel::start(
                label, [end = nextUnionAsk()] { return ServerClock::getTsLeftTime(end); },
                [this] { updateBtn(); }, {.before = kAsk.again});
    }

    static double nextUnionAsk() { return Services::value("winnerUnionCtl.getCardHelpTime").number(); }
    static bool canAskUnion()
    {
        // Server time is divided by 1000 to match nextUnionAsk(), which is in seconds. With a next
        // ask at 5000, a server time of 4,999,000 is too early and 5,000,000 is enough.
        return Services::isTrue("winnerUnionCtl.checkJoinClub") &&
               ServerClock::getServerTime() / 1000 >= nextUnionAsk();
    }

    void onClickAskUnion()
    {
        if (!canAskUnion()) return ActionTools::redBlinkNode(root().need("node_ask.label_union"));
        // Tested before anything opens: until the union's download has ended, the tap leads to a
        // banner, with neither page nor request.
        if (!Services::isTrue("winnerUnionCtl.hasDownloadEnd"))
            return Banner::show("The Union Resource is Downloading...");
        constexpr int kCardHelpPage = 3;
        Services::tell("winnerUnionCtl.openUnion", {{"page", kCardHelpPage}, {"flag", true}});
        // Sent half a second after the page was told to open. It runs as an action of this dialog,
        // which is why it may hold a plain `this`.
        auto request = [this] {
            Services::tell(
                "winnerUnionCtl.requestCardHelp",
                {{"set_id", CollectionConfig::convertSetIdx(card_.set_idx)}, {"index", card_.card_idx}});
            hide();
        };
        run(sequence(delay(0.5), call(request)));
    }

    void onClickAskFriend()
    {
        // The inbox dialog and the reply can come back after this dialog has gone, so their
        // callbacks hold a handle and test it. The success banner appears either way.
        Handle<CreatorNode> self(*this);
        auto accepted = [self] {
            Banner::show("Successfully requested a card!");
            if (self) self->hide();
        };
        // Takes a copy of the card and does not touch the dialog, so it stays valid on its own.
        auto request = [card = card_, accepted] {
            InboxControl::getInstance().sendRequestCard(
                {{"set_id", CollectionConfig::convertSetIdx(card.set_idx)}, {"index", card.card_idx}},
                accepted);
        };
        // The request waits for the inbox's callback and another 0.1 seconds. If this dialog no
        // longer exists by then, nothing is requested.
        InboxControl::getInstance().showInboxDialog(InboxControl::Tab::Friends, [self, request] {
            if (self) self->run(sequence(delay(0.1), call(request)));
        });
    }

    const CardInfo card_;
};

// Both packages are named because the dialog's layout lies in `collection` and that of the card
// view in `collection_pack`.
const Popup<CollectionCardDialog> collectionCardPopup("collection_card_popup",
                                                      {"collection", "collection_pack"});

} // namespace
