/*
 * Turns the gallery's pictures into jobs for the workshop: one for each picture with a file of its
 * own, one for each sheet. A job has a name, a text of all that its result depends on, and a
 * function that paints and writes. Motifs are loaded first because the texts contain their SVG
 * sources, and guess() fills in a picture before its text is made.
 */
#include "art/pictures/PictureMaker.h"
#include "art/pictures/Gallery.h"
#include "art/pictures/Guess.h"
#include "art/pictures/Motifs.h"
#include "art/pictures/PicturePainter.h"
#include "art/pictures/SheetWriter.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"

#include <cmath>

namespace {

/// All that a picture depends on.
std::string digestible(const Picture& picture)
{
    std::string text;
    for (double number : {picture.width, picture.height, picture.shownWidth, picture.shownHeight,
                          picture.insetX, picture.insetY, static_cast<double>(picture.state),
                          picture.tinted ? 1.0 : 0.0, picture.atX, picture.atY})
        text += numberText(number) + "|";
    for (const std::string& part :
         {picture.name, picture.role, picture.words, picture.motif, picture.colour, picture.drawing})
        text += part + "|";
    // The drawing's own text counts too, so an edited SVG changes the result although the
    // picture's fields stay the same.
    if (!picture.motif.empty()) text += motifs::source(picture.motif);
    // These roles depend on the skyline drawings without naming them as their motif.
    if (picture.role == "background" || picture.role == "poster") text += motifs::source("skyline");
    for (const Picture& part : picture.parts) text += digestible(part);
    return text + "\n";
}

/// What rolls past on a reel in place of a symbol. It is seen for an instant, so a pixel a point will do.
Picture smeared(const Picture& symbol)
{
    Picture picture;
    picture.name = replaceAll(symbol.name, ".png", "_smeared.png");
    picture.role = "smeared";
    // Half the width matches the half size at which the symbol is painted into it. A symbol of 200
    // by 100 gives 100 by 68, where the symbol takes 50 of the height and 18 are left for the
    // smear.
    picture.width = std::round(symbol.width / 2);
    picture.height = std::round(symbol.height * 0.68);
    picture.parts = {symbol};
    return picture;
}

} // namespace

void makePictures(Workshop& workshop)
{
    motifs::load(workshop.art + "/motifs");
    std::map<std::string, std::vector<Picture>> sheets;
    Gallery gallery(workshop);
    // The picture is a copy, so guess() changes only what this pass works with.
    for (auto [name, picture] : gallery.pictures()) {
        if (!workshop.wants(name)) continue;
        guess(picture);
        if (picture.sheet.empty()) {
            workshop.add({name, digestible(picture), [picture = picture, path = workshop.out + "/" + name] {
                              picturePainter::paint(picture).save(path);
                          }});
            continue;
        }
        sheets[picture.sheet].push_back(picture);
        // Comes after guess(), so the smeared picture holds the completed symbol as its part.
        if (picture.sheet.ends_with("/textures/symbols.plist"))
            sheets[picture.sheet].push_back(smeared(picture));
    }
    for (auto& [sheet, pictures] : sheets) {
        std::string inputs;
        // A sheet is written as a whole, so its text joins those of all its pictures, and a change
        // in one of them changes the sheet's.
        for (const Picture& picture : pictures) inputs += digestible(picture);
        workshop.add({sheet, inputs, [pictures = pictures, path = workshop.out + "/" + sheet] {
                          std::vector<Piece> pieces;
                          for (const Picture& picture : pictures)
                              pieces.emplace_back(picture.name, picturePainter::paint(picture).finished(),
                                                  picture.sliced());
                          writeSheet(std::move(pieces), path);
                      }});
    }
}
