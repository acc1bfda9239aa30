/*
 * Collects a creating function for each controller under its readable type name, for modules() to
 * list.
 */
#include "src/Common/Feature.h"

#include <cstdlib>
#include <cxxabi.h>
#include <map>

namespace {

std::map<std::string, void (*)()>& featuresByName()
{
    // Built on first use, so it exists for a Feature in any file, whatever order static objects
    // are initialized in.
    static std::map<std::string, void (*)()> features;
    return features;
}

} // namespace

AnyFeature::AnyFeature(const std::type_info& controller, void (*make)())
{
    std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(controller.name(), nullptr, nullptr, nullptr), std::free);
    featuresByName().emplace(name ? name.get() : controller.name(), make);
}

std::vector<Entrance::Module> AnyFeature::modules()
{
    std::vector<Entrance::Module> modules;
    for (const auto& [name, make] : featuresByName()) modules.push_back({name, make});
    return modules;
}
