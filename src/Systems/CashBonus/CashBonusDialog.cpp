/*
 * Plays the time bonus as a timed show: the base coins appear, the boost cards drop in, and each
 * active multiplier flies to the sum and raises it. Then either the collect button or the advert
 * wheel appears. The constructor hides everything that comes later, playShow starts the chain, and
 * present() schedules its steps. Both ways of collecting end in pay(), which flies `prize_` and
 * closes the dialog; the sum on screen is reckoned separately, for show.
 */
#include "engine/skeleton/Skeleton.h"
#include "src/Common/FONTS.h"
#include "src/HControllers/Jukebox.h"
#include "src/Ports/Ads.h"
#include "src/Systems/CashBonus/BoostCards.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/LabelNumRoll.h"
#include "src/UI/Labels/LabelTools.h"
#include "src/UI/NodeTools.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/Popup/PopupAnimation.h"

#include <cmath>

namespace {

/// Shows how the time bonus grows from its `base_coins` by the multipliers of `cash_bonus`, and pays the
/// data's `prize`. Without a prize the bonus is not collected yet, and the advert wheel's buttons collect it.
/// `fly_callback` is called after the close callback.
class CashBonusDialog : public CreatorNode {
public:
    explicit CashBonusDialog(const Value& data)
        : CreatorNode("cash_bonus/ui/cash_bonus"), prize_(PrizeParcel::unwrap(data["prize"])),
          shownCoins_(data["base_coins"].number(50'000))
    {
        // The wheel is offered only while there is no prize yet. Otherwise the cards are filled as
        // collected, with the server's multipliers.
        bool hasAdvert = prize_.empty() && Ports::Ads::checkTimeBonusCanLook();
        cards_ = fillBoostCards(root(), data["cash_bonus"], !hasAdvert);
        for (const BoostCard& card : cards_) card.node->setVisible(false);
        for (Node* later : std::initializer_list<Node*>{&coinsNode_, &collect_, &burst_})
            later->setVisible(false);
        title_.setText("Base Coins");
        // The sum is laid out again as it rolls, since its width changes with the digits.
        auto& roll = LabelNumRoll::of(coins_);
        roll.nrInit(
            shownCoins_, 30, [](double value) { return FONTS::formatCoinsByCount(value); },
            [this](double) { layOutCoins(); });
        roll.nrSetCurValue(shownCoins_);
        layOutCoins();
        Node& stand = root().need("wheel_stand");
        stand.setVisible(false);
        hasAdvert ? addAdvertWheel() : stand.removeFromParent(); // without it, the dialog may be larger
        if (Value callback = data["fly_callback"]) onRemoved([callback] { callback(); });
    }

protected:
    void playShow() override
    {
        auto& background = root().need<Skeleton>("spine_bg");
        background.play("show", false);
        background.queue("idle", true);
        Jukebox::playMusic("appear", kSounds);
        ActionTools::graduallyShow(coinsNode_, 0.8, 0.3, [this] { present(); });
    }
    double playHide() override { return PopupAnimation::fadeoutWin(node()); }

private:
    static constexpr Jukebox::How kSounds{.resPath = "cash_bonus/sounds/"};
    static constexpr double kFrame = 1 / 60.0;

    // Each call is an action of its own on the root, so steps scheduled together run side by side,
    // with their times counted from the same moment.
    void after(double seconds, std::function<void()> step)
    {
        root().run(sequence(delay(seconds), call(std::move(step))));
    }

    // The label is shrunk first, because the placing of coin and label as a pair depends on its
    // final size.
    void layOutCoins()
    {
        LabelTools::shrinkLabel(coins_, 420, 1);
        LabelTools::adaptForTwoElement(coin_, coins_, 500, 1, 20);
    }

    // Drops start 0.25 s apart, flights 0.5 s apart from second 1, and cards without a boost skip
    // the flight. With factors 1.5, 1 and 2 the drops start at 0, 0.25 and 0.5, the flights at 1
    // and 1.5, and the total comes at 2.5. Without boosts it comes at 1.5.
    void present()
    {
        constexpr double kDropGap = 0.25, kFlightGap = 0.5;
        double drop = 0, flight = 1;
        for (const BoostCard& card : cards_) {
            after(std::exchange(drop, drop + kDropGap), [card] { dropIn(*card.node); });
            if (card.multiplier <= 1) continue;
            // The lasting label is made transparent just before the flights begin, and fades in
            // when its card's flying label leaves.
            after(1, [card] { card.node->need("label_mul2").setOpacity(0); });
            after(std::exchange(flight, flight + kFlightGap), [this, card] { flyMultiplier(card); });
        }
        // `flight` already lies 0.5 past the last start, so the total comes 1 s after it. A flight
        // takes 0.75 s, so the last factor has been applied by then.
        after(flight + 0.5, [this] { showTotal(); });
    }

    static void dropIn(Node& card)
    {
        card.setVisible(true);
        card.setOpacity(0);
        card.setScale(2);
        card.run(together(fadeIn(0.15), sequence(eased(ease::quadIn, scaleTo(0.2, 0.92f)), scaleTo(0.1, 1))));
    }

    void flyMultiplier(const BoostCard& card)
    {
        Node& label = card.node->need("label_mul");
        label.changeParent(root().need("node_fly")); // above the other cards
        auto start = [&label, card] {
            label.add(CreatorUITools::getInstance().createUi("cash_bonus/ui/feilizi"), -1)
                .setPosition(label.width() / 2, label.height() / 2);
            card.node->need("label_mul2").run(fadeIn(10 * kFrame));
        };
        // The target is given in the coordinates of the label's parent, so this has to follow
        // changeParent.
        Action way = eased(ease::exponentialOut, moveTo(0.5, NodeTools::toNodePos(*label.parent(), coin_)));
        // 25 and 5 frames make up the same 0.5 s as the way, so the label shrinks to nothing just
        // as it arrives, shortly after the sound.
        Action hit = sequence(eased(ease::exponentialOut, scaleTo(25 * kFrame, 0.6f)),
                              call([] { Jukebox::playMusic("hitdown", kSounds); }), scaleTo(5 * kFrame, 0));
        // The label removes itself last, as the steps before still use it.
        label.run(sequence(scaleTo(15 * kFrame, 1.5f), call(start), together(std::move(way), std::move(hit)),
                           call([this, card] { multiply(card.multiplier); }), removeSelf()));
    }

    void multiply(double multiplier)
    {
        // The new sum is stored at once while the digits take 0.4 s to catch up, so a factor that
        // lands during a roll still multiplies the full sum. From 50,000, factors 1.5 and 2 give
        // 75,000 and then 150,000.
        shownCoins_ = std::round(shownCoins_ * multiplier);
        LabelNumRoll::of(coins_).nrStartRoll({}, shownCoins_, 0.4);
        burst_.setVisible(true);
        burst_.play("animation", false);
        Jukebox::playMusic("roll_coins", kSounds);
    }

    void showTotal()
    {
        title_.run(sequence(scaleTo(0.1, 0), call([this] { title_.setText("Total Coins"); }),
                            eased(ease::backOut, scaleTo(0.2, 1))));
        // The function is empty unless addAdvertWheel has set it, so it also tells which way of
        // collecting to show.
        if (!showAdvertWheel_) return ActionTools::scaleShow(collect_, 0, 10 * kFrame);
        ActionTools::graduallyShow(root().need("wheel_stand"), 0, 10 * kFrame);
        showAdvertWheel_();
    }

    void pay()
    {
        // A second tap during the flight would pay again.
        collect_.setTouchable(false);
        prize_.flyFrom(coin_, [this] { hide(); }, {.pause = 0.5});
    }

    void addAdvertWheel()
    {
        // Both answers may come after the dialog has gone, so they hold a Handle and check it. A
        // reply with `ads_wheel_rate` is not paid here: showAdMulti pays it once the wheel's
        // factor has been shown.
        auto rewarded = [self = Handle(*this)](const Prize& prize) {
            if (!self) return;
            self->prize_ = prize;
            if (!prize.reply()["ads_wheel_rate"].exists()) self->pay();
        };
        auto won = [self = Handle(*this)](double multi) {
            if (self) self->showAdMulti(multi);
        };
        root().setPosition(0, 140); // the wheel hangs below the panel
        showAdvertWheel_ =
            Ports::Ads::createWheelBtnNode({"cash_bonus", root().need("ad_node"), coin_, rewarded, won});
    }

    void showAdMulti(double multi)
    {
        multiply(multi);
        // Leaves the roll of 0.4 s time to end before the coins fly off.
        after(0.5, [this] { pay(); });
    }

    Prize prize_;
    double shownCoins_;
    std::vector<BoostCard> cards_;
    std::function<void()> showAdvertWheel_;
    // The order of these members matters: the coin and both labels are looked up in `coinsNode_`,
    // which must be initialised before them.
    Node& coinsNode_ = root().need("node_coins");
    Node& coin_ = coinsNode_.need("sprt_coin"); // what flies to the sum and from it hides no digits
    Label& coins_ = coinsNode_.need<Label>("label_coins");
    Label& title_ = coinsNode_.need<Label>("label_title");
    Skeleton& burst_ = root().need<Skeleton>("spine_receive");
    Button& collect_ = onClick("root.btn_collect", [this] { pay(); });
};

const Popup<CashBonusDialog> cashBonusPopup("cash_bonus", {"cash_bonus"});

} // namespace
