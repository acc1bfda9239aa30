/*
 * Shows the rules piece by piece, and takes them away as a whole. open() pops the parts up in turn
 * and then calls allowClosing(), while close() shrinks the content and ends in reset(), which
 * restores the hidden starting state for the next opening. isOpen_ makes repeated calls of either
 * harmless.
 */
#include "src/Systems/OutOfCoins/WheelRulesPanel.h"

#include "src/UI/BackKey.h"
#include "src/UI/UICommonButton.h"

#include <algorithm>
#include <utility>

namespace {

constexpr const char* kPoppingInTurn[] = {"title01", "tip1", "arrow1",     "tip2",
                                          "arrow2",  "tip3", "collect_btn"};
constexpr const char* kGrowingLast[] = {"extra_tip", "close_btn"};

} // namespace

WheelRulesPanel::WheelRulesPanel(Node& panel, std::function<void()> closing, std::function<void()> closed)
    : closing_(std::move(closing)), closed_(std::move(closed)), panel_(panel), dim_(panel.need("bg01")),
      content_(panel.need("content")),
      gotIt_(UICommonButton::create(content_.need("collect_btn"), {"GOT IT!", [this] { close(); }})),
      closeButton_(content_.need<Button>("close_btn"))
{
    panel.need<Button>("mask").setFeedback(Button::Feedback::None);
    closeButton_.mark("sound", "common_btn_close_music");
    closeButton_.onClick([this] { close(); });
    closeButton_.setTouchable(false);
    reset();
}

void WheelRulesPanel::open()
{
    constexpr double kStep = 0.3;
    if (std::exchange(isOpen_, true)) return;
    panel_.setVisible(true);
    BackKey::listen(panel_, [this] { close(); });
    dim_.run(fadeTo(0.15, 210));
    // The seven parts start at 0.15, 0.45 and so on up to 1.95 seconds, and closing by button is
    // allowed at 2.25. Another name in the list moves that by 0.3.
    double start = 0.15;
    for (const char* name : kPoppingInTurn) {
        content_.need(name).run(sequence(delay(start), eased(ease::sineInOut, scaleTo(kStep, 1.08f)),
                                         scaleTo(0.1, 0.94f), scaleTo(0.1, 1)));
        start += kStep;
    }
    content_.run(sequence(delay(start), call([this] { allowClosing(); })));
}

void WheelRulesPanel::allowClosing()
{
    gotIt_.setTouchable(true);
    closeButton_.setTouchable(true);
    for (const char* name : kGrowingLast) content_.need(name).run(scaleTo(0.2, 1));
}

void WheelRulesPanel::close()
{
    if (!std::exchange(isOpen_, false)) return;
    gotIt_.setTouchable(false);
    // The back key works from the start and can come before the buttons. Without this, the waiting
    // allowClosing() would still run on a panel that is closing.
    content_.stopAll();
    // The state is reset only after the shrinking, as reset() hides the panel at once. `closed_`
    // comes last, so its receiver finds the panel ready to open again.
    content_.run(sequence(scaleTo(0.1, 1.1f), scaleTo(0.3, 0), call([this] {
                              reset();
                              closed_();
                          })));
    dim_.run(fadeOut(0.4));
    closing_();
}

void WheelRulesPanel::reset()
{
    auto shrink = [this](const char* name) {
        content_.need(name).stopAll();
        content_.need(name).setScale(0);
    };
    std::ranges::for_each(kPoppingInTurn, shrink);
    std::ranges::for_each(kGrowingLast, shrink);
    dim_.stopAll();
    dim_.setOpacity(0);
    content_.setScale(1);
    panel_.setVisible(false);
    BackKey::ignore(panel_);
}
