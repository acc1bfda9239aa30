#include "engine/widgets/ListView.h"
#include "src/Common/ClassRegistry.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/ActivityEvents.h"
#include "src/Systems/Inbox/MailItem.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Popup/Popup.h"

namespace {

/// The list of all that waits, or a few friendly words when nothing does.
class InboxDialog : public CreatorNode {
public:
    InboxDialog()
        : CreatorNode("inbox/ui/inbox"), list_(root().need<ListView>("list")), empty_(root().need("empty")),
          mails_(InboxControl::getInstance().getMails())
    {
        useCommonResolution = false; // it fits the lowest screen
        list_.setSpacing(6, 6, 12);
        list_.setRows(
            static_cast<int>(mails_.size()), [this](int row) { return heightOfRow(row); },
            [this](int row, const std::shared_ptr<Node>&) { return makeRow(row); });
        empty_.setVisible(mails_.empty());
        ActionTools::floatingBreathNode(empty_.need("motif"));
        EventCenter::registerObjectEvent(
            EVENTNAMES::INBOX::UPDATE_DATA, [this](const Value&) { refreshSoon(); }, *this);
        EventCenter::registerObjectEvent(
            EVENTNAMES::INBOX::QUIT, [this](const Value&) { hide(); }, *this);
    }

private:
    float heightOfRow(int row) const
    {
        const InboxMail& mail = mails_.at(row - 1);
        return mail.ownClass.empty() ? MailItem::heightFor(mail) : MailItem::kSize.height;
    }

    std::shared_ptr<Node> makeRow(int row) const
    {
        const InboxMail& mail = mails_.at(row - 1);
        auto item = ClassRegistry::create<Node>(mail.ownClass, mail.content);
        if (!item) item = std::make_shared<MailItem>(mail);
        item->setName("mail_" + std::to_string(row));
        return item;
    }

    /// A collected row stays while its prize takes off.
    void refreshSoon()
    {
        constexpr int kRefreshTag = 71;
        constexpr double kTakeOff = 1;
        list_.stop(kRefreshTag);
        list_.run(sequence(delay(kTakeOff), call([this] { refresh(); })), kRefreshTag);
    }

    void refresh()
    {
        auto& inbox = InboxControl::getInstance();
        if (inbox.isCollecting()) return refreshSoon();
        std::vector<InboxMail> mails = inbox.getMails();
        if (mails == mails_) return;
        mails_ = std::move(mails);
        list_.setRowCount(static_cast<int>(mails_.size()));
        empty_.setVisible(false);
        if (mails_.empty()) ActionTools::scaleShow(empty_);
    }

    ListView& list_;
    Node& empty_;
    std::vector<InboxMail> mails_; // those in the list
};

const Popup<InboxDialog> inboxPopup(InboxControl::kPopup, {"inbox"});

} // namespace
