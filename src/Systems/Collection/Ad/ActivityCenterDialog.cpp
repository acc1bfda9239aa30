#include "src/Common/ClassRegistry.h"
#include "src/Systems/Collection/Ad/CollectionAdDialog.h"

namespace {

/// The events center's page that introduces the album, until its first tour has been made.
std::shared_ptr<Object> makeAlbumIntroduction(const Value&, const Once<>&)
{
    auto page = std::make_shared<Node>();
    page->setScale(0.95f);
    std::make_shared<CollectionAdDialog>()->showInActivityCenter(*page);
    return page;
}

const ClassRegistry::Entry albumIntroductionEntry("Systems/Collection/Ad/ActivityCenterDialog",
                                                  makeAlbumIntroduction);

} // namespace
