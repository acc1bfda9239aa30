#pragma once

#include "src/Common/CurrentScene.h"

/// What the rest of the game asks of the slot theme that is played. The theme's controller implements it.
class RunningTheme {
public:
    virtual ~RunningTheme() = default;
    /// Null outside of themes.
    static std::shared_ptr<RunningTheme> get() { return CurrentScene::getThemeCtl<RunningTheme>(); }

    virtual int getThemeId() const = 0;
    /// The reels spin, or a feature runs.
    virtual bool isSpinOrFeatureState() const = 0;
    virtual bool isAutoSpin() const { return false; }
    /// True during the theme's entrance, when it may not be resumed yet.
    virtual bool isEnterThemePauseLocked() const { return false; }
    virtual void resumeSocialFromPause() {}
    virtual void delayJudgePlaySocial() {}
    /// The player has left the application.
    virtual void onEnterBackground() {}
    /// What a reconnect tells the server of a theme with shared rooms: {theme_room_id, theme_seat_id}.
    virtual Value getReconnectExtraData() const { return {}; }

    bool isPaused() const { return pauseFromOther || pauseFromTheme; }
    /// The sources of the current pause. Only ThemePause writes them.
    bool pauseFromOther = false, pauseFromTheme = false;
};
