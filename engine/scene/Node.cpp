/*
 * Keeps a tree of nodes with their place, looks, actions and components, and the list of those
 * that need time. Linking a child below a running parent enters its whole subtree, and taking it
 * out exits it. Transforms and paint are multiplied on the way down while drawing, from parent to
 * child. Whatever can make a node busy ends in register_(), which puts it into the ticker's list.
 * Ticker::update() then ticks the listed nodes and drops those with nothing left to do, so nobody
 * has to unregister.
 */
#include "engine/scene/Node.h"

#include "engine/core/Log.h"
#include "engine/draw/BackgroundDecoding.h"
#include "engine/draw/Canvas.h"

#include <cmath>
#include <numbers>

Node& Component::node() const
{
    if (!node_) throw std::runtime_error("a component was used after its node was gone");
    return *node_;
}

void Component::setUpdating(bool updating)
{
    // Before the component is attached there is no node to register. The flag is kept, and take()
    // registers the node later.
    updating_ = updating;
    if (node_) node_->register_();
}

Node::~Node()
{
    // The slot is emptied, not erased: other nodes remember their index in this list, and
    // Ticker::update() may be walking through it.
    if (tickerPlace_ >= 0) Ticker::shared().nodes_[static_cast<size_t>(tickerPlace_)] = nullptr;
    // Children and components may be held by others and outlive this node, so their plain pointers
    // back to it are cleared.
    for (auto& child : children_) child->parent_ = nullptr;
    for (auto& component : components_) component->node_ = nullptr;
}

// --- Tree ---

void Node::adopt(std::shared_ptr<Node> child, int z)
{
    if (!child || child.get() == this) throw std::logic_error("a node was added that is none");
    // A node below itself would own itself and never be freed, and walks up the parents such as
    // world() would not end.
    for (Node* above = this; above; above = above->parent_)
        if (above == child.get()) throw std::logic_error("a node was added below itself");
    // A running child exits here and enters again below, so it sees onExit and onEnter.
    // changeParent() spares it both.
    if (child->parent_) child->detach();
    child->z_ = z;
    child->parent_ = this;
    // Taken before the move, which leaves `child` empty.
    Node& added = *child;
    place(std::move(child));
    if (running_) added.enter();
}

void Node::place(std::shared_ptr<Node> child)
{
    // Finds the first child with a greater z. With z values 0, 0, 5 a new 0 goes to index 2,
    // behind its equals. This needs the list sorted, so z_ must not change without placing the
    // node again.
    auto above = std::upper_bound(children_.begin(), children_.end(), child->z_,
                                  [](int z, const auto& other) { return z < other->z_; });
    children_.insert(above, std::move(child));
}

// Needs a parent. The caller gets the node back, alive even if the parent held the last reference.
std::shared_ptr<Node> Node::detach()
{
    auto self = std::static_pointer_cast<Node>(shared_from_this());
    std::erase(parent_->children_, self);
    // Cleared before exit(), so onExit() already finds the node without a parent.
    parent_ = nullptr;
    if (running_) exit();
    return self;
}

void Node::removeFromParent()
{
    if (parent_) detach();
}

// Reads the list anew after each removal, as onExit() may change it. Children added meanwhile go
// too.
void Node::removeAllChildren()
{
    while (!children_.empty()) children_.back()->detach();
}

void Node::changeParent(Node& parent, bool keepPlace, int z)
{
    auto self = std::static_pointer_cast<Node>(shared_from_this());
    if (keepPlace) {
        // The anchor point is what lies at position_, so its place in the world, taken while the
        // old parent still counts, gives the new position.
        Vec2 here = toWorld({anchor_.x * size_.width, anchor_.y * size_.height});
        // Own scale 2 under a world scale of 0.5 becomes 2 * 0.5 / 2 = 0.5 under a parent of world
        // scale 2.
        Vec2 mine = parent_ ? parent_->worldScale() : Vec2{1, 1}, theirs = parent.worldScale();
        // The old ancestors' turns less the new ones': from 30 degrees to 10, the node itself
        // turns 20 more.
        float turned = 0;
        for (Node* above = parent_; above; above = above->parent_) turned += above->rotation_;
        for (Node* above = &parent; above; above = above->parent_) turned -= above->rotation_;
        setPosition(parent.fromWorld(here));
        // Under a parent scaled to 0 no scale could keep the size, and dividing would give
        // infinity. The node keeps its own scale.
        if (theirs.x != 0 && theirs.y != 0)
            setScale(scale_.x * mine.x / theirs.x, scale_.y * mine.y / theirs.y);
        setRotation(rotation_ + turned);
    }
    // Its actions go on: a node that stays on the screen does not notice the move.
    bool wasRunning = running_;
    // `self` keeps the node alive between the two lists.
    if (parent_) std::erase(parent_->children_, self);
    parent_ = &parent;
    z_ = z;
    parent.place(self);
    if (parent.running_ && !wasRunning) enter();
    if (!parent.running_ && wasRunning) exit();
}

void Node::setZ(int z)
{
    // With the same z the order stays as it is; bringToFront() is there to change that.
    if (z == z_) return;
    z_ = z;
    bringToFront();
}

void Node::bringToFront()
{
    if (!parent_) return;
    auto self = std::static_pointer_cast<Node>(shared_from_this());
    std::erase(parent_->children_, self);
    parent_->place(std::move(self));
}

void Node::enter()
{
    // onEnter() may remove the node, and with it the last other reference.
    auto keep = shared_from_this();
    // Set before register_(), which takes only running nodes.
    running_ = true;
    register_();
    onEnter();
    for (size_t i = 0; i < components_.size(); ++i) components_[i]->onEnter();
    // Goes through a copy, as onEnter() may change the children. The checks pass over a child that
    // has left or that adopt() has entered already, and stop when this node itself has exited.
    for (auto& child : std::vector(children_))
        if (child->parent_ == this && !child->running_ && running_) child->enter();
}

// Leaves in the reverse order of enter(): children, components, then the node. Actions are kept
// and go on when it enters again. The ticker drops the node at the end of its next update.
void Node::exit()
{
    auto keep = shared_from_this();
    // Set first, so that a child added during the exit is not entered.
    running_ = false;
    for (auto& child : std::vector(children_))
        if (child->parent_ == this && child->running_) child->exit();
    for (size_t i = 0; i < components_.size(); ++i) components_[i]->onExit();
    onExit();
}

// --- Names ---

Node* Node::find(std::string_view path) const
{
    // "panel.title" looks for "panel" here and for "title" in it. Only the first child named
    // "panel" is searched, even if a later one has a "title".
    size_t dot = path.find('.');
    std::string_view first = path.substr(0, dot);
    for (const auto& child : children_)
        if (child->name_ == first)
            return dot == std::string_view::npos ? child.get() : child->find(path.substr(dot + 1));
    return nullptr;
}

Node* Node::findDeep(std::string_view name) const
{
    for (const auto& child : children_) {
        if (child->name_ == name) return child.get();
        if (Node* found = child->findDeep(name)) return found;
    }
    return nullptr;
}

std::string Node::path() const
{
    // Nodes without a name leave no gap: "a", "" and "b" give "a.b".
    std::string above = parent_ ? parent_->path() : "";
    return above.empty() || name_.empty() ? above + name_ : above + "." + name_;
}

void Node::missing(std::string_view path) const
{
    throw std::runtime_error("there is no node " + std::string(path) + " of that kind in " + this->path());
}

// --- Place and looks ---

void Node::setRotation(float degrees)
{
    // Sine and cosine are kept for local(), so rotation_ must change only here.
    rotation_ = degrees;
    float radians = degrees * std::numbers::pi_v<float> / 180;
    sine_ = std::sin(radians);
    cosine_ = std::cos(radians);
}

void Node::setOpacity(int opacity)
{
    opacity_ = std::clamp(opacity, 0, 255);
}

void Node::setCascade(bool opacity, bool color)
{
    cascadesOpacity_ = opacity;
    cascadesColor_ = color;
}

Transform Node::local() const
{
    // Scale and rotation come first, without a shift; then the shift brings the anchor to
    // position_. A box of 100 x 40 at scale 2, anchored in its middle at (300, 200), has its pivot
    // at (100, 40) and so is shifted by (200, 160).
    Transform t{cosine_ * scale_.x, -sine_ * scale_.x, sine_ * scale_.y, cosine_ * scale_.y, 0, 0};
    Vec2 pivot = t * Vec2{anchor_.x * size_.width, anchor_.y * size_.height};
    t.tx = position_.x - pivot.x;
    t.ty = position_.y - pivot.y;
    return t;
}

Transform Node::world() const
{
    // Worked out anew up to the root on each call, so no stored value can go stale. The press look
    // is not part of it: containsWorld() tests the box as it is unpressed.
    return parent_ ? parent_->world() * local() : local();
}

Vec2 Node::worldScale() const
{
    Vec2 scale = scale_;
    for (Node* above = parent_; above; above = above->parent_)
        scale = {scale.x * above->scale_.x, scale.y * above->scale_.y};
    return scale;
}

bool Node::containsWorld(Vec2 point) const
{
    Transform t = world();
    // A box scaled to nothing has no inverse and contains no point.
    if (std::fabs(t.a * t.d - t.b * t.c) < 1e-9f) return false;
    return Rect{0, 0, size_.width, size_.height}.contains(t.inverse() * point);
}

bool Node::isShown() const
{
    // An ancestor's opacity of 0 counts here even if it does not cascade.
    for (const Node* node = this; node; node = node->parent_)
        if (!node->visible_ || node->opacity_ == 0 || node->scale_.x == 0 || node->scale_.y == 0)
            return false;
    return true;
}

// Works out the node's paint and what its children inherit. When the node is invisible both stay
// untouched. True does not mean that the node itself shows: with opacity 0 and no cascade its
// children still may, so visit() checks its alpha again.
bool Node::isPainted(const Paint& inherited, Paint& own, Paint& forChildren) const
{
    if (!visible_) return false;
    // An inherited alpha of 0.5 and an opacity of 51 give 0.5 * 51 / 255 = 0.1.
    float alpha = inherited.alpha * static_cast<float>(opacity_) / 255;
    own = {inherited.r * static_cast<float>(color_.r) / 255, inherited.g * static_cast<float>(color_.g) / 255,
           inherited.b * static_cast<float>(color_.b) / 255, alpha, inherited.grey || grey_};
    forChildren = cascadesColor_ ? own : inherited;
    // The children of a node marked "unchanged" are not tinted by its ancestors.
    if (inherited.r * inherited.g * inherited.b < 1 && !cascadesColor_ && marks_["unchanged"])
        forChildren = {};
    // Alpha and grey are set after the colour, since the lines above may have replaced the whole
    // paint.
    forChildren.alpha = cascadesOpacity_ ? alpha : inherited.alpha;
    forChildren.grey = own.grey;
    // What fades in later is made ready too.
    return own.alpha > 0 || forChildren.alpha > 0 || BackgroundDecoding::isOn();
}

void Node::visit(Canvas& canvas, const Transform& parent, const Paint& inherited)
{
    Paint own, forChildren;
    if (!isPainted(inherited, own, forChildren)) return;
    Transform world = parent * local();
    size_t i = 0;
    // Relies on the order by z: children below 0, then the node's own picture, then the rest from
    // where `i` stopped.
    for (; i < children_.size() && children_[i]->z_ < 0; ++i)
        visitChild(*children_[i], canvas, world, forChildren);
    if (own.alpha > 0 || BackgroundDecoding::isOn()) draw(canvas, world, own);
    for (; i < children_.size(); ++i) visitChild(*children_[i], canvas, world, forChildren);
}

void Node::visitChildren(Canvas& canvas, const Transform& world, const Paint& paint)
{
    for (const auto& child : children_) visitChild(*child, canvas, world, paint);
}

void Node::visitChild(Node& child, Canvas& canvas, const Transform& world, const Paint& paint)
{
    float zoom = child.pressZoom_, light = child.pressLight_;
    if (zoom == 1 && light == 1) return child.visit(canvas, world, paint);
    Vec2 middle = child.local() * Vec2{child.width() / 2, child.height() / 2};
    // Scales about the child's middle in the parent's space. With the middle at x = 100 and zoom
    // 0.9 the shift is 10, and 100 * 0.9 + 10 is 100 again.
    Transform pressed{zoom, 0, 0, zoom, middle.x * (1 - zoom), middle.y * (1 - zoom)};
    Paint darker{paint.r * light, paint.g * light, paint.b * light, paint.alpha, paint.grey};
    child.visit(canvas, world * pressed, darker);
}

// --- Time ---

void Node::run(Action action, int tag)
{
    // Held by pointer, so that tick() may keep a reference while an action runs another one and
    // the vector grows. The action starts with its first tick, not here.
    acting_.push_back(std::make_unique<Acting>(Acting{std::move(action), tag, true}));
    register_();
}

void Node::stop(int tag)
{
    for (auto& acting : acting_)
        if (acting->tag == tag) acting->stopped = true;
    // During tick() an action is only marked, since erasing could destroy the one at work and
    // would shift the indices. tick() sweeps afterwards.
    if (!stepping_) std::erase_if(acting_, [](const auto& acting) { return acting->stopped; });
}

void Node::stopOne(int tag)
{
    for (auto& acting : acting_)
        if (acting->tag == tag && !acting->stopped) {
            acting->stopped = true;
            break;
        }
    if (!stepping_) std::erase_if(acting_, [](const auto& acting) { return acting->stopped; });
}

void Node::stopAll()
{
    for (auto& acting : acting_) acting->stopped = true;
    if (!stepping_) acting_.clear();
}

bool Node::isActing(int tag) const
{
    for (auto& acting : acting_)
        if (acting->tag == tag && !acting->stopped) return true;
    return false;
}

void Node::setPaused(bool paused)
{
    paused_ = paused;
    // Matters for resuming. A paused node is not busy, so this adds nothing and the ticker lets go
    // of it later.
    register_();
}

void Node::setUpdating(bool updating)
{
    updating_ = updating;
    register_();
}

bool Node::isBusy() const
{
    if (!running_ || paused_) return false;
    return updating_ || !acting_.empty() ||
           std::any_of(components_.begin(), components_.end(), [](const auto& c) { return c->updating_; });
}

void Node::register_()
{
    // May be called at any time: a node that is listed already, or has nothing to do, is left
    // alone.
    if (tickerPlace_ >= 0 || !isBusy()) return;
    auto& nodes = Ticker::shared().nodes_;
    tickerPlace_ = static_cast<int>(nodes.size());
    nodes.push_back(this);
}

void Node::tick(double seconds)
{
    if (updating_) errors::guard("update", [&] { update(seconds); });
    for (size_t i = 0; i < components_.size(); ++i) {
        auto component = components_[i];
        if (component->updating_) errors::guard("update", [&] { component->update(seconds); });
    }
    if (acting_.empty()) return;
    stepping_ = true;
    // The count is fixed first: actions added during the loop wait for the next frame.
    for (size_t i = 0, count = acting_.size(); i < count; ++i) {
        Acting& acting = *acting_[i];
        // Asked for each action, as an earlier one may have stopped it, paused the node or taken
        // it out of the scene.
        if (acting.stopped || !running_ || paused_) continue;
        bool whole = errors::guard("action", [&] {
            if (acting.fresh) acting.action.step().start(*this);
            acting.fresh = false;
            // A result of 0 or more ends the action. `|=` keeps the mark if the action stopped
            // itself meanwhile.
            acting.stopped |= acting.action.step().advance(*this, seconds) >= 0;
        });
        // An action that failed is ended, or it would fail again each frame.
        if (!whole) acting.stopped = true;
    }
    stepping_ = false;
    std::erase_if(acting_, [](const auto& acting) { return acting->stopped; });
}

// --- What others hang on it ---

void Node::take(std::shared_ptr<Component> component)
{
    // Set before onEnter(), where the component may already ask for its node().
    component->node_ = this;
    components_.push_back(component);
    register_();
    if (running_) component->onEnter();
}

void Node::mark(std::string_view name, Value value)
{
    if (!marks_.exists()) marks_ = Value::table();
    marks_.set(name, std::move(value));
}

// --- Ticker ---

Ticker& Ticker::shared()
{
    static Ticker ticker;
    return ticker;
}

size_t Ticker::busy() const
{
    // Empty slots do not count, but a node that has just become idle does until the next update.
    return nodes_.size() - static_cast<size_t>(std::count(nodes_.begin(), nodes_.end(), nullptr));
}

void Ticker::update(double seconds)
{
    // Nodes that register during the loop are appended beyond `count` and get their first tick
    // next frame. The index stays valid when the vector grows.
    for (size_t i = 0, count = nodes_.size(); i < count; ++i) {
        Node* node = nodes_[i];
        if (!node) continue;
        auto keep = node->shared_from_this(); // it may remove itself
        if (node->running_ && !node->paused_) node->tick(seconds);
    }
    // Closes the gaps in order and tells the nodes their new places. From A, null, idle B, C
    // remain A at 0 and C at 1; B gets -1 and may register again.
    size_t kept = 0;
    for (Node* node : nodes_) {
        if (!node) continue;
        bool stays = node->isBusy();
        node->tickerPlace_ = stays ? static_cast<int>(kept) : -1;
        if (stays) nodes_[kept++] = node;
    }
    nodes_.resize(kept);
}
