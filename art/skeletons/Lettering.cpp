/*
 * Builds and moves puppets made of words: a title, a big win with rays and coins around its words,
 * and a small tag. Dressing fits a font to the look, cuts the words into letters and gives the
 * actor one numbered bone and slot per letter that is not a space. Moving gets just the clip, the
 * motion and the look, so it counts the letters again and reaches them by number. Both steps
 * therefore have to agree on the names and on leaving out spaces.
 */
#include "art/skeletons/Puppet.h"

namespace puppets {
namespace {

constexpr const char* kFont = "Lato-Black.ttf";

struct Letter {
    char sign;
    double x, width; // its middle, from the middle of the words
};

/// As large as fits the look.
Typeface fontFor(const Look& look, double share)
{
    // Size 100 with spacing 2 is a trial. The final spacing keeps that ratio, so the measured size
    // can be scaled in proportion. If the words measure 600 by 100 and the look is 480 by 110 with
    // a share of 0.7, the width allows 0.752 and the height 0.77, which gives size 75.2.
    Typeface font{kFont, 100, 2};
    Size natural = letters::measure(look.words, font);
    font.size =
        100 * std::min(look.size.width * 0.94 / natural.width, look.size.height * share / natural.height);
    font.spacing = font.size * 0.02;
    return font;
}

std::vector<Letter> spaced(const std::string& words, const Typeface& font)
{
    std::vector<Letter> result;
    double whole = letters::measure(words, font).width;
    for (size_t i = 0; i < words.size(); ++i) {
        // Measures growing prefixes instead of single letters, so that the spacing and whatever
        // else depends on the neighbours is in each position. Spaces get no entry, yet they stay
        // in the prefixes and so keep their gap.
        double start = i ? letters::measure(words.substr(0, i), font).width : 0;
        double end = letters::measure(words.substr(0, i + 1), font).width;
        if (words[i] != ' ') result.push_back({words[i], (start + end) / 2 - whole / 2, end - start});
    }
    return result;
}

void dressLetters(Actor& actor, const Look& look, double share)
{
    Typeface font = fontFor(look, share);
    double margin = font.size * 0.2, height = font.size * 1.5;
    double rim = std::min(font.size * 0.05, 6.0);
    Finish face = (look.colour.empty() ? gold() : finish(look.colour))
                      .withBevel(font.size * 0.05)
                      .withRim(tint(0x5A1A10), rim)
                      .withRim(tint(0x2A1038), rim * 0.8)
                      .withShadow(font.size * 0.08, font.size * 0.05);
    std::vector<Letter> line = spaced(look.words, font);
    for (size_t i = 0; i < line.size(); ++i) {
        // A picture is named after its sign, so a repeated letter reuses the one drawn first, at
        // the width measured there. Bones and slots are numbered instead, because two equal
        // letters still need their own places.
        std::string picture(1, line[i].sign);
        if (!actor.pictures.contains(picture)) {
            // The margin on both sides leaves room for the rims and the shadow, which reach beyond
            // the letter itself.
            Paper paper(line[i].width + 2 * margin, height);
            paper.draw(letters::words(picture, font, {(line[i].width + 2 * margin) / 2, height / 2}), face);
            actor.picture(picture, paper);
        }
        actor.bone(numbered("letter", i), {line[i].x, 0});
        actor.slot({.name = numbered("letter", i), .bone = numbered("letter", i), .pictures = {picture}});
    }
}

// Has to match the number of entries from spaced, since letFall and letWave use it to name the
// bones that dressLetters made. "BIG WIN" gives 6, not 7.
size_t lettersOf(const Look& look)
{
    return look.words.size() - static_cast<size_t>(std::count(look.words.begin(), look.words.end(), ' '));
}

/// The letters fall into their places one after another.
void letFall(Clip& clip, const Look& look, double after)
{
    double high = look.size.height * 0.6;
    for (size_t i = 0; i < lettersOf(look); ++i) {
        // Letters start 0.05 apart. With after at 0.15, letter 4 hangs hidden until 0.35, lands at
        // 0.55, bounces up a little and rests at 0.71.
        double at = after + 0.05 * static_cast<double>(i);
        clip.moveY(numbered("letter", i),
                   {{0, high}, {at, high}, {at + 0.2, 0}, {at + 0.28, high * 0.12}, {at + 0.36, 0}});
        clip.fade(numbered("letter", i), {{0, 0}, {at, 0}, {at + 0.1, 1}});
        clip.height(numbered("letter", i), {{at + 0.18, 1.1}, {at + 0.24, 0.8}, {at + 0.36, 1}});
    }
}

/// A wave runs through the letters, then they rest.
void letWave(Clip& clip, const Look& look)
{
    double high = std::min(look.size.height * 0.08, 12.0), end = 3;
    for (size_t i = 0; i < lettersOf(look); ++i) {
        // The last key lies at 3 for letters 0 to 30. Letter 31 starts at 2.53 and would still be
        // settling then, so the maximum moves its last key to 3.03 and keeps the times in order.
        double at = 0.05 + 0.08 * static_cast<double>(i);
        clip.moveY(numbered("letter", i),
                   {{0, 0}, {at, 0}, {at + 0.2, high}, {at + 0.45, 0}, {std::max(end, at + 0.5), 0}});
        clip.size(numbered("letter", i), {{0, 1}, {at, 1}, {at + 0.2, 1.07}, {at + 0.45, 1}});
    }
}

// ---- title

void dressTitle(Actor& actor, const Look& look)
{
    dressLetters(actor, look, 0.7);
}

void moveTitle(Clip& clip, Motion motion, const Look& look)
{
    if (motion == Motion::Idle || motion == Motion::Opened)
        letWave(clip, look);
    else if (motion != Motion::Vanish && motion != Motion::Still)
        letFall(clip, look, 0);
}

// ---- big win: the words over turning rays, with coins

void dressBigWin(Actor& actor, const Look& look)
{
    // The look is copied before it is changed, because dressLetters still needs the original
    // colour for the words.
    Look rays = look;
    rays.colour = "";
    findPuppet("rays").dress(actor, rays);
    dressLetters(actor, look, 0.5);
    Look coins = look;
    coins.motif = coins.colour = "";
    findPuppet("coins").dress(actor, coins);
}

void moveBigWin(Clip& clip, Motion motion, const Look& look)
{
    if (motion == Motion::Vanish) return;
    // The rays get Idle whatever the motion is. In their other motions moveRays adds a size track
    // that grows from 0, which would compete with the fall of the letters.
    findPuppet("rays").move(clip, Motion::Idle, look);
    findPuppet("coins").move(clip, motion, look);
    if (motion == Motion::Idle)
        letWave(clip, look);
    else
        letFall(clip, look, 0.15);
}

// ---- tag: a small flag in a corner

void dressTag(Actor& actor, const Look& look)
{
    actor.part("tag", painted("tag", look.size.width, look.size.height, look.colour, look.words));
}

void moveTag(Clip& clip, Motion motion, const Look&)
{
    // The tag wiggles during the first 0.4 and then holds still until 2, so a repeated clip has a
    // pause in it.
    if (motion != Motion::Idle) return;
    clip.size("tag", {{0, 1}, {0.15, 1.14}, {0.3, 1}, {2, 1}});
    clip.turn("tag", {{0, 0}, {0.1, 7}, {0.2, -7}, {0.3, 4}, {0.4, 0}, {2, 0}});
}

} // namespace

std::vector<Puppet> lettering()
{
    // Each row joins a dress function to the move function that keys the names it made, so the two
    // have to be exchanged together.
    return {
        {"tag", "biaoqian newbq", {96, 48}, dressTag, moveTag},
        {"big win", "bigwin hugewin megawin dajiang win_big", {680, 420}, dressBigWin, moveBigWin},
        {"title", "title biaoti bt wenzi text word words logo", {480, 110}, dressTitle, moveTitle},
    };
}

} // namespace puppets
