/*
 * Shows what a spin earns at the current bet and at most, and paints it again on each of two bet
 * events. Nothing is stored between paints: bet, rates and booster are read anew.
 */
#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoThemeBetBoard.h"

#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/SlotGameTheme/core/SlotDataManager.h"
#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoController.h"
#include "src/UI/CreatorUITools.h"

LuckyLumoThemeBetBoard::LuckyLumoThemeBetBoard(const LuckyLumoController& raffle) : raffle_(raffle)
{
    CreatorUITools::getInstance().createUi(raffle.getUiPath("theme_board"), *this);
    setName("raffle_row");
    showBet();
    for (const char* event : {EVENTNAMES::THEME::CHANGE_BET, EVENTNAMES::THEME::REFRESH_THEME_BET})
        EventCenter::registerObjectEvent(
            event, [this](const Value&) { showBet(); }, *this);
}

bool LuckyLumoThemeBetBoard::isDue() const
{
    return raffle_.canPlay();
}

void LuckyLumoThemeBetBoard::showBet()
{
    // One factor serves both figures, so they stay comparable. With a booster, 40 tickets read as
    // 80 and the x2 mark explains why.
    double factor = raffle_.hasBooster() ? 2 : 1;
    double tickets = raffle_.getTokenNum(SlotDataManager::getInstance().getCurBet());
    need<Label>("tickets").setText("+" + FONTS::format(factor * tickets, true));
    need<Label>("most").setText(FONTS::format(factor * raffle_.getMaxTokenNum(), true) +
                                " at the highest bet");
    need("x2").setVisible(raffle_.hasBooster());
}
