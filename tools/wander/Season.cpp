/*
 * Leads one player through the days on two clocks: play time divides a day into turns, and wall
 * time decides which events run. Four equal turns go to the events visited least, and the rest of
 * the day is free. `endDay` measures the stores, starts the turns afresh and notes which games owe
 * a prize by the morning it returns. `checkMorning` relies on that list, so it belongs after the
 * clock has reached that morning. `end` empties the inbox and then judges the growth over all
 * days.
 */
#include "tools/wander/Season.h"

#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/Text.h"
#include "server/Days.h"
#include "server/EventRules.h"
#include "server/Income.h"
#include "server/commands/MiniGame/TokenGame.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

#include <algorithm>
#include <cstdio>
#include <functional>
#include <stdexcept>

namespace {

/// The day's share for them; then the player does what he likes.
constexpr double kShare = 0.7;

int64_t wallSeconds()
{
    return static_cast<int64_t>(Clock::wall());
}

/// Calls `visit` with the player's record and with what sends a request in his name.
void withoutClient(Scenario& scenario,
                   const std::function<void(Player&, std::function<void(const char*, Value)>)>& visit)
{
    GameServer& server = scenario.server().server();
    scenario.server().change([&](Player& player) {
        Guest guest([](std::string_view, const Value&) {});
        // The deleter does nothing because the record belongs to the server; the guest only
        // borrows it during this call.
        guest.player = std::shared_ptr<Player>(&player, [](Player*) {});
        visit(player, [&](const char* command, const Value& fields) {
            server.receive(guest, Value::list({command, fields}));
        });
    });
}

} // namespace

Season::Season(Random& random, Scenario& scenario, int days, double seconds)
    : random_(random), scenario_(scenario), dayLength_(seconds / days)
{
}

// A day of 120 seconds has turns of 120 * 0.7 / 4 = 21 seconds, and the free part begins after 84.
double Season::turnLength() const
{
    return dayLength_ * kShare / kTurns;
}

int Season::event(double played)
{
    int turn = static_cast<int>((played - dayBegan_) / turnLength());
    // Stores the new turn and compares it with the old one. After `endDay` the old one is -1, so a
    // day's first call draws afresh. Within a turn the event stays, even when visits are noted.
    bool isNew = std::exchange(turn_, turn) != turn;
    if (turn >= kTurns) return 0;
    if (isNew || event_ == 0) event_ = drawEvent(); // none until the client has heard of them
    return event_;
}

int Season::visitsTo(int event) const
{
    auto found = visits_.find(event);
    return found == visits_.end() ? 0 : found->second;
}

/// The one that was opened least, and games first.
int Season::drawEvent()
{
    int drawn = 0, least = 0;
    for (const auto& run : scenario_.server().server().calendar.activitiesAt(wallSeconds())) {
        if (!ActivityCenterControl::getInstance().canPlay(run.id)) continue;
        // Doubling leaves room for the preference: at equal visits a game comes first, 0 against
        // 1, but an unvisited event of another kind still beats a game visited once, 1 against 2.
        // Ties go to the earlier run, and 0 is returned when nothing can be played.
        int visits = 2 * visitsTo(run.id) + !TokenGame::find(run.id);
        if (drawn == 0 || visits < least) {
            drawn = run.id;
            least = visits;
        }
    }
    return drawn;
}

double Season::endDay(double played)
{
    growth_.measure(scenario_);
    dayBegan_ = played;
    turn_ = -1;
    event_ = 0;
    double morning = static_cast<double>(Days::next(wallSeconds())) + random_.between(0, 20 * 3600);

    expected_.clear();
    auto player = scenario_.server().player();
    for (const auto& [id, game] : TokenGame::all()) {
        Value state = player ? player->data["activity_data"][std::to_string(id)] : Value();
        bool ends = state && state["end_ts"].number() <= morning;
        // Holding no more than `firstTokens()` creates no claim, so such a game is not expected in
        // the inbox.
        if (ends && state[game->currency].number() > game->firstTokens()) expected_.insert(id);
    }
    return morning;
}

void Season::checkMorning()
{
    scenario_.server().arrange([this](Call& call) {
        // Must come before the search, which looks at the record as it stands on the new day.
        EventRules::bringUpToDate(call);
        for (int id : expected_)
            if (!call.player().of("inbox_expired_prize")[std::to_string(id)]["prize"])
                throw std::runtime_error(format("the tokens left in the event %d have vanished", id));
    });
}

void Season::end()
{
    collectInbox();
    growth_.check();
}

/// An entry may hold several prizes, each with a type of its own.
void Season::collectInbox()
{
    withoutClient(scenario_, [](Player& player, const auto& ask) {
        // The loops walk deep copies, since the requests change these tables; the tables
        // themselves are examined at the end.
        Value inbox = player.of("inbox_expired_prize"), gifts = player.of("gift_list");
        for (const auto& [key, mail] : inbox.deepCopy().fields()) {
            double id;
            // A key that is no number goes without an id and serves only as the prize type.
            Value request = parseNumber(key.toText(), id) ? Value{{"id", id}} : Value::table();
            // Every type is tried for each entry. The replies are dropped, so what counts is
            // whether anything is left.
            for (const Value& type : {key, Value("1"), Value("all_pass"), Value("pass_rank"), Value("piggy"),
                                      Value("mission_prize"), Value("raffle_prize")}) {
                request.set("prize_type", type);
                ask("collect_inbox_expired_prize", request);
            }
        }
        for (const Value& gift : gifts.deepCopy().list()) ask("collect_gift", {{"gift_id", gift["gift_id"]}});
        for (const auto& [key, mail] : inbox.deepCopy().fields())
            if (mail["features"]) inbox.set(key, {}); // free games, which are played in their theme
        for (const Value& left : {inbox, gifts})
            if (!left.empty()) throw std::runtime_error("nobody can collect " + json::write(left));
    });
}

void Season::chooseGames()
{
    withoutClient(scenario_, [this](Player& player, const auto& ask) {
        for (const auto& [id, chooser] : player.data["activity_data"].deepCopy().fields()) {
            if (chooser["act_id_list"].empty()) continue;
            // Begins with the present game and replaces it only for fewer visits, so a tie causes
            // no transfer. With 2 visits to the present game and 2 and 1 to those offered, the
            // last is taken.
            int rarest = static_cast<int>(chooser["act_id"].integer());
            for (const Value& offered : chooser["act_id_list"].list())
                if (int game = static_cast<int>(offered.integer()); visitsTo(game) < visitsTo(rarest))
                    rarest = game;
            if (chooser["act_id"] != rarest)
                ask("transfer_game", {{"id", std::stoi(id.toText())}, {"new_act_id", rarest}});
        }
    });
}

void Season::printIncome()
{
    std::map<std::string, double> income;
    scenario_.server().change([&](const Player& player) {
        for (const auto& [feature, bets] : player.of(Income::kTable).fields())
            income[feature.text()] = bets.number();
    });
    printf("in usual bets, the reels paid %.0f more than they took, and purchases %.0f\n", income["Slots"],
           income["Purchase"]);
    std::vector<std::pair<double, std::string>> prizes;
    double all = 0;
    // The percentages are shares of the prizes alone, without reels and purchases: 30 bets out of
    // 120 make 25 %.
    for (const auto& [feature, bets] : income) {
        if (feature == "Slots" || feature == "Purchase") continue;
        prizes.emplace_back(bets, feature);
        all += bets;
    }
    std::ranges::sort(prizes, std::greater());
    for (const auto& [bets, feature] : prizes)
        printf("%8.0f  %2.0f %%  %s\n", bets, 100 * bets / all, feature.c_str());
}

// Goes by `noteVisit`, so an event that had its turn but was never noted is listed too. Rows with
// a switch are left out.
std::string Season::missed() const
{
    std::string missed;
    for (const Value& row : Calendar::rows().list())
        if (int id = static_cast<int>(row["id"].integer()); !row["switch"] && visitsTo(id) == 0)
            missed += " " + row["name"].text();
    return missed;
}
