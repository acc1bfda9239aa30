#include "src/Systems/Activity/ActivityBase/ActivityScreen.h"

#include "src/UI/Banner.h"
#include "src/UI/CoverableScene.h"

#include <utility>

void ActivityScreen::playShow()
{
    if (!marks().has(Banner::kHeaderHeight)) mark(Banner::kHeaderHeight, Banner::kTitleHeight);
    CoverableScene::reveal(node());
    node().run(sequence(delay(0.15), call([this] {
                            if (isHiding()) return;
                            CoverableScene::cover(activityName, isCovering_ = true);
                            onCovered();
                        })));
}

double ActivityScreen::playHide()
{
    constexpr double kFade = 0.15;
    uncoverScene();
    node().run(fadeOut(kFade));
    return kFade;
}

void ActivityScreen::onCountDownEndDo()
{
    Banner::announce("This event is over. Thanks for playing!");
}

void ActivityScreen::onExit()
{
    uncoverScene();
    ActivityBaseDialogCreator::onExit();
}

void ActivityScreen::uncoverScene()
{
    if (std::exchange(isCovering_, false)) CoverableScene::cover(activityName, false);
}
