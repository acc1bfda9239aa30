/*
 * Draws the progress towards a gift as a bar bent round part of a circle, a spark at its tip and
 * rolling figures. Percentages run from 0 to 100 for the gift, and setGiftPercentage() alone turns
 * them into the bar's share and the spark's angle. show() sets the state at once, while
 * updateGift() and fill() move to it. All three stop earlier motion first, so two animations do
 * not pull at the same bar.
 */
#include "src/Systems/Collection/Header/AlbumGiftRing.h"

#include "engine/core/Text.h"
#include "src/Systems/Collection/Album/AlbumSkin.h"
#include "src/Systems/Collection/CollectionPopups.h"
#include "src/Systems/Collection/CollectionStock.h"
#include "src/Systems/Collection/Header/AlbumHeaderTools.h"
#include "src/UI/NodeTools.h"
#include "src/UI/RedPointTools.h"

#include <cmath>

namespace {

constexpr double kRingSeconds = 40 / 60.0;
constexpr double kRingShare = 0.8; // of the circle, for a full gift
constexpr float kRingStart = -140; // degrees from the top

ProgressBar& buildGiftRing(Node& holder)
{
    AlbumSkin::buildLayout("node_gift_ring", holder);
    ProgressBar& ring = NodeTools::createCircleLoadingBar(
        "", "#collection/textures/collection_task/gift_progress.png", "", holder.need("ring"), {});
    ring.setName("progress");
    ring.setRotation(kRingStart);
    return ring;
}

} // namespace

// buildGiftRing() has to run first, as it builds the layout in which the other members find their
// nodes. Members are initialized in the order of their declaration, so ring_ must stay the first
// one in the class.
AlbumGiftRing::AlbumGiftRing(Node& holder, Node& tipNode)
    : ring_(buildGiftRing(holder)), spark_(holder.need("spine")), gift_(holder.need("node_gift")),
      figures_(LabelNumRoll2::of(holder.need<Label>("label_progress")))
{
    figures_.nrInit(0, 0, 25, [](double points, double target) {
        // The values are fractions while they roll. Rounding down shows 99.7 of 120 as 99/120, so
        // a number appears only once it is reached.
        return format("%.0f/%.0f", std::floor(points), std::floor(target));
    });
    show(CollectionStock::getGiftCurPoints(true), CollectionStock::getGiftTarPoints(true));
    showGiftCount();
    AlbumHeaderTools::bindButton(holder.need<Button>("btn"), holder, Button::Feedback::Grey, [] {
        CollectionPopups::popupRuleDialog(OpenStyle::AtOnce, {{"index", 1}});
    });
    AlbumHeaderTools::bindTip(gift_.need<Button>("btn_gift"), "collection/ui/tip_gift", tipNode,
                              gift_.need("tip_node"));
}

void AlbumGiftRing::showGiftCount()
{
    RedPointTools::updateCommonRedCount(gift_.need("red_point"), CollectionStock::getGiftCount());
}

void AlbumGiftRing::show(int points, int target)
{
    stop();
    setGiftPercentage(100.0 * points / target);
    figures_.nrSetCurValue(points, target);
}

void AlbumGiftRing::updateGift()
{
    int points = CollectionStock::getGiftCurPoints(), target = CollectionStock::getGiftTarPoints();
    stop();
    setGiftProgressTo(kRingSeconds, 100.0 * points / target);
    figures_.nrStartRoll({}, {}, points, target, kRingSeconds);
    showGiftCount();
}

void AlbumGiftRing::fill(int points, int target, std::function<void()> full)
{
    show(points, target);
    spark_.setVisible(true);
    // The fill takes 40/60 of a second however far it has to go. `full` comes last, with the spark
    // already hidden, so it may call show() and thereby stop this sequence without losing a step.
    ring_.run(sequence(progress(kRingSeconds, points, target,
                                [this, target](double now) {
                                    setGiftPercentage(100 * now / target);
                                    figures_.nrSetCurValue(now, target);
                                }),
                       call([this] { spark_.setVisible(false); }), call(std::move(full))));
}

void AlbumGiftRing::setGiftPercentage(double percent)
{
    // 60 points of 120 are 50 percent, which sets the bar to 40 and turns the spark to -140 + 3.6
    // * 40 = 4 degrees. Points beyond the target stay at 80, the end of the arc.
    ring_.setPercentage(kRingShare * std::min(percent, 100.0));
    spark_.setRotation(kRingStart + 3.6f * static_cast<float>(ring_.getPercentage()));
}

void AlbumGiftRing::setGiftProgressTo(double duration, double percent)
{
    // Goes back from the bar to the gift's percentage: a bar at 40 stands for 50.
    double shown = ring_.getPercentage() / kRingShare;
    // A change too small to see starts no animation, and the spark does not flash up for it.
    if (kRingShare * std::abs(percent - shown) < 0.01) return;
    // On the way down to 0 the ring empties without a spark.
    spark_.setVisible(percent > 0);
    ring_.run(sequence(progress(duration, shown, percent, [this](double now) { setGiftPercentage(now); }),
                       call([this] { spark_.setVisible(false); })));
}

void AlbumGiftRing::stop()
{
    // A sequence that is cut off never gets to hide the spark itself, so that is done here.
    ring_.stopAll();
    figures_.nrStopRoll();
    spark_.setVisible(false);
}
