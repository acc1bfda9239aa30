/*
 * Reads a list of pages and their regions, and maps points of a picture to its place in the page.
 * The constructor goes line by line and keeps the current page and region as state, so the order
 * of lines matters: page name, page entries, region name, region entries, and an empty line before
 * the next page. Once all is read, check() completes and tests the regions, since their entries
 * may come in any order.
 */
#include "engine/skeleton/Atlas.h"

#include "engine/core/Text.h"
#include "engine/io/Files.h"

#include <cmath>

namespace skeleton {
namespace {

// Takes exactly `count` numbers, separated by commas. The size limit also turns away infinity and
// NaN.
template <size_t count>
std::array<float, count> numbers(const std::string& text)
{
    std::vector<std::string> parts = split(text, ',');
    std::array<float, count> result{};
    bool whole = parts.size() == count;
    for (size_t i = 0; i < count && whole; ++i) {
        double number = 0;
        whole = parseNumber(trim(parts[i]), number) && std::fabs(number) < 1e6;
        result[i] = static_cast<float>(number);
    }
    if (!whole) throw Broken("\"" + text + "\" is not " + std::to_string(count) + " numbers");
    return result;
}

int turn(const std::string& text)
{
    if (text == "true") return 90;
    if (text == "false") return 0;
    for (int degrees : {0, 90, 180, 270})
        if (text == std::to_string(degrees)) return degrees;
    throw Broken("\"" + text + "\" is no way to turn a picture");
}

} // namespace

Vec2 Region::uv(Vec2 point) const
{
    float x = point.x * whole.width - margin.x;
    // The margin counts from the bottom but the point from the top, so the upper margin is worked
    // out first. With a whole of 100 by 80, a cut of 60 by 50 and a margin of 10 and 20, it is 10,
    // and the middle (0.5, 0.5) becomes (40, 30).
    float y = point.y * whole.height - (whole.height - margin.y - cut.height);
    Vec2 place{x, y};
    // Turned by 90, the example's point lies at (30, 20) from the corner.
    if (turned == 90) place = {y, cut.width - x};
    if (turned == 180) place = {cut.width - x, cut.height - y};
    if (turned == 270) place = {cut.height - y, x};
    return {(corner.x + place.x) / pageSize.width, (corner.y + place.y) / pageSize.height};
}

Atlas::Atlas(std::string_view text, std::string_view folder)
{
    bool inPage = false;
    int line = 0;
    try {
        for (const std::string& raw : split(std::string(text), '\n')) {
            ++line;
            std::string entry = trim(raw);
            size_t colon = entry.find(':');
            if (entry.empty()) {
                inPage = false;
            } else if (!inPage) {
                readPage(folder, entry);
                inPage = true;
            } else if (colon == std::string::npos) {
                // Elements of a std::map stay where they are, so region_ remains valid as more are
                // added. The region copies the page's size here, so a "size" entry of the page has
                // to come before it.
                region_ = &regions_[entry];
                *region_ = {page_, pageSize_};
            } else {
                readEntry(entry.substr(0, colon), trim(entry.substr(colon + 1)));
            }
        }
    } catch (const Broken& error) {
        throw Broken("line " + std::to_string(line) + ": " + error.what());
    }
    // This stands outside the try block because its errors concern a region, not the last line.
    check();
}

void Atlas::readPage(std::string_view folder, const std::string& name)
{
    std::string path = std::string(folder) + name;
    if (!Files::isSafeName(path)) throw Broken("\"" + name + "\" is no name of a picture");
    pictures_.push_back(path);
    page_ = Texture::load(path);
    // Holds unless the page has a "size" entry of its own, which then replaces it.
    pageSize_ = page_->size();
    region_ = nullptr;
}

void Atlas::readEntry(const std::string& key, const std::string& values)
{
    // Of a page's entries, only the size matters; unknown keys are skipped for regions as well.
    if (!region_) {
        if (key != "size") return;
        auto [width, height] = numbers<2>(values);
        pageSize_ = {width, height};
        return;
    }
    Region& region = *region_;
    if (key == "rotate") region.turned = turn(values);
    if (key == "xy") {
        auto [x, y] = numbers<2>(values);
        region.corner = {x, y};
    }
    if (key == "size" || key == "orig") {
        auto [width, height] = numbers<2>(values);
        (key == "size" ? region.cut : region.whole) = {width, height};
    }
    if (key == "offset") {
        auto [left, bottom] = numbers<2>(values);
        region.margin = {left, bottom};
    }
    if (key == "bounds") {
        auto [x, y, width, height] = numbers<4>(values);
        region.corner = {x, y};
        region.cut = {width, height};
    }
    if (key == "offsets") {
        auto [left, bottom, width, height] = numbers<4>(values);
        region.margin = {left, bottom};
        region.whole = {width, height};
    }
}

void Atlas::check()
{
    for (auto& [name, region] : regions_) {
        // Without "orig" or "offsets", nothing was cut off.
        if (region.whole == Size{}) region.whole = region.cut;
        Size size = region.cut;
        if (size.width <= 0 || size.height <= 0 || region.whole.width <= 0 || region.whole.height <= 0)
            throw Broken(name + " has no size");
        // The cut is measured upright, so a picture of 60 by 50 that lies turned by 90 or 270
        // takes up 50 by 60 in the page.
        if (region.turned % 180) std::swap(size.width, size.height);
        if (region.corner.x < 0 || region.corner.y < 0 ||
            region.corner.x + size.width > region.pageSize.width ||
            region.corner.y + size.height > region.pageSize.height)
            throw Broken(name + " lies outside its page");
    }
}

const Region* Atlas::find(const std::string& name) const
{
    auto found = regions_.find(name);
    return found == regions_.end() ? nullptr : &found->second;
}

} // namespace skeleton
