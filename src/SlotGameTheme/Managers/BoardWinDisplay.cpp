#include "src/SlotGameTheme/Managers/BoardWinDisplay.h"

#include "src/Common/Services.h"
#include "src/SlotGameTheme/Managers/SlotBoardManager.h"

namespace {

constexpr double kPictureTime = 3; // seconds

int zOrderOf(const BoardCell& cell)
{
    return cell.col * 10 + cell.row;
}

} // namespace

// --- Ways and lines ---

std::vector<BoardWinDisplay::Picture> BoardWinDisplay::pictures() const
{
    const SlotDataManager& data = board_.slotDataManager;
    std::vector<Picture> pictures = {data.getWinPosList()};
    for (const Value& way : data.getWinWays().list()) {
        Picture& cells = pictures.emplace_back();
        for (const Value& place : way["win_pos"].list())
            cells.push_back({static_cast<int>(place[1].integer()), static_cast<int>(place[2].integer())});
    }
    if (board_.reelConfig()["pay_lines"])
        for (const Value& line : data.getWinLines().list()) pictures.push_back(cellsOfLine(line));
    return pictures;
}

BoardWinDisplay::Picture BoardWinDisplay::cellsOfLine(const Value& line) const
{
    Value payLine = board_.reelConfig()["pay_lines"][line["line"]];
    int columns = board_.getSpinLayer()->columnCount();
    int shift = static_cast<int>(line["col_ck"].integer());
    Picture cells;
    for (int i = 1; i <= line["count"].integer(); ++i) {
        int col = line["reverse"].toNumber() > 0 || line["reverse"].boolean() ? columns + 1 - i : i;
        cells.push_back({col + shift, static_cast<int>(payLine[col].integer()) + 1});
    }
    return cells;
}

void BoardWinDisplay::start()
{
    auto all = pictures();
    if (all.front().empty() || all.size() < 2) return;
    std::vector<Action> round;
    int lineIndex = 0;
    for (const Picture& picture : all) {
        round.push_back(call([this, picture, lineIndex] { show(picture, lineIndex); }));
        round.push_back(delay(kPictureTime));
        ++lineIndex;
    }
    board_.symbolWinNode->run(forever(sequenceOf(std::move(round))));
}

void BoardWinDisplay::show(const Picture& picture, int lineIndex)
{
    board_.winFramesNode->removeAllChildren();
    Value keys = board_.slotDataManager.getItemList();
    Node& layer = *board_.symbolWinNode;
    for (const BoardCell& place : picture) {
        BaseSlotSymbol* cell = board_.getRetCell(place.col, place.row);
        if (!cell) continue;
        Vec2 where = cell->worldCenter();
        cell->playSymbolWinAnimate(layer.fromWorld(where), layer, zOrderOf(place));
        int key = static_cast<int>(keys[place.col][place.row].integer());
        board_.playCellRoundEffect(board_.winFramesNode->fromWorld(where), key, place.col, place.row,
                                   lineIndex);
    }
}

// --- Scatters ---

void BoardWinDisplay::showScatters(const Value& params, const std::function<void()>& ended)
{
    const auto& scatters = board_.slotDataManager.getFeatureItemPosList(SYMBOL_TYPE::SCATTER);
    if (scatters.empty()) return ended();
    Services::tell("libUI.vibrate", 0.5);
    board_.slotAudioManager.playMusicByName(params["audio_name"].text("trigger_bell"));
    Node& layer = *board_.bonusWinNode;
    for (const SymbolCell& place : scatters)
        if (BaseSlotSymbol* cell = board_.getRetCell(place.col, place.row))
            cell->playSymbolWinAnimate(layer.fromWorld(cell->worldCenter()), layer, zOrderOf(place));
    auto end = [board = Handle<SlotBoardManager>(board_), ended] {
        if (board) board->stopDrawAnimate();
        ended();
    };
    board_.slotUIManager.delayCallBack(params["delay"].number(3), end);
}

void BoardWinDisplay::stop()
{
    BaseSlotReel* reels = board_.getSpinLayer();
    if (reels) reels->stopChildActions();
    if (board_.symbolWinNode) board_.symbolWinNode->stopAll();
    for (const auto& layer :
         {board_.symbolWinNode, board_.winFramesNode, board_.bonusWinNode, board_.bonusNode})
        if (layer) layer->removeAllChildren();
    if (reels) reels->setSymbolStatus(true);
}
