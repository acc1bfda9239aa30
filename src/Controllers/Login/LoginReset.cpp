#include "src/Controllers/Login/LoginReset.h"

#include "engine/core/Log.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Model/User.h"
#include "src/Network/HeartBeatControl.h"
#include "src/Ports/Services.h"
#include "src/UI/Popup/PopupController.h"

namespace {

struct Reset {
    const char* controller;
    void (*function)() = nullptr; // without one, the controller is asked by its name
};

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
