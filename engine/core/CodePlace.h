#pragma once

/// Where in the code a call stands:
///
///     explicit Command(const char* name, CodePlace where = CodePlace::current());
///
/// It is std::source_location for editors too: clang 14 lacks what that needs in Debian 12's library.
struct CodePlace {
    static constexpr CodePlace current(const char* file = __builtin_FILE(), int line = __builtin_LINE())
    {
        return {file, line};
    }

    const char* file;
    int line;
};
