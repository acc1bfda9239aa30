#pragma once

#include "engine/scene/Node.h"
#include "src/Systems/Achievement/Slots/SlotsThemeList.h"

/// Makes `go_btn` of a theme's poster lead from the achievements into the theme. A theme that is not on the
/// device is downloaded first, under a ring on the poster `icon`; the player then taps again.
class ThemeGoButton : public Component {
public:
    ThemeGoButton(Node& icon_node, const ListedTheme& theme);

private:
    void onGoClicked();
    void startDownload();
    void showPercent(double percent);
    void endDownload(bool isHere);

    ListedTheme theme_;
    Handle<Node> ring_;
};
