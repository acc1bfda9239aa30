/*
 * Shows one card as a body with a back, a front, a face and a seal, and plays the change between
 * its states. The scale of the body belongs to the turning, which leaves that of the card itself
 * free for its owner.
 */
#include "src/Systems/Activity/Activities/MatchingPairs/PairCard.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

#include <algorithm>
#include <utility>

PairCard::PairCard(int faceNumber, const std::string& backPicture, PairsTable::State state)
    : face(faceNumber), body_(add(std::make_shared<Node>())), state_(state)
{
    setName("card");
    body_.setName("body");
    body_.add(std::make_shared<Sprite>(backPicture)).setName("back");
    auto& front = body_.add(std::make_shared<Sprite>("game_boards/nopack/pair_front.png"));
    front.setName("front");
    auto picture = format("game_boards/nopack/pair_face_%d.png", std::clamp(face, 1, 16));
    body_.add(std::make_shared<Sprite>(picture)).setName("face");
    auto& seal = body_.add(std::make_shared<Node>());
    seal.setName("seal");
    seal.setPosition(50, 64);
    seal.setRotation(14);
    showSide(state == PairsTable::Open);
    body_.setVisible(state != PairsTable::Found);
}

void PairCard::showSide(bool isFaceUp) const
{
    body_.need("back").setVisible(!isFaceUp);
    for (const char* part : {"front", "face"}) body_.need(part).setVisible(isFaceUp);
}

void PairCard::setSeal(const std::string& picture) const
{
    Node& seal = body_.need("seal");
    seal.removeAllChildren();
    if (!picture.empty()) seal.add(std::make_shared<Sprite>(picture)).setScale(0.5f);
}

void PairCard::setState(PairsTable::State state)
{
    constexpr int kTurnTag = 1;
    constexpr double kHalfTurn = 0.08;
    // A repeated state must not restart the animation, since a refresh sets it for all cards.
    if (std::exchange(state_, state) == state) return;
    bool isFaceUp = state != PairsTable::Hidden;
    body_.stop(kTurnTag);
    body_.setVisible(true);

    // A card already on the right side may have been stopped in mid-turn, so it just returns to
    // full size. Both ways last 0.16 seconds.
    Action turn = body_.need("front").isVisible() == isFaceUp
                      ? scaleTo(2 * kHalfTurn, 1)
                      : sequence(scaleTo(kHalfTurn, 0, 1.1f), call([this, isFaceUp] { showSide(isFaceUp); }),
                                 scaleTo(kHalfTurn, 1));
    // The swelling fills the time left until kBurst, 0.29 seconds, and then the body shrinks and
    // hides.
    if (state == PairsTable::Found)
        turn = sequence(std::move(turn), eased(ease::backOut, scaleTo(kBurst - 2 * kHalfTurn, 1.15f)),
                        scaleTo(0.15, 0), hide());
    body_.run(std::move(turn), kTurnTag);
}
