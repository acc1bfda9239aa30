/*
 * Keeps a table of named frames, filled from property lists, and resolves picture references
 * against it. load() reads a list, finds the picture that belongs to it and checks each frame
 * before storing it under its name. picture() looks up "#" names there and hands other references
 * to Texture::load(). Sheets and frames are kept in two maps that unload() has to clear together.
 */
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/draw/Texture.h"
#include "engine/io/ContentList.h"
#include "engine/io/Files.h"
#include "engine/io/PropertyList.h"

#include <unordered_map>

namespace {

struct Entry {
    Frame frame;
    // The list it came from, by which unload() finds its frames.
    std::string sheet;
};

struct State {
    std::unordered_map<std::string, Entry> frames;
    std::unordered_map<std::string, bool> sheets; // whether it could be loaded
};

State& state()
{
    static State state;
    return state;
}

/// "{{1,2},{3,4}}" -> 1 2 3 4
bool numbers(const Value& text, float* out, size_t count)
{
    std::string plain = text.text();
    // The braces become spaces that trim() removes later, so nesting does not matter and only the
    // commas separate the numbers.
    for (char& c : plain)
        if (c == '{' || c == '}') c = ' ';
    std::vector<std::string> parts = split(plain, ',');
    if (parts.size() != count) return false;
    for (size_t i = 0; i < count; ++i) {
        double number;
        if (!parseNumber(trim(parts[i]), number)) return false;
        out[i] = static_cast<float>(number);
    }
    return true;
}

/// Reads both spellings of a frame that sheet packers write.
bool readFrame(const Value& entry, Frame& frame)
{
    // The key "textureRect" decides which spelling is used for all the other keys too.
    bool isNew = entry.has("textureRect");
    float rect[4], offset[2], size[2];
    if (!numbers(entry[isNew ? "textureRect" : "frame"], rect, 4) ||
        !numbers(entry[isNew ? "spriteOffset" : "offset"], offset, 2) ||
        !numbers(entry[isNew ? "spriteSourceSize" : "sourceSize"], size, 2))
        return false;
    frame.rotated = entry[isNew ? "textureRotated" : "rotated"].boolean();
    // The list gives the upright size, but the rect describes the area in the texture: a rotated
    // frame of 30 by 50 covers 50 by 30 there.
    frame.rect =
        frame.rotated ? Rect{rect[0], rect[1], rect[3], rect[2]} : Rect{rect[0], rect[1], rect[2], rect[3]};
    frame.offset = {offset[0], offset[1]};
    frame.size = {size[0], size[1]};
    return frame.rect.width > 0 && frame.rect.height > 0 && frame.size.width > 0 && frame.size.height > 0;
}

} // namespace

bool Sheets::load(std::string_view plist)
{
    // The failure is entered first and replaced only at the very end, so a broken sheet is neither
    // read nor reported again until unload() or forgetMissing() removes the entry.
    auto [known, isNew] = state().sheets.try_emplace(std::string(plist), false);
    if (!isNew) return known->second;
    auto refuse = [plist](const std::string& why) {
        logs::warn("sheet " + std::string(plist) + ": " + why);
        // Takes the seal off the file's time, so that the next check of the content list compares
        // its digest.
        ContentList::doubt(plist);
        return false;
    };
    auto text = Files::read(plist);
    if (!text) return refuse("there is no such file");
    propertyList::Parsed list = propertyList::parse(*text);
    if (!list.error.empty()) return refuse(list.error);
    Value frames = list.value["frames"];
    if (frames.empty()) return refuse("it has no frames");
    Value about = list.value["metadata"];
    std::string picture = about["realTextureFileName"].text(about["textureFileName"].text());
    // Without a name in the metadata the list's own name serves: "pack/a.plist" leads to "a", and
    // then to "pack/a.png".
    if (picture.empty())
        picture = plist.substr(plist.rfind('/') + 1, plist.rfind('.') - plist.rfind('/') - 1);
    if (picture.find('.') == std::string::npos) picture += ".png";
    auto texture = Texture::load(std::string(plist.substr(0, plist.rfind('/') + 1)) + picture);
    Size sheet = texture->size();
    for (const auto& [name, entry] : frames.fields()) {
        Frame frame{texture};
        if (!readFrame(entry, frame)) return refuse("frame " + name.toText() + " is broken");
        // This also catches a picture that could not be loaded: its size is 0, so any frame lies
        // outside.
        if (frame.rect.x < 0 || frame.rect.y < 0 || frame.rect.right() > sheet.width ||
            frame.rect.top() > sheet.height)
            return refuse("frame " + name.toText() + " lies outside its picture");
        state().frames[name.toText()] = {std::move(frame), std::string(plist)};
    }
    return known->second = true;
}

void Sheets::unload(std::string_view plist)
{
    state().sheets.erase(std::string(plist));
    // Frames that were handed out are copies that hold the texture themselves, so sprites go on
    // showing them.
    std::erase_if(state().frames, [plist](const auto& entry) { return entry.second.sheet == plist; });
}

void Sheets::forgetMissing(std::string_view folder)
{
    // Sheets that did load keep their entry, and with it their frames.
    std::erase_if(state().sheets,
                  [folder](const auto& sheet) { return !sheet.second && sheet.first.starts_with(folder); });
}

bool Sheets::hasFrame(std::string_view name)
{
    return state().frames.contains(std::string(name));
}

Frame Sheets::picture(std::string_view reference)
{
    if (reference.empty()) return {};
    if (reference.front() == '#') {
        auto found = state().frames.find(std::string(reference.substr(1)));
        if (found != state().frames.end()) return found->second.frame;
        logs::warn("picture " + std::string(reference) + ": no loaded sheet has this frame");
        return {};
    }
    auto texture = Texture::load(reference);
    Size size = texture->size();
    // The whole file as one uncut frame. If the file is missing the texture is empty, and the
    // frame counts as false.
    return {texture, {0, 0, size.width, size.height}, false, {}, size};
}
