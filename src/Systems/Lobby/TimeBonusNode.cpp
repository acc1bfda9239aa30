/*
 * Builds a bonus button from the given layout and redraws it twice a second from the shared
 * control, so it keeps no copy of the time. A tap collects when no time is left, and otherwise
 * opens a tip that counts down both the bonus and the VIP boost. A layout may lack one of the
 * buttons or the tip's anchor.
 */
#include "src/Systems/Lobby/TimeBonusNode.h"

#include "engine/scene/Screen.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Gauge.h"
#include "src/Common/ServerClock.h"
#include "src/Systems/CashBonus/TimeBonusControl.h"
#include "src/Systems/CommonUI/TipBubble.h"
#include "src/Systems/VIP/VIPController.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"

TimeBonusNode::TimeBonusNode(std::string_view layout)
{
    setName("time_bonus");
    CreatorUITools::getInstance().createUi(layout, *this);
    Node& root = need("root");
    for (const char* path : {"root.btn_collect", "root.enter_btn"})
        if (auto* button = find<Button>(path)) {
            button->setPressedNode(root);
            button->onClick([this] {
                auto& control = TimeBonusControl::getInstance();
                control.secondsLeft() > 0 ? showWait() : control.collect();
                // Shows the effect of the tap at once instead of at the next tick, up to half a
                // second later.
                refresh();
            });
        }
    root.need("sprt_vboost").setVisible(false); // in grey it says nothing to a player without the boost
    ActionTools::respirationNode(root.need("sprt_collect"));
    refresh();
    run(forever(sequence(delay(0.5), call([this] { refresh(); }))));
}

void TimeBonusNode::showWait()
{
    constexpr float kAboveCoins = 92, kPointerToMiddle = 74, kTipHeight = 138;
    Node* anchor = find("root.tip_node");
    Vec2 point = anchor ? anchor->position() : Vec2{0, kAboveCoins};
    // `fromWorld` turns the screen's top edge into this node's coordinates, and the point is kept
    // one tip's height below it: with the edge at 600 it lies at 462 at most.
    point.y = std::min(point.y, fromWorld({0, Screen::height()}).y - kTipHeight);
    Node& tip = TipBubble::show(*this, "header_footer_v2/style1/ui/setting_time_bonus_tip", point);
    tip.setPosition(0, kPointerToMiddle);
    const auto& vip = VIPController::getInstance();
    Node& boost = tip.need("node_booster");
    boost.setVisible(vip.isVipBoostAvailable());
    for (const char* part : {"frame", "label_countdown"}) boost.need(part).setVisible(true);
    auto count = [&vip, &bonusTime = tip.need<Label>("not_collect.label_countdown"),
                  &boostTime = boost.need<Label>("label_countdown")] {
        bonusTime.setText(ServerClock::formatTime(TimeBonusControl::getInstance().secondsLeft()));
        boostTime.setText(CountDownLabel::text(ServerClock::getTsLeftTimeNew(vip.getVipBoostEndTs())));
    };
    // The repeated action waits half a second first, so without this call the labels would open
    // with the layout's own text.
    count();
    // Run by the tip, because `count` holds references to labels inside it.
    tip.run(forever(sequence(delay(0.5), call(count))));
}

void TimeBonusNode::refresh()
{
    const auto& control = TimeBonusControl::getInstance();
    Node& root = need("root");
    double left = control.secondsLeft();
    bool isReady = left <= 0;
    root.need("spine_vboost").setVisible(VIPController::getInstance().isVipBoostAvailable());
    root.need("time_node").setVisible(!isReady);
    root.need<Label>("time_node.label_time").setText(ServerClock::formatTime(left));
    root.need<Gauge>("progress_node.progress_bar").setPercentage(control.share() * 100);
    root.need("progress_node.progress_green_bar").setVisible(isReady);
    root.need("sprt_collect").setVisible(isReady);
    root.need("sprt_collect").setOpacity(control.isClaiming() ? 90 : 255); // until the answer is there
}
