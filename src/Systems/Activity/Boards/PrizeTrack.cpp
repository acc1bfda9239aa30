/*
 * Fills the strip from the game's stored level: the labels, the bar, and a mark at the end of each
 * level but the last.
 */
#include "src/Systems/Activity/Boards/PrizeTrack.h"

#include "engine/core/Text.h"
#include "engine/text/Label.h"
#include "engine/widgets/SpriteBar.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/Known.h"

PrizeTrack::PrizeTrack(const MiniGameController& game) : game_(game)
{
    setName("track");
    CreatorUITools::getInstance().createUi("game_boards/ui/prize_track", *this);
    ActionTools::respirationNode(need("chest"));
}

void PrizeTrack::show()
{
    int level = game_.getCurLevel(), levels = std::max(1, game_.getMaxLevel());
    // A stored level past the last reads as the last: level 6 of 5 shows LEVEL 5/5, and the bar
    // below then stands at 100.
    need<Label>("level").setText(format("LEVEL %d/%d", std::min(level, levels), levels));
    double prize = game_.getLevelPrize(level)["coins"].number(), grand = game_.getGrandPrize();
    Known::show(need<Label>("prize"), prize > 0, FONTS::format(prize, true), &need("coin"));
    Known::show(need<Label>("grand"), grand > 0, FONTS::format(grand, false, false, 3));
    auto& bar = need<SpriteBar>("bar");
    // The current level does not count as passed yet: level 3 of 5 gives 40.
    bar.setPercentage(100.0 * (level - 1) / levels);

    Node& stops = need("stops");
    stops.removeAllChildren();
    float step = bar.width() / static_cast<float>(levels);
    for (int i = 1; i < levels; ++i) {
        // Mark i stands where level i ends. Levels before the current one get a tick, and the
        // current one's mark may be larger if the step leaves room.
        auto& stop = stops.add(std::make_shared<Sprite>(i < level ? "game_boards/nopack/tick.png"
                                                                  : "game_boards/nopack/stop.png"));
        BoardKit::fitInto(stop, std::min(step, i == level ? 50.f : 36.f))
            .setPosition(step * static_cast<float>(i), 0);
    }
}

void PrizeTrack::showPassed(int level)
{
    // The same value that show() gives once the next level is stored, so the bar does not jump
    // then.
    need<SpriteBar>("bar").progressTo(0.3, 100.0 * level / std::max(1, game_.getMaxLevel()));
}
