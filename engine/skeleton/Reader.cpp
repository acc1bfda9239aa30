/*
 * Turns the parsed text of a skeleton into Data, all within the constructor. The order of its
 * steps matters: slots and constraints look up bones by name, skins look up slots, and animations
 * come last. Bones, slots, constraints and meshes also append their starting values to the setup
 * pose, so the order fixes its layout: seven channels for all bones, four colour numbers per slot,
 * then the mixes, then the mesh offsets. Reach and Attachment remember the places of the last two.
 * Refused input ends the reading with an exception.
 */
#include "engine/skeleton/Reader.h"

#include "engine/skeleton/AnimationReader.h"

#include <cmath>
#include <numbers>
#include <numeric>

namespace skeleton {
namespace {

Bone::Inherit inheritance(const Entry& bone)
{
    // `inherit` wins over `transform`; with neither, the bone takes over everything.
    std::string word = bone.text("inherit", bone.text("transform", "normal"));
    if (word == "normal") return Bone::Inherit::All;
    if (word == "onlyTranslation") return Bone::Inherit::Translation;
    if (word == "noRotationOrReflection") return Bone::Inherit::NoRotation;
    if (word == "noScale") return Bone::Inherit::NoScale;
    if (word == "noScaleOrReflection") return Bone::Inherit::NoScaleOrMirror;
    bone.refuse("there is no way to inherit named " + word);
}

// Compares the turns at the corners by the sign of the cross product of neighbouring edges. Turns
// to both sides fail, and so do corners that all lie on one line, where both flags stay false. A
// single straight corner does no harm.
bool isConvex(const std::vector<Pull>& corners)
{
    bool left = false, right = false;
    for (size_t i = 0, n = corners.size(); i < n; ++i) {
        Vec2 a = corners[(i + 1) % n].position - corners[i].position;
        Vec2 b = corners[(i + 2) % n].position - corners[(i + 1) % n].position;
        float turn = a.x * b.y - a.y * b.x;
        left |= turn > 0;
        right |= turn < 0;
    }
    return left != right;
}

} // namespace

Reader::Reader(Data& data, const Atlas& atlas, const Entry& root) : data_(data), atlas_(atlas)
{
    Entry header = root["skeleton"];
    float width = header.number("width", 0), height = header.number("height", 0);
    // Without x and y the bounds are centred on the origin: a width of 200 starts at -100.
    data.bounds = {header.number("x", -width / 2), header.number("y", -height / 2), std::max(0.0f, width),
                   std::max(0.0f, height)};
    readBones(root["bones"]);
    readSlots(root["slots"]);
    readReaches(root["ik"]);
    // Newer files have a list of skins, older ones a table.
    bool isList = root["skins"].isList();
    // All skins are collected before the first readSkin(), because a linked mesh may name a skin
    // that comes later.
    for (const Entry& skin : root["skins"].entries())
        skins_.emplace(isList ? skin.text("name") : skin.name(), isList ? skin["attachments"] : skin);
    // It is there even when the file has no such skin; readSkin() then leaves it empty.
    data.skins.push_back({"default"});
    for (const auto& [name, slots] : skins_)
        if (name != "default") data.skins.push_back({name});
    for (Skin& skin : data.skins) readSkin(skin);
    for (const char* kind : {"transform", "path", "physics"})
        if (!root[kind].empty()) leftOut_.push_back(root[kind].path());
    // This compares text, not numbers, and a file that names nothing counts as old.
    bool isNew = header.text("spine", "3") >= "4"; // how its curves are written
    for (const Entry& animation : root["animations"].entries())
        AnimationReader(data, animation, isNew, leftOut_);
}

void Reader::readBones(const Entry& list)
{
    std::vector<Entry> entries = list.entries();
    if (entries.empty()) list.refuse("there are none");
    data_.setup.values.resize(Data::kChannels * entries.size());
    std::map<std::string, int> known;
    for (const Entry& entry : entries) {
        Bone bone{entry.text("name"), -1, entry.number("length", 0), inheritance(entry)};
        if (entry.has("parent")) {
            // Only the names read so far are known, so a bone can't be its own ancestor, and the
            // bones can later be placed in one forward pass.
            auto parent = known.find(entry.text("parent"));
            if (parent == known.end()) entry.refuse("its parent is missing or comes later");
            bone.parent = parent->second;
        }
        size_t number = known.size();
        if (!known.emplace(bone.name, static_cast<int>(number)).second)
            entry.refuse("another bone has the same name");
        data_.bones.push_back(bone);
        const std::pair<const char*, float> channels[] = {
            {"rotation", 0}, {"x", 0}, {"y", 0}, {"scaleX", 1}, {"scaleY", 1}, {"shearX", 0}, {"shearY", 0}};
        // The table above has to keep the order of Data::Channel. Data::place() can't be used yet,
        // as it multiplies by the bones stored so far. With 3 bones in all, scaleX of bone 1 goes
        // to 3 * 3 + 1 = 10.
        for (size_t channel = 0; channel < Data::kChannels; ++channel)
            data_.setup.values[channel * entries.size() + number] =
                entry.number(channels[channel].first, channels[channel].second);
    }
}

void Reader::readSlots(const Entry& list)
{
    for (const Entry& entry : list.entries()) {
        Slot slot{entry.text("name"), data_.findBone(entry.text("bone"))};
        if (slot.bone < 0) entry.refuse("its bone is missing");
        if (entry.text("blend") == "additive") slot.blend = Canvas::Blend::Add;
        data_.slots.push_back(slot);
        Paint paint = entry.color("color");
        data_.setup.values.insert(data_.setup.values.end(), {paint.r, paint.g, paint.b, paint.alpha});
        data_.setup.attachments.push_back(nameNumber(entry.text("attachment")));
    }
    data_.order.resize(data_.slots.size());
    std::iota(data_.order.begin(), data_.order.end(), 0);
    // The pose keeps the address of this member, so it holds only while the Data stays where it is
    // in memory.
    data_.setup.order = &data_.order;
}

void Reader::readReaches(const Entry& list)
{
    std::vector<std::pair<float, Reach>> found;
    for (const Entry& entry : list.entries()) {
        Reach reach{entry.text("name"), {}, data_.findBone(entry.text("target"))};
        for (const std::string& bone : entry.texts("bones")) reach.bones.push_back(data_.findBone(bone));
        const std::vector<int>& bones = reach.bones;
        if (reach.target < 0 || bones.empty() || bones.size() > 2 ||
            std::count(bones.begin(), bones.end(), -1))
            entry.refuse("it needs a target and one or two bones");
        // The solver takes the second bone's X and Y as measured in the first one's space, so no
        // bone may lie between them.
        if (bones.size() == 2 && data_.bones[static_cast<size_t>(bones[1])].parent != bones[0])
            entry.refuse("its bones are not parent and child");
        reach.bend = entry.flag("bendPositive", true) ? 1 : -1;
        reach.mix = data_.setup.values.size();
        data_.setup.values.push_back(entry.number("mix", 1));
        found.emplace_back(entry.number("order", 0), reach);
    }
    // Constraints run one after another, each on the result of those before, hence the sorting;
    // equal orders keep the file's sequence. The places of the mixes are already given and move
    // along with their Reach.
    std::stable_sort(found.begin(), found.end(),
                     [](const auto& a, const auto& b) { return a.first < b.first; });
    for (auto& [order, reach] : found) data_.reaches.push_back(std::move(reach));
}

void Reader::readSkin(Skin& skin)
{
    auto slots = skins_.find(skin.name);
    if (slots == skins_.end()) return;
    for (const Entry& attachments : slots->second.entries()) {
        int slot = data_.findSlot(attachments.name());
        if (slot < 0) attachments.refuse("there is no such slot");
        for (const Entry& entry : attachments.entries()) readAttachment(skin, slot, entry);
    }
}

void Reader::readAttachment(Skin& skin, int slot, const Entry& entry)
{
    std::string type = entry.text("type", "region");
    // These leave before the lookup below, since operator[] would add an empty attachment to the
    // skin.
    if (type == "boundingbox" || type == "point" || type == "path") return; // nothing to see
    Attachment& attachment = skin.attachments[{slot, nameNumber(entry.name())}];
    int bone = data_.slots[static_cast<size_t>(slot)].bone;
    if (type == "region")
        readRegion(attachment, bone, entry);
    else if (type == "mesh" || type == "linkedmesh")
        readMesh(attachment, bone, entry, type == "mesh" ? entry : source(skin, slot, entry));
    else if (type == "clipping")
        readBorder(attachment, bone, entry);
    else
        entry.refuse("there is no type " + type);
}

void Reader::readRegion(Attachment& attachment, int bone, const Entry& entry)
{
    const Region& region = show(attachment, entry);
    Size whole = region.whole;
    float width = entry.number("width", whole.width) * entry.number("scaleX", 1);
    float height = entry.number("height", whole.height) * entry.number("scaleY", 1);
    float angle = entry.number("rotation", 0) * std::numbers::pi_v<float> / 180;
    float cosine = std::cos(angle), sine = std::sin(angle);
    Transform place{cosine, sine, -sine, cosine, entry.number("x", 0), entry.number("y", 0)};
    Rect kept = region.kept();
    for (Vec2 corner :
         {Vec2{kept.x, kept.y}, {kept.right(), kept.y}, {kept.x, kept.top()}, {kept.right(), kept.top()}}) {
        // Only the kept part of the picture is drawn, but it is placed within the whole. With a
        // whole width of 100, a kept part from x = 10 and a `width` of 200, the left edge lies at
        // (0.1 - 0.5) * 200 = -80.
        Vec2 share{corner.x / whole.width, corner.y / whole.height};
        attachment.pulls.push_back(
            {bone, place * Vec2{(share.x - 0.5f) * width, (share.y - 0.5f) * height}, 1});
        attachment.ends.push_back(attachment.pulls.size());
        attachment.uvs.push_back(region.uv({share.x, 1 - share.y}));
    }
    attachment.triangles = {0, 1, 2, 2, 1, 3};
}

void Reader::readMesh(Attachment& attachment, int bone, const Entry& entry, const Entry& net)
{
    const Region& region = show(attachment, entry);
    std::vector<float> uvs = net.numbers("uvs"), triangles = net.numbers("triangles");
    size_t corners = uvs.size() / 2;
    // The painter's indices have 16 bits, so a single mesh has to fit into an empty batch.
    if (corners < 3 || corners > 0xffff) net.refuse("it has too few or too many corners");
    for (size_t i = 0; i < corners; ++i) attachment.uvs.push_back(region.uv({uvs[2 * i], uvs[2 * i + 1]}));
    for (float corner : triangles) {
        // The painter uses these as indices without checking them again.
        if (corner < 0 || corner >= static_cast<float>(corners))
            net.refuse("a triangle has a corner that is none");
        attachment.triangles.push_back(static_cast<uint16_t>(corner));
    }
    if (triangles.size() % 3) net.refuse("the last triangle is not whole");
    readPulls(attachment, corners, bone, net);

    // A linked mesh changes its shape with its source, unless it says otherwise.
    bool isOwn = !entry.flag("deform", true) || !entry.flag("timelines", true);
    // Meshes under one path share one set of offsets, whichever is read first; the sizes agree
    // because both take their pulls from `net`. New offsets start at 0, two for each pull, so an
    // unweighted mesh of four corners adds 8 numbers.
    auto [deform, isNew] = deforms_.try_emplace((isOwn ? entry : net).path(), data_.setup.values.size());
    if (isNew) data_.setup.values.resize(data_.setup.values.size() + 2 * attachment.pulls.size());
    attachment.deform = static_cast<int>(deform->second);
}

void Reader::readBorder(Attachment& attachment, int bone, const Entry& entry)
{
    size_t corners = entry.numbers("vertices").size() / 2;
    readPulls(attachment, corners, bone, entry);
    // Weights show in the count: four corners with one weight each take 20 numbers, which look
    // like 10 corners against a vertexCount of 4.
    if (corners < 3 || entry.number("vertexCount", 0) != static_cast<float>(corners) ||
        !isConvex(attachment.pulls))
        entry.refuse("a border has three or more corners, is convex and has no weights");
    attachment.lastSlot = data_.findSlot(entry.text("end"));
}

void Reader::readPulls(Attachment& attachment, size_t corners, int bone, const Entry& entry)
{
    std::vector<float> list = entry.numbers("vertices");
    // A weighted corner takes at least five numbers, so two per corner can only be the plain form.
    if (list.size() == 2 * corners) {
        for (size_t i = 0; i < corners; ++i) {
            attachment.pulls.push_back({bone, {list[2 * i], list[2 * i + 1]}, 1});
            attachment.ends.push_back(i + 1);
        }
        return;
    }
    // For each corner a count, then bone, x, y and weight that many times.
    size_t at = 0;
    for (size_t i = 0; i < corners; ++i) {
        float count = at < list.size() ? list[at++] : 0;
        // In the list 2, 0, 10, 0, 0.5, 1, -5, 0, 0.5 eight numbers follow the count, enough for
        // its two pulls; a count of 3 would be refused. The test stands before the cast, which a
        // negative count must not reach.
        if (count < 1 || count > static_cast<float>(list.size() - at) / 4)
            entry.refuse("its vertices end within a weight");
        for (auto left = static_cast<size_t>(count); left > 0; --left, at += 4) {
            if (list[at] < 0 || list[at] >= static_cast<float>(data_.bones.size()))
                entry.refuse("a weight names no bone");
            attachment.pulls.push_back(
                {static_cast<int>(list[at]), {list[at + 1], list[at + 2]}, list[at + 3]});
        }
        attachment.ends.push_back(attachment.pulls.size());
    }
    if (at != list.size()) entry.refuse("it has more vertices than corners");
}

const Region& Reader::show(Attachment& attachment, const Entry& entry) const
{
    // The atlas is searched for `path`, else `name`, else the attachment's own key.
    std::string picture = entry.text("path", entry.text("name", entry.name()));
    const Region* region = atlas_.find(picture);
    if (!region) entry.refuse("the atlas has no picture " + picture);
    attachment.texture = region->page;
    attachment.paint = entry.color("color");
    return *region;
}

Entry Reader::source(const Skin& skin, int slot, const Entry& linked) const
{
    auto slots = skins_.find(linked.text("skin", skin.name));
    if (slots != skins_.end()) {
        Entry mesh = slots->second[data_.slots[static_cast<size_t>(slot)].name][linked.text("parent")];
        // A link to another linked mesh is refused, so there are no chains or circles to follow.
        if (mesh.text("type") == "mesh") return mesh;
    }
    linked.refuse("the mesh it is linked to is missing");
}

int Reader::nameNumber(const std::string& attachment)
{
    if (attachment.empty()) return Pose::kNone;
    // Numbers count up from 0 in the order of first use. For a known name emplace changes nothing
    // and yields the old number, so slots and skins agree on it.
    auto number = static_cast<int>(data_.attachmentNames.size());
    return data_.attachmentNames.emplace(attachment, number).first->second;
}

} // namespace skeleton
