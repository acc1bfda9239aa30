#pragma once

#include "src/Systems/Activity/Activities/MatchingPairs/PairsGameController.h"
#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"

/// The matching game's album: all pieces, and the prizes for so many different ones. Its result is "collect"
/// when the player asks for a prize that is due. With `is_will_done` it shows the album that has just been
/// filled.
class PairsAlbumDialog : public GameDialog {
public:
    PairsAlbumDialog(PairsGameController& played, const Value& data);

    /// The badge for a factor on the prizes, which is hidden at first.
    Node& bonusBadge() const { return root().need("bonus"); }

private:
    void showPieces(const PairsGameController::Album& album) const;
    void showMilestones(const PairsGameController::Album& album) const;
};
