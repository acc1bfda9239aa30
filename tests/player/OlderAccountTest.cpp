/*
 * Plays a script against an account prepared on the scenario's server: level 100, 200 billion
 * coins and one free spin left from a bet of 500 million in game 12002. The free spin has to go
 * out at that stored bet, and the paid spin after it at 4 million.
 */
#include "engine/core/Json.h"
#include "engine/io/Files.h"
#include "server/Levels.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

#include <gtest/gtest.h>

namespace {

TEST(OlderAccount, playsFreeGamesAtTheBetThatWonThemAndThenGoesOnAtOneThatIsOffered)
{
    Scenario scenario(Files::temporaryFolder("older_account"));
    scenario.server().change([](Player& player) {
        Levels::startAt(player, 100);
        player.coins = 2e11;
        Value freeGame = json::parse(R"({"fg_type": 2, "free_spins": 1, "free_spin_total": 1, "total_win": 0,
            "bet": 500000000,
            "item_list": [[2, 2, 3, 9], [4, 4, 10, 10], [8, 8, 8, 3], [3, 10, 8, 2], [10, 6, 6, 9]]})")
                             .value;
        player.of("slot_features").set("12002", {{"free_game", freeGame}});
    });
    // Each answer is laid down before the tap that asks for it. 200000000000 plus the win of
    // 700000000 makes 200700000000, so no bet may be taken for the free spin.
    for (const char* step :
         {"start",
          "until 10 shown play_btn",
          "tap play_btn",
          "until 10 shown theme_12002",
          "dismiss",
          "visit 12002",
          "until 10 shown body.btn_main",
          "step 1",
          R"(answer batch_spin {"list": [{"base_win": 700000000, "free_game": null}]})",
          "tap body.btn_main",
          "until 5 gone body.btn_main",
          "until 60 shown body.btn_main",
          "step 1",
          "tap body.btn_main",
          "until 30 rest",
          "until 5 coins 200700000000",
          R"(expect sent batch_spin {"bet": 500000000})",
          R"(answer batch_spin {"list": [{"base_win": 0, "free_game": null, "bonus_game": null}]})",
          "tap spin_btn",
          R"(expect sent batch_spin {"bet": 4000000})",
          "until 20 rest",
          "until 5 owned"})
        scenario.playLine(step);
}

} // namespace
