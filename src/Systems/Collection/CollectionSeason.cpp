/*
 * Derives the season's numbers, prizes and opening dates from the collection's data block and from
 * the fixed schedule in CollectionConfig. Nothing is cached: each getter reads the block again, so
 * a result is as fresh as the block. Two sources of openings stand side by side, the schedule
 * computed from the season's number and the lines listed in `open_info`. The getters for new lines
 * build on each other, from the sorted sets to the number of opened lines, and the last opened
 * line's time is stored on the device to tell whether the player has seen it.
 */
#include "src/Systems/Collection/CollectionSeason.h"

#include "engine/core/Text.h"
#include "rules/Collection/CollectionConfig.h"
#include "src/Common/ServerClock.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Model/libMM.h"
#include "src/Systems/Collection/CollectionBlock.h"

#include <chrono>
#include <cmath>

namespace {

constexpr const char* kLastUnlockKey = "collection_last_unlock_ts";

/// The dates of the fixed schedule count from a local midday, so they are the same in every time zone.
CollectionSeason::Opening scheduledOpening(int64_t time)
{
    using namespace std::chrono;
    constexpr hours kToMidday{4};
    // Adding four hours before rounding down moves the change of day to 20:00 UTC. An opening at
    // 21:00 UTC on March 6 is therefore dated March 7, while one at 07:00 UTC keeps its day.
    year_month_day date{floor<days>(sys_seconds{seconds{time}} + kToMidday)};
    return {static_cast<double>(time),
            format("%02u/%02u/%d", unsigned{date.month()}, unsigned{date.day()}, int{date.year()})};
}

/// "2025-04-03" reads "4/3/2025".
std::string displayedDate(const std::string& stored)
{
    auto parts = split(stored, '-');
    if (parts.size() != 3) return stored;
    // Starts at position 1 if there is a leading zero and at 0 if not, so "04" gives "4" and "10"
    // stays whole.
    auto plain = [](const std::string& number) { return number.substr(number.starts_with('0')); };
    return plain(parts[1]) + "/" + plain(parts[2]) + "/" + parts[0];
}

double coinsOfCardPrize(const Value& prize)
{
    // The generator gets a deep copy, so nothing it does to the prize can reach the block's own
    // task data.
    return PrizeDataGenerator::getCommonCoins(prize.deepCopy(), CollectionSeason::getWtMulti())["coins"]
        .number();
}

} // namespace

int CollectionSeason::getSeason()
{
    return CollectionBlock::count(CollectionBlock::get()["season_num"], 1);
}

int CollectionSeason::getShownNumber()
{
    using namespace CollectionConfig;
    // The season's end, measured in season lengths from the start of season 1, is its number: an
    // end three lengths after that start gives 3. The limits apply before the cast, because
    // converting a double that does not fit an int is undefined. An end before that start gives 0,
    // and getSeason() wins.
    double ended = (getSeasonTs() - seasonStart(1)) / kSeasonLength;
    return std::max(getSeason(), static_cast<int>(std::min(std::max(0.0, ended), 9999.0)));
}

std::string CollectionSeason::getSeasonResourceKey(const std::string& key)
{
    return key + "_" + std::to_string(getSkinID());
}

bool CollectionSeason::isShopSeason()
{
    return getSeason() >= CollectionConfig::kFirstShopSeason;
}

double CollectionSeason::getSeasonTs()
{
    return CollectionBlock::get()["next_season_ts"].number();
}

// --- The task, and prizes ---

Value CollectionSeason::getSeasonTask()
{
    Value task = CollectionBlock::get()["task_info"];
    // An empty table stands in for a missing task, so callers can read its fields without a check
    // and isSeasonOpen() can rely on empty().
    return task.isTable() ? task : Value::table();
}

int CollectionSeason::getRound()
{
    return static_cast<int>(getSeasonTask()["mission_round"].integer(1));
}

double CollectionSeason::getWtMulti()
{
    return CollectionBlock::get()["wt_multi"].number(1);
}

double CollectionSeason::getTaskCoins()
{
    return coinsOfCardPrize(getSeasonTask()["prize"]);
}

double CollectionSeason::getSetCoins()
{
    return coinsOfCardPrize({{"cash", CollectionConfig::kSetCash}});
}

// --- The fixed schedule ---

std::vector<CollectionSeason::Opening> CollectionSeason::getSeasonOpenInfo()
{
    using namespace CollectionConfig;
    std::vector<Opening> openings;
    // The steps count from 0, so the first line opens at kFirstOpening after the season's start
    // and the third two kOpeningStep later.
    for (int step = 0; step < kLinesEachSeason; ++step)
        openings.push_back(scheduledOpening(seasonStart(getSeason()) + kFirstOpening + kOpeningStep * step));
    return openings;
}

std::vector<CollectionSeason::Opening> CollectionSeason::getPreviewOpenInfo()
{
    std::vector<Opening> openings;
    for (int number = 1; number <= CollectionConfig::kLinesEachSeason; ++number) {
        Opening opening = scheduledOpening(CollectionConfig::pairedOpening(getSeason(), number));
        // The clock counts milliseconds and the schedule seconds. An opening that falls on the
        // current second is no longer ahead here.
        if (std::floor(ServerClock::getNewServerTime() / 1000) < opening.open_ts) openings.push_back(opening);
    }
    return openings;
}

int CollectionSeason::getShowPreviewCount()
{
    double now = std::floor(ServerClock::getServerTime() / 1000);
    // This counts the openings of getSeasonOpenInfo(), not the paired ones, and still includes one
    // that falls on the current second.
    auto isAhead = [now](const Opening& opening) { return now <= opening.open_ts; };
    return static_cast<int>(std::ranges::count_if(getSeasonOpenInfo(), isAhead));
}

double CollectionSeason::getSetOpenTs(int set_idx)
{
    constexpr int64_t kBase = 1'709'794'800;
    return static_cast<double>(kBase + CollectionConfig::lineOfSet(set_idx) * CollectionConfig::kOpeningStep);
}

// --- The new lines ---

std::vector<int> CollectionSeason::getNewSet()
{
    std::vector<int> sets;
    // An id that names no set converts to 0 and is skipped.
    for (const auto& [id, opening] : CollectionBlock::get()["open_info"].fields())
        if (int set_idx = CollectionConfig::convertSetId(id)) sets.push_back(set_idx);
    // The order matters to the callers: getOldSetCount() takes the front as the earliest line, and
    // getOpenInfo() takes a position as the line's number.
    std::ranges::sort(sets);
    return sets;
}

CollectionSeason::Opening CollectionSeason::getOpenInfo(int index)
{
    std::vector<int> sets = getNewSet();
    // Index 0 is a normal input, since getNewSetState() is 0 before any line has opened. It yields
    // the empty Opening.
    if (index < 1 || index > std::ssize(sets)) return {};
    std::string id = CollectionConfig::convertSetIdx(sets[static_cast<size_t>(index - 1)]);
    Value entry = CollectionBlock::get()["open_info"][id];
    return {entry[1].number(), displayedDate(entry[2].text())};
}

int CollectionSeason::getOldSetCount()
{
    std::vector<int> sets = getNewSet();
    // Without scheduled lines the whole album counts as old, which makes getNewSetState() 0.
    if (sets.empty()) return static_cast<int>(CollectionBlock::get()["album"].count());
    // The front is the last set of the first new line, so one line less is what came before. With
    // three sets a line and 15 in front, 12 sets are old.
    return sets.front() - CollectionConfig::SET_COUNT_EACH_LINE;
}

int CollectionSeason::getNewSetState()
{
    int opened = static_cast<int>(CollectionBlock::get()["album"].count()) - getOldSetCount();
    // The division drops a line that is not complete. With 12 old sets and three a line, an album
    // of 18 sets gives 2 and one of 17 gives 1. An album smaller than the old count gives 0.
    return std::max(0, opened) / CollectionConfig::SET_COUNT_EACH_LINE;
}

bool CollectionSeason::isEnterNewSet()
{
    // The stored time must equal that of the latest opened line, so the answer turns false again
    // as soon as another line opens.
    return static_cast<double>(libMM::getIntegerForKey(kLastUnlockKey)) ==
           getOpenInfo(getNewSetState()).open_ts;
}

void CollectionSeason::markNewSetEntered()
{
    if (isHasNewSet()) libMM::setIntegerForKey(kLastUnlockKey, getOpenInfo(getNewSetState()).open_ts);
}
