#pragma once

#include "src/Systems/Activity/Activities/MergeGame/MergeOrders.h"
#include "src/Systems/Activity/Boards/MoveQueue.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/Systems/CommonRewards/Claim.h"

/// What differs between the merge games.
struct MergeEdition {
    std::string commands;  // what the names of the board's commands begin with
    std::string chipsType; // the `type` of its uses of chips
    MergeBoard::BubbleChances bubbleChances;
    bool helpsToMerge = true;    // with a button that makes the next useful merge
    const char* order = "order"; // what screens call one
    const char* welcome = "Fill the board with magic! Each bag holds new things."; // the guide's first line
};

/// Base of the merge games' controllers. Merges are played on the device at once; the server hears of them
/// with the next request, each of which carries the board. Until then the device keeps it. The state has:
///
///     map, bubble_list   as in MergeBoard
///     mission_info       as in MergeOrders
///     sell_coins         for each level of a thing
///     conversion         the coins for what was left on the last round's board
///     last_sale          {pos}, while it can be taken back; the server tells it to a new login at most
class MergeController : public MiniGameController {
public:
    using Place = MergeMap::Place;

    MergeController(MiniGameDescriptor descriptor, MergeEdition edition);

    const MergeEdition edition;
    MergeBoard board;
    MergeOrders orders{board};
    /// The board of the device if the server's can lead to it, else the server's. While an answer is under
    /// way, it stays that of the device.
    void refreshBoard();
    /// The server's board, after a move during which the player could not merge.
    void takeBoard();
    /// The dialog has closed: what the server has not heard of yet is sent.
    void closeBoard();

    // --- Requests. Those with a prize answer as Claim does ---

    /// `kind` is the place in MergeMap::kBags.
    void sendAddDessert(int kind, Once<Prize> answered);
    /// Tells the server of all merges so far.
    void sendSaveDessertMap();
    enum class Way { Collect, Sell, Undo };
    /// Any number of these may be under way. What is sold or collected leaves the board at once, and is back
    /// after a refusal.
    void sendSellDessert(Way way, Place pos, Once<Prize> answered);
    void sendCollectDessertMissionPrize(const MergeOrders::Order& order, Once<Prize> answered);
    /// `way` is "bubble" to free a thing, or "split" to break it down.
    void sendConsumeChips(const char* way, Place pos, const Once<Value>& bought);

    /// The smallest bag still fits onto the board.
    bool hasRoomForBag() const;
    double getSellCoins(int value) const { return state()["sell_coins"][MergeMap::levelOf(value)].number(); }
    /// Of a thing on the board.
    virtual std::string getFoodPicture(int value) const;
    virtual std::string getFoodName(int value) const = 0;
    /// Plays a sound of the package.
    void playSound(std::string_view name) const { playMusic(name); }

    /// Counts the merges of a round, for the analytics service.
    void addOneRoundMergeFoodNum() const;
    /// False for a beginner.
    bool hasMerged() const;

    // --- Hints ---

    bool isSkipAutoTipThisLevel() const;
    void setSkipAutoTipThisLevel(bool skip) const;

    /// In seconds.
    static int64_t now();

protected:
    void reset() override;
    bool storeBoardReply(const Value& reply, const MergeOrders::Order& given = {});

private:
    Value withBoard(Value fields) const;
    void onMissionPrize(const Value& reply);
    void onSaveDessertMap(const Value& reply, bool isRefused);
    void rememberSale(std::optional<Place> sold) const;
    void onSold(const Prize& prize, const Once<Prize>& answered);
    void onSellDessert(const Value& reply);
    /// The board that the device keeps, unless it belongs to an earlier run.
    Value getMapCache() const;
    void saveMapCache() const;
    void clearMapCache() const;
    void sendSaleMap();
    std::string deviceKey(std::string_view name) const;

    Claim add_, mission_;
    Pending<> save_;
    MergeOrders::Order given_; // for which the latest prize was asked
    MoveQueue sales_;
    /// As it was before the earliest sale or split that the server has not answered.
    std::optional<MergeMap> unanswered_;
};
