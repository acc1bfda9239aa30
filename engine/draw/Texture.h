#pragma once

#include "engine/core/Geometry.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct SDL_Surface;
struct SDL_Texture;

/// A picture on its way to the screen. Its size is known at once; it is decoded and sent to the graphics
/// card when it is first drawn, so runs without a picture cost nothing.
class Texture : public std::enable_shared_from_this<Texture> {
public:
    /// Wraps a texture that has no file: a render target or a glyph sheet.
    Texture(SDL_Texture* texture, Size size);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    /// By name below the search paths. Never null: a missing or broken file gives one log line and an empty
    /// texture of size 0. Kept while somebody holds it and until the next purge().
    static std::shared_ptr<Texture> load(std::string_view name);
    /// Decodes in a worker, unless there is no window to draw in; `done` is called in a later frame, also
    /// when the file is missing.
    static void preload(std::string_view name, std::function<void()> done);
    /// Frees all cached textures that are not in use.
    static void purge();
    /// Forgets pictures below this folder, for packages that were replaced.
    static void forget(std::string_view folder);
    /// The number of live textures, for leak checks.
    static size_t alive() { return alive_; }

    Size size() const { return size_; }
    bool empty() const { return size_.width <= 0 || size_.height <= 0; }
    /// For drawing, null when it cannot be shown: the picture as it is, without colour, or as a mask that is
    /// whole where the alpha is above the threshold (0..1) and empty elsewhere.
    SDL_Texture* plain() { return look(kPlain); }
    SDL_Texture* grey() { return look(kGrey); }
    SDL_Texture* mask(float threshold) { return look(static_cast<int>(threshold * 255)); }

private:
    explicit Texture(std::string name);
    static constexpr int kPlain = -1, kGrey = -2; // from 0 on: a mask's threshold
    static SDL_Surface* decode(const std::string& path, int kind);
    void decodeInWorker(int kind, std::function<void()> done);
    void take(SDL_Surface* surface, int kind);
    /// Whether this look is on the graphics card, or decoded for it.
    bool has(int kind) const;
    SDL_Texture* look(int kind);
    /// Sends more rows of the decoded picture to the graphics card; true when all are there.
    bool send(int rows);

    static inline size_t alive_ = 0;
    std::string name_;
    Size size_;
    SDL_Surface* surface_ = nullptr; // decoded, for the look `surfaceKind_`
    int surfaceKind_ = kPlain;
    SDL_Texture* sent_ = nullptr; // what has arrived of it
    int sentRows_ = 0;
    std::weak_ptr<void> decoding_; // lives as long as a worker's job
    std::vector<std::pair<int, SDL_Texture*>> looks_;
    int window_ = 0; // the window that the SDL textures belong to
    bool failed_ = false;
};

/// A part of a texture that is drawn as a picture of its own: what sprite sheets are made of.
struct Frame {
    std::shared_ptr<Texture> texture;
    Rect rect;            // in the texture, from its upper left corner, as it lies there
    bool rotated = false; // lies turned clockwise by 90 degrees
    Vec2 offset;          // of the cut picture's centre from the whole one's
    Size size;            // of the whole picture

    explicit operator bool() const { return texture && !texture->empty(); }
    /// What a sheet kept of the whole picture when it cut the empty border off, and where a point of the
    /// whole one lies in the texture (0..1). Both count pixels from the picture's upper left corner.
    Rect kept() const;
    Vec2 uv(Vec2 pixel) const;
    /// Where that part lies in a box that the whole picture fills.
    Rect keptIn(Size box) const;
};

/// Sprite frames by name ("pack/textures/sheet/picture.png").
namespace Sheets {

/// Loads a property list with its texture once. False, with one log line, when it is missing or broken.
bool load(std::string_view plist);
void unload(std::string_view plist);
/// Forgets failed loads below this folder, so that sheets of a new package are found.
void forgetMissing(std::string_view folder);
bool hasFrame(std::string_view name);

/// "#name" is a frame of a loaded sheet, any other text a picture file. Empty when there is none.
Frame picture(std::string_view reference);

} // namespace Sheets
