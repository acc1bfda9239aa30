/*
 * Answers a game's questions from its stored block, with the descriptor's values standing in for
 * fields that the block lacks. A reply goes through tellReply(), which asks for a refresh when a
 * figure is unsound and then announces the blocks to the rest of the program. Token estimates run
 * from a bet in coins through its worth in dollars to the curve of the game's kind. Two values are
 * held here, the copy for getData() and the count for getCurToken(), and reset() drops both.
 */
#include "src/Systems/Activity/MiniGame/MiniGameState.h"

#include "rules/MiniGame/TokenCurve.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Model/User.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/MiniGame/MoveNews.h"
#include "src/Systems/CommonRewards/Balance.h"
#include "src/Systems/VIP/VIPController.h"
#include "src/UI/RedPointTools.h"

#include <cmath>
#include <limits>

namespace {

// A `system_mul_1m` of this size is a factor of 1.
constexpr double kStandardScale = 1'000'000;

int smallWhole(const Value& field, double otherwise)
{
    // The clamp comes before the cast, since a double beyond the range of int has no defined
    // result there. A fraction is cut off, so 2.9 gives 2.
    return static_cast<int>(std::clamp(field.number(otherwise), 0.0, 1e9));
}

bool isCount(const Value& field)
{
    return field.isNumber() && field.number() >= 0 && field.number() == std::floor(field.number());
}

} // namespace

MiniGameState::MiniGameState(MiniGameDescriptor descriptor)
    : BaseActController(descriptor), descriptor_(std::move(descriptor))
{
    // This copy takes only the Keeping part of the descriptor. The two functions bound into it
    // hold their own copy of the facts, so they do not depend on this object.
    Keeping keeping = descriptor_;
    keeping.complete = std::bind_front(MoveNews::namePass, GameFacts(descriptor_));
    keeping.spellOut = std::bind_front(MoveNews::spellOut, GameFacts(descriptor_));
    KeptBlock("activity_data." + std::to_string(getActId()), keeping);
}

void MiniGameState::reset()
{
    copy_ = {};
    shownTokens_.reset();
}

Value MiniGameState::getData(bool is_new)
{
    // Without `holdsCopy` each call fetches anew. With it, the first call after reset() fetches
    // too, as there is no copy yet.
    if (is_new || !copy_ || !descriptor_.holdsCopy) copy_ = getActData();
    return copy_;
}

/// The figures on which a game rests are whole, as far as they are told.
bool MiniGameState::isSound(const Value& told) const
{
    return std::ranges::all_of(
        std::initializer_list<std::string_view>{descriptor_.currency, "round", "cur_level", "chosen_multi"},
        [&](std::string_view figure) { return !told.has(figure) || isCount(told[figure]); });
}

bool MiniGameState::tellReply(const Value& reply) const
{
    // The game's own block is kept out of the general announcement and gets UPDATE_DATA at the
    // end. By then the other games and the pass have been told, so a listener can rely on their
    // news being out.
    std::string key = std::to_string(getActId());
    Value own = reply["activity_data"][key], others = Value::table();
    for (const auto& [id, block] : reply["activity_data"].fields())
        if (id != key) others.set(id, block);
    if (!isSound(own)) Balance::getInstance().refresh(); // with all blocks
    ActivityCenterControl::getInstance().updateActivityData({{"activity_data_updated", others}});
    if (others.has(std::to_string(descriptor_.pass)))
        EventCenter::pushEvent(EVENTNAMES::ACTIVITY_B::COLLECT_TOKEN, {{"id", descriptor_.pass}});
    if (own.isTable()) EventCenter::pushEvent(EVENTNAMES::ACTIVITY_C::UPDATE_DATA, {{"act_id", getActId()}});
    return own.isTable();
}

// --- Tokens ---

double MiniGameState::getMaxToken() const
{
    double most = getTokenByName("token_count");
    // A missing or zero full mark gives 100, so callers get a number above zero.
    return most > 0 ? most : 100;
}

int MiniGameState::getTokenProgress() const
{
    return smallWhole(getTokenByName("spin_progress") * 100 + 1e-6, 0); // 0.57 * 100 is just below 57
}

bool MiniGameState::hasBooster() const
{
    return getBoosterNum() > 0 || ServerClock::getTsLeftTimeNew(getBoosterEndTs()) > 0;
}

int MiniGameState::getRedPointCnt() const
{
    // The cost of a play is the chosen multiplier, or the first pack cost where the block has
    // none. At X5 with two tokens for each move, the mark appears from 10 tokens on.
    double cost = state()["pack_token_cost"][1].number(descriptor_.missing.cost);
    if (descriptor_.hasMultiplier) cost = state()["chosen_multi"].number(cost);
    return getToken() < cost * descriptor_.tokensPerMove ? 0 : RedPointTools::kExclamation;
}

double MiniGameState::getCurToken(bool update)
{
    // The first call takes the stored count. Later calls repeat what is shown, even when the block
    // has changed, until `update`, updateToken() or addToken() moves it.
    if (update || !shownTokens_) shownTokens_ = getToken();
    return *shownTokens_;
}

void MiniGameState::addToken(double delta)
{
    if (delta > 0) shownTokens_ = shownTokens_.value_or(0) + delta;
}

// --- Multiplier ---

bool MiniGameState::isNeedChooseMul() const
{
    // Where the block lacks the flag, `missing.confirm_flag` decides, and its default of 1 asks
    // for a choice.
    return descriptor_.hasMultiplier && state()["confirm_flag"].number(descriptor_.missing.confirm_flag) == 1;
}

std::vector<int> MiniGameState::getMulList() const
{
    std::vector<int> multipliers;
    for (const Value& multiplier : state()["multi_list"].list())
        multipliers.push_back(smallWhole(multiplier, 1));
    return multipliers;
}

int MiniGameState::getSuggestMul() const
{
    return smallWhole(state()["suggest_multi"], descriptor_.missing.suggest_multi);
}

int MiniGameState::getChoseMulti() const
{
    return smallWhole(state()["chosen_multi"], descriptor_.missing.chosen_multi);
}

// --- Bets ---

double MiniGameState::getSystemMul1m() const
{
    return state()["system_mul_1m"].number(descriptor_.missing.system_mul_1m);
}

double MiniGameState::getTargetBet() const
{
    if (descriptor_.curve == MiniGameDescriptor::Curve::None) return 0;
    // At a `system_mul_1m` of 2'000'000 the target is 200'000 * 2 = 400'000 coins.
    // getSystemMulBet() goes the other way and makes 200'000 of them again.
    return getTarBet() * getSystemMul1m() / kStandardScale;
}

double MiniGameState::getSystemMulBet(double bet) const
{
    return getSystemMul1m() > 0 ? bet / (getSystemMul1m() / kStandardScale) : 0;
}

/// An event may count bets by a dollar of its own, the `one_dollar_coins` of its block.
double MiniGameState::getBetDollar(double bet) const
{
    if (bet <= 0) return 0;
    // The VIP factor raises the coins that a dollar stands for, so the same bet is worth fewer
    // dollars. With 100'000 coins and a factor of 1.2, a bet of 240'000 is worth 2.
    double dollar = state()["one_dollar_coins"].number(DataCenter::get("user.one_dollar_coins").number()) *
                    VIPController::getInstance().getVipBoostMul();
    // The older curve counts by the system's scale alone, without the block's dollar or the VIP
    // factor.
    if (descriptor_.curve == MiniGameDescriptor::Curve::Older) dollar = getSystemMul1m();
    return dollar > 0 ? bet / dollar : std::numeric_limits<double>::infinity();
}

double MiniGameState::curveAt(double dollars) const
{
    constexpr double kByChests = 1.5;
    switch (descriptor_.curve) {
    case MiniGameDescriptor::Curve::Current:
        // Only test group 0 gets the extra half on this curve, while the older one has it for all
        // groups.
        return TokenCurve::current(dollars, ActivityQueries::getActTokenDictById(getActId())) *
               (getABType() == 0 ? kByChests : 1);
    case MiniGameDescriptor::Curve::Older:
        return TokenCurve::older(dollars) * kByChests;
    case MiniGameDescriptor::Curve::None:
        break;
    }
    return 0;
}

double MiniGameState::getTokenNum(double bet) const
{
    // Rounding comes after the factor of curveAt(): 7 from the curve becomes 10.5 for group 0, and
    // the spin earns 10. getMaxTokenNum() leaves the fraction in.
    return std::floor(curveAt(getBetDollar(bet)));
}

double MiniGameState::getMaxTokenNum() const
{
    return curveAt(std::numeric_limits<double>::infinity());
}

std::optional<double> MiniGameState::getSpinTokenNum() const
{
    int64_t step = state()["rlv"].integer();
    // `rlv` is a place in a C++ table and counts from 0, unlike the lists of the block.
    if (step < 0 || step >= std::ssize(ActivityTables::SpinTokenNum)) return {};
    return ActivityTables::SpinTokenNum[step];
}

int MiniGameState::getABType() const
{
    return descriptor_.readsAbType ? smallWhole(state()["ab_type"], descriptor_.abType) : descriptor_.abType;
}

// --- Levels ---

int MiniGameState::getCurLevel() const
{
    // The floor of 1 matters to endsRound(), which takes level 1 for the start of a round.
    return std::max(1, smallWhole(state()["cur_level"], 1));
}

int MiniGameState::getMaxLevel() const
{
    if (descriptor_.maxLevel > 0) return descriptor_.maxLevel;
    // The grand prize may stand at the end of the list without being a level. A list of 21 then
    // has 20 levels, and getGrandPrize() reads entry 20 + 1. The floor of 0 covers an empty list.
    return std::max(0, static_cast<int>(state()["pass_level_reward"].length()) - descriptor_.listsGrandPrize);
}

Value MiniGameState::getLevelPrize(int level) const
{
    Value prize = state()["pass_level_reward"][level];
    // state() is the stored block itself, so the conversion to coins works on a copy.
    return prize.isTable() ? PrizeDataGenerator::getCommonCoins(prize.deepCopy(), state()) : Value::table();
}

double MiniGameState::getGrandPrize() const
{
    if (state().has("pass_level_reward"))
        return getLevelPrize(getMaxLevel() + descriptor_.listsGrandPrize)["coins"].number();
    Value prizes = state()["grand_reward"];
    // Lists count from 1, so the length is also the place of the last prize.
    return prizes[static_cast<int>(prizes.length())]["coins"].number();
}

// --- Time and lock ---

double MiniGameState::getEndTs() const
{
    // This end comes from the activity centre. The markers go by the block's own END_TIME_FIELD
    // instead.
    return ActivityCenterControl::getInstance().getActivityEndTimeByType(getActId());
}

bool MiniGameState::getIsActUnlock() const
{
    return User::getInstance().getLevel() >= descriptor_.UNLOCK_LEVEL && checkExtraUnlockConditions();
}

/// Related packages do not count: the screens that need one fetch it themselves, or do without.
bool MiniGameState::canPlay() const
{
    const auto& hub = ActivityCenterControl::getInstance();
    return hub.canPlay(getActivityName()) && hub.getPackageController(getActivityName());
}
