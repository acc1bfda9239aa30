#include "engine/text/Label.h"
#include "src/UI/Popup/Popup.h"

namespace {

/// Stands from the confirmation of a purchase until the store closes it: {tip}.
class PurchaseProgressDialog : public CreatorNode {
public:
    explicit PurchaseProgressDialog(const Value& data) : CreatorNode("commontips/ui/purchase_progress")
    {
        root().need<Label>("tip").setText(
            data["tip"].text("Your purchase is being processed.\nPlease wait a moment"));
    }

    /// Takes all touches at once, but appears only when the store or the server keeps the player waiting.
    void show(double) override
    {
        constexpr double kUnnoticed = 0.6; // seconds
        CreatorNode::show(kUnnoticed);
    }

protected:
    void onShow() override { showMask(true, 0.2, 235); } // darker than usual, since there is no panel
    bool closesOnBack() const override { return false; }
};

const Popup<PurchaseProgressDialog> purchaseProgressPopup("purchase_progress", {"commontips"});

} // namespace
