#include "src/UI/Popup/HandsFree.h"

#include "engine/core/Clock.h"
#include "engine/draw/ColorLayer.h"
#include "engine/scene/Screen.h"
#include "src/Common/RunningTheme.h"
#include "src/UI/BackKey.h"
#include "src/UI/Popup/PopupController.h"

#include <algorithm>

namespace {

constexpr const char* kName = "hands_free";
constexpr const char* kKey = "hands free"; // no key of a keyboard
constexpr double kPatience = 7, kPatienceThen = 4, kPatienceAfterTouch = 30;
constexpr float kLineHeight = 6; // above the lower edge of the screen
constexpr double kAnswer = 0.6;  // a window that opens so soon after a touch answers it

bool isAutoSpin()
{
    auto theme = RunningTheme::get();
    return theme && theme->isAutoSpin();
}

} // namespace

HandsFree::HandsFree() : line_(add(std::make_shared<ColorLayer>(Color{255, 224, 138}, Size{240, 4})))
{
    setName(kName);
    mark("isForbidPause", true);
    setUpdating(true);
    TouchHandler handler;
    handler.began = [this](const Touch&) {
        onTouch();
        return false; // it only overhears
    };
    handler.swallows = false;
    setTouch(std::move(handler));
}

void HandsFree::onTouch()
{
    if (isGoingOn_) return;
    if (!isCovered_) touchedAt_ = Clock::now();
    patience_ = nextPatience_ = kPatienceAfterTouch;
    waited_ = 0;
    tries_ = 0;
}

void HandsFree::taps(Button& button)
{
    BackKey::listen(button, [&button] { BackKey::tap(button); }, {.key_code = kKey});
}

HandsFree* HandsFree::current()
{
    Scene* scene = Stage::shared().scene();
    auto* own = scene ? scene->find<HandsFree>(kName) : nullptr;
    return own && !own->isPlayers_ && isAutoSpin() ? own : nullptr;
}

bool HandsFree::isOn()
{
    return current();
}

double HandsFree::patience(const Node& countdown, double seconds)
{
    constexpr double kLeast = 1;
    auto* own = current();
    if (!own) return seconds;
    const Node* above = &countdown;
    while (above && above != own->window_.get()) above = above->parent();
    return std::min(seconds, above ? std::max(kLeast, own->patience_ - own->waited_) : kPatience);
}

void HandsFree::update(double seconds)
{
    if (!waits()) return line_.setVisible(false);
    waited_ += seconds;
    double left = patience_ - waited_;
    line_.setVisible(left > 0);
    line_.setScale(static_cast<float>(std::max(0.0, left / patience_)), 1);
    line_.setPosition(Screen::center().x, kLineHeight);
    double retries = 2 * ((1 << tries_) - 1); // seconds; a busy window is asked again, less and less often
    if (-left >= retries) goOn(*window_);
}

bool HandsFree::waits()
{
    auto open = PopupController::getInstance().openDialogs();
    bool wasCovered = std::exchange(isCovered_, !open.empty());
    if (!isCovered_) {
        isPlayers_ = false;
        return false;
    }
    if (!wasCovered) {
        isPlayers_ = touchedAt_ >= 0 && Clock::now() - touchedAt_ < kAnswer;
        nextPatience_ = kPatience;
    }
    if (window_.get() != open.back().get()) {
        window_ = *open.back();
        patience_ = nextPatience_;
        waited_ = 0;
        tries_ = 0;
    }
    return !isPlayers_ && isAutoSpin();
}

void HandsFree::goOn(Node& window)
{
    constexpr int kMost = 5; // a button that leads nowhere, as when the server refuses, is given up then
    isGoingOn_ = true;
    if (++tries_ > kMost || !BackKey::pressIn(window, kKey)) BackKey::pressIn(window);
    isGoingOn_ = false;
    nextPatience_ = std::min(nextPatience_, kPatienceThen);
}
