#pragma once

#include <string>
#include <string_view>

/// The folder of a feature's package: `constexpr ResourcePath kRaffle{"activities/raffle"};`
struct ResourcePath {
    std::string_view res;

    /// The path of the layout with this name.
    std::string getCreatorUIPath(std::string_view name) const { return file("ui/" + std::string(name)); }
    std::string file(std::string_view name) const { return std::string(res) + "/" + std::string(name); }
};
