#include "art/pictures/Guess.h"
#include "art/Sources.h"
#include "art/pictures/Motifs.h"
#include "engine/Text.h"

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
    const char* colour = "";
};

const Hint kHints[] = {
    {"kong blank empty transparent touch", "blank"},
    {"close del fork guanbi", "close"},
    {"red_point redpoint point dot badge hongdian", "badge"},
    {"progress_bg bar_bg bar_frame progress_frame bar_back progressbg loading_bg jindutiao_bg slot_bg",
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
    {"black", "fill", "", "black"},
    {"white", "fill", "", "white"},
    {"select selected frame kuang border rim", "frame"},
    {"qipao bubble tips_bg tip_bg talk", "bubble"},
    {"tag label corner new hot sale", "tag"},
    {"checkbox choose_bg", "checkbox"},
    {"loading spinner quan", "spinner"},
    {"time_bg clock_bg countdown_bg count_bg cd_bg cdbg coin_bg num_bg number_bg input bet_bg", "plate"},
    {"background backdrop beijing scene", "background"},
    {"card item board cell grid", "card"},
    {"popup dialog window panel bg di back base", "panel"},
    {"btn button anniu", "button"},
    {"txt text word words wenzi", "words"},
    {"icon tubiao logo img", "icon"},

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
    {"bolt energy boost booster lightning power", "", "bolt"},
    {"wheel zhuanpan", "", "wheel"},
    {"calendar daily sign day", "", "calendar"},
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

const char* const kColours[] = {"green", "violet", "blue", "red",    "pink",  "orange",
                                "teal",  "grey",   "gold", "silver", "bronze"};

/// Takes role and motif from the words where they are still open.
void readHints(Picture& picture, const std::string& words)
{
    for (const Hint& hint : kHints)
        for (const std::string& word : split(hint.words, ' ')) {
            if (!sources::hasWord(words, word)) continue;
            if (*hint.role && picture.role.empty()) {
                picture.role = hint.role;
                if (picture.colour.empty()) picture.colour = hint.colour;
            }
            if (*hint.motif && picture.motif.empty() && motifs::has(hint.motif)) picture.motif = hint.motif;
        }
}

void readSaying(Picture& picture, const std::string& words)
{
    std::string said;
    for (const std::string& word : split(words, '_'))
        for (const Saying& saying : kSayings)
            if (word == saying.word && !sources::hasWord(wordsOf(said), word)) {
                said += (said.empty() ? "" : " ") + word;
                if (picture.colour.empty()) picture.colour = saying.colour;
            }
    std::transform(said.begin(), said.end(), said.begin(), [](unsigned char c) { return std::toupper(c); });
    if (picture.words.empty() && !picture.carries) picture.words = said;
}

/// What a node of this kind usually shows.
std::string usualRole(const Picture& picture)
{
    if (picture.type == "MRButton") return "button";
    if (picture.type == "MRSpriteBar") return "bar";
    if (picture.type == "MRProgressBar") return picture.width == picture.height ? "ring" : "bar";
    if (picture.type == "MRClipNode") return "stencil";
    if (picture.type == "MREditBox") return "plate";
    if (picture.type == "MRScale9Sprite") return picture.shownHeight < 90 ? "plate" : "panel";
    if (picture.width > 6 * picture.height) return "line";
    return picture.carries ? "card" : "icon";
}

/// Some words mean another thing at another size.
void fitRole(Picture& picture)
{
    double width = std::max(picture.shownWidth, picture.width),
           height = std::max(picture.shownHeight, picture.height);
    double shape = picture.width / std::max(picture.height, 1.0);
    if (picture.role == "panel" && !picture.sliced() && width >= 700 && height >= 1000)
        picture.role = "background";
    if (picture.role == "panel" && height < 100) picture.role = "plate";
    if (picture.role == "panel" && width * height < 240 * 240) picture.role = "card";
    if (picture.role == "card" && width >= 500 && height >= 500) picture.role = "panel";
    if (picture.role == "icon" && picture.type == "MRButton") picture.role = "button";
    if (picture.role == "button" && shape < 1.25 && shape > 0.8) picture.role = "disc";
    if (picture.role == "bar" && picture.type == "MRProgressBar" && shape == 1) picture.role = "ring";
    if (picture.role == "words" && picture.words.empty())
        picture.role = picture.motif.empty() ? "line" : "icon";
}

} // namespace

void guess(Picture& picture)
{
    std::string file = wordsOf(picture.name.substr(picture.name.rfind('/') + 1,
                                                   picture.name.rfind('.') - picture.name.rfind('/') - 1));
    std::string places = wordsOf(picture.places);
    bool wasOpen = picture.role.empty();
    readHints(picture, file);
    if (wasOpen && picture.type == "MRButton" && picture.role != "close" && picture.role != "blank")
        picture.role = "button";
    if (picture.role.empty() || picture.role == "icon") readHints(picture, places);
    if (picture.role.empty()) picture.role = usualRole(picture);

    for (const char* colour : kColours)
        if (picture.colour.empty() && sources::hasWord(file, colour)) picture.colour = colour;
    if (picture.role == "button" || picture.role == "disc") {
        readSaying(picture, file);
        if (picture.words.empty()) readSaying(picture, places);
    }

    if (picture.role == "blank") picture.width = picture.height = 4;
    if (picture.width < 1 || picture.height < 1) picture.width = picture.height = 100;
    double shrink = std::min(1.0, 2048 / std::max(picture.width, picture.height));
    picture.width = std::ceil(picture.width * shrink);
    picture.height = std::ceil(picture.height * shrink);
    if (wasOpen) fitRole(picture);
    if (picture.role == "icon" && picture.motif.empty()) picture.motif = "star";
}
