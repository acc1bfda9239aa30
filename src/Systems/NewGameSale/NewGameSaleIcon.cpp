/*
 * Draws the sale's icon, keeps it between header and footer while it is dragged, and redraws it on
 * events. Three movements run on different nodes and so do not disturb each other: the icon itself
 * is dragged and snaps back, `root_` inside it slides in and out, and the two faces below `root_`
 * take turns by their scale. Before the purchase time and progress alternate, after it the
 * progress stands alone. A spin or feature halts the alternation, and its end starts it again
 * through `setUnlockState`.
 */
#include "src/Systems/NewGameSale/NewGameSaleIcon.h"

#include "engine/scene/Screen.h"
#include "engine/text/Label.h"
#include "engine/widgets/SpriteBar.h"
#include "src/Common/ScreenControl.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/ActivitySidebar/SidebarEvents.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"
#include "src/Systems/NewGameSale/NewGameSaleControl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/RedPointTools.h"

#include <algorithm>
#include <cmath>

namespace {

enum SaleIconTag { kFaceSwitchTag = 1, kSaleSlideTag, kSnapTag };

// Called from the initializer list, so that `root_` can be bound to a node of the layout;
// `enter_btn` is looked up in `root_` and has to be declared after it.
Node& buildSaleIcon(Node& icon)
{
    CreatorUITools::getInstance().createUi("common_theme/NewSaleIcon/ui/act_icon", icon);
    return icon.need("root");
}

} // namespace

NewGameSaleIcon::NewGameSaleIcon(Value theme)
    : themeid(std::move(theme)), root_(buildSaleIcon(*this)), enter_btn(root_.need<Button>("enter_btn"))
{
    setName("new_game_sale_icon");
    CountDownLabel::start(root_.need<Label>("sale.time_node.time_label"), NewGameSaleControl::secondsLeft,
                          [this] { setVisible(false); });
    // While the main button rests, the handle below it takes the finger.
    for (Button* button : {&root_.need<Button>("move_btn"), &enter_btn}) {
        button->setFeedback(Button::Feedback::ZoomAndGrey);
        button->onTouch([this](Button::Phase phase, const Touch& touch) { onDrag(phase, touch); });
    }
    enter_btn.setPressedNode(root_);
    enter_btn.onClick([this] {
        // A drag that ends on the button may arrive as a click too; `moved` keeps it from opening
        // the dialog.
        if (!moved) PopupController::getInstance().popupDialogDirectly(NewGameSaleControl::kName);
    });
    initSafeArea();
    setUnlockState();
    listen();
}

void NewGameSaleIcon::listen()
{
    namespace Event = EVENTNAMES;
    auto on = [this](std::initializer_list<const char*> events, const EventCenter::Listener& heard) {
        for (const char* event : events) EventCenter::registerObjectEvent(event, heard, *this);
    };
    on({Event::NEW_GAME_SALE::BUY_SUCCESS, Event::NEW_GAME_SALE::ON_SPIN_FINISH,
        Event::ACTIVITY_C::ON_COLLECT_ACTIVITY, Event::ACTIVITY_C::UPDATE_DATA},
       [this](const Value&) { setUnlockState(); });
    on({Event::THEME::SPIN_OR_FEATURE},
       [this](const Value& data) { setBoxBtnEnable(data["spin_or_feature"].boolean()); });
    on({Event::LOBBY::REFRESH_DAY},
       [this](const Value&) { run(sequence(delay(0.6), call([this] { checkSelfValidaty(); }))); });
    on({Event::THEME::ON_ENTER_THEME_FINISH, Event::THEME::FORCE_SHOW_NEWGAME_SIDEBAR},
       [this](const Value&) { showSelfNode(); });
    on({Event::THEME::FORCE_HIDE_NEWGAME_SIDEBAR}, [this](const Value&) { hideSelfNode(); });
    on({Event::SYSTEM::SCREEN_RESIZE}, [this](const Value&) {
        run(sequence(delay(0), call([this] {
                         float height = y(); // to which the player may have moved it
                         initSafeArea();
                         // `initSafeArea` has put the icon back to its starting height, so the
                         // saved one is fitted into the new limits.
                         setPosition(originX, std::clamp(height, bottom_y, top_y));
                     })));
    });
    on({Event::SIDEBAR::SIDEBAR_ICON_DISAPPEAR}, [this](const Value&) {
        setBoxBtnEnable(true);
        ActionTools::scaleHide(*this, 0, 0.2, [this] { removeFromParent(); });
    });
}

void NewGameSaleIcon::checkSelfValidaty()
{
    if (NewGameSaleControl::secondsLeft() <= 0) return removeFromParent();
    if (themeid && NewGameSaleControl::sale()["tid"] != themeid)
        NewGameSaleControl::getInstance().forgetIcon();
}

// --- Its place ---

void NewGameSaleIcon::initSafeArea()
{
    constexpr float kHalfIcon = 50, kChallengeBand = 130;
    float shrink = ScreenControl::SHRINKSCALE_H(), middle = Screen::height() / 2;
    originX = 74 * shrink - Screen::width() / 2;
    setScale(shrink);
    setPosition(originX, -55);
    auto& chrome = HeaderFooterControl::getInstance();
    if (!chrome.getCurHeader()) return;
    // Taking off the middle turns a height on the screen into one in the parent. On a screen 1280
    // high, with the header at 1200 and a shrink of 1, the top limit is 1200 - 640 - 50 - 130 =
    // 380.
    top_y = chrome.getCurHeader()->getHeaderReferenceInfo().y - middle - kHalfIcon - kChallengeBand * shrink;
    if (chrome.getCurFooter())
        bottom_y = chrome.getCurFooter()->getFooterReferenceInfo().y - middle + kHalfIcon;
    // The icon starts at height 0, so the limits must enclose it; if they do not, both become 0
    // and it cannot be moved up or down. This also keeps the lower bound of `std::clamp` from
    // exceeding the upper.
    if (bottom_y >= 0 || top_y <= 0) top_y = bottom_y = 0;
    setPosition(originX, 0);
}

void NewGameSaleIcon::onDrag(Button::Phase phase, const Touch& touch)
{
    constexpr float kTapRange = 5, kSideways = 300;
    Vec2 way = touch.moved();
    if (phase == Button::Phase::Began) {
        stop(kSnapTag);
        grabbedAt_ = position();
        moved = false;
    } else if (phase == Button::Phase::Moved) {
        // Once past 5 units the touch stays a drag, even if the finger returns; a shift of 4 is
        // still a tap.
        moved |= std::abs(way.x) > kTapRange || std::abs(way.y) > kTapRange;
        if (moved && themeid)
            setPosition(std::clamp(grabbedAt_.x + way.x, -kSideways, kSideways),
                        std::clamp(grabbedAt_.y + way.y, bottom_y, top_y));
    } else if (x() != originX) {
        moveToOriginPos();
    }
}

void NewGameSaleIcon::moveToOriginPos()
{
    run(sequence(eased(ease::quadOut, moveTo(0.3, {originX - 10, y()})),
                 eased(ease::quadIn, moveTo(0.05, {originX, y()}))),
        kSnapTag);
}

void NewGameSaleIcon::slide(bool isShown)
{
    // A repeated order changes nothing, so a slide under way is not started again.
    if (std::exchange(isShown_, isShown) == isShown) return;
    root_.stop(kSaleSlideTag);
    root_.run(moveTo(0.3, {isShown ? 0.0f : -180.0f, 0}), kSaleSlideTag);
}

// --- Its faces ---

void NewGameSaleIcon::setUnlockState()
{
    auto task = NewGameSaleControl::progress();
    root_.need("sale").setVisible(!task.isPurchased);
    root_.need("progress").setVisible(task.isPurchased);
    Node& face = root_.need(task.isPurchased ? "progress" : "sale.progress");
    bool isDone = task.isPurchased && task.isCollected;
    face.need<SpriteBar>("bar").setPercentage(isDone ? 100 : task.percent());
    face.need<Label>("lbl").setText(isDone ? "COMPLETED" : task.canCollect() ? "COLLECT!" : task.text());
    if (task.isPurchased)
        stop(kFaceSwitchTag);
    else if (!disable && !isActing(kFaceSwitchTag))
        autoSwitchSaleShowList();

    Node& badge = root_.need("red_point");
    RedPointTools::updateCommonRedCount(badge, task.canCollect() ? RedPointTools::kExclamation : 0, 0.9f);
    // `exchange` yields the former value, so the breathing starts or stops when the answer
    // changes, not on each redraw.
    if (std::exchange(canCollect, task.canCollect()) != task.canCollect())
        (canCollect ? ActionTools::sidebarIconBreath : ActionTools::stopsidebarIconBreath)(root_, badge);
}

/// Progress and time take turns.
void NewGameSaleIcon::autoSwitchSaleShowList()
{
    Node &time = root_.need("sale.time_node"), &task = root_.need("sale.progress");
    auto turn = [](Node& from, Node& to) {
        // The scaling runs on the faces and takes no time in this sequence, so each turn lasts 5
        // seconds. The new face starts to open 0.2 seconds into the 0.3 that the old one needs to
        // close.
        return sequence(delay(5), call([&from, &to] {
                            from.run(scaleTo(0.3, 0, 1));
                            to.run(sequence(delay(0.2), scaleTo(0.3, 1, 1)));
                        }));
    };
    for (Node* face : {&time, &task}) face->stopAll();
    time.setScale(0, 1);
    task.setScale(1);
    run(forever(sequence(turn(task, time), turn(time, task))), kFaceSwitchTag);
}

/// During a spin it shows the progress and opens nothing.
void NewGameSaleIcon::setBoxBtnEnable(bool isSpinOrFeature)
{
    disable = isSpinOrFeature;
    enter_btn.setTouchable(!disable);
    if (!disable) return setUnlockState();
    stop(kFaceSwitchTag);
    Node &time = root_.need("sale.time_node"), &task = root_.need("sale.progress");
    // Stopping the tag ends the rotation, but a scaling already handed to a face would run on
    // against the ones below.
    for (Node* face : {&time, &task}) face->stopAll();
    time.run(scaleTo(0.2, 0, 1));
    task.run(scaleTo(0.3, 1, 1));
}
