/*
 * Registers a popup that shows step 1 of the guide at the header and speaks one line when the tip
 * is placed and another when it has popped in. Closing it resets the ladder.
 */
#include "src/HControllers/Jukebox.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/Systems/Challenge/Dialogs/ChallengeHeaderGuide.h"
#include "src/UI/Popup/Popup.h"

namespace {

/// Ends the star guide. Its opener is called back once the next ladder has come.
class ChallengeLastGuideDialog : public ChallengeHeaderGuide {
public:
    ChallengeLastGuideDialog() : ChallengeHeaderGuide({.number = 1, .tip = {}, .countdown = {5, -410}}) {}

private:
    static void say(const char* line) { Jukebox::playMusic(line, {.resPath = "user_guide_common/sounds/"}); }
    void onTipPlaced() override { say("guide_lines_4"); }
    void onTipShown() override { say("guide_lines_6"); }

    void onClose() override
    {
        ChallengeHeaderGuide::onClose();
        // The lambda holds only the opener's callback and nothing of this popup, which may be gone
        // when the reset is done.
        ChallengeControl::getInstance().resetChallenge([closed = takeClosed()] { closed(Value()); });
    }
};

const Popup<ChallengeLastGuideDialog> lastGuidePopup(ChallengeConfig::kLastGuidePopup,
                                                     {ChallengeConfig::kName});

} // namespace
