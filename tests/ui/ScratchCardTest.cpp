/*
 * Rubs scratch cards with a simulated finger and checks how much is uncovered, what is told to the
 * callback and what a recorder keeps. Each card tells its moments as letters in one string, along
 * with the latest progress and count. The recording tests take the rubbed points as a log, play it
 * back on a reset card and compare the progress.
 */
#include "engine/core/Json.h"
#include "engine/scene/Screen.h"
#include "src/MirtPlugins/EraserRecorder.h"
#include "tests/ui/RunningScene.h"

namespace {

struct Cards : RunningScene {
    Cards()
    {
        const char head[] = "\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\x01\x2c\0\0\x01\x90"; // 300 x 400
        // The length is given because the bytes contain zeros, at which a plain C string would
        // end; the 1 leaves out the closing zero.
        Files::writePath(Files::inHome("packages/coat.png"), std::string_view(head, sizeof head - 1));
        Files::forgetFound();
    }
    Eraser& deal(Eraser::Options options = {})
    {
        options.front_sp_path = "coat.png";
        if (options.point_sp_path.empty()) options.point_sp_path = "coat.png";
        Eraser& card = scene->add(std::make_shared<Eraser>(options));
        card.setPosition(Screen::center());
        card.registerEraseCallback([this](Eraser::Moment moment, double progress, int erased) {
            // The moment serves as an index into the letters: "s" for a start, "m" for a move, "."
            // for the end. Changing the order of the enum changes these texts.
            told += "sm.x"[static_cast<int>(moment)];
            last = progress;
            count = erased;
        });
        return card;
    }
    /// A finger on the card, from its lower left corner.
    void rub(std::vector<Vec2> points)
    {
        Vec2 corner = Screen::center() - Vec2{150, 200};
        Touches& touches = Stage::shared().touches();
        touches.begin(1, corner + points[0]);
        for (Vec2 point : points) {
            // The first move goes to where the finger already is and so tells nothing: four
            // points, the last one off the card, give two "m".
            touches.move(1, corner + point);
            client.frame(1 / 60.0);
        }
        touches.end(1, corner + points.back());
    }

    std::string told;
    double last = 0;
    int count = 0;
};

TEST_F(Cards, countWhatAFingerUncovers)
{
    Eraser& card = deal();
    EXPECT_EQ(card.getEraseWindowRect(), (Rect{0, 0, 300, 400}));
    rub({{100, 100}, {101, 100}, {100, 100}, {-50, 100}});
    EXPECT_EQ(told, "smm.") << "a finger off the card rubs nothing";
    // The brush reaches 30 to each side, 61 in all, and one step to the right makes 62 columns.
    // The card has 300 * 400 = 120000 points.
    EXPECT_NEAR(last, 61.0 * 62 / 120000, 1e-9) << "what was rubbed twice counts once in the end";

    card.reset();
    card.setEarserType(Eraser::EraserType::CIRCLE);
    rub({{100, 100}, {150, 150}});
    // Landing uncovers nothing; only the move to (150, 150) does. That leaves a single circle.
    EXPECT_NEAR(last, 3.14159 * 30 * 30 / 120000, 0.0005);
    rub({{100, 100}, {150, 150}});
    // The same circle again finds nothing left to uncover.
    EXPECT_EQ(count, 0);
}

TEST_F(Cards, withoutABrushEraseNothing)
{
    deal({.point_sp_path = "nothing.png"});
    rub({{100, 100}, {150, 150}});
    EXPECT_EQ(told, "s.");
    EXPECT_EQ(last, 0);
}

TEST_F(Cards, recordNothingOfAPause)
{
    auto& recorder = EraserRecorder::of(deal());
    recorder.startRecord();
    rub({{50, 50}, {60, 50}});
    recorder.pauseRecord();
    rub({{70, 50}, {80, 50}});
    pass(5);
    recorder.resumeRecord();
    rub({{50, 90}, {60, 90}});
    Value log = recorder.getRecordEraserLog();
    // Each stroke of two points logs one entry, and the stroke during the pause logs none.
    EXPECT_EQ(log.length(), 2u);
    // Entries count from 1, so this is the last one. Its time leaves out the five seconds of
    // pause.
    EXPECT_LT(log[2]["time"].number(), 0.1);
}

TEST_F(Cards, pauseStopAndBeginAnew)
{
    Eraser& card = deal({.point_radius = 200});
    card.pauseErasing();
    rub({{100, 100}, {150, 150}});
    EXPECT_EQ(told, "");
    card.pauseErasing();
    card.resumeErasing();
    EXPECT_EQ(card.getStatus(), Eraser::EraserSatus::PAUSE) << "paused twice";
    // Clears both pauses at once; otherwise a second resume would be needed before the finger
    // works again.
    card.reset();
    rub({{100, 100}, {1, 1}});
    EXPECT_GT(last, 0.9);
    card.stopErasing();
    // Resuming undoes a pause but not a stop, which needs a reset.
    card.resumeErasing();
    EXPECT_EQ(card.getStatus(), Eraser::EraserSatus::STOP);
    card.reset();
    EXPECT_EQ(card.getProgress(), 0);

    Eraser none({.front_sp_path = "nothing.png"});
    EXPECT_EQ(none.getErr(), "is not found nothing.png");
}

TEST_F(Cards, scratchThemselvesAsItWasRecorded)
{
    Eraser& card = deal();
    auto& recorder = EraserRecorder::of(card);
    recorder.startRecord();
    rub({{50, 50}, {60, 50}, {60, 90}});
    recorder.stopRecord();
    double progress = last;
    Value log = json::parse(*Files::readPath(Files::inHome("eraser/eraser_log.json"))).value;
    EXPECT_EQ(log.length(), 2u);
    card.reset();
    bool isOver = false;
    recorder.playRecordMraser(log, [&] { isOver = true; });
    pass(0.2);
    EXPECT_TRUE(isOver);
    EXPECT_NEAR(card.getProgress(true), progress, 1e-9);

    isOver = false;
    // A last entry at 0.1 seconds keeps the playback going while the finger comes down; its two
    // frames take about 0.03 seconds. The end callback must then stay silent.
    log.add({{"pixelPos", {{"x", 9}, {"y", 9}}}, {"time", 0.1}});
    recorder.playRecordMraser(log, [&] { isOver = true; });
    rub({{10, 10}, {20, 20}});
    pass(0.2);
    EXPECT_FALSE(isOver) << "a finger ends it";
}

} // namespace
