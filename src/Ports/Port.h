#pragma once

#include "engine/core/CodePlace.h"
#include "engine/core/Object.h"
#include "src/Common/Once.h"

#include <functional>
#include <string>
#include <type_traits>
#include <vector>

/// What all ports have in common, for the test that finds those without a provider.
class AnyPort {
public:
    static const std::vector<const AnyPort*>& all() { return list(); }

    bool isProvided() const { return static_cast<bool>(provider_); }
    /// The name of the header that declares it, without folder and ending: "Ads".
    std::string owner() const;
    int line() const { return where_.line; }

protected:
    explicit AnyPort(CodePlace where) : where_(where) { list().push_back(this); }

    mutable Handle<const Object> provider_;

private:
    static std::vector<const AnyPort*>& list();

    CodePlace where_;
};

template <class Signature>
class Port;

/// A typed call from a lower folder to a feature above it. Each owner has a header of ports in this folder:
///
///     inline const Port<bool()> canShowAds{false};                   // the answer while nobody provides it
///     Ports::Ads::canShowAds.provide(*this, &AdsControl::canShowAds); // in the controller's constructor
///     if (!Ports::Ads::canShowAds()) return next();
///
/// Without a provider, an argument of type `Once<>` is called at once, so that a chain of steps goes on.
template <class Result, class... Args>
class Port<Result(Args...)> : public AnyPort {
    struct Nothing {};
    using Default = std::conditional_t<std::is_void_v<Result>, Nothing, Result>;

public:
    Port(Default otherwise = {}, CodePlace where = CodePlace::current())
        : AnyPort(where), otherwise_(std::move(otherwise))
    {
    }

    /// The provider is used as long as its owner lives. A later provider replaces an earlier one.
    void provide(const Object& owner, std::function<Result(Args...)> function) const
    {
        provider_ = owner;
        function_ = std::move(function);
    }
    template <class Owner, class Member>
    requires std::is_member_function_pointer_v<Member>
    void provide(Owner& owner, Member member) const { provide(owner, std::bind_front(member, &owner)); }

    Result operator()(Args... args) const
    {
        if (isProvided()) return function_(std::forward<Args>(args)...);
        (goOn(args), ...);
        if constexpr (!std::is_void_v<Result>) return otherwise_;
    }

private:
    template <class Argument>
    static void goOn(const Argument& argument)
    {
        if constexpr (std::is_same_v<Argument, Once<>>) argument();
    }

    Default otherwise_;
    mutable std::function<Result(Args...)> function_;
};
