/*
 * Builds a sidebar icon from an activity's name: its motif and colour, then either its unlock
 * level or the time left. Changes of level, data or day run the same refresh again, so the icon
 * needs no rebuild when it unlocks. Prepared tokens are only counts until onSidebarAction takes
 * them and plays their flights. Landings go through onFlyTokenEnd, where a subclass can refresh
 * its numbers, and the action's callback waits for the last flight.
 */
#include "src/Systems/ActivitySidebar/TipItems/SidebarItem.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/Generic/ActivityLook.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/UI/Banner.h"
#include "src/UI/Labels/CountDownLabel.h"

namespace {

const ClassRegistry::Entry genericSidebarItem("Systems/Activity/Generic/SidebarItem", [](const Value& told,
                                                                                         const Once<>&) {
    return std::make_shared<SidebarItem>(told["activity_name"].text());
});

/// They belong to the posters' package. Without it the icon can be used all the same.
void showMotifs(Node& icon, const std::string& activity)
{
    ActivityLook look = ActivityLook::of(activity);
    std::string picture = ActivityLook::pictureOf(look.motif);
    // Only the first motif is looked for. If its file is absent, the loading picture stands in for
    // it and the second motif is hidden.
    bool isHere = Files::exists(picture);
    icon.need("ground").setColor(look.light);
    icon.need<Sprite>("motif").setPicture(isHere ? picture : "#sidebar/textures/sidebar/tips_loading.png");
    icon.need("second_motif").setVisible(isHere);
    if (isHere) icon.need<Sprite>("second_motif").setPicture(ActivityLook::pictureOf(look.secondMotif));
}

} // namespace

SidebarItem::SidebarItem(std::string name)
    : BaseTipItem("sidebar/ui/sidebar_item"), activityName(std::move(name))
{
    showMotifs(root(), activityName);
    showLockOrTime();
    // Its own object, since a subclass may listen to the same events.
    for (const char* event :
         {EVENTNAMES::USER::LEVEL, EVENTNAMES::ACTIVITY_C::UPDATE_DATA, EVENTNAMES::LOBBY::REFRESH_DAY})
        EventCenter::registerObjectEvent(
            event,
            [this](const Value&) {
                showLockOrTime();
                updateBaseRedPoint();
            },
            root().need("ground"));
    // An icon built before the posters' package arrived shows the loading picture until this swaps
    // the motifs in.
    EventCenter::registerObjectEvent(
        EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS,
        [this](const Value& package) {
            if (package["down_key"] == "activity_common") showMotifs(root(), activityName);
        },
        root().need("ground"));
}

bool SidebarItem::_isUnlock() const
{
    // What the registry hides has no level to wait for; its row decides how long the icon stays.
    return ActivityQueries::isActivityUnlockedByName(activityName) ||
           ActivityQueries::getActivityUnlockLevel(activityName) == ActivityConfigEntry::kHidden;
}

void SidebarItem::setCaption(std::string_view text)
{
    // The countdown stops first, or its next tick would write over the text.
    auto& label = root().need<Label>("time_node.time_label");
    CountDownLabel::stop(label);
    label.setText(text);
    root().need("time_node.bg").setVisible(!text.empty());
}

void SidebarItem::showLockOrTime()
{
    auto& hub = ActivityCenterControl::getInstance();
    // The qualified call keeps a subclass's own _isUnlock out of the drawing; a tap does ask the
    // override.
    bool isLocked = !SidebarItem::_isUnlock();
    root().need("lock").setVisible(isLocked);
    for (const char* part : {"ground", "motif", "second_motif"}) root().need(part).setGrey(isLocked);
    if (isLocked) return setCaption(format("LV. %.0f", hub.getActivityUnlockLevel(activityName)));
    if (hub.getActivityLeftTime(activityName) <= 0) return;
    root().need("time_node.bg").setVisible(true);
    // The function holds a copy of the name and not the icon, so it needs nothing of this object
    // when the label asks for the time.
    CountDownLabel::start(root().need<Label>("time_node.time_label"),
                          [&hub, name = activityName] { return hub.getActivityLeftTime(name); });
}

void SidebarItem::on_enter_btn_clicked()
{
    auto& hub = ActivityCenterControl::getInstance();
    const ActivityConfigEntry* entry = hub.getActivityConfig(activityName);
    if (!entry) return;
    if (!_isUnlock())
        return Banner::show(format("%s opens at level %.0f.", ActivityLook::of(activityName).title.c_str(),
                                   entry->unlockLevel()));
    entry->touch(
        {.params = {{"from", "sidebar"}, {"act_id", entry->id()}}, .slot = hub.getActivityData(entry->id())});
}

// --- Fly-ins ---

void SidebarItem::flyToken(const FlyItem& prize, const Once<>& callback)
{
    // onFlyTokenEnd runs before the callback, so the icon's numbers are refreshed by the time the
    // caller goes on.
    constexpr double kTimeToRead = 0.7;
    jumpFlyItem(kTimeToRead, createRewardItem(prize), [this, callback] {
        onFlyTokenEnd();
        callback();
    });
}

void SidebarItem::onSidebarAction(Once<> callback)
{
    // Here nothing plays, and the prepared counts stay as they are.
    if (isTemp) return callback();
    // Two branches run side by side: the jump-in, and the reels followed by the challenge. Each
    // must call this once. The count is shared because the function is copied into both, and the
    // second call, which brings it from 1 to 0, ends the action.
    auto oneEnded = [callback, playing = std::make_shared<int>(2)] {
        if (--*playing == 0) callback();
    };
    // Taking the counts sets them to 0, so a later action does not play the same tokens again.
    double beside = std::exchange(jumpTokens_, 0), fromReels = std::exchange(reelTokens_, 0);
    std::string key = std::to_string(ActivityQueries::getActivityID(activityName)) + "_token";
    // With 0 beside and 5 from the reels, this branch ends at once; the other shows "+5" on
    // landing and ends when the challenge's flight does.
    beside > 0 ? flyToken({key, beside}, oneEnded) : oneEnded();
    if (fromReels <= 0) return flyFromChallenge(oneEnded);
    collectBActivityToken({IconFlights::tokenPictureOf(activityName)}, [this, fromReels, oneEnded] {
        onFlyTokenEnd();
        showGain(fromReels);
        flyFromChallenge(oneEnded);
    });
}

void SidebarItem::challengeFlyCallback(const ChallengeFlight& landed)
{
    onFlyTokenEnd();
    showGain(landed.delta_count);
}

std::string SidebarItem::gainText(double tokens)
{
    return "+" + FONTS::format(tokens, true);
}

// Each landing adds a label of its own, which removes itself after 0.4 + 0.7 + 0.3 = 1.4 seconds,
// so two gains can be on screen together.
void SidebarItem::showGain(double tokens)
{
    auto& gain = add(std::make_shared<Label>("commonfonts/Glober_Heavy.ttf", 38), 10);
    gain.setName("gain");
    gain.setText(gainText(tokens));
    gain.setColor(Color::hex(0xFFE08A));
    gain.setOutline(Color::hex(0x140B2E), 4);
    gain.setPosition(root().position());
    gain.run(sequence(eased(ease::backOut, moveBy(0.4, {0, 24})), delay(0.7), fadeOut(0.3), removeSelf()));
}

// A stopped flight no longer reports its landing, so the numbers are refreshed here instead.
void SidebarItem::stopSidebarAction()
{
    stopFlyFromChallenge();
    stopCollectBActivityToken();
    stopJumpFlyItem();
    updateWithData();
}
