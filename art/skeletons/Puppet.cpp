/*
 * Finds the puppet and the motion that fit a name, and builds actors from them. allPuppets() joins
 * the lists of the puppet families once; findPuppet() and guessPuppet() search that list, by exact
 * name or by keyword. play() then has the chosen puppet dress an empty actor and fill one clip for
 * each motion asked for. The painting helpers at the end serve the puppets' dress functions.
 */
#include "art/skeletons/Puppet.h"
#include "art/Sources.h"
#include "art/pictures/Motifs.h"
#include "art/pictures/PicturePainter.h"

#include <cmath>
#include <stdexcept>

namespace puppets {
namespace {

struct Hint {
    const char* words;
    Motion motion;
};

// The first that fits wins.
const Hint kHints[] = {
    {"feature", Motion::Herald},
    {"jingzhen jingtai jz static still", Motion::Still},
    {"opened open_idle dakai_idle", Motion::Opened},
    {"idle loop huxi normal", Motion::Idle},
    {"open dakai kai unlock jiesuo", Motion::Open},
    {"hide close out end xiaoshi leave vanish disappear guan hou_xiaoshi", Motion::Vanish},
    {"anticipation notify qidai tense", Motion::Tense},
    {"sad lose shibai fail cry", Motion::Sad},
    {"show appear in chuxian tanchu tanchuang start enter birth pop up damp", Motion::Appear},
    {"act action hit click dianji win burst bao zha get receive jieshou collect happy zhongjiang dajiang "
     "merge",
     Motion::Act},
};

/// How anything comes and goes that has no way of its own.
void popIn(Clip& clip)
{
    // The empty name is the actor's own bone, on which bones without a parent hang, so the actor
    // grows as a whole: past full size to 1.12, back to 0.96, then 1.
    clip.size("", {{0, 0}, {0.22, 1.12}, {0.34, 0.96}, {0.45, 1}});
}

void popOut(Clip& clip)
{
    clip.size("", {{0, 1}, {0.08, 1.08}, {0.28, 0}});
}

} // namespace

const std::vector<Puppet>& allPuppets()
{
    // Built on first use and not changed after, so what findPuppet() and guessPuppet() hand out
    // stays valid. The order of the families matters, because guessPuppet() takes the first match:
    // people win over things.
    static const auto list = [] {
        std::vector<Puppet> all;
        for (const auto& part :
             {people(), foresters(), treasures(), things(), symbols(), lettering(), lights(), cardPacks()})
            all.insert(all.end(), part.begin(), part.end());
        return all;
    }();
    return list;
}

const Puppet& findPuppet(std::string_view name)
{
    for (const Puppet& puppet : allPuppets())
        if (name == puppet.name) return puppet;
    throw std::runtime_error("no puppet is called " + std::string(name));
}

const Puppet* guessPuppet(const std::string& words)
{
    for (const Puppet& puppet : allPuppets())
        if (sources::hasAny(words, puppet.words)) return &puppet;
    return nullptr;
}

Motion guessMotion(const std::string& animation, bool loops)
{
    std::string words = sources::wordsOf(animation);
    // Order decides between rows: "opened" stands above "open", and a name that fits both Idle and
    // Vanish becomes Idle.
    for (const Hint& hint : kHints)
        if (sources::hasAny(words, hint.words)) return hint.motion;
    return loops ? Motion::Idle : Motion::Act;
}

Actor play(const Puppet& puppet, const Look& look, const std::map<std::string, Motion>& motions)
{
    Actor actor;
    puppet.dress(actor, look);
    for (const auto& [name, motion] : motions) {
        Clip& clip = actor.clips[name];
        puppet.move(clip, motion, look);
        // A puppet's own movement wins; the common pop is for a clip still without bone or slot
        // lines. Picture changes in clip.shows do not count as movement.
        if (!clip.bones.empty() || !clip.slots.empty()) continue;
        if (motion == Motion::Appear || motion == Motion::Open) popIn(clip);
        if (motion == Motion::Vanish) popOut(clip);
    }
    return actor;
}

double shorter(const Look& look)
{
    return std::min(look.size.width, look.size.height);
}

std::string numbered(const char* name, size_t number)
{
    return name + std::to_string(number);
}

Paper painted(const char* role, double width, double height, const std::string& colour,
              const std::string& words)
{
    Picture picture;
    picture.name = role;
    picture.role = role;
    picture.width = std::ceil(width);
    picture.height = std::ceil(height);
    picture.colour = colour;
    picture.words = words;
    return picturePainter::paint(picture);
}

Paper motif(const std::string& name, double width, double height, const std::string& colour)
{
    Paper paper(std::ceil(width), std::ceil(height));
    // Leaves a margin of 2 pixels on each side: a width of 100 gives a box 96 wide.
    Rect box{2, 2, static_cast<float>(width - 4), static_cast<float>(height - 4)};
    (name.find("parts/") != std::string::npos ? motifs::paintPart : motifs::paint)(paper, name, box, colour);
    return paper;
}

} // namespace puppets
