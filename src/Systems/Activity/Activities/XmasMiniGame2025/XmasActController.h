#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/XmasScene.h"
#include "src/Systems/Activity/Boards/MoveQueue.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The coin pusher, which is played in a scene of its own. PusherCoins reads the state, which has:
///
///     board                      the coins in the machine: id to kind
///     queue                      the coins that the player drops next, each [id, kind]
///     points, target_list        what fell over the front edge, and what each level of the challenge takes
///     power, machine_progress    the power to shake the machine, and the marks at which it grows stronger
///     act_wild, act_wild_2       items: strokes with the walls up, and strokes over the whole machine
///     long_push                  strokes that reach further, won in the mini-slot
///     pause                      1 while the items wait
///     bank, bank_target          coins that got lost: name to count, and how many it holds
///     one_more_slot              what another turn of the mini-slot costs
///     board_data                 where the coins lie, as the client has saved it
class XmasActController : public MiniGameController, public Single<XmasActController> {
public:
    /// The account's key for the coins' places.
    static constexpr const char* LOCAL_COIN_STATE = "local_coin_state";

    XmasActController();

    // --- State ---

    double getWallCnt() const { return state()["act_wild"].number(); }
    double getPushCnt() const { return state()["act_wild_2"].number(); }
    /// The player has not paused them, and the server can count them.
    bool areItemsInUse() const;
    /// What the client saved on any device: {round, coins}, by PusherTable.
    Value savedBoard() const;
    void setCacheTableForKey(std::string_view key, const Value& table) const;
    Value getCacheTableForKey(std::string_view key) const;

    /// A frame of the sheet that the machine's coins are painted from.
    static std::string coinPicture(int type);
    /// A coin of the bank with its number; null for a name that no kind has.
    static std::shared_ptr<Node> spawnBankCoin(std::string_view coinName, double coinCnt);
    /// A row of them, from {name: count}.
    static std::shared_ptr<Node> spawnPurchaseBankCoin(const Value& bankCoinList);

    // --- Requests ---

    void requestClickRefreshQueue(const Value& coin, Once<Prize> answered);
    /// {collect_coin_list, lost_coin_list, is_tower}: ids of coins
    void requestCoinCollect(const Value& data, Once<Prize> answered);
    bool isCollecting() const { return collect_.waiting(); }
    void requestSaveBoardData(const Value& data) const;
    void requestOneMoreSlot(bool hasTower, const Once<Value>& bought);
    void requestCollectChallenge(int collectType, int collectIndex, Once<Prize> answered);
    void requestConsumePower(Once<Prize> answered) { power_.send(Value::table(), std::move(answered)); }
    void requestConsumeWild(int pushCount) const;
    void requestIsPause(bool isPaused) const;
    void requestIsReset(bool wantsReset) const;

    // --- The scene ---

    void enterGameScene() override;
    void openMainDialog(const Value& data = {}, Once<Value> callback = {}) override;
    /// Leaves for where the player came from; after a reset for the lobby, where the next round begins.
    void exitGameScene(bool bResetGame);
    bool isInXmasScene() const { return static_cast<bool>(ALevelScene); }

    void reset() override;

private:
    void installScreens();
    std::shared_ptr<CreatorNode> makePackDialog(const Value& data);
    /// Whether this build is too old for the game.
    static bool checkNeedUpdatePackage();
    void innerEnterGameScene();
    void returnToFrom(bool bResetGame, const Value& from);
    void beginNextRound();
    void onReceive(const Value& reply, const char* event, const Value& extra = {}) const;

    MoveQueue drops_{"coin_dozer_click",
                     [this](const Prize& prize, const Once<Prize>& answered) {
                         tellReply(prize.reply());
                         answered(prize);
                     },
                     nullptr, Refusal::noState};
    Claim collect_{*this, "coin_dozer_collect", [this](const Value& reply) { tellReply(reply); },
                   Refusal::noState};
    Claim challenge_{
        *this, "coin_dozer_collect_pass", [this](const Value& reply) {
            onReceive(reply, "ON_COLLECT_CHALLENGE", {{"sendChallengeIndex", FRecordSendChallengeIndex}});
        }};
    Claim power_{*this, "coin_dozer_consume_power", [this](const Value& reply) { tellReply(reply); },
                 Refusal::noState};
    Value FRecordSendChallengeIndex;
    Handle<XmasScene> ALevelScene;
    bool bResetGameExit = false;
};
