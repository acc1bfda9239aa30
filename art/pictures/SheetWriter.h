#pragma once

#include <cairo.h>
#include <memory>
#include <string>
#include <vector>

/// Packs pictures into one PNG with a property list that tells where each lies.
class SheetWriter {
public:
    /// `whole` keeps empty edges, as nine-slices need.
    void add(std::string name, std::shared_ptr<cairo_surface_t> picture, bool whole);
    /// Writes the list and, beside it, the PNG. Throws when they don't fit into one texture.
    void write(const std::string& plist);

private:
    struct Piece {
        std::string name;
        std::shared_ptr<cairo_surface_t> picture;
        int width, height;                  // of the whole picture
        int left, top, inkWidth, inkHeight; // the part that is kept
        int x = 0, y = 0;                   // where it lies in the sheet
    };

    int place(int sheetWidth);
    void copy(const Piece& piece, cairo_surface_t* sheet) const;
    std::string describe(const std::string& texture, int width, int height) const;

    std::vector<Piece> pieces_;
};
