/*
 * Works out how an event is shown from nothing but the words in its name. The name is first
 * reduced to plain lower-case words, which a table of own titles may replace with better ones.
 * These words are then matched against ordered tables of holidays, subjects and kinds, and the
 * rows found are merged into one look: a holiday decides the colours, a subject the motif, and the
 * kind the line and, as a rule, the second motif. The tables are constant and no state is kept, so
 * the same name gives the same look each time.
 */
#include "src/Systems/Activity/Generic/ActivityLook.h"

#include "engine/core/Text.h"

#include <algorithm>
#include <cctype>
#include <map>

// In the tables, `keys` are alternatives separated by "|", and the first row with a key among the name's
// words wins. Every motif needs a line in art/activity_common.json.
namespace {

struct SeasonColours {
    uint32_t ground, light;
};

// The keys are the season names used by the other tables. The lookup uses `at`, which throws for a
// missing name, so a new season needs its row here before another table may mention it.
const std::map<std::string_view, SeasonColours> kSeasonColours = {
    {"carnival", {0x2A1066, 0xA24BFF}}, {"halloween", {0x2C0C52, 0xFF7A14}},
    {"harvest", {0x54160C, 0xF07820}},  {"amber", {0x4A2404, 0xF5A814}},
    {"winter", {0x0E2E72, 0x58C0FF}},   {"christmas", {0x083C2A, 0xE8303C}},
    {"love", {0x660E4C, 0xFF62AE}},     {"spring", {0x08482C, 0x62D24A}},
    {"sea", {0x06345C, 0x1CC4CC}},      {"summer", {0x0A5CB0, 0x5CE6F0}},
    {"festival", {0x620A1E, 0xFF4A32}}, {"night", {0x0E1250, 0x4A6CFF}},
    {"luxury", {0x16101E, 0xC8922A}},
};

// `words` is the holiday's part of the title. A row with four values leaves out `passMotif`, which
// then repeats `motif`, so a pass for "easter" shows the bunny too.
struct HolidayLook {
    std::string_view keys, words, season, motif;
    /// A pass runs beside its holiday's game, and what is won for one must not look like the other's.
    std::string_view passMotif = motif;
};

// The order matters where keys overlap: "christmas in july" has to stand above "christmas", "new
// years eve" above "new year", and "safe" above "father". Possessives are keyed without their
// ending, because the apostrophe becomes a blank: "Mother's Day" is searched as "mother s day".
constexpr HolidayLook kHolidayLooks[] = {
    {"xmax july|christmas in july", "Christmas in July", "summer", "snowflake"},
    {"christmas|xmas|xmax|santa", "Christmas", "christmas", "tree", "stocking"},
    {"halloween", "Halloween", "halloween", "pumpkin"},
    {"haunt|haunted house", "Haunted House", "halloween", "ghost"},
    {"thanksgiving", "Thanksgiving", "harvest", "turkey", "basket"},
    {"new years eve", "New Year's Eve", "night", "firework"},
    {"new year", "New Year", "night", "firework", "bell"},
    {"spring festival|lantern road", "Spring Festival", "festival", "lantern", "ingot"},
    {"moon|mid autumn", "Moon Festival", "night", "lantern"},
    {"valentine|love notes|matching loves|catching love", "Valentine's Day", "love", "heart", "rose"},
    {"sp day|patricks", "St. Patrick's Day", "spring", "clover", "horseshoe"},
    {"easter", "Easter", "spring", "bunny"},
    {"mother", "Mother's Day", "love", "rose", "perfume"},
    {"safe", "Father's Safe", "amber", "safe"},
    {"father", "Father's Day", "sea", "necktie"},
    {"maritime", "Maritime Day", "sea", "anchor", "ship"},
    {"independence|liberty harbor", "Independence Day", "night", "striped_flag", "bell"},
    {"memorial", "Memorial Day", "night", "striped_flag"},
    {"veterans", "Veterans Day", "night", "medal"},
    {"president", "Presidents' Day", "night", "striped_flag"},
    {"mlk", "Day of Dreams", "night", "star"},
    {"tool tiles", "Tool Tiles", "sea", "hammer"},
    {"labor", "Labor Day", "festival", "hammer", "medal"},
    {"beer", "Beer Festival", "amber", "beer", "pretzel"},
    {"circus", "Circus Carnival", "festival", "clown", "popcorn"},
    {"summer carnival", "Summer Carnival", "summer", "ice_cream"},
    {"summer", "Summer", "summer", "watermelon", "ice_cream"},
    {"balloon", "Balloon Day", "summer", "balloon"},
    {"confetti|cake climb", "Confetti Day", "carnival", "cake", "balloon"},
    {"feast", "Feast Day", "harvest", "cake"},
    {"boxing", "Boxing Day", "winter", "gift"},
    {"ski", "Ski Festival", "winter", "snowflake"},
    {"black friday", "Black Friday", "luxury", "cart"},
    {"shopping", "Shopping Spree", "love", "cart", "perfume"},
};

/// What an event is about, when that is no holiday.
struct SubjectLook {
    // There are no title words here, because an event without a holiday is titled from its own
    // name.
    std::string_view keys, season, motif;
};

// Narrow subjects stand above broad ones. "block puzzle" stops at the "blocks" row and "yarn
// puzzle" at the "yarn" row, and other puzzles go on to the row with the key "puzzle".
constexpr SubjectLook kSubjectLooks[] = {
    {"piggy|moneybag|bank", "love", "pig"},
    {"daily rewards", "summer", "chat"},
    {"stamp|stamps", "sea", "stamp"},
    {"basket", "harvest", "basket"},
    {"pumpkin|autumn|harvest", "harvest", "pumpkin"},
    {"winter|snow|snowy|ice quest", "winter", "snowflake"},
    {"spring|butterfly", "spring", "flower"},
    {"ice cream", "summer", "ice_cream"},
    {"watermelon", "summer", "watermelon"},
    {"beach|ball", "summer", "ball"},
    {"egg|eggs", "spring", "egg"},
    {"totem", "spring", "totem"},
    {"clover|lucky pot", "spring", "clover"},
    {"ingot|fortune god", "festival", "ingot"},
    {"lantern", "night", "lantern"},
    {"firework|champagne", "night", "firework"},
    {"block puzzle", "night", "blocks"},
    {"fishing", "sea", "fish"},
    {"shell", "sea", "shell"},
    {"voyage|spyglass", "sea", "ship"},
    {"cake|cooking", "love", "cake"},
    {"pinata|scoop", "love", "candy"},
    {"pretzel", "amber", "pretzel"},
    {"clown", "festival", "clown"},
    {"perfume|mirror", "love", "perfume"},
    {"ring", "love", "ring"},
    {"genie", "night", "lamp"},
    {"magic", "carnival", "wand"},
    {"disco", "carnival", "disco"},
    {"bingo", "night", "bingo"},
    {"lottery", "spring", "balls"},
    {"raffle", "carnival", "balls"},
    {"wheel|spin", "festival", "wheel"},
    {"word", "sea", "chip_cookie"},
    {"yarn", "love", "yarn"},
    {"puzzle", "sea", "puzzle"},
    {"mining", "carnival", "pickaxe"},
    {"gems|miner", "night", "gem"},
    {"treasure|chest|vault|briefcase", "amber", "chest"},
    {"buckback", "spring", "ticket"},
    {"scratch|ticket", "luxury", "ticket"},
    {"card|pack|album|memories", "sea", "cards"},
    {"quest|road|route", "spring", "map"},
    {"medal|hero", "night", "medal"},
    {"blitz|lightning|rush|boost|boosted slots", "night", "bolt"},
    {"vvip|jackpot", "luxury", "crown"},
    {"slot|slots|win", "festival", "seven"},
    {"coin|coins|riches", "carnival", "coins"},
    {"friends|community|group|union|follow", "summer", "friends"},
    {"notifications", "night", "bell"},
    {"xp", "spring", "x2"},
    {"box|gift|gifts|ribbon|welcome", "carnival", "gift"},
};

// `words` ends the title of a holiday's event, as "Pass" does in "Easter Pass". `season` counts
// only if neither a holiday nor a subject was found. In that case `motif` is the main motif,
// otherwise it is the candidate for the second one.
struct KindLook {
    std::string_view keys, words, season, motif, line;
};

constexpr std::string_view kOfferLine = "A special offer for a limited time.";

// Longer keys come before the single words they contain: "all slots unlocked" must meet "all
// slots" before "all", or it would be called a bundle, and "pick game" must come before "pick".
constexpr KindLook kKindLooks[] = {
    {"over", "Finale", "carnival", "hourglass", "This event is over. Thanks for playing!"},
    {"season end", "Finale", "carnival", "hourglass", "The season is in its last days."},
    {"collection season", "Season", "carnival", "trophy", "Find new cards for the season's prizes."},
    {"mb|piggy", "Piggy Bank", "love", "pig", "Your piggy bank fills as you spin."},
    {"endless", "Endless Sale", "festival", "gift", "Each step of this sale unlocks the next."},
    {"coupon", "Coupon", "sea", "ticket", "A coupon that makes a purchase worth more."},
    {"build", "Custom Offer", "sea", "puzzle", "Put together an offer of your own."},
    {"all slots", "Slots", "festival", "key", "Every slot is open during this event."},
    {"all", "Bundle", "luxury", "chest", "Several offers in one bundle."},
    {"pick game|mini|games", "Game", "carnival", "dice", "A little game between your spins."},
    {"pick", "Lucky Pick", "carnival", "gift", "Take a look and pick your favorite."},
    {"crazy", "Crazy Deal", "festival", "coins", kOfferLine},
    {"offer", "Offer", "festival", "coins", kOfferLine},
    {"sale|promotion", "Sale", "festival", "coins", kOfferLine},
    {"deal|spin|black friday", "Deal", "festival", "coins", kOfferLine},
    {"pass", "Pass", "night", "ticket", "Play to climb the pass, step by step."},
    {"sign|signin|treats", "Daily Gifts", "spring", "calendar", "Drop in on each day of the event."},
    {"special gift", "Gift", "carnival", "gift", "Something special for the occasion."},
    {"shop|store", "Shop", "carnival", "cart", "Have a look at what is on the shelves."},
    {"stamp", "Challenge", "night", "trophy", "Spend tokens in games, and reach levels that pay."},
    {"challenge|tournament|quest|blitz", "Challenge", "night", "trophy", "Play and see how far you can get."},
    {"survey", "Survey", "sea", "pen", "Tell us what you think of the game."},
    {"raffle", "Raffle", "carnival", "ticket", "Six draws a day, and every spin earns tickets."},
    {"friends|community|group|follow", "Community", "summer", "chat", "It is more fun together."},
    {"update", "Update", "summer", "rocket", "Keep your game up to date."},
    {"notifications", "News", "night", "mail", "Hear about it when something is going on."},
    {"new slot", "Slot", "festival", "star", "There is a new slot to discover."},
    {"game|merge|puzzle|bingo|cake climb|firework festival", "Game", "carnival", "dice",
     "A little game between your spins."},
};
// Used when a holiday was found but no kind. The empty `words` leave the holiday's name alone as
// the title. It stays out of the table, where its empty `keys` could not match anyway.
constexpr KindLook kHolidayItself{"", "", "carnival", "gift", "Come and celebrate with us!"};
// Used when neither a holiday nor a kind was found. The title then comes from the event's name, so
// the empty `words` don't show.
constexpr KindLook kAnyEvent{"", "", "carnival", "star", "Join in while the event lasts!"};

/// Titles of the events whose names don't read well, by the name's words without numbers. All screens and
/// pictures call an event by its title, so a game has one name.
const std::map<std::string_view, std::string_view> kOwnTitles = {
    {"act", "Cake Climb"},
    {"act daily", "Confetti Day Daily Treats"},
    {"all theme unlock", "All Slots Unlocked"},
    {"back pass", "Welcome Back Pass"},
    {"back week", "Welcome Back Week"},
    {"beer mini game", "Beer Tent Bingo"},
    {"bingo and painting", "Bingo & Painting"},
    {"bingo painting", "Bingo & Painting"}, // in the inbox
    {"block blast", "Block Puzzle"},
    {"bonus center trigger", "Bonus Center"},
    {"bonus center trigger paid", "Bonus Center Offer"},
    {"c act", "Special Event"},
    {"cai shen offer", "Fortune God Offer"},
    {"choose mini game", "Choose Your Game"},
    {"christmas merge mini games", "Christmas Merge"},
    {"circus carnival game", "Circus Carnival"},
    {"collection season", "New Album Season"},
    {"collection season end", "Album Season End"},
    {"community pop", "Free Coins"},
    {"community pop old", "Free Coins"},
    {"daily gift pick one", "Daily Lucky Pick"},
    {"deal", "Special Deal"},
    {"eggs pick game", "Egg Hunt"},
    {"endless sale quest", "Endless Quest Sale"},
    {"wool swipe", "Yarn Puzzle"},
    {"endless sale quest ice", "Endless Ice Quest Sale"},
    {"exp double", "Double XP"},
    {"facebook christmas", "Christmas Community"},
    {"facebook new", "Play with Friends"},
    {"father mini game", "Father's Safe"},
    {"fishing frenzy", "Fishing Frenzy"},
    {"follow rewards whatsapp", "Daily Rewards"},
    {"gow act", "New Year Game"},
    {"new year mini game", "New Year Hotel"},
    {"guide check", "First Week Gifts"},
    {"guide pass", "Starter Pass"},
    {"haunt the house mini game", "Haunted House"},
    {"hero levelup", "Hero Level Up"},
    {"independence day mini game", "Liberty Harbor"},
    {"labor day mini games", "Tool Tiles"},
    {"labor mini game", "Brick Mining"},
    {"lighting challenge", "Lightning Challenge"},
    {"linking cooking renew", "Cooking Game"},
    {"lucky clover mini game", "Lucky Clover"},
    {"lucky lumo", "Lucky Raffle"},
    {"mb sale promo", "Piggy Bank Sale"},
    {"mission pass new user", "Starter Mission Pass"},
    {"moneybank", "Piggy Bank"},
    {"new disco pick", "Disco Pick Game"},
    {"new game route act", "New Slot Route"},
    {"new game sale", "New Slot Sale"},
    {"new scratch card", "Scratch Card"},
    {"new slot one", "New Slot"},
    {"new slot three", "New Slot"},
    {"new slot two", "New Slot"},
    {"new theme questionnaire", "New Slot Survey"},
    {"notification open", "Turn On Notifications"},
    {"pass rush offer triple", "Triple Pass Rush Offer"},
    {"pick a circus carnival", "Circus Lucky Pick"},
    {"rank", "Weekly Tournament"},
    {"ruri zavude", "Firework Festival"},
    {"santa box deal", "Santa's Box Deal"},
    {"shopping mini game", "Shopping Spree"},
    {"smash ad", "Coin Smash"},
    {"spring festival mini game", "Lantern Road"},
    {"store", "Coin Store"},
    {"store free coins", "Store Gift"},
    {"summer mini game", "Summer Dice"},
    {"summer offers", "Summer Offers"},
    {"super bowl coupon", "Game Day Coupon"},
    {"theme quest", "Slot Quest"},
    {"ticket inbox", "Ticket Offer"},
    {"treasure bank xmas", "Christmas Treasure Bank"},
    {"unlock all themes", "All Slots Unlocked"},
    {"update app", "Game Update"},
    {"user back", "Welcome Back"},
    {"user guide script", "Getting Started"},
    {"valentine day mini game", "Love Notes"},
    {"valentine day mini games", "Valentine Pairs"},
    {"vvip", "VVIP Club"},
    {"words mini game", "Word Game"},
    {"xmas mini game", "Coin Pusher"},
    {"xmax long pass", "Christmas in July Pass"},
    {"zezu rerez intro", "Boosted Slots"},
};

/// The words of a name in lower case, with one blank between them and without numbers.
std::string plainWordsOf(std::string_view name)
{
    std::string text = toLower(name);
    // Everything but letters separates words, so "Father's Safe" becomes "father s safe". The
    // parameter is an unsigned char because std::isalpha is undefined for negative values, which a
    // plain char can have for bytes outside ASCII.
    std::ranges::replace_if(
        text, [](unsigned char c) { return !std::isalpha(c); }, ' ');
    std::vector<std::string> words = split(text, ' ');
    // Empty pieces would turn into double blanks, and then neither the keys of the own titles nor
    // keywords of several words would be found.
    std::erase(words, "");
    return join(words, " ");
}

// Matches whole words only: "ring" is not found in "spring", as the letter before it is no blank.
// A key of several words needs them side by side and in the same order. `words` must have single
// blanks, as plainWordsOf returns it. Empty `keys` match nothing.
bool hasKeyword(const std::string& words, std::string_view keys)
{
    for (size_t from = 0, to; from < keys.size(); from = to + 1) {
        // Behind the last "|" find returns npos. Cutting that down to the size makes the rest the
        // last key, and the next `from` then lies past the end and stops the loop.
        to = std::min(keys.find('|', from), keys.size());
        // A hit inside a longer word doesn't end the search. In "spring ring" the key "ring" is
        // refused at 2 and accepted at 7.
        for (size_t at = 0; (at = words.find(keys.substr(from, to - from), at)) != std::string::npos; ++at) {
            size_t end = at + to - from;
            if ((at == 0 || words[at - 1] == ' ') && (end == words.size() || words[end] == ' ')) return true;
        }
    }
    return false;
}

// Returns the first matching row, which is why the order within a table decides, or null if there
// is none. The pointer leads into the table itself and stays valid as long as the table does.
template <class Row, size_t count>
const Row* rowForWords(const Row (&table)[count], const std::string& words)
{
    auto row = std::ranges::find_if(table, [&](const Row& each) { return hasKeyword(words, each.keys); });
    return row == std::end(table) ? nullptr : row;
}

/// "pick one ice cream" -> "Pick an Ice Cream"
std::string titleFromWords(std::string words)
{
    // This runs before the general rule for "pick one", which no longer applies to a name that now
    // begins with "pick a".
    words = replaceAll(replaceAll(words, "pick one snow", "pick a snowflake"), "xmas", "christmas");
    // The word "one" takes up positions 5 to 7, and the picked thing begins at 9. If the first
    // vowel from there on is at 9 itself, as in "pick one ice cream", the article is "an". In
    // "pick one lantern" it is at 10, which gives "a".
    if (words.starts_with("pick one "))
        words.replace(5, 3, words.find_first_of("aeiou", 9) == 9 ? "an" : "a");
    std::vector<std::string> title;
    for (std::string word : split(words, ' ')) {
        // These words don't get into a title. If nothing else is left, as with "act mini" or an
        // empty name, the title is "Special Event".
        if (word.empty() || hasKeyword(word, "act|adv|enter|fake|mini|old|pop|universal")) continue;
        if (word == "sign") word = "Check-In";
        // Articles and "and" stay in lower case. Empty words were skipped above, so there is a
        // first letter to change.
        if (!hasKeyword(word, "a|an|and|the")) word[0] = static_cast<char>(std::toupper(word[0]));
        title.push_back(word);
    }
    return title.empty() ? "Special Event" : join(title, " ");
}

} // namespace

// For example, "beer_festival_pass" becomes "beer festival pass". The holiday row "beer" and the
// kind row "pass" give the title "Beer Festival Pass", the season "amber", the motif "pretzel"
// because it is a pass, and "ticket" as the second motif.
ActivityLook ActivityLook::of(std::string_view activityName)
{
    const std::string name = plainWordsOf(activityName);
    std::string words = name;
    ActivityLook look;
    // An own title also replaces the words for the searches below, so keys such as "love notes" or
    // "cake climb" can match. "father mini game" is titled "Father's Safe" and so finds the row
    // "safe" instead of "father".
    if (auto own = kOwnTitles.find(words); own != kOwnTitles.end()) {
        look.title = own->second;
        words = plainWordsOf(look.title);
    }
    // "Pick a Lantern" is about the thing that is picked, and named after it.
    bool isPick = words.starts_with("pick ");
    const HolidayLook* holiday = rowForWords(kHolidayLooks, words);
    // Beside a holiday, a subject is looked for only if something is picked. "pick one easter egg"
    // finds both: it keeps the season of Easter, but its motif is the egg and its title "Pick an
    // Easter Egg".
    const SubjectLook* subject = holiday && !isPick ? nullptr : rowForWords(kSubjectLooks, words);
    const KindLook* kind = rowForWords(kKindLooks, words);
    // An own title can lose the word that tells the kind. "father s safe" matches no row, but the
    // name "father mini game" still has "mini" and so becomes a game. Without an own title this
    // repeats the same search.
    if (!kind) kind = rowForWords(kKindLooks, name);
    if (!kind) kind = holiday ? &kHolidayItself : &kAnyEvent;

    // An own title is kept. The trim removes the blank that is left when the kind has no words, so
    // "easter" is titled "Easter".
    if (look.title.empty())
        look.title = holiday && !isPick ? trim(std::string(holiday->words) + " " + std::string(kind->words))
                                        : titleFromWords(words);
    look.line = kind->line;
    // The order of precedence differs between these two lines: the holiday comes first for the
    // season, the subject for the motif. It makes a difference only for picks, which can have
    // both.
    look.season = holiday ? holiday->season : subject ? subject->season : kind->season;
    look.motif = subject ? subject->motif : holiday ? holiday->motif : kind->motif;
    if (!subject && holiday && kind->words == "Pass") look.motif = holiday->passMotif;
    // If the kind's motif is already the main one, "coins" takes its place, or "star" if the main
    // one is "coins". Boxing Day has the gift twice and gets "coins", while "coin sale" has the
    // coins twice and gets "star".
    look.secondMotif = look.motif != kind->motif ? kind->motif : look.motif != "coins" ? "coins" : "star";
    const SeasonColours& colours = kSeasonColours.at(look.season);
    look.ground = Color::hex(colours.ground);
    look.light = Color::hex(colours.light);
    return look;
}

// The motif's name is also the file name, so a new name in the tables needs a picture of that
// name.
std::string ActivityLook::pictureOf(const std::string& motif)
{
    return "activity_common/nopack/motifs/" + motif + ".png";
}
