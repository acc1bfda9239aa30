/*
 * Joins the parts of the main screen and carries events, taps and rewards between them. Most news
 * of changed data only sets a flag, and a check in each frame applies it once neither a collect
 * nor the guide is running. While a collect runs, the mask decides which touches pass, and one tap
 * can be kept for later. Rewards fly as icons over the screen, and the counters change when they
 * arrive.
 */
#include "src/Systems/Achievement/Main/AchievementMainDialog.h"

#include "engine/scene/Stage.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Base/AchievementItemNode.h"
#include "src/Systems/Achievement/Main/MainScreenArt.h"
#include "src/UI/ANIMATE.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/PopupMusic.h"

namespace {

const AchievementPopup<AchievementMainDialog> achievementMainPopup("achievement_main");

constexpr float kTapRange = 20;

// clang-format off
/// The mask moves between these, and so decides what can be tapped.
constexpr std::pair<const char*, int> kMainScreenOrders[] = {
    {"bg_node", 2}, {"page_node", 3}, {"bg_btn", 5}, {"highlight_node", 6}, {"store_node", 8},
    {"footer_node", 12}, {"close_btn", 14}, {"rule_node", 16}, {"title_node", 18}, {"progress_node", 20},
    {"fly_node", 22}, {"mask_btn", 24}, {"guide_parent", 26}, {"guide_btn", 28}};
// clang-format on

} // namespace

AchievementMainDialog::AchievementMainDialog(const Value& data)
    : CreatorNode(MainScreenArt::file("ui/main_dialog"), "achievement_main"),
      mask_btn(root().need("mask_btn")), tabs_(root()), store_(root().need("store_node")),
      bar_(root().need("progress_node"), root().need<Button>("bg_btn")), guide_(root(), tabs_, bar_)
{
    fillScreen();
    for (auto [name, order] : kMainScreenOrders) root().need(name).setZ(order);
    // During a collect, the player may already tap the next COLLECT. Any other tap counts as soon as it is
    // over.
    auto isFlying = [this] { return bar_.isCollecting() && bar_.isTrackClosed(); };
    // `began` answers whether the mask takes the touch. It lets one through only if rewards are
    // flying, the track is closed and the finger is on a COLLECT.
    mask_btn.setTouch({.began =
                           [this, isFlying](const Touch& touch) {
                               return !isFlying() || !AchievementItemNode::isCollectAt(
                                                         root().need("page_node"), touch.position);
                           },
                       .ended =
                           [this, isFlying](const Touch& touch) {
                               // A finger that has moved 20 or more was swiping, and is not kept.
                               // A later tap replaces an earlier one.
                               if (isFlying() && touch.moved().length() < kTapRange)
                                   nextTap_ = touch.position;
                           }});

    auto bind = [this](const std::string& holder, const char* popup) {
        // The lambda keeps the bare pointer, so `popup` must be a string literal or live as long
        // as the button.
        auto open = [popup] { AchievementController::popupAchievementDialog(OpenStyle::AtOnce, popup); };
        onClick("root." + holder + ".btn", open).setPressedNode(root().need(holder));
    };
    onClick("root.highlight_node.btn", [] {
        AchievementController::getInstance().openPersonalCenter();
    }).setPressedNode(root().need("highlight_node"));
    bind("store_node", "achievement_store_dialog");
    bind("rule_node", "achievement_rule_dialog");
    onClick("root.close_btn", [this] { hide(); });
    addListener();

    // The first page has a frame of its own.
    run(sequence(delay(0.01), call([this, key = OpenKey::parse(data["ach_key"].text())] {
                     // A due guide overrides the key, because its first step lifts a row of the
                     // Career page.
                     if (AchievementGuide::isDue()) return tabs_.onClickPage(AchievementCategory::Career);
                     tabs_.showStartTab(key);
                 })));
}

void AchievementMainDialog::addListener()
{
    namespace events = EVENTNAMES::ACHIEVEMENT;
    auto listen = [this](const char* event, EventCenter::Listener listener) {
        // The event may still come while the dialog is closing; it is ignored then.
        auto whileOpen = [this, listener](const Value& data) {
            if (!isHiding()) listener(data);
        };
        EventCenter::registerObjectEvent(event, whileOpen, *this);
    };
    listen(events::SHOW_MASK, [this](const Value& order) {
        mask_btn.setVisible(true);
        // Without an order the mask stays at its last one. An order of 13, for example, covers the
        // footer at 12 and leaves the close button at 14 free.
        if (order.exists()) mask_btn.setZ(static_cast<int>(order.integer()));
    });
    listen(events::HIDE_MASK, [this](const Value&) { mask_btn.setVisible(false); });
    listen(events::ON_REDEEM_ACHIEVEMENT_MARKET, [this](const Value&) { store_.updateStoreCount(true); });
    listen(events::UPDATE_REDPOINT, [this](const Value&) { tabs_.updateAllRedPoint(); });
    // Several of these events before the next check lead to a single refresh.
    listen(events::ON_RED_POINT_UPDATE, [this](const Value&) { isPageStale_ = true; });
    // What a collect whose reply was lost has paid arrives this way.
    listen(EVENTNAMES::USER::BLOCKS_REFRESHED, [this](const Value&) { areCountersStale_ = true; });
    listen(EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { hide(); });
    run(eachFrame([this](double) { refreshCurrentPageAndRedPoints(); }));
}

/// New data waits while a collect or the guide needs the rows and the counters as they are.
void AchievementMainDialog::refreshCurrentPageAndRedPoints()
{
    // The flags and the kept tap stay as they are, so nothing is lost by leaving here.
    if (bar_.isCollecting() || guide_.isRunning()) return;
    // The tap is taken out before the test, so one that finds the screen covered is dropped and
    // does not fire later.
    if (auto tap = std::exchange(nextTap_, {}); tap && OnScreen::isFree(Layer::Dialog, this)) {
        constexpr int kNoFinger = -1;
        Stage::shared().touches().begin(kNoFinger, *tap);
        Stage::shared().touches().end(kNoFinger, *tap);
    }
    if (std::exchange(isPageStale_, false)) tabs_.refresh();
    if (std::exchange(areCountersStale_, false)) {
        store_.updateStoreCount(false);
        bar_.initShortProgress();
        tabs_.updateAllRedPoint();
    }
}

// --- Opening and closing ---

void AchievementMainDialog::onShow()
{
    AchievementController::getInstance().takePendingAchievementData(); // the screen shows it all
    // The music and the guide wait until 0.36 seconds after the dialog is shown. playsMusic_ is
    // set only then, so onExit() restores the former music only if this screen's own has begun.
    root().run(sequence(delay(0.36), call([this] {
                            PopupMusic::playBgMusic(*this, MainScreenArt::file("sounds/Achievement_BGM"));
                            playsMusic_ = true;
                            guide_.showGuide();
                        })));
}

void AchievementMainDialog::onClose()
{
    // This cancels a start that is still waiting in onShow(), so a dialog closed early begins
    // neither music nor guide.
    root().stopAll();
    // The guide runs its timer on this node, and would otherwise go on to the next step during the
    // closing.
    root().need("guide_parent").stopAll();
    EventCenter::pushEvent(EVENTNAMES::ACHIEVEMENT::ON_RED_POINT_UPDATE);
    Jukebox::playMusic("common_press_button_close");
}

void AchievementMainDialog::onExit()
{
    if (std::exchange(playsMusic_, false)) PopupMusic::recoverLastMusic(*this);
    CreatorNode::onExit();
}

// --- Collecting ---

void AchievementMainDialog::setLongBtnTouchable(bool isTouchable)
{
    // The bar holds the one flag for a running collect; the mask, the refresh and isCollecting()
    // all read it from there.
    bar_.setCollecting(!isTouchable);
    // The end of a collect marks the counters as stale, while its start leaves the flag as it was.
    areCountersStale_ |= isTouchable; // nothing flies from a row that was removed before its reply
}

/// The bar reads the new total from the stored block.
double AchievementMainDialog::flyExp(Node& start, int /*count*/, const Prize& prize, const TitleCheck& check)
{
    // The prize and the check are captured by value, because the callback runs after this call has
    // returned.
    return fly(start, bar_.getProgressFlyNode(), "exp_icon",
               [this, prize, check] { bar_.updateShortProgress(prize, check); });
}

double AchievementMainDialog::flyTokens(Node& start, int count)
{
    return fly(start, store_.getStoreFlyNode(), "token_icon", [this, count] {
        Jukebox::playMusic("Token_get", {.resPath = MainScreenArt::file("sounds/")});
        store_.add(count);
    });
}

double AchievementMainDialog::fly(const Node& start, const Node& end, const std::string& icon,
                                  std::function<void()> arrived)
{
    Node& sky = root().need("fly_node");
    // The arrival is timed on the fly node and not on the start node, so it still comes if the row
    // is removed meanwhile. At 0.8 seconds it falls just after the 0.7 of one icon's flight.
    sky.run(sequence(delay(0.8), call(std::move(arrived))));
    ANIMATE::Flight flight{
        .duration = 0.7, .textureName = MainScreenArt::file("nopack/" + icon + ".png"), .interval = 0.07};
    // The caller gets the length of the animation with 0.2 seconds added, as the time to wait.
    return 0.2 + ANIMATE::bezierForNewCoins2(sky, sky.fromWorld(start.worldCenter()),
                                             sky.fromWorld(end.worldCenter()), flight, "", true);
}
