/*
 * Runs the album's checks as steps on the album's node. New cards, newly opened sets and the end
 * of the tour all lead to onGetNewCard(), which waits for the win layer. checkNewCards() then
 * raises the mask and either unlocks lines first or goes straight to the header's checkGift(). The
 * header closes the round with endCheck(), or starts another with ON_GET_NEW_CARD.
 */
#include "src/Systems/Collection/Album/AlbumChecks.h"

#include "src/Event/EventCenter.h"
#include "src/Systems/Collection/Album/CollectionMainDialog.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/UI/Popup/OnScreen.h"

namespace {

constexpr int kCheckStepTag = 10003;
// A line has 1.67 seconds: 0.17 for the scroll and 1.5 for its unlocking before the next scroll.
constexpr double kScrollToUnlock = 10 / 60.0, kBetweenUnlocks = 100 / 60.0, kAfterUnlocks = 40 / 60.0;

} // namespace

AlbumChecks::AlbumChecks(CollectionMainDialog& album) : album_(album)
{
    EventCenter::registerObjectEvent(
        EVENTNAMES::COLLECTION::ON_GET_NEW_CARD,
        [this](const Value& data) {
            if (!data["hasWild"].boolean()) onGetNewCard();
        },
        *this);
    // Sets that have just opened may need no more cards than the player has.
    EventCenter::registerObjectEvent(
        EVENTNAMES::COLLECTION::UNLOCK_SYSTEM,
        [this](const Value&) {
            // During the tour this is left out, since onCloseSet() makes the check after it.
            auto& control = CollectionControl::getInstance();
            if (control.isGuideFinished(GuideType::card) && control.isCanUnlockNewSet().last > 0)
                onGetNewCard();
        },
        *this);
    EventCenter::registerObjectEvent(
        EVENTNAMES::COLLECTION::CLOSE_SET_DIALOG,
        [this](const Value& data) { onCloseSet(static_cast<int>(data["set_idx"].integer())); }, *this);
}

void AlbumChecks::after(double seconds, std::function<void()> step)
{
    // unlockLines() has several steps waiting under this tag at once, and stop() ends them
    // together.
    if (!album_.isHiding()) album_.run(sequence(delay(seconds), call(std::move(step))), kCheckStepTag);
}

void AlbumChecks::stop()
{
    album_.stop(kCheckStepTag);
    openFunction_.cancel();
}

bool AlbumChecks::endCheck()
{
    album_.setMask(album_.isHiding());
    // Read before the call, which uses the function up. Later rounds find nothing pending and
    // return false.
    bool wasPending = openFunction_.waiting();
    openFunction_();
    return wasPending;
}

// --- Stored packs ---

void AlbumChecks::open(Once<> openFunction)
{
    openFunction_ = std::move(openFunction);
    // When packs were taken, the start sequence stays pending until the new-card round reaches
    // endCheck(). Otherwise it runs at once. The handle covers an answer that comes after the
    // album has gone.
    auto answered = [self = Handle<AlbumChecks>(*this)](bool areTaken) {
        if (!self) return;
        if (!areTaken) return self->openFunction_();
        EventCenter::pushEvent(EVENTNAMES::COLLECTION::ON_GET_NEW_CARD, Value::table());
    };
    CollectionControl::checkCollectStoredCardForce({answered, [answered] { answered(false); }});
}

// --- Guides ---

void AlbumChecks::checkGuide()
{
    const auto& control = CollectionControl::getInstance();
    if (control.isGuideFinished(GuideType::card)) return onGetNewCard();
    // A tour that has not begun has step 0 and starts at 1. From step 3 on it plays on the first
    // set's page.
    int step = std::max(1, control.getGuideStep(GuideType::card));
    if (step <= 2) album_.sets().scrollToLine(1, 0); // these steps point at its sets
    if (step > 2) album_.openSet(1);
    album_.playGuide(GuideType::card, step, [this] { isTourOver_ = true; });
    EventCenter::pushEvent(EVENTNAMES::COLLECTION::CHECK_SET_NEW);
}

/// The tour ends on a set's page, so the check that it has put off follows that page.
void AlbumChecks::onCloseSet(int set_idx)
{
    if (set_idx > 0) CollectionControl::getInstance().updateSystemSetData(set_idx);
    if (!std::exchange(isTourOver_, false)) return;
    album_.setMask(true);
    after(30 / 60.0, [this] { onGetNewCard(); });
}

// --- New cards ---

void AlbumChecks::onGetNewCard()
{
    // Several events that arrive before the win layer is clear share one check. Those that arrive
    // while lines unlock are dropped, because unlockLines() ends in checkGift() anyway.
    if (!isUnlocking_ && !std::exchange(isWaiting_, true))
        OnScreen::await(Layer::Win, album_, [this] { checkNewCards(); });
}

void AlbumChecks::checkNewCards()
{
    isWaiting_ = false;
    if (album_.isHiding()) return;
    album_.setMask(true);
    CollectionAlbum::Lines lines = CollectionControl::getInstance().isCanUnlockNewSet();
    isUnlocking_ = lines.last > 0;
    if (!isUnlocking_)
        album_.header().checkGift();
    else if (lines.first > 2)
        unlockLines(lines);
    else
        explainFirstUnlock(lines);
    EventCenter::pushEvent(EVENTNAMES::COLLECTION::CHECK_SET_NEW);
}

/// The guide points at the second line, which has to be in view. However it ends, the lines unlock.
void AlbumChecks::explainFirstUnlock(CollectionAlbum::Lines lines)
{
    // Passed for both outcomes of the guide, since `isUnlocking_` is already set and is cleared
    // nowhere but in unlockLines().
    auto unlock = [self = Handle<AlbumChecks>(*this), lines] {
        if (self) self->unlockLines(lines);
    };
    album_.sets().scrollToLine(1, kScrollToUnlock, [this, unlock] {
        album_.playGuide(GuideType::card_lock, 1, {unlock, unlock});
    });
}

void AlbumChecks::unlockLines(CollectionAlbum::Lines lines)
{
    for (int line = lines.first; line <= lines.last; ++line)
        after(kBetweenUnlocks * (line - lines.first), [=, this] {
            album_.sets().scrollToLine(line, kScrollToUnlock, [=, this] { album_.sets().unlockLine(line); });
        });
    after(kBetweenUnlocks * (lines.last - lines.first) + kAfterUnlocks, [=, this] {
        isUnlocking_ = false;
        CollectionControl::getInstance().updateSystemUnlockData(lines.last);
        album_.header().checkGift();
    });
}
