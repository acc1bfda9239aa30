/*
 * Keeps the SVG drawings of a folder in one map for the whole process, keyed by file name without
 * ".svg", and paints them or hands out their text. The map starts empty, so load() has to come
 * before painting; get() throws for a name that is not there. paint() fits a drawing by its ink,
 * while silhouette() fits it by the box of its sheet.
 */
#include "art/pictures/Motifs.h"
#include "art/Drawing.h"
#include "engine/io/Files.h"

#include <algorithm>
#include <map>
#include <stdexcept>

namespace {

struct Motif {
    std::string source;
    Drawing drawing;
    Rect ink; // what it covers, which may reach over its box
};

std::map<std::string, Motif>& library()
{
    static std::map<std::string, Motif> motifs;
    return motifs;
}

const Motif& get(const std::string& name)
{
    auto found = library().find(name);
    if (found == library().end()) throw std::runtime_error("there is no motif " + name);
    return found->second;
}

} // namespace

namespace motifs {

void load(const std::string& folder)
{
    // Once the library holds a motif, further calls do nothing, even with another folder.
    if (!library().empty()) return;
    for (const std::string& file : Files::listPath(folder)) {
        if (!file.ends_with(".svg")) continue;
        try {
            std::string source = Files::readPath(folder + "/" + file).value_or("");
            Drawing drawing(source);
            Rect ink = shapes::bounds(drawing.silhouette());
            library().emplace(file.substr(0, file.size() - 4), Motif{source, std::move(drawing), ink});
        } catch (const std::exception& error) {
            throw std::runtime_error("motif " + file + ": " + error.what());
        }
    }
}

bool has(const std::string& name)
{
    return library().contains(name);
}

std::string source(const std::string& name)
{
    std::string all;
    // The map is sorted, so all names with the prefix stand in a row from lower_bound on, and the
    // first other name ends the walk.
    for (auto motif = library().lower_bound(name); motif != library().end() && motif->first.starts_with(name);
         ++motif)
        all += motif->second.source;
    return all;
}

std::string sourcesNamedIn(const std::string& text)
{
    std::string all;
    for (const auto& [name, motif] : library())
        if (text.find(name) != std::string::npos) all += motif.source;
    return all;
}

void paint(Paper& paper, const std::string& name, Rect box, const std::string& colour)
{
    const auto& [source, drawing, ink] = get(name);
    const Rect& whole = drawing.box();
    // The ink should fill the box, but a small figure on a large sheet may grow only 12% over the
    // usual fit. With box and sheet 100 by 100 and ink 50 by 50, the ink alone would allow 100 /
    // 54 = 1.85, and 1.12 is taken.
    float usual = std::min(box.width / whole.width, box.height / whole.height), edge = 0.04f * whole.width;
    float scale = std::min({box.width / (ink.width + edge), box.height / (ink.height + edge), usual * 1.12f});
    // Puts the sheet's corner where the middle of the ink, not of the sheet, falls on the middle
    // of the box.
    Vec2 corner = box.center() + (Vec2{whole.x, whole.y} - ink.center()) * scale;
    drawing.paint(paper, {corner.x, corner.y, whole.width * scale, whole.height * scale}, colour);
}

void paintPart(Paper& paper, const std::string& name, Rect box, const std::string& colour)
{
    get(name).drawing.paint(paper, box, colour);
}

Shape silhouette(const std::string& name, Rect box)
{
    const Drawing& drawing = get(name).drawing;
    const Rect& whole = drawing.box();
    float scale = std::min(box.width / whole.width, box.height / whole.height);
    return shapes::moved(drawing.silhouette(), {box.x - whole.x * scale, box.y - whole.y * scale}, scale);
}

} // namespace motifs
