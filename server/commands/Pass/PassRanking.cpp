/*
 * Ranks the player on a leaderboard of invented rivals. Of these the state keeps only a seed and
 * the numbers of the contest, written by `begin`, which must therefore run first. From them
 * rivalsAt draws the same rivals at each call, with scores for the time it is asked about, and
 * `standings` puts the player among them. The command asks for the present, the mailed prize for
 * the end of the run.
 */
#include "server/commands/Pass/PassRanking.h"

#include "rules/Pass/RankBands.h"
#include "server/Achievements.h"
#include "server/commands/Pass/PassMail.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr const char* kRivalWords[] = {"Lucky", "Big",   "Golden", "Wild", "Sunny", "Royal",
                                       "Mega",  "Jolly", "Ace",    "Foxy", "Swift"};
constexpr const char* kRivalNames[] = {"Ada",   "Bruno", "Cleo", "Dex",   "Elsa", "Finn", "Gigi", "Hugo",
                                       "Iris",  "Jonas", "Kiki", "Leon",  "Mina", "Nico", "Opal", "Pablo",
                                       "Quinn", "Rita",  "Sami", "Tilda", "Uma",  "Vito", "Wanda"};

// The score stays outside the entry for sorting; `standings` writes it in at the end.
struct Contestant {
    double score;
    Value entry;
};

Value bandPrizes()
{
    // Two bands give a golden card, so one of them gets a copy and they do not share a table.
    Value golden = Value::list({0, 2}), normal = Value::list({0, 1});
    return Value::list({{{"cash", 30}, {"chips", 1000}, {"wild_card", 1}},
                        {{"cash", 15}, {"chips", 500}, {"card", golden.deepCopy()}},
                        {{"cash", 8}, {"chips", 300}, {"card", golden}},
                        {{"cash", 4}, {"chips", 150}, {"card", normal}},
                        {{"cash", 2}, {"chips", 80}},
                        {{"cash", 1}}});
}

/// No two rivals of a run share a name, since the lengths of the two lists have no common divisor.
std::string rivalName(size_t number)
{
    std::string name = kRivalNames[number % std::size(kRivalNames)];
    const char* word = kRivalWords[number % std::size(kRivalWords)];
    // Number 0 gives "LuckyAda", 1 "Big Bruno" and 2 "Cleo9". The last form leaves the word out,
    // so its figure must tell apart rivals with the same name: it repeats only after 253 = 11 * 23
    // numbers.
    switch (number % 3) {
    case 0:
        return word + name;
    case 1:
        return word + (" " + name);
    default:
        return name + std::to_string(number % 253 + 7);
    }
}

/// Some rivals start fast and some late, and each plays at intervals of his own, so they overtake each other.
std::vector<Contestant> rivalsAt(const Value& state, int64_t time)
{
    Value ranking = state["ranking"];
    // The rivals are the same each time only while the draws below keep their number, order and
    // ranges. One more draw in the loop would change all later rivals, also in contests that are
    // running.
    Random random(static_cast<uint64_t>(ranking["seed"].integer()));
    double least = ranking["least_score"].number(), span = ranking["leader_score"].number() - least;
    int64_t start = state["start_ts"].integer(), length = state["end_ts"].integer() - start;
    int64_t firstName = random.whole(0, 999);

    auto count = static_cast<int>(ranking["rivals"].integer(RankBands::kPlaces));
    std::vector<Contestant> rivals;
    for (int i = 0; i < count; ++i) {
        // Falls steeply from the first rival to the last: halfway down the list it is 0.5 to the
        // fourth power, about 0.06, before the random factor.
        double strength = std::pow(1 - static_cast<double>(i) / count, 4) * random.between(0.85, 1.05);
        double pace = random.between(0.6, 1.4), headStart = random.between(0.02, 0.08);
        int64_t interval = random.whole(60, 1800), played = std::max<int64_t>(0, time - start);
        // Between two intervals the score stands still: with an interval of 600, a time of 1500
        // counts as 1200. At the end the full length counts, so nobody's last interval is lost.
        played = played >= length ? length : played - played % interval;
        // A pace below 1 means a fast start. After a quarter of the run, 0.6 gives a share of
        // about 0.44 and 1.4 only 0.14.
        double share = std::pow(static_cast<double>(played) / static_cast<double>(length), pace);
        double score = std::floor(least + span * (strength + 0.01) * (headStart + (1 - headStart) * share));
        Value entry = {{"user_id", -1000 - i}, {"nick_name", rivalName(static_cast<size_t>(firstName + i))}};
        entry.set("user_icon_id", random.whole(1, 24));
        entry.set("user_frame_id", random.whole(1, 8));
        entry.set("vip", random.whole(1, 6));
        rivals.push_back({score, entry});
    }
    std::ranges::stable_sort(rivals, std::greater(), &Contestant::score);
    return rivals;
}

/// {id}
Value getPassRanking(Call& call)
{
    int id = call.fields["id"].countUpTo(INT32_MAX);
    Value state = call.activity(id);
    if (!state["ranking"]) return call.refuse("no_activity");
    Value reply = PassRanking::standings(call.player(), state, call.now());
    // A copy, since the same table is already part of the reply as `focus`.
    Value changed{{"rank_info", {{"focus", reply["focus"].deepCopy()}}}};
    reply.set("activity_data", {{std::to_string(id), changed}}); // several passes may run
    return reply;
}

const Command passRankingCommand("get_pass_ranking", getPassRanking);

} // namespace

Value PassRanking::entryOf(const Player& player)
{
    return {{"user_id", player.id},
            {"nick_name", player.name},
            {"user_icon_id", player.data["user_icon_id"].number(2)},
            {"user_frame_id", player.data["user_frame_id"].number(2)},
            {"title", player.data["title"]},
            {"vip", player.data["vip"]["level"].number(1)}};
}

void PassRanking::begin(Call& call, const Value& state, const Contest& contest)
{
    state.set("rank_prize", bandPrizes());
    state.set("ranking", {{"seed", call.random().whole(1, 1 << 30)},
                          {"score_field", contest.scoreField},
                          {"least_score", contest.leastScore},
                          {"leader_score", contest.leaderScore},
                          {"rivals", contest.rivals}});
}

Value PassRanking::standings(const Player& player, const Value& state, int64_t time)
{
    std::vector<Contestant> all = rivalsAt(state, time);
    // The state names the field that holds the score, so passes that count differently can use the
    // same board.
    double score = state[state.at("ranking.score_field")].number();
    Value focus = {{"score", score}}, board = Value::table();
    if (score >= state.at("ranking.least_score").number()) {
        // Only higher scores count, so the player stands before rivals with the same score.
        // Against 900, 700, 700, 500 a score of 700 takes place 2.
        auto ahead =
            std::ranges::count_if(all, [score](const Contestant& rival) { return rival.score > score; });
        all.insert(all.begin() + ahead, {score, entryOf(player)});
        focus.set("placing", ahead + 1);
    }
    // Cut after the player is put in. He may drop off the board himself, but `focus` still tells
    // his place.
    if (all.size() > RankBands::kPlaces) all.resize(RankBands::kPlaces);
    for (const auto& [points, entry] : all) {
        entry.set("score", points);
        entry.set("placing", board.length() + 1);
        entry.set("wt_lv", 1);
        board.add(entry);
    }
    return {{"leader_board", board}, {"focus", focus}};
}

Value PassRanking::finalPrize(const Player& player, const Value& state, int64_t& place)
{
    // Asks for the end of the run and not for now, so a mail written late brings the same place.
    place = standings(player, state, state["end_ts"].integer()).at("focus.placing").integer();
    // Finds the first band that ends at or after the place, which needs ascending ends. If they
    // were 1, 3 and 10, place 2 would get the second prize.
    auto band = std::ranges::lower_bound(RankBands::kEnds, place);
    if (place < 1 || band == std::end(RankBands::kEnds)) return {};
    return state["rank_prize"][static_cast<int>(band - RankBands::kEnds) + 1];
}

void PassRanking::mailPrize(Call& call, const Value& state, const Value& mail)
{
    int64_t place = 0;
    Value prize = finalPrize(call.player(), state, place);
    if (!prize) return;
    PassMail::add(call, mail, "pass_rank", prize);
    mail.set("pass_rank_place", place);
    // Reached only with a prize, so a place without one is not counted.
    if (place <= 10) Achievements::count(call.player(), "pass_top_tens");
}
