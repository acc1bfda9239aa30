/*
 * Makes room at the bottom of the prize dialog's hero picture and fills it with a line for each
 * entry of the controller's reward list.
 */
#include "src/Systems/Activity/Activities/WoolSwipe/WoolSwipeSetCompleteDialog.h"

#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Activity/Activities/WoolSwipe/WoolSwipeController.h"
#include "src/Systems/Activity/ActivityQueries.h"
#include "src/Systems/Activity/Boards/BoardKit.h"

WoolSwipeSetCompleteDialog::WoolSwipeSetCompleteDialog(WoolSwipeController& played, const Value& data)
    : GamePrizeDialog(played, data)
{
    constexpr float kLineHeight = 46;
    const auto& names = played.descriptor().catalogSetNames;
    Node& hero = root().need("hero");
    float room = kLineHeight * static_cast<float>(played.getRewardList().length());
    // Taken before the hero changes. A hero of 300 at y 0 with two lines shrinks to 208 and moves
    // up to 46, with the lines at -81 and -127 below it.
    float y = hero.y() - hero.height() / 2 + room - kLineHeight / 2;
    float side = std::max(0.f, hero.height() - room);
    hero.setSize({side, side});
    hero.setPosition(hero.x(), hero.y() + room / 2);
    for (const Value& row : played.getRewardList().list()) {
        int set = ActivityQueries::idOf(row["id"]);
        // Ids count from 1; one without a name stands for the whole catalogue.
        std::string name = set >= 1 && set <= std::ssize(names) ? names[set - 1] : "ALL SETS";
        Label& line =
            BoardKit::addText(root(), name + ": " + FONTS::format(row["win"].number(), true), 32, 540);
        line.setName("set_" + row["id"].toText());
        line.setPosition(0, y);
        y -= kLineHeight;
    }
}
