/*
 * Loads each font file when its name is first asked for and remembers the measures that are asked
 * of it. Fonts::load goes through find, which opens a file only if the name has no entry yet; a
 * null result leads on to the fallback font, and from there to the blank one. Font::advance and
 * Font::kerning put a store in front of the subclass's findAdvance and findKerning.
 */
#include "engine/text/Font.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/io/ContentList.h"
#include "engine/io/Files.h"
#include "engine/text/FontFiles.h"

namespace {

constexpr float kUnknown = -2, kMissing = -1;

/// Letters that take room but show nothing, for a program without any font.
class BlankFont : public Font {
    float findAdvance(char32_t) override { return 0.5f; }
    uint32_t look(float, float) override { return 0; }
    Glyph glyph(char32_t, uint32_t) override { return {}; }
};

struct State {
    std::unordered_map<std::string, std::shared_ptr<Font>> fonts; // null: missing or broken
    std::string fallback;
    std::shared_ptr<Font> blank = std::make_shared<BlankFont>();
};

State& state()
{
    static State state;
    return state;
}

std::shared_ptr<Font> open(const std::string& name)
{
    try {
        auto bytes = Files::read(name);
        if (!bytes) throw std::runtime_error("there is no such file");
        if (toLower(name).ends_with(".fnt")) return readBitmapFont(name, *bytes);
        return readTrueType(std::move(*bytes));
    } catch (const std::runtime_error& error) {
        logs::warn("font " + name + ": " + error.what());
        ContentList::doubt(name);
        return nullptr;
    }
}

std::shared_ptr<Font> find(std::string_view name)
{
    // The entry stays null when open fails, so a broken font is read and logged once, until forget
    // drops it.
    auto [entry, isNew] = state().fonts.try_emplace(std::string(name));
    if (isNew) entry->second = open(entry->first);
    return entry->second;
}

} // namespace

Font::Font() : kernings_(kQuick * kQuick, kUnknown)
{
    advances_.fill(kUnknown);
}

float Font::advance(char32_t letter)
{
    float& known =
        letter < kQuick ? advances_[letter] : otherAdvances_.try_emplace(letter, kUnknown).first->second;
    // Raising the answer to at least -1 keeps a missing letter from being stored as -2, which
    // would mean unknown and be looked up again.
    if (known == kUnknown) known = std::max(findAdvance(letter), kMissing);
    return known;
}

float Font::kerning(char32_t left, char32_t right)
{
    if (left >= kQuick || right >= kQuick) return findKerning(left, right);
    // One row of 128 for each left letter: 'A' (65) before 'V' (86) is at 65 * 128 + 86 = 8406.
    float& known = kernings_[left * kQuick + right];
    if (known == kUnknown) known = findKerning(left, right);
    return known;
}

void Font::setLine(float height, float low, float high)
{
    // Height 1.2 with a capital from 0 to 0.7 gives ascent 0.95 and descent 0.25, which leaves
    // 0.25 free above and below the capital.
    ascent_ = (height + low + high) / 2;
    descent_ = height - ascent_;
}

std::shared_ptr<Font> Fonts::load(std::string_view name)
{
    auto font = find(name);
    return font ? font : fallback();
}

void Fonts::setFallback(std::string_view name)
{
    state().fallback = name;
}

std::shared_ptr<Font> Fonts::fallback()
{
    auto font = state().fallback.empty() ? nullptr : find(state().fallback);
    return font ? font : state().blank;
}

void Fonts::forget(std::string_view folder)
{
    // Whoever still holds such a font keeps it alive; the next load by name reads the file again.
    std::erase_if(state().fonts, [folder](const auto& entry) { return entry.first.starts_with(folder); });
}
