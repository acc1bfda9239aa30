#pragma once

#include "engine/core/Geometry.h"

#include <string>
#include <string_view>

class Node;

/// Pictures, lights and sounds that the totem deal's screens share. Totems go by their type (TotemDealBoard).
namespace TotemPictures {

/// A totem 240 points high whose eyes glow.
Node& addTotem(Node& parent, int type);
Color lightOf(int type);
/// Dark, to lie below the totem.
Color groundOf(int type);
std::string nameOf(int type);
/// Sparks in the totem's light, once.
void addBurst(Node& parent, int type);
std::string particles(std::string_view name);
void playSound(std::string_view name);

} // namespace TotemPictures
