#pragma once

#include "engine/core/Geometry.h"
#include "engine/core/Object.h"
#include "engine/core/Value.h"
#include "engine/scene/Actions.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Canvas;
class Node;

/// A finger on the screen, in world points.
struct Touch {
    int id = 0;
    Vec2 start, previous, position;

    Vec2 moved() const { return position - start; }
};

/// How a node takes part in touches. `began` says whether the node wants this one; only then the others
/// follow, and exactly one of `ended` and `cancelled` is the last.
struct TouchHandler {
    std::function<bool(const Touch&)> began;
    std::function<void(const Touch&)> moved, ended, cancelled;
    /// Nodes below do not see a touch that this one took.
    bool swallows = true;
    /// Also follows touches that a node inside it took, so that it may take them over (Touches::capture).
    bool watchesInside = false;
};

/// Something attached to a node that gives it a behaviour of its own and lives and dies with it.
class Component : public Object {
public:
    virtual void onEnter() {}
    virtual void onExit() {}
    /// Called each frame while the node is running and the component has updates enabled.
    virtual void update(double /*seconds*/) {}
    /// Throws when the component has outlived its node.
    Node& node() const;

protected:
    void setUpdating(bool updating);

private:
    friend class Node;
    Node* node_ = nullptr;
    bool updating_ = false;
};

/// A place in the tree of what is on the screen. The parent owns it; everybody else holds a Handle.
/// A node moves and is touched only while it hangs in the running scene.
class Node : public Object {
public:
    Node() = default;
    ~Node() override;

    // --- Tree ---
    /// Adds the child last among those of its z. Returns it, for `auto& title = panel.add(...)`.
    template <class T>
    T& add(std::shared_ptr<T> child, int z = 0)
    {
        T& node = *child;
        adopt(std::move(child), z);
        return node;
    }
    void removeFromParent();
    void removeAllChildren();
    /// Moves to another parent; `keepPlace` keeps its position, scale and rotation on screen.
    void changeParent(Node& parent, bool keepPlace = true, int z = 0);
    Node* parent() const { return parent_; }
    const std::vector<std::shared_ptr<Node>>& children() const { return children_; }
    int z() const { return z_; }
    /// Becomes the last among the nodes of the new z. Those below 0 lie behind their parent's own picture.
    void setZ(int z);
    /// Becomes the last of its z.
    void bringToFront();
    bool isRunning() const { return running_; }

    // --- Names ---
    const std::string& name() const { return name_; }
    void setName(std::string_view name) { name_ = name; }
    /// The first child of this name, or what a dotted path of names leads to. Null when there is none.
    Node* find(std::string_view path) const;
    template <class T>
    T* find(std::string_view path) const
    {
        return dynamic_cast<T*>(find(path));
    }
    /// Finds a required node: a missing one or one of another type throws with the path and this node's name.
    template <class T = Node>
    T& need(std::string_view path) const
    {
        T* found = find<T>(path);
        if (!found) missing(path);
        return *found;
    }
    /// The first node of this name anywhere below, depth first: each child, then its subtree, then the next.
    Node* findDeep(std::string_view name) const;
    /// Names from the top down, for messages.
    std::string path() const;

    // --- Place and looks ---
    Vec2 position() const { return position_; }
    float x() const { return position_.x; }
    float y() const { return position_.y; }
    void setPosition(Vec2 position) { position_ = position; }
    void setPosition(float x, float y) { position_ = {x, y}; }
    Vec2 scale() const { return scale_; }
    void setScale(float scale) { scale_ = {scale, scale}; }
    void setScale(float x, float y) { scale_ = {x, y}; }
    float rotation() const { return rotation_; }
    void setRotation(float degrees);
    /// The point of the node's box that lies at its position, as shares of width and height.
    Vec2 anchor() const { return anchor_; }
    void setAnchor(float x, float y) { anchor_ = {x, y}; }
    Size size() const { return size_; }
    float width() const { return size_.width; }
    float height() const { return size_.height; }
    virtual void setSize(Size size) { size_ = size; }

    bool isVisible() const { return visible_; }
    void setVisible(bool visible) { visible_ = visible; }
    int opacity() const { return opacity_; }
    void setOpacity(int opacity);
    Color color() const { return color_; }
    virtual void setColor(Color color) { color_ = color; }
    /// Whether children inherit the node's opacity (default: yes) and colour (default: no).
    void setCascade(bool opacity, bool color);
    /// Draws the node and everything in it without colour.
    void setGrey(bool grey) { grey_ = grey; }
    bool isGrey() const { return grey_; }
    /// As a pressed button looks: larger or smaller about its middle, and darker (light below 1). The node's
    /// own scale and colour stay free for others.
    void setPressLook(float zoom, float light)
    {
        pressZoom_ = zoom;
        pressLight_ = light;
    }

    /// From the node's own space, whose origin is the lower left corner of its box, to its parent's and the
    /// world.
    Transform local() const;
    Transform world() const;
    Vec2 toWorld(Vec2 point) const { return world() * point; }
    Vec2 fromWorld(Vec2 point) const { return world().inverse() * point; }
    /// The centre of the box and the accumulated scale, in world space.
    Vec2 worldCenter() const { return toWorld({size_.width / 2, size_.height / 2}); }
    Vec2 worldScale() const;
    /// The box in the parent's space.
    Rect box() const { return local().bounds({0, 0, size_.width, size_.height}); }
    bool containsWorld(Vec2 point) const;
    /// Visible with all its parents, with opacity and scale above 0.
    bool isShown() const;

    // --- Time ---
    void run(Action action, int tag = 0);
    /// Stops all actions with the tag, or only the oldest of them.
    void stop(int tag);
    void stopOne(int tag);
    void stopAll();
    bool isActing(int tag) const;
    bool isActing() const { return !acting_.empty(); }
    /// Pauses the actions and updates of this node, not of its children.
    void pause() { setPaused(true); }
    void resume() { setPaused(false); }
    bool isPaused() const { return paused_; }

    // --- Touch ---
    void setTouch(TouchHandler handler) { touch_ = std::make_unique<TouchHandler>(std::move(handler)); }
    void clearTouch() { touch_.reset(); }
    TouchHandler* touch() const { return touch_.get(); }
    /// Nodes that show only what lies in their box are not touched outside of it either.
    virtual bool clipsTouches() const { return false; }

    // --- Components and marks ---
    template <class T>
    T& attach(std::shared_ptr<T> component)
    {
        T& attached = *component;
        take(std::move(component));
        return attached;
    }
    template <class T>
    T* component() const
    {
        for (const auto& component : components_)
            if (auto* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }
    const std::vector<std::shared_ptr<Component>>& components() const { return components_; }
    /// Named values that game code attaches to the node. A table once one was set.
    Value marks() const { return marks_; }
    void mark(std::string_view name, Value value);

    /// Draws this node and its children.
    virtual void visit(Canvas& canvas, const Transform& parent, const Paint& inherited);

protected:
    virtual void draw(Canvas&, const Transform& /*world*/, const Paint&) {}
    virtual void onEnter() {}
    virtual void onExit() {}
    /// Called each frame while the node is running and has updates enabled.
    virtual void update(double /*seconds*/) {}
    void setUpdating(bool updating);

    bool isPainted(const Paint& inherited, Paint& own, Paint& forChildren) const;
    void visitChildren(Canvas& canvas, const Transform& world, const Paint& paint);
    /// Visits a child with its press look.
    static void visitChild(Node& child, Canvas& canvas, const Transform& world, const Paint& paint);

private:
    friend class Component;
    friend class Stage;
    friend class Ticker;
    struct Acting {
        Action action;
        int tag;
        bool fresh;
        bool stopped = false;
    };

    void adopt(std::shared_ptr<Node> child, int z);
    void place(std::shared_ptr<Node> child);
    std::shared_ptr<Node> detach();
    void take(std::shared_ptr<Component> component);
    void enter();
    void exit();
    void setPaused(bool paused);
    bool isBusy() const;
    void register_();
    void tick(double seconds);
    [[noreturn]] void missing(std::string_view path) const;

    Node* parent_ = nullptr;
    std::vector<std::shared_ptr<Node>> children_; // by z, then by arrival
    std::string name_;
    Vec2 position_, scale_{1, 1}, anchor_{0.5f, 0.5f};
    Size size_;
    float rotation_ = 0, sine_ = 0, cosine_ = 1;
    float pressZoom_ = 1, pressLight_ = 1;
    int z_ = 0;
    int opacity_ = 255;
    Color color_;
    bool visible_ = true, grey_ = false, cascadesOpacity_ = true, cascadesColor_ = false;
    bool running_ = false, paused_ = false, updating_ = false, stepping_ = false;
    int tickerPlace_ = -1;
    std::vector<std::unique_ptr<Acting>> acting_;
    std::vector<std::shared_ptr<Component>> components_;
    std::unique_ptr<TouchHandler> touch_;
    Value marks_;
};

/// Advances the nodes that have actions or updates. Nodes register and unregister themselves.
class Ticker {
public:
    static Ticker& shared();
    void update(double seconds);
    size_t busy() const;

private:
    friend class Node;
    std::vector<Node*> nodes_; // null where one left
};
