/*
 * Gives the paid and the free board the same moons and masks, whichever framework board they
 * derive from. Anticipation calls go straight to the ScatterComponent. A spin's start raises the
 * masks, and each reel that lands lowers its own. A board that overrides one of these handlers has
 * to call this version as well, as FreeBoardManager does.
 */
#pragma once

#include "src/Themes/Grimvale/Components/ScatterComponent.h"
#include "src/Themes/GrimvaleScenery/BoardMaskComponent.h"

namespace grimvale {

/// What both boards of the theme do alike. `Kind` is the framework's board.
template <class Kind>
class MoonBoard : public Kind {
public:
    using Kind::Kind;

    bool hasReelAnticipation(int col) override { return scatters().hasReelAnticipation(col); }
    std::vector<BaseSlotSymbol*> getAnticipationSymbols(int col) override
    {
        return scatters().getAnticipationSymbols(col);
    }
    void createReelAnticipationEffect(int col) override { scatters().createReelAnticipationEffect(col); }
    void removeReelAnticipationEffect(int col) override { scatters().removeReelAnticipationEffect(col); }
    void startAnticipationAudio() override { scatters().startAnticipationAudio(); }
    void stopAnticipationAudio() override { scatters().stopAnticipationAudio(); }

protected:
    void onSpinStartHandler() override
    {
        scatters().onSpinStart();
        masks().show(true);
    }
    void handleSpinResult(const Value& /*reply*/) override { scatters().handleSpinResult(); }
    void onReelFallBottomHandler(int col, bool is_fast) override
    {
        masks().hideByCol(col, false);
        scatters().onReelFallBottom(col, is_fast);
    }
    // Clears whatever masks the single reels have left.
    void onAllReelStopHandler() override { masks().hide(false); }
    Value getSpecialTypeData() override
    {
        // The base class depends on Kind, so its members are found only through this->.
        return {{"delay", this->slotDataManager.getCustomConfig("special_type_delay").number()},
                {"start_audio", "SuperAnticipation"},
                {"stop_audio", "SuperAnticipationTerm"}};
    }

    // Both accessors dereference at once, so the board must have the components before its first
    // spin or anticipation query.
    ScatterComponent& scatters() const { return *this->template component<ScatterComponent>(); }
    BoardMaskComponent& masks() const { return *this->template component<BoardMaskComponent>(); }
};

} // namespace grimvale
