#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"

class HauntTheHouseController;

/// The candy catalogue: a cover with the four sets, and a page for each. A page counts as seen once it was
/// shown.
class HauntTheHouseCandyDialog : public GameDialog {
public:
    HauntTheHouseCandyDialog(HauntTheHouseController& played, const Value& data);

private:
    void showCover();
    void showSet(int set);
    void showPrize(std::string_view caption, const Value& prize) const;
    /// Empties the page, and adds a cell of this layout.
    Node& addCell(std::string_view layout, Vec2 at) const;
    Node& addCandy(Node& parent, int set, int candy, float side) const;
    void fillJar(Node& jar, int set) const;

    HauntTheHouseController& game_;
};
