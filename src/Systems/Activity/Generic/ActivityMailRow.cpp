/*
 * Puts an event's look into a layout from the inbox, drawing below its "dress" node and writing
 * the title into its label.
 */
#include "src/Systems/Activity/Generic/ActivityMailRow.h"

#include "engine/draw/NineSlice.h"
#include "engine/text/Label.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/UI/CreatorUITools.h"

Node& createActivityMailRow(Node& row, std::string_view layout, const std::string& activityName)
{
    constexpr Vec2 kMotifAt{-216, 4};
    Node& root = row.add(CreatorUITools::getInstance().createUi(layout)).need("root");
    ActivityLook look = ActivityLook::of(activityName);
    Node& dress = root.need("dress");
    ActivityDress::addBackdrop(dress, look, {604, 200}, kMotifAt, 300);
    // Added after the backdrop, whose square corners it hides by reaching 8 further on each side.
    dress.add(std::make_shared<NineSlice>("activity_common/nopack/poster_frame.png")).setSize({620, 216});
    ActivityDress::addMotifs(dress, look, kMotifAt, 140);
    root.need<Label>("title").setText(look.title);
    return root;
}
