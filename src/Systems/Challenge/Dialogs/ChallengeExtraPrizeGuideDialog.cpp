/*
 * Registers a popup that shows step 2 of the guide at the ladder's header. Showing it stores a
 * flag and sends a report; the bet mask is hidden when the tip is placed and allowed again when
 * the popup closes.
 */
#include "src/Event/EventCenter.h"
#include "src/Model/DataCenter.h"
#include "src/Network/Reports.h"
#include "src/Systems/Challenge/ChallengeConfig.h"
#include "src/Systems/Challenge/ChallengeEvents.h"
#include "src/Systems/Challenge/Dialogs/ChallengeHeaderGuide.h"
#include "src/UI/Popup/Popup.h"

namespace {

/// Points at the extra prize in the header, whose bet mask is hidden meanwhile.
class ChallengeExtraPrizeGuideDialog : public ChallengeHeaderGuide {
public:
    ChallengeExtraPrizeGuideDialog()
        : ChallengeHeaderGuide({.number = 2, .tip = {256, -127}, .countdown = {83, -315}})
    {
    }

    void show(double delay) override
    {
        ChallengeHeaderGuide::show(delay);
        // Stored on showing rather than on closing, because the main dialog opens this guide as
        // long as the value is not 1.
        DataCenter::set(ChallengeConfig::kExtraGuideShown, 1);
        Reports::getInstance().send("set_activity_guide",
                                    {{"gtype", "cha_e"}, {"step", "s1"}, {"screen", 1}});
    }

private:
    static void allowBetMask(bool state)
    {
        EventCenter::pushEvent(EVENTNAMES::CHALLENGE::SHOW_MASK_NODE, {{"state", state}});
    }
    void onTipPlaced() override { allowBetMask(false); }

    void onClose() override
    {
        ChallengeHeaderGuide::onClose();
        // Also sent when the tip was never placed, for instance without a header.
        allowBetMask(true);
    }
};

const Popup<ChallengeExtraPrizeGuideDialog> extraGuidePopup(ChallengeConfig::kExtraGuidePopup,
                                                            {ChallengeConfig::kName});

} // namespace
