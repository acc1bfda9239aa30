#pragma once

#include "engine/scene/Node.h"

#include <string>
#include <string_view>

/// Base of the controllers that layouts attach to their nodes by module path and settings.
class MRControllerBase : public Component {
public:
    /// Runs once the whole layout is built, or when the controller is attached to an existing node.
    virtual void initUI() {}
    /// Applies the settings again.
    virtual void reload() {}

    Node& getRoot() const { return node(); }
    const Value& getConfig() const { return config_; }
    /// "Animation" of "UI/CreatorUI/Animation".
    std::string_view shortName() const;

private:
    friend MRControllerBase& addController(Node&, std::string_view, Value);
    std::string module_;
    Value config_;
};

/// Attaches the controller of this module. A module that no class stands for becomes a plain record of its
/// settings, which code reads with nodeConfig().
MRControllerBase& addController(Node& node, std::string_view module, Value config = {});
/// The controller whose module path ends in this name; null when the node has none.
MRControllerBase* getController(const Node& node, std::string_view shortName);
/// The settings that the layout attached to the node under this name; null when there are none.
Value nodeConfig(const Node& node, std::string_view shortName);
