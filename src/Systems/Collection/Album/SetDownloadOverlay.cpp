/*
 * Shows a set's download as a ring and reports its end to the tile. The download holds only the
 * set's index, so it goes on when the overlay is removed. The overlay learns of progress by asking
 * the controller in each update(): a record means that the download is running, and no record
 * means that it has ended, well or badly, which isHere() then decides.
 */
#include "src/Systems/Collection/Album/SetDownloadOverlay.h"

#include "engine/core/Asked.h"
#include "engine/text/Label.h"
#include "engine/widgets/ProgressBar.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/HControllers/Jukebox.h"
#include "src/Ports/Packages.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/UI/CreatorUITools.h"

namespace {

constexpr float kOverlayScale = 0.9f;

void forgetSetDownload(int set_idx)
{
    CollectionControl::getInstance().notifyCollectionSetDownloadComplete(set_idx);
}

void downloadTappedSet(int set_idx)
{
    auto progress = [set_idx](double percent) {
        CollectionControl::getInstance().notifyCollectionSetDownloadProgress(set_idx, percent);
    };
    // Success, failure and a dropped request all end in the same notice. The result is not passed
    // on, because update() checks for the package itself.
    auto ended = [set_idx] { forgetSetDownload(set_idx); };
    Asked byPlayer(true); // his tap has let the ring appear first
    Ports::Packages::fetch({"system", CollectionControl::getSetResKey(set_idx)}, progress,
                           {[ended](bool) { ended(); }, ended});
}

} // namespace

bool SetDownloadOverlay::isHere(int set_idx)
{
    return DownloadController::getInstance().checkFileDownloadEnd(DOWNLOAD_TYPE::SYSTEM,
                                                                  CollectionControl::getSetResKey(set_idx));
}

SetDownloadOverlay::SetDownloadOverlay(int set_idx, std::function<void()> arrived,
                                       std::function<void(bool)> ended)
    : set_idx_(set_idx), arrived_(std::move(arrived)), ended_(std::move(ended))
{
    CreatorUITools::getInstance().createUi("lobby/ui/theme_download", *this);
    setName("download");
    setScale(kOverlayScale);
    need<ProgressBar>("progress").setRadial();
    showPercent(CollectionControl::getInstance().getCollectionSetDownloadProgress(set_idx).value_or(0));
    setUpdating(true);
    EventCenter::registerObjectEvent(
        EVENTNAMES::COLLECTION::CLOSE_MAIN_DIALOG, [this](const Value&) { end(false); }, *this);
}

void SetDownloadOverlay::popInAndDownload()
{
    int set_idx = set_idx_;
    // The record must exist before the pop-in. During its 0.3 seconds no download is running yet,
    // and update() would take a missing record for a failure and end the overlay.
    CollectionControl::getInstance().notifyCollectionSetDownloadProgress(set_idx, 0);
    Once<> start{[set_idx] { downloadTappedSet(set_idx); }, [set_idx] { forgetSetDownload(set_idx); }};
    setScale(0);
    run(sequence(scaleTo(0.2, 1.1f), scaleTo(0.1, kOverlayScale), call(start)));
}

void SetDownloadOverlay::update(double)
{
    if (auto percent = CollectionControl::getInstance().getCollectionSetDownloadProgress(set_idx_))
        return showPercent(*percent);
    if (!isHere(set_idx_)) return end(false);
    // Set before arrived_(), whose callback in the tile reads it to restore the colour. Updating
    // stops so that this branch runs once.
    isFinished_ = true;
    setUpdating(false);
    showPercent(100);
    Jukebox::playMusic("download_suc");
    run(sequence(delay(30 / 60.0), call([this] { end(true); })));
    arrived_();
}

void SetDownloadOverlay::showPercent(int percent)
{
    need<Label>("lbl").setText(std::to_string(percent) + "%");
    need<ProgressBar>("progress").setPercentage(percent);
    // 3.6 degrees for each percent, so 25 % puts the particle at 90 degrees.
    need("particle").setRotation(3.6f * static_cast<float>(percent));
}

void SetDownloadOverlay::end(bool hasArrived)
{
    // ended_ is a member of the overlay, so without this reference the function could be destroyed
    // while it is still running.
    auto self = shared_from_this(); // the callback removes it
    ended_(hasArrived);
}
