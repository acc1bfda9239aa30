#include "engine/text/Label.h"
#include "src/Systems/Collection/CollectionSeason.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Popup/Popup.h"

namespace {

/// The rules of the collection, on pages that go round. The data's `index` is the first one shown, from 0:
/// the album, the points of duplicates, and the rest.
class CollectionRulesDialog : public CreatorNode {
public:
    explicit CollectionRulesDialog(const Value& data) : CreatorNode("collection/ui/collection_rules")
    {
        ActionTools::showOnlyChild(pages_.need("page_2"),
                                   CollectionSeason::isShopSeason() ? "store" : "gifts");
        onClick("root.btn_previous", [this] { showPage(page_ - 1); });
        onClick("root.btn_next", [this] { showPage(page_ + 1); });
        showPage(data["index"].integer());
    }

private:
    void showPage(int64_t page)
    {
        int64_t count = std::ssize(pages_.children());
        page_ = (page % count + count) % count;
        std::string number = std::to_string(page_ + 1);
        ActionTools::showOnlyChild(pages_, "page_" + number);
        root().need<Label>("label_page").setText(number + "/" + std::to_string(count));
        pages_.stopAll();
        pages_.setOpacity(60);
        pages_.run(fadeIn(0.2));
    }

    Node& pages_ = root().need("pages");
    int64_t page_ = 0;
};

const Popup<CollectionRulesDialog> collectionRulesPopup("collection_rules_popup", {"collection"});

} // namespace
