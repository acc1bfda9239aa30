#include "platform/Native.h"

#include "platform/sdk/Sdk.h"

#include <SDL.h>

namespace {

constexpr const char* kFirstEngineVersion = "3.3";

} // namespace

void Native::doSystemCopy(const std::string& text)
{
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str()); // the desktop's clipboard
    Sdk::of(Sdk::Kind::System).call("copy", {{"text", text}});
}

void Native::CrashLog(const std::string& text)
{
    Sdk::of(Sdk::Kind::System).call("crashLog", {{"text", text}});
}

void Native::setScreenOrientation(ScreenOrientation orientation)
{
    Sdk::of(Sdk::Kind::System).call("setScreenOrientation", {{"orientation", orientation}});
}

std::string Native::getEngineVersion()
{
    return Sdk::of(Sdk::Kind::System).ask("getEngineVersion").text(kFirstEngineVersion);
}

bool Native::isNewEngineVersion()
{
    return getEngineVersion() != kFirstEngineVersion;
}
