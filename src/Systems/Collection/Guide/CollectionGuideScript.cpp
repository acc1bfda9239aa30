/*
 * Holds the tutorials as data: a GuideType gives an ordered list of steps, and a step carries a
 * function that finds its nodes under the root it is given. CollectionGuideStep::of() builds the
 * whole list anew on each call and hands out one entry. The choices that hang on the season or on
 * the first set are therefore made at the lookup, and the nodes are searched for later still, when
 * the step's function is called.
 */
#include "src/Systems/Collection/Guide/CollectionGuideScript.h"

#include "engine/widgets/ListView.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/UI/Popup/CreatorNode.h"

namespace {

using Nodes = std::vector<Node*>;

Node* albumLine(const Node& root, int index)
{
    auto* list = root.find<ListView>("node_set");
    return list ? list->cellAt(index) : nullptr;
}

// The page is the first child of "set". An absent or empty "set", or a child that is no
// CreatorNode, gives null like a path that is not found.
Node* onSetPage(const Node& root, const char* path)
{
    Node* area = root.find("set");
    if (!area || area->children().empty()) return nullptr;
    auto* page = dynamic_cast<CreatorNode*>(area->children().front().get());
    return page ? page->root().find(path) : nullptr;
}

bool isFirstSetCompleted()
{
    return CollectionControl::getInstance().isSetCompleted(1);
}

Nodes wholeAlbum(const Node& root)
{
    return {root.find("top_node"), root.find("node_set")};
}

// A missing line still yields one entry, a null, so the caller sees a node that was not found and
// not an empty list.
Nodes firstTile(const Node& root)
{
    Node* line = albumLine(root, 1);
    return {line ? line->find("root.node_1") : nullptr};
}

Nodes setCards(const Node& root)
{
    return {onSetPage(root, "node_card")};
}

// The bubble's position for this pair counts from "sprt_loading", the first entry, because its
// step is not OnSubject.
Nodes setScene(const Node& root)
{
    return {onSetPage(root, "sprt_loading"), onSetPage(root, "node_decoration")};
}

Nodes setPrize(const Node& root)
{
    return {onSetPage(root, isFirstSetCompleted() ? "node_top.node_completed" : "node_top.node_coins")};
}

Nodes secondLine(const Node& root)
{
    return {albumLine(root, 2)};
}

Nodes wonCards(const Node& root)
{
    return {root.find("node_prize")};
}

Nodes giftProgress(const Node& root)
{
    return {root.find("header.node_progress")};
}

Nodes wildButton(const Node& root)
{
    return {root.find("header.node_wild")};
}

Nodes wildChoice(const Node& root)
{
    return {root.find("centerNode")};
}

std::vector<CollectionGuideStep> guideScript(GuideType gtype)
{
    using enum CollectionGuideStep::Tap;
    bool inSeason = CollectionSeason::isSeasonOpen();
    switch (gtype) {
    case GuideType::card:
        return {{wholeAlbum, "card_1", {0, -345}, true},
                {firstTile, "card_2", {0, 150}, false, OnSubject},
                {setCards, "card_3", {250, 290}, true},
                {setScene, "card_4", {336, -124}, true},
                {setPrize, isFirstSetCompleted() ? "card_5_2" : "card_5_1", {0, -230}, true, Beside}};
    case GuideType::card_lock:
        return {{secondLine, "card_lock_1", {360, 430}}};
    case GuideType::card_extra:
        return {{wonCards, "card_extra_1", {0, -250}, true, Anywhere, true},
                {giftProgress, "card_extra_2", {inSeason ? -275.f : 0.f, -190}, true}};
    // The first two steps each end their run, so this guide takes three runs, started at steps 1,
    // 2 and 3.
    case GuideType::card_wild:
        return {{wonCards, "card_wild_1", {0, -300}, true, Anywhere, true},
                {wildButton, "card_wild_2", inSeason ? Vec2{42, -60} : Vec2{-8, -80}, false, OnSubject, true},
                {wildChoice, "card_wild_3", {}, true}};
    }
    return {};
}

} // namespace

std::optional<CollectionGuideStep> CollectionGuideStep::of(GuideType gtype, int index)
{
    std::vector<CollectionGuideStep> steps = guideScript(gtype);
    // Steps count from 1: the card guide has five, so 5 gives its last one, while 0 and 6 give an
    // empty result. That result is how the end of a guide is told. std::ssize is signed, which
    // keeps the comparison right for a negative index.
    if (index < 1 || index > std::ssize(steps)) return {};
    return steps[static_cast<size_t>(index - 1)];
}
