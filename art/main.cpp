/*
 * Reads the command line into a workshop, lets the makers add their jobs to it, and then runs
 * these on a workbench. The exit code is 0 when the run succeeds, 1 when it fails or something
 * throws, and 2 when the arguments are wrong.
 */
#include "art/Maker.h"
#include "art/Workbench.h"
#include "art/cards/CardMaker.h"
#include "art/fonts/FontMaker.h"
#include "art/particles/ParticleMaker.h"
#include "art/pictures/PictureMaker.h"
#include "art/skeletons/SkeletonMaker.h"
#include "art/sound/SoundMaker.h"

#include <cstdio>
#include <cstring>
#include <exception>
#include <string>
#include <thread>

namespace {

const std::vector<Maker> kMakers = {
    {makePictures, {"", "pictures"}},
    {makeFonts, {"", "fonts"}},
    {makeParticles, {"", "pictures", "particles"}},
    {makeSkeletons, {"", "pictures", "skeletons"}},
    {makeSounds, {"sound"}},
    {makeCards, {"", "cards"}},
};

int explain()
{
    std::puts(
        "paint --res FOLDER --art FOLDER --out FOLDER [--only PACK] [--jobs N]\n"
        "Makes the pictures, fonts, skeletons and sounds that the packages in `res` name, from the drawings\n"
        "and tables in `art`. Only what changed is made again.");
    return 2;
}

} // namespace

int main(int count, char** arguments)
{
    Workshop workshop;
    // This may be "0" where the number of cores is unknown. The lower bound at the run turns that,
    // and text that is no number, into one job.
    std::string jobs = std::to_string(std::thread::hardware_concurrency());
    const std::pair<const char*, std::string*> options[] = {{"--res", &workshop.res},
                                                            {"--art", &workshop.art},
                                                            {"--out", &workshop.out},
                                                            {"--only", &workshop.only},
                                                            {"--jobs", &jobs}};
    for (int i = 1; i < count; ++i) {
        bool known = false;
        for (auto& [name, value] : options)
            if (!std::strcmp(arguments[i], name) && i + 1 < count) {
                *value = arguments[++i];
                known = true;
            }
        // An option that comes last, without its value, counts as unknown too.
        if (!known) return explain();
    }
    // The three folders are required, while --only and --jobs may be left out.
    if (workshop.res.empty() || workshop.art.empty() || workshop.out.empty()) return explain();
    try {
        // Collecting is inside the try block because it can throw as well, for instance when an
        // art table names an emitter that doesn't exist.
        for (const Maker& maker : kMakers) collectJobs(maker, workshop);
        return Workbench(workshop).run(std::max(1, std::atoi(jobs.c_str()))) ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "paint: %s\n", error.what());
        return 1;
    }
}
