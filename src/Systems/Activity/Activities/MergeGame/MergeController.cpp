/*
 * Lets the player's board run ahead of the server's and brings the two together again. Changes are
 * copied to the device, requests carry the whole board, and storeBoardReply() decides whether the
 * board or the server's map holds. refreshBoard() starts from the device's copy if no board is
 * laid out, and keeps the board if the server's map can lead to it. Otherwise it falls back to the
 * board before the first unanswered sale or split, or to the server's. After closing,
 * sendSaleMap() sends what the device still keeps.
 */
#include "src/Systems/Activity/Activities/MergeGame/MergeController.h"

#include "src/Common/ServerClock.h"
#include "src/Config/ClientRecord.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"

#include <cmath>

namespace {

constexpr const char* kMergesKey = "merge_food_one_round_num"; // both games count into it

/// Nothing has been sold, collected or taken back.
bool refusesSale(const Value& reply)
{
    return Refusal::usual(reply) ||
           (reply["sell_reward"].empty() && reply["catalog_card_list"].empty() && reply["withdraw"].empty());
}

} // namespace

MergeController::MergeController(MiniGameDescriptor descriptor, MergeEdition differences)
    : MiniGameController(std::move(descriptor)), edition(std::move(differences)),
      add_(*this, edition.commands + "add_dessert",
           [this](const Value& reply) {
               storeBoardReply(reply);
               rememberSale({});
           }),
      mission_(*this, edition.commands + "collect_dessert_mission_prize",
               [this](const Value& reply) { onMissionPrize(reply); }),
      sales_(edition.commands + "sell_dessert", std::bind_front(&MergeController::onSold, this), nullptr,
             refusesSale)
{
    // Loading or clearing the board does not call this, so neither overwrites the copy on the
    // device.
    board.onChange = [this] { saveMapCache(); };
    on(edition.commands + "save_dessert_map",
       [this](const Value& reply) { onSaveDessertMap(reply, Refusal::usual(reply)); });
    on(edition.commands + "sell_dessert", &MergeController::onSellDessert);
    onBackWhileClosed([this] { sendSaleMap(); });
}

void MergeController::reset()
{
    MiniGameController::reset();
    sales_.clear();
    unanswered_.reset();
    board.clearMapFoodListNode(); // the dialog went without closing; the device still has the board
}

int64_t MergeController::now()
{
    return static_cast<int64_t>(ServerClock::getNewServerTime() / 1000);
}

std::string MergeController::getFoodPicture(int value) const
{
    // The last two digits name the picture: 213 and 13 both show 13.png.
    return "#activities/" + getActivityName() + "/textures/items/" + std::to_string(value % 100) + ".png";
}

// --- The board ---

bool MergeController::hasRoomForBag() const
{
    return MergeMap::kBags.front().count <= board.getMapEmptyBlocks();
}

void MergeController::refreshBoard()
{
    if (!board.isSet())
        if (Value kept = getMapCache(); MergeMap::isSound(kept))
            board.setMapFoodList(kept, libMM::getTableForKey(deviceKey("bubble_list_cache")));
    bool isAnswerDue = !sales_.empty() || save_.waiting(); // the state is then older than the board
    MergeMap server(state()["map"]);
    if (board.isSet() && !isAnswerDue && !server.leadsTo(board.getNewMap())) {
        // The server may never have heard of what was sold or split. The merges before it then still count.
        auto before = std::exchange(unanswered_, {});
        // The board goes back to what it was before the first unanswered sale or split, if the
        // server's map can lead there; if not, the server's own board is taken.
        if (!before || !server.leadsTo(*before)) return takeBoard();
        board.setMapFoodList(before->toValue(), board.getBubbleList());
        saveMapCache();
    }
    if (!board.isSet()) return takeBoard();
    orders.setMissions(state()["mission_info"]);
}

void MergeController::takeBoard()
{
    unanswered_.reset();
    board.setMapFoodList(state()["map"], state()["bubble_list"]);
    clearMapCache();
    orders.setMissions(state()["mission_info"]);
}

void MergeController::closeBoard()
{
    // Cleared first, since sendSaleMap() leaves an open board alone and works from the copy on the
    // device.
    board.clearMapFoodListNode();
    sendSaleMap();
}

Value MergeController::getMapCache() const
{
    // A copy from another run of the event counts as none.
    bool isOfThisRun = libMM::getStringForKey(deviceKey("map_cache_ts")) == state()["end_ts"].toText();
    return isOfThisRun ? libMM::getTableForKey(deviceKey("map_cache")) : Value::table();
}

void MergeController::saveMapCache() const
{
    libMM::setTableForKey(deviceKey("map_cache"), board.getNewMap().toValue());
    libMM::setTableForKey(deviceKey("bubble_list_cache"), board.getBubbleList());
    libMM::setStringForKey(deviceKey("map_cache_ts"), state()["end_ts"].toText());
}

void MergeController::clearMapCache() const
{
    // The run's stamp may stay, as an empty map already means that there is no copy.
    for (const char* name : {"map_cache", "bubble_list_cache"})
        libMM::setTableForKey(deviceKey(name), Value::table());
}

std::string MergeController::deviceKey(std::string_view name) const
{
    return std::to_string(getActId()) + "_" + std::string(name);
}

// --- Requests ---

Value MergeController::withBoard(Value fields) const
{
    fields.set("map", board.getNewMap().toValue());
    fields.set("bubble", board.getSaveSendBubbleData(now()));
    return fields;
}

/// The player may have merged on since the request, and the device then still keeps his board. It holds
/// without what he gave when the reply tells none.
bool MergeController::storeBoardReply(const Value& reply, const MergeOrders::Order& given)
{
    Value told = reply["activity_data"][std::to_string(getActId())];
    // The board holds if an accepted reply has this game's block but no map, and a board is laid
    // out.
    bool holds = !Refusal::usual(reply) && told.isTable() && !told.has("map") && board.isSet();
    for (const auto& slot : given.food_list)
        if (holds && slot.selected_food) board.removeFoodFromBoard(*slot.selected_food);
    if (holds) state().set("map", board.getNewMap().toValue());
    bool isStored = tellReply(reply);
    if (isStored) unanswered_.reset();
    // Only a map told by the server proves that it has what the device keeps. When the board
    // holds, the state's map was written just above and proves nothing.
    if (isStored && !holds && state()["map"].sameAs(getMapCache())) clearMapCache();
    return isStored;
}

void MergeController::sendAddDessert(int kind, Once<Prize> answered)
{
    add_.send(withBoard({{"type", kind}}), std::move(answered));
}

void MergeController::sendCollectDessertMissionPrize(const MergeOrders::Order& order, Once<Prize> answered)
{
    // Kept for the reply, which takes the given things off the board if it tells no map.
    given_ = order;
    mission_.send(withBoard({{"index", order.number}, {"pos_list", order.places()}}), std::move(answered));
}

void MergeController::onMissionPrize(const Value& reply)
{
    storeBoardReply(reply, given_);
    if (!endsRound(reply)) return;
    rememberSale({});
    send_codeInfo_VL(
        Splunk_Type::ACTION,
        {{"pid", PID::merge_food_one_round_num}, {"aid", 101}, {"num", libMM::getIntegerForKey(kMergesKey)}});
    libMM::setIntegerForKey(kMergesKey, 0);
}

void MergeController::addOneRoundMergeFoodNum() const
{
    libMM::setIntegerForKey(kMergesKey, static_cast<double>(libMM::getIntegerForKey(kMergesKey) + 1));
}

bool MergeController::hasMerged() const
{
    // The count alone is not enough, as it falls to 0 when a round ends; a higher level or round
    // then shows that there were merges.
    return getCurLevel() > 1 || state()["round"].number() > 1 || libMM::getIntegerForKey(kMergesKey) > 0;
}

/// The board and the stored state have at once what was paid for. If the reply is lost, the next request
/// would otherwise merge the halves again.
void MergeController::sendConsumeChips(const char* way, Place pos, const Once<Value>& bought)
{
    // Built before the board changes, so the request tells the thing still whole or in its bubble.
    Value fields = withBoard({{"type", edition.chipsType}, {"way", way}, {"pos", pos.toValue()}});
    auto goods = [this, pos] { return state()["map"][pos.row][pos.column]; };
    if (!requestConsumeChips(fields, goods, bought)) return;
    // Kept from the first change on: a second one before the reply must not replace the earlier
    // board.
    if (!unanswered_) unanswered_ = board.getNewMap();
    // `way` is a plain pointer; the string_view makes this compare the text.
    way == std::string_view("bubble") ? board.breakBubbleReleaseFood(pos) : board.breakDownFood(pos);
    if (!isEmptyData()) state().set("map", board.getNewMap().toValue());
}

void MergeController::sendSellDessert(Way way, Place pos, Once<Prize> answered)
{
    Value fields = withBoard({{"pos", pos.toValue()}}), number = static_cast<int>(way);
    if (way != Way::Collect) fields.set("way", number);
    if (!unanswered_) unanswered_ = board.getNewMap();
    if (way != Way::Undo) board.removeFoodFromBoard(pos); // or the next request would bring it back
    auto sold = [this, way, pos, answered](const Prize& prize) {
        // A sale is remembered, taking it back forgets it, and collecting leaves the memory as it
        // was.
        if (way != Way::Collect) rememberSale(way == Way::Sell ? std::optional(pos) : std::nullopt);
        answered(prize);
    };
    sales_.send(
        fields, {sold, [answered] { answered.drop(); }},
        [this, isUndone = way == Way::Undo, pos](const Value& reply) {
            Value cell = reply["activity_data"][std::to_string(getActId())]["map"][pos.row][pos.column];
            // Tells whether a reply answers this request. Taking back needs `withdraw` and a cell
            // that is not empty; a sale or collection needs no `withdraw` and an empty cell. A
            // reply without the cell is judged by `withdraw` alone.
            return reply.has("withdraw") == isUndone && (!cell || (cell != MergeMap::kEmpty) == isUndone);
        });
}

void MergeController::rememberSale(std::optional<Place> sold) const
{
    if (!isEmptyData()) state().set("last_sale", sold ? Value{{"pos", sold->toValue()}} : Value::table());
}

/// Coins that are taken back leave the balance at once.
void MergeController::onSold(const Prize& prize, const Once<Prize>& answered)
{
    storeBoardReply(prize.reply());
    if (double coins = prize.reply()["withdraw"]["coins"].number(); coins > 0)
        User::getInstance().addCoins(-coins);
    answered(prize);
}

/// What a sale pays is in its `sell_reward`.
void MergeController::onSellDessert(const Value& reply)
{
    Value sale = reply.deepCopy();
    // A `sell_reward` of {coins: 50} puts `coins` = 50 at the top level, in a copy that leaves the
    // reply as it was.
    for (const auto& [kind, amount] : reply["sell_reward"].fields()) sale.set(kind, amount);
    sales_.receive(sale);
}

void MergeController::sendSaveDessertMap()
{
    // One save at a time; changes made meanwhile stay in the device's copy.
    if (save_.waiting()) return;
    save_.send(edition.commands + "save_dessert_map", withBoard(Value::table()));
}

/// What the device keeps is dropped only once the server has it, or will not have it.
void MergeController::onSaveDessertMap(const Value& reply, bool isRefused)
{
    storeBoardReply(reply);
    // An accepted map is compared in storeBoardReply(), so a copy with later merges stays.
    if (isRefused) clearMapCache();
    save_.finish();
}

void MergeController::sendSaleMap()
{
    if (!isOnline() || isEmptyData() || board.isSet() || getMapCache().empty()) return;
    refreshBoard();
    // A board that does not fit the server's has been dropped.
    if (!getMapCache().empty()) sendSaveDessertMap();
    // The board was laid out just to check the copy and build the request, with no screen to show
    // it.
    board.clearMapFoodListNode();
}

// --- Hints ---

bool MergeController::isSkipAutoTipThisLevel() const
{
    // The level is stored, not a flag: skipped in level 3, tips come back by themselves in level
    // 4. The -1 stands for no level.
    return libMM::getIntegerForKey(deviceKey("auto_tip_skip_level"), -1) == getCurLevel();
}

void MergeController::setSkipAutoTipThisLevel(bool skip) const
{
    libMM::setIntegerForKey(deviceKey("auto_tip_skip_level"), skip ? getCurLevel() : -1);
}
