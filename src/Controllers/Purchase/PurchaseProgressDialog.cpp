#include "engine/text/Label.h"
#include "src/Common/ClassRegistry.h"
#include "src/UI/Popup/CreatorNode.h"

namespace {

/// Stands from the confirmation of a purchase until the store closes it: {tip}.
class PurchaseProgressDialog : public CreatorNode {
public:
    explicit PurchaseProgressDialog(const Value& data) : CreatorNode("commontips/ui/purchase_progress")
    {
        root().need<Label>("tip").setText(
            data["tip"].text("Your purchase is being processed.\nPlease wait a moment"));
    }

protected:
    bool closesOnBack() const override { return false; }
};

const ClassRegistry::Entry entry("UI/Dialog/PurchaseProgressDialog", [](const Value& data, const Once<>&) {
    return std::make_shared<PurchaseProgressDialog>(data);
});

} // namespace
