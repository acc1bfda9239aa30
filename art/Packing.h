#pragma once

#include <cairo.h>
#include <memory>
#include <string>
#include <vector>

/// A part of a picture and its place on a sheet, in pixels from the upper left corner.
struct Piece {
    std::string name;
    std::shared_ptr<cairo_surface_t> picture;
    int width = 0, height = 0;                          // of the whole picture
    int left = 0, top = 0, inkWidth = 0, inkHeight = 0; // the part that is kept
    int x = 0, y = 0;                                   // on the sheet

    /// `whole` keeps empty edges.
    Piece(std::string name, std::shared_ptr<cairo_surface_t> picture, bool whole);
};

/// Packs all pieces on one sheet, 2 pixels apart and with extruded edges, so that no neighbour bleeds in.
/// Throws when they don't fit into one texture.
std::shared_ptr<cairo_surface_t> packSheet(std::vector<Piece>& pieces);
