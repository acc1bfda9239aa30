/*
 * Writes a troupe as the three files a Spine runtime loads: a sheet of pictures, an atlas that
 * tells where each lies, and JSON with bones, slots, skins and animations. writeSkeleton() gathers
 * the pictures, packs them, and only then writes the atlas, since packing gives the pieces their
 * positions. Writer fills one JSON tree in passes over the actors. The two sides meet in the
 * picture names: collect() and writeSkin() must build the same ones.
 */
#include "art/skeletons/SkeletonWriter.h"
#include "art/Packing.h"
#include "engine/core/Json.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <stdexcept>

namespace puppets {
namespace {

/// Short numbers keep the files small.
double rounded(double number)
{
    return std::round(number * 1000) / 1000;
}

/// The table's field, made when it is missing.
Value field(const Value& table, const std::string& key)
{
    // Callers write into the result and count on the parent table changing too, so a copied Value
    // has to go on naming the same table.
    if (!table.has(key)) table.set(key, Value::table());
    return table[key];
}

// Holds a reference to the troupe, which must outlive it, and fills root_ as it goes, so one
// Writer serves for one json() call.
class Writer {
public:
    explicit Writer(const Troupe& troupe) : troupe_(troupe) {}

    std::string json()
    {
        // The origin is the middle of the skeleton, so x and y are its lower left corner: a size
        // of 640 by 640 gives -320 for both.
        root_.set("skeleton", {{"spine", "4.1.0"},
                               {"x", rounded(-troupe_.size.width / 2)},
                               {"y", rounded(-troupe_.size.height / 2)},
                               {"width", rounded(troupe_.size.width)},
                               {"height", rounded(troupe_.size.height)}});
        for (const char* list : {"bones", "slots", "skins"}) root_.set(list, Value::table());
        // Spine wants a parent listed before its children, so the root comes first, then an
        // actor's own bone, then the bones under it.
        root_["bones"].add({{"name", "root"}});
        for (size_t i = 0; i < troupe_.actors.size(); ++i) writeActor(i);
        // Slots are drawn in list order, so places added after the actors' slots lie in front.
        // They hang on the first actor's own bone.
        for (const std::string& place : troupe_.places)
            root_["slots"].add({{"name", place}, {"bone", full(0, "")}});
        writeSkin("default", troupe_.actors, "");
        for (const auto& [name, actors] : troupe_.skins) writeSkin(name, actors, name + "/");
        for (size_t i = 0; i < troupe_.actors.size(); ++i)
            for (const auto& [name, clip] : troupe_.actors[i].clips) writeClip(i, name, clip);
        return json::write(root_);
    }

private:
    /// Names of different actors may be the same.
    std::string full(size_t actor, const std::string& name) const
    {
        // A lone actor keeps plain names: "face" stays "face", and the empty name is "all". With
        // two or more, the second actor's are "1face" and "all1".
        std::string mark = troupe_.actors.size() > 1 ? std::to_string(actor) : "";
        return name.empty() ? "all" + mark : mark + name;
    }

    void writeActor(size_t number)
    {
        const Actor& actor = troupe_.actors[number];
        root_["bones"].add({{"name", full(number, "")},
                            {"parent", "root"},
                            {"x", rounded(actor.centre.x)},
                            {"y", rounded(actor.centre.y)}});
        for (const Actor::Bone& bone : actor.bones)
            root_["bones"].add({{"name", full(number, bone.name)},
                                {"parent", full(number, bone.parent)},
                                {"x", rounded(bone.at.x)},
                                {"y", rounded(bone.at.y)},
                                {"rotation", rounded(bone.degrees)},
                                {"scaleX", bone.mirrored ? -1 : 1}});
        for (const Actor::Slot& slot : actor.slots) {
            Value entry{{"name", full(number, slot.name)}, {"bone", full(number, slot.bone)}};
            // Before a clip plays, only the first actor shows; the others wait for the clips that
            // belong to them.
            if (number == 0 && !slot.hidden) entry.set("attachment", atRest(slot));
            if (slot.adds) entry.set("blend", "additive");
            if (slot.adds || !slot.tint.empty())
                entry.set("color", slot.tint.empty() ? "ffe0a0ff" : slot.tint);
            root_["slots"].add(entry);
        }
    }

    static std::string atRest(const Actor::Slot& slot)
    {
        if (!slot.border.empty()) return "border";
        return slot.pictures.empty() ? "" : slot.pictures.front();
    }

    void writeSkin(const std::string& name, const std::vector<Actor>& actors, const std::string& folder)
    {
        // Attachments are keyed by the plain picture name in each skin and only the path differs,
        // so an animation's keys fit whichever skin is worn.
        Value attachments = Value::table();
        for (size_t number = 0; number < actors.size(); ++number)
            for (const Actor::Slot& slot : actors[number].slots) {
                if (slot.pictures.empty() && slot.border.empty()) continue; // a place for nodes
                Value entries = field(attachments, full(number, slot.name));
                if (!slot.border.empty()) entries.set("border", border(number, slot));
                for (const std::string& picture : slot.pictures)
                    entries.set(picture, region(slot, *actors[number].pictures.at(picture),
                                                folder + full(number, picture)));
            }
        root_["skins"].add({{"name", name}, {"attachments", attachments}});
    }

    static Value region(const Actor::Slot& slot, cairo_surface_t& picture, const std::string& path)
    {
        return {{"path", path},
                {"x", rounded(slot.at.x)},
                {"y", rounded(slot.at.y)},
                {"rotation", rounded(slot.degrees)},
                {"width", rounded(cairo_image_surface_get_width(&picture) * slot.scale)},
                {"height", rounded(cairo_image_surface_get_height(&picture) * slot.scale)}};
    }

    Value border(size_t number, const Actor::Slot& slot) const
    {
        // Two numbers a corner, so 4 corners give 8 numbers while vertexCount says 4. Clipping
        // runs from this slot to slot.last.
        Value vertices = Value::table();
        for (Vec2 corner : slot.border) {
            vertices.add(rounded(corner.x));
            vertices.add(rounded(corner.y));
        }
        return {{"type", "clipping"},
                {"end", full(number, slot.last)},
                {"vertexCount", slot.border.size()},
                {"vertices", vertices}};
    }

    void writeClip(size_t number, const std::string& name, const Clip& clip)
    {
        Value animation = field(field(root_, "animations"), name);
        for (const Clip::Line& line : clip.bones)
            field(field(animation, "bones"), full(number, line.owner)).set(line.kind, keys(line));
        for (const Clip::Line& line : clip.slots)
            field(field(animation, "slots"), full(number, line.owner)).set(line.kind, keys(line));
        // Goes through the slots of all actors, since an animation must also hide those it does
        // not belong to.
        for (size_t i = 0; i < troupe_.actors.size(); ++i)
            for (const Actor::Slot& slot : troupe_.actors[i].slots) {
                // What the slot shows at rest, unless a case below replaces it: nothing for
                // another actor's slot, or the clip's own changes. Only a lone actor's slot that
                // no clip changes is left out; elsewhere the animation played before could leave
                // the wrong picture behind.
                std::vector<std::pair<double, std::string>> changes = {{0, slot.hidden ? "" : atRest(slot)}};
                if (i != number)
                    changes = {{0, ""}};
                else if (auto shows = clip.shows.find(slot.name); shows != clip.shows.end())
                    changes = shows->second;
                else if (troupe_.actors.size() == 1 && !changesPictures(slot.name))
                    continue;
                Value list = Value::table();
                for (const auto& [time, picture] : changes) {
                    Value key{{"time", rounded(time)}};
                    // A key without a name empties the slot.
                    if (!picture.empty()) key.set("name", picture);
                    list.add(key);
                }
                field(field(animation, "slots"), full(i, slot.name)).set("attachment", list);
            }
    }

    /// Whether any animation does; then the others must say what they show.
    bool changesPictures(const std::string& slot) const
    {
        return std::ranges::any_of(troupe_.actors.front().clips,
                                   [&](const auto& clip) { return clip.second.shows.contains(slot); });
    }

    static Value keys(const Clip::Line& line)
    {
        Value list = Value::table();
        for (size_t i = 0; i < line.keys.size(); ++i) {
            auto [time, value] = line.keys[i];
            Value key{{"time", rounded(time)}, {"value", rounded(value)}};
            // The last key leads nowhere and gets no curve. Way::Steady writes none either, which
            // Spine reads as a straight line.
            if (i + 1 < line.keys.size()) {
                if (line.way == Way::Jump) key.set("curve", "stepped");
                if (line.way == Way::Smooth) key.set("curve", curve(line, i));
            }
            list.add(key);
        }
        return list;
    }

    static Value curve(const Clip::Line& line, size_t key)
    {
        auto [time, value] = line.keys[key];
        auto [end, goal] = line.keys[key + 1];
        // A curve is two handles in absolute time and value, level with their keys, so the
        // movement starts and ends gently: from 0 at 0 s to 10 at 1 s they are 0.42, 0 and 0.58,
        // 10. A curve that the line brings itself is taken as it is.
        double ease = (end - time) * 0.42;
        std::vector<double> points = line.curve;
        if (points.empty()) points = {time + ease, value, end - ease, goal};
        Value list = Value::table();
        for (double point : points) list.add(rounded(point));
        return list;
    }

    const Troupe& troupe_;
    Value root_ = Value::table();
};

std::vector<Piece> collect(const Troupe& troupe)
{
    // Names are built like the region paths in writeSkin(): skin folder, actor number when there
    // is more than one actor, picture name.
    std::vector<Piece> pieces;
    auto add = [&](const std::vector<Actor>& actors, const std::string& folder) {
        for (size_t i = 0; i < actors.size(); ++i)
            for (const auto& [name, picture] : actors[i].pictures)
                pieces.emplace_back(folder + (actors.size() > 1 ? std::to_string(i) : "") + name, picture,
                                    false);
    };
    add(troupe.actors, "");
    for (const auto& [skin, actors] : troupe.skins) add(actors, skin + "/");
    return pieces;
}

std::string atlas(const std::vector<Piece>& pieces, const std::string& page, cairo_surface_t* sheet)
{
    std::string text =
        page + format("\nsize: %d,%d\nformat: RGBA8888\nfilter: Linear,Linear\nrepeat: none\n",
                      cairo_image_surface_get_width(sheet), cairo_image_surface_get_height(sheet));
    // xy and size tell of the inked part on the sheet, orig of the full picture. The second offset
    // counts from the bottom: with a height of 100, 10 empty rows on top and 60 of ink, it is 30.
    for (const Piece& piece : pieces)
        text += piece.name +
                format("\n  rotate: false\n  xy: %d, %d\n  size: %d, %d\n  orig: %d, %d\n  offset: %d, %d\n"
                       "  index: -1\n",
                       piece.x, piece.y, piece.inkWidth, piece.inkHeight, piece.width, piece.height,
                       piece.left, piece.height - piece.top - piece.inkHeight);
    return text;
}

} // namespace

void writeSkeleton(const Troupe& troupe, const std::string& path)
{
    std::vector<Piece> pieces = collect(troupe);
    auto sheet = packSheet(pieces);
    savePng(sheet.get(), path + ".png");
    // The atlas names its page without folders. For a path without a slash, npos + 1 is 0, so the
    // whole path is kept.
    std::string page = path.substr(path.rfind('/') + 1) + ".png";
    if (!Files::writePath(path + ".atlas", atlas(pieces, page, sheet.get())) ||
        !Files::writePath(path + ".json", Writer(troupe).json()))
        throw std::runtime_error("cannot write " + path);
}

} // namespace puppets
