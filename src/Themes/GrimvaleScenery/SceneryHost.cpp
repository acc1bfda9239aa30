/*
 * Small helpers through which the scenery parts reach the theme's art: pictures by configured
 * name, looping or kept skeletons, and a fade that can be skipped.
 */
#include "src/Themes/GrimvaleScenery/SceneryHost.h"

namespace grimvale {

void SceneryHost::setPicture(Sprite& sprite, const Value& file) const
{
    // An entry that is not text, such as a missing one, leaves the sprite untouched.
    if (file.isText()) sprite.setPicture("#" + art().getFilePath("textures/") + file.text());
}

Handle<Skeleton> SceneryHost::playLoop(const char* key, const char* animation, Node& parent, Vec2 pos,
                                       int zOrder) const
{
    return art().addSpineAnimation({.key = key,
                                    .parent = &parent,
                                    .pos = pos,
                                    .zOrder = zOrder,
                                    .animation = animation,
                                    .isLoop = true});
}

std::shared_ptr<Skeleton> SceneryHost::makeSkeleton(const char* key) const
{
    return std::make_shared<Skeleton>(art().getSpineFile(key));
}

void fade(Node& node, int from, int to, double seconds, bool animated)
{
    // The start opacity is set at once, so an animated fade ignores what the node had before.
    node.setOpacity(animated ? from : to);
    if (animated) node.run(fadeTo(seconds, to));
}

} // namespace grimvale
