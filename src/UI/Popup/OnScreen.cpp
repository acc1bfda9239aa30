#include "src/UI/Popup/OnScreen.h"

#include "engine/core/Asked.h"
#include "engine/core/Log.h"
#include "engine/core/Singles.h"
#include "engine/scene/Crossfade.h"
#include "engine/scene/Stage.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/ThemePause.h"

#include <algorithm>
#include <functional>

/// Lets a node lie on its layer as long as it lives.
class LayerOfNode : public Component {
public:
    std::unique_ptr<OnScreen> place;
};

namespace {

/// All that is shown, in the order in which it came, which is the order in which it lies.
std::vector<const OnScreen*> shown;

struct Waiter {
    Layer layer;
    std::optional<Handle<Node>> node;
    Once<> come;
    bool isAskedFor = Asked::now();

    bool isGone() const { return node && !*node; }
    bool isNext() const { return OnScreen::isFree(layer, node ? node->get() : nullptr); }
};

struct Waiters {
    std::vector<Waiter> list;
    bool areAsked = false;
};

std::vector<Waiter>& waiting()
{
    return Singles::get<Waiters>().list;
}

bool isInside(const Node* node, const Node& outer)
{
    while (node && node != &outer) node = node->parent();
    return node;
}

/// Many things end without a word, such as what is hidden, so it is asked each frame while somebody waits.
void askNextFrame()
{
    if (waiting().empty() || std::exchange(Singles::get<Waiters>().areAsked, true)) return;
    Scheduler::shared().after(0, [] {
        Singles::get<Waiters>().areAsked = false;
        OnScreen::callNext();
        askNextFrame();
    });
}

void add(Waiter waiter)
{
    if (waiter.isNext()) return waiter.come();
    waiting().push_back(std::move(waiter));
    askNextFrame();
}

} // namespace

// --- What is shown ---

OnScreen::OnScreen(Layer layer, const Node* node) : layer_(layer), node_(node)
{
    bool holdsGame = layer >= Layer::Dialog && !isTaken(Layer::Dialog) && !isTaken(Layer::Cover);
    bool holdsDialogs = layer == Layer::Cover && !isTaken(Layer::Cover);
    shown.push_back(this);
    if (layer >= Layer::Dialog) Stage::shared().touches().onChange();
    if (holdsGame) ThemePause::pauseTheme();
    if (!holdsDialogs) return;
    for (const auto& dialog : PopupController::getInstance().openDialogs())
        ThemePause::pauseAllActionsOnNode(*dialog);
}

OnScreen::~OnScreen()
{
    std::erase(shown, this);
    if (layer_ < Layer::Dialog || isTaken(Layer::Cover)) return;
    if (layer_ == Layer::Cover)
        for (const auto& dialog : PopupController::getInstance().openDialogs())
            ThemePause::resumeAllActionsOnNode(*dialog);
    if (!isTaken(Layer::Dialog)) ThemePause::resumeTheme();
}

void OnScreen::on(Layer layer, Node& node)
{
    auto* own = node.component<LayerOfNode>();
    if (!own) own = &node.attach(std::make_shared<LayerOfNode>());
    if (!own->place) own->place.reset(new OnScreen(layer, &node));
}

void OnScreen::leave(Node& node)
{
    if (auto* own = node.component<LayerOfNode>()) own->place.reset();
}

/// A bubble or a bar of prizes may be there and hidden. One that is fading in counts.
bool OnScreen::isSeen() const
{
    if (!node_ || layer_ >= Layer::Dialog) return true;
    const Node* above = node_;
    while (above && above->isVisible()) above = above->parent();
    return !above && node_->isRunning();
}

std::vector<const Node*> OnScreen::seenOn(Layer layer)
{
    std::vector<const Node*> nodes;
    for (const OnScreen* one : shown)
        if (one->layer_ == layer && one->node_ && one->isSeen()) nodes.push_back(one->node_);
    return nodes;
}

bool OnScreen::isTaken(Layer layer)
{
    return std::ranges::any_of(shown, [layer](const auto* one) { return one->layer_ == layer; });
}

bool OnScreen::isAboveGame(const Node& node)
{
    auto* own = node.component<LayerOfNode>();
    return own && own->place && own->place->layer_ >= Layer::Dialog;
}

void OnScreen::holdNewTheme()
{
    if (isTaken(Layer::Dialog) || isTaken(Layer::Cover)) ThemePause::pauseTheme();
}

// --- Whose turn it is ---

bool OnScreen::isFree(Layer layer, const Node* node)
{
    bool isCovered = isTaken(Layer::Cover) || Crossfade::isCovering(); // by the last scene, which still fades
    Scene* scene = Stage::shared().scene();
    bool isEntering = scene && !scene->isRunning(); // the last one's dialogs are just calling back
    if (isCovered || isEntering || (node && !node->isRunning())) return false;
    for (auto one = shown.rbegin(); one != shown.rend(); ++one) {
        const OnScreen& other = **one;
        bool isOwn = other.node_ && isInside(node, *other.node_);
        bool isWindowOf = other.layer_ == Layer::Dialog && (isOwn || (!node && layer == Layer::Dialog));
        if (isWindowOf) return true; // nothing was above it
        if (!isOwn && other.isSeen() && other.layer_ >= std::min(layer, Layer::Win)) return false;
    }
    return layer >= Layer::Dialog || PopupController::getInstance().getDialogCount() == 0;
}

/// One after the other: who comes may take the screen from the next.
void OnScreen::callNext()
{
    auto due = std::exchange(waiting(), {});
    std::ranges::stable_sort(due, std::greater(), &Waiter::layer);
    std::vector<Waiter> left;
    for (Waiter& waiter : due) {
        if (waiter.isGone()) continue;
        Asked asked(waiter.isAskedFor);
        if (waiter.isNext())
            errors::guard("turn on the screen", [&] { waiter.come(); });
        else
            left.push_back(std::move(waiter));
    }
    waiting().insert(waiting().begin(), std::make_move_iterator(left.begin()),
                     std::make_move_iterator(left.end()));
}

void OnScreen::await(Layer layer, Node& node, Once<> come)
{
    add({layer, Handle<Node>(node), std::move(come)});
}

void OnScreen::await(Layer layer, Once<> come)
{
    add({layer, {}, std::move(come)});
}

void OnScreen::forgetWaiting()
{
    // What is dropped may wait anew.
    auto [gone, end] =
        std::ranges::partition(waiting(), [](const Waiter& one) { return one.node.has_value(); });
    std::vector<Waiter> dropped(std::make_move_iterator(gone), std::make_move_iterator(end));
    waiting().erase(gone, end);
}
