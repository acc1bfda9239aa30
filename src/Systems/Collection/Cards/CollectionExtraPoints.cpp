/*
 * Builds the points badge from its layout, writes the number and ties the picture and label to the
 * skeleton's movement.
 */
#include "src/Systems/Collection/Cards/CollectionExtraPoints.h"

#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "src/UI/CreatorUITools.h"

CollectionExtraPoints::CollectionExtraPoints(int num, bool is_pop)
{
    setName("extraPoints");
    CreatorUITools::getInstance().createUi("collection_pack/ui/extra_points", *this);
    Label& label = need<Label>("label_num");
    label.shrinkToWidth(96);
    label.setText("x" + std::to_string(num));

    Skeleton& spine = need<Skeleton>("spine");
    // The pop plays its entrance first and then "animation2", with which the plain badge starts.
    spine.play(is_pop ? "animation" : "animation2", false);
    if (is_pop) spine.queue("animation2", false);
    // Without this slot both parts stay where the layout has them.
    if (Node* slot = spine.slotNode("sz"))
        for (const char* name : {"sprt_points", "label_num"}) need(name).changeParent(*slot, false);
}
