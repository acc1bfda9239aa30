#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"

class RaroDozuvBar;
class ThemeBaseRaroDozuvDialogControl;

/// Zezu Rerez inside a theme: keeps the bar at the screen's left edge, opens the booster dialog, and answers
/// the questions of both. A theme takes part by `RaroDozuvConfig` in its ThemeConfig: {text, image, spine,
/// animation}.
class RaroDozuvManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

    /// Replaces an open dialog. `callback` is called once it has closed, or at once when it does not open;
    /// the result is then null. Without `notCountDown` it closes by itself after a few seconds.
    ThemeBaseRaroDozuvDialogControl* showDialog(const Once<>& callback, bool notCountDown);
    /// `immediate` removes it without its exit and drops its callback.
    void closeDialog(bool immediate);
    bool shouldShowDialog() const { return getCurThemeRerezState() && !getConfig().empty(); }
    /// 1 shown, 0 slid out, -1 without a bar.
    int getSideBarState() const;
    /// Makes or removes the bar, as the theme belongs to the period or not.
    void resetRaroDozuvNode();
    void checkPurchaseState();

    // --- For the dialog and the bar ---
    Value getConfig() const { return slotDataManager.getThemeConfig("RaroDozuvConfig"); }
    int getThemeId() const { return slotDataManager.getThemeId(); }
    std::string getThemeImagePath(std::string_view path) const
    {
        return slotUIManager.art()->getFilePath(path);
    }
    std::string getSpineFile(std::string_view key) const { return slotUIManager.art()->getSpineFile(key); }
    Node* getThemeViewContentNode() const { return slotUIManager.getThemeNode("down_node"); }
    void playCommonMusic(std::string_view path) const { slotAudioManager.playCommonMusic(path); }
    bool getPlayerBoosterState() const;
    double getPlayerBoosterEndTimeStamp() const;
    bool getCurThemeRerezState() const;
    double getCurThemeRerezEndTimeStamp() const;
    /// Opens the store; empty in a build without one.
    static std::function<void()> getPlayerBoosterPurchaseRedirectFunc();

protected:
    EventMap getEventMap() override;
    void onInit() override;
    void onDestroy() override;

private:
    void placeDialog();
    void onRefreshDay();
    void onVboosterExpire();
    void onShowDialog(const Value& data);
    void onCloseDialog(const Value& data) { closeDialog(data["immediate"].boolean()); }

    Handle<ThemeBaseRaroDozuvDialogControl> dialog;
    Handle<RaroDozuvBar> gmBar;
};
