/*
 * Fills a sidebar bubble according to tip_type: a fixed line of text for the first tokens, or a
 * small layout with the token picture and the two counts for a conversion.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassSideTip.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassControl.h"
#include "src/Systems/ActivitySidebar/TipItems/IconFlights.h"
#include "src/UI/CreatorUITools.h"

BaseLongPassSideTip::BaseLongPassSideTip(std::string_view act_name, const Value& data) : SidebarTip(act_name)
{
    if (data["tip_type"] == Type::FirstToken) setLine("You won tokens! Spend them on the stages.");
    // Any other type ends here, so converseInfo is read only for a conversion, the one type that
    // brings it.
    if (data["tip_type"] != Type::Conversion) return;
    setLine("");
    Node& face = add(CreatorUITools::getInstance().createUi("long_pass/ui/side_tip")).need("Node_Tip_2");
    face.need<Sprite>("token").setPicture(IconFlights::tokenPictureOf(std::string(act_name)));
    Value info = data["converseInfo"];
    face.need<Label>("Label_PassCnt").setText(BaseLongPassControl::formatCount(info["passCnt"].number()));
    face.need<Label>("Label_ConverseCnt")
        .setText(BaseLongPassControl::formatCount(info["converseCnt"].number()));
}
