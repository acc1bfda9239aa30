#pragma once

#include "src/Themes/GrimvaleScenery/BigWinHowl.h"
#include "src/Themes/GrimvaleScenery/BoardFeather.h"
#include "src/Themes/GrimvaleScenery/Characters.h"
#include "src/Themes/GrimvaleScenery/CounterPanels.h"
#include "src/Themes/GrimvaleScenery/GrandPanel.h"
#include "src/Themes/GrimvaleScenery/ReelFrame.h"
#include "src/Themes/GrimvaleScenery/ReelNotify.h"
#include "src/Themes/GrimvaleScenery/TipBanners.h"
#include "src/Themes/GrimvaleScenery/WildTeaser.h"

namespace grimvale {

/// The scene around the reels: land, frame, characters, counters and banners. The wheel, the moon and the
/// counter of the free spins belong to the controls of their games.
class Grimvale_MainView {
public:
    static constexpr double kIntoFreeGames = 3.3, kOutOfFreeGames = 4; // seconds

    Grimvale_MainView();
    ~Grimvale_MainView() { teaser.stopStackSound(); }
    Grimvale_MainView(const Grimvale_MainView&) = delete;

    /// `free_game` is the server's record. Returns the seconds that the change takes.
    double setFreeSceneShowState(bool isAnimation, int fg_type, const Value& free_game);
    double setFreeSceneHideState();
    /// A good result is on its way, and the reels turn longer.
    void addSpecialSpeed();
    void playBigWinEffect(bool notTremble = false);

    WildTeaser teaser;
    ReelNotify notify;
    const Handle<CounterPanels> counters;
    const Handle<GrandPanel> grand;

private:
    Handle<TipBanners> tips_;
    Handle<ReelFrame> frame_;
    Handle<Characters> wolves_;
    Handle<BoardFeather> feather_;
    FreeOverlay forest_;
    BigWinHowl howl_;
};

} // namespace grimvale
