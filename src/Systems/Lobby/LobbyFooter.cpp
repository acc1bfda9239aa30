/*
 * Builds the bar out of layouts and keeps it up to date. The constructor loads the bar, puts the
 * time bonus into it, drops the features that are not present and shares the rest between the two
 * sides. addSide works out the places along a side, and addEntry makes the button for each. Locks,
 * badges and the download progress then follow events; their handlers are registered with the
 * entry's node and also called once directly, so that an entry is right before its first event.
 */
#include "src/Systems/Lobby/LobbyFooter.h"

#include "engine/core/Text.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/CashBonus/TimeBonusControl.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/CommonUI/Features.h"
#include "src/Systems/Inbox/InboxControl.h"
#include "src/Systems/Lobby/TimeBonusNode.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/RedPointTools.h"

// The last three are paths to nodes inside the entry's layout. All are plain pointers to literals,
// so a copy stays valid after the constructor's list is gone.
struct LobbyFooter::Entry {
    const char* feature;
    const char* layout;
    const char* button;
    const char* icon;
    const char* lock = nullptr; // of a feature that needs a level
};

namespace {

constexpr const char* kLayouts = "header_footer_v2/style1/ui/";
constexpr float kBelowScreen = 19.39f; // the layout's origin
constexpr float kSideMiddle = 257, kEntryWidth = 104, kHeight = 62;

/// Keeps the count of what can be collected on the entry, and the progress of the main screen's download.
void followAchievements(Node& entry)
{
    namespace events = EVENTNAMES::ACHIEVEMENT;
    auto update = [&entry](const Value&) {
        auto& achievements = AchievementController::getInstance();
        bool isOpen = achievements.isAvailable();
        double percent = achievements.getDownloadProgress();
        RedPointTools::updateCommonRedCount(entry.need("red_point"),
                                            isOpen ? achievements.getAchievementRedCount() : 0);
        // Shown only strictly between 0 and 100, so neither a download that has not begun nor a
        // finished one leaves a number on the entry.
        auto& progress = entry.need<Label>("download_progress");
        progress.setVisible(isOpen && percent > 0 && percent < 100);
        progress.setText(format("%.0f%%", percent));
    };
    for (const char* event :
         {events::ON_RED_POINT_UPDATE, events::ON_DOWNLOADING, events::ON_DOWNLOAD_FINISH})
        EventCenter::registerObjectEvent(event, update, entry);
    update({});
}

/// Keeps the count of waiting packs and gifts on the entry.
void followCollection(Node& entry)
{
    // The badge is looked up once and kept as a pointer. It is part of the entry that the handler
    // is registered with, so it must not be replaced on its own.
    auto update = [badge = &entry.need("red_point")](const Value&) {
        RedPointTools::updateCommonRedCount(*badge, CollectionControl::getInstance().getRedCount());
    };
    EventCenter::registerObjectEvent(EVENTNAMES::HEADER::REFRESH_TIME, update, entry);
    update({});
}

} // namespace

LobbyFooter::LobbyFooter()
{
    setName("footer");
    CreatorUITools::getInstance().createUi(std::string(kLayouts) + "footer", *this);
    // Done before the bonus and the entries are added: these move along with the parents they are
    // put into and must not be shifted a second time.
    for (const auto& part : children()) part->setPosition(part->position() + Vec2{0, -kBelowScreen});
    need("bonus_place").add(std::make_shared<TimeBonusNode>(std::string(kLayouts) + "cash_bonus_node"));

    std::vector<Entry> entries = {
        {"inbox", "inbox_node", "btn_main", "btn_main"},
        {"events", "events_footer", "btn_main", "btn_main"},
        {"collection", "collection_node", "root.btn", "root.icon_bg", "root.lock"},
        {"achievements", "achieve_node", "btn", "btn", "lock"},
    };
    // Must come before the split, so that the sides are balanced by what is really shown.
    std::erase_if(entries, [](const Entry& entry) { return !Features::isPresent(entry.feature); });
    // Rounded up, so an odd one goes to the left: three entries give two and one, a single entry
    // leaves the right side empty.
    size_t onLeft = (entries.size() + 1) / 2;
    addSide(std::span(entries).first(onLeft), -kSideMiddle);
    addSide(std::span(entries).subspan(onLeft), kSideMiddle);
    // Searched with find, as an entry whose feature was dropped has no node here.
    if (Node* badge = find("boxes_node.inbox_node.red_node")) InboxControl::getInstance().showCountOn(*badge);
    if (Node* entry = find("boxes_node.achieve_node")) followAchievements(*entry);
    if (Node* entry = find("boxes_node.collection_node")) followCollection(*entry);

    // A side without entries explains the time bonus.
    constexpr double kHour = 3600;
    double hours = TimeBonusControl::getInstance().interval() / kHour;
    need("caption_left").setVisible(entries.empty());
    need("caption_right").setVisible(onLeft == entries.size() && hours > 0);
    // "%.3g" leaves out needless zeros: 14400 seconds read as 4, 5400 as 1.5.
    need<Label>("caption_right").setText(format("EVERY\n%.3g HOURS", hours));
}

void LobbyFooter::addSide(std::span<const Entry> entries, float middle)
{
    // Centres the row on `middle`. Two entries around -257 stand at -309 and -205, a single one at
    // -257 itself. The count becomes a float before 1 is taken off, as an unsigned 0 would wrap
    // around.
    float x = middle - kEntryWidth * (static_cast<float>(entries.size()) - 1) / 2;
    for (const Entry& entry : entries) {
        addEntry(entry, x);
        x += kEntryWidth;
    }
}

void LobbyFooter::addEntry(const Entry& entry, float x)
{
    Node& node =
        need("boxes_node").add(CreatorUITools::getInstance().createUi(std::string(kLayouts) + entry.layout));
    node.setPosition(x, kHeight);
    if (Node* tip = node.find("tip")) tip->setVisible(false); // it would hang below the screen
    // The entry is captured as a copy, since the handler runs long after the constructor's list is
    // gone.
    auto showLock = [&node, entry](const Value&) {
        bool isUnlocked = Features::isUnlocked(entry.feature);
        node.need(entry.icon).setColor(isUnlocked ? Color{255, 255, 255} : Color{150, 150, 150});
        if (entry.lock) node.need(entry.lock).setVisible(!isUnlocked);
    };
    // The reply to a spin that the player did not wait for can still bring a level.
    EventCenter::registerObjectEvent(EVENTNAMES::USER::LEVEL, showLock, node);
    showLock({});
    auto& button = node.need<Button>(entry.button);
    button.setPressedNode(node);
    button.onClick([feature = entry.feature] { Features::open(feature); });
}
