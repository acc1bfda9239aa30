/*
 * Opens an SDL window with its renderer, passes the player's input to the stage and puts the
 * stage's picture on the window or into a PNG. A successful `open` registers the window in
 * `current`, through which the static functions reach its renderer and canvas. `poll` drains SDL's
 * queue: positions become shares of the window, then world points, and go to the stage's
 * `Touches`, while keys go to `Keyboard`. `present` and `savePicture` both draw through
 * `Surround`, which draws the stage. Whatever holds textures has to go before the renderer, and
 * the destructor keeps that order.
 */
#include "engine/scene/Window.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/draw/Canvas.h"
#include "engine/io/Files.h"
#include "engine/scene/Keyboard.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Surround.h"
#include "engine/text/GlyphSheets.h"
#include "engine/widgets/MouseWheel.h"

#include <SDL.h>
#include <SDL_image.h>
#include <SDL_opengl.h>

#include <array>

namespace {
// Not owned: `open` sets it once the renderer exists, and the destructor clears it.
Window* current = nullptr;
// Counts successful openings and never goes down, so no two windows share a number.
int opened = 0;

Rect rect(int x, int y, int width, int height)
{
    return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(width),
            static_cast<float>(height)};
}

/// What each display has room for, beside the desktop's own bars.
std::vector<Rect> displays()
{
    constexpr int kBar = 40; // Wayland tells of none
    const bool isWayland = std::string_view(SDL_GetCurrentVideoDriver()) == "wayland";
    std::vector<Rect> rooms;
    SDL_Rect room;
    // A display that doesn't tell its bounds is left out, so the list may be empty. On Wayland a
    // room 1080 high counts as 1040.
    for (int i = 0; i < SDL_GetNumVideoDisplays(); ++i)
        if (SDL_GetDisplayUsableBounds(i, &room) == 0)
            rooms.push_back(rect(room.x, room.y, room.w, room.h - (isWayland ? kBar : 0)));
    return rooms;
}

// Without a known display the wanted size stands as it is. Without `lastPlace` that size is
// centred on the first display. With it, a readable text is fitted into the displays there are
// now, and an unreadable one counts as a first start.
WindowPlace choosePlace(const Window::Options& options)
{
    const Rect wanted = rect(0, 0, options.width, options.height);
    const std::vector<Rect> rooms = options.offscreen ? std::vector<Rect>() : displays();
    if (rooms.empty()) return {wanted};
    if (!options.lastPlace) return WindowPlace::inMiddle(rooms.front(), {wanted.width, wanted.height});
    auto last = WindowPlace::read(*options.lastPlace);
    return last ? last->within(rooms) : WindowPlace::first(rooms.front(), options.widestShape);
}

/// Whether the processor draws, for want of a graphics card.
bool drawsInSoftware()
{
    // A missing function and a null name both end as an empty string, which matches none of the
    // names, so the machine then counts as one with a graphics card.
    auto ask = reinterpret_cast<const GLubyte* (*)(GLenum)>(SDL_GL_GetProcAddress("glGetString"));
    const auto* name = ask ? reinterpret_cast<const char*>(ask(GL_RENDERER)) : nullptr;
    std::string renderer = toLower(name ? name : "");
    return std::ranges::any_of(std::array{"llvmpipe", "softpipe", "software"},
                               [&](const char* known) { return renderer.find(known) != std::string::npos; });
}

void dress(SDL_Window* window, const Window::Options& options)
{
    constexpr int kLeastWidth = 300, kLeastHeight = 480;
    SDL_SetWindowMinimumSize(window, kLeastWidth, kLeastHeight);
    SDL_Surface* icon = IMG_Load(Files::find(options.icon).c_str());
    if (icon) SDL_SetWindowIcon(window, icon);
    // SDL copies the icon's pixels, so the surface can go at once. Freeing null does nothing,
    // which covers a picture that failed to load.
    SDL_FreeSurface(icon);
}

} // namespace

#ifdef __SANITIZE_ADDRESS__
/// The graphics driver's leaks are not the game's.
extern "C" const char* __lsan_default_suppressions()
{
    return "leak:libgallium";
}
#endif

std::unique_ptr<Window> Window::open(const Options& options)
{
    // The video driver is chosen when the subsystem starts, so this has to come before
    // `SDL_InitSubSystem`.
    if (options.offscreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_APP_NAME, options.title.c_str()); // in the desktop's menus of power and sound
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"); // a click that comes from another window is one too
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
#ifdef __linux__
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1"); // off by default for a driver that was asked for
#endif
    std::unique_ptr<Window> window(new Window);
    bool started = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
#ifdef __linux__
    if (started)
        SDL_GL_LoadLibrary(nullptr); // stays for the next window: the driver leaks when it is unloaded
#endif
    if (started) {
        window->place_ = choosePlace(options);
        const Rect& area = window->place_.area;
        window->window_ = SDL_CreateWindow(
            options.title.c_str(), static_cast<int>(area.x), static_cast<int>(area.y),
            static_cast<int>(area.width), static_cast<int>(area.height),
            SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI |
                (window->place_.isMaximised ? static_cast<unsigned>(SDL_WINDOW_MAXIMIZED) : 0u));
    }
    if (window->window_)
        window->renderer_ = SDL_CreateRenderer(
            window->window_, -1,
            SDL_RENDERER_ACCELERATED | SDL_RENDERER_TARGETTEXTURE |
                (options.offscreen ? 0u : static_cast<unsigned>(SDL_RENDERER_PRESENTVSYNC)));
    // A failed start, a missing window and a missing renderer all end here, since each step is
    // skipped when the one before it failed. The destructor then frees what was made so far.
    if (!window->renderer_) {
        logs::warn(std::string("no window: ") + SDL_GetError());
        return nullptr;
    }
    current = window.get();
    ++opened;
    // OpenGL answers only while a context is current, and that comes with the renderer, so this
    // can't be asked earlier.
    window->isSoftware_ = drawsInSoftware();
    if (!options.offscreen) dress(window->window_, options);
    window->canvas_ = std::make_unique<Canvas>(window->renderer_);
    window->surround_ = std::make_unique<Surround>(*window->canvas_);
    int width, height;
    // Asks for pixels, not points: a window 720 points wide has 1440 pixels at double density.
    SDL_GetRendererOutputSize(window->renderer_, &width, &height);
    Screen::setWindow(width, height);
    return window;
}

Window::~Window()
{
    // The surround refers to the canvas and holds textures, so it goes first.
    surround_.reset();
    canvas_.reset();
    // Another window may have been opened meanwhile, and that one stays registered.
    if (current == this) current = nullptr;
    GlyphSheets::clear();
    Texture::purge();
    // SDL frees a renderer's textures along with it, so the caches above are emptied before. The
    // renderer in turn goes before its window.
    if (renderer_) SDL_DestroyRenderer(renderer_);
    if (window_) SDL_DestroyWindow(window_);
}

SDL_Renderer* Window::renderer()
{
    return current ? current->renderer_ : nullptr;
}

int Window::number()
{
    // The first window gives 1, the time after it 0, and the second window 2.
    return current ? opened : 0;
}

Canvas* Window::canvas()
{
    return current ? current->canvas_.get() : nullptr;
}

bool Window::askToRetry(const std::string& fault)
{
    logs::error(fault);
    const SDL_MessageBoxButtonData buttons[] = {{SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT, 0, "QUIT"},
                                                {SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT, 1, "RETRY"}};
    const SDL_MessageBoxData box{
        SDL_MESSAGEBOX_ERROR, nullptr, "Your game can't open", fault.c_str(), 2, buttons, nullptr};
    int choice = 0;
    // Closing the box without a button leaves -1 in `choice`, and a box that can't be shown
    // returns an error. Both count as giving up.
    return SDL_ShowMessageBox(&box, &choice) == 0 && choice == 1;
}

void Window::showMessage(const std::string& text)
{
    const char* driver = current ? SDL_GetCurrentVideoDriver() : nullptr;
    bool isSeen = driver && std::string_view(driver) != "offscreen";
    // The box is tried only when `isSeen` holds, which also means that `current` isn't null. SDL
    // returns nonzero on failure, and then the text is logged instead.
    if (!isSeen ||
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, "Vexa Lumo", text.c_str(), current->window_))
        logs::info(text);
}

bool Window::poll()
{
    Touches& touches = Stage::shared().touches();
    int windowWide = 1, windowHigh = 1;
    SDL_GetWindowSize(window_, &windowWide, &windowHigh);
    Size pixels = Screen::window(); // more than the window's points on dense displays
    // Takes shares of the window from 0 to 1, as SDL reports fingers. The mouse comes in points
    // and is divided first: 360 of 720 points is 0.5, or pixel 720 of 1440.
    auto place = [&](float x, float y) { return Screen::fromWindow(x * pixels.width, y * pixels.height); };
    auto mouse = [&](int x, int y) {
        return place(static_cast<float>(x) / static_cast<float>(windowWide),
                     static_cast<float>(y) / static_cast<float>(windowHigh));
    };
    auto begin = [&](int finger, Vec2 position) { // nodes that are parked beside the picture take no touch
        // A press that is dropped here adds no finger, so the moves and the lift that follow find
        // nobody to tell.
        if (Screen::bounds().contains(position) && !touches.isTooSoon(position))
            touches.begin(finger, position);
    };
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
        case SDL_QUIT:
            close();
            break;
        case SDL_MOUSEBUTTONDOWN:
            // SDL also makes mouse events out of touches. They are skipped here and below, or a
            // finger would count twice.
            if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT)
                begin(kMouse, mouse(event.button.x, event.button.y));
            break;
        case SDL_MOUSEMOTION:
            if (event.motion.which != SDL_TOUCH_MOUSEID)
                touches.move(kMouse, mouse(event.motion.x, event.motion.y));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT)
                touches.end(kMouse, mouse(event.button.x, event.button.y));
            break;
        case SDL_MOUSEWHEEL: {
            int x = 0, y = 0;
            SDL_GetMouseState(&x, &y);
            // Turning the wheel up gives y = 1 and so -1 here; turning it to the right gives x = 1
            // and so +1.
            errors::guard("wheel", [&] { MouseWheel::turn(mouse(x, y), event.wheel.x - event.wheel.y); });
            break;
        }
        case SDL_FINGERDOWN:
            // SDL's finger ids may start at 0, which is `kMouse`. Adding 1 keeps them apart, and
            // moving and lifting must add the same.
            begin(static_cast<int>(event.tfinger.fingerId) + 1, place(event.tfinger.x, event.tfinger.y));
            break;
        case SDL_FINGERMOTION:
            touches.move(static_cast<int>(event.tfinger.fingerId) + 1,
                         place(event.tfinger.x, event.tfinger.y));
            break;
        case SDL_FINGERUP:
            touches.end(static_cast<int>(event.tfinger.fingerId) + 1,
                        place(event.tfinger.x, event.tfinger.y));
            break;
        case SDL_TEXTINPUT:
            Keyboard::shared().type(event.text.text);
            break;
        case SDL_KEYDOWN: {
            const SDL_Keysym& key = event.key.keysym;
            const bool isRepeat = event.key.repeat;
            // The keypad's Enter goes by the name of Return, so that listeners need to know only
            // one.
            Keyboard::shared().press({SDL_GetKeyName(key.sym == SDLK_KP_ENTER ? SDLK_RETURN : key.sym),
                                      (key.mod & KMOD_SHIFT) != 0, (key.mod & KMOD_CTRL) != 0},
                                     isRepeat);
            // A key that is held down goes back once, not with every repeat.
            if ((key.sym == SDLK_ESCAPE || key.sym == SDLK_AC_BACK) && !isRepeat && Stage::shared().onBack)
                errors::guard("back key", Stage::shared().onBack);
            break;
        }
        case SDL_WINDOWEVENT:
            onWindowEvent(event.window.event);
            break;
        }
    }
    // The rest of the queue is still handled after a request to close. Reading the request clears
    // it, so a single call returns false for it.
    return !takeClose();
}

void Window::onWindowEvent(int kind)
{
    // SDL sends this for changes by the program as well as by the player.
    if (kind == SDL_WINDOWEVENT_SIZE_CHANGED) {
        int width, height;
        SDL_GetRendererOutputSize(renderer_, &width, &height);
        Screen::setWindow(width, height);
    }
    if (kind == SDL_WINDOWEVENT_MINIMIZED) setMinimised(true);
    if (kind == SDL_WINDOWEVENT_RESTORED || kind == SDL_WINDOWEVENT_MAXIMIZED) setMinimised(false);
}

/// A window is also "restored" when it stops being maximised; that is no return.
void Window::setMinimised(bool isMinimised)
{
    if (std::exchange(isMinimised_, isMinimised) == isMinimised) return;
    // The lift of a finger may not arrive while the window is away, so no touch is left open. This
    // and the next line also run on the return: who wants the display kept on must ask again.
    Stage::shared().touches().cancelAll();
    keepAwake(false);
    if (const auto& callback = isMinimised ? left : returned) errors::guard("minimise", callback);
}

void Window::waitForInput()
{
    // With null the event stays in the queue, for `poll` to fetch.
    SDL_WaitEventTimeout(nullptr, 1000);
}

void Window::present()
{
    surround_->draw(nullptr);
    SDL_RenderPresent(renderer_);
}

double Window::frameTime() const
{
    constexpr double kSoftware = 1.0 / 30, kUnfocused = 1.0 / 15;
    SDL_DisplayMode mode{};
    SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window_), &mode);
    // An unknown rate is 0 and counts as 60 Hz, as it does when the mode can't be read.
    double refresh = 1.0 / (mode.refresh_rate > 0 ? mode.refresh_rate : 60);
    if (!isSoftware_) return refresh;
    bool hasFocus = SDL_GetWindowFlags(window_) & SDL_WINDOW_INPUT_FOCUS;
    // The longer time wins: at 60 Hz software drawing gets 1/30 s with focus and 1/15 s without,
    // but a 24 Hz display keeps its 1/24 s.
    return std::max(refresh, hasFocus ? kSoftware : kUnfocused);
}

void Window::keepAwake(bool isWatched)
{
    isWatched ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

std::string Window::place()
{
    Uint32 flags = SDL_GetWindowFlags(window_);
    // A minimised window has no useful position, so the last known place is given.
    if (flags & SDL_WINDOW_MINIMIZED) return place_.text();
    place_.isMaximised = flags & SDL_WINDOW_MAXIMIZED;
    // While maximised only the flag changes. The area stays that of the normal window, to which
    // the next one can return.
    if (!place_.isMaximised) {
        int x, y, width, height, above = 0, beside = 0;
        SDL_GetWindowPosition(window_, &x, &y);
        SDL_GetWindowBordersSize(window_, &above, &beside, nullptr, nullptr);
        SDL_GetWindowSize(window_, &width, &height);
        // SDL gives the corner of the content, and the borders lead to that of the frame: content
        // at 100, 130 with a bar of 30 and a border of 4 gives 96, 100.
        place_.area = rect(x - beside, y - above, width, height);
    }
    return place_.text();
}

void Window::resize(int width, int height)
{
    SDL_SetWindowSize(window_, width, height);
    // Set at once, so that a picture saved before the next `poll` already has the new size.
    Screen::setWindow(width, height);
}

/// Off screen the window's own picture keeps the size it was opened with, so a texture takes its place.
bool Window::savePicture(const std::string& path)
{
    Size size = Screen::window();
    int width = static_cast<int>(size.width), height = static_cast<int>(size.height);
    auto picture = canvas_->makeTarget(size);
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, width, height, 24, SDL_PIXELFORMAT_RGB24);
    SDL_Texture* target = picture ? picture->plain() : nullptr;
    surround_->draw(target);
    // Pixels are read from the current render target, so it is set again after the drawing.
    // Without a texture, `saved` is false before anything is read.
    SDL_SetRenderTarget(renderer_, target);
    bool saved = target && surface &&
                 SDL_RenderReadPixels(renderer_, nullptr, SDL_PIXELFORMAT_RGB24, surface->pixels,
                                      surface->pitch) == 0 &&
                 IMG_SavePNG(surface, path.c_str()) == 0;
    if (!saved) logs::warn("picture " + path + ": " + SDL_GetError());
    SDL_FreeSurface(surface);
    // Back to the window before `picture` lets go of its texture.
    SDL_SetRenderTarget(renderer_, nullptr);
    return saved;
}
