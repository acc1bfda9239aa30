/*
 * Plays number rolls, counts and count-downs on one label and compares the texts it goes through
 * with the expected ones. Frames are driven by hand against the engine's clock, and watch()
 * collects each change of the text, so a test sees the steps as well as the result. Most tests
 * hand over the shared callback end and check through ended that it ran exactly as often as it
 * should. The last tests deal with time formats and with fitting labels into a given width.
 */
#include "engine/core/Log.h"
#include "src/Common/FONTS.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Labels/LABEL.h"
#include "src/UI/Labels/LabelNumRoll.h"
#include "src/UI/Labels/LabelNumRoll2.h"
#include "src/UI/Labels/LabelNumRoll3.h"
#include "src/UI/Labels/LabelTools.h"
#include "tests/ui/RunningScene.h"

namespace {

/// A label on the screen, and all texts that it showed.
struct CountingLabels : RunningScene {
    CountingLabels() : label(&scene->add(std::make_shared<Label>("commonfonts/Glober_Heavy.ttf", 30))) {}

    /// What is shown in each frame of the next seconds, without repeats.
    std::vector<std::string> watch(double seconds, double frame = 1 / 60.0)
    {
        // The list starts with the present text, so that a text which merely stays is not taken
        // for a change. That first entry is removed at the end, and an empty result means that
        // nothing moved.
        std::vector<std::string> texts = {label->text()};
        // The margin of a millisecond keeps rounding errors in the summed frame times from adding
        // one more frame.
        for (double stop = Clock::now() + seconds - 0.001; Clock::now() < stop;) {
            client.frame(frame);
            if (label->text() != texts.back()) texts.push_back(label->text());
        }
        texts.erase(texts.begin());
        return texts;
    }

    // The scene owns the label. A test that removes it must hold a shared pointer to it first.
    Label* label;
    int ended = 0;
    std::function<void()> end = [this] { ++ended; };
};

using Texts = std::vector<std::string>;

TEST_F(CountingLabels, rollInLivelyStepsAndLandOnTheTarget)
{
    auto& roll = LabelNumRoll::of(*label);
    roll.nrStartRoll(0, 1000, 2, end);
    Texts texts = watch(2.5);
    EXPECT_EQ(texts.back(), "1,000");
    EXPECT_EQ(ended, 1);
    EXPECT_NEAR(static_cast<double>(texts.size()), 50, 5);
    double last = 0;
    // Going from 0 to 1000 in about 50 texts makes steps of 20 on average, and they may vary by 4.
    // The last text is left out: the last step may be cut short at the target, and std::stod would
    // read "1,000" as 1.
    for (size_t i = 0; i + 1 < texts.size(); ++i) {
        double value = std::stod(texts[i]);
        EXPECT_TRUE(value - last >= 16 && value - last <= 24) << texts[i];
        last = value;
    }

    // Steps of 4 lead from 10 to 6 and 2, and the last one is cut to land on 0.
    roll.nrStartRoll(10, 0, 0.1);
    EXPECT_EQ(watch(0.5), (Texts{"6", "2", "0"})) << "downwards steps are rounded down, small ones are even";

    // Doubles of this size are 16 apart. A rise of 32 spread over a second of steps is lost in
    // each single addition, so the end cannot depend on the sum reaching the target.
    roll.nrStartRoll(1e17, 1e17 + 32, 1, end);
    watch(1.5);
    EXPECT_EQ(ended, 2) << "steps too small to change a huge number";
}

TEST_F(CountingLabels, takeANewTargetWhileTheyRoll)
{
    int dropped = 0;
    auto& roll = LabelNumRoll::of(*label);
    roll.nrStartRoll(0, 100, 1, end);
    watch(0.5);
    // Without a start value the running roll goes on from where it is. The two starts together
    // give one end, and the second function of the pair is called once.
    roll.nrStartRoll({}, 1e9, 1, {end, [&] { ++dropped; }});
    EXPECT_EQ(watch(1.5).back(), "1.00B");
    EXPECT_EQ(ended, 1) << "the callback of the start";
    EXPECT_EQ(dropped, 1);

    roll.nrStartRoll(0, 100, 1, end);
    watch(0.4);
    // The label jumps to the target, but the value stays where the roll was stopped, and the end
    // callback is not called.
    roll.nrOverRoll();
    EXPECT_EQ(label->text(), "100");
    double stopped = roll.nrCurValue();
    EXPECT_TRUE(stopped > 0 && stopped < 100) << "a later roll goes on from there";
    EXPECT_TRUE(watch(0.5).empty());
    EXPECT_EQ(ended, 1);
}

TEST_F(CountingLabels, rollTwoNumbersTogether)
{
    auto& roll = LabelNumRoll2::of(*label);
    roll.nrInit(10, 40, 25, [](double done, double all) {
        return std::to_string(static_cast<int>(done)) + "/" + std::to_string(static_cast<int>(all));
    });
    EXPECT_EQ(label->text(), "10/40");
    // Left-out start values mean the present ones, here 10 and 40. The next call comes while this
    // roll is running and is ignored: no 99 shows up, and there is one end.
    roll.nrStartRoll({}, {}, 12, 41, 1, end);
    roll.nrStartRoll(0, 0, 99, 99, 1, end);
    EXPECT_EQ(watch(1), (Texts{"11/41", "12/41"}));
    EXPECT_EQ(ended, 1);

    std::vector<double> sums;
    // The last function gets both numbers at each step. At the last step they are 2 and 40, which
    // makes 42.
    roll.nrStartRoll(0, {}, 2, 40, 1, {}, [&](double done, double all) { sums.push_back(done + all); });
    EXPECT_EQ(label->text(), "0/41");
    watch(1);
    EXPECT_EQ(sums, (std::vector<double>{41, 42}));
}

TEST_F(CountingLabels, stopRollingWithTheirActionsOrWhenRemoved)
{
    int dropped = 0;
    auto& roll = LabelNumRoll::of(*label);
    roll.nrStartRoll(0, 100, 1, {end, [&] { ++dropped; }});
    watch(0.4);
    // Stopping the label's actions ends the roll without its end callback and calls the second
    // function of the pair instead. Removal from the scene below does the same, hence two drops
    // and no end.
    label->stopAll();
    EXPECT_TRUE(watch(1).empty());

    roll.nrStartRoll(0, 100, 1, {end, [&] { ++dropped; }});
    // The shared pointer keeps the label alive without a parent. It is put back into the scene to
    // show that the roll does not resume.
    auto kept = std::static_pointer_cast<Node>(label->shared_from_this());
    label->removeFromParent();
    Stage::shared().scene()->add(kept);
    EXPECT_TRUE(watch(1).empty());
    EXPECT_EQ(ended, 0);
    EXPECT_EQ(dropped, 2);

    // With frames of one second the short roll is over in the first frame. Its callback restarts
    // at 10, so "2" is never seen, and the rest of that frame is not charged to the new roll, or
    // 13 would be there at once.
    roll.nrStartRoll(0, 2, 0.1, [&] { roll.nrStartRoll(10, 13, 1, end); });
    EXPECT_EQ(watch(2, 1), (Texts{"10", "13"}))
        << "a roll started by the last one's callback gets its own time";
    EXPECT_EQ(ended, 1);
}

TEST_F(CountingLabels, shrinkWhileTheyRollAndShowNoZero)
{
    auto& roll = LabelNumRoll3::of(*label);
    roll.nrInit(0, 25, {}, {}, 100, 0.9f);
    EXPECT_EQ(label->text(), "");
    EXPECT_FLOAT_EQ(label->scale().x, 0.9f);
    // Zero is blank while the label rests, but a roll that begins there shows it.
    roll.nrStartRoll({}, 99999999, 1);
    EXPECT_EQ(label->text(), "0");
    EXPECT_EQ(watch(1.5).back(), "99,999,999");
    // At scale 0.9 the long number would be wider than 100, so the label is scaled down further
    // until it fits.
    EXPECT_NEAR(label->box().width, 100, 0.01);
    // The format given here holds for this call; the next value is written in the usual way again.
    roll.nrSetCurValue(5, [](double) { return "five"; });
    EXPECT_EQ(label->text(), "five");
    roll.nrSetCurValue(6);
    EXPECT_EQ(label->text(), "6");
}

TEST(RollingFormats, changeAtTheirThresholds)
{
    using namespace FONTS;
    // The second argument of dealValueToRetString is the value from which units are used, and -1
    // turns them off; 50 stays whole even with a threshold of 1. parseValueWithKB keeps 100,000
    // whole, and above it cuts rather than rounds: 150,999 becomes 150K.
    const std::pair<std::string, const char*> cases[] = {
        {dealValueToRetString(1e8), "100.00M"},      {dealValueToRetString(1e8, -1), "100,000,000"},
        {dealValueToRetString(1500, 1000), "1.50K"}, {dealValueToRetString(50, 1), "50"},
        {parseValueWithKB(100000, 2), "100,000"},    {parseValueWithKB(150999, 2), "150K"},
        {parseValueWithKB(1e8, 2), "100,000K"},      {parseValueWithKB(5e12, 2), "5,000B"}};
    for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST_F(CountingLabels, reportAStrictCountWithoutStepsOnce)
{
    int before = errors::count();
    // An empty list of steps is reported as an error, once and not in each frame, and the text
    // stays.
    LABEL::update_strict(*label, 10, {}, 1);
    EXPECT_TRUE(watch(0.5).empty());
    EXPECT_EQ(errors::count(), before + 1);
    // Steps are distances from the base and not from each other, so {1, 2} ends at 12 and not at
    // 13. With no time to spend, the first step is skipped.
    LABEL::update_strict(*label, 10, {1, 2}, 0, {}, end);
    EXPECT_EQ(watch(0.5), Texts{"12"});
    EXPECT_EQ(ended, 1);
}

TEST_F(CountingLabels, countUpInGrowingLeaps)
{
    LABEL::update(*label, 0, 7);
    EXPECT_EQ(watch(0.5), (Texts{"1", "2", "3", "4", "5", "6", "7"}));
    LABEL::update(*label, 0, 2500);
    Texts texts = watch(2);
    EXPECT_EQ(texts[15], "1000");
    EXPECT_EQ(texts.back(), "2500");
    // The last number is the amount to add. With nothing to add, the base itself is shown.
    LABEL::update(*label, 5, 0);
    EXPECT_EQ(watch(0.5), Texts{"5"});

    // Each distance is the sum of the two before it, 1, 2, 3, 5, 8 and so on to 89, and the last
    // is cut to 100. That makes 11 steps, or one each 0.1 s.
    auto steps = LABEL::acceleratingSteps(100);
    LABEL::updateSteps(*label, 1000, steps, 1.1);
    EXPECT_EQ(watch(2), (Texts{"1001", "1002", "1003", "1005", "1008", "1013", "1021", "1034", "1055", "1089",
                               "1100"}));
    // A frame each 0.25 s finds the 3rd, 5th, 8th, 10th and 11th step due, which are 3, 8, 34, 89
    // and 100. The count keeps to its time and still lands on the last step.
    LABEL::update_strict(*label, 1000, steps, 1.1, {}, end);
    EXPECT_EQ(watch(1.3, 0.25), (Texts{"1003", "1008", "1034", "1089", "1100"}))
        << "slow frames leave steps out";
    EXPECT_EQ(ended, 1);
    LABEL::updateLongTime(*label, 1000, 50, 60, 2);
    texts = watch(3);
    EXPECT_EQ(texts.size(), 50u);
    EXPECT_EQ(texts.back(), "1,050");
}

TEST_F(CountingLabels, showTheTimeThatIsLeft)
{
    // From a full day on, days and hours are shown: 190800 s are 2 days and 18000 s, or 5 hours.
    // Fractions of a second are cut off, and a time that has run out stays at zero.
    for (auto [seconds, text] : std::initializer_list<std::pair<double, const char*>>{
             {190800, "2D 5H"}, {86400, "1D 0H"}, {86399.9, "23:59:59"}, {61, "00:01:01"}, {-5, "00:00:00"}})
        EXPECT_EQ(CountDownLabel::text(seconds), text);
    EXPECT_EQ(CountDownLabel::text(7300, {CountDownStyle::OneUnit}), "2H");
    // 272 s are 4 minutes and 32 seconds. An hour more, below, adds the hours in front although
    // the style names minutes and seconds.
    EXPECT_EQ(CountDownLabel::text(272, {CountDownStyle::MinutesSeconds, "in ", "."}), "in 04:32.");
    EXPECT_EQ(CountDownLabel::text(3872, {CountDownStyle::MinutesSeconds}), "01:04:32");

    // The function tells the seconds left, not the end time. After two seconds half a second is
    // left: the label reads zero already, but end has to wait until the time is really over.
    CountDownLabel::start(
        *label, [] { return 2.5 - Clock::now(); }, end);
    EXPECT_EQ(label->text(), "00:00:02");
    EXPECT_EQ(watch(2), (Texts{"00:00:01", "00:00:00"}));
    EXPECT_EQ(ended, 0);
    watch(2);
    EXPECT_EQ(ended, 1);
}

TEST_F(CountingLabels, areFittedIntoTheirPlace)
{
    label->setText("MMMM");
    float width = label->width();
    LabelTools::adjustLabelByWidth(*label, width / 2);
    EXPECT_FLOAT_EQ(label->scale().x, 0.5f);
    // More room than needed brings the label back to its full size and does not enlarge it.
    LabelTools::adjustLabelByWidth(*label, width * 2);
    EXPECT_FLOAT_EQ(label->scale().x, 1);

    // The umlauts and the ß take two bytes each in UTF-8. A cut inside one would leave a
    // replacement character, which the last check looks for.
    LabelTools::setLabelWithMaxWidth(*label, "Grüße aus Köln am Rhein", width, width * 2);
    EXPECT_TRUE(label->text().starts_with("Grüße aus") && label->text().ends_with("...")) << label->text();
    EXPECT_EQ(label->text().find("\xef\xbf\xbd"), std::string::npos);

    auto& icon = scene->add(std::make_shared<Node>());
    icon.setSize({100, 100});
    icon.setScale(0.5f);
    label->setScale(1);
    label->setText("MMMM");
    // Icon, gap and text take 50 + 10 + width, and half of that is allowed, so all shrink by half:
    // the icon to 0.25 and the gap to 5. The second call must find the same result and not shrink
    // them again.
    for (int i = 0; i < 2; ++i) LabelTools::adaptForTwoElement(icon, *label, (60 + width) / 2, 1, 10);
    EXPECT_FLOAT_EQ(icon.scale().x, 0.25f);
    EXPECT_NEAR(icon.box().x - 0, scene->width() - label->box().right(), 0.01)
        << "the group is in the middle";
    EXPECT_NEAR(label->box().x - icon.box().right(), 5, 0.01);
}

} // namespace
