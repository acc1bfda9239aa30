#include "src/Themes/GrimvaleScenery/BoardFeather.h"

namespace grimvale {

namespace {

constexpr const char *kIdle = "12002yumao_idle", *kSpecial = "12002yumao_dajiang";
constexpr double kSpecialTime = 130 / 30.0;
constexpr int kResetTag = 1200201, kEffectTag = 1200202;

} // namespace

BoardFeather::BoardFeather(const SceneryHost& host)
    : SceneryPart(host), effectLayer_(host.part("big_win_layer_top")),
      feather_(host.playLoop("board_feather", kIdle, host.part("frame_dec.spine_dec"))),
      effect_(host.makeSkeleton("bigwin_effect"))
{
    if (!feather_) return;
    feather_->setMix(kIdle, kSpecial, 0.3);
    feather_->setMix(kSpecial, kIdle, 0.3);
}

void BoardFeather::playSpecial()
{
    playFeather();
    playBoardEffect();
}

void BoardFeather::playFeather()
{
    if (!feather_) return;
    feather_->play(kSpecial, false);
    effectLayer_.stop(kResetTag);
    effectLayer_.run(sequence(delay(kSpecialTime), call([this] { feather_->play(kIdle, true); })), kResetTag);
}

/// One that still plays begins again.
void BoardFeather::playBoardEffect()
{
    effectLayer_.add(effect_);
    effect_->play("animation", false);
    effectLayer_.stop(kEffectTag);
    effectLayer_.run(sequence(delay(kSpecialTime), call([this] { effect_->removeFromParent(); })),
                     kEffectTag);
}

} // namespace grimvale
