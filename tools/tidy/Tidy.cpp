/*
 * Rewrites a layout file into one fixed form. file() parses it, has completeHeader() derive the
 * header's lists from the nodes, and writes the text back if it changed. completeHeader() gathers
 * button paths and sheets through collect(), which also fills in bare labels on its way. write()
 * then puts out the header and the nodes, and wraps long lines last, so that the break positions
 * count the final indentation.
 */
#include "tools/tidy/Tidy.h"

#include "engine/core/Json.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>

namespace {

/// A label that names no font is a text of a dialog, and those all look the same.
void completeLabel(Value label)
{
    // The parameter is a copy, yet the layout changes: a Value shares its table with its copies,
    // and the callers here depend on that.
    label.set("font_name", "commonfonts/Glober_Heavy.ttf");
    label.set("color", Value::list({255, 255, 255, 255}));
    label.set("stroke_color", Value::list({20, 11, 46, 255}));
    label.set("stroke_size", 3);
}

void collect(const Value& node, const std::string& above, const Value& buttons,
             std::vector<std::string>& sheets)
{
    if (node["type"].text() == "MRTTFFont" && !node["font_name"].exists()) completeLabel(node);
    // Paths are joined with dots: a button "ok" below "root" is listed as "root.ok".
    std::string path = above + node["name"].toText();
    if (node["type"].text() == "MRButton") buttons.add({{"path", path}});
    auto sheetOf = [&sheets](const Value& frame) {
        std::string name = frame.text();
        // The folder of a frame names its sheet: "a/b/c.png" belongs to "a/b.plist". Sheets keep
        // the order in which they are first met, so the same nodes give the same list.
        std::string sheet = name.substr(0, name.rfind('/')) + ".plist";
        if (!name.empty() && std::find(sheets.begin(), sheets.end(), sheet) == sheets.end())
            sheets.push_back(sheet);
    };
    for (const char* key : {"frame", "frame_normal", "frame_down", "frame_disable"}) sheetOf(node[key]);
    sheetOf(node["progressBar"]["frame"]);
    sheetOf(node["clipNode"]["frame"]);
    for (const Value& child : node["children"].list()) collect(child, path + ".", buttons, sheets);
    // Pages hang in pageView instead of children, but their buttons and frames count just the
    // same, with paths below the page view.
    for (const Value& page : node["pageView"]["children"].list()) collect(page, path + ".", buttons, sheets);
}

/// Nodes are written a line each; everything else in place.
void writeNode(const Value& value, const std::string& indent, std::string& out)
{
    bool hasNodes = value["children"].length() > 0;
    // Without a textual type and a name it is no node, and is written as plain JSON.
    if (!value["type"].isText() || !value["name"].exists()) {
        out += json::write(value);
        return;
    }
    out += '{';
    const char* comma = "";
    for (const auto& [key, field] : value.fields()) {
        // Held back until the other fields are out, so that a node's own fields stand together
        // before its children.
        if (key.text() == "children") continue;
        out += comma + json::write(key) + ": ";
        if (key.text() == "pageView") { // its pages are nodes too
            out += "{\"children\": [";
            const char* between = "\n";
            // Pages go four blanks in, two more than ordinary children, and are written by the
            // same function, so they may hold nodes of their own.
            for (const Value& page : field["children"].list()) {
                out += between + indent + "    ";
                writeNode(page, indent + "    ", out);
                between = ",\n";
            }
            out += "]";
            for (const auto& [name, setting] : field.fields())
                if (name.text() != "children") out += ", " + json::write(name) + ": " + json::write(setting);
            out += "}";
        } else {
            out += json::write(field);
        }
        comma = ", ";
    }
    if (hasNodes) {
        // The comma is a plain pointer here and has to become a string before the literal can be
        // added. It is empty when no field came before.
        out += std::string(comma) + "\"children\": [";
        const char* between = "\n";
        for (const Value& child : value["children"].list()) {
            out += between + indent + "  ";
            writeNode(child, indent + "  ", out);
            between = ",\n";
        }
        out += "]";
    }
    out += '}';
}

/// The last comma outside of texts within the width; one between a node's own fields, which a blank follows,
/// goes first. Beyond the width when there is none within it.
size_t breakIn(const std::string& line, size_t width)
{
    size_t any = std::string::npos, own = any;
    bool isQuoted = false;
    // Stopping one short of the end keeps line[i + 1] valid and leaves out a comma that ends the
    // line, after which nothing could be moved down. Past the width the search goes on just until
    // it finds its first comma.
    for (size_t i = 0; i + 1 < line.size() && (i < width || any == std::string::npos); ++i) {
        // An escaped character is skipped, so that \" does not count as the end of a text.
        if (line[i] == '\\')
            ++i;
        else if (line[i] == '"')
            isQuoted = !isQuoted;
        else if (line[i] == ',' && !isQuoted) {
            any = i;
            if (line[i + 1] == ' ') own = i;
        }
    }
    // With commas at 100 and 130, and a blank after the first alone, the line breaks at 100.
    return own != std::string::npos ? own : any;
}

/// Long lines go on four blanks further in.
std::string wrapped(const std::string& text)
{
    constexpr size_t kWidth = 140;
    std::string out;
    for (std::string line : split(text, '\n')) {
        // Taken once from the unbroken line, so further pieces line up instead of moving in by
        // four each time. For a blank line find_first_not_of gives npos, which min() cuts to the
        // line's length.
        std::string indent(std::min(line.find_first_not_of(' '), line.size()) + 4, ' ');
        // Each round moves at least a comma out of the line, so this ends even if the indentation
        // alone is wide. A piece without a comma stays too long.
        for (size_t comma; line.size() > kWidth && (comma = breakIn(line, kWidth)) != std::string::npos;) {
            out += line.substr(0, comma + 1) + "\n";
            line = indent + trim(line.substr(comma + 1));
        }
        out += line + "\n";
    }
    return out;
}

} // namespace

void Tidy::completeHeader(const Value& layout, const std::string& name)
{
    Value buttons = Value::table();
    std::vector<std::string> sheets;
    for (const Value& node : layout.list())
        if (node["type"].exists()) collect(node, "", buttons, sheets);
    // Entry 1 is the header. Setting fields on this copy changes the layout itself.
    Value header = layout[1], old = header["plist"], plist = Value::table();
    for (const Value& sheet : old.list()) // code may name frames of sheets that no node uses
        if (std::find(sheets.begin(), sheets.end(), sheet.text()) == sheets.end())
            sheets.push_back(sheet.text());
    // Sheets used by nodes come first, then the rest of the old list in its old order, so a second
    // run gives the same result.
    for (const std::string& sheet : sheets) plist.add(sheet);
    header.set("name", name);
    header.set("plist", plist);
    header.set("buttonList", buttons);
    if (!header["controllerList"].exists()) header.set("controllerList", Value::table());
}

std::string Tidy::write(const Value& layout)
{
    std::string out = "[" + json::write(layout[1]);
    // Tables count from 1 and the header is already out, so the nodes begin at 2.
    for (size_t i = 2; i <= layout.length(); ++i) {
        out += ",\n";
        writeNode(layout[static_cast<double>(i)], "", out);
    }
    return wrapped(out + "]");
}

bool Tidy::file(const std::string& path)
{
    auto text = Files::readPath(path);
    // A file that cannot be read is parsed as empty text and has to be turned away by the test
    // below, since *text is used further down without another check.
    json::Parsed layout = json::parseRelaxed(text.value_or(""));
    if (!layout.error.empty() || !layout.value[1].isTable()) {
        fprintf(stderr, "%s: %s\n", path.c_str(),
                layout.error.empty() ? "it is no layout" : layout.error.c_str());
        return false;
    }
    completeHeader(layout.value, std::filesystem::path(path).stem());
    std::string tidied = write(layout.value);
    // An unchanged file is not written again and counts as success.
    return tidied == *text || Files::writePath(path, tidied);
}
