#pragma once

#include "src/SlotGameTheme/Common/ThemeArt.h"

namespace grimvale {

/// What the scenery asks of the theme that shows it.
class SceneryHost {
public:
    virtual ~SceneryHost() = default;

    /// The root of the theme's main layout.
    virtual Node& scene() const = 0;
    virtual const ThemeArt& art() const = 0;
    /// The height that is free between content and header.
    virtual double headroom() const = 0;
    /// An entry of the theme's custom configuration.
    virtual Value config(std::string_view key) const = 0;

    virtual void playSound(std::string_view name, bool loop = false) const = 0;
    virtual void stopSound(std::string_view name) const = 0;
    virtual void playMusic(std::string_view name) const = 0;
    virtual void stopMusic() const = 0;

    /// A node by its path below the part of the layout that is fitted to the screen.
    Node& part(std::string_view path) const
    {
        return scene().need("down_node.down_node." + std::string(path));
    }
    /// A file below the theme's "textures/" folder. A picture that is missing leaves the sprite as it is.
    void setPicture(Sprite& sprite, const Value& file) const;
    /// The picture of a free game's type in a list of the configuration's `free_config`.
    void setFreePicture(Sprite& sprite, std::string_view list, int fg_type) const
    {
        setPicture(sprite, config("free_config")[list][fg_type]);
    }
    /// A skeleton that plays on and on.
    Handle<Skeleton> playLoop(const char* key, const char* animation, Node& parent, Vec2 pos = {},
                              int zOrder = 0) const;
    /// A skeleton that is kept, so that nothing is loaded at the moment when it is shown.
    std::shared_ptr<Skeleton> makeSkeleton(const char* key) const;
};

/// A part of the scenery. It lives as long as the layout that it moves.
class SceneryPart : public Component {
protected:
    explicit SceneryPart(const SceneryHost& host) : host_(host) {}
    const SceneryHost& host_;
};

/// Fades from one opacity to another, or takes the last at once.
void fade(Node& node, int from, int to, double seconds, bool animated = true);

} // namespace grimvale
