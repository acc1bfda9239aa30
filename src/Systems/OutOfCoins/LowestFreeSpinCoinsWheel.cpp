/*
 * Lets the player stake the remaining coins on a wheel with a green and a red share. spin() locks
 * the popup and asks LowestFreeControl for the outcome, onResult() turns the reply into a stopping
 * angle, and onStop() shows the verdict and closes. The server decides, and the wheel only acts it
 * out. After a red result or a refusal to play, DialogControl gets the data for the popup that
 * follows. After green, onClose() hands the won spin to the theme.
 */
#include "engine/core/Random.h"
#include "engine/draw/Sprite.h"
#include "engine/widgets/ProgressBar.h"
#include "rules/CashBonus/FreeCoinRules.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/User.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/Systems/OutOfCoins/DialogControl.h"
#include "src/Systems/OutOfCoins/LowestFreeControl.h"
#include "src/Systems/OutOfCoins/WheelRulesPanel.h"
#include "src/UI/ActionTools.h"
#include "src/UI/BackKey.h"
#include "src/UI/BaseWheelExtend.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/Popup/PopupAnimation.h"
#include "src/UI/SpineTools.h"

namespace {

/// The player stakes coins that are too few for the data's `minBet`. He wins free coins, and with green a
/// spin too. Sectors count counter-clockwise from the top, the green ones first.
class LowestFreeSpinCoinsWheel : public CreatorNode {
public:
    explicit LowestFreeSpinCoinsWheel(const Value& data)
        : CreatorNode("commontips/ui/outOfCoinsWheel"),
          green_(FreeCoinRules::greenSectors(User::getInstance().getCoins(), data["minBet"].number(1)))
    {
        root().need("bg01").setVisible(false);
        buildWheel();
        // The two callbacks come at different times: the hint starts again as soon as the player
        // dismisses the rules, but the info button and the tip return only when the panel is gone.
        auto& rules = root().need("rule").attach(std::make_shared<WheelRulesPanel>(
            root().need("rule"), [this] { armHint(); }, [this] { setRulesOpen(false); }));
        info_.mark("sound", "common_btn_open_music");
        info_.onClick([this, &rules] {
            effects_.stopAll();
            setRulesOpen(true);
            rules.open();
        });
        close_.mark("sound", "common_btn_close_music");
        BackKey::taps(close_);
        spin_.onTouch([this](Button::Phase phase, const Touch&) {
            if (phase == Button::Phase::Began) spin_.click(); // also for a finger that swipes the wheel
        });
        armHint();
    }

protected:
    double playHide() override { return PopupAnimation::popExitWin(node(), {.speed = 0.5}); }
    void onShow() override { showMask(true, 0.2, 225); } // darker than usual, since there is no panel
    void onClose() override
    {
        // result_ is filled only by onResult(), so a popup closed by decline() has no spin to
        // play. On green, playFreeSpin() takes its own hold on the balance while hold_ still
        // lives, which leaves no gap between the two.
        Value spin = result_.reply()["spin_res"];
        if (spin.isTable()) LowestFreeControl::getInstance().playFreeSpin(spin);
    }
    bool closesOnBack() const override { return false; }

private:
    // This is an integer division, so the number of sectors has to divide 360 evenly, or the
    // angles would not add up to a full turn.
    static constexpr int kSectors = FreeCoinRules::kWheelSectors, kSectorAngle = 360 / kSectors;
    static constexpr Jukebox::How kSounds{.resPath = "commontips/sounds/"};

    /// The wheel's own tip would show through the last line of the rules.
    void setRulesOpen(bool isOpen)
    {
        info_.setTouchable(!isOpen);
        root().need("extra_tip").setVisible(!isOpen);
    }

    // Paints the green share and turns the wheel so that its middle is at the top. With 12 sectors
    // of 30 degrees and 4 green ones, the share is 33.3 percent, the divider stands at (12 - 4) *
    // 30 = 240 degrees clockwise, which is 120 counter-clockwise, and the wheel starts turned by
    // 60.
    void buildWheel()
    {
        auto& share =
            wheel_.need("bg2").add(std::make_shared<ProgressBar>("commontips/nopack/green_wheel.png"), -1);
        share.setName("green");
        share.setRadial(0, false);
        share.setPercentage(100.0 * green_ / kSectors);
        wheel_.need("divier2").setRotation(static_cast<float>((kSectors - green_) * kSectorAngle));
        wheel_.setRotation(static_cast<float>(green_ * kSectorAngle) / 2);
        Value motion{{"speedUpTime", 0.5}, {"rotateTime", 0.5},     {"maxSpeed", 900},
                     {"speedDownTime", 6}, {"downBounceTime", 0.5}, {"direction", 1}};
        wheel_.attach(std::make_shared<BaseWheelExtend>(motion, [this] { onStop(); }));
    }

    void armHint()
    {
        auto pulse = [this] {
            for (Node* node : std::initializer_list<Node*>{&spin_, &spinGlow_})
                node->run(sequence(scaleTo(0.15, 1.1f), scaleTo(0.15, 0.95f), scaleTo(0.15, 1)));
        };
        // The repetition runs on effects_ and not on the pulsing nodes, so effects_.stopAll() ends
        // the hint without touching their other actions.
        effects_.run(forever(sequence(delay(5), call(pulse))));
    }

    void decline()
    {
        // The table is empty because nothing has been won yet. Without a `prize` in its data, the
        // next popup requests the coins itself.
        DialogControl::getInstance().setLowestFreeSpinCoins(Value::table());
        hide();
    }

    void spin()
    {
        effects_.stopAll();
        enableButtons(false);
        // Stopping effects_ prevents further pulses, but one that has begun still runs on the
        // button and would fight with the scaling below.
        spin_.stopAll();
        spin_.setCascade(true, true);
        spin_.run(together(sequence(scaleTo(0.1, 0.9f), scaleTo(0.1, 1)), tintTo(0.2, {100, 100, 100})));
        SpineTools::addSpineAnimation(effects_, {"commontips/spines/ooc_new/anniu", "ani_dianji"});
        Jukebox::playMusic("on_btn_click", kSounds);
        ActionTools::graduallyHide(spinGlow_, 0, 0.1);
        for (Button* button : {&info_, &close_}) button->run(scaleTo(0.2, 0));
        root().need("extra_tip").run(fadeOut(0.2));

        auto answered = [self = Handle(*this)](const Prize& result) {
            if (self && !self->isHiding()) self->onResult(result);
        };
        // All buttons are locked by now and the back key does not close this popup, so a request
        // without an answer has to close it here.
        auto unanswered = [self = Handle(*this)] {
            if (self) self->hide();
        };
        LowestFreeControl::getInstance().spinWheel({answered, unanswered});
    }

    // Reads result_, so onResult() must store the reply before it asks. Any value other than 1
    // counts as red.
    bool isGreen() const { return result_.reply()["wheel_res"].number() == 1; }

    /// Inside one of these sectors, at least 6 degrees from its borders.
    static double angleWithin(int first, int last)
    {
        Random& random = Random::shared();
        auto sector = random.whole(first, last);
        // Sector n covers the angles from (n - 1) to n times the sector's width. With 30 degrees,
        // sector 5 ends at 150, and taking off 6 to 24 gives 126 to 144. The width must be at
        // least 12 degrees for the range to exist.
        return static_cast<double>(kSectorAngle * sector - random.whole(6, kSectorAngle - 6));
    }

    void onResult(const Prize& result)
    {
        // takeStake() uses the same test, so without a `wheel_res` the coins are still there and
        // the popup can simply close.
        if (!result.reply()["wheel_res"].exists()) return hide();
        result_ = result;
        double endAngle = 0;
        if (isGreen()) {
            hold_ = Balance::getInstance().hold(); // until the spin, whose win the server has booked
            Balance::getInstance().refresh();      // after it, or when the theme ends before
            endAngle = angleWithin(1, green_);
        } else if (Value coins = result.reply()["free_coins"]; coins.exists()) {
            // The prize is not paid here. It travels wrapped to the popup "lowest_free", which
            // unwraps it and pays it when the player collects.
            DialogControl::getInstance().setLowestFreeSpinCoins(
                {{"free_coins", coins}, {"prize", PrizeParcel::wrap(result)}});
            endAngle = angleWithin(green_ + 1, kSectors);
        }
        wheelGlow_.play("animation", true);
        ActionTools::graduallyShow(wheelGlow_, 0, 0.1);
        Jukebox::playMusic("wheel_spin", kSounds);
        auto* spinner = wheel_.component<BaseWheelExtend>();
        // The angle has to be known before the start, since the wheel is to come to rest on it.
        spinner->updateWheelData({{"endAngle", endAngle}});
        spinner->start();
    }

    void onStop()
    {
        Node& verdict = root().need("tip_node.ani_node");
        Jukebox::stopMusic("wheel_spin");
        Jukebox::playMusic(isGreen() ? "wheel_green" : "wheel_red", kSounds);
        if (isGreen()) {
            auto& words = verdict.add(std::make_shared<Sprite>("commontips/nopack/free_win.png"));
            words.setName("free_win");
            words.setScale(8);
            words.setOpacity(0);
            words.run(together(fadeIn(0.3), sequence(scaleTo(0.3, 0.9f), scaleTo(0.1, 1))));
            // Only green pays its coins here. On red they are left to the next popup, and paying
            // them here too would show them twice.
            result_.flyFrom(root().need("extra_tip")); // below the words
        } else {
            SpineTools::addSpineAnimation(verdict, {.file = "commontips/spines/ooc_new/x", .isRetain = true});
        }
        root().need<Skeleton>("wheel_node.pointer").play("ani_zhongjiang", true);
        ActionTools::graduallyHide(wheelGlow_, 0, 0.1);
        // Leaves the verdict on screen for 2.5 seconds. Closing then leads to onClose(), which
        // starts a won spin.
        run(sequence(delay(2.5), call([this] { hide(); })));
    }

    // Worked out once, at the opening. The reply to the spin empties the balance, and onResult()
    // must aim at the same sectors that buildWheel() has painted.
    const int green_; // sectors
    Prize result_;
    Balance::Hold hold_;
    Node& wheel_ = root().need("wheel_node.wheel");
    Skeleton& wheelGlow_ = root().need<Skeleton>("wheel_node.zhuanpan");
    Node& spinGlow_ = root().need("wheel_node.anniu");
    Node& effects_ = root().need("wheel_node.ani_node"); // its only action is the hint
    Button& spin_ = onClick("root.wheel_node.spin_btn", [this] { spin(); });
    Button& close_ = onClick("root.close_btn", [this] { decline(); });
    Button& info_ = root().need<Button>("info_btn");
};

const Popup<LowestFreeSpinCoinsWheel> lowestFreeWheelPopup("lowest_free_wheel", {"commontips"});

} // namespace
