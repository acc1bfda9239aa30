#pragma once

#include "engine/core/Json.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "tests/player/LoginFixture.h"

/// A theme with next to nothing: two feature symbols, 8 for a bonus and 9 for free games.
struct SmallTheme : LoginFixture {
    SmallTheme()
    {
        write("SymbolConfig", R"({"all_symbol_list": {"1": {"type": 1}, "8": {"type": 5}, "9": {"type": 4}},
                                  "feature_type_list": [4, 5], "sprite_key_list": [1, 8, 9]})");
        write("ReelConfig", "{}");
        write("ResourceConfig", R"({"csb_list": {"main_game": "main_game"}, "audio_list": {}})");
        Files::setSearchPaths({folder, "res"});
    }

    void write(const std::string& table, std::string_view text)
    {
        Files::writePath(folder + "/small/Config/" + table + ".json", text);
    }
    static Value json(std::string_view text)
    {
        auto parsed = json::parse(text);
        EXPECT_EQ(parsed.error, "") << text;
        return parsed.value;
    }
    /// Its controller, in a play scene. On the server, a connected player spins in the plain test theme.
    BaseSlotControl& open(SlotTheme theme = {}, int themeid = 11002)
    {
        if (user().hasUserID()) server.players().get(user().getUserID())->of("slots").set("theme", 2);
        scene = std::make_shared<PlayScene>(themeid, "lobby");
        Stage::shared().runScene(scene);
        theme.folder = "small";
        scene->theme = std::make_shared<BaseSlotControl>(themeid, *scene, theme);
        return *scene->theme;
    }
    static SlotDataManager& data() { return SlotDataManager::getInstance(); }
    static User& user() { return User::getInstance(); }

    std::shared_ptr<PlayScene> scene;
};
