/*
 * Walks the scene tree to find the places where a touch would reach a node, and tells which node
 * covers another. Both walks take the overlay before the scene, later children before earlier ones
 * and children before their parent, so what lies on top is met before what lies under it. The
 * constructor lists the targets once; a changed screen needs a new object.
 */
#include "tools/wander/TouchTargets.h"

#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "tools/scenario/Scenario.h"

#include <functional>

namespace {

/// Some nodes only keep touches from those below.
bool answersTouches(const Node& node)
{
    if (auto* button = dynamic_cast<const Button*>(&node))
        return button->isEnabled() && button->isTouchable();
    // touch() is followed without a check here, so callers must rule out null first, as
    // coversTouches and visit do.
    return node.touch()->ended || node.touch()->moved;
}

/// Nothing below it is touched. A button that is switched off lets touches through.
bool coversTouches(const Node& node)
{
    if (!node.touch() || !node.touch()->began || !node.touch()->swallows) return false;
    return !dynamic_cast<const Button*>(&node) || answersTouches(node);
}

/// It has scrolled out of its view.
bool isClipped(const Node& node, Vec2 place)
{
    for (const Node* above = node.parent(); above; above = above->parent())
        if (above->clipsTouches() && !above->containsWorld(place)) return true;
    return false;
}

/// Looks from the top down, and is `done` at the wanted node. What covers it comes before.
void findCover(const Node& from, const Node& wanted, std::string& cover, bool& done)
{
    if (from.clipsTouches() && !from.containsWorld(wanted.worldCenter())) return;
    const auto& children = from.children();
    for (auto child = children.rbegin(); child != children.rend() && !done; ++child)
        if ((*child)->isVisible() || child->get() == &wanted) findCover(**child, wanted, cover, done);
    // A cover or the wanted node was found among the children, so this node is not asked: a parent
    // does not cover its own child.
    if (done) return;
    done = &from == &wanted;
    bool takes = coversTouches(from) && (from.size() == Size{} || from.containsWorld(wanted.worldCenter()));
    if (done || !takes) return;
    cover = from.path();
    done = true;
}

} // namespace

std::string TouchTargets::coverOf(const Node& node)
{
    std::string cover;
    bool done = false;
    for (Scene* root : {&Stage::shared().overlay(), Stage::shared().scene()})
        if (root && !done) findCover(*root, node, cover, done);
    return cover;
}

TouchTargets::TouchTargets()
{
    for (Scene* root : {&Stage::shared().overlay(), Stage::shared().scene()})
        if (root) visit(*root, root->name());
}

void TouchTargets::visit(Node& node, std::string path)
{
    if (!node.isVisible()) return;
    greys_ += node.isGrey();
    const auto& children = node.children();
    for (auto child = children.rbegin(); child != children.rend(); ++child)
        visit(**child, path + "." + (*child)->name());

    if (!node.touch() || !node.touch()->began) return;
    Vec2 place = node.worldCenter();
    bool answers = answersTouches(node);
    if (answers && node.isShown() && Screen::bounds().contains(place) && !isClipped(node, place) &&
        !isCovered(place))
        targets_.push_back(
            {Handle<Node>(node), place, std::move(path), dynamic_cast<ScrollView*>(&node) != nullptr});
    // This comes after the node's own test, or it would cover itself. It need not be a target: a
    // plain layer that swallows touches goes in too.
    if (coversTouches(node)) covers_.push_back(&node);
}

bool TouchTargets::isCovered(Vec2 place) const
{
    for (const Node* cover : covers_)
        if (cover->size() == Size{} || cover->containsWorld(place))
            return true; // one without a size takes all
    return false;
}

size_t TouchTargets::signature() const
{
    // With 2 greys and 5 targets the sum starts at 2005. Multiplying by 31 makes the order of the
    // paths count, and overflow merely wraps, as size_t is unsigned.
    size_t sum = targets_.size() + 1000 * greys_;
    for (const Target& target : targets_) sum = sum * 31 + std::hash<std::string>()(target.path);
    return sum;
}

std::string scenarioName(Scenario& scenario, Node& node)
{
    std::string name;
    // Tries "ok", then "menu.ok" and so on upwards, until the scenario finds this very node and
    // not a namesake. A dot or quote within a name ends the search, as both have a meaning in the
    // result.
    for (Node* above = &node; above && !above->name().empty(); above = above->parent()) {
        if (above->name().find_first_of(".\"") != std::string::npos) return "";
        name = above->name() + (name.empty() ? "" : "." + name);
        if (scenario.find(name) == &node)
            return name.find(' ') == std::string::npos ? name : '"' + name + '"';
    }
    return "";
}
