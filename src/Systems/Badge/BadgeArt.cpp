/*
 * Dresses nodes of the badge layouts, plays their animations and sounds, and works out where cells
 * go. The functions keep no state of their own. Pictures, positions and tiers of tasks come from
 * BadgeThemes and BadgeConfig.
 */
#include "src/Systems/Badge/BadgeArt.h"

#include "src/HControllers/Jukebox.h"
#include "src/Systems/Badge/BadgeController.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/SpineTools.h"

#include <algorithm>

void BadgeArt::showTier(Node& badge, int tier)
{
    // A tier outside 1 to totalType hides all grounds and frames.
    for (int i = 1; i <= BadgeConfig::totalType; ++i)
        for (const char* part : {"bg", "frame"}) badge.need(part + std::to_string(i)).setVisible(i == tier);
}

void BadgeArt::showTaskIcon(Node& icon, int theme, int task, bool isInList)
{
    std::string picture = BadgeThemes::getTaskIcon(theme, task);
    if (picture.empty()) return;
    auto scale = static_cast<float>(BadgeThemes::getCurThemeConfig()[task]["icon_scale"].number(1));
    Vec2 at = BadgeThemes::getTaskIconPos(task, isInList);
    int tier = BadgeConfig::getTaskType(task);
    // The badges of the higher tiers have their middle elsewhere.
    if (isInList)
        at.y += tier == 2 ? 4 : tier == 3 ? -5 : 0;
    else if (tier > 1)
        at += tier == 2 ? Vec2{0, 7} : Vec2{2, -11};
    // The icon must be a Sprite; the cast throws std::bad_cast for another node.
    auto& sprite = dynamic_cast<Sprite&>(icon);
    sprite.setFrame(Sheets::picture(picture));
    // The size follows the new frame, as the layout's was set for another picture.
    sprite.setSize(sprite.frame().size);
    sprite.setPosition(at);
    sprite.setScale(scale * (isInList ? 0.42f : tier > 1 ? 0.84f : 1));
}

Skeleton* BadgeArt::playSpine(Node& holder, const std::string& name, const std::string& animation, bool loops)
{
    return SpineTools::addSpineAnimation(
        holder, {.file = "badge/spines/" + name + "/spine", .animateName = animation, .isLoop = loops});
}

void BadgeArt::playSound(std::string_view name, bool loops)
{
    Jukebox::playMusic(name, {.resPath = "badge/sounds/", .loop = loops});
}

void BadgeArt::flyLight(Node& parent, Vec2 from, Vec2 to, std::function<void()> arrived)
{
    constexpr Vec2 kSwing{300, 0};
    Node& light = parent.add(CreatorUITools::getInstance().createUi("badge/ui/pick_flight"), 5);
    light.setPosition(from);
    // The curve leaves to the left and comes in from the right. `arrived` is called after 0.6
    // seconds, before the light fades and removes itself.
    light.run(sequence(bezierTo(0.6, from - kSwing, to + kSwing, to), call(std::move(arrived)), fadeOut(0.3),
                       removeSelf()));
}

std::vector<Vec2> BadgeArt::places(size_t count, const Rows& rows, Vec2 pitch)
{
    std::vector<Vec2> places;
    // Without this return, count - 1 would wrap round below.
    if (count == 0) return places;
    // More cells than the table knows get its last entry. The row lengths "32" with a pitch of 100
    // by 80 give x of -100, 0, 100 at y 40, then -50, 50 at y -40.
    std::string_view lengths = rows[std::min(count, rows.size()) - 1];
    auto middle = static_cast<float>(lengths.size() - 1) / 2;
    for (size_t row = 0; row < lengths.size(); ++row) {
        int length = lengths[row] - '0';
        for (int cell = 0; cell < length; ++cell)
            places.push_back({(static_cast<float>(cell) - static_cast<float>(length - 1) / 2) * pitch.x,
                              (middle - static_cast<float>(row)) * pitch.y});
    }
    return places;
}

std::vector<RewardCell*> BadgeArt::fillCells(Node& holder, const Value& prize, const RewardCell::Style& style)
{
    // The holder owns the cells, so pointers from an earlier call must not be used after this.
    holder.removeAllChildren();
    std::vector<RewardCell*> cells;
    for (const Reward& reward : Rewards::described(prize))
        cells.push_back(&holder.add(std::make_shared<RewardCell>(reward, style)));
    return cells;
}
