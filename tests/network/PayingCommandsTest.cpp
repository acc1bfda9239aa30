/*
 * Checks on a GameServer with a virtual clock that commands pay the right amount, once and when
 * due, and that replies agree with the balances. A Payer logs one player in, sends commands and
 * keeps the last reply to each. The table kPaying gives per command a state in which it must not
 * pay and the step that earns the payment; one test walks it and another finds commands without a
 * row. The remaining tests play longer stories, about daily limits, offers and clocks set forward
 * and back. Tests also write into the Player directly to reach a state quickly.
 */
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/io/Files.h"
#include "platform/sdk/Receipt.h"
#include "rules/MergeGame/MergeMap.h"
#include "server/Achievements.h"
#include "server/Command.h"
#include "server/Days.h"

#include <gtest/gtest.h>

namespace {

// Pays whatever the request itself lists, so a test can hand out tokens, boosts or cards without
// playing for them. The factor 2 shows in the cash: 0.5 comes out as the coins of one dollar,
// while a vboost of 2 stays two days.
Value grantAnything(Call& call)
{
    return call.grant(call.fields, 2);
}
// Defining the object is enough for Payer::ask to reach the command by its name. The prefix test_
// matters, because allHaveARow passes over such names and would otherwise demand a row for it.
const Command grantCommand("test_grant", grantAnything, Command::Grants);

/// A player on the server, asked directly.
struct Payer {
    // The server is a member and thus exists before this body runs. The clock is switched before
    // the player enters and logs in, so the times noted for him from then on are virtual ones and
    // can be moved by Clock::advance and Clock::setWall.
    Payer()
    {
        Clock::useVirtual(1767225600);
        // The callback holds a pointer to this Payer, so a Payer must not be copied or moved. It
        // stores a copy of each reply under its command, where a later reply to the same command
        // replaces it.
        guest = server.enter([this](std::string_view command, const Value& fields) {
            replies.set(command, fields.deepCopy());
        });
        ask("login", {{"uuid", "phone"}});
    }
    // Returns the reply that the callback has stored by the time receive returns, so it relies on
    // the server answering within that call. Without an answer the result is an empty Value, not
    // the reply to an earlier request.
    Value ask(const char* command, const Value& fields = Value::table())
    {
        // Clears the old reply first; otherwise a command that stays silent would seem to have
        // answered as it did last time.
        replies.set(command, {});
        // The server gets its own copy of the fields, so nothing it does to them reaches the
        // caller, who may send the same table again.
        server.receive(*guest, Value::list({command, fields.deepCopy()}));
        return replies[command];
    }
    /// The next spin in the small theme has this result.
    void spin(const Value& result)
    {
        ask("enter_theme", {{"theme_id", 1}});
        // Fills in the features the caller has left out. The length is passed explicitly because a
        // string_view made from the bare literal would end at the zero byte and be empty.
        for (const char* feature : {"free_game", "bonus_game"})
            if (!result[feature]) result.set(feature, std::string_view("\0", 1));
        // Lays the result down before the spin is asked for, so that the spin below takes it
        // instead of a random one. Its bet of 10,000 is what the amounts in the tests are reckoned
        // from.
        server.lay("batch_spin", {{"list", Value::list({result})}});
        ask("batch_spin", {{"bet", 10'000}});
    }
    // Gives the server's own object, not a copy, so writes through it change what the next command
    // sees. It needs the login made in the constructor.
    Player& player() const { return *guest->player; }

    // Stands before the server on purpose: members are destroyed in reverse order, so the table
    // the callback writes to outlives both the guest and the server.
    Value replies = Value::table();
    GameServer server{Files::temporaryFolder("paying"), 3};
    std::shared_ptr<Guest> guest;
};

/// Every command that pays has a row.
struct Paying {
    // Must be the name of an existing command, since the test uses what Command::find returns
    // without checking it.
    const char* command;
    // A row may leave this as {}, which is no table; the test puts an empty table in its place
    // before it sets anything in it.
    Value fields;
    void (*tooEarly)(Payer&); // leaves the player without the right, or without the price
    // Supplies just what was missing. For collect_cash_bonus, tooEarly collects once and waits
    // three hours less a second, and this adds the last second, so the row also pins down the
    // exact moment the right begins.
    void (*earn)(Payer&);
    // The net change of the one request, with any price taken off. What tooEarly and earn
    // themselves do to the balances is not counted, because the test notes them after those have
    // run.
    double coins, chips = 0; // what the balances move by
};

constexpr int kSignIn = 5004804; // from level 2

// For rows in which a player fresh from the login already lacks the right.
void asNew(Payer&) {}

/// A mini-game at X10, one token short of a move. The board's `secret` is what the client is not told.
void beginGame(Payer& payer, int id, const char* board)
{
    payer.player().level = 100;
    // The event starts now and lasts 60 virtual seconds, so a row that moves the clock that far
    // finds it over.
    payer.server.calendar.addTrial(id, Clock::wall(), 60);
    payer.ask("b_system_choose_multi", {{"id", id}, {"chosen_multi", 10}});
    // Shares the table kept in the player's data, so the sets below change the game itself. The
    // event's state must exist by now, which is why the multiplier is chosen first.
    Value state = payer.player().of("activity_data")[std::to_string(id)];
    for (const auto& [name, value] : json::parse(board).value.fields()) state.set(name, value);
    // Set after the board's fields, so a token count in the board text would have no effect. A
    // move at X10 costs ten, and a grant of one token completes it; the rows that grant 11 bring
    // the count to 20.
    state.set("token", 9);
    // The server reads hidden answers from game_secrets and not from the state the client gets, so
    // the board's secret has to be put there as well. For a board without one, an empty value is
    // stored.
    payer.player().of("game_secrets").set(std::to_string(id), state["secret"]);
}

/// A bingo card whose first row lacks its last number, 5. A line pays 700 coins and each sector 300.
void beginBingoCard(Payer& payer)
{
    // In each pair the second number tells whether the first has been hit: 1 to 4 are, 5 is not.
    // The draw laid down as secret holds 5, so one paid spin completes the line and brings the 700
    // coins of line_reward.
    beginGame(payer, 5004802,
              R"({"map": [[[1, 1], [2, 1], [3, 1], [4, 1], [5, 0]]], "line_reward": [{"coins": 700}],
                                  "secret": {"draws": [[1, 2, 3, 4, 5]]}})");
    Value state = payer.player().of("activity_data")["5004802"];
    // Adds four rows to the one given. Their nines are neither hit nor in the draw from 1 to 5, so
    // no second line, across or down, can be completed by accident. Each row is parsed anew so
    // that no two share a table.
    while (state["map"].length() < 5)
        state["map"].add(json::parse("[[9, 0], [9, 0], [9, 0], [9, 0], [9, 0]]").value);
    // With the same prize in each of the eight sectors the wheel pays 300 wherever it stops, and
    // the row need not know the random result.
    for (int sector = 1; sector <= 8; ++sector) state["wheel_list"].set(sector, {{"coins", 300}});
}

// Changes one field of the running bingo game. It needs beginBingoCard to have run, as the rows
// ensure by using that as their tooEarly.
void setBingo(Payer& payer, const char* field, const Value& value)
{
    payer.player().of("activity_data")["5004802"].set(field, value);
}

/// A merge board with nothing but one thing in its first cell.
Value mergeBoard(int value)
{
    MergeMap map;
    map.cells.fill(MergeMap::kEmpty);
    // Cell 0 is the one that requests name as position 1, 1, because the protocol counts rows and
    // columns from 1.
    map.cells[0] = value;
    return map.toValue();
}

// Serves both merge games, which differ in their event id: 50086 unless the row passes 5002302.
void beginMergeGame(Payer& payer, const char* board, int id = 50086)
{
    beginGame(payer, id, board);
    // Written after beginGame, so it replaces a map given in the board text. The rows send the
    // same mergeBoard(12) as the client's map; where the stored board holds another thing, as in
    // the first half of the magic_merge_sell_dessert row, the request must pay nothing.
    payer.player().of("activity_data")[std::to_string(id)].set("map", mergeBoard(12));
}

// Shared by two sorting games. The turkey row guesses 1, 2, 3 and has all places right, for
// 690,000 coins; the floral row guesses 1, 3, 2 and has only the first right, for 120,000.
constexpr const char* kSortingBoard = R"({"item_list": [1, 2, 3], "secret": {"order": [1, 2, 3]}})";

// clang-format off
const Paying kPaying[] = {
    {"collect_cash_bonus", {},
     [](Payer& p) { p.ask("collect_cash_bonus"); Clock::advance(3 * 3600 - 1); },
     [](Payer&) { Clock::advance(1); }, 500'000},
    {"collect_store_free_coins", {},
     [](Payer& p) { p.ask("collect_store_free_coins"); Clock::advance(Days::kSeconds - 1); },
     [](Payer&) { Clock::advance(1); }, 900'000},
    {"collect_fortune_chest", {}, asNew,
     [](Payer& p) { p.spin({{"base_win", 550'000}}); }, 80'000, 80},
    {"collect_badge_bonus_game", {}, asNew,
     [](Payer& p) { p.player().of("badges").set("game", {{"game_prize", {{"coins", 5000}, {"chips", 7}}}}); }, 5000, 7},
    {"collect_expired_jp_boost", {{"boost_id", 1}},
     [](Payer& p) { p.ask("test_grant", {{"jp_boost", 1}}); Clock::advance(7 * Days::kSeconds - 1); },
     [](Payer&) { Clock::advance(1); }, 93'750'000},
    {"collect_gift_link", {{"link", "gift_daily"}},
     [](Payer& p) { p.ask("collect_gift_link", {{"link", "gift_daily"}}); },
     [](Payer&) { Clock::advance(Days::kSeconds); }, 500'000},
    {"collect_facebook_reward", {}, asNew,
     [](Payer& p) { p.ask("check_facebook_login", {{"platform_data", "fb7"}}); }, 1'000'000},
    {"get_lowest_free_spin_coins", {{"wheel_spin", 0}},
     [](Payer& p) { p.player().coins = 10'000; },
     [](Payer& p) { p.player().coins = 9'999; }, 300'000},
    {"collect_store", {{"order_id", "o1"}}, asNew,
     [](Payer& p) { Receipt receipt{"GooglePlay", "com.vexalumo.slots.499", "o1", p.player().id, 5};
                    // The receipt carries the order number o1 that the row's request asks for, and
                    // the id of this very player. Reporting the purchase must not pay by itself:
                    // the 22,500,000 coins have to move with collect_store, the only step that is
                    // measured.
                    p.ask("new_pay", {{"data", receipt.write()}}); }, 22'500'000},
    {"collect_activity", {{"id", kSignIn}},
     [](Payer& p) { p.server.calendar.addTrial(kSignIn, Clock::wall(), 60); },
     [](Payer& p) { p.player().level = 2; }, 2'250'000, 100},
    {"collect_inbox_expired_prize", {{"id", kSignIn}, {"prize_type", "prize"}},
     [](Payer& p) { p.server.calendar.addTrial(kSignIn, Clock::wall(), 60); p.player().level = 2; },
     [](Payer&) { Clock::advance(60); }, 2'250'000, 100},
    {"collect_holiday_sale", {{"id", 5007004}, {"p_type", 1}, {"c_type", 2}},
     [](Payer& p) { p.server.calendar.addTrial(5007004, Clock::wall(), 60); },
     [](Payer& p) { p.player().level = 100; p.player().of("activity_data")["5007004"].set("token", 74); }, 3'000'000, 20},
    {"buy_holiday_store", {{"id", 5005602}, {"index", 5}},
     [](Payer& p) { p.server.calendar.addTrial(5005602, Clock::wall(), 60); },
     [](Payer& p) { p.player().level = 100; }, 120'000'000},
    {"collect_jump_the_cake_bubble_prize", {{"id", 5007804}},
     [](Payer& p) { p.server.calendar.addTrial(5007804, Clock::wall(), 60); },
     [](Payer& p) { p.player().of("activity_data")["5007804"].set("bubble_prize", Value::list({{{"coins", 5000}}, {{"chips", 7}}})); }, 5000, 7},
    {"collect_csc_pass", {{"id", 50028}, {"c_type", 1}, {"p_type", 1}, {"index", 1}},
     [](Payer& p) { p.server.calendar.addTrial(50028, Clock::wall(), 60); },
     [](Payer& p) { p.player().level = 100; }, 3'000'000},
    {"bingo_painting_collect_prize", {{"type", 1}, {"index", 1}},
     [](Payer& p) { p.server.calendar.addTrial(50065, Clock::wall(), 60); },
     [](Payer& p) { p.player().level = 100; }, 15'000'000},
    {"collect_holiday_pass", {{"id", 5004803}, {"c_type", 1}, {"p_type", 1}, {"index", 9}},
     [](Payer& p) { p.server.calendar.addTrial(5004803, Clock::wall(), 60); p.ask("test_grant", {{"5004803_token", 449}}); },
     [](Payer& p) { p.ask("test_grant", {{"5004803_token", 1}}); }, 450'000},
    {"turkey_sorting_guess", {{"guess_list", Value::list({1, 2, 3})}},
     [](Payer& p) { beginGame(p, 5002202, kSortingBoard); },
     [](Payer& p) { p.ask("test_grant", {{"5002202_token", 1}}); }, 690'000},
    {"floral_sorting_guess", {{"guess_list", Value::list({1, 3, 2})}},
     [](Payer& p) { beginGame(p, 5003702, kSortingBoard); },
     [](Payer& p) { p.ask("test_grant", {{"5003702_token", 1}}); }, 120'000},
    {"matching_loves_matching", json::parse(R"({"matching_list": [[[1, 1], [1, 2]]]})").value,
     [](Payer& p) { beginGame(p, 5006002, R"({"map": [[[2, 0], [2, 0]]]})"); },
     [](Payer& p) { p.ask("test_grant", {{"5006002_token", 1}}); }, 240'000},
    {"matching_loves_note", {},
     [](Payer& p) { beginGame(p, 5003102, R"({"act_wild": 0})"); },
     [](Payer& p) { p.player().of("activity_data")["5003102"].set("act_wild", 1); }, 240'000},
    {"matching_loves_collect_pass_reward", {},
     [](Payer& p) { beginGame(p, 5006002, R"({"map": [[[2, 0], [2, 0]]]})"); },
     [](Payer& p) { p.player().of("activity_data")["5006002"].set("map", json::parse("[[[2, 2], [2, 2]]]").value); }, 1'600'000},
    {"matching_loves_collect_catalog", {},
     [](Payer& p) { beginGame(p, 5006002, R"({"catalog": [2, 1, 1, 1, 1, 1, 1, 0]})"); },
     [](Payer& p) { p.player().of("activity_data")["5006002"]["catalog"].set(8, 1); }, 9'600'000},
    {"tools_matching_eliminate", json::parse(R"({"eliminate_list": [[[7, 1], [7, 2]]]})").value,
     [](Payer& p) { beginGame(p, 5001802, R"({"deal": 7, "map": [1, 1]})"); },
     [](Payer& p) { p.ask("test_grant", {{"5001802_token", 11}}); }, 9'580'000},
    {"package_tracker_cut", {{"pos", Value::list({1, 1})}, {"level", 1}},
     [](Payer& p) { beginGame(p, 5005402, R"({"map": [[[1, 0, 1]]]})"); },
     [](Payer& p) { p.ask("test_grant", {{"5005402_token", 1}}); }, 1'500'000},
    {"words_game_get_cookie", {{"pack_type", 1}},
     [](Payer& p) { beginGame(p, 5004302, R"({"map": {"rows": [{"word": "A", "color": 1, "filled": [0]}]}})"); },
     [](Payer& p) { p.ask("test_grant", {{"5004302_token", 1}}); }, 1'367'200},
    {"wish_hotel_choose_door", {{"pos", 2}},
     [](Payer& p) { beginGame(p, 5005702, R"({"secret": {"rooms": ["coins", "coins", "lift"]}})"); },
     [](Payer& p) { p.ask("test_grant", {{"5005702_token", 11}}); }, 480'000},
    {"wish_hotel_play_detective", {{"pos", 1}},
     [](Payer& p) { beginGame(p, 5005702, R"({"box": [[7, 0]], "secret": {"jewel": 7}})"); },
     [](Payer& p) { p.player().of("activity_data")["5005702"]["door"].set(1, Value::list({"detective", 2})); }, 1'440'000},
    {"wish_hotel_play_firework", {{"collect", 1}},
     [](Payer& p) { beginGame(p, 5005702, R"({"door": [["firework", 2]], "firework_stage": 0})"); },
     [](Payer& p) { p.ask("wish_hotel_play_firework", {{"pos", 4}}); }, 480'000},
    {"wish_hotel_pull", {},
     [](Payer& p) { beginGame(p, 5005702, R"({"act_wild": 1, "wish_worth": 10, "reward_pool": [[3, {"chips": 10}], [4, {"chips": 10}], [5, {"chips": 10}]]})"); },
     [](Payer& p) { p.ask("wish_hotel_make_a_wish", {{"index", 3}}); }, 0, 20},
    {"beer_bingo_bash_spin", {{"type", 1}}, beginBingoCard,
     [](Payer& p) { setBingo(p, "token", 10); }, 700},
    {"beer_bingo_bash_use_wild", {{"index", 5}, {"pos", 5}}, beginBingoCard,
     [](Payer& p) { setBingo(p, "spin_res", Value::list({1, 2, 3, 4, 101})); }, 700},
    {"beer_bingo_bash_wheel_spin", {}, beginBingoCard,
     [](Payer& p) { setBingo(p, "wheel_spin", 1); }, 300},
    {"beer_bingo_bash_next_card", {}, beginBingoCard,
     [](Payer& p) { setBingo(p, "spin", 12); }, 0},
    {"coin_dozer_click", {{"id", 7}},
     [](Payer& p) { beginGame(p, 5005502, R"({"queue": [[7, 1], [8, 1]]})"); },
     [](Payer& p) { p.player().of("activity_data")["5005502"].set("token", 10); }, 0},
    {"coin_dozer_collect", {{"collect_coin_list", Value::list({7})}},
     [](Payer& p) { beginGame(p, 5005502, R"({"board": {}})"); },
     [](Payer& p) { p.player().of("activity_data")["5005502"]["board"].set("7", 1); }, 96'000},
    {"coin_dozer_collect_pass", {{"type", 1}, {"index", 1}},
     [](Payer& p) { beginGame(p, 5005502, R"({"points": 0})"); },
     [](Payer& p) { p.player().of("activity_data")["5005502"].set("points", 12); }, 3'400'000},
    {"beer_bingo_bash_collect_pass", {{"type", 1}, {"index", 1}}, beginBingoCard,
     [](Payer& p) { setBingo(p, "bingo_count", 1); }, 1'400'000},
    {"circus_journey_spin", {},
     [](Payer& p) { beginGame(p, 5004902, R"({"cube": 0, "cells": ["win", "win", "win", "win", "win", "win", "win"]})"); },
     [](Payer& p) { p.player().of("activity_data")["5004902"].set("cube", 1); }, 960'000},
    {"lucky_clover_spin", {},
     [](Payer& p) { beginGame(p, 5006202, R"({"clover": 0})"); },
     [](Payer& p) { p.player().of("activity_data")["5006202"].set("clover", 1); }, 2'208'000},
    {"joyful_harvest_water_crops", {{"multi", 1}},
     [](Payer& p) { beginGame(p, 50058, R"({"water": 0, "crops": [[0, 5], [7], [7], [7], [7], [7], [7], [7], [7], [7], [7], [7]]})"); },
     [](Payer& p) { p.player().of("activity_data")["50058"].set("water", 1); }, 72'000},
    {"genie_treasure_climb", {},
     [](Payer& p) { beginGame(p, 50071, R"({"staff": 0, "level": 28, "is_pick": 1})"); },
     [](Payer& p) { p.player().of("activity_data")["50071"].set("staff", 1); }, 350'000},
    {"genie_treasure_choose", {{"index", 2}},
     [](Payer& p) { beginGame(p, 50071, R"({"level": 1, "is_pick": 1, "secret": {"lamps": [2, 1, 3]}})"); },
     [](Payer& p) { p.player().of("activity_data")["50071"].set("is_pick", 0); }, 480'000},
    {"genie_treasure_wild_choose", {{"gem_info", Value::list({1, 0, 0})}},
     [](Payer& p) { beginGame(p, 50071, R"({"gem": [5, 0, 0]})"); },
     [](Payer& p) { p.player().of("activity_data")["50071"]["buff_info"].set("wild_gem", 1); }, 480'000},
    {"genie_treasure_collect_catalog", {},
     [](Payer& p) { beginGame(p, 50071, R"({"catalog": [1, 1, 1, 1, 0]})"); },
     [](Payer& p) { p.player().of("activity_data")["50071"]["catalog"].set(5, 1); }, 4'800'000},
    {"collect_spring_festival_prize", {{"act_id", 5006102}, {"index", 4}},
     [](Payer& p) { p.player().level = 100; p.server.calendar.addTrial(5006102, Clock::wall(), 60); p.ask("spring_festival_reset"); },
     [](Payer& p) { p.player().of("activity_data")["5006102"].set("level", 4); }, 640'000},
    {"riches_roller_roll", {{"step", 1}},
     [](Payer& p) { beginGame(p, 5004202, R"({"dice": 0, "pos": 0, "chance": {"8": 2}})"); },
     [](Payer& p) { p.player().of("activity_data")["5004202"].set("dice", 1); }, 336'000},
    {"riches_roller_spin", {},
     [](Payer& p) { beginGame(p, 5004202, R"({"wheel": 0})"); },
     [](Payer& p) { p.player().of("activity_data")["5004202"].set("wheel", 1); }, 0},
    {"riches_roller_collect_catalog", {},
     [](Payer& p) { beginGame(p, 5004202, R"({"catalog": {"shell": 1}})"); },
     [](Payer& p) { p.player().of("activity_data")["5004202"]["catalog"].set("fish", 1); }, 960'000},
    {"eggs_pick_knock", {{"pos", 1}},
     [](Payer& p) { beginGame(p, 5005302, R"({"map": [1], "secret": {"chicks": [1, 2]}})"); },
     [](Payer& p) { p.ask("test_grant", {{"5005302_token", 1}}); }, 600'000},
    {"eggs_pick_shoot", {},
     [](Payer& p) { beginGame(p, 5005302, R"({"map": [1], "act_wild": 9, "secret": {"chicks": [1, 2]}})"); },
     [](Payer& p) { p.player().of("activity_data")["5005302"].set("act_wild", 10); }, 600'000},
    {"eggs_pick_spin", {},
     [](Payer& p) { beginGame(p, 5005302, R"({"wheel_list": [{"coins": 700}], "wheel_token": 9})"); },
     [](Payer& p) { p.player().of("activity_data")["5005302"].set("wheel_token", 10); }, 700},
    {"haunt_the_house_haunt", {{"room", 1}, {"furniture", 1}, {"persons", Value::list({1, 2, 2, 99})}},
     [](Payer& p) { beginGame(p, 5005102, "{}"); },
     [](Payer& p) { p.ask("test_grant", {{"5005102_token", 1}}); }, 96'000},
    {"haunt_the_house_pick_pumpkin", {{"pumpkin", 3}, {"persons", Value::list({1})}},
     [](Payer& p) { beginGame(p, 5005102, R"({"pumpkin_list": [4], "secret": {"3": "show"}})"); },
     [](Payer& p) { p.player().of("activity_data")["5005102"].set("pumpkin_list", Value::list({3})); }, 48'000},
    {"haunt_the_house_collect_pass", Value::table(),
     [](Payer& p) { beginGame(p, 5005102, R"({"exp": 39})"); },
     [](Payer& p) { p.player().of("activity_data")["5005102"].set("exp", 40); }, 1'400'000},
    {"voduvi_ruvavur_knock", {{"pos", Value::list({0, 0})}},
     [](Payer& p) { beginGame(p, 5004602, R"({"map": [[[1, 1, 0]]], "secret": {"0_0": "coins"}})"); },
     [](Payer& p) { p.ask("test_grant", {{"5004602_token", 1}}); }, 384'000},
    {"voduvi_ruvavur_using_tool", {{"type", 2}, {"row", 0}},
     [](Payer& p) { beginGame(p, 5004602, R"({"map": [[[3, 3, 0]]], "secret": {"0_0": "coins"}})"); },
     [](Payer& p) { p.player().of("activity_data")["5004602"].set("tool_list", Value::list({0, 1})); }, 384'000},
    {"voduvi_ruvavur_collect_pass", {{"type", 1}, {"index", 1}},
     [](Payer& p) { beginGame(p, 5004602, R"({"ore_count": 3})"); },
     [](Payer& p) { p.player().of("activity_data")["5004602"].set("ore_count", 4); }, 530'000},
    {"voduvi_ruvavur_collect_catalog", {{"set", 1}},
     [](Payer& p) { beginGame(p, 5004602, R"({"catalog_point": [[1, 1, 0], [0], [0]]})"); },
     [](Payer& p) { p.player().of("activity_data")["5004602"]["catalog_point"][1].set(3, 1); }, 3'000'000},
    {"block_blast_add_block", {{"index", 1}, {"pos", Value::list({1, 7})}},
     [](Payer& p) { beginGame(p, 50081, R"({"block_list": [{"type": 11}], "hole": [[1, 1, 1, 1, 1, 1, 0, 0]]})"); },
     [](Payer& p) { p.ask("test_grant", {{"50081_token", 1}}); }, 240'000},
    {"block_blast_use_wild", {{"wild", 2}, {"way", "up"}},
     [](Payer& p) { beginGame(p, 50081, R"({"act_wild_2": 0, "hole": [[1, 1, 1, 1, 1, 1, 0, 0], [0, 0, 0, 0, 0, 0, 1, 1]]})"); },
     [](Payer& p) { p.player().of("activity_data")["50081"].set("act_wild_2", 1); }, 240'000},
    {"block_blast_is_reset", {{"reset", 1}},
     [](Payer& p) { beginGame(p, 50081, R"({"pass_score": 10})"); },
     [](Payer& p) { p.player().of("activity_data")["50081"].set("pass_score", 0); }, 0},
    {"block_blast_collect_pass", {},
     [](Payer& p) { beginGame(p, 50081, "{}"); },
     [](Payer& p) { p.player().of("activity_data")["50081"].set("level", 2); }, 1'900'000},
    {"ruri_zavude_spin", {},
     [](Payer& p) { beginGame(p, 5004102, R"({"pos": 59})"); },
     [](Payer& p) { p.ask("test_grant", {{"5004102_token", 1}}); }, 3'700'000},
    {"ruri_zavude_fireworks", {},
     [](Payer& p) { beginGame(p, 5004102, R"({"pos": 59, "rocket": 9})"); },
     [](Payer& p) { p.player().of("activity_data")["5004102"].set("rocket", 10); }, 3'700'000},
    {"ruri_zavude_hat", {{"is_close", 1}},
     [](Payer& p) { beginGame(p, 5004102, "{}"); },
     [](Payer& p) { p.player().of("activity_data")["5004102"].set("hat_disconnection", {{"lifted", 1}, {"plays", 2}}); }, 2'400'000},
    {"crack_code_guess", {{"code", "3"}},
     [](Payer& p) { beginGame(p, 5003902, R"({"map": {"3": 0}, "answer": ["?"], "secret": {"code": ["3"]}})"); },
     [](Payer& p) { p.ask("test_grant", {{"5003902_token", 1}}); }, 1'110'000},
    {"crack_code_remove", {},
     [](Payer& p) { beginGame(p, 5003902, R"({"map": {"0": 0, "1": 0}, "tool": 9, "secret": {"code": ["1"]}})"); },
     [](Payer& p) { p.player().of("activity_data")["5003902"].set("tool", 10); }, 0},
    {"crack_code_collect_marquee_reward", {},
     [](Payer& p) { beginGame(p, 5003902, "{}"); },
     [](Payer& p) { p.player().of("activity_data")["5003902"].set("marquee_info", Value::list({{{"reward", {{"coins", 700}}}}})); }, 700},
    {"fishing_frenzy_capture", {{"fish", Value::list({1, 1})}, {"act_wild", 2}},
     [](Payer& p) { beginGame(p, 5003802, "{}"); },
     [](Payer& p) { p.player().of("activity_data")["5003802"].set("blow", {{"left", 1}, {"bet", 1000}}); }, 4'388'571},
    {"fishing_frenzy_collect_chest", {{"num", 1}},
     [](Payer& p) { beginGame(p, 5003802, R"({"secret": {"shells": [{"coins": 700}]}})"); },
     [](Payer& p) { p.player().of("activity_data")["5003802"].set("chest", {{"shells", 1}, {"coins", 1}}); }, 700},
    {"fishing_frenzy_collect_pass", {{"type", 2}},
     [](Payer& p) { beginGame(p, 5003802, "{}"); },
     [](Payer& p) { p.player().of("activity_data")["5003802"].set("level", 2); }, 350'000},
    {"fishing_frenzy_reset", {},
     [](Payer& p) { beginGame(p, 5003802, R"({"cur_level": 20, "level": 20, "act_wild": 0, "act_wild_2": 0})"); },
     [](Payer& p) { p.player().of("activity_data")["5003802"].set("level", 21); }, 46'200'000, 17},
    {"wool_swipe_put_yarn_spool", json::parse(R"({"yarn": 1, "map": [[1]], "platform": [{"color": 0}]})").value,
     [](Payer& p) { beginGame(p, 5006302, R"({"practice": 0, "map": [[1]], "platform": [{"color": 0}]})"); },
     [](Payer& p) { p.ask("test_grant", {{"5006302_token", 1}}); }, 1'500'000},
    {"wool_swipe_cut_row", {},
     [](Payer& p) { beginGame(p, 5006302, R"({"practice": 0, "map": [[1]], "act_wild": 9})"); },
     [](Payer& p) { p.player().of("activity_data")["5006302"].set("act_wild", 10); }, 1'500'000},
    {"magic_merge_add_dessert", {{"type", 1}, {"map", mergeBoard(12)}},
     [](Payer& p) { beginMergeGame(p, "{}"); },
     [](Payer& p) { p.ask("test_grant", {{"50086_token", 1}}); }, 0},
    {"magic_merge_sell_dessert", {{"pos", Value::list({1, 1})}, {"way", 1}, {"map", mergeBoard(12)}},
     [](Payer& p) { beginMergeGame(p, "{}"); p.player().of("activity_data")["50086"].set("map", mergeBoard(1)); },
     [](Payer& p) { p.player().of("activity_data")["50086"].set("map", mergeBoard(12)); }, 48'000},
    {"magic_merge_collect_dessert_mission_prize",
     {{"index", 1}, {"pos_list", Value::list({Value::list({1, 1})})}, {"map", mergeBoard(12)}},
     [](Payer& p) { beginMergeGame(p, R"({"mission_info": [{"mission": [13], "prize": {"coins": 700}}, {"mission": [13]}]})"); },
     [](Payer& p) { p.player().of("activity_data")["50086"]["mission_info"][1].set("mission", Value::list({12})); }, 700},
    {"add_dessert", {{"type", 1}, {"map", mergeBoard(12)}},
     [](Payer& p) { beginMergeGame(p, "{}", 5002302); },
     [](Payer& p) { p.ask("test_grant", {{"5002302_token", 1}}); }, 0},
    {"sell_dessert", {{"pos", Value::list({1, 1})}, {"map", mergeBoard(72)}},
     [](Payer& p) { beginMergeGame(p, "{}", 5002302); },
     [](Payer& p) { p.player().of("activity_data")["5002302"].set("map", mergeBoard(72)); }, 0, 12},
    {"collect_dessert_mission_prize",
     {{"index", 1}, {"pos_list", Value::list({Value::list({1, 1})})}, {"map", mergeBoard(12)}},
     [](Payer& p) { beginMergeGame(p, R"({"mission_info": [{"mission": [13], "prize": {"coins": 700}}, {"mission": [13]}]})", 5002302); },
     [](Payer& p) { p.player().of("activity_data")["5002302"]["mission_info"][1].set("mission", Value::list({12})); }, 700},
    {"magic_merge_collect_catalog_set_reward", {{"set_id", 0}},
     [](Payer& p) { beginMergeGame(p, R"({"catalog": [[1, 1, 1, 0], [0], [0]]})"); },
     [](Payer& p) { p.player().of("activity_data")["50086"]["catalog"][1].set(4, 1); }, 12'000'000},
    {"magic_merge_collect_catalog_all_reward", {},
     [](Payer& p) { beginMergeGame(p, R"({"catalog": [[1], [1], [1]]})"); },
     [](Payer& p) { p.player().of("activity_data")["50086"].set("catalog_set_reward_collected", Value::list({1, 1, 1})); }, 36'000'000},
    {"collect_lucky_lumo_mission_prize", {{"number", 1}},
     [](Payer& p) { p.server.calendar.addTrial(50092, Clock::wall(), 60); },
     [](Payer& p) { p.player().level = 100; }, 6'000'000},
    {"collect_lucky_lumo_raffle_prize", {},
     [](Payer& p) { p.server.calendar.addTrial(50092, Clock::wall(), 60); p.player().level = 100; p.ask("keepalive"); },
     [](Payer& p) { p.player().of("activity_data")["50092"]["raffle_prize"].add({{"reward", {{"coins", 700}}}}); }, 700},
    {"collect_gift", {{"gift_id", 2}},
     [](Payer& p) { p.player().of("gift_list").add({{"gift_id", 1}, {"prize", {{"coins", 100}}}}); },
     [](Payer& p) { p.player().of("gift_list").add({{"gift_id", 2}, {"prize", {{"coins", 200}}}}); }, 200},
    {"get_reward_from_ads", {{"type", "big_win"}},
     [](Payer& p) { p.spin({{"base_win", 100'000}}); p.player().level = 3; },
     [](Payer& p) { p.spin({{"base_win", 100'000}}); }, 75'000},
    {"consume_wild_card", {{"set_id", "101"}, {"index", 8}},
     [](Payer& p) { p.player().level = 2; },
     [](Payer& p) { p.ask("test_grant", {{"wild_card", 1}}); }, 0},
    {"exchange_extra_card_prize", {},
     [](Payer& p) { p.player().level = 2; },
     [](Payer& p) { p.player().of("card_system").set("exc_count", 1); }, 1'500'000},
    {"collect_store_card", {},
     [](Payer& p) { p.ask("test_grant", {{"card", Value::list({0, 1})}}); },
     [](Payer& p) { p.player().level = 2; }, 0},
    {"buy_card_store_product", {{"index", 3}, {"num", 2}},
     [](Payer& p) { Clock::advance(60 * Days::kSeconds); p.player().of("card_system").set("store_points", 79); },
     [](Payer& p) { p.player().of("card_system").set("store_points", 80); }, 3'000'000},
    {"collect_clash_reward", {},
     [](Payer& p) { p.player().data.set("clash", {{"pk_end", Clock::wall() + 1}, {"current", 70},
                                                  {"robot_score_list", Value::list({5, 40})}}); },
     [](Payer&) { Clock::advance(1); }, 30'675'000},
    {"collect_achievement_prize", {{"ach_key", "1_1"}, {"level", 1}},
     [](Payer& p) { p.player().level = 100; p.ask("test_grant", {{"ach_exp", 50}});
                    // These 99 spins are not enough for the prize. The 901 counted in earn bring
                    // the total to 1,000, and then the same request pays 30,000,000.
                    Achievements::count(p.player(), "spins", 99); },
     [](Payer& p) { Achievements::count(p.player(), "spins", 901); }, 30'000'000},
    {"redeem_achievement_market", {{"index", 2}, {"count", 3}},
     [](Payer& p) { p.player().level = 100; p.ask("test_grant", {{"ach_token", 299}}); },
     [](Payer& p) { p.ask("test_grant", {{"ach_token", 1}}); }, 0, 300},
    {"collect_coins", {{"type", 1}}, asNew,
     [](Payer& p) { p.spin({{"base_win", 700}, {"bonus_game", {{"bonus_id", 1}}}}); }, 700},
    {"batch_spin", {{"bet", 10'000}, {"request_id", 5}},
     [](Payer& p) { p.spin({{"base_win", 0}}); p.player().coins = 9'999; },
     [](Payer& p) { p.player().coins = 10'000;
                    // Laid down rather than played with spin(), which would use the result up
                    // before the measured request. The coins equal the bet exactly: 10,000 less
                    // 10,000 plus 25,000 leaves 25,000, a gain of 15,000. With 9,999 the same
                    // request, under the same request_id, had to be refused, and that refusal must
                    // not count as its answer now.
                    p.server.lay("batch_spin", {{"list", Value::list({{{"base_win", 25'000}, {"free_game", false},
                                                                       {"bonus_game", false}}})}}); }, 15'000},
};
// clang-format on

TEST(PayingCommands, payOnceWhenDueAndAsTheReplySays)
{
    for (const Paying& row : kPaying) {
        SCOPED_TRACE(row.command);
        // A new Payer per row means a new server, player and clock, so the rows don't influence
        // one another and their order is free.
        Payer payer;
        // Sends the row's command once and checks both the change of the balances and what the
        // reply says about it. A refusal is checked the same way, with zero for both amounts.
        auto expectMove = [&](const Value& fields, double coins, double chips) {
            Player before = payer.player();
            Value reply = payer.ask(row.command, fields);
            EXPECT_EQ(payer.player().coins - before.coins, coins);
            EXPECT_EQ(payer.player().chips - before.chips, chips);
            // A batch_spin reply holds its results in a list; the amounts stand in the first,
            // which has index 1.
            if (reply["list"]) reply = reply["list"][1];
            // Commands that are not of the kind Grants report the new balance instead of the
            // amount paid, so their reply is compared with what the player now has, also when
            // nothing was paid.
            if (Command::find(row.command)->kind != Command::Grants) {
                EXPECT_EQ(reply["coins"].number(), payer.player().coins);
                return;
            }
            // Selling commands put the payment one level deeper, under sell_reward.
            Value paid = reply["sell_reward"] ? reply["sell_reward"] : reply;
            Value prize = reply["badge_bonus_prize"]; // as a reward descriptor
            // The amount is looked for under win, then in the badge prize, then under free_coins,
            // each being the default of the one before. If none is there it counts as 0, which is
            // what a refusal has to give.
            EXPECT_EQ(paid["win"].number(prize["coins"].number(reply["free_coins"].number())), coins);
            EXPECT_EQ(paid["delta_chips"].number(prize["chips"].number()), chips);
        };
        // Copied because the fields are changed below, by the flag resend for one, while the table
        // kPaying has to stay as it is.
        Value fields = row.fields.isTable() ? row.fields.deepCopy() : Value::table();
        row.tooEarly(payer);
        // The command must move nothing yet. The later payment also shows that this refused
        // attempt has not used up the right.
        expectMove(fields, 0, 0);
        row.earn(payer);
        // Runs after earn, so the player has the right and the price, and only the negative number
        // can be the cause of a refusal. Without that check a count of -1 could turn a price into
        // a gain. The rows with such a field are the chest of shells, the card store and the
        // achievement market.
        for (const char* count : {"num", "count"}) {
            if (!fields[count]) continue;
            Value negative = fields.deepCopy();
            negative.set(count, -1);
            expectMove(negative, 0, 0);
        }
        // Now the full amount is due, once. For redeem_achievement_market the 299 tokens granted
        // early and the one from earn make 300, which buys three pieces for 300 chips in all.
        expectMove(fields, row.coins, row.chips);
        // Sends the request again as a client does that has missed the answer. Nothing may move a
        // second time, even where the player could afford it: after batch_spin he has 25,000 coins
        // and the bet is 10,000.
        fields.set("resend", 1);
        expectMove(fields, 0, 0);
    }
}

TEST(PayingCommands, allHaveARow)
{
    for (const std::string& name : Command::names()) {
        Command::Kind kind = Command::find(name)->kind;
        // Only the kinds that pay need a row, and the commands defined for tests are left out.
        if ((kind != Command::Grants && kind != Command::Paid) || name.starts_with("test_")) continue;
        // Compares texts and not pointers, since name is a std::string. A new paying command fails
        // here until kPaying has a row for it.
        EXPECT_TRUE(std::ranges::count(kPaying, name, &Paying::command)) << name;
    }
}

TEST(PayingCommands, friendsTradeOnlyNormalCardsWithinTheDaysLimits)
{
    const char *ask = "request_friend_card", *send = "send_friend_card";
    // The requests build on one another, so their order matters. One card may be asked for in a
    // day, whichever friend is asked: the second request goes to friend -2 and still meets the
    // limit. Five cards may be sent: two of card 1, two of card 2 and one of card 3, after which
    // the next is refused although a duplicate of card 3 is left.
    const struct {
        const char* command;
        int uid;
        const char* set_id;
        int index;
        const char* error;
    } requests[] = {
        {ask, 9, "101", 4, "no_such_friend"},
        {ask, -1, "101", 8, "no_such_card"},
        {ask, -1, "104", 1, "no_such_card"},
        {ask, -1, "101", 0, "no_such_card"},
        {ask, -1, "101", 1, "card_owned"},
        {ask, -1, "101", 4, ""},
        {ask, -2, "101", 5, "daily_limit"},
        {send, 9, "101", 1, "no_such_friend"},
        {send, -1, "101", 7, "no_such_card"},
        {send, -1, "101", 1, ""},
        {send, -1, "101", 1, ""},
        {send, -1, "101", 1, "no_duplicate"},
        {send, -1, "101", 2, ""},
        {send, -1, "101", 2, ""},
        {send, -1, "101", 3, ""},
        {send, -1, "101", 3, "daily_limit"},
    };
    Payer payer;
    payer.player().level = 2;
    // Three copies each of cards 1, 2, 3 and 7. Card 1 can be sent twice, from 3 copies to 1, and
    // then gives no_duplicate, as the last copy stays. Card 7 has duplicates too but is refused as
    // no_such_card, so it is not the number of copies that rules it out.
    payer.player().of("card_system").set("album", {{"101", Value::list({3, 3, 3, 0, 0, 0, 3, 0})}});
    for (const auto& [command, uid, set_id, index, error] : requests) {
        Value reply = payer.ask(command, {{"uid", uid}, {"set_id", set_id}, {"index", index}});
        EXPECT_EQ(reply["error"].text(), error) << command << " " << set_id << " " << index;
    }
    Clock::advance(15);
    for (int beat = 0; beat < 2; ++beat) payer.ask("keepalive");
    // Six gifts match the accepted requests, one card asked for and five sent. The second
    // keepalive must not deliver any of them again.
    EXPECT_EQ(payer.player().of("gift_list").length(), 6);
}

TEST(PayingCommands, aChestInFreeGamesGoesByTheBookedBet)
{
    Payer payer;
    // Starts two free games from a spin at 10,000, which is thereby the booked bet.
    payer.spin({{"base_win", 0}, {"free_game", {{"free_spins", 2}}}});
    payer.server.lay(
        "batch_spin",
        {{"list", Value::list({{{"base_win", 12'000}, {"free_game", false}, {"bonus_game", false}}})}});
    // The request names a tiny bet. Measured by it, a win of 12,000 would be twelve million times
    // the stake and surely earn a chest; by the booked 10,000 it is only 1.2 times, and no chest
    // is due.
    EXPECT_FALSE(payer.ask("batch_spin", {{"bet", 0.001}})["list"][1]["fortune_chest"].exists());
}

TEST(PayingCommands, theWheelTakesTheLastCoinsAndWinsAsOftenAsItIsGreen)
{
    Payer payer;
    // Sets the balance before each turn, so that a turn never depends on what the one before has
    // won.
    auto turnWith = [&](double coins) {
        payer.player().coins = coins;
        return payer.ask("get_lowest_free_spin_coins", {{"wheel_spin", 1}});
    };
    EXPECT_TRUE(turnWith(3'000)["error"]) << "outside a theme";
    payer.ask("enter_theme", {{"theme_id", 12002}});
    // Neither an empty purse nor one that still covers a bet of 10,000 may turn the wheel.
    for (double coins : {0, 10'000}) EXPECT_TRUE(turnWith(coins)["error"]) << coins;
    int green = 0;
    for (int turn = 0; turn < 600; ++turn) {
        Value reply = turnWith(3'000), spin = reply["spin_res"];
        // A spin comes with the reply exactly when the wheel shows 1, the green field.
        ASSERT_EQ(reply["wheel_res"].number() == 1, spin.exists());
        // The 3,000 coins are gone and 300,000 are paid on every turn, green or not; if the stake
        // were left in place the balance would be 303,000. A green turn adds the win of its spin.
        ASSERT_EQ(payer.player().coins, 300'000 + spin["base_win"].number());
        ASSERT_FALSE(spin["free_game"] || spin["bonus_game"]);
        green += spin.exists();
    }
    // 180 of 600 is a share of 30 percent. The standard deviation is about 11 turns, so a margin
    // of 40 lets chance pass but not a share that is clearly different.
    EXPECT_NEAR(green, 180, 40);
}

/// With less than 150,000 coins he counts as poor.
TEST(PayingCommands, freeCoinsAreForWhoHasRunDryByPlayingAndNotForWhoRaisesHisBet)
{
    for (auto [bet, isHelped] : {std::pair(10'000, false), {100'000, true}}) {
        Payer payer;
        payer.ask("enter_theme", {{"theme_id", 1}});
        payer.server.lay("batch_spin", {{"list", Value::list({{{"base_win", 0}}})}});
        // Either spin loses its whole bet and leaves 90,000 coins, so the final balance alone
        // cannot decide. The first player had 100,000 before, already under the 150,000; the
        // second comes down from 190,000, and only he is helped.
        payer.player().coins = bet + 90'000;
        Value result = payer.ask("batch_spin", {{"bet", bet}})["list"][1];
        EXPECT_EQ(result["free_coins_due"].boolean(), isHelped);
        EXPECT_EQ(payer.ask("get_lowest_free_spin_coins")["free_coins"].exists(), isHelped);
    }
}

TEST(PayingCommands, freeCoinsStayDueAfterAnOfferHasPaidAndAVipBoostRaisesTheTimeBonus)
{
    Payer payer;
    payer.player().coins = 0;
    payer.ask("enter_theme", {{"theme_id", 1}});
    payer.ask("test_grant", {{"vboost", 1}});
    // The usual bonus of 500,000 raised by a fifth through the boost.
    EXPECT_EQ(payer.ask("collect_cash_bonus")["win"].number(), 600'000);
    // The player now has the 600,000 just collected and is no longer without coins, yet the help
    // that was due to him must still be paid, and only once.
    EXPECT_EQ(payer.ask("get_lowest_free_spin_coins")["free_coins"].number(), 300'000);
    EXPECT_TRUE(payer.ask("get_lowest_free_spin_coins")["error"]);
    // One day is exactly the length of the granted boost, so it has ended at this moment.
    Clock::advance(Days::kSeconds);
    EXPECT_EQ(payer.ask("collect_cash_bonus")["win"].number(), 500'000) << "the boost is over";
}

TEST(PayingCommands, advertsHaveTheirLimitsForADay)
{
    Payer payer;
    auto watch = [&](const char* type) { return payer.ask("get_reward_from_ads", {{"type", type}}); };
    EXPECT_TRUE(watch("theme")["error"]) << "a new player sees no adverts";
    payer.player().level = 3;
    // The second round repeats all the checks and so shows that the counters start afresh on the
    // next day.
    for (int day = 0; day < 2; ++day) {
        for (int draw = 0; draw < 11; ++draw) {
            Value reply = watch("marquee"), block = reply["advertisement"];
            // The reply names the cell that was drawn, and the prize is read from the list sent
            // along with it, so the test holds for any random result.
            Value cell = block["marquee_prize"][reply["marquee_res"]];
            EXPECT_EQ(reply["delta_chips"], cell["chips"]);
            EXPECT_EQ(reply["win"].exists(), cell["cash"].exists());
            // The count runs from 0 at the first draw to 10 at the eleventh, so a day has ten
            // draws by advert besides the free one.
            EXPECT_EQ(block["today_ads"].number(), draw) << "the first draw is no advert";
            EXPECT_EQ(reply["accumulate_reward"].exists(), draw == 3 || draw == 6 || draw == 10);
        }
        // The marquee has had its eleven draws. The other three types depend on an offer, and this
        // player has none open.
        for (const char* spent : {"marquee", "big_win", "coin_restore", "quest"})
            EXPECT_TRUE(watch(spent)["error"]) << spent;

        double rate = payer.ask("get_ads_wheel_res", {{"type", "cash_bonus"}})["ads_wheel_rate"].number();
        EXPECT_GE(rate, 1.5);
        // The rate won at the wheel holds for one collection. The second, three hours later, also
        // says is_ads but gets the plain amount, so an unused flag earns nothing.
        for (double times : {rate, 1.0}) {
            Value reply = payer.ask("collect_cash_bonus", {{"is_ads", 1}});
            EXPECT_EQ(reply["win"].number(), reply["cash_bonus"]["base_coins"].number() * times);
            Clock::advance(3 * 3600);
        }
        // The theme advert must not be stopped by the day's general count, however high, but has a
        // limit of its own: one viewing, and the next is refused.
        payer.player().of("adverts").set("today_ads", 999);
        EXPECT_FALSE(watch("theme")["error"]);
        EXPECT_TRUE(watch("theme")["error"]);
        // With the two waits of three hours above, this makes 24 hours, so the next round falls on
        // the following day.
        Clock::advance(18 * 3600);
    }
}

TEST(PayingCommands, aRunOfLossesIsOfferedBackInPartAndOffersOutlastALoginUnlessDeclined)
{
    Payer payer;
    payer.player().level = 3;
    for (int spin = 0; spin < 40; ++spin) payer.spin({{"base_win", 0}});
    // Forty lost bets of 10,000 are 400,000 coins, and a tenth of that is offered back. The reply
    // is read from replies because spin() returns nothing.
    EXPECT_EQ(payer.replies["batch_spin"]["list"][1]["lose_ads_coins"].number(), 40'000);
    payer.spin({{"base_win", 300'000}, {"bonus_game", {{"bonus_id", 1}}}});
    // Half of the 300,000 won is offered, and only when the bonus game is collected, as the win is
    // not settled before that.
    EXPECT_EQ(payer.ask("collect_coins", {{"type", 1}})["win_ads_coins"].number(), 150'000);
    // Declines the offer for the big win only. After the new login it must stay declined, while
    // the offer for the losses, which was neither taken nor declined, still pays its 40,000.
    payer.ask("get_reward_from_ads", {{"type", "big_win"}, {"close", 1}});
    payer.ask("login", {{"uuid", "phone"}});
    EXPECT_TRUE(payer.ask("get_reward_from_ads", {{"type", "big_win"}})["error"]);
    EXPECT_EQ(payer.ask("get_reward_from_ads", {{"type", "coin_restore"}})["win"].number(), 40'000);
}

TEST(PayingCommands, keepWhatIsGrantedForTheNextLogin)
{
    Payer payer;
    Value prize{{"cash", 0.5},
                {"vboost", 2},
                {"head", 7},
                {"wild_stamp", 1},
                {"stamp_list", Value::list({Value::list({3, 2})})}};
    Value reply = payer.ask("test_grant", prize);
    // Granted twice to show what adds up: two wild stamps of one make 2, and two boosts of two
    // days make four.
    payer.ask("test_grant", prize);
    Value login = payer.ask("login", {{"uuid", "phone"}});
    EXPECT_EQ(reply["win"], login["one_dollar_coins"]) << "half a dollar, doubled";
    // The entry 3, 2 in stamp_list asks for a pack of 3 with two stamps; the factor that doubles
    // the cash does not apply here.
    EXPECT_EQ(reply["pack_info"]["3"].number(), 2);
    EXPECT_EQ(login["stamp"]["wild_stamp"].number(), 2);
    // The clock has not moved since the grants, so the difference is exact.
    EXPECT_EQ(login["vip"]["vboost_end"].number() - Clock::wall(), 4 * Days::kSeconds);
    // The avatar was granted twice as well but may be listed only once.
    EXPECT_TRUE(login["avatar_list"].sameAs(Value::list({7})));
}

TEST(PayingCommands, afterAVisitWithTheClockAYearAheadNothingIsClosedAndNothingBoughtIsLost)
{
    Payer payer;
    payer.player().level = 100;
    payer.ask("test_grant", {{"vboost", 1}});
    double today = Clock::wall();
    // Both times lie one hour ahead. They are written directly, as the state a purchase would
    // leave behind.
    payer.player().data.set("double_ad_rewards", {{"bought", today + 3600}, {"end", today + 3600}});
    const std::pair<const char*, Value> daily[] = {
        {"collect_cash_bonus", Value::table()},
        {"collect_store_free_coins", Value::table()},
        {"collect_gift_link", {{"link", "gift_daily"}}},
        {"request_friend_card", {{"uid", -1}, {"set_id", "101"}, {"index", 4}}},
    };
    // Visits a year ahead, today, a year back and shortly after today. On each step back, what was
    // collected before carries a time that lies in the future, and such a record must not keep the
    // daily commands closed.
    for (double days : {365.0, 0.0, -365.0, 0.01}) {
        Clock::setWall(today + days * Days::kSeconds);
        Value login = payer.ask("login", {{"uuid", "phone"}});
        // In the first round each command must be open, in the second each must be refused because
        // it has just been used.
        for (bool isPaid : {false, true})
            for (const auto& [command, fields] : daily)
                EXPECT_EQ(payer.ask(command, fields)["error"].exists(), isPaid) << command << " " << days;
        // After the clock has been set back, an end computed in the later year would lie far off.
        // These bounds demand that the round and the season be laid out anew from the present
        // time.
        EXPECT_LE(login["challenge"]["next_round_ts"].number(), Clock::wall() + 2 * Days::kSeconds) << days;
        EXPECT_LE(login["card_system"]["next_season_ts"].number(), Clock::wall() + 90 * Days::kSeconds)
            << days;
    }
    Value login = payer.ask("login", {{"uuid", "phone"}});
    // The end is still the one from the purchase: the visit a year ahead, when the boost was long
    // over, has not deleted it, and the visits back have not prolonged it.
    EXPECT_EQ(login["vip"]["vboost_end"].number(), today + Days::kSeconds);
    EXPECT_EQ(login["advertisement"]["purchase_flag"].number(), 1);
    // The last visit is 0.01 days after the start, that is 864 seconds, so the hour that was
    // bought is still running and must be reported.
    EXPECT_EQ(login["advertisement"]["double_reward_buff"].number(), today + 3600);
}

TEST(PayingCommands, anEventsDayPaysOnceAlsoAfterAVisitWithTheClockDaysAhead)
{
    Payer payer;
    payer.player().level = 100;
    // Nine days cover all the visits below, which go up to day 6, so a refusal cannot come from
    // the event being over.
    payer.server.calendar.addTrial(kSignIn, Clock::wall(), 9 * Days::kSeconds);
    double today = Clock::wall();
    // Days 0 and 5 pay on the first visit and are refused on return. Day 1 is visited only after
    // day 5 and pays all the same, so the server has to remember each day paid and not just the
    // latest.
    constexpr std::pair<int, bool> kVisits[] = {{0, true}, {5, true},  {0, false},
                                                {1, true}, {5, false}, {6, true}};
    for (auto [day, isPaid] : kVisits) {
        // Sets the clock to a point counted from the fixed start, so it can go back as well as
        // forward; the login then lets the server take up the new day.
        Clock::setWall(today + day * Days::kSeconds);
        payer.ask("login", {{"uuid", "phone"}});
        EXPECT_EQ(payer.ask("collect_activity", {{"id", kSignIn}})["error"].exists(), !isPaid) << day;
    }
}

} // namespace
