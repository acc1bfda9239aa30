#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/Activities/ShoppingMiniGame/ShoppingConfig.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/Systems/Activity/Boards/MoveQueue.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"

#include <deque>

class ShoppingMainDialog;

/// The box cutting game: goods lie under cardboard boxes, and a level is passed when all of them are free.
/// The player need not wait for one cut to make the next. The state has:
///
///     level, target_list     the level of the map, and the number of goods in each level
///     map                    rows of cells, as in ShoppingBoard
///     goods_list             {goods_index, type, pos}; `pos` is the top left cell
///     gift_count             the gift cards found in this level; each has raised its prize
class ShoppingController : public MiniGameController, public Single<ShoppingController> {
public:
    using Place = BoardGrid::Place;
    static constexpr const char* kCutCommand = "package_tracker_cut";

    ShoppingController();

    /// The place that a [row, column] names.
    static Place placeOf(const Value& pos);
    const ShoppingConfig::Map& getMapConfig() const;
    int getMaxPrizeLevel() const { return static_cast<int>(state()["target_list"].length()); }
    void playSound(std::string_view name) const;

    /// The request has the `pos`. `answered` runs in the order of the requests, with the event
    /// PACKAGE_TRACKER_CUT; it is dropped when the cut is refused or its reply is lost.
    void sendPackageTrackerCut(const Value& request, bool is_two_layer_box, Once<Prize> answered);

    // --- The boxes that cover the goods of the open board ---

    void setObjMain(ShoppingMainDialog& dialog);
    ShoppingMainDialog* getObjMain() const;
    /// The goods at this place have one box left.
    bool isLastCoverBox(Place coordinate);
    /// Takes the box off its goods' list, once no layer of it is left.
    void refreshCoverBoxLists(int layersLeft, Place coordinate);
    /// No goods are covered. False without a board.
    bool isLevelUp() const;

    // --- Scissors cut one after the other ---

    void addScissorsList(const Value& coordinate, int way);
    /// Pushes SCISSORS_CUT_END for the next. False when none is left.
    bool checkScissorsList();
    void clearScissorsList() { scissors_list.clear(); }

    void reset() override;

private:
    void onSendPackageTrackerCut2(const Prize& prize, const Once<Prize>& answered) const;
    /// Null where no goods lie.
    std::vector<Place>* coverBoxesAt(Place coordinate);

    MoveQueue cuts_{kCutCommand, std::bind_front(&ShoppingController::onSendPackageTrackerCut2, this)};
    std::deque<Value> scissors_list;
    Handle<Node> objMain_;
};
