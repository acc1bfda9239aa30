#pragma once

#include "src/Systems/Activity/Activities/TotemDeal2025/TotemDealActController.h"
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemFeature.h"
#include "src/Systems/Activity/ActivityDialogsCreator.h"

class PrizeWheel;
class TotemRespinBoard;

/// Sells the deal, and plays what was bought: the wheel's spins, the board's steps, and the collect. It may
/// be closed at any moment, and then goes on from there. A reveal that runs outlasts the event.
class TotemDealMainDialog : public ActivityBaseDialogCreator {
public:
    explicit TotemDealMainDialog(const Value& data);

private:
    void onShowStart() override;
    void playShow() override;
    double playHide() override;
    void onExit() override;
    void onScreenResize() override;
    void launchCountDown() override;
    void closeAfterEnd();
    void coverScene(bool covers) const;

    // --- The offer ---
    void showOffer();
    void refresh();
    void buy();
    void begin();

    // --- The reveal ---
    void reveal(const Value& feature);
    /// Plays what follows after so many parts of the reveal.
    void playPart();
    void finishPart();
    void openWheel();
    void spinWheel(int spin);
    void showWheelPrize(int spin, bool isNew);
    void openBoard();
    void collect();
    void showTotal(double coins, double seconds) const;
    double coinsOfWheel(int spins) const;

    TotemDealActController& deal_;
    std::optional<TotemFeature> feature_; // while a reveal runs
    int part_ = 0;                        // parts of it that were played
    PrizeWheel* wheel_ = nullptr;
    TotemRespinBoard* board_ = nullptr;
    bool isCovering_ = false;
    bool isAsking_ = false; // for the next reveal
};
