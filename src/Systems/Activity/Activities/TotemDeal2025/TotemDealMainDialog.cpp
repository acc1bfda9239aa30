/*
 * Runs the deal from the offer to the payout in one dialog. Buying or tapping REVEAL leads to
 * begin(), which fetches the reveal if the state lacks it, and reveal() then plays it part by
 * part: wheel spins, start dialog, board steps, collect. `part_` is the position in that chain and
 * is saved after each part, so a broken reveal resumes where it stopped. While `feature_` is set,
 * the offer isn't refreshed and the event's end doesn't close the dialog. After the collect
 * dialog, showOffer() clears it all for the next reveal.
 */
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemDealMainDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Screen.h"
#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Ports/Purchase.h"
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemDealActConfig.h"
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemPictures.h"
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemRespinBoard.h"
#include "src/Systems/Activity/ActivityBase/EventLayout.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityEvents.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/Systems/Activity/Boards/PrizeWheel.h"
#include "src/Systems/CommonRewards/BenefitsNode.h"
#include "src/Systems/CommonRewards/PurchaseBtn.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Labels/LabelNumRoll.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/PopupMusic.h"
#include "src/UI/UICommonButton.h"

#include <cmath>

namespace {

constexpr const char* kProgress = "played_parts"; // of the saved feature block

// The flag goes into a copy, so the caller's data keeps its content. Data that is no table is
// replaced by a fresh one.
Value withoutTimeLimit(const Value& data)
{
    Value copy = data.isTable() ? data.deepCopy() : Value::table();
    copy.set("ignore_left_time", true);
    return copy;
}

const Popup<TotemDealMainDialog> totemDealPopup(TotemDealActController::kMainDialog,
                                                {TotemDealActController::kName, "game_boards"});

} // namespace

TotemDealMainDialog::TotemDealMainDialog(const Value& data)
    : ActivityScreen(TotemDealActController::kName, "activities/totem_deal_2025/ui/main_dialog",
                     withoutTimeLimit(data)),
      deal_(TotemDealActController::getInstance())
{
    // onScreenResize() below sets the scale itself.
    useCommonResolution = false;
    onClick("root.btn_rules", [this] { deal_.openDialog(TotemDealActController::kRuleDialog, {}, {}); });
    CountDownLabel::start(root().need<Label>("time.label"), [] {
        return std::max(
            0.0, ActivityCenterControl::getInstance().getActivityLeftTime(TotemDealActController::kName));
    });
    root().need("sparks").add(std::make_shared<Particles>(TotemPictures::particles("fireflies")));
    for (int type : {TotemDealBoard::Caiman, TotemDealBoard::Panther, TotemDealBoard::Elephant}) {
        Node& place = root().need("offer." + TotemPictures::nameOf(type));
        BoardKit::fitInto(TotemPictures::addTotem(place, type), type == TotemDealBoard::Elephant ? 360 : 300);
        ActionTools::floatingBreathNode(place);
    }
    for (const char* torch : {"offer.torch_1.fire", "offer.torch_2.fire"})
        root().need(torch).add(std::make_shared<Particles>(TotemPictures::particles("fire")));
    for (const char* event :
         {EVENTNAMES::ACTIVITY_C::UPDATE_DATA, EVENTNAMES::TOTEM_DEAL_2025::ON_COLLECT_ACTIVITY})
        EventCenter::registerObjectEvent(
            event,
            [this](const Value& changed) {
                // An event without `act_id` counts as meant for this activity. The controller's
                // own announcement carries no data and gets through that way.
                if (changed["act_id"].number(activityID) == activityID) refresh();
            },
            *this);
    // The offer must be in place at the end of construction. The resize is called with its class
    // name, as a virtual call in a constructor does not reach a derived class anyway.
    showOffer();
    TotemDealMainDialog::onScreenResize();
}

// --- Opening and closing ---

void TotemDealMainDialog::onShowStart()
{
    PopupMusic::playBgMusic(*this, "activities/totem_deal_2025/sounds/bgm");
    if (deal_.showMaindDialogRecord() == 1) TotemPictures::playSound("roar"); // the day's first welcome
}

// A reveal that has already begun goes on at once, before the rules. These open by themselves on
// the first visit to a run, and the run is marked as seen before they do.
void TotemDealMainDialog::onCovered()
{
    if (deal_.getActData()["feature"]) return begin();
    if (!deal_.isFirstEnter()) return;
    deal_.updateSystemEndTs();
    deal_.openDialog(TotemDealActController::kRuleDialog, {}, {});
}

double TotemDealMainDialog::playHide()
{
    // Gives back the music that onShowStart() replaced, at the start of hiding.
    PopupMusic::recoverLastMusic(*this);
    return ActivityScreen::playHide();
}

/// The content covers the screen, and the buttons keep to its corners.
void TotemDealMainDialog::onScreenResize()
{
    constexpr float kMargin = 56;
    // The root is scaled, so places and sizes of the buttons are divided by that scale to cancel
    // it. On a screen 1000 wide with a scale of 2, the corner is at 444, and the buttons get x of
    // -222 and 222. They stay 56 points from the edges at their own size.
    float scale = EventLayout::getNodeScale();
    root().setScale(scale);
    Vec2 corner{Screen::width() / 2 - kMargin, Screen::height() / 2 - kMargin};
    // `side` begins at -1 for the rules on the left and turns to 1 for the close button on the
    // right.
    for (float side = -1; const char* button : {"btn_rules", "default_close"}) {
        root().need(button).setPosition(corner.x * side / scale, corner.y / scale);
        root().need(button).setScale(1 / scale);
        side = 1;
    }
}

void TotemDealMainDialog::launchCountDown()
{
    // Checks once a second for as long as the dialog lives, since the end may pass while a reveal
    // still holds it open.
    run(forever(sequence(delay(1), call([this] { closeAfterEnd(); }))));
}

void TotemDealMainDialog::closeAfterEnd()
{
    // A reveal in play or one waiting in the inbox keeps the dialog open after the end, so that
    // the player can still collect it.
    if (leftTime() > 0 || feature_ || isHiding() || deal_.checkHasResumeMailData()) return;
    onCountDownEndDo();
    // The rules lie over this dialog and would be left alone on the screen.
    if (auto rules = PopupController::getInstance().getDialogByKey(TotemDealActController::kRuleDialog))
        rules->hide();
    close(true);
}

// --- The offer ---

void TotemDealMainDialog::showOffer()
{
    // `wheel_` and `board_` point into the children removed below, so they are cleared first. The
    // refresh comes last, because it does nothing while `feature_` is set.
    feature_.reset();
    wheel_ = nullptr;
    board_ = nullptr;
    for (const char* part : {"wheel", "board", "total"}) root().need(part).setVisible(false);
    root().need("wheel.wheel_node").removeAllChildren();
    root().need("board").removeAllChildren();
    for (const char* part : {"offer", "time", "logo"}) root().need(part).setVisible(true);
    refresh();
}

void TotemDealMainDialog::refresh()
{
    Value state = deal_.getActData(), product = state["product"];
    if (feature_ || state.empty()) return; // after the event's end it is about to close
    Node& button = root().need("offer.btn_main");
    // The button is built anew on each refresh, as it changes between REVEAL and the purchase.
    button.removeAllChildren();
    bool isBought = deal_.hasReveal();
    // The state gives the least prize as cash, which the store's rate turns into coins. If that
    // yields nothing, the heading makes no promise of a sum.
    double least = PrizeDataGenerator::getStoreCoins({{"cash", state["least_cash"]}})["coins"].number();
    bool isSum = !isBought && least > 0;
    root().need<Label>("offer.heading").setText(isSum ? "The totems pay at least" : "The totems are waiting");
    root().need<Label>("offer.coins").setText(isSum ? FONTS::format(least, true) : "YOUR TREASURE!");
    // A bought reveal comes before another sale: until it is collected, the purchase button isn't
    // built.
    if (isBought) return void(UICommonButton::create(button, {"REVEAL", [this] { begin(); }}));
    PurchaseBtn::sell(button, product, {.touchFunc = [this] { buy(); }});
    button.add(std::make_shared<BenefitsNode>(product["benefits"]), -1).setPosition(0, -53);
}

void TotemDealMainDialog::buy()
{
    Value product = deal_.getActData()["product"];
    // The payment may outlast the dialog, so the callback holds a handle instead of `this`.
    auto bought = [self = Handle(*this)](const Value&) {
        auto start = [self] {
            if (self) self->begin();
        };
        // begin() is passed for both outcomes, so the reveal starts whichever of the two is
        // called. If neither finds the dialog alive, the bought reveal remains in the state for
        // the next visit.
        Ports::Purchase::afterSuccess({start, start});
    };
    PurchaseControl::getInstance().betterBuy(
        {.item_id = product["item_id"].integer(),
         .callback = bought,
         .commodity_info = {TotemDealActController::kName},
         .payment_link_coins = product.at("benefits.payment_link_coins").number()});
}

/// The server tells the reveal now, unless it has done so before or has put it into the inbox.
void TotemDealMainDialog::begin()
{
    // Several paths lead here: the purchase, the button and the opening of the dialog. The guard
    // lets one reveal run and one request be open at a time.
    if (feature_ || isAsking_ || isHiding()) return;
    Value state = deal_.getActData();
    // A state with `feature` can be played. One with just a `prize` has nothing to play, and is
    // paid straight away.
    if (state["feature"]) return reveal(state["feature"]);
    if (state["prize"]) return collect();
    isAsking_ = true;
    // The flag falls before begin() is called again, or its guard would stop it. The state is
    // looked at even after a failure, since the reveal may have arrived in it all the same. If it
    // has not, the offer stays as it is.
    auto settled = [self = Handle(*this)](bool isGranted) {
        if (!self) return;
        self->isAsking_ = false;
        if (self->deal_.getActData()["feature"]) return self->begin();
        if (isGranted) self->collect(); // a server need not tell what its totems play
    };
    deal_.requestCollectActivity(
        {}, {[settled](const Prize& prize) { settled(!prize.isRefused()); }, [settled] { settled(false); }});
}

// --- The reveal ---

void TotemDealMainDialog::reveal(const Value& feature)
{
    feature_.emplace(feature);
    // A block that can't be played is still paid. `feature_` stays set here, so collect() takes
    // the coins from it.
    if (!feature_->isSound()) return collect();
    // The extra part is the start dialog. With 3 spins and 4 steps there are 8 parts: 0 to 2 are
    // spins, 3 is the dialog, 4 to 7 are steps. A `part_` of 8 means that everything was played
    // and the collect is left.
    int parts = feature_->spins() + feature_->steps() + 1;
    part_ = deal_.getFeatureData(feature["bonus_id"])[kProgress].countUpTo(parts);
    for (const char* part : {"offer", "time"}) root().need(part).setVisible(false);
    root().need("total").setVisible(true);
    // The start dialog still belongs to the wheel's screen, hence "<=". The board replaces the
    // wheel when that dialog closes.
    part_ <= feature_->spins() ? openWheel() : openBoard();
    playPart();
}

/// The wheel's spins, the dialog between, the board's steps, and the collect.
void TotemDealMainDialog::playPart()
{
    // `step` is negative before the board: with 3 spins, part 3 gives -1, which is the dialog, and
    // part 4 gives step 0. The order of the tests below relies on this.
    int spins = feature_->spins(), step = part_ - spins - 1;
    if (part_ < spins) return spinWheel(part_);
    if (step >= feature_->steps()) return collect();
    // The total adds what the wheel gave to the board's sum after this step. The roll takes 0.6
    // seconds and the next part starts after 0.5.
    if (step >= 0)
        return board_->playStep(step, [this, step, spins] {
            showTotal(coinsOfWheel(spins) + feature_->coinsAfter(step), 0.6);
            run(sequence(delay(0.5), call([this] { finishPart(); })));
        });
    // Columns without a totem are left out, so the start dialog gets a list without gaps.
    Value totems = Value::table();
    for (int column = 0; column < TotemDealBoard::kColumns; ++column)
        if (int type = feature_->totemOf(column)) totems.add(type);
    auto started = [self = Handle(*this)](const Value&) {
        if (!self || self->isHiding()) return;
        // The board must exist before finishPart(), which goes on to the first step and plays it
        // on `board_`.
        self->openBoard();
        self->finishPart();
    };
    deal_.openDialog(TotemDealActController::kRespinStartDialog, {{"totems", totems}}, started);
}

void TotemDealMainDialog::finishPart()
{
    // The whole block is stored with the count, because its bonus id is what getFeatureData()
    // compares later. `part_` rises before the save, so a part that was cut short is played again,
    // and a finished one is not.
    Value saved = feature_->block().deepCopy();
    saved.set(kProgress, ++part_);
    deal_.saveFeatureData(saved);
    playPart();
}

void TotemDealMainDialog::showTotal(double coins, double seconds) const
{
    auto& roll = LabelNumRoll::of(root().need<Label>("total.coins"));
    // The parser is set before either way of showing the number, so both cut off fractions. With 0
    // seconds the sum stands at once, as is needed when a reveal resumes.
    roll.setParser([](double count) { return FONTS::format(std::floor(count), true); });
    seconds > 0 ? roll.nrStartRoll({}, coins, seconds) : roll.nrSetCurValue(coins);
}

double TotemDealMainDialog::coinsOfWheel(int spins) const
{
    // The cash of the stops is added up first and turned into coins once, so rounding can't pile
    // up from spin to spin.
    double cash = 0;
    for (int spin = 0; spin < spins; ++spin)
        cash += feature_->sectors().at(static_cast<size_t>(feature_->stopOf(spin))).cash;
    return feature_->coinsOfCash(cash);
}

void TotemDealMainDialog::openWheel()
{
    std::vector<PrizeWheel::Sector> sectors;
    for (const auto& prize : feature_->sectors()) {
        // A sector holds either a totem, shown by its picture alone, or cash, shown as a coin with
        // a short sum.
        bool isTotem = prize.totem != 0;
        sectors.push_back({deal_.getPicturePath(isTotem ? TotemPictures::nameOf(prize.totem) : "coin_large"),
                           isTotem ? "" : FONTS::format(feature_->coinsOfCash(prize.cash), false, false, 3)});
        sectors.back().colour = isTotem ? TotemPictures::groundOf(prize.totem) : Color::hex(0x2A1A4E);
    }
    root().need("wheel").setVisible(true);
    wheel_ = &root()
                  .need("wheel.wheel_node")
                  .add(std::make_shared<PrizeWheel>(sectors, TotemDealActConfig::wheelConfig()));
    ActionTools::scaleShow(*wheel_);
    // The three places are emptied first, as an earlier reveal in this dialog may have left its
    // prizes there. Those already won in this one are then put back without effects, and the total
    // starts from them.
    for (int spin = 0; spin < 3; ++spin)
        root().need(format("wheel.won_%d.prize", spin + 1)).removeAllChildren();
    for (int spin = 0; spin < part_; ++spin) showWheelPrize(spin, false);
    showTotal(coinsOfWheel(part_), 0);
}

void TotemDealMainDialog::spinWheel(int spin)
{
    TotemPictures::playSound("wheel");
    // The wheel counts its sectors from 1, while stopOf() indexes the list from 0: stop 0 is
    // sector 1.
    wheel_->spinTo(feature_->stopOf(spin) + 1, [this, spin] {
        showWheelPrize(spin, true);
        showTotal(coinsOfWheel(spin + 1), 0.5);
        // The pause leaves the prize and the 0.5 seconds of rolling coins in view before the next
        // part begins.
        run(sequence(delay(0.9), call([this] { finishPart(); })));
    });
}

void TotemDealMainDialog::showWheelPrize(int spin, bool isNew)
{
    auto prize = feature_->sectors().at(static_cast<size_t>(feature_->stopOf(spin)));
    Node& place = root().need(format("wheel.won_%d.prize", spin + 1));
    if (prize.totem != 0) {
        BoardKit::fitInto(TotemPictures::addTotem(place, prize.totem), 150);
    } else {
        place.add(std::make_shared<Sprite>(deal_.getPicturePath("coin_large")));
        BoardKit::addText(place, FONTS::format(feature_->coinsOfCash(prize.cash), false, false, 3), 40, 140);
    }
    // Prizes restored by openWheel() end here, so a resumed reveal doesn't repeat their bursts and
    // sounds.
    if (!isNew) return;
    ActionTools::scaleShow(place);
    // A cash prize has no totem of its own and borrows the elephant's burst.
    TotemPictures::addBurst(place, prize.totem != 0 ? prize.totem : TotemDealBoard::Elephant);
    TotemPictures::playSound(prize.totem != 0 ? "roar" : "coin");
}

void TotemDealMainDialog::openBoard()
{
    // The step to be played next. With 3 spins, part 5 gives step 1, so the board shows the state
    // after step 0 and the total includes it. Coming from the start dialog, part 3 would give -1
    // and is raised to 0; the board then shows -1, the state before the first step.
    int step = std::max(0, part_ - feature_->spins() - 1);
    root().need("wheel").setVisible(false);
    root().need("board").setVisible(true);
    root().need("logo").setVisible(false);
    board_ = &root().need("board").add(std::make_shared<TotemRespinBoard>(deal_, *feature_));
    board_->showStep(step - 1);
    showTotal(coinsOfWheel(feature_->spins()) + feature_->coinsAfter(step - 1), 0);
}

void TotemDealMainDialog::collect()
{
    // Without a feature to play, the sum comes from the state's prize. If that is missing too, 0
    // is passed, and the collect dialog hides its sum until the reply.
    double coins = feature_ ? feature_->coins() : deal_.getActData().at("prize.coins").number();
    auto closed = [self = Handle(*this)](const Value&) {
        if (!self || self->isHiding()) return;
        // This order matters: closeAfterEnd() does nothing while `feature_` is set, and
        // showOffer() clears it. If the event ended during the reveal, the dialog can now close.
        self->showOffer();
        self->closeAfterEnd();
    };
    deal_.openDialog(TotemDealActController::kRespinCollectDialog, {{"coins", coins}}, closed);
}
