#pragma once

#include "src/Systems/Challenge/ChallengeHeader.h"
#include "src/Systems/Challenge/ChallengeModel.h"

namespace EVENTNAMES::QUEST {
inline constexpr const char* AFTER_WELCOME = "QUEST.AFTER_WELCOME";
} // namespace EVENTNAMES::QUEST

class ChallengeBetMask;
class ChallengeBoard;
class ChallengeBoostArea;
class ChallengeCollector;
class ChallengeControl;
class ChallengeProgress;

/// The ladder above the reels. It keeps the round's clock, opens the main dialog, and passes the game's
/// events on to its members. It shows one round in one mode; for another, its holder builds a new one.
class ChallengeNode : public ChallengeHeader {
public:
    ChallengeNode();

    bool isCompleted() const override;
    void autoPopMainDialog(const Once<>& callback) override;
    void showBoardOnUnlock(const Once<>& callback) override;
    void refreshMPExtraTokenArea() override;
    void showLadderBefore(const Value& record) override;
    Node& node_progress() const override { return need("root.node_progress"); }
    void setTouchEnabled(bool state) override;
    void onHeaderHide() override;

private:
    void on(const char* event, std::function<void(const Value&)> react);
    void listenToTheme();
    void listenToLadder();
    void refreshAll();

    void startCountdown();
    void tryDisableCurrentChallenge();
    void disableCurrentChallenge();
    void liftSettleState();
    void onRefreshDay();

    void showSpinState(bool isRunning);
    void onSpinOrFeature(bool isRunning);
    void tryAutoShow();
    void showMissionTip();

    ChallengeControl& ctl;
    const ChallengeGuideMode guide_mode;
    const bool hasExtraPrizeFlag;
    const double roundEnd_;
    bool needPopExtraPrize = false;
    bool challengeDisabled = false; // the round's last minutes have begun
    bool inFeature = false;         // the automatic dialog waits for a spin or feature to end
    bool isRefreshDue_ = false;     // the block was refreshed while a crown was being collected
    bool autoShow = false, enterThemeFlag = false, questWelcomeFlag = false;
    enum class Tip { Closed, Open, Moving } tip_state = Tip::Closed;

    // All are below this node.
    ChallengeProgress* currentProgress = nullptr;
    ChallengeBetMask* mask_ = nullptr;
    ChallengeBoostArea* boost_ = nullptr;
    ChallengeBoard* board_ = nullptr;
    ChallengeCollector* collector_ = nullptr;
};
