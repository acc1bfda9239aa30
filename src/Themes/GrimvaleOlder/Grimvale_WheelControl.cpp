#include "src/Themes/GrimvaleOlder/Grimvale_WheelControl.h"

#include "src/Themes/GrimvaleOlder/Grimvale_BGControl.h"
#include "src/Themes/GrimvaleOlder/Grimvale_MainControl.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

Grimvale_WheelControl::Grimvale_WheelControl(Grimvale_MainControl& theme)
    : ThemeBaseViewControlDelegate(theme), moon(addScenery<Moon>()), theme_(theme),
      wheel_(addScenery<Wheel>(moments()))
{
}

Wheel::Moments Grimvale_WheelControl::moments()
{
    return {.stopped = [] { ThemeHost::getInstance().playSound("wheel_stop_sound"); },
            .grandStopped = [this] { theme_.getMainView().grand->showParticle("particle_jp_frame"); },
            .grandCalled = [this] { theme_.getMainView().grand->pulseText(); },
            .grandShown = [this] { finishWheelBonusWithGrand(); },
            .freeShown =
                [this] {
                    finishWheelBonus({});
                    theme_.getMainView().counters->hideDimmer();
                }};
}

void Grimvale_WheelControl::enterBonusGame(Grimvale_BGControl& bonusClass, const Value& data)
{
    bonus_ = bonusClass;
    const ThemeHost& host = ThemeHost::getInstance();
    result_ = WheelBonusData::parse(data, host.config("wheel_config"));
    theme_.getMainView().counters->showDimmer(0);
    host.stopMusic();
    host.playSound("WheelInSFX");
    wheel_->showWheelScene(result_);
}

void Grimvale_WheelControl::finishWheelBonusWithGrand()
{
    auto pay = [this](const Value& win) {
        finishWheelBonus([this](const Once<>& left) { leaveGrand(left); }, win);
    };
    theme_.tryJackpotBoostCollectAfterPresentation(result_.buildJpWinData(data().getBroadcastJp()),
                                                   {pay, theme_.whilePlayed([pay] { pay({}); })});
}

void Grimvale_WheelControl::finishWheelBonus(const std::function<void(const Once<>&)>& exit,
                                             const Value& newJackpotWin)
{
    if (!bonus_) return;
    bonus_->addData("wheel_bonus_info", {{"is_over", true}});
    double win = newJackpotWin.number(result_.wheelTotalWin);
    data().updateTotalWin(win);
    bonus_->finishBonusGame(win == 0, exit);
}

void Grimvale_WheelControl::leaveGrand(const Once<>& left)
{
    theme_.getMainView().grand->stopEffects();
    wheel_->leaveGrand([this] { theme_.getMainView().counters->hideDimmer(); },
                       [this, left] {
                           left();
                           theme_.playSpecialItemIdleAnim();
                       });
}

// --- Free games ---

void Grimvale_WheelControl::showFreeScene(bool isAnimation, int fg_type)
{
    wheel_->setFreeSceneShowState(isAnimation);
    moon->setFreeSceneShowState(isAnimation, fg_type);
}

void Grimvale_WheelControl::showBaseScene()
{
    wheel_->setFreeSceneHideState();
    moon->setFreeSceneHideState();
    moon->showBaseMoonState(true);
}

} // namespace grimvale
