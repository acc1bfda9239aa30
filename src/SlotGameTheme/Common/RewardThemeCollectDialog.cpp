/*
 * Shows the amount under `total_win` with a COLLECT button that hides the dialog. The constructor
 * fills the layout from the popup's data, while the music and the scaling in of the amount wait
 * for onShow. The table at the end registers the same class under both popup names.
 */
#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/SlotGameTheme/core/SlotAudioManager.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

/// What the free games of a reward theme have won: `total_win`. The theme collects it when the dialog closes.
class RewardThemeCollectDialog : public CreatorNode {
public:
    explicit RewardThemeCollectDialog(const Value& data) : CreatorNode("common_theme/reward_game/ui/collect")
    {
        isPlayCommonMusicShow = false;
        auto& win = root().need<Label>("win");
        // A long amount is drawn smaller to stay within 520.
        win.shrinkToWidth(520);
        win.setText(FONTS::format(data["total_win"].number(), true));
        UICommonButton::create(
            root().need("collect_node"),
            {.label_str = "COLLECT", .touchFunc = [this] { hide(); }, .ProgressBarRunTime = 10});
        // One full turn takes 12 seconds, 30 degrees a second.
        root().need("rays").run(forever(rotateBy(12, 360)));
    }

private:
    void onShow() override
    {
        SlotAudioManager::getInstance().playMusicByName("free_total");
        ActionTools::scaleShow(root().need("win"), 0.2);
    }
};

const Popup<RewardThemeCollectDialog> rewardThemeCollectPopups[] = {
    {"quest_theme_collect_dialog", {"common_theme"}},
    {"rookie_riches_rush_theme_collect", {"common_theme"}},
};

} // namespace
