#pragma once

#include <string>
#include <string_view>
#include <vector>

/// Describes the device and the store build that the client runs as. `use` switches the profile.
class Device {
public:
    enum class System { Android, IOS, Windows, Mac, Web };
    struct Profile {
        std::string name;
        std::string platform; // the build configuration's name of the store build
        System system = System::Android;
        std::string model = "desktop";
        std::string systemVersion = "13.0";
        bool hasNotch = false;
        bool hasDynamicIsland = false;
        int versionCode = 1070;
        std::string memory = "8589934592&4294967296"; // bytes: all & free
        std::string language = "en";
        std::string country = "US";
        std::string textureFormat = "png"; // the GPU's own texture format, if packages should use it
        bool wantsSpecialTextures = false; // also from packages that don't say whether they come in it
    };

    static Device& shared();

    /// Selects a profile: android (the default), ios, amazon, samsung, samsung_cloud, aptoide, huawei,
    /// chromeos, facebook, web, windows_store, win32, mac. Throws for any other.
    void use(std::string_view profile);
    void use(Profile profile) { profile_ = std::move(profile); }
    const Profile& profile() const { return profile_; }
    /// Language and country as the player's system has them; runs that must repeat leave them alone.
    void useSystemLocale();

    // Store builds; exactly one holds, or none for win32.
    bool isAndroid() const { return is("android"); } // the build of Android's own store
    bool isGoogle() const { return isAndroid(); }
    bool isIOS() const { return is("ios"); }
    bool isAmazon() const { return is("amazon"); }
    bool isSamsung() const { return is("samsung"); }
    bool isSamsungCloud() const { return is("samsung_cloud"); }
    bool isAptoide() const { return is("aptoide"); }
    bool isHuawei() const { return is("huawei"); }
    bool isChromeOS() const { return is("chromeos"); }
    bool isFacebook() const { return is("facebook"); }
    bool isWeb() const { return is("web"); }
    bool isWinRT() const { return is("microsoft"); }
    bool isMac() const { return is("mac"); }
    bool hasSpecialTextures() const { return profile_.textureFormat != "png"; }
    /// Every build that runs on Android.
    bool isAndroidPlatform() const { return profile_.system == System::Android; }

    /// How the window last came to its shape, and whether it shares the screen with other applications.
    enum class WindowChange { Surface, MultiEnter, MultiExit, Fold };
    void changeWindow(WindowChange change);
    WindowChange lastWindowChange() const { return windowChange_; }
    bool isInMultiWindowMode() const { return isInMultiWindowMode_; }

    // Random, made when first asked for, and kept on the device.
    std::string id() const;
    std::string advertisingId() const;
    std::string hardwareAddress() const;
    /// The device's address in the local network.
    std::string ipAddress() const;

private:
    Device();
    bool is(std::string_view platform) const { return profile_.platform == platform; }

    Profile profile_;
    WindowChange windowChange_ = WindowChange::Surface;
    bool isInMultiWindowMode_ = false;
};
