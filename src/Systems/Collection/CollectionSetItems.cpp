/*
 * Creates tiles of sets for use outside the album, either as a bare layout or as a picker. A
 * picker checks once, when built, whether its set has a card to send; that answer decides its
 * colour and whether a tap leads to the event or to a banner.
 */
#include "src/Systems/Collection/CollectionSetItems.h"

#include "engine/draw/Sprite.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Collection/Album/SetTile.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/UI/Banner.h"
#include "src/UI/CreatorUITools.h"

namespace {

class PickerSetTile : public SetTile {
public:
    explicit PickerSetTile(int set_idx) : canSend_(CollectionControl::getInstance().isSetCanSend(set_idx))
    {
        setName("set_" + std::to_string(set_idx));
        // If the set cannot be shown yet, the icon's sprite is registered to be filled when the
        // download arrives.
        if (!showSet(set_idx))
            CollectionControl::getInstance().registerIconDownloadListener(root_.need<Sprite>("sprt_icon"),
                                                                          set_idx);
        for (const char* name : {"node_progress", "completed", "node_lock"})
            root_.need(name).removeFromParent();
    }

protected:
    void onTap() override
    {
        canSend_ ? chooseWhenHere() : Banner::show("No duplicate normal card in this set!");
    }
    void onChosen() override
    {
        // Listeners can get this twice for one tap, so handling it must bear repetition.
        EventCenter::pushEvent(EVENTNAMES::INBOX::CLICK_CARD_SET, {{"set_idx", setIndex()}});
    }
    void showPressed(bool isPressed) override
    {
        root_.setScale(isPressed ? 0.9f : 1);
        SetTile::showPressed(isPressed);
    }
    Color restingColor() const override { return canSend_ ? kNormal : kDark; }

private:
    bool canSend_;
};

} // namespace

std::shared_ptr<Node> CollectionSetItems::createSetItem(const Value& set_id, SetItemStyle style)
{
    int set_idx = CollectionConfig::convertSetId(set_id);
    // Both checks come before either style is built, so callers must handle null for the bare
    // layout too.
    if (set_idx == 0 || !CollectionControl::getInstance().isAvailable()) return nullptr;
    if (style == SetItemStyle::Picker) return std::make_shared<PickerSetTile>(set_idx);
    return CreatorUITools::getInstance().createUi("collection/ui/item_set");
}
