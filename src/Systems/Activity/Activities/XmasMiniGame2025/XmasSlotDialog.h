#pragma once

#include "src/Systems/Activity/Boards/BaseReel.h"
#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"

/// A turn of the mini-slot, which the server has drawn already: `data.slot` is {symbols, won}. Its three
/// reels roll by themselves, and the dialog closes after the show.
class XmasSlotDialog : public GameDialog {
public:
    XmasSlotDialog(MiniGameController& played, const Value& data);
    /// Asks for chips after a turn without luck. The result is "buy" or "later".
    static std::shared_ptr<CreatorNode> offerAnother(MiniGameController& played);

private:
    void onShow() override;
    bool closesOnBack() const override { return false; }
    void stopReel(int reel);
    void showResult();

    Value slot_;
    std::vector<BaseReel*> reels_;
};
