/*
 * Collects the pictures and fonts that layouts, art tables and drawings name into two maps, so
 * that a picture used in many places becomes one record. Layouts come first and gather sheet, size
 * and use; tables then replace what they state; drawings add their source text. The set sheets_
 * belongs to the layout being read, while allSheets_ grows over the layouts and is cut down at the
 * end to those left without a picture.
 */
#include "art/pictures/Gallery.h"
#include "art/Drawing.h"
#include "art/Sources.h"
#include "art/pictures/EventTitles.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"

namespace {

bool isLabel(const Value& node)
{
    std::string type = node["type"].text();
    return type == "MRTTFFont" || type == "MRBMFont";
}

/// Whether a label or a picture lies on the node.
bool carriesSomething(const Value& node)
{
    for (const Value& child : node["children"].list())
        if (isLabel(child) || child["type"].text() == "MRSprite" || carriesSomething(child)) return true;
    return false;
}

std::string folderOf(const std::string& file)
{
    // Without a slash the whole string comes back, so a loop that climbs folders must stop by
    // itself once no slash is left.
    return file.substr(0, file.rfind('/'));
}

/// Of a picture that no layout names: a folder below "textures" is a sheet.
std::string usualSheet(const std::string& picture)
{
    // For "winter/textures/exit/title.png" the sheet is "winter/textures/exit.plist". A file
    // directly in "winter/textures" gets none, as its folder has no slash after "textures".
    std::string folder = folderOf(picture);
    return folder.find("/textures/") == std::string::npos ? "" : folder + ".plist";
}

} // namespace

Gallery::Gallery(const Workshop& workshop) : workshop_(workshop)
{
    // The order matters: readLine() overrides sizes found in layouts, readDrawing() measures a
    // drawing only for a picture still unknown, and the empty sheets show only once the pictures
    // are complete.
    sources::eachLayout(workshop, [this](const Value& layout) { readLayout(layout); });
    sources::eachTable(workshop,
                       [this](const std::string& pack, const Value& table) { readTable(pack, table); });
    for (const std::string& file : Files::listPath(workshop.art))
        if (file.ends_with(".svg") && !file.starts_with("motifs/")) readDrawing(file);
    fillEmptySheets();
}

/// A layout loads every sheet that it names, also one of which it uses no picture.
void Gallery::fillEmptySheets()
{
    for (const auto& [name, picture] : pictures_) allSheets_.erase(picture.sheet);
    for (const std::string& sheet : allSheets_) {
        // The name holds "kong", which guess() reads as the role "blank" and so makes 4 by 4 units
        // large.
        std::string name = sheet.substr(0, sheet.rfind('.')) + "/kong.png";
        pictures_[name].name = name;
        pictures_[name].sheet = sheet;
    }
}

void Gallery::readLayout(const Value& layout)
{
    // Must be filled before the nodes are read, because sheetOf() looks for frames in these
    // sheets.
    sheets_.clear();
    for (const Value& sheet : layout[1]["plist"].list()) sheets_.insert(sheet.text());
    allSheets_.insert(sheets_.begin(), sheets_.end());
    std::string name = layout[1]["name"].text();
    sources::eachNode(layout, [&](const Value& node) { readNode(node, name); });
}

void Gallery::readNode(const Value& node, const std::string& layout)
{
    // A frame lies in a sheet, which use() looks up; a texture leaves the sheet as it is.
    use(node, node["frame"], true, layout);
    use(node, node["texture"], false, layout);
    const std::pair<const char*, Picture::State> states[] = {{"normal", Picture::State::Normal},
                                                             {"down", Picture::State::Down},
                                                             {"disable", Picture::State::Disabled}};
    for (const auto& [state, meaning] : states) {
        use(node, node[std::string("frame_") + state], true, layout, meaning);
        use(node, node[std::string("texture_") + state], false, layout, meaning);
    }
    use(node, node["progressBar"]["frame"], true, layout);
    use(node, node["clipNode"]["frame"], true, layout);
    use(node, node["editBox"]["texture"], false, layout);
    use(node, node["particle"]["texture"], false, layout);
    use(node, node["motionStreak"]["texture"], false, layout);
    for (const Value& label : {node, node["editBox"]["label"], node["editBox"]["placeholderLabel"]})
        if (label["font_name"]) {
            // A font seen for the first time starts at 0, and later labels can only raise the
            // size.
            double& size = fonts_[label["font_name"].text()];
            size = std::max(size, label["font_size"].number());
        }
}

void Gallery::use(const Value& node, const Value& image, bool isFrame, const std::string& layout,
                  Picture::State state)
{
    std::string name = image.text();
    if (name.empty()) return;
    auto [found, isNew] = pictures_.try_emplace(name);
    Picture& picture = found->second;
    picture.name = name;
    if (isFrame) picture.sheet = sheetOf(name);
    // A picture that also shows another state than the first is painted for that one.
    if (isNew) {
        picture.state = state;
        picture.type = node["type"].text();
        // Starts true because the step below joins the uses with "and": one node without a colour,
        // or a first use by a button, makes it false for good.
        picture.tinted = true;
    }
    picture.nodes += " " + node["name"].text();
    if (!picture.layouts.ends_with(layout)) picture.layouts += " " + layout;
    picture.carries = picture.carries || carriesSomething(node);
    picture.tinted = picture.tinted && node.has("color") && picture.type != "MRButton";

    Value insets = node.has("cap_insets") ? node["cap_insets"] : node["editBox"]["cap_insets"];
    double width = node["content_size"]["width"].number(), height = node["content_size"]["height"].number();
    // The size on screen is kept apart from the painted size, since the two differ for a stretched
    // picture.
    picture.shownWidth = std::max(picture.shownWidth, width);
    picture.shownHeight = std::max(picture.shownHeight, height);
    if (insets) {
        // The middle stretches, so the picture is only as large as its corners ask.
        picture.insetX = insets["x"].number();
        picture.insetY = insets["y"].number();
        // Corners of 20 and a middle of 10 give 2 * 20 + 10 = 50, however wide the node is.
        width = 2 * picture.insetX + insets["width"].number();
        height = 2 * picture.insetY + insets["height"].number();
    }
    picture.width = std::max(picture.width, width);
    picture.height = std::max(picture.height, height);
}

std::string Gallery::sheetOf(const std::string& frame) const
{
    // Climbs from the nearest folder: "winter/textures/exit/buttons/ok.png" tries
    // "winter/textures/exit/buttons.plist", then "winter/textures/exit.plist". If the layout loads
    // none of the sheets tried, the nearest folder counts.
    for (std::string folder = folderOf(frame); folder.find('/') != std::string::npos;
         folder = folderOf(folder))
        if (sheets_.contains(folder + ".plist")) return folder + ".plist";
    return folderOf(frame) + ".plist";
}

void Gallery::readTable(const std::string& pack, const Value& table)
{
    for (const auto& [key, line] : table["pictures"].fields()) {
        std::string name = pack + "/" + key.toText();
        size_t open = name.find('{'), dots = name.find("..", open), close = name.find('}', open);
        if (open == std::string::npos || dots == std::string::npos || close == std::string::npos) {
            readLine(name, "", line);
            continue;
        }
        // atoi stops at the first character that is no digit, so "{1..6}" gives 1 and 6. Both ends
        // are included, and a range that runs backwards yields nothing.
        int first = std::atoi(name.c_str() + open + 1), last = std::atoi(name.c_str() + dots + 2);
        for (int i = first; i <= last; ++i)
            readLine(name.substr(0, open) + std::to_string(i) + name.substr(close + 1), std::to_string(i),
                     line);
    }
}

void Gallery::readParts(Picture& picture, const Value& parts)
{
    // Overrides the role that readLine() has just set.
    picture.role = "collage";
    for (const Value& line : parts.list()) {
        Picture part;
        part.name = picture.name;
        part.role = line["role"].text("drawing");
        part.words = withEventTitle(line["words"].text());
        part.motif = line["motif"].text();
        part.colour = line["colour"].text();
        part.width = line["size"][1].number();
        part.height = line["size"][2].number();
        part.atX = line["at"][1].number();
        part.atY = line["at"][2].number();
        picture.parts.push_back(part);
    }
}

void Gallery::readLine(const std::string& name, const std::string& number, const Value& line)
{
    auto text = [&](const char* key) { return replaceAll(line[key].text(), "{}", number); };
    Picture& picture = pictures_[name];
    // An empty name means that no layout or earlier line has named the picture, so the sheet is
    // derived from its folder. The test has to come before the name is set.
    if (picture.name.empty()) picture.sheet = usualSheet(name);
    picture.name = name;
    // A text missing in the line becomes empty here, which leaves it to guess().
    picture.role = text("role");
    picture.words = withEventTitle(text("words"));
    if (line["words"].exists() && picture.words.empty()) picture.carries = true; // none are to be guessed
    picture.motif = text("motif");
    picture.colour = text("colour");
    picture.width = line["size"][1].number(picture.width);
    picture.height = line["size"][2].number(picture.height);
    picture.insetX = line["corner"].number(picture.insetX);
    picture.insetY = line["corner"].number(picture.insetY);
    if (line["parts"]) readParts(picture, line["parts"]);
}

void Gallery::readDrawing(const std::string& file)
{
    std::string name = file.substr(0, file.size() - 4) + ".png";
    std::string drawing = Files::readPath(workshop_.art + "/" + file).value_or("");
    auto [found, isNew] = pictures_.try_emplace(name);
    Picture& picture = found->second;
    // A size from a layout or a table takes precedence over the drawing's own.
    if (isNew) {
        Rect box = Drawing(drawing).box();
        picture.name = name;
        picture.sheet = usualSheet(name);
        picture.width = box.width;
        picture.height = box.height;
    }
    picture.drawing = std::move(drawing);
}
