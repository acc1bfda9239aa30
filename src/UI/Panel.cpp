#include "src/UI/Panel.h"

#include "engine/core/Asked.h"
#include "engine/scene/Stage.h"
#include "src/Event/AboveReels.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Ports/Sidebar.h"
#include "src/UI/BackKey.h"
#include "src/UI/Popup/OnScreen.h"

void Panel::open(Node& panel, std::function<void()> close)
{
    EventCenter::pushEvent(EVENTNAMES::ABOVE_REELS::OPEN);
    OnScreen::on(Layer::Bubble, panel);
    if (Asked::now()) Stage::shared().touches().onChange(); // the same button may close it
    BackKey::listen(panel, close);
    EventCenter::registerObjectEvent(
        EVENTNAMES::ABOVE_REELS::OPEN, [close](const Value&) { close(); }, panel);
    // During auto spin, the player may read on in what he has opened.
    auto onSpin = [close, isPlayers = Asked::now()](const Value&) {
        if (!isPlayers || Asked::now()) close();
    };
    EventCenter::registerObjectEvent(EVENTNAMES::THEME::SPIN_START, onSpin, panel);
}

void Panel::makeRoom()
{
    EventCenter::pushEvent(EVENTNAMES::ABOVE_REELS::OPEN);
    Ports::Sidebar::closeSidebar();
}
