/*
 * Loads what a theme needs and lets go of it when the theme is left. preLoadResAsync() starts a
 * pass in which sheets, pictures and skeletons register through begin(); that raises the total and
 * hands out the function that reports the end of the load. Each report that still counts moves the
 * progress, and the one that brings both counts together calls ended_. Callbacks remember pass_,
 * and those of skeletons also spineChain_, so raising these numbers turns older callbacks into
 * no-ops. Sounds are loaded beside this and don't count.
 */
#include "src/SlotGameTheme/Common/BaseSlotResourceLoader.h"

#include "engine/core/Workers.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/skeleton/Skeleton.h"
#include "src/HControllers/AudioControl.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/SlotGameTheme/core/SlotAudioManager.h"
#include "src/SlotGameTheme/core/SlotDataManager.h"
#include "src/SlotGameTheme/core/SlotUIManager.h"
#include "src/UI/CoverableScene.h"

#include <set>

namespace {

/// How all themes celebrate a big win.
const char* const commonThemeAudioList[] = {
    "sounds/bigwin/common_zrv_win1.mp3",     "sounds/bigwin/common_zrv_win1end.mp3",
    "sounds/bigwin/common_zrv_win2.mp3",     "sounds/bigwin/common_zrv_win2end.mp3",
    "sounds/bigwin/common_win3.mp3",         "sounds/bigwin/common_win3end.mp3",
    "sounds/bigwin/common_win4.mp3",         "sounds/bigwin/common_win4end.mp3",
    "sounds/bigwin/voice_sensationalwin.mp3"};

/// Pictures that all themes show, as entries for imageFile().
Value CommnonThemeRes()
{
    Value entries = Value::table();
    for (const char* bigWin :
         {"nopack/title_big.png", "nopack/title_huge.png", "nopack/title_massive.png",
          "nopack/title_sensational.png", "nopack/title_grand_jackpot.png", "nopack/glow.png",
          "nopack/rays.png", "nopack/heap.png", "nopack/plate.png", "fonts/number.png"})
        entries.add(Value::list({2, std::string("commonEffect/winCoinsEffects/default/") + bigWin}));
    // Place 7 puts a directory in front: {7, "fonts/zt01.png"} becomes getAutoRollPopup() +
    // "fonts/zt01.png". Place 2, used above, takes the path as it is.
    for (const char* autoSpin :
         {"textures/auto_showcoins.png", "fonts/zt01.png", "nopack/xingxing.png", "nopack/gfx_glow_13.png"})
        entries.add(Value::list({7, autoSpin}));
    return entries;
}

const SlotDataManager& data()
{
    return SlotDataManager::getInstance();
}

/// An entry of a list of pictures: where it lies, and its path there. Empty for an unknown place.
std::string imageFile(const Value& entry)
{
    // Lists count from 1, so entry[1] is the place and entry[2] the path.
    std::string path = entry[2].text();
    switch (entry[1].integer()) {
    case 1:
        return data().getThemeResourcePath() + path;
    case 2:
        return path;
    case 3:
        return data().getWinEffectPath() + path;
    case 7:
        return BaseSlotControl::getAutoRollPopup() + path;
    case 8:
        return "common_theme/boosted_jackpot/" + path;
    default:
        return "";
    }
}

} // namespace

void BaseSlotResourceLoader::preLoadResAsync(Progress progress, Once<> ended)
{
    progress_ = std::move(progress);
    ended_ = std::move(ended);
    // Loads of an earlier pass that end late must not count in this one.
    ++pass_;
    objLoadCnt_ = curLoadCnt_ = 0;
    Value resources = data().getResourceConfig();
    loadSheets(resources["plist_path"]);
    loadImages(CommnonThemeRes());
    loadImages(resources["all_img_path"]);
    loadThemeMusics();
    std::vector<std::string> spines;
    for (const Value& key : resources["spine_preload_list"].list())
        spines.push_back(SlotUIManager::getInstance().art()->getSpineFile(key.text()));
    loadSpines(std::move(spines));
    // With nothing to load, no report would ever come. One load with nothing behind it is counted
    // and ended, so that the counts meet at 1 of 1 and ended_ is called.
    if (objLoadCnt_ == 0) Workers::shared().finish(begin());
}

std::function<void()> BaseSlotResourceLoader::begin()
{
    // Counted when the load is registered, so that the total is already complete for work that
    // waits its turn.
    ++objLoadCnt_;
    return [self = Handle<BaseSlotResourceLoader>(*this), pass = pass_] {
        if (!self || self->pass_ != pass) return;
        ++self->curLoadCnt_;
        // With 4 loads counted, the third to end reports 75.
        if (self->progress_) self->progress_(100.0 * self->curLoadCnt_ / self->objLoadCnt_);
        if (self->curLoadCnt_ == self->objLoadCnt_) self->ended_();
    };
}

void BaseSlotResourceLoader::loadSheets(const Value& names)
{
    for (const Value& name : names.list()) {
        std::string sheet = SlotUIManager::getInstance().art()->getPlistPath(name.text());
        sheets_.push_back(sheet + ".plist");
        // The frames are registered before the load is reported, so that ended_ finds the sheets
        // usable.
        Texture::preload(sheet + ".png", [sheet, loaded = begin()] {
            Sheets::load(sheet + ".plist");
            loaded();
        });
    }
}

void BaseSlotResourceLoader::loadImages(const Value& entries)
{
    // An unknown place or an absent file is passed over before begin(), so it can't hold up the
    // end of the pass.
    for (const Value& entry : entries.list())
        if (std::string file = imageFile(entry); !file.empty() && Files::exists(file)) {
            Texture::preload(file, begin());
            kept_.push_back(Texture::load(file));
        }
}

/// One after the other, so that frames go on.
void BaseSlotResourceLoader::loadSpines(std::vector<std::string> files)
{
    auto isRunning = [self = Handle<BaseSlotResourceLoader>(*this), chain = ++spineChain_] {
        return self && self->spineChain_ == chain;
    };
    std::function<void()> next;
    // Built from the last file to the first, because each step holds a copy of the one after it.
    // For A and B, the step for B gets an empty next, the step for A gets B's, and the call below
    // starts A. begin() runs here for all files, so those still waiting are in the total.
    for (auto file = files.rbegin(); file != files.rend(); ++file)
        next = [this, isRunning, file = *file, loaded = begin(), next] {
            // The chain is checked again before the next step, since loaded() runs the caller's
            // callbacks, which may stop the chain or destroy the loader that the step uses.
            kept_.push_back(Skeleton::preload(file, [isRunning, loaded, next] {
                if (isRunning()) loaded();
                if (isRunning() && next) next();
            }));
        };
    if (next) next();
}

void BaseSlotResourceLoader::loadThemeMusics()
{
    // A set, so that a sound listed by both the theme and the common list is loaded once.
    std::set<std::string> files = SlotAudioManager::getInstance().getAudioFiles();
    for (const char* file : commonThemeAudioList)
        if (Files::exists(file)) files.insert(file);
    musics_ = AudioControl::getInstance().preloadAudio("", {files.begin(), files.end()});
}

void BaseSlotResourceLoader::unloadRes()
{
    constexpr double kLater = 3; // the theme is on the screen until the lobby is there
    ++pass_;
    stopLoadingSpines();
    ended_.cancel();
    AudioControl::getInstance().stopMusic();
    // The lists are emptied as they are taken, so a second call does not unload the same files
    // again.
    for (const std::string& file : std::exchange(musics_, {})) AudioControl::getInstance().unloadEffect(file);
    for (const std::string& sheet : std::exchange(sheets_, {})) Sheets::unload(sheet);
    kept_.clear();
    // The delayed work captures nothing of the loader, which may be gone by then.
    Scheduler::shared().after(kLater, [] {
        CoverableScene::forgetUnused();
        Sound::shared().purge();
    });
}
