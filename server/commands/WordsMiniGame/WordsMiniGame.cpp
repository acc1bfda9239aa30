// The word game. The client's WordsMiniGameController describes its state.

#include "engine/core/Text.h"
#include "rules/Games.h"
#include "server/commands/MiniGame/GameTurn.h"

namespace {

constexpr int kWordsOfLevel[] = {3, 4, 5, 6, 7, 9};
// Six cookies that find no plate turn into one that surely does.
constexpr int kCrumbsPerCookie = 6;
// With fits, draw() picks among the empty plates, so each cookie fills one. Without it, filled
// plates stay in the draw, and a cookie may end up as a crumb.
constexpr struct {
    int plays, cookies;
    bool fits;
} kCookiePacks[] = {{1, 3, false}, {2, 7, false}, {3, 4, true}};

/// By colour, since each has cookies of some letters only. Words of seven letters need the last level's tray.
constexpr const char* kWordsOfColour[] = {
    "CAKE SUGAR CREAM CANDY BAKER BUTTER CHERRY MAPLE SYRUP PASTRY NUTMEG BERRY CARAMEL CUSTARD",
    "COOKIE HONEY SPICE JELLY DONUT PEACH SWEET WALNUT ECLAIR PIE COCONUT APRICOT",
    "BREAD WAFER FLOUR TOFFEE WAFFLE FRUIT TRIFLE LOAF BOWL BROWNIE",
    "CRUMB CRUST MOUSSE SORBET CHEESE YUMMY CHURRO DESSERT",
    "SCONE COCOA PECAN SPOON COFFEE SNAP PAN SCOOP",
    "WORD ROOT WOOD TOUR DOOR",
    "GRAM TART HAM GRAHAM",
};

// Picks a random word for each row, going through the shuffled colours in turn, and marks each of
// its letters with a 0 for an empty plate.
void layOutWords(GameTurn& turn)
{
    bool isSpecial = turn.level() == std::ssize(kWordsOfLevel);
    std::vector<int> colours = turn.shuffled(std::size(kWordsOfColour));
    Value rows = Value::table(), used = Value::table();
    while (static_cast<int>(rows.length()) < kWordsOfLevel[turn.level() - 1]) {
        // There are seven colours, so the last level's nine rows use the first two of the shuffled
        // list twice.
        int colour = colours[rows.length() % colours.size()];
        std::vector<std::string> words = split(kWordsOfColour[colour - 1], ' ');
        std::string word = words[turn.call.random().whole(0, std::ssize(words) - 1)];
        // A rejected word adds no row, so the next try draws from the same colour. The loop ends
        // because each colour has more short words than the two that a level can ask of it.
        if (used.has(word) || word.size() > (isSpecial ? 7u : 6u)) continue;
        used.set(word, true);
        Value filled = Value::table();
        while (filled.length() < word.size()) filled.add(0);
        rows.add({{"word", word}, {"color", colour}, {"filled", filled}});
    }
    turn.state.set("map", {{"type", isSpecial ? "special" : "normal"}, {"rows", rows}});
}

// The jar is set up here and not in layOutWords, so dealing a level leaves its crumbs alone.
void beginWordGame(GameTurn& turn)
{
    for (const char* list : {"pack_token_cost", "pack_cookie_count"}) turn.state.set(list, Value::table());
    for (const auto& pack : kCookiePacks) {
        turn.state["pack_token_cost"].add(pack.plays);
        turn.state["pack_cookie_count"].add(pack.cookies);
    }
    turn.state.set("crumb", 0);
    turn.state.set("crumb_target", kCrumbsPerCookie);
}

const TokenGame wordGame(Games::kWordsMiniGame,
                         {.moves = {7, 9, 11, 13, 16, 21}, .deal = layOutWords, .begin = beginWordGame});

/// One pack while it is opened.
struct CookiePack {
    struct Plate {
        int row, column;
    };

    std::vector<Plate> plates(bool emptyOnly) const
    {
        std::vector<Plate> all;
        // Rows and columns count from 1, and each loop ends at the first missing entry. An empty
        // plate's 0 still counts as present.
        for (int row = 1; rows[row]; ++row)
            for (int column = 1; Value filled = rows[row]["filled"][column]; ++column)
                if (!emptyOnly || filled == 0) all.push_back({row, column});
        return all;
    }
    bool isTrayFull() const { return plates(true).empty(); }
    char letterOf(Plate plate) const { return rows[plate.row]["word"].text()[plate.column - 1]; }
    // The pool must not be empty. With fits, callers make sure first that the tray has a gap.
    Plate draw(bool fits) const
    {
        std::vector<Plate> pool = plates(fits);
        return pool[turn.call.random().whole(0, std::ssize(pool) - 1)];
    }

    /// A cookie like that of the plate fills any empty plate of its letter and colour, or else goes into the
    /// jar.
    Value add(Plate like) const
    {
        constexpr double kPlaysPerLetter = 0.07;
        Value colour = rows[like.row]["color"];
        Value cookie{{"char", std::string(1, letterOf(like))}, {"color", colour}};
        // The cookie is listed before its fields are complete: the list shares it, so what is set
        // below and in emptyFullJar shows up in the reply.
        cookies.add(cookie);
        // The first match in row order wins, not the plate that was drawn: a cookie drawn for the
        // second O of COOKIE fills the first O if that is empty.
        for (Plate plate : plates(true)) {
            if (letterOf(plate) != letterOf(like) || rows[plate.row]["color"] != colour) continue;
            Value filled = rows[plate.row]["filled"];
            filled.set(plate.column, 1);
            cookie.set("row", plate.row);
            cookie.set("col", plate.column);
            if (filled.placeOf(0) > 0) return cookie;
            // Only the cookie that closes the word's last gap gets here, so a word pays once: five
            // letters give 0.07 * 5 = 0.35.
            double coins = turn.winCoins(kPlaysPerLetter * static_cast<double>(filled.length()));
            words.add({{"row", plate.row}, {"coins", coins}});
            return cookie;
        }
        turn.state.set("crumb", turn.state["crumb"].number() + 1);
        cookie.set("crumb", turn.state["crumb"]);
        return cookie;
    }

    void emptyFullJar() const
    {
        if (turn.state["crumb"].number() < kCrumbsPerCookie) return;
        turn.state.set("crumb", 0);
        // A crumb is added only when a cookie fills nothing, so the tray still has a gap here. The
        // new cookie fits one and adds no crumb.
        Value cookie = add(draw(true));
        cookie.set("from_jar", 1);
        cookie.set("crumb", 0);
    }

    GameTurn& turn;
    Value rows = turn.state["map"]["rows"], cookies = Value::table(), words = Value::table();
};

/// {pack_type}. The reply has the finished words as `word_list`: {row, coins}, and the `cookie_list`:
/// {char, color}, with the `row` and `col` of the plate, the jar's `crumb` count where it has changed, and
/// `from_jar`.
Value getCookie(Call& call)
{
    GameTurn turn(call, wordGame);
    int64_t type = call.fields["pack_type"].integer();
    if (type < 1 || type > std::ssize(kCookiePacks)) return turn.refuse("no_such_pack");
    const auto& [plays, count, fits] = kCookiePacks[type - 1];
    if (!turn.pay(plays)) return turn.refuse("no_tokens");

    CookiePack pack{turn};
    // The pack ends early once the tray is full, since a full jar would then have no empty plate
    // to draw.
    for (int i = 1; i <= count && !pack.isTrayFull(); ++i) {
        CookiePack::Plate plate = pack.draw(fits);
#ifdef VEXA_QA
        if (Value wish = call.fields["cheat_list"][i]; pack.rows[wish[1]]["filled"][wish[2]])
            plate = {static_cast<int>(wish[1].integer()), static_cast<int>(wish[2].integer())};
#endif
        pack.add(plate);
        pack.emptyFullJar();
    }
    if (pack.isTrayFull()) turn.passLevel();
    return turn.reply({{"cookie_list", pack.cookies}, {"word_list", pack.words}});
}

const Command cookieCommand("words_game_get_cookie", getCookie, Command::Grants);

} // namespace
