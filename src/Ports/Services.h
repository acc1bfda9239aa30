#pragma once

#include "engine/core/Object.h"
#include "engine/core/Value.h"
#include "src/Common/Once.h"

/// What one part of the game asks of another that may not exist in this build, or not yet. Services go by
/// name; where nobody provides one, the flow goes on as if the answer had come at once.
///
///     Services::ask("promotion.popup", {{"from", "lobby"}}, [this](const Value&) { nextStep(); });
class Services {
public:
    using Provider = std::function<void(const Value& request, const Once<Value>& answer)>;

    /// Serves as long as the owner lives. A later provider replaces an earlier one.
    static void provide(std::string_view name, const Object& owner, Provider provider);
    /// For answers that are known at once.
    static void provideValue(std::string_view name, const Object& owner,
                             std::function<Value(const Value&)> provider);
    /// For what is only to be done.
    static void provideAction(std::string_view name, const Object& owner,
                              std::function<void(const Value&)> action);
    static bool isProvided(std::string_view name);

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
