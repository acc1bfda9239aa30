#include "art/pictures/PictureMaker.h"
#include "art/pictures/Gallery.h"
#include "art/pictures/Guess.h"
#include "art/pictures/Motifs.h"
#include "art/pictures/PicturePainter.h"
#include "art/pictures/SheetWriter.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"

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
    if (!picture.motif.empty()) text += motifs::source(picture.motif);
    if (picture.role == "background" || picture.role == "poster") text += motifs::source("skyline");
    for (const Picture& part : picture.parts) text += digestible(part);
    return text + "\n";
}

} // namespace

void makePictures(Workshop& workshop)
{
    motifs::load(workshop.art + "/motifs");
    std::map<std::string, std::vector<Picture>> sheets;
    Gallery gallery(workshop);
    for (auto [name, picture] : gallery.pictures()) {
        if (!workshop.wants(name)) continue;
        guess(picture);
        if (!picture.sheet.empty())
            sheets[picture.sheet].push_back(picture);
        else
            workshop.add({name, digestible(picture), [picture = picture, path = workshop.out + "/" + name] {
                              picturePainter::paint(picture).save(path);
                          }});
    }
    for (auto& [sheet, pictures] : sheets) {
        std::string inputs;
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
