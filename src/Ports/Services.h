#pragma once

#include "engine/core/Object.h"
#include "engine/core/Value.h"
#include "src/Common/Once.h"

/// Questions to modules that this product does not have (quests, union, guides), by "module.question". The
/// table in Absent.cpp answers them, and the flow goes on. What exists is called by its header or by a Port.
///
///     Services::askThen("roadMapCtl.checkOldUserGuide", next);
class Services {
public:
    using Provider = std::function<void(const Value& request, const Once<Value>& answer)>;

    /// For tests: stands in for an absent module as long as the owner lives.
    static void provide(std::string_view name, const Object& owner, Provider provider);

    static void provideValue(std::string_view name, const Object& owner,
                             std::function<Value(const Value&)> provider);

    /// Calls `answer` exactly once; with null when the provider throws or drops the callback.
    static void ask(std::string_view name, const Value& request, std::function<void(const Value&)> answer);
    /// Returns the synchronous result, or `otherwise` when there is none.
    static Value value(std::string_view name, const Value& request = {}, Value otherwise = {});
    /// Calls `next` when the result has come, whatever it is.
    static void askThen(std::string_view name, const Once<>& next, const Value& request = {})
    {
        ask(name, request, [next](const Value&) { next(); });
    }
    /// True when the result is neither null nor false.
    static bool isTrue(std::string_view name) { return static_cast<bool>(value(name)); }
    /// Sends a request and ignores the result.
    static void tell(std::string_view name, const Value& request = {}) { value(name, request); }
};
