#pragma once

#include "src/Common/ClassRegistry.h"
#include "src/Controllers/Download/DownloadTypes.h"
#include "src/Systems/Activity/ActivityQueries.h"

#include <set>

class ActivityController;

/// The hub's work on packages (see ActivityCenterControl): which ones an activity needs, when they are
/// fetched, and the classes that belong to them.
class ActivityPackages : public ActivityQueries {
public:
    // --- Keys ---

    /// Empty when the activity has no package.
    static std::string getResourceKeyByName(Name name);
    /// The activity whose package this is; empty for none.
    static std::string getActivityNameByResKey(std::string_view key);
    /// The suffix of the follow-us activity's package for today's network; empty for all others.
    static std::string getGuideAttentionId(Name name);
    /// Gives a theme activity the package of this theme for the rest of the run.
    static void changeAcDownloadKey(Name name, std::optional<int> themeId);
    static std::vector<Res> getActivityResourceKeys(Name name);

    // --- Are they there? A package that is not published counts as present ---

    /// Its package, the related ones and the themes that are downloaded with it.
    static bool isActivityDownloaded(Name name);
    /// Its plain package, the related ones and the themes that are only checked.
    static bool checkActivityAndRelativeResourceDownloadEnd(Name name);
    bool canPlayAndDownloaded(Name name) const { return canPlay(name) && isActivityDownloaded(name); }
    /// True when the caller may go on at once. Otherwise the callback runs when the activity's own package
    /// has come, if the node is still there. It does not start the download.
    static bool registerDownloadCallback(Name name, const Object& node, std::function<void()> callback);

    // --- Downloads ---

    void addLoginDownloadList(Name name) { loginDownloadList.emplace(name); }
    const auto& getLoginDownloadList() const { return loginDownloadList; }
    /// Marks the activity's packages for the next loading screen.
    static void downloadCActivity(Name name);
    void handleCActivityDownload(Name activity_name, bool is_login, const Value& activity = {});

    // --- Classes and controllers ---

    /// The factory of a class of the activity's package, registered as
    /// `ClassRegistry::Entry(package, classKey, ...)`, or else of the generic class of that key (Generic/).
    /// Empty when there is neither, or the package is missing.
    static ClassRegistry::Factory getObjectClass(Name name, std::string_view classKey);
    static ClassRegistry::Factory getObjectClassIfDownloaded(Name name, std::string_view classKey);
    static ClassRegistry::Factory getActivityDialogClass(Name name, std::string_view dialogKey);
    template <class T>
    static std::shared_ptr<T> createObject(Name name, std::string_view classKey, const Value& data = {},
                                           Once<> callback = {})
    {
        auto create = getObjectClass(name, classKey);
        return create ? std::dynamic_pointer_cast<T>(create(data, std::move(callback))) : nullptr;
    }
    /// Gives a popup key that no feature has registered the activity's "ActivityDialog".
    void preparePopup(Name name, const std::string& popupKey);

    /// A controller enters itself under its own activity, and may serve more.
    void addController(Name name, ActivityController& controller);
    /// Null when the activity has no controller in this build.
    ActivityController* getController(Name name) const;
    /// The same, and null while the activity's own package is missing.
    ActivityController* getPackageController(Name name) const;
    /// For offers and promotions: one without a controller of its own gets a generic one.
    ActivityController* getPromoController(Name name);

protected:
    void forceDownloadLoginActivity() const;
    void filterSignActForForceDownload();
    void checkConditionalActivityDownload();
    /// Fetches the day's other activities in the background.
    void downloadResAfterLogin() const;
    /// Notes what tomorrow's activities lack; preloadNextDayActivityRes() fetches it.
    void preloadNextDayActivity(const Value& nextDayList);
    void preloadNextDayActivityRes() const;

private:
    std::set<std::string, std::less<>> loginDownloadList; // only grows
    std::vector<Res> preloadActivityRes_;
    std::set<std::string> genericPopups_;
    std::map<std::string, Handle<ActivityController>, std::less<>> controllers_;
    std::vector<std::shared_ptr<ActivityController>> genericControllers_;
};
