/*
 * Sets up one run of the game, steps its frames and takes it down again. The constructor prepares
 * what the whole process shares: the search paths, the caches, the fallback font, the screen's
 * shape and the functions that show the simulators' sheets. Then play() enters the game and
 * frame() moves it on. The window is optional: it may be missing from the start or be opened later
 * for a picture, so the methods check for it.
 */
#include "app/Client.h"

#include "engine/core/Clock.h"
#include "engine/core/Scheduler.h"
#include "engine/core/Singles.h"
#include "engine/io/Files.h"
#include "engine/io/ProgramFolder.h"
#include "engine/io/Store.h"
#include "engine/scene/Keyboard.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/text/Font.h"
#include "src/UI/BackKey.h"

#include "app/AdvertPlaceholder.h"
#include "app/PageNotice.h"
#include "app/SdkSheets.h"
#include "engine/draw/Texture.h"
#include "engine/skeleton/Skeleton.h"
#include "platform/SocketBridge.h"
#include "platform/sdk/BrowserSimulator.h"
#include "src/Controllers/Login/GameEntry.h"
#include "src/Controllers/Login/LoadingView.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/StartList.h"

namespace {

constexpr float kTabletHeight = 960; // 3:4, the widest shape that the screens are laid out for
constexpr const char* kPlaceKey = "window_place";

} // namespace

std::vector<std::string> Client::resourceFolders()
{
    return {programFolder() + "../art/res", programFolder() + "../../res"};
}

std::string Client::packageFolder()
{
    return programFolder() + "../packages";
}

Client::Client(Options options) : options_(std::move(options))
{
    Files::setHome(options_.home);
    // The list begins with the packages in the device's home, goes on with the resource folders if
    // `findsAll` is set, and ends with what the program came with. The home has to be set before
    // inHome() is asked.
    std::vector<std::string> folders = {Files::inHome("packages")};
    if (options_.findsAll)
        for (const std::string& folder : resourceFolders()) folders.push_back(folder);
    folders.push_back(options_.program);
    Files::setSearchPaths(folders);
    // An earlier client of this process may have looked for them in other folders.
    Texture::forget("");
    Sheets::forgetMissing("");
    Skeleton::forget("");
    Fonts::forget("");
    Fonts::setFallback("commonfonts/Glober_Heavy.ttf");
    Screen::setLeastHeight(kTabletHeight);
    Screen::setWindow(options_.width, options_.height);
    // These hooks belong to the process and not to this client; a later client sets them anew.
    PaymentSheet::show = showPaymentSheet;
    SignInSimulator::show = showSignInSheet;
    AdvertSimulator::show = showAdvertPlaceholder;
    BrowserSimulator::show = showPage;
    Stage::shared().onBack = [] { BackKey::press(); };
    Keyboard::shared().onKey = [](const std::string& key) {
        if (!key.empty()) BackKey::press(key);
    };
    if (options_.draws) openWindow();
}

Client::~Client()
{
    // Has to come first, while the store that it writes to is still there. The window is a member
    // and goes only after this body has run, when stage and singles have ended.
    keepPlace();
    Stage::shared().clear();
    Singles::endAll();
}

void Client::openWindow()
{
    Window::Options options{.width = options_.width,
                            .height = options_.height,
                            .offscreen = options_.offscreen,
                            .icon = "loading/nopack/app_icon.png",
                            .widestShape = Screen::kDesignWidth / kTabletHeight};
    if (options_.keepsPlace) options.lastPlace = Store::shared().text(kPlaceKey);
    window_ = Window::open(options);
    // Leaves `window_` empty when none can be opened. Callers find that out by looking at it, as
    // draw() and savePicture() do.
    if (!window_) return;
    window_->left = [] { SocketBridge::getInstance().enterBackground(); };
    window_->returned = [] { SocketBridge::getInstance().enterForeground(); };
    // The task holds a plain pointer to this client, so it must not run after the client's end.
    if (options_.keepsPlace) // also for a program that is killed with the whole desktop
        Scheduler::shared().every(1, [this] { keepPlace(); });
}

void Client::keepPlace()
{
    if (window_ && options_.keepsPlace) Store::shared().set(kPlaceKey, window_->place());
}

void Client::play()
{
    Entrance& entrance = Entrance::getInstance();
    Handle<Node> view = LoadingView::openScene().lock();
    entrance.loadEntranceCode(startList(), enterGame);
    entrance.enterGame(view, false);
}

void Client::frame(double seconds)
{
    // The clock moves before the stage does, so that what runs in this frame already sees the new
    // time.
    if (Clock::isVirtual()) Clock::advance(seconds);
    Stage::shared().frame(seconds);
    // Null while no slot theme is on; then the device may fall asleep.
    auto theme = CurrentScene::getThemeCtl<BaseSlotControl>();
    if (window_) window_->keepAwake(theme && theme->isWatched());
    // The loop in runWindow() presents the window by itself and leaves `drawsEachFrame_` off; with
    // both, a frame would be presented twice.
    if (window_ && drawsEachFrame_) window_->present();
}

void Client::drawEachFrame()
{
    if (!window_) openWindow();
    drawsEachFrame_ = true;
}

void Client::resize(int width, int height)
{
    // Kept even without a window, so that one opened later gets this size.
    options_.width = width;
    options_.height = height;
    if (window_)
        window_->resize(width, height);
    else
        Screen::setWindow(width, height);
}

bool Client::draw()
{
    bool hadWindow = window_ != nullptr;
    if (!hadWindow) openWindow();
    if (!window_) return false;
    window_->present();
    if (!hadWindow) window_.reset(); // its textures would look like a leak
    return true;
}

bool Client::savePicture(const std::string& path)
{
    if (!window_) openWindow();
    // A window opened for the picture stays open, unlike the one in draw(), so further pictures
    // use it again.
    return window_ && window_->savePicture(path);
}
