/*
 * Fills the popup controller's configuration from a fixed table that ties a popup key to the class
 * name of its dialog and to the package its entry asks for. install() builds no dialog itself: an
 * entry's create function looks its class up in ClassRegistry when it is called.
 */
#include "src/UI/Dialog/SystemPopups.h"

#include "src/Common/ClassRegistry.h"
#include "src/UI/Popup/PopupController.h"

namespace {

struct Row {
    const char* key;
    const char* dialog;
    // A row that names no package gets this one, so a popup that must open without a package has
    // to say nullptr.
    const char* package = "commontips";
};

const Row kPopups[] = {
    {"community_dialog", "Systems/Community/CommunityDialog"},
    {"download_error_pop", "UI/Dialog/DownloadErrorDialog", nullptr}, // it may be the package that failed
    {"exit", "UI/Dialog/ExitDialog"},
    {"fortune_chest_collect", "Systems/FortuneChest/ChestDialog", "fortune_chest"},
    {"fortune_chest_rules", "Systems/FortuneChest/ChestRules", "fortune_chest"},
    {"level_up_unlock_theme", "Systems/Lobby/UnlockThemeDialog", "level_up"},
    {"new_version", "UI/Dialog/NewVersionDialog"},
    {"purchase_progress", "UI/Dialog/PurchaseProgressDialog"},
    {"rate_us", "Systems/RateUs/RateUsDialog"},
    {"update01", "UI/Dialog/ForcedUpdateDialog"},
    {"update02", "UI/Dialog/ThemeUpdateDialog"},
    {"web_otp_login_dialog", "UI/Dialog/WebLoginDialog"},
};

} // namespace

void SystemPopups::install()
{
    for (const Row& row : kPopups) {
        PopupEntry entry;
        // Captures the pointer to the string literal and not the row, so it stays valid after the
        // loop.
        entry.create = [dialog = row.dialog](const std::string&, const Value& data) {
            return ClassRegistry::create<CreatorNode>(dialog, data);
        };
        if (row.package) entry.packages = {{"system", row.package}};
        PopupController::getInstance().mergePopupConfig(row.key, entry);
    }
}
