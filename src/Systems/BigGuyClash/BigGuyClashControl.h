#pragma once

#include "engine/core/Singles.h"
#include "src/Controllers/Download/DownloadResource.h"
#include "src/Systems/BigGuyClash/ClashRound.h"
#include "src/Systems/CommonRewards/Claim.h"
#include "src/UI/Popup/PopupController.h"

class SuspensionHeaderBaseNode;

/// The clash: half an hour's race for bananas against an opponent, who shares a pot of crowns with the
/// player. Shows the server's offers, keeps the round's clock and opens its dialogs; ClashRound has its
/// figures.
class BigGuyClashControl : public Controller, public ClashRound, public Single<BigGuyClashControl> {
public:
    static constexpr const char* kPackage = "big_guy_clash";
    static constexpr const char* MATCH_DIALOG = "big_guy_clash_match_popup";
    static constexpr const char* RULE_DIALOG = "big_guy_clash_rule_popup";
    static constexpr const char* COLLECT_REWARD_DIALOG = "big_guy_clash_collect_reward_popup";
    static constexpr const char* TIME_OVER_DIALOG = "big_guy_clash_time_over_popup";
    static constexpr const char* TIP_DIALOG = "big_guy_clash_tip_popup";

    BigGuyClashControl();
    void reset() override;

    bool isUnlock() const;
    /// A clash exists, running or ended, and can be shown.
    bool isAvailable() const { return hasClashData() && isUnlock() && package_.hasDownloadEnd(); }
    bool isClashOpen() const { return isAvailable() && isInClash(); }
    /// A bet as the footer shows it, which is a tenth more during an event with an extra coin rate.
    static double shownBet(double bet);

    // --- The offer ---
    /// When the latest spin's offer may be shown now, tells the server so and returns true.
    bool checkCanTriggerClash();
    double getTriggerCrown() const { return triggerCrown_; }
    double getTriggerBet() const { return triggerBet_; }
    /// `started` is dropped when the server starts no round, or does not answer.
    void startNewClash(bool takesPart, Once<> started = {});
    bool hasClashParticipated() const;
    void setClashParticipated();

    // --- The round's end ---
    /// A clock of the round has run out: opens the result if the server's clock agrees.
    void onRoundTimer();
    /// Opens the result of an ended round, unless it is open or being collected. `closed` follows, at once
    /// when nothing opens.
    void checkPopResultDialog(const Once<>& closed = {});
    /// What is granted empties the block. After a refusal the prize is empty, and without a reply `collected`
    /// is dropped: the result can then be opened again. A lost round has no prize to wait for.
    void requestCollectReward(Once<Prize> collected = {});
    /// After the delay the ladder's header adds the crowns that wait, and the theme's header is restored.
    void notifyCollectCrown(double delay = 1.2);
    void tryRestoreHeaderAfterCollectReward();
    /// Whether the theme's header was shown when the result opened.
    std::optional<bool> _collectRewardOrigHeaderShow;

    // --- The tip for a player who leaves in the last minutes ---
    bool needShowTipDialog() const;
    bool getNotShowTipDialog() const;
    void setNotShowTipDialog(bool isOff);
    void setNotShowTipDialogToOpposite() { setNotShowTipDialog(!getNotShowTipDialog()); }

    // --- Screens ---
    void popupMatchDialog(const Once<>& closed) { open(MATCH_DIALOG, OpenStyle::AtOnce, {}, closed); }
    void popupRuleDialog() { open(RULE_DIALOG, OpenStyle::AtOnce, {}, {}); }
    /// The dialog's data is {to_lobby_func}.
    void popupTipDialog(const Once<>& toLobby);
    void popupCollectRewardDialog(OpenStyle style, const Once<>& closed = {})
    {
        open(COLLECT_REWARD_DIALOG, style, {}, closed);
    }
    void popupTimeOverDialog(OpenStyle style, const Once<>& closed = {})
    {
        open(TIME_OVER_DIALOG, style, {}, closed);
    }
    std::shared_ptr<SuspensionHeaderBaseNode> createBigGuyClashThemeNode();
    Handle<Node> getBigGuyClashThemeNode() const { return themeNode_; }

private:
    void providePorts();
    void open(const char* key, OpenStyle style, const Value& data, const Once<>& closed);
    std::string tipKey() const;

    void onBatchSpin(const Value& result);
    void onTriggerClash(const Value& reply, bool isRefused);
    void onStartNewClash(const Value& reply);
    void onCollectClashReward(const Value& reply);
    void onEnterLobby(const Value& reply);
    void onEnterTheme();
    void onBlockReplaced();
    void onKeepalive();
    void judgeSpecialTopMost(const Value& request);

    void checkPKEnd();
    void startNextRobotCountDown();

    double triggerCrown_ = 0, triggerBet_ = 0;
    double awaitedEnd_ = 0; // the `pk_end` that the round's timer runs for
    Handle<Node> themeNode_;
    DownloadResource package_;
    Pending<> start_;
    Claim collect_{*this, "collect_clash_reward", [this](const Value& reply) { onCollectClashReward(reply); },
                   Refusal::unlessEmpty};
};
