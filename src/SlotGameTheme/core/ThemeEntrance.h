#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"
#include "src/Network/Pending.h"
#include "src/SlotGameTheme/core/PlayScene.h"

/// Takes the player into slot themes: opens the play scene, and sends the entry request while the theme
/// loads.
class ThemeEntrance : public Controller, public Single<ThemeEntrance> {
public:
    ThemeEntrance();

    /// False, and nothing happens, while the theme's package is not there. `isLounge`: to the room with high
    /// bets.
    bool enterTheme(int themeid, const std::string& from = "lobby", bool isLounge = false);

private:
    void open(int themeid, const std::string& from);
    void request();
    void onEnterTheme(const Value& reply);
    void tryEnter();
    void toLobby();

    Pending<Value> request_;
    Value fields_;            // of the request
    bool isOutdated_ = false; // the reply was for another theme
    Handle<PlayScene> scene_;
    bool isLoaded_ = false;
    Value reply_;
};
