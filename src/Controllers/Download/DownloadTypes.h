#pragma once

#include "engine/core/Value.h"

#include <map>
#include <optional>
#include <string>

/// Types shared by the download code: kinds of packs, priorities, states, and a pack's configuration.

enum class DOWNLOAD_TYPE {
    NONE,
    THEMELOADING, // a theme's loading screen
    SYSTEM,       // a feature
    THEME,        // a theme's art and sounds
    HTTPRES,      // single files; no pack is configured for it
    THEMELOADING2,
    THEMEICON,
    THEMEPROMOTION // a skin of the lobby
};

/// The lower one goes first.
enum class DOWNLOAD_PRIORITY {
    ENTRANCE, // behind the loading screen after login
    HIGHEST,  // the highest that a feature may give
    HIGH,
    NORMAL,
    ERROR,    // after a failed attempt
    LANGUAGE, // does not hold up play
    PRELOAD
};

enum class DOWNLOAD_RES_STATE { WAITING = 1, LOADING, SUCCESS, FAILED };

/// Why a pack is downloaded while the player waits.
namespace DOWN_FORCE_TYPE {
inline constexpr const char* DEFAULT = "default";
inline constexpr const char* C_ACTIVITY = "c_activity"; // an activity that the server configured
} // namespace DOWN_FORCE_TYPE

/// Versions with a meaning of their own.
inline constexpr int DOWNLOAD_TAG = -1; // under test: always one full zip without a version in its name
inline constexpr int DOWNLOAD_TAG_DEVELOP = -2;  // the same, in development
inline constexpr int DOWNLOAD_TAG_FINISH = 1;    // what these become once downloaded in this run
inline constexpr int PACKAGE_VERSION_EXEMPT = 0; // shipped with the program and never checked

/// A pack's kind and key.
struct Res {
    DOWNLOAD_TYPE type = DOWNLOAD_TYPE::NONE;
    std::string key;

    auto operator<=>(const Res&) const = default;
};

/// What the configuration says of a pack.
struct RES_CONFIG {
    std::optional<int> version;
    std::optional<Res> unzip_dir, zip_file; // another pack's folder and zips in place of its own
    std::optional<bool> etc2;               // special texture format; unset: the device decides
    double zip_size = 0;                    // bytes of the full zip
    std::string language;                   // the pack is for this language alone
    std::string latest_version;             // of the newest content; empty: no difference zips
    std::map<std::string, double> old_versions, pkg_versions; // bytes of the difference zip, by old version

    bool in_apk = false; // came with the program
    bool force = false;
    std::string force_type;

    // Known to this run only.
    bool force_theme = false;
    bool disableTextureFormat = false; // there is no pack in the special texture format
    bool isWhole = false;              // its files were compared with their list
};

using ProgressCallback = std::function<void(double percent, double received, double total)>;
using PackCallback = std::function<void(const std::string& name)>;

/// A request for a pack.
struct DOWNLOAD_RES_PARAM {
    DOWNLOAD_TYPE resType = DOWNLOAD_TYPE::NONE;
    Value resKey;           // text, a number, or a function that gives one
    PackCallback onSuccess; // without it, the other two are not kept either
    ProgressCallback onProgress = {};
    PackCallback onError = {};     // the download has finally failed
    std::string cbKey = "default"; // a later request under the same key replaces the callbacks,
    bool not_replace_cb = false;   // unless this is set
    std::optional<DOWNLOAD_PRIORITY> priority = {}; // the pack's own when left out
    std::optional<int> order = {};                  // within the priority, smaller first
};
