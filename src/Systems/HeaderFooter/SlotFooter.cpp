/*
 * Turns touches on the footer into calls on the theme, and shows what the theme reports back
 * through the ThemeFooter overrides. `showSpin` draws the spin button from the wanted state
 * together with `isAuto_`, `isFree_` and `autoLeft_`, so those must be up to date before it is
 * called. A win arrives in `setWinCoinsEffect` and either counts up in the footer until
 * `endCount`, or is handed to a BigWinDisplay. In both cases the caller's `onEnd` waits until the
 * win has been shown.
 */
#include "src/Systems/HeaderFooter/SlotFooter.h"

#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "engine/scene/Keyboard.h"
#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/Common/ScreenControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/User.h"
#include "src/Ports/Challenge.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/Systems/CommonUI/TipBubble.h"
#include "src/Systems/FortuneChest/FortuneChestController.h"
#include "src/Systems/HeaderFooter/PaytableDialog.h"
#include "src/Systems/HeaderFooter/ThemeBoard.h"
#include "src/UI/ActionTools.h"
#include "src/UI/BackKey.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/LabelNumRoll.h"
#include "src/UI/Panel.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupController.h"

namespace {

constexpr const char *kPictures = "#header_footer_v2/style3/textures/main/", *kClick = "14_reel_click";

// `changeLabelDescription` looks a key up here. One that is not in the table leaves the label as
// it was.
struct Description {
    std::string_view key;
    const char* words;
};
constexpr Description kDescriptions[] = {
    {"notFS_notWin", "GOOD LUCK!"},
    {"notFS_Win", "YOU WON!"},
    {"notFS_smallWin", "WIN"},
    {"FS_win", "TOTAL WIN"},
};

/// Larger wins count longer, so that they are enjoyed. One below the bet is no reason to celebrate.
double rollSeconds(double bets)
{
    // A win of 4 bets rolls for 1.5 seconds, and from 10 bets on it stays at 3.
    return bets < 1 ? 0.3 : std::clamp(0.5 + 0.25 * bets, 0.5, 3.0);
}

// The opacity of the light behind the win: 98 for one bet, 170 for five, and the full 255 from
// about 9.7 bets on. Below one bet it is 0, so the light is there but cannot be seen.
int lightOf(double bets)
{
    return bets < 1 ? 0 : static_cast<int>(std::min(255.0, 80 + 18 * bets));
}

} // namespace

SlotFooter::SlotFooter(std::shared_ptr<BaseSlotControl> theme) : theme_(std::move(theme))
{
    setName("footer");
    CreatorUITools::getInstance().createUi("header_footer_v2/style3/ui/footer", *this);
    // The lookups from here on need the layout that `createUi` has just put into this node.
    spin_ = Handle<Button>(need<Button>("spin_node.spin_btn"));
    spinWords_ = Handle<Label>(need<Label>("spin_node.label"));
    spinHint_ = Handle<Label>(need<Label>("spin_node.hint"));
    win_ = Handle<Label>(need<Label>("totalwin_node.win_label"));
    description_ = Handle<Label>(need<Label>("totalwin_node.description"));
    bet_ = Handle<Label>(need<Label>("totalbet_node.bet_label"));
    LabelNumRoll::of(*win_).nrInit(0, 30, [](double coins) { return FONTS::format(coins, true); });
    bindButtons();
    // `shownSpin_` starts as Waiting, so this counts as a change and fades the bulbs in.
    showSpin(Spin::Ready);
    auto listen = [this](const char* event, EventCenter::Listener heard) {
        EventCenter::registerObjectEvent(event, std::move(heard), *this);
    };
    // With `|=`, a later step to level 3 does not wipe out the news of level 2. It stays until
    // `clearIsInLevelUpToTwo`.
    listen(EVENTNAMES::USER::LEVEL,
           [this](const Value& data) { isNewAtLevelTwo_ |= data["level"] == Value(2); });
    listen(EVENTNAMES::THEME::FOOTER_SHOW, [this](const Value&) { setVisible(true); });
    listen(EVENTNAMES::THEME::FOOTER_HIDE, [this](const Value&) { setVisible(false); });
    listen(EVENTNAMES::THEME::CHANGE_KEYBOARD_TOUCH, [this](const Value& data) {
        // Whoever brings a `touch_func` takes the key over. Data without one gives the key back,
        // but just when it comes from the present owner, so a late farewell of an earlier owner
        // changes nothing.
        if (data["touch_func"] || data["touch_from"] == keyOwner_["touch_from"]) keyOwner_ = data;
    });
}

void SlotFooter::bindButtons()
{
    spin_->mark("sound", kClick);
    spin_->onTouch([this](Button::Phase phase, const Touch&) { onSpinTouch(phase); });
    auto onClick = [this](const char* path, void (BaseSlotControl::*act)()) {
        need<Button>(path).onClick([this, act] {
            loweredAt_ = -1; // a run of taps for lower bets ends here
            ((*theme_).*act)();
            // Comes after the theme has acted, since it reads `isMaxBet_`, which the theme sets
            // through `setMaxBetState`.
            explainMaxBet();
        });
    };
    onClick("totalbet_node.add_btn", &BaseSlotControl::changeToUpBet);
    need<Button>("totalbet_node.sub_btn").onClick([this] { lowerBet(); });
    onClick("maxbet_node.maxbet_btn", &BaseSlotControl::changeToMaxBet);
    need<Button>("info_btn").onClick([] {
        PopupController::getInstance().popupDialogDirectly(PaytableDialog::kKey);
    });
    // The keyboard is shared and can outlive this footer, so the callback holds a Handle that it
    // tests, not a bare `this`.
    Keyboard::shared().onConfirm = [self = Handle<SlotFooter>(*this)] {
        if (self && self->isRunning()) self->onConfirmKey();
    };
    auto& chest = need<Button>("totalwin_node.btn_pop_chest");
    chest.onClick([] { FortuneChestController::getInstance().openChest(); });
    auto showChest = [&chest](const Value&) { chest.setVisible(FortuneChestController::hasChest()); };
    // Sets the first state, as the event tells just of later changes.
    showChest({});
    EventCenter::registerObjectEvent(EVENTNAMES::FORTUNE_CHEST::ON_WAITING, showChest, chest);
    auto& board = need("board_node").add(std::make_shared<ThemeBoard>(*theme_));
    // `board` refers to the child node itself and not to a local object, so the capture stays
    // valid after this method returns.
    need<Button>("btn_open").onClick([&board] { board.toggle(); });
    if (!ThemeBoard::hasEntries()) { // MAX BET takes the place of the drawer's tab
        for (const char* name : {"board_tab", "btn_open"}) need(name).setVisible(false);
        need("maxbet_node").setPosition(need("totalwin_node").x(), need("maxbet_node").y());
    }
}

/// Below the lowest bet comes the highest, but not for a player who hurries down to the lowest.
void SlotFooter::lowerBet()
{
    constexpr double kHurry = 1; // seconds between two taps
    // The exchange stores the new time and yields the former one. Taps at 10.0 and 10.6 are 0.6
    // apart and count as hurried. After -1 the difference is the time plus 1, which is not below
    // kHurry, so the first tap of a run is unhurried. An ignored tap renews the time too.
    bool isHurried = Clock::now() - std::exchange(loweredAt_, Clock::now()) < kHurry;
    const auto& bets = theme_->getBetList();
    // Relies on a bet list that starts with the lowest bet, and on `shownBet_` being exactly one
    // of its values.
    if (isHurried && !bets.empty() && shownBet_ == bets.front()) return;
    theme_->changeToDownBet();
    explainMaxBet();
}

// --- Spin button ---

/// A press ends auto spin or the count-up of a win, and then its release means nothing more. After STOP the
/// button reads SPIN at once, so the second press of a double click would be a bet that nobody wants.
void SlotFooter::onSpinTouch(Button::Phase phase)
{
    constexpr double kDoubleClick = 0.4;
    if (phase == Button::Phase::Began) {
        // Must be worked out before the next line renews the time, or the press on STOP would
        // count as its own second press. With STOP at 5.0, a press at 5.3 is swallowed and one at
        // 5.5 is not.
        bool isSecondPress = Clock::now() - autoStoppedAt_ < kDoubleClick;
        if (isAuto_) autoStoppedAt_ = Clock::now();
        // Decided once at the press and kept for the release of the same touch. The theme is asked
        // just during auto spin, and when it answers false, the press goes on to it like any
        // other.
        isTouchOurs_ = isSecondPress || (isAuto_ && theme_->touchSpinCheckDealAutoSpin());
        if (counted_) {
            isTouchOurs_ = true;
            endCount();
        }
        if (!isTouchOurs_) theme_->touchSpinBtnBegan();
    }
    // When the autoplay panel has opened during a long press, letting go must not start a spin as
    // well.
    if (isTouchOurs_ || autoplay_) return;
    if (phase == Button::Phase::Cancelled) theme_->touchSpinBtnCanceled();
    if (phase != Button::Phase::Ended) return;
    Jukebox::playMusic(kClick); // also when a tap on the reels stands for it
    theme_->touchSpinBtnEnded();
}

// The first that applies takes the key: an open dialog or cover swallows it, a big win is skipped,
// then the owner in `keyOwner_` has its function called. The spin button comes last.
void SlotFooter::onConfirmKey()
{
    if (OnScreen::isTaken(Layer::Dialog) || OnScreen::isTaken(Layer::Cover)) return;
    if (bigWin_) return bigWin_->skip();
    if (Stage::shared().touches().isTooSoon(spin_->worldCenter())) return;
    if (Value action = keyOwner_["touch_func"]) return void(action());
    BackKey::tap(*spin_);
}

/// A tap on the reels. During auto spin, one that comes just after a big win was meant for that, and in free
/// games it hurries them: neither ends auto spin.
void SlotFooter::copySpinBtnEvent()
{
    constexpr double kLateTap = 1;
    if (!spin_->isTouchable() || (isAuto_ && Clock::now() - bigWinLeftAt_ < kLateTap)) return;
    // Here the theme gets the end of a touch without its beginning, because `onSpinTouch` would
    // take a press during auto spin as STOP.
    if (isAuto_ && isFree_) return counted_ ? endCount() : theme_->touchSpinBtnEnded();
    // Both phases are needed: the first decides whether the footer uses up the tap, for instance
    // to end a count, and the second then respects that.
    onSpinTouch(Button::Phase::Began);
    onSpinTouch(Button::Phase::Ended);
}

void SlotFooter::setSpinButtonState(bool disabled)
{
    showSpin(disabled ? Spin::Waiting : isAuto_ ? Spin::Auto : Spin::Ready);
    // `showSpin` leaves the button usable during auto spin, so this second call is what makes
    // `disabled` hold then too.
    letSpin(!disabled);
}

void SlotFooter::enableOtherBtns(bool enabled)
{
    setSubAndAddBetBtnEnable(enabled);
    // At the highest bet the button has nothing left to do, so it stays off even when the others
    // come back.
    setMaxBetBtnEnable(enabled && !isMaxBet_);
    need<Button>("info_btn").setEnabled(enabled);
    need<Button>("btn_open").setEnabled(enabled);
    need("board_tab").setColor(enabled ? Color{255, 255, 255} : Color{150, 150, 150});
}

// Safe to repeat with the same state: texts, pictures and touch are set each time, since `isAuto_`
// or `autoLeft_` may have changed while the state has not.
void SlotFooter::showSpin(Spin state)
{
    constexpr float kHintSize = 22, kCountSize = 28;
    bool stops = state == Spin::Stop || isAuto_;
    std::string picture = std::string(kPictures) + (stops ? "stop_btn.png" : "spin_btn.png");
    spin_->setPictures(picture, picture, std::string(kPictures) + "spin_btn_off.png");
    // During auto spin the button must take touches even while the reels are busy, or the player
    // could not stop it.
    letSpin(state != Spin::Waiting || isAuto_);
    spinWords_->setText(stops ? "STOP" : "SPIN");
    // Free games do not use up the chosen spins, so the number is hidden meanwhile. With 12 spins
    // left the hint reads "12 LEFT", and "AUTO" in free games or without a limit.
    std::string left = autoLeft_ && !isFree_ ? std::to_string(*autoLeft_) + " LEFT" : "AUTO";
    spinHint_->setFontSize(isAuto_ ? kCountSize : kHintSize);
    spinHint_->setText(isAuto_ ? left : state == Spin::Ready ? "HOLD FOR\nAUTO" : "");
    spinWords_->setPosition(0, spinHint_->text().empty() ? 2 : 20); // alone, the word is centred
    // Without this, a repeated state would start the fade of the bulbs over again.
    if (std::exchange(shownSpin_, state) == state) return;
    Node& bulbs = need("spin_node.spine_halo");
    state == Spin::Ready ? ActionTools::graduallyShow(bulbs, 0, 0.2)
                         : ActionTools::graduallyHide(bulbs, 0, 0.2);
}

/// The button turns grey only when it cannot be used for a while, since it would blink at each spin.
void SlotFooter::letSpin(bool allowed)
{
    constexpr double kPatience = 0.5; // longer than a theme takes to open
    constexpr int kGreyTag = 1;
    // A repeated call must not restart the delay below, or a button that is refused again and
    // again would not turn grey.
    if (spin_->isTouchable() == allowed) return;
    spin_->setTouchable(allowed);
    // Drops a greying that is still pending. A button that is allowed again after 0.3 seconds thus
    // never looks disabled.
    spin_->stop(kGreyTag);
    if (allowed) return spin_->setEnabled(true);
    spin_->run(sequence(delay(kPatience), call([this] { spin_->setEnabled(false); })), kGreyTag);
}

/// What the button means until the reels or the theme say more.
SlotFooter::Spin SlotFooter::spinNow() const
{
    if (isAuto_) return Spin::Auto;
    return theme_->isSpinOrFeatureState() ? Spin::Waiting : Spin::Ready;
}

void SlotFooter::onSpinStart()
{
    // An empty `autoLeft_` means no limit. With 10 chosen spins, nine starts leave 1, and the
    // tenth makes it 0 and ends auto spin while that last spin is under way.
    if (isAuto_ && !isFree_ && autoLeft_ && --*autoLeft_ <= 0) theme_->enableAuto(false);
    showExtraRate(); // a switch may have been used between two spins of auto spin
    enableOtherBtns(false);
    showSpin(spinNow());
    // In free games the win label keeps the sum so far, so it is not cleared between spins.
    if (isFree_) return;
    setWinCoins(0);
    changeLabelDescription("notFS_notWin");
}

void SlotFooter::onFinishSpin()
{
    if (isFree_) return;
    // Unlike `spinNow`, this does not ask the theme, as the spin counts as over here whatever
    // state the theme is in.
    showSpin(isAuto_ ? Spin::Auto : Spin::Ready);
    enableOtherBtns(!isAuto_);
}

// --- Auto spin ---

void SlotFooter::displayAutoplayInterface(bool shown)
{
    // The handle is emptied before the removal, so a call that leads back here finds no panel. It
    // also means that showing the panel twice replaces it.
    if (autoplay_) std::exchange(autoplay_, {})->removeFromParent();
    if (!shown) return;
    auto panel = std::make_shared<AutoplayPanel>([this](std::optional<int> spins) { startAuto(spins); });
    Node& button = need("spin_node");
    panel->setPosition(button.position() + Vec2{0, spin_->height() / 2});
    autoplay_ = Handle<AutoplayPanel>(add(panel, 10));
    Panel::open(*panel, [this] { displayAutoplayInterface(false); });
}

void SlotFooter::startAuto(std::optional<int> spins)
{
    // Must be set before auto spin goes on, because `enableAuto` of the footer draws the count. No
    // value means spins without a limit.
    autoLeft_ = spins;
    theme_->enableAuto(true);
}

void SlotFooter::enableAuto(bool on)
{
    isAuto_ = on;
    // In the recover state the count is kept, so that turning auto spin on again without
    // `startAuto` goes on from it.
    if (!on && !SlotDataManager::getInstance().isAutoRecoverState()) autoLeft_.reset();
    showSpin(spinNow());
    if (spinNow() == Spin::Ready) enableOtherBtns(true); // switched off between two spins
}

void SlotFooter::playSpinChargeSpine()
{
    need("spin_node.spine_charge").setVisible(true);
}

void SlotFooter::hideSpinChargeSpine()
{
    need("spin_node.spine_charge").setVisible(false);
}

// --- Bet ---

void SlotFooter::setBetInfo(double bet)
{
    constexpr double kTooLong = 1e7;
    // Kept as a number because `lowerBet` and `goOnWithSmallerBet` compare it, which the shortened
    // text would not allow.
    shownBet_ = bet;
    showExtraRate();
    bet_->setText(bet < kTooLong ? FONTS::format(bet, true) : FONTS::formatByCount4(bet, 5, true, true));
}

/// With an event's boost a spin takes more than the bet, unless it is free.
void SlotFooter::showExtraRate()
{
    // A rate of 1.25 gives "TOTAL BET +25%", and a rate of 1 gives 0 and the plain title.
    double percent = isFree_ ? 0 : 100 * (SlotDataManager::getInstance().getAnyExtraCoinRate() - 1);
    auto& title = need<Label>("totalbet_node.title");
    title.setText(percent > 0 ? format("TOTAL BET +%.0f%%", percent) : "TOTAL BET");
    title.setColor(percent > 0 ? Color{255, 224, 138} : Color{214, 190, 255});
}

std::string SlotFooter::betText() const
{
    return bet_->text();
}

void SlotFooter::setMaxBetState(bool on)
{
    isMaxBet_ = on;
    need("maxbet_node.spine_max").setVisible(on);
}

void SlotFooter::setMaxBetBtnEnable(bool enabled)
{
    need<Button>("maxbet_node.maxbet_btn").setEnabled(enabled);
}

void SlotFooter::setSubAndAddBetBtnEnable(bool enabled)
{
    for (const char* path : {"totalbet_node.add_btn", "totalbet_node.sub_btn"})
        need<Button>(path).setEnabled(enabled);
}

/// Tells a beginner who has chosen the highest bet how to get higher ones.
void SlotFooter::explainMaxBet()
{
    constexpr int kNoBeginner = 3; // level
    if (!isMaxBet_ || User::getInstance().getLevel() >= kNoBeginner) return;
    showBetBubble();
}

void SlotFooter::goOnWithSmallerBet()
{
    // Both are read before the event, during which the theme may lower the bet through
    // `setBetInfo`. The comparison afterwards shows whether it did.
    double before = shownBet_, coins = User::getInstance().getCoins();
    // The coins cover the bet but not the boost on top. With a bet of 100, a rate of 1.25 and 110
    // coins this is true, as a spin takes 125. With 80 coins it is false, since the bet itself is
    // too high.
    bool isBoostTooDear =
        coins >= before && coins < before * SlotDataManager::getInstance().getAnyExtraCoinRate();
    EventCenter::pushEvent(EVENTNAMES::THEME::HANDLE_OOC);
    bool isLower = shownBet_ < before;
    if (!isLower && !isBoostTooDear) return;
    const char* advice = !isBoostTooDear ? "Your bet is lower now:\nkeep spinning!"
                         : isLower       ? "Your bet is lower now.\nOr turn off Spin Boost!"
                                         : "Turn off Spin Boost\nto keep spinning!";
    showBetBubble().need<Label>("label").setText(advice);
}

// Gives the bubble back so that the caller can replace its text. `explainMaxBet` leaves the text
// of the layout.
Node& SlotFooter::showBetBubble()
{
    return TipBubble::show(*this, "header_footer_v2/style1/ui/level_sub_three_bubble",
                           need("totalbet_node").position() + Vec2{0, 66});
}

void SlotFooter::showMaxTip()
{
    constexpr double kStay = 3, kFade = 0.2;
    Node& tip = add(CreatorUITools::getInstance().createUi("header_footer_v2/style3/ui/max_tips_node"), 5);
    tip.setPosition(need("maxbet_node").position() + Vec2{-112, 205});
    // Two buttons and the Panel can all call this, so it has to bear being called when the tip has
    // already gone.
    auto close = [tip = Handle<Node>(tip)] {
        if (tip) tip->removeFromParent();
    };
    for (const char* path : {"close_btn_node.close_btn", "close_btn_node.kong_btn"})
        tip.need<Button>(path).onClick(close);
    Panel::open(tip, close, kStay + kFade);
    tip.run(sequence(delay(kStay), fadeOut(kFade)));
}

// --- Win ---

void SlotFooter::setWinCoins(double coins)
{
    LabelNumRoll::of(*win_).nrSetCurValue(coins);
    need("totalwin_node.win_light").setVisible(false);
}

void SlotFooter::setWinCoinsEffect(double delta, double from, double totalBet, std::function<void()> onEnd,
                                   const Value& extend)
{
    auto& number = LabelNumRoll::of(*win_);
    if (number.isRolling()) number.nrOverRoll();
    counted_ = nullptr;
    if (bigWin_) bigWin_->removeFromParent();
    // Has to come before `wonBets_` gets its new value, because it still needs that of the earlier
    // win.
    stopRollupSound();
    // Without a bet there is nothing to divide by, so such a win is treated as one bet: it reads
    // "YOU WON!" and rolls for 0.75 seconds.
    wonBets_ = totalBet > 0 ? delta / totalBet : 1;
    changeLabelDescription(isFree_         ? "FS_win"
                           : wonBets_ <= 0 ? "notFS_notWin"
                           : wonBets_ < 1  ? "notFS_smallWin"
                                           : "notFS_Win");
    need("totalwin_node.win_light").setVisible(true);
    need("totalwin_node.win_light").setOpacity(lightOf(wonBets_));
    // A big win leaves `counted_` empty, so a press on the spin button does not end it as it ends
    // a count in the footer. The footer's number follows the display: with `from` at 500 and 200
    // coins counted it shows 700.
    if (BigWinDisplay::isBigWin(delta, totalBet))
        return showBigWin({.coins = delta,
                           .bet = totalBet,
                           .isGrandJackpot = extend["hideFont"].boolean(),
                           .counted = [&number, from](double coins) { number.nrSetCurValue(from + coins); },
                           .countEnded = [this] { stopRollupSound(); },
                           .closed = std::move(onEnd)});
    SlotAudioManager::getInstance().playRollupSound(wonBets_);
    if (isAuto_ && wonBets_ >= 1) showAutoCoins(delta);
    // Set before the roll starts, since the end of the roll or a press takes it from here. A win
    // of 200 at a bet of 100, on top of 500, rolls from 500 to 700 in one second.
    counted_ = std::move(onEnd);
    showSpin(isAuto_ ? Spin::Auto : Spin::Counting);
    number.nrStartRoll(from, from + delta, rollSeconds(wonBets_), [this] { endCount(); });
}

void SlotFooter::endCount()
{
    // Reached from the end of the roll and from a tap. Taking the callback out first makes sure
    // that it runs once, even if ending the roll leads back here.
    auto counted = std::exchange(counted_, nullptr);
    LabelNumRoll::of(*win_).nrOverRoll();
    stopRollupSound();
    showSpin(isAuto_ ? Spin::Auto : Spin::Waiting);
    // Comes last, because it may start the next step of the theme, whose button state must not be
    // overwritten by the lines above.
    if (counted) counted();
}

/// The prizes of the last spin may still be on their way. The win does not wait for queued dialogs, which
/// come after it. The challenge's token appears above the display, beside its hint.
void SlotFooter::showBigWin(BigWinDisplay::Win win)
{
    constexpr int kAboveAll = 20;
    constexpr Vec2 kBesideHint{200, 0};
    // Wraps the caller's callback to note the time, by which `copySpinBtnEvent` knows a late tap.
    win.closed = [this, closed = std::move(win.closed)] {
        bigWinLeftAt_ = Clock::now();
        if (closed) closed();
    };
    bigWin_ = Handle<BigWinDisplay>(add(std::make_shared<BigWinDisplay>(std::move(win)), kAboveAll));
    OnScreen::await(Layer::Dialog, *bigWin_, [this] {
        SlotAudioManager::getInstance().playRollupSound(wonBets_);
        bigWin_->begin();
        Node& token = need("token_node");
        token.setZ(kAboveAll);
        // The hint lies inside the display, so its centre goes through world coordinates to get a
        // position within the footer.
        token.setPosition(fromWorld(bigWin_->need("root.hint").worldCenter()) + kBesideHint);
        Ports::Challenge::showChallengeToken(token);
    });
}

/// Auto spin leaves little time to read the footer, so the win also pops up over the reels.
void SlotFooter::showAutoCoins(double coins)
{
    constexpr double kClip = 1.3;
    if (!Ports::Packages::isHere({"system", "common_theme"})) return;
    Node& popup =
        add(CreatorUITools::getInstance().createUi(theme_->getAutoRollPopup() + "ui/auto_showcoins"), -1);
    popup.setPosition(fromWorld(theme_->getAutoNode()));
    popup.setScale(0.85f * ScreenControl::SHRINKSCALE_H());
    popup.need("root.spine_node").setZ(-1); // the sparkles must not hide the number
    Node& line = popup.need("root.popup_root.text_node");
    auto& number = line.need<Label>("text");
    number.setText(FONTS::format(coins, true));
    Vec2 toMiddle{(number.width() - number.textSize().width) / 2, 0};
    for (const auto& part : line.children()) part->setPosition(part->position() + toMiddle);
    popup.run(sequence(delay(kClip), removeSelf()));
}

void SlotFooter::stopRollupSound()
{
    // Hands over the same size of win that the sound was started with and forgets it, so a second
    // call passes 0.
    SlotAudioManager::getInstance().stopRollupSound(std::exchange(wonBets_, 0));
}

void SlotFooter::changeLabelDescription(std::string_view key)
{
    for (const Description& description : kDescriptions)
        if (description.key == key) description_->setText(description.words);
}

// --- Free games ---

void SlotFooter::showFreeGames(bool on)
{
    // Comes first, since the rate, the hint and the button below all read it.
    isFree_ = on;
    need("freespin_node").setVisible(on);
    need("board_tab").setVisible(!on && ThemeBoard::hasEntries());
    need("maxbet_node").setVisible(!on);
    need("info_btn").setVisible(PaytableDialog::isAvailable());
    showExtraRate();
    changeLabelDescription(on ? "FS_win" : "notFS_notWin");
    // Leaving free games does not switch these buttons on again. That is left to later calls such
    // as `onFinishSpin`.
    if (on) enableOtherBtns(false);
    showSpin(spinNow());
}

/// What they brought stays in sight until it is paid.
void SlotFooter::exitFreeSpin()
{
    showFreeGames(false);
    // Must follow the line above, which has just put "GOOD LUCK!" there.
    changeLabelDescription("FS_win");
}

void SlotFooter::setFreeSpinLabel(int left, int total, const std::string& customDisplay)
{
    auto& count = need<Label>("freespin_node.count");
    count.shrinkToWidth(count.width());
    count.setText(customDisplay.empty() ? format("%d OF %d LEFT", left, total) : customDisplay);
}

void SlotFooter::leaveTheme()
{
    displayAutoplayInterface(false);
    if (bigWin_) bigWin_->removeFromParent();
    stopAll();
}

Vec2 SlotFooter::getFooterReferenceInfo() const
{
    // The middle of the upper edge of the background, as the origin of the footer lies at the
    // bottom.
    const Node& back = need("screentouch_node.back");
    return back.toWorld({back.width() / 2, back.height()});
}
