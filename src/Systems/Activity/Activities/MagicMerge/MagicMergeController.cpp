/*
 * Fits the shared merge controller to this game: a descriptor supplies names, animations and data
 * handling, and the constructor adds the dialogs and the handler for a new catalogue. The
 * catalogue runs in a circle held together by catalog_collected in the state. Collecting the whole
 * book sets it to 1, which makes isCatalogDue() false, and the reply with a new catalogue sets it
 * back to 0.
 */
#include "src/Systems/Activity/Activities/MagicMerge/MagicMergeController.h"

#include "rules/Games.h"
#include "rules/MiniGame/CatalogRound.h"
#include "src/Common/Feature.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Activities/MagicMerge/MagicMergeDialogs.h"
#include "src/Systems/Activity/Activities/MagicMerge/MagicMergeMainDialog.h"
#include "src/Systems/Activity/Boards/BoardKit.h"

namespace {

// Nothing below uses these two by name; they are here for what their construction does.
const Feature<MagicMergeController> magicMergeFeature;
const CardStampChallengeConfig::Game magicMergeStamps(Games::kMagicMerge.id, {"magic_merge_add_dessert"});

MiniGameDescriptor describeMagicMerge()
{
    // Starts from the common arcade settings, and the lines below change or add what is particular
    // to this game.
    auto game = MiniGameDescriptor::arcade(Games::kMagicMerge, "magic_merge", "MAGIC_MERGE");
    game.storing = MiniGameDescriptor::Storing::Deep;
    game.wholeFields = {"bubble_list",       "mission_info",       "last_sale",
                        "pass_level_reward", "catalog_set_reward", "catalog_round_reward"};
    game.guideForm = MiniGameDescriptor::GuideForm::Value;
    game.afterChoice = "CHOOSE_LEVEL_DIALOG";
    // The dialogs that installScreens() adds use keys from this table, so a key must be renamed in
    // both places.
    game.popupNameEnum.insert({{"CHOOSE_LEVEL_DIALOG", "magic_merge_select_level"},
                               {"COLLECT_LEVEL_DIALOG", "magic_merge_collect_level"},
                               {"COLLECT_ROUND_DIALOG", "magic_merge_collect_round"},
                               {"REPLAY_DIALOG", "magic_merge_coin_conversion"},
                               {"CHIPS_BUY_TOKEN_DIALOG", "magic_merge_token_converse"},
                               {"TOKEN_SALE_DIALOG", "magic_merge_sale"},
                               {"CATALOG_DIALOG", "magic_merge_card"},
                               {"CATALOG_PAGE_DIALOG", "magic_merge_card_set"},
                               {"COLLECT_SET_DIALOG", "magic_merge_card_set_complete"},
                               {"COLLECT_CATALOG_DIALOG", "magic_merge_card_complete"},
                               {"OPEN_CARD_DIALOG", "magic_merge_open_card"},
                               {"DETAILS_DIALOG", "magic_merge_details"},
                               {"AUTO_TIP_DIALOG", "magic_merge_auto_tip"},
                               {"ATTENTION_DIALOG", "magic_merge_attention"}});
    game.hasCatalog("BOOK OF SPELLS", {"FAMILIARS", "POTIONS", "TALISMANS"});
    game.spines = {{"token_light", {"token_fx"}},
                   {"food_selected", {"A_Main/zjm", "xuanzhongkuang_jingzhen", 1}},
                   {"fly_tail", {"A_Main/tuowei"}},
                   {"fly_accept", {"A_Main/zjm_dingdan", "jieshou", -1, false}},
                   {"bubble_burst", {"A_Main/zjm_paopao", "paopao_posui", 10, false}},
                   {"merge", {"A_Main/zjm", "qipan_hecheng", -1, false}},
                   {"merge_tip", {"A_Main/zjm", "qipan_yuhecheng_show"}},
                   {"board_accept", {"A_Main/zjm", "qipan_jieshou"}},
                   {"lion_hand", {"commonEffect/lion_hand/gonghuixiaoshou", "idle", 101, true, false, true}},
                   {"ac_fly_coins", {"H_OpenCard/shang_ui", "animation", -1, false}}};
    return game;
}

// The order is that of the item types, which count from 1: type 1 is "BOOK" and type 9 "Advanced
// WILD". A new name must go at the place of its type.
constexpr const char* kFoodNames[] = {"BOOK",  "HOURGLASS", "WAND",        "ORB",          "HAT",
                                      "COINS", "POT",       "Junior WILD", "Advanced WILD"};

} // namespace

MagicMergeController::MagicMergeController()
    : MergeController(describeMagicMerge(),
                      {.commands = "magic_merge_", .chipsType = "magic_merge", .bubbleChances = {10, 20, 30}})
{
    installScreens();
    onGranted("magic_merge_generate_catalog", [this](const Value& reply) {
        // The flag is cleared before the reply is passed on, so that listeners who ask
        // isCatalogDue() judge the new catalogue and not the collected one. Without data there is
        // no state to write to.
        if (!isEmptyData()) state().set("catalog_collected", 0);
        tellReply(reply);
        newCatalog_.finish();
    });
}

void MagicMergeController::installScreens()
{
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<MagicMergeMainDialog>(*this, data); },
        {{"bag_2.png", "Bags fill the board with magic things. Drag two of the same together."},
         {"rule_order.png", "Make what the orders ask for, and tap them. All of them win the level."},
         {"rule_pot.png", "Coins and pots hold prizes. Merge them first: the bigger, the better!"}});
    // std::ref is needed because std::bind_front stores copies of its arguments, and the dialogs
    // must work on this controller itself.
    addDialog("REPLAY_DIALOG", std::bind_front(MagicMergeDialogs::coinConversion, std::ref(*this)));
    addDialog("CATALOG_DIALOG", std::bind_front(MagicMergeDialogs::catalog, std::ref(*this)));
    addDialog("OPEN_CARD_DIALOG", std::bind_front(MagicMergeDialogs::openCards, std::ref(*this)));
    addDialog("DETAILS_DIALOG", std::bind_front(MagicMergeDialogs::details, std::ref(*this)));
    addDialog("AUTO_TIP_DIALOG", std::bind_front(MagicMergeDialogs::autoTip, std::ref(*this)));
    addDialog("ATTENTION_DIALOG", std::bind_front(MagicMergeDialogs::attention, std::ref(*this)));
}

std::string MagicMergeController::getFoodName(int value) const
{
    // Types outside the table are drawn to its nearest end, so the index is always valid: 0 gives
    // "BOOK" and 12 "Advanced WILD".
    int type = std::clamp(MergeMap::typeOf(value), 1, static_cast<int>(std::size(kFoodNames)));
    return kFoodNames[type - 1];
}

std::string MagicMergeController::getOrdinal(int64_t round)
{
    int64_t ones = round % 10;
    // 11, 12 and 13 take "th" despite their last digit, while 21 gives "ST" and 22 "ND".
    if (ones < 1 || ones > 3 || (round >= 11 && round <= 13)) return "th";
    return ones == 1 ? "ST" : ones == 2 ? "ND" : "RD";
}

// --- Catalogue ---

double MagicMergeController::getCardMul() const
{
    // The round counts as 1 when the state has none.
    return CatalogRound::prizeFactor(state()["catalog_round"].integer(1));
}

bool MagicMergeController::isCatalogDue() const
{
    Value sets = getCatalogSets();
    if (sets.empty() || state()["catalog_collected"] == 1) return false;
    // Sets count from 1 and the loop ends at the first missing one. Each must be complete and have
    // its own prize collected before the prize for the whole book is due.
    for (int set = 1; sets[set]; ++set)
        if (!isSetCandyComplete(set) || isSetDue(set)) return false;
    return true;
}

void MagicMergeController::sendCollectCatalogSetReward(int set, Once<Prize> answered)
{
    // Sets count from 1 here but from 0 in the command, so set 3 is sent as 2.
    set_.send({{"set_id", set - 1}}, std::move(answered));
}

void MagicMergeController::sendCollectCatalogAllReward(Once<Prize> answered)
{
    catalog_.send({}, std::move(answered));
}

/// Its coins are the whole book's.
Value MagicMergeController::readBook(const Value& reply)
{
    // A reply without a win passes unchanged. Otherwise the coins are taken from the state and put
    // into a deep copy, which leaves the reply itself as it came. Being static, the method reaches
    // the state through getInstance().
    if (reply["win"].number() <= 0) return reply;
    Value usual = reply.deepCopy();
    usual.set("catalog_grand_reward", getInstance().state()["catalog_round_reward"]);
    return usual;
}

void MagicMergeController::onCollectedBook(const Value& reply) const
{
    // Set before tellReply(), so that listeners already find the book no longer due.
    if (!isEmptyData()) state().set("catalog_collected", 1); // until there is a new one
    tellReply(reply);
}

void MagicMergeController::sendGenerateCatalog()
{
    // While one request is waiting for its answer, further calls do nothing; the handler in the
    // constructor ends the wait.
    if (!newCatalog_.waiting()) newCatalog_.send("magic_merge_generate_catalog");
}
