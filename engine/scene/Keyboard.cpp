#include "engine/scene/Keyboard.h"

#include "engine/core/Log.h"

#include <SDL.h>

#include <utility>

namespace {

void tell(std::function<void()> listener)
{
    if (listener) errors::guard("keyboard", listener);
}

} // namespace

Keyboard& Keyboard::shared()
{
    static Keyboard keyboard;
    return keyboard;
}

void Keyboard::open(Listener listener)
{
    close();
    listener_ = std::move(listener);
    isOpen_ = true;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StartTextInput();
}

void Keyboard::close()
{
    if (!isOpen_) return;
    isOpen_ = false;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StopTextInput();
    tell(std::exchange(listener_, {}).lost);
}

void Keyboard::type(const std::string& text)
{
    if (auto typed = listener_.typed) tell([&] { typed(text); });
}

void Keyboard::erase()
{
    tell(listener_.erased);
}

void Keyboard::enter()
{
    tell(listener_.entered);
}

void Keyboard::confirm()
{
    if (!isOpen_) tell(onConfirm);
}

void Keyboard::press(const std::string& key)
{
    if (!isOpen_ && onKey) tell([&] { onKey(key); });
}
