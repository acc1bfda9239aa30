/*
 * Flies pictures of won packs into the album's icon in the sidebar. flyPack() asks
 * createFlySidebar() for the icon and its place, runs the flight and lets the icon answer through
 * playReceive(); handleCollection() does so for a list of packs. The functions keep no state of
 * their own, but a sidebar lifted by createFlySidebar() stays so until the flight's end or the
 * caller resets it.
 */
#include "src/Systems/Collection/CollectionFlights.h"

#include "engine/draw/Sprite.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/SpineTools.h"

namespace {

constexpr const char* kCollectionIconKey = "collection";

/// Null for an unknown kind.
const char* flyingPackPicture(PackKind kind)
{
    switch (kind) {
    case PackKind::Normal:
        return "commonpics/commonRewards/card_1.png";
    case PackKind::Golden:
        return "commonpics/commonRewards/card_2.png";
    case PackKind::Wild:
        return "commonpics/commonRewards/wild_card.png";
    }
    return nullptr;
}

} // namespace

std::optional<CollectionFlights::FlyTarget>
CollectionFlights::createFlySidebar(Node& parent, std::optional<int> hight_light_zorder)
{
    ActivitySidebarController& sidebar = ActivitySidebarController::getInstance();
    BaseTipItem* icon = sidebar.getSideBarItemNode(kCollectionIconKey);
    if (!icon || !sidebar.isAvailable()) return {}; // below level 2 the sidebar is hidden
    // Comes after both checks, so a call that returns null has lifted nothing and needs no reset.
    if (hight_light_zorder) sidebar.setHighLight(parent, {kCollectionIconKey}, *hight_light_zorder);
    return FlyTarget{*icon, parent.fromWorld(icon->getOpenStateWorldPos())};
}

void CollectionFlights::resetFlySidebar()
{
    ActivitySidebarController::getInstance().resetHighLight();
}

void CollectionFlights::playReceive(Node& icon)
{
    constexpr double kBeat = 10 / 60.0;
    if (Skeleton* sparkles = CollectionSpines::createSpine(CollectionSpine::icon_receive, icon)) {
        sparkles->setVisible(true);
        SpineTools::playAnimationDelayCallback(*sparkles, "ani_lizi",
                                               [sparkles] { sparkles->run(removeSelf()); });
    }
    CollectionSpines::playPackSound("ICON_Get");
    icon.run(sequence(scaleTo(kBeat, 1.2f), scaleTo(kBeat, 0.8f), scaleTo(kBeat, 1)));
}

void CollectionFlights::playLanding(Node& parent, Vec2 position, float iconScale)
{
    EventCenter::pushEvent(EVENTNAMES::COLLECTION::FLY_CARD_END, {{"scale", iconScale}});
    Skeleton* sparkles = CollectionSpines::createSpine(CollectionSpine::icon_receive, parent, position);
    if (!sparkles) return;
    sparkles->setVisible(true);
    sparkles->play("ani_lizi", false);
}

double CollectionFlights::flyPack(const Node& start_node, PackKind card_type, Node& parent,
                                  const PackFlight& flight)
{
    // The way and the rest take 94 sixtieths, about 1.57 seconds, so a caller that waits for the 2
    // seconds returned lets the callback run first.
    constexpr double kWay = 44 / 60.0, kRest = 50 / 60.0, kWait = 2;
    const char* picture = flyingPackPicture(card_type);
    auto target = picture ? createFlySidebar(parent, flight.zorder) : std::nullopt;
    if (!target) return 0;

    Node& pack = parent.add(std::make_shared<Node>(), flight.zorder + 1);
    OnScreen::on(Layer::Win, pack);
    pack.mark("isForbidPause", true); // else a dialog that the player opens now keeps it above itself
    pack.setPosition(parent.fromWorld(start_node.worldCenter()));
    Sprite& sprite = pack.add(std::make_shared<Sprite>(picture));
    sprite.setScale(flight.scale);
    // The sprite scales while its parent node moves: after a delay of one frame it swells for 22
    // frames and shrinks to nothing in the next 22, about when the node arrives.
    sprite.run(sequence(delay(1 / 60.0), scaleTo(kWay / 2, 1.2f), scaleTo(kWay / 2, 0)));

    // The icon may go during the flight, hence a handle that is tested at the landing.
    auto land = [icon = Handle<Node>(target->icon)] {
        if (icon) playReceive(*icon);
    };
    // The flight is copied, as this runs after flyPack() has returned. The highlight goes before
    // the callback, which may then lift the sidebar anew.
    auto end = [flight] {
        if (!flight.not_highlight) resetFlySidebar();
        flight.callback();
    };
    pack.run(sequence(eased(ease::sineInOut, moveTo(kWay, target->position)), call(land), delay(kRest),
                      call(end), removeSelf()));
    return kWait;
}

double CollectionFlights::handleCollection(Node& parent,
                                           const std::vector<Ports::Collection::WonPacks>& pack_list,
                                           PackFlight flight)
{
    if (CollectionControl::getInstance().isUnlock()) return 0;
    double wait = 0;
    for (const auto& packs : pack_list) {
        if (!packs.node || packs.num <= 0) continue;
        // The flights start together, so the longest wait counts: two packs give 2 seconds, not 4.
        wait = std::max(wait, flyPack(*packs.node, static_cast<PackKind>(packs.kind), parent, flight));
        // The first pack that really flies takes the callback, so it runs once; a pack of an
        // unknown kind leaves it for the next.
        if (wait > 0) flight.callback = {};
    }
    return wait;
}
