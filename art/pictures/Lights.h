#pragma once

#include "art/Paper.h"
#include "art/pictures/Picture.h"

/// Painters of light, shade and whole scenes.
namespace lights {

void glow(Paper& paper, const Picture& picture);
void rays(Paper& paper, const Picture& picture);
void spark(Paper& paper, const Picture& picture);
void confetti(Paper& paper, const Picture& picture);
/// A band of light that runs over buttons and titles.
void sweep(Paper& paper, const Picture& picture);
void shadow(Paper& paper, const Picture& picture);
void ring(Paper& paper, const Picture& picture);
/// The red point that says: something is new here.
void badge(Paper& paper, const Picture& picture);
void spinner(Paper& paper, const Picture& picture);
/// The night sky of the carnival, with lights out of focus, beams and stars.
void background(Paper& paper, const Picture& picture);
void curtain(Paper& paper, const Picture& picture);

} // namespace lights
