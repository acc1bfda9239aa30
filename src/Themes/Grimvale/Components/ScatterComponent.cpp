/*
 * Turns a spin's result into sounds, suspense and symbol states for the moons on a board.
 * handleSpinResult() fills moons_, and the board's hooks read it while the reels land, so it must
 * run before them. onSpinStart() empties it, and then no suspense and no landing sound comes from
 * an earlier spin. The positions of the scatter symbols are not kept here but asked from
 * SlotDataManager when needed.
 */
#include "src/Themes/Grimvale/Components/ScatterComponent.h"

#include "src/SlotGameTheme/Managers/SlotBoardManager.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

ScatterComponent::ScatterComponent(BaseThemeModule& board)
    : ThemeComponent(board), board_(dynamic_cast<SlotBoardManager&>(board)),
      reelNotify_(ThemeHost::getInstance())
{
}

void ScatterComponent::handleSpinResult()
{
    moons_ = {SlotDataManager::getInstance().getItemList(), board_.getBoardType() == "free"};
}

/// The lowest one.
std::optional<SymbolCell> ScatterComponent::getCollectPos() const
{
    if (moons_.collected.empty()) return {};
    return moons_.collected.back();
}

// --- Suspense ---

bool ScatterComponent::hasReelAnticipation(int col) const
{
    constexpr int kLast = 4; // that moons land on
    // Suspense is possible on column 4 alone, and only if the result calls for it.
    return col == kLast && moons_.anticipates;
}

std::vector<BaseSlotSymbol*> ScatterComponent::getAnticipationSymbols(int col) const
{
    std::vector<BaseSlotSymbol*> cells;
    for (const SymbolCell& place : SlotDataManager::getInstance().getFeatureItemPosList(SYMBOL_TYPE::SCATTER))
        if (place.col < col) cells.push_back(board_.getRetCell(place.col, place.row, true));
    return cells;
}

void ScatterComponent::startAnticipationAudio()
{
    SlotAudioManager::getInstance().playMusicByName("Anticipation");
}

void ScatterComponent::stopAnticipationAudio()
{
    SlotAudioManager::getInstance().stopMusicByName("Anticipation");
    Value result = SlotDataManager::getInstance().getRetData();
    // The closing sound is left out when the result brings a free game or a bonus game.
    if (!result["free_game"] && !result["bonus_game"])
        SlotAudioManager::getInstance().playMusicByName("AnticipationTerm");
}

// --- A reel lands ---

void ScatterComponent::onReelFallBottom(int col, bool isFast)
{
    playLandingSound(col, isFast);
    for (const SymbolCell& place :
         SlotDataManager::getInstance().getFeatureItemPosList(SYMBOL_TYPE::SCATTER)) {
        // The list covers the whole board, so cells of other columns are passed over.
        BaseSlotSymbol* cell = place.col == col ? board_.getRetCell(col, place.row, !isFast) : nullptr;
        if (!cell) continue;
        // A column without an entry in landings can still show scatters; these go straight to
        // idle, without the landing state.
        moons_.landings.contains(col) ? cell->changeToDampState() : cell->changeToIdleState();
    }
}

void ScatterComponent::playLandingSound(int col, bool isFast) const
{
    auto found = moons_.landings.find(col);
    if (found == moons_.landings.end()) return;
    auto& audio = SlotAudioManager::getInstance();
    const MoonLandings::Landing& landing = found->second;
    if (landing.isWheel) return audio.playMusicByName("WheelSymbol");
    // A third moon without suspense plays IncrementSymbol, and SmartSound3 as well unless the reel
    // is fast. With suspense, or with fewer moons, just the numbered sound plays: a second moon
    // gives SmartSound2.
    bool isLate = landing.count >= 3 && !moons_.anticipates;
    if (isLate) audio.playMusicByName("IncrementSymbol");
    if (!isLate || !isFast) audio.playMusicByName("SmartSound" + std::to_string(landing.count));
}

} // namespace grimvale
