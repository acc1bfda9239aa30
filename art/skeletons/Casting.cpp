/*
 * Decides which puppets play each skeleton, how they look and which motion each animation name
 * stands for. Layout nodes and art table lines are both turned into wishes; a wish becomes a role,
 * which either joins the play or is merged into a role that shows the same thing. What a table
 * says goes before what names suggest. The finished plays can then be written as text for
 * comparison or performed, which builds the actors once in their own colours and again for each
 * coloured skin.
 */
#include "art/skeletons/Casting.h"
#include "art/Sources.h"
#include "art/pictures/EventTitles.h"
#include "art/pictures/Guess.h"
#include "engine/core/Text.h"

#include <algorithm>
#include <stdexcept>

namespace puppets {
namespace {

/// Code may always play these.
const char* const kUsual[] = {"animation", "idle", "show", "hide"};

// A skin with one of these names is dressed in that colour, even where the table gives it another.
const char* const kColours[] = {"green",  "violet", "blue",   "red",    "pink",
                                "orange", "teal",   "silver", "bronze", "white"};

// The first row that matches wins, so the order matters: words with both "reward" and "new" give
// "REWARDS", as "new" stands last.
const std::pair<const char*, const char*> kSayings[] = {
    {"big_win bigwin", "BIG WIN"},
    {"huge_win hugewin", "HUGE WIN"},
    {"mega_win megawin", "MEGA WIN"},
    {"you_win youwin", "YOU WIN"},
    {"level_up levelup", "LEVEL UP"},
    {"jackpot", "JACKPOT"},
    {"free_spins free_spin", "FREE SPINS"},
    {"bonus", "BONUS"},
    {"congrats congratulations gongxi", "CONGRATULATIONS"},
    {"unlock jiesuo", "UNLOCKED"},
    {"collect", "COLLECT"},
    {"welcome", "WELCOME"},
    {"reward rewards jiangli", "REWARDS"},
    {"complete completed", "COMPLETED"},
    {"new", "NEW"},
};

// Width and height fall back separately, so a table may give just one of them.
Size sizeOf(const Value& width, const Value& height, Size otherwise)
{
    return {static_cast<float>(width.number(otherwise.width)),
            static_cast<float>(height.number(otherwise.height))};
}

Motion motionOf(const std::string& name)
{
    const std::pair<const char*, Motion> names[] = {
        {"idle", Motion::Idle}, {"appear", Motion::Appear}, {"vanish", Motion::Vanish},
        {"act", Motion::Act},   {"open", Motion::Open},     {"opened", Motion::Opened},
        {"sad", Motion::Sad},   {"tense", Motion::Tense},   {"still", Motion::Still}};
    for (const auto& [known, motion] : names)
        if (name == known) return motion;
    // A misspelt motion in a table stops the work here and isn't replaced by a guess.
    throw std::runtime_error("no motion is called " + name);
}

Part partOf(const Value& line)
{
    // The role also serves as the picture's name. Pairs such as the size are lists that count from
    // 1.
    Part part;
    Picture& picture = part.picture;
    picture.name = picture.role = line["role"].text();
    picture.words = withEventTitle(line["words"].text());
    picture.motif = line["motif"].text();
    picture.colour = line["colour"].text();
    picture.width = line["size"][1].number();
    picture.height = line["size"][2].number();
    part.at = {static_cast<float>(line["at"][1].number()), static_cast<float>(line["at"][2].number())};
    part.moves = line["moves"].text();
    return part;
}

std::string textOf(const std::vector<Part>& parts)
{
    std::string text;
    // Used both to compare roles and to tell whether a play changed. The binding names every
    // member of a part, so a new member stops the compile here, but a new field of the picture has
    // to be added by hand.
    for (const auto& [picture, at, moves] : parts)
        text += format("%s %s %s %s %g %g %g %g %s\n", picture.role.c_str(), picture.words.c_str(),
                       picture.motif.c_str(), picture.colour.c_str(), picture.width, picture.height, at.x,
                       at.y, moves.c_str());
    return text;
}

/// The motif that names speak of, or nothing.
std::string motifOf(const std::string& names)
{
    Picture picture;
    picture.name = names;
    picture.role = "icon";
    guess(picture);
    // A star counts as no answer, so that the next name gets its turn.
    return picture.motif == "star" ? "" : picture.motif;
}

std::string sayingOf(const std::string& words)
{
    for (const auto& [names, saying] : kSayings)
        if (sources::hasAny(words, names)) return saying;
    return "";
}

/// The words of the file's name, of the node's, and of the folders within the package, which tell least.
std::vector<std::string> namesOf(const std::string& skeleton, const std::string& node)
{
    // For "pkg/spines/win/big" the folder part is "win"; for "pkg/fx/big", without "spines/", it
    // is "fx". Where no folder lies between, "_" stands in. A name without any slash works too:
    // adding 1 to npos gives 0, so the search starts at its beginning.
    size_t slash = skeleton.rfind('/'), inner = skeleton.find("spines/");
    inner = inner == std::string::npos ? skeleton.find('/') + 1 : inner + 7;
    return {sources::wordsOf(skeleton.substr(slash + 1)), sources::wordsOf(node),
            inner < slash ? sources::wordsOf(skeleton.substr(inner, slash - inner)) : "_"};
}

/// Who plays, and what no art table says about it.
void guessRest(Role& role, const std::vector<std::string>& names)
{
    // The names come with the most telling first, and the first hit stays. Puppet and motif are
    // settled separately, so one may come from the file's name and the other from the node's.
    for (const std::string& words : names) {
        if (!role.puppet) role.puppet = guessPuppet(words);
        if (role.look.motif.empty()) role.look.motif = motifOf(words);
    }
    // From here on the puppet is never null, which the lines below and choose rely on.
    if (!role.puppet) role.puppet = &findPuppet(role.look.motif.empty() ? "sparkle" : "thing");
    if (role.look.words.empty()) role.look.words = sayingOf(join(names, ""));
    // Lettering without words would have nothing to show, so it is exchanged, even where the art
    // table named that puppet.
    bool isLettering = std::ranges::any_of(
        lettering(), [&](const Puppet& puppet) { return puppet.name == role.puppet->name; });
    if (isLettering && role.look.words.empty())
        role.puppet = &findPuppet("sweep"); // over the title's picture
}

} // namespace

// Skins, slots and motions are kept sorted, so equal plays give equal text. Motions are written as
// numbers: reordering the enum changes the text of plays that are otherwise the same.
std::string Play::text() const
{
    std::string text;
    for (const Role& role : roles) {
        text += format("%s %g %g %g %g %s %s %s\n", role.puppet->name, role.look.size.width,
                       role.look.size.height, role.centre.x, role.centre.y, role.look.words.c_str(),
                       role.look.motif.c_str(), role.look.colour.c_str());
        text += textOf(role.look.parts);
        for (const auto& [name, motion] : role.motions)
            text += name + " " + std::to_string(static_cast<int>(motion)) + "\n";
    }
    for (const auto& [skin, colour] : skins) text += "skin " + skin + colour + "\n";
    for (const std::string& slot : slots) text += "slot " + slot + "\n";
    return text;
}

Troupe Play::perform() const
{
    Troupe troupe;
    // Builds all roles anew, in the same order for each skin. An empty colour leaves every role
    // its own.
    auto dress = [this](const std::string& colour) {
        std::vector<Actor> actors;
        for (const Role& role : roles) {
            Look look = role.look;
            if (!colour.empty()) look.colour = colour;
            actors.push_back(play(*role.puppet, look, role.motions));
            actors.back().centre = role.centre;
        }
        return actors;
    };
    troupe.actors = dress("");
    troupe.places.assign(slots.begin(), slots.end());
    for (const auto& [skin, given] : skins) {
        std::string colour = std::ranges::count(kColours, skin) ? skin : given;
        // An empty list marks a skin that looks like the default.
        troupe.skins[skin] = colour.empty() ? std::vector<Actor>{} : dress(colour);
    }
    for (const Role& role : roles) {
        // The widest and the highest role may be different ones: 300 by 100 and 120 by 200 give
        // 300 by 200.
        troupe.size.width = std::max(troupe.size.width, role.look.size.width);
        troupe.size.height = std::max(troupe.size.height, role.look.size.height);
    }
    return troupe;
}

Casting::Casting(const Workshop& workshop)
{
    // The tables have to be read first, because choose looks into them for every wish, those of
    // layouts included. If two tables of a pack name the same skeleton, the later line replaces
    // the earlier.
    sources::eachTable(workshop, [this](const std::string& pack, const Value& table) {
        for (const auto& [key, line] : table["skeletons"].fields()) lines_[pack + "/" + key.toText()] = line;
    });
    sources::eachLayout(workshop, [this](const Value& layout) {
        sources::eachNode(layout, [this](const Value& node) { readNode(node); });
    });
    // Lines come after the nodes, so roles made from nodes, with their sizes and anchors, are
    // already there to be merged into.
    for (const auto& [skeleton, line] : lines_) readLine(skeleton, line);
    for (auto& [skeleton, play] : plays_)
        for (const char* name : kUsual) {
            bool known = std::ranges::any_of(play.roles,
                                             [&](const Role& role) { return role.motions.contains(name); });
            // Every play has a first role, since its entry is made by a cast, which adds a role to
            // an empty list.
            if (!known) play.roles.front().motions[name] = guessMotion(name, true);
        }
}

void Casting::readNode(const Value& node)
{
    Value spine = node["spine"];
    if (spine["name"].text().empty()) return;
    Wish wish{spine["name"].text(), spine["animation"].text(), node["name"].text(),
              spine["isLoop"].boolean()};
    wish.size = sizeOf(node["content_size"]["width"], node["content_size"]["height"], {});
    wish.anchor = {node["anchor"]["x"].number(0.5), node["anchor"]["y"].number(0.5)};
    cast(wish);
    std::string skin = spine["defaultSkin"].text();
    // Keeps an entry that is already there. The colour stays empty until a table line gives one.
    // The default skin needs no entry, as it is what the uncoloured actors show.
    if (!skin.empty() && skin != "default") plays_[wish.skeleton].skins.try_emplace(skin);
}

void Casting::readLine(const std::string& skeleton, const Value& line)
{
    Value animations = line["animations"];
    // Animations may be a plain list of names or tables under their names, or both mixed.
    for (const Value& name : animations.list())
        if (name.isText()) cast({skeleton, name.text()});
    for (const auto& [name, own] : animations.fields())
        if (own.isTable()) cast({skeleton, name.toText()});
    // Has to come before the skins and slots: they would create the play themselves, and it would
    // be left without a role.
    if (!plays_.contains(skeleton)) cast({skeleton});
    for (const Value& skin : line["skins"].list()) plays_[skeleton].skins.try_emplace(skin.text());
    // Assigns and doesn't just add, so that the colour reaches a skin which a layout node has
    // already entered without one.
    for (const auto& [skin, colour] : line["skins"].fields())
        if (skin.isText()) plays_[skeleton].skins[skin.text()] = colour.text();
    for (const Value& slot : line["slots"].list()) plays_[skeleton].slots.insert(slot.text());
}

void Casting::cast(const Wish& wish)
{
    std::vector<Role>& roles = plays_[wish.skeleton].roles;
    Role role = choose(wish);
    // The first role to show an animation keeps it. A later wish for that animation can only
    // enlarge the role; its own puppet and look are dropped.
    auto same = std::ranges::find_if(roles, [&](const Role& other) {
        // One animation shows one thing, whatever the nodes that play it are called.
        return other.motions.contains(wish.animation) ||
               (other.puppet == role.puppet && textOf(other.look.parts) == textOf(role.look.parts) &&
                other.look.words == role.look.words && other.look.motif == role.look.motif &&
                other.look.colour == role.look.colour);
    });
    if (same == roles.end()) {
        roles.push_back(role);
        return;
    }
    // Motions already known stay as they are, so the first wish decides whether a guess was made
    // for a loop.
    same->motions.insert(role.motions.begin(), role.motions.end());
    // The largest wish sets the size: 300 by 80 replaces 200 by 100, as 24000 is more than 20000.
    // The centre was worked out from the size, so the two change together.
    if (wish.size.width * wish.size.height <= same->look.size.width * same->look.size.height) return;
    same->look.size = role.look.size;
    same->centre = role.centre;
}

Role Casting::choose(const Wish& wish) const
{
    auto found = lines_.find(wish.skeleton);
    Value line = found == lines_.end() ? Value() : found->second, own = line["animations"][wish.animation];
    // What the animation says for itself goes before what the line says for the whole skeleton.
    auto said = [&](const char* key) { return own[key].text(line[key].text()); };

    Role role;
    role.look.words = withEventTitle(said("words"));
    role.look.motif = said("motif");
    role.look.colour = said("colour");
    Value parts = own.has("parts") ? own["parts"] : line["parts"];
    // A count of 3 gives three equal parts.
    for (const Value& part : parts.list())
        for (int i = 0; i < part["count"].number(1); ++i) role.look.parts.push_back(partOf(part));
    // Parts make it a scene, unless the table names a puppet below, which therefore has to come
    // second.
    if (!role.look.parts.empty()) role.puppet = &scenePuppet();
    // Makes a number from the skeleton's name, so the same skeleton gets the same one on every
    // run. The cast keeps letters beyond ASCII from counting as negative where char is signed.
    for (char letter : wish.skeleton)
        role.look.chance = role.look.chance * 31 + static_cast<unsigned char>(letter);
    if (std::string name = said("puppet"); !name.empty()) role.puppet = &findPuppet(name);
    guessRest(role, namesOf(wish.skeleton, wish.node));

    Value size = own.has("size") ? own["size"] : line["size"];
    role.look.size = sizeOf(size[1], size[2], wish.size);
    // If either side is missing, the puppet's own size replaces both, which keeps its proportions.
    if (role.look.size.width < 1 || role.look.size.height < 1) role.look.size = role.puppet->size;
    // Leads from the anchor to the middle. An anchor of (0.5, 0) with a size of 200 by 100 gives
    // (0, 50).
    role.centre = {(0.5 - wish.anchor.x) * role.look.size.width,
                   (0.5 - wish.anchor.y) * role.look.size.height};
    // A wish without an animation still gives a role, just without motions.
    if (wish.animation.empty()) return role;
    std::string motion = own["motion"].text();
    role.motions[wish.animation] =
        motion.empty() ? guessMotion(wish.animation, wish.loops) : motionOf(motion);
    return role;
}

} // namespace puppets
