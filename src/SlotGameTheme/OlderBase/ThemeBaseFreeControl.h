#pragma once

#include "src/SlotGameTheme/OlderBase/ThemeBaseViewControlDelegate.h"
#include "src/SlotGameTheme/OlderBase/ThemePopup.h"

/// Leads through the free games of a theme on the older base. The theme derives its own, which knows them in
/// the server's replies and shows their popups.
class ThemeBaseFreeControl : public ThemeBaseViewControlDelegate {
public:
    using ThemeBaseViewControlDelegate::ThemeBaseViewControlDelegate;

    // --- What the theme finds in the server's replies ---
    /// The player came back into free games.
    virtual void checkDealSpecialFreeData(const Value& data) = 0;
    /// The result of a spin.
    virtual void checkStopCtlSpecialFreeData(const Value& reply) = 0;
    /// The player came back, and the games' first popup is still owed.
    virtual bool needStartFreePop() const = 0;
    /// The latest spin has won free games.
    virtual bool checkIsWinNormalFree() const = 0;

    // --- Steps after a spin; they call back when the game may go on ---
    /// Free games were won, or more of them.
    void playWon(const Once<>& next);
    /// They are over, and what they brought is shown.
    void playCollect(const Once<>& next);

protected:
    virtual void playStartFreeSpinDialog(ThemePopup popupData) = 0;
    virtual void playMoreFreeSpinDialog(ThemePopup popupData) = 0;
    virtual void playCollectFreeSpinDialog(ThemePopup popupData) = 0;

    virtual void dealMusic_PlayFSEnterMusic() {}
    virtual void dealMusic_PlayFSEnterClickMusic() {}
    virtual void dealMusic_PlayFSMoreMusic() {}
    virtual void dealMusic_PlayFSCollectMusic() {}
    virtual void dealMusic_PlayFSCollectClickMusic() {}

private:
    void showStart(const Once<>& next, bool isResume);
    void showMore(const Once<>& next);
};
