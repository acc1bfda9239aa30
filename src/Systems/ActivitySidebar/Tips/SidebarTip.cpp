/*
 * Fills the common bubble from the activity's look, with the caller's data taking precedence for
 * the title and the line. The bar and the sentence share one space, so a change to either fits the
 * sentence again.
 */
#include "src/Systems/ActivitySidebar/Tips/SidebarTip.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Gauge.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Activity/Generic/ActivityLook.h"
#include "src/UI/CreatorUITools.h"

SidebarTip::SidebarTip(std::string_view activityName, const Value& data)
{
    CreatorUITools::getInstance().createUi("sidebar/ui/sidebar_tip", *this);
    ActivityLook look = ActivityLook::of(activityName);
    need("root.ground").setColor(look.light);
    need<Sprite>("root.motif").setPicture(ActivityLook::pictureOf(look.motif));
    need("root.motif")
        .run(forever(
            sequence(eased(ease::sineInOut, rotateTo(0.9, 5)), eased(ease::sineInOut, rotateTo(0.9, -5)))));
    need<Label>("root.title").setText(data["title"].text(look.title));
    setProgress(data["progress"].number(), data["target"].number());
    setLine(data["line"].text(look.line));
}

void SidebarTip::setLine(std::string_view text)
{
    need<Label>("root.line").setText(text);
    fitLine();
}

void SidebarTip::setProgress(double progress, double target)
{
    need("root.progress").setVisible(target > 0);
    // The fit reads whether the bar is visible, so it comes after setVisible, and before the
    // return because a hidden bar frees space too.
    fitLine();
    if (target <= 0) return;
    need<Gauge>("root.progress.bar").progressTo(0.5, 100 * progress / target);
    need<Label>("root.progress.count")
        .setText(FONTS::formatByCount(progress, 7) + " / " + FONTS::formatByCount(target, 7));
}

void SidebarTip::fitLine()
{
    constexpr float kLargest = 26, kSmallest = 18, kTop = 24, kBottom = -64, kAboveBar = -28;
    // The room is 24 + 28 = 52 above a bar and 24 + 64 = 88 without one.
    float room = kTop - (need("root.progress").isVisible() ? kAboveBar : kBottom);
    auto& line = need<Label>("root.line");
    line.setPosition(line.x(), kTop - room / 2);
    // Two lines above a bar need 2 * 28 = 56 at size 26, which is over 52, but 2 * 26 = 52 at size
    // 24, which fits. A text that fits at no size stays at 18.
    for (float size = kLargest; size >= kSmallest; size -= 2) {
        line.setFontSize(size);
        line.setLineHeight(size + 2);
        if (static_cast<float>(line.lineCount()) * (size + 2) <= room) break;
    }
}
