#pragma once

#include "engine/core/Singles.h"
#include "src/Common/MirtQueue.h"
#include "src/Controllers/Download/DownloadResource.h"
#include "src/Network/Controller.h"
#include "src/Network/Pending.h"
#include "src/Ports/Challenge.h"
#include "src/Systems/Challenge/ActivityTokens.h"
#include "src/Systems/Challenge/ChallengeEvents.h"
#include "src/Systems/Challenge/ChallengeHeader.h"
#include "src/Systems/Challenge/ChallengeModel.h"
#include "src/Systems/Challenge/TokenRecord.h"
#include "src/UI/Popup/PopupController.h"

/// The challenge ladder: spins earn crowns, crowns complete levels, and levels pay prizes. The server decides
/// all of it; this class keeps its block (ChallengeModel) and queues each result for the header to play.
class ChallengeControl : public Controller,
                         public ChallengeModel,
                         public ActivityTokens,
                         public Single<ChallengeControl> {
public:
    ChallengeControl();
    void reset() override;

    // --- Availability ---
    bool hasDownloadEnd() const { return package_.hasDownloadEnd(); }
    bool isAvailable() const { return isOpen() && isUnlock() && hasDownloadEnd(); }
    /// The round has time left, and no clash takes the ladder's place.
    bool canPlay() const;
    /// The running theme shows the ladder.
    bool isNodeAvailable() const;
    /// Null unless it does.
    ChallengeHeader* getChallengeNode() const;
    /// The header shows a completed guide ladder.
    bool isCompleted() const;
    /// The running theme's bet can earn crowns.
    bool isCanGetToken() const;
    /// The guide that the latest login named; Off when none has.
    ChallengeGuideMode getLoginGuideMode() const { return guideMode; }

    // --- Popups ---
    /// Opens the main dialog, or the star guide's. A fresh player and a completed ladder without an extra
    /// prize get none: the result is then false, and `closed` is dropped.
    bool popupMainDialog(OpenStyle open_style = OpenStyle::AtOnce, const Value& params = {},
                         Once<Value> closed = {}) const;
    /// The main dialog, and then the header's board.
    void popupMainDialogOnUnlock(const Once<>& callback = {}) const;

    // --- Commands. Each callback runs once, also when nothing is sent or no reply comes ---
    /// In a guide mode, asks for the next ladder; the header is built anew before the callback.
    void resetChallenge(const Once<>& callback = {});
    /// Does so for a star guide that is over, unless its end is still being shown.
    void leaveFinishedGuide();
    /// Starts the countdown of the current level's extra prize, unless the ladder is endless.
    void setExtraPrizeBeginTs(const Once<>& callback = {});

    // --- Crowns ---
    /// The results that the header has still to play. Nothing is queued while there is no header, and the
    /// queue is cleared when the header goes; a record that is dropped credits its prize.
    MirtQueue<TokenRecord> queue;
    /// The header counts crowns, or is about to. Their prizes slide out over what lies below it.
    bool isCollecting() const;
    /// A queued record waits for its crown to be shown. The star guide's have none.
    bool canShowToken() const
    {
        return needShowToken && !queue.isEmpty() && isGuideMode() != ChallengeGuideMode::Star;
    }
    void activeShowToken() { needShowToken = true; }
    void resetShowToken() { needShowToken = false; }
    /// Set to Ports::Challenge::kTokenShown by whoever has shown the crown, before tryCollectToken.
    int tokenShowFlag = 0;
    /// Pushes START_COLLECT.
    void tryCollectToken(std::optional<Vec2> token_world_pos = {}, Node* spine_parent = nullptr);
    /// Shows the crown of a big win on this node of the footer, and then collects it.
    void showChallengeToken(Node& token_node);

    // --- For the clash, with its replies ---
    void onTriggerClash();
    /// Lets the extra prize's countdown go on; `block` may be null.
    void resetExtraPrizeTs(const Value& block);
    /// Keeps the reply's `challenge`, and queues and pays its `challenge_res`. Call it once for a reply.
    void onCollectClashReward(const Value& reply);

private:
    void providePorts();
    std::shared_ptr<ChallengeHeader> createChallengeNode();

    void onLogin(const Value& reply);
    void onKeepAlive(const Value& reply);
    void onRefreshDay();
    void onBatchSpin(const Value& reply);
    void onReset(const Value& reply);
    void onSetExtraPrizeBeginTs(const Value& reply);
    void noteRound();
    void queueRecord(const Value& reply);
    void clearTokens();
    void showMissedToken();
    void greetAtUnlock(Node& header);

    bool isDownloadResLevelAvailable() const;
    bool isNeedForceDownload() const;
    DownloadResource::Rules packageRules();

    Handle<ChallengeHeader> node;
    Handle<Node> unlockedIn_; // the scene in which the player has reached the ladder's level
    bool needShowToken = false;
    ChallengeGuideMode guideMode = ChallengeGuideMode::Off;
    std::string round_; // tells one ladder from the next
    Pending<> reset_, extraPrizeBegin_;
    DownloadResource package_{packageRules()};
};
