/*
 * Drives the scrolling list of set lines and curtains. readLines() takes the counts from
 * CollectionControl, and bind() turns a line number into what its cell shows. Events that change
 * the data end in updateSet(), which rebinds cells in place while the number of lines holds. The
 * unlock list overrides the controller's lock state for the tiles, and scrolling asks for
 * thumbnails only after start().
 */
#include "src/Systems/Collection/Album/AlbumSetList.h"

#include "engine/widgets/ListView.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Collection/Album/CollectionLineItem.h"
#include "src/Systems/Collection/Album/CollectionMainDialog.h"
#include "src/Systems/Collection/CollectionControl.h"

#include <cmath>

namespace {

constexpr float kAboveLines = 40, kBetweenLines = 48, kBelowLines = 120;
constexpr float kLineStep = CollectionLineItem::kSize.height + kBetweenLines;

// One set that is incomplete, or complete without its decoration, makes the whole line count as
// not done.
bool isLineDone(int line)
{
    const auto& control = CollectionControl::getInstance();
    for (int set = CollectionConfig::firstSetOfLine(line); CollectionConfig::lineOfSet(set) == line; ++set)
        if (!control.isSetCompleted(set) || !control.isCompletedDecoration(set)) return false;
    return true;
}

} // namespace

AlbumSetList::AlbumSetList(CollectionMainDialog& album)
    : album_(album), list_(album.root().need<ListView>("node_set"))
{
    list_.setSpacing(kAboveLines, kBelowLines, kBetweenLines);
    list_.setRows(readLines(), CollectionLineItem::kSize.height,
                  [this](int line, std::shared_ptr<Node> cell) { return makeCell(line, std::move(cell)); });
    list_.onMoved([this] { requestVisibleThumbnails(); });

    using namespace EVENTNAMES::COLLECTION;
    auto on = [this](const char* event, EventCenter::Listener listener) {
        EventCenter::registerObjectEvent(event, std::move(listener), *this);
    };
    for (const char* event : {ON_CONSUME_WILD_CARD, UPDATE_MAIN, ON_GET_NEW_CARD, UNLOCK_SYSTEM})
        on(event, [this](const Value&) { updateSet(); });
    on(UPDATE_FROM_GIFT, [](const Value& data) {
        if (data["set_idx"]) EventCenter::pushEvent(UPDATE_SINGLE_SET, {{"set_idx", data["set_idx"]}});
    });
    on(UPDATE_SET_DATA, [this](const Value& data) {
        // The entry is set to false, not erased: isShownLocked() goes on treating the set as open,
        // while isNewlyUnlocked() stops reporting it.
        auto seen = unlockList_.find(static_cast<int>(data["set_idx"].integer()));
        if (seen != unlockList_.end()) seen->second = false;
    });
}

void AlbumSetList::setHeight(float height)
{
    list_.setSize({CollectionLineItem::kSize.width, height});
}

// --- Lines ---

int AlbumSetList::readLines()
{
    const auto& control = CollectionControl::getInstance();
    int sets = std::min(control.getSetMaxCount(), static_cast<int>(control.getData()["album"].count()));
    // Integer division drops a group that is not full: at three sets a line, 17 sets give 5 lines.
    setLines_ = sets / CollectionConfig::SET_COUNT_EACH_LINE;
    curtains_ = control.getPreviewOpenInfo();
    return setLines_ + static_cast<int>(curtains_.size());
}

std::shared_ptr<Node> AlbumSetList::makeCell(int line, std::shared_ptr<Node> cell)
{
    if (!cell) cell = std::make_shared<CollectionLineItem>(album_);
    bind(static_cast<CollectionLineItem&>(*cell), line);
    return cell;
}

void AlbumSetList::bind(CollectionLineItem& item, int line)
{
    int curtain = line - setLines_;
    item.updateNode({.index = line,
                     .open_date = curtain > 0 ? curtains_[static_cast<size_t>(curtain - 1)].open_date : "",
                     .isLast = curtain == std::ssize(curtains_)});
}

CollectionLineItem* AlbumSetList::findLine(int line) const
{
    return static_cast<CollectionLineItem*>(list_.cellAt(line));
}

void AlbumSetList::updateSet()
{
    int lines = readLines();
    if (lines != list_.rowCount()) return list_.setRowCount(lines);
    // A reload would take back a line that a guide has lifted.
    for (int line = 1; line <= lines; ++line)
        if (CollectionLineItem* item = findLine(line)) bind(*item, line);
}

// --- Unlocks ---

void AlbumSetList::unlockLine(int line)
{
    // The entries must stand before the event goes out, because the tiles read them when their
    // animation ends.
    for (int set = CollectionConfig::firstSetOfLine(line); CollectionConfig::lineOfSet(set) == line; ++set)
        unlockList_[set] = true;
    EventCenter::pushEvent(EVENTNAMES::COLLECTION::PLAY_UNLOCK_ANI, {{"line", line}});
}

bool AlbumSetList::isShownLocked(int set_idx) const
{
    return !unlockList_.contains(set_idx) && CollectionControl::getInstance().isSetLocked(set_idx, true);
}

bool AlbumSetList::isNewlyUnlocked(int set_idx) const
{
    auto found = unlockList_.find(set_idx);
    return found != unlockList_.end() && found->second;
}

// --- Scrolling ---

void AlbumSetList::start()
{
    auto& control = CollectionControl::getInstance();
    scrollToInitLine();
    // Set after the first scroll, so that moves caused by that scroll request nothing.
    scrollReady_ = true;
    control.forgetVisibleRange();
    requestVisibleThumbnails();
    control.downloadThumbnails();
}

void AlbumSetList::scrollToLine(int line, double duration, std::function<void()> arrived)
{
    list_.scrollToRow(std::max(1, std::min(line, list_.rowCount())), duration);
    if (arrived) list_.run(sequence(delay(duration + 1 / 60.0), call(std::move(arrived))));
}

void AlbumSetList::scrollToInitLine()
{
    auto& control = CollectionControl::getInstance();
    if (!control.isGuideFinished(GuideType::card) || control.isCanUnlockNewSet().last > 0) return;
    // Stops at the first unfinished line or, if all sets are done, at the first curtain. With
    // neither, the list is not scrolled.
    for (int line = 1; line <= list_.rowCount(); ++line)
        if (line > setLines_ || !isLineDone(line)) return scrollToLine(line, 0);
}

void AlbumSetList::requestVisibleThumbnails()
{
    if (!scrollReady_) return;
    int first = static_cast<int>(std::floor(list_.offset() / kLineStep)) + 1;
    CollectionControl::getInstance().downloadThumbnailsByVisibleRange(first, first + 5);
}
