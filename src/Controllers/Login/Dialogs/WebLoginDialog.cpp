#include "engine/core/Text.h"
#include "src/Common/Links.h"
#include "src/UI/Popup/Popup.h"

namespace {

/// Asks before it opens the official site, where a login is confirmed with a one-time code: {code}.
class WebLoginDialog : public CreatorNode {
public:
    explicit WebLoginDialog(const Value& data) : CreatorNode("commontips/ui/web_otp_login_dialog")
    {
        onClick("root.jump_btn", [this, code = data["code"].text()] {
            Links::openUrl(Links::table()["pages"]["webLogin"].text() + "?code=" + encodeUrl(code));
            hide();
        });
    }
};

const Popup<WebLoginDialog> webLoginPopup("web_otp_login_dialog", {"commontips"});

} // namespace
