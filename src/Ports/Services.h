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

    /// The answer comes exactly once; a provider that fails or forgets it answers nothing.
    static void ask(std::string_view name, const Value& request, std::function<void(const Value&)> answer);
    /// An answer that is known at once, else `otherwise`.
    static Value value(std::string_view name, const Value& request = {}, Value otherwise = {});
    /// Goes on when the answer has come, whatever it is.
    static void askThen(std::string_view name, const Once<>& next, const Value& request = {})
    {
        ask(name, request, [next](const Value&) { next(); });
    }
    /// The answer is yes; without a provider it is no.
    static bool isTrue(std::string_view name) { return static_cast<bool>(value(name)); }
    /// Nobody waits for an answer.
    static void tell(std::string_view name, const Value& request = {}) { value(name, request); }
};
