/*
 * Folds the header and the footer of the fishing game, each by its own button. The folded flags
 * live in the controller: toggle() flips one there, then both parts are laid out from the flags.
 * The constructor uses the same two methods, so the view starts in whatever state the controller
 * holds.
 */
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingFolds.h"

#include "engine/widgets/Button.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingFrenzyController.h"

FishingFolds::FishingFolds(FishingFrenzyController& game, Node& top, Node& footer)
    : game_(game), top_(top), footer_(footer), headerButton_(top.add(std::make_shared<Button>()))
{
    headerButton_.setName("btn_fold");
    headerButton_.setPictures(game.getPicturePath("fold.png"));
    headerButton_.setScale(0.85f);
    headerButton_.onClick([this] { toggle("header"); });
    footer_.need<Button>("btn_fold").onClick([this] { toggle("footer"); });
    foldHeader();
    // Zero seconds put the footer in its place without a visible glide, which only a tap brings.
    foldFooter(0);
}

void FishingFolds::toggle(const char* part)
{
    game_.setFolded(part, !game_.isFolded(part));
    foldHeader();
    foldFooter(0.2);
}

/// Folded, it leaves tokens and time.
void FishingFolds::foldHeader()
{
    bool isFolded = game_.isFolded("header");
    for (const char* part : {"track_node", "catalog"}) top_.need(part).setVisible(!isFolded);
    headerButton_.setPosition(0, isFolded ? -258 : -372);
    headerButton_.setRotation(isFolded ? 0 : 180);
}

/// Folded, it leaves the cannon alone in the sea.
void FishingFolds::foldFooter(double seconds)
{
    constexpr float kShown = 74, kHidden = -80;
    bool isFolded = game_.isFolded("footer");
    footer_.need("btn_fold").setRotation(isFolded ? 180 : 0);
    for (const char* part : {"bet", "freeze", "double", "auto"}) {
        Node& node = footer_.need(part);
        // Only the height is animated; passing the node's own x keeps the controls side by side.
        node.run(eased(ease::quadOut, moveTo(seconds, {node.x(), isFolded ? kHidden : kShown})));
    }
}
