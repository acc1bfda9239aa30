#pragma once

#include "engine/core/Singles.h"
#include "rules/Games.h"
#include "src/Common/ClassRegistry.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/CommonRewards/Claim.h"

#include <optional>

namespace EVENTNAMES::CARD_STAMP_CHALLENGE {
/// A reply to "collect_inbox_expired_prize", of whichever event; its `id` tells.
inline constexpr const char* COLLECT_PASS = "CARD_STAMP_CHALLENGE.COLLECT_PASS";
} // namespace EVENTNAMES::CARD_STAMP_CHALLENGE

/// A pass whose levels are reached by spending tokens in mini-games. Its state has:
///
///     token, level, level_limit         the tokens spent, the levels reached, the tokens that each needs
///     version, is_purchase, product     above 0 with a deluxe track; above 0 once bought; its offer
///     prize_list, can_collect_flag      the free track's prizes, and 1 for each that waits
///     pur_prize_list, pur_collect_flag  the same for the deluxe track, bought or not
class CardStampChallengeController : public Controller, public Single<CardStampChallengeController> {
public:
    static constexpr int kId = Games::kCardStampChallenge;
    static constexpr const char* kName = "card_stamp_challenge";
    static constexpr const char* kCollectAllPopup = "card_stamp_challenge_collect_all";

    enum class Track { Free = 1, Deluxe };
    enum class Scope { One = 1, All };

    CardStampChallengeController();

    // --- State ---

    /// The copy that was read last, unless `is_new`. The deluxe track's cash has become coins.
    Value getData(bool is_new = false);
    int getVersion() { return static_cast<int>(getData()["version"].integer()); }
    bool isDeluxePurchased() { return getVersion() > 0 && getData()["is_purchase"].number() > 0; }
    bool ownsTrack(Track track) { return track == Track::Free || isDeluxePurchased(); }
    Value getPrize(Track track, int level);
    /// The level is reached and its prize not collected; the track need not be bought.
    bool isWaiting(Track track, int level);
    /// The prizes to collect, or an exclamation mark until the player has opened the pass.
    int getRedNum();
    void markOpened();

    // --- Totals: coins, card_1, card_2, wild_card, stamp_2 to stamp_5 ---

    /// Of what can be collected now; empty without a state.
    Value getLBCanCollectPrize();
    /// Of a whole track, or of its levels that are reached, collected or not.
    Value getTotals(Track pass_state, bool is_unlock_collect = false);
    double getValue(std::string_view prize_type, Track pass_state, bool is_unlock_collect = false);
    static Rewards rewardsOf(const Value& totals);

    // --- Requests ---

    /// `is_disconnection` collects what an ended challenge has left instead.
    void sendCollectPass(Scope c_type, std::optional<int> index, bool is_disconnection,
                         std::optional<Track> p_type, Once<Prize> answered);
    void buyDeluxe();

    // --- Screens ---

    /// The button for a game's board. It is hidden unless the game takes part and the challenge can be
    /// played.
    static std::shared_ptr<Node> createEntrance(int act_id);
    static void openPassDialog(std::optional<int> act_id);
    ClassRegistry::Factory getPassDialog();
    ClassRegistry::Factory getCollectAllDialog(const Value& data);
    static std::string getUiPath(std::string_view name) { return pathIn("ui/", name); }
    static std::string getSpinePath(std::string_view name) { return pathIn("spines/", name); }
    static const auto& getActInfoConfig() { return CardStampChallengeConfig::ACT_INFO(); }

    void reset() override { data_ = {}; }

private:
    static std::string pathIn(const char* folder, std::string_view name);
    void keepState(const Value& reply);
    void markCollected(std::optional<int> index, std::optional<Track> p_type);
    void onCollectExpiredChest(const Value& reply);

    Value data_;
    Claim collect_{*this, "collect_csc_pass"};
};
