/*
 * Answers questions about one pass from the shared activity state, which it looks up anew on each
 * call. Amounts lie there in cash: getRawData hands out that state itself, while getData converts
 * a copy to coins for display and totals. What the player last saw, such as progress and rank, is
 * kept through libMM under keys that contain the pass's id.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/PassModel.h"

#include "src/Model/DataCenter.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"

namespace {

std::string passTrackName(PassTrack track)
{
    return track == PassTrack::Free ? "free" : track == PassTrack::Pro ? "pro" : "deluxe";
}

Value passCashInCoins(const Value& cash, const Value& context)
{
    return PrizeDataGenerator::getCommonCoins({{"cash", cash}}, context)["coins"];
}

Value purchaseMarkOf(const Value& state, PassTrack track)
{
    return state["purchase_flag"][static_cast<int>(track) - 1];
}

} // namespace

Value PassModel::getRawData() const
{
    Value state = DataCenter::get("user.activity_data")[std::to_string(id_)];
    return state.isTable() ? state : Value::table();
}

Value PassModel::getData() const
{
    // Without the copy, the coins would overwrite the cash in the store, and the next call would
    // convert them again.
    Value data = getRawData().deepCopy();
    for (const char* field : {"max_piggy", "piggy", "piggy_level_up_coins"})
        data.set(field, passCashInCoins(data[field], data));
    for (const char* rewards : {"rank_prize", "free_prize", "deluxe_prize", "pro_prize"})
        for (const Value& reward : data[rewards].list())
            if (reward.isTable()) PrizeDataGenerator::getCommonCoins(reward, data).set("cash", {});
    return data;
}

int PassModel::getLevelBefore(double tokens) const
{
    Value state = getRawData(), needed = state["level_up_token"];
    // Takes the latest tokens off the total and climbs again from level 0. With 0, 100 and 150
    // needed for levels 1 to 3, a total of 270 and 60 just won, 210 are left: levels 1 and 2 leave
    // 110, too few for 150, so the result is 2.
    double left = state["total_token"].number() - tokens;
    int level = 0;
    for (; level < getLevel() && left >= needed[level + 1].number(); ++level)
        left -= needed[level + 1].number();
    return level;
}

std::string PassModel::flagsOf(PassTrack track)
{
    return passTrackName(track) + "_flag";
}

void PassModel::markCollected(PassTrack track, int level) const
{
    // Changes the stored state itself, so later counts see the mark. If the pass has no state,
    // getRawData returns a fresh table and the mark is lost with it.
    Value state = getRawData();
    if (!state[flagsOf(track)].isTable()) state.set(flagsOf(track), Value::table());
    state[flagsOf(track)].set(level, 1);
}

std::string PassModel::prizesOf(PassTrack track)
{
    return passTrackName(track) + "_prize";
}

// --- Tracks ---

bool PassModel::ownsTrack(PassTrack track) const
{
    return track == PassTrack::Free || purchaseMarkOf(getRawData(), track).number() != 0;
}

bool PassModel::getHasBuyMissionByType(PassTrack track) const
{
    return purchaseMarkOf(getRawData(), track) == 1;
}

Value PassModel::getLaborPassStoreInfo() const
{
    Value offers = getRawData()["holiday_pass"];
    return offers.isTable() ? offers : Value::table();
}

// --- Rewards ---

int PassModel::getLBCollectState(PassTrack track, int level) const
{
    return static_cast<int>(getRawData()[flagsOf(track)][level].integer());
}

int PassModel::getCanCollectNum() const
{
    int count = 0, reached = std::min(getLevel(), getTotalLevel());
    for (PassTrack track : kPassTracks) {
        // A track that is not owned gets an empty Value, so none of its levels counts.
        Value flags = ownsTrack(track) ? getRawData()[flagsOf(track)] : Value();
        for (int level = 1; level <= reached; ++level) count += flags[level] == 0;
    }
    return count;
}

int PassModel::getCanCollectPass() const
{
    int count = 0, reached = getLevel();
    for (PassTrack track : kPassTracks) {
        Value flags = ownsTrack(track) ? getRawData()[flagsOf(track)] : Value();
        // Stops at the first level without a mark. With marks 1, 0 and 2 on three reached levels
        // this counts two, while getCanCollectNum counts only the 0.
        for (int level = 1; level <= reached && flags.has(level); ++level) count += flags[level] != 1;
    }
    return count;
}

PassTotals PassModel::getLBCanCollectPrize() const
{
    PassTotals totals;
    Value data = getData();
    for (PassTrack track : kPassTracks)
        for (int level = 1; level <= std::min(getLevel(), getTotalLevel()); ++level)
            if (ownsTrack(track) && data[flagsOf(track)][level] == 0)
                totals.add(data[prizesOf(track)][level], false);
    return totals;
}

PassTotals PassModel::getTotals(PassTrack track, bool onlyReached) const
{
    PassTotals totals;
    // Read once before the loop, because each getData copies and converts the whole state.
    Value prizes = getData()[prizesOf(track)];
    int last = onlyReached ? std::min(getLevel(), getTotalLevel()) : getTotalLevel();
    for (int level = 1; level <= last; ++level) totals.add(prizes[level], true);
    return totals;
}

// --- Coin box ---

double PassModel::inCoins(const char* field) const
{
    Value state = getRawData();
    return passCashInCoins(state[field], state).number();
}

double PassModel::getTotalPiggyCoins() const
{
    return inCoins("max_piggy");
}

bool PassModel::getBoxIsMax() const
{
    return inCoins("piggy") >= getTotalPiggyCoins();
}

// --- What the account remembers ---

bool PassModel::isFirstEnter() const
{
    // The stored end time stands for the run, so updateSystemEndTs must write this same key.
    return libMM::isOtherRun("c_activity_" + accountKey("_end_ts"), getEndTs());
}

void PassModel::updateSystemEndTs() const
{
    libMM::setIntegerForKey("c_activity_" + accountKey("_end_ts"), getEndTs());
}

bool PassModel::isTodayEnteredRank() const
{
    return libMM::getTimeForKey("c_activity_" + accountKey("_rank_ts"), libMM::kDay) >
           User::getInstance().getLastDayTs();
}

Value PassModel::getOldData() const
{
    Value stored = libMM::getTableForKey(accountKey("_old_data")), record = Value::table();
    for (const char* field : {"level", "token", "piggy", "piggy_level"})
        record.set(field, stored[field].number());
    // Levels do not fall within a run, so 20 stored and 3 now means a new one. The record is
    // replaced and the present state returned, so that no gain shows.
    if (record["level"].number() > getLevel()) { // of an earlier run
        updateOldData();
        return getData();
    }
    record.set("piggy", passCashInCoins(record["piggy"], record));
    return record;
}

void PassModel::setOldData(const Value& record) const
{
    libMM::setTableForKey(accountKey("_old_data"), record);
}

void PassModel::updateOldData() const
{
    // Takes the raw state because the record's `piggy` is in cash; getOldData converts it, and
    // coins from getData would be converted twice.
    Value state = getRawData(), record = Value::table();
    for (const char* field : {"level", "token", "piggy", "piggy_level"}) record.set(field, state[field]);
    setOldData(record);
}

int PassModel::getOldPlayerRank() const
{
    return static_cast<int>(libMM::getIntegerForKey(accountKey("_old_rank"), -1));
}

void PassModel::updateOldPlayerRank(int rank) const
{
    libMM::setIntegerForKey(accountKey("_old_rank"), rank);
}

void PassModel::updateOldPlayerRankSpecial(int newRank, int oldRank) const
{
    // An `oldRank` of -1 means that none is remembered. A known one is left in place for the
    // arrows' next comparison.
    if (getLevel() >= HolidayPassRows::kRankLevel && newRank > 0 && oldRank == -1)
        updateOldPlayerRank(newRank);
}
