#pragma once

#include "rules/Achievement/AchievementKeys.h"
#include "src/Controllers/Download/DownloadResource.h"
#include "src/UI/Popup/PopupController.h"

/// Knows which packages the achievements' screens need, and fetches them ahead of time.
class AchievementPackages {
public:
    using List = DownloadResource::List;

    /// The package and what it depends on, dependencies first, each once.
    static List getAchievementResourceList(const std::string& name);
    static bool isAchievementResourceReady(const std::string& name);
    static std::string getAchievementIconPackage(AchievementId id);
    /// The packages of the popup that announces these achievements, and their icons.
    static List getFinishDialogResourceList(const Value& data);
    /// What the popup of a key waits for.
    static std::vector<PopupEntry::Package> packagesOfPopup(const std::string& key);
    static std::vector<PopupEntry::Package> forPopupQueue(const List& list);

    /// Starts the downloads that the player's level asks for.
    void triggerAchievementResourceDownload();
    /// Fetches the icons of a theme that is being entered.
    static void prepareSlotsThemeLoadingResource(int theme_id);
    /// Of the package with the main screen, 0 to 100.
    double getDownloadProgress() const;

    AchievementPackages();

private:
    DownloadResource downloads_;
    double percentage_ = 0;
};

/// Registers a dialog under a key of AchievementConfig::popupConfig, which names its packages:
///
///     const AchievementPopup<AchievementRuleDialog> rulePopup("achievement_rule_dialog");
///
/// A dialog whose constructor takes a Value gets the data that the popup is opened with.
template <class Dialog>
struct AchievementPopup {
    explicit AchievementPopup(const char* key)
    {
        auto create = [](const std::string&, const Value& data) -> std::shared_ptr<CreatorNode> {
            if constexpr (std::is_constructible_v<Dialog, const Value&>)
                return std::make_shared<Dialog>(data);
            else
                return std::make_shared<Dialog>();
        };
        auto packages = [key](const Value&) { return AchievementPackages::packagesOfPopup(key); };
        PopupController::declare(key, {.create = create, .packagesFor = packages});
    }
};
