/*
 * Shows the dialog with a button for each of the two texts and one to accept, which passes the
 * agreement to LoginControl before it hides the dialog. The class is reached by its registered
 * name.
 */
#include "src/Common/ClassRegistry.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/UI/InfoPages.h"
#include "src/UI/Popup/CreatorNode.h"
#include "src/UI/UICommonButton.h"

namespace {

/// Asks an existing player to agree to the terms and the privacy policy.
class PolicyDialog : public CreatorNode {
public:
    PolicyDialog() : CreatorNode("commontips/ui/policy")
    {
        onClick("root.btn_terms", InfoPages::openTerms);
        onClick("root.btn_privacy", InfoPages::openPrivacy);
        UICommonButton::create(root().need("btn_agree"),
                               {.label_str = "ACCEPT", .touchFunc = [this] {
                                    LoginControl::getInstance().agreePolicyOldUser();
                                    hide();
                                }});
    }

protected:
    // The back key must not dismiss the question unanswered; hiding is left to the accept button.
    bool closesOnBack() const override { return false; }
};

const auto policyDialogEntry = ClassRegistry::entryOf<PolicyDialog>("Systems/Lobby/PolicyDialog");

} // namespace
