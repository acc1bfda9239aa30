/*
 * Bakes one particle file for each known emitter through the workbench, then plays each of them on
 * a real stage and expects live particles and not one line in the log.
 */
#include "art/particles/ParticleMaker.h"
#include "art/Workbench.h"
#include "art/particles/Emitters.h"
#include "engine/core/Log.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/scene/Stage.h"

#include <gtest/gtest.h>

TEST(ParticleMaker, everyEmitterStreams)
{
    std::string folder = Files::temporaryFolder("emitters"), complaints;
    for (const std::string& file : Files::listPath("art/motifs"))
        Files::writePath(folder + "/art/motifs/" + file, Files::readPath("art/motifs/" + file).value());
    std::string table = "{\"particles\": {";
    for (const emitters::Emitter& emitter : emitters::all())
        table += "\"" + emitter.name + ".plist\": \"" + emitter.name + "\",";
    Files::writePath(folder + "/art/pub.json", table + "}}");
    Workshop workshop{folder + "/art", folder + "/res", folder + "/out"};
    makeParticles(workshop);
    ASSERT_TRUE(Workbench(workshop).run(4));

    Files::setSearchPaths({folder + "/out"});
    logs::setSink([&](logs::Level, std::string_view line) { complaints += line; });
    auto scene = std::make_shared<Scene>();
    Stage::shared().runScene(scene);
    for (const emitters::Emitter& emitter : emitters::all()) {
        Particles& stream = scene->add(std::make_shared<Particles>("pub/" + emitter.name + ".plist"));
        // Twelve frames of 0.05 s give an emitter 0.6 s to let out its first particle.
        for (int i = 0; i < 12; ++i) Stage::shared().frame(0.05);
        EXPECT_GT(stream.count(), 0u) << emitter.name;
    }
    EXPECT_EQ(complaints, "");
    Stage::shared().clear();
    Texture::purge();
    // The sink refers to a local string, so it has to go before the test returns; search paths and
    // textures are shared with the tests that follow.
    logs::setSink(nullptr);
    Files::setSearchPaths({});
}
