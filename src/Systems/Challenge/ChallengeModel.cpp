/*
 * Reads the server's block afresh from the DataCenter on each call and turns its fields into typed
 * values, with a default where a field may be missing. Only the progress getters can read the
 * snapshot instead. Prizes pass through `converted`, which works on a copy, so the shared block
 * stays as the server sent it. The promotion of the extra prize is the exception: its state lives
 * in two local keys.
 */
#include "src/Systems/Challenge/ChallengeModel.h"

#include "src/Common/ServerClock.h"
#include "src/Model/DataCenter.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Ports/Services.h"

namespace {

constexpr const char* kPromotedRoundKey = "challenge_extra_prize_ts";
constexpr const char* kPromotionShownKey = "challenge_extra_prize_flag";

// Lets callers index the result without a check, whatever the block holds.
Value tableOrEmpty(const Value& value)
{
    return value.isTable() ? value : Value::table();
}

} // namespace

// An empty snapshot falls back to the live block, so asking for system data before the first
// updateData still gives the current state.
Value ChallengeModel::getData(bool use_system_data) const
{
    return use_system_data && !data.empty() ? data : tableOrEmpty(DataCenter::get(kBlock));
}

// --- The round ---

int ChallengeModel::getUnlockLevel() const
{
    constexpr int kWithRoadMap = 100;
    // An open road map raises the bar to 100 for players below it. From level 100 on the answer is
    // 100 as well, so isUnlock holds for them either way.
    bool isLater = User::getInstance().getLevel() >= kWithRoadMap || Services::isTrue("roadMapCtl.isOpen");
    return isLater ? kWithRoadMap : ChallengeRules::kUnlockLevel;
}

bool ChallengeModel::isUnlock() const
{
    return User::getInstance().getLevel() >= getUnlockLevel();
}

bool ChallengeModel::inSettleTime() const
{
    return ServerClock::getTsLeftTimeNew(getNextRoundTs()) <= ChallengeRules::kSettleSeconds;
}

// The user's own state comes first: a player of the new type or above the last guide level gets
// Off, whatever the block says. The server's 0 to 2 are cast directly, so the enum's numbers must
// stay equal to them; a missing or other value gives None, which still counts as a guide mode.
ChallengeGuideMode ChallengeModel::isGuideMode() const
{
    using enum ChallengeGuideMode;
    const User& user = User::getInstance();
    if (user.getUserNewType() || user.getLevel() > ChallengeRules::kLastGuideLevel) return Off;
    int64_t variant = getData()["is_first"].integer(-1);
    return variant >= 0 && variant <= 2 ? static_cast<ChallengeGuideMode>(variant) : None;
}

// --- The mission ---

Value ChallengeModel::getMissionInfo() const
{
    return tableOrEmpty(getData()["mission"]);
}

const ChallengeConfig::Mission* ChallengeModel::getMissionConfig() const
{
    return ChallengeConfig::missionConfig(getMissionType());
}

int ChallengeModel::getTokenNum(double bet) const
{
    // The bet is scaled down before the lookup: with a multiplier of 10, a bet of 2,000,000 counts
    // as 200,000.
    return ChallengeRules::tokensFor(getMissionType(), bet / getSystemMul1m(),
                                     static_cast<bool>(getData()["old_math_flag"]));
}

// --- Progress ---

int ChallengeModel::getCurLevel(bool use_system_data) const
{
    // Without a usable number the player is on level 1.
    return getData(use_system_data)["level"].whole(0, INT32_MAX).value_or(1);
}

int ChallengeModel::getCurExp(bool use_system_data) const
{
    return static_cast<int>(getData(use_system_data)["exp"].integer());
}

int ChallengeModel::getTarExp(bool use_system_data) const
{
    return static_cast<int>(getData(use_system_data)["target"].integer(8));
}

double ChallengeModel::getProgress() const
{
    // The lower bound of 1 keeps a target of 0 from dividing by zero. 2 of 8 gives 25; the result
    // is not capped at 100.
    return 100.0 * getCurExp() / std::max(1, getTarExp());
}

int ChallengeModel::getMaxLevel() const
{
    Value prizes = getData()["prize_list"];
    // Without a prize list the ladder counts as 30 levels long, which makes 31 the first endless
    // one.
    return prizes.isTable() ? static_cast<int>(prizes.length()) : 30;
}

// --- Prizes ---

Value ChallengeModel::converted(const Value& prize) const
{
    // The deep copy matters: the conversion and the clearing of `cash` would otherwise write into
    // the DataCenter's block.
    Value copy = PrizeDataGenerator::getCommonCoins(tableOrEmpty(prize).deepCopy(), getData());
    copy.set("cash", {});
    return copy;
}

Value ChallengeModel::getLevelPrize(std::optional<int> level) const
{
    int asked = level.value_or(getCurLevel());
    // With 30 levels, level 30 still has its own prize, while 31 and above share the endless one.
    return asked >= getMaxPrizeLevel() ? getEndlessPrize() : converted(getData()["prize_list"][asked]);
}

Value ChallengeModel::getLevelPrizeList() const
{
    Value prizes = Value::table();
    for (const Value& prize : getData()["prize_list"].list()) prizes.add(converted(prize));
    return prizes;
}

double ChallengeModel::getGrandPrize() const
{
    // Goes down from the last level and stops at the first with coins, so top levels that pay
    // other things are passed over. The endless prize is not considered.
    for (int level = getMaxLevel(); level >= 1; --level)
        if (Value coins = getLevelPrize(level)["coins"]) return coins.number();
    return 0;
}

// --- The extra prize ---

Value ChallengeModel::getExtraPrize() const
{
    return converted(isMaxLevel() ? Value() : getData()["extra_prize"]);
}

int ChallengeModel::getExtraPrizeDifficultyLevel() const
{
    return static_cast<int>(getData()["difficulty_level"].integer(1));
}

double ChallengeModel::getExtraPrizeSystemTs(std::optional<int> level) const
{
    int seconds = ChallengeRules::extraPrizeSeconds(getMissionType(), getExtraPrizeDifficultyLevel(),
                                                    level.value_or(getCurLevel()));
    // The server's clock is in milliseconds, so it is cut to whole seconds before the duration is
    // added.
    return seconds > 0 ? std::floor(ServerClock::getServerTime() / 1000) + seconds : 0;
}

void ChallengeModel::armExtraPrizePromotion() const
{
    // A round is told by its end time. If it is already noted, the shown flag must be left alone,
    // or the promotion would come up again in the same round.
    if (!hasExtraPrize() || Value(libMM::getIntegerForKey(kPromotedRoundKey)) == getNextRoundTs()) return;
    libMM::setIntegerForKey(kPromotedRoundKey, getNextRoundTs());
    libMM::setIntegerForKey(kPromotionShownKey, 0);
}

bool ChallengeModel::isExtraPrizePromotionDue() const
{
    // A round noted earlier no longer matches, so its unshown promotion lapses with it.
    return isOpen() && Value(libMM::getIntegerForKey(kPromotedRoundKey)) == getNextRoundTs() &&
           libMM::getIntegerForKey(kPromotionShownKey) == 0;
}

void ChallengeModel::markExtraPrizePromotionShown() const
{
    libMM::setIntegerForKey(kPromotionShownKey, 1);
}

// --- The mission pass's boost ---

bool ChallengeModel::getIsOpenMPChallengeBuff() const
{
    return Services::isTrue("MissionPassControl.getIsOpenMPChallengeBuff");
}

bool ChallengeModel::getMPChallengeBuffActivated() const
{
    return Services::isTrue("MissionPassControl.getMPChallengeBuffActivated");
}

double ChallengeModel::getMPExtraBoostResetTs() const
{
    return User::getInstance().getNextDayTs();
}

bool ChallengeModel::getIsShowMPExtraToken() const
{
    return getEffectiveChallengeBuffRate() != 0 && isUnlock() && getEffectiveChallengeBuffNum() > 0;
}

double ChallengeModel::getTokenAdditionBuffRateNum(double bet) const
{
    // 4 crowns at a rate of 0.5 give 6. The result can have a fraction.
    return getTokenNum(bet) * (1 + getEffectiveChallengeBuffRate());
}
