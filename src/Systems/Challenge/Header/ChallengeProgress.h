#pragma once

#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/SpriteBar.h"
#include "src/Common/Once.h"
#include "src/Systems/Challenge/ChallengeModel.h"

/// The face of the ladder's header: token icon, bar and the prize of the level.
class ChallengeProgress : public Node {
public:
    ChallengeProgress(ChallengeGuideMode mode, bool hasExtraPrize);

    /// Shows the block as it is.
    void showLadder();
    void showLadderBefore(const Value& record);
    /// Plays a token record's crowns, level by level. When it completed levels, `done` is called as the bar
    /// begins its last move; otherwise at the end of that move.
    void addProgress(const Value& record, const Once<>& done);
    /// The icon answers a crown.
    void playCollect();

    ChallengeGuideMode mode() const { return guide_mode; }
    bool isCompleted() const { return need("sprt_completed").isVisible(); }
    /// Whether this record completes the star guide.
    bool endsGuide(const Value& record) const;

    Button &btn_info, &btn_progress;
    Node& node_token_target;

private:
    Node& build(ChallengeGuideMode mode, bool hasExtraPrize);
    void applyBarStyle(bool isEndless);
    void setBar(double exp, double target);
    void rollBar(double exp, double target);

    Action fillStep(const Value& record, int step);
    void showNextPrize(const Value& record, int step);
    float prizeScale(int level) const;
    void createCurReward(int level, const Value& extraPrize, double extraTs);
    void createEndlessReward(const Value& prize);

    const ChallengeGuideMode guide_mode;
    const bool hasExtraPrizeFlag;
    SpriteBar& sprt_progress;
    Label& label_progress;
    Node &node_prize, &spine_lizi;
};
