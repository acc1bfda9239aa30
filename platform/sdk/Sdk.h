#pragma once

#include "engine/core/Value.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

/// A service that a phone or a store brings along: it takes calls by the name of the operation.
///
///     Sdk::of(Sdk::Kind::Billing).call("buy", order, [](bool isPaid, const Value& transaction) { ... });
class Sdk {
public:
    enum class Kind {
        Billing,
        Adverts,
        SignIn,
        Attribution,
        Analytics,
        Push,
        Support,
        Browser,
        System,
        Video,
        Sharing
    };
    /// The result callback: called in a later frame, at most once, perhaps never.
    using Answer = std::function<void(bool succeeded, const Value& data)>;

    static Sdk& of(Kind kind);
    /// Installs the service of a kind. The default is its simulator (SdkSimulator.h).
    static void install(Kind kind, std::unique_ptr<Sdk> service);

    virtual ~Sdk() = default;
    virtual void call(const std::string& operation, const Value& arguments = {}, Answer answer = {}) = 0;
    /// A synchronous query; returns null when the service has no result.
    virtual Value ask(const std::string& operation, const Value& arguments = {}) = 0;
};
