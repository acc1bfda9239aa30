/*
 * Ties the word game to the shared mini-game framework and adds what is its own: a request for a
 * pack, the handling of its reply, and the pictures of the letters. The constructor passes on the
 * descriptor and installs a board that builds a WordsMainDialog for this controller. A pack is
 * asked for through cookie_, whose reply handler sends the activity blocks on in two parts with an
 * event between them. The cheat waits in a member for the next request, while the list of new
 * plates lives in libMM's tables, which is why its two methods can be static.
 */
#include "src/Systems/Activity/Activities/WordsMiniGame/WordsMiniGameController.h"

#include "engine/core/Text.h"
#include "rules/Games.h"
#include "src/Common/Feature.h"
#include "src/Config/Config.h"
#include "src/Event/EventCenter.h"
#include "src/Model/libMM.h"
#include "src/Ports/Services.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Activities/WordsMiniGame/WordsMainDialog.h"
#include "src/Systems/Activity/Activities/WordsMiniGame/WordsMiniGameConfig.h"

namespace {

const Feature<WordsMiniGameController> wordsFeature;
const KeptBlock wordsPass{"activity_data." + std::to_string(Games::kWordsMiniGame.pass),
                          {.wholeIn = {"words_game_get_cookie"}}};
const CardStampChallengeConfig::Game wordsStamps(Games::kWordsMiniGame.id, {"words_game_get_cookie"});

constexpr const char* kNewCharsKey = "words_mini_game_new_char_list";

MiniGameDescriptor describeWordGame()
{
    auto game = MiniGameDescriptor::framework(Games::kWordsMiniGame, "words_mini_game", "WORDS_MINI_GAME",
                                              "Words_Mini_Game");
    game.readsAbType = true;
    game.popupNameEnum.insert({{"TOKEN_SALE_DIALOG", "Words_Mini_Game_TokenSaleDialog"},
                               {"CHOOSE_LEVEL_DIALOG", "Words_Mini_Game_ChooseLevelDialog"},
                               {"COLLECT_LEVEL_DIALOG", "Words_Mini_Game_CollectLevelDialog"},
                               {"COLLECT_ROUND_DIALOG", "Words_Mini_Game_CollectRoundDialog"},
                               {"REPLAY_DIALOG", "Words_Mini_Game_ReplayDialog"},
                               {"CHIPS_BUY_TOKEN_DIALOG", "Words_Mini_Game_ChipsBuyTokenDialog"},
                               {"CONVERT_DIALOG", "Words_Mini_Game_ConvertDialog"}});
    game.afterChoice = "CHOOSE_LEVEL_DIALOG";
    game.closesEventsCenter = MiniGameDescriptor::ClosesCenter::AfterChoice;
    game.spines = {{"token_light", {"token_fx"}},
                   {"new_tag", {"3new", "new_idle", 0}},
                   {"start_tips_fx", {"start_tips_fx", "change_fx", 10, false}},
                   {"mainfx", {"mainfx", "receive", 100, false}}};
    return game;
}

} // namespace

WordsMiniGameController::WordsMiniGameController() : MiniGameController(describeWordGame())
{
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<WordsMainDialog>(*this, data); },
        {{"pack_2.png", "Open packs of cookies. Letter and color must match. Each word pays coins."},
         {"jar.png", "Spare cookies go into the jar. A full jar bakes one that you need."},
         {"pack_3.png", "The star pack always fits. Fill the tray to win the level's prize."}});
}

// The game does not unlock while the service says that rookieRichesRushCtl is available.
bool WordsMiniGameController::checkExtraUnlockConditions() const
{
    return !Services::isTrue("rookieRichesRushCtl.isAvailable");
}

void WordsMiniGameController::requestGetCookie(int pack_type, Once<Prize> answered)
{
    // Taken out and emptied in one go, so a cheat serves one request at most. Outside debug mode
    // it is used up as well, but an empty value is sent in its place.
    Value cheat = std::exchange(cheat_, {});
    cookie_.send({{"pack_type", pack_type}, {"cheat_list", Config::appDebugMode ? cheat : Value()}},
                 std::move(answered));
}

void WordsMiniGameController::responseGetCookie(const Value& reply) const
{
    std::string key = std::to_string(getActId());
    Value own = Value::table(), others = Value::table();
    // With id 12, the blocks 12 and 30 are split into own (12) and others (30), so that the event
    // can go out between the two.
    for (const auto& [id, block] : reply["activity_data"].fields()) (id == key ? own : others).set(id, block);
    tellReply({{"activity_data", own}});
    EventCenter::pushEvent(eventName("ON_GET_COOKIE"), reply);
    tellReply({{"activity_data", others}});
}

std::string WordsMiniGameController::getCharPath(char letter, int64_t color)
{
    using WordsMiniGameConfig::Char;
    // Colours count from 1 and the array from 0; the range is checked before the array is read.
    // 'D' in colour 2 is at index 2 of its string, which gives 02_03.png.
    size_t place =
        color >= 1 && color <= std::ssize(Char) ? Char[color - 1].find(letter) : std::string_view::npos;
    // This ends after one more call because the first colour has an 'A'. Without that letter in
    // its string, the call would repeat itself endlessly.
    if (place == std::string_view::npos) return getCharPath('A', 1);
    return format("#activities/words_mini_game/textures/char/%02d_%02zu.png", static_cast<int>(color),
                  place + 1);
}

Value WordsMiniGameController::getNewCharList()
{
    return libMM::getTableForKey(kNewCharsKey);
}

void WordsMiniGameController::setNewCharList(const Value& list)
{
    // A value that is no table empties the stored list.
    libMM::setTableForKey(kNewCharsKey, list.isTable() ? list : Value::table());
}
