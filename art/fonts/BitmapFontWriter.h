#pragma once

#include <string>

/// How a font of drawn letters looks.
struct BitmapFontOrder {
    std::string style = "gold"; // a finish
    std::string rim;            // another one, whose dark shade surrounds the letters
    double size = 48;
    std::string letters = " !\"#$%&'()*+,-./0123456789:;<=>?@ABCDEFGHIJKLMNOPQRSTUVWXYZ[\\]^_`"
                          "abcdefghijklmnopqrstuvwxyz{|}~×•…";
};

/// Writes the letters' measures as text, and beside it a PNG with their pictures: heavy, with a dark rim and
/// a soft shadow. All digits are equally wide, so that a running number stands still.
void writeBitmapFont(const BitmapFontOrder& order, const std::string& path);
