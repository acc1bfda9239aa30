/*
 * Brings the thumbnails of sets and the sets' own packages onto the device, the ones needed
 * soonest first. Thumbnails are packed by line, so one download serves all sets of a line. A
 * sprite shows its icon or a loading picture, asks for its line, and is painted again when
 * ICON_LINE_READY names that line. Background requests follow the player's unlock progress and use
 * requestedLines_ to avoid asking twice.
 */
#include "src/Systems/Collection/CollectionDownloads.h"

#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Collection/CollectionControl.h"

#include <algorithm>

namespace {

constexpr const char* kIconLoadingSheet = "collection_pack/textures/item_set.plist";
constexpr const char* ICON_LOADING_FRAME = "collection_pack/textures/item_set/loading.png";
constexpr const char* LOBBY_LOADING_FRAME = "lobby/textures/lobby/lobby_loading.png";
constexpr const char* kShownSetMark = "thumbnail_set_idx";

std::string iconLineKey(int line)
{
    return "collection_icon_line_" + std::to_string(line);
}

/// Lines unlock from the top, so these are the first ones.
int unlockedLineCount()
{
    const CollectionAlbum& album = CollectionControl::getInstance();
    int lines = 0;
    // The line count bounds the walk. With four lines open and the third still locked, the result
    // is 2.
    while (lines < album.getLineCount() && !album.isSetLocked(CollectionConfig::firstSetOfLine(lines + 1)))
        ++lines;
    return lines;
}

bool isAlbumLineComplete(int line)
{
    // The loop has no fixed length: it ends at the first set that belongs to another line.
    for (int set = CollectionConfig::firstSetOfLine(line); CollectionConfig::lineOfSet(set) == line; ++set)
        if (!CollectionControl::getInstance().isSetCompleted(set)) return false;
    return true;
}

} // namespace

std::string CollectionDownloads::getSetResKey(int set_idx)
{
    return "collection_set_" + std::to_string(set_idx);
}

int CollectionDownloads::getSetIconLineIndex(int set_idx)
{
    return CollectionConfig::lineOfSet(set_idx);
}

std::string CollectionDownloads::getSetIconResKey(int set_idx)
{
    return iconLineKey(getSetIconLineIndex(set_idx));
}

std::string CollectionDownloads::getSetIconFolder(int set_idx)
{
    return "collection_icon/" + getSetIconResKey(set_idx) + "/";
}

std::string CollectionDownloads::getSetIconPath(int set_idx)
{
    return getSetIconFolder(set_idx) + "icon_" + std::to_string(set_idx) + ".png";
}

// --- Thumbnails ---

bool CollectionDownloads::applySetIconTexture(Sprite& sprite, int set_idx, float scale)
{
    // The mark says which set the sprite stands for now. The listener of
    // registerIconDownloadListener() compares against it, so it is set even when only a loading
    // picture can be shown.
    sprite.mark(kShownSetMark, set_idx);
    sprite.setScale(scale);
    // Both checks are needed: the package may need no download while this set's icon is not among
    // its files.
    bool isHere =
        !DownloadController::getInstance().needDownload(DOWNLOAD_TYPE::SYSTEM, getSetIconResKey(set_idx)) &&
        Files::exists(getSetIconPath(set_idx));
    if (isHere)
        sprite.setPicture(getSetIconPath(set_idx));
    else if (Files::exists(kIconLoadingSheet) && Sheets::load(kIconLoadingSheet))
        sprite.setPicture(std::string("#") + ICON_LOADING_FRAME);
    else if (Sheets::hasFrame(LOBBY_LOADING_FRAME))
        sprite.setPicture(std::string("#") + LOBBY_LOADING_FRAME);
    // False tells the caller that the icon itself is not showing yet. If neither loading picture
    // can be found, the sprite keeps the picture it had.
    return isHere;
}

void CollectionDownloads::registerIconDownloadListener(Sprite& sprite, int set_idx, float scale)
{
    int line = getSetIconLineIndex(set_idx);
    auto onLine = [&sprite, set_idx, line, scale](const Value& ready) {
        // A sprite may be reused for another set while its line downloads. If it was registered
        // for set 2 and now carries the mark of set 7, the listener for set 2 leaves it alone. A
        // sprite without a mark counts as still showing its own set.
        if (ready["lineIdx"].integer() == line && sprite.marks()[kShownSetMark].integer(set_idx) == set_idx)
            applySetIconTexture(sprite, set_idx, scale);
    };
    // The listener is in place before the request, so a quick answer is not missed. If the line is
    // already here, requestLine() pushes no event, so the icon has to be applied by a separate
    // call to applySetIconTexture().
    EventCenter::registerObjectEvent(EVENTNAMES::COLLECTION::ICON_LINE_READY, onLine, sprite);
    requestLine(line, true);
}

void CollectionDownloads::downloadThumbnailsByVisibleRange(int startLine, int endLine)
{
    std::pair range{startLine, endLine};
    if (std::exchange(lastVisible_, range) == range) return;
    for (int line = startLine; line <= endLine; ++line) requestLine(line, true);
}

void CollectionDownloads::downloadThumbnails()
{
    // This runs on entering the lobby and with every new block, so lines already asked for are
    // skipped.
    for (int line : getThumbnailDownloadOrder())
        if (!requestedLines_.contains(line)) requestLine(line, false);
}

void CollectionDownloads::requestLine(int line, bool isUrgent)
{
    DownloadController& downloads = DownloadController::getInstance();
    // Lines that are already on the device stop here and never enter requestedLines_.
    if (!downloads.needDownload(DOWNLOAD_TYPE::SYSTEM, iconLineKey(line))) return;
    requestedLines_.insert(line);
    DOWNLOAD_RES_PARAM request{
        .resType = DOWNLOAD_TYPE::SYSTEM,
        .resKey = iconLineKey(line),
        .onSuccess =
            [line](const std::string&) {
                // Listeners for all lines receive this event and use lineIdx to pick out their
                // own.
                EventCenter::pushEvent(EVENTNAMES::COLLECTION::ICON_LINE_READY, {{"lineIdx", line}});
            },
        .priority = DOWNLOAD_PRIORITY::HIGH};
    isUrgent ? downloads.downloadRes(request) : downloads.preloadRes(request);
}

/// The lines being collected, from the bottom up; the next two to unlock; then the others from the top.
std::vector<int> CollectionDownloads::getThumbnailDownloadOrder()
{
    int lines = CollectionControl::getInstance().getLineCount(), unlocked = unlockedLineCount();
    int firstUnfinished = 1;
    while (firstUnfinished <= unlocked && isAlbumLineComplete(firstUnfinished)) ++firstUnfinished;

    // With six lines, three unlocked and only the first complete, the order is 3, 2, then 4, 5,
    // then 1, 6.
    std::vector<int> order;
    auto append = [&](int line) {
        // Drops lines beyond the last one, such as unlocked + 1 when all are unlocked, and lines
        // already in the order.
        if (line <= lines && std::ranges::count(order, line) == 0) order.push_back(line);
    };
    for (int line = unlocked; line >= firstUnfinished; --line) append(line);
    for (int line : {unlocked + 1, unlocked + 2}) append(line);
    for (int line = 1; line <= lines; ++line) append(line);
    return order;
}

// --- Sets ---

void CollectionDownloads::downloadNextLineSet()
{
    // The first locked line is fetched ahead of time, so that its sets can be ready when it
    // unlocks. When every line is unlocked, there is nothing to fetch.
    int line = unlockedLineCount() + 1;
    if (line > CollectionControl::getInstance().getLineCount()) return;
    DownloadController& downloads = DownloadController::getInstance();
    for (int set = CollectionConfig::firstSetOfLine(line); CollectionConfig::lineOfSet(set) == line; ++set)
        if (downloads.needDownload(DOWNLOAD_TYPE::SYSTEM, getSetResKey(set)))
            downloads.preloadRes({DOWNLOAD_TYPE::SYSTEM, getSetResKey(set), nullptr});
}

void CollectionDownloads::notifyCollectionSetDownloadProgress(int set_idx, double percent)
{
    // Stored as a whole number from 0 to 99: 0.4 becomes 0, 57.8 becomes 57 and 100 becomes 99, so
    // a stored value never reads as finished.
    setDownloadProgress_[set_idx] = percent >= 1 ? static_cast<int>(std::min(percent, 99.0)) : 0;
}

std::optional<int> CollectionDownloads::getCollectionSetDownloadProgress(int set_idx) const
{
    auto found = setDownloadProgress_.find(set_idx);
    // An empty result means that no progress was ever reported for the set, which differs from a
    // reported 0.
    return found == setDownloadProgress_.end() ? std::nullopt : std::optional(found->second);
}
