/*
 * Fills a scrolling strip with tabs built from captions, spaces them, marks one and takes one out
 * with an animation. tap_list holds the tabs in their order on screen, and arrange() derives
 * positions, names and the toggle group's buttons from it, so each change to the list is followed
 * by arrange(). Callers count tabs from 1, hence the minus one at each lookup; a number outside
 * the list makes at() throw.
 */
#include "src/Systems/Activity/ActivityCenter/ActivityCenterTabs.h"

#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/UI/CreatorUI/CreatorToggleBtn.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/RedPointTools.h"
#include "src/UI/SpineTools.h"

#include <algorithm>
#include <utility>

namespace {

constexpr float tap_per_cell = 187;
constexpr Size kTabStrip{720, 110};

/// The server writes a line break as a backslash and an n. A long caption without one breaks near its middle.
std::string onTwoLines(std::string caption)
{
    constexpr size_t kLongestLine = 12;
    for (size_t at; (at = caption.find("\\n")) != caption.npos;) caption.replace(at, 2, "\n");
    // The limit counts bytes, so a caption of exactly 12 stays on one line. An empty caption
    // becomes "New".
    if (caption.size() <= kLongestLine || caption.find('\n') != caption.npos)
        return caption.empty() ? "New" : caption;
    size_t middle = caption.size() / 2, before = caption.rfind(' ', middle),
           after = caption.find(' ', middle);
    // The space nearer to the middle wins, and the one before it on a tie. "Faster Speed Of Spin"
    // has its middle at 10 and spaces at 6 and 12, so it breaks after "Speed". Without a space,
    // nothing changes.
    size_t at = before == caption.npos || (after != caption.npos && after - middle < middle - before)
                    ? after
                    : before;
    if (at != caption.npos) caption[at] = '\n';
    return caption;
}

} // namespace

ActivityCenterTabs::ActivityCenterTabs(std::function<void(int tap)> chosen)
    : ScrollView(Axis::Horizontal), chosen_(std::move(chosen)),
      toggles_(content().attach(std::make_shared<CreatorToggleBtn>()))
{
    setName("toggle_list");
    setSize(kTabStrip);
}

void ActivityCenterTabs::setTabs(const std::vector<std::string>& captions)
{
    content().removeAllChildren();
    tap_list.clear();
    for (const std::string& caption : captions) {
        Node& tab =
            content().add(CreatorUITools::getInstance().createUi("activity_center/ui/activity_toggle"));
        tab.need<Label>("toggle_btn.activity_name").setText(onTwoLines(caption));
        tap_list.emplace_back(tab);
    }
    arrange(0);
}

/// Few tabs stand in the middle. Four stand a little closer, so that they fit.
void ActivityCenterTabs::arrange(double seconds)
{
    // At a width of 720, four tabs get 180 each, since 4 * 187 = 748 would not fit.
    float pitch = tap_list.size() == 4 ? width() / 4 : tap_per_cell;
    float whole = pitch * static_cast<float>(tap_list.size());
    setContentSize({whole, height()});
    std::vector<Button*> buttons;
    // Three tabs take 561 of 720, so the first stands at 79.5 + 93.5 = 173.
    float x = std::max(0.0f, width() - whole) / 2 + pitch / 2;
    for (const auto& tab : tap_list) {
        Vec2 place{std::exchange(x, x + pitch), height() / 2};
        seconds > 0 ? tab->run(moveTo(seconds, place)) : tab->setPosition(place);
        buttons.push_back(&tab->need<Button>("toggle_btn"));
        // The tab is already counted here, so only the last one hides its line.
        tab->need("line").setVisible(buttons.size() < tap_list.size());
        tab->setName("tab_" + std::to_string(buttons.size()));
    }
    toggles_.reload({.toggles = buttons, .chosen = chosen_});
}

void ActivityCenterTabs::select(int tap)
{
    toggles_.toggleBtnClicked(tap, true);
    // Offsets between these two show both neighbours. For tab 5 at a width of 720 they are 402 and
    // 561, so a strip at 0 scrolls to 402, as far as range() allows.
    float least = tap_per_cell * static_cast<float>(tap + 1) - width(),
          most = tap_per_cell * static_cast<float>(tap - 2);
    float wanted = std::clamp(std::max(least, std::min(offset(), most)), 0.0f, range());
    if (wanted != offset()) scrollTo(wanted, 0.3, ease::quadInOut);
}

void ActivityCenterTabs::setRed(int tap, bool isRed)
{
    RedPointTools::updateCommonRedSpine(tap_list.at(tap - 1)->need("red_point_node"), isRed, 0.7f);
}

void ActivityCenterTabs::enableTabs(bool isEnabled)
{
    toggles_.setEnable(isEnabled);
}

void ActivityCenterTabs::removeTab(int tap, std::function<void()> gone)
{
    Node& tab = *tap_list.at(tap - 1);
    auto burst = [&tab](const char* animation, int zOrder) {
        return call([&tab, animation, zOrder] {
            SpineTools::addSpineAnimation(
                tab,
                {.file = "activity_center/spines/hdzx/hdzx", .animateName = animation, .zOrder = zOrder});
        });
    };
    // Ends a move that arrange() may have left running on this tab.
    tab.stopAll();
    tab.run(sequence(burst("animation", 99), delay(0.67), scaleTo(0.06, 0.91f), burst("animation2", 100),
                     scaleTo(0.1, 1.12f), scaleTo(0.34, 0), call([this, &tab, gone = std::move(gone)] {
                         // Until now the tab has kept its number. It leaves the list before
                         // arrange(), so that the others are renumbered and close the gap.
                         std::erase(tap_list, Handle<Node>(tab));
                         arrange(0.3);
                         gone();
                     }),
                     removeSelf()));
}
