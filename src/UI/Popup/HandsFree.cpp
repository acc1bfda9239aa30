#include "src/UI/Popup/HandsFree.h"

#include "engine/core/Clock.h"
#include "engine/draw/ColorLayer.h"
#include "engine/scene/Screen.h"
#include "engine/widgets/Button.h"
#include "src/Common/RunningTheme.h"
#include "src/UI/BackKey.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/Popup/ScreenCover.h"

#include <algorithm>

namespace {

constexpr const char* kName = "hands_free";
constexpr const char* kKey = "hands free"; // no key of a keyboard
constexpr double kPatience = 7, kPatienceThen = 4, kPatienceAfterTouch = 30;
constexpr double kAnswer = 1;   // a window that opens so soon after a touch answers it
constexpr double kTogether = 2; // one that opens so soon after another belongs to it

bool isAutoSpin()
{
    auto theme = RunningTheme::get();
    return theme && theme->isAutoSpin();
}

} // namespace

HandsFree::HandsFree()
    : line_(add(std::make_shared<ColorLayer>(Color{255, 224, 138}, Size{Screen::kDesignWidth, 8}))),
      freeSince_(Clock::now())
{
    setName(kName);
    line_.setName("time_left");
    mark("isForbidPause", true);
    setUpdating(true);
    TouchHandler handler;
    handler.began = [this](const Touch&) {
        onTouch();
        return true;
    };
    handler.ended = handler.cancelled = [this](const Touch&) { onTouch(); };
    handler.swallows = false; // it only overhears
    setTouch(std::move(handler));
}

void HandsFree::onTouch()
{
    if (isGoingOn_) return;
    // At the reels only buttons open windows, and not the tap that ends the celebration of a win.
    if (isCovered_ || dynamic_cast<Button*>(Stage::shared().touches().lastTaker())) {
        touchedAt_ = Clock::now();
        isTouchFree_ = !isCovered_ || isPlayers_;
    }
    patience_ = nextPatience_ = kPatienceAfterTouch;
    waited_ = 0;
    tries_ = 0;
}

bool HandsFree::wasTouchedJustNow() const
{
    return touchedAt_ >= 0 && Clock::now() - touchedAt_ < kAnswer;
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

bool HandsFree::mayCover()
{
    constexpr double kFree = 180;
    auto* own = current();
    double free = own ? Clock::now() - own->freeSince_ : kFree;
    return free >= kFree || free < kTogether;
}

double HandsFree::patience(const Node& countdown, double seconds)
{
    constexpr double kLeast = 1;
    auto* own = current();
    if (!own) return seconds;
    const Node* above = &countdown;
    while (above && above != own->window_.get()) above = above->parent();
    if (!above) return std::min(seconds, kPatience);
    own->countdown_ = countdown;
    return std::min(seconds, std::max(kLeast, own->patience_ - own->waited_));
}

void HandsFree::update(double seconds)
{
    if (!waits()) return line_.setVisible(false);
    waited_ += seconds;
    double left = std::max(0.0, patience_ - waited_);
    line_.setVisible(!countdown_ || !countdown_->isShown());
    line_.setScale(static_cast<float>(left / patience_), 1);
    line_.setPosition(Screen::center().x, line_.height() / 2);
    if (left == 0) goOn(*window_);
}

bool HandsFree::waits()
{
    PopupController& popups = PopupController::getInstance();
    auto open = popups.openDialogs();
    bool wasCovered = std::exchange(isCovered_, !open.empty());
    if (!isCovered_) {
        isPlayers_ = false;
        // The packages of what he has tapped may take a while.
        if (!window_ && popups.getDialogCount() > 0 && wasTouchedJustNow()) touchedAt_ = Clock::now();
        return false;
    }
    if (!wasCovered) {
        isPlayers_ = wasTouchedJustNow() && isTouchFree_;
        bool follows = Clock::now() - freeSince_ < kTogether;
        nextPatience_ = wasTouchedJustNow() ? kPatienceAfterTouch : follows ? kPatienceThen : kPatience;
    }
    freeSince_ = Clock::now();
    if (window_.get() != open.back().get()) {
        window_ = *open.back();
        patience_ = nextPatience_;
        waited_ = 0;
        tries_ = 0;
    }
    return !isPlayers_ && isAutoSpin() && !ScreenCover::isOverDialogs();
}

void HandsFree::goOn(Node& window)
{
    constexpr int kMost = 5; // a button that leads nowhere, as when the server refuses, is given up then
    isGoingOn_ = true;
    if (++tries_ > kMost || !BackKey::pressIn(window, kKey)) BackKey::pressIn(window);
    isGoingOn_ = false;
    patience_ = nextPatience_ = kPatienceThen;
    waited_ = 0;
}
