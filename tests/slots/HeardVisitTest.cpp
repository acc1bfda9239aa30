/*
 * Plays a scripted visit through the whole client while its sound is recorded, and fails if
 * something moves on the screen in silence. A listener joins once the script has started the
 * client, and looks at reels, win amount and wheel in every scheduler tick. A movement counts as
 * heard if a sound other than the current music plays in that tick. Afterwards the counts must be
 * high enough to show that there was something to hear, and the loudest recorded sample must stay
 * below 0.95.
 */
#include "engine/audio/Sound.h"
#include "engine/audio/SoundFile.h"
#include "engine/core/Clock.h"
#include "engine/core/Scheduler.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/text/Label.h"
#include "src/HControllers/AudioControl.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "tools/scenario/Scenario.h"

#include <gtest/gtest.h>

namespace {

/// Watches a visit frame by frame, and notes what moves without a sound.
class Listener {
public:
    explicit Listener(Scenario& scenario) : scenario_(scenario)
    {
        // The task captures this, so a listener has to stay at its address while the scheduler may
        // call it.
        Scheduler::shared().every(0, [this] { listen(); });
    }

    std::string silent;                   // the first moment of each kind
    int reels = 0, counts = 0, turns = 0; // heard ones, in frames

private:
    void listen()
    {
        auto* scene = dynamic_cast<PlayScene*>(Stage::shared().scene());
        if (!scene || !scene->theme) return;
        // Registers once for each theme that appears. Without this check a handler would be added
        // every frame.
        if (theme_.get() != scene->theme.get()) {
            theme_ = Handle<BaseSlotControl>(*scene->theme);
            theme_->getEventManager().regist(SlotCommonEvents::ON_REEL_STOP,
                                             [this](const Value&, auto&) { hasReelStopped_ = true; });
        }
        // The event sets the flag and the next tick takes it back, so reels that stop between two
        // ticks count as one.
        expectSound(std::exchange(hasReelStopped_, false), "a reel", reels);
        auto* win = dynamic_cast<Label*>(scenario_.find("totalwin_node.win_label"));
        std::string amount = win ? win->text() : "";
        // The exchange comes after the test for empty, so a label that vanishes and returns with
        // the same text is no change. "0" is remembered but not counted, so 500, 0, 500 counts
        // twice.
        bool isCounting = !amount.empty() && std::exchange(amount_, amount) != amount && amount != "0";
        expectSound(isCounting, "a win", counts);
        constexpr float kIdle = 1; // degrees a frame; at rest it turns slower than that
        Node* wheel = scenario_.find("board.wheel_node.wheel");
        float angle = wheel ? wheel->rotation() : 0;
        expectSound(std::abs(angle - std::exchange(angle_, angle)) > kIdle, "the wheel", turns);
    }

    void expectSound(bool moves, const char* what, int& heard)
    {
        if (!moves) return;
        auto music = AudioControl::getInstance().getCurMusicParams();
        for (const std::string& file : Sound::shared().playing())
            if (!music || file != music->audioFile) {
                ++heard;
                return;
            }
        if (silent.find(what) == silent.npos) silent += format("%s at %.2f s\n", what, Clock::now());
    }

    Scenario& scenario_;
    Handle<BaseSlotControl> theme_;
    bool hasReelStopped_ = false;
    std::string amount_;
    float angle_ = 0;
};

float loudest(const std::string& recording)
{
    SoundFile file(recording);
    std::array<float, 4096> samples;
    float most = 0;
    // The file gives frames of two samples, so the array of 4096 has room for 2048 frames.
    while (size_t frames = file.read(samples.data(), samples.size() / 2))
        for (size_t i = 0; i < 2 * frames; ++i) most = std::max(most, std::abs(samples[i]));
    return most;
}

TEST(ShortVisit, isHeardWithoutDistortion)
{
    std::string recording = Files::temporaryFolder("heard") + ".wav";
    Scenario scenario(Files::temporaryFolder("visitor"));
    std::optional<Listener> listener;
    scenario.playLine("record " + recording);
    for (const std::string& line : split(*Files::readPath("app/visit.txt"), '\n')) {
        if (!line.starts_with("picture")) scenario.playLine(line);
        if (line == "start") listener.emplace(scenario);
    }
    EXPECT_EQ(listener->silent, "");
    EXPECT_GT(listener->reels, 20);
    EXPECT_GT(listener->counts, 60);
    EXPECT_GT(listener->turns, 200);
    EXPECT_LT(loudest(recording), 0.95) << "so loud that the mixer had to turn it down";
    Files::removePath(recording);
}

} // namespace
