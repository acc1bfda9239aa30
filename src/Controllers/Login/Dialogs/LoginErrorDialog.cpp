#include "engine/text/Label.h"
#include "src/Common/ClassRegistry.h"
#include "src/Model/User.h"
#include "src/UI/InfoPages.h"
#include "src/UI/Popup/CreatorNode.h"
#include "src/UI/UICommonButton.h"

namespace {

/// The server refuses this account. It stands on the loading screen, and there is no way past it.
class LoginErrorDialog : public CreatorNode {
public:
    LoginErrorDialog() : CreatorNode("commontips/ui/login_error")
    {
        root()
            .need<Label>("player_id")
            .setText("PLAYER ID: " + std::to_string(User::getInstance().getUserID()));
        UICommonButton::create(root().need("btn_contact"),
                               {.label_str = "CONTACT US", .touchFunc = InfoPages::openHelp});
        showMask(true);
    }
};

const auto loginErrorDialogEntry = ClassRegistry::entryOf<LoginErrorDialog>("UI/Dialog/LoginErrorDialog");

} // namespace
