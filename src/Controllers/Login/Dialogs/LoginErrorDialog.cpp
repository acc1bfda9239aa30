#include "engine/text/Label.h"
#include "platform/sdk/Sdk.h"
#include "src/Common/ClassRegistry.h"
#include "src/Model/User.h"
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
        UICommonButton::create(root().need("btn_contact"), {.label_str = "CONTACT US", .touchFunc = [] {
                                                                Sdk::of(Sdk::Kind::Support).call("showFAQs");
                                                            }});
        showMask(true);
    }
};

const auto loginErrorDialogEntry = ClassRegistry::entryOf<LoginErrorDialog>("UI/Dialog/LoginErrorDialog");

} // namespace
