/*
 * Resets the controllers one by one in the order of a table. An entry with a function calls it
 * directly; one without is reached through Services by its name, as in "ADSControl.reset". Each
 * step runs in its own guard, labelled with the entry's name.
 */
#include "src/Controllers/LoginReset.h"

#include "engine/Log.h"
#include "src/Common/Services.h"
#include "src/Controllers/DownloadController.h"
#include "src/Model/User.h"
#include "src/Network/HeartBeatControl.h"
#include "src/UI/Popup/PopupController.h"

namespace {

struct Reset {
    const char* controller;
    void (*function)() = nullptr; // without one, the controller is asked by its name
};

// The order of the entries is the order of the resets. User appears twice: its level change event
// is cancelled early, while its data is reset only after PopupController and BadgeController.
const Reset kResets[] = {
    {"ADSControl"},
    {"DeepLinkControl"},
    {"DialogControl"},
    {"DownloadController", [] { DownloadController::getInstance().reset(); }},
    {"HeartBeatControl", [] { HeartBeatControl::getInstance().reset(); }},
    {"PurchaseControl"},
    {"ActivityCenterControl"},
    {"LobbyFooterControl"},
    {"LobbyThemeControl"},
    {"PopupController", [] { PopupController::getInstance().reset(); }},
    {"User", [] { User::getInstance().cancelLevelChangeEvent(); }},
    {"BadgeController"},
    {"User", [] { User::getInstance().reset(); }},
    {"SettingControl"},
    {"LanguageController"},
    {"LobbyControl"},
    {"VIPController"},
};

} // namespace

void LoginReset::resetControl()
{
    for (const auto& [controller, function] : kResets)
        errors::guard(controller, [&, name = std::string(controller)] {
            function ? function() : Services::tell(name + ".reset");
        });
}
