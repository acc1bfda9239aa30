/*
 * Builds the full-screen store page: a title bar with two live balances above a scrolling view
 * that holds one StoreShelves node. The constructor stocks the shelves before it scrolls, since
 * both the chips' offset and the scroll range depend on their length. Stocking again replaces the
 * shelves and lays the page out anew, as does a change of screen size. The shelves report
 * collected coins through a callback that sets the popup's result.
 */
#include "engine/scene/Screen.h"
#include "engine/widgets/ScrollView.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Systems/Activity/LobbyAdverts.h"
#include "src/Systems/Store/StoreControl.h"
#include "src/Systems/Store/StoreShelves.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/LabelNumRoll.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/Popup/PopupAnimation.h"
#include "src/UI/PopupMusic.h"

namespace {

/// The store's page, which fills the screen: {index, from}. Its result is true when the player has collected
/// the free coins.
class StoreDialog : public CreatorNode {
public:
    explicit StoreDialog(const Value& data)
        : CreatorNode("store/ui/store_main"), where_(data["from"].text("store"))
    {
        useCommonResolution = false;
        // Set before the shelves exist, so that closing without a collection yields false. A later
        // stock() leaves a result of true alone.
        setResult(false);
        fillScreen(kBarHeight);
        PopupMusic::playInTheme(*this);
        onClick("top.btn_close", [this] { hide(); });
        addCounter("coins", 324, &User::getCoins, 19);
        addCounter("chips", 152, &User::getChips, 7).need<Button>("enter_btn").onClick([this] {
            view_.scrollTo(chipsOffset(), 0.4);
        });
        stock();
        if (data["index"].integer() == StoreControl::Chips) view_.jumpTo(chipsOffset());
        // Runs after the jump to the chips and so overrides `index`. The VIP boost hangs last,
        // hence the end of the range.
        if (data["from"] == "theme_base_control") view_.jumpTo(view_.range()); // he comes for the VIP boost
        EventCenter::registerObjectEvent(
            EVENTNAMES::STORE::SHOW_SHELF,
            [this](const Value& page) {
                view_.scrollTo(page["index"].integer() == StoreControl::Chips ? chipsOffset() : 0, 0.4);
            },
            *this);
        EventCenter::registerObjectEvent(
            EVENTNAMES::HEADER::REFRESH_TIME,
            [this](const Value&) {
                // A page that is closing keeps its goods, since new ones would only appear in the
                // middle of the fade.
                if (!isHiding() && LobbyAdverts::dueActivities() != advertised_) stock();
            },
            *this);
    }

protected:
    void playShow() override
    {
        // arrange() has put the goods in their final place already. They start 90 points lower and
        // spring back to it.
        Vec2 place = goods_->position();
        goods_->setPosition(place - Vec2{0, 90});
        goods_->run(eased(ease::backOut, moveTo(0.35, place)));
    }
    double playHide() override { return PopupAnimation::fadeoutWin(node()); }
    void onScreenResize() override { arrange(); }

private:
    static constexpr float kBarHeight = 132, kBelowAwning = 64,
                           kFoot = 30; // the shelves slide under the awning

    /// Anew when an event's advert comes or goes.
    void stock()
    {
        // Remembered at each stocking, so that REFRESH_TIME rebuilds the shelves for a changed
        // list and not at every tick.
        advertised_ = LobbyAdverts::dueActivities();
        view_.content().removeAllChildren();
        // The content owns the shelves and goods_ merely points to them, so it must be set anew
        // whenever the content is emptied.
        goods_ = &view_.content().add(std::make_shared<StoreShelves>(where_, [this] { setResult(true); }));
        arrange();
    }

    void arrange()
    {
        // The content is at least as high as the view, so few goods still hang from the top. With
        // goods of 500 in a view of 1148, length is 594 and their origin lies at 1148 - 64 = 1084.
        float height = Screen::height(), length = kBelowAwning + goods_->length() + kFoot;
        root().need("top").setPosition(0, height / 2);
        root().need("background").setScale(std::max(1.0f, height / Screen::kDesignHeight));
        view_.setSize({Screen::width(), height - kBarHeight});
        // The bar takes its 132 points from the top alone, so the view's middle moves down by half
        // of that.
        view_.setPosition(0, -kBarHeight / 2);
        view_.setContentSize({Screen::width(), length});
        // A rise begun by playShow() would go on towards the old place, so it ends before the new
        // one is set.
        goods_->stopAll();
        goods_->setPosition(Screen::width() / 2, std::max(length, view_.height()) - kBelowAwning);
    }

    // Limited to the range, because few goods below the chips may leave too little to scroll.
    float chipsOffset() const { return std::min(goods_->chipsOffset(), view_.range()); }

    /// The counters lie where the header has its own, since prizes fly there.
    Node& addCounter(const std::string& name, float width, double (User::*balance)() const, size_t digits)
    {
        Node& counter = root()
                            .need("top." + name + "_place")
                            .add(CreatorUITools::getInstance().createUi("header_footer_v2/style4/ui/store_" +
                                                                        name + "_node"));
        counter.need(name + "_bg").setSize({width, 44});
        // Positions count from the counter's middle: with a width of 324 the icon stands at 16 -
        // 162 = -146 and the label gets 258 points.
        counter.need(name + "_sprite").setPosition(16 - width / 2, 0);
        auto& label = counter.need<Label>(name + "_label");
        label.setAlign(HAlign::Center, VAlign::Center);
        label.setBox({width - 66, 24});
        label.shrinkToWidth(width - 66);
        label.setPosition(20, 0);

        auto& number = LabelNumRoll::of(label);
        double shown = (User::getInstance().*balance)();
        number.nrInit(shown, 30, [digits](double value) { return FONTS::formatByCount(value, digits); });
        number.nrSetCurValue(shown);
        label.run(eachFrame([&number, balance](double) {
            double owned = (User::getInstance().*balance)();
            // Compares with the roll's target, not with the number on view; otherwise a running
            // roll would start again in each frame. A balance that changes midway starts a roll to
            // the new value.
            if (owned != number.nrEndNum()) number.nrStartRoll({}, owned, 0.8);
        }));
        return counter;
    }

    ScrollView& view_ = root().need<ScrollView>("shelves");
    const std::string where_;
    StoreShelves* goods_ = nullptr;
    std::vector<int> advertised_;
};

const Popup<StoreDialog> storePopup(StoreControl::kPopup, {"store"});

} // namespace
