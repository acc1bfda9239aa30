#include "src/Systems/Collection/Album/AlbumHeader.h"

#include "engine/text/Label.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Collection/Album/CollectionMainDialog.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/UI/CreatorUI/CreatorLayout.h"
#include "src/UI/NodeTools.h"

AlbumHeader::AlbumHeader(CollectionMainDialog& album)
    : album_(album), cardNode_(album.root().need("header.node_card"))
{
    using namespace EVENTNAMES::COLLECTION;
    bindCardTip();
    updateCardNum();
    for (const char* event : {ON_CONSUME_WILD_CARD, UPDATE_MAIN, UPDATE_MAIN2, UPDATE_FROM_GIFT})
        EventCenter::registerObjectEvent(
            event, [this](const Value&) { updateCardNum(); }, *this);
}

void AlbumHeader::checkGift()
{
    album_.checks().endCheck();
}

// --- The card counter ---

void AlbumHeader::bindCardTip()
{
    auto fill = [this](Node& tip) {
        const auto& control = CollectionControl::getInstance();
        tip.setPosition(NodeTools::toNodePos(album_.tipNode(), cardNode_.need("tip_node")));
        Node& row = tip.need("root.layout_node");
        row.need<Label>("label_cur").setText(std::to_string(control.getCardCount()));
        row.need<Label>("label_total").setText(std::to_string(control.getCardMaxCount()));
        CreatorLayout& layout = CreatorLayout::on(row);
        layout.setType(CreatorLayout::Row);
        layout.setResize(1);
        layout.setSpacingX(5);
        layout.updateLayout();
    };
    CollectionControl::setTipBtn(cardNode_.need<Button>("btn_card"), "collection/ui/tip_card",
                                 album_.tipNode(), cardNode_, fill);
}

void AlbumHeader::updateCardNum()
{
    const auto& control = CollectionControl::getInstance();
    cardNode_.need<Label>("label_card")
        .setText(std::to_string(control.getCardCount()) + "/" + std::to_string(control.getCardMaxCount()));
    cardNode_.setPosition(control.getWildCardCount() > 0 ? 42 : 0, cardNode_.y());
}
