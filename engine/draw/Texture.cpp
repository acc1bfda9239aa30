/*
 * Loads pictures by name into a shared cache and turns them into SDL textures, one for each look
 * that is asked for. A look passes through decode(), take() and send(): file to surface, surface
 * to texture, then into looks_. With background decoding on, look() spreads these steps over
 * several calls and returns null until the last row has arrived. Only one decoded surface is held
 * at a time, so looks are finished one after the other. The Frame methods at the end map between a
 * whole picture, its cut part and the texture.
 */
#include "engine/draw/Texture.h"

#include "engine/core/Log.h"
#include "engine/core/Workers.h"
#include "engine/draw/BackgroundDecoding.h"
#include "engine/io/ContentList.h"
#include "engine/io/Files.h"
#include "engine/scene/Window.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cstring>
#include <unordered_map>
#include <utility>

namespace {

std::unordered_map<std::string, std::shared_ptr<Texture>>& cache()
{
    static std::unordered_map<std::string, std::shared_ptr<Texture>> cache;
    return cache;
}

uint32_t bigEndian(const std::string& bytes, size_t at)
{
    uint32_t value = 0;
    // The cast keeps bytes from 128 up from turning negative and flooding the higher bits. The
    // bytes 0, 0, 1, 44 give 300.
    for (size_t i = 0; i < 4; ++i) value = value << 8 | static_cast<unsigned char>(bytes[at + i]);
    return value;
}

/// The size in a PNG's first bytes, so that a layout can be built without decoding its pictures.
Size pngSize(const std::string& path)
{
    FILE* file = fopen(path.c_str(), "rb");
    std::string head(24, '\0');
    bool whole = file && fread(head.data(), 1, head.size(), file) == head.size();
    if (file) fclose(file);
    if (!whole || head.compare(0, 8, "\x89PNG\r\n\x1a\n") != 0) return {};
    uint32_t width = bigEndian(head, 16), height = bigEndian(head, 20);
    // An empty size makes the constructor decode the file at once to learn the size.
    if (width > 16384 || height > 16384) return {};
    return {static_cast<float>(width), static_cast<float>(height)};
}

template <class Change>
void eachPixel(SDL_Surface* surface, Change change)
{
    for (int y = 0; y < surface->h; ++y) {
        auto* row = static_cast<uint8_t*>(surface->pixels) + y * surface->pitch;
        for (int x = 0; x < surface->w; ++x) change(row + x * 4);
    }
}

} // namespace

SDL_Surface* Texture::decode(const std::string& path, int kind)
{
    SDL_Surface* loaded = IMG_Load(path.c_str());
    if (!loaded) return nullptr;
    SDL_Surface* surface = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0);
    SDL_FreeSurface(loaded);
    if (!surface) return nullptr;
    eachPixel(surface, [](uint8_t* p) {
        // Multiplies the colour by its alpha, rounded to the nearest: 200 at alpha 128 becomes
        // 100.
        for (int i = 0; i < 3; ++i) p[i] = static_cast<uint8_t>((p[i] * p[3] + 127) / 255);
    });
    if (kind == kGrey)
        eachPixel(surface, [](uint8_t* p) {
            // The weights add up to 256, so the shift by 8 leaves white at 255.
            p[0] = p[1] = p[2] = static_cast<uint8_t>((p[0] * 77 + p[1] * 150 + p[2] * 29) >> 8);
        });
    // mask(0.5) arrives as 127: alpha 128 becomes solid white, 127 becomes empty. Colour is filled
    // along with alpha, as the pixels are premultiplied.
    if (kind >= 0) eachPixel(surface, [kind](uint8_t* p) { std::memset(p, p[3] > kind ? 255 : 0, 4); });
    return surface;
}

Texture::Texture(SDL_Texture* texture, Size size) : size_(size), window_(Window::number())
{
    ++alive_;
    // Entered as a finished look, so look() returns it without decoding.
    looks_ = {{kPlain, texture}};
}

Texture::Texture(std::string name) : name_(std::move(name))
{
    ++alive_;
    std::string path = Files::find(name_);
    if (path.empty()) {
        logs::warn("picture " + name_ + ": there is no such file");
        failed_ = true;
        return;
    }
    size_ = pngSize(path);
    // Anything but a PNG has shown no size yet. The surface is kept, and the first plain look uses
    // it.
    if (empty()) take(decode(path, kPlain), kPlain);
}

Texture::~Texture()
{
    --alive_;
    // SDL frees textures together with their renderer, so those of a former window must not be
    // destroyed again.
    for (auto& [kind, texture] : looks_)
        if (texture && window_ == Window::number()) SDL_DestroyTexture(texture);
    if (sent_ && window_ == Window::number()) SDL_DestroyTexture(sent_);
    SDL_FreeSurface(surface_);
}

std::shared_ptr<Texture> Texture::load(std::string_view name)
{
    auto& texture = cache()[std::string(name)];
    if (!texture) texture.reset(new Texture(std::string(name)));
    return texture;
}

void Texture::preload(std::string_view name, std::function<void()> done)
{
    auto texture = load(name);
    // There is nothing to decode here, or nothing to draw it with, so only the callback is left to
    // do.
    if (!Window::renderer() || texture->surface_ || texture->failed_ || !texture->looks_.empty()) {
        Workers::shared().finish(std::move(done));
        return;
    }
    texture->decodeInWorker(kPlain, std::move(done));
}

void Texture::decodeInWorker(int kind, std::function<void()> done)
{
    struct Decoded {
        SDL_Surface* surface = nullptr;
        ~Decoded() { SDL_FreeSurface(surface); }
    };
    auto decoded = std::make_shared<Decoded>();
    // Both jobs below hold the strong reference. Once they are gone this expires, which tells
    // look() that it may start another one.
    decoding_ = decoded;
    Workers::shared().run(
        [path = Files::find(name_), kind, decoded] { decoded->surface = decode(path, kind); },
        [self = shared_from_this(), kind, decoded, done = std::move(done)] {
            // look() may have decoded the same picture meanwhile. The worker's surface then stays
            // in `decoded`, which frees it.
            if (!self->has(kind)) self->take(std::exchange(decoded->surface, nullptr), kind);
            if (done) done();
        });
}

void Texture::purge()
{
    // A count of one means that only the cache holds it.
    std::erase_if(cache(), [](const auto& entry) { return entry.second.use_count() == 1; });
}

void Texture::forget(std::string_view folder)
{
    // Whoever holds such a texture keeps the old picture; the next load() reads the file anew.
    std::erase_if(cache(), [folder](const auto& entry) { return entry.first.starts_with(folder); });
}

void Texture::take(SDL_Surface* surface, int kind)
{
    SDL_FreeSurface(surface_);
    surface_ = surface;
    surfaceKind_ = kind;
    sentRows_ = 0; // it overwrites what had arrived of another look
    BackgroundDecoding::arrive();
    if (surface) {
        size_ = {static_cast<float>(surface->w), static_cast<float>(surface->h)};
        return;
    }
    logs::warn("picture " + name_ + " cannot be decoded");
    ContentList::doubt(name_);
    size_ = {};
    failed_ = true;
}

bool Texture::has(int kind) const
{
    return (surface_ && surfaceKind_ == kind) ||
           std::ranges::any_of(looks_, [kind](const auto& look) { return look.first == kind; });
}

SDL_Texture* Texture::look(int kind)
{
    // The old handles are dropped without being destroyed, and a half-sent picture starts again
    // from its first row.
    if (window_ != Window::number()) {
        looks_.clear();
        sent_ = nullptr;
        sentRows_ = 0;
    }
    window_ = Window::number();
    for (auto& [known, texture] : looks_)
        if (known == kind) return texture;
    if (failed_ || !Window::renderer()) return nullptr;
    // There is no file to make another look from. After a change of window nothing is left, and
    // the result is null.
    if (name_.empty())
        return looks_.empty() ? nullptr : looks_[0].second; // drawn by the game itself: as it is
    bool isAppearing = BackgroundDecoding::isOn();
    if (isAppearing && !has(kind)) {
        // The surface still holds another look, and taking a new one would free it. So that one is
        // sent to its end first, and a later call decodes this one.
        if (surface_)
            look(surfaceKind_); // one after the other
        else if (decoding_.expired())
            decodeInWorker(kind, nullptr);
        BackgroundDecoding::leaveOut();
        return nullptr;
    }
    if (!has(kind)) take(decode(Files::find(name_), kind), kind);
    if (!surface_) return nullptr;
    int rows = surface_->h - sentRows_;
    // Memory is asked for only before the texture exists; a picture that is partly sent goes on
    // without asking again.
    bool mayBegin = !isAppearing || sent_ || BackgroundDecoding::takeMemory(surface_->w * surface_->h);
    if (isAppearing) rows = BackgroundDecoding::takeRows(surface_->w, rows);
    if (!mayBegin || !send(rows)) {
        BackgroundDecoding::leaveOut();
        return nullptr;
    }
    // Emptying sent_ lets the next look create its own texture. A null from a failed creation is
    // stored as well, so it is not tried again at each draw.
    return looks_.emplace_back(kind, std::exchange(sent_, nullptr)).second;
}

bool Texture::send(int rows)
{
    if (!sent_) {
        sent_ = SDL_CreateTexture(Window::renderer(), SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC,
                                  surface_->w, surface_->h);
        if (sent_) SDL_SetTextureScaleMode(sent_, SDL_ScaleModeLinear);
    }
    // Continues below the rows that are there: after 64 of 100, the next part starts at row 64.
    SDL_Rect part{0, sentRows_, surface_->w, rows};
    const auto* pixels = static_cast<const uint8_t*>(surface_->pixels) + sentRows_ * surface_->pitch;
    if (!sent_ || (rows > 0 && SDL_UpdateTexture(sent_, &part, pixels, surface_->pitch) != 0))
        logs::warn("picture " + name_ + ": " + SDL_GetError());
    sentRows_ += rows;
    if (rows > 0) BackgroundDecoding::arrive();
    if (sentRows_ < surface_->h) return false;
    SDL_FreeSurface(surface_); // the card has it now; it is decoded again should another look be asked for
    surface_ = nullptr;
    sentRows_ = 0;
    return true;
}

Rect Frame::kept() const
{
    // A rotated frame lies on its side, so its upright width is the height of its rect.
    float across = rotated ? rect.height : rect.width, down = rotated ? rect.width : rect.height;
    // The offset counts upwards but the result counts down from the top, hence the minus. For a 40
    // by 20 part of a 100 by 100 picture with offset 10, 5 this gives x 40 and y 35.
    return {(size.width - across) / 2 + offset.x, (size.height - down) / 2 - offset.y, across, down};
}

Vec2 Frame::uv(Vec2 pixel) const
{
    Rect part = kept();
    Size sheet = texture->size();
    Vec2 inside{pixel.x - part.x, pixel.y - part.y};
    // Turned clockwise, the picture's right is the texture's down and its down is the texture's
    // left, so its upper left corner lies at the rect's upper right.
    if (rotated) return {(rect.right() - inside.y) / sheet.width, (rect.y + inside.x) / sheet.height};
    return {(rect.x + inside.x) / sheet.width, (rect.y + inside.y) / sheet.height};
}

Rect Frame::keptIn(Size box) const
{
    Rect part = kept();
    float wide = box.width / size.width, high = box.height / size.height;
    // Turns the count round to start from the box's lower edge: a part from 35 to 55 in a picture
    // 100 high begins at 45, or at 90 in a box of 200.
    return {part.x * wide, (size.height - part.top()) * high, part.width * wide, part.height * high};
}
