/*
 * Turns places on a drawing sheet, with y down from the upper left, into bone offsets with y up
 * from the sheet's middle. Joints are remembered by name, so a bone must be added before its
 * children, slots and mirrored parts.
 */
#include "art/skeletons/Figure.h"

namespace puppets {

Figure::Figure(Actor& actor, std::string parts, Size sheet, double height, std::string colour)
    : actor_(actor), parts_(std::move(parts)), colour_(std::move(colour)), sheet_(sheet),
      unit_(height / sheet.height)
{
}

void Figure::bone(const std::string& name, Vec2 joint, const std::string& parent)
{
    // On a sheet of 220 by 260 scaled to a height of 130, the joint (110, 252) comes to (0, -61).
    Vec2 at{static_cast<float>((joint.x - sheet_.width / 2) * unit_),
            static_cast<float>((sheet_.height / 2 - joint.y) * unit_)};
    actor_.bone(name, at - joints_[parent], parent);
    joints_[name] = at;
}

void Figure::addPicture(const std::string& name)
{
    if (!actor_.pictures.contains(name))
        actor_.picture(name, motif(parts_ + name, sheet_.width * unit_, sheet_.height * unit_, colour_));
}

void Figure::slot(const std::string& name, const std::string& bone, const std::vector<std::string>& pictures,
                  bool adds)
{
    for (const std::string& picture : pictures) addPicture(picture);
    // Every picture is as large as the sheet, so shifting it back by the joint puts it in place.
    actor_.slot({.name = name,
                 .bone = bone,
                 .pictures = pictures,
                 .at = Vec2{} - joints_[bone],
                 .adds = adds,
                 .tint = adds ? "ffa84070" : ""});
}

void Figure::mirrored(const std::string& name, const std::string& picture)
{
    addPicture(picture);
    actor_.bone(name + "_mirror", {}, name);
    actor_.bones.back().mirrored = true;
    // The mirror turns x around, so x keeps its sign here and only y is negated.
    actor_.slot({.name = name,
                 .bone = name + "_mirror",
                 .pictures = {picture},
                 .at = {joints_[name].x, -joints_[name].y}});
}

} // namespace puppets
