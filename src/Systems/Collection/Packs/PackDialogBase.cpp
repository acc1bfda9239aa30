/*
 * Supplies the steps that pack-opening dialogs share: darkening the stage, bringing in the title,
 * pushing the news of cards, and driving a pack made of two skeletons. Showing darkens the stage
 * and half a second later hands control to the subclass through begin(). A pack is made by
 * addPack; holdPack and tearPack then look its halves up in the same holder, so no pointer to them
 * is kept here.
 */
#include "src/Systems/Collection/Packs/PackDialogBase.h"

#include "engine/skeleton/Skeleton.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Collection/CollectionControl.h"

namespace {

struct PackHalf {
    CollectionSpine spine;
    const char *idle, *close;
};
// The halves name their clips differently, so each row carries its own pair and the loops below
// can treat both alike.
constexpr PackHalf kPackHalves[] = {{CollectionSpine::pack_back, "ani_xia_idle", "ani_xia_close"},
                                    {CollectionSpine::pack_front, "ani_idle", "ani_close"}};

} // namespace

PackDialogBase::PackDialogBase(std::string_view layout, const Value& params)
    : CollectionRewardDialog(layout), title_(root().need("spine_title")),
      needUpdateMain_(params["need_update_main"].boolean())
{
    title_.setVisible(false);
}

void PackDialogBase::onShow()
{
    darken(0.5);
    after(0.5, [this] { begin(); });
}

void PackDialogBase::showTitle()
{
    auto& title = root().need<Skeleton>("spine_title");
    title.setVisible(true);
    title.play("animation", false);
    title.queue("idle", true);
    CollectionSpines::playPackSound("Title_Appear");
}

void PackDialogBase::tellAlbum(bool hasNewCard, bool hasWild) const
{
    if (needUpdateMain_) EventCenter::pushEvent(EVENTNAMES::COLLECTION::UPDATE_MAIN);
    // A flag that is false is left out of the table, not sent as false.
    Value news = Value::table();
    if (hasNewCard) news.set("has_new_card", true);
    if (hasWild) news.set("hasWild", true);
    EventCenter::pushEvent(EVENTNAMES::COLLECTION::ON_GET_NEW_CARD, news);
}

// --- A pack ---

Skeleton* PackDialogBase::addPack(Node& holder, bool isGolden)
{
    for (const PackHalf& half : kPackHalves)
        if (Skeleton* spine = CollectionSpines::createSpine(half.spine, holder))
            spine->setSkin(isGolden ? "jin" : "cai");
    return CollectionSpines::findSpine(CollectionSpine::pack_front, holder);
}

void PackDialogBase::holdPack(Node& holder)
{
    for (const PackHalf& half : kPackHalves)
        if (Skeleton* spine = CollectionSpines::findSpine(half.spine, holder)) spine->play(half.idle, true);
}

void PackDialogBase::tearPack(Node& holder, bool atOnce)
{
    // Each half is tested by itself, so one that could not be created does not stop the other.
    for (const PackHalf& half : kPackHalves) {
        Skeleton* spine = CollectionSpines::findSpine(half.spine, holder);
        if (spine && atOnce) spine->play(half.close, false);
        if (spine && !atOnce) spine->queue(half.close, false);
    }
}
