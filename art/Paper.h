#pragma once

#include "art/Finish.h"
#include "art/Shapes.h"

#include <memory>
#include <string>

/// A sheet to draw one picture on. Lengths are points, y points down from the upper left corner.
///
///     Paper paper(200, 80);
///     paper.draw(shapes::box({4, 2, 192, 70}, 35), finish("green").withBevel(8).withGloss(0.6).withShadow(6,
///     4)); paper.draw(letters::fitted("SPIN", {"Lato-Black.ttf", 40}, {20, 10, 160, 54}), finish("white"));
///     paper.save("spin.png");
class Paper {
public:
    /// Supersamples by the factor `sharpness`, which gives clean edges.
    Paper(double width, double height, int sharpness = 2);

    double width() const { return width_; }
    double height() const { return height_; }
    Rect area() const { return {0, 0, static_cast<float>(width_), static_cast<float>(height_)}; }

    /// The shape with its surface, edge, light, glow and shadow.
    void draw(const Shape& shape, const Finish& finish);
    /// The shape filled with a ramp that runs from one height to another, its end (1) uppermost.
    void wash(const Shape& shape, const Ramp& ramp, double top, double bottom);
    /// Another sheet on this one; `scale` is about its upper left corner.
    void place(const Paper& other, Vec2 at, double scale = 1, double opacity = 1);
    /// Light that is brightest in the middle; added to what lies below.
    void shineAt(Vec2 center, double radius, Tint tint);

    /// The Cairo context, for direct drawing. A transform set on it also applies to draw().
    cairo_t* pen() const { return pen_.get(); }

    /// The picture in its real size: premultiplied ARGB, as Cairo has it.
    std::shared_ptr<cairo_surface_t> finished() const;
    /// Throws when the file cannot be written.
    void save(const std::string& path) const;

private:
    double width_, height_;
    int sharpness_;
    std::shared_ptr<cairo_surface_t> surface_;
    std::shared_ptr<cairo_t> pen_;
};

/// Writes a surface as PNG, making its folder. Throws when that fails.
void savePng(cairo_surface_t* surface, const std::string& path);
