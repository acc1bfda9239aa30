/*
 * Passes typed text and keys to the open listener, or, while there is none, to onKey and
 * onConfirm. Listeners are called through tell(), on copies where a call could replace them. SDL
 * is used only while its video part is running.
 */
#include "engine/scene/Keyboard.h"

#include "engine/core/Asked.h"
#include "engine/core/Log.h"

#include <SDL.h>

#include <utility>

namespace {

void tell(std::function<void()> listener)
{
    if (listener) errors::guard("keyboard", listener);
}

bool hasWindows()
{
    return SDL_WasInit(SDL_INIT_VIDEO);
}

} // namespace

Keyboard& Keyboard::shared()
{
    static Keyboard keyboard;
    return keyboard;
}

void Keyboard::open(Listener listener)
{
    // The former listener hears that it has lost the keyboard before the new one is stored.
    close();
    listener_ = std::move(listener);
    isOpen_ = true;
    if (hasWindows()) SDL_StartTextInput();
}

void Keyboard::close()
{
    if (!isOpen_) return;
    isOpen_ = false;
    if (hasWindows()) SDL_StopTextInput();
    // The state is cleared first, so a `lost` that calls close() again returns at once.
    tell(std::exchange(listener_, {}).lost);
}

void Keyboard::type(const std::string& text)
{
    if (auto typed = listener_.typed) tell([&] { typed(text); });
}

void Keyboard::press(const Key& key, bool isRepeat)
{
    if (isOpen_) {
        if (auto pressed = listener_.pressed) tell([&] { pressed(key); });
        return;
    }
    if (isRepeat) return;
    if (onKey) tell([&] { onKey(key.name); });
    if (key.name == "Space" || key.name == "Return") confirm();
}

void Keyboard::confirm()
{
    Asked byPlayer(true);
    // Asked again here because onKey may just have opened a listener with the same press.
    if (!isOpen_) tell(onConfirm);
}

void Keyboard::copy(const std::string& text)
{
    if (hasWindows())
        SDL_SetClipboardText(text.c_str());
    else
        copied_ = text;
}

std::string Keyboard::copied() const
{
    if (!hasWindows()) return copied_;
    // SDL hands over the text's memory, which has to go back through SDL_free.
    std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}
