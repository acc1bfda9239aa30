#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Digest.h"
#include "engine/core/Singles.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/io/Http.h"
#include "engine/io/Zip.h"
#include "engine/scene/Stage.h"
#include "server/ResourceShelf.h"
#include "src/Config/Config.h"
#include "src/Controllers/Download/DownloadController.h"
#include "tools/packages/PackPublisher.h"

#include <gtest/gtest.h>

#include <cstdlib>

/// A device with an empty disk and a resource server on which packs are published, in virtual time. Client
/// and program start anew with restart().
class PackagesTest : public testing::Test {
protected:
    using Type = DOWNLOAD_TYPE;
    using Content = std::map<std::string, std::string>;

    PackagesTest()
    {
        Clock::useVirtual(1767225600);
        Files::setHome(home);
        restart();
    }
    ~PackagesTest() override
    {
        Http::shared().setSource(nullptr);
        Stage::shared().clear();
        Singles::endAll();
    }

    /// Puts a pack with these files on the server. Clients know of it from their next start on.
    void publish(Type type, const std::string& key, const Content& files, Value settings = Value::table())
    {
        PackPublisher::Pack pack{{type, key}};
        pack.settings = settings;
        for (const auto& [name, content] : files) {
            std::string path =
                sources + "/" + DownloadConfig::uniqueName(pack.res) + "/" + replaceAll(name, "..", "up");
            Files::writePath(path, content);
            pack.files[name] = path;
        }
        packs[pack.res] = pack;
    }
    void publish(const std::string& key, const Content& files, Value settings = Value::table())
    {
        publish(Type::SYSTEM, key, files, settings);
    }

    void restart()
    {
        Stage::shared().clear();
        Singles::endAll();
        PackPublisher publisher(published);
        for (const auto& [res, pack] : packs) publisher.publish(pack);
        publisher.writeTables();
        Files::writePath(published + "/program/config.plist", *Files::readPath("res/config.plist"));
        Files::setSearchPaths({home + "/packages", published + "/program"});
        Http::shared().setSource(shelf.source(Config::resourceServer()));
        shelf.asked.clear();
    }
    /// Starts with tables of the test's own, as JSON.
    void restartWith(const std::string& downloadConfig, const std::string& resVersion = "{}")
    {
        restart();
        Files::writePath(published + "/program/Controllers/DownloadConfig.json", downloadConfig);
        Files::writePath(published + "/program/ResVersion.json", resVersion);
    }
    /// Puts a zip on the server by its name there.
    void serve(const std::string& name, const std::string& versionFile, const Content& files)
    {
        std::string zip = published + "/served/" + name + ".zip";
        ASSERT_TRUE(Zip::pack(files, zip));
        std::string line = Digest::sha256File(zip) + "  " + name.substr(name.rfind('/') + 1) + ".zip\n";
        Files::writePath(published + "/served/" + versionFile + ".md5", "V\n" + line);
    }
    void frames(double seconds)
    {
        for (double end = Clock::now() + seconds; Clock::now() < end;) {
            Clock::advance(1 / 60.0);
            Stage::shared().frame(1 / 60.0);
        }
    }
    DownloadController& downloads() { return DownloadController::getInstance(); }
    /// Asks for a pack and gives how it went: "+" or "-" for each callback that came.
    std::string fetch(const std::string& key, double seconds = 1)
    {
        std::string ends;
        DOWNLOAD_RES_PARAM params{Type::SYSTEM, key, [&](const std::string&) { ends += "+"; }};
        params.onError = [&](const std::string&) { ends += "-"; };
        downloads().downloadRes(params);
        frames(seconds);
        return ends;
    }
    std::string content(const std::string& name) { return Files::read(name).value_or("missing"); }
    void plan(const std::string& key, std::string_view fault, int times = 1)
    {
        while (times-- > 0) shelf.plan(key, ResourceShelf::faultOf(fault));
    }

    /// Packs whose zips the server was asked for since the start, as "a b c".
    std::string zips()
    {
        std::vector<std::string> packs_;
        for (const std::string& name : shelf.asked)
            if (std::string pack = ResourceShelf::packOf(name); !pack.empty()) packs_.push_back(pack);
        return join(packs_, " ");
    }

    static std::string ownFolder()
    {
        const char* given = getenv("PACKAGES_FOLDER"); // by a test that starts another process
        return given ? given : Files::temporaryFolder("packages");
    }
    std::string folder = ownFolder();
    std::string home = folder + "/home", published = folder + "/published", sources = folder + "/sources";
    ResourceShelf shelf{published + "/served"};
    std::map<Res, PackPublisher::Pack> packs;
};
