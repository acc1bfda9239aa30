/*
 * Adds one job to the workshop for each wanted skeleton; the job performs the play and writes its
 * files. The motifs are loaded before the casting is made.
 */
#include "art/skeletons/SkeletonMaker.h"
#include "art/pictures/Motifs.h"
#include "art/skeletons/Casting.h"
#include "engine/io/Files.h"

void makeSkeletons(Workshop& workshop)
{
    motifs::load(workshop.art + "/motifs");
    puppets::Casting casting(workshop);
    std::string code; // of the puppets, which names motifs too
    for (const std::string& file : Files::listPath(workshop.art + "/skeletons"))
        code += Files::readPath(workshop.art + "/skeletons/" + file).value_or("");
    for (const auto& [name, play] : casting.plays()) {
        if (!workshop.wants(name)) continue;
        // The job holds its own copies of the play and the path, so it does not lean on the loop's
        // variables.
        workshop.add({name + ".json", play.text() + motifs::sourcesNamedIn(play.text() + code),
                      [play = play, path = workshop.out + "/" + name] {
                          puppets::writeSkeleton(play.perform(), path);
                      }});
    }
}
