/*
 * Shows one bubble at a time and decides whether a sidebar bubble is due. showTip builds the
 * layout, lets the caller fill it, tells bubbles that are already up to leave, and then attaches
 * the component that runs the new one's life. The sidebar rules compare server time with a stored
 * mark, which changes when updateTipCache is called, not when needShowTip says yes.
 */
#include "src/Systems/Collection/CollectionTips.h"

#include "engine/core/Clock.h"
#include "engine/widgets/Button.h"
#include "src/Common/CurrentScene.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Systems/Collection/CollectionEvents.h"
#include "src/Systems/Collection/CollectionSeason.h"
#include "src/UI/CreatorUITools.h"

namespace {

constexpr int64_t kTipDay = 86'400;

// The key's value is the index, so the names must keep the order of SidebarTipKey.
const char* tipCacheKey(CollectionTips::SidebarTipKey key)
{
    constexpr const char* kKeys[] = {"collection_unlock_tip", "collection_new_season_tip",
                                     "collection_season_end_tip"};
    return kKeys[static_cast<size_t>(key)];
}

// Whole seconds, the unit of kTipDay and of the stored season_end mark.
int64_t tipClock()
{
    return static_cast<int64_t>(ServerClock::getNewServerTime() / 1000);
}

/// The life of a bubble: it pops up, stays open, and shrinks away.
class AlbumBubble : public Component {
public:
    void popUp()
    {
        constexpr double kPop = 0.3, kSettle = 15 / 60.0, kOpen = 3;
        Node& tip = node();
        Vec2 scale = tip.scale();
        tip.setScale(0);
        tip.run(sequence(eased(ease::backOut, scaleTo(kPop, scale.x, scale.y)), delay(kSettle),
                         call([this] { state_ = State::Open; }), delay(kOpen), call([this] { shrink(); })));
        // A touch counts once the bubble is open, 0.3 + 0.25 seconds after the start; the event
        // below closes it in the earlier state too.
        tip.setTouch({.began = [this](const Touch&) {
            if (state_ == State::Open) shrink();
            return false;
        }});
        EventCenter::registerObjectEvent(
            EVENTNAMES::COLLECTION::POP_TIP, [this](const Value&) { shrink(); }, *this);
    }

private:
    enum class State { PoppingUp, Open, Shrinking };

    void shrink()
    {
        // The timer, a touch and another bubble can each ask for this. The first one wins, so the
        // closing animation does not start over.
        if (std::exchange(state_, State::Shrinking) == State::Shrinking) return;
        node().stopAll();
        node().run(sequence(eased(ease::backIn, scaleTo(0.2, 0)), removeSelf()));
    }

    State state_ = State::PoppingUp;
};

} // namespace

void CollectionTips::showTip(const std::string& tip_path, Node& parent, const FillTip& pop_up_func)
{
    parent.removeAllChildren();
    Node& tip = parent.add(CreatorUITools::getInstance().createUi(tip_path));
    if (pop_up_func) pop_up_func(tip);
    Jukebox::playMusic("side_bar_popups_open");
    // Pushed before the new bubble listens, or it would close itself as well.
    EventCenter::pushEvent(EVENTNAMES::COLLECTION::POP_TIP, {{"tip", tip.shared_from_this()}});
    tip.attach(std::make_shared<AlbumBubble>()).popUp();
}

void CollectionTips::setTipBtn(Button& btn, const std::string& tip_path, Node& parent, Node& dark_node,
                               FillTip pop_up_func)
{
    btn.setFeedback(Button::Feedback::Grey);
    btn.setPressedNode(dark_node);
    btn.onClick([tip_path, holder = Handle<Node>(parent), fill = std::move(pop_up_func)] {
        if (holder) showTip(tip_path, *holder, fill);
    });
}

bool CollectionTips::needShowTip(SidebarTipKey key)
{
    if (!CurrentScene::inTheme()) return false;
    int64_t shown = libMM::getIntegerForKey(tipCacheKey(key));
    double seasonEnd = CollectionSeason::getSeasonTs();
    double daysLeft = (seasonEnd - static_cast<double>(tipClock())) / kTipDay;
    // The zone is added before the division, so the number changes at local midnight: with a zone
    // of 3,600, the time 82,800 is already day 1.
    auto localDay = [](int64_t time) { return (time + Clock::zone()) / kTipDay; };
    switch (key) {
    case SidebarTipKey::unlock:
        return shown == 0 && User::getInstance().getLevel() == 2;
    case SidebarTipKey::new_season:
        return shown == 0 && daysLeft >= 42;
    case SidebarTipKey::season_end:
        // An end of 0 would make daysLeft hugely negative and pass the seven-day test, hence the
        // first check.
        return seasonEnd > 0 && daysLeft <= 7 && localDay(shown) != localDay(tipClock());
    }
    return false;
}

void CollectionTips::updateTipCache(SidebarTipKey key)
{
    // A time lets season_end return on another day; the 1 fails the `shown == 0` test of the other
    // two.
    libMM::setIntegerForKey(tipCacheKey(key),
                            key == SidebarTipKey::season_end ? static_cast<double>(tipClock()) : 1);
}
