#pragma once

#include "src/Systems/Challenge/Dialogs/ChallengeLadderDialog.h"

/// Tells the ladder's mission, the current level's progress and prizes, the grand prize and the time left.
class ChallengeMainDialog : public ChallengeLadderDialog {
public:
    /// {is_auto, from}, both optional. `from` "extra_prize" counts as the round's promotion.
    explicit ChallengeMainDialog(const Value& params);

private:
    void addDecoration();
    void showMission(const ChallengeConfig::Mission& mission);
    void showExtraPrizeMission(const ChallengeConfig::Mission& mission);
    std::string targetBetText() const;
    void createCurReward();
    void createEndlessReward();
    void onClose() override;

    const bool isPromotion_;
    const bool hasExtraPrizeFlag = ladder_.showsExtraPrize();
    Node& progress_ = root().need("node_progress");
    SpriteBar& bar_ = progress_.need<SpriteBar>("sprt_progress");
    Node& prize_ = progress_.need("node_prize");
};
