#pragma once

#include "engine/scene/Node.h"

/// One tip that features may queue: a row of the tables in SidebarTipsTables.cpp.
struct SidebarTipsRow {
    using Text = std::function<std::string()>;
    /// Gets the data that the tip was queued with. Null leaves the page empty.
    using Builder = std::function<std::shared_ptr<Node>(const Value& data)>;

    std::string key;
    std::string type;    // a newer tip replaces an older one of its type; empty for none
    Text sidebar_key;    // the icon that must be there, and that a tap on the tip presses
    Text downloaded_key; // the system package that the bubble needs
    Builder show_func;
    bool cannot_be_closed = false;
    std::function<bool()> disable_enter_btn = {}; // asked when the tip is queued

    // --- For the tables ---
    SidebarTipsRow ofType(std::string name) &&;
    SidebarTipsRow inPackage(std::string package) &&;
    SidebarTipsRow inPackage(Text package) &&;
    SidebarTipsRow withoutIconTap() &&;
    SidebarTipsRow untilCollected() &&;

    /// All rows, the most urgent first. For LL players the advert's tip comes before those of events.
    static std::vector<SidebarTipsRow> all(bool isUserLL);
};

/// The words of the tables. A feature brings its own bubble by registering the class that its row names; the
/// class is made with the tip's data.
namespace TipsRows {

using Builder = SidebarTipsRow::Builder;

/// A tip whose type, icon and package are all called `icon`.
SidebarTipsRow tip(std::string key, const std::string& icon, Builder builder = {});
/// The class `ClassRegistry::Entry(package, classKey, ...)` of the activity's package, or else a SidebarTip.
SidebarTipsRow pack(std::string key, const std::string& activity, const std::string& classKey);
SidebarTipsRow pack(const std::string& activity, const std::string& classKey);
/// What the pass's controller makes of the data and {clsName, ctl, tipKey}, or else as pack(). Only the tip
/// of the first token leads to the pass.
SidebarTipsRow pass(const std::string& activity, const std::string& classKey);
SidebarTipsRow questChallenge();

/// The class of this path, or nothing. It is made with `arguments`, where the row has any.
Builder featureClass(std::string path, Value arguments = {});
/// The class of this path, or else the activity's SidebarTip.
Builder classOrGeneric(std::string path, std::string activity);
Builder layout(std::string path);
/// What the activity's controller makes, or nothing.
Builder byController(std::string activity);

std::string stampSeason();
std::string collectionSeason();
std::shared_ptr<Node> stampLockBubble(const Value& data);
/// Tells what a full album pays.
std::shared_ptr<Node> seasonCardBubble(const Value& data);

} // namespace TipsRows
