#pragma once

#include "art/Paper.h"

#include <string>

/// The drawings in art/motifs, by name: "coin", "chest", "clock" ...
namespace motifs {

/// Must be called before anything is painted; the first call reads them.
void load(const std::string& folder);
bool has(const std::string& name);
/// The text of a drawing, or of all whose names begin like that.
std::string source(const std::string& name);
void paint(Paper& paper, const std::string& name, Rect box, const std::string& colour = "");
/// Where it lies on its own sheet, for parts that make one figure.
void paintPart(Paper& paper, const std::string& name, Rect box, const std::string& colour = "");
/// The same as one shape, for other surfaces.
Shape silhouette(const std::string& name, Rect box);

} // namespace motifs
