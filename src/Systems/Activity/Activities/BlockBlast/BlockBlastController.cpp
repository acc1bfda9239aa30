/*
 * Connects the block puzzle to its requests, stored state and screens. The senders for blocks,
 * wilds, resets and prizes share one path: the reply goes to storeBoard(), which checks the
 * resulting board and fetches the state anew if it doesn't hold together. The leaderboard has its
 * own request and is kept in ranking_, outside the game's state. The rest derives values for the
 * screens from the state, apart from the block colour, which is stored on its own under a key.
 */
#include "src/Systems/Activity/Activities/BlockBlast/BlockBlastController.h"

#include "engine/core/Random.h"
#include "rules/Games.h"
#include "rules/MiniGame/CatalogRound.h"
#include "src/Common/Feature.h"
#include "src/Event/EventCenter.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/Activities/BlockBlast/BlockBlastCatalogDialog.h"
#include "src/Systems/Activity/Activities/BlockBlast/BlockBlastConfig.h"
#include "src/Systems/Activity/Activities/BlockBlast/BlockBlastMainDialog.h"
#include "src/Systems/Activity/Activities/BlockBlast/BlockBlastNotices.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseRankDialog.h"

namespace {

const Feature<BlockBlastController> blockBlastFeature;
const CardStampChallengeConfig::Game blockStamps(Games::kBlockBlast.id, {"block_blast_add_block"});

// Holds the index of the colour, from 1; -1 is read when nothing is stored.
constexpr const char* kBlockColorKey = "50081_block_color";

MiniGameDescriptor describeBlockPuzzle()
{
    auto game = MiniGameDescriptor::arcade(Games::kBlockBlast, "block_blast", "BLOCK_BLAST");
    game.storing = MiniGameDescriptor::Storing::Deep;
    game.wholeFields = {"block_list", "hole", "pass_level_reward", "catalog_set", "catalog_grand"};
    game.downloadsFirst = true;
    game.musicOutlastsDialogs = false;
    game.popupNameEnum.insert({{"CHIPS_BUY_TOKEN_DIALOG", "block_blast_token_converse"},
                               {"CONVERT_DIALOG", "block_blast_coin_conversion"},
                               {"TOKEN_SALE_DIALOG", "block_blast_sale"},
                               {"COLLECT_LEVEL_DIALOG", "block_blast_collect_all"},
                               {"COLLECT_ROUND_DIALOG", "block_blast_collect_final"},
                               {"BOARD_DIALOG", "block_blast_replay"},
                               {"RECORD_DIALOG", "block_blast_new_record"},
                               {"RANK_DIALOG", "block_blast_rank"},
                               {"CATALOG_DIALOG", "block_blast_illustrated"},
                               {"CATALOG_PAGE_DIALOG", "block_blast_illustrated_set"},
                               {"COLLECT_SET_DIALOG", "block_blast_illustrated_set_complete"},
                               {"COLLECT_CATALOG_DIALOG", "block_blast_illustrated_complete"}});
    game.hasCatalog("JEWEL CASE", {"GEMS", "HEIRLOOMS", "TREASURES", "CHARMS"});
    game.spines = {{"new_tag", {"commonEffect/new/spine", "new_idle", 1, true, false, true}},
                   {"ji_li", {"B_Board/disk_vfx_jl", "lz1"}},
                   {"ratio_jump_boll", {"F_illustratedCollectAll/kuang", "ani_za", 1, false}},
                   {"remove_block", {"B_Board/disk_vfx_remove_x4", "blue", 1, false}},
                   {"wild_light", {"B_Board/disk_vfx_zg"}},
                   {"use_magnet", {"B_Board/disk_vfx_magnet", "fly_center", 1, false, true}},
                   {"lion_hand", {"commonEffect/lion_hand/gonghuixiaoshou", "idle", 101, true, false, true}},
                   {"board_diffusion", {"B_Board/qipan", "animation", 101, false}},
                   {"buff_boll", {"B_Board/buff", "animation", -1, false}},
                   {"score_fly_end_boll", {"B_Main/ani4", "animation", 101, false}}};
    game.hasMore = [](const Value& state) { return state["level"].number() > GameLevels::next(state); };
    return game;
}

} // namespace

// Sets up one request object per kind of move, then the ranking and the login handler, and last
// the screens. The handlers capture this, so they rely on the controller staying alive while they
// can be called.
BlockBlastController::BlockBlastController()
    : MiniGameController(describeBlockPuzzle()),
      add_(*this, "block_blast_add_block",
           [this](const Value& reply) {
               storeBoard(reply);
               // Pushed after storing, so that listeners find the new board in the state.
               EventCenter::pushEvent(eventName("ADD_BLOCK"), reply);
           }),
      wild_(*this, "block_blast_use_wild", [this](const Value& reply) { storeBoard(reply); }),
      reset_(
          *this, "block_blast_is_reset", [this](const Value& reply) { storeBoard(reply); },
          Refusal::unlessEmpty),
      collect_(*this, "block_blast_collect_pass", [this](const Value& reply) { storeBoard(reply); })
{
    onGranted("block_blast_get_pass_ranking", &BlockBlastController::onSendGetPassRanking,
              Refusal::unlessEmpty);
    on("login", [this](const Value&) {
        // A login fetches the leaderboard only while the activity still has time left.
        if (ActivityCenterControl::getInstance().getActivityLeftTime(getActivityName()) > 0)
            requestGetPassRanking();
    });
    installScreens();
}

// --- Moves ---

void BlockBlastController::sendAddBlock(int index, BlockBoard::Place corner, Once<Prize> answered)
{
    // The position goes out as a list with the row first, then the column.
    add_.send({{"index", index}, {"pos", Value::list({corner.row, corner.column})}}, std::move(answered));
}

void BlockBlastController::sendUseFan(Once<Prize> answered)
{
    // Fan and magnet share one request and differ by this number: 1 is the fan, 2 the magnet,
    // which also needs its way.
    wild_.send({{"wild", 1}}, std::move(answered));
}

void BlockBlastController::sendUseMagnet(std::string_view way, Once<Prize> answered)
{
    wild_.send({{"wild", 2}, {"way", way}}, std::move(answered));
}

void BlockBlastController::sendIsReset(bool isNewBoard, Once<Prize> answered)
{
    // Both answers to the question are sent: 1 starts a new board, 0 declines it.
    reset_.send({{"reset", isNewBoard ? 1 : 0}}, std::move(answered));
}

void BlockBlastController::sendCollectPassPrize(Once<Prize> answered)
{
    collect_.send({}, std::move(answered));
}

// Tells whether a fan would be wasted: true when each offered block has the same type after a turn
// as before. One block that changes is enough for false, and so is a list with fewer than kOffered
// blocks.
bool BlockBlastController::isUseFanAllUnChangeBlock() const
{
    int unchanged = 0;
    for (const Value& block : state()["block_list"].list())
        unchanged += BlockBoard::turned(block["type"].integer()) == block["type"].integer();
    return unchanged == BlockBoard::kOffered;
}

/// A board that a reply has damaged is fetched anew.
void BlockBlastController::storeBoard(const Value& reply) const
{
    // Comes first, because the checks below look at the state and not at the reply.
    tellReply(reply);
    Value hole = state()["hole"];
    // Reads the board and writes it out again. Whatever BlockBoard can't represent is lost on the
    // way, so a difference shows that the stored value is no proper board.
    bool isSound = BlockBoard(hole).toValue().sameAs(hole);
    // Each offered block must have a type with cells. The blocks count from 1, and a single bad
    // one is enough for a refresh.
    for (int index = 1; index <= BlockBoard::kOffered; ++index)
        isSound &= !BlockBoard::cellsOf(state()["block_list"][index]["type"].integer()).empty();
    if (!isSound) Balance::getInstance().refresh();
}

// --- Colour ---

std::string BlockBlastController::getCurBlockColor() const
{
    using BlockBlastConfig::blockColors;
    int color = static_cast<int>(libMM::getIntegerForKey(kBlockColorKey, -1));
    // Catches both a missing index and one outside the list. The new choice is saved at once, so
    // later calls return the same colour until refreshCurBlockColor() changes it.
    if (color < 1 || color > std::ssize(blockColors)) {
        color = static_cast<int>(Random::shared().whole(1, std::ssize(blockColors)));
        libMM::setIntegerForKey(kBlockColorKey, color);
    }
    return blockColors.at(color - 1);
}

void BlockBlastController::refreshCurBlockColor() const
{
    int64_t count = std::ssize(BlockBlastConfig::blockColors);
    int64_t old = libMM::getIntegerForKey(kBlockColorKey, -1);
    bool isKnown = old >= 1 && old <= count;
    // Steps on by 1 to count - 1 places around the circle, so the old colour can't come again.
    // With 4 colours, old 3 and a step of 2: (3 - 1 + 2) % 4 + 1 = 1. The - 1 and + 1 convert
    // between indices from 1 and the remainder from 0. Without a valid old colour all of them are
    // open.
    int64_t next = isKnown ? (old - 1 + Random::shared().whole(1, count - 1)) % count + 1
                           : Random::shared().whole(1, count);
    libMM::setIntegerForKey(kBlockColorKey, static_cast<double>(next));
}

// --- Pass ---

Value BlockBlastController::getWaitingCollectPassRewardList() const
{
    Value waiting = Value::table();
    // The level in the state is still being played, so only those below it can wait. At level 4
    // with flags 1, 0, 0 the prizes of levels 2 and 3 are returned. The second limit keeps the
    // loop within the levels that have prizes.
    for (int level = 1; level < state()["level"].number() && level <= getMaxLevel(); ++level)
        if (state()["collect_flag"][level] == 0) waiting.add(getLevelPrize(level));
    return waiting;
}

// Puts the rewards of several prizes into one sum, reward by reward; an empty list gives empty
// rewards.
Rewards BlockBlastController::mergePrize(const Value& reward_list)
{
    Rewards sum;
    for (const Value& prize : reward_list.list())
        for (const Reward& reward : Rewards::described(prize)) sum.add(reward);
    return sum;
}

// --- Leaderboard ---

void BlockBlastController::requestGetPassRanking(bool isOperateUser, Once<> answered)
{
    Value fields = Value::table();
    if (isOperateUser) fields.set("debug_saved", 1);
    rankingRequest_.send("block_blast_get_pass_ranking", fields, std::move(answered));
}

// Empties the leaderboard too, which the base class doesn't know of. The next ranking then has no
// former focus to be compared with.
void BlockBlastController::reset()
{
    MiniGameController::reset();
    ranking_ = old_focus = Value::table();
}

void BlockBlastController::onSendGetPassRanking(const Value& reply)
{
    // Must be taken before ranking_ is replaced, as it keeps the focus of the previous ranking.
    old_focus = ranking_["focus"].isTable() ? ranking_["focus"] : Value::table();
    ranking_ = Value::table();
    // A field that is missing or no table becomes an empty one, so readers of ranking_ can rely on
    // both. The copies keep it independent of the reply.
    for (const char* field : {"leader_board", "focus"})
        ranking_.set(field, reply[field].isTable() ? reply[field].deepCopy() : Value::table());
    // By now ranking_ is complete, so whoever waits for the request or the event reads the new
    // places.
    rankingRequest_.finish();
    EventCenter::pushEvent(eventName("REFRESH_RANK"));
}

Value BlockBlastController::getRankRewardConfig() const
{
    Value prizes = Value::table();
    // The config is shared and constant, so each prize is copied before it is passed on. The order
    // stays that of the bands.
    for (const Value& prize : BlockBlastConfig::rankRewardConfig)
        prizes.add(PrizeDataGenerator::getCommonCoins(prize.deepCopy(), state()));
    return prizes;
}

// --- Catalogue ---

int BlockBlastController::getJewelsRedPointCount() const
{
    // Adds up the unseen pieces of all sets for the red point; sets and pieces both count from 1.
    int unseen = 0;
    for (int set = 1; const Value& pieces : getCatalogSets().list()) {
        for (int piece = 1; pieces[piece]; ++piece) unseen += isUnSeePiece(set, piece);
        ++set;
    }
    return unseen;
}

double BlockBlastController::getCardMul() const
{
    // A state without a round counts as round 1.
    return CatalogRound::prizeFactor(state()["catalog_round"].integer(1));
}

// --- Screens ---

void BlockBlastController::installScreens()
{
    // The factories run later, whenever a screen is opened. std::ref keeps bind_front from copying
    // the controller, so the notices work on this one.
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<BlockBlastMainDialog>(*this, data); },
        {{"hero.png", "Drag blocks onto the board. Each costs tokens. Full rows and columns burst!"},
         {"chest.png", "Every block earns points, and several lines at once many more. They win the prizes."},
         {"fan.png",
          "Burst jewels, fans and magnets to win them. A fan turns your blocks, a magnet pulls all."}});
    addDialog("CATALOG_DIALOG",
              [this](const Value& data) { return std::make_shared<BlockBlastCatalogDialog>(*this, data); });
    addDialog(
        "RANK_DIALOG", [this](const Value& data) { return createRankDialog(data); }, "pass_common");
    addDialog("BOARD_DIALOG", std::bind_front(BlockBlastNotices::board, std::ref(*this)));
    addDialog("RECORD_DIALOG", std::bind_front(BlockBlastNotices::record, std::ref(*this)));
    addDialog("GUIDE_DIALOG", std::bind_front(BlockBlastNotices::guide, std::ref(*this)));
}

std::shared_ptr<CreatorNode> BlockBlastController::createRankDialog(const Value& data) const
{
    // Works on a copy, so the caller's data stays as it was; data that is no table starts from
    // empty options.
    Value options = data.isTable() ? data.deepCopy() : Value::table(), ends = Value::table();
    options.set("score_picture", getPicturePath("trophy.png"));
    // Gives the last place of each band: 1, 3 and 50 stand for place 1, places 2 to 3 and 4 to 50,
    // and the final band runs from 51. The prizes must have as many entries, in the same order.
    for (int place : BlockBlastConfig::rankPrizeLayout) ends.add(place);
    options.set("rank_prize_layout", ends);
    // The dialog gets a copy of the ranking, so a newer reply doesn't change it while it is open.
    return std::make_shared<BaseRankDialog>(
        getActivityName(), Value{{"rank_info", ranking_.deepCopy()}, {"rank_prize", getRankRewardConfig()}},
        options);
}
