/*
 * Settles role, size, colour, motif and words of a picture where these are still open, by looking
 * up words from the file name, the nodes and the layouts in fixed tables. The role comes first,
 * because the size and the later choice of motif and words depend on it. The file name is asked
 * before the nodes, and a value once found blocks later guesses. What is still open at the end
 * falls to a default, such as a star for an icon.
 */
#include "art/pictures/Guess.h"
#include "art/Sources.h"
#include "art/pictures/Motifs.h"
#include "engine/core/Text.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <vector>

using sources::wordsOf;

namespace {

/// A word in a name and what it says. Earlier rows win, so the more telling words come first.
struct Hint {
    const char* words; // any of these
    const char* role;  // "" when it only tells the motif
    const char* motif = "";
};

// roleIn() passes over rows with an empty role and motifIn() over rows without a motif, so the two
// halves don't compete. Within a half the order decides: "progress_bg" stands before "progress",
// so that a track is not taken for a bar.
const Hint kHints[] = {
    {"kong blank empty transparent touch", "blank"},
    {"close del fork guanbi", "close"},
    {"tab pill", "tab"},
    {"red_point redpoint point dot badge hongdian", "badge"},
    {"progress_bg progress_black bar_bg bar_frame progress_frame bar_back progressbg loading_bg jindutiao_bg "
     "slot_bg",
     "track"},
    {"progress bar jindutiao percent fill", "bar"},
    {"title_bg ribbon banner", "title"},
    {"title biaoti headline", "title"},
    {"rays ray light_rotate sunburst guangshu", "rays"},
    {"glow light guang halo shine gfx", "glow"},
    {"sweep saoguang guangtiao", "sweep"},
    {"spark particle xingguang lizi flash", "spark"},
    {"confetti piece caidai", "confetti"},
    {"shadow yinying", "shadow"},
    {"line divider xian", "line"},
    {"curtain", "curtain"},
    {"mask", "stencil"},
    {"black", "fill"},
    {"white", "fill"},
    {"select selected frame kuang border rim", "frame"},
    {"qipao bubble tips_bg tip_bg talk", "bubble"},
    {"tag corner new hot sale", "tag"},
    {"checkbox choose_bg", "checkbox"},
    {"loading spinner quan", "spinner"},
    {"time_bg clock_bg countdown_bg count_bg cd_bg cdbg coin_bg num_bg number_bg input bet_bg", "plate"},
    {"background backdrop beijing scene", "background"},
    {"card item board cell grid", "card"},
    {"popup dialog window panel bg di back base", "panel"},
    {"btn button anniu", "button"},
    {"txt text word words wenzi label lbl", "words"},
    {"icon tubiao logo", "icon"},

    {"pumpkin halloween haunt", "", "pumpkin"},
    {"ghost", "", "ghost"},
    {"snow ice winter frozen", "", "snowflake"},
    {"christmas xmas", "", "tree"},
    {"fishing fish", "", "fish"},
    {"candy sweet", "", "candy"},
    {"valentine rose", "", "rose"},
    {"wedding ring", "", "ring"},
    {"cream", "", "ice_cream"},
    {"cake birthday", "", "cake"},
    {"beer", "", "beer"},
    {"patricks pot", "", "pot"},
    {"shell", "", "shell"},
    {"anchor maritime", "", "anchor"},
    {"ship boat pirate", "", "ship"},
    {"bomb blast", "", "bomb"},
    {"magnet", "", "magnet"},
    {"hammer", "", "hammer"},
    {"puzzle", "", "puzzle"},
    {"genie lamp", "", "lamp"},
    {"magic wand merge", "", "wand"},
    {"potion", "", "potion"},
    {"popcorn", "", "popcorn"},
    {"disco", "", "disco"},
    {"flower garden spring", "", "flower"},
    {"easter bunny", "", "bunny"},
    {"clown circus", "", "clown"},
    {"lantern moon festival", "", "lantern"},
    {"ingot", "", "ingot"},
    {"perfume", "", "perfume"},
    {"double multiplier", "", "x2"},
    {"bingo", "", "bingo"},
    {"jar", "", "jar"},
    {"coins heap", "", "coins"},
    {"coin jb jinbi gold", "", "coin"},
    {"chips chip", "", "chips"},
    {"chest box baoxiang", "", "chest"},
    {"gift present bonus liwu reward", "", "gift"},
    {"star xing xingxing", "", "star"},
    {"crown vip king huangguan", "", "crown"},
    {"time clock timer countdown cd zhong", "", "clock"},
    {"lock locked suo", "", "lock"},
    {"setting settings gear option", "", "gear"},
    {"music", "", "music"},
    {"sound voice volume", "", "sound"},
    {"check tick ok done completed finish gou yes", "", "check"},
    {"cross x no error fail ban", "", "cross"},
    {"plus add jia", "", "plus"},
    {"minus jian", "", "minus"},
    {"info help rule rules question", "", "info"},
    {"mail inbox letter email youjian", "", "mail"},
    {"friends friend union team group invite", "", "friends"},
    {"trophy rank cup tournament leaderboard", "", "trophy"},
    {"ticket coupon voucher raffle", "", "ticket"},
    {"gem diamond crystal ruby", "", "gem"},
    {"heart love life", "", "heart"},
    {"bolt shandian shandianqiu energy boost booster lightning power", "", "bolt"},
    {"wheel zhuanpan", "", "wheel"},
    {"calendar rili daily sign day", "", "calendar"},
    {"avatar profile user head hero", "", "avatar"},
    {"phone mobile device shoujitanchuang", "", "phone"},
    {"wifi network connect connection net", "", "wifi"},
    {"hourglass wait sandglass", "", "hourglass"},
    {"search magnifier find", "", "magnifier"},
    {"left", "", "arrow_left"},
    {"right next go arrow", "", "arrow_right"},
    {"up", "", "arrow_up"},
    {"down", "", "arrow_down"},
    {"home", "", "home"},
    {"store shop buy cart", "", "cart"},
    {"pig piggy bank", "", "pig"},
    {"key", "", "key"},
    {"map world", "", "map"},
    {"medal achievement achieve", "", "medal"},
    {"album collection book stamp", "", "album"},
    {"seven jackpot slot spin", "", "seven"},
    {"dice game", "", "dice"},
    {"fire frenzy", "", "fire"},
    {"clover luck lucky", "", "clover"},
    {"balloon party", "", "balloon"},
    {"token exp points", "", "token"},
    {"egg", "", "egg"},
    {"pass", "", "ticket"},
    {"ball balls", "", "ball"},
    {"camera photo", "", "camera"},
    {"pen edit write", "", "pen"},
    {"refresh reload again retry", "", "refresh"},
    {"bell notice notification", "", "bell"},
    {"chat message feedback support service", "", "chat"},
    {"flag goal mission quest task", "", "flag"},
    {"shield safe protect", "", "shield"},
    {"rocket fast speed turbo", "", "rocket"},
};

/// Words that buttons say, with the colour of what they do.
struct Saying {
    const char* word;
    const char* colour;
};

// For a name with several of these words the order of rows doesn't matter: readSaying() walks the
// name first, so the earliest word in the name sets the colour.
const Saying kSayings[] = {
    {"collect", "green"}, {"claim", "green"},  {"play", "green"},     {"spin", "green"},
    {"ok", "green"},      {"yes", "green"},    {"continue", "green"}, {"buy", "green"},
    {"get", "green"},     {"go", "green"},     {"start", "green"},    {"update", "green"},
    {"share", "blue"},    {"connect", "blue"}, {"facebook", "blue"},  {"invite", "violet"},
    {"send", "violet"},   {"ask", "violet"},   {"friend", "violet"},  {"more", "violet"},
    {"try", "violet"},    {"again", "violet"}, {"later", "violet"},   {"free", "green"},
    {"now", "green"},     {"no", "red"},       {"quit", "red"},       {"exit", "red"},
    {"cancel", "red"},    {"open", "green"},   {"unlock", "green"},   {"max", "orange"},
    {"auto", "violet"},   {"stop", "red"},     {"back", "violet"},    {"double", "orange"},
    {"upgrade", "green"}, {"deal", "green"},   {"join", "green"},     {"thanks", "violet"},
};

const char* const kColours[] = {"black",  "white", "green", "violet", "blue",   "red",   "pink",
                                "orange", "teal",  "grey",  "gold",   "silver", "bronze"};

/// Words of names that say what a picture is, not what it shows.
const char* const kPlain =
    "title txt text word words label lbl img image pic sprt sprite icon btn button bg di node tip "
    "tips dialog popup new style nopack textures main common ui png";

std::string roleIn(const std::string& words)
{
    for (const Hint& hint : kHints)
        if (*hint.role && sources::hasAny(words, hint.words)) return hint.role;
    return "";
}

std::string motifIn(const std::string& words)
{
    // The motif must also exist in motifs; otherwise the search goes on, and a later row may still
    // match.
    for (const Hint& hint : kHints)
        if (*hint.motif && sources::hasAny(words, hint.words) && motifs::has(hint.motif)) return hint.motif;
    return "";
}

/// "_btn_free_win_" says "FREE WIN".
std::string captionIn(const std::string& words)
{
    std::string caption;
    // Drops single characters and the words in kPlain, so "_btn_free_win_" loses "btn". A name
    // made of such words alone gives an empty caption, which guess() takes as nothing found.
    for (const std::string& word : split(words, '_'))
        if (word.size() > 1 && !sources::hasAny("_" + word + "_", kPlain))
            caption += (caption.empty() ? "" : " ") + word;
    // The parameter is an unsigned char because std::toupper is not defined for negative
    // characters.
    std::transform(caption.begin(), caption.end(), caption.begin(),
                   [](unsigned char c) { return std::toupper(c); });
    return caption;
}

// Picks the words found in kSayings, in the order of the name and without repeats:
// "_btn_play_now_" gives "PLAY NOW" in green. The colour is taken even when something lies on the
// picture and the words stay empty.
void readSaying(Picture& picture, const std::string& words)
{
    std::string said;
    for (const std::string& word : split(words, '_'))
        for (const Saying& saying : kSayings)
            if (word == saying.word && !sources::hasWord(wordsOf(said), word)) {
                said += (said.empty() ? "" : " ") + word;
                if (picture.colour.empty()) picture.colour = saying.colour;
            }
    if (picture.words.empty() && !picture.carries) picture.words = captionIn(wordsOf(said));
}

/// What a node of this kind shows whatever the names say.
std::string certainRole(const Picture& picture)
{
    if (picture.type == "MRButton") return "button";
    if (picture.type == "MRSpriteBar") return "bar";
    // Equal sides mean a round bar. The size is still the one from layouts or tables, as
    // findSize() runs later.
    if (picture.type == "MRProgressBar") return picture.width == picture.height ? "ring" : "bar";
    if (picture.type == "MRClipNode") return "stencil";
    if (picture.type == "MREditBox") return "plate";
    if (picture.type == "MRParticle" || picture.type == "MRMotionStreak") return "spark";
    return "";
}

std::string usualRole(const Picture& picture)
{
    // Uses the height on screen, since the painted size of a sliced picture covers just its
    // corners and middle.
    if (picture.type == "MRScale9Sprite") return picture.shownHeight < 90 ? "plate" : "panel";
    // A picture of 400 by 40 is 10 times as wide as high and becomes a line. One of 200 by 50 goes
    // on to the next test and becomes words, unless something lies on it.
    if (picture.width > 8 * picture.height) return "line";
    if (picture.width > 2.2 * picture.height && picture.height < 140 && !picture.carries) return "words";
    return picture.carries ? "card" : "icon";
}

/// Some words mean another thing at another size.
void fitRole(Picture& picture)
{
    // Takes the larger of both sizes, because a stretched picture may be small itself and still
    // fill the screen.
    double width = std::max(picture.shownWidth, picture.width),
           height = std::max(picture.shownHeight, picture.height);
    // The lower limit of 1 keeps a missing height from dividing by zero.
    double shape = picture.width / std::max(picture.height, 1.0);
    if (picture.role == "panel" && !picture.sliced() && width >= 700 && height >= 1000)
        picture.role = "background";
    // These tests build on one another. A panel of 200 by 200 has an area of 40000, less than
    // 57600, and becomes a card. A card with both sides from 500 up becomes a panel, and the plate
    // and card tests are behind it by then.
    if (picture.role == "panel" && height < 100) picture.role = "plate";
    if (picture.role == "panel" && width * height < 240 * 240) picture.role = "card";
    if (picture.role == "card" && width >= 500 && height >= 500) picture.role = "panel";
    // Compares the painted sides: 120 by 100 gives 1.2 and becomes a disc, while 125 by 100 stays
    // a button.
    if (picture.role == "button" && shape < 1.25 && shape > 0.8) picture.role = "disc";
}

void findRole(Picture& picture, const std::string& file, const std::string& nodes)
{
    picture.role = roleIn(file);
    std::string certain = certainRole(picture);
    // These three roles from the file name outrank the kind of node, so that a button's picture
    // named "close" isn't painted as a plain button.
    bool isSure = picture.role == "blank" || picture.role == "close" || picture.role == "tab";
    if (!isSure && !certain.empty()) picture.role = certain;
    // A button whose file name says nothing of closing can still be told by its nodes; a blank one
    // stays blank.
    if (certain == "button" && roleIn(nodes) == "close" && picture.role != "blank") picture.role = "close";
    if (picture.role.empty()) picture.role = roleIn(nodes);
    if (picture.role.empty()) picture.role = usualRole(picture);
    fitRole(picture);
}

void findSize(Picture& picture)
{
    if (picture.role == "blank") picture.width = picture.height = 4;
    // One missing side resets both, as the proportion is unknown then.
    if (picture.width < 1 || picture.height < 1) picture.width = picture.height = 100;
    // Brings the longer side down to 2048 and keeps the proportion: 4096 by 1024 has a factor of
    // 0.5 and becomes 2048 by 512. Smaller pictures have a factor of 1 and are merely rounded up
    // to whole units.
    double shrink = std::min(1.0, 2048 / std::max(picture.width, picture.height));
    picture.width = std::ceil(picture.width * shrink);
    picture.height = std::ceil(picture.height * shrink);
}

} // namespace

void guess(Picture& picture)
{
    // Without a slash rfind gives npos, and adding 1 wraps around to 0, the start of the name.
    size_t start = picture.name.rfind('/') + 1;
    // From "winter/textures/exit/title.png" this takes "title". Without a dot the length is huge,
    // so the rest of the name is taken.
    std::string file = wordsOf(picture.name.substr(start, picture.name.rfind('.') - start));
    std::string nodes = wordsOf(picture.nodes), layouts = wordsOf(picture.layouts);
    // A role from a table is kept and doesn't pass through fitRole(). This must run before
    // findSize(), which shrinks blank pictures and replaces missing sizes.
    if (picture.role.empty()) findRole(picture, file, nodes);
    findSize(picture);

    // The first match in the order of kColours wins, not the first colour in the name.
    for (const char* colour : kColours)
        if (picture.colour.empty() && sources::hasWord(file, colour)) picture.colour = colour;
    if (picture.role == "fill" && picture.colour.empty() && sources::hasWord(nodes, "black"))
        picture.colour = "black";
    // The file name tells the state of a tab: "on" or "chosen" makes it pink, anything else dark.
    if (picture.role == "tab" && picture.colour.empty())
        picture.colour = sources::hasAny(file, "on chosen") ? "pink" : "dark";
    bool isButton = picture.role == "button" || picture.role == "disc";
    // The file name goes first, so the nodes fill only what it left empty.
    for (const std::string& words : {file, nodes}) {
        if (picture.motif.empty() && (isButton || picture.role == "icon")) picture.motif = motifIn(words);
        if (isButton && picture.words.empty()) readSaying(picture, words);
        if (picture.role == "words" && picture.words.empty()) picture.words = captionIn(words);
    }
    // From a width of 110 a disc with words gives up its motif; a smaller one keeps both.
    if (picture.role == "disc" && picture.width >= 110 && !picture.words.empty()) picture.motif.clear();
    if (picture.role == "title" && picture.words.empty() && !picture.carries) {
        picture.words = captionIn(file);
        if (picture.words.empty()) picture.words = captionIn(layouts);
    }
    if (picture.role == "close" && picture.motif.empty()) picture.motif = "cross";
    // Layout names are the last resort before the star, as they tell where the picture is used and
    // not what it is.
    if (picture.role == "icon" && picture.motif.empty()) picture.motif = motifIn(layouts);
    if (picture.role == "icon" && picture.motif.empty()) picture.motif = "star";
    // A table can write "none" to forbid a motif. It is cleared this late because an empty motif
    // would have been filled with a guess above.
    if (picture.motif == "none") picture.motif.clear();
    // With no words to draw, the picture becomes a plate.
    if (picture.role == "words" && picture.words.empty()) picture.role = "plate";
}
