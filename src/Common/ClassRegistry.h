#pragma once

#include "engine/core/Value.h"
#include "src/Common/Once.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

/// Makes objects whose class is named by a path, as configurations
/// and popup entries do. One line beside a class enters it:
///
///     static const ClassRegistry::Entry entry("UI/Dialog/ConnectLostDialog",
///                                             [](const Value& data, Once<> closed) {
///         return std::make_shared<ConnectLostDialog>(data, closed);
///     });
///     auto dialog = ClassRegistry::create<Node>("UI/Dialog/ConnectLostDialog", data, closed);
///
/// The folders "src" and "src64" in a path are ignored.
namespace ClassRegistry {

using Factory = std::function<std::shared_ptr<Object>(const Value& data, Once<> closed)>;

struct Entry {
    Entry(std::string_view path, Factory factory);
    /// Registers a class of a downloadable package as "package/path". It can be created only while the
    /// package is installed.
    Entry(std::string_view package, std::string_view path, Factory factory);
};

/// For classes that are made without data: `static const auto entry =
/// ClassRegistry::entryOf<Badge>("UI/Badge");`
template <class T>
Entry entryOf(std::string_view path)
{
    return Entry(path, [](const Value&, const Once<>&) { return std::make_shared<T>(); });
}

bool has(std::string_view path);
/// Returns null when no class is available under the path.
std::shared_ptr<Object> create(std::string_view path, const Value& data = {}, Once<> closed = {});
template <class T>
std::shared_ptr<T> create(std::string_view path, const Value& data = {}, Once<> closed = {})
{
    return std::dynamic_pointer_cast<T>(create(path, data, std::move(closed)));
}

/// Sets the test for whether a package is installed and verified. Until it is set, no package is.
void setPackageTest(std::function<bool(const std::string& package)> isThere);

} // namespace ClassRegistry
