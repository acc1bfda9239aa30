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
        auto answered = [self = Handle<CollectionSendCardDialog>(*this)](bool isSent) {
            if (isSent) Banner::show("Card sent successfully!");
            if (self) self->hide();
        };
        InboxControl::getInstance().sendCard(request, {answered, [answered] { answered(false); }});
    }
};

const Popup<CollectionSendCardDialog> sendCardPopup("collection_send_card_popup",
                                                    {"collection", "collection_pack", "inbox"});

} // namespace
