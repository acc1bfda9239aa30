#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Achievement/AchievementPackages.h"
#include "src/Systems/Achievement/Main/MainScreenArt.h"
#include "src/UI/CreatorUI/CreatorPageView.h"

namespace {

/// Explains achievements on a few pages. {startIndex} counts them from 0.
class AchievementRuleDialog : public CreatorNode {
public:
    explicit AchievementRuleDialog(const Value& data)
        : CreatorNode(MainScreenArt::file("ui/gamerule"), "achievement_rule_dialog")
    {
        onClick("root.Button_Close", [this] { hide(); }).setFeedback(Button::Feedback::ZoomAndGrey);
        auto& pages = *root().need("CreatorPageView").component<CreatorPageView>();
        pages.setDefaultPageIndex(static_cast<int>(data["startIndex"].integer()));
        pages.reload();
        EventCenter::registerObjectEvent(
            EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { hide(); }, *this);
    }
};

const AchievementPopup<AchievementRuleDialog> achievementRulePopup("achievement_rule_dialog");

} // namespace
