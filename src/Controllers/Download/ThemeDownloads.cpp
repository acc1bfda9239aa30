/*
 * Spreads one request about a theme over its packs, which the download controller finds by pack
 * type and theme id. kToEnter holds the two loading packs and kAll the whole set, so a theme can
 * be ready to enter while its art or icon is still missing. No state is kept here; the controller
 * is asked afresh at each call.
 */
#include "src/Controllers/Download/ThemeDownloads.h"

#include "src/Controllers/Download/DownloadController.h"

namespace {

using Type = DOWNLOAD_TYPE;
using Types = std::vector<Type>;

const Types kToEnter = {Type::THEMELOADING, Type::THEMELOADING2};
const Types kAll = {Type::THEME, Type::THEMEICON, Type::THEMELOADING, Type::THEMELOADING2};

DownloadController& downloads()
{
    return DownloadController::getInstance();
}

/// Asks about each, also after a missing one: the question repairs records.
bool areComplete(const Types& types, const Value& id)
{
    int missing = 0;
    for (Type type : types) missing += !downloads().checkFileDownloadEnd(type, id.toText());
    return missing == 0;
}

} // namespace

bool ThemeDownloads::checkThemeLoadingImgAndCodeDownloadEnd(const Value& givenID)
{
    return areComplete(kToEnter, givenID);
}

void ThemeDownloads::StartThemeLoadingImgAndCodeDownload(const Value& givenID)
{
    for (Type type : kToEnter) downloads().download(type, givenID);
}

bool ThemeDownloads::checkThemeAllResourceDownloadEnd(const Value& givenID)
{
    return areComplete(kAll, givenID);
}

void ThemeDownloads::DownloadThemeCompleteResource(const Value& givenID)
{
    // Checks pack by pack, so installed ones are not requested again; StartThemeDownload()
    // requests all four without looking.
    for (Type type : kAll)
        if (!downloads().checkFileDownloadEnd(type, givenID.toText())) downloads().download(type, givenID);
}

void ThemeDownloads::StartThemeDownload(const Value& givenID)
{
    for (Type type : kAll) downloads().download(type, givenID);
}

void ThemeDownloads::ForceEntranceThemeDownload(const Value& givenID)
{
    for (Type type : kAll) downloads().forceEntranceDownload(type, givenID, DOWN_FORCE_TYPE::DEFAULT);
}
