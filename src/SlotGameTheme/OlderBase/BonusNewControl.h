#pragma once

#include "src/Common/Once.h"

class ThemeBaseViewControl;

/// The bonus game proper, which each theme on the older base brings. It is made with a table of `theme`,
/// `data` (the bonus record), and its `closed` callback, which it calls when the game is over.
class ThemeBonusGame : public Object {
public:
    virtual void enterBonusGame(bool tryResume) = 0;
    /// The player chose to go on with a game that he had left.
    virtual void resumeBonusGame() { enterBonusGame(true); }
    /// Puts the board back that brought the game, for a theme that leaves it early.
    virtual void recoverTriggerBoard() {}
};

/// Hosts the bonus game of a theme on the older base: starts it, or goes on with the one that the player
/// left, from what the device remembers. Meanwhile the player can't leave or spin.
///
/// The record on the device has the server's `bonus_id`, what the bonus game adds, and `end_game` once it
/// has ended but was not paid.
class BonusNewControl : public Object {
public:
    /// An application event: the bonus game is over, and nothing follows it.
    static constexpr const char* IS_OUT_BONUS = "THEME.IS_OUT_BONUS";

    BonusNewControl(ThemeBaseViewControl& themeCtl, const Once<>& callback);

    /// `data` is the server's `bonus_game`.
    void enterBonusGame(const Value& data, bool tryResume = false);
    void tryResumeBonusGame(const Value& data);
    /// The answer to a question whether to go on: 1 does, 0 ends the bonus game.
    void onResumeDialogClick(int index);
    void directCollectResumeCoins() { callback_(); }

private:
    void initCurBonusGame();
    void wrapCallback(bool isResume);
    void play(bool tryResume);

    ThemeBaseViewControl& theme_;
    int themeid_;
    std::function<void()> callback_;
    Value record_ = Value::table();
    std::shared_ptr<ThemeBonusGame> dialog_;
};
