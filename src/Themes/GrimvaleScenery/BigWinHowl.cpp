#include "src/Themes/GrimvaleScenery/BigWinHowl.h"

#include "src/UI/ActionTools.h"

namespace grimvale {

void BigWinHowl::play()
{
    constexpr int kHowls = 4;
    host_.playSound("trigger_bell");
    host_.playSound("WolfHowl" + std::to_string(howl_));
    howl_ = howl_ % kHowls + 1;
}

void BigWinHowl::shakeReels() const
{
    Node& reels = host_.part("node_board_root");
    ActionTools::stopShakeScene(reels);
    ActionTools::shakeScene(reels, kTime, 3);
}

} // namespace grimvale
