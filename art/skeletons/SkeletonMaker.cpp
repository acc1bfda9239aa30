#include "art/skeletons/SkeletonMaker.h"
#include "art/pictures/Motifs.h"
#include "art/skeletons/Casting.h"
#include "engine/Files.h"

void makeSkeletons(Workshop& workshop)
{
    motifs::load(workshop.art + "/motifs");
    std::string drawings;
    for (const std::string& file : Files::listPath(workshop.art + "/motifs"))
        drawings += Files::readPath(workshop.art + "/motifs/" + file).value_or("");
    puppets::Casting casting(workshop);
    for (const auto& [name, play] : casting.plays()) {
        if (!workshop.wants(name)) continue;
        workshop.add(
            {name + ".json", play.text() + drawings, [play = play, path = workshop.out + "/" + name] {
                 puppets::writeSkeleton(play.perform(), path);
             }});
    }
}
