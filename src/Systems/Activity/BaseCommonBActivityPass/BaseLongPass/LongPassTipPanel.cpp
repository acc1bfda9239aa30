/*
 * Shows and hides the panel through one toggle, which both a touch and the automatic close call.
 * The state decides which way the toggle goes, and the end of each animation settles it.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/LongPassTipPanel.h"

#include "engine/widgets/Button.h"
#include "src/UI/ActionTools.h"

#include <utility>

LongPassTipPanel::LongPassTipPanel(Node& panel) : panel_(panel)
{
    panel_.setVisible(false);
    auto& area = panel_.need<Button>("Button_Click");
    area.setSwallows(false);
    area.onTouch([this](Button::Phase phase, const Touch&) {
        if (phase == Button::Phase::Began) changeTipNodeShowHide();
    });
}

void LongPassTipPanel::changeTipNodeShowHide()
{
    // This tag lets a close by touch stop the pending timer, which would otherwise toggle the
    // panel again later.
    constexpr int kAutoClose = 1001;
    if (opener_) opener_->setVisible(false);
    // A call during an animation finds CHANGING, puts the same value back and enters neither
    // branch.
    State before = std::exchange(state_, State::CHANGING);
    if (before == State::CLOSE) {
        ActionTools::scaleShow(panel_, 0, 0.3, [this] { state_ = State::OPEN; });
        panel_.run(sequence(delay(5), call([this] { changeTipNodeShowHide(); })), kAutoClose);
    } else if (before == State::OPEN) {
        panel_.stop(kAutoClose);
        ActionTools::scaleHide(panel_, 0, 0.2, [this] {
            state_ = State::CLOSE;
            if (opener_) opener_->setVisible(true);
        });
    }
}
