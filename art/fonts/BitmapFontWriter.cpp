/*
 * Draws each letter of an order in one finish, packs the pictures into a sheet and writes it as a
 * PNG beside a text table that says where each character lies and how far the pen moves on.
 * Packing comes before the table, which needs the places it gives. The table's entries point into
 * the list of pieces, so that list must not change once they are collected.
 */
#include "art/fonts/BitmapFontWriter.h"
#include "art/Packing.h"
#include "art/Paper.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace {

Finish faceOf(const BitmapFontOrder& order)
{
    Finish face = finish(order.style);
    // The pale styles get a fixed dark rim; the others darken the first colour of their own ramp.
    // Gold replaces that, and a rim named in the order beats them all.
    bool isPale = order.style == "white" || order.style == "silver" || order.style == "grey";
    Tint rim = isPale ? tint(0x2A1038) : face.ramp.at(0).mixed(tint(0x140B2E), 0.5);
    if (order.style == "gold") rim = tint(0x4A1A08);
    if (!order.rim.empty()) rim = finish(order.rim).ramp.at(0).mixed(tint(0x140B2E), 0.3);
    // The rim has a lower limit: at size 20 it would be 1.1 and becomes 1.5, at size 40 it is 2.2.
    return face.withBevel(order.size * 0.055)
        .withRim(rim, std::max(1.5, order.size * 0.055))
        .withShadow(order.size * 0.06, order.size * 0.05, 0.5);
}

/// The letter with its pen at (margin, base).
std::shared_ptr<cairo_surface_t> drawLetter(const std::string& letter, const Typeface& font,
                                            const Finish& face, double margin, double base, double height)
{
    Size size = letters::measure(letter, font);
    Paper paper(size.width + 2 * margin, height);
    paper.draw(letters::words(
                   letter, font,
                   {static_cast<float>(margin + size.width / 2), static_cast<float>(base - size.height / 2)}),
               face);
    return paper.finished();
}

} // namespace

void writeBitmapFont(const BitmapFontOrder& order, const std::string& path)
{
    Typeface font{kTitleFont, order.size};
    Finish face = faceOf(order);
    // All letters share these, so their base lines agree. Size 40 gives a margin of 8, a base of
    // 38 and a height of 56.
    double margin = std::ceil(order.size * 0.2), base = std::ceil(order.size * 0.95),
           height = std::ceil(order.size * 1.4);
    double digit = 0, space = order.size * 0.035;
    // The widest digit sets the advance of all ten, so a number keeps its width while it counts.
    for (char c = '0'; c <= '9'; ++c) digit = std::max<double>(digit, letters::measure({&c, 1}, font).width);

    std::vector<Piece> pieces;
    // The name of a piece is its letter, which is decoded and measured again further down.
    for (char32_t letter : decodeUtf8(order.letters))
        pieces.emplace_back(encodeUtf8(letter),
                            drawLetter(encodeUtf8(letter), font, face, margin, base, height), false);
    auto sheet = packSheet(pieces);

    // A font without small letters has its capitals in their place.
    std::vector<std::pair<char32_t, const Piece*>> characters;
    for (const Piece& piece : pieces) {
        // The small letter is 32 above its capital. The sum means something for A to Z alone,
        // which is why the range is tested before it is used.
        char32_t letter = decodeUtf8(piece.name)[0], small = letter + 'a' - 'A';
        characters.emplace_back(letter, &piece);
        if (letter >= 'A' && letter <= 'Z' &&
            order.letters.find(static_cast<char>(small)) == std::string::npos)
            characters.emplace_back(small, &piece);
    }

    // The path must end in a dot and three characters; the picture gets the same name with .png.
    std::string stem = path.substr(0, path.size() - 4);
    std::string text = format("info face=\"%s\" size=%g\n", order.style.c_str(), order.size);
    text +=
        format("common lineHeight=%g base=%g scaleW=%d scaleH=%d pages=1\n", std::round(order.size * 1.15),
               base, cairo_image_surface_get_width(sheet.get()), cairo_image_surface_get_height(sheet.get()));
    text += "page id=0 file=\"" + stem.substr(stem.rfind('/') + 1) + ".png\"\n";
    // Counts characters, not pieces, as a capital may serve for two.
    text += format("chars count=%zu\n", characters.size());
    for (const auto& [character, picture] : characters) {
        const Piece& piece = *picture;
        double width = letters::measure(piece.name, font).width;
        bool isDigit = character >= '0' && character <= '9';
        // Centres a digit in the shared advance: one 12 wide in an advance of 20 starts 4 further
        // right. For other letters both widths are equal, and start is just the margin around the
        // drawing.
        double advance = isDigit ? digit : width, start = margin - (advance - width) / 2;
        text +=
            format("char id=%u x=%d y=%d width=%d height=%d xoffset=%.1f yoffset=%d xadvance=%.1f page=0\n",
                   static_cast<unsigned>(character), piece.x, piece.y, piece.inkWidth, piece.inkHeight,
                   piece.left - start, piece.top, advance + space);
    }
    savePng(sheet.get(), stem + ".png");
    if (!Files::writePath(path, text)) throw std::runtime_error("cannot write " + path);
}
