/*
 * Collects the fonts to make and queues one job for each that the workshop wants. Orders are
 * gathered in a map keyed by the output name, first from the gallery with sizes only, then from
 * the art tables, whose lines add entries or refine those already there. A name ending in .fnt
 * becomes a drawing job, with gaps in its order filled from its name and the defaults of
 * BitmapFontOrder, and another name becomes a copying job.
 */
#include "art/fonts/FontMaker.h"
#include "art/Shapes.h"
#include "art/Sources.h"
#include "art/fonts/BitmapFontWriter.h"
#include "art/pictures/Gallery.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"

#include <map>
#include <stdexcept>

namespace {

struct Order {
    std::string from = "Lato-Black.ttf", style, rim, letters;
    double size = 0;
};

/// A font whose name tells its colour gets it; the others are gold.
std::string styleOf(const std::string& name)
{
    // The first colour of the list found anywhere in the lowercased name wins, so
    // "shop/RedWin.fnt" gives red.
    for (const char* style : {"green", "red", "blue", "grey", "white", "silver", "violet", "orange", "pink"})
        if (toLower(name).find(style) != std::string::npos) return style;
    return "gold";
}

std::map<std::string, Order> readOrders(const Workshop& workshop)
{
    std::map<std::string, Order> orders;
    Gallery gallery(workshop);
    for (const auto& [name, size] : gallery.fonts()) orders[name].size = size;
    sources::eachTable(workshop, [&orders](const std::string& pack, const Value& table) {
        for (const auto& [name, line] : table["fonts"].fields()) {
            Order& order = orders[pack + "/" + name.toText()];
            order.from = line["from"].text(order.from);
            order.style = line["style"].text();
            order.rim = line["rim"].text();
            order.letters = line["letters"].text();
            // The size found by the gallery is the fallback here, so a line that sets only a style
            // keeps it.
            order.size = line["size"].number(order.size);
        }
    });
    return orders;
}

void copyFont(const std::string& from, const std::string& to)
{
    auto bytes = Files::readPath(letters::fontPath(from));
    if (!bytes || !Files::writePath(to, *bytes)) throw std::runtime_error("cannot copy " + from);
}

} // namespace

void makeFonts(Workshop& workshop)
{
    for (const auto& [name, order] : readOrders(workshop)) {
        if (!workshop.wants(name)) continue;
        std::string path = workshop.out + "/" + name;
        if (!name.ends_with(".fnt")) {
            // The job runs after this loop and its map are gone, so it holds copies, not
            // references.
            workshop.add({name, order.from, [from = order.from, path] { copyFont(from, path); }});
            continue;
        }
        BitmapFontOrder bitmap;
        bitmap.rim = order.rim;
        bitmap.style = order.style.empty() ? styleOf(name) : order.style;
        if (order.size > 0) bitmap.size = order.size;
        if (!order.letters.empty()) bitmap.letters = order.letters;
        // These are the settings that shape the drawing. A new field of the order belongs here
        // too, or a change to it leaves the job's inputs the same.
        std::string inputs =
            bitmap.style + "|" + bitmap.rim + "|" + numberText(bitmap.size) + "|" + bitmap.letters;
        workshop.add({name, inputs, [bitmap, path] { writeBitmapFont(bitmap, path); }});
    }
}
