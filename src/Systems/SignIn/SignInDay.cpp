/*
 * Builds a calendar cell in one go: the state decides the marks, the caption and the opacity, and
 * the width decides the size and how the rewards are spaced. Nothing here changes the state later,
 * so SignInDialog makes new cells when its data changes.
 */
#include "src/Systems/SignIn/SignInDay.h"

#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"

SignInDay::SignInDay(int day, const Value& reward, State state, bool isWide)
{
    // SignInDialog finds today's cell by this name.
    setName("day_" + std::to_string(day));
    Node& root = add(CreatorUITools::getInstance().createUi("activity_common/ui/sign_in_day")).need("root");
    Size size = isWide ? kWideSize : kSize;
    for (const char* part : {"card", "today"}) root.need(part).setSize(size);
    root.need("today").setVisible(state == State::Waiting);
    root.need("chest").setVisible(isWide);
    root.need("check").setVisible(state == State::Collected);
    root.need("missed").setVisible(state == State::Missed);
    root.need<Label>("caption").setText(state == State::Waiting ? "TODAY" : "DAY " + std::to_string(day));

    Node& prizes = root.need("prizes");
    Rewards rewards = Rewards::described(reward);
    root.need("glow").setVisible(state == State::Waiting && rewards.size() == 1); // else it shines on the gap
    // Two cells of 112 that overlap by 24 take exactly 200.
    CommonRewardLayout::Style row = {.cell = {.size = 112}, .spacing = -24, .maxWidth = 200}; // two fit a day
    if (isWide) row = {.cell = {.size = 132}, .spacing = 30, .maxWidth = 330};
    CommonRewardLayout::fill(prizes, rewards, row);
    // The chest keeps its place while these parts move to the right.
    if (isWide)
        for (const char* part : {"prizes", "caption", "check", "missed", "glow"})
            root.need(part).setPosition(root.need(part).position() + Vec2{90, 0});
    // Days that are waiting or ahead keep their full opacity.
    if (state == State::Collected) prizes.setOpacity(190);
    if (state == State::Missed || state == State::TooEarly) prizes.setOpacity(110);
    if (state == State::Waiting) ActionTools::respirationNode(prizes);
}

// Does not make the mark visible, so the cell must have been built as Collected.
void SignInDay::playStamp()
{
    Node& check = need("sign_in_day.root.check");
    check.setScale(2.4f);
    check.run(eased(ease::backOut, scaleTo(0.35, 1)));
}
