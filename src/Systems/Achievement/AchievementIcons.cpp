/*
 * Binds achievement pictures to sprites and completes the ones whose package comes later. The
 * public binders work out a package and candidate paths and hand them to bind, which shows the
 * picture at once or leaves the request in waiting_. onIconPackageArrived then settles the
 * requests for that package. waiting_ holds at most one request per sprite, because bind first
 * drops the sprite's earlier one.
 */
#include "src/Systems/Achievement/AchievementIcons.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "rules/Achievement/AchievementDefinitions.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Systems/Achievement/AchievementPackages.h"

namespace {

// Does nothing when the package needs no download, so a request whose picture file alone is
// missing stays in waiting_ without a fetch.
void fetchIconPackage(const std::string& package)
{
    DownloadController& downloads = DownloadController::getInstance();
    if (!downloads.needDownload(DOWNLOAD_TYPE::SYSTEM, package)) return;
    downloads.downloadRes({.resType = DOWNLOAD_TYPE::SYSTEM,
                           .resKey = package,
                           .onSuccess = nullptr,
                           .priority = DOWNLOAD_PRIORITY::HIGH,
                           .order = 1});
}

} // namespace

std::string AchievementIcons::getAchievementIconPath(AchievementId id, int level)
{
    std::string file = format("%d_%d.png", id.index, level);
    if (id.isTheme()) return format("achievement_packs/achievement_icon_slots/theme%d/", id.index) + file;
    return "achievement_packs/" + AchievementPackages::getAchievementIconPackage(id) + "/nopack/" +
           nameOf(id.category) + "/" + file;
}

std::string AchievementIcons::getAchievementTitleIconPath(int title_id, bool unlocked)
{
    // The zeros are literal, not padding: title 5 gives CH005_01.png, title 12 gives
    // CH0012_01.png. Locked titles share one picture.
    return "achievement_packs/achievement_icon_hidden/nopack/titles/" +
           (unlocked ? format("CH00%d_01.png", title_id) : "TITLE.png");
}

Color AchievementIcons::getAchievementSealColor(int star)
{
    constexpr Color kColors[] = {
        {52, 196, 108}, {58, 160, 240}, {240, 100, 184}, {248, 140, 48}, {248, 204, 72}};
    return star >= 1 && star <= std::ssize(kColors) ? kColors[star - 1] : Color();
}

void AchievementIcons::showDisc(Sprite& seal, std::optional<Color> color)
{
    auto* disc = seal.find<Sprite>("disc");
    // An unused disc is hidden rather than removed, and its name lets the next call find it again.
    if (disc) disc->setVisible(color.has_value());
    if (!color) return;
    if (!disc) {
        disc = &seal.add(std::make_shared<Sprite>("commonImages/seal_disc.png"), -1);
        disc->setName("disc");
    }
    // Centred on every call, because show may just have swapped in a picture of another size.
    disc->setPosition(seal.width() / 2, seal.height() / 2);
    disc->setColor(*color);
}

void AchievementIcons::ensureAchievementIconOnReference(AchievementId id)
{
    fetchIconPackage(AchievementPackages::getAchievementIconPackage(id));
}

bool AchievementIcons::bindAchievementIcon(Sprite& sprite, AchievementId id, int level, const Look& look)
{
    // Level 1's picture stands in when the level has none of its own.
    return bind({sprite,
                 AchievementPackages::getAchievementIconPackage(id),
                 {getAchievementIconPath(id, level), getAchievementIconPath(id, 1)},
                 look});
}

bool AchievementIcons::bindAchievementIcon(Sprite& sprite, const FavouriteKey& seal,
                                           std::optional<float> scale)
{
    const AchievementDefinition* definition = AchievementDefinitions::get().find(seal.id);
    return bindAchievementIcon(
        sprite, seal.id, seal.level,
        {.scale = scale, .color_level = definition ? definition->level(seal.level).star : 0});
}

bool AchievementIcons::bindAchievementTitleIcon(Sprite& sprite, int title_id, bool unlocked,
                                                std::optional<float> scale)
{
    return bind({sprite,
                 AchievementPackages::getAchievementIconPackage({AchievementCategory::Hidden}),
                 {getAchievementTitleIconPath(title_id, unlocked)},
                 {.scale = scale}});
}

bool AchievementIcons::bind(const Waiting& icon)
{
    // Must come before the early return below: an older request left here would later overwrite
    // the new picture. Requests whose sprite is gone are dropped too.
    std::erase_if(waiting_, [&](const Waiting& other) {
        return !other.sprite || other.sprite.get() == icon.sprite.get();
    });
    std::string path = icon.readyPath();
    icon.show(path);
    if (!path.empty()) return true;
    waiting_.push_back(icon);
    fetchIconPackage(icon.package);
    return false;
}

void AchievementIcons::onIconPackageArrived(const std::string& package)
{
    // One at a time, since `on_ready` may bind other sprites anew.
    for (;;) {
        auto next = std::ranges::find_if(waiting_, [&](const Waiting& icon) {
            return icon.sprite && icon.package == package && !icon.readyPath().empty();
        });
        if (next == waiting_.end()) return;
        // Copied and erased before the callback, which may call bind and so change waiting_ and
        // invalidate the iterator. The loop ends because bind queues a request only while its
        // picture is not ready.
        Waiting icon = *next;
        waiting_.erase(next);
        icon.look.on_ready ? icon.look.on_ready() : icon.show(icon.readyPath());
    }
}

/// Empty while the picture is missing.
std::string AchievementIcons::Waiting::readyPath() const
{
    // Asked before the files, so a file already on the device does not count while its package
    // still needs a download.
    if (DownloadController::getInstance().needDownload(DOWNLOAD_TYPE::SYSTEM, package)) return "";
    auto path = std::ranges::find_if(paths, [](const std::string& file) { return Files::exists(file); });
    return path == paths.end() ? "" : *path;
}

void AchievementIcons::Waiting::show(const std::string& path) const
{
    bool isReady = !path.empty();
    sprite->setPicture(isReady ? path : "commonImages/achievement_loading.png");
    std::optional<Color> disc = isReady ? look.color : std::nullopt;
    // With color_level 3 and tint_ready false, the placeholder gets the pink disc and the real
    // picture none. An explicit colour applies to the real picture only.
    if (!disc && look.color_level > 0 && (!isReady || look.tint_ready))
        disc = getAchievementSealColor(look.color_level);
    showDisc(*sprite, disc);
    sprite->setVisible(true);
    if (look.scale) sprite->setScale(*look.scale);
}
