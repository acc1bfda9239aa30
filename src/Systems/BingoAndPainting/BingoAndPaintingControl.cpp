/*
 * Answers questions about the painting board from the server's block, sends the player's requests
 * and turns replies into events for the dialogs. Progress, complete lines and uncollected prizes
 * are worked out anew from the block on each call. What the player has already been shown, and
 * when popups opened, is kept apart from it through libMM, with the run's end time serving as its
 * identity. isFirstEnter() and updateSystemEndTs() move that record on to a new run.
 */
#include "src/Systems/BingoAndPainting/BingoAndPaintingControl.h"

#include "rules/BingoAndPainting/PaintingRules.h"
#include "src/Common/Feature.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Network/Keeper.h"
#include "src/Ports/Painting.h"
#include "src/Systems/BingoAndPainting/PaintingProgress.h"
#include "src/Systems/CommonRewards/Spending.h"
#include "src/Systems/Inbox/InboxControl.h"
#include "src/UI/PopupMusic.h"

#include <algorithm>
#include <cmath>

namespace {

using namespace BingoAndPaintingConfig;
namespace Told = EVENTNAMES::BINGO_AND_PAINTING;
using PaintingRules::kMissions;
using PaintingRules::kTargets;

constexpr const char* kPaintingBlock = "user.bingo_painting";
constexpr const char* kPaintingMail = "bingo_painting"; // in the inbox, and as the type of a request
constexpr double kPaintingDay = 86'400;

constexpr const char* kSeenRun = "bingo_and_painting_end_ts";
// Holds the moment the player's first day of the run ends, not when it began: a time before it is
// still the first day.
constexpr const char* kFirstDay = "bingo_and_painting_first_day_ts";
constexpr const char* kAutoShown = "bingo_and_painting_auto_show_ts1";
constexpr const char* kShownCells = "bingo_and_painting_complete_cache";
constexpr const char* kShownLines = "bingo_and_painting_reward_unlock";
constexpr const char* kPopupOnFirstDay = "bingo_and_painting_popup_ts1";
constexpr const char* kPopupLater = "bingo_and_painting_popup_ts2";
constexpr const char* kResignShown = "bingo_and_painting_resign_popup_ts";

double paintingNow()
{
    // The clock counts milliseconds, while the block's times and the stored ones are whole
    // seconds.
    return std::floor(ServerClock::getNewServerTime() / 1000);
}

ActivityBaseConfig paintingConfig()
{
    ActivityBaseConfig config{.name = kName};
    config.PROMO_DIALOG = kAdvert;
    config.MAIN_DIALOG = kMain;
    config.LOBBY_ADV = "AdvNode";
    config.SIDER_BAR = "BingoAndPaintingSideItem";
    return config;
}

} // namespace

const Feature<BingoAndPaintingControl> bingoAndPaintingFeature;
const KeptBlock paintingBlock{"bingo_painting",
                              {.wholeFields = {"mission_info"}, .wholeIn = {"bingo_painting_collect_prize"}}};

BingoAndPaintingControl::BingoAndPaintingControl()
    : BaseActController(paintingConfig()),
      packages_({.getResource = [this] { return getResource(); },
                 .isDownloadResLevelAvailable = [this] { return isAvailable(); }})
{
    using Self = BingoAndPaintingControl;
    on("login", [this](const Value&) { fetchPackages(); });
    on("batch_spin", &Self::onBatchSpin);
    on("collect_coins", [](const Value& reply) { EventCenter::pushEvent(Told::ON_COLLECT_COINS, reply); });
    on("consume_chips", &Self::onConsumeChips);
    on("collect_inbox_expired_prize", &Self::onCollectExpired);
    // Only a reply that carries the board's missions is passed on, and the event gets just the
    // painting block, not the whole reply.
    on("open_gift_box", [](const Value& reply) {
        if (reply.at("bingo_painting.mission_info"))
            EventCenter::pushEvent(Told::OPEN_GIFT_BOX, reply["bingo_painting"]);
    });

    Ports::Painting::isAvailable.provide(*this, &Self::isAvailable);
    Ports::Painting::needShowLobbyAdv.provide(*this, &Self::needShowLobbyAdv);
    Ports::Painting::updateSystemEndTs.provide(*this, &Self::updateSystemEndTs);
}

// --- State ---

Value BingoAndPaintingControl::getData() const
{
    Value block = DataCenter::get(kPaintingBlock);
    // Callers may change the copy freely. Code that means to change the shared block, such as
    // markCollected(), has to go to DataCenter instead.
    return block.isTable() ? block.deepCopy() : Value::table();
}

Value BingoAndPaintingControl::getInboxExpireData() const
{
    return DataCenter::get("user.inbox_expired_prize")[kPaintingMail]["prize"];
}

double BingoAndPaintingControl::getActOverTS() const
{
    Value end = getData()["end_ts"];
    return end.isNumber() ? end.number() - paintingNow() : -1;
}

bool BingoAndPaintingControl::isAvailable() const
{
    return getActOverTS() > 0 && !checkIsOver() &&
           User::getInstance().getLevel() >=
               PaintingRules::unlockLevel(ServerClock::getNewServerTime() / 1000);
}

bool BingoAndPaintingControl::isNearEnding() const
{
    // Also true without a run or after its end, when getActOverTS() is not positive, so this alone
    // does not show that a run is on.
    return getActOverTS() < kPaintingDay;
}

BingoAndPaintingControl::Progress BingoAndPaintingControl::getTaskProgress() const
{
    Value missions = getData()["mission_info"];
    if (!missions.isTable()) return {0, 0};
    // Line i needs target i of every mission, so the mission that is furthest behind sets the
    // number of lines. Finishes of 3, 5, 2, 4 and 2 make 16 cells and 2 lines.
    Progress progress{0, kTargets};
    for (const Value& mission : missions.list()) {
        if (!mission.has("finish")) continue;
        int finish = mission["finish"].countUpTo(kTargets);
        progress.cells += finish;
        progress.lines = std::min(progress.lines, finish);
    }
    return progress;
}

int BingoAndPaintingControl::getUnCollectRewardCnt(std::optional<int> lines) const
{
    int complete = lines.value_or(getTaskProgress().lines), count = 0;
    Value collected = getData()["collect_flag"];
    for (int line = 1; line <= complete; ++line) count += collected[line].number() > 0 ? 0 : 1;
    return count;
}

std::vector<BingoAndPaintingControl::Task> BingoAndPaintingControl::getTaskViewPopData() const
{
    std::vector<Task> tasks;
    Value missions = getData()["mission_info"];
    // Lists the targets not yet reached, mission by mission, and stops at the first missing
    // mission number. With 3 targets finished, mission 2 adds tiles 9 and 10, both with the
    // mission's one current value.
    for (int type = 1; missions.has(type); ++type)
        for (int i = missions[type]["finish"].countUpTo(kTargets) + 1; i <= kTargets; ++i)
            tasks.push_back({(type - 1) * kTargets + i, type, missions[type]["current"].number(),
                             missions[type]["target"][i].number()});
    return tasks;
}

// --- Adverts and automatic popups ---

int BingoAndPaintingControl::checkAutoPopType() const
{
    constexpr double kYoung = 14 * kPaintingDay;
    double firstDay = libMM::getTimeForKey(kFirstDay, libMM::kDay);
    bool isKnown = firstDay > 0 && firstDay < paintingNow();
    // Any one of the three conditions gives 1: less than 14 days left, all lines complete, or a
    // first day that is over. A stored first day of 0 still counts as new.
    return getActOverTS() < kYoung || getTaskProgress().lines == kTargets || isKnown ? 1 : 2;
}

bool BingoAndPaintingControl::needShowAd()
{
    constexpr double kPause = kPaintingDay / 2;
    if (!isAvailable() || getUnCollectRewardCnt() == 0) return false;
    double last = libMM::getTimeForKey(kAutoShown);
    // A full board skips the pause of 12 hours, so it says yes on each call while a prize waits.
    // With 24 cells and a yes 3 hours ago, the answer is no.
    if (getTaskProgress().cells < getMaxProgress().cells && paintingNow() - last <= kPause) return false;
    libMM::setIntegerForKey(kAutoShown, paintingNow());
    return true;
}

bool BingoAndPaintingControl::needShowLobbyAdv() const
{
    // Relies on isFirstEnter() having stored the end of the first day for this run.
    return isAvailable() && paintingNow() < libMM::getTimeForKey(kFirstDay, libMM::kDay);
}

bool BingoAndPaintingControl::isFirstEnter()
{
    double end = getData()["end_ts"].number();
    // A second call for the same run stops here, so the end of the first day has to be stored
    // together with the run.
    if (!libMM::isOtherRun(kSeenRun, end)) return false;
    libMM::setIntegerForKey(kFirstDay, User::getInstance().getNextDayTs());
    libMM::setIntegerForKey(kSeenRun, end);
    return true;
}

void BingoAndPaintingControl::updateSystemEndTs()
{
    // Once the run is marked here, isFirstEnter() returns false for it and leaves the first day as
    // it was. The times of needShowAd() and of the offer of missed days are not reset either.
    libMM::setIntegerForKey(kSeenRun, getData()["end_ts"].number());
    libMM::setTableForKey(kShownCells, Value::table());
    for (const char* key : {kShownLines, kPopupOnFirstDay, kPopupLater}) libMM::setIntegerForKey(key, 0);
}

void BingoAndPaintingControl::setResignAutoPop()
{
    libMM::setIntegerForKey(kResignShown, User::getInstance().getNextDayTs());
}

bool BingoAndPaintingControl::checkResignAutoPop() const
{
    // The stored value is the start of the day after the offer. Shown on day 10, it holds the
    // start of day 11: equal for the rest of day 10, so false, and passed on day 11, when the next
    // day is 12.
    return User::getInstance().getNextDayTs() > libMM::getTimeForKey(kResignShown, libMM::kDay);
}

void BingoAndPaintingControl::setPopupTs()
{
    // The first day and later days have separate keys; getPopupTs() takes the later of the two
    // times.
    bool isLater = paintingNow() > libMM::getTimeForKey(kFirstDay, libMM::kDay);
    libMM::setIntegerForKey(isLater ? kPopupLater : kPopupOnFirstDay, paintingNow());
}

double BingoAndPaintingControl::getPopupTs() const
{
    return std::max(libMM::getTimeForKey(kPopupOnFirstDay), libMM::getTimeForKey(kPopupLater));
}

// --- What the player has been shown ---

void BingoAndPaintingControl::saveCompleteCache()
{
    Value cells = Value::table(), missions = getData()["mission_info"];
    // Cells count from 0 here but are stored from 1. Cell 7 is stored as 8 and belongs to target 3
    // of mission 2, so it is true once that mission's finish is above 2.
    for (int cell = 0; cell < kMissions * kTargets; ++cell)
        cells.set(cell + 1, missions[cell / kTargets + 1]["finish"].integer() > cell % kTargets);
    libMM::setTableForKey(kShownCells, cells);
}

void BingoAndPaintingControl::saveCompleteCacheByIndex(int cell)
{
    Value stored = getCompleteCache(), cells = Value::table();
    // Here `cell` counts from 1, like the stored keys. Writing all the tiles anew gives a full
    // table even if none was stored before.
    for (int known = 1; known <= kMissions * kTargets; ++known)
        cells.set(known, known == cell || stored[known].boolean());
    libMM::setTableForKey(kShownCells, cells);
}

Value BingoAndPaintingControl::getCompleteCache() const
{
    return libMM::getTableForKey(kShownCells);
}

BingoAndPaintingControl::Progress BingoAndPaintingControl::getShownProgress() const
{
    // The lines come from their own key and are not derived from the shown cells, so a line stays
    // new until saveRewardUnlock(), even with its tiles already shown.
    Progress shown{0, static_cast<int>(libMM::getIntegerForKey(kShownLines))};
    for (const Value& isShown : getCompleteCache().list()) shown.cells += isShown.boolean();
    return shown;
}

std::vector<int> BingoAndPaintingControl::checkNewRewardUnlock() const
{
    std::vector<int> lines;
    // With 1 line shown and 3 complete, this gives 2 and 3.
    for (int line = getShownProgress().lines + 1; line <= getTaskProgress().lines; ++line)
        lines.push_back(line);
    return lines;
}

void BingoAndPaintingControl::saveRewardUnlock()
{
    libMM::setIntegerForKey(kShownLines, getTaskProgress().lines);
}

// --- Requests ---

void BingoAndPaintingControl::collectReward(std::optional<int> line, Once<Prize> answered)
{
    Value index = line ? Value(*line) : Value();
    // Sent before the request, so listeners hear of the attempt whatever the server answers.
    EventCenter::pushEvent(Told::SEND_COLLECT_REWARD, {{"index", index}});
    collect_.send(line ? Value{{"type", 1}, {"index", index}} : Value{{"type", 2}}, std::move(answered),
                  [this, line] { markCollected(line); });
}

/// The server has paid the line, or all that are complete, and need not tell so.
void BingoAndPaintingControl::markCollected(std::optional<int> line) const
{
    // Taken from DataCenter directly, because marks set on the copy from getData() would be lost.
    Value flags = DataCenter::get(kPaintingBlock)["collect_flag"];
    // Without a line, all complete ones are marked; a given line that is not complete marks
    // nothing. The event follows in either case, so views count again.
    for (int complete = getTaskProgress().lines; complete > 0; --complete)
        if (flags.isTable() && (!line || *line == complete)) flags.set(complete, 1);
    EventCenter::pushEvent(PaintingProgress::CHANGED);
}

void BingoAndPaintingControl::buyResign(int day, const Once<>& bought)
{
    Value fields{{"type", kPaintingMail}, {"m_type", 1}, {"day", day}};
    // The check captures by value and can be asked later. The sender captures `fields` by
    // reference, so it must not be kept beyond this call.
    Spending::getInstance().start(
        [this, day] { return getData()["day_flag"][day]; }, bought,
        [&](const Once<>& answered) { resign_.send("consume_chips", fields, answered); });
}

void BingoAndPaintingControl::collectInboxReward(Once<Prize> answered)
{
    InboxControl::getInstance().sendCollectExpire({{"prize_type", kPaintingMail}}, std::move(answered));
}

// --- Replies ---

void BingoAndPaintingControl::onCollected(const Value& reply)
{
    if (reply["bingo_painting"]) EventCenter::pushEvent(Told::COLLECT_REWARD, reply);
}

void BingoAndPaintingControl::onConsumeChips(const Value& reply)
{
    Value block = reply["bingo_painting"].deepCopy();
    if (block.isTable()) {
        // A missing day becomes 0, meaning none can be bought back, and is written to the shared
        // block so that an earlier day does not remain there.
        block.set("max_resign_day", block["max_resign_day"].number());
        DataCenter::set(std::string(kPaintingBlock) + ".max_resign_day", block["max_resign_day"]);
    }
    EventCenter::pushEvent(Told::ON_RESIGN_SUCCESS, block);
    // Replies to other purchases arrive here as well; without a painting block they leave the
    // pending request open.
    if (block.isTable()) resign_.finish();
}

void BingoAndPaintingControl::onCollectExpired(const Value& reply)
{
    EventCenter::pushEvent(Told::ON_COLLECT_INBOX_REWARD, reply);
}

void BingoAndPaintingControl::onBatchSpin(const Value& reply)
{
    EventCenter::pushEvent(Told::ON_BATCH_SPIN, reply);
    // Availability depends on the player's level, which may have changed since the last attempt.
    fetchPackages();
}

// --- Package and music ---

void BingoAndPaintingControl::fetchPackages()
{
    if (isAvailable() && !packages_.hasDownloadEnd()) packages_.downloadResource();
}

DownloadResource::List BingoAndPaintingControl::getResource() const
{
    DownloadResource::List list{{DOWNLOAD_TYPE::SYSTEM, kName}};
    auto add = [&list](const char* package, int64_t number) {
        list.push_back({DOWNLOAD_TYPE::SYSTEM, package + std::to_string(number)});
    };
    // Small previews are listed up to the highest picture in use, and at least the first. A
    // current picture of 6 and an inbox one of 8 give previews 3 to 8, but the full background of
    // 6 alone.
    int64_t highest = bg_list[0];
    if (Value current = getData()["bg_num"]) {
        highest = std::max(highest, current.integer());
        add("background_", current.integer());
    }
    highest = std::max(highest, getInboxExpireData()["background"].integer());
    for (int number : bg_list)
        if (number <= highest) add("background_small_", number);
    return list;
}

ProfileControl::Ids BingoAndPaintingControl::getExpiredBackground() const
{
    return ProfileControl::getInstance().getRedeemableBackgroundIds();
}

void BingoAndPaintingControl::playBgMusic(int index)
{
    if (playingMusic_ == index) return;
    std::string music = kResources.file("sounds/bgm" + std::to_string(index));
    // PopupMusic is entered only from silence, to match the one return in recoverLastMusic().
    // Changing from bgm1 to bgm2 goes straight to Jukebox.
    std::exchange(playingMusic_, index) == 0 ? PopupMusic::playBgMusic(*this, music)
                                             : Jukebox::playMusicII(music);
}

void BingoAndPaintingControl::playMusic(std::string_view name, bool loop)
{
    if (!name.empty()) Jukebox::playMusic(name, {.resPath = "bingo_and_painting/sounds/", .loop = loop});
}

void BingoAndPaintingControl::stopMusic(std::string_view name)
{
    if (!name.empty()) Jukebox::stopMusic(name);
}

void BingoAndPaintingControl::recoverLastMusic()
{
    // Resetting the index in the same step makes a second call do nothing.
    if (std::exchange(playingMusic_, 0) != 0) PopupMusic::recoverLastMusic(*this);
}
