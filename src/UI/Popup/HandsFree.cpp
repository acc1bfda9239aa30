/*
 * On each update, waits() finds out whether the topmost dialog opened by itself during auto spin
 * and has something to press. While it does, waited_ grows and the bar runs down; when patience_
 * is used up, goOn() presses through BackKey. waits() also records touches, changes of window and
 * when the reels were last covered, so it has to run even while nothing is due. The static
 * functions read this state from the scene's node, which they find by name.
 */
#include "src/UI/Popup/HandsFree.h"

#include "engine/core/Clock.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Screen.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/SpriteBar.h"
#include "src/Common/RunningTheme.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/UI/BackKey.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupController.h"

#include <algorithm>

namespace {

constexpr const char* kName = "hands_free";
constexpr const char* kKey = "hands free"; // no key of a keyboard
constexpr double kPatience = 7, kPatienceThen = 4, kPatienceAfterTouch = 30;

bool isAutoSpin()
{
    auto theme = RunningTheme::get();
    return theme && theme->isAutoSpin();
}

/// What leads on in a window; null for nothing.
const Node* wayOn(Node& window)
{
    // A button bound through taps() comes before whatever else hears the back key.
    const Node* button = BackKey::hearerIn(window, kKey);
    return button ? button : BackKey::hearerIn(window);
}

/// It can be seen, and something in it leads on. Where a session has ended, say, only the player decides.
bool canGoOn(CreatorNode& window)
{
    const Node* way = wayOn(window);
    // If the window itself is the hearer, going on means closing it, so closesOnBack() has a say.
    // A hearer inside the window does not need that.
    return window.node().isVisible() && way && (way != &window || window.closesOnBack());
}

} // namespace

HandsFree::HandsFree()
    : track_(add(std::make_shared<Sprite>("commonButtons/btn_images/common_track.png"))),
      timeLeft_(track_.add(std::make_shared<SpriteBar>("commonButtons/btn_images/common_bar.png"))),
      coveredAt_(Clock::now())
{
    setName(kName);
    track_.setName("time_left");
    timeLeft_.setPosition(track_.width() / 2, track_.height() / 2);
    mark("isForbidPause", true);
    setUpdating(true);
    EventCenter::registerObjectEvent(
        EVENTNAMES::THEME::SPIN_START, [this](const Value&) { hasWindowOpened_ = false; }, *this);
}

void HandsFree::taps(Button& button)
{
    BackKey::listen(button, [&button] { BackKey::tap(button); }, {.key_code = kKey});
}

HandsFree* HandsFree::ofTheme()
{
    Scene* scene = Stage::shared().scene();
    return scene ? scene->find<HandsFree>(kName) : nullptr;
}

HandsFree* HandsFree::current()
{
    auto open = PopupController::getInstance().openDialogs();
    bool isPlayers = !open.empty() && open.back()->isAskedFor();
    return isAutoSpin() && !isPlayers ? ofTheme() : nullptr;
}

bool HandsFree::isOn()
{
    return current();
}

bool HandsFree::hasWindowOpened()
{
    auto* own = ofTheme();
    return own && own->hasWindowOpened_;
}

double HandsFree::reelsFreeFor()
{
    auto* own = current();
    // waits() sets coveredAt_ to the current time on each update with a dialog open, so this is
    // near 0 while the reels are covered and grows from the moment the last dialog is gone.
    return own ? Clock::now() - own->coveredAt_ : kForever;
}

double HandsFree::patience(const Node& countdown, double seconds)
{
    constexpr double kLeast = 1;
    auto* own = current();
    if (!own) return seconds;
    const Node* above = &countdown;
    while (above && above != own->window_.get()) above = above->parent();
    // The climb through the parents did not meet the watched window, as when the countdown belongs
    // to something else. The time is only capped then: 20 becomes 7, and 5 stays 5.
    if (!above) return std::min(seconds, kPatience);
    own->countdown_ = countdown;
    // What is left of the window's patience, but at least a second: with patience_ 7 and waited_
    // 3, a countdown of 10 gets 4. A given 0.5 stays 0.5, since the outer limit wins.
    return std::min(seconds, std::max(kLeast, own->patience_ - own->waited_));
}

void HandsFree::update(double seconds)
{
    if (!waits()) return track_.setVisible(false);
    waited_ += seconds;
    double left = std::max(0.0, patience_ - waited_);
    const Node* way = wayOn(*window_); // before it appears, and once it was taken, nothing is waited for
    track_.setVisible(way && way->isShown() && !(countdown_ && countdown_->isShown()));
    track_.setPosition(Screen::center().x, track_.height() / 2 + 2);
    timeLeft_.setPercentage(100 * left / patience_);
    // Does not depend on the bar being shown, so a window with a countdown of its own goes on here
    // as well.
    if (left == 0) goOn(*window_);
}

bool HandsFree::waits()
{
    auto open = PopupController::getInstance().openDialogs();
    double touched = Stage::shared().touches().touchedAt();
    // The exchange stores the new time and returns the old one, so each touch counts once. It
    // comes before the check for open dialogs; otherwise an earlier touch on the reels would count
    // for the next window.
    bool isTouched = std::exchange(heardTouch_, touched) < touched;
    if (open.empty()) return false;
    hasWindowOpened_ |= !open.back()->isAskedFor();
    // Time since an update last found a dialog open. A window that opens 1 s after one that went
    // on by itself keeps nextPatience_ at 4; after a gap of 3 s it gets 7 again.
    bool follows = Clock::now() - std::exchange(coveredAt_, Clock::now()) < kTogether;
    if (isTouched || !follows) nextPatience_ = isTouched ? kPatienceAfterTouch : kPatience;
    // A touch restarts the wait of the same window, and a new window on top starts with fresh
    // counts.
    if (isTouched || window_.get() != open.back().get()) {
        window_ = *open.back();
        patience_ = nextPatience_;
        waited_ = 0;
        tries_ = 0;
    }
    return isAutoSpin() && !open.back()->isAskedFor() && !OnScreen::isTaken(Layer::Cover) &&
           canGoOn(*open.back());
}

void HandsFree::goOn(Node& window)
{
    constexpr int kMost = 5; // a button that leads nowhere, as when the server refuses, is given up then
    // Tries 1 to 5 press the special key and turn to the back key only if that press returns
    // false. From the sixth on, the back key alone is pressed.
    if (++tries_ > kMost || !BackKey::pressIn(window, kKey)) BackKey::pressIn(window);
    // Set for both, so this window's next step and a window that follows it wait the shorter time.
    patience_ = nextPatience_ = kPatienceThen;
    waited_ = 0;
}
