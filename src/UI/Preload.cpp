/*
 * Turns a screen's list of pictures into file names, and loads or forgets the textures and sheets
 * of these names. Nothing is remembered in between, so unloadRes() needs the same Pictures that
 * preLoadResAsync() was given.
 */
#include "src/UI/Preload.h"

#include "engine/core/Text.h"
#include "engine/draw/Texture.h"

namespace {

std::vector<std::string> frameFiles(const Preload::Pictures& pictures)
{
    std::vector<std::string> files;
    // Prefix "a/", pattern "b_%02d.png" and count 2 give a/b_01.png and a/b_02.png; count 0 gives
    // none.
    for (const auto& [pattern, count] : pictures.frameAnimate)
        for (int i = 1; i <= count; ++i) files.push_back(pictures.prefix + format(pattern.c_str(), i));
    return files;
}

} // namespace

void Preload::preLoadResAsync(const Pictures& pictures)
{
    for (const std::string& name : pictures.plistAnimate) {
        std::string sheet = pictures.prefix + name;
        Texture::preload(sheet + ".png", [sheet] { Sheets::load(sheet + ".plist"); });
    }
    for (const std::string& file : frameFiles(pictures)) Texture::preload(file, nullptr);
}

void Preload::unloadRes(const Pictures& pictures)
{
    for (const std::string& name : pictures.plistAnimate) {
        Sheets::unload(pictures.prefix + name + ".plist");
        Texture::forget(pictures.prefix + name + ".png");
    }
    for (const std::string& file : frameFiles(pictures)) Texture::forget(file);
}
