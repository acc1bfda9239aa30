/*
 * Counts an amount of coins up on a label and then lets the player collect it. The opening clip's
 * handler starts roll(), and the collect button appears when the count is done. collect() pays the
 * prize that came with the data or, without one, asks LowestFreeControl for it. Both ways end in
 * pay(), which lets the coins fly and closes the popup.
 */
#include "rules/CashBonus/FreeCoinRules.h"
#include "src/Common/FONTS.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/Systems/OutOfCoins/LowestFreeControl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/BackKey.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/Labels/LabelNumRoll.h"
#include "src/UI/Labels/LabelTools.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/SpineTools.h"
#include "src/UI/UICommonButton.h"

namespace {

/// Free coins for a player who has few left. After a lost wheel, the data's `prize` holds them
/// already. The result is false when the player left by the close button.
class LowestFreeSpinCoinsPopup : public CreatorNode {
public:
    explicit LowestFreeSpinCoinsPopup(const Value& data)
        : CreatorNode("commontips/ui/outOfCoins"), consolation_(PrizeParcel::unwrap(data["prize"]))
    {
        isPlayCommonMusicShow = false;
        setResult(true);
        // Hides the collect button, which sits in this node, until roll() has finished counting.
        anchor_.setVisible(false);
        showerConfetti();
        layOutAmount();
        BackKey::taps(onClick("root.btn_close", [this] {
            setResult(false);
            hide();
        }));
    }

protected:
    void playShow() override
    {
        Jukebox::playMusic("ooc_freecoins_pop", kSounds);
        auto* clips = root().component<Animation>();
        clips->setHandler("open_ooc", [this] { roll(); });
        clips->play("open_ooc");
    }
    void onClose() override { Jukebox::stopMusic("ooc_freecoins_add"); }
    bool closesOnBack() const override { return false; }

private:
    static constexpr Jukebox::How kSounds{.resPath = "commontips/sounds/"};

    /// One shower. The skeleton is an endless fall, whose last frame would hang over the text.
    void showerConfetti()
    {
        Node& confetti = root().need("spine_node");
        SpineTools::addSpineAnimation(
            confetti, {.file = "commonEffect/ribbons/spine", .pos = {0, 150}, .isLoop = true});
        ActionTools::graduallyHide(confetti, 4, 1);
    }

    void layOutAmount() { LabelTools::adaptForTwoElement(root().need("tips02.img"), amount_, 550, 1, 20); }

    void roll()
    {
        // A popup that is closed during its opening clip must not start the looped sound and the
        // count.
        if (isHiding()) return;
        Jukebox::playMusic("ooc_freecoins_add", {.resPath = kSounds.resPath, .loop = true});
        auto& roll = LabelNumRoll::of(amount_);
        // The text grows wider as the number rises, so the line is laid out again while it rolls.
        roll.nrInit(
            0, 25, [](double value) { return FONTS::formatCoinsByCount(value); },
            [this](double) { layOutAmount(); });
        roll.nrStartRoll(0, consolation_.empty() ? usualCoins() : coinsOf(consolation_), 4, [this] {
            Jukebox::stopMusic("ooc_freecoins_add");
            Jukebox::playMusic("ooc_freecoins_end", kSounds);
            ActionTools::scaleShow(anchor_);
        });
    }

    static double coinsOf(const Prize& prize) { return prize.rewards().amountOf(RewardKind::Coins); }

    /// The server names its free coins only when it pays them.
    static double usualCoins()
    {
        Value usual = PrizeDataGenerator::getCommonCoins({{"cash", FreeCoinRules::kRescueCash}});
        // Falls back when the generator yields nothing usable: 0 becomes 15,000, while 20,000
        // stays 20,000. The figure is only for show, since pay() puts the real amount in its
        // place.
        return usual["coins"].number() > 0 ? usual["coins"].number() : 15'000;
    }

    void collect()
    {
        constexpr double kLongestWait = 8;
        collect_.setTouchable(false);
        if (!consolation_.empty()) return pay(consolation_);
        // The button is already locked, so this closes the popup if no reply comes within 8
        // seconds. It is set before the request goes out. A reply that arrives after the closing
        // has begun is not shown, and the handle covers a popup that is already gone.
        run(sequence(delay(kLongestWait), call([this] { hide(); })));
        LowestFreeControl::getInstance().collectFreeCoins([self = Handle(*this)](const Prize& prize) {
            if (self && !self->isHiding()) self->pay(prize);
        });
    }

    void pay(const Prize& prize)
    {
        if (prize.empty()) return hide();
        enableButtons(false);
        // The count may have ended on the estimate. If it showed 15,000 and the reply pays 20,000,
        // the label changes to 20,000 before the coins fly.
        LabelNumRoll::of(amount_).nrSetCurValue(coinsOf(prize));
        prize.flyFrom(collect_, [this] { hide(); });
    }

    Prize consolation_;
    Label& amount_ = root().need<Label>("tips02.coins_node");
    Node& anchor_ = root().need("collect_btn");
    // Must stay below anchor_, because members are initialised in the order of declaration and the
    // button is built inside that node.
    Button& collect_ = UICommonButton::create(anchor_, {"COLLECT", [this] { collect(); }});
};

const Popup<LowestFreeSpinCoinsPopup> lowestFreePopup("lowest_free", {"commontips"});

} // namespace
