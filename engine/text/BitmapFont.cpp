/*
 * Reads a bitmap font from its text description and page pictures. The constructor does all the
 * reading: read() collects letters and kernings in pixels, then finish() divides by the font size
 * and links each letter to its page, after which the methods only look things up. The size is
 * applied at the end, so its line may stand anywhere, but the `common` line has to come before the
 * letters, whose feet are reckoned from base_. Whatever makes the font unusable throws, so no
 * half-read font comes into being.
 */
#include "engine/core/Text.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/text/FontFiles.h"

#include <cmath>
#include <map>

namespace {

/// One line of the file: a word, then fields such as `x=12` or `file="a b.png"`.
struct Entry {
    std::string word;
    std::map<std::string, std::string, std::less<>> fields;

    explicit Entry(std::string_view line)
    {
        word = next(line, ' ');
        while (!line.empty()) {
            // The key is trimmed because a quoted value ends at its quote, which leaves the space
            // after it in front of the next key.
            std::string key = trim(next(line, '='));
            bool quoted = line.starts_with('"');
            if (quoted) line.remove_prefix(1);
            fields[key] = next(line, quoted ? '"' : ' ');
        }
    }
    // A field that is missing or is no number counts as 0.
    float number(std::string_view key) const
    {
        auto field = fields.find(key);
        double value = 0;
        return field != fields.end() && parseNumber(field->second, value) ? static_cast<float>(value) : 0;
    }
    char32_t letter(std::string_view key) const
    {
        // 1114111 is 0x10FFFF, the last Unicode code point. Clamping comes before the cast, which
        // is undefined for values out of range.
        return static_cast<char32_t>(std::clamp(number(key), 0.0f, 1114111.0f));
    }

private:
    static std::string next(std::string_view& rest, char end)
    {
        // Without the end character, find() gives npos and the part is all that remains. The
        // character itself is dropped too, but never more than there is.
        size_t length = std::min(rest.find(end), rest.size());
        std::string part(rest.substr(0, length));
        rest.remove_prefix(std::min(length + 1, rest.size()));
        return part;
    }
};

class BitmapFont : public Font {
public:
    BitmapFont(std::string_view name, const std::string& text)
    {
        // "fonts/big" gives "fonts/". Without a slash, npos + 1 wraps to 0 and the folder is
        // empty.
        std::string folder(name.substr(0, name.rfind('/') + 1));
        if (text.starts_with("BMF")) throw std::runtime_error("it is not in text form");
        for (const std::string& line : split(text, '\n')) read(Entry(trim(line)), folder);
        if (letters_.empty() || lineHeight_ <= 0) throw std::runtime_error("it has no letters");
        float size = size_ > 0 ? size_ : lineHeight_;
        usualSize_ = size;
        for (auto& [letter, entry] : letters_) finish(entry, size);
        for (auto& [pair, amount] : kernings_) amount /= size;
        setLine(lineHeight_ / size, 0, base_ / size);
        // H comes second, so it decides where the font has both. With neither, the line set above
        // stays.
        for (char32_t capital : {U'0', U'H'}) {
            auto found = letters_.find(capital);
            if (found == letters_.end()) continue;
            const Rect& box = found->second.glyph.box;
            setLine(lineHeight_ / size, box.y, box.top());
        }
    }

    // The size plays no part, as the same pictures serve all sizes. An outline gives 1, for which
    // glyph() returns an empty glyph.
    uint32_t look(float, float outline) override { return outline > 0; }

    Glyph glyph(char32_t letter, uint32_t outlined) override
    {
        auto found = letters_.find(letter);
        return found == letters_.end() || outlined ? Glyph{} : found->second.glyph;
    }

private:
    struct Letter {
        Glyph glyph; // in pixels until all is read
        float advance;
        int page;
    };

    void read(const Entry& entry, const std::string& folder)
    {
        if (entry.word == "info") {
            // Such files may give the size as a negative number; only its amount counts.
            size_ = std::fabs(entry.number("size"));
        } else if (entry.word == "common") {
            lineHeight_ = entry.number("lineHeight");
            base_ = entry.number("base");
        } else if (entry.word == "page") {
            auto file = entry.fields.find("file");
            std::string picture = folder + (file == entry.fields.end() ? "" : file->second);
            if (!Files::exists(picture)) throw std::runtime_error("its page " + picture + " is missing");
            auto page = Texture::load(picture);
            if (page->empty()) throw std::runtime_error("its page is no picture");
            pages_[static_cast<int>(entry.number("id"))] = page;
        } else if (entry.word == "char") {
            Size size{entry.number("width"), entry.number("height")};
            // `base` and `yoffset` count down from the top of the line, while the box counts up
            // from the baseline. A base of 26, an offset of 6 and a height of 24 give -4: the
            // letter reaches 4 pixels below the baseline.
            float foot = base_ - entry.number("yoffset") - size.height;
            letters_[entry.letter("id")] = {{nullptr,
                                             {entry.number("xoffset"), foot, size.width, size.height},
                                             {entry.number("x"), entry.number("y"), size.width, size.height}},
                                            entry.number("xadvance"),
                                            static_cast<int>(entry.number("page"))};
        } else if (entry.word == "kerning") {
            kernings_[{entry.letter("first"), entry.letter("second")}] = entry.number("amount");
        }
    }

    void finish(Letter& letter, float size)
    {
        // From pixels to parts of the font size: an advance of 16 at size 32 becomes 0.5.
        letter.advance /= size;
        Rect& box = letter.glyph.box;
        box = {box.x / size, box.y / size, box.width / size, box.height / size};
        auto page = pages_.find(letter.page);
        // A letter without a picture, such as a space, keeps its advance and has no texture.
        if (page == pages_.end() || box.width <= 0 || box.height <= 0) return;
        // The bare pointer stays valid because pages_ holds the texture as long as the font lives.
        letter.glyph.texture = page->second.get();
        Size sheet = page->second->size();
        Rect& uv = letter.glyph.uv;
        // From pixels to parts of the page: 64 on a page 256 wide is 0.25.
        uv = {uv.x / sheet.width, uv.y / sheet.height, uv.width / sheet.width, uv.height / sheet.height};
    }

    float findAdvance(char32_t letter) override
    {
        auto found = letters_.find(letter);
        // -1 tells a letter that the font lacks from one with no width.
        return found == letters_.end() ? -1 : found->second.advance;
    }

    float findKerning(char32_t left, char32_t right) override
    {
        auto found = kernings_.find({left, right});
        return found == kernings_.end() ? 0 : found->second;
    }

    float size_ = 0, lineHeight_ = 0, base_ = 0;
    std::map<int, std::shared_ptr<Texture>> pages_;
    std::unordered_map<char32_t, Letter> letters_;
    std::map<std::pair<char32_t, char32_t>, float> kernings_;
};

} // namespace

std::shared_ptr<Font> readBitmapFont(std::string_view name, const std::string& text)
{
    return std::make_shared<BitmapFont>(name, text);
}
