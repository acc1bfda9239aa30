/*
 * Keeps a table from class paths to factories and makes objects from it. Entry constructors fill
 * the table; has() and create() share one lookup, which also asks the package test about classes
 * that belong to a package.
 */
#include "src/Common/ClassRegistry.h"

#include "engine/core/Text.h"

#include <map>
#include <stdexcept>

namespace {

struct Class {
    std::string package; // empty: always there
    ClassRegistry::Factory factory;
};

// Filled while static objects are made, so it cannot be one that a run begins anew.
std::map<std::string, Class>& classes()
{
    static std::map<std::string, Class> classes;
    return classes;
}

std::function<bool(const std::string&)>& packageTest()
{
    static std::function<bool(const std::string&)> test;
    return test;
}

std::string plain(std::string_view path)
{
    // "src/UI/src64/Badge" becomes "UI/Badge". Entries and lookups both pass through here, so
    // either spelling finds the class.
    auto folders = split(path, '/');
    std::erase_if(folders, [](const std::string& name) { return name == "src" || name == "src64"; });
    return join(folders, "/");
}

void enter(const std::string& path, Class entry)
{
    // emplace leaves an existing entry alone and reports it. Thrown while a static Entry is made,
    // the exception ends the program at startup.
    if (!classes().emplace(path, std::move(entry)).second)
        throw std::logic_error("two classes are called " + path);
}

const Class* find(std::string_view path)
{
    auto found = classes().find(plain(path));
    if (found == classes().end()) return nullptr;
    const std::string& package = found->second.package;
    // Asked anew at each lookup, so a class can appear or vanish with its package.
    bool isThere = package.empty() || (packageTest() && packageTest()(package));
    // The pointer stays valid, since map nodes do not move and entries are not erased here.
    return isThere ? &found->second : nullptr;
}

} // namespace

ClassRegistry::Entry::Entry(std::string_view path, Factory factory)
{
    enter(plain(path), {"", std::move(factory)});
}

ClassRegistry::Entry::Entry(std::string_view package, std::string_view path, Factory factory)
{
    enter(std::string(package) + "/" + plain(path), {std::string(package), std::move(factory)});
}

bool ClassRegistry::has(std::string_view path)
{
    return find(path) != nullptr;
}

std::shared_ptr<Object> ClassRegistry::create(std::string_view path, const Value& data, Once<> closed)
{
    const Class* found = find(path);
    return found ? found->factory(data, std::move(closed)) : nullptr;
}

void ClassRegistry::setPackageTest(std::function<bool(const std::string&)> isThere)
{
    packageTest() = std::move(isThere);
}
