#pragma once

#include <string>

/// The build configuration. `config.plist` of the resources says what all store builds have in common, the
/// device profile which of them this run plays.
class Config {
public:
    /// Of the data that comes with this build, told to the server at login.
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

    /// While a store looks at this build: the key of the server for that (ServerConfig). The store must find
    /// everything in the program itself.
    static inline std::string EXTERNAL_REVIEW_MODE;

    /// The store build: "android", "ios", "amazon", "microsoft", ...
    static std::string platform();
    static int versionCode();
    static std::string version();
    static std::string package();
    /// Below the run's own folder, for downloads.
    static std::string cachedir();
    /// The address that takes error reports.
    static std::string reportAddress();
    /// Names of packages and files are appended to it.
    static std::string resourceServer();
};
