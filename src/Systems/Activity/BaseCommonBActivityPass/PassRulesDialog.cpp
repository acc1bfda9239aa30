#include "engine/draw/Sprite.h"
#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassPopup.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/UI/UICommonButton.h"

namespace {

/// Explains a holiday pass.
class PassRulesDialog : public ActivityBaseDialogCreator {
public:
    PassRulesDialog(BasePassControl& ctl, const Value&)
        : ActivityBaseDialogCreator(ctl.getActivityName(), "holiday_pass/ui/rules", {{"ignore_left_time", true}})
    {
        ActivityLook look = ActivityLook::of(activityName);
        dressOfferDialog(root(), look);
        root().need("token.icon").add(std::make_shared<Sprite>(ActivityLook::pictureOf(look.motif))).setSize({100, 100});
        UICommonButton::create(root().need("btn_ok"), {"GOT IT", [this] { close(); }});
    }
};

const PassPopup passRulesPopup("_rules", PassPopup::construct<PassRulesDialog>);

} // namespace
