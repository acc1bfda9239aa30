/*
 * Passes the start and end of free games on to two overlays, one for the inner and one for the
 * outer frame, and keeps an idle animation running on the dividers.
 */
#include "src/Themes/GrimvaleScenery/ReelFrame.h"

namespace grimvale {

namespace {

FreeOverlay overlay(const SceneryHost& host, const char* frame, const char* list)
{
    return {host, host.part("base_reel.reel_frame").need(frame).need<Sprite>("image_free"), list};
}

} // namespace

ReelFrame::ReelFrame(const SceneryHost& host)
    : SceneryPart(host), overlays_{overlay(host, "frame_in", "reel_frame_in"),
                                   overlay(host, "frame_out", "reel_frame_out")}
{
    // The four dividers stand 131 apart, evenly about the middle: -196.5 + 131 = -65.5. Their
    // loops start once and do not depend on free games.
    for (double x : {-196.5, -65.5, 65.5, 196.5})
        host.playLoop("base_reel_idle", "animation", host.part("base_reel.reel_divider"), {x, 392}, 10);
}

void ReelFrame::setFreeSceneShowState(bool animated, int fg_type)
{
    for (FreeOverlay& overlay : overlays_) overlay.setFreeSceneShowState(animated, fg_type);
}

void ReelFrame::setFreeSceneHideState()
{
    for (FreeOverlay& overlay : overlays_) overlay.setFreeSceneHideState();
}

} // namespace grimvale
