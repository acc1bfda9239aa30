/*
 * Keeps one list of file names for each day of expiry in the device's store. A download adds its
 * name to the list of a later day, and removeExpiredFiles() works through today's list and empties
 * it.
 */
#include "src/Network/FetchedFiles.h"

#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"

#include <ctime>

namespace {

/// The list of what expires on the local day, so many days from now.
std::string listKey(int days)
{
    // The zone is added first, so gmtime_r() yields the local date. At 23:00 UTC on the 1st, two
    // hours ahead, it is the 2nd, and 7 days lead to the 9th.
    auto local = static_cast<time_t>(Clock::wall() + Clock::zone() + days * 86400.0);
    char date[16];
    tm parts{};
    strftime(date, sizeof date, "%Y%m%d", gmtime_r(&local, &parts));
    return std::string("downloadfiles_") + date;
}

void removeUnusedFile(const std::string& fileName)
{
    std::string path = Files::find(fileName);
    if (path.starts_with(Files::home() + "/")) Files::removePath(path); // never what came with the program
}

} // namespace

void FetchedFiles::recordDownloadFile(const std::string& fileName, int days)
{
    std::string key = listKey(days), names = Store::shared().text(key);
    // "#" parts the names, so a name must not contain it.
    Store::shared().set(key, names.empty() ? fileName : names + "#" + fileName);
}

void FetchedFiles::removeExpiredFiles()
{
    std::string key = listKey(0), names = Store::shared().text(key);
    if (names.empty()) return;
    for (const std::string& name : split(names, '#')) removeUnusedFile(name);
    Files::forgetFound();
    // Later calls on the same day then return early.
    Store::shared().set(key, "");
}
