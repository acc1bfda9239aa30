#pragma once

#include "engine/skeleton/Atlas.h"
#include "engine/skeleton/Data.h"
#include "engine/skeleton/Entry.h"

namespace skeleton {

/// Fills a skeleton's data from its JSON text. Throws Broken.
class Reader {
public:
    Reader(Data& data, const Atlas& atlas, const Entry& root);

    /// The unsupported features that the file uses.
    const std::vector<std::string>& leftOut() const { return leftOut_; }

private:
    void readBones(const Entry& list);
    void readSlots(const Entry& list);
    void readReaches(const Entry& list);
    void readSkin(Skin& skin);
    void readAttachment(Skin& skin, int slot, const Entry& entry);
    void readRegion(Attachment& attachment, int bone, const Entry& entry);
    void readMesh(Attachment& attachment, int bone, const Entry& entry, const Entry& net);
    void readBorder(Attachment& attachment, int bone, const Entry& entry);
    void readPulls(Attachment& attachment, size_t corners, int bone, const Entry& entry);
    const Region& show(Attachment& attachment, const Entry& entry) const;
    Entry source(const Skin& skin, int slot, const Entry& linked) const;
    int nameNumber(const std::string& attachment);

    Data& data_;
    const Atlas& atlas_;
    std::map<std::string, Entry> skins_;    // the slots of each
    std::map<std::string, size_t> deforms_; // places by the mesh's path, which linked meshes share
    std::vector<std::string> leftOut_;
};

} // namespace skeleton
