#pragma once

#include "art/Paper.h"

#include <string>

/// The drawings in art/motifs, by name: "coin", "chest", "clock" ...
namespace motifs {

/// Must be called before anything is painted; the first call reads them.
void load(const std::string& folder);
bool has(const std::string& name);
/// The SVG text of a drawing, or of all drawings whose names have this prefix.
std::string source(const std::string& name);
/// The SVG texts of all drawings whose names occur in the text.
std::string sourcesNamedIn(const std::string& text);
void paint(Paper& paper, const std::string& name, Rect box, const std::string& colour = "");
/// Paints a motif at its place on its own sheet, for parts that make one figure.
void paintPart(Paper& paper, const std::string& name, Rect box, const std::string& colour = "");
/// A motif's outline as one shape, to paint with another finish.
Shape silhouette(const std::string& name, Rect box);

} // namespace motifs
