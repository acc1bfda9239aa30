/*
 * Carries one bonus game from its record to its payout. enterBonusGame() stores the record and
 * gives the wheel control, which comes back through finishBonusGame(); that collects the coins,
 * rolls up the win and leaves by end(). The jackpot meters stay locked from entry until end() or
 * recoverTriggerBoard().
 */
#include "src/Themes/GrimvaleOlder/Grimvale_BGControl.h"

#include "src/Common/ClassRegistry.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/SlotGameTheme/Managers/SlotBoardManager.h"
#include "src/Themes/GrimvaleOlder/Grimvale_JpControl.h"
#include "src/Themes/GrimvaleOlder/Grimvale_MainControl.h"

namespace grimvale {

Grimvale_BGControl::Grimvale_BGControl(Grimvale_MainControl& theme, const Value& data, Once<> callback)
    : theme_(theme), data_(data.deepCopy()), callback_(std::move(callback))
{
}

void Grimvale_BGControl::enterBonusGame(bool /*tryResume*/)
{
    Value game = data_["core_data"];
    // Saved before anything is shown, so that a player who drops out during the wheel can come
    // back to it.
    saveBonus();
    theme_.getJpViewCtl().lockJackpotMeters(true, game["progressive_list"]);
    theme_.board().stopDrawAnimate();
    theme_.getWheelCtl().enterBonusGame(*this, game);
}

void Grimvale_BGControl::recoverTriggerBoard()
{
    SlotDataManager& result = SlotDataManager::getInstance();
    Value board = data_["core_data"]["item_list"];
    theme_.getJpViewCtl().lockJackpotMeters(false);
    result.setSpinning(false);
    theme_.changeSpinBoard("Normal");
    // The record's own board is preferred; without one, the item list of the last result fills the
    // cells.
    theme_.board().resetBoardCellsByItemList(board ? board : result.getItemList());
    ThemeFooter* footer = theme_.getFooter();
    if (!footer) return;
    footer->changeNormalLayout();
    footer->changeLabelDescription("notFS_Win");
}

void Grimvale_BGControl::addData(const char* key, const Value& value)
{
    data_.set(key, value);
    saveBonus();
}

void Grimvale_BGControl::saveBonus() const
{
    LoginControl::getInstance().saveBonus(theme_.getThemeId(), data_);
}

/// The win is counted up once the server has booked it.
void Grimvale_BGControl::finishBonusGame(bool noRollUp, const std::function<void(const Once<>&)>& exit)
{
    // Coins and roll-up take time, so a handle checks that this bonus still exists when they are
    // done.
    auto ended = [self = Handle<Grimvale_BGControl>(*this), exit] {
        if (self) self->end(exit);
    };
    theme_.collectCoins(1, [this, noRollUp, ended] {
        noRollUp ? ended() : theme_.startRollup(ended, {{"hideFont", true}});
    });
}

void Grimvale_BGControl::end(const std::function<void(const Once<>&)>& exit)
{
    theme_.getJpViewCtl().lockJackpotMeters(false);
    theme_.dealMusic_ExitBonusGame();
    // With an exit to play, callback_ is handed over and the exit calls it at its end; otherwise
    // it is called right here.
    exit ? exit(callback_) : callback_();
}

// Registers the factory under the theme's package and bonus class, so the bonus can be made from a
// Value holding `theme` and `data`.
const ClassRegistry::Entry wheelBonusEntry(slotThemePackage(12002), Grimvale_MainControl::kBonusClass,
                                           [](const Value& made, Once<> closed) {
                                               return std::make_shared<Grimvale_BGControl>(
                                                   *made["theme"].object<Grimvale_MainControl>(),
                                                   made["data"], std::move(closed));
                                           });

} // namespace grimvale
