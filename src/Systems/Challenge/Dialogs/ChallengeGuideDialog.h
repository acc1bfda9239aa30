#pragma once

#include "src/Systems/Challenge/Dialogs/ChallengeLadderDialog.h"

/// The main dialog of the star guide, the ladder that a new player's level-ups fill. It ends with the round.
class ChallengeGuideDialog : public ChallengeLadderDialog {
public:
    /// {is_auto}, optional.
    explicit ChallengeGuideDialog(const Value& params);
};
