/*
 * Shows the themes that a level-up has opened, as a popup with two ways to place them. Up to seven
 * go into the layout's fixed slots, which a table moves and scales as a group; more than that go
 * into a scrolling grid with a slider. The number of themes alone decides on the layout and on the
 * way.
 */
#include "engine/text/Label.h"
#include "src/Systems/Lobby/ThemeIconCtrl.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/CreatorUI/CreatorLayout.h"
#include "src/UI/CreatorUI/CreatorScrollBar.h"
#include "src/UI/Popup/Popup.h"

namespace {

// Also sizes the table in `fillSlots`, which has one entry for each count from 0 to 7.
constexpr size_t kSlots = 7;
constexpr size_t kMostInLow = 3; // themes in the low layout, whose slots lie in one row

/// The themes that a level-up has unlocked: `level` and `themes`.
class UnlockThemeDialog : public CreatorNode {
public:
    explicit UnlockThemeDialog(const Value& data) : CreatorNode(layoutFor(data["themes"].length()))
    {
        root().need<Label>("label_level").setText(data["level"].toText());
        bool fitsSlots = data["themes"].length() <= kSlots;
        fitsSlots ? fillSlots(data["themes"]) : fillGrid(data["themes"]);
        for (const char* name : {"ScrollView", "slider_bg"}) root().need(name).setVisible(!fitsSlots);
        for (const char* path : {"root.btn_close", "root.mask"}) onClick(path, [this] { hide(); });
    }

protected:
    void playShow() override {} // the layout's own clip runs
    double playHide() override
    {
        constexpr double kClip = 0.25;
        root().component<Animation>()->play("close_animation");
        return kClip;
    }

private:
    /// Slot 1 stands alone above two rows of three. The slots in use are centred on the panel.
    void fillSlots(const Value& themes)
    {
        struct Look {
            int firstSlot;
            Vec2 middle;
            float scale;
        };
        // Indexed by the number of themes. Two themes use slots 2 and 3, whose middle is {-100,
        // 54}; at scale 1.35 the group is put at {135, -96.9}, which brings that middle to {0,
        // -24}.
        constexpr Look kByCount[kSlots + 1] = {
            {1, {}, 1},       {1, {0, 287}, 1.7f}, {2, {-100, 54}, 1.35f}, {2, {0, 54}, 1},
            {2, {0, -63}, 1}, {2, {0, -63}, 1},    {2, {0, -63}, 1},       {1, {0, 54}, 0.96f},
        };
        constexpr Vec2 kBelowTitle{0, -24};
        const Look& look = kByCount[themes.length()];
        Node& slots = root().need("theme_node");
        slots.setScale(look.scale);
        slots.setPosition(kBelowTitle + look.middle * -look.scale);
        int slot = look.firstSlot;
        for (const Value& theme : themes.list())
            ThemeIconCtrl::on(slots.need(std::to_string(slot++))).setTheme(theme);
    }
    void fillGrid(const Value& themes)
    {
        auto& view = root().need<ScrollView>("ScrollView");
        Node& grid = view.content().need("Node_Layout");
        for (const Value& theme : themes.list()) {
            Node& icon = grid.add(std::make_shared<Node>());
            icon.setScale(0.86f);
            ThemeIconCtrl::on(icon).setTheme(theme);
        }
        auto& layout = CreatorLayout::on(grid);
        layout.setCellSize({}); // each icon's own
        layout.setSpacingX(4);
        layout.setPaddingTop(40);
        layout.updateLayout();
        // `updateLayout` has to come first: the content takes its height from the grid, and the
        // grid is then placed at the height of that content.
        view.setContentSize({view.width(), grid.height()});
        grid.setPosition(grid.x(), view.content().height());
        root().need("slider_bg").component<CreatorScrollBar>()->setScrollView(view, true);
        root().need("spine_title").setZ(1);
        root().need("mask").setZ(-1); // it would keep the finger from the list
    }
    // Static, because it runs before the base class is built. Three themes get the low layout,
    // four the other.
    static const char* layoutFor(size_t themes)
    {
        return themes > kMostInLow ? "level_up/ui/level_up_unlock_theme"
                                   : "level_up/ui/level_up_unlock_theme1";
    }
};

const Popup<UnlockThemeDialog> unlockThemePopup("level_up_unlock_theme", {"level_up"});

} // namespace
