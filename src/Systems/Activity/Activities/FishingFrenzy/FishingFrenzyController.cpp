/*
 * Links the fishing screens with the server and the stored state. Shots pass through a queue, as
 * several may be unanswered at once, while freezing, picking a shell, collecting levels and
 * resetting have a claim each. A reply is told to the state and spread as an event, and the order
 * of the two matters to the listeners. Bet, double booster, folded parts and seen catches are kept
 * in local storage, and the sums of level prizes are worked out from the state whenever a dialog
 * asks.
 */
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingFrenzyController.h"

#include "engine/draw/Texture.h"
#include "rules/Games.h"
#include "src/Common/Feature.h"
#include "src/Event/EventCenter.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingCatalogDialog.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingFrenzyConfig.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingFrenzyEvents.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingFrenzyMainDialog.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingPickDialog.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingPrizeDialog.h"

using namespace EVENTNAMES::FISHING_FRENZY;
using namespace FishingFrenzyConfig;

namespace {

const Feature<FishingFrenzyController> fishingFeature;
const CardStampChallengeConfig::Game fishingStamps(Games::kFishingFrenzy.id, {"fishing_frenzy_capture"});

// The last three are names in local storage: under another spelling the saved bet would fall back
// to the first one.
constexpr const char *kCaptureCommand = "fishing_frenzy_capture",
                     *kBetKey = "c_activity_5003802_current_bet_index",
                     *kDoubleBoosterKey = "act_5003802_double_booster_state",
                     *kSeenCatalogKey = "pre_fishing_frenzy_data";

MiniGameDescriptor describeFishing()
{
    auto game = MiniGameDescriptor::arcade(Games::kFishingFrenzy, "fishing_frenzy", "FISHING_FRENZY");
    game.ACT_OVER_TIME_KEY = "FISHING_FRENZY_ACT_OVER_TIME_5003802";
    game.opensOnce = false;
    game.storing = MiniGameDescriptor::Storing::Deep;
    game.wholeIn = {};
    game.wholeFields = {"chest", "blow", "pass_level_reward"};
    game.END_TIME_FIELD = "end_time";
    game.tokenIcon = "icon2.png";
    game.tips = {};
    game.promo.button_label = "GO FISHING";
    game.popupNameEnum.insert({{"CHIPS_BUY_TOKEN_DIALOG", "fishing_frenzy_converse_token"},
                               {"TOKEN_SALE_DIALOG", "fishing_frenzy_sale"},
                               {"COLLECT_LEVEL_DIALOG", "fishing_frenzy_pass_collect_all"},
                               {"COLLECT_ROUND_DIALOG", "fishing_frenzy_final"},
                               {"REPLAY_DIALOG", "fishing_frenzy_well_done"},
                               {"PICK_DIALOG", "fishing_frenzy_collect_pick"},
                               {"CATALOG_DIALOG", "fishing_frenzy_collection"},
                               {"CATALOG_PAGE_DIALOG", "fishing_frenzy_collection_page"}});
    std::vector<std::string> sets;
    for (const CatalogSet& set : fish_cata_config) sets.push_back(set.fish_cata_name);
    game.hasCatalog("FISH BOOK", sets);
    game.music = "bgm1";
    game.spines = {{"token_light", {"cannon/yuwang"}}, {"new_tag", {"collection/new/spine", "new_idle", 99}}};
    // A shell that waits to be picked counts too, even when the levels alone would give no reason
    // to come back.
    game.hasMore = [](const Value& state) {
        return state["level"].number() > GameLevels::next(state) || !state["chest"].empty();
    };
    return game;
}

} // namespace

// Freezing and resetting share tellAndPush(). The chest and the levels have handlers of their own,
// because they can pay double nets and so must also end the forecast of that count.
FishingFrenzyController::FishingFrenzyController()
    : MiniGameController(describeFishing()),
      shots_(kCaptureCommand, std::bind_front(&FishingFrenzyController::onFishingFrenzyCapture, this), "uid"),
      freeze_(
          *this, "fishing_frenzy_freeze",
          [this](const Value& reply) { tellAndPush(reply, FISHING_FRENZY_FREEZE); }, Refusal::noState),
      chest_(*this, "fishing_frenzy_collect_chest", [this](const Value& reply) { onCollectChest(reply); }),
      pass_(*this, "fishing_frenzy_collect_pass", [this](const Value& reply) { onCollectPass(reply); }),
      reset_(
          *this, "fishing_frenzy_reset", [this](const Value& reply) { tellAndPush(reply, RESET_GAME); },
          Refusal::noState)
{
    // The queue is fed by hand here. It passes a reply on to onFishingFrenzyCapture() together
    // with the callback that the shot was sent with.
    on(kCaptureCommand, [this](const Value& reply) { shots_.receive(reply); });
    installScreens();
}

void FishingFrenzyController::reset()
{
    // The forecast of double nets was made from the old state, so it is given up along with the
    // shots under way, and getDoubleBuff() reads the state again.
    MiniGameController::reset();
    shots_.clear();
    updateDoubleBuff();
}

void FishingFrenzyController::installScreens()
{
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<FishingFrenzyMainDialog>(*this, data); },
        {{"icon2.png", "Tap a fish to cast a net. Big fish are hard to catch, and bring much more."},
         {"icon_frozen.png", "Ice stops all fish and makes them easier to catch. X2 nets count double."},
         {"shell.png", "Catches finish levels with prizes. Crabs and ocean lords have surprises!"}});
    // These keys must match those in the descriptor's popupNameEnum, since the screen opens the
    // dialogs by them.
    addDialog("COLLECT_LEVEL_DIALOG",
              [this](const Value&) { return FishingPrizeDialog::collectLevels(*this); });
    addDialog("COLLECT_ROUND_DIALOG",
              [this](const Value&) { return FishingPrizeDialog::finishRound(*this); });
    addDialog("PICK_DIALOG", [this](const Value&) { return std::make_shared<FishingPickDialog>(*this); });
    addDialog("CATALOG_DIALOG",
              [this](const Value&) { return std::make_shared<FishingCatalogDialog>(*this); });
    addDialog("CATALOG_PAGE_DIALOG",
              [this](const Value& data) { return FishingCatalogDialog::createPage(*this, data); });
}

// --- Requests ---

void FishingFrenzyController::sendCatchFish(const Fish& fish, int fish_uid, Bullet bullet_type,
                                            bool is_auto_spin, double bet, Once<Prize> answered)
{
    // Free blows come with a bet of 1, so they pass this check like a paid net.
    if (bet <= 0) return;
    shots_.send({{"fish", Value::list({fish.set, fish.position})},
                 {"bet", bet},
                 {"act_wild", static_cast<int>(bullet_type)},
                 {"uid", fish_uid},
                 {"auto", is_auto_spin ? 1 : 0}},
                std::move(answered));
}

void FishingFrenzyController::onFishingFrenzyCapture(const Prize& prize, const Once<Prize>& answered) const
{
    const Value& reply = prize.reply();
    // Told first, so that the listeners below and isRoundFinished() see the state after this shot.
    tellReply(reply);
    bool hasChest = !reply["activity_data"][std::to_string(ACTIVITY_TYPE)]["chest"].empty();
    // A plain miss has neither experience nor a chest and pushes no event; its sender still gets
    // the answer below.
    if (reply.has("delta_exp") || hasChest) EventCenter::pushEvent(FISHING_FRENZY_CAPTURE, reply);
    answered(prize);
    if (reply.has("catalog_set_reward")) EventCenter::pushEvent(COLLECT_SET_REWARD, reply);
    // Pushed again for each reply that arrives while the round stays finished, so a listener must
    // bear repeats.
    if (isRoundFinished()) EventCenter::pushEvent(ROUND_FINISHED);
}

void FishingFrenzyController::tellAndPush(const Value& reply, const char* event) const
{
    if (tellReply(reply)) EventCenter::pushEvent(event, reply);
}

/// The reply need not say that the collected chest is gone.
void FishingFrenzyController::onCollectChest(const Value& reply)
{
    // The order matters: listeners still find the chest in the state, then it is emptied, and the
    // reply is told last so that a chest it brings is not wiped out.
    EventCenter::pushEvent(COLLECT_PICK_CHEST, reply);
    if (!isEmptyData()) state().set("chest", Value::table());
    tellReply(reply);
    updateDoubleBuff();
    if (reply.has("catalog_set_reward")) EventCenter::pushEvent(COLLECT_SET_REWARD, reply);
}

void FishingFrenzyController::onCollectPass(const Value& reply)
{
    // Collected levels can pay double nets, so the forecast is dropped before the event makes
    // listeners read the count.
    tellReply(reply);
    updateDoubleBuff();
    EventCenter::pushEvent(COLLECT_PASS, reply);
}

/// The server has paid them, and need not tell so.
void FishingFrenzyController::markCollected() const
{
    if (isEmptyData()) return;
    // A missing or odd flag list is replaced by an empty table, or the levels could not be marked.
    // With level at 4, levels 1 to 3 are flagged; the round's own last level is left out, as
    // sendResetGame() pays that.
    Value flags = state()["collect_flag"].isTable() ? state()["collect_flag"] : Value::table();
    for (int level = 1; level <= lastBeforeFinal(); ++level) flags.set(level, 1);
    state().set("collect_flag", flags);
}

// --- Levels ---

int FishingFrenzyController::countDue(int last) const
{
    // Adds 1 for each level without a flag. A last level of 0 gives 0.
    int count = 0;
    for (int level = 1; level <= last; ++level) count += !getCollectState(level);
    return count;
}

// Builds one descriptor from the levels not yet collected. If level 1 pays 100 coins, level 2 is
// collected and level 3 pays 50 coins and a card, the result has 150 coins and a card_list with
// one entry.
Value FishingFrenzyController::sumLevels(int last) const
{
    Value sum = Value::table(), cards = Value::table();
    for (int level = 1; level <= last; ++level) {
        if (getCollectState(level)) continue;
        Value prize = getLevelPrize(level);
        for (const char* key : {"coins", "chips", "pass", "act_wild_2", "act_wild"})
            if (prize.has(key)) sum.set(key, sum[key].number() + prize[key].number());
        // An id cannot be added up, so the highest level with a pass decides.
        if (prize.has("pass")) sum.set("pass_id", prize["pass_id"]);
        if (prize.has("card")) cards.add(prize["card"]);
    }
    // Left out when there are no cards, so that no empty list is taken for a prize.
    if (!cards.empty()) sum.set("card_list", cards);
    return sum;
}

Value FishingFrenzyController::getRoundReward() const
{
    // Goes up to the last level without asking whether it is finished, so the sum holds only for a
    // finished round.
    Value sum = sumLevels(getMaxLevel());
    sum.set("coins", sum["coins"].number() + state()["rest_coins"].number());
    // Charges are already paid as coins within rest_coins; leaving them in would show them twice.
    for (const char* charge : {"act_wild_2", "act_wild"}) sum.set(charge, {});
    return sum;
}

// --- Bet and charges ---

int FishingFrenzyController::getCurrentBetIndexByCache()
{
    auto index = libMM::getIntegerForKey(kBetKey, 1);
    // Callers use the index minus 1 to read kBets, so a stored value outside the list must not get
    // through. With five bets, a stored 0 becomes 1 and a stored 9 becomes 5.
    return static_cast<int>(std::clamp<int64_t>(index, 1, std::ssize(kBets)));
}

void FishingFrenzyController::setCurrentBetIndexByCache(int index)
{
    libMM::setIntegerForKey(kBetKey, index);
}

bool FishingFrenzyController::getDoubleBoosterState()
{
    return libMM::getIntegerForKey(kDoubleBoosterKey) == 1;
}

void FishingFrenzyController::updateDoubleBoosterState(bool isOn) const
{
    // Saved before the event, because the footer reads the setting from storage when it redraws.
    libMM::setIntegerForKey(kDoubleBoosterKey, isOn);
    EventCenter::pushEvent(ENABLE_DOUBLE_BOOSTER, {{"state", isOn ? 1 : 0}});
}

// --- Catalogue ---

/// The counts as they were looked at last. Each run and each round of the catalogue begins without any.
Value FishingFrenzyController::getSeenCatalog() const
{
    // The marker makes the wipe happen on the first call only; later calls read what
    // updatePreCatalogData() has saved since.
    if (isUnmarked("_catalog")) {
        setMarker("_catalog");
        libMM::setTableForKey(kSeenCatalogKey, Value::table());
    }
    Value seen = libMM::getTableForKey(kSeenCatalogKey);
    // A missing round counts as 1 on both sides. If the state is in round 2 and the saved counts
    // are from round 1, they are ignored and every catch of the new round can be new again.
    bool isOld = state()["catalog_round"].number(1) > seen["round"].number(1);
    return isOld || !seen["catalog"].isTable() ? Value::table() : seen["catalog"];
}

bool FishingFrenzyController::isUnSeePiece(int set, int piece) const
{
    // Compares the count now with the count at the last look: 3 against 0 is new, 3 against 2 is
    // not.
    return getCatalogSets()[set][piece].number() > 0 && getSeenCatalog()[set][piece].number() == 0;
}

void FishingFrenzyController::updatePreCatalogData(int idx) const
{
    // Starts from the filtered counts, so those of a past round are not saved again under the new
    // round's number.
    Value seen = getSeenCatalog();
    // For the third set and an empty list this adds three tables, and the third is then replaced
    // by the real counts.
    while (static_cast<int>(seen.length()) < idx)
        seen.add(Value::table()); // the store keeps no list with gaps
    seen.set(idx, getCatalogSets()[idx]);
    libMM::setTableForKey(kSeenCatalogKey,
                          {{"catalog", seen}, {"round", state()["catalog_round"].number(1)}});
    // Comes after the save, since the main screen redraws its book button on this event.
    EventCenter::pushEvent(UPDATE_CATA_RED_POINT);
}

std::string FishingFrenzyController::getCatalogPicture(int set, int piece) const
{
    Sheets::load("activities/fishing_frenzy/textures/sea.plist");
    // Kinds count from 1 and the list from 0. A place without a kind falls back to the first
    // picture instead of reading before the list.
    int kind = std::max(1, kindAt(set, piece));
    return std::string("#activities/fishing_frenzy/textures/sea/") + fishConfig[kind - 1].picture + ".png";
}

// --- The game screen ---

void FishingFrenzyController::registerMainDialog(FishingFrenzyMainDialog& dialog)
{
    main_dialog = dialog;
    // The descriptor's music is bgm1, so a call for track 1 right after opening starts nothing
    // anew.
    track_ = 1; // which the board has started
}

void FishingFrenzyController::unregisterMainDialog()
{
    main_dialog = {};
}

FishingFrenzyMainDialog* FishingFrenzyController::getMainDialog() const
{
    // The cast holds because registerMainDialog() is the one place that fills the handle.
    return main_dialog ? static_cast<FishingFrenzyMainDialog*>(&*main_dialog) : nullptr;
}

bool FishingFrenzyController::hasBulletOrFrozenInGame() const
{
    return getMainDialog() && getMainDialog()->hasBulletOrFrozenInGame();
}

void FishingFrenzyController::popupDialogDirectly(std::string_view dialog_name, const Value& data,
                                                  Once<Value> callback, bool force) const
{
    if (!force && hasBulletOrFrozenInGame()) return;
    openDialogByKey(dialog_name, data, std::move(callback));
}

bool FishingFrenzyController::isFolded(const char* part)
{
    // Stored the other way round: 0 is folded and 1 is open, which is also the default for a part
    // never touched.
    return libMM::getIntegerForKey("c_activity_5003802_" + std::string(part) + "_folding_state", 1) != 1;
}

void FishingFrenzyController::setFolded(const char* part, bool folded)
{
    libMM::setIntegerForKey("c_activity_5003802_" + std::string(part) + "_folding_state", folded ? 0 : 1);
}

void FishingFrenzyController::playBgMusic(int index)
{
    // Asking for the track that already plays does not start it from the beginning.
    if (std::exchange(track_, index) != index)
        Jukebox::playMusicII("activities/fishing_frenzy/sounds/bgm" + std::to_string(index));
}
