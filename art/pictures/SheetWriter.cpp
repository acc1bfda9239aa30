#include "art/pictures/SheetWriter.h"
#include "art/Paper.h"
#include "engine/Files.h"
#include "engine/Text.h"

#include <algorithm>
#include <cstdint>
#include <cstring>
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

std::string escaped(const std::string& text)
{
    return replaceAll(replaceAll(text, "&", "&amp;"), "<", "&lt;");
}

} // namespace

void SheetWriter::add(std::string name, std::shared_ptr<cairo_surface_t> picture, bool whole)
{
    Pixels pixels(picture.get());
    int left = 0, top = 0, right = pixels.width, bottom = pixels.height;
    if (!whole) {
        while (top < bottom - 1 && pixels.rowEmpty(top)) ++top;
        while (bottom > top + 1 && pixels.rowEmpty(bottom - 1)) --bottom;
        while (left < right - 1 && pixels.columnEmpty(left)) ++left;
        while (right > left + 1 && pixels.columnEmpty(right - 1)) --right;
    }
    pieces_.push_back({std::move(name), std::move(picture), pixels.width, pixels.height, left, top,
                       right - left, bottom - top});
}

/// Each piece goes where its top comes lowest on the skyline of those before it. Returns the height used.
int SheetWriter::place(int sheetWidth)
{
    std::vector<int> skyline(sheetWidth, kGap);
    int used = 0;
    for (Piece& piece : pieces_) {
        int span = piece.inkWidth + kGap, best = INT32_MAX, at = 0;
        for (int x = kGap; x + span <= sheetWidth; x = x + 1) {
            int y = *std::max_element(skyline.begin() + x, skyline.begin() + x + span);
            if (y < best) best = y, at = x;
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
void SheetWriter::copy(const Piece& piece, cairo_surface_t* sheet) const
{
    Pixels from(piece.picture.get()), to(sheet);
    for (int y = -1; y <= piece.inkHeight; ++y)
        for (int x = -1; x <= piece.inkWidth; ++x)
            to.at(piece.x + x, piece.y + y) = from.at(piece.left + std::clamp(x, 0, piece.inkWidth - 1),
                                                      piece.top + std::clamp(y, 0, piece.inkHeight - 1));
}

std::string SheetWriter::describe(const std::string& texture, int width, int height) const
{
    std::string text = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<plist "
                       "version=\"1.0\">\n<dict>\n<key>frames</key>\n<dict>\n";
    for (const Piece& piece : pieces_) {
        double offsetX = piece.left + piece.inkWidth / 2.0 - piece.width / 2.0;
        double offsetY = piece.height / 2.0 - (piece.top + piece.inkHeight / 2.0);
        text += "<key>" + escaped(piece.name) + "</key>\n<dict>\n";
        text += format("<key>frame</key><string>{{%d,%d},{%d,%d}}</string>\n", piece.x, piece.y,
                       piece.inkWidth, piece.inkHeight);
        text +=
            "<key>offset</key><string>{" + numberText(offsetX) + "," + numberText(offsetY) + "}</string>\n";
        text += "<key>rotated</key><false/>\n";
        text += format("<key>sourceSize</key><string>{%d,%d}</string>\n</dict>\n", piece.width, piece.height);
    }
    text += "</dict>\n<key>metadata</key>\n<dict>\n<key>format</key><integer>2</integer>\n";
    text += format("<key>size</key><string>{%d,%d}</string>\n", width, height);
    return text + "<key>textureFileName</key><string>" + escaped(texture) +
           "</string>\n</dict>\n</dict>\n</plist>\n";
}

void SheetWriter::write(const std::string& plist)
{
    std::sort(pieces_.begin(), pieces_.end(), [](const Piece& a, const Piece& b) {
        return std::tie(b.inkHeight, b.inkWidth, a.name) < std::tie(a.inkHeight, a.inkWidth, b.name);
    });
    int bestWidth = 0;
    double bestCost = 1e18;
    for (int width = 64; width <= kMost; width += width < 512 ? 64 : 256) {
        int height = place(width);
        if (height > kMost) continue;
        // The least paper, and of equals the one nearest to a square.
        double cost = static_cast<double>(width) * height *
                      (1 + 0.05 * std::max(width, height) / std::min(width, height));
        if (cost < bestCost) bestCost = cost, bestWidth = width;
    }
    if (!bestWidth) throw std::runtime_error("its pictures do not fit into one texture");
    int height = place(bestWidth);
    std::shared_ptr<cairo_surface_t> sheet(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, bestWidth, height),
                                           cairo_surface_destroy);
    for (const Piece& piece : pieces_) copy(piece, sheet.get());
    cairo_surface_mark_dirty(sheet.get());

    std::string stem = plist.substr(0, plist.size() - 6);
    savePng(sheet.get(), stem + ".png");
    if (!Files::writePath(plist, describe(stem.substr(stem.rfind('/') + 1) + ".png", bestWidth, height)))
        throw std::runtime_error("cannot write " + plist);
}
