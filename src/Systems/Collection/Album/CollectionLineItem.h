#pragma once

#include "engine/scene/Node.h"

#include <array>

class AlbumSetTile;
class CollectionMainDialog;

/// A cell of the album's list: three sets, or a curtain with the day on which they open. It shows one line
/// after the other as the list scrolls.
class CollectionLineItem : public Node {
public:
    static constexpr Size kSize{720, 285};
    struct Row {
        int index = 0;
        std::string open_date = {}; // only of a curtain
        bool isLast = false;
    };

    explicit CollectionLineItem(CollectionMainDialog& album);

    void updateNode(const Row& row);
    /// `slot` is 1 to 3.
    AlbumSetTile& tile(int slot) const { return *tiles_[static_cast<size_t>(slot - 1)]; }

private:
    void showCurtain(const std::string& open_date);
    void checkPreviewTip(bool isLast);

    Node& root_;
    std::array<AlbumSetTile*, 3> tiles_;
    Node *previewNode_ = nullptr, *labelTip_ = nullptr;
    int index_ = 0;
};
