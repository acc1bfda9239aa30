/*
 * Answers the screens' questions about the hotel from the stored state, and keeps small marks on
 * the device for what the player has already seen. Prizes are changed from cash to coins in the
 * stored state before getData copies it, so both agree. The candy round and style are remembered
 * at first use and stay fixed until cleared, even if the state moves on. Seen marks carry the end
 * time of the run, which sets one run apart from the next.
 */
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/NewYearState.h"

#include "engine/core/Text.h"
#include "rules/MiniGame/CatalogRound.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Model/RunMarks.h"
#include "src/Model/libMM.h"
#include "src/UI/RedPointTools.h"

#include <cmath>

namespace {

constexpr const char* kMathShownKey = "c_activity_5005702_show_math_end_ts";
constexpr const char* kLotteryEntryKey = "c_activity_5005702_last_enter_lottery_ts";
constexpr int kCandyStyles = 3, kCandySets = 3, kCandiesPerSet = 3;

// Works on the prize in place. A missing prize, such as that of an unset wish, is not a table and
// is passed over.
void turnCashIntoCoins(const Value& prize)
{
    if (prize.isTable()) PrizeDataGenerator::getCommonCoins(prize).set("cash", {});
}

// Lower numbers come first: candy 1, coins 2, chips 3, packs 4 or 5, stamps 6 to 10, and unknown
// kinds last. Five stars give 11 - 5 = 6 and two stars give 9. Packs and stamps are tested first,
// so a prize that holds a pack and coins ranks as a pack.
int priorityInPool(const Value& prize)
{
    if (prize.has("card_pack")) return prize["card_pack"][1][1] == 1 ? 5 : 4;
    if (prize.has("stamp_list")) {
        int64_t stars = prize["stamp_list"][1][1].integer();
        return stars >= 2 && stars <= 5 ? 11 - static_cast<int>(stars) : 10;
    }
    return prize.has("game_card") ? 1 : prize.has("coins") ? 2 : prize.has("chips") ? 3 : 999;
}

} // namespace

void NewYearState::reset()
{
    MiniGameController::reset();
    clearCardCatalogRound();
    clearCardIndex();
    // Makes the next getData copy and convert again, even if it is not asked for a new copy.
    hasCopy_ = false;
}

Value NewYearState::getData(bool is_new)
{
    // The first call after a reset makes a copy whatever is_new says; later calls reuse it unless
    // a new one is wanted.
    if (std::exchange(hasCopy_, true) && !is_new) return MiniGameController::getData();
    // The block shares its tables with the state, so the prizes are converted where they are
    // stored. This has to come before the copy, or the copy would still hold cash.
    Value block = state();
    for (const Value& entry : block["reward_pool"].list()) turnCashIntoCoins(entry[2]);
    for (const Value& offer : block["wh_token_booster_list"].list()) turnCashIntoCoins(offer["benefits"]);
    turnCashIntoCoins(block["catalog_grand"]);
    turnCashIntoCoins(block["wish"][2]);
    return MiniGameController::getData(true);
}

const char* NewYearState::getUnfinishedDoorGame() const
{
    // The first unfinished door in the list decides; one of another kind is skipped and the search
    // goes on.
    for (const Value& door : state()["door"].list()) {
        if (door[2] != 2) continue;
        if (door[1] == "firework") return "FIREWORK_DIALOG";
        if (door[1] == "detective") return "MATH_DIALOG";
    }
    return nullptr;
}

/// A round that an earlier version has priced lists it with its last floor alone.
double NewYearState::getGrandPrize() const
{
    // The conversion changes the prize it is given, so it gets a deep copy and a mere question
    // leaves the state as it was.
    Value prize = state()["grand_reward"];
    return prize.isTable() ? PrizeDataGenerator::getCommonCoins(prize.deepCopy())["coins"].number()
                           : MiniGameController::getGrandPrize();
}

// --- The lottery ---

std::array<std::vector<Value>, 3> NewYearState::splitRewardPool(const Value& pool)
{
    std::array<std::vector<Value>, 3> tiers;
    // Tier 3 goes to index 0 and tier 5 to index 2. Entries of other tiers are dropped, and the
    // order of the pool is kept within a tier.
    for (const Value& entry : pool.list())
        if (int64_t tier = entry[1].integer(); tier >= 3 && tier <= 5) tiers[tier - 3].push_back(entry);
    return tiers;
}

void NewYearState::sortRewardPool(std::vector<Value>& pool)
{
    // Stable, so prizes of equal rank keep the order of the pool.
    std::ranges::stable_sort(pool, {}, [](const Value& entry) { return priorityInPool(entry[2]); });
}

int NewYearState::getLotteryRedPointCnt() const
{
    constexpr double kDay = 86400;
    // The server clock counts milliseconds and the stored visit seconds, hence the division.
    bool isDue = state()["wish"].empty() ||
                 ServerClock::getNewServerTime() / 1000 - libMM::getTimeForKey(kLotteryEntryKey) > kDay;
    return isDue ? RedPointTools::kExclamation : 0;
}

void NewYearState::refreshLotteryRedPointTs() const
{
    setLotteryEntry(ServerClock::getNewServerTime() / 1000);
}

void NewYearState::clearLotteryRedPointTs() const
{
    // Taken as a time, -1 lies far more than a day back, so the mark is due again.
    setLotteryEntry(-1);
}

void NewYearState::setLotteryEntry(double time) const
{
    libMM::setIntegerForKey(kLotteryEntryKey, time);
    EventCenter::pushEvent(eventName("REFRESH_LOTTERY_RED_POINT"));
}

// --- Candy ---

int NewYearState::getGameCardCatalogRound() const
{
    // A missing or zero round counts as 1, and the limits hold before the cast, so the value fits
    // an int.
    if (!catalogRound_)
        catalogRound_ = static_cast<int>(std::clamp(state()["catalog_round"].number(), 1.0, 1e6));
    return *catalogRound_;
}

int NewYearState::getGameCardIndex() const
{
    int64_t round = std::max<int64_t>(1, state()["catalog_round"].integer());
    // Rounds 1, 2, 3 and 4 give styles 1, 2, 3 and 1. The round is read from the state, not from
    // the remembered one, so each of the two can be cleared without the other.
    if (!cardIndex_) cardIndex_ = static_cast<int>((round - 1) % kCandyStyles + 1);
    return *cardIndex_;
}

double NewYearState::getCardMul() const
{
    return CatalogRound::prizeFactor(getGameCardCatalogRound());
}

std::string NewYearState::getCatalogPicture(int set, int piece) const
{
    // Pieces are numbered through all sets: set 2, piece 3 is (2 - 1) * 3 + 3 = 6, which in style
    // 2 gives "card/card_26.png".
    int game_card =
        (std::clamp(set, 1, kCandySets) - 1) * kCandiesPerSet + std::clamp(piece, 1, kCandiesPerSet);
    return getPicturePath(format("card/card_%d%d.png", getGameCardIndex(), game_card));
}

std::string NewYearState::candySeeKey(int style, int set) const
{
    return format("c_activity_5005702_candy_see_%.0f%d%d", state()["end_ts"].number(), style, set);
}

bool NewYearState::isUnSeeCandy(int index, bool is_complete) const
{
    return is_complete && libMM::getIntegerForKey(candySeeKey(getGameCardIndex(), index)) == 0;
}

void NewYearState::markSeeCandy(int index) const
{
    if (!isSetCandyComplete(index)) return;
    RunMarks::set("c_activity_5005702_candy_see_", state()["end_ts"].integer(),
                  candySeeKey(getGameCardIndex(), index), 1);
}

void NewYearState::clearCacheCandySee() const
{
    // Covers each style and set of the current run, not just the style on show.
    for (int style = 1; style <= kCandyStyles; ++style)
        for (int set = 1; set <= kCandySets; ++set) libMM::setIntegerForKey(candySeeKey(style, set), 0);
}

// --- First views ---

bool NewYearState::isFirstShowMathDialog() const
{
    // The dialog counts as new again once the run's end time differs from the one that
    // updateShowMathEndTs stored.
    return libMM::isOtherRun(kMathShownKey, state()["end_ts"].number());
}

void NewYearState::updateShowMathEndTs() const
{
    libMM::setIntegerForKey(kMathShownKey, state()["end_ts"].number());
}

std::array<int, 4> NewYearState::getGuideList() const
{
    // Slots 3 and 4 hold steps 2 and 3, the same shift that setGuideStep applies when it writes.
    return {getGuideStep(1), getGuideStep(3), getGuideStep(4), getGuideStep(5)};
}

/// The server has no slot 2.
void NewYearState::setGuideStep(int screen, int step) const
{
    MiniGameController::setGuideStep(screen, step == 2 || step == 3 ? step + 1 : step);
}
