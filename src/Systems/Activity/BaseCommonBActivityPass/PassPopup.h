#pragma once

#include "src/Systems/Activity/BaseCommonBActivityPass/BasePassControl.h"
#include "src/UI/Popup/CreatorNode.h"

/// Registers a dialog for every holiday pass, as the popup of the pass's name and a suffix. The main dialog
/// has the suffix "". It waits for the passes' package, and for `alsoNeeded`.
///
///     const PassPopup salePopup("_sale", PassPopup::construct<BaseSaleDialog>);
struct PassPopup {
    using Create = std::shared_ptr<CreatorNode> (*)(BasePassControl& ctl, const Value& data);

    PassPopup(std::string_view suffix, Create create, const char* alsoNeeded = nullptr);

    template <class Dialog>
    static std::shared_ptr<CreatorNode> construct(BasePassControl& ctl, const Value& data)
    {
        return std::make_shared<Dialog>(ctl, data);
    }
};

/// Registers a class for every holiday pass, in place of the generic one of that key: "SidebarItem",
/// "MailItem", "ActivityDialog". The class may be asked for before the passes' package has come.
struct PassClass {
    using Create = std::shared_ptr<Node> (*)(BasePassControl& ctl, const Value& data);

    PassClass(std::string_view classKey, Create create);
};
