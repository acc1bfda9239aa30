#include "src/Common/Links.h"
#include "src/UI/Popup/Popup.h"

namespace {

/// Asks before it opens the official site, where a login is confirmed: {url}, else the site's login page.
class WebLoginDialog : public CreatorNode {
public:
    explicit WebLoginDialog(const Value& data) : CreatorNode("commontips/ui/web_otp_login_dialog")
    {
        onClick("root.jump_btn", [this, url = data["url"]] {
            url.exists() ? Links::openUrl(url) : Links::openPage("webLogin");
            hide();
        });
    }
};

const Popup<WebLoginDialog> webLoginPopup("web_otp_login_dialog", {"commontips"});

} // namespace
