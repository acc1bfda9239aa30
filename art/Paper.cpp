/*
 * Turns shapes into shaded pixels on a supersampled Cairo surface. Paper::draw rasterizes a shape
 * into an alpha mask with a margin around it, lets Coat work out a colour for each mask pixel from
 * its distance to the edge, and composites that layer through the pen. The other drawing methods
 * use Cairo alone. finished() averages the supersampled pixels down to the real size, and save()
 * hands the result to savePng. Colours are premultiplied in Pixel and in the surfaces, but not in
 * Tint.
 */
#include "art/Paper.h"
#include "art/Mask.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <filesystem>
#include <stdexcept>

namespace {

// Points towards the light, with y growing downwards. Its length is about 1, so the product with a
// slope no longer than 1 stays within about -1..1.
constexpr double kLightX = -0.26, kLightY = -0.966; // from above, a little from the left

// The returned pointer owns the surface. Cairo clears a new image surface, so it starts out
// transparent.
std::shared_ptr<cairo_surface_t> newSurface(cairo_format_t format, int width, int height)
{
    cairo_surface_t* surface = cairo_image_surface_create(format, width, height);
    if (cairo_surface_status(surface)) throw std::runtime_error("no memory for a picture");
    return {surface, cairo_surface_destroy};
}

// The context holds its own reference to the surface, so the two pointers may be released in any
// order.
std::shared_ptr<cairo_t> newPen(const std::shared_ptr<cairo_surface_t>& surface)
{
    std::shared_ptr<cairo_t> pen(cairo_create(surface.get()), cairo_destroy);
    cairo_set_antialias(pen.get(), CAIRO_ANTIALIAS_BEST);
    return pen;
}

// A width of 0 stands for "nothing drawn"; draw() tests for it.
struct Region {
    int x = 0, y = 0, width = 0, height = 0;
};

/// The part of an alpha surface that is not empty.
Region inkOf(cairo_surface_t* alpha)
{
    int width = cairo_image_surface_get_width(alpha), height = cairo_image_surface_get_height(alpha);
    // The limits start out crossed, so a surface without ink still has right <= left at the end.
    // right and bottom are exclusive.
    int stride = cairo_image_surface_get_stride(alpha), left = width, right = 0, top = height, bottom = 0;
    const unsigned char* row = cairo_image_surface_get_data(alpha);
    for (int y = 0; y < height; ++y, row += stride) {
        const unsigned char* end = row + width;
        const unsigned char* first = std::find_if(row, end, [](unsigned char a) { return a != 0; });
        // Leaving out empty rows also guarantees that the backward search below meets a filled
        // byte before it reaches the row's start.
        if (first == end) continue;
        while (!end[-1]) --end;
        left = std::min(left, static_cast<int>(first - row));
        right = std::max(right, static_cast<int>(end - row));
        top = std::min(top, y);
        bottom = y + 1;
    }
    return right > left ? Region{left, top, right - left, bottom - top} : Region{};
}

struct Pixel {
    double r = 0, g = 0, b = 0, a = 0; // premultiplied

    // Lays the tint over what is already there. White with alpha 0.5 at strength 0.5 on an empty
    // pixel gives 0.25 in all four fields. The clamp lets callers pass plain distances as
    // strength.
    void cover(const Tint& tint, double strength)
    {
        double alpha = std::clamp(strength, 0.0, 1.0) * tint.a, rest = 1 - alpha;
        r = tint.r * alpha + r * rest;
        g = tint.g * alpha + g * rest;
        b = tint.b * alpha + b * rest;
        a = alpha + a * rest;
    }
    // Cairo's ARGB32 is a native 32-bit word with alpha in the top byte. Adding 0.5 rounds to the
    // nearest step: 0.5 becomes 128.
    uint32_t packed() const
    {
        auto byte = [](double value) {
            return static_cast<uint32_t>(std::clamp(value, 0.0, 1.0) * 255 + 0.5);
        };
        return byte(a) << 24 | byte(r) << 16 | byte(g) << 8 | byte(b);
    }
};

// `from` may be the larger one, and then the result falls as the value rises: from 0.5 to 0.4, a
// value of 0.45 gives 0.5 and 0.3 gives 1. The two must differ, as their difference is the
// divisor.
double smoothStep(double from, double to, double value)
{
    double t = std::clamp((value - from) / (to - from), 0.0, 1.0);
    return t * t * (3 - 2 * t);
}

/// Draws one shape's surface pixel by pixel; lengths are pixels.
class Coat {
public:
    // The finish is kept by reference and must outlive the coat. Everything that at() looks up is
    // prepared here, so at() itself changes nothing.
    Coat(Mask mask, const Region& ink, const Finish& finish, double scale)
        : mask_(std::move(mask)), ink_(ink), finish_(finish), scale_(scale)
    {
        // light() and paintRims() read the distances without a null check, so bevel and rims must
        // be part of this condition. Gloss and inner need them for a real depth, which would
        // otherwise be 0 everywhere.
        bool needsDistance =
            finish.bevel > 0 || finish.gloss > 0 || finish.inner.size > 0 || !finish.rims.empty();
        if (needsDistance) distance_ = std::make_unique<Mask>(mask_.distance());
        if (finish.bevel > 0) light();
        // Widened before it is blurred, so that the glow is still strong just outside the rims.
        // Size 10 at scale 2 grows by 6 pixels beyond the rims and blurs by 20.
        if (finish.glow.size > 0)
            glow_ = std::make_unique<Mask>(
                grown(finish.glow.size * scale * 0.3).blurred(finish.glow.size * scale));
        // Blurred in place; at() applies the drop.
        if (finish.shadow.size > 0)
            shadow_ = std::make_unique<Mask>(grown(0).blurred(finish.shadow.size * scale));
        for (int i = 0; i < 256; ++i) ramp_[i] = finish.ramp.at(i / 255.0);
    }

    // Paints from the bottom up: shadow, glow, rims, then the shape's own surface. On an edge
    // pixel covered by half, half of what lies below shows through.
    Pixel at(int x, int y) const
    {
        Pixel pixel;
        if (shadow_) {
            // The shadow lies lower than the shape, so a pixel looks up the row that far above it:
            // with drop 4 at scale 2, row 20 reads row 12. Rows outside the mask have no shadow.
            int above = y - static_cast<int>(std::lround(finish_.shadow.drop * scale_));
            if (above >= 0 && above < mask_.height) pixel.cover(finish_.shadow.tint, shadow_->at(x, above));
        }
        if (glow_) pixel.cover(finish_.glow.tint, glow_->at(x, y));
        paintRims(pixel, x, y);
        double cover = mask_.at(x, y);
        if (cover <= 0) return pixel;
        pixel.cover(surface(x, y), cover);
        return pixel;
    }

private:
    /// The shape with its rims, which also throw a shadow, and `more` around it.
    Mask grown(double more) const
    {
        // Rim widths are in points and `more` is in pixels, so only the rims are scaled.
        double reach = more;
        for (const Finish::Line& rim : finish_.rims) reach += rim.width * scale_;
        if (reach <= 0) return mask_;
        return mask_.grown(reach);
    }

    /// How much each pixel of a rounded edge is turned to the light, -1..1.
    void light()
    {
        double bevel = finish_.bevel * scale_;
        Mask slopeX(mask_.width, mask_.height), slopeY(mask_.width, mask_.height);
        Mask ground = *distance_; // smoothed, as steps of pixels would show as ridges
        // Distances are negative inside the shape. Only the band of the bevel matters; levelling
        // the rest, with 8 pixels to spare on both sides, keeps far values out of the smoothing.
        for (float& value : ground.cover) value = std::clamp(value, static_cast<float>(-bevel - 8), 8.f);
        ground = ground.blurred(3);
        // The outermost pixels are left out because the slope needs a neighbour on each side. They
        // stay 0.
        for (int y = 1; y + 1 < mask_.height; ++y)
            for (int x = 1; x + 1 < mask_.width; ++x) {
                double depth = -distance_->at(x, y);
                // Starts 2 pixels outside the edge, so that the softening below does not mix flat
                // zeros into the edge itself.
                if (depth < -2 || depth > bevel) continue;
                double dx = ground.at(x + 1, y) - ground.at(x - 1, y);
                double dy = ground.at(x, y + 1) - ground.at(x, y - 1);
                // The direction points outwards. The lower limit of 0.5 avoids a division by zero
                // where opposite sides meet and the differences cancel out. Steepness falls from 1
                // at the edge to 0 at the bevel's end: bevel 8 and depth 2 give 0.75.
                double length = std::max(std::hypot(dx, dy), 0.5), steep = 1 - std::max(depth, 0.0) / bevel;
                slopeX.at(x, y) = static_cast<float>(dx / length * steep);
                slopeY.at(x, y) = static_cast<float>(dy / length * steep);
            }
        double soften = std::min(bevel * 0.25, 6.0);
        slopeX = slopeX.blurred(soften);
        slopeY = slopeY.blurred(soften);
        // An upper edge has the slope (0, -1) and gets up to 0.966, a lower edge up to -0.966. All
        // masks here have the same size, so one index fits them all.
        lit_ = std::make_unique<Mask>(mask_.width, mask_.height);
        for (size_t i = 0; i < lit_->cover.size(); ++i)
            lit_->cover[i] = static_cast<float>(slopeX.cover[i] * kLightX + slopeY.cover[i] * kLightY);
    }

    void paintRims(Pixel& pixel, int x, int y) const
    {
        double reach = 0;
        for (const Finish::Line& rim : finish_.rims) reach += rim.width * scale_;
        // From the outermost rim inwards, each one filled right down to the shape and then covered
        // by the next. With widths 2 and 3 at scale 1, the second is painted out to 5 and the
        // first over it out to 2, which leaves the second visible from 2 to 5.
        for (auto rim = finish_.rims.rbegin(); rim != finish_.rims.rend(); ++rim) {
            // Gives a soft edge one pixel wide: 0.5 exactly at the rim's end, 0 half a pixel
            // further out.
            pixel.cover(rim->tint, reach + 0.5 - distance_->at(x, y));
            reach -= rim->width * scale_;
        }
    }

    Tint surface(int x, int y) const
    {
        // Runs from 0 at the top of the ink to 1 at its bottom, measured at pixel centres.
        double down = (y - ink_.y + 0.5) / ink_.height, lit = lit_ ? lit_->at(x, y) : 0;
        // A flat pixel gets only the fall from top to bottom: with fall 0.4 the light goes from
        // 0.7 down to 0.3. The more an edge is turned to or from the light, the less the fall
        // counts.
        double light = 0.5 + 0.5 * (lit + (1 - std::abs(lit)) * finish_.fall * (1 - 2 * down));
        Tint tint = ramp_[static_cast<int>(std::clamp(light, 0.0, 1.0) * 255)];
        double depth = distance_ ? -distance_->at(x, y) : 0;
        if (finish_.inner.size > 0) {
            // Squared, so that the inner tint gathers at the edge: with size 10 at scale 1, depth
            // 5 gives 0.25.
            double near = std::clamp(1 - depth / (finish_.inner.size * scale_), 0.0, 1.0);
            tint = blended(tint, finish_.inner.tint, near * near);
        }
        if (finish_.gloss > 0) tint = blended(tint, {1, 1, 1, 1}, finish_.gloss * reflection(x, down, depth));
        return tint;
    }

    // Changes the colour but keeps the alpha of `below`, so a highlight does not make a
    // translucent surface more opaque.
    static Tint blended(const Tint& below, const Tint& above, double strength)
    {
        Tint result = below.mixed(above, above.a * strength);
        result.a = below.a;
        return result;
    }

    /// A window's reflection on the upper half, some way in from the edge.
    double reflection(int x, double down, double depth) const
    {
        // At least 1.5 points or 4.5 % of the shorter side: ink of 100 by 200 pixels at scale 2
        // gives 4.5.
        double inset = std::max(1.5 * scale_, 0.045 * std::min(ink_.width, ink_.height));
        double across = 2 * (x - ink_.x + 0.5) / ink_.width - 1;
        // The lower end is curved, at 0.47 of the height in the middle and 0.40 at the sides.
        double end = 0.47 - 0.07 * across * across, soft = 1.2 / ink_.height * scale_;
        double shape =
            smoothStep(inset - scale_, inset + scale_, depth) * smoothStep(end + soft, end - soft, down);
        // Fades from 0.75 at the top to 0.2 at the lower end.
        return shape * (0.75 - 0.55 * std::clamp(down / end, 0.0, 1.0));
    }

    Mask mask_;
    Region ink_; // where the shape itself lies in the mask
    const Finish& finish_;
    double scale_;
    Tint ramp_[256];
    // Null when the finish has no use for them.
    std::unique_ptr<Mask> distance_, lit_, glow_, shadow_;
};

// Pixels to leave free around the shape. Glow and shadow overlap, so only the larger one counts.
// One rim of 2, glow 10, shadow 6 with drop 4 at scale 2 make (2 + 14) * 2 + 3 = 35. Anything new
// that reaches beyond the shape must be added here, or it is cut off.
int marginOf(const Finish& finish, double scale)
{
    double rims = 0;
    for (const Finish::Line& rim : finish.rims) rims += rim.width;
    double soft = std::max(finish.glow.size * 1.4, finish.shadow.size + std::abs(finish.shadow.drop));
    return static_cast<int>(std::ceil((finish.grow + rims + soft) * scale)) + 3;
}

} // namespace

// Sizes are rounded up to whole points before they are multiplied, so finished() can average whole
// blocks: 99.5 points at sharpness 2 make 200 pixels. The pen is made from the surface, so
// surface_ must stay declared before pen_.
Paper::Paper(double width, double height, int sharpness)
    : width_(width), height_(height), sharpness_(sharpness),
      surface_(newSurface(CAIRO_FORMAT_ARGB32, static_cast<int>(std::ceil(width)) * sharpness,
                          static_cast<int>(std::ceil(height)) * sharpness)),
      pen_(newPen(surface_))
{
    cairo_scale(pen(), sharpness, sharpness);
}

void Paper::draw(const Shape& shape, const Finish& finish)
{
    cairo_matrix_t matrix;
    cairo_get_matrix(pen(), &matrix);
    // The root of the determinant is the mean scale and is not changed by a rotation. Stretching 4
    // times across and 1 time down counts as 2.
    double scale = std::sqrt(std::abs(matrix.xx * matrix.yy - matrix.xy * matrix.yx));
    int margin = marginOf(finish, scale);

    // The shape may reach over the paper's edge by the margin, so that its own edge is not seen there.
    int width = cairo_image_surface_get_width(surface_.get()) + 2 * margin;
    int height = cairo_image_surface_get_height(surface_.get()) + 2 * margin;
    auto alpha = newSurface(CAIRO_FORMAT_A8, width, height);
    auto stamp = newPen(alpha);
    // The pen's matrix works first and the shift by the margin after it, so the margin stays in
    // pixels whatever the transform.
    cairo_translate(stamp.get(), margin, margin);
    cairo_transform(stamp.get(), &matrix);
    shape(stamp.get());
    cairo_surface_flush(alpha.get());
    Region ink = inkOf(alpha.get());
    // An empty shape, or one wholly outside the sheet and its margin, leaves the sheet as it is.
    if (!ink.width) return;

    // Only the ink and its margin are shaded, as the work per pixel is costly. Both values count
    // from the corner of the alpha surface.
    int left = std::max(0, ink.x - margin), top = std::max(0, ink.y - margin);
    Mask mask(std::min(width, ink.x + ink.width + margin) - left,
              std::min(height, ink.y + ink.height + margin) - top);
    const unsigned char* bytes = cairo_image_surface_get_data(alpha.get());
    int stride = cairo_image_surface_get_stride(alpha.get());
    for (int y = 0; y < mask.height; ++y)
        for (int x = 0; x < mask.width; ++x)
            mask.at(x, y) = bytes[(y + top) * static_cast<ptrdiff_t>(stride) + x + left] / 255.f;

    // marginOf() has already counted this growth. The ink must grow along with the mask, since the
    // shading measures its height and width from it.
    if (finish.grow > 0) {
        int more = static_cast<int>(std::ceil(finish.grow * scale));
        mask = mask.grown(finish.grow * scale);
        ink = {ink.x - more, ink.y - more, ink.width + 2 * more, ink.height + 2 * more};
    }
    auto layer = newSurface(CAIRO_FORMAT_ARGB32, mask.width, mask.height);
    auto* pixels = reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(layer.get()));
    int pitch = cairo_image_surface_get_stride(layer.get()) / 4;
    // Read now, because the mask is moved into the coat on the next line.
    int rows = mask.height, columns = mask.width;
    Coat coat(std::move(mask), {ink.x - left, ink.y - top, ink.width, ink.height}, finish, scale);
    for (int y = 0; y < rows; ++y)
        for (int x = 0; x < columns; ++x)
            pixels[y * static_cast<ptrdiff_t>(pitch) + x] = coat.at(x, y).packed();
    cairo_surface_mark_dirty(layer.get());

    cairo_save(pen());
    // The layer is already in device pixels; with the pen's matrix it would be transformed twice.
    // With ink at 50 and a margin of 35, left is 15 and the layer goes to -20, which puts the ink
    // at 15 on the sheet.
    cairo_identity_matrix(pen());
    cairo_set_source_surface(pen(), layer.get(), left - margin, top - margin);
    cairo_paint(pen());
    cairo_restore(pen());
}

void Paper::wash(const Shape& shape, const Ramp& ramp, double top, double bottom)
{
    // Runs from bottom to top, so a stop at 0 lies at `bottom`.
    std::shared_ptr<cairo_pattern_t> colours(cairo_pattern_create_linear(0, bottom, 0, top),
                                             cairo_pattern_destroy);
    for (const Ramp::Stop& stop : ramp.stops)
        cairo_pattern_add_color_stop_rgba(colours.get(), stop.place, stop.tint.r, stop.tint.g, stop.tint.b,
                                          stop.tint.a);
    // The shape is gathered as alpha only and then used as a mask, so its own colour does not
    // matter.
    cairo_push_group_with_content(pen(), CAIRO_CONTENT_ALPHA);
    shape(pen());
    std::shared_ptr<cairo_pattern_t> mask(cairo_pop_group(pen()), cairo_pattern_destroy);
    cairo_set_source(pen(), colours.get());
    cairo_mask(pen(), mask.get());
}

void Paper::place(const Paper& other, Vec2 at, double scale, double opacity)
{
    cairo_save(pen());
    cairo_translate(pen(), at.x, at.y);
    // The other sheet has sharpness_ pixels to a point. Dividing by that brings it back to points,
    // whatever the sharpness of this one.
    cairo_scale(pen(), scale / other.sharpness_, scale / other.sharpness_);
    cairo_set_source_surface(pen(), other.surface_.get(), 0, 0);
    // The filter belongs to the source pattern, so it can only be set once the source is in place.
    cairo_pattern_set_filter(cairo_get_source(pen()), CAIRO_FILTER_GOOD);
    cairo_paint_with_alpha(pen(), opacity);
    cairo_restore(pen());
}

void Paper::shineAt(Vec2 center, double radius, Tint tint)
{
    std::shared_ptr<cairo_pattern_t> light(
        cairo_pattern_create_radial(center.x, center.y, 0, center.x, center.y, radius),
        cairo_pattern_destroy);
    // Cairo blends linearly between stops, so 17 of them follow the curve closely. It gives 1 in
    // the middle, 0.5 halfway and 0 at the radius, and is level at both ends.
    for (int i = 0; i <= 16; ++i) {
        double from = i / 16.0, strength = (1 - from) * (1 - from) * (1 + 2 * from); // no visible end
        cairo_pattern_add_color_stop_rgba(light.get(), from, tint.r, tint.g, tint.b, tint.a * strength);
    }
    cairo_save(pen());
    cairo_set_source(pen(), light.get());
    cairo_set_operator(pen(), CAIRO_OPERATOR_ADD);
    cairo_arc(pen(), center.x, center.y, radius, 0, 6.2832);
    cairo_fill(pen());
    cairo_restore(pen());
}

std::shared_ptr<cairo_surface_t> Paper::finished() const
{
    // Pending drawing must reach the memory before the bytes are read directly.
    cairo_surface_flush(surface_.get());
    int width = cairo_image_surface_get_width(surface_.get()) / sharpness_;
    int height = cairo_image_surface_get_height(surface_.get()) / sharpness_;
    auto result = newSurface(CAIRO_FORMAT_ARGB32, width, height);
    const unsigned char* from = cairo_image_surface_get_data(surface_.get());
    unsigned char* to = cairo_image_surface_get_data(result.get());
    ptrdiff_t fromStride = cairo_image_surface_get_stride(surface_.get());
    ptrdiff_t toStride = cairo_image_surface_get_stride(result.get());
    int area = sharpness_ * sharpness_;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width * 4; ++x) {
            // x counts bytes: x / 4 is the pixel and x % 4 the channel. At sharpness 2, x = 5 is
            // channel 1 of pixel 1 and starts at byte 9 of the row.
            const unsigned char* first =
                from + y * sharpness_ * fromStride + (x / 4) * 4 * sharpness_ + x % 4;
            // Half the divisor rounds to nearest: 255, 255, 0, 0 give (2 + 510) / 4 = 128. As the
            // bytes are premultiplied, empty pixels do not discolour the edge.
            int sum = area / 2;
            for (int v = 0; v < sharpness_; ++v)
                for (int u = 0; u < sharpness_; ++u) sum += first[v * fromStride + u * 4];
            to[y * toStride + x] = static_cast<unsigned char>(sum / area);
        }
    cairo_surface_mark_dirty(result.get());
    return result;
}

void Paper::save(const std::string& path) const
{
    savePng(finished().get(), path);
}

void savePng(cairo_surface_t* surface, const std::string& path)
{
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    cairo_status_t status = cairo_surface_write_to_png(surface, path.c_str());
    // Cairo reports a failure by its status alone, so it is turned into an exception here.
    if (status) throw std::runtime_error("cannot write " + path + ": " + cairo_status_to_string(status));
}
