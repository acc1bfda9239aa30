/*
 * Chooses the dialog for a lost connection and takes it away when the connection is back. The
 * Session ports lead to show() and onStateChange(), while the socket's delegate brings the advice
 * that may come with an error. Advice takes the place of the plain dialog, unless the user was
 * kicked off; dialog_ and adviceNote_ remember what has been opened.
 */
#include "src/Controllers/Login/ConnectLost.h"

#include "engine/scene/Stage.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/Ports/Packages.h"
#include "src/Ports/Session.h"
#include "src/UI/Dialog.h"
#include "src/UI/LoadingMark.h"

#include <utility>

ConnectLost::ConnectLost()
{
    Ports::Session::showConnectLost.provide(*this, &ConnectLost::show);
    Ports::Session::onConnectionState.provide(*this, &ConnectLost::onStateChange);
    Socket::getInstance().registerDelegate("ConnectLost", [this](MessageType type, const Value& data) {
        if (type == MessageType::socket_error) takeAdvice(data["advice"].text());
    });
}

void ConnectLost::show()
{
    LoadingMark::giveWay(); // it would hide the dialog for as long as the connection is lost
    bool isAdvised = !advice_.empty() && !User::getInstance().isKickOff();
    // An open dialog is reused, but advice must get past this line to replace it.
    if (dialog_ && !isAdvised) return dialog_->resetDialog();
    // Before the first scene it tries again after half a second, and looks at advice and user
    // afresh.
    if (!Stage::shared().scene()) {
        TimerCallFunc::addCallFunc([this] { show(); }, 0.5, *this, "show");
        return;
    }
    if (!Ports::Packages::isHere({"system", "commontips"})) return;
    if (isAdvised) return showAdvice();
    auto dialog = ClassRegistry::create<SessionDialog>(wantedDialog());
    if (!dialog) return;
    dialog_ = dialog;
    dialog->show();
}

/// Each try to connect and to log in brings it again.
void ConnectLost::takeAdvice(const std::string& advice)
{
    // The same text again changes nothing, so a note on screen is not rebuilt at each try. An
    // empty text just takes the note away.
    if (std::exchange(advice_, advice) == advice) return;
    if (adviceNote_) adviceNote_->hide();
    adviceNote_ = nullptr;
    if (!advice.empty()) show();
}

void ConnectLost::showAdvice()
{
    if (dialog_) dialog_->hide();
    dialog_ = nullptr;
    if (adviceNote_) return;
    auto retry = [this] {
        advice_.clear(); // and when it comes again, it is shown again
        adviceNote_ = nullptr;
        Socket::getInstance().reconnect();
    };
    auto note =
        std::make_shared<Dialog>("YOUR GAME CAN'T OPEN", std::vector<Dialog::Paragraph>{{"", advice_}},
                                 std::vector<Dialog::Choice>{{"retry_btn", "RETRY", retry}});
    adviceNote_ = note;
    note->show();
}

void ConnectLost::onStateChange(MessageType type)
{
    bool isBack = type == MessageType::socket_open || type == MessageType::socket_message;
    // After a kick-off the dialog stays, even if the socket opens again.
    if (!isBack || !dialog_ || User::getInstance().isKickOff()) return;
    dialog_->hide();
    dialog_ = nullptr;
}

const char* ConnectLost::wantedDialog() const
{
    const User& user = User::getInstance();
    // Asked first, so that it wins when both states hold.
    if (user.isGuestMigrationKick()) return "UI/Dialog/SyncLogoutDialog";
    return user.isKickOff() ? "UI/Dialog/sessionErrorDialog" : "UI/Dialog/ConnectLostDialog";
}
