/*
 * Reads from the player's data whether the account is blocked or the region restricted, and
 * prepares the game for a restricted player. The questions only read what the server's data holds,
 * so they are of use once that data is there. checkIPErrorRes() changes the guide theme and
 * requests its packs.
 */
#include "src/Controllers/Login/LoginRegion.h"

#include "src/Common/ThemeIds.h"
#include "src/Config/ThemeList.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Model/DataCenter.h"

namespace {

constexpr int kGuideTheme = 11002; // for restricted players

} // namespace

bool LoginRegion::isLoadingOverShowLoginError() const
{
    std::string flag = DataCenter::get("user.user_flag").toText();
    return flag == "404" || flag == "405" || flag == "406" || flag == "500";
}

bool LoginRegion::userIPError() const
{
    return DataCenter::get("user.ip_type").toNumber() == 1;
}

int LoginRegion::isShowUserIPError() const
{
    // Once the dialog is marked as checked the answer stays 0 for this object, whatever the data
    // says.
    return isIPChecked_ ? 0 : Value(DataCenter::get("user.ip_notice").toNumber()).countUpTo(INT32_MAX);
}

void LoginRegion::checkIPErrorRes()
{
    if (!userIPError()) return;
    DataCenter::set("config.guide_theme_id", kGuideTheme);
    DownloadController& downloads = DownloadController::getInstance();
    downloads.forceEntranceDownload(DOWNLOAD_TYPE::SYSTEM, "invalid_ip");
    // The guide theme is made up of three packs, all requested under the same id.
    for (DOWNLOAD_TYPE type :
         {DOWNLOAD_TYPE::THEMELOADING, DOWNLOAD_TYPE::THEMELOADING2, DOWNLOAD_TYPE::THEME})
        downloads.forceEntranceDownload(type, kGuideTheme);

    for (const ThemeEntry& theme : THEME_LIST) {
        bool isWithheld = ThemeIds::checkIsZRVThemeID(theme.theme_id);
        // Other themes are skipped before the download state is asked. Icons go by resourceId, not
        // by theme_id.
        if (isWithheld && downloads.needDownload(DOWNLOAD_TYPE::THEMEICON, theme.resourceId, true))
            downloads.download(DOWNLOAD_TYPE::THEMEICON, theme.resourceId);
    }
}
