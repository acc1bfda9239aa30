/*
 * Runs the wheel bonus from the transition into it to the one back. The server's record is parsed
 * into result_, the wheel plays it and reports its moments through callbacks, and finish() books
 * the win and calls the callback that came with the event. The grand prize goes through
 * requestBoost() before finish(), while free games go there directly.
 */
#include "src/Themes/Grimvale/Managers/WheelManager.h"

#include "engine/core/Log.h"
#include "src/Themes/Grimvale/ThemeEvents.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

BaseThemeModule::EventMap WheelManager::getExtraEventMap()
{
    using Self = WheelManager;
    return {
        on(SlotCommonEvents::RECONNECT::FREE_SPIN, &Self::onReconnectFree),
        on(ThemeEvents::ON_TRANSITION_BASE2WHEEL, &Self::onTransitionBase2Wheel),
        on(ThemeEvents::ON_TRANSITION_WHEEL2BASE, &Self::onTransitionWheel2Base),
        on(ThemeEvents::ON_TRANSITION_BASE2FREE, &Self::onTransitionBase2Free),
        on(ThemeEvents::ON_TRANSITION_FREE2BASE, &Self::onTransitionFree2Base),
    };
}

void WheelManager::onInit()
{
    using ThemeEvents::ON_WHEEL_GRAND_POPUP;
    // Wraps a callback with a handle on this module, since the wheel may reach a moment after the
    // module is destroyed; the call is then dropped.
    auto with = [self = Handle<WheelManager>(*this)](auto act) {
        return [self, act] {
            if (self && !self->isDestroyed()) act(*self);
        };
    };
    wheel_ = addScenery<Wheel>(Wheel::Moments{
        .grandStopped = with([](auto& self) {
            self.dispatchEvent(ON_WHEEL_GRAND_POPUP,
                               {{"state", "create_particle"}, {"particle_file", "particle_jp_frame"}});
        }),
        .grandCalled = with([](auto& self) {
            self.dispatchEvent(ON_WHEEL_GRAND_POPUP, {{"state", "play_text_loop"}});
        }),
        .grandShown = with([](auto& self) { self.requestBoost(); }),
        .freeShown = with([](auto& self) {
            self.finish({});
            self.hideDimmer();
        }),
    });
}

void WheelManager::hideDimmer()
{
    dispatchEvent(ThemeEvents::ON_SCATTER_FLYING_DIMMER, {{"state", "hide"}});
}

void WheelManager::onTransitionBase2Wheel(const Value& data)
{
    ended_ = data["callback"];
    Value bonus = slotDataManager.getBonusGameData();
    result_ = WheelBonusData::parse(bonus, slotDataManager.getCustomConfig("wheel_config"));
    // Without a record there is nothing to play, so the bonus ends at once and whoever waits for
    // ended_ still gets its call.
    if (bonus) return wheel_->showWheelScene(*result_);
    logs::warn("a wheel bonus without the server's record");
    finish({});
    hideDimmer();
}

/// The boost may raise the jackpot; nobody's answer leaves it as it is.
void WheelManager::requestBoost()
{
    auto pay = [self = Handle<WheelManager>(*this)](const Value& win) {
        if (self && !self->isDestroyed()) self->finish(win);
    };
    // The second function stands in when no answer comes: it pays an empty value, and finish()
    // then falls back on wheelTotalWin.
    Once<Value> paid(pay, [pay] { pay({}); });
    Value callback = Value::function([paid](const Value& win) {
        paid(win);
        return Value();
    });
    dispatchEvent(
        SlotCommonEvents::REQUEST_JACKPOT_BOOST_COLLECT,
        {{"jp_win_data", result_->buildJpWinData(slotDataManager.getBroadcastJp())}, {"callback", callback}});
}

void WheelManager::finish(const Value& win)
{
    // A second answer for the same bonus finds result_ empty and books nothing.
    if (!result_) return;
    slotDataManager.updateTotalWin(win.number(result_->wheelTotalWin));
    // Emptied, like ended_, before the callback runs, so that a bonus started from within it keeps
    // its own data.
    result_.reset();
    std::exchange(ended_, {})();
}

void WheelManager::onTransitionWheel2Base(const Value& data)
{
    dispatchEvent(ThemeEvents::ON_WHEEL_GRAND_POPUP, {{"state", "stop"}});
    auto leaving = [self = Handle<WheelManager>(*this)] {
        if (self && !self->isDestroyed()) self->hideDimmer();
    };
    wheel_->leaveGrand(leaving, [callback = data["callback"]] { callback(); });
}

} // namespace grimvale
