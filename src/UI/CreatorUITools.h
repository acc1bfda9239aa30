#pragma once

#include "engine/core/Singles.h"
#include "engine/scene/Node.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// Builds screens from layouts. A layout is named by its path below the resources, without extension
/// ("commontips/ui/lostConnect"); its nodes are reached by their names from the container down:
///
///     auto ui = CreatorUITools::getInstance().createUi("commontips/ui/exit");
///     auto& title = ui->need<Label>("root.title");
class CreatorUITools : public Single<CreatorUITools> {
public:
    /// A container with the layout's root nodes, named like the layout. What cannot be read gives one log
    /// line and an empty container.
    std::shared_ptr<Node> createUi(std::string_view path);
    /// Builds into the owner; false when there was nothing to build.
    bool createUi(std::string_view path, Node& owner);

    bool hasLayout(std::string_view path) const;
    /// The dotted paths of the layout's buttons, as its header lists them.
    std::vector<std::string> buttonList(std::string_view path);
    /// The layout as it was read: header first, then the root nodes. Shared: do not change it.
    Value layout(std::string_view path);
    /// Clears the cache; call after packages were replaced.
    void forgetAll() { layouts_ = Value::table(); }

private:
    Value layouts_ = Value::table();
};
