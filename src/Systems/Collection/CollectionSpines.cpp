/*
 * Maps each shared animation to its file, layer and way of playing, and attaches it to a node on
 * request. The child's name is the sole record that a node has an animation: createSpine() sets
 * it, and both functions look for it, so no list of live skeletons is kept.
 */
#include "src/Systems/Collection/CollectionSpines.h"

#include "src/HControllers/Jukebox.h"
#include "src/Ports/Packages.h"
#include "src/UI/SpineTools.h"

#include <algorithm>

namespace {

struct NamedSpine {
    // Loops repeats. Stays plays once and remains, and Leaves plays once and goes. The two Hidden
    // kinds are created invisible, for the caller to show.
    enum Play { Loops, Stays, StaysHidden, LoopsHidden, Leaves };

    CollectionSpine name;
    std::string_view file;
    // The pack's back has 1 and its front 3, which leaves 2 for what lies between them.
    int z;
    const char* animation;
    Play play;
    // Rows that share a name exclude each other on a node, as the two card shines do.
    const char* field; // the child's name; a node has one child of each
    float scale = 1;
};

// The search result is used without a check for the end, so each value of CollectionSpine must
// have a row here. Add both together.
const NamedSpine& namedSpine(CollectionSpine name)
{
    using enum CollectionSpine;
    using enum NamedSpine::Play;
    // clang-format off
    static const NamedSpine spines[] = {
        {wild_light, "collection_pack/spines/1wild/spine", 99, "animation", Loops, "spineWildLight"},
        {pack_back, "collection_pack/spines/kabao_kaika/spine", 1, "ani_xia_open", Stays, "spinePackBack"},
        {pack_front, "collection_pack/spines/kabao_kaika/spine", 3, "ani_open", Stays, "spinePackFront"},
        {new_tag, "collection_pack/spines/3new/spine", 99, "new_idle", LoopsHidden, "spineNewTag"},
        {card_shiny_normal, "collection_pack/spines/3kapian/spine", 90, "animation1", Loops, "spineCardShiny", 0.5f},
        {card_shiny_golden, "collection_pack/spines/3kapian/spine", 90, "animation2", Loops, "spineCardShiny", 0.5f},
        {card_boom, "collection_pack/spines/3kapian/spine", 101, "animation3", StaysHidden, "spineCardBoom", 0.78f},
        {icon_receive, "collection_pack/spines/icon_jieshou/spine", 99, "ani_lizi", StaysHidden, "spineReceive", 0.7f},
        {decoration_show, "collection/spines/2lizi/spine", 99, "animation3", Leaves, "spineDecorationShow"},
        {set_shiny, "collection/spines/2kapian_light/spine", 99, "animation", Leaves, "spineSetShiny"},
        {set_lizi, "collection/spines/2lizi/spine", 99, "animation2", Leaves, "spineSetLizi"},
        {wild_ice, "collection/spines/zjm/spine", 99, "ani4_2", Stays, "spineIce"},
        {season2_decoration, "collection_main_season_2/spines/zjm", 1, "animation", Loops, "spineSeasonDecoration"},
        {season3_decoration, "collection_main_season_3/spines/zjm", 1, "animation", Loops, "spineSeasonDecoration"},
        {season4_decoration, "collection_main_season_4/spines/bg_yanhua", 1, "animation", Loops, "spineSeasonDecoration"},
        {season4_decoration2, "collection_main_season_4/spines/zjm", 1, "bg_deng", Loops, "spineSeasonDecoration2"},
        {season5_decoration, "collection_main_season_5/spines/zjm", 1, "guang_idle_120", Loops, "spineSeasonDecoration2"},
    };
    // clang-format on
    return *std::ranges::find(spines, name, &NamedSpine::name);
}

} // namespace

Skeleton* CollectionSpines::createSpine(CollectionSpine name, Node& node, Vec2 pos)
{
    using enum NamedSpine::Play;
    // The position is ignored and the animation not restarted for a skeleton that is present.
    // Since the match is by child name, asking for the golden shine on a node with the normal one
    // returns the normal one; remove it first to switch.
    if (Skeleton* present = findSpine(name, node)) return present;
    const NamedSpine& spine = namedSpine(name);
    // This covers the files from "collection_pack". For the others, a failure shows as null from
    // addSpineAnimation() below.
    if (spine.file.starts_with("collection_pack/") && !Ports::Packages::isHere({"system", "collection_pack"}))
        return nullptr;
    // A skeleton of the kind Leaves removes itself after playing, so callers must not keep the
    // returned pointer beyond that.
    Skeleton* skeleton =
        SpineTools::addSpineAnimation(node, {.file = std::string(spine.file),
                                             .animateName = spine.animation,
                                             .pos = pos,
                                             .zOrder = spine.z,
                                             .isLoop = spine.play == Loops || spine.play == LoopsHidden,
                                             .isRetain = spine.play != Leaves});
    if (!skeleton) return nullptr;
    // Without this name findSpine() would miss the skeleton, and each further call would add
    // another.
    skeleton->setName(spine.field);
    skeleton->setScale(spine.scale);
    skeleton->setVisible(spine.play != StaysHidden && spine.play != LoopsHidden);
    return skeleton;
}

Skeleton* CollectionSpines::findSpine(CollectionSpine name, const Node& node)
{
    return node.find<Skeleton>(namedSpine(name).field);
}

void CollectionSpines::playPackSound(std::string_view name)
{
    Jukebox::playMusic(name, {.resPath = "collection_pack/sounds/"});
}
