#pragma once

#include "src/Systems/Activity/Activities/TotemDeal2025/TotemDealActController.h"
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemFeature.h"
#include "src/Systems/Activity/ActivityBase/ActivityScreen.h"

class PrizeWheel;
class TotemRespinBoard;

/// Sells the deal, and plays what was bought: the wheel's spins, the board's steps, and the collect. It may
/// be closed at any moment, and then goes on from there. A reveal that runs outlasts the event.
class TotemDealMainDialog : public ActivityScreen {
public:
    explicit TotemDealMainDialog(const Value& data);

private:
    void onShowStart() override;
    void onCovered() override;
    double playHide() override;
    void onScreenResize() override;
    void launchCountDown() override;
    void closeAfterEnd();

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
    bool isAsking_ = false; // for the next reveal
};
