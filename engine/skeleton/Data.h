#pragma once

#include "engine/draw/Canvas.h"
#include "engine/skeleton/Animation.h"

#include <map>
#include <memory>
#include <set>

namespace skeleton {

struct Bone {
    enum class Inherit : uint8_t { All, Translation, NoRotation, NoScale, NoScaleOrMirror };
    std::string name;
    int parent = -1; // always before its children
    float length = 0;
    Inherit inherit = Inherit::All;
};

struct Slot {
    std::string name;
    int bone = 0;
    Canvas::Blend blend = Canvas::Blend::Normal;
};

/// One bone's influence on a vertex: the position in the bone's space, and the weight.
struct Pull {
    int bone;
    Vec2 position;
    float weight;
};

/// What a slot shows: a textured mesh, or a clipping polygon ("border") for the slots after it.
struct Attachment {
    std::shared_ptr<Texture> texture; // null for a border
    std::vector<Pull> pulls;          // corner by corner
    std::vector<size_t> ends;         // of each corner's pulls
    std::vector<Vec2> uvs;
    std::vector<uint16_t> triangles;
    Paint paint;
    int deform = -1;   // place of its pulls' offsets in the pose, -1 when it keeps its shape
    int lastSlot = -1; // that a border clips
};

struct Skin {
    std::string name;
    std::map<std::pair<int, int>, Attachment> attachments; // by slot and name
};

/// An IK constraint: one or two bones, parent and child, that reach for a target bone.
struct Reach {
    std::string name;
    std::vector<int> bones;
    int target = 0;
    float bend = 1;
    size_t mix = 0; // place in the pose
};

/// The parsed content of a skeleton's files, shared between nodes.
struct Data {
    /// The numbers of a pose: each of these for all bones, then r, g, b, a for each slot, then the rest.
    enum Channel : size_t { Rotation, X, Y, ScaleX, ScaleY, ShearX, ShearY, kChannels };

    std::string name;
    Rect bounds;
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<Skin> skins; // the first is the default
    std::vector<Reach> reaches;
    std::vector<Animation> animations;
    std::map<std::string, int> attachmentNames; // and their numbers
    std::vector<int> order;
    Pose setup;
    std::vector<std::string> pictures;    // files
    mutable std::set<std::string> missed; // unknown names that were requested, each logged once

    size_t place(Channel channel, size_t bone) const { return channel * bones.size() + bone; }
    size_t colorPlace(size_t slot) const { return kChannels * bones.size() + 4 * slot; }
    int findBone(std::string_view bone) const;
    int findSlot(std::string_view slot) const;
    const Animation* findAnimation(std::string_view animation) const;

    /// Reads `<name>.json` and `<name>.atlas` once. Null, with one log line, when they are missing or broken.
    static std::shared_ptr<const Data> load(std::string_view name);
    /// Frees the data that no node uses, or all data below a folder.
    static void purge();
    static void forget(std::string_view folder);
};

} // namespace skeleton
