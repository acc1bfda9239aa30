/*
 * Records return addresses with glibc's backtrace() and turns them into text only when asked. Each
 * throw overwrites its thread's errorStack, which ofError() reads later, when the frames
 * themselves are gone.
 */
#include "engine/core/CallStack.h"

#include "engine/core/Text.h"

#if defined(__GLIBC__)

#include <cstdlib>
#include <memory>
#include <typeinfo>

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

namespace {

// Holds the 40 innermost frames; those further out are cut off.
struct Stack {
    void* places[40];
    int depth = 0;

    void take() { depth = backtrace(places, static_cast<int>(std::size(places))); }
};

thread_local Stack errorStack;

std::string describe(void* place)
{
    Dl_info info{};
    if (!dladdr(place, &info) || !info.dli_fname) return format("%p", place);
    std::string file = info.dli_fname;
    file.erase(0, file.rfind('/') + 1);
    // Relative to where the file was loaded, so it stays the same from run to run.
    auto offset = static_cast<char*>(place) - static_cast<char*>(info.dli_fbase);
    std::unique_ptr<char, decltype(&free)> name(
        info.dli_sname ? abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, nullptr) : nullptr, free);
    return format("%s+0x%lx %s", file.c_str(), static_cast<long>(offset), name ? name.get() : "");
}

std::string describe(const Stack& stack, int skipped)
{
    std::string text;
    for (int i = skipped; i < stack.depth; ++i) text += describe(stack.places[i]) + "\n";
    return text;
}

} // namespace

// The linker sends every throw of the program here (--wrap).
extern "C" [[noreturn]] void __real___cxa_throw(void* error, std::type_info* type, void (*destroy)(void*));
extern "C" [[noreturn]] void __wrap___cxa_throw(void* error, std::type_info* type, void (*destroy)(void*))
{
    // Must come first: the real throw does not return, and unwinding destroys the frames.
    errorStack.take();
    __real___cxa_throw(error, type, destroy);
}

std::string CallStack::now()
{
    Stack stack;
    stack.take();
    // Leaves out take() and this function, which both need a frame of their own for that.
    return describe(stack, 2);
}

std::string CallStack::ofError()
{
    return describe(errorStack, 2);
}

#else

std::string CallStack::now()
{
    return {};
}

std::string CallStack::ofError()
{
    return {};
}

#endif
