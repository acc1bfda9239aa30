/*
 * Runs a theme's bonus game from start or resume to its end. Both entry points fill record_, wrap
 * callback_ and then play the game, whose closing calls callback_. The callbacks nest: the newest
 * layer runs first and the one given to the constructor last.
 */
#include "src/SlotGameTheme/OlderBase/BonusNewControl.h"

#include "src/Common/ClassRegistry.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Event/EventCenter.h"
#include "src/SlotGameTheme/OlderBase/ThemeBaseViewControl.h"

#include <stdexcept>

BonusNewControl::BonusNewControl(ThemeBaseViewControl& themeCtl, const Once<>& callback)
    : theme_(themeCtl), themeid_(themeCtl.getThemeId())
{
    callback_ = [this, callback] {
        if (!theme_.areFreeGamesLeft()) EventCenter::pushEvent(IS_OUT_BONUS);
        theme_.showActivitysNode(); // free games that follow hide them again
        callback();
    };
}

/// Free games that follow keep the player in the theme.
void BonusNewControl::wrapCallback(bool isResume)
{
    // `previous` is a copy, because callback_ is being replaced. Music and lobby button are thus
    // restored before the event and the caller's callback.
    callback_ = [this, isResume, previous = callback_] {
        if (isResume) theme_.dealMusic_ExitBonusGame();
        if (!theme_.areFreeGamesLeft()) theme_.unlockLobbyBtn();
        previous();
    };
}

void BonusNewControl::initCurBonusGame()
{
    std::string path =
        slotThemePackage(SlotDataManager::getInstance().getThemeBaseId()) + "/" + theme_.getBonusClass();
    // The game may close after this host is gone or the player has left the theme; then nothing
    // more runs.
    auto over = [self = Handle<BonusNewControl>(*this)] {
        if (self && !self->theme_.isLeft()) self->callback_();
    };
    Value made{{"theme", theme_.shared_from_this()}, {"data", record_}};
    dialog_ = ClassRegistry::create<ThemeBonusGame>(path, made, {over, over});
    if (!dialog_) throw std::runtime_error("no bonus game " + path);
}

void BonusNewControl::play(bool tryResume)
{
    initCurBonusGame();
    theme_.hideActivitysNode();
    dialog_->enterBonusGame(tryResume);
}

void BonusNewControl::enterBonusGame(const Value& data, bool tryResume)
{
    wrapCallback(false);
    record_ = {{"core_data", data}};
    if (data["bonus_id"]) {
        theme_.saveBonusCheckData(data);
        record_.set("bonus_id", data["bonus_id"]);
    }
    play(tryResume);
    if (theme_.getFooter()) theme_.getFooter()->setSpinButtonState(true);
    theme_.lockLobbyBtn();
}

void BonusNewControl::tryResumeBonusGame(const Value& data)
{
    constexpr int kNeverSettled = 11024; // this theme's bonus game is played again in any case
    LoginControl& login = LoginControl::getInstance();
    Value stored = login.getBonus(themeid_);
    if (themeid_ == kNeverSettled && stored) {
        stored.set("end_game", false);
        login.saveBonus(themeid_, stored);
    }
    // A stored record counts only for the same bonus: with 7 stored and 8 from the server, it is
    // cleaned and replaced.
    if (!stored["bonus_id"] || (data && data["bonus_id"] != stored["bonus_id"])) {
        theme_.cleanBonusSaveData();
        if (data["bonus_id"]) theme_.saveBonusCheckData(data);
        stored = login.getBonus(themeid_);
    }
    // Nothing is known on the device, so it starts from the server's data.
    if (!stored) return enterBonusGame(data, true);
    // The game was already played to its end, so no dialog is made: the host finishes and the
    // coins are collected. callback_ isn't wrapped yet, so music and lobby button are left alone.
    if (stored["end_game"].boolean()) {
        callback_();
        theme_.overBonusByEndGame(data);
        return theme_.collectCoins(1);
    }
    record_ = stored;
    record_.set("core_data", data);
    wrapCallback(true);
    play(true);
    theme_.lockLobbyBtn();
}

void BonusNewControl::onResumeDialogClick(int index)
{
    if (index == 0) return directCollectResumeCoins();
    // Any index but 0 and 1 does nothing. For 1 the game is made anew from record_.
    if (index != 1) return;
    initCurBonusGame();
    dialog_->resumeBonusGame();
}
