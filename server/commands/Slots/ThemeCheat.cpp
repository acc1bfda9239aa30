#ifdef VEXA_QA

#include "server/Command.h"
#include "server/slots/Grimvale.h"

namespace {

using Round = Grimvale::Round;

/// What testers may ask of the next spin of theme 12002.
struct Wish {
    enum class In { Base, Free, Both }; // games in which it can come true

    const char* name;
    In games;
    bool (*isMet)(const Round& round);
    int tries = 20'000; // until it counts as impossible, as more games are in some kinds of free games
};

template <int type>
bool isFree(const Round& round)
{
    return round.freeGames && round.freeGames->type == type && !round.sector;
}

const Wish kWishes[] = {
    {"grand", Wish::In::Base, [](const Round& round) { return round.sector == 1; }, 500'000},
    {"wheel", Wish::In::Base, [](const Round& round) { return round.sector.value_or(0) > 1; }},
    {"free1", Wish::In::Base, isFree<1>},
    {"free2", Wish::In::Base, isFree<2>},
    {"free3", Wish::In::Base, isFree<3>},
    {"free4", Wish::In::Base, isFree<4>},
    {"free5", Wish::In::Base, isFree<5>},
    {"more", Wish::In::Free, [](const Round& round) { return round.freeGames.has_value(); }},
    {"wild_reels", Wish::In::Free, [](const Round& round) { return !round.wildReels.empty(); }},
    {"big_win", Wish::In::Both,
     [](const Round& round) { return round.bets >= 10 && !round.freeGames && !round.sector; }},
    {"special", Wish::In::Both, [](const Round& round) { return round.isSpecial; }},
};

std::optional<Grimvale::FreeGames> runningGames(const Player& player)
{
    Value games = player.of("slot_features")[std::to_string(Grimvale::kTheme)]["free_game"];
    if (games["free_spins"].number() < 1) return {};
    return Grimvale::FreeGames::of(games);
}

/// Sets chance so that the next spin brings it; the rules stay as they are. Without an answer it can't be.
Value cheat(Call& call)
{
    std::string wanted = call.fields["wish"].text();
    for (const Wish& wish : kWishes) {
        if (wanted != wish.name) continue;
        auto running = runningGames(call.player());
        if (wish.games == (running ? Wish::In::Base : Wish::In::Free)) return {};
        for (int i = 0; i < wish.tries; ++i) {
            Random random = call.random();
            Grimvale::Counters counters = Grimvale::kFullMoons;
            if (wish.isMet(Grimvale::play(random, counters, running))) return {{"wish", wanted}};
            call.random().real();
        }
    }
    return {};
}

const Command cheatCommand("theme_cheat", cheat);

} // namespace

#endif
