/*
 * Turns configuration keys into file paths, and those into sprites, particles, skeletons, layouts
 * and actions. An animation starts from its preset in `spine_animation_config`; fields set in the
 * Effect win over it. addAnimationEffect picks the way to play by type, while addSpineAnimation
 * can also be called directly and then needs no preset. Nodes go to the parent that the caller
 * names, and the tables are only read.
 */
#include "src/SlotGameTheme/Common/ThemeArt.h"

#include "engine/core/Text.h"
#include "src/Common/DataFile.h"
#include "src/SlotGameTheme/Config/SlotCommonConfig.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/SpineTools.h"

#include <stdexcept>

namespace {

Action blink()
{
    // Each round is 0.3 seconds hidden and 0.7 shown, so the blink takes 3 seconds and leaves the
    // node visible.
    return repeat(3, sequence(hide(), delay(0.3), show(), delay(0.7)));
}

/// Actions that presets name.
const std::pair<std::string_view, Action (*)()> SYMBOL_ACTION_PRESET[] = {{"blink", blink}};

void hang(Node& node, const ThemePlace& place)
{
    node.setPosition(place.pos);
    node.setScale(place.scale);
}

Sprite* addSprite(const std::string& picture, Node& parent, const ThemePlace& place)
{
    // Checked before the sprite is made, so that a missing picture gives null and adds nothing to
    // the parent.
    if (!Sheets::picture(picture)) return nullptr;
    auto& sprite = parent.add(std::make_shared<Sprite>(picture), place.zOrder);
    hang(sprite, place);
    return &sprite;
}

/// Nothing, unless the preset says so under one of the two names.
bool either(const Value& preset, const char* name, const char* other)
{
    return preset[name].boolean() || preset[other].boolean();
}

std::string textOr(const std::string& given, const Value& preset)
{
    // An empty string counts as unset, so a caller cannot use one to blank out a preset's text.
    return given.empty() ? preset.text() : given;
}

/// A skeleton that does not stay is hidden at its end, and removed once the callback has been called.
void endSkeleton(Skeleton& skeleton, bool stays, double callbackDelay, const std::function<void()>& callback)
{
    // Holds a handle instead of the reference: if the skeleton has gone by then, its removal is
    // skipped and the callback is still called.
    auto finish = [ended = Handle<Skeleton>(skeleton), stays, callback] {
        if (!stays && ended) ended->removeFromParent();
        if (callback) callback();
    };
    if (callbackDelay <= 0) return finish();
    // Only hidden for now, because the delay runs on the skeleton itself and needs it to stay in
    // the scene.
    if (!stays) skeleton.setVisible(false);
    skeleton.run(sequence(delay(callbackDelay), call(finish)));
}

} // namespace

// A leading "/" marks a path from the resource root: "/shared/x" gives "shared/x", while "x" in
// the theme folder "t/" with "spine/" gives "t/spine/x". An entry that is missing or not text
// throws, naming the theme, the list and the key.
std::string ThemeArt::listed(const char* folder, const char* list, std::string_view key) const
{
    Value file = tables_.resourceConfig[list][key];
    if (!file.isText())
        throw std::runtime_error(tables_.folder + ": " + list + " has no " + std::string(key));
    std::string name = file.text();
    return name.starts_with('/') ? name.substr(1) : tables_.folder + folder + name; // of several themes
}

std::string ThemeArt::getParticleFile(std::string_view key) const
{
    return listed("particle/", "particle_path", key) + ".plist";
}

std::string ThemeArt::getPngFile(std::string_view pngName, std::string_view plistName) const
{
    // Picture "a" is "textures/s/a.png" on sheet "s" and "nopack/a.png" without a sheet, both
    // under the theme's folder.
    std::string folder = plistName.empty() ? getFilePath("nopack") : getPlistPath(plistName);
    return folder + "/" + std::string(pngName) + ".png";
}

// --- Pictures ---

std::string ThemeArt::smeared(std::string_view symbol)
{
    // "a.png" becomes "a_smeared.png"; a name without ".png" comes back unchanged.
    return replaceAll(std::string(symbol), ".png", "_smeared.png");
}

Sprite* ThemeArt::addImage(std::string_view pngName, std::string_view plistName, Node& parent,
                           const ThemePlace& place) const
{
    // The "#" goes only before names of sheet frames, which tells them from picture files.
    return addSprite((plistName.empty() ? "" : "#") + getPngFile(pngName, plistName), parent, place);
}

Sprite* ThemeArt::addSymbolSprite(int key, Node& parent, const ThemePlace& place) const
{
    // The list's text is used as it stands, with no theme folder put before it.
    return addSprite(getSymbolSpriteList()[key].text(), parent, place);
}

Particles& ThemeArt::addParticle(std::string_view key, Node& parent, const ThemePlace& place) const
{
    // An unknown key throws in getParticleFile before anything is added, so a reference can be
    // returned.
    auto& particles = parent.add(std::make_shared<Particles>(getParticleFile(key)), place.zOrder);
    hang(particles, place);
    return particles;
}

// --- Animations ---

Value ThemeArt::resolveSymbolAnimationConfig(std::string_view key) const
{
    return tables_.resourceConfig["spine_animation_config"][key];
}

std::string ThemeArt::getSymbolAnimationType(std::string_view key) const
{
    Value preset = resolveSymbolAnimationConfig(key);
    // A preset that names no type counts as a skeleton.
    return preset ? preset["type"].text(SYMBOL_ANIMATION_TYPE::SPINE) : "";
}

void ThemeArt::applySpineSkin(Skeleton& skeleton, std::string_view skin, std::string_view animation,
                              bool isLoop)
{
    if (skin.empty()) return;
    // The skin is set before the animation is started.
    skeleton.setSkin(skin);
    if (!animation.empty()) skeleton.play(animation, isLoop);
}

ThemeArt::Playing ThemeArt::addSpineAnimation(const Effect& effect) const
{
    Value preset = resolveSymbolAnimationConfig(effect.key);
    std::string file = textOr(effect.spine_key, preset["spine_key"]);
    // The skeleton's name comes from the effect, then the preset, then the key itself, so a key
    // without a preset can still name a skeleton.
    if (file.empty()) file = effect.key;
    // A name that `spine_list` lacks is taken as a path; asking getSpineFile for it would throw.
    if (isListed("spine_list", file)) file = getSpineFile(file);

    auto made = SpineTools::load(file);
    if (!effect.parent || !made) return {};
    Skeleton& skeleton = effect.parent->add(made, effect.zOrder.value_or(preset["zOrder"].integer()));
    skeleton.setPosition(effect.pos.value_or(dataFile::point(preset["pos"])));
    skeleton.setTimeScale(effect.timeScale.value_or(preset["timeScale"].number(1)));
    // No animation is passed, so this only sets the skin; the play call below starts the
    // animation.
    applySpineSkin(skeleton, textOr(effect.skin, preset["skin"]));

    bool loops = effect.isLoop.value_or(either(preset, "loop", "isLoop"));
    // A loop stays even when `isRetain` is false.
    bool stays = loops || effect.isRetain.value_or(either(preset, "retain", "isRetain"));
    double wait = effect.callbackDelay.value_or(preset["callbackDelay"].number());
    // A skeleton that stays and has no callback needs nothing done at its end, so no handler is
    // set.
    if (!stays || effect.completeCallback)
        skeleton.onEnd([&skeleton, stays, wait, done = effect.completeCallback](auto&) {
            endSkeleton(skeleton, stays, wait, done);
        });
    skeleton.play(textOr(effect.animation, preset["animation"]), loops);
    // Nothing here waits for `returnDelay`; it is handed to the caller.
    return {skeleton, effect.returnDelay.value_or(preset["returnDelay"].number())};
}

Handle<Node> ThemeArt::addAnimationEffect(const Effect& effect) const
{
    Value preset = resolveSymbolAnimationConfig(effect.key);
    if (!preset) return nullptr;
    std::string type = effect.type.empty() ? getSymbolAnimationType(effect.key) : effect.type;
    // Passes on the skeleton alone, without its `returnDelay`.
    if (type == SYMBOL_ANIMATION_TYPE::SPINE) return addSpineAnimation(effect).lock();
    if (type == SYMBOL_ANIMATION_TYPE::ACTION) return runAction(effect, preset);
    if (type == SYMBOL_ANIMATION_TYPE::PREFAB) return addPrefab(effect, preset);
    return nullptr;
}

Handle<Node> ThemeArt::runAction(const Effect& effect, const Value& preset) const
{
    if (!effect.target) return nullptr;
    // Actions still running on the target are stopped, so that they do not mix with the new one.
    effect.target->stopAll();
    // A `build_action` wins over any preset name.
    if (effect.build_action) {
        effect.target->run(effect.build_action(*effect.target));
        return *effect.target;
    }
    std::string wanted = textOr(effect.preset, preset["preset"]);
    // A name that the table lacks starts nothing, yet the target is still returned.
    for (const auto& [name, make] : SYMBOL_ACTION_PRESET)
        if (name == wanted) effect.target->run(make());
    return *effect.target;
}

Handle<Node> ThemeArt::addPrefab(const Effect& effect, const Value& preset) const
{
    std::string key = textOr(effect.csb_key, preset["csb_key"]);
    if (key.empty() || !effect.parent) return nullptr;
    auto made = CreatorUITools::getInstance().createUi(getCsbPath(key));
    Node& node = effect.parent->add(made, effect.zOrder.value_or(preset["zOrder"].integer()));
    // The position is the effect's, else the preset's `delta_pos`, else its `pos`.
    node.setPosition(
        effect.pos.value_or(dataFile::point(preset["delta_pos"], dataFile::point(preset["pos"]))));
    // Without a preset scale the layout keeps its own.
    if (preset["scale"].exists()) node.setScale(dataFile::length(preset["scale"], 1));
    // Runs after the placement, so it can change the position and scale set above.
    if (effect.init_func) effect.init_func(node);
    // After a positive duration the callback is called first, and then the node removes itself.
    if (double seconds = effect.duration.value_or(preset["duration"].number()); seconds > 0)
        node.run(sequence(delay(seconds), call([done = effect.completeCallback] {
                              if (done) done();
                          }),
                          removeSelf()));
    return node;
}
