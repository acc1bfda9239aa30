/*
 * Puts the challenge's button on a mini-game's board and keeps it up to date. The events for
 * tokens, activities, downloads and purchases all lead to refresh(), which hides the button or
 * builds its layout once and then renews the red point and the level.
 */
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeEntrance.h"

#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeController.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/ActivitySidebar/SidebarEvents.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/RedPointTools.h"

void CardStampChallengeEntrance::onEnter()
{
    Node::onEnter();
    using namespace EVENTNAMES;
    for (const char* event : {CARD_STAMP_CHALLENGE::CONSUME_TOKEN, ACTIVITY_C::UPDATE_DATA,
                              SYSTEM::DOWNLOAD_SUCCESS, STORE::CLOSE_PURCHASE_SUCCESS_DIALOG})
        EventCenter::registerObjectEvent(
            event, [this](const Value&) { refresh(); }, *this);
    // The events only tell of later changes, so the first drawing has to be started here.
    refresh();
}

/// The layout is built only once the challenge's package is there.
void CardStampChallengeEntrance::refresh()
{
    auto& challenge = CardStampChallengeController::getInstance();
    bool isOn = CardStampChallengeConfig::takesPart(actId_) &&
                ActivityCenterControl::getInstance().canPlayAndDownloaded(challenge.kName);
    // A hidden button keeps its event handlers, so a later event, such as the end of a download,
    // can still bring it up.
    setVisible(isOn);
    if (!isOn) return;
    // Only the first pass finds no children; later ones must not add a second layout.
    if (children().empty())
        add(CreatorUITools::getInstance().createUi(challenge.getUiPath("entrance")))
            .need<Button>("root.btn")
            .onClick([this] { CardStampChallengeController::openPassDialog(actId_); });
    Node& root = need("entrance.root");
    // getRedNum() has to come before getData(): it reads the state anew, and the level below is
    // taken from that copy.
    RedPointTools::updateCommonRedCount(root.need("red_node"), challenge.getRedNum());
    Value data = challenge.getData();
    root.need<Label>("level_label")
        .setText(std::to_string(data["level"].integer()) + "/" + std::to_string(data["prize_list"].length()));
}
