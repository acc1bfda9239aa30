/*
 * Connects the lamp tower's screens with the event's state and requests. Moves go out through the
 * request methods, and keep stores a reply before it announces the outcome as an event for the
 * screens. Progress such as floors, buffs and found rewards is read afresh from state(), while
 * seen marks, speed and a few feature values are kept on the device through libMM. The catalogue
 * methods combine both: state says what was found, the local marks what was already shown.
 */
#include "src/Systems/Activity/Activities/GenieTreasure/GenieTreasureController.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "rules/Games.h"
#include "src/Common/Feature.h"
#include "src/Event/EventCenter.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/RunMarks.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Activities/GenieTreasure/GenieTreasureCollectionDialog.h"
#include "src/Systems/Activity/Activities/GenieTreasure/GenieTreasureConfig.h"
#include "src/Systems/Activity/Activities/GenieTreasure/GenieTreasureMainDialog.h"
#include "src/Systems/Activity/Boards/Dialogs/GameNoticeDialog.h"

namespace {

const Feature<GenieTreasureController> genieTreasureFeature;
const CardStampChallengeConfig::Game genieTreasureStamps(Games::kGenieTreasure.id, {"genie_treasure_climb"});

constexpr const char* kFeatureFromKey = "genie_treasure_feature_from_cache";
constexpr const char* kMultiKey = "genie_treasure_multi_50071";

FeatureBoardDescriptor describeLampTower()
{
    FeatureBoardDescriptor game(Games::kGenieTreasure, "genie_treasure", "GENIE_TREASURE",
                                "Genie_Treasure_Game");
    game.remindThreshold = 25;
    game.leavesWithoutState = true;
    game.hasLobbyTransition = false;
    game.boostText = "Slot spins cost 10% more and earn twice the staffs!";
    game.switchCacheTag = "genie_treasure_switch_state";
    game.ACT_OVER_TIME_KEY = "GENIE_TREASURE_ACT_OVER_TIME_50071";
    game.PROMO_DIALOG = "Genie_Treasure_PromoDialog";
    game.END_TIME_FIELD = "end_ts";
    // The keys on the left are those under which dialogs are added and opened here and in the
    // catalogue, so they have to match exactly.
    game.popupNameEnum.insert({{"CHIPS_BUY_TOKEN_DIALOG", "Genie_Treasure_Game_ExchangeDialog"},
                               {"MAX_OUT_DIALOG", "Genie_Treasure_Game_MaxOutDialog"},
                               {"CATALOG_DIALOG", "Genie_Treasure_Game_CollectionMainDialog"},
                               {"COLLECT_LEVEL_DIALOG", "Genie_Treasure_Game_CollectionCollectDialog"}});
    return game;
}

} // namespace

// The dialogs are made by these factories when they are needed, and hold a reference to this
// controller, which has to outlive them.
GenieTreasureController::GenieTreasureController() : FeatureBoardController(describeLampTower())
{
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<GenieTreasureMainDialog>(*this, data); },
        {{"challenge_token.png",
          "A staff lifts you a floor: to three lamps, or to a chest that wins the level!"},
         {"jar.png", "Gems fill the jars, and boosters add spins and wilds to your free games."},
         {"vortex.png", "At the tower's top the vortex takes you there. Every full jar adds a row!"}});
    addDialog("CATALOG_DIALOG", [this](const Value& data) {
        return std::make_shared<GenieTreasureCollectionDialog>(*this, data);
    });
    addDialog("MAX_OUT_DIALOG", [this](const Value&) {
        return std::make_shared<GameNoticeDialog>(
            *this,
            GameNoticeDialog::Notice{"ALL FULL!",
                                     getPicturePath("jar.png"),
                                     "There is no room for more of these. The genie pays you coins instead.",
                                     {"THANK YOU", "ok"}});
    });
}

// --- The tower ---

int GenieTreasureController::getFloorIndex() const
{
    // Outside the tower the index is 1. Inside, the types from Normal to Feature give their value
    // plus 2, and a type beyond that range gives 2.
    if (!isInTower()) return 1;
    int type = getCurType();
    return type >= GenieTower::Normal && type <= GenieTower::Feature ? type + 2 : 2;
}

int GenieTreasureController::getHistory(int lamp) const
{
    Value slot = state()["history"].at(std::to_string(lamp)); // also as a text key
    // An entry is either a plain number or a table whose first element is the number.
    return static_cast<int>((slot.isTable() ? slot[1] : slot).integer());
}

bool GenieTreasureController::canClimb() const
{
    // A free climb replaces the staffs, but an open choice of wilds blocks both kinds of climb.
    return (hasEnoughStaffToPlay() || getBuff("replay") > 0) && !hasPendingWild();
}

bool GenieTreasureController::hasFeatureFrom() const
{
    // The local value works as a mark that this was dealt with: once it is not 0 this returns
    // false, until requestClimb sets it back.
    return getBuff("feature_from") > 0 && libMM::getIntegerForKey(kFeatureFromKey) == 0;
}

void GenieTreasureController::setFeatureFromCache(int featureFrom) const
{
    libMM::setIntegerForKey(kFeatureFromKey, featureFrom);
}

// --- Moves ---

void GenieTreasureController::requestClimb(Once<Prize> answered)
{
    climb_.send(Value::table(), std::move(answered));
    // The mark is cleared as soon as the climb is sent, not when the answer arrives.
    setFeatureFromCache(0);
}

void GenieTreasureController::requestChoose(int index, Once<Prize> answered)
{
    choose_.send({{"index", index}}, std::move(answered));
}

void GenieTreasureController::requestWildChoose(const Value& gemInfo, const Value& boosterInfo,
                                                Once<Prize> answered)
{
    wildChoose_.send({{"gem_info", gemInfo}, {"booster_info", boosterInfo}}, std::move(answered));
}

void GenieTreasureController::requestCollectCatalog(Once<Prize> answered)
{
    collectCatalog_.send(Value::table(), std::move(answered));
}

/// After a rewind the event also has the floor to which it has led.
void GenieTreasureController::keep(std::string_view event, const Value& reply) const
{
    // Has to come first, since the rewind fields below read history, type and floor from the
    // state, and should describe the floor after the move.
    storeMove(reply);
    if (Value feature = reply["delta_feature"]) setMultiCache(static_cast<int>(feature["multi"].integer()));
    // A deep copy, so that emptying activity_data for the event leaves the reply whole. The entry
    // is taken from the reply for the same reason.
    Value outcome = reply.deepCopy(), entry = reply["activity_data"][std::to_string(getActId())];
    outcome.set("activity_data", {});
    if (entry && reply.has("delta_replay")) {
        outcome.set("__gt_replay_history", state()["history"].deepCopy());
        outcome.set("__gt_replay_cur_type", getCurType());
        outcome.set("__gt_replay_floor_index", getFloorIndex());
        outcome.set("__gt_replay_pre_type", reply["pre_type"]);
        // Listeners find at least an empty table here. If the entry has several of the fields, the
        // last in the list wins, so history_info goes before reward_info.
        outcome.set("__gt_replay_reward_info", Value::table());
        for (const char* field : {"history_reward_info", "reward_info", "history_info"})
            if (entry.has(field)) outcome.set("__gt_replay_reward_info", entry[field].deepCopy());
    }
    EventCenter::pushEvent(eventName(event), outcome);
}

// --- The feature ---

std::shared_ptr<Node> GenieTreasureController::createFGItem() const
{
    // Null when the game cannot be played, which createFeaturePicture passes on, so callers have
    // to check for it.
    if (!canPlay()) return nullptr;
    // Falls back to type1.png when the state gives no usable place.
    int type = state()["fg_type"].place(7).value_or(1);
    return std::make_shared<Sprite>(getPicturePath(format("type%d.png", type)));
}

/// The genie with the jars that the player has filled.
std::shared_ptr<Node> GenieTreasureController::createFeaturePicture() const
{
    auto jars = createFGItem();
    if (!jars) return nullptr;
    auto picture = std::make_shared<Node>();
    BoardKit::fitInto(picture->add(std::make_shared<Sprite>(getPicturePath("hero.png"))), 220)
        .setPosition(-80, 0);
    BoardKit::fitInto(picture->add(jars), 210).setPosition(110, 0);
    return picture;
}

int GenieTreasureController::getMultiCache() const
{
    return static_cast<int>(libMM::getIntegerForKey(kMultiKey, 1));
}

void GenieTreasureController::setMultiCache(int multi) const
{
    // Other values are ignored and the old one stays, so a reply without a valid "multi" does no
    // harm to the cache.
    if (multi >= 1 && multi <= 3) libMM::setIntegerForKey(kMultiKey, multi);
}

bool GenieTreasureController::checkBuyHighBet(const Value& purchaseData, const Value& collectStoreData,
                                              const Once<>& next)
{
    // The common check is asked only if one of the first two holds. Otherwise the result is false,
    // and next is not called from here.
    return (checkResumeFeature() || checkIsActMailActive()) &&
           FeatureBoardController::checkBuyHighBet(purchaseData, collectStoreData, next);
}

// --- The catalogue ---

int GenieTreasureController::getCatalogCollectedCount() const
{
    int count = 0;
    // A flag counts only when it equals 1.
    for (const Value& flag : state()["catalog"].list()) count += flag == 1;
    return count;
}

int GenieTreasureController::getPreCatalogRevealCount() const
{
    int count = 0;
    // Counts what the player has been shown on this device; the dialog subtracts it from the
    // number found to get the new ones.
    for (int reward = 1; reward <= GenieTower::kRewards; ++reward) count += isCatalogRevealPlayed(reward);
    return count;
}

bool GenieTreasureController::hasClaimableCatalogReward() const
{
    Value limits = state()["collect_limit"];
    int found = getCatalogCollectedCount();
    // Starts at the tier after the last collected one and ends at the first tier without a limit.
    for (int tier = state()["collect_level"].countUpTo(static_cast<int>(limits.length())) + 1;
         limits.has(tier); ++tier)
        if (found >= limits[tier].number()) return true;
    return false;
}

// Counts the tiers in a row that are reached but not collected, and stops at the first that is not
// reached. With limits 3, 6 and 10, one tier collected and 10 rewards found, tiers 2 and 3 are
// due, so it returns 2. With 7 found it returns 1.
int GenieTreasureController::getCatalogRewardCount() const
{
    Value limits = state()["collect_limit"];
    int collected = state()["collect_level"].countUpTo(static_cast<int>(limits.length()));
    int count = 0, found = getCatalogCollectedCount();
    while (limits.has(collected + count + 1) && found >= limits[collected + count + 1].number()) ++count;
    return count;
}

// The end time makes the key different for each run of the event, so marks and speed from an
// earlier run do not carry over.
std::string GenieTreasureController::runKey(const std::string& name) const
{
    return name + std::to_string(state()["end_ts"].integer());
}

bool GenieTreasureController::isCatalogRevealPlayed(int reward) const
{
    return libMM::getIntegerForKey(runKey(format("genie_treasure_catalog_reveal_50071_%d_", reward))) == 1;
}

void GenieTreasureController::setCatalogRevealPlayed(int reward, int value) const
{
    // The key has to be built just as in isCatalogRevealPlayed, or the mark would never be found
    // again.
    RunMarks::set("genie_treasure_catalog_reveal_", state()["end_ts"].integer(),
                  runKey(format("genie_treasure_catalog_reveal_50071_%d_", reward)), value);
}

std::string GenieTreasureController::getRewardPicture(int reward) const
{
    using namespace GenieTower;
    // Both staff rewards share the token's icon, and the double wilds use the pictures of the
    // single ones. Other numbers are clamped to the known rewards, so an odd one still gets a
    // picture name.
    if (reward == Staff || reward == Staff2) return getIconPath();
    if (reward == Vortex) return getPicturePath("vortex.png");
    if (reward == WildGem2) reward = WildGem;
    if (reward == WildBooster2) reward = WildBooster;
    return getPicturePath(format("icon/reward_%d.png", std::clamp(reward, 1, kRewards)));
}

/// The kit's book asks for the pieces of its sets: here, the rewards of the catalogue's sections.
Value GenieTreasureController::getCatalogSets() const
{
    // Sets and their pieces are appended in the catalogue's order and read from 1, so page 2 of
    // the dialog is sets[2]. A piece is 1 when collected, else 0.
    Value sets = Value::table();
    for (const auto& rewards : GenieTower::catalog()) {
        Value pieces = Value::table();
        for (int reward : rewards) pieces.add(isCatalogCollected(reward) ? 1 : 0);
        sets.add(pieces);
    }
    return sets;
}

bool GenieTreasureController::isUnSeePiece(int set, int piece) const
{
    // Set and piece count from 1, hence the steps down. A 0 would wrap to a huge index, which at()
    // refuses.
    int reward = GenieTower::catalog().at(static_cast<size_t>(set - 1)).at(static_cast<size_t>(piece - 1));
    return isCatalogCollected(reward) && !isCatalogRevealPlayed(reward);
}

void GenieTreasureController::markSeeCandy(int set) const
{
    for (int reward : GenieTower::catalog().at(static_cast<size_t>(set - 1)))
        if (isCatalogCollected(reward)) setCatalogRevealPlayed(reward);
}

bool GenieTreasureController::isSetDue(int) const
{
    // The set makes no difference, because prizes depend on the number found in the whole
    // catalogue.
    return hasClaimableCatalogReward();
}

std::string GenieTreasureController::getCatalogPicture(int set, int piece) const
{
    return getRewardPicture(
        GenieTower::catalog().at(static_cast<size_t>(set - 1)).at(static_cast<size_t>(piece - 1)));
}

// --- Speed ---

int GenieTreasureController::getSpeedLevel() const
{
    // Without a stored value the speed is 1, and a stored one outside 1 to 3 is brought back into
    // that range. setSpeedLevel stores what it gets, so this is where the range is kept.
    return static_cast<int>(std::clamp<int64_t>(
        libMM::getIntegerForKey(runKey("genie_treasure_speed_level_"), 1), 1, GenieTreasureConfig::kFastest));
}

void GenieTreasureController::setSpeedLevel(int speedLevel) const
{
    RunMarks::set("genie_treasure_speed_level_", state()["end_ts"].integer(),
                  runKey("genie_treasure_speed_level_"), speedLevel);
}

void GenieTreasureController::playMusic(std::string_view name, bool bLoop, bool useSpeed) const
{
    std::string folder = "activities/genie_treasure/sounds/";
    // Sounds that are not in SPEED_SOUNDS play at normal speed even if useSpeed is set.
    int speed =
        useSpeed && std::ranges::count(GenieTreasureConfig::SPEED_SOUNDS, name) > 0 ? getSpeedLevel() : 1;
    // At speed 2, "lampMove" becomes "lampMove_2x" in the folder "2x/".
    std::string fastFolder = format("%s%dx/", folder.c_str(), speed),
                fastName = format("%s_%dx", std::string(name).c_str(), speed);
    // If the faster recording is missing, the normal one plays from the main folder. The extension
    // is needed for the file check only; the jukebox gets the bare name.
    bool isFast = speed > 1 && Files::exists(fastFolder + fastName + ".mp3");
    Jukebox::playMusic(isFast ? fastName : name, {.resPath = isFast ? fastFolder : folder, .loop = bLoop});
}
