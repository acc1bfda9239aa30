#pragma once

#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Http.h"
#include "engine/Singles.h"
#include "engine/Stage.h"
#include "engine/Store.h"
#include "server/ResourceShelf.h"
#include "src/Common/Config.h"
#include "src/Controllers/DownloadController.h"
#include "tools/packages/PackPublisher.h"

#include <gtest/gtest.h>

/// A device with an empty disk and a resource server on which packs are published, in virtual time. Client
/// and program start anew with restart().
class PackagesTest : public testing::Test {
protected:
    using Type = DOWNLOAD_TYPE;
    using Files_ = std::map<std::string, std::string>;

    PackagesTest()
    {
        Clock::useVirtual(1767225600);
        Files::setHome(home);
        Http::shared().setSource([this](const Http::Request& request) -> std::optional<Http::Answer> {
            std::string name = request.url.substr(Config::resourceServer().size());
            asked.push_back(name);
            auto answer = shelf.fetch(name);
            Http::Answer reply{{answer.status, "", answer.body}, answer.seconds};
            if (answer.length > answer.body.size()) reply.reply.error = "the line broke";
            return reply;
        });
        restart();
    }
    ~PackagesTest() override
    {
        Http::shared().setSource(nullptr);
        Stage::shared().clear();
        Singles::endAll();
    }

    /// Puts a pack with these files on the server. Clients know of it from their next start on.
    void publish(Type type, const std::string& key, const Files_& files, Value settings = Value::table())
    {
        PackPublisher::Pack pack{{type, key}};
        pack.settings = settings;
        for (const auto& [name, content] : files) {
            std::string path = sources + "/" + DownloadConfig::uniqueName(pack.res) + "/" + name;
            Files::writePath(path, content);
            pack.files[name] = path;
        }
        packs[pack.res] = pack;
    }
    void publish(const std::string& key, const Files_& files, Value settings = Value::table())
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
        asked.clear();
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

    std::string folder = Files::temporaryFolder("packages");
    std::string home = folder + "/home", published = folder + "/published", sources = folder + "/sources";
    ResourceShelf shelf{published + "/served"};
    std::map<Res, PackPublisher::Pack> packs;
    std::vector<std::string> asked; // of the server since the start
};
