/*
 * Registers a popup under "exit" whose yes button quits through LoginControl::exitGame(), while
 * the no and close buttons merely hide it.
 */
#include "src/Controllers/Login/LoginControl.h"
#include "src/UI/Popup/Popup.h"

namespace {

/// Asks before the application closes.
class ExitDialog : public CreatorNode {
public:
    ExitDialog() : CreatorNode("commontips/ui/exit")
    {
        onClick("root.btn_yes", [] { LoginControl::getInstance().exitGame(); });
        for (const char* stay : {"root.btn_no", "root.close_btn"}) onClick(stay, [this] { hide(); });
    }
};

const Popup<ExitDialog> exitPopup("exit", {"commontips"});

} // namespace
