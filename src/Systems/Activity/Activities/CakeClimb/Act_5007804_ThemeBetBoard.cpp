/*
 * Fills one row of the theme's bet board with the cream for the current bet, a hint at the bet
 * that gives more, and icons of the possible gifts. All of it comes from showBet, which reads the
 * bet and the activity controller anew on each call and stores nothing. It runs in the
 * constructor, then on a bet change and on REFRESH_THEME_BOARD, which CakeBubbles pushes after a
 * spin's bubble. The entry at the end registers the class under the name by which CakeBubbles
 * creates it.
 */
#include "engine/text/Label.h"
#include "rules/CakeClimb/CakeClimbRules.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/SlotGameTheme/Managers/SpinActivity.h"
#include "src/SlotGameTheme/core/SlotDataManager.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityConfig.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityController.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonUI/Theme_Board_BaseConfig.h"
#include "src/UI/CreatorUITools.h"

namespace {

/// The bet board's row of the cake climb: the cream that a spin at the current bet is worth, and what its
/// bubbles may hold.
class Act_5007804_ThemeBetBoard : public ThemeBoardRow {
public:
    Act_5007804_ThemeBetBoard()
    {
        // The layout has to be there before showBet, which looks up root.count, root.more and
        // root.rewards in it.
        CreatorUITools::getInstance().createUi("activities/act_5007804/ui/Act_5007804_ThemeBetBoard", *this);
        setName("cake_row");
        showBet();
        for (const char* event :
             {EVENTNAMES::THEME::CHANGE_BET, EVENTNAMES::C_ACT_5007804::REFRESH_THEME_BOARD})
            EventCenter::registerObjectEvent(
                event, [this](const Value&) { showBet(); }, *this);
    }
    bool isDue() const override
    {
        return SpinActivity::takesPart(Act_5007804_ActivityController::getInstance().getActivityName());
    }

private:
    void showBet()
    {
        auto& cake = Act_5007804_ActivityController::getInstance();
        double bet = SlotDataManager::getInstance().getCurBet();
        need<Label>("root.count").setText("+" + std::to_string(static_cast<int>(cake.getTokenNum(bet))));
        const auto& tier = CakeClimbRules::tierOf(cake.getBetDollar(bet));
        // The rules answer in dollars, so the amount is turned back into a bet before it is shown.
        // A result of 0 or less leaves the label empty.
        double betForMore = cake.getBetFromDollar(CakeClimbRules::betForMore(tier));
        need<Label>("root.more")
            .setText(betForMore > 0 ? "More above a bet of " + FONTS::formatByCount4(betForMore, 5, true)
                                    : "");
        Rewards kinds;
        // A kind other than these five adds no icon. The amounts are 0 because the row tells only
        // what may come; the cells' numbers are hidden below.
        for (std::string kind : tier.randomPool) {
            if (kind == "coins") kinds.push_back({RewardKind::Coins, 0});
            if (kind == "chips") kinds.push_back({RewardKind::Chips, 0});
            if (kind == "card_normal") kinds.push_back({RewardKind::CardPack, 0, "1"});
            if (kind == "card_golden") kinds.push_back({RewardKind::CardPack, 0, "2"});
            if (kind == "achievementToken") kinds.push_back({RewardKind::AchievementToken, 0});
        }
        auto& row =
            CommonRewardLayout::fill(need("root.rewards"), kinds,
                                     {.cell = {.size = 62, .icon_scale = 1.2f}, .spacing = 0, .perLine = 5});
        for (RewardCell* cell : row.nodeList()) cell->num.setVisible(false);
    }
};

const auto cakeBetBoard =
    ClassRegistry::Entry("act_5007804", "Act_5007804_ThemeBetBoard", [](const Value&, const Once<>&) {
        return std::make_shared<Act_5007804_ThemeBetBoard>();
    });

} // namespace
