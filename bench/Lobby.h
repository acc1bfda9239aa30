#pragma once

#include "engine/scene/Window.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/scenario/Scenario.h"

#include <SDL.h>

#include <ctime>

/// The time that this thread has computed. Under virtual time a frame also waits for workers; in play it does
/// not.
inline double threadSeconds()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

/// Off screen, frames queue up unpainted, and the next new texture would wait for all of them.
inline void finishPainting()
{
    SDL_Rect corner{0, 0, 1, 1};
    Uint32 pixel = 0;
    SDL_RenderReadPixels(Window::renderer(), &corner, SDL_PIXELFORMAT_RGBA32, &pixel, 4);
}

/// Closes whatever greets the player.
inline void closeDialogs(Scenario& scenario)
{
    constexpr int kMost = 60; // some choices come back until they are made
    for (int quiet = 0, seconds = 0; quiet < 5 && seconds < kMost; ++quiet, ++seconds) {
        scenario.playLine("step 1");
        for (const auto& dialog : PopupController::getInstance().openDialogs()) {
            dialog->hide();
            quiet = 0;
        }
    }
}
