#pragma once

#include "rules/FeatureRoad/FeatureRoads.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/Systems/Activity/MiniGame/FeatureBoardController.h"
#include "src/Systems/CommonRewards/Prize.h"

/// Base of the events on whose road spins walk from stop to stop: each stop holds a prize or free games. The
/// server's FeatureRoad describes the state. There is no move to pay for; in the place of the tokens, the
/// sidebar's icon counts the stops.
class FeatureRoadController : public FeatureBoardController {
public:
    /// What differs between the events.
    struct Road {
        FeatureRoads::Road map;
        const char* resetCommand;
    };
    /// `events` and `popups` as for FeatureBoardDescriptor.
    static FeatureBoardDescriptor describe(const GameFacts& facts, std::string activityName,
                                           std::string events, const std::string& popups);

    FeatureRoadController(FeatureBoardDescriptor descriptor, const Road& road,
                          std::vector<BoardKit::Rule> rules);

    // --- The road. Stops count from 1 ---

    int getCurLevel() const override;
    /// The first board that is reached and not played; 0 for none.
    int getFeatureState() const override;
    double getFeatureBet() const override { return getFreeGames(getFeatureState()).bet; }
    Value getFeatureGames() const override { return getFreeGames(getFeatureState()).count; }
    Value getFeatureRows() const override { return getFreeGames(getFeatureState()).rows; }
    std::shared_ptr<Node> createFeaturePicture() const override { return getFBRoadNode(getFeatureState()); }
    std::shared_ptr<Node> getPurchaseDialogIconView(int64_t storeItemID) const override
    {
        return getFBRoadNode(road_.map.boardOfItem(storeItemID), getHighBetOffer()["bet"].number());
    }
    /// The board's picture with its free games and their bet, or a higher one that is for sale; null for a
    /// board that the road lacks.
    std::shared_ptr<Node> getFBRoadNode(int board, double higherBet = 0) const;
    double getToken() const override { return getCurLevel(); }
    bool isFull(double stop) const override { return stop >= FeatureRoads::kStops; }
    /// The way to the next stop, in percent.
    int getTokenProgress() const override;
    bool isReached(int stop) const { return stop <= getCurLevel(); }
    bool isCollected(int stop) const { return state()["collect_flag"][stop] == 1; }
    /// The number of the board that the stop holds; 0 without one.
    int getRoadIndexToFBIndex(int stop) const { return FeatureRoads::boardAt(road_.map.boards, stop); }
    int getFBIndexToRoadIndex(int board) const
    {
        return road_.map.boards[static_cast<size_t>(board - 1)].stop;
    }
    /// The board ahead of the player, or the last one.
    int getShowFbIndex() const;
    /// The stops that are reached and not collected, with free games and without.
    int getUnCollectRewardCnt() const;
    int getDuePrizeCount() const;
    int getRedPointCnt() const override { return getUnCollectRewardCnt(); }
    bool isRoadDone() const { return getCurLevel() >= FeatureRoads::kStops && getUnCollectRewardCnt() == 0; }
    /// A stop was reached since the last call in a theme.
    bool bGetOneNewReward();

    /// The bubble that explains the road is due once in each run.
    bool shouldAutoShowTokenTip() const;
    void markTokenTipFirstOpenShown() const;

    /// The stop at which the player has last seen his piece.
    int getSeenStop() const;
    void setSeenStop(int stop) const;

    /// Any prize that an ended road has left.
    bool checkIsActMailActive() const override { return !getMailData().empty(); }
    Value getMailFeature() const override;

    // --- Requests ---

    enum CollectType { AsWon = 0, HigherBet = 1 };
    /// Pays the stop's prize, or at 0 those of all stops.
    void requestCollectReward(CollectType type, int stop, Once<Prize> answered) const;
    void requestCollectFeature(Once<> entered = {}) override;
    bool checkBuyHighBet(const Value& purchaseData, const Value& collectStoreData,
                         const Once<>& next) override;
    /// Whoever came from the inbox returns there, also while the event runs again.
    void tryExitActTheme() override { leaveActTheme(checkIsActActive() && !isFromMail()); }
    /// A new road. Its callback is dropped when the player stays on the old one.
    void requestResetAct(Once<> laid);

    void reset() override;

private:
    struct FreeGames {
        double count = 0, bet = 0, rows = 0;
    };
    FreeGames getFreeGames(int board) const;
    void markCollected(int stop) const;
    MiniGameIcon::SpinGain gainOf(const Value& spinReply) const override;
    void showTokenTips() override;
    void clearCustomCacheData() override;
    std::string tokenTipKey() const;

    Road road_;
    Pending<> reset_;
    std::optional<int> levelRecord_;
    int boughtBoard_ = 0; // whose higher bet is paid, until its free games are asked for
};
