/*
 * Creates controllers by module path, attaches them to nodes and finds them again by the last part
 * of that path.
 */
#include "src/UI/CreatorUI/MRControllerBase.h"

#include "src/Common/ClassRegistry.h"

std::string_view MRControllerBase::shortName() const
{
    std::string_view module = module_;
    return module.substr(module.rfind('/') + 1); // npos + 1 is the whole name
}

MRControllerBase& addController(Node& node, std::string_view module, Value config)
{
    auto controller = ClassRegistry::create<MRControllerBase>(module);
    if (!controller) controller = std::make_shared<MRControllerBase>();
    // Module and settings must be in place before attach(), as initUI() may run then and read
    // them.
    controller->module_ = module;
    controller->config_ = config.exists() ? std::move(config) : Value::table();
    return node.attach(controller);
}

// If several controllers share the name, the first one attached in the node's list is returned.
MRControllerBase* getController(const Node& node, std::string_view shortName)
{
    for (const auto& component : node.components()) {
        auto* controller = dynamic_cast<MRControllerBase*>(component.get());
        if (controller && controller->shortName() == shortName) return controller;
    }
    return nullptr;
}

// A missing controller gives a value that does not exist, one without settings an empty table.
Value nodeConfig(const Node& node, std::string_view shortName)
{
    MRControllerBase* controller = getController(node, shortName);
    return controller ? controller->getConfig() : Value();
}
