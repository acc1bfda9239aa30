#pragma once

#include "src/Systems/Activity/BaseCommonBActivityPass/PassEvents.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassModel.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassTokens.h"
#include "src/Systems/CommonRewards/Prize.h"

class PassItem;

/// The controller of one holiday pass: fifteen levels with a free and two paid tracks, a coin box and a
/// leaderboard. HolidayPasses has one for each pass. The server counts all progress; PassModel reads it.
class BasePassControl : public PassTokens, public PassModel {
public:
    /// The occasions on which the notice of a full coin box may open, each once a day.
    static constexpr const char *kAutoPop = "auto_pop", *kManualPop = "manual_pop";

    explicit BasePassControl(const HolidayPassRows::Row& row);

    /// Whether an event of PassEvents.h concerns this pass: its data has this pass's `id`, or none.
    bool isMeant(const Value& data) const { return !data.has("id") || data["id"] == getActId(); }
    /// It runs, and the player has its level.
    bool isPlayable() const;

    // --- Collecting. The callback gets an empty prize when the server refuses. It is dropped when nothing is
    // sent (the reward is collected or not bought, or another collect is waiting) and when no reply comes ---

    void collectMPRewards(PassTrack track, int level, Once<Prize> callback) const;
    void collectAllLPassRewards(Once<Prize> callback) const;

    // --- Leaderboard ---

    /// `isOperateUser` is for the operator's view of debug builds.
    void sendGetPassRanking(bool isOperateUser = false) const;
    /// Asks only when the player may be among the listed ones.
    void checkSendGetPassRanking() const;
    /// The latest leaderboard. Unlike the state's `rank_info`, it outlasts the next spin.
    const Value& getRankInfo() const { return rank_info; }

    // --- Purchases ---

    /// The offer that was bought last: 1 pro, 2 deluxe, 3 both; 0 for none.
    int getCurBuyPass() const { return curBuyPass; }
    void setCurBuyPass(int offer) { curBuyPass = offer; }

    // --- Popups (PassPopup.h) ---

    /// Opens the popup of the pass's name and this suffix at once: "_sale", "_rank", "_rules".
    void openPopup(std::string_view suffix, const Value& data = {}, Once<Value> callback = {}) const;
    void openPassMainDialog(const Value& data = {}, Once<Value> callback = {}) const;
    /// False, and nothing opens, when fewer than two rewards wait.
    bool passDayMainCollectAll(Once<Value> callback) const;
    /// Whether the player should be told of a full coin box that only a purchase opens.
    bool checkShowNotifyDialog(const std::string& tag) const override;
    /// `data.from` is the occasion. It does not test the rule above.
    void showPassNotifyDialog(const Value& data) override;

    /// Offers what the mission pass's last season has left, if anything.
    void tryPopLastSeasonUnclaimedPrize(Once<Value> callback) const;

    void openMainDialog(const Value& data = {}, Once<Value> callback = {}) override;
    void openPromoDialog(const Value& data = {}, Once<Value> callback = {}) override;
    std::shared_ptr<Node> createLobbyAd(const Value& data) override;

    // --- Cells and bubbles ---

    /// A cell that shows the reward; an empty frame without one.
    std::shared_ptr<PassItem> spawnPassItem(PassTrack track, const Value& prize = {}) const;
    std::shared_ptr<Node> createSideTipNode(const Value& data) override;

    void reset() override;

private:
    void addListenEvent();
    void beginNewRun();
    bool checkShowNotifyDialogRecordTsByTag(const std::string& tag) const;

    Value rank_info;
    int curBuyPass = 0;
};
