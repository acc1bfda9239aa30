/*
 * Looks up the season's replacements by paths built from its resource key. Layouts fall back to
 * the shared one here, while frame() and file() return nothing and leave the fallback to the
 * caller.
 */
#include "src/Systems/Collection/Album/AlbumSkin.h"

#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "src/Systems/Collection/CollectionSeason.h"
#include "src/UI/CreatorUITools.h"

void AlbumSkin::buildLayout(const std::string& name, Node& owner)
{
    CreatorUITools& layouts = CreatorUITools::getInstance();
    std::string own = CollectionSeason::getSeasonResourceKey() + "/ui/" + name;
    layouts.createUi(layouts.hasLayout(own) ? own : "collection/ui/" + name, owner);
}

std::optional<std::string> AlbumSkin::frame(const std::string& sheet, const std::string& name)
{
    std::string folder = CollectionSeason::getSeasonResourceKey() + "/textures/" + sheet;
    std::string path = folder + "/" + name + ".png";
    // The order matters: the sheet is loaded only if its file exists, and the frame is looked up
    // only once the sheet is loaded.
    if (!Files::exists(folder + ".plist") || !Sheets::load(folder + ".plist") || !Sheets::hasFrame(path))
        return {};
    // The "#" tells a frame in a sheet from a plain file path, which file() returns without it.
    return "#" + path;
}

std::optional<std::string> AlbumSkin::file(const std::string& name)
{
    std::string path = CollectionSeason::getSeasonResourceKey() + "/nopack/" + name + ".png";
    if (!Files::exists(path)) return {};
    return path;
}
