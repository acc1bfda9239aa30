#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

class Sprite;

/// The packages of the sets: one for each set's cards, and one for the thumbnails of each line. All are of
/// the type DOWNLOAD_TYPE::SYSTEM. A base of CollectionControl.
class CollectionDownloads {
public:
    static constexpr float kTileIconScale = 0.66f;

    static std::string getSetResKey(int set_idx);
    static int getSetIconLineIndex(int set_idx);
    static std::string getSetIconResKey(int set_idx);
    static std::string getSetIconFolder(int set_idx);
    static std::string getSetIconPath(int set_idx);

    // --- Thumbnails. Each line that arrives is pushed as ICON_LINE_READY ---
    /// Shows the set's thumbnail, or else a loading picture and returns false.
    static bool applySetIconTexture(Sprite& sprite, int set_idx, float scale = kTileIconScale);
    /// After applySetIconTexture() has returned false: fetches the thumbnail and applies it, unless the
    /// sprite shows another set by then.
    void registerIconDownloadListener(Sprite& sprite, int set_idx, float scale = kTileIconScale);
    /// Fetches these lines first, both included. The same range again does nothing until it is forgotten.
    void downloadThumbnailsByVisibleRange(int startLine, int endLine);
    void forgetVisibleRange() { lastVisible_.reset(); }
    /// Preloads all lines, the most useful first.
    void downloadThumbnails();
    static std::vector<int> getThumbnailDownloadOrder();

    // --- Sets ---
    /// Preloads the sets of the next line to unlock.
    static void downloadNextLineSet();
    /// The percentage, 0 to 99, of a download that a tap has started, for rows that are recycled meanwhile.
    void notifyCollectionSetDownloadProgress(int set_idx, double percent);
    void notifyCollectionSetDownloadComplete(int set_idx) { setDownloadProgress_.erase(set_idx); }
    std::optional<int> getCollectionSetDownloadProgress(int set_idx) const;

protected:
    /// A login empties the download queue.
    void resetDownloads() { *this = {}; }

private:
    void requestLine(int line, bool isUrgent);

    std::map<int, int> setDownloadProgress_;
    std::set<int> requestedLines_;
    std::optional<std::pair<int, int>> lastVisible_;
};
