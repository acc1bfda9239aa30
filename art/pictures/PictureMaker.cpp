#include "art/pictures/PictureMaker.h"
#include "art/pictures/Gallery.h"
#include "art/pictures/Guess.h"
#include "art/pictures/Motifs.h"
#include "art/pictures/PicturePainter.h"
#include "art/pictures/SheetWriter.h"
#include "engine/Files.h"
#include "engine/Text.h"

namespace {

std::string digestible(const Picture& picture)
{
    return join({picture.name, numberText(picture.width), numberText(picture.height),
                 numberText(picture.insetX), numberText(picture.shownWidth), numberText(picture.shownHeight),
                 numberText(picture.insetY), numberText(static_cast<int>(picture.state)), picture.role,
                 picture.words, picture.motif, picture.colour, picture.drawing,
                 picture.tinted ? "tinted" : ""},
                "|") +
           "\n";
}

} // namespace

void makePictures(Workshop& workshop)
{
    motifs::load(workshop.art + "/motifs");
    std::string drawings;
    for (const std::string& file : Files::listPath(workshop.art + "/motifs"))
        drawings += Files::readPath(workshop.art + "/motifs/" + file).value_or("");

    std::map<std::string, std::vector<Picture>> sheets;
    Gallery gallery(workshop);
    for (auto [name, picture] : gallery.pictures()) {
        if (!workshop.wants(name)) continue;
        guess(picture);
        std::string inputs = digestible(picture) + (picture.motif.empty() ? "" : drawings);
        if (!picture.sheet.empty())
            sheets[picture.sheet].push_back(picture);
        else
            workshop.add({name, inputs, [picture = picture, path = workshop.out + "/" + name] {
                              picturePainter::paint(picture).save(path);
                          }});
    }
    for (auto& [sheet, pictures] : sheets) {
        std::string inputs = drawings;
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
