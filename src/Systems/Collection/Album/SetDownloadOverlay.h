#pragma once

#include "engine/scene/Node.h"

/// The ring over a set's tile while its package comes. It follows the controller's record of the download,
/// which outlives tiles and screens.
class SetDownloadOverlay : public Node {
public:
    static bool isHere(int set_idx);

    /// `arrived` runs when the package is there. `ended` asks for the overlay's removal: half a second later,
    /// or at once when the download has failed or the album closes.
    SetDownloadOverlay(int set_idx, std::function<void()> arrived,
                       std::function<void(bool hasArrived)> ended);

    /// Starts the download after the pop-in, unless the overlay has gone by then.
    void popInAndDownload();
    bool isFinished() const { return isFinished_; }

protected:
    void update(double seconds) override;

private:
    void showPercent(int percent);
    void end(bool hasArrived);

    int set_idx_;
    std::function<void()> arrived_;
    std::function<void(bool)> ended_;
    bool isFinished_ = false;
};
