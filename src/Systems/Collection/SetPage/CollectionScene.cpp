/*
 * Builds a set's scene from its decoration config: entry 0 first, then the entry of each owned
 * card. Pieces are sprites placed around the middle of the square and filed by entry, so that
 * callers can animate them through piecesOf.
 */
#include "src/Systems/Collection/SetPage/CollectionScene.h"

#include "engine/draw/Sprite.h"
#include "src/Systems/Collection/CollectionControl.h"

namespace {

constexpr Vec2 kSceneMiddle{CollectionScene::kSide / 2, CollectionScene::kSide / 2};

// The pair counts from 1. Added to the middle at 315, an offset of (-56, 21) lands at (259, 336).
Vec2 sceneOffset(const Value& pair)
{
    return {static_cast<float>(pair[1].number()), static_cast<float>(pair[2].number())};
}

} // namespace

CollectionScene::CollectionScene(int set_idx) : setIdx_(set_idx)
{
    setName("decoration");
    addEntry(0);
    for (int card_idx = 1; card_idx <= CollectionAlbum::getCardCountEachSet(); ++card_idx)
        if (CollectionControl::getInstance().getCardState(set_idx, card_idx) ==
            CollectionAlbum::CardState::Owned)
            addCard(card_idx);
}

void CollectionScene::addCard(int card_idx)
{
    addEntry(card_idx);
    // Entered before the test below, so whichever of the two cards comes later adds the shared
    // piece, and the piece is filed under that card.
    cards_.insert(card_idx);
    // The only piece that takes two cards comes with the second.
    bool isOfPair = setIdx_ == 1 && (card_idx == 1 || card_idx == 7);
    if (isOfPair && cards_.contains(1) && cards_.contains(7))
        addPiece(card_idx, "collection/nopack/decoration0.png", {-56, -21}, 5);
}

std::vector<Node*> CollectionScene::piecesOf(int card_idx) const
{
    return pieces_.contains(card_idx) ? pieces_.at(card_idx) : std::vector<Node*>();
}

Vec2 CollectionScene::spotOf(int card_idx) const
{
    return kSceneMiddle + sceneOffset(CollectionAlbum::getDecorationConfig(setIdx_, card_idx)["spot"]);
}

void CollectionScene::addEntry(int entry)
{
    Value row = CollectionAlbum::getDecorationConfig(setIdx_, entry);
    // The first missing path ends the list, while a piece without position or z order is merely
    // skipped.
    for (int k = 1; row["path"][k]; ++k) {
        Value pos = row["pos"][k], zorder = row["zorder"][k];
        if (!pos.exists() || !zorder.exists()) continue;
        addPiece(entry, std::string(row["path"][k].text()), sceneOffset(pos),
                 static_cast<int>(zorder.integer()));
    }
}

void CollectionScene::addPiece(int entry, const std::string& picture, Vec2 offset, int z)
{
    Sprite& piece = add(std::make_shared<Sprite>(picture), z);
    // The number is taken before the piece is filed, so names start at 1, as in "piece_3_1".
    piece.setName("piece_" + std::to_string(entry) + "_" + std::to_string(pieces_[entry].size() + 1));
    piece.setPosition(kSceneMiddle + offset);
    pieces_[entry].push_back(&piece);
}
