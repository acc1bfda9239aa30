/*
 * Hands out one service for each kind, made at the first request and then kept. Kinds without a
 * simulator of their own, such as System and Sharing, get a plain SdkSimulator. A service that was
 * installed before the first request fills the slot, so no simulator is made.
 */
#include "platform/sdk/Sdk.h"

#include "platform/sdk/AdvertSimulator.h"
#include "platform/sdk/BillingSimulator.h"
#include "platform/sdk/BrowserSimulator.h"
#include "platform/sdk/SignInSimulator.h"

#include <map>

namespace {

std::unique_ptr<Sdk>& serviceOf(Sdk::Kind kind)
{
    static std::map<Sdk::Kind, std::unique_ptr<Sdk>> services;
    return services[kind];
}

} // namespace

Sdk& Sdk::of(Kind kind)
{
    auto& service = serviceOf(kind);
    if (!service && kind == Kind::SignIn) service = std::make_unique<SignInSimulator>();
    if (!service && kind == Kind::Billing) service = std::make_unique<BillingSimulator>();
    if (!service && kind == Kind::Browser) service = std::make_unique<BrowserSimulator>();
    if (!service && kind == Kind::Adverts) service = std::make_unique<AdvertSimulator>();
    if (!service) service = std::make_unique<SdkSimulator>();
    return *service;
}

void Sdk::install(Kind kind, std::unique_ptr<Sdk> service)
{
    // This destroys the previous service, so references that were taken from it earlier must not
    // be used afterwards.
    serviceOf(kind) = std::move(service);
}
