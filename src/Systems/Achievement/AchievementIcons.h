#pragma once

#include "engine/core/Geometry.h"
#include "rules/Achievement/AchievementKeys.h"
#include "src/Common/Once.h"

#include <map>

class Sprite;

/// Puts seals and titles on sprites. While a picture's package is missing the sprite shows a placeholder, and
/// the package is fetched. A sprite may be bound again at any time: only its latest picture arrives.
class AchievementIcons {
public:
    struct Look {
        std::optional<float> scale = {};
        int color_level = 0;             // a star: colours the disc of the placeholder, and of the seal
        std::optional<Color> color = {}; // the seal's disc has this one instead
        bool tint_ready = true;          // false: the seal has a disc of its own
        /// Called instead of swapping the picture in, when it arrives later and the sprite is still there.
        std::function<void()> on_ready = {};
    };

    /// `level` is the task for a theme. Returns whether the real picture is shown now.
    bool bindAchievementIcon(Sprite& sprite, AchievementId id, int level, const Look& look);
    /// In the colour of that level's star.
    bool bindAchievementIcon(Sprite& sprite, const FavouriteKey& seal, std::optional<float> scale = {});
    bool bindAchievementTitleIcon(Sprite& sprite, int title_id, bool unlocked,
                                  std::optional<float> scale = {});
    /// Starts the download of the icons of a category or theme.
    static void ensureAchievementIconOnReference(AchievementId id);

    static std::string getAchievementIconPath(AchievementId id, int level);
    static std::string getAchievementTitleIconPath(int title_id, bool unlocked);
    /// White for anything but a star from 1 to 5.
    static Color getAchievementSealColor(int star);
    /// Puts a disc of the colour behind the open middle of the seal's picture; without one, takes it away.
    static void showDisc(Sprite& seal, std::optional<Color> color);

protected:
    void onIconPackageArrived(const std::string& package);

private:
    struct Waiting {
        Handle<Sprite> sprite;
        std::string package;
        std::vector<std::string> paths; // the first that exists is shown
        Look look;

        std::string readyPath() const;
        void show(const std::string& path) const;
    };
    bool bind(const Waiting& icon);

    std::vector<Waiting> waiting_;
};
