/*
 * Shows the inbox popup from its own snapshot of the mails, taken when it is built. The list
 * numbers its rows from 1: the mails come first, then the invitation if there is one. Data and
 * download events lead to a delayed refresh, which replaces the snapshot and recounts the rows if
 * the mails differ. Changes of the account platform affect just the invitation, so they recount at
 * once. Height, content and number of the rows are all derived from the same snapshot and have to
 * agree.
 */
#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/widgets/ListView.h"
#include "src/Common/ClassRegistry.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/ActivityEvents.h"
#include "src/Systems/CommonUI/PrizesAhead.h"
#include "src/Systems/Community/FaceBook/FaceBookControl.h"
#include "src/Systems/Inbox/InboxFriendsPage.h"
#include "src/Systems/Inbox/MailItem.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/PopupMusic.h"
#include "src/UI/RedPointTools.h"

namespace {

/// The first tab lists all that waits, or has a few friendly words when nothing does, and ends with the
/// invitation to connect with Facebook. The second shows the friends.
class InboxDialog : public CreatorNode {
public:
    using Tab = InboxControl::Tab;

    // The snapshot is taken in the initializer list because setRows in the body already needs the
    // row count.
    explicit InboxDialog(const Value& data)
        : CreatorNode("inbox/ui/inbox"), list_(root().need<ListView>("list")), empty_(root().need("empty")),
          mails_(InboxControl::getInstance().getMails()), open_callback_(data["open_callback"])
    {
        PopupMusic::playInTheme(*this);
        list_.setSpacing(6, 6, 12);
        list_.setRows(
            rowCount(), [this](int row) { return heightOfRow(row); },
            [this](int row, const std::shared_ptr<Node>&) { return makeRow(row); });
        onClick("root.tab_gifts", [this] { showTab(Tab::Gifts); });
        onClick("root.tab_friends", [this] { showTab(Tab::Friends); });
        // Any index other than Friends, including a missing one, opens the gifts.
        showTab(data["index"] == Value(Tab::Friends) ? Tab::Friends : Tab::Gifts);
        showCount();
        placeWords();
        showPrizesAhead();
        for (const char* event : {EVENTNAMES::INBOX::UPDATE_DATA, EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS})
            EventCenter::registerObjectEvent(
                event, [this](const Value&) { refreshSoon(); }, *this);
        for (const char* event :
             {EVENTNAMES::ACCOUNT_PLATFORM::PLATFORM_CHANGE, EVENTNAMES::EVT_FACEBOOK_FIRST_LOGIN_COIN})
            EventCenter::registerObjectEvent(
                event, [this](const Value&) { recountRows(); }, *this);
        EventCenter::registerObjectEvent(
            EVENTNAMES::INBOX::QUIT, [this](const Value&) { hide(); }, *this);
    }

private:
    void onShow() override { open_callback_(); }

    void showTab(Tab tab)
    {
        bool isGifts = tab == Tab::Gifts;
        Node& friends = root().need("friends");
        // The friends page is built on the first visit to its tab and kept afterwards, so later
        // switches merely show or hide it.
        if (!isGifts && friends.children().empty()) friends.add(std::make_shared<InboxFriendsPage>());
        friends.setVisible(!isGifts);
        list_.setVisible(isGifts);
        empty_.setVisible(isGifts && mails_.empty());
        root().need("tab_gifts.chosen").setVisible(isGifts);
        root().need("tab_friends.chosen").setVisible(!isGifts);
    }

    void showCount()
    {
        // Counts the mails without the invitation, unlike rowCount.
        RedPointTools::updateCommonRedCount(root().need("tab_gifts.count"), static_cast<int>(mails_.size()));
    }

    bool hasInvitation() const { return FaceBookControl::getInstance().hasMailItem(); }
    // The bool adds 0 or 1. Three mails and an invitation make four rows.
    int rowCount() const { return static_cast<int>(mails_.size()) + hasInvitation(); }
    // With three mails, rows 1 to 3 are mails and row 4 is the invitation. Check this before
    // reading mails_.at(row - 1), which would throw for that row.
    bool isInvitation(int row) const { return row > static_cast<int>(mails_.size()); }

    /// The invitation stands above them.
    void placeWords() { empty_.setPosition(0, hasInvitation() ? -176.f : -46.f); }
    // Call this after mails_ has its new content, since the list's row callbacks read from it.
    void recountRows()
    {
        list_.setRowCount(rowCount());
        placeWords();
    }

    void showPrizesAhead()
    {
        PrizesAhead::Things prizes;
        for (const char* prize : {"coins", "card_1", "chips"})
            prizes.push_back(std::make_shared<Sprite>(format("commonpics/commonRewards/%s.png", prize)));
        empty_.need("ahead_node")
            .add(std::make_shared<PrizesAhead>(
                "Gifts and prizes left over from events will wait for you here.", prizes, Size{180, 170},
                prizes.size()));
    }

    // Has to choose by the same cases as makeRow, or a row would get the height of another kind.
    // Rows of an event's own class get the standard mail size, whereas MailItem's height depends
    // on the mail.
    float heightOfRow(int row) const
    {
        if (isInvitation(row)) return kInvitationHeight;
        const InboxMail& mail = mails_.at(row - 1);
        return mail.ownClass.empty() ? MailItem::heightFor(mail) : MailItem::kSize.height;
    }

    std::shared_ptr<Node> makeRow(int row) const
    {
        if (isInvitation(row))
            return ClassRegistry::create<Node>("Systems/Community/FaceBook/FaceBookMailItem");
        const InboxMail& mail = mails_.at(row - 1);
        auto item = ClassRegistry::create<Node>(mail.ownClass, mail.content);
        // MailItem steps in whenever the registry creates no node for the mail's own class.
        if (!item) item = std::make_shared<MailItem>(mail);
        item->setName("mail_" + std::to_string(row));
        return item;
    }

    /// A collected row stays while its prize takes off.
    void refreshSoon()
    {
        constexpr int kRefreshTag = 71;
        constexpr double kTakeOff = 1;
        // Stopping the earlier run restarts the wait, so a burst of events ends in a single
        // refresh one second after the last of them.
        list_.stop(kRefreshTag);
        list_.run(sequence(delay(kTakeOff), call([this] { refresh(); })), kRefreshTag);
    }

    void refresh()
    {
        auto& inbox = InboxControl::getInstance();
        // While a claim is unanswered, the refresh is put off by another second and tried again,
        // so rows are not replaced in the middle of collecting.
        if (inbox.isCollecting()) return refreshSoon();
        std::vector<InboxMail> mails = inbox.getMails();
        // Equal mails leave the rows untouched. The comparison includes ownClass, so a download
        // that brings an event's row class counts as a change even when the data is the same.
        if (mails == mails_) return;
        mails_ = std::move(mails);
        recountRows();
        // Hidden first so that the words can grow into view. On the friends tab they stay hidden,
        // and showTab shows them when the player returns to the gifts.
        empty_.setVisible(false);
        showCount();
        if (mails_.empty() && list_.isVisible()) ActionTools::scaleShow(empty_);
    }

    static constexpr float kInvitationHeight = 144;

    ListView& list_;
    Node& empty_;
    std::vector<InboxMail> mails_; // those in the list
    Value open_callback_;
};

const Popup<InboxDialog> inboxPopup(InboxControl::kPopup, {"inbox", "activity_common"});

} // namespace
