/*
 * Answers questions by name. A provider in the shared directory is used while its owner lives;
 * otherwise the answer comes from Absent. Both ways of asking look the name up through
 * findService, but one hands the result to a callback while the other returns what has arrived by
 * the time the provider returns.
 */
#include "src/Ports/Services.h"

#include "engine/core/Log.h"
#include "engine/core/Singles.h"
#include "src/Ports/Absent.h"

#include <map>

namespace {

struct Service {
    Handle<const Object> owner;
    Services::Provider provider;
};

struct Directory {
    std::map<std::string, Service, std::less<>> services;
};

const Service* findService(std::string_view name)
{
    auto& services = Singles::get<Directory>().services;
    auto found = services.find(name);
    // Entries are not erased when their owner dies; a dead owner simply counts as no service.
    return found != services.end() && found->second.owner ? &found->second : nullptr;
}

} // namespace

void Services::provide(std::string_view name, const Object& owner, Provider provider)
{
    Singles::get<Directory>().services[std::string(name)] = {Handle<const Object>(owner),
                                                             std::move(provider)};
}

void Services::provideValue(std::string_view name, const Object& owner,
                            std::function<Value(const Value&)> provider)
{
    provide(name, owner, [provider = std::move(provider)](const Value& request, const Once<Value>& answer) {
        answer(provider(request));
    });
}

void Services::ask(std::string_view name, const Value& request, std::function<void(const Value&)> answer)
{
    Once<Value> once([answer](const Value& value) { answer(value); }, [answer] { answer({}); });
    const Service* service = findService(name);
    if (!service) return once(Absent::answer(name));
    // Calls a copy, so that the function survives if the provider registers another one under its
    // own name while it runs.
    auto provider = service->provider;
    if (!errors::guard(("service " + std::string(name)).c_str(), [&] { provider(request, once); })) once({});
}

Value Services::value(std::string_view name, const Value& request, Value otherwise)
{
    const Service* service = findService(name);
    if (!service) {
        Value answer = Absent::answer(name);
        return answer.exists() ? answer : otherwise;
    }
    // An answer that comes after the return still has a valid place to go, but the caller no
    // longer sees it.
    auto result = std::make_shared<Value>(); // a provider may keep the callback
    auto provider = service->provider;
    provider(request, [result](const Value& value) { *result = value; });
    return result->exists() ? *result : otherwise;
}
