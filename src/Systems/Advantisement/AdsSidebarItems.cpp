// The adverts' icon in the sidebar, which differs between lobby and slot theme, and its bubble.

#include "engine/core/Text.h"
#include "engine/widgets/Button.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/CurrentScene.h"
#include "src/Common/FONTS.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Systems/ActivitySidebar/TipItems/BaseTipItem.h"
#include "src/Systems/ActivitySidebar/Tips/BaseSidebarTip.h"
#include "src/Systems/Advantisement/AdvantisementControl.h"
#include "src/Systems/Advantisement/DoubleAdTagPlace.h"
#include "src/Systems/CommonUI/ClockNode.h"
#include "src/UI/CreatorUI/CreatorLayout.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Popup/PopupController.h"

namespace {

// The theme's icon and the bubble both take their amount from here, so they agree. The generator
// gets a deep copy, which leaves the controller's own prize as it was.
double coinsOfThemeAdvert()
{
    Value prize = AdvantisementControl::getInstance().getNormalPrize().deepCopy();
    return PrizeDataGenerator::getCommonCoins(prize)["coins"].number();
}

/// What both icons share. With `is_temp` an icon is a copy that ignores taps.
class AdvertIcon : public BaseTipItem {
protected:
    // Registers for the events that call for a refresh, but does not fill the icon:
    // updateWithData() is still pure virtual while this constructor runs, so the subclasses call
    // it at the end of theirs.
    AdvertIcon(const char* layout, const Value& params, Vec2 tagPosition)
        : BaseTipItem(layout),
          tagPlace(DoubleAdTagPlace::create(root(), tagPosition, DoubleAdCountDown::Style::Icon))
    {
        isTemp = static_cast<bool>(params["is_temp"]);
        root().need<Button>("enter_btn").setTouchable(!isTemp);
        for (const char* event : {EVENTNAMES::ADVERTISE::ON_COLLECT_AD_REWARD, EVENTNAMES::LOBBY::REFRESH_DAY,
                                  EVENTNAMES::USER::BLOCKS_REFRESHED, EVENTNAMES::USER::LEVEL})
            EventCenter::registerObjectEvent(
                event, [this](const Value&) { updateWithData(); }, *this);
    }

    virtual void updateWithData() = 0;

    AdvantisementControl& ctl = AdvantisementControl::getInstance();
    DoubleAdTagPlace& tagPlace;
};

/// In the lobby: opens the marquee board. Shows the time to the new day, in turn with the draws that are
/// left.
class AdsSidebarItem final : public AdvertIcon {
public:
    explicit AdsSidebarItem(const Value& params)
        : AdvertIcon("advantisement/ad_common/ui/sidebar_item_1", params, {30, 30})
    {
        // A copy starts without the tag; the booster's event brings it.
        tagPlace.setVisible(!isTemp);
        EventCenter::registerObjectEvent(
            EVENTNAMES::ADVERTISE::UPDATE_DOUBLE_AD_REWARDS,
            [this](const Value&) { onCollectDoubleAdRewards(); }, *this);
        ClockNode::addTo(countdown_.need("spine_clock"));
        registerRedPoint(
            {.func = [this] { return ctl.getMarqueeCount(); }, .red_scale = 1, .relate_node = &root()});
        updateWithData();
    }

    /// From now on a copy shows the booster's tag, too.
    void onCollectDoubleAdRewards() { tagPlace.setVisible(true); }

    void on_enter_btn_clicked() override
    {
        if (!isTemp) PopupController::getInstance().popupDialogDirectly("ad_marquee", {{"from", "sidebar"}});
    }

private:
    void updateWithData() override
    {
        // The function keeps the end of the day that was read at this refresh. Once a new day has
        // begun, it takes another refresh to set the next end.
        CountDownLabel::start(countdown_.need<Label>("time_lbl"), [end = User::getInstance().getNextDayTs()] {
            return ServerClock::getTsLeftTimeNew(end);
        });
        updateBaseRedPoint();
        times_.setText(format("%d/%d", ctl.getMarqueeCount(), ctl.getMarqueeMaxCount()));
        for (Node* page : std::initializer_list<Node*>{&countdown_, &times_}) {
            // A refresh can come in the middle of a page turn. Both pages are stopped, as the old
            // chain may be on either and would run beside the new one. The scale is reset because
            // a half-turned page would stay narrow.
            page->stopAll();
            page->setScale(1);
            page->setVisible(page == &countdown_);
        }
        // With no draws left the time stays up alone.
        if (ctl.getMarqueeCount() > 0) turnPageLater(countdown_, times_);
    }

    static void turnPageLater(Node& shown, Node& next)
    {
        constexpr double kPeriod = 3, kTurn = 0.3;
        // Folds `shown` to zero width, unfolds `next` and calls itself with the two swapped, so
        // the turning goes on until the pages are stopped. The unfolding of `next` and its own
        // wait start together: it is open after 0.3 seconds, begins to fold at 2.7 and is gone at
        // 3. A full round takes 6 seconds.
        shown.run(sequence(delay(kPeriod - kTurn), scaleTo(kTurn, 0, 1), call([&shown, &next] {
                               shown.setVisible(false);
                               next.setVisible(true);
                               next.setScale(0, 1);
                               next.run(scaleTo(kTurn, 1));
                               turnPageLater(next, shown);
                           })));
    }

    Node& countdown_ = root().need("countdown_node");
    Label& times_ = root().need<Label>("times_lbl");
};

/// In a slot theme: shows the coins of an advert, and plays one.
class AdsSidebarItemInTheme final : public AdvertIcon {
public:
    explicit AdsSidebarItemInTheme(const Value& params)
        : AdvertIcon("advantisement/ad_common/ui/sidebar_item_2", params, {35, 38})
    {
        keepCoinsOfFirstVisit();
        updateWithData();
    }

    void on_enter_btn_clicked() override
    {
        if (isTemp) return;
        // The sidebar may replace this icon while the advert plays.
        ctl.openAdsDialog(AdvantisementConfig::dialogType::theme, [] {
            auto& popups = PopupController::getInstance();
            // The player may have left the theme during the advert, so the scene is checked in
            // this callback and not at the tap. The result is true only if the popup is then found
            // in the controller's list.
            if (!CurrentScene::inTheme() || !AdvantisementControl::getInstance().checkResourceEnd())
                return false;
            popups.popupDialogDirectly("ad_theme_rewards", Value::table());
            return popups.checkPopupListHasAct("ad_theme_rewards");
        });
    }

private:
    /// The slot framework offers the bubble when half of these coins are gone.
    static void keepCoinsOfFirstVisit()
    {
        // The stored time is the end of the day of the first visit. With 300 seconds left the kept
        // coins stand; once the time has passed, a new end and the coins of this visit are written
        // together.
        if (ServerClock::getTsLeftTimeNew(libMM::getTimeForKey("first_enter_theme_ts", libMM::kDay)) >= 0)
            return;
        const User& user = User::getInstance();
        libMM::setIntegerForKey("first_enter_theme_ts", user.getNextDayTs());
        libMM::setStringForKey("first_enter_theme_coins", FONTS::int2String(user.getCoins()));
    }

    void updateWithData() override
    {
        root().need<Label>("lbl").setText(FONTS::formatByCount4(coinsOfThemeAdvert(), 5, true, true));
    }
};

/// The sidebar hands a tap on the bubble to the icon.
class AdSidebarTips : public BaseSidebarTip {
public:
    AdSidebarTips()
    {
        CreatorUITools::getInstance().createUi("advantisement/ad_common/ui/sidebar_tip", *this);
        Node& amount = need("root.node_63.label_node");
        // The text has to be set before updateLayout() below, so that the row is arranged around
        // the label's final width.
        amount.need<Label>("label").setText(FONTS::formatCoinsByCount(coinsOfThemeAdvert(), 11));
        auto& row = CreatorLayout::on(amount);
        row.setType(CreatorLayout::Row);
        row.setResize(1);
        row.setSpacingX(5);
        row.updateLayout();
    }
};

template <class Icon>
std::shared_ptr<Object> makeAdvertIcon(const Value& params, const Once<>&)
{
    return std::make_shared<Icon>(params);
}

// These strings are the keys under which the classes are registered, so they have to stay as they
// are when a class is renamed. The icons are built with the caller's data, the bubble without any.
const ClassRegistry::Entry advertSidebarClasses[] = {
    {"Systems/Advantisement/AdsSidebarItem", makeAdvertIcon<AdsSidebarItem>},
    {"Systems/Advantisement/AdsSidebarItemInTheme", makeAdvertIcon<AdsSidebarItemInTheme>},
    ClassRegistry::entryOf<AdSidebarTips>("Systems/Advantisement/AdSidebarTips"),
};

} // namespace
