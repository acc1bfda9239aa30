#pragma once

#include "engine/draw/Particles.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"

#include <optional>

/// The placement of a theme's node in its parent.
struct ThemePlace {
    Vec2 pos = {};
    float scale = 1;
    int zOrder = 0;
};

/// What a theme looks like: its files, symbols and animations by the keys of its configuration, and the nodes
/// made of them. A key that a list lacks throws.
class ThemeArt {
public:
    struct Tables {
        std::string folder;     // the theme's resources, with "/" at the end
        Value resourceConfig;   // lists of files, and `spine_animation_config`
        Value symbolConfig;     // the entry of each symbol key
        Value symbolSpriteList; // the picture of each symbol key
    };
    explicit ThemeArt(Tables tables) : tables_(std::move(tables)) {}

    const Value& getSymbolConfig() const { return tables_.symbolConfig; }
    const Value& getSymbolSpriteList() const { return tables_.symbolSpriteList; }
    /// The preset of an animation key; null when there is none.
    Value resolveSymbolAnimationConfig(std::string_view key) const;

    /// The preset's SYMBOL_ANIMATION_TYPE; empty when there is no preset.
    std::string getSymbolAnimationType(std::string_view key) const;
    /// Whether a list of the resource configuration, as "fnt_list", has the key.
    bool isListed(const char* list, std::string_view key) const
    {
        return tables_.resourceConfig[list][key].isText();
    }

    std::string getFilePath(std::string_view path) const { return tables_.folder + std::string(path); }
    std::string getSpineFile(std::string_view key) const { return listed("spine/", "spine_list", key); }
    std::string getFntFilePath(std::string_view key) const { return listed("fonts/", "fnt_list", key); }
    std::string getCsbPath(std::string_view key) const { return listed("ui/", "csb_list", key); }

    std::string getParticleFile(std::string_view key) const;
    /// A sheet, by its name without extension.
    std::string getPlistPath(std::string_view name) const
    {
        return getFilePath("textures/") + std::string(name);
    }
    /// A frame of the sheet, or without one a picture of its own.
    std::string getPngFile(std::string_view pngName, std::string_view plistName = "") const;

    /// The picture of a symbol that rolls past; the painter makes one for each.
    static std::string smeared(std::string_view symbol);

    /// Null when there is no such picture.
    Sprite* addImage(std::string_view pngName, std::string_view plistName, Node& parent,
                     const ThemePlace& place = {}) const;
    Sprite* addSymbolSprite(int key, Node& parent, const ThemePlace& place = {}) const;
    Particles& addParticle(std::string_view key, Node& parent, const ThemePlace& place = {}) const;

    /// Unset fields are taken from the key's preset.
    struct Effect {
        std::string key;
        Node* parent = nullptr;
        std::optional<Vec2> pos = {};
        std::optional<int> zOrder = {};
        std::function<void()> completeCallback = {};
        std::string type = ""; // a SYMBOL_ANIMATION_TYPE
        // Skeletons:
        std::string animation = "", skin = "", spine_key = "";
        std::optional<bool> isRetain = {}; // stays when it has ended; a loop always does
        std::optional<bool> isLoop = {};
        std::optional<double> timeScale = {};
        std::optional<double> callbackDelay = {}; // from the animation's end to completeCallback
        std::optional<double> returnDelay = {};
        // Actions:
        Node* target = nullptr;
        std::function<Action(Node& target)> build_action = {};
        std::string preset = ""; // names an action, when there is no build_action
        // Layouts:
        std::string csb_key = "";
        std::function<void(Node&)> init_func = {};
        std::optional<double> duration = {}; // then the layout is removed; 0: it stays
    };
    struct Playing : Handle<Skeleton> {
        double returnDelay = 0; // seconds that the caller should wait before it goes on
    };
    /// A playing skeleton; null when its files are missing.
    Playing addSpineAnimation(const Effect& effect) const;
    /// Restarts the animation, if one is named, so that the skin shows from its first frame. An empty skin
    /// changes nothing.
    static void applySpineSkin(Skeleton& skeleton, std::string_view skin, std::string_view animation = "",
                               bool isLoop = false);
    /// Plays the animation by its type: a skeleton or a layout on the parent, or an action on the target.
    /// Returns the node; null when the animation, or the node to play it on, is missing.
    Handle<Node> addAnimationEffect(const Effect& effect) const;

private:
    std::string listed(const char* folder, const char* list, std::string_view key) const;
    Handle<Node> runAction(const Effect& effect, const Value& preset) const;
    Handle<Node> addPrefab(const Effect& effect, const Value& preset) const;

    Tables tables_;
};
