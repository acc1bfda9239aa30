#pragma once

#include "art/skeletons/Puppet.h"

namespace puppets {

/// A figure whose parts are drawn where they belong on one sheet. Bones lie at their joints, and pictures
/// keep their place on the sheet.
class Figure {
public:
    /// `parts` is the name prefix of the figure's drawings. The sheet is scaled to `height`.
    Figure(Actor& actor, std::string parts, Size sheet, double height, std::string colour = "");

    /// The joint is a place on the sheet, from its upper left corner.
    void bone(const std::string& name, Vec2 joint, const std::string& parent = "");
    /// The first picture is seen at rest. One that `adds` is golden light.
    void slot(const std::string& name, const std::string& bone, const std::vector<std::string>& pictures,
              bool adds = false);
    /// The other side's part is this picture in a mirror.
    void mirrored(const std::string& name, const std::string& picture);
    double unit() const { return unit_; }

private:
    void addPicture(const std::string& name);

    Actor& actor_;
    std::string parts_, colour_;
    Size sheet_;
    double unit_;
    std::map<std::string, Vec2> joints_ = {{"", {}}};
};

} // namespace puppets
