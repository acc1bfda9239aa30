/*
 * Plays the way to a prize many times, each time with another mishap around the decisive tap, and
 * demands the same coins at the end. A row of kPayingFeatures gives the way, the button and the
 * final balance; a row of kMishaps gives what is done just before and after the tap. The
 * parameterized test joins the two into a text of steps, one to a line, and play() carries them
 * out, a few by itself and the others through the Scenario. Each mishap gets a new Scenario, so
 * that no prize is carried over from the one before.
 */
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/scene/Stage.h"
#include "platform/sdk/Sdk.h"
#include "src/Systems/Community/FaceBook/FaceBookControl.h"
#include "src/Systems/Lobby/LobbyControl.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

#include <gtest/gtest.h>

#include <cstring>

namespace {

/// How a player comes from the lobby to the button of a feature that pays.
struct PayingFeature {
    // Fills the "%s" of a mishap, so it has to be the name under which the button's request is
    // sent. It is also part of the test's name, where GoogleTest takes only letters, digits and
    // underscores.
    const char* command;
    const char* reach; // with a start of its own, if the player needs more than a new one has
    const char* button;
    const char* afterwards; // taps that a prize asks for
    // Counted from the 10000000 of a new player: collect_gift pays 70000 and ends at 10070000.
    // Paid twice it would be 10140000 and lost it would be 10000000, so one exact number tells
    // both errors.
    double coins;           // of the player in the end
};

// The steps are parted by '\n'. JSON stands in raw literals to keep its quotes bare, but there
// '\n' would be a backslash and an n, so the line breaks belong in the ordinary literals next to
// them. Where a row sets a level or an event, it does so ahead of a start of its own.
const PayingFeature kPayingFeatures[] = {
    {"collect_cash_bonus", "", "bonus_place.time_bonus.root.btn_collect",
     "step 4\ntap cash_bonus.root.btn_collect", 10'500'000},
    {"collect_store_free_coins", "tap buy_btn_2", "free_coins.btn_collect", "step 2\nback", 10'900'000},
    {"collect_store", "buy 5", "pay_btn",
     "step 1\ntap collect_node.btn\nuntil 5 popup ChargeBonusDialog\nstep 1\nback", 32'500'000},
    {"get_reward_from_ads",
     "level 25\nadverts\nstart\nuntil 10 shown play_btn\ntap play_btn\n"
     "until 15 shown icon_ad_common\nstep 1\ntap icon_ad_common.root.enter_btn\nseed 1",
     "ad_btn", "until 12 shown ad_btn.idle\nback", 10'450'000},
    {"collect_gift_link", "link gift_welcome\nuntil 3 popup gift_link", "btn_node.btn", "", 10'500'000},
    {"collect_facebook_reward", "connect\nstep 1\ntap sign_in_btn\nuntil 5 popup facebook_new_popup",
     "btn_play.btn", "", 11'000'000},
    {"collect_fortune_chest",
     "visit 1\nuntil 10 rest\n"
     R"(answer batch_spin {"list":[{"base_win":5500000,"free_game":null,"bonus_game":null}]})"
     "\ntap spin_btn\nuntil 30 popup fortune_chest_collect",
     "open_btn", "step 6\ntap btn_collect", 16'200'000},
    {"collect_badge_bonus_game",
     "level 25\n"
     R"(badges {"game_prize": {"coins": 500000}})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nuntil 10 shown theme_12002\nvisit 12002\n"
     "until 20 rest\ntap icon_badge.root.btn_play\nuntil 5 popup badge_theme_main\nstep 1\ntap btn_badge\n"
     "step 1\ntap pick_node.btn_play\nuntil 5 popup badge_pick_win",
     "btn_collect", "until 9 gone badge_pick\nstep 1\nback\nstep 1\nback", 10'500'000},
    {"collect_inbox_expired_prize", "mail\ntap inbox_node.btn_main\nuntil 3 shown mail_2",
     "mail_1.mail_item.root.collect_node.btn", "until 3 gone mail_2\nback", 10'300'000},
    {"collect_gift", "mail\ntap inbox_node.btn_main\nuntil 3 shown mail_2",
     "mail_2.mail_item.root.collect_node.btn", "until 3 gone mail_2\nback", 10'070'000},
    {"collect_activity",
     "level 2\nevent beer_sign\nstart\nuntil 10 shown play_btn\ntap "
     "play_btn\n"
     "until 10 popup beer_sign_popup",
     "collect_node.btn", "", 10600000},
    {"collect_activity",
     "level 100\nevent totem_deal_2025\nstart\nuntil 10 shown play_btn\n"
     "tap play_btn\nsettle 20\npurchase succeed\nbuy 401160110\nuntil 10 popup ChargeBonusDialog\nstep 1\n"
     "back\nopen totem_deal_2025\nuntil 5 popup Totem_Deal_2025_RuleDialog\nstep 1\nback\nstep 1\n"
     "tap offer.btn_main.btn\nstep 2\nclose\nstep 1\npopup Totem_Deal_2025_RespinCollectDialog",
     "collect_node.btn", "", 2'773'600'000},
    {"collect_holiday_sale",
     "level 100\nevent shell_bounty\nstart\nuntil 10 shown play_btn\ntap "
     "play_btn\n"
     "settle 20\nopen shell_bounty\nuntil 5 popup shell_bounty",
     "level_1.level_row.root.Node_PurchaseRoot.Node_Purchase.btn", "step 5\nback", 13'000'000},
    {"buy_holiday_store",
     "level 100\nevent veterans_day_shop\nstart\nuntil 10 shown play_btn\n"
     "tap play_btn\nsettle 20\nopen veterans_day_shop\nuntil 5 popup veterans_day_shop",
     "good_1.root.btn_buy", "step 3\nback", 19'000'000},
    {"collect_csc_pass",
     "level 100\nevent card_stamp_challenge\nstart\nuntil 10 shown play_btn\n"
     "tap play_btn\nsettle 20\nopen card_stamp_challenge\nuntil 5 popup card_stamp_challenge",
     "level_1.level.root.free.btn", "step 3\nback", 13'000'000},
    {"collect_jump_the_cake_bubble_prize",
     "level 100\nevent 5007804\n"
     R"(cake {"guide": 1, "bubble_prize": [{"coins": 50000}]})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 20\nopen 5007804\n"
     "until 5 popup Act_5007804_PromoDialog\nstep 1\ntap gifts.collect_node.btn",
     "root.collect_node.btn", "step 4\ntap btn_close\nstep 1", 10'050'000},
    {"bingo_painting_collect_prize",
     "level 100\nevent bingo_and_painting\nstart\nuntil 10 shown play_btn\n"
     "tap play_btn\nuntil 20 popup bingo_and_painting_ad\nstep 1\nback\nsettle 20\nopen bingo_and_painting\n"
     "until 5 popup bingo_and_painting_main\nstep 3",
     "line_1.line.btn", "step 3\nback", 25'000'000},
    {"collect_spring_festival_prize",
     "level 100\nevent 5006102\nstart\nuntil 10 shown play_btn\ntap "
     "play_btn\n"
     "settle 20\nopen 5006102",
     "place_0.btn", "step 4\nclose", 10'400'000},
    {"turkey_sorting_guess",
     "level 100\nevent 5002202\n"
     R"(game 5002202 {"chosen_multi": 10, "item_list": [1, 2, 3], "secret": {"order": [1, 3, 2]}})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 20\n"
     R"(set user.activity_guide.ts {"s1": 1, "s2": 1, "s3": 1})"
     "\nopen 5002202",
     "check_node.btn", "step 3\nclose", 10'120'000},
    {"matching_loves_matching",
     "level 100\nevent 5006002\n"
     R"(game 5006002 {"chosen_multi": 10, "guide_once": 1, "map": [[[2, 1], [2, 0], [3, 0], [3, 0]]]})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 20\nopen 5006002",
     "cell_1_2.btn", "step 3\nclose", 10'240'000},
    {"circus_journey_spin",
     "level 100\nevent 5004902\n"
     R"(game 5004902 {"guide_once": 9, "cells": ["win", "win", "win", "win", "win", "win"]})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nuntil 20 popup "
     "Circus_Carnival_Game_TipDialog\nclose\n"
     "step 2\nsettle 20\nopen 5004902",
     "die.btn", "step 4\nclose", 10'960'000},
    {"package_tracker_cut",
     "level 100\nevent 5005402\n"
     R"(game 5005402 {"chosen_multi": 10, "guide_once": 5, "map": [[[1, 0, 1]]], "secret": {"1_1": ""}})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 20\nopen 5005402",
     "cell_1_1.btn", "step 4\ntap collect_node.btn\nstep 4\nclose", 11'500'000},
    {"magic_merge_sell_dessert",
     "level 100\nevent 50086\n"
     R"(game 50086 {"chosen_multi": 10, "guide_once": 3, "mission_info": [], )"
     R"("map": [[12, 1, 1, 1, 1, 1], [0, 0, 0, 0, 0, 0], )"
     R"([0, 0, 0, 0, 0, 0], [0, 0, 0, 0, 0, 0], [0, 0, 0, 0, 0, 0], [0, 0, 0, 0, 0, 0], [0, 0, 0, 0, 0, 0]]})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 20\nopen 50086\nstep 1\ntap cell_1_1.btn",
     "info.main_node.btn", "step 4\nclose", 10'048'000},
    {"sell_dessert",
     "level 100\nevent 5002302\n"
     R"(game 5002302 {"chosen_multi": 10, "guide_once": 3, "mission_info": [], )"
     R"("map": [[12, 1, 1, 1, 1, 1], [0, 0, 0, 0, 0, 0], )"
     R"([0, 0, 0, 0, 0, 0], [0, 0, 0, 0, 0, 0], [0, 0, 0, 0, 0, 0], [0, 0, 0, 0, 0, 0], [0, 0, 0, 0, 0, 0]]})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 20\nopen 5002302\nstep 1\ntap cell_1_1.btn",
     "info.main_node.btn", "step 4\nclose", 10'048'000},
    {"riches_roller_roll",
     "level 100\nevent 5004202\n"
     R"(game 5004202 {"guide_once": 15, "chance": {"8": 9}})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 20\nopen 5004202",
     "choice.side_1", "step 6\nclose", 10'336'000},
    {"haunt_the_house_pick_pumpkin",
     "level 100\nevent 5005102\n"
     R"(game 5005102 {"chosen_multi": 10, "guide_once": 5, "pumpkin_list": [3], "secret": {"3": "show"}})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 20\nopen 5005102",
     "pumpkin_3.btn", "step 3\nback", 10'240'000},
    {"fishing_frenzy_collect_pass",
     "level 100\nevent 5003802\n"
     R"(game 5003802 {"chosen_multi": 10, "level": 2})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 20\n"
     R"(set user.activity_guide.ff {"s1": 1, "s2": 1, "s3": 1, "s4": 1, "s5": 1})"
     "\nopen 5003802\nstep 1\ntap pass.btn",
     "collect_node.btn", "step 4\nclose", 10'350'000},
    {"voduvi_ruvavur_knock",
     "level 100\nevent 5004602\n"
     R"(game 5004602 {"chosen_multi": 10, "guide_once": 2047, "map": [[[1, 1, 0]]], "secret": {"0_0": "coins"}})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 20\nopen 5004602",
     "cell_1_1.btn", "step 4\nclose", 10'384'000},
    {"block_blast_collect_pass",
     "level 100\nevent 50081\n"
     R"(game 50081 {"chosen_multi": 10, "level": 2, "pass_score": 45, "best_score": 1})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 20\n"
     R"(set user.activity_guide.bb {"s1": 1, "s2": 1, "s3": 1})"
     "\nopen 50081\nstep 1\ntap goal.btn",
     "level_1.btn_collect", "step 1\ntap collect_node.btn\nstep 4\nclose", 11'900'000},
    {"wool_swipe_put_yarn_spool",
     "level 100\nevent 5006302\n"
     R"(game 5006302 {"chosen_multi": 10, "cur_level": 8, )"
     R"("total_color": [{"color": 1, "left": 1}], "map": [[2, 1, 1, 1]]})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 20\nset user.activity_guide.ws.s1 2\nopen "
     "5006302",
     "spool_1.btn", "step 4\nclose", 10'096'000},
    {"tools_matching_eliminate",
     "level 100\nevent 5001802\n"
     R"(game 5001802 {"chosen_multi": 10, "deal": 7, "map": [1, 1]})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 20\nset user.activity_guide.ltm.s1 1\nopen "
     "5001802\nstep 1.5\ntap tile_1.btn",
     "tile_2.btn", "step 4\ntap collect_node.btn\nstep 4\nclose", 19'580'000},
    {"words_game_get_cookie",
     "level 100\nevent 5004302\n"
     R"(game 5004302 {"chosen_multi": 10, "guide_once": 2, )"
     R"("map": {"rows": [{"word": "A", "color": 1, "filled": [0]}]}})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 20\nopen 5004302",
     "choice_1.btn", "step 4\ntap collect_node.btn\nstep 4\nclose", 11'367'200},
    {"wish_hotel_play_detective",
     "level 100\nevent 5005702\n"
     R"(game 5005702 {"chosen_multi": 10, "door": [["detective", 2]], "box": [[7, 0]], "secret": {"jewel": 7}})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 20\nopen 5005702\nstep 1.5\ntap root.btn_next",
     "case_1.btn", "step 4\ntap collect_node.btn\nstep 4\nclose", 11'440'000},
    {"beer_bingo_bash_collect_pass",
     "level 100\nevent 5004802\n"
     R"(game 5004802 {"chosen_multi": 10, "guide_once": 255, "bingo_count": 1})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 20\nopen 5004802\nstep 1\ntap challenge.btn",
     "level_1.btn_collect", "step 1\ntap collect_node.btn\nstep 4\nclose", 11'400'000},
    {"coin_dozer_collect_pass",
     "level 100\nevent 5005502\n"
     R"(game 5005502 {"chosen_multi": 10, "guide_once": 31, "points": 12, "board": {}})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 20\nopen 5005502\nstep 1\ntap challenge.btn",
     "level_1.btn_collect", "step 1\ntap collect_node.btn\nstep 4\nclose", 13'400'000},
    {"genie_treasure_choose",
     "level 100\nevent 50071\n"
     R"(game 50071 {"staff": 5, "guide_once": 9, "level": 1, "secret": {"lamps": [1, 2, 3]}})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 20\nopen 50071",
     "lamps.cell_1_1.btn", "step 4\nclose", 10'480'000},
    {"eggs_pick_knock",
     "level 100\nevent 5005302\n"
     R"(game 5005302 {"chosen_multi": 10, "guide_once": 511, "map": [1], "secret": {"chicks": [1, 2]}})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 20\nopen 5005302",
     "egg_1.btn", "step 4\nclose", 10'600'000},
    {"ruri_zavude_spin",
     "level 100\nevent 5004102\n"
     R"(game 5004102 {"chosen_multi": 10, "guide_once": 3, "map": {"coins": [1, 2, 3, 4, 5, 6]}})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 20\nopen 5004102",
     "wheel.btn", "step 6\nclose", 10'600'000},
    {"crack_code_guess",
     "level 100\nevent 5003902\n"
     R"(game 5003902 {"chosen_multi": 10, "guide_once": 31, "map": {"0": 0}, "answer": ["?", "?"], )"
     R"("secret": {"code": ["0", "1"]}})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 20\nopen 5003902",
     "cell_1_1.btn", "step 4\nclose", 10'120'000},
    {"collect_lucky_lumo_mission_prize",
     "level 100\nevent lucky_lumo\nstart\nuntil 10 shown play_btn\n"
     "tap play_btn\nsettle 20\nset user.activity_guide.lq.s1 3\nopen lucky_lumo\nstep 1\n"
     "tap mission_1.root.collect_node.btn\nuntil 3 popup lucky_lumo_collect_gift",
     "collect_node.btn", "step 4\nclose", 16'000'000},
    {"collect_expired_jp_boost",
     "ticket 0.1 -60\nstart\nuntil 10 shown play_btn\ntap play_btn\n"
     "until 5 shown theme_12002\npopup theme_jackpot_boost_popup",
     "ticket_1.expired.btn_collect", "until 5 hidden ticket_1.expired.btn_collect\nback", 47'500'000},
    {"get_reward_from_ads",
     "adverts\npush update_ads_setting {\"user_ads_type\":1}\npopup ad_free_coins\nadvert succeed",
     "btn_watch", "step 1", 10'300'000},
    {"redeem_achievement_market",
     "level 100\nachievements {\"token\": 100}\nstart\nuntil 10 shown "
     "play_btn\n"
     "tap play_btn\nsettle 20\npopup achievement_store_collect_dialog {\"index\": 1}",
     "store_collect.root.btn_node.btn", "", 40'000'000},
    {"collect_achievement_prize",
     "level 100\nachievements {\"total_exp\": 55, \"guide\": 5}\nstart\n"
     "until 10 shown play_btn\ntap play_btn\nsettle 20\npopup achievement_main",
     "achieve_1_2.root.btn_parent1.btn", "step 6\ntap close_btn", 40'000'000},
    {"collect_store_card",
     R"(cards {"stored": [1, 0, 0], "guides": true})"
     "\nlevel 2\nstart\nuntil 10 shown play_btn\ntap play_btn\n"
     "until 5 shown theme_12002\npopup CollectionStoredDialog",
     "btn_open.btn", "until 20 gone collection_stored_pack", 10'000'000},
    {"consume_wild_card",
     R"(cards {"count": 7, "wild": 1, "guides": true})"
     "\nlevel 2\nstart\nuntil 10 shown play_btn\ntap play_btn\n"
     "until 5 shown theme_12002\npopup collection_wild_use_popup\nstep 1\ntap slot_8.card.btn",
     "node_confirm.btn", "until 20 shown collection_collect_set\nuntil 20 gone collection_collect_set",
     13'600'000},
    {"buy_card_store_product",
     "clock 1772000000\nlevel 2\ncards {\"points\": 50}\nstart\n"
     "until 10 shown play_btn\ntap play_btn\nsettle 20\npopup CollectionShop",
     "item_3.root.btn_buy", "step 3\nback", 11'500'000},
    {"collect_clash_reward",
     "event clash\n"
     R"(clash 20 70 40 {"cha_end": 1})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 15\nuntil 30 popup "
     "big_guy_clash_collect_reward_popup",
     "collect_node.btn", "", 5'227'000'000},
    {"collect_holiday_pass",
     "level 2\nevent beer_pass\n"
     R"(pass beer_pass {"tokens": 100})"
     "\nstart\nuntil 10 shown play_btn\ntap play_btn\nsettle 15\npopup beer_pass\nstep 2",
     "free_prize_1.kong_btn", "until 6 shown free_prize_1.gou\nback", 10150000},
    {"get_lowest_free_spin_coins", "coins 0\nvisit 1\nuntil 10 rest\npopup lowest_free\nstep 6",
     "collect_btn.btn", "", 300'000},
};

/// What goes wrong around the tap on the button. "%s" is the command.
struct Mishap {
    // Played after the way to the button and just ahead of the tap. When it is empty the network
    // behaves, and the test then allows no enter_lobby beyond the one at login.
    const char* before;
    const char* after = "";
    // Set where the prize can be relied on to appear, and only then are the afterwards taps
    // played. Elsewhere its dialog may be closed, late or missing, and a tap on it could fail the
    // test.
    bool showsPrize = false;
};

// The first row is the undisturbed run. A row that gives only before gets an empty after and a
// false showsPrize from the defaults of the struct.
const Mishap kMishaps[] = {
    {"", "", true},
    {"twice %s", "", true},
    {"silence %s"},
    {"late %s 15"},
    {"late %s 2", "close"},          // the dialog ends before the reply
    {"", "step 0.6\nclose"},         // and before its last button
    {"late %s 2", "lobby\nvisit 1"}, // a balance that holds the prize overtakes the reply
    {"late %s 2", "line down\nline up"},
    {"spoil %s 1"},
    {"spoil %s 2"},
    {"spoil %s 3"},
    {"spoil %s 4"},
};

// Carries out the steps line by line. "connect", "mail", "lobby" and "close" are words of this
// function and act on the game's controllers or the server directly; they match as whole lines
// only. The rest goes to the Scenario. Where a part of the joined text is empty a blank line
// arises, which has to count as no step at all. A failed step ends this call but not the test,
// since a fatal failure leaves just the function it stands in.
void play(Scenario& scenario, const std::string& steps)
{
    for (const std::string& step : split(steps, '\n')) {
        if (step == "connect") {
            FaceBookControl::getInstance().connect();
        } else if (step == "mail") {
            // Both rows that use this word find two letters: mail_1 with 300000 coins and mail_2
            // with 70000. Each row takes only its own, so they end at 10300000 and 10070000.
            scenario.server().change([](Player& player) {
                player.of("inbox_expired_prize")
                    .set("5004804", {{"prize", {{"coins", 300'000}, {"chips", 5}}}});
                player.of("gift_list").add({{"gift_id", 1}, {"prize", {{"coins", 70'000}, {"bucks", 0.5}}}});
            });
        } else if (step == "lobby") {
            LobbyControl::getInstance().initScene("LobbyScene", false);
        } else if (step == "close") {
            // With no dialog open this does nothing, so the test can play "close" after any
            // feature, whether its dialog is still there or not.
            for (const auto& dialog : PopupController::getInstance().openDialogs()) dialog->hide();
        } else {
            // playLine() reports a step that fails by throwing. Caught here, it becomes a failure
            // that names the step, and the SCOPED_TRACE of the caller adds the mishap.
            try {
                scenario.playLine(step);
            } catch (const std::exception& error) {
                FAIL() << step << ": " << error.what();
            }
        }
    }
}

struct PayingFeatures : testing::TestWithParam<PayingFeature> {
    // The destructor runs also when a fatal failure has cut the test short. The SDKs are installed
    // by kind outside the fixture, so what is left in these two could otherwise be met by the next
    // test.
    ~PayingFeatures() override
    {
        for (Sdk::Kind kind : {Sdk::Kind::SignIn, Sdk::Kind::Attribution}) Sdk::install(kind, nullptr);
    }
};

TEST_P(PayingFeatures, leaveThePlayerWithWhatTheServerHas)
{
    const PayingFeature& feature = GetParam();
    for (const Mishap& mishap : kMishaps) {
        std::string before = replaceAll(mishap.before, "%s", feature.command);
        SCOPED_TRACE(before + ", then " + mishap.after);
        // The fixture's destructor comes only after the last mishap. Between two of them the
        // sign-in is taken out here, before the new Scenario is built, so that the last pass
        // leaves no account behind.
        Sdk::install(Sdk::Kind::SignIn, nullptr);
        Scenario scenario(Files::temporaryFolder("paying"));
        // A row with a start of its own is known by the line "start" between two line breaks, so
        // something has to precede it, as "level 2" does. A row that began with "start" would be
        // taken for one without and be started twice. The others get the start of a new player
        // here, with a platform account.
        if (!std::strstr(feature.reach, "\nstart\n"))
            play(scenario,
                 "start\nuntil 10 shown play_btn\ntap play_btn\nuntil 5 shown theme_12002\naccount fb 7");
        // The mishap is set up after the way to the button, so that it strikes the request of this
        // tap and none made earlier. For collect_gift_link with "late %s 2" and "close" the steps
        // become: link gift_welcome, until 3 popup gift_link, step 1, late collect_gift_link 2,
        // tap btn_node.btn, close.
        play(scenario, std::string(feature.reach) + "\nstep 1\n" + before + "\ntap " + feature.button + "\n" +
                           mishap.after);
        if (mishap.showsPrize) play(scenario, std::string(feature.afterwards) + "\nuntil 5 popup none");
        // The 17 has to outlast the longest delay in kMishaps, the 15 of "late %s 15", so that the
        // late reply has arrived before the dialogs are closed.
        play(scenario, "step 17\nclose\nstep 1\nclose"); // a prize that was not flown is told once more
        // A value may be wrong and yet make sense. The next login brings the right one.
        if (before.starts_with("spoil")) play(scenario, "quit\nstart");
        play(scenario, format("until 10 coins %.0f", feature.coins));
        // Asked twice: first with time to settle, then once more three seconds later, when a late
        // correction or a second payment would show.
        play(scenario, "until 5 owned\nstep 3\nexpect owned");
        // Holds for the two rows with an empty before: the plain run and the dialog closed after
        // 0.6 seconds. The login's own request is named first; any other enter_lobby would mean
        // that the client fetched its balance anew though no reply was lost.
        if (*mishap.before == 0)
            play(scenario, R"(expect sent enter_lobby {"from":"login"})"
                           "\nexpect unsent enter_lobby");
    }
}

// A TEST_F on the parameterized fixture runs once and has no row, so GetParam() can't be called in
// it. Both parts share one Scenario: the second goes on from the 10500000 coins of the first.
TEST_F(PayingFeatures, areNotUndoneByAnOlderBalanceOrPaidAgainAfterARetry)
{
    Scenario scenario(Files::temporaryFolder("paying"));
    play(scenario,
         "start\nuntil 10 shown play_btn\ntap play_btn\nuntil 5 shown theme_12002\nvisit 1\nuntil 10 rest");
    // enter_lobby is answered after 2.9 seconds, but the gift is taken after about one. The reply
    // can thus hold the balance from before the gift, and the nine seconds let it arrive before
    // the comparison.
    play(scenario, "late enter_lobby 2.9\ntap lobby_node.enter_btn\nlink gift_welcome\nstep 1\ntap "
                   "btn_node.btn\nuntil 9 coins 10500000\nstep 9\nexpect owned");

    // The reply is held back for 13 seconds, yet after 12 the 500000 coins have to be there, which
    // takes a second request. The link to bonus_thanks comes while the dialog of gift_daily is
    // still to be answered, so it has to wait its turn.
    play(scenario, "link gift_daily\nstep 1\nlink bonus_thanks\nlate collect_gift_link 13\ntap "
                   "btn_node.btn\nstep 12\nexpect coins 11000000");
    // Now 14 seconds have gone by and the reply held back for 13 is in as well. Had it been paid
    // too, the balance would be 11500000.
    play(scenario, "step 2\nexpect coins 11000000");
    play(scenario, "until 9 sent check_gift_link {\"link\":\"bonus_thanks\"}");
}

// The index keeps the names apart, since a command may stand in two rows: counted from zero, rows
// 10 and 11 become collect_activity_10 and collect_activity_11. A row put in the middle renames
// the tests after it.
INSTANTIATE_TEST_SUITE_P(, PayingFeatures, testing::ValuesIn(kPayingFeatures),
                         [](const auto& row) { return format("%s_%zu", row.param.command, row.index); });

} // namespace
