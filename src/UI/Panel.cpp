/*
 * Each panel that opens registers its close function for the back key, for the next
 * ABOVE_REELS::OPEN, for a spin and, if wanted, for a timer. Pushing that event is what closes an
 * earlier panel, so open() and makeRoom() both begin with it.
 */
#include "src/UI/Panel.h"

#include "engine/core/Asked.h"
#include "engine/scene/LateTap.h"
#include "engine/scene/Stage.h"
#include "src/Event/AboveReels.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Ports/Sidebar.h"
#include "src/UI/BackKey.h"
#include "src/UI/Popup/OnScreen.h"

void Panel::open(Node& panel, std::function<void()> close, double seconds)
{
    // Pushed before this panel registers for the same event below; the other way round it would
    // close itself at once.
    EventCenter::pushEvent(EVENTNAMES::ABOVE_REELS::OPEN);
    OnScreen::on(Layer::Bubble, panel);
    if (Asked::now()) Stage::shared().touches().onChange(); // the same button may close it
    BackKey::listen(panel, close);
    auto closeByItself = [&panel, close] { // the panel owns it
        if (panel.isVisible()) LateTap::onClose(panel);
        close();
    };
    EventCenter::registerObjectEvent(
        EVENTNAMES::ABOVE_REELS::OPEN, [closeByItself](const Value&) { closeByItself(); }, panel);
    // During auto spin, the player may read on in what he has opened.
    auto onSpin = [closeByItself, isPlayers = Asked::now()](const Value&) {
        // isPlayers keeps Asked::now() from the opening: a panel that opened by itself closes at
        // any spin start, the player's own only when Asked::now() holds for the spin too.
        if (!isPlayers || Asked::now()) closeByItself();
    };
    EventCenter::registerObjectEvent(EVENTNAMES::THEME::SPIN_START, onSpin, panel);
    if (seconds > 0) panel.run(sequence(delay(seconds), call(closeByItself)));
}

void Panel::makeRoom()
{
    EventCenter::pushEvent(EVENTNAMES::ABOVE_REELS::OPEN);
    Ports::Sidebar::closeSidebar();
}
