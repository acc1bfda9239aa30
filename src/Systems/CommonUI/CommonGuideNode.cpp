/*
 * Runs one tutorial step at a time. startGuide() ends the step before, lifts the nodes to
 * highlight into `content`, builds the step's layout there and sets the timer. A tap or the timer
 * then leads to endGuide(), which undoes all this and calls the callback.
 */
#include "src/Systems/CommonUI/CommonGuideNode.h"

#include "engine/scene/LateTap.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/HControllers/Jukebox.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/HandsFree.h"

#include <cmath>

CommonGuideNode::CommonGuideNode(std::string origin_path) : origin_path_(std::move(origin_path))
{
    CreatorUITools::getInstance().createUi("commonUi/ui/guide_node", *this);
    setVisible(false);
    for (const char* button : {"guide_mask", "guide_btn", "dynamic_btn"}) {
        need<Button>(button).setFeedback(Button::Feedback::None);
        need<Button>(button).onClick([this] {
            // Taps do nothing as long as the lifted nodes count as new.
            if (!lifted_.isNew()) endGuide();
        });
    }
}

void CommonGuideNode::startGuide(const Guide& guide)
{
    // Must come before the new callback is stored, or the new one would be called for the old
    // guide.
    endGuide();
    callback_ = guide.callback;
    setVisible(true);
    need("guide_mask").setOpacity(guide.mask_opacity);
    for (const Handle<Node>& node : guide.node_list)
        if (node) lifted_.lift(*node, content());
    std::string layout =
        guide.ui_file.empty() ? origin_path_ + "/ui/guide" + std::to_string(guide.step) : guide.ui_file;
    Node& step = content().add(CreatorUITools::getInstance().createUi(layout));
    Jukebox::playMusic("side_bar_popups_open");
    if (guide.show_func)
        guide.show_func(step);
    else
        ActionTools::scaleShow(step);
    countDown(guide);
}

void CommonGuideNode::countDown(const Guide& guide)
{
    if (guide.delay_time <= 0) return;
    // Only a guide with a visible countdown has its time set by patience(); others wait for
    // delay_time as it is.
    double seconds = guide.count_down_pos ? HandsFree::patience(*this, guide.delay_time) : guide.delay_time;
    run(sequence(delay(seconds), call([this] {
                     LateTap::onClose();
                     endGuide();
                 })));
    if (!guide.count_down_pos) return;
    auto& number = content().add(std::make_shared<Label>("commonfonts/Glober_Heavy.ttf", 40));
    number.setName("guideCountDown");
    number.setAlign(HAlign::Center, VAlign::Center);
    number.setPosition(guide.count_down_pos());
    number.run(progress(seconds, seconds, 0, [&number](double left) {
        // Rounded up: 4.2 seconds left show as "5s".
        number.setText(std::to_string(static_cast<int>(std::ceil(left))) + "s");
    }));
}

void CommonGuideNode::endGuide()
{
    // Also stops the timer, which could otherwise end a later guide.
    stopAll();
    setVisible(false);
    // The lifted nodes have to leave `content` before it is emptied.
    lifted_.putBack();
    content().removeAllChildren();
    // The member is emptied before the call, so the callback may itself start the next guide.
    std::exchange(callback_, {})();
}
