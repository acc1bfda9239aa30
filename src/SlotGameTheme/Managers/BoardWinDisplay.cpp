/*
 * Turns the win data of a spin into a list of pictures, each a set of cells, and plays them in an
 * endless round on symbolWinNode. A picture animates its symbols on that node and draws its frames
 * on winFramesNode. Scatters play separately on bonusWinNode and end after a delay. All of it is
 * cleared by stop, which also makes the reel symbols visible again.
 */
#include "src/SlotGameTheme/Managers/BoardWinDisplay.h"

#include "engine/audio/Sound.h"
#include "src/SlotGameTheme/Managers/SlotBoardManager.h"

namespace {

constexpr double kPictureTime = 3; // seconds

// Later columns lie above earlier ones, and within a column higher rows above lower ones: column
// 2, row 3 gives 23. This order holds while row numbers stay below 10.
int zOrderOf(const BoardCell& cell)
{
    return cell.col * 10 + cell.row;
}

} // namespace

// --- Ways and lines ---

std::vector<BoardWinDisplay::Picture> BoardWinDisplay::pictures() const
{
    const SlotDataManager& data = board_.slotDataManager;
    Value ways = data.getWinWays();
    // Without winning cells there is nothing to show, and without ways the lines need the
    // pay_lines of the reel configuration.
    if (data.getWinPosList().empty() || (ways.empty() && !board_.reelConfig()["pay_lines"])) return {};
    // The first picture holds all winning cells and keeps payLine 0. Two winning lines thus make
    // three pictures.
    std::vector<Picture> pictures = {{data.getWinPosList()}};
    for (const Value& way : ways.list()) {
        auto& cells = pictures.emplace_back().cells;
        for (const Value& place : way["win_pos"].list())
            cells.push_back({static_cast<int>(place[1].integer()), static_cast<int>(place[2].integer())});
    }
    for (const Value& line : data.getWinLines().list())
        pictures.push_back({cellsOfLine(line), static_cast<int>(line["line"].integer())});
    return pictures;
}

// Walks `count` columns from the left, or from the right for a reverse line: with 5 columns, a
// count of 3 and reverse, these are 5, 4 and 3. The row is looked up by the unshifted column, and
// col_ck is added only to the result. Rows in pay_lines are one lower than board rows, so 0
// becomes 1.
std::vector<BoardCell> BoardWinDisplay::cellsOfLine(const Value& line) const
{
    Value payLine = board_.reelConfig()["pay_lines"][line["line"]];
    int columns = board_.getSpinLayer()->columnCount();
    int shift = static_cast<int>(line["col_ck"].integer());
    bool isReverse = line["reverse"].toNumber() > 0 || line["reverse"].boolean();
    std::vector<BoardCell> cells;
    for (int i = 1; i <= columns && i <= line["count"].integer(); ++i) {
        int col = isReverse ? columns + 1 - i : i;
        if (Value row = payLine[col]) cells.push_back({col + shift, static_cast<int>(row.integer()) + 1});
    }
    return cells;
}

void BoardWinDisplay::start()
{
    std::vector<Action> round;
    for (const Picture& picture : pictures()) {
        round.push_back(call([this, picture] { show(picture); }));
        round.push_back(delay(kPictureTime));
    }
    if (round.empty()) return;
    // The board may change the round here, before it is moved into the action. Wins by ways skip
    // this.
    if (board_.slotDataManager.getWinWays().empty()) board_.addCustomWinPosAnimate(round);
    // Runs on symbolWinNode, so that stopAll on that node in stop ends the round.
    board_.symbolWinNode->run(forever(sequenceOf(std::move(round))));
}

void BoardWinDisplay::show(const Picture& picture)
{
    // Frames of the picture before would otherwise stay under the new ones.
    board_.winFramesNode->removeAllChildren();
    Value keys = board_.slotDataManager.getItemList();
    Node& layer = *board_.symbolWinNode;
    for (const BoardCell& place : picture.cells) {
        BaseSlotSymbol* cell = board_.getRetCell(place.col, place.row);
        if (!cell) continue;
        // The symbol and the two layers have their own coordinates, so the centre is taken in
        // world space and converted for each layer.
        Vec2 where = cell->worldCenter();
        cell->playSymbolWinAnimate(layer.fromWorld(where), layer, zOrderOf(place));
        int key = static_cast<int>(keys[place.col][place.row].integer());
        board_.playCellRoundEffect(board_.winFramesNode->fromWorld(where), key, place.col, place.row,
                                   picture.payLine);
    }
}

// --- Scatters ---

void BoardWinDisplay::showScatters(const Value& params, const std::function<void()>& ended)
{
    const auto& scatters = board_.slotDataManager.getFeatureItemPosList(SYMBOL_TYPE::SCATTER);
    if (scatters.empty()) return ended();
    Sound::shared().vibrate(0.5);
    board_.slotAudioManager.playMusicByName(params["audio_name"].text("trigger_bell"));
    Node& layer = *board_.bonusWinNode;
    for (const SymbolCell& place : scatters)
        if (BaseSlotSymbol* cell = board_.getRetCell(place.col, place.row))
            cell->playFeatureWinAnimate(layer.fromWorld(cell->worldCenter()), layer, zOrderOf(place));
    // The animations are cleared before `ended` runs, so whatever it starts finds the layers
    // empty. Without a `delay` in the parameters the wait is 3.
    board_.delayCallBack(params["delay"].number(3), [this, ended] {
        stop();
        ended();
    });
}

void BoardWinDisplay::stop()
{
    // Reels and layers are tested one by one, so this may be called while some of them do not
    // exist.
    BaseSlotReel* reels = board_.getSpinLayer();
    if (board_.symbolWinNode) board_.symbolWinNode->stopAll();
    for (const auto& layer :
         {board_.symbolWinNode, board_.winFramesNode, board_.bonusWinNode, board_.bonusNode})
        if (layer) layer->removeAllChildren();
    if (reels) reels->setSymbolStatus(true);
}
