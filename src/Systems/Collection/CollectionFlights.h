#pragma once

#include "rules/Collection/CollectionConfig.h"
#include "src/Ports/Collection.h"

/// Flights into the collection's sidebar icon. A base of CollectionControl.
class CollectionFlights {
public:
    struct FlyTarget {
        Node& icon;
        Vec2 position; // in the space of the flight's parent
    };
    struct PackFlight {
        Once<> callback = {}; // a moment after the landing; dropped when nothing flies
        float scale = 1;
        int zorder = 99;            // of the lifted sidebar; the pack flies above it
        bool not_highlight = false; // the caller resets the sidebar's highlight
    };

    /// Null while the sidebar does not show the icon. With a z-order, the sidebar is lifted into `parent`
    /// until resetFlySidebar() or the end of `parent`.
    static std::optional<FlyTarget> createFlySidebar(Node& parent,
                                                     std::optional<int> hight_light_zorder = {});
    static void resetFlySidebar();
    /// The icon's answer to something that has landed in it: sparkles, a sound and a pulse.
    static void playReceive(Node& icon);
    /// A card or a set has reached the icon, which lies at this position of `parent`: FLY_CARD_END and
    /// sparkles.
    static void playLanding(Node& parent, Vec2 position, float iconScale);

    /// Both return the seconds to wait, 0 when nothing flies.
    static double flyPack(const Node& start_node, PackKind card_type, Node& parent, const PackFlight& flight);
    /// Flies one pack of each kind, but only while the collection is locked.
    static double handleCollection(Node& parent, const std::vector<Ports::Collection::WonPacks>& pack_list,
                                   PackFlight flight);
};
