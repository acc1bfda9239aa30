#include "src/Systems/Collection/Friends/CollectionFriendDialog.h"
#include "src/Systems/Inbox/InboxControl.h"
#include "src/UI/Banner.h"
#include "src/UI/Popup/Popup.h"

namespace {

/// Sends a spare copy of a card to one friend.
class CollectionSendCardDialog : public CollectionFriendDialog {
public:
    explicit CollectionSendCardDialog(const Value& data)
        : CollectionFriendDialog(data, {"Choose 1 friend to send", "title_send", "btn_send"})
    {
    }

private:
    /// The dialog closes however the request ends: after a lost reply, a second tap could send a second copy.
    void onConfirm(const Value& request) override
    {
        root().need<Button>("btn_main").setTouchable(false);
        auto close = [self = Handle<CollectionSendCardDialog>(*this)] {
            if (self) self->hide();
        };
        auto sent = [close] {
            Banner::show("Card sent successfully!");
            close();
        };
        InboxControl::getInstance().sendCard(request, {sent, close});
    }
};

const Popup<CollectionSendCardDialog> sendCardPopup("collection_send_card_popup",
                                                    {"collection", "collection_pack", "inbox"});

} // namespace
