/*
 * Runs a slot board without a server: it draws random results from the configured reel strips and
 * repeats spin, stop and win for as long as the node runs. start() picks the board and attaches
 * the component, and build() makes the reels and schedules the first spin(). After kReply seconds
 * stopReels() passes result() to the reels, whose callback leads to showWin() and the next spin().
 * Landing and win animations share effects_, which each spin empties.
 */
#include "tools/show/SpinShow.h"

#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "src/Common/DataFile.h"
#include "src/UI/CreatorUI/MRControllerBase.h"

#include <set>

namespace {

constexpr double kReply = 0.25; // as a server would take

/// A table of the theme, which may lie in a package of its own.
Value readConfig(const std::string& theme, const char* name)
{
    // A theme under "theme_resource/" has its tables read from the same path under
    // "theme_loading/".
    std::string folder = replaceAll(theme, "theme_resource/", "theme_loading/");
    return dataFile::read("theme configuration", folder + "/Config/" + name);
}

} // namespace

ThemeArt::Tables SpinShow::loadTables(const std::string& theme)
{
    Value resources = readConfig(theme, "ResourceConfig"), symbols = readConfig(theme, "SymbolConfig");
    for (const Value& sheet : resources["plist_path"].list())
        Sheets::load(theme + "/textures/" + sheet.text() + ".plist");
    Value pictures = Value::table();
    // For the theme "theme_resource/a", key 3 becomes
    // "#theme_resource/a/textures/symbols/a_s_3.png".
    std::string prefix = theme + "/textures/symbols/" + theme.substr(theme.rfind('/') + 1) + "_s_";
    for (const Value& key : symbols["sprite_key_list"].list())
        pictures.set(key, "#" + prefix + key.toText() + ".png");
    return {theme + "/", resources, symbols["all_symbol_list"], pictures};
}

void SpinShow::start(Node& layout, const std::string& theme, const std::string& board)
{
    Node& boards = layout.need("down_node.down_node.node_board_root");
    Node& node = boards.need(board + "_board");
    // Boards share one parent, so the others are hidden to keep them from showing along with the
    // chosen one.
    for (const auto& other : boards.children()) other->setVisible(other.get() == &node);
    // The constructor is private, which rules out std::make_shared. build() needs node(), so it
    // has to follow attach().
    auto& show = node.attach(std::shared_ptr<SpinShow>(new SpinShow(theme, board)));
    show.build();
}

SpinShow::SpinShow(const std::string& theme, const std::string& board)
    : art_(std::make_shared<ThemeArt>(loadTables(theme))),
      reels_(readConfig(theme, "ReelConfig")["board_list"][board])
{
}

void SpinShow::build()
{
    config_ = ReelSpinConfig::read(nodeConfig(node(), "reelSpinConfig"));
    // The reels have to be made before the lines below use spinLayer.
    BaseSlotReel::make(*this, nodeConfig(node(), "slotBoardConfig"), node(), art_).Active();
    effects_ = node().add(std::make_shared<Node>(), 100);
    // The strips are set before the cells ask for their first sprites.
    spinLayer->resetFakeReel(reels_["theme_reels"]);
    for (int col = 1; col <= spinLayer->columnCount(); ++col)
        for (const auto& cell : spinLayer->spins(col)->getCells())
            cell->updateSymbolView(spinLayer->spins(col)->getNextSprite(), col);
    spinLayer->refreshCellsZOrder();
    node().run(sequence(delay(0.5), call([this] { spin(); })));
}

void SpinShow::spin()
{
    // Ends what the last round left running, then drops the spines and win animations from the
    // effects layer before the reels move again.
    spinLayer->stopChildActions();
    effects_->removeAllChildren();
    std::vector<std::pair<int, ColumnSpinConfig>> orders;
    for (int col = 1; col <= spinLayer->columnCount(); ++col) orders.push_back({col, config_.start(1)});
    spinLayer->spin(orders);
    node().run(sequence(delay(kReply), call([this] { stopReels(); })));
}

Value SpinShow::result() const
{
    Value grid = Value::table();
    for (int col = 1; col <= spinLayer->columnCount(); ++col) {
        Value strip = reels_["theme_reels"][col], rows = Value::table();
        // Each column stops at a random place of its strip, and the strip wraps round. With length
        // 30 and first = 29, three rows take entries 30, 1 and 2; the + 1 is there because tables
        // count from 1.
        int64_t length = static_cast<int64_t>(strip.length()), first = Random::shared().whole(0, length - 1);
        for (int row = 0; row < spinLayer->spins(col)->rows(); ++row)
            rows.add(strip[static_cast<double>((first + row) % length + 1)]);
        grid.add(rows);
    }
    return grid;
}

void SpinShow::stopReels()
{
    std::vector<std::pair<int, ColumnStopConfig>> orders;
    for (int col = 1; col <= spinLayer->columnCount(); ++col)
        orders.push_back({col, config_.stop(col, kReply, 0, 1, false)});
    // The callback closes the loop: the win shows half a second after the stop, and the next spin
    // follows 2.5 seconds later.
    spinLayer->stop(orders, result(), {}, {}, [this] {
        node().run(sequence(delay(0.5), call([this] { showWin(); }), delay(2.5), call([this] { spin(); })));
    });
}

void SpinShow::onReelFallBottom(int col, bool is_fast)
{
    BaseSlotCol& column = *spinLayer->spins(col);
    for (int row = 1; row <= column.rows(); ++row) {
        BaseSlotSymbol& cell = *column.getRetCell(row, !is_fast);
        // Relies on the order of SYMBOL_TYPE: the wild and the types after it get the landing
        // animation, those before it do not.
        if (cell.type() >= SYMBOL_TYPE::WILD) cell.changeToDampState();
    }
}

void SpinShow::onReelStop(int col)
{
    for (const auto& cell : spinLayer->spins(col)->getCells()) cell->elevateSymbolSpine(*effects_);
}

std::vector<BaseSlotSymbol*> SpinShow::cellsWith(int col, int key) const
{
    std::vector<BaseSlotSymbol*> cells;
    for (int row = 1; row <= spinLayer->spins(col)->rows(); ++row) {
        BaseSlotSymbol* cell = spinLayer->spins(col)->getRetCell(row);
        // A wild stands in for any key, so it can belong to the ways of several keys.
        if (cell->key() == key || cell->type() == SYMBOL_TYPE::WILD) cells.push_back(cell);
    }
    return cells;
}

void SpinShow::showWin()
{
    std::vector<BaseSlotSymbol*> best;
    // A way has to begin in the first column, so the keys found there are enough. The set drops
    // repeats.
    std::set<int> keys;
    for (int row = 1; row <= spinLayer->spins(1)->rows(); ++row)
        keys.insert(spinLayer->spins(1)->getRetCell(row)->key());
    for (int key : keys) {
        std::vector<BaseSlotSymbol*> way;
        for (int col = 1; col <= spinLayer->columnCount(); ++col) {
            auto cells = cellsWith(col, key);
            // A gap ends the way; matches in columns beyond it do not count.
            if (cells.empty()) break;
            way.insert(way.end(), cells.begin(), cells.end());
        }
        // Size counts cells, not columns: two cells in column 1 and one in column 2 make 3. On a
        // tie the smaller key stays, as the set runs in ascending order.
        if (way.size() > best.size()) best = way;
    }
    for (BaseSlotSymbol* cell : best)
        cell->playSymbolWinAnimate(effects_->fromWorld(cell->worldCenter()), *effects_, 0, true);
}
