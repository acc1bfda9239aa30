/*
 * Lays out achievement and profile pictures in rows on one screen, to be opened by its registered
 * gallery name. The constructor does all the work: putAll finds the numbered pictures that exist,
 * and put places each at a running position shared by all calls, so the order of the calls is the
 * order on the screen.
 */
#include "engine/core/Text.h"
#include "engine/draw/ColorLayer.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/ScreenControl.h"
#include "src/Systems/Achievement/AchievementIcons.h"

namespace {

/// Shows the art that the achievement screens and the profile share. The seals take the stars' colours in
/// turn.
class AchievementGallery : public Node {
public:
    AchievementGallery()
    {
        add(std::make_shared<ColorLayer>(Color{36, 18, 78}, Size{4000, 4000}, 255));
        setScale(ScreenControl::SHRINKSCALE_H());
        const std::string icons = "achievement_packs/achievement_icon_",
                          base = "achievement_packs/achievement_base/nopack/";
        // Counts on through all three groups, giving colours 1 to 5 and then 1 again. If the first
        // group has 7 seals, the second starts with colour 3.
        int count = 0;
        for (const char* seals :
             {"career/nopack/Career/{}_1", "event/nopack/Events/{}_1", "hidden/nopack/Hidden/{}_1"})
            for (Sprite* seal : putAll(icons + seals, 88))
                AchievementIcons::showDisc(*seal, AchievementIcons::getAchievementSealColor(count++ % 5 + 1));
        std::vector<Sprite*> marks = putAll(icons + "slots/theme12002/12002_{}", 88);
        // The last picture is left without a disc, and colours start at 2: four marks get colours
        // 2, 3 and 4.
        for (int task = 1; task < std::ssize(marks); ++task)
            AchievementIcons::showDisc(*marks[task - 1], AchievementIcons::getAchievementSealColor(task + 1));
        for (const char* name : {"seal_hidden", "token_icon", "exp_icon", "star_lit", "star_dim"})
            put(base + name + ".png", 88);
        putAll(base + "private_{}", 116);
        putAll("achievement_packs/achievement_icon_hidden/nopack/titles/CH00{}_01", 232);
        put(icons + "hidden/nopack/titles/TITLE.png", 232);
        putAll("commonpics/avatar/avatar_{}", 58);
        putAll("commonpics/avatar/frame_{}", 116);
        putAll("commonpics/avatar/background_{}", 116);
    }

private:
    static constexpr float kWidth = 708;

    /// All pictures whose name has a number in place of "{}".
    std::vector<Sprite*> putAll(const std::string& pattern, float width)
    {
        std::vector<Sprite*> sprites;
        // Numbers from 1 to 99 are tried and gaps skipped, so missing pictures are no error and
        // new ones appear by themselves.
        for (int number = 1; number < 100; ++number) {
            std::string picture = replaceAll(pattern, "{}", std::to_string(number)) + ".png";
            if (Files::exists(picture)) sprites.push_back(&put(picture, width));
        }
        return sprites;
    }

    Sprite& put(const std::string& picture, float width)
    {
        // At a width of 88 eight pictures take 704 of 708; the ninth would reach 792 and starts a
        // new row. The row's height is reset with the move, so each row is as high as its own
        // tallest picture.
        if (left_ + width > kWidth) {
            top_ -= std::exchange(lineHeight_, 0.f) + 4;
            left_ = 0;
        }
        Sprite& sprite = add(std::make_shared<Sprite>(picture));
        float scale = (width - 4) / sprite.size().width, height = sprite.size().height * scale;
        sprite.setScale(scale);
        // Rows are centred on x = 0: the first picture of width 88 has its middle at -310. The 4
        // taken off its width above is the gap to its neighbour.
        sprite.setPosition(left_ + (width - kWidth) / 2, top_ - height / 2);
        left_ += width;
        lineHeight_ = std::max(lineHeight_, height);
        return sprite;
    }

    // The cursor: left_ is where the next picture begins, top_ the upper edge of the current row.
    float left_ = 0, top_ = 728, lineHeight_ = 0;
};

const auto achievementGalleryEntry = ClassRegistry::entryOf<AchievementGallery>("gallery/achievements");

} // namespace
