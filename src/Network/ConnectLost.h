#pragma once

#include "engine/Node.h"
#include "platform/MessageType.h"

/// Base of the dialogs about the session. They are made by name:
/// "UI/Dialog/ConnectLostDialog", "UI/Dialog/sessionErrorDialog" and "UI/Dialog/SyncLogoutDialog".
class SessionDialog : public Node {
public:
    virtual void show() = 0;
    virtual void hide() = 0;
    /// Back to how it opened.
    virtual void resetDialog() = 0;
};

/// Tells the player that the connection or the session is lost, and takes the dialog away when it is back.
class ConnectLost : public Object {
public:
    static ConnectLost& getInstance();

    /// Opens the dialog for the player's state, or refreshes the one that is open.
    void show();
    void onStateChange(MessageType type);
    /// The dialog went with its scene.
    void clearDialog() { dialog_ = nullptr; }

private:
    friend class Singles;
    ConnectLost() = default;
    const char* wantedDialog() const;

    Handle<SessionDialog> dialog_;
};
