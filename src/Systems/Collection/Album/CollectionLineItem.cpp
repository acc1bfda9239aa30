/*
 * Fills one cell of the album's list with either three set tiles or a curtain. The tiles are built
 * once in the constructor, while the curtain and the tip below the last line are made when first
 * needed. updateNode() can be called again and again with other lines, so it must undo whatever
 * the previous line showed. Unlock events reach the tiles through the cell, which passes them on
 * only for its current line.
 */
#include "src/Systems/Collection/Album/CollectionLineItem.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Collection/Album/AlbumSetTile.h"
#include "src/Systems/Collection/Album/AlbumSkin.h"
#include "src/Systems/Collection/CardCatalogue.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/Systems/Collection/CollectionSeasonConfig.h"
#include "src/UI/CreatorUITools.h"

namespace {

Node& buildLineLayout(Node& line)
{
    CreatorUITools::getInstance().createUi("collection/ui/item_line", line);
    return line.need("root");
}

std::string textBelowLastLine()
{
    // The date is named only if no curtain is up, as curtains show their own dates. Without a date
    // the text stays general.
    std::string date = CollectionSeason::getOpenInfo(CollectionSeason::getNewSetState() + 1).open_date;
    if (date.empty() || !CollectionSeason::getPreviewOpenInfo().empty()) return "More sets are coming…";
    return "New Sets will start on " + date;
}

} // namespace

CollectionLineItem::CollectionLineItem(CollectionMainDialog& album) : root_(buildLineLayout(*this))
{
    constexpr float kPitch = 232;
    setSize(kSize);
    for (size_t slot = 0; slot < tiles_.size(); ++slot) {
        tiles_[slot] = &root_.add(std::make_shared<AlbumSetTile>(album));
        tiles_[slot]->setName("node_" + std::to_string(slot + 1));
        // Gives x positions of -232, 0 and 232, so the middle tile sits on the origin.
        tiles_[slot]->setPosition(kPitch * (static_cast<float>(slot) - 1), 0);
    }
    auto onUnlock = [this](const Value& data) {
        if (data["line"] != index_) return;
        for (AlbumSetTile* tile : tiles_) tile->playUnlockAni();
    };
    EventCenter::registerObjectEvent(EVENTNAMES::COLLECTION::PLAY_UNLOCK_ANI, onUnlock, *this);
}

void CollectionLineItem::updateNode(const Row& row)
{
    // The thumbnails of all lines would take 50 MB in the cache.
    if (index_ != 0 && index_ != row.index)
        Texture::forget(CollectionDownloads::getSetIconFolder(CollectionConfig::firstSetOfLine(index_)));
    index_ = row.index;
    setName("line_" + std::to_string(index_));
    // If the catalogue has no title for the first set of the next line, this line holds the last
    // sets.
    bool hasLastSets = !CardCatalogue::setTitle(CollectionConfig::firstSetOfLine(index_ + 1));
    checkPreviewTip(row.isLast && !hasLastSets); // the finished album promises no more
    root_.setVisible(row.open_date.empty());
    if (previewNode_) previewNode_->setVisible(false);
    // Returns before the tiles are touched: behind a curtain they are hidden and keep their former
    // sets until the cell shows a set line again.
    if (!row.open_date.empty()) return showCurtain(row.open_date);
    int set_idx = CollectionConfig::firstSetOfLine(index_);
    for (AlbumSetTile* tile : tiles_) tile->updateItemNode(set_idx++);
}

void CollectionLineItem::showCurtain(const std::string& open_date)
{
    // Built once and then only hidden or shown, so later curtains change just the date.
    if (!previewNode_) {
        previewNode_ = &add(CreatorUITools::getInstance().createUi("collection/ui/item_line_preview"), 99);
        if (auto curtain = AlbumSkin::file("red_curtain"))
            previewNode_->need<Sprite>("root.sprt_bg").setPicture(*curtain);
    }
    previewNode_->setVisible(true);
    previewNode_->need<Label>("root.label_desc").setText("These 3 sets will start on\n" + open_date);
}

void CollectionLineItem::checkPreviewTip(bool isLast)
{
    // The pointer is cleared along with the removal, so the tip can be made anew when the cell
    // becomes the last line again. A tip that is already up and still wanted is left as it is,
    // text included.
    if (labelTip_ && !isLast) std::exchange(labelTip_, nullptr)->removeFromParent();
    if (labelTip_ || !isLast) return;
    Label& label = add(std::make_shared<Label>("commonfonts/GLOBER_XBOLD.ttf", 40), 99);
    label.setName("label_tip");
    label.setAlign(HAlign::Center, VAlign::Center);
    const auto skin = CollectionSeasonConfig::of(CollectionSeason::getSkinID());
    label.setColor(skin.color);
    if (skin.outLine) label.setOutline(*skin.outLine, 2);
    label.shrinkToWidth(680);
    label.setText(textBelowLastLine());
    label.setPosition(365, -75);
    labelTip_ = &label;
}
