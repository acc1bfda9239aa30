#pragma once

#include "src/Common/Once.h"
#include "src/Systems/ThemeSuspensionHeader/SuspensionHeaderBaseNode.h"

/// What the controller, the dialogs and the clash know of the ladder's node above the reels. The class behind
/// it is entered in the ClassRegistry as kClass.
class ChallengeHeader : public SuspensionHeaderBaseNode {
public:
    static constexpr const char* kClass = "Systems/Challenge/ChallengeNode";

    /// True while the badge of a completed guide ladder shows.
    virtual bool isCompleted() const = 0;
    /// Opens the main dialog when it is due in this round. Calls back when it has closed, or at once.
    virtual void autoPopMainDialog(const Once<>& callback) = 0;
    virtual void showBoardOnUnlock(const Once<>& callback) = 0;
    virtual void refreshMPExtraTokenArea() = 0;
    /// For a header that was built after the record had come, and is about to play it.
    virtual void showLadderBefore(const Value& record) = 0;
    /// Where closing dialogs fly to.
    virtual Node& node_progress() const = 0;

    bool isBusy() const override { return inCollectToken; }

    /// From a crown's arrival until its progress and prizes have been shown.
    bool inCollectToken = false;
    /// A spin or a feature runs.
    bool spinFlag = false;
};
