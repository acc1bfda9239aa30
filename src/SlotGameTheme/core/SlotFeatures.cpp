/*
 * Keeps count of free spins and holds the server's blocks for free games and bonus games. The
 * resume methods fill it from the reply on entering a theme, the take methods from a spin's reply.
 * Blocks last until the next spin, whereas counters, type and booster flags outlive it.
 */
#include "src/SlotGameTheme/core/SlotFeatures.h"

namespace {

// The limit for each spin count read from the server, before counts are added up.
constexpr int kMostFreeSpins = 100'000;

} // namespace

void SlotFeatures::resetFeatures()
{
    isInFreeGame_ = isInBonusGame_ = false;
    freespin_ = sumFreeSpinCnt_ = fgType_ = 0;
    freeInitItemList_ = {};
    forgetBlocks();
    resetGMFlag();
}

void SlotFeatures::forgetBlocks()
{
    free_game_ = bonus_game_ = reconnect_free_game_ = reconnect_bonus_game_ = {};
}

// --- After the player came back ---

void SlotFeatures::resumeFreeGame(const Value& block)
{
    // Coming back, the free games are already running; takeFreeGame() leaves this switch to
    // setFreeGameState().
    isInFreeGame_ = true;
    setGMFlag("free", block["gm_flag"]);
    reconnect_free_game_ = block;
    sumFreeSpinCnt_ = block["free_spin_total"].countUpTo(kMostFreeSpins);
    freespin_ = block["free_spins"].countUpTo(kMostFreeSpins);
    freeInitItemList_ = block["item_list"];
    fgType_ = static_cast<int>(block["fg_type"].integer());
}

void SlotFeatures::resumeBonusGame(const Value& block)
{
    setGMFlag("bonus", block["gm_flag"]);
    reconnect_bonus_game_ = block;
}

// --- From a spin ---

/// Their number may stand beside the block.
void SlotFeatures::takeFreeGame(const Value& block, const Value& result)
{
    captureGMFlag("free", block["gm_flag"]);
    free_game_ = block.deepCopy();
    // The number is written into the deep copy, so the reply itself stays unchanged.
    if (!block["free_spins"]) free_game_.set("free_spins", result["free_spins"]);
    int spins = free_game_["free_spins"].countUpTo(kMostFreeSpins);
    // A retrigger only adds: 5 more spins with 4 of 10 left make 9 of 15. The first trigger's
    // board and type are kept.
    if (isInFreeGame_) {
        if (spins <= 0) return;
        sumFreeSpinCnt_ += spins;
        freespin_ += spins;
        return;
    }
    sumFreeSpinCnt_ = freespin_ = spins;
    freeInitItemList_ = result["item_list"];
    fgType_ = static_cast<int>(block["fg_type"].integer());
}

void SlotFeatures::takeBonusGame(const Value& block)
{
    captureGMFlag("bonus", block["gm_flag"]);
    bonus_game_ = block;
}

// --- Zezu Rerez ---

int* SlotFeatures::flagOf(std::string_view feature)
{
    if (feature == "free") return &freeFlag_;
    return feature == "bonus" ? &bonusFlag_ : nullptr;
}

void SlotFeatures::setGMFlag(std::string_view feature, const Value& flag)
{
    int* stored = flagOf(feature);
    // A missing flag changes nothing; a number other than 1 is stored as 0.
    if (stored && flag.exists()) *stored = flag.toNumber() == 1;
}

void SlotFeatures::captureGMFlag(std::string_view feature, const Value& flag)
{
    if (flag.toNumber() == 1) setGMFlag(feature, flag);
}

void SlotFeatures::resetGMFlag(std::string_view feature)
{
    // Each test names the other feature, so an empty name passes both.
    if (feature != "bonus") freeFlag_ = 0;
    if (feature != "free") bonusFlag_ = 0;
}
