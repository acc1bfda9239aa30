#include "src/Controllers/Login/ConnectLost.h"

#include "engine/scene/Stage.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Model/User.h"
#include "src/Ports/Packages.h"
#include "src/Ports/Session.h"

ConnectLost::ConnectLost()
{
    Ports::Session::showConnectLost.provide(*this, &ConnectLost::show);
    Ports::Session::onConnectionState.provide(*this, &ConnectLost::onStateChange);
}

void ConnectLost::show()
{
    if (dialog_) return dialog_->resetDialog();
    if (!Stage::shared().scene()) {
        TimerCallFunc::addCallFunc([this] { show(); }, 0.5, *this, "show");
        return;
    }
    if (!Ports::Packages::isHere({"system", "commontips"})) return;
    auto dialog = ClassRegistry::create<SessionDialog>(wantedDialog());
    if (!dialog) return;
    dialog_ = dialog;
    dialog->show();
}

void ConnectLost::onStateChange(MessageType type)
{
    bool isBack = type == MessageType::socket_open || type == MessageType::socket_message;
    if (!isBack || !dialog_ || User::getInstance().isKickOff()) return;
    dialog_->hide();
    dialog_ = nullptr;
}

const char* ConnectLost::wantedDialog() const
{
    const User& user = User::getInstance();
    if (user.isGuestMigrationKick()) return "UI/Dialog/SyncLogoutDialog";
    return user.isKickOff() ? "UI/Dialog/sessionErrorDialog" : "UI/Dialog/ConnectLostDialog";
}
