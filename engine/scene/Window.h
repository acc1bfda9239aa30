#pragma once

#include "engine/scene/WindowPlace.h"

#include <functional>
#include <memory>
#include <string>
#include <utility>

class Canvas;
class Surround;
struct SDL_Renderer;

/// The window, or its place off screen. Without one, everything works but drawing.
class Window {
public:
    /// The `id` of the touches that the mouse makes. Those of fingers are above it.
    static constexpr int kMouse = 0;

    struct Options {
        int width = 720, height = 1470;
        bool offscreen = false;
        std::string title = "Vexa Lumo";
        std::string icon; // a picture's name
        /// Where the last window stood, when this one may choose its size itself.
        std::optional<std::string> lastPlace;
        float widestShape = 1; // width by height; a wider window shows nothing more
    };

    /// Null, with a log line, when this machine cannot draw.
    static std::unique_ptr<Window> open(const Options& options);
    ~Window();

    /// The renderer of the open window; null when there is none.
    static SDL_Renderer* renderer();
    static Canvas* canvas();
    /// Identifies the open window, since textures of earlier windows are invalid; 0 when there is none.
    static int number();

    /// Hands the player's input to the stage. False when the window was closed.
    bool poll();
    bool isMinimised() const { return isMinimised_; }
    /// Sleeps until there is something to poll, or for a second at most.
    void waitForInput();
    void present();
    /// Seconds from one picture to the next. Without a graphics card they are fewer, and fewer still while
    /// the player uses another program.
    double frameTime() const;
    /// Keeps the desktop from switching the display off, until the next call or the window is minimised.
    void keepAwake(bool isWatched);
    /// Where it stands, for the next window's `lastPlace`.
    std::string place();
    void resize(int width, int height);
    /// Draws the stage and saves it as PNG.
    bool savePicture(const std::string& path);

    /// Requests closing, as if the player had closed the window.
    static void close() { isClosing_ = true; }
    /// Returns whether closing was requested, and clears the request.
    static bool takeClose() { return std::exchange(isClosing_, false); }
    /// Tells the player what keeps the game from starting, when there is no window yet. False when he gives
    /// up.
    static bool askToRetry(const std::string& fault);
    /// Shows a modal message box to the developer; off screen it logs the text instead.
    static void showMessage(const std::string& text);

    /// Called when the window is minimised, and when it is shown again.
    std::function<void()> left, returned;

private:
    Window() = default;
    void onWindowEvent(int kind);
    void setMinimised(bool isMinimised);

    static inline bool isClosing_ = false;
    struct SDL_Window* window_ = nullptr;
    SDL_Renderer* renderer_ = nullptr;
    std::unique_ptr<Canvas> canvas_;
    std::unique_ptr<Surround> surround_;
    bool isMinimised_ = false, isSoftware_ = false;
    WindowPlace place_; // before it was maximised
};
