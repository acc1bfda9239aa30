/*
 * Carries the data of one visit to a slot theme, from loading its tables to leaving it. A paid
 * spin passes through checkCoinsCanSpin(), onSpinStart() and packageBatchSpinData(); the reply
 * then goes to onRecvBatchSpinData() or onSpinRefused(), and onMainFinish() closes the round. The
 * stake taken in the first step is remembered until one of the two reply methods settles it. Wins
 * and feature symbols build up across free spins and start afresh with a paid spin. Coins and the
 * spinning flag live in the User singleton, so changes to them reach beyond this object.
 */
#include "src/SlotGameTheme/core/SlotDataManager.h"

#include "engine/core/Clock.h"
#include "engine/io/Store.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Ports/HeaderFooter.h"
#include "src/Ports/Lobby.h"
#include "src/SlotGameTheme/Common/ReelSpinConfig.h"

#include <cmath>

// --- A visit ---

void SlotDataManager::loadNewTheme(int themeid, bool isQuest, const std::string& folder)
{
    loadTables(themeid, isQuest, folder);
    resetBets(themeid, isQuest);
    resetBonusStorage(themeid);
    // Numbering restarts with each load: the first spin request carries 1, the next 2.
    request_id_ = 1;
    resetVisit();
}

void SlotDataManager::resetVisit()
{
    enterThemeData_ = {};
    inEnterThemeProcess_ = 0;
    setProcessed();
    spinning_ = spinOrFeatureState_ = false;
    autoSpin_ = recoverAutoSpin_ = false;
    totalWin_ = currentWin_ = 0;
    all_disk_data_ = Value::table();
    featureItems_.clear();
    clearResult();
    clearBroadcastJp();
    resetFeatures();
}

void SlotDataManager::onExit()
{
    resetVisit();
    forgetTables();
    resetBonusStorage(getThemeId());
}

void SlotDataManager::onEnterTheme(const Value& data)
{
    // resetVisit() leaves this flag alone, so it stays true after the theme is left.
    canRequestStatus_ = true;
    DataCenter::set("user.theme", data);
    if (data["coins"].exists()) {
        takeBalance(data);
        User::getInstance().setCoins(data["coins"]);
        Store::shared().set("themeid", static_cast<double>(getThemeId()));
    }
    // The blocks resumed below come from this copy, not from the caller's table.
    enterThemeData_ = data.deepCopy();
    onEnterBets(enterThemeData_);
    if (data["free_game"] || data["bonus_game"]) resumeFeatures(enterThemeData_);
    // Without a bonus game to go on with, the progress kept on the device belongs to one that is
    // over and must not leak into the next.
    if (!data["bonus_game"]) clearBonusStorage();
    if (data["all_disk_data"].isTable()) all_disk_data_ = enterThemeData_["all_disk_data"];
}

void SlotDataManager::takeBalance(const Value& data)
{
    // A reply without coins keeps the last known server balance instead of turning it into 0.
    if (data["coins"].exists()) User::getInstance().serverCoins = data["coins"].toNumber();
}

void SlotDataManager::resumeFeatures(const Value& data)
{
    // When both features are open, the bonus game's list replaces the free games' list, while
    // their wins add up: a total_win of 500 and a base_win of 200 make 700.
    Value itemList;
    if (Value game = data["free_game"]) {
        resumeFreeGame(game);
        itemList = game["item_list"];
        updateTotalWin(game["total_win"].number());
    }
    if (Value game = data["bonus_game"]) {
        resumeBonusGame(game);
        itemList = game["item_list"];
        updateTotalWin(game["base_win"].number());
        saveBroadcastJp(data);
    }
    // Adds to a value that resetVisit() has set to 0, so what was won before the return counts as
    // already shown.
    updateCurrentWin(getTotalWin());
    listFeatureItems(itemList);
}

void SlotDataManager::setReconnectState()
{
    changeSpinOrFeatureState(true);
    // An open bonus game, or free games without spins left, still has steps to finish, so the
    // round counts as being processed. With free spins left the flags stay down and the next spin
    // can start. resumeBonusGame() stores only the block, so the bonus state must have been set
    // before this call to count.
    if (getBonusGameState() || (getFreeGameState() && getFreeSpinLeftTimes() == 0))
        spin_processing_ = isProcessing_ = true;
}

// --- A spin ---

/// Several events may answer, in any order: the highest rate holds.
void SlotDataManager::broadCastIsAnyExtraCoinRate()
{
    // Back to 1 first, so that the rate of an event that has ended does not linger. Answers of
    // 1.5, 2 and 1.2 leave 2. They must come before pushEvent() returns to affect the cost, as
    // checkCoinsCanSpin() reads the rate straight after.
    anyExtraCoinRate_ = 1;
    Value answer = Value::function([this](const Value& rate) {
        if (rate.toNumber(1) > anyExtraCoinRate_) setAnyExtraCoinRate(rate);
        return Value();
    });
    EventCenter::pushEvent(EVENTNAMES::THEME::IS_ANY_EXTRA_COIN_RATE, answer);
}

void SlotDataManager::setAnyExtraCoinRate(const Value& rate)
{
    anyExtraCoinRate_ = rate.toNumber(1);
    EventCenter::pushEvent(EVENTNAMES::THEME::SET_EXTRA_COIN_RATE);
}

bool SlotDataManager::checkCoinsCanSpin(bool is_ooc_spin)
{
    // Asked for free spins too, because the request to the server reports the rate either way.
    broadCastIsAnyExtraCoinRate();
    bool isFree = is_ooc_spin || getFreeGameState();
    // Coins are whole: a bet of 25 at a rate of 1.5 comes to 37.5 and costs 38.
    double cost = isFree ? 0 : std::round(getCurBet() * anyExtraCoinRate_);
    if (!isFree) {
        // With 80 coins, 30 more still unshown and a cost of 100, the pending coins have to be
        // paid in first, or addCoins() would be working with 80 alone.
        if (User::getInstance().getCoins() < cost && canPay(cost)) Ports::HeaderFooter::payUnshownCoins();
        if (!User::getInstance().addCoins(-cost)) return false;
        User::getInstance().refreshHeaderCoins();
    }
    // Kept so that a refusal can return exactly this amount; a free spin stores 0 and gets nothing
    // back.
    stake_ = cost;
    return true;
}

bool SlotDataManager::checkOutOfCoins() const
{
    return !getFreeGameState() && !canPay(getCurBet());
}

/// A level-up bonus that is still being shown counts: the server has booked it.
bool SlotDataManager::canPay(double cost)
{
    return User::getInstance().getCoins() + Ports::HeaderFooter::unshownCoins() >= cost;
}

bool SlotDataManager::G_THEME_FAST_TAG()
{
    return ReelSpinConfig::speedFactor() > 1;
}

void SlotDataManager::onSpinStart()
{
    clearResult();
    // Also drops the blocks of a resumed feature, which ends hasReconnectFeature().
    forgetBlocks();
    clearBroadcastJp();
    // Within free games the wins and the triggering board are kept, since they belong to the whole
    // series and not to one spin.
    if (!getFreeGameState()) {
        forgetFreeInitItemList();
        totalWin_ = currentWin_ = 0;
    }
    spin_processing_ = spinning_ = true;
    User::getInstance().is_Spining = true;
    isTurbo_ = G_THEME_FAST_TAG();
    // Announced last, so that listeners find the flags of the new spin already set.
    changeSpinOrFeatureState(true);
}

Value SlotDataManager::packageBatchSpinData()
{
    User& user = User::getInstance();
    // Counted down before the request is built: with 10 free spins left, the server is told 9. The
    // check keeps the counter from falling below 0.
    if (hasFreeSpinLeftTimes()) updateFreeSpinCntBySpin();
    Value request{
        {"bet", getCurBet()},
        {"request_id", request_id_++},
        {"free_spins", getFreeSpinLeftTimes()},
        {"spin_count", user.getSpinCount()},
        {"autoSpin", autoSpin_ ? 1 : 0},
        {"turbo", G_THEME_FAST_TAG() ? 1 : 0},
        {"client_coins", user.getCoins()},
        {"extra_rate", anyExtraCoinRate_},
    };
    user.increaseSpinCount();
    spinRequestTime_ = Clock::now();
    return request;
}

void SlotDataManager::onRecvBatchSpinData(const Value& result)
{
    // The server has accepted the stake, so a later refusal must not pay it back.
    stake_ = 0;
    saveBroadcastJp(result);
    User::getInstance().setCoins(result["merge_coins"]);
    takeBalance(result);
    takeResult(result);
    if (Value levelup = result["levelup"][1])
        setNowBetList(levelup["bet_per_line"], levelup["high_bet_per_line"]);
    if (Value game = result["free_game"]) takeFreeGame(game, result);
    if (Value game = result["bonus_game"]) takeBonusGame(game);
    // setCurBetDiskData() writes into this table; the copy keeps those writes out of the reply.
    if (result["all_disk_data"].isTable()) all_disk_data_ = result["all_disk_data"].deepCopy();
    // Added to the running total: 300 from earlier free spins and a base_win of 50 give 350.
    updateTotalWin(result["base_win"].number());
    listFeatureItems(result["item_list"]);
}

void SlotDataManager::onSpinRefused(const Value& result)
{
    // Emptying the stake while reading it means that a second refusal returns nothing. The refund
    // comes before the server's own coin count, so that the latter has the last word.
    User::getInstance().addCoins(std::exchange(stake_, 0));
    User::getInstance().setCoins(result["coins"]);
    takeBalance(result);
}

void SlotDataManager::onRecvCollectCoinsData(const Value& data)
{
    // The first container present, in this order, supplies the jackpot data; the others are
    // ignored.
    for (const char* container : {"receive_data", "collect_back_info", "bonus_game"})
        if (Value found = data[container]) {
            saveBroadcastJp(found);
            break;
        }
    takeBalance(data);
    // Other types only update the balance and leave the bonus game and its stored progress as they
    // are.
    if (data["type"].toNumber() != 1) return;
    clearBonusStorage();
    setBonusGameState(false);
}

void SlotDataManager::setProcessed()
{
    isProcessing_ = spin_processing_ = User::getInstance().is_Spining = false;
}

void SlotDataManager::onMainFinish()
{
    setProcessed();
    // During auto spin the state stays up between rounds, so the rest of the game keeps its
    // buttons locked.
    if (!autoSpin_) changeSpinOrFeatureState(false);
    // The reply may have told of a win that nobody can read.
    if (!getFreeGameState()) Ports::Lobby::compareBalance();
}

void SlotDataManager::enableFreeAutoSpin()
{
    // The spin-or-feature state is left alone, as the free games are still going on.
    setProcessed();
}

void SlotDataManager::changeSpinOrFeatureState(bool state)
{
    spinOrFeatureState_ = state;
    EventCenter::pushEvent(EVENTNAMES::THEME::SPIN_OR_FEATURE,
                           {{"spin_or_feature", state}, {"auto_spin", autoSpin_}});
}

// --- Features ---

void SlotDataManager::setFreeGameState(bool state)
{
    isInFreeGame_ = state;
    if (state) return;
    resetGMFlag("free");
    // Has to run before the saved list is forgotten. If no list was saved, the present symbols
    // stay.
    listFeatureItems(getFreeInitItemList());
    forgetFreeInitItemList();
}

Value SlotDataManager::prepareBonusStorage(const Value& bonusData)
{
    setBonusGameState(true);
    return openBonusStorage((bonusData.exists() ? bonusData : getBonusGameData())["bonus_id"]);
}

int SlotDataManager::getGMFlag(std::string_view feature, const Value& data) const
{
    // A stored 1 wins over whatever the result says. Otherwise a named feature reads its block
    // before the result, and a call without a name does the reverse: with 0 in the result and 1 in
    // its free_game block, "free" yields 1 and no name yields 0.
    if (!feature.empty() && storedGMFlag(feature) == 1) return 1;
    Value result = data.exists() ? data : getRetData();
    Value block;
    if (feature != "bonus") block = result["free_game"] ? result["free_game"] : result["first_free_game"];
    if (feature != "free" && !block) block = result["bonus_game"];
    Value preferred = (feature.empty() ? result : block)["gm_flag"];
    for (const Value& flag : {preferred, result["gm_flag"], block["gm_flag"]})
        if (flag.exists()) return static_cast<int>(flag.integer());
    return feature.empty() && !data.exists() && getFreeGameState() ? storedGMFlag("free") : 0;
}

const std::vector<SymbolCell>& SlotDataManager::getFeatureItemPosList(SYMBOL_TYPE type) const
{
    // Lets a missing type return a reference too. A reference to found symbols lasts only until
    // listFeatureItems() clears the map.
    static const std::vector<SymbolCell> none;
    auto found = featureItems_.find(type);
    return found == featureItems_.end() ? none : found->second;
}

std::map<BoardCell, int> SlotDataManager::getFeatureItemMap(SYMBOL_TYPE type) const
{
    std::map<BoardCell, int> keys;
    for (const SymbolCell& cell : getFeatureItemPosList(type)) keys[cell] = cell.key;
    return keys;
}

void SlotDataManager::listFeatureItems(const Value& itemList)
{
    // No list means no news, and the old symbols stay; an empty table does clear them.
    if (!itemList.isTable()) return;
    featureItems_.clear();
    int col = 0;
    for (const Value& column : itemList.list()) {
        // Columns and rows count from 1, so the third key of the second column is stored at {2,
        // 3}.
        ++col;
        int row = 0;
        for (const Value& key : column.list()) {
            ++row;
            int type = symbolType(key);
            if (isFeatureType(type))
                featureItems_[static_cast<SYMBOL_TYPE>(type)].push_back(
                    {{col, row}, static_cast<int>(key.integer())});
        }
    }
}

void SlotDataManager::setCurBetDiskData(const Value& data)
{
    // Only the entry of the current bet changes; progress made at other bets is kept.
    all_disk_data_.set(getCurBetString(), data);
}
