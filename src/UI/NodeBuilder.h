#pragma once

#include "engine/scene/Node.h"

#include <string>
#include <vector>

/// Turns the node records of one layout into nodes.
class NodeBuilder {
public:
    explicit NodeBuilder(std::string_view layout) : layout_(layout) {}

    /// The record's node with all below it.
    std::shared_ptr<Node> build(const Value& record);
    /// Attaches the layout's own controllers and starts all controllers. Call once every node is built.
    void finish(Node& container, const Value& controllers);

private:
    void addChildren(Node& node, const Value& record);
    void attachControllers(Node& node, const Value& list);

    std::string layout_;
    int depth_ = 0;
    std::vector<Handle<class MRControllerBase>> controllers_;
};
