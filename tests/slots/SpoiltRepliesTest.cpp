/*
 * Spoils one reply of the server at a chosen moment and checks that the player can still go on
 * playing. Each case pairs a theme with a situation, whose steps are spelled out into lines for a
 * Scenario and played one by one. After the spoilt reply the scenario settles, the spoilt command
 * must have been sent, and a further spin must be accepted by the server. Errors arrive as
 * exceptions, and the test reports them together with the lines played so far.
 */
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "src/Common/CurrentScene.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

#include <gtest/gtest.h>

namespace {

constexpr int kGrimvaleId = 12002, kTestThemeId = 1;

/// How the player comes to a reply. The word SPOIL marks the step that spoils it; the other words in capitals
/// are the phrases of SpoiltReplies::spellOut().
struct Situation {
    const char* name;
    const char* command;
    const char* steps;
};

// The steps of a row must contain SPOIL, and the command must be sent again after that mark,
// because spoilAndPlayOn() expects to see it.
const Situation kSituations[] = {
    {"paidSpin", "batch_spin", "ENTER;SPOIL;tap spin_btn"},
    {"freeGamesWon", "batch_spin", "ENTER;FREE;SPOIL;tap spin_btn"},
    {"freeSpin", "batch_spin", "ENTER;FREE;tap spin_btn;step 1;SPOIL"},
    {"wheelWon", "batch_spin", "ENTER;WHEEL;SPOIL;tap spin_btn"},
    {"freeGamesCollected", "collect_coins", "ENTER;FREE;SPOIL;tap spin_btn"},
    {"wheelCollected", "collect_coins", "ENTER;WHEEL;SPOIL;tap spin_btn"},
    {"entrance", "enter_theme", "SPOIL;VISIT"},
    {"freeGamesResumed", "enter_theme", "ENTER;FREE;tap spin_btn;step 1;LEAVE;SPOIL;VISIT"},
    {"wheelResumed", "enter_theme", "ENTER;WHEEL;tap spin_btn;step 1;LEAVE;SPOIL;VISIT"},
    {"firstLobby", "enter_lobby", "quit;SPOIL;start;until 10 shown later_btn;tap later_btn"},
    {"backInTheLobby", "enter_lobby", "ENTER;SPOIL;LEAVE"},
    {"keepalive", "keepalive", "ENTER;SPOIL;step 6"},
};

struct SpoiltReplies : testing::TestWithParam<std::tuple<int, Situation>> {
    /// Thirty seeds for each of the 24 cases make 720 replies.
    static int seeds() { return getenv("VEXA_LONG") ? 30 : 1; }
    static int themeId() { return std::get<0>(GetParam()); }

    static std::string spellOut(std::string steps)
    {
        bool isGrimvale = themeId() == kGrimvaleId;
        // The order counts: the phrase for ENTER contains VISIT, so ENTER has to be replaced
        // first.
        const std::pair<const char*, std::string> phrases[] = {
            {"ENTER", "VISIT;settle 30"},
            {"VISIT", isGrimvale ? "tap theme_12002" : "visit 1"},
            {"LEAVE", "tap lobby_node.enter_btn;until 10 shown theme_12002"},
            {"FREE",
             R"(answer batch_spin {"list":[{"free_game":{"fg_type":5,"free_spins":2},"bonus_game":null}]})"},
            {"WHEEL",
             R"(answer batch_spin {"list":[{"free_game":null,"bonus_game":{"bonus_id":8,"wheel_index":0,)"
             R"("jp_win":[{"jp_win":900000}],"broadcast_jp":[{"jp_win":900000,"jp_win_type":1,"jp_win_id":5}]}}]})"},
        };
        for (const auto& [word, phrase] : phrases) steps = replaceAll(steps, word, phrase);
        return steps;
    }

    void play(const std::string& steps)
    {
        // Lines are cut at semicolons, so no phrase may have one inside its JSON. A line is noted
        // before it is played, which makes the failing one the last in the report.
        for (const std::string& step : split(spellOut(steps), ';')) {
            played += step + "\n";
            scenario->playLine(step);
        }
    }

    /// Returns whether the server has taken the spin.
    bool spin()
    {
        if (!CurrentScene::inTheme()) play("VISIT;settle 600");
        double before = scenario->server().player()->experience;
        play("tap spin_btn;settle 600");
        // Experience on the server's side is the proof; what the screen shows would not tell
        // whether the spin was taken.
        return scenario->server().player()->experience > before;
    }

    void spoilAndPlayOn(const Situation& situation, int seed)
    {
        play(format("seed %d;start;until 10 shown play_btn;tap play_btn;until 5 shown theme_12002;step 1",
                    seed));
        std::string steps = situation.steps;
        size_t mark = steps.find("SPOIL");
        // For "ENTER;SPOIL;tap spin_btn" this plays "ENTER;spoil batch_spin" with the seed, and
        // the rest, ";tap spin_btn", follows below.
        play(steps.substr(0, mark) + format("spoil %s %d", situation.command, seed));
        // Forgets earlier requests, so that only one sent after the spoiling can satisfy "expect
        // sent".
        scenario->server().network().sent.clear();
        // std::size counts the closing zero of the literal too, hence the - 1.
        play(steps.substr(mark + std::size("SPOIL") - 1) +
             format(";settle 600;expect sent %s {}", situation.command));
        // One refused spin is forgiven: the player may go out to the lobby and in again, but then
        // the spin must be taken.
        if (!spin()) {
            if (CurrentScene::inTheme()) play("LEAVE;settle 30");
            if (!spin()) throw std::runtime_error("the server takes no spin");
        }
        play("LEAVE;until 10 coins");
    }

    std::unique_ptr<Scenario> scenario;
    std::string played;
};

TEST_P(SpoiltReplies, letThePlayerPlayOn)
{
    const Situation& situation = std::get<1>(GetParam());
    // Compares pointers, not text. That works because the parameter is a copy of a table row and
    // holds the same pointer.
    auto row = std::ranges::find(kSituations, situation.name, &Situation::name) - kSituations;
    for (int i = 0; i < seeds(); ++i) {
        // Without this, the new scenario would be built while the old one still exists.
        scenario.reset();
        scenario = std::make_unique<Scenario>(Files::temporaryFolder("spoilt"));
        played.clear();
        try {
            // Gives each run its own seed: freeSpin is row 2, so in theme 12002 it starts at
            // 212002.
            spoilAndPlayOn(situation, static_cast<int>(row) * 100'000 + themeId() + i);
        } catch (const std::exception& error) {
            ADD_FAILURE() << error.what() << ", after this scenario:\n" << played;
        }
    }
}

INSTANTIATE_TEST_SUITE_P(, SpoiltReplies,
                         testing::Combine(testing::Values(kGrimvaleId, kTestThemeId),
                                          testing::ValuesIn(kSituations)),
                         [](const auto& row) {
                             // Makes names such as paidSpin_12002; gtest needs them unique and
                             // without special characters.
                             return format("%s_%d", std::get<1>(row.param).name, std::get<0>(row.param));
                         });

} // namespace
