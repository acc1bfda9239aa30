#include "engine/text/GlyphSheets.h"

#include "engine/draw/BackgroundDecoding.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Window.h"

#include <SDL.h>

#include <algorithm>
#include <iterator>
#include <utility>
#include <vector>

namespace {

constexpr int kSide = 1024;        // where the processor draws, a larger one takes a frame's time to create
constexpr size_t kMostSheets = 16; // 4 MB each

/// Letters of about the same height, side by side.
struct Shelf {
    int y, height, used;
};

struct Sheet {
    std::shared_ptr<Texture> texture;
    std::vector<Shelf> shelves;
    int top = 0;

    Shelf* shelfFor(int width, int height)
    {
        for (Shelf& shelf : shelves)
            if (shelf.height >= height && shelf.height <= height + height / 4 + 4 &&
                shelf.used + width <= kSide)
                return &shelf;
        int tall = height + height / 8;
        if (top + tall > kSide || width > kSide) return nullptr;
        shelves.push_back({top, tall, 0});
        top += tall;
        return &shelves.back();
    }
};

/// A letter on its way to a sheet.
struct Arrival {
    std::shared_ptr<Texture> texture;
    SDL_Rect box;
    std::vector<uint32_t> pixels;

    void send() const { SDL_UpdateTexture(texture->plain(), &box, pixels.data(), box.w * 4); }
};

std::vector<Sheet> sheets;
std::vector<Arrival> arriving;
int count = 0;

bool addSheet()
{
    SDL_Texture* texture =
        SDL_CreateTexture(Window::renderer(), SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, kSide, kSide);
    if (!texture) return false;
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    sheets.push_back({std::make_shared<Texture>(texture, Size{kSide, kSide})});
    return true;
}

} // namespace

GlyphSheets::Place GlyphSheets::add(const uint8_t* coverage, int width, int height)
{
    if (!Window::renderer()) return {};
    Shelf* shelf = nullptr;
    auto hasRoom = [&](Sheet& sheet) { return (shelf = sheet.shelfFor(width, height)) != nullptr; };
    auto sheet = std::ranges::find_if(sheets, hasRoom);
    if (sheet == sheets.end()) {
        if (!addSheet() || !hasRoom(sheets.back())) return {};
        sheet = std::prev(sheets.end());
    }
    std::vector<uint32_t> pixels(static_cast<size_t>(width * height));
    for (size_t i = 0; i < pixels.size(); ++i) pixels[i] = coverage[i] * 0x01010101u;
    SDL_Rect box{shelf->used, shelf->y, width, height};
    shelf->used += width;
    // All that was drawn from a sheet has to be carried out before the sheet changes. So the many letters of
    // something that is still fading in are sent together, before the next frame.
    Arrival letter{sheet->texture, box, std::move(pixels)};
    if (BackgroundDecoding::isOn()) {
        arriving.push_back(std::move(letter));
        BackgroundDecoding::leaveOut();
    } else {
        letter.send();
    }
    constexpr float side = kSide;
    return {sheet->texture.get(),
            {static_cast<float>(box.x) / side, static_cast<float>(box.y) / side,
             static_cast<float>(width) / side, static_cast<float>(height) / side}};
}

int GlyphSheets::generation()
{
    return count;
}

void GlyphSheets::tidy()
{
    for (const Arrival& letter : std::exchange(arriving, {})) letter.send();
    if (sheets.size() > kMostSheets) clear();
    // The next one is there before it is needed, and not made while much else appears.
    if (!sheets.empty() && sheets.back().top > kSide * 3 / 4 && BackgroundDecoding::isWhole()) addSheet();
}

void GlyphSheets::clear()
{
    arriving.clear();
    sheets.clear();
    ++count;
}
