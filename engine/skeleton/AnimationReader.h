#pragma once

#include "engine/skeleton/Data.h"
#include "engine/skeleton/Entry.h"

#include <functional>

namespace skeleton {

/// Adds one animation to a skeleton's data, whose bones, slots and skins are complete. Throws Broken.
class AnimationReader {
public:
    /// Newer files write the control points of curves as times and values, older ones as shares of the way.
    AnimationReader(Data& data, const Entry& root, bool isNew, std::vector<std::string>& leftOut);

private:
    using Read = std::function<float(const Entry& key, size_t which)>;

    void readBone(size_t bone, const Entry& timelines);
    void readSlot(int slot, const Entry& timelines);
    void readAttachments(int slot, const Entry& keys);
    void readDeforms(const Entry& skins);
    void readDeform(const Attachment& mesh, const Entry& keys);
    void readOrders(const Entry& keys);
    void readEvents(const Entry& keys);

    /// `count` curves for neighbouring numbers of the pose, or those `stride` apart.
    void addCurves(const Entry& keys, size_t place, size_t count, size_t stride, const Read& read);
    std::vector<Key> readKeys(const Entry& keys, size_t which, const Read& read);
    void readShape(const Entry& entry, size_t which, Key& key, const Key& next) const;
    float readTime(const Entry& key, float earliest);

    Data& data_;
    Animation animation_;
    bool isNew_;
    std::vector<std::string>& leftOut_;
};

} // namespace skeleton
