/*
 * Describes the brick game to the mini-game framework, sends its requests to the server and passes
 * the replies on as events. Knocks go through a queue, since several can be under way at once, and
 * are matched to their replies by place and by the knocks left. Tools, challenge prizes and museum
 * sets have a claim each; what was sent stays in a member until the reply, so that the event can
 * repeat it. These replies and those to knocks meet in onGameReply, which pushes the event without
 * the game's state.
 */
#include "src/Systems/Activity/Activities/LaborMiniGame2025/LaborActController.h"

#include "rules/Games.h"
#include "rules/LaborMiniGame2025/MineWall.h"
#include "rules/MiniGame/GameLevels.h"
#include "src/Common/Feature.h"
#include "src/Event/EventCenter.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Activities/LaborMiniGame2025/LaborCollectionDialog.h"
#include "src/Systems/Activity/Activities/LaborMiniGame2025/LaborMainDialog.h"

namespace {

const Feature<LaborActController> laborFeature;
const CardStampChallengeConfig::Game laborStamps(Games::kLaborMiniGame2025.id,
                                                 {LaborActController::kKnockCommand});

MiniGameDescriptor describeMine()
{
    const std::string popups = "Labor_Mini_Game_2025";
    auto game = MiniGameDescriptor::framework(Games::kLaborMiniGame2025, "labor_mini_game_2025",
                                              "LABOR_MINI_GAME_2025", popups);
    game.ACT_OVER_TIME_KEY = "LABOR_ACT_OVER_TIME_5004602";
    game.UNLOCK_LEVEL = game.LEVEL_MINIMUM = 20;
    game.keptFields = {"target_list", "catalog_reward", "catalog_point", "mm_token_booster_list"};
    game.missing.cost = 0;
    game.readsAbType = true;
    game.abType = 0;
    game.guideForm = MiniGameDescriptor::GuideForm::Bits;
    game.guideMaxStep = 11;
    // LaborMainDialog::showGuide asks for steps 3, 6 and 10 but never for 4, 7 or 11, so the
    // second step of a pair is reached only through this link.
    game.linkedGuideSteps = {{3, 4}, {6, 7}, {10, 11}};
    game.popupNameEnum.insert({{"TOKEN_SALE_DIALOG", popups + "_TokenSaleDialog"},
                               {"CHIPS_BUY_TOKEN_DIALOG", popups + "_ConverseTokenDialog"},
                               {"COLLECT_LEVEL_DIALOG", popups + "_ChallengeCollectDialog"},
                               {"COLLECT_ROUND_DIALOG", popups + "_ChallengeFinalDialog"},
                               {"CATALOG_DIALOG", popups + "_CollectionDialog"},
                               {"REPLAY_DIALOG", popups + "_ReplayDialog"}});
    game.catalogTitle = "MINER'S MUSEUM";
    game.promo.button_label = "START DIGGING";
    // The order gives the sets their numbers, counted from 1. showGuide also takes the number of
    // sets from here.
    game.catalogSetNames = {"LOST BY MINERS", "BURIED TREASURE", "RARE STONES"};
    game.spines = {{"token_light", {"sidebar/token"}},
                   {"pickaxeDig", {"mainDialog/gaozi"}},
                   {"brickCrash_1", {"mainDialog/tukuai", "animation", 1, false}},
                   {"brickCrash_2", {"mainDialog/zhuankuai", "animation", 1, false}},
                   {"brickCrash_3", {"mainDialog/zhuankuai", "animation", 1, false}},
                   {"bombBrick", {"mainDialog/zhadan", "animation", 1, false}},
                   {"drillTool", {"mainDialog/zuantou"}},
                   {"bombMan", {"mainDialog/zhadanren"}},
                   {"challengeUnitUnlock", {"challenge/select", "animation", 1}}};
    // Works on the state it is handed and not on the controller's. Either a prize that is due or a
    // tool that can still be used is enough.
    game.hasMore = [](const Value& state) {
        MineWall wall{state};
        return GameLevels::isDue(state, wall.reachedLevels()) || wall.canUseTools();
    };
    return game;
}

} // namespace

LaborActController::LaborActController() : MiniGameController(describeMine())
{
    // Knock replies need a handler of their own, because the queue has to be fed by hand. The
    // claims are given the controller and their command when they are built.
    on(kKnockCommand, &LaborActController::onReceiveKnockBrick);
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<LaborMainDialog>(*this, data); },
        {{"pickaxe.png", "Dig through earth and bricks. Ore lies in veins, so dig beside what you find!"},
         {"drill.png", "Drills clear a row, bomb men throw five bombs, and powder blows up all around it."},
         {"ore_1.png", "Ore wins the challenge's prizes, and relics fill the museum."}});
    addDialog("CATALOG_DIALOG",
              [this](const Value& data) { return std::make_shared<LaborCollectionDialog>(*this, data); });
}

void LaborActController::reset()
{
    // Knocks still under way belong to the state that is being dropped, so the queue is emptied
    // with it.
    MiniGameController::reset();
    knocks_.clear();
}

void LaborActController::playSound(std::string_view name) const
{
    Jukebox::playMusic(name, {.resPath = "activities/labor_mini_game_2025/sounds/"});
}

// --- Requests ---

void LaborActController::requestKnockBrick(int row, int column, int left, Once<Prize> answered)
{
    // The place also indexes the map when the reply is checked, so a bad one stops here, before
    // anything is queued.
    if (row < 0 || row >= MineWall::kRows || column < 0 || column >= MineWall::kColumns) return;
    // Knocks at one brick share their position, so the knocks left decide. A brick that takes 3 is
    // tapped twice: the requests carry left = 2 and left = 1, and a reply whose map shows 2 fits
    // only the first. When the reply has no such cell there is nothing to compare, and it is
    // accepted.
    knocks_.send({{"pos", Value::list({row, column})}}, std::move(answered),
                 [this, row, column, left](const Value& reply) {
                     MineWall told{reply["activity_data"][std::to_string(getActId())]};
                     return !told.cell(row, column) || told.knocksLeft(row, column) == left;
                 });
}

void LaborActController::requestUsingTool(int toolType, int drillRow, Once<Prize> answered)
{
    // Built afresh each time, so that the row of an earlier drill does not stay for a bomb man.
    // The reply's event reads this member, so it must not change while a request is under way.
    usingTool_ = {{"type", toolType}};
    if (toolType == MineWall::kDrill) usingTool_.set("row", drillRow);
    tool_.send(usingTool_, std::move(answered));
}

void LaborActController::requestCollectChallenge(int collectType, int collectIndex, Once<Prize> answered)
{
    // For any other type the index is sent empty, whatever the caller passed.
    challengeIndex_ = collectType == GameLevels::kCollectOne ? Value(collectIndex) : Value();
    challenge_.send({{"type", collectType}, {"index", challengeIndex_}}, std::move(answered));
}

void LaborActController::requestCollectCollection(int setIndex, Once<Prize> answered)
{
    collectionSet_ = setIndex;
    collection_.send({{"set", setIndex}}, std::move(answered));
}

// --- Replies ---

void LaborActController::onReceiveKnockBrick(const Value& reply)
{
    // A knock without state is told as an error first, but still goes to the queue, which has to
    // settle the request that waits for it.
    if (!reply.has("activity_data")) EventCenter::pushEvent(eventName("ON_KNOCK_ERROR"), reply);
    knocks_.receive(reply);
}

void LaborActController::onGameReply(const Value& reply, const char* event, const Value& extra) const
{
    if (!tellReply(reply)) return Balance::getInstance().refresh(); // which also brings the state
    // The caller reads the same reply after the event, for its hits and prizes, so the fields are
    // changed on a deep copy. The game's entry is blanked there, and an extra field replaces one
    // of the same name.
    Value told = reply.deepCopy();
    told["activity_data"].set(std::to_string(getActId()), {});
    for (const auto& [name, value] : extra.fields()) told.set(name, value);
    EventCenter::pushEvent(eventName(event), told);
}

void LaborActController::onReceiveInboxExpiredData(const Value& reply)
{
    EventCenter::pushEvent(eventName("ON_COLLECT_MAIL"), reply);
}
