/*
 * Shows one set of the album and reacts to taps on it. updateItemNode() is the way in: it moves
 * the tile to a set, then refreshes name, icon and progress, and finally the lock state through
 * showState(). The lock state comes from the album's list, not directly from the controller, so a
 * set unlocked in this visit shows as open. Tiles are reused for other sets, so event handlers
 * compare against the current setIndex() and anything still running for the old set is stopped
 * first. An unlock animation delays showState() until its end.
 */
#include "src/Systems/Collection/Album/AlbumSetTile.h"

#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "engine/widgets/ProgressBar.h"
#include "src/Config/ClientRecord.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Collection/Album/AlbumSkin.h"
#include "src/Systems/Collection/Album/CollectionMainDialog.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/UI/RedPointTools.h"

AlbumSetTile::AlbumSetTile(CollectionMainDialog& album) : album_(album), lockNode_(root_.need("node_lock"))
{
    applySeasonSkin();
    listenToEvents();
}

void AlbumSetTile::applySeasonSkin()
{
    constexpr std::pair<const char*, const char*> kSkinned[] = {
        {"completed", "completed"},
        {"node_progress.sprt_progress_frame", "bg_frame"},
        {"sprt_frame", "frame"},
        {"sprt_tag", "tag"}};
    // A picture that the season lacks leaves the layout's own in place.
    for (auto [path, name] : kSkinned)
        if (auto picture = AlbumSkin::frame("item_set", name)) root_.need<Sprite>(path).setPicture(*picture);
    if (auto picture = AlbumSkin::frame("item_set", "progress"))
        root_.need<ProgressBar>("node_progress.progress").setPicture(*picture);
}

void AlbumSetTile::listenToEvents()
{
    using namespace EVENTNAMES::COLLECTION;
    auto on = [this](const char* event, EventCenter::Listener listener) {
        EventCenter::registerObjectEvent(event, std::move(listener), *this);
    };
    on(CHECK_SET_NEW, [this](const Value&) { checkNewTag(); });
    on(ICON_LINE_READY, [this](const Value& data) {
        // The index is read when the event arrives, not when the listener is registered, since the
        // tile may show another set by then.
        if (data["lineIdx"] == CollectionControl::getSetIconLineIndex(setIndex())) showSet(setIndex());
    });
    on(UPDATE_SET_DATA, [this](const Value& data) {
        if (data["set_idx"] == setIndex()) onSeen();
    });
    on(UPDATE_SINGLE_SET, [this](const Value& data) {
        if (data["set_idx"] == setIndex()) updateItemNode(setIndex());
    });
}

// --- Looks ---

void AlbumSetTile::updateItemNode(int set_idx)
{
    // Without this, an unlock begun for the old set would go on fading the lock of the new one,
    // and the old set's NEW tag would stay on the tile. It has to come before showSet(), which
    // changes setIndex().
    if (set_idx != setIndex()) {
        root_.stopAll();
        lockNode_.stopAll();
        if (Node* tag = CollectionControl::findSpine(CollectionSpine::new_tag, *this))
            tag->removeFromParent();
    }
    showSet(set_idx);
    showProgress();
    // showState() would reset the lock's opacity in the middle of the fade. The animation calls it
    // itself when done, so skipping it here loses nothing.
    bool isUnlocking = lockNode_.isActing();
    if (!isUnlocking) showState();
}

void AlbumSetTile::showState()
{
    // Comes first, because showLock(), rest() and checkNewTag() all read isLock_.
    isLock_ = album_.sets().isShownLocked(setIndex());
    showLock();
    rest();
    checkNewTag();
    if (album_.sets().isNewlyUnlocked(setIndex())) createNewTag();
    // A tile that has just been given this set picks up a download that was started earlier.
    if (!isLock_) showCachedDownloadOverlayIfNeeded();
}

/// A full set shows as completed once the player has seen its last cards on its page.
void AlbumSetTile::showProgress()
{
    const auto& control = CollectionControl::getInstance();
    int cur = control.getSetCurProgress(setIndex()), tar = control.getSetTarProgress(setIndex());
    bool isCompleted = control.isSetCompleted(setIndex()) && control.isCompletedDecoration(setIndex());
    root_.need("completed").setVisible(isCompleted);
    Node& progress = root_.need("node_progress");
    progress.setVisible(!isCompleted);
    // For 6 of 9 cards the bar stands at 66.7 and the label reads "6/9".
    progress.need<ProgressBar>("progress").setPercentage(100.0 * cur / tar);
    progress.need<Label>("label_progress").setText(std::to_string(cur) + "/" + std::to_string(tar));
}

void AlbumSetTile::showLock()
{
    const auto& control = CollectionControl::getInstance();
    lockNode_.setVisible(isLock_);
    // Undoes the fade-out of an earlier unlock, as the same node serves the next locked set.
    lockNode_.setOpacity(255);
    Skeleton& padlock = lockNode_.need<Skeleton>("lock");
    if (!isLock_) return padlock.stop();
    padlock.setToSetupPose();
    padlock.play("animation", true);
    lockNode_.need<Label>("label_target")
        .setText("(" + std::to_string(control.getCardCount()) + "/" +
                 std::to_string(control.getSetNeedCount(setIndex())) + ")");
}

void AlbumSetTile::playUnlockAni()
{
    constexpr double kBeat = 20 / 30.0;
    // Taps stay off until showState() reaches rest(), which turns them on again. Until then
    // isLock_ is still true.
    button_.setTouchable(false);
    lockNode_.need<Skeleton>("lock").play("animation2", false);
    // The tint and the lock's fade both start after one beat and end after two, about 1.33 seconds
    // in, so the tile is bright just as the lock is gone.
    root_.run(sequence(delay(kBeat), tintTo(kBeat, kNormal)));
    lockNode_.run(sequence(delay(kBeat), fadeOut(kBeat), call([this] { showState(); })));
}

void AlbumSetTile::checkNewTag()
{
    RedPointTools::updateCommonRedSpine(need("red"), !isLock_ && CollectionControl::hasNewTag(setIndex()),
                                        0.7f);
}

void AlbumSetTile::createNewTag()
{
    // showState() runs at each refresh, and this check keeps a tag that is already there from
    // being doubled or replaying its opening.
    if (CollectionControl::findSpine(CollectionSpine::new_tag, *this)) return;
    Skeleton* tag = CollectionControl::createSpine(CollectionSpine::new_tag, *this, {72, 94});
    if (!tag) return;
    tag->setScale(0.66f);
    tag->setVisible(true);
    tag->play("new_open", false);
    tag->queue("new_idle", true);
}

void AlbumSetTile::onSeen()
{
    // Seeing the page can be what turns a full set into a completed one, so the progress is drawn
    // again.
    showProgress();
    RedPointTools::updateCommonRedSpine(need("red"), false);
    if (Node* tag = CollectionControl::findSpine(CollectionSpine::new_tag, *this))
        tag->run(sequence(fadeOut(0.5), removeSelf()));
}

// --- Taps ---

void AlbumSetTile::onTap()
{
    if (isLock_) return onClickLock();
    if (album_.isHiding()) return;
    // The tour lets go before the download, which may fail. It goes on in the next page that opens.
    const auto& control = CollectionControl::getInstance();
    if (control.getGuideActive() && control.getGuideStep(GuideType::card) == 2)
        EventCenter::pushEvent(EVENTNAMES::COLLECTION::GUIDE_MASK, {{"state", false}});
    chooseWhenHere();
    send_codeInfo_VL(
        Splunk_Type::RECORD,
        {{"pid", PID::collection}, {"bid", 5}, {"aid", 105}, {"step_index", 1}, {"set_idx", setIndex()}});
}

void AlbumSetTile::onChosen()
{
    album_.openSet(setIndex());
}

void AlbumSetTile::onClickLock()
{
    constexpr double kFlash = 5 / 60.0;
    Skeleton& padlock = lockNode_.need<Skeleton>("lock");
    padlock.play("animation3", false);
    padlock.queue("animation", true);
    Node& count = lockNode_.need("label_target");
    // A second tap during the flash starts it afresh. Each run ends on the normal colour, so a
    // stopped one leaves no red behind. The two flashes take 4 × 5/60, a third of a second.
    count.stopAll();
    count.run(repeat(2, sequence(tintTo(kFlash, {255, 0, 0}), tintTo(kFlash, kNormal))));
}
