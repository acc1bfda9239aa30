/*
 * Takes the columns of one board through a spin. make() builds them from the config, spin() starts
 * them, stop() gives them their final symbols, and update() moves them each frame and calls
 * endCallFunc_ once all stand still. running_ and stopping_ keep the order: spin() is refused
 * during a spin, stop() without one or a second time, and the fast stops work only between stop()
 * and the end. Callers number columns from 1, while spins_ counts from 0.
 */
#include "src/SlotGameTheme/Common/BaseSlotReel.h"

#include <map>
#include <stdexcept>
#include <utility>

namespace {

std::vector<int> keysOf(const Value& list)
{
    std::vector<int> keys;
    for (const Value& key : list.list()) keys.push_back(static_cast<int>(key.integer()));
    return keys;
}

} // namespace

BaseSlotReel& BaseSlotReel::make(ReelOwner& slotBoardManager, const Value& slotBoardConfig, Node& boardNode,
                                 const std::shared_ptr<const ThemeArt>& art)
{
    auto& board = boardNode.add(std::make_shared<BaseSlotReel>());
    // Owner and board node are set before the loop, because each column made there is handed this
    // board. The order of `reelColumns` gives the columns their numbers.
    board.slotBoardManager_ = &slotBoardManager;
    slotBoardManager.spinLayer = board;
    board.boardNode_ = boardNode;
    for (const Value& column : slotBoardConfig["reelColumns"].list()) board.addColumn(column, boardNode, art);
    return board;
}

void BaseSlotReel::addColumn(const Value& column, Node& boardNode, const std::shared_ptr<const ThemeArt>& art)
{
    // Refused before any node is added for the column. One row is the least that is allowed, and
    // the height must be above 0.
    if (column["rowCount"].integer() < 1 || column["cellHeight"].number() <= 0)
        throw std::runtime_error("slotBoardConfig: a column of " + boardNode.path() + " has no cells");
    Node& reelNode = boardNode.need(column["reelNode"].text());
    // The number is taken before the column joins spins_, so the first one gets 1.
    auto& added = reelNode.add(std::make_shared<BaseSlotCol>(columnCount() + 1, *this, column));
    added.makeCells(art);
    spins_.push_back(added);
}

BaseSlotCol* BaseSlotReel::spins(int col) const
{
    // With five columns, 5 reads index 4, while 0 and 6 give null. A column whose node has gone
    // gives null too, so callers must test the result.
    return col < 1 || col > columnCount() ? nullptr : spins_[static_cast<size_t>(col) - 1].get();
}

void BaseSlotReel::eachColumn(const std::function<void(BaseSlotCol&)>& call)
{
    for (const auto& column : spins_)
        if (column) call(*column);
}

// --- Frames ---

void BaseSlotReel::Active(bool onlyShowBoard)
{
    isActive_ = true;
    if (boardNode_) boardNode_->setVisible(true);
    if (onlyShowBoard) return;
    // Starts the smoothing afresh, so frame times from before a pause have no effect.
    smoother_ = {};
    setUpdating(true);
}

void BaseSlotReel::DeActive(bool notHideBoard)
{
    // This also drops a spin that is still running: with stopping_ false, its end callback is not
    // called. With notHideBoard the board stays visible and its columns are not reset.
    isActive_ = running_ = stopping_ = false;
    setUpdating(false);
    if (notHideBoard) return;
    if (boardNode_) boardNode_->setVisible(false);
    resetBoard();
}

void BaseSlotReel::update(double seconds)
{
    // All columns move by the same smoothed time. The check comes after the movement, so the spin
    // ends in the very frame in which the last column stops.
    double smooth = smoother_.smooth(seconds);
    eachColumn([smooth](BaseSlotCol& column) { column.updateCallFunc(smooth); });
    checkDealWithReelStop();
}

// --- A spin ---

void BaseSlotReel::spin(const std::vector<std::pair<int, ColumnSpinConfig>>& spinOrders)
{
    if (running_) return;
    running_ = true;
    // Drops a callback left over from a spin that DeActive cut short.
    endCallFunc_ = nullptr;
    for (const auto& [col, config] : spinOrders)
        if (BaseSlotCol* column = spins(col)) column->spin(config);
}

void BaseSlotReel::stop(const std::vector<std::pair<int, ColumnStopConfig>>& stopOrders,
                        const Value& stopItemList, const Value& uplist, const Value& downlist,
                        std::function<void()> endCallFunc)
{
    if (!running_ || stopping_) return;
    stopping_ = true;
    cleanStopState();
    endCallFunc_ = std::move(endCallFunc);
    // The lists are read by column number, so `stopItemList[3]` belongs to column 3. Orders for
    // columns that do not exist are passed over.
    for (const auto& [col, config] : stopOrders)
        if (BaseSlotCol* column = spins(col))
            column->stop(config, {keysOf(stopItemList[col]), keysOf(uplist[col]), keysOf(downlist[col])});
}

/// Runs each frame, so that a spin of which every column is locked ends too.
void BaseSlotReel::checkDealWithReelStop()
{
    if (!stopping_) return;
    for (const auto& column : spins_)
        if (column && column->getCurStatus() != ReelStatus::stop) return;
    // Flags and callback are cleared before the call, because the callback may start the next
    // spin. With running_ still true that spin would be refused, and clearing afterwards would
    // wipe out its state.
    running_ = stopping_ = false;
    if (auto end = std::exchange(endCallFunc_, nullptr)) end();
}

void BaseSlotReel::fastStop()
{
    if (!stopping_) return;
    eachColumn([](BaseSlotCol& column) { column.fastStop(); });
}

void BaseSlotReel::fastStopByEachReel(bool is_force)
{
    if (!stopping_) return;
    std::map<int, std::vector<BaseSlotCol*>> groups; // by the time that they were to stop at
    for (const auto& column : spins_) {
        // Columns that have reached the bounce, or a later status, are left to finish by
        // themselves.
        if (!column || column->getCurStatus() >= ReelStatus::downbounce) continue;
        // The key is the delay in whole milliseconds, and the map sorts by it. Delays of 0.5, 0.5
        // and 0.75 make the groups 500 and 750, so the first two columns get index 0 together and
        // the third gets 1.
        if (is_force || column->isStopPending())
            groups[static_cast<int>(column->stopDelay() * 1000)].push_back(column.get());
    }
    int index = 0;
    for (const auto& [time, columns] : groups) {
        for (BaseSlotCol* column : columns)
            is_force ? column->fastStopByForce(index) : column->fastStopSingleReel(index);
        ++index;
    }
}

void BaseSlotReel::callOnce(int col, std::function<void()> StopCalls::*which)
{
    auto calls = stopCallConfig.find(col);
    if (calls == stopCallConfig.end()) return;
    // The callback is taken out before it is called, so it runs once even if it leads back here,
    // and it may set a new one for the next time.
    if (auto callback = std::exchange(calls->second.*which, nullptr)) callback();
}

// --- All columns, or one ---

void BaseSlotReel::resetSpinPivotData(const ColumnSpinConfig& config)
{
    eachColumn([&config](BaseSlotCol& column) { column.resetSpinPivotData(config); });
}

void BaseSlotReel::resetSpinLayerInfo(const Value& data)
{
    eachColumn([&data](BaseSlotCol& column) {
        Value info = data[column.colid()];
        // What the data leaves out keeps its present value. An entry for column 3 with only `row`
        // 4 changes its rows and not its cell height, and columns without an entry are reset to
        // what they have.
        column.resetSpinColInfo(static_cast<int>(info["row"].integer(column.rows())),
                                info["cellHeight"].number(column.ring().cellHeight()));
    });
}

void BaseSlotReel::resetFakeReel(const Value& new_reel)
{
    eachColumn([&new_reel](BaseSlotCol& column) {
        // Columns that new_reel does not name keep their symbols.
        if (new_reel.has(column.colid())) column.resetFakeReel(keysOf(new_reel[column.colid()]));
    });
}

void BaseSlotReel::resetStopItemList(const Value& stopItemList)
{
    eachColumn([&stopItemList](BaseSlotCol& column) {
        if (stopItemList.has(column.colid())) column.resetStopItemList(keysOf(stopItemList[column.colid()]));
    });
}

void BaseSlotReel::refreshCellsZOrder(int col)
{
    eachColumn([col](BaseSlotCol& column) {
        // 0 stands for all columns, as their numbers begin at 1.
        if (col == 0 || column.colid() == col) column.refreshCellsZOrder();
    });
}

void BaseSlotReel::refreshCellsZOrderFromBottom(int col)
{
    eachColumn([col](BaseSlotCol& column) {
        if (col == 0 || column.colid() == col) column.refreshCellsZOrderFromBottom();
    });
}

void BaseSlotReel::recoverStop()
{
    eachColumn([](BaseSlotCol& column) { column.recoverStop(); });
}

void BaseSlotReel::stopChildActions()
{
    eachColumn([](BaseSlotCol& column) { column.stopChildActions(); });
}

void BaseSlotReel::setSymbolStatus(bool visible)
{
    eachColumn([visible](BaseSlotCol& column) { column.setSymbolStatus(visible); });
}

void BaseSlotReel::resetBoard()
{
    eachColumn([](BaseSlotCol& column) { column.resetCol(); });
}

void BaseSlotReel::setReelOpacityDown(const std::vector<int>& list, double time, int opacity)
{
    // The column's parent is the reel node that addColumn put it in. The fade runs on the node
    // above that one, not on the column itself.
    for (int col : list)
        if (BaseSlotCol* column = spins(col)) column->parent()->parent()->run(fadeTo(time, opacity));
}
