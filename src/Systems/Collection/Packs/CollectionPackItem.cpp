/*
 * Turns a face-down card over when PLAY_POP names its row or sends -1. The constructor adds the
 * back and listens; playPop squeezes the back to zero width, then widens the card reveal from zero
 * in the same place and starts the reveal's own action.
 */
#include "src/Systems/Collection/Packs/CollectionPackItem.h"

#include "engine/draw/Sprite.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Collection/Cards/CollectionCardReveal.h"
#include "src/Systems/Collection/CollectionEvents.h"

namespace {

constexpr float kGridCardScale = 0.72f;
constexpr Vec2 kGridCardPlace{CollectionPackItem::kSize.width / 2, CollectionPackItem::kSize.height / 2};

} // namespace

CollectionPackItem::CollectionPackItem(int index, const WonCard& won, int row) : won_(won)
{
    setName("item_" + std::to_string(index));
    setSize(kSize);
    Sprite& back = add(std::make_shared<Sprite>("collection_pack/nopack/card_back.png"));
    back.setName("back");
    back.setPosition(kGridCardPlace + Vec2{0, 10 * kGridCardScale}); // where the card will be
    auto onPop = [this, index, row](const Value& data) {
        // Staggers the turns by column: indices 1, 2 and 3 wait 0, 0.08 and 0.16 seconds, and
        // index 4 starts again at 0.
        if (data["row"].integer() == row || data["row"].integer() == -1) playPop(0.08 * ((index - 1) % 3));
    };
    EventCenter::registerObjectEvent(EVENTNAMES::COLLECTION::PLAY_POP, onPop, *this);
}

void CollectionPackItem::playPop(double delay_)
{
    constexpr double kHalfTurn = 0.12;
    if (find("card")) return;
    float scale = won_.state() == RevealState::Wild ? kGridCardScale / 2 : kGridCardScale;
    need("back").run(sequence(delay(delay_), scaleTo(kHalfTurn, 0, 1.1f), hide()));
    auto& card = add(std::make_shared<CollectionCardReveal>(won_));
    card.setPosition(kGridCardPlace);
    // Zero width and the back's stretched height continue the squeeze, so the two nodes look like
    // one turning card.
    card.setScale(0, 1.1f * scale);
    card.run(sequence(delay(delay_ + kHalfTurn), scaleTo(kHalfTurn, 1.1f * scale), scaleTo(0.15, scale),
                      call([&card] { card.playAction(); })));
}
