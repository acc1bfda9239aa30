#pragma once

#include "engine/core/Geometry.h"
#include "src/Systems/Activity/Activities/CakeClimb/CakeProgress.h"
#include "src/Systems/CommonRewards/Claim.h"

#include <vector>

/// The prize bubbles of the cake climb. A spin's reply brings one with the cream tokens that it earned and
/// other gifts. The server has counted them already; the icon in the sidebar counts each bubble's cream when
/// it breaks.
class CakeBubbles : public CakeProgress {
public:
    struct Bubble {
        Value reward_list = Value::table(); // flat prize tables, the cream first
        double delta_token1 = 0;
        int64_t frame_id = 0; // 0 for none
        std::string bubble_id = {};

        bool empty() const { return reward_list.empty() && frame_id <= 0; }
    };

    explicit CakeBubbles(ActivityBaseConfig config);

    static Bubble parseBatchSpinBubble(const Value& reply);
    /// The bubble has broken: the icon counts its cream, and may tell of it once a day.
    void applySpinBubbleBreakData(const Bubble& bubble);

    // --- Where bubbles fly, in the world ---
    struct FlyStyle {
        float startOffsetX, bendSign, endOffsetX; // +1 bends to the right first
    };
    static FlyStyle pickBubbleFlyStyle();
    /// A frame flies beside its bubble, away from where the path bends.
    static float getFrameBubbleSideOffsetX(const FlyStyle& style);
    static Vec2 getBubbleFlyWorldStartPos(float startOffsetX);
    static Vec2 getBubbleFlyWorldEndPos(float endOffsetX);
    /// The layer above the theme's footer; null outside of themes.
    static Node* getBubbleFlyLayerParent();

    // --- Gifts that wait to be collected ---
    Value getBubblePrizeList() const { return state()["bubble_prize"]; }
    /// All of them in one flat prize table.
    static Value mergeBubblePrize(const Value& prize);
    Rewards getBubbleCollectDisplayPrizeList() const;
    /// The ids of the frames in a prize, each once.
    static std::vector<int64_t> extractFrameIdsFromBubblePrize(const Value& prize);
    /// Without ids, all are claimed.
    void requestCollectBubblePrize(const std::vector<std::string>& bubbleIds, Once<Prize> callback);
    void openBubbleCollectDialog(const Value& data = {}, Once<Value> callback = {}) const;
    static void showCollectFrameDialog(int64_t frameId, const Once<>& callback);
    /// One after the other.
    static void showPendingFrameDialogs(std::vector<int64_t> frameIds, const Once<>& callback);

    // --- The icon in the sidebar ---
    /// Without the cream that is still in flight.
    double getSidebarDisplayTokenCnt() const;
    /// Of a player in the ranking; 0 for none.
    int64_t getSidebarPlayerRank() const;
    /// The player leaves for the event's screens: all that floats is collected.
    static void forceCollectFloatingBubblesOnSidebarEnter();

    void reset() override { pendingToken1_.clear(); }

protected:
    void clearCustomCacheData() override;

private:
    void onBatchSpin(const Value& reply);
    void onReceiveCollectedBubbles() const;
    void onCrossDay();
    void clearPendingSidebarToken1Queue();
    bool consumePendingSidebarToken1(double delta);
    bool onBubbleRewardCollected(const Bubble& bubble) const;
    void judgeActSpecialTopMid(const Value& spawnConfig) const;
    bool isShownInTheme() const;

    std::vector<double> pendingToken1_; // of the bubbles in flight
    Claim collect_{*this, "collect_jump_the_cake_bubble_prize",
                   [this](const Value&) { onReceiveCollectedBubbles(); }};
};
