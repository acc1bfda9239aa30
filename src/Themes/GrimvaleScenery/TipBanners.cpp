/*
 * Shows two sets of banners in turn, one holder for the base game and one for free games, and
 * slides the holders past each other when the mode changes. Each holder carries its own timer
 * under the tag kRotating, so the timer can be stopped without ending a slide on the same node.
 */
#include "src/Themes/GrimvaleScenery/TipBanners.h"

#include "src/Themes/GrimvaleScenery/FreeType.h"
#include "src/UI/ActionTools.h"

namespace grimvale {

namespace {

constexpr int kRotating = 1, kMostWildReels = 3;
constexpr float kTipIn = -176, kTipOut = -1107;

/// Which set of banners belongs to free games.
int freeTipIndex(const Value& free_game)
{
    int type = freeTypeOf(free_game);
    // Type 1 picks by its wild reels, so a count of 2 gives 7; the other types take the entry
    // before their own number, so type 2 gives 1.
    return type == 1 ? 5 + free_game["wild_reels"].countUpTo(kMostWildReels) : type - 1;
}

} // namespace

TipBanners::TipBanners(const SceneryHost& host)
    : SceneryPart(host), base_{host.part("base_tip_node")}, free_{host.part("free_tip_node")}
{
    for (int i = 1; i <= 11; ++i) base_.banners.push_back(std::to_string(i));
    ActionTools::showOnlyChild(free_.holder, "");
    free_.holder.setVisible(false);
    rotate(base_);
}

void TipBanners::rotate(Set& set, size_t shown)
{
    constexpr double kShown = 5;
    if (set.banners.empty()) return;
    ActionTools::showOnlyChild(set.holder, set.banners[shown]);
    // Wraps to the first banner: with two banners, 1 is followed by (1 + 1) % 2 = 0.
    size_t next = (shown + 1) % set.banners.size();
    // Ends a turn still pending from an earlier call, or two timers would drive one holder.
    set.holder.stop(kRotating);
    set.holder.run(sequence(delay(kShown), call([this, &set, next] { rotate(set, next); })), kRotating);
}

void TipBanners::setFreeSceneShowState(bool animated, const Value& free_game)
{
    Value order = host_.config("free_config")["free_tip_order"][freeTipIndex(free_game)];
    free_.banners = {order[1].toText(), order[2].toText()};
    free_.holder.setVisible(true);
    rotate(free_);

    Vec2 in(kTipIn, base_.holder.y()), out(kTipOut, base_.holder.y());
    free_.holder.setPosition(animated ? out : in);
    if (!animated) {
        base_.holder.stop(kRotating);
        return base_.holder.setPosition(out);
    }
    base_.holder.run(moveTo(2, out));
    // Starts halfway through the base set's two seconds, so both slides end together.
    free_.holder.run(sequence(delay(1), moveTo(1, in)));
}

void TipBanners::setFreeSceneHideState()
{
    Vec2 in(kTipIn, base_.holder.y()), out(kTipOut, base_.holder.y());
    free_.holder.stop(kRotating);
    free_.holder.run(moveTo(1, out));
    // The base set restarts at its first banner after one second, when the free set is out and
    // before its own slide begins.
    base_.holder.run(sequence(delay(1), call([this] { rotate(base_); }), moveTo(2, in)));
}

} // namespace grimvale
