#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"
#include "src/Network/Pending.h"
#include "src/SlotGameTheme/core/PlayScene.h"

#include <optional>

/// Takes the player into slot themes: opens the play scene, and sends the entry request while the theme
/// loads.
class ThemeEntrance : public Controller, public Single<ThemeEntrance> {
public:
    ThemeEntrance();

    /// Themes that also exist on the older base are played on it.
    static inline bool prefersOlderBase = false;

    /// False, and nothing happens, while the theme's package is not there. `isLounge`: to the room with high
    /// bets.
    bool enterTheme(int themeid, const std::string& from = "lobby", bool isLounge = false);
    /// Takes the player from one theme into another, which is left for the first one again. There `back` runs
    /// once, as one of the checks of the entrance. Nothing happens, and it returns false, outside of themes
    /// too.
    bool toNewPlayScene(int themeid, const std::string& from, std::function<void(const Once<>& next)> back);

private:
    void open(int themeid, const std::string& from);
    void request();
    void onEnterTheme(const Value& reply);
    void tryEnter();
    void quit(bool wantsLobby);
    void toLobby();

    /// Where the theme is left for.
    struct WayBack {
        int themeid;
        std::string from;
        bool isLounge;
        std::function<void(const Once<>& next)> arrived;
    };
    std::optional<WayBack> wayBack_;
    Pending<Value> request_;
    Value fields_;            // of the request
    bool isOutdated_ = false; // the reply was for another theme
    Handle<PlayScene> scene_;
    bool isLoaded_ = false;
    Value reply_;
};
