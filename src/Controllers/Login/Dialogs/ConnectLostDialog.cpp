/*
 * Builds the dialog around one retry button and registers it by name. A press locks the button
 * under another caption, starts a timer and has the socket reconnect; resetDialog() makes the
 * button usable again, whether the constructor, the timer or a repeated request calls it.
 */
#include "src/Common/ClassRegistry.h"
#include "src/Controllers/Login/ConnectLost.h"
#include "src/Network/Socket.h"
#include "src/UI/UICommonButton.h"

namespace {

/// The connection is lost. The session keeps trying, and closes this when it succeeds.
class ConnectLostDialog : public SessionDialog {
public:
    ConnectLostDialog()
        : SessionDialog("commontips/ui/lostConnect"),
          retry_(UICommonButton::create(root().need("btn_paly"), {.touchFunc = [this] { retry(); }}))
    {
        onClick("root.close_btn", [this] { hide(); });
        resetDialog();
    }

    void resetDialog() override
    {
        // A delay left from an earlier press would otherwise unlock the button in the middle of a
        // later attempt.
        retry_.stopAll();
        retry_.setCaption("RETRY");
        retry_.setEnabled(true);
    }

private:
    void retry()
    {
        constexpr double kTimeToConnect = 5;
        retry_.setCaption("CONNECTING");
        retry_.setEnabled(false);
        retry_.run(sequence(delay(kTimeToConnect), call([this] { resetDialog(); })));
        Socket::getInstance().reconnect();
    }

    UICommonButton& retry_; // a node of the layout
};

const auto connectLostDialogEntry = ClassRegistry::entryOf<ConnectLostDialog>("UI/Dialog/ConnectLostDialog");

} // namespace
