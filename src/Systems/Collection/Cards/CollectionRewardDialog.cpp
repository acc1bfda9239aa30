/*
 * Gives reward dialogs their shared steps: darkening, delayed steps, introductions, and the sets
 * completed along the way, which are gathered while the dialog is open and handed over when it
 * closes.
 */
#include "src/Systems/Collection/Cards/CollectionRewardDialog.h"

#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/Collection/Guide/CollectionGuide.h"

void CollectionRewardDialog::darken(double seconds)
{
    // A mask fade still running would compete with the new one.
    need("mask").stopAll();
    showMask(true, seconds, 228);
}

void CollectionRewardDialog::after(double seconds, std::function<void()> step)
{
    run(sequence(delay(seconds), call([this, step = std::move(step)] {
                     if (!isHiding()) step();
                 })));
}

void CollectionRewardDialog::checkGuide(bool hasPoints, bool hasWild, const Once<>& callback)
{
    const CollectionControl& collection = CollectionControl::getInstance();
    // Points come first and the first match returns, so if both are due, the wild card's guide is
    // left for a later call.
    for (auto [isShown, guide] :
         {std::pair{hasPoints, GuideType::card_extra}, {hasWild, GuideType::card_wild}})
        if (isShown && collection.isGuideFinished(GuideType::card) && collection.getGuideStep(guide) < 1)
            return CollectionGuide::create(root().need("node_guide"), *this)
                .playIntroduction(guide, 1, callback);
    callback();
}

void CollectionRewardDialog::addCompletedSet(const Value& card_set_win)
{
    // A converted index of 0 is not noted.
    if (int set = CollectionConfig::convertSetId(card_set_win[1])) cardSetWin_.push_back(set);
}

void CollectionRewardDialog::continueAfterExit(std::function<void()> left)
{
    // Takes the close callback over, so that it runs after the sets have been collected.
    onClosed([this, left, closed = takeClosed()](const Value&) {
        // A scene that ends takes no further dialogs. The sets' coins are credited without them.
        CollectionControl::getInstance().collectMultiSet(
            OpenStyle::AtOnce, isRunning() ? cardSetWin_ : std::vector<int>{}, [closed] { closed({}); });
        if (left) left();
    });
}
