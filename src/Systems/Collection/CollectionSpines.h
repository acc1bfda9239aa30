#pragma once

#include "engine/core/Geometry.h"

#include <string_view>

class Node;
class Skeleton;

enum class CollectionSpine {
    wild_light,
    pack_back,
    pack_front,
    new_tag,           // starts hidden
    card_shiny_normal, // a node has one of the two shines
    card_shiny_golden,
    card_boom,       // starts hidden
    icon_receive,    // starts hidden
    decoration_show, // this and the next two play once and remove themselves
    set_shiny,
    set_lizi,
    wild_ice,
    season2_decoration,
    season3_decoration,
    season4_decoration,
    season4_decoration2,
    season5_decoration
};

/// The skeletal animations and sounds that the collection's screens share. A base of CollectionControl.
class CollectionSpines {
public:
    /// Adds the skeleton to the node and starts its first animation, unless the node has it already. Returns
    /// it in both cases; null while its package or file is missing.
    static Skeleton* createSpine(CollectionSpine name, Node& node, Vec2 pos = {});
    /// Null when the node does not have it.
    static Skeleton* findSpine(CollectionSpine name, const Node& node);
    /// A sound of the package "collection_pack".
    static void playPackSound(std::string_view name);
};
