#pragma once

#include "src/Common/ClassRegistry.h"

#include <map>

/// The tabs of the events center that the client decides on, page by page.
///
/// A row names its content by the path under which its feature registers the class (ClassRegistry), and is
/// not listed in a build without that class. The class gets {name, act_id, isFromActivityCenter,
/// dialog_data}.
namespace ActivityCenterConfig {

/// A text, or a rule that is asked at each rebuild of the pages.
struct Text {
    Text() = default;
    Text(const char* text) : get([text] { return std::string(text); }) {}
    template <std::invocable Rule>
    Text(Rule rule) : get(std::move(rule))
    {
    }
    std::string operator()() const { return get ? get() : ""; }
    std::function<std::string()> get;
};

struct Content {
    /// By default, the class of this path.
    enum Kind { Module, PackageClass, PageOfActivity };
    Content(const char* path) : name(path) {}
    Content(Kind kindOf, Text nameOf) : kind(kindOf), name(std::move(nameOf)) {}

    /// A package's classes are known only once it has come.
    bool isInBuild() const { return kind != Module || ClassRegistry::has(name()); }
    /// Empty when the class cannot be had now.
    ClassRegistry::Factory node_file() const;

    Kind kind = Module;
    Text name;
};

struct Row {
    Text act_name; // the tab's caption
    Text download_key;
    Content content;
    std::function<bool()> show_lock = {}; // without one it is always listed
    int act_id = 0;
    const char* name = nullptr;            // of its red point; else "default_" and the package
    std::function<bool()> hasContent = {}; // an empty page has no red point

    bool isListed() const { return content.isInBuild() && (!show_lock || show_lock()); }
};
using Rows = std::vector<Row>;

// Page 1: before the server's activities, after them, and after the deal.
const Rows& front_activities();
const Rows& back_activities();
const Rows& event_activities();
/// By the popup's name.
const std::map<std::string, Row>& dealConfig();
/// While one of these festival offers runs, a crazy deal has no tab.
inline constexpr int specialDeal[] = {40006, 40010, 40014, 40022, 40016, 40032};
/// Activities of the server with a caption, package and content of their own.
const std::map<int, Row>& specialActivityConfig();

// Page 2.
inline constexpr int newSlotConfig[] = {30073, 30074, 30075};
const Rows& slotConfig();
// Page 3.
const Rows& eventConfig();
/// Page 4, in the order of display; a row's `name` is the key by which the server lists it.
const Rows& noticeConfig();

} // namespace ActivityCenterConfig
