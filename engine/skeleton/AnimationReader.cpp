/*
 * Turns one animation's entries into timelines whose values can be written straight into a pose.
 * The constructor does all the work: it goes through bones, slots, reaches, deforms, orders and
 * events, and moves the finished animation into the data at the end. Numeric timelines pass
 * through addCurves() or readDeform() to readKeys(), which reads times and values first and the
 * shapes between them afterwards. Broken references are refused, while timelines of unsupported
 * kinds are noted in leftOut_. Older and newer notations are brought to the same form here, so
 * that playback need not tell them apart.
 */
#include "engine/skeleton/AnimationReader.h"

#include "engine/skeleton/Atlas.h"

#include <algorithm>

namespace skeleton {
namespace {

// How a bone's timeline maps to the pose: the first channel, how many numbers a key has, and the
// value that stands in for a missing one. That value also tells factors (1) from sums (0).
struct Kind {
    const char* name;
    Data::Channel first;
    size_t count;
    float otherwise;
};

constexpr Kind kKinds[] = {
    {"rotate", Data::Rotation, 1, 0}, {"translate", Data::X, 2, 0},  {"translatex", Data::X, 1, 0},
    {"translatey", Data::Y, 1, 0},    {"scale", Data::ScaleX, 2, 1}, {"scalex", Data::ScaleX, 1, 1},
    {"scaley", Data::ScaleY, 1, 1},   {"shear", Data::ShearX, 2, 0}, {"shearx", Data::ShearX, 1, 0},
    {"sheary", Data::ShearY, 1, 0},
};

const Kind* findKind(const std::string& name)
{
    for (const Kind& kind : kKinds)
        if (name == kind.name) return &kind;
    return nullptr;
}

/// Keys of bones are relative to the setup pose.
void relate(Curve& curve, float setup, bool isFactor)
{
    auto apply = [=](float& value) { value = isFactor ? value * setup : value + setup; };
    for (Key& key : curve.keys) {
        apply(key.value);
        apply(key.leave.y);
        apply(key.arrive.y);
    }
}

} // namespace

AnimationReader::AnimationReader(Data& data, const Entry& root, bool isNew, std::vector<std::string>& leftOut)
    : data_(data), isNew_(isNew), leftOut_(leftOut)
{
    animation_.name = root.name();
    for (const Entry& timelines : root["bones"].entries()) {
        int bone = data.findBone(timelines.name());
        if (bone < 0) timelines.refuse("there is no such bone");
        readBone(static_cast<size_t>(bone), timelines);
    }
    for (const Entry& timelines : root["slots"].entries()) {
        int slot = data.findSlot(timelines.name());
        if (slot < 0) timelines.refuse("there is no such slot");
        readSlot(slot, timelines);
    }
    // A reach without keys gets no curve, since addCurves() ignores an empty list.
    for (const Reach& reach : data.reaches)
        addCurves(root["ik"][reach.name], reach.mix, 1, 0,
                  [](const Entry& key, size_t) { return key.number("mix", 1); });
    // Deforms and orders can each stand under either of two names, so both are read.
    readDeforms(root["deform"]);
    readDeforms(root["attachments"]);
    readOrders(root["drawOrder"]);
    readOrders(root["draworder"]);
    readEvents(root["events"]);
    for (const char* kind : {"transform", "path", "paths", "physics"})
        if (!root[kind].empty()) leftOut_.push_back(root[kind].path());
    // This empties animation_, so a reader serves for a single animation.
    data.animations.push_back(std::move(animation_));
}

void AnimationReader::readBone(size_t bone, const Entry& timelines)
{
    for (const Entry& keys : timelines.entries()) {
        const Kind* kind = findKind(keys.name());
        if (!kind) {
            leftOut_.push_back(keys.path());
            continue;
        }
        // Older files mean the shorter way from angle to angle, newer ones what they say.
        bool isShort = !isNew_ && kind->first == Data::Rotation;
        // The angle of the key before, already unwound. Angles of 350 and then 10 become -10 and
        // 10, a turn of 20 instead of -340. This relies on readKeys() asking for the values in the
        // order of the keys.
        float last = 0;
        // Remembers where the new curves start, so that those of earlier timelines are not related
        // to the setup pose a second time.
        size_t first = animation_.curves.size();
        // The second number of a pair lies as many places after the first as there are bones.
        addCurves(keys, data_.place(kind->first, bone), kind->count, data_.bones.size(),
                  [&](const Entry& key, size_t which) {
                      if (kind->count == 2) return key.number(which ? "y" : "x", kind->otherwise);
                      float value = key.number(key.has("angle") ? "angle" : "value", kind->otherwise);
                      return last = isShort ? last + shortTurn(value - last) : value;
                  });
        for (size_t i = first; i < animation_.curves.size(); ++i)
            relate(animation_.curves[i], data_.setup.values[animation_.curves[i].place],
                   kind->otherwise == 1);
    }
}

// Unlike those of bones, these values are absolute and replace the setup pose's. A slot's colour
// takes four neighbouring numbers, with alpha as the last, so "rgb" leaves alpha alone and "alpha"
// starts at place + 3.
void AnimationReader::readSlot(int slot, const Entry& timelines)
{
    size_t place = data_.colorPlace(static_cast<size_t>(slot));
    auto channel = [](const char* name) {
        return [name](const Entry& key, size_t which) {
            Paint paint = key.color(name);
            return which == 0 ? paint.r : which == 1 ? paint.g : which == 2 ? paint.b : paint.alpha;
        };
    };
    for (const Entry& keys : timelines.entries()) {
        const std::string& kind = keys.name();
        if (kind == "attachment")
            readAttachments(slot, keys);
        else if (kind == "color" || kind == "rgba")
            addCurves(keys, place, 4, 1, channel("color"));
        else if (kind == "rgb")
            addCurves(keys, place, 3, 1, channel("color"));
        else if (kind == "alpha")
            addCurves(keys, place + 3, 1, 1, [](const Entry& key, size_t) { return key.number("value", 1); });
        else
            leftOut_.push_back(keys.path());
    }
}

void AnimationReader::readAttachments(int slot, const Entry& keys)
{
    Animation::Attachments timeline{slot, {}};
    float time = 0;
    for (const Entry& key : keys.entries()) {
        time = readTime(key, time);
        std::string name = key.text("name");
        auto known = data_.attachmentNames.find(name);
        // An empty name is allowed and means that the slot shows nothing from then on.
        if (!name.empty() && known == data_.attachmentNames.end()) key.refuse("no skin has " + name);
        timeline.changes.push_back({time, name.empty() ? Pose::kNone : known->second});
    }
    animation_.attachments.push_back(std::move(timeline));
}

void AnimationReader::readDeforms(const Entry& skins)
{
    for (const Entry& slots : skins.entries()) {
        auto skin = std::find_if(data_.skins.begin(), data_.skins.end(),
                                 [&](const Skin& other) { return other.name == slots.name(); });
        if (skin == data_.skins.end()) slots.refuse("there is no such skin");
        for (const Entry& meshes : slots.entries())
            for (const Entry& mesh : meshes.entries()) {
                auto name = data_.attachmentNames.find(mesh.name());
                // An unknown slot or attachment goes into the search as -1, so that the test below
                // reports it together with attachments that have no numbers to deform.
                int number = name == data_.attachmentNames.end() ? Pose::kNone : name->second;
                auto found = skin->attachments.find({data_.findSlot(meshes.name()), number});
                if (found == skin->attachments.end() || found->second.deform < 0)
                    mesh.refuse("there is no such mesh");
                readDeform(found->second, mesh.isList() ? mesh : mesh["deform"]);
            }
    }
}

void AnimationReader::readDeform(const Attachment& mesh, const Entry& keys)
{
    Animation::Deform deform;
    for (const Entry& key : keys.entries()) {
        // A key may list just a part of the numbers; the rest stay 0. In a mesh with 4 pulls,
        // which has 8 numbers, an offset of 2 with 3 vertices entries fills numbers 2 to 4.
        std::vector<float> shape(2 * mesh.pulls.size()), part = key.numbers("vertices");
        float offset = key.number("offset", 0);
        // The offset is compared first, as the subtraction would wrap around if it were larger
        // than the shape.
        if (offset < 0 || offset > static_cast<float>(shape.size()) ||
            part.size() > shape.size() - static_cast<size_t>(offset))
            key.refuse("the mesh has fewer vertices");
        std::copy(part.begin(), part.end(), shape.begin() + static_cast<long>(offset));
        deform.shapes.push_back(std::move(shape));
    }
    // A curve must have at least one key, so a list without any adds nothing.
    if (deform.shapes.empty()) return;
    deform.progress.place = static_cast<size_t>(mesh.deform);
    float shape = 0;
    // Each key's value is the number of its shape, which Animation::apply() relies on to find the
    // shapes.
    deform.progress.keys = readKeys(keys, 0, [&](const Entry&, size_t) { return shape++; });
    // Newer files give these control values from 0 to 1 between two shapes, so they are raised to
    // the key's number: 0.25 after shape 2 becomes 2.25. For older files, readShape() has already
    // done this.
    if (isNew_)
        for (Key& key : deform.progress.keys) {
            key.leave.y += key.value;
            key.arrive.y += key.value;
        }
    animation_.deforms.push_back(std::move(deform));
}

void AnimationReader::readOrders(const Entry& keys)
{
    float time = 0;
    for (const Entry& key : keys.entries()) {
        time = readTime(key, time);
        // Some slots move by an offset, the others keep their order in the places left.
        std::vector<int> slots(data_.slots.size(), -1);
        std::vector<bool> moved(data_.slots.size());
        for (const Entry& move : key["offsets"].entries()) {
            int slot = data_.findSlot(move.text("slot"));
            float place = static_cast<float>(slot) + move.number("offset", 0);
            // A negative slot must be ruled out before it is used as an index. A place that is
            // taken and a slot that has already moved are refused too, so each slot ends up in the
            // order once.
            if (slot < 0 || place < 0 || place >= static_cast<float>(slots.size()) ||
                slots[static_cast<size_t>(place)] >= 0 || moved[static_cast<size_t>(slot)])
                move.refuse("there is no such slot or no place for it");
            slots[static_cast<size_t>(place)] = slot;
            moved[static_cast<size_t>(slot)] = true;
        }
        size_t next = 0;
        // With four slots and slot 0 moved by 2, the order becomes 1, 2, 0, 3. There are as many
        // unmoved slots as free places, so `next` stays within the list. A key without offsets
        // gives the slots' own order.
        for (int& slot : slots) {
            if (slot >= 0) continue;
            while (moved[next]) ++next;
            slot = static_cast<int>(next++);
        }
        animation_.orders.push_back({time, std::move(slots)});
    }
}

void AnimationReader::readEvents(const Entry& keys)
{
    float time = 0;
    for (const Entry& key : keys.entries()) {
        time = readTime(key, time);
        animation_.events.push_back({time, key.text("name")});
    }
}

void AnimationReader::addCurves(const Entry& keys, size_t place, size_t count, size_t stride,
                                const Read& read)
{
    if (keys.empty()) return;
    // Each curve goes through the same keys again and picks its own number by `which`.
    for (size_t which = 0; which < count; ++which)
        animation_.curves.push_back({place + which * stride, readKeys(keys, which, read)});
}

std::vector<Key> AnimationReader::readKeys(const Entry& list, size_t which, const Read& read)
{
    std::vector<Entry> entries = list.entries();
    std::vector<Key> keys;
    for (const Entry& entry : entries)
        keys.push_back({readTime(entry, keys.empty() ? 0 : keys.back().time), read(entry, which)});
    // A shape needs the time and value of the key after it, so this waits until all keys are read.
    // The last key has none after it and keeps the default.
    for (size_t i = 0; i + 1 < keys.size(); ++i) readShape(entries[i], which, keys[i], keys[i + 1]);
    return keys;
}

void AnimationReader::readShape(const Entry& entry, size_t which, Key& key, const Key& next) const
{
    if (!entry.has("curve")) return;
    std::vector<float> points = entry.numbers("curve");
    // Without a list, the curve is a word or up to four separate entries. Words other than
    // "stepped" leave the key linear.
    if (points.empty()) {
        if (entry["curve"].isText()) {
            if (entry.text("curve") == "stepped") key.shape = Key::Shape::Stepped;
            return;
        }
        points = {entry.number("curve", 0), entry.number("c2", 0), entry.number("c3", 1),
                  entry.number("c4", 1)};
    }
    // Newer files list four numbers for each value of the key, so the second value's start at 4.
    // In older ones, all values share the same four.
    size_t first = isNew_ ? 4 * which : 0;
    if (points.size() < first + 4) entry.refuse("its curve has too few numbers");
    key.shape = Key::Shape::Bezier;
    key.leave = {points[first], points[first + 1]};
    key.arrive = {points[first + 2], points[first + 3]};
    if (!isNew_) {
        // Between a key at time 1 with value 10 and one at time 3 with value 20, shares of 0.25
        // and 0.5 give the point (1.5, 15).
        Vec2 start{key.time, key.value}, way{next.time - key.time, next.value - key.value};
        key.leave = {start.x + way.x * key.leave.x, start.y + way.y * key.leave.y};
        key.arrive = {start.x + way.x * key.arrive.x, start.y + way.y * key.arrive.y};
    }
    // Time never runs backwards.
    key.leave.x = std::clamp(key.leave.x, key.time, next.time);
    key.arrive.x = std::clamp(key.arrive.x, key.time, next.time);
}

float AnimationReader::readTime(const Entry& key, float earliest)
{
    float time = key.number("time", 0);
    if (time < earliest) key.refuse("its time is before the last one's");
    // The duration is the latest time in any timeline read through here, events and orders
    // included.
    animation_.duration = std::max(animation_.duration, time);
    return time;
}

} // namespace skeleton
