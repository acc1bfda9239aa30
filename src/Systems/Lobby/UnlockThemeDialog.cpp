#include "engine/text/Label.h"
#include "src/Systems/Lobby/ThemeIconCtrl.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/Popup/Popup.h"

namespace {

constexpr size_t kMostInLow = 3; // themes in the low layout, whose slots lie in one row

/// The themes that a level-up has unlocked: `level` and `themes`.
class UnlockThemeDialog : public CreatorNode {
public:
    explicit UnlockThemeDialog(const Value& data) : CreatorNode(layoutFor(data["themes"].length()))
    {
        root().need<Label>("label_level").setText(data["level"].toText());
        // One alone stands in the first slot, more fill the rows below it.
        size_t count = data["themes"].length(), slot = count > 1 ? 2 : 1;
        for (const Value& theme : data["themes"].list()) {
            Node* place = root().need("theme_node").find(std::to_string(slot++));
            if (place) ThemeIconCtrl::on(*place).setTheme(theme);
        }
        if (count == 1) {
            Node& alone = root().need("theme_node.1");
            alone.setPosition(0, -10);
            alone.setScale(1.5f);
        }
        root().need("ScrollView").setVisible(false); // for more than there are slots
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
    static const char* layoutFor(size_t themes)
    {
        return themes > kMostInLow ? "level_up/ui/level_up_unlock_theme"
                                   : "level_up/ui/level_up_unlock_theme1";
    }
};

const Popup<UnlockThemeDialog> unlockThemePopup("level_up_unlock_theme", {"level_up"});

} // namespace
