#pragma once

#include "engine/core/Value.h"
#include "src/Common/Once.h"

#include <limits>
#include <optional>

class Node;

/// Where a tap on an activity comes from.
namespace Origin {
inline constexpr const char* kLobby = "adv";
inline constexpr const char* kAutoPop = "auto_pop";
inline constexpr const char* kStore = "store_adv"; // also any other advert inside an open dialog
inline constexpr const char* kStoreBucks = "store_bucks_adv";
inline constexpr const char* kCenter = "activity_center";
inline constexpr const char* kFestival = "lobby_festival_ad";
} // namespace Origin

/// A tap on an activity's advert, or its automatic popup.
struct TouchRequest {
    /// {data, from, act_id, from_inbox}. The caller sees what a tap writes into it.
    Value params = Value::table();
    /// For the popup that opens. A tap that opens none drops it, so a caller that waits gives it a `dropped`.
    Once<Value> callback = {};
    /// The advert's record from the day's configuration; may be missing.
    Value slot = {};

    bool isFrom(const char* origin) const { return params["from"] == origin; }
    /// The popup's data, created when it is missing.
    Value data() const;
};

/// How the client shows and opens one activity: a row of the registry. Registry/Vocabulary.h has the words
/// for locks, taps and adverts.
///
///     Row("beer_pass", 5004803, level(2), fromAdv(tail("@")), layout("adv")).tapOpens(),
struct ActivityConfigEntry {
    /// The unlock level of an activity that nobody sees.
    static constexpr double kHidden = std::numeric_limits<double>::infinity();

    using Lock = std::function<double(const ActivityConfigEntry&)>;
    using Tap = std::function<void(const ActivityConfigEntry&, const TouchRequest&)>;
    /// Adds the advert to the middle of `parent`, which has the slot's size. Returns it, or null for none.
    using Advert = std::function<Node*(const ActivityConfigEntry&, Node& parent, const Value& slot)>;
    using Test = std::function<bool()>;
    /// What an activity needs beside its own package.
    struct Related {
        std::vector<std::string> keys = {};       // system packages
        std::vector<int> themeKey = {};           // slot themes, downloaded with it
        std::vector<int> relative_theme_key = {}; // slot themes that are only checked
    };

    /// An id of 0 makes an entry that only names a package. The package is named like the activity.
    ActivityConfigEntry(std::string name, int id, Lock lock = {}, Tap tap = {}, Advert advert = {});

    /// The main id, under which the server keeps the state; -1 for none.
    int id() const { return activity_type.empty() ? -1 : activity_type.front(); }
    /// The server's block as it lies in the store now; null when there is none.
    Value state() const;
    double unlockLevel() const { return show_lock ? show_lock(*this) : 0; }
    /// The package without regard to a theme or a season.
    std::string plainKey() const { return resource_key ? resource_key() : ""; }
    Related related() const { return relative_resource_key ? relative_resource_key() : Related{}; }
    bool mayPopUpByItself() const;
    /// A tap by hand also ends the NEW mark of the sidebar's icon.
    void touch(const TouchRequest& request) const;

    // --- For rows ---
    ActivityConfigEntry& alsoId(int id);
    /// An empty key means that the activity has no package.
    ActivityConfigEntry& package(std::string key);
    ActivityConfigEntry& needs(std::vector<std::string> packages);
    ActivityConfigEntry& needsTheme(int themeId);
    /// A tap on the lobby advert runs the row's tap instead of opening the events center.
    ActivityConfigEntry& tapOpens() { return with(&ActivityConfigEntry::not_open_activity_center, true); }
    ActivityConfigEntry& silent() { return with(&ActivityConfigEntry::no_touch_sound, true); }
    ActivityConfigEntry& blank() { return with(&ActivityConfigEntry::blankData, true); }
    ActivityConfigEntry& neverPops();
    /// The least time between two automatic popups, on both occasions.
    ActivityConfigEntry& pauses(int seconds)
    {
        return with(&ActivityConfigEntry::login_cd, seconds)
            .with(&ActivityConfigEntry::back_lobby_cd, seconds);
    }
    /// Sets any field: `.with(&Row::login_cd, 3600)`.
    template <class Field, class Given>
    ActivityConfigEntry& with(Field ActivityConfigEntry::*field, Given value)
    {
        this->*field = std::move(value);
        return *this;
    }

    std::string name;
    std::vector<int> activity_type;
    Lock show_lock, inbox_show_lock;
    Tap touchFunc;
    Advert showFunc, showFestivalFunc;
    std::function<double()> time_func; // seconds for the advert's `root.time_label`

    std::function<std::string()> resource_key;
    std::function<std::string()> resource_key_func; // replaces it, except in forced downloads
    std::function<Related()> relative_resource_key;
    std::string popup_dialog;           // what an entry without a popup of its own is known by
    bool theme_activity = false;        // the package's key ends with the id of the activity's theme,
    bool system_theme_activity = false; // but not in background downloads

    std::optional<int> login_cd, back_lobby_cd; // least seconds between two automatic popups
    Test not_c_activities_popup, is_auto_pop_func;
    bool not_open_activity_center = false, no_touch_sound = false;
    bool blankData = false; // playable without any word from the server

    Test enable_func; // while it holds, `end_time` replaces the server's
    std::function<double()> end_time;
    bool showRecommend = false;
    Lock show_recommend_lock;
};
