#include "server/commands/FeatureTrip/FeatureTrip.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/scene/Stage.h"
#include "src/Common/CurrentScene.h"
#include "src/Systems/Activity/MiniGame/FeatureBoardController.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

#include <gtest/gtest.h>

namespace {

constexpr int kCarnival = 5004902, kTheme = 30006;

/// A player on the way to his free games and back, while things go wrong.
struct Traveller {
    Traveller()
    {
        for (const char* line : {"level 100", "event circus_carnival_game",
                                 R"(game circus_carnival_game {"guide_once": 9, "cube": 0})", "start",
                                 "until 10 shown play_btn", "tap play_btn", "settle 20"})
            play(line);
    }

    void play(const std::string& line)
    {
        if (line == "enter") return enter();
        try {
            scenario.playLine(line);
        } catch (const std::exception& error) {
            ADD_FAILURE() << line << ": " << error.what();
        }
    }

    /// Some logins ask the player to secure his account.
    void enter()
    {
        for (int i = 0; i < 30 && !CurrentScene::isInLobby(); ++i) {
            scenario.step(1);
            if (Node* later = Stage::shared().scene()->findDeep("later_btn"); later && later->isVisible())
                play("tap later_btn");
        }
    }

    /// What the server has, also while the player is away.
    struct Account {
        Value state, game;
        double coins = 0;
    };
    Account account()
    {
        Account now;
        scenario.server().change([&now](Player& player) {
            now = {player.of("activity_data")[std::to_string(kCarnival)].deepCopy(),
                   player.of("slot_features")[std::to_string(kTheme)]["free_game"].deepCopy(), player.coins};
        });
        return now;
    }
    static FeatureBoardController* event()
    {
        return dynamic_cast<FeatureBoardController*>(MiniGameController::find(kCarnival));
    }

    /// The board has won a feature, of which the client hears by a new balance.
    void award()
    {
        scenario.server().change([](Player& player) {
            Value own = player.of("activity_data")[std::to_string(kCarnival)];
            for (const auto& [field, value] :
                 Value{{"feature_state", 1}, {"bet", 1'000'000}, {"row", 3}, {"fg_num", 1}, {"hammer", 1}}
                     .fields())
                own.set(field, value);
        });
        DataUpdate();
    }
    void DataUpdate() { event()->mergeRemoteData(account().state); }

    /// Lets time pass in which a player does what he is asked to.
    void step(double seconds)
    {
        for (double until = Clock::now() + seconds; Clock::now() < until;) {
            scenario.step(0.25);
            if (Value running = account().game; running.exists()) lastWin = running["total_win"].number();
        }
    }

    /// Back in the lobby, the board opens by itself.
    void closeDialogs()
    {
        for (int i = 0; i < 3; ++i) {
            step(2);
            for (const auto& dialog : PopupController::getInstance().openDialogs()) dialog->hide();
        }
        play("until 20 popup none");
    }

    Scenario scenario{Files::temporaryFolder("trips")};
    double lastWin = 0;
};

struct Fault {
    const char* name;
    std::vector<const char*> steps;
};

const Fault kTripFaults[] = {
    {"none", {}},
    {"a lost line", {"line down", "step 7", "line up"}},
    {"a short drop", {"line down", "step 0.5", "line up"}},
    {"killed", {"kill", "start", "enter"}},
    {"late spin", {"late batch_spin 6"}},
    {"late payment", {"late collect_coins 12"}},
    {"payment twice", {"twice collect_coins"}},
    {"spin twice", {"twice batch_spin"}},
    {"no answer to the payment", {"silence collect_coins"}},
    {"no answer to the entrance", {"silence enter_theme"}},
    {"late way there", {"late circus_journey_collect_feature 4"}},
    {"no way there", {"silence circus_journey_collect_feature"}},
    {"away", {"away 40"}},
};

/// 200 trips, each disturbed at a random moment. The server pays each feature once, and the player always
/// ends at a screen that he can use.
TEST(FeatureTrips, payEachFeatureOnceWhateverGoesWrong)
{
    const int trips = getenv("VEXA_LONG") ? 200 : 15;
    Random random(17);
    Traveller traveller;
    for (int trip = 1; trip <= trips && !testing::Test::HasFailure(); ++trip) {
        const Fault& fault = kTripFaults[random.whole(0, std::ssize(kTripFaults) - 1)];
        double moment = random.real() * 20;
        SCOPED_TRACE(format("trip %d: %s after %.2f s", trip, fault.name, moment));
        traveller.award();
        double before = traveller.account().coins;
        traveller.lastWin = 0;
        bool isDisturbed = false;
        for (int attempt = 1; attempt <= 4 && FeatureTrip::waits(traveller.account().state); ++attempt) {
            if (!CurrentScene::inTheme()) traveller.event()->requestCollectFeature();
            traveller.step(moment);
            if (!std::exchange(isDisturbed, true))
                for (const char* line : fault.steps) traveller.play(line);
            for (int i = 0;
                 i < 30 && (CurrentScene::inTheme() || FeatureTrip::waits(traveller.account().state)); ++i)
                traveller.step(3);
        }
        EXPECT_FALSE(FeatureTrip::waits(traveller.account().state)) << "never paid";
        EXPECT_FALSE(traveller.account().game.exists());
        EXPECT_EQ(traveller.account().coins - before, traveller.lastWin);
        traveller.play("until 40 owned");
        traveller.closeDialogs();
        traveller.play("tap inbox_node.btn_main"); // nothing covers the lobby
        traveller.play("until 5 popup inbox");
        traveller.closeDialogs();
    }
}

} // namespace
