#include "src/Common/ClassRegistry.h"
#include "src/Controllers/Login/ConnectLost.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Model/User.h"
#include "src/UI/InfoPages.h"
#include "src/UI/UICommonButton.h"

namespace {

/// The server ended this session, since the account is used elsewhere. Nothing but a new login leads on.
class sessionErrorDialog : public SessionDialog {
public:
    explicit sessionErrorDialog(std::string_view layout = "commontips/ui/sessionError")
        : SessionDialog(layout)
    {
        UICommonButton::create(root().need("btn_paly"),
                               {.label_str = "RECONNECT", .touchFunc = [this] { reconnect(); }});
    }

protected:
    bool closesOnBack() const override { return false; }

private:
    void reconnect()
    {
        enableButtons(false);
        User::getInstance().clearKickOff();
        LoginControl::getInstance().reLaunch(); // the new scene takes this one away
    }
};

/// The same when the account moved to another device for good.
class SyncLogoutDialog : public sessionErrorDialog {
public:
    SyncLogoutDialog() : sessionErrorDialog("commontips/ui/sync_logout")
    {
        onClick("root.contact_btn", InfoPages::openHelp);
    }
};

const auto ended = ClassRegistry::entryOf<sessionErrorDialog>("UI/Dialog/sessionErrorDialog");
const auto moved = ClassRegistry::entryOf<SyncLogoutDialog>("UI/Dialog/SyncLogoutDialog");

} // namespace
