#include "src/Themes/Grimvale/Components/ScatterComponent.h"

#include "src/SlotGameTheme/Managers/SlotBoardManager.h"
#include "src/Themes/Grimvale/SymbolKeys.h"

namespace grimvale {

namespace {

constexpr int kRows = 4, kAnticipating = 4; // the reel
constexpr double kColumnWidth = 131;

} // namespace

ScatterComponent::ScatterComponent(BaseThemeModule& board)
    : ThemeComponent(board), board_(dynamic_cast<SlotBoardManager&>(board))
{
}

void ScatterComponent::init()
{
    Node* node = SlotUIManager::getInstance().getThemeNode("down_node.down_node.node_board_root.reel_notify");
    if (node) reelNotify_ = *node;
}

bool ScatterComponent::isBaseBoard() const
{
    return board_.getBoardType() == "base";
}

// --- A result ---

void ScatterComponent::handleSpinResult()
{
    count_ = 0;
    landings_.clear();
    anticipates_ = false;
    collectPos_ = {};
    Value keys = SlotDataManager::getInstance().getItemList();
    for (int col = 2; col <= 4; ++col)
        for (int row = 1; row <= kRows; ++row) {
            auto key = static_cast<int>(keys[col][row].integer());
            if (key >= SymbolKeys::FirstMoon) count({{col, row}, key});
        }
}

void ScatterComponent::count(const SymbolCell& symbol)
{
    ++count_;
    if (count_ >= 2 && symbol.col == 3) anticipates_ = true;
    bool sounds = isBaseBoard() ? symbol.col == 2 || count_ == symbol.col - 1 : symbol.col < 4 || count_ >= 2;
    if (sounds) landings_[symbol.col] = {count_, symbol.key == SymbolKeys::Wheel};
    if (isBaseBoard() && symbol.col == 4 && SymbolKeys::isCollected(symbol.key)) collectPos_ = symbol;
}

// --- Suspense ---

bool ScatterComponent::hasReelAnticipation(int col) const
{
    return col == kAnticipating && anticipates_;
}

std::vector<BaseSlotSymbol*> ScatterComponent::getAnticipationSymbols(int col) const
{
    std::vector<BaseSlotSymbol*> cells;
    for (const SymbolCell& place : SlotDataManager::getInstance().getFeatureItemPosList(SYMBOL_TYPE::SCATTER))
        if (place.col < col) cells.push_back(board_.getRetCell(place.col, place.row, true));
    return cells;
}

void ScatterComponent::createReelAnticipationEffect(int col)
{
    if (!reelNotify_) return;
    auto effect =
        SlotUIManager::getInstance().art()->addSpineAnimation({.key = "reel_notify",
                                                               .parent = reelNotify_.get(),
                                                               .pos = Vec2(kColumnWidth * (col - 3), 0),
                                                               .zOrder = 20,
                                                               .animation = "animation",
                                                               .isLoop = true});
    if (effect) effect_ = *effect;
}

void ScatterComponent::removeReelAnticipationEffect(int /*col*/)
{
    if (effect_) effect_->removeFromParent();
}

void ScatterComponent::startAnticipationAudio()
{
    SlotAudioManager::getInstance().playMusicByName("Anticipation");
}

void ScatterComponent::stopAnticipationAudio()
{
    SlotAudioManager::getInstance().stopMusicByName("Anticipation");
    Value result = SlotDataManager::getInstance().getRetData();
    if (!result["free_game"] && !result["bonus_game"])
        SlotAudioManager::getInstance().playMusicByName("AnticipationTerm");
}

// --- A reel lands ---

void ScatterComponent::onReelFallBottom(int col, bool isFast)
{
    playLandingSound(col, isFast);
    for (const SymbolCell& place :
         SlotDataManager::getInstance().getFeatureItemPosList(SYMBOL_TYPE::SCATTER)) {
        BaseSlotSymbol* cell = place.col == col ? board_.getRetCell(col, place.row, !isFast) : nullptr;
        if (!cell) continue;
        landings_.contains(col) ? cell->changeToDampState() : cell->changeToIdleState();
    }
}

void ScatterComponent::playLandingSound(int col, bool isFast) const
{
    auto landing = landings_.find(col);
    if (landing == landings_.end()) return;
    auto& audio = SlotAudioManager::getInstance();
    auto [count, isWheel] = landing->second;
    if (isWheel) return audio.playMusicByName("WheelSymbol");
    bool isLate = count >= 3 && !anticipates_;
    if (isLate) audio.playMusicByName("IncrementSymbol");
    if (!isLate || !isFast) audio.playMusicByName("SmartSound" + std::to_string(count));
}

} // namespace grimvale
