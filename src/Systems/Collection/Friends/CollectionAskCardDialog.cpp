#include "src/Systems/Collection/Friends/CollectionFriendDialog.h"
#include "src/Systems/Inbox/InboxControl.h"
#include "src/UI/Banner.h"
#include "src/UI/Popup/Popup.h"

namespace {

/// Asks one friend for a card. The day's limit is kept by those who open it, and by the server.
class CollectionAskCardDialog : public CollectionFriendDialog {
public:
    explicit CollectionAskCardDialog(const Value& data)
        : CollectionFriendDialog(data, {"Choose 1 friend to ask for", "title_ask", "btn_ask_friend"})
    {
    }

private:
    void onConfirm(const Value& request) override
    {
        InboxControl::getInstance().sendRequestCard(request,
                                                    [] { Banner::show("Request sent successfully!"); });
        hide();
    }
};

const Popup<CollectionAskCardDialog> askCardPopup("collection_ask_card_popup",
                                                  {"collection", "collection_pack", "inbox"});

} // namespace
