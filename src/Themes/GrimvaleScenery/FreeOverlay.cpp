/*
 * Keeps a picture visible but at opacity 0, so that showing and hiding it are mere fades. The
 * picture for the type is set before the fade in begins, and hiding takes two seconds.
 */
#include "src/Themes/GrimvaleScenery/FreeOverlay.h"

namespace grimvale {

namespace {

constexpr double kOverlayFade = 2;

} // namespace

FreeOverlay::FreeOverlay(const SceneryHost& host, Sprite& picture, const char* list)
    : host_(&host), picture_(picture), list_(list)
{
    picture.setVisible(true);
    picture.setOpacity(0);
}

void FreeOverlay::setFreeSceneShowState(bool animated, int fg_type)
{
    if (fg_type == 0) return;
    host_->setFreePicture(*picture_, list_, fg_type);
    fade(*picture_, 0, 255, kOverlayFade, animated);
}

void FreeOverlay::setFreeSceneHideState()
{
    fade(*picture_, 255, 0, kOverlayFade);
}

} // namespace grimvale
