/*
 * Describes the code guessing to the shared mini game code and carries its three moves to the
 * server and back. The stored state keeps the server's symbols; getActData makes a copy in which
 * they are key numbers from 1, which the screen works with. A request turns a number into its
 * symbol and goes out through a claim, whose reply arrives in one of the response methods and is
 * passed on as an event. The flag bRemotePreUpdate is raised by a guess and holds back the
 * server's mark for one guide step until the screen has shown that step.
 */
#include "src/Systems/Activity/Activities/FatherMiniGame/FatherActController.h"

#include "rules/FatherMiniGame/CodeKeypad.h"
#include "rules/Games.h"
#include "src/Common/Feature.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Activities/FatherMiniGame/FatherMainDialog.h"

namespace {

using CodeKeypad::NumberCharMap;

const Feature<FatherActController> codeFeature;
const CardStampChallengeConfig::Game codeStamps(Games::kFatherMiniGame.id, {"crack_code_guess"});

MiniGameDescriptor describeCodeGuessing()
{
    auto game = MiniGameDescriptor::tokenBoard(Games::kFatherMiniGame, "father_mini_game", "FATHER_MINI_GAME",
                                               "Father_Mini_Game");
    game.ACT_OVER_TIME_KEY = "FATHER_ACT_OVER_TIME_5003902";
    game.keptFields = {"marquee_reward_list"};
    game.missing.cost = 0;
    game.guideForm = MiniGameDescriptor::GuideForm::Bits;
    game.guideMaxStep = 5;
    game.linkedGuideSteps = {{2, 1}};
    game.choiceClearsNewMark = false;
    // The same pairs of name and outline as in FatherActConfig::ChooseLevelTitleColor. Neither
    // list reads the other, so a colour changed in one place stays as it was in the other.
    game.levelColours = {{Color::hex(0xFFE08A), Color::hex(0x5A2E0A)},
                         {Color::hex(0xA8FFB0), Color::hex(0x0C4A2A)},
                         {Color::hex(0x9ADCFF), Color::hex(0x123A6A)},
                         {Color::hex(0xFFB8E0), Color::hex(0x5A1450)}};
    // The screen asks for these by key, for example createSpine("openDoor", ...), so a key renamed
    // here has to be renamed there too.
    game.spines = {{"token_light", {.path = "commonEffect/sidebar_booster_spine/spine", .isShared = true}},
                   {"answerLight", {"main/zjm", "animation", 0}},
                   {"keyCodeRefresh", {"main/zjm_shuzi", "animation", 0, false}},
                   {"openDoor", {"main/zjm_men", "animation", 10, false}},
                   {"keyCardRecv", {"main/zjm_shuaka", "animation", 0, false}},
                   {"lpmRecv", {"main/zjm_jbk", "animation", 0, false}},
                   {"tokenRecv", {"main/zjm_daoju_js", "animation", 0, false}},
                   {"spotLight", {"main/deng", "animation", 0}},
                   {"removeItem", {"main/zjm_djsx", "animation", 0, false}},
                   {"collectLevel_1", {"collect/jltc_1_4", "animation", 1, false}},
                   {"collectLevel_2", {"collect/jltc_5_8", "animation", 1, false}},
                   {"collectRound", {"collect/djtc", "animation", 1, false}}};
    // A marquee prize that waits to be collected counts as something left to do.
    game.hasMore = [](const Value& state) { return !state["marquee_info"].empty(); };
    return game;
}

} // namespace

FatherActController::FatherActController() : MiniGameController(describeCodeGuessing())
{
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<FatherMainDialog>(*this, data); },
        {{"key_right.png", "Each key is one guess. Find all symbols of the code to open the safe."},
         {"key_warm.png", "An orange key is wrong, but one that touches its side is still to be found."},
         {"tool.png", "Wrong guesses earn a stethoscope, which rules out three keys for free."}});
}

// --- Symbols and numbers ---

Value FatherActController::getNumberByChar(std::string_view symbol)
{
    // The length is checked first because find would also match an empty text, at place 0, or a
    // run of neighbouring symbols. Places count from 0 and numbers from 1, so "0", the first
    // symbol, gives 1.
    size_t place = symbol.size() == 1 ? NumberCharMap.find(symbol) : std::string_view::npos;
    return place == std::string_view::npos ? Value() : Value(place + 1);
}

std::string FatherActController::getCharByNumber(int number)
{
    bool isKnown = number >= 1 && number <= std::ssize(NumberCharMap);
    return std::string(1, NumberCharMap[isKnown ? number - 1 : 0]);
}

Value FatherActController::getActData() const
{
    Value data = MiniGameController::getActData(), map = Value::table(), answer = Value::table();
    // A mark whose symbol is not in the alphabet is left out of the copy.
    for (const auto& [symbol, mark] : data["map"].fields())
        if (Value number = getNumberByChar(symbol.toText())) map.set(number, mark);
    // Stops at the first place without an entry. A place still to find has an entry that is no
    // symbol, so it stays in the count but gets a null number.
    for (int place = 1; Value symbol = data["answer"][place]; ++place)
        answer.set(place, getNumberByChar(symbol.toText()));
    data.set("map", map);
    data.set("answer", answer);
    // Without a gold symbol this falls back to "0", which is number 1 and a real key. Whoever
    // reads it must first check that the state has `marquee_answer`.
    data.set("marquee_answer", getNumberByChar(data["marquee_answer"].toText("0")));
    return data;
}

Value FatherActController::getMarqueeRewardResult() const
{
    // Callers test for empty() and index the result, so a missing entry becomes an empty table.
    Value waiting = state()["marquee_info"];
    return waiting.isTable() ? waiting : Value::table();
}

// --- Moves ---

void FatherActController::requestGuessCode(int number, Once<Prize> answered)
{
    // One bit for each guide step: the first two are seen, the third is not.
    constexpr int kBeforeFirstGuess = 0b011;
    if (getUserGuideRemoteValue() == kBeforeFirstGuess) bRemotePreUpdate = true;
    guess_.send({{"code", getCharByNumber(number)}}, std::move(answered));
}

void FatherActController::responseGuessCode(const Value& reply)
{
    // A refused guess pushes no event.
    if (tellReply(reply)) EventCenter::pushEvent(eventName("ON_GUESS_CODE"));
}

void FatherActController::responseRemoveWrongChoice(const Value& reply) const
{
    if (!tellReply(reply)) return;
    Value numbers = Value::table();
    for (const Value& symbol : reply["wrong_answer_list"].list()) numbers.add(getNumberByChar(symbol.text()));
    EventCenter::pushEvent(eventName("ON_EXCLUDE_WRONG_ANSWER"), numbers);
}

void FatherActController::responseCollectMarqueeReward(const Value& reply) const
{
    // After a refusal the waiting prizes are dropped from the local state, so the marquee finds
    // nothing to run for. The event is pushed in both cases, unlike those of the other two moves.
    if (!tellReply(reply)) state().set("marquee_info", Value::table());
    EventCenter::pushEvent(eventName("ON_COLLECT_MARQUEE_REWARD"), reply);
}

// --- Guide ---

bool FatherActController::hasSeenGuide(int step) const
{
    constexpr int kAfterFirstGuess = 3;
    // Overrules the stored mark for this one step, and only while the flag is up;
    // clearRemotePreUpdate ends that.
    if (step == kAfterFirstGuess && bRemotePreUpdate) return false;
    return MiniGameController::hasSeenGuide(step);
}
