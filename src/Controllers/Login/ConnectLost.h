#pragma once

#include "engine/core/Singles.h"
#include "platform/MessageType.h"
#include "src/UI/Popup/CreatorNode.h"

/// Base of the dialogs about the session. They are made by name:
/// "UI/Dialog/ConnectLostDialog", "UI/Dialog/sessionErrorDialog" and "UI/Dialog/SyncLogoutDialog".
class SessionDialog : public CreatorNode {
public:
    using CreatorNode::CreatorNode;
    /// Restores the initial state when the dialog is requested while already open.
    virtual void resetDialog() {}
};

/// Tells the player that the connection or the session is lost, and takes the dialog away when it is back.
class ConnectLost : public Object, public Single<ConnectLost> {
public:
    ConnectLost();

    /// Opens the dialog for the player's state, or refreshes the one that is open.
    void show();
    void onStateChange(MessageType type);
    /// What the player must do before his game can open, in place of the dialog; empty when that is done.
    void takeAdvice(const std::string& advice);
    /// Call when the dialog was destroyed with its scene.
    void clearDialog() { dialog_ = nullptr; }

private:
    const char* wantedDialog() const;
    void showAdvice();

    Handle<SessionDialog> dialog_;
    std::string advice_;
    Handle<CreatorNode> adviceNote_;
};
