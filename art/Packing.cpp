#include "art/Packing.h"

#include <algorithm>
#include <cstdint>
#include <stdexcept>

namespace {

constexpr int kGap = 2, kMost = 4096;

struct Pixels {
    uint32_t* data;
    int width, height, pitch;

    explicit Pixels(cairo_surface_t* surface)
        : data(reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(surface))),
          width(cairo_image_surface_get_width(surface)), height(cairo_image_surface_get_height(surface)),
          pitch(cairo_image_surface_get_stride(surface) / 4)
    {
    }
    uint32_t& at(int x, int y) const { return data[static_cast<ptrdiff_t>(y) * pitch + x]; }
    bool rowEmpty(int y) const
    {
        return std::all_of(&at(0, y), &at(0, y) + width, [](uint32_t pixel) { return pixel >> 24 == 0; });
    }
    bool columnEmpty(int x) const
    {
        for (int y = 0; y < height; ++y)
            if (at(x, y) >> 24) return false;
        return true;
    }
};

/// Each piece goes where its top comes lowest on the skyline of those before it. Returns the height used.
int place(std::vector<Piece>& pieces, int sheetWidth)
{
    std::vector<int> skyline(sheetWidth, kGap);
    int used = 0;
    for (Piece& piece : pieces) {
        int span = piece.inkWidth + kGap, best = INT32_MAX, at = 0;
        for (int x = kGap; x + span <= sheetWidth; x = x + 1) {
            int y = *std::max_element(skyline.begin() + x, skyline.begin() + x + span);
            if (y < best) {
                best = y;
                at = x;
            }
            // On to where the skyline changes.
            while (x + 1 + span <= sheetWidth && skyline[x + 1] == skyline[x] &&
                   skyline[x + span] <= skyline[x])
                ++x;
        }
        if (best == INT32_MAX) return INT32_MAX;
        piece.x = at;
        piece.y = best;
        std::fill_n(skyline.begin() + at, span, best + piece.inkHeight + kGap);
        used = std::max(used, best + piece.inkHeight + kGap);
    }
    return used;
}

/// With its edge drawn once more around it, so that a neighbour's colour never bleeds in.
void copy(const Piece& piece, cairo_surface_t* sheet)
{
    Pixels from(piece.picture.get()), to(sheet);
    for (int y = -1; y <= piece.inkHeight; ++y)
        for (int x = -1; x <= piece.inkWidth; ++x)
            to.at(piece.x + x, piece.y + y) = from.at(piece.left + std::clamp(x, 0, piece.inkWidth - 1),
                                                      piece.top + std::clamp(y, 0, piece.inkHeight - 1));
}

} // namespace

Piece::Piece(std::string name_, std::shared_ptr<cairo_surface_t> picture_, bool whole)
    : name(std::move(name_)), picture(std::move(picture_))
{
    Pixels pixels(picture.get());
    width = pixels.width;
    height = pixels.height;
    int right = width, bottom = height;
    if (!whole) {
        while (top < bottom - 1 && pixels.rowEmpty(top)) ++top;
        while (bottom > top + 1 && pixels.rowEmpty(bottom - 1)) --bottom;
        while (left < right - 1 && pixels.columnEmpty(left)) ++left;
        while (right > left + 1 && pixels.columnEmpty(right - 1)) --right;
    }
    inkWidth = right - left;
    inkHeight = bottom - top;
}

std::shared_ptr<cairo_surface_t> packSheet(std::vector<Piece>& pieces)
{
    std::sort(pieces.begin(), pieces.end(), [](const Piece& a, const Piece& b) {
        return std::tie(b.inkHeight, b.inkWidth, a.name) < std::tie(a.inkHeight, a.inkWidth, b.name);
    });
    int bestWidth = 0;
    double bestCost = 1e18;
    for (int width = 64; width <= kMost; width += width < 512 ? 64 : 256) {
        int height = place(pieces, width);
        if (height > kMost) continue;
        // The least paper, and of equals the one nearest to a square.
        double cost = static_cast<double>(width) * height *
                      (1 + 0.05 * std::max(width, height) / std::min(width, height));
        if (cost < bestCost) {
            bestCost = cost;
            bestWidth = width;
        }
    }
    if (!bestWidth) throw std::runtime_error("its pictures do not fit into one texture");
    int height = place(pieces, bestWidth);
    std::shared_ptr<cairo_surface_t> sheet(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, bestWidth, height),
                                           cairo_surface_destroy);
    for (const Piece& piece : pieces) copy(piece, sheet.get());
    cairo_surface_mark_dirty(sheet.get());
    return sheet;
}
