#pragma once

#include "engine/core/Singles.h"
#include "rules/Games.h"
#include "rules/MiniGame/GameLevels.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingFrenzyConfig.h"
#include "src/Systems/Activity/Boards/MoveQueue.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/Systems/CommonRewards/Claim.h"

class FishingFrenzyMainDialog;

/// The fishing game: a cannon casts nets at fish, and the server says which are caught. A catch brings
/// experience, which finishes the levels of a round; the player collects their prizes by hand. The state has:
///
///     level, exp, target_list  the finished levels plus 1, the experience in this one, and what each takes
///     collect_flag             1 for each level whose prize was collected
///     act_wild, act_wild_2     charges for nets that catch double, and for freezing the sea
///     frozen_until             the server's time, where it tells that
///     chest                    {shells, coins} while a shell is to be picked; empty otherwise
///     blow                     {left, bet, kind}: free hits that a caught crab or lord deals
///     rest_coins               what a finished round pays beside its levels: charges and chest in coins
///     catalog                  how often each kind was caught
class FishingFrenzyController : public MiniGameController, public Single<FishingFrenzyController> {
public:
    static constexpr int ACTIVITY_TYPE = Games::kFishingFrenzy.id;

    FishingFrenzyController();

    // --- Requests. The replies are also pushed as the events of FishingFrenzyEvents.h ---

    /// The net or blow has hit the fish with this number. Several may be under way; `answered` runs in the
    /// order of the requests, and is dropped when the shot is refused or its reply is lost.
    void sendCatchFish(const FishingFrenzyConfig::Fish& fish, int fish_uid,
                       FishingFrenzyConfig::Bullet bullet_type, bool is_auto_spin, double bet,
                       Once<Prize> answered);
    void sendFishingFrenzyFreeze(Once<Prize> answered) { freeze_.send({}, std::move(answered)); }
    /// Picks a shell, from 1.
    void sendCollectChest(int num, Once<Prize> answered) { chest_.send({{"num", num}}, std::move(answered)); }
    /// Collects the prizes of all finished levels but the last.
    void sendPassCollectAll(Once<Prize> answered)
    {
        pass_.send({{"type", GameLevels::kCollectAll}}, std::move(answered), [this] { markCollected(); });
    }
    /// Collects all that is left of a finished round, and begins the next.
    void sendResetGame(Once<Prize> answered) { reset_.send({}, std::move(answered)); }

    // --- Levels ---

    /// The number of finished levels.
    int getCurLevel() const override { return getCurrentLevel() - 1; }
    int getCurrentLevel() const { return static_cast<int>(std::clamp(state()["level"].number(1), 1.0, 1e6)); }
    bool isRoundFinished() const { return getCurLevel() >= FishingFrenzyConfig::kLevels; }
    double getCurExp() const { return getTokenByName("exp"); }
    /// Of the level after this one.
    double getTargetExp(int level) const { return state()["target_list"][level + 1].number(1); }
    Value getNextReward() const { return getLevelPrize(getCurLevel() + 1); }
    bool getCollectState(int level) const { return state()["collect_flag"][level] == 1; }
    /// Finished levels whose prizes wait.
    int getCollectCount() const { return countDue(std::min(getCurLevel(), getMaxLevel())); }
    /// Whether sendPassCollectAll() has something to pay.
    bool hasLevelsBeforeFinal() const { return countDue(lastBeforeFinal()) > 0; }
    /// What sendPassCollectAll() pays, as a descriptor.
    Value getPassCollectAll() const { return sumLevels(lastBeforeFinal()); }
    /// The same for sendResetGame().
    Value getRoundReward() const;

    // --- Bet and charges ---

    double getCurrentBet() const { return current_bet; }
    void setCurrentBet(double bet) { current_bet = bet; }
    /// The place in the list of bets, from 1. It outlasts restarts.
    static int getCurrentBetIndexByCache();
    static void setCurrentBetIndexByCache(int index);
    double getFrozenBuff() const { return getTokenByName("act_wild_2"); }
    double getDoubleBuff() const { return double_buff.value_or(getTokenByName("act_wild")); }
    /// The count that screens show until the server's holds again, at the latest with the next prize.
    void updateDoubleBuff(std::optional<double> buff = {}) { double_buff = buff; }
    static bool getDoubleBoosterState();
    void updateDoubleBoosterState(bool isOn) const;
    Value getChestData() const { return state()["chest"].isTable() ? state()["chest"] : Value::table(); }

    // --- Catalogue: a kind is new from its first catch until its set has been looked at ---

    bool isUnSeePiece(int set, int piece) const override;
    void markSeeCandy(int set) const override { updatePreCatalogData(set); }
    void updatePreCatalogData(int idx) const;
    std::string getCatalogPicture(int set, int piece) const override;

    // --- The game screen ---

    void registerMainDialog(FishingFrenzyMainDialog& dialog);
    void unregisterMainDialog();
    FishingFrenzyMainDialog* getMainDialog() const;
    /// A net is on its way, or the sea is frozen. False without the screen.
    bool hasBulletOrFrozenInGame() const;
    /// Opens a dialog of the descriptor's unless it would cover a flying net or the frozen sea; it is then
    /// neither opened nor called back, except with `force`.
    void popupDialogDirectly(std::string_view dialog_name, const Value& data = {}, Once<Value> callback = {},
                             bool force = false) const;
    void popupFinishedDialog(Once<Value> callback) const
    {
        popupDialogDirectly("COLLECT_ROUND_DIALOG", {}, std::move(callback), true);
    }
    static bool isFolded(const char* part);
    static void setFolded(const char* part, bool folded);
    /// Still to be shown how to shoot.
    bool isGuideShoot() const { return getGuideStep(6) == 0; }

    /// 1: the game's own music. 2: a lord is there.
    void playBgMusic(int index);

protected:
    void reset() override;

private:
    void installScreens();
    void onFishingFrenzyCapture(const Prize& prize, const Once<Prize>& answered) const;
    void onCollectChest(const Value& reply);
    void onCollectPass(const Value& reply);
    void tellAndPush(const Value& reply, const char* event) const;
    void markCollected() const;
    Value getSeenCatalog() const;
    /// The last finished level but the round's own last.
    int lastBeforeFinal() const { return std::min(getCurLevel(), getMaxLevel() - 1); }
    /// The prizes up to this level that were not collected.
    int countDue(int last) const;
    Value sumLevels(int last) const;

    MoveQueue shots_;
    Claim freeze_, chest_, pass_, reset_;
    double current_bet = 1;
    std::optional<double> double_buff;
    int track_ = 1;
    Handle<Node> main_dialog;
};
