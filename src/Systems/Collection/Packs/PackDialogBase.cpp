#include "src/Systems/Collection/Packs/PackDialogBase.h"

#include "engine/skeleton/Skeleton.h"
#include "src/Event/EventCenter.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/Collection/CollectionControl.h"

namespace {

struct PackHalf {
    CollectionSpine spine;
    const char *idle, *close;
};
constexpr PackHalf kPackHalves[] = {{CollectionSpine::pack_back, "ani_xia_idle", "ani_xia_close"},
                                    {CollectionSpine::pack_front, "ani_idle", "ani_close"}};

} // namespace

PackDialogBase::PackDialogBase(std::string_view layout, const Value& params)
    : CreatorNode(layout), title_(root().need("spine_title")),
      needUpdateMain_(params["need_update_main"].boolean())
{
    title_.setVisible(false);
}

void PackDialogBase::show(double delay_)
{
    CreatorNode::show(delay_);
    if (parent()) setZ(200);
}

void PackDialogBase::onShow()
{
    showMask(true, 0.5, 232);
    run(sequence(delay(0.5), call([this] {
                     if (!isHiding()) begin();
                 })));
}

void PackDialogBase::showTitle()
{
    auto& title = root().need<Skeleton>("spine_title");
    title.setVisible(true);
    title.play("animation", false);
    title.queue("idle", true);
    playSound("Title_Appear");
}

// --- Closing ---

void PackDialogBase::addCompletedSet(const Value& card_set_win)
{
    if (int set = CollectionConfig::convertSetId(card_set_win[1])) cardSetWin_.push_back(set);
}

void PackDialogBase::continueAfterExit(std::function<void()> left)
{
    onClosed([this, left, closed = takeClosed()](const Value&) {
        // A scene that ends takes no further dialogs. The sets' coins are credited without them.
        CollectionControl::getInstance().collectMultiSet(
            OpenStyle::Directly, isRunning() ? cardSetWin_ : std::vector<int>{}, [closed] { closed({}); });
        if (left) left();
    });
}

void PackDialogBase::tellAlbum(bool hasNewCard, bool hasWild) const
{
    if (needUpdateMain_) EventCenter::pushEvent(EVENTNAMES::COLLECTION::UPDATE_MAIN);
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
    for (const PackHalf& half : kPackHalves) {
        Skeleton* spine = CollectionSpines::findSpine(half.spine, holder);
        if (spine && atOnce) spine->play(half.close, false);
        if (spine && !atOnce) spine->queue(half.close, false);
    }
}

void PackDialogBase::playSound(std::string_view name)
{
    Jukebox::playMusic(name, {.resPath = "collection_pack/sounds/"});
}
