// The ladder's page in the events center.
#include "src/Common/ClassRegistry.h"
#include "src/Systems/Challenge/Dialogs/ChallengeGuideDialog.h"
#include "src/Systems/Challenge/Dialogs/ChallengeMainDialog.h"

namespace {

// Makes a plain node at nine tenths of the size, lets the dialog that fits the guide mode show
// itself inside it, and returns that node. The dialogs get an empty Value, so nothing starts PLAY
// by itself.
std::shared_ptr<Object> makeLadderPage(const Value&, const Once<>&)
{
    auto page = std::make_shared<Node>();
    page->setScale(0.9f);
    if (ChallengeControl::getInstance().isGuideMode() == ChallengeGuideMode::Star)
        std::make_shared<ChallengeGuideDialog>(Value())->showInActivityCenter(*page);
    else
        std::make_shared<ChallengeMainDialog>(Value())->showInActivityCenter(*page);
    return page;
}

const ClassRegistry::Entry ladderPageEntry("Systems/Challenge/ActivityCenterDialog", makeLadderPage);

} // namespace
