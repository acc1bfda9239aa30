/*
 * Stretches a picture over a box by cutting it into a grid of three by three. Each axis gets four
 * lines, known both in the picture's pixels and in the box; they are first trimmed to what the
 * sheet kept, then crossed to sixteen vertices and sent in a single call.
 */
#include "engine/draw/NineSlice.h"

namespace {

/// The four lines that part one side: in the picture, and where they lie in the box.
struct Side {
    float from[4], to[4];

    Side(float picture, float first, float middle, float length, float corners)
    {
        // Clamped in this order, the lines cannot cross, even when the insets reach past the
        // picture.
        float last = std::clamp(first + middle, 0.0f, picture);
        first = std::clamp(first, 0.0f, last);
        const float pixels[] = {0, first, last, picture};
        // The far corner is measured back from the box's end. A picture of 30 with a middle of 10
        // from 10 on, in a box of 100, has its lines at 0, 10, 90 and 100.
        const float places[] = {0, first * corners, length - (picture - last) * corners, length};
        std::copy(pixels, pixels + 4, from);
        std::copy(places, places + 4, to);
    }

    // Finds the part that holds the pixel and interpolates within it: in the example above, pixel
    // 15 lies at 50.
    float place(float pixel) const
    {
        for (int i = 0; i < 3; ++i)
            if (pixel < from[i + 1])
                return to[i] + (to[i + 1] - to[i]) * (pixel - from[i]) / (from[i + 1] - from[i]);
        return to[3];
    }

    /// Leaves out what a sheet cut off.
    void trim(float low, float high)
    {
        // The loop overwrites the lines that place reads, so it must ask an untouched copy.
        const Side whole = *this;
        for (int i = 0; i < 4; ++i) {
            from[i] = std::clamp(from[i], low, high);
            to[i] = whole.place(from[i]);
        }
    }
};

} // namespace

void NineSlice::setPicture(std::string_view picture, Rect insets)
{
    setPicture(picture);
    setInsets(insets);
}

void NineSlice::draw(Canvas& canvas, const Transform& world, const Paint& paint)
{
    drawSliced(canvas, frame(), insets_, size(), world, paint, blend());
}

void drawSliced(Canvas& canvas, const Frame& frame, Rect insets, Size size, const Transform& world,
                const Paint& paint, Canvas::Blend blend)
{
    if (!frame || !canvas.visible().intersects(world.bounds({0, 0, size.width, size.height}))) return;
    Size whole = frame.size;
    if (insets.width <= 0 && insets.height <= 0)
        insets = {whole.width / 3, whole.height / 3, whole.width / 3, whole.height / 3};
    float wide = whole.width - insets.width, high = whole.height - insets.height;
    // One factor for both axes keeps the corners' shape, and it never enlarges them: corners 20
    // wide together in a box of 10 are halved in height too.
    float corners = std::min({1.0f, wide > 0 ? size.width / wide : 1, high > 0 ? size.height / high : 1});
    Side across(whole.width, insets.x, insets.width, size.width, corners);
    Side down(whole.height, insets.y, insets.height, size.height, corners);
    Rect kept = frame.kept();
    across.trim(kept.x, kept.right());
    down.trim(kept.y, kept.top());

    Vertex vertices[16];
    uint16_t indices[54];
    size_t count = 0;
    for (uint16_t i = 0; i < 16; ++i) {
        int column = i % 4, row = i / 4;
        // Rows count from the picture's upper edge while the box's y runs upwards, hence the
        // subtraction.
        vertices[i] = {world * Vec2{across.to[column], size.height - down.to[row]},
                       frame.uv({across.from[column], down.from[row]}), paint};
        // The last column and row only close the cells before them, and cells that were trimmed or
        // squeezed to nothing are left out.
        bool hasArea = column < 3 && row < 3 && across.to[column + 1] > across.to[column] &&
                       down.to[row + 1] > down.to[row];
        if (!hasArea) continue;
        for (int corner : {0, 1, 4, 4, 1, 5}) indices[count++] = static_cast<uint16_t>(i + corner);
    }
    canvas.triangles(frame.texture.get(), vertices, 16, indices, count, blend);
}
