#pragma once

#include "engine/core/Singles.h"
#include "src/Controllers/Download/DownloadResource.h"
#include "src/Systems/Badge/BadgeThemes.h"
#include "src/Systems/CommonRewards/Claim.h"

#include <map>

class Badge_Theme_Icon_Node;
class BaseTipItem;
class RunningTheme;

/// The badges: a slot theme has six tasks, each of which earns picks in a pick game. The server counts the
/// tasks.
///
/// The feature starts for players whose login says `badge_switch`; without it, nothing of it is shown.
class BadgeController : public Controller, public BadgeThemes, public Single<BadgeController> {
public:
    BadgeController();
    void reset() override;

    /// The feature is on and the player's level suffices.
    static bool isAvailable() { return isWithinLevels(0); }
    /// The package may be fetched some levels earlier.
    static bool isDownloadResLevelAvailable() { return isWithinLevels(5); }
    bool hasDownloaded() const { return package_.hasDownloadEnd(); }
    bool canPlay() const { return isAvailable() && hasDownloaded(); }

    void sendGetBadgeBaseStatus();
    /// Opens a box. PICK_BADGE_BONUS_GAME tells of its prize; `failed` runs when the server refuses or does
    /// not answer.
    void sendPickBadgeBonusGame(std::function<void()> failed);
    /// Pays what the picks have won: coins and chips, and apart from them the packs. Both are empty when the
    /// server had paid already.
    void sendCollectBadgeBonusGame(const Once<Prize, Prize>& paid);

    // --- Screens. They open only when canPlay() ---

    /// All badge themes.
    void showBadgeDialog() const;
    void showBadgeInfoDialog() const;
    void showBadgeThemeMainDialog() const;
    /// `overlap`: on top of what is open, instead of after it.
    void showBadgePickDialog(bool overlap = false) const;
    void showBadgePickInfoDialog() const;
    /// For the prize of the pick game; without one, `closed` is called at once.
    void showBadgePickWinDialog(const Once<>& closed) const;

    /// Fetches the loading screens of the badge themes, so that these open faster.
    void downloadThemeLoadingRes() const;

    // --- The sidebar's icon: of the theme's badges, or in the lobby of all ---

    bool isActivityThemeBListAvailable() const;
    std::shared_ptr<BaseTipItem> createActivityThemeBListNode();
    /// Whether the player still has to see that the theme's badges are unlocked.
    static bool isEnterThemeTipFlag();
    static void setEnterThemeTipFlag();

private:
    static bool isWithinLevels(int levels);
    void start();
    void onGetBadgeBaseStatus(const Value& reply);
    void onBatchSpin(const Value& reply);
    void onCollectCoins(const Value& reply);
    void onEnterTheme(const Value& reply);
    void onPickBadgeBonusGame(const Value& reply);
    void onCollectBadgeBonusGame(const Value& reply);
    void onThemeReady();
    void updateBet(double bet);
    /// The theme that is played, once its entrance is over.
    std::shared_ptr<RunningTheme> enteredTheme() const;
    /// Shows these badges, and those that wait, as soon as their theme is played and rests.
    void announce(const std::vector<Badge>& earned);
    void showBadgeGetDialog();

    DownloadResource package_;
    Claim pick_{*this, "pick_badge_bonus_game", [this](const Value& reply) { onPickBadgeBonusGame(reply); },
                [](const Value& reply) { return Refusal::usual(reply) || !reply["pick_info"]; }};
    Claim collect_{*this, "collect_badge_bonus_game",
                   [this](const Value& reply) { onCollectBadgeBonusGame(reply); },
                   [](const Value& reply) { return Refusal::usual(reply) || !reply["badge_bonus_prize"]; }};
    std::map<int, std::vector<int>> toShow_; // the tasks of badges that are still to be announced, by theme
    Handle<Badge_Theme_Icon_Node> themeIconNode_;
    bool hasStatus_ = false; // the server has told it since the login
    std::weak_ptr<RunningTheme> entered_;
};
