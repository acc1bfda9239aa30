/*
 * Builds the header from layout parts, binds its buttons, and keeps its counters and level bar in
 * step with the player's data. A sum reaches a counter in one of two ways: addCoins and addChips
 * roll it directly, while flyCoins and flyChips schedule a landing that later rolls it to the
 * balance held by User. As long as a landing is pending, direct gains leave the counter alone.
 * Level events refresh the bar first and then show a LevelUpTip, which pays through flyCoins. The
 * settings menu, the tip and the counters are held as handles and tested where they may be gone.
 */
#include "src/Systems/HeaderFooter/GameHeader.h"
#include "src/Ports/EventsCenter.h"

#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Gauge.h"
#include "src/Common/CurrentScene.h"
#include "src/Common/FONTS.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/User.h"
#include "src/Systems/ChargeBonus/ChargeBonusController.h"
#include "src/Systems/CommonUI/Avatar.h"
#include "src/Systems/CommonUI/Features.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"
#include "src/Systems/HeaderFooter/LevelUpTip.h"
#include "src/Systems/HeaderFooter/SettingMenu.h"
#include "src/Systems/ThemeSuspensionHeader/SuspensionHeaderControl.h"
#include "src/UI/ANIMATE.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/LabelNumRoll.h"
#include "src/UI/LiftedNodes.h"
#include "src/UI/Panel.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/Popup/ScreenFit.h"
#include "src/UI/RefreshTime.h"

namespace {

constexpr const char* kParts = "header_footer_v2/style1/ui/";
// The landing, the raised copy and the dialog's making room all derive their times from these two,
// so that they end together: 0.8 + 0.8 = 1.6 seconds.
constexpr double kRoll = 0.8, kFlight = 0.8; // seconds

Node& build(const char* part, Node& place)
{
    return place.add(CreatorUITools::getInstance().createUi(std::string(kParts) + part));
}

/// The title of a dialog must not be half covered by a raised counter. The dialog sinks below it meanwhile.
/// Of one that fills the screen, the logo fades meanwhile, and so do the tabs of the events center.
void makeRoom(const CreatorNode& dialog, double fade, double stay)
{
    constexpr float kRow = 64; // of the counters, from the screen's upper edge
    constexpr int kFading = 7302;
    // A dialog that can be fitted gives up the row for fade + stay, until the raised copy begins
    // to fade out. The titles below are then left as they are.
    if (auto* fitting = dialog.component<ScreenFit>()) return fitting->leaveTop(kRow, fade + stay);
    for (const char* name : {"logo", "page_toggle"}) {
        Node* title = dialog.root().findDeep(name);
        // Skips a title that is missing or ends below the row. With a screen height of 720 the
        // limit is 655: a title whose top is at 700 fades, one at 600 stays.
        if (!title || title->world().bounds({0, 0, title->width(), title->height()}).top() <
                          Screen::height() - kRow - 1)
            continue;
        // A second flight may come while the title is still faded. Stopping the earlier sequence
        // by its tag keeps two of them from changing the same opacity.
        title->stop(kFading);
        title->run(sequence(fadeOut(fade), delay(stay), fadeIn(fade)), kFading);
    }
}

} // namespace

GameHeader::GameHeader(Place place) : place_(place)
{
    setName("header");
    CreatorUITools::getInstance().createUi(std::string(kParts) + "header", *this);
    // These three parts must be built before anything looks up a path through them, such as
    // exp_place.exp_node.root below or those in bindButtons.
    build("profile_node", need("profile_place"));
    build("exp_node", need("exp_place"));
    build("buy_node", need("buy_place"));
    coins_ = Handle<Label>(need<Label>("coins_node.coins_label"));
    chips_ = Handle<Label>(need<Label>("chips_node.chips_label"));
    exp_ = Handle<Gauge>(need<Gauge>("exp_place.exp_node.root.progress_bar"));
    // The formatters have to be set before the first values are written further down.
    LabelNumRoll::of(*coins_).nrInit(0, 30, formatCoins);
    LabelNumRoll::of(*chips_).nrInit(0, 30, formatChips);
    for (const char* part : {"coins_node.coins_label", "coins_node.coins_sprite", "chips_node.chips_label",
                             "chips_node.chips_sprite"})
        need(part).mark("isForbidPause", true); // prizes land under dialogs

    bool isLobby = place == Place::Lobby;
    need("lobby_node").setVisible(!isLobby);
    need("profile_place").setVisible(isLobby);
    need("buy_place.buy_node.gift_node").setVisible(false);
    need("profile_place.profile_node.head_icon").add(std::make_shared<Avatar>(68)).followPlayer();
    bindButtons();
    arrangeLowerRow();
    // False sets the bar at once, since there is no gain to animate when the header is new.
    refreshLevel(false);
    refreshExpDoubleTag();
    setCoins(User::getInstance().getCoins());
    LabelNumRoll::of(*chips_).nrSetCurValue(User::getInstance().getChips());

    auto listen = [this](const char* event, EventCenter::Listener heard) {
        EventCenter::registerObjectEvent(event, std::move(heard), *this);
    };
    // A spin that brings a level takes the other branch, which refreshes the bar as well. Both
    // this event and LEVEL may arrive for the same level: the tip takes its rewards from the
    // player's queue, so the second call finds either a running tip or nothing to show.
    listen(EVENTNAMES::USER::REFRESH_EXP, [this](const Value& spin) {
        // The reward of a level may come after the level itself.
        spin["level_up"] ? showLevelUp() : refreshLevel(true);
    });
    listen(EVENTNAMES::USER::LEVEL, [this](const Value&) { showLevelUp(); });
    listen(EVENTNAMES::THEME::HEADER_SHOW, [this](const Value&) { setVisible(true); });
    listen(EVENTNAMES::THEME::HEADER_HIDE, [this](const Value&) { setVisible(false); });
    listen(EVENTNAMES::THEME::HEADER_SHOW_PART, [this](const Value&) { showButtons(); });
    listen(EVENTNAMES::THEME::HEADER_HIDE_PART, [this](const Value&) { hideButtons(); });
    for (const char* event :
         {EVENTNAMES::CHARGE_BONUS::ON_ALL_SLOTS_UNLOCK, EVENTNAMES::CHARGE_BONUS::REMOVE_EXP_DOUBLE_TAG})
        listen(event, [this](const Value&) { refreshExpDoubleTag(); });
    // The tag comes from the charge bonus, so it is tried again once that package has arrived.
    // Other downloads change nothing here.
    listen(EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS, [this](const Value& package) {
        if (package["down_key"] == "charge_bonus") refreshExpDoubleTag();
    });
    runRefreshTimeAction(*this);
}

void GameHeader::bindButtons()
{
    auto onClick = [this](const char* path, std::function<void()> clicked) {
        need<Button>(path).onClick(std::move(clicked));
    };
    // A button whose feature is absent is hidden but still bound. The click keeps only the pointer
    // to the feature's name, so pass string literals, which live as long as the program.
    auto opens = [&](const char* path, const char* feature) {
        need(path).setVisible(Features::isPresent(feature));
        onClick(path, [feature] { Features::open(feature); });
    };
    opens("coins_node.enter_btn", "store");
    opens("chips_node.enter_btn", "chip_store");
    opens("buy_place.buy_node.buy_btn_2", "store");
    opens("buy_place.buy_node.deal.deal_btn1", "deals");
    opens("events_node.events", "events");
    Ports::EventsCenter::markButton(need("events_node"));
    opens("profile_place.profile_node.head_btn", "profile");
    opens("exp_place.exp_node.root.btn_main", "profile");
    // Two buttons share the place: openMenu makes close_btn visible and closeMenu hides it again.
    onClick("setting_node.enter_btn", [this] { openMenu(); });
    onClick("setting_node.close_btn", [this] { closeMenu(); });
    onClick("lobby_node.enter_btn", HeaderFooterControl::leaveTheme);
}

/// The store's buttons stand at the right end, and the level bar takes the room that they leave.
void GameHeader::arrangeLowerRow()
{
    // All are x positions or widths in the header's own coordinates. With the events button and
    // both store buttons, the right end moves from 354 to 278, then to 94 and to -90, which leaves
    // the level bar -90 - 4 + 268 = 174 wide.
    constexpr float kLeft = -268, kRight = 354, kEvents = 76, kButton = 184, kGap = 4;
    need("events_node").setVisible(Features::isPresent("events"));
    float right = need("events_node").isVisible() ? kRight - kEvents : kRight;
    // The first pair gets the place furthest to the right. Without deals, the store button moves
    // up to that end.
    for (auto [name, feature] : {std::pair("deal", "deals"), {"buy_btn_2", "store"}}) {
        Node& button = need("buy_place.buy_node").need(name);
        button.setVisible(Features::isPresent(feature));
        if (!button.isVisible()) continue;
        // The middle of the button is half its width left of the free end. Subtracting the x of
        // buy_place turns the header's coordinate into one of that node.
        button.setPosition(right - kButton / 2 - need("buy_place").x(), 0);
        right -= kButton;
    }
    Node& bar = need("exp_place.exp_node.root");
    // The difference to the present width, negative if the bar must shrink. A second run with the
    // same buttons gives 0 and so changes nothing.
    float extra = right - kGap - kLeft - bar.need("progress_bg").width();
    for (const char* name : {"progress_bg", "progress_bar", "btn_main"}) {
        Node& part = bar.need(name);
        part.setSize({part.width() + extra, part.height()});
    }
    // Parts that grow about their middle would also spread to the left, so the whole place moves
    // right by half the growth. The star moves back by the same half and stays where it was: with
    // 100 extra, +50 and -50.
    need("exp_place").setPosition(need("exp_place").position() + Vec2{extra / 2, 0});
    bar.need("star").setPosition(bar.need("star").position() + Vec2{-extra / 2, 0});
}

// The mask is brought in front of its siblings each time, since nodes may have been added after
// it. Unlocking does not reopen a menu that locking has closed.
void GameHeader::lockHeaderButtons(bool locked)
{
    Node& mask = need("mask");
    mask.setVisible(locked);
    mask.bringToFront();
    if (locked) closeMenu();
}

void GameHeader::hideButtons()
{
    closeMenu();
    for (const char* name : {"lobby_node", "buy_place", "events_node", "setting_node"}) {
        Node& button = need(name);
        // Only what is visible now is remembered, so showButtons does not reveal a button that was
        // hidden for another reason, such as an absent feature. Hiding twice in a row adds nothing
        // the second time.
        if (button.isVisible()) hiddenButtons_.emplace_back(button);
        button.setVisible(false);
    }
}

void GameHeader::showButtons()
{
    // Taking the list empties it, so showing again without hiding in between does nothing.
    for (const Handle<Node>& button : std::exchange(hiddenButtons_, {})) button->setVisible(true);
}

// Converted to world coordinates, so the result follows the header when the screen size changes.
// HeaderFooterControl takes its y as the upper end of the free band.
Vec2 GameHeader::getHeaderReferenceInfo() const
{
    return toWorld(need("bottom_node").position());
}

// --- Coins and chips ---

std::string GameHeader::formatCoins(double coins)
{
    return FONTS::formatByCount(coins, 19);
}

std::string GameHeader::formatChips(double chips)
{
    return FONTS::formatByCount(chips, 7);
}

const std::string& GameHeader::coinsText() const
{
    return coins_->text();
}

const std::string& GameHeader::chipsText() const
{
    return chips_->text();
}

// Jumps without rolling and leaves a pending landing in place, which then continues from this
// value to the player's balance.
void GameHeader::setCoins(double coins)
{
    LabelNumRoll::of(*coins_).nrSetCurValue(coins);
}

/// While others are still in the air, the counter waits for them: it then rolls to the whole balance.
void GameHeader::addCoins(double before, double amount)
{
    // Spending is shown even during a flight. With 500 in the air over 1000, a gain of 500 leaves
    // the counter at 1000 until the landing, whereas addCoins(1500, -200) sets it to 1300 at once.
    if (amount < 0 || !Scheduler::shared().isPending(coinsLanding_)) roll(*coins_, before, before + amount);
}

// Follows the rule of addCoins but looks at its own landing, so coins in the air do not hold up
// the chips.
void GameHeader::addChips(double before, double amount)
{
    if (amount < 0 || !Scheduler::shared().isPending(chipsLanding_)) roll(*chips_, before, before + amount);
}

void GameHeader::roll(Label& label, double from, double to)
{
    auto& number = LabelNumRoll::of(label);
    // A roll still under way is ended first, so that two rolls do not write to the same label.
    if (number.isRolling()) number.nrOverRoll();
    if (to <= from) return number.nrSetCurValue(to); // what is paid is gone at once
    number.nrStartRoll(from, to, kRoll);
}

/// When a flight lands, its counter rolls to the player's balance. A balance that the server sets meanwhile
/// cancels the landing, by its timer group.
Scheduler::Id GameHeader::landLater(Handle<Label> counter, double (User::*balance)() const, const char* group)
{
    // The balance is read on landing and not at the start, so it includes all that was added
    // during the flight. The handle is tested because the header may be gone by then, for instance
    // after a change of scene.
    auto land = [counter, balance] {
        if (counter)
            roll(*counter, LabelNumRoll::of(*counter).nrCurValue(), (User::getInstance().*balance)());
    };
    return TimerCallFunc::addCallFunc(land, kFlight, group);
}

double GameHeader::flyCoins(Vec2 from, Node& flyNode)
{
    // The landing is scheduled first, so a caller that adds the coins to the player right after
    // this call finds it pending, and the counter does not run ahead of the picture. The field
    // keeps the latest flight only.
    coinsLanding_ = landLater(coins_, &User::getCoins, TimerCallFunc::COMMON_GROUP::HEADER_NODE_FLY_COINS);
    raiseCounter("coins_node", *coins_);
    return fly(from, need("coins_node.coins_sprite"), flyNode, "commonImages/coin.png");
}

double GameHeader::flyChips(Vec2 from, Node& flyNode)
{
    chipsLanding_ = landLater(chips_, &User::getChips, TimerCallFunc::COMMON_GROUP::HEADER_NODE_FLY_CHIPS);
    raiseCounter("chips_node", *chips_);
    return fly(from, need("chips_node.chips_sprite"), flyNode, "commonpics/commonRewards/chips.png");
}

Node& GameHeader::createDisplayOnlyCoinsNode(Node& parent)
{
    return copyCounter("coins_node", *coins_, LiftedNodes::addHolder(parent, *this));
}

Node& GameHeader::createDisplayOnlyChipsNode(Node& parent)
{
    return copyCounter("chips_node", *chips_, LiftedNodes::addHolder(parent, *this));
}

/// The copy has no button, and reads as the counter does.
Node& GameHeader::copyCounter(const std::string& name, Label& label, Node& parent)
{
    // A fresh header layout is created for the sake of this one node, and the rest is dropped when
    // the function returns.
    auto layout = CreatorUITools::getInstance().createUi(std::string(kParts) + "header");
    Node& copy = layout->need(name);
    copy.changeParent(parent, false);
    copy.setName("raised_" + name);
    // Goes through world coordinates, so the copy lies exactly over the original whatever its new
    // parent is.
    copy.setPosition(parent.fromWorld(toWorld(need(name).position())));
    copy.need("enter_btn").removeFromParent();
    // The label is held by handle because the copy can outlive the header. The reference to the
    // copy itself holds, as the action runs on that very node.
    auto follow = [&copy, label = Handle<Label>(label)](double) {
        if (!label) return;
        copy.need<Label>(label->name()).setText(label->text());
        for (const auto& part : label->parent()->children()) // its picture pulses
            if (Node* shown = copy.find(part->name())) shown->setScale(part->scale().x, part->scale().y);
    };
    // Fills the copy at once, otherwise it could appear with the layout's own text until the next
    // frame.
    follow(0);
    copy.run(eachFrame(follow));
    return copy;
}

/// While a dialog covers the header, a copy of the counter above it shows where the flight lands.
void GameHeader::raiseCounter(const std::string& name, Label& label)
{
    constexpr double kFade = 0.2;
    auto dialogs = PopupController::getInstance().openDialogs();
    // With no dialog open the real counter is in view, and no copy is needed.
    if (dialogs.empty()) return;
    // The last dialog in the list is the one that makes room.
    makeRoom(*dialogs.back(), kFade, kFlight + kRoll);
    Node& copy = copyCounter(name, label, Stage::shared().overlay());
    copy.setOpacity(0);
    // The copy lasts 0.2 + 1.6 + 0.2 = 2 seconds and starts transparent. It removes itself, so
    // nobody has to keep it.
    copy.run(sequence(fadeIn(kFade), delay(kFlight + kRoll), fadeOut(kFade), removeSelf()));
}

double GameHeader::fly(Vec2 from, Node& target, Node& flyNode, const char* picture)
{
    // Compares the text, not the pointers. Any other picture is drawn at 0.4 of its size.
    bool isCoin = std::string_view(picture) == "commonImages/coin.png";
    ANIMATE::Flight flight{
        .count = 12, .duration = kFlight, .textureName = picture, .scale = isCoin ? 1.0f : 0.4f};
    flight.interval = 0.05;
    flight.target = target;
    Node& sky = flyNode.add(std::make_shared<Node>());
    OnScreen::on(Layer::Win, sky);
    sky.mark("isForbidPause", true); // else a dialog that opens now would stop the flight
    // Both ends are converted to the space of the node that carries the flight, as the start comes
    // in world coordinates and the target has another parent.
    Vec2 start = sky.fromWorld(from), end = sky.fromWorld(target.toWorld({0, 0}));
    Jukebox::playMusic("coins_fly");
    // Never less than flight and roll together, so whoever waits for the returned time also sees
    // the counter come to rest. A flight of 1.2 seconds still returns 1.6.
    double seconds = std::max(ANIMATE::bezierForNewCoins2(sky, start, end, flight), kFlight + kRoll);
    sky.run(sequence(delay(seconds), removeSelf()));
    return seconds;
}

void GameHeader::loseCoinsReminder(double bet)
{
    // A balance equal to the bet is enough and does not blink.
    if (User::getInstance().getCoins() < bet) ActionTools::redBlinkNode(*coins_);
}

// --- Level ---

std::optional<Vec2> GameHeader::levelBarPosition() const
{
    return need("exp_place").worldCenter();
}

void GameHeader::refreshLevel(bool hasGrown)
{
    const User& user = User::getInstance();
    Node& bar = need("exp_place.exp_node.root");
    bar.need<Label>("label_level").setText("LV. " + std::to_string(std::max(1, user.getLevel())));
    double start = user.getDiamondLevel(user.getLevel()), end = user.getMaxExp();
    // The share of the present level: from 1000 to 3000, an experience of 1500 gives 500 / 2000 =
    // 25 percent. A range that is empty or reversed gives 0 instead of a division by zero.
    double percent = end > start ? (user.getExp() - start) / (end - start) * 100 : 0;
    if (!hasGrown) return exp_->setPercentage(percent);
    // From 90 to 10 percent the bar restarts at 0 and fills up to 10, instead of running
    // backwards.
    if (percent < exp_->getPercentage()) exp_->setPercentage(0); // another level
    exp_->progressTo(0.4, percent);
    bar.need<Skeleton>("spine_progress_change").play("animation3", false);
}

void GameHeader::refreshExpDoubleTag()
{
    auto& boosters = ChargeBonusController::getInstance();
    Node& place = need("exp_place");
    bool isDoubled = boosters.canPlayExpDouble();
    place.need("exp_node.root.star.booster").setVisible(isDoubled);
    // Several events lead here, so the earlier tag goes first. That avoids two tags on top of each
    // other, and also clears it when the boost has ended.
    if (Node* earlier = place.find("exp_double_tag")) earlier->removeFromParent();
    if (!isDoubled) return;
    Node& tag = place.add(boosters.createExpDoubleTag());
    tag.setName("exp_double_tag");
    tag.setPosition(0, -30);
    tag.setScale(1.2f);
}

// The bar moves at once, but the tip waits for its turn on the Win layer.
void GameHeader::showLevelUp()
{
    refreshLevel(true);
    OnScreen::await(Layer::Win, *this, [this] { showLevelUpTip(); });
}

void GameHeader::showLevelUpTip()
{
    if (tip_) return; // it goes on with the next one itself
    auto tip = std::make_shared<LevelUpTip>(*this);
    // The constructor already takes the first reward. If there was none, or all were paid without
    // being shown, the tip is dropped before it is added.
    if (tip->isEmpty()) return;
    Vec2 place = need("exp_place").position() + Vec2{0, -26};
    const SuspensionNode* bar = SuspensionHeaderControl::getInstance().suspensionNode();
    // If the bar below the header is visible, the tip starts at that bar's lower edge, converted
    // from its space to the header's.
    if (bar && bar->isVisible() && bar->node())
        place.y = fromWorld(bar->toWorld({0, -SuspensionHeaderBaseNode::kHeight})).y; // it stays readable
    tip->setPosition(place);
    add(tip, 5);
    tip_ = Handle<LevelUpTip>(*tip);
}

void GameHeader::payLevelUpCoins()
{
    // Pending rewards may still be waiting for the Win layer, so a tip is created now if there is
    // none. Without rewards tip_ stays empty and nothing is paid.
    showLevelUpTip();
    if (tip_) tip_->payAll();
}

double GameHeader::levelUpCoins() const
{
    return tip_ ? tip_->coinsCache() : 0;
}

// --- Menu ---

void GameHeader::openMenu()
{
    auto menu = std::make_shared<SettingMenu>(place_ == Place::Theme, [this] { closeMenu(); });
    menu->setPosition(need("setting_node").position() + Vec2{-138, -44});
    add(menu, 10);
    // Panel gets the same closing callback as the menu, so every way of closing passes through
    // closeMenu, which resets the button too.
    Panel::open(*menu, [this] { closeMenu(); });
    menu_ = Handle<Node>(*menu);
    need("setting_node.close_btn").setVisible(true);
    need("setting_node.icon").setVisible(false);
    // One above the menu's 10. The menu brings a button of 4000 by 4000 that would otherwise cover
    // close_btn.
    need("setting_node").setZ(11);
}

void GameHeader::closeMenu()
{
    // Locking, hiding, a menu entry and a tap outside all call this, whether or not a menu is
    // open.
    if (!menu_) return;
    Stage::shared().touches().onChange(); // the same button opens it
    // The handle is emptied before the node goes, so a nested call during the removal returns at
    // the check above.
    std::exchange(menu_, {})->removeFromParent();
    need("setting_node.close_btn").setVisible(false);
    need("setting_node.icon").setVisible(true);
    need("setting_node").setZ(0);
}
