/*
 * Keeps the tool game playable ahead of the server. Pairs are stored locally by saveLocalSelect,
 * and getPile replays them on the last known state, so tokens, found tools and the pile all
 * include moves not yet confirmed. sendLaborDayDisBlock moves the stored pairs into sent_ for one
 * request at a time, while new pairs gather in the emptied store. The rest serves the catalogue,
 * which compares the found tools with those the player has already seen.
 */
#include "src/Systems/Activity/Activities/LaborMiniGame/LaborDayMiniGamesControl.h"

#include "engine/core/Text.h"
#include "rules/Games.h"
#include "src/Common/Feature.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Activities/LaborMiniGame/LaborDayBoard.h"
#include "src/Systems/Activity/Boards/MovePrize.h"
#include "src/UI/RedPointTools.h"

namespace {

const Feature<LaborDayMiniGamesControl> toolGameFeature;
const CardStampChallengeConfig::Game toolGameStamps(Games::kLaborMiniGame.id, {"tools_matching_eliminate"});

constexpr const char *kPairsKey = "local_5001802_dis_tool_cache", *kSeenToolsKey = "5001802_illustrated_list";

int toolOf(int set, int piece)
{
    // The set is kept in range but the piece is not. In a set that starts at 5, piece 3 is tool 7.
    return ToolPile::kFirstTools[std::clamp(set, 1, ToolPile::kLevels) - 1] + piece - 1;
}

MiniGameDescriptor describeToolGame()
{
    using enum OpenStyle;
    auto game = MiniGameDescriptor::arcade(Games::kLaborMiniGame, "labor_day_mini_games", "LABOR_DAY");
    game.styles = {Front, Tail, AtOnce};
    game.defaultStyle = 1;
    game.opensOnce = false;
    game.storing = MiniGameDescriptor::Storing::TopLevel;
    game.holdsCopy = false;
    game.maxLevel = ToolPile::kLevels;
    game.tokensPerMove = ToolPile::kTokensPerPair;
    game.tokenIcon = "theme_board_icon.png";
    game.chooseModeCoins = "choose_mode_coin.png";
    game.afterChoice = "CHOOSE_LEVEL_DIALOG";
    game.popupNameEnum.insert({{"CHOOSE_LEVEL_DIALOG", "labor_day_mini_games_select"},
                               {"COLLECT_LEVEL_DIALOG", "labor_day_mini_games_prize"},
                               {"REPLAY_DIALOG", "labor_day_mini_games_replay"},
                               {"TOKEN_SALE_DIALOG", "labor_day_mini_games_no_token"},
                               {"CHIPS_BUY_TOKEN_DIALOG", "labor_day_mini_games_sale"},
                               {"CONVERT_DIALOG", "labor_day_mini_games_bought"},
                               {"CATALOG_DIALOG", "labor_day_mini_games_tools"}});
    game.catalogTitle = "TOOL WALL";
    game.catalogSetNames = {"CARPENTER", "PAINTER", "GARDENER", "MECHANIC", "MINER", "THE FINAL TOOL"};
    game.catalogSetField = "pass_level_reward";
    game.catalogGrandField = "pass_level_reward.6"; // the final tool's
    game.spines = {{"token_light", {"booster/chilun"}},
                   {"board_booster", {"booster/6bet", "animation", 3}},
                   {"qie_ping", {"qie_ping/qiehuan_01", "animation", 10000, false}}};
    for (int tool = 1; tool <= ToolPile::kTools; ++tool) {
        // The spine is registered under the same name that the board later asks for when it hangs
        // the tool.
        std::string name = LaborDayMiniGamesControl::getSelectCollectToolSpine(tool);
        game.spines[name] = {"tools/collect", name, 10, false};
    }
    return game;
}

} // namespace

LaborDayMiniGamesControl::LaborDayMiniGamesControl()
    : MiniGameController(describeToolGame()),
      eliminate_(*this, "tools_matching_eliminate", [this](const Value& reply) {
          // Emptied before the reply is told, so that nothing set off by it can replay pairs that
          // have been answered.
          sent_ = {};
          tellReply(reply);
      })
{
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<LaborDayBoard>(*this, data); },
        {{"rule_pair.png", "Tap two tools of a kind. Only tiles on which no other lies can be taken."},
         {"tool_1.png", "Your first pair of each tool pays coins, and hangs the tool on your wall."},
         {"tool_19.png", "Clear the pile to win the level's prize. The final level is free!"}});
    onBackWhileClosed([this] { sendLeftPairs(); });
}

// The server's balance less the price of the pairs played since. At one token per pair and a
// consumption of 2, three pairs turn 10 tokens into 4. Pairs of the final level cost nothing, and
// the result does not fall below zero.
double LaborDayMiniGamesControl::getToken() const
{
    ToolPile pile = getPile();
    double pairs = pile.level == ToolPile::kLevels ? 0 : static_cast<double>(pile.played.size());
    double cost = pairs * ToolPile::kTokensPerPair * getTokenPerConsume();
    return std::max(0.0, MiniGameController::getToken() - cost);
}

/// The final level costs nothing.
int LaborDayMiniGamesControl::getRedPointCnt() const
{
    // The pile is looked at only when there is data to build it from.
    bool isFree = !isEmptyData() && getPile().level == ToolPile::kLevels;
    return isFree ? RedPointTools::kExclamation : MiniGameController::getRedPointCnt();
}

// --- Pairs ---

ToolPile LaborDayMiniGamesControl::getPile() const
{
    // Builds a fresh pile on each call, so changes to the result affect nobody else. Sent pairs
    // are played before the stored ones, because a later pair may need tiles that an earlier one
    // uncovered. Once the reply is in, sent_ no longer counts.
    ToolPile pile(state());
    for (const Value& list : {eliminate_.waiting() ? sent_ : Value(), getMatchedPairs()})
        for (const Value& pair : list.list()) pile.play(pair);
    return pile;
}

void LaborDayMiniGamesControl::saveLocalSelect(const Value& pair) const
{
    // A pair needs both of its tiles; anything less is not stored.
    if (!pair[1] || !pair[2]) return;
    // Reading through getMatchedPairs also drops pairs of older deals from the store when it is
    // written back.
    Value pairs = getMatchedPairs();
    pairs.add(pair);
    libMM::setTableForKey(kPairsKey, pairs);
}

Value LaborDayMiniGamesControl::getMatchedPairs() const
{
    Value pairs = Value::table();
    if (isEmptyData()) return pairs;
    for (const Value& pair : libMM::getTableForKey(kPairsKey).list())
        if (pair[1][1].integer() >= state()["deal"].integer()) pairs.add(pair.deepCopy());
    return pairs;
}

bool LaborDayMiniGamesControl::canSend() const
{
    return isOnline() && !eliminate_.waiting();
}

// Returns false, without ever calling answered, when offline, while another request is pending, or
// when there is neither a pair nor a shuffle to report.
bool LaborDayMiniGamesControl::sendLaborDayDisBlock(bool is_shuffle, Once<Prize> answered)
{
    Value pairs = getMatchedPairs();
    if (!canSend() || (pairs.empty() && !is_shuffle)) return false;
    // Until the answer comes, getPile takes these pairs from sent_, so emptying the store does not
    // bring their tiles back.
    sent_ = pairs;
    libMM::setTableForKey(kPairsKey, Value::table());
    eliminate_.send({{"eliminate_list", pairs}, {"shuffle_flag", is_shuffle ? 1 : 0}},
                    [answered](const Prize& prize) {
                        // Later pairs may rest on the refused ones.
                        if (prize.isRefused()) libMM::setTableForKey(kPairsKey, Value::table());
                        answered(prize);
                    });
    return true;
}

// Sends what is left when no board is there to play the reply. A level's prize then gets its own
// dialog; other replies go to toldAnyway. With nothing to send, nothing happens.
void LaborDayMiniGamesControl::sendLeftPairs()
{
    sendLaborDayDisBlock(false, [this](const Prize& prize) {
        if (prize.reply().has("pass_level_reward"))
            openDialogByKey("COLLECT_LEVEL_DIALOG", BoardKit::levelPrize(*this, prize), {}, OpenStyle::Tail);
        else
            MovePrize::toldAnyway(*this, prize);
    });
}

// --- Catalogue ---

Value LaborDayMiniGamesControl::getIllustratedList() const
{
    // A copy, so that marking the locally found tools leaves the server's state as it was.
    Value list =
        state()["illustrated_list"].isTable() ? state()["illustrated_list"].deepCopy() : Value::table();
    for (int tool : getPile().played)
        if (list.has(tool)) list.set(tool, 1);
    return list;
}

bool LaborDayMiniGamesControl::isFirstDisATool(int kind) const
{
    // The final tool is excluded here, and takePair adds it as a case of its own.
    return kind < ToolPile::kFinalTool && getIllustratedList()[kind] == 0;
}

std::vector<int> LaborDayMiniGamesControl::getPlayCollectToolIdList(bool is_will_done) const
{
    Value list = getIllustratedList(), seen = seenCounts(kSeenToolsKey, list, ToolPile::kTools);
    std::vector<int> unseen;
    // With is_will_done each tool is treated as found, so the result is those whose seen mark is
    // not yet 1.
    for (int tool = 1; tool <= ToolPile::kTools; ++tool)
        if ((is_will_done ? Value(1) : Value(list[tool].number())) != seen[tool]) unseen.push_back(tool);
    return unseen;
}

void LaborDayMiniGamesControl::updateCacheIllustratedList() const
{
    libMM::setTableForKey(kSeenToolsKey, getIllustratedList());
}

std::string LaborDayMiniGamesControl::getSelectCollectToolSpine(int id)
{
    if (id == ToolPile::kFinalTool) return "level6final";
    // The last level is left out, as its tool has been handled above. The second tool of level 2
    // gives "level2_2_1", and an id outside the levels gives an empty name.
    for (int level = 1; level < ToolPile::kLevels; ++level)
        if (int first = ToolPile::kFirstTools[level - 1]; id >= first && id < ToolPile::kFirstTools[level])
            return format("level%d_%d_1", level, id - first + 1);
    return "";
}

std::string LaborDayMiniGamesControl::getToolPicture(int kind) const
{
    // A kind out of range still gets a picture, that of the nearest valid one.
    return getPicturePath(format("tool_%d.png", std::clamp(kind, 1, ToolPile::kKinds)));
}

Value LaborDayMiniGamesControl::getCatalogSets() const
{
    Value list = getIllustratedList(), sets = Value::table();
    for (int set = 1; set <= ToolPile::kLevels; ++set) {
        sets.add(Value::table());
        // The next set's start is the end of this one, so sets may differ in size.
        for (int tool = toolOf(set, 1); tool < ToolPile::kFirstTools[set]; ++tool)
            sets[set].add(list[tool].number());
    }
    return sets;
}

std::string LaborDayMiniGamesControl::getCatalogPicture(int set, int piece) const
{
    return getToolPicture(toolOf(set, piece));
}

bool LaborDayMiniGamesControl::isUnSeePiece(int set, int piece) const
{
    return std::ranges::count(getPlayCollectToolIdList(), toolOf(set, piece)) > 0;
}

// Updates the seen marks of this set alone; new tools in the other sets stay marked as new.
void LaborDayMiniGamesControl::markSeeCandy(int set) const
{
    Value list = getIllustratedList(), seen = seenCounts(kSeenToolsKey, list, ToolPile::kTools);
    for (int tool = toolOf(set, 1); tool < ToolPile::kFirstTools[set]; ++tool) seen.set(tool, list[tool]);
    libMM::setTableForKey(kSeenToolsKey, seen);
}

void LaborDayMiniGamesControl::onChooseMulti()
{
    MiniGameController::onChooseMulti();
    // Counts all tools found so far as seen, so that later only fresh finds stand out.
    updateCacheIllustratedList();
}
