/*
 * Declares a module that passes free-game scenes and two spin events straight on to the
 * characters.
 */
#pragma once

#include "src/Themes/Grimvale/Managers/FreeSceneManager.h"
#include "src/Themes/GrimvaleScenery/Characters.h"

namespace grimvale {

/// Lets the characters beside the reels take part in the game.
class RoleManager : public FreeSceneManager {
public:
    using FreeSceneManager::FreeSceneManager;

protected:
    EventMap getExtraEventMap() override;
    void onInit() override;
    // The record goes unused, as the characters look the same in every type of free game.
    void showFreeGames(const Value&, bool isTransition) override
    {
        characters_->setFreeSceneShowState(isTransition);
    }
    void showBaseGame() override { characters_->setFreeSceneHideState(); }

private:
    void onSpecialTypeStart() { characters_->playAnticipation(true); }
    void onBigWinEffect() { characters_->playAnticipation(false); }

    // Set in onInit(); the handlers above use it unchecked.
    Handle<Characters> characters_;
};

} // namespace grimvale
