/*
 * Puts a mini-game on a theme's bet board, with the tokens that a bet earns and a way into the
 * game. makeGameBetEntry() decides whether the game gets an entry; the entry then asks the
 * controller anew at each call and keeps no numbers itself.
 */
#include "src/Common/ClassRegistry.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/CommonUI/Theme_Board_BaseConfig.h"

#include <algorithm>

namespace {

/// A mini-game's entry on a theme's bet board: the tokens that spins at the bet earn.
class MiniGameBetEntry : public Theme_Board_BaseConfig {
public:
    explicit MiniGameBetEntry(MiniGameController& game) : game_(game) {}

    std::string getActName() const override { return "More\nTokens"; }
    std::string getActIcon() const override { return game_.getIconPath(); }
    double getNum(double bet) const override { return game_.getTokenNum(bet); }
    double getProgress(double bet) const override
    {
        // A bet without tokens gives -1, outside the range of the others. With a maximum of 40, a
        // bet that earns 10 gives 25, and one that earns 50 is cut to 100.
        if (getNum(bet) <= 0) return -1;
        return std::min(100.0, getNum(bet) / game_.getMaxTokenNum() * 100);
    }
    void onClickIcon(BaseSlotControl& theme_ctl, bool is_lock) const override
    {
        if (is_lock) return raiseBet(theme_ctl);
        ActivitySidebarController::getInstance().sendSidebarPopUpInfo(game_.getActivityName());
        game_.showDialog();
    }

private:
    MiniGameController& game_;
};

std::shared_ptr<Object> makeGameBetEntry(const Value& activity, const Once<>&)
{
    auto* game = MiniGameController::find(activity["activity_name"].text());
    // getProgress() divides by getMaxTokenNum(), so a game without a positive maximum gets no
    // entry.
    bool isFedBySpins = game && !game->descriptor().spins.empty() && game->getMaxTokenNum() > 0;
    return isFedBySpins && game->canPlay() ? std::make_shared<MiniGameBetEntry>(*game) : nullptr;
}

const ClassRegistry::Entry gameBetEntry("Systems/Activity/MiniGame/ThemeBetBoard", makeGameBetEntry);

} // namespace
