#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/LongPassRulesDialog.h"

#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/ActivitySidebar/TipItems/IconFlights.h"
#include "src/UI/UICommonButton.h"

LongPassRulesDialog::LongPassRulesDialog(BaseLongPassControl& pass, const Value& data)
    : ActivityBaseDialogCreator(pass.getActivityName(), "long_pass/ui/rules", data)
{
    isPlayCommonMusicShow = true;
    ActivityDress::addBackdrop(root().need("dress"), ActivityLook::of(activityName), {612, 832}, {0, 200},
                               480);
    root().need<Sprite>("step_1.icon").setPicture(IconFlights::tokenPictureOf(activityName));
    UICommonButton::create(root().need("ok_node"), {"OK", [this] { close(); }, 2});
    EventCenter::registerObjectEvent(
        EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { hide(); }, *this);
}
