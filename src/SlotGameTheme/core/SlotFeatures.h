#pragma once

#include "engine/core/Value.h"

/// The free games and the bonus game of a theme: whether they run, and how far they are.
class SlotFeatures {
public:
    bool getFreeGameState() const { return isInFreeGame_; }
    bool getBonusGameState() const { return isInBonusGame_; }
    void setBonusGameState(bool state) { isInBonusGame_ = state; }
    /// The server's block: of the latest spin, else of a game that goes on after the player came back.
    Value getFreeGameData() const { return free_game_.exists() ? free_game_ : reconnect_free_game_; }
    Value getBonusGameData() const { return bonus_game_.exists() ? bonus_game_ : reconnect_bonus_game_; }
    /// Whether the player came back into a running feature, and no spin has started since.
    bool hasReconnectFeature() const
    {
        return reconnect_free_game_.exists() || reconnect_bonus_game_.exists();
    }
    bool noFeatureLeft() const
    {
        return !isInFreeGame_ && !isInBonusGame_ && !getFreeGameData() && !getBonusGameData();
    }

    int getFreeSpinLeftTimes() const { return freespin_; }
    bool hasFreeSpinLeftTimes() const { return isInFreeGame_ && freespin_ > 0; }
    /// All free spins won, including retriggers.
    int getFreeSpinTotal() const { return sumFreeSpinCnt_; }
    /// The kind of free games; each theme defines its own.
    int getFreeType() const { return fgType_; }
    void setFreeType(int type) { fgType_ = type; }
    /// The board that brought the free games; it is shown again after them.
    const Value& getFreeInitItemList() const { return freeInitItemList_; }

    // --- Zezu Rerez: 1 for a feature that is played with the booster. `feature` is "free" or "bonus". ---
    void setGMFlag(std::string_view feature, const Value& flag);
    /// Takes the flag from a spin's reply, which can set it but never clear it.
    void captureGMFlag(std::string_view feature, const Value& flag);
    /// Clears the feature's flag; without a feature, both flags.
    void resetGMFlag(std::string_view feature = "");

protected:
    void resetFeatures();
    /// Takes the free-game block that the theme was entered with.
    void resumeFreeGame(const Value& block);
    void resumeBonusGame(const Value& block);
    /// Takes the free-game block of a spin's reply.
    void takeFreeGame(const Value& block, const Value& result);
    void takeBonusGame(const Value& block);
    void forgetBlocks();
    void updateFreeSpinCntBySpin() { --freespin_; }
    void forgetFreeInitItemList() { freeInitItemList_ = {}; }
    int storedGMFlag(std::string_view feature) const { return feature == "free" ? freeFlag_ : bonusFlag_; }

    bool isInFreeGame_ = false;

private:
    int* flagOf(std::string_view feature);

    bool isInBonusGame_ = false;
    Value free_game_, bonus_game_, reconnect_free_game_, reconnect_bonus_game_;
    int freespin_ = 0, sumFreeSpinCnt_ = 0, fgType_ = 0;
    Value freeInitItemList_;
    int freeFlag_ = 0, bonusFlag_ = 0;
};
