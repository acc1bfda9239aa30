#pragma once

#include "engine/scene/Node.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Challenge/ChallengeModel.h"

namespace EVENTNAMES::MISSION_PASS {
inline constexpr const char* BUY_PASS_DATA_UPDATE = "MISSION_PASS.BUY_PASS_DATA_UPDATE";
inline constexpr const char* PASS_LEVEL_UPDATE = "MISSION_PASS.PASS_LEVEL_UPDATE";
} // namespace EVENTNAMES::MISSION_PASS

/// Shows the mission pass's boost of crowns on the ladder's token icon, or offers it. Without a mission pass
/// it shows nothing.
class ChallengeBoostArea : public Component {
public:
    explicit ChallengeBoostArea(ChallengeGuideMode mode) : mode_(mode) {}
    void refresh();

private:
    void onEnter() override { refresh(); }
    void build();
    void showBoost();
    void showOffer();
    void showResetTip();

    ChallengeGuideMode mode_;
    Handle<Node> area_, spinePower;
};
