#pragma once

#include "src/Controllers/Purchase/Commodity.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassTokens.h"
#include "src/Systems/CommonRewards/Claim.h"

#include <optional>

namespace EVENTNAMES::ACTIVITY_B {
/// A long pass has got the reply to a collect.
inline constexpr const char* ON_COLLECT_HOLIDAY_SALE = "ACTIVITY_B.ON_COLLECT_HOLIDAY_SALE";
} // namespace EVENTNAMES::ACTIVITY_B

namespace EVENTNAMES::HOLIDAY_STORE {
/// A holiday shop's sign-in has paid; the long passes then look for tokens to convert.
inline constexpr const char* SIGN_IN = "HOLIDAY_STORE.SIGN_IN";
} // namespace EVENTNAMES::HOLIDAY_STORE

/// The controller of one long pass: a ladder of levels that tokens buy, one after the other. Its state:
/// - `level` (how many are bought) and `token`;
/// - for each level `level_up_limit` (its price, 0 for a level sold for money) and `sale_prize`; `product`
///   has the offers of the money levels;
/// - `point`, and for each milestone `point_limit`, `point_prize` and `collect_flag`;
/// - `endless_limit` and `endless_prize`: after the last level, so many tokens become that prize.
class BaseLongPassControl : public PassTokens {
public:
    /// The events that only this pass's screens hear.
    struct PriavteEvent {
        static constexpr const char* ON_COLLECT_HOLIDAY_SALE = "on_collect_holiday_sale"; // with the reply
        static constexpr const char* ON_CONVERSE_POINT = "on_converse_point";             // with the reply
        static constexpr const char* INNER_RANK_REFRESH = "inner_rank_refresh";
    };
    /// Both are 0 when it is empty.
    struct LevelRange {
        int first = 0, last = 0;
        bool operator==(const LevelRange&) const = default;
    };
    enum class CollectKind { Tokens = 1, Milestone = 2 };
    enum class CollectScope { One = 1, All = 2 };

    /// All long passes share the Claim, since a reply does not say whose it is.
    BaseLongPassControl(std::string act_name, Claim& collect);

    /// A count of tokens or points, as the pass's screens write it.
    static std::string formatCount(double count);
    /// What a level or a milestone shows of its prize. Stamp packs, summed by tier, are shown alone.
    static Rewards mergeStampList(const Value& prize);
    std::string pointKey() const { return std::to_string(getActId()) + "_point"; }
    const Commodity& getCommodityInfo() const { return Commodity_Config::DEAL; }

    // --- State and levels ---

    /// A copy, with coins in place of cash in the lists that the leaderboard shows.
    Value getData() const;
    double getEndTs() const { return state()["end_ts"].number(); }
    double getTokens() const { return state()["token"].number(); }
    int getTotalLevel() const { return static_cast<int>(state()["level_up_limit"].length()); }
    bool isUnlockEndlessMode() const { return state()["level"].number() >= getTotalLevel(); }
    double getConversePrice() const { return state()["endless_limit"].number(100); }
    /// The levels that the tokens can buy in one go. Once all are bought, the last level counts as the next.
    LevelRange getContinuousCollectFreeLevelRange() const;
    int getCanCollectNum() const;
    double getContinuousCollectTotalPrice() const;
    bool canOpenCollectAllDialog() const { return getCanCollectNum() >= 2; }
    /// The rewards of that range, each {prize_list}. All its points come last, in an entry of their own.
    Value getCanCollectReward() const;
    /// Until updateSystemEndTs(), which the run's first ranking brings.
    bool isFirstEnter() const;
    void updateSystemEndTs() const;

    // --- Collecting ---

    /// `index` is a milestone's, from 1. `answered` is dropped when no reply comes, or another is awaited.
    void requestCollectHolidaySale(CollectKind p_type, CollectScope c_type, std::optional<int> index,
                                   Once<Prize> answered);
    /// Has the tokens converted, when all levels are bought and there are enough. It waits its turn behind
    /// another collect.
    void checkConversePoint();
    void requestConversePoint();

    // --- Rank ---

    void sendGetPassRanking(bool isOperateUser = false) const;
    void updateRankData(const Value& data);
    /// Whether a leaderboard of this run has come.
    bool hasRankData() const { return !rank_info.empty() && !isFirstEnter(); }
    /// 1 when the placing has last improved in this run, -1 when it has worsened, else 0.
    int getLastChangeTrend() const { return isFirstEnter() ? 0 : trend_; }
    void resetChangeTrend() { trend_ = 0; }
    /// This run's latest placing; -1 when unranked.
    int64_t getOldPlayerRank() const;
    bool isTodayEnteredRank() const;

    // --- Screens ---

    void openLongPassMainDialog(const Value& data = {}, Once<Value> callback = {}) const;
    /// False, and nothing opens, unless two levels or more can be bought.
    bool openLongPassCollectAllDialog(const Value& data = {}, Once<Value> callback = {}) const;
    void openLongPassRuleDialog() const;
    void openLongPassRankDialog(const Value& data) const;
    void openPromoDialog(const Value& data, Once<Value> callback) override
    {
        openLongPassMainDialog(data, std::move(callback));
    }
    void openMainDialog(const Value& data, Once<Value> callback) override
    {
        openLongPassMainDialog(data, std::move(callback));
    }
    std::shared_ptr<Node> createLobbyAd(const Value& data) override;
    std::shared_ptr<Node> createSideTipNode(const Value& data) override;

    /// The handler is called for as long as its owner lives.
    void listenEvent(const char* name, const Object& owner, std::function<void(const Value&)> handler) const;
    void updateEvent(const char* name, const Value& data = {}) const;

    void reset() override;

private:
    Value state() const { return activity(getActId()); }
    bool isRunning() const;
    std::string runKey(const char* suffix) const;
    std::string oldRankKey() const { return std::to_string(getActId()) + "_old_rank"; }
    void addListenEvent();
    void onCollectHolidaySale(const Value& reply);

    Claim& collect_;
    Value rank_info;
    int trend_ = 0;
};
