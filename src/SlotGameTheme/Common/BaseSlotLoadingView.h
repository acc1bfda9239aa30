#pragma once

#include "engine/text/Label.h"
#include "engine/widgets/ProgressBar.h"
#include "src/Common/Once.h"
#include "src/SlotGameTheme/Common/ThemeDownloadProgress.h"
#include "src/SlotGameTheme/core/ThemeViews.h"

/// Covers the screen while a theme is entered: downloads its required packs, then loads its resources. It
/// does not wait for the pack of the theme's loading picture. If downloads stall, it returns to the lobby.
class BaseSlotLoadingView : public ThemeLoadingView {
public:
    /// `loaded` is called when the theme can be shown.
    explicit BaseSlotLoadingView(Once<> loaded);
    /// The file of the theme's picture, which may not be there yet.
    static std::string pictureOf(int themeBaseId);

    /// The bar never goes back.
    void setPercentage(double percent);
    void finishLoading(std::function<void()> callback) override;

private:
    void onExit() override;
    void initLoadingBg();
    void initProgressBar();
    void initlbProcess();
    void addCorner(std::shared_ptr<Node> node, float x);
    void checkAndAddCloseLoadingBtn();
    void addLoadingZRVLogo();
    void fit();

    void checkAndStartThemeDownload();
    void updateThemeDownloadProgress();
    void onThemeDownloadFinish();
    void preload();
    void waitForNews();
    void quit();
    void toLobby();

    Once<> loaded_;
    std::string themeBaseid_;
    Node& root_; // what is scaled to the screen
    Handle<Node> picture_, softPicture_, behind_;
    struct Corner {
        Handle<Node> node;
        float x; // from the left edge, or below 0 from the right one
    };
    std::vector<Corner> corners_;
    Handle<ProgressBar> progress_;
    Handle<Label> lbProcess_;
    double beforePercentage_ = 0;
    ThemeDownloadProgress download_;
    bool isDestroying_ = false;
};
