/*
 * Lays a dimmed, touch-blocking cover over the scenes for as long as the object lives. The
 * constructor builds it and remembers the current scene, with which isAwaited later compares the
 * one then shown. The cover itself belongs to the overlay and is held by a handle, because giveWay
 * can remove it while its owner still keeps the object.
 */
#include "src/UI/LoadingMark.h"

#include "engine/core/Text.h"
#include "engine/draw/ColorLayer.h"
#include "engine/scene/Screen.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/SpriteBar.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/UI/BackKey.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupAnimation.h"

namespace {

constexpr const char* kName = "loading";

} // namespace

LoadingMark::LoadingMark(const std::function<void()>& skip, bool isDownload)
{
    constexpr double kPatience = 0.3; // what is there sooner leaves no trace
    auto& tools = CreatorUITools::getInstance();
    auto& mark = Stage::shared().overlay().add(PopupAnimation::touchShield());
    mark_ = mark;
    if (Scene* scene = Stage::shared().scene()) scene_ = *scene;
    mark.setName(kName);
    OnScreen::on(Layer::Cover, mark);
    auto centre = [&mark](const Value&) { mark.setPosition(Screen::center()); };
    // Called once by hand, since the event comes only with a later resize.
    centre({});
    EventCenter::registerObjectEvent(EVENTNAMES::SYSTEM::SCREEN_RESIZE, centre, mark);
    mark.setSize({4000, 4000});
    BackKey::listen(mark, skip);

    auto& sheet = mark.add(std::make_shared<ColorLayer>(Color{5, 2, 16}, mark.size(), 150));
    auto& ui = mark.add(tools.createUi("commontips/ui/common_download_loading"));
    for (Node* part : {static_cast<Node*>(&sheet), &ui})
        part->setPosition(mark.width() / 2, mark.height() / 2);
    tools.createUi("commontips/ui/common_loading", ui.need("loading_node"));
    ui.need("progress_node").setVisible(false);
    ui.need("downloading_node").setVisible(isDownload);
    // Each loop lasts 0.2 * i + 0.4 + 0.2 * (3 - i) = 1 second whatever i is. So the points stay
    // in step, and begin to fade at 0.2, 0.4 and 0.6.
    for (int i = 1; i <= 3; ++i)
        ui.need("downloading_node.point_" + std::to_string(i))
            .run(forever(sequence(delay(0.2 * i), fadeOut(0.2), fadeIn(0.2), delay(0.2 * (3 - i)))));
    auto& close = ui.need<Button>("default_close");
    close.setVisible(skip != nullptr);
    close.onClick(skip);
    mark.setOpacity(0);
    mark.run(sequence(delay(kPatience), fadeIn(0.2)));
}

LoadingMark::~LoadingMark()
{
    if (mark_) mark_->removeFromParent();
}

void LoadingMark::giveWay()
{
    while (Node* mark = Stage::shared().overlay().find(kName)) mark->removeFromParent();
}

bool LoadingMark::isAwaited() const
{
    return scene_.get() == Stage::shared().scene();
}

void LoadingMark::setProgress(double percent)
{
    // An owner may go on reporting progress after giveWay has taken the cover away.
    if (!mark_) return;
    Node& progress = mark_->need("common_download_loading.progress_node");
    // The constructor hides this part, so a wait that never reports progress shows no bar.
    progress.setVisible(true);
    progress.need<SpriteBar>("progress_bar").setPercentage(percent);
    progress.need<Label>("progress_label").setText(format("%.0f%%", percent));
}
