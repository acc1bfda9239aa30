#pragma once

#include <string>

/// The build configuration. `config.plist` of the resources says what all store builds have in common, the
/// device profile which of them this run plays.
class Config {
public:
    /// The version of the data shipped with this build, sent to the server at login.
    static constexpr int HOTUPDATE_VERSION = 601;
    static constexpr int RES_VERSION = 0;

#ifdef VEXA_DEBUG
    static inline bool appDebugMode = false;
#else
    static constexpr bool appDebugMode = false;
#endif

#ifdef VEXA_QA
    /// Testers may ask the server for features.
    static inline bool ZRV_PACKAGE_ENABLED = false;
#endif

    /// During a store review: the key of the review server (ServerConfig). All content must then be in the
    /// program itself.
    static inline std::string EXTERNAL_REVIEW_MODE;

    /// The store build: "android", "ios", "amazon", "microsoft", ...
    static std::string platform();
    static int versionCode();
    static std::string version();
    static std::string package();
    /// The download folder, below the run's own folder.
    static std::string cachedir();
    /// The address that takes error reports.
    static std::string reportAddress();
    /// The base address, to which names of packages and files are appended.
    static std::string resourceServer();
};
