/*
 * Describes the haunted house to the shared mini-game code, sends the player's moves and takes in
 * the replies. Each move goes out through its own Claim, whose reply comes back to the matching
 * receive method; that passes it to tellReply and then does what is special to the move, such as
 * pushing an event. The remaining methods answer questions from the stored state, or split
 * winnings into parts for display.
 */
#include "src/Systems/Activity/Activities/HauntTheHouseMiniGame2025/HauntTheHouseController.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "rules/Games.h"
#include "rules/HauntTheHouseMiniGame2025/HauntedHouse.h"
#include "src/Common/Feature.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Activities/HauntTheHouseMiniGame2025/HauntTheHouseCandyDialog.h"
#include "src/Systems/Activity/Activities/HauntTheHouseMiniGame2025/HauntTheHouseMainDialog.h"

#include <cmath>

namespace {

const Feature<HauntTheHouseController> hauntTheHouseFeature;
const CardStampChallengeConfig::Game hauntTheHouseStamps(Games::kHauntTheHouseMiniGame2025.id,
                                                         {"haunt_the_house_haunt"});

// Runs before the controller's base exists, as its argument, so nothing here may use the
// controller. That is why hasMore gets the state passed in.
MiniGameDescriptor describeHauntedHouse()
{
    auto game = MiniGameDescriptor::arcade(Games::kHauntTheHouseMiniGame2025,
                                           "haunt_the_house_mini_game_2025", "HAUNT_THE_HOUSE_2025");
    game.storing = MiniGameDescriptor::Storing::Deep;
    game.wholeFields = {"pumpkin_list"};
    game.tokenIcon = "mode_icon.png";
    game.guideForm = MiniGameDescriptor::GuideForm::Value;
    game.guideMaxStep = 5;
    game.popupNameEnum.insert({{"COLLECT_LEVEL_DIALOG", game.name + "_collect_all"},
                               {"COLLECT_ROUND_DIALOG", game.name + "_final_rewards"},
                               {"REPLAY_DIALOG", game.name + "_replay"},
                               {"CHIPS_BUY_TOKEN_DIALOG", game.name + "_buy_token"},
                               {"CATALOG_DIALOG", game.name + "_candy"},
                               {"COLLECT_SET_DIALOG", game.name + "_set_complete"},
                               {"COLLECT_CATALOG_DIALOG", game.name + "_catalog_complete"}});
    game.downloadsFirst = true;
    game.yieldsToChooser = true;
    game.music = "ghost_bgm";
    game.spines = {{"token_light", {"chest/spine"}},
                   {"header_token", {"main/Lgame_zjm", "2_token", 10000, false}},
                   {"buff_shiny", {"main/zjm_icon_shiny"}},
                   {"ghost_play_a", {"main/g_a", "animation", -1, false}},
                   {"ghost_play_b", {"main/g_b", "animation", -1, false}},
                   {"ghost_play_c", {"main/g_c", "animation", -1, false}}};
    game.hasMore = [](const Value& state) {
        return GameLevels::isDue(state, HauntedHouse::reachedLevels(state));
    };
    return game;
}

} // namespace

HauntTheHouseController::HauntTheHouseController() : MiniGameController(describeHauntedHouse())
{
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<HauntTheHouseMainDialog>(*this, data); },
        {{"hero.png", "Tap furniture that glows. Your ghost scares the guests beside it!"},
         {"exp.png", "Scared guests pay coins and fill the bar. Each full bar wins a prize."},
         {"pumpkin.png", "Pick pumpkins for candies, a wider reach or a show that scares the whole house."}});
    // The same key has its popup name in popupNameEnum above.
    addDialog("CATALOG_DIALOG",
              [this](const Value& data) { return std::make_shared<HauntTheHouseCandyDialog>(*this, data); });
}

// --- Moves ---

void HauntTheHouseController::sendCollectHalloweenThriller(const Value& data, Once<Prize> answered)
{
    haunt_.send(data, std::move(answered));
}

void HauntTheHouseController::sendOpenPumpkin(const Value& data, Once<Prize> answered)
{
    pumpkin_.send(data, std::move(answered));
}

void HauntTheHouseController::sendCollectPass(Once<Prize> answered)
{
    pass_.send({}, std::move(answered));
}

void HauntTheHouseController::receiveHaunt(const Value& reply)
{
    tellReply(reply);
    Keeper::take("", {{"card_system", reply["pass_level_reward"]["card_system"]}});
    // Pushed last, after the reply and its cards have been taken in.
    EventCenter::pushEvent(eventName("ON_COLLECT_HAUNT"), reply);
}

void HauntTheHouseController::receivePumpkin(const Value& reply)
{
    Value block = reply["activity_data"][std::to_string(ACTIVITY_TYPE)];
    // A reply without the list means that no pumpkin is left. Unless the stored list is emptied,
    // the picked pumpkin would stay in the house.
    if (tellReply(reply) && !block.has("pumpkin_list")) state().set("pumpkin_list", {});
}

void HauntTheHouseController::receivePass(const Value& reply)
{
    tellReply(reply);
    if (reply["delta_pass"].number() > 0) EventCenter::pushEvent(eventName("COLLECT_PASS_TOKEN"));
}

// --- State ---

int HauntTheHouseController::getDueLevels() const
{
    // The current level is itself still to be collected, hence the 1: at level 3 with 4 reached,
    // levels 3 and 4 are due. With only 2 reached the result is 0.
    return std::max(0, HauntedHouse::reachedLevels(state()) - getCurLevel() + 1);
}

bool HauntTheHouseController::isMaxBuffExp() const
{
    return state()["buff_exp"].number() >= HauntedHouse::kMaxBuffExp;
}

bool HauntTheHouseController::isMaxBuffScope() const
{
    return state()["buff_scope"].number() >= HauntedHouse::kMaxBuffScope;
}

std::string HauntTheHouseController::getCatalogPicture(int set, int piece) const
{
    // Pictures are numbered through all sets. If the first two sets hold 9 and 6 candies, piece 2
    // of set 3 is 9 + 6 + 2 = 17.
    int number = piece;
    for (int before = 1; before < set; ++before) number += HauntedHouse::kCandiesInSet.at(before - 1);
    return getPicturePath(format("candy/%d.png", number));
}

/// The client writes `guide_once`, and the server tells the others.
bool HauntTheHouseController::hasSeenGuide(int step) const
{
    // Steps are cumulative: a field at 3 covers steps 1 to 3, and the field that is furthest along
    // decides.
    return std::ranges::any_of(std::array{"guide", "guide2", "guide_once"},
                               [&](const char* field) { return state()[field].number() >= step; });
}

// --- What a haunt has won ---

std::vector<double> HauntTheHouseController::getAllocateRewardsList(double win, int guests)
{
    if (win <= 0 || guests <= 0) return {};
    // A single guest still gives two parts, and eight give five.
    int parts = std::clamp(guests, 2, 5);
    std::vector<double> list(parts, std::floor(win / parts));
    // The last part takes what rounding down left over, so the sum stays exact: 1000 for three
    // guests becomes 333, 333 and 334.
    list.back() = win - list.front() * (parts - 1);
    return list;
}

// Shares the total out evenly, with the remainder going to random places, and then pushes equal
// parts one apart. 12 starts as three 2s and two 3s. Zero or less gives five zeros.
std::vector<int> HauntTheHouseController::splitExpIntoFiveParts(int totalExp)
{
    constexpr int kParts = 5;
    Random& random = Random::shared();
    std::vector<int> parts(kParts), order{0, 1, 2, 3, 4};
    if (totalExp <= 0) return parts;
    for (int i = kParts - 1; i > 0; --i) std::swap(order[i], order[random.whole(0, i)]);
    for (int i = 0; i < kParts; ++i) parts[order[i]] = totalExp / kParts + (i < totalExp % kParts);
    for (int i = 0; i < kParts; ++i)
        for (int j = i + 1; j < kParts; ++j) {
            // Whatever one part gains the other loses, so the sum holds. Pairs of zeros are left
            // alone, which keeps every part from falling below zero.
            if (parts[i] != parts[j] || parts[i] == 0) continue;
            int way = random.chance(0.5) ? 1 : -1;
            parts[i] += way;
            parts[j] -= way;
        }
    return parts;
}

void HauntTheHouseController::playSound(std::string_view name)
{
    if (name == "guest_scare") {
        // Whole seconds are compared: after a scare at 10.2, one at 11.9 is dropped and one at
        // 12.0 is heard. Many guests can be scared at once, and other sounds are not held back.
        if (std::floor(Clock::now()) - scareHeardAt_ < 2) return;
        scareHeardAt_ = std::floor(Clock::now());
    }
    playMusic(name);
}
