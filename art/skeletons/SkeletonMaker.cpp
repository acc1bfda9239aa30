#include "art/skeletons/SkeletonMaker.h"
#include "art/pictures/Motifs.h"
#include "art/skeletons/Casting.h"

void makeSkeletons(Workshop& workshop)
{
    motifs::load(workshop.art + "/motifs");
    puppets::Casting casting(workshop);
    for (const auto& [name, play] : casting.plays()) {
        if (!workshop.wants(name)) continue;
        workshop.add({name + ".json", play.text() + motifs::source(""),
                      [play = play, path = workshop.out + "/" + name] {
                          puppets::writeSkeleton(play.perform(), path);
                      }});
    }
}
