/*
 * Passes small system requests on to the Sdk services for the System and Sharing kinds, with the
 * arguments packed into a table by name. The clipboard is also set directly through SDL, and
 * memory use is asked of the allocator, which is chosen at compile time. No state is kept between
 * calls.
 */
#include "platform/Native.h"

#include "platform/sdk/Sdk.h"

#include <SDL.h>

#ifdef __SANITIZE_ADDRESS__
extern "C" size_t __sanitizer_get_current_allocated_bytes(); // its header is not installed everywhere
#elif defined(__GLIBC__)
#include <malloc.h>
#endif

namespace {

constexpr const char* kFirstEngineVersion = "3.3";

} // namespace

void Native::doSystemCopy(const std::string& text)
{
    // SDL can set the clipboard only while its video subsystem runs, so a run without a window
    // makes just the Sdk call.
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

double Native::getMemoryInUse()
{
#ifdef __SANITIZE_ADDRESS__
    // AddressSanitizer replaces malloc, so glibc's own counters would miss these allocations; this
    // branch has to be tested first.
    return static_cast<double>(__sanitizer_get_current_allocated_bytes());
#elif defined(__GLIBC__)
    // The fields of mallinfo2 are size_t, so the count does not wrap at 2 GB as the int fields of
    // mallinfo do.
    return static_cast<double>(mallinfo2().uordblks);
#else
    return 0;
#endif
}

void Native::shareText(const std::string& title, const std::string& text, const std::string& link)
{
    Sdk::of(Sdk::Kind::Sharing).call("shareText", {{"title", title}, {"text", text}, {"link", link}});
}

void Native::shareScreenshot(const std::string& title, const std::string& text)
{
    Sdk::of(Sdk::Kind::Sharing).call("shareScreenshot", {{"title", title}, {"text", text}});
}

void Native::shareImage(const std::string& path, const std::string& title, const std::string& text)
{
    Sdk::of(Sdk::Kind::Sharing).call("shareImage", {{"path", path}, {"title", title}, {"text", text}});
}

std::string Native::getEngineVersion()
{
    return Sdk::of(Sdk::Kind::System).ask("getEngineVersion").text(kFirstEngineVersion);
}

bool Native::isNewEngineVersion()
{
    // A platform layer that reports nothing yields this same constant and counts as not new. The
    // texts are compared for inequality, not for order.
    return getEngineVersion() != kFirstEngineVersion;
}
