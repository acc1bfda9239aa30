/*
 * Packs pieces into one PNG and writes a plist beside it that tells where each piece lies. Packing
 * comes first, because the plist needs the places of the pieces and the size of the finished
 * sheet.
 */
#include "art/pictures/SheetWriter.h"
#include "art/Paper.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"

#include <stdexcept>

namespace {

// "&" has to go first; otherwise the "&" of a fresh "&lt;" would be escaped once more.
std::string escaped(const std::string& text)
{
    return replaceAll(replaceAll(text, "&", "&amp;"), "<", "&lt;");
}

std::string describe(const std::vector<Piece>& pieces, const std::string& texture, int width, int height)
{
    std::string text = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<plist "
                       "version=\"1.0\">\n<dict>\n<key>frames</key>\n<dict>\n";
    for (const Piece& piece : pieces) {
        // How far the middle of the ink lies from the middle of the full picture, with y counted
        // upwards. Ink 60 wide that starts at 10 in a width of 100 gives 10 + 30 - 50 = -10; the
        // same numbers in height give +10.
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

} // namespace

void writeSheet(std::vector<Piece> pieces, const std::string& plist)
{
    auto sheet = packSheet(pieces);
    int width = cairo_image_surface_get_width(sheet.get()),
        height = cairo_image_surface_get_height(sheet.get());
    // Cuts off the six characters of ".plist", so the path must end with it.
    std::string stem = plist.substr(0, plist.size() - 6);
    savePng(sheet.get(), stem + ".png");
    // The plist names the texture without its folder, as both files lie side by side. A path
    // without a slash works too, since npos + 1 is 0.
    if (!Files::writePath(plist, describe(pieces, stem.substr(stem.rfind('/') + 1) + ".png", width, height)))
        throw std::runtime_error("cannot write " + plist);
}
