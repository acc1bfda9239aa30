#pragma once

#include "engine/draw/Texture.h"
#include "engine/widgets/Gauge.h"

/// A picture of which a share is shown: cut along its sides, or like a piece of cake.
class ProgressBar : public Gauge {
public:
    ProgressBar() = default;
    explicit ProgressBar(std::string_view picture) { setPicture(picture); }

    /// A bar without a size takes its picture's.
    void setPicture(std::string_view picture);
    /// Grows from the point `mid`, in shares of width and height from the lower left corner. The rates say
    /// how much it grows along each side: (1, 0) only in width. At the start it grows from left to right.
    void setBar(Vec2 mid, Vec2 changeRate);
    /// Grows around the middle, from an angle in degrees clockwise from the top.
    void setRadial(float start = 0, bool clockwise = true);

protected:
    void draw(Canvas& canvas, const Transform& world, const Paint& paint) override;

private:
    std::vector<Vec2> barShape() const;
    std::vector<Vec2> radialShape() const;

    Frame frame_;
    bool isRadial_ = false;
    Vec2 mid_{0, 0.5f}, rate_{1, 0};
    float start_ = 0;
    bool clockwise_ = true;
};
