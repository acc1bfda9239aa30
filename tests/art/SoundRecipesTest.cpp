/*
 * Renders the sound recipes in memory and measures the samples: peak level, ends, audible length,
 * and length after saving as MP3. The two helpers reduce samples to one number that the tests
 * compare with their limits.
 */
#include "art/sound/Recipes.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <gtest/gtest.h>
#include <sndfile.h>

namespace {

double loudest(const sounds::Recording& sound)
{
    double most = 0;
    for (const auto& side : sound.sides)
        for (float sample : side) most = std::max(most, std::abs(static_cast<double>(sample)));
    return most;
}

/// The greatest step between neighbours, without the seam.
double steepest(const std::vector<float>& side)
{
    double most = 0;
    for (size_t i = 1; i < side.size(); ++i)
        most = std::max(most, std::abs(static_cast<double>(side[i]) - side[i - 1]));
    return most;
}

} // namespace

TEST(SoundRecipes, AreHeardWithoutClippingAndEndCleanly)
{
    std::vector<sounds::Recipe> recipes = sounds::recipes::all();
    // All music is played the same way: one piece stands for it.
    std::erase_if(recipes, [](const sounds::Recipe& recipe) {
        // A loop with no length of its own counts as music here; loops with a length and sounds
        // played once all stay in the list.
        return recipe.loops && !recipe.seconds && recipe.name != "island";
    });
    for (const sounds::Recipe& recipe : recipes) {
        SCOPED_TRACE(recipe.name);
        sounds::Recording sound = sounds::make(recipe, {});
        EXPECT_GT(loudest(sound), 0.1);
        EXPECT_LT(loudest(sound), 0.85);
        for (const auto& side : sound.sides) {
            ASSERT_FALSE(side.empty());
            // A loop is heard without a click if the jump from its last sample back to the first
            // is no greater than a step it makes anyway; a single sound has to begin and end near
            // silence.
            if (recipe.loops)
                EXPECT_LE(std::abs(side.front() - side.back()), steepest(side));
            else
                EXPECT_LT(std::max(std::abs(side.front()), std::abs(side.back())), 0.01);
        }
    }
}

TEST(SoundRecipes, LastAsLongAsWhatMoves)
{
    for (const char* name : {"wheel", "marquee", "count once", "roll"})
        for (double seconds : {2.75, 7.9}) {
            SCOPED_TRACE(std::string(name) + " of " + std::to_string(seconds) + " s");
            const std::vector<float> side =
                sounds::make(sounds::recipes::find(name), {.seconds = seconds}).sides[0];
            // Goes back over the quiet tail to the last sample of at least 0.03. For 2.75 s the
            // sound must end between 1.85 and 3.25 s.
            size_t last = side.size();
            while (last > 0 && std::abs(side[last - 1]) < 0.03) --last;
            double end = static_cast<double>(last) / sounds::kRate;
            EXPECT_GT(end, seconds - 0.9);
            EXPECT_LT(end, seconds + 0.5);
        }
}

TEST(SoundRecipes, KeepTheirLengthInTheFile)
{
    // A loop that gets a pause at its end is no loop.
    std::string path = std::filesystem::temp_directory_path() / "recipe_test.mp3";
    sounds::Recording sound = sounds::make(sounds::recipes::find("count"), {});
    sound.save(path);
    SF_INFO info{};
    SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
    ASSERT_TRUE(file);
    sf_close(file);
    std::filesystem::remove(path);
    // libsndfile counts a frame once for all channels, so the number compares with one side.
    EXPECT_EQ(info.frames, static_cast<sf_count_t>(sound.sides[0].size()));
    EXPECT_EQ(info.format & SF_FORMAT_SUBMASK, SF_FORMAT_MPEG_LAYER_III);
}
