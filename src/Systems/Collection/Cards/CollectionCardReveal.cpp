/*
 * Shows a won card and then plays what it was worth. The constructor builds either a wild card
 * with its expiry or an ordinary card view without any hint of the result. playAction() chooses by
 * the state of won_: a new card gets its tag and a shine, a duplicate turns grey under a stamp
 * with its points, and an overflow card bursts and leaves the points in its place. A wild card has
 * nothing to play. fadeLooseStamp() belongs after playAction(), since it looks for the stamp added
 * there.
 */
#include "src/Systems/Collection/Cards/CollectionCardReveal.h"

#include "src/Common/ServerClock.h"
#include "src/Systems/Collection/Cards/CollectionExtraPoints.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/CommonUI/CommonCountDownNode.h"
#include "src/UI/Labels/LabelMaker.h"
#include "src/UI/SpineTools.h"

namespace {

// `name` is both the file's stem and the node's name, by which fadeLooseStamp() later finds "dup".
Sprite& addRevealPicture(Node& parent, const std::string& name, Vec2 position, int z = 0)
{
    Sprite& sprite = parent.add(std::make_shared<Sprite>("collection_pack/nopack/" + name + ".png"), z);
    sprite.setName(name);
    sprite.setPosition(position);
    return sprite;
}

} // namespace

CollectionCardReveal::CollectionCardReveal(const WonCard& won, const std::string& from) : won_(won)
{
    setName("card");
    if (state() == RevealState::Wild) {
        createWildCard();
        return;
    }
    // The fixed state keeps the card view from treating the card as unseen, so neither tag nor
    // shine gives the result away before playAction().
    CollectionCardItem::Options options{.set_idx = won.card.set_idx,
                                        .card_idx = won.card.card_idx,
                                        .state = CollectionCardItem::CardState::Owned,
                                        .from = from,
                                        .hide_btn = true};
    Node& item = add(std::make_shared<CollectionCardItem>(options), 2);
    item.setName("card_item");
    item.setPosition(0, 10);
    item.setScale(kCardScale);
}

// --- A wild card ---

void CollectionCardReveal::createWildCard()
{
    addRevealPicture(*this, "wild_card", {0, 10}).setScale(0.8f);
    CollectionSpines::createSpine(CollectionSpine::wild_light, *this, {0, 10});
    if (won_.wild_count > 1) {
        Label& count = add(LabelMaker::create("collection_pack/fonts/collection_fnt04.fnt",
                                              "x" + std::to_string(won_.wild_count), 68));
        count.setName("wildCountLabel");
        count.setPosition(0, -245);
    }
    addWildExpiry();
    addRevealPicture(*this, "collection_pack", {0, -355.5f});
}

void CollectionCardReveal::addWildExpiry()
{
    auto& countdown = add(std::make_shared<CommonCountDownNode>(), 100);
    countdown.setName("wildCountdown");
    countdown.setPosition(0, -160);
    Label& time = countdown.time_label();
    CollectionControl& collection = CollectionControl::getInstance();
    // The cases are tested in order: a locked collection shows a picture in place of the time, and
    // a finished one a fixed text. Otherwise the countdown runs if there is a wild card in stock,
    // and with none it is not started.
    if (!collection.isUnlock()) {
        time.setVisible(false);
        addRevealPicture(countdown, "STORE", time.position());
    } else if (collection.isOpenFinished()) { // no card is missing, so the wild card's time stands still
        time.setText("3D");
        addRevealPicture(countdown, "time_ice", {-5, -2}).setScale(1.25f);
        // The ice picture was added after the label and would cover it.
        time.bringToFront();
    } else if (int count = CollectionStock::getWildCardCount(); count > 0) {
        // The end time is looked up once, for the current number of wild cards; the time left is
        // worked out at each call.
        countdown.updateWithTime(
            [end = CollectionStock::getWildEndTs(count)] { return ServerClock::getTsLeftTimeNew(end); });
    }
}

// --- The reveal ---

double CollectionCardReveal::playAction()
{
    if (state() == RevealState::New) revealNew();
    if (state() == RevealState::Duplicate) revealDuplicate();
    return state() == RevealState::Overflow ? revealOverflow() : 0;
}

void CollectionCardReveal::revealNew()
{
    CollectionSpines::playPackSound("NewTag_Pop");
    // Comes before the check for the tag's skeleton, so the set is marked even when the animation
    // cannot be shown.
    CollectionAlbum::setNewTag(won_.card.set_idx);
    Skeleton* tag = CollectionSpines::createSpine(CollectionSpine::new_tag, *this, {80, 175});
    if (!tag) return;
    tag->setVisible(true);
    tag->play("new_open", false);
    tag->queue("new_idle", true);
    cardItem()->addShine();
}

void CollectionCardReveal::revealDuplicate()
{
    constexpr Vec2 kCorner{105, 170};
    cardItem()->run(tintTo(0.5, {120, 120, 120}));
    addStamp({0, 22}).run(fadeIn(0.5));
    CollectionSpines::playPackSound("DupTag_Pop");
    // At z 100 the points lie above the stamp, which addStamp() puts at 99.
    Node& points = add(std::make_shared<CollectionExtraPoints>(won_.extra_points, true), 100);
    points.setPosition(kCorner);
    points.setScale(0.7f);

    // The same skeleton as the new tag, but with another animation, serves as a flash behind the
    // arrival of the points and removes itself at the end.
    Skeleton* flash = CollectionSpines::createSpine(CollectionSpine::new_tag, *this, kCorner);
    if (!flash) return;
    flash->setZ(100);
    flash->setScale(1.3f);
    flash->setVisible(true);
    SpineTools::playAnimationDelayCallback(*flash, "new_open2", [flash] { flash->run(removeSelf()); });
}

double CollectionCardReveal::revealOverflow()
{
    constexpr double kBeat = 15 / 60.0;
    constexpr float kScale = 1.2f;
    if (Skeleton* burst = CollectionSpines::createSpine(CollectionSpine::card_boom, *this)) {
        burst->setVisible(true);
        CollectionSpines::playPackSound("Card_Convert");
    }
    // The stamp now stands without a card under it, which is the case that fadeLooseStamp()
    // handles.
    cardItem()->setVisible(false);
    Node& points = add(std::make_shared<CollectionExtraPoints>(won_.extra_points), 100);
    points.setPosition(0, 50);
    // Starts at 1.1 * 1.2 = 1.32 and settles at 1.2 within one beat of 0.25 seconds.
    points.setScale(1.1f * kScale);
    points.run(scaleTo(kBeat, kScale));
    Node& stamp = addStamp({0, -100});
    stamp.setScale(kScale);
    stamp.run(sequence(delay(kBeat), fadeIn(0.5)));
    // Two beats make 0.5 seconds. The stamp starts after 0.25 and fades for 0.5, so it is still
    // coming in at that moment.
    return 2 * kBeat;
}

Node& CollectionCardReveal::addStamp(Vec2 position)
{
    Node& stamp = addRevealPicture(*this, "dup", position, 99);
    // Starts invisible, so the caller has to run a fade on it.
    stamp.setOpacity(0);
    return stamp;
}

void CollectionCardReveal::fadeLooseStamp()
{
    Node* stamp = find("dup");
    if (!stamp || state() != RevealState::Overflow) return;
    // A fade-in that is still waiting or running would work against the fade-out.
    stamp->stopAll();
    stamp->run(fadeOut(5 / 60.0));
}
