/*
 * Decides at each tap what the button does: refuse, download the theme or go into it. The checks
 * run in that order, and a finished download only brings the button back. While a download runs,
 * the ring stands in for the button and shows the percentage.
 */
#include "src/Systems/Achievement/Slots/ThemeGoButton.h"

#include "engine/text/Label.h"
#include "engine/widgets/ProgressBar.h"
#include "src/Controllers/Download/ThemeDownloads.h"
#include "src/HControllers/Jukebox.h"
#include "src/Ports/Packages.h"
#include "src/Ports/VIP.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/UI/Banner.h"
#include "src/UI/CreatorUITools.h"

ThemeGoButton::ThemeGoButton(Node& icon_node, const ListedTheme& theme) : theme_(theme)
{
    auto& button = icon_node.need<Button>("go_btn");
    button.setVisible(true);
    button.mark("sound", "common_press_button");
    button.onClick([this] { onGoClicked(); });
}

void ThemeGoButton::onGoClicked()
{
    // Checked before the download, so that nothing is fetched for a room that the player can't
    // enter.
    if (theme_.isOnly && !Ports::VIP::isHighLimitEnabled())
        return Banner::show("The high limit room is locked.");
    if (!Ports::Packages::isHere({"theme", theme_.theme_id})) return startDownload();
    int theme_id = theme_.theme_id;
    LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    bool isThere = lobby.currentThemeId() == theme_id;
    // Where the lobby only shows why not, the screen stays.
    auto screen = AchievementController::getInstance().getAchievementMainDialogRef();
    // For the theme that the player is already in, hiding the screen is enough, and enterTheme is
    // not called.
    if (screen && (isThere || LobbyThemeControl::isUnlocked(lobby.getThemeData(theme_id)))) screen->hide();
    if (!isThere) lobby.enterTheme(theme_id, "achievement");
}

/// A download that runs already is followed, and this one goes on without the panel.
void ThemeGoButton::startDownload()
{
    node().need("go_btn").setVisible(false);
    node().need("icon").setColor({144, 144, 144});
    ring_ = node().add(CreatorUITools::getInstance().createUi("lobby/ui/theme_download"));
    ring_->need<ProgressBar>("progress").setRadial();
    // The ring pops in: it grows from nothing past its final size to 0.85 and settles at 0.75.
    ring_->setScale(0);
    ring_->run(sequence(scaleTo(0.2, 0.85f), scaleTo(0.08, 0.75f)));
    // The download may outlive this component, so the callbacks hold a Handle and test it.
    // Progress also needs the ring to draw on.
    auto progress = [self = Handle(*this)](double percent) {
        if (self && self->ring_) self->showPercent(percent);
    };
    auto ended = [self = Handle(*this)](bool isHere) {
        if (self) self->endDownload(isHere);
    };
    // The second callback of the pair brings no result and is treated as a failed download, which
    // gives the button back.
    Ports::Packages::fetch({"theme", theme_.theme_id}, progress, {ended, [ended] { ended(false); }});
    ThemeDownloads::DownloadThemeCompleteResource(theme_.theme_id);
}

void ThemeGoButton::showPercent(double percent)
{
    // The fraction is cut off, so 99.9 still reads 99%.
    ring_->need<Label>("lbl").setText(std::to_string(static_cast<int>(percent)) + "%");
    ring_->need<ProgressBar>("progress").setPercentage(percent);
    // One percent is 3.6 degrees of the full circle, so at 25 the particle stands at 90 degrees.
    ring_->need("particle").setRotation(static_cast<float>(3.6 * percent));
}

void ThemeGoButton::endDownload(bool isHere)
{
    ring_->removeFromParent();
    // Undoes the grey tint that startDownload gave the poster.
    node().need("icon").setColor({});
    node().need("go_btn").setVisible(true);
    if (isHere)
        Jukebox::playMusic("download_suc");
    else
        Banner::show("The download has failed. Please try again.");
}
