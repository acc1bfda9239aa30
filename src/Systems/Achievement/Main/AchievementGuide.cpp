/*
 * Steps through the tour by lifting some of the screen's nodes onto a dimmed layer next to a tip.
 * showGuide() clears the step before, shows the next and schedules its own next call, which a tap
 * can bring forward. needGuide holds the step on view.
 */
#include "src/Systems/Achievement/Main/AchievementGuide.h"

#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Main/AchievementTabs.h"
#include "src/Systems/Achievement/Main/MainScreenArt.h"
#include "src/Systems/Achievement/Main/PrivateLevelBar.h"
#include "src/UI/CreatorUITools.h"

namespace {

enum MainGuideStep { RowStep = 1, TrackStep, StoreStep, HighlightsStep, TabsStep };

} // namespace

AchievementGuide::AchievementGuide(Node& screen, AchievementTabs& tabs, PrivateLevelBar& bar)
    : screen_(screen), layer_(screen.need("guide_parent")), tabs_(tabs), bar_(bar),
      needGuide(std::max(0, AchievementController::getInstance().getAchievementGuide()))
{
    auto& button = screen_.need<Button>("guide_btn");
    // It keeps the player from starting anything in the moment before the first step.
    button.setVisible(isDue());
    button.onClick([this] {
        if (canNextGuilde) showGuide();
    });
}

bool AchievementGuide::isDue()
{
    return AchievementController::getInstance().getAchievementGuide() < TabsStep;
}

std::vector<Node*> AchievementGuide::nodesOf(int step) const
{
    switch (step) {
    case RowStep:
        // This is null while the Career page is not built; showGuide() skips null nodes.
        return {tabs_.firstCareerRow()};
    case TrackStep:
        return {&screen_.need("progress_node")};
    case StoreStep:
        return {&screen_.need("store_node")};
    case HighlightsStep:
        return {tabs_.firstCareerRow(), &screen_.need("highlight_node")};
    default:
        return {&screen_.need("footer_node")};
    }
}

void AchievementGuide::showGuide()
{
    constexpr double kUntilTap = 1, kStepLength = 10;
    // The count goes up before the test: a stored 0 shows step 1, and after step 5 it becomes 6,
    // which ends the guide.
    bool goesOn = ++needGuide <= TabsStep;
    canNextGuilde = false;
    // After a tap, the timer of the old step is still running and would skip the new one.
    layer_.stopAll();
    lifted_.putBack();
    if (auto tip = std::exchange(tip_, nullptr)) tip->removeFromParent();
    layer_.need("guide_dim").setVisible(goesOn);
    screen_.need("guide_btn").setVisible(goesOn);
    if (!goesOn) return;

    // The step is stored as soon as it appears, so a guide that is broken off at step 3 goes on
    // with step 4.
    AchievementController::getInstance().setGuideFlag(needGuide);
    tip_ = layer_.add(
        CreatorUITools::getInstance().createUi(MainScreenArt::file(format("ui/guide_%d", needGuide))));
    for (Node* node : nodesOf(needGuide))
        if (node) lifted_.lift(*node, layer_);
    bar_.changeLongprogress(needGuide == TrackStep);
    tip_->need("root.tip.line").run(scaleTo(kStepLength, 0, 1));
    // Taps count after 1 second; the other 9 complete the step's 10.
    layer_.run(sequence(delay(kUntilTap), call([this] { canNextGuilde = true; }),
                        delay(kStepLength - kUntilTap), call([this] { showGuide(); })));
}
