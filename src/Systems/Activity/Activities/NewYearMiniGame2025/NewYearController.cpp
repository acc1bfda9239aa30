/*
 * Sets up the wish hotel's game, opens its dialogs and carries the server's replies into the
 * state. The constructor describes the game, then registers the board and a maker for each dialog
 * under its key. Each command goes out through its own claim or pending request, and its reply
 * passes through onReply, which clears outdated fields, tells the reply on and then pushes an
 * event for the screens. Spines and music are looked up by short names, so callers need not know
 * file paths.
 */
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/NewYearController.h"

#include "rules/Games.h"
#include "src/Common/Feature.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelBoard.h"
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelDetectiveDialog.h"
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelFireworkDialog.h"
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelLotteryDialog.h"
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelResultDialog.h"
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelSaleDialog.h"
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelWishDialog.h"
#include "src/Systems/Activity/Boards/Dialogs/GameNoticeDialog.h"
#include "src/Systems/Activity/Boards/Dialogs/GamePrizeDialog.h"
#include "src/UI/PopupMusic.h"
#include "src/UI/SpineTools.h"

namespace {

const Feature<NewYearController> hotelFeature;
const CardStampChallengeConfig::Game hotelStamps(Games::kNewYearMiniGame2025.id, {"wish_hotel_choose_door"});

// Describes the game to the shared mini-game code. The constructor hands the result to the base
// class before the controller itself exists, so nothing here may depend on the controller.
MiniGameDescriptor describeHotel()
{
    auto game = MiniGameDescriptor::seasonal(Games::kNewYearMiniGame2025, "new_year_mini_game_2025",
                                             "NEW_YEAR_MINI_GAME_2025");
    game.storing = MiniGameDescriptor::Storing::Deep;
    game.wholeFields = {"door", "box", "ans", "wish", "pass_level_reward"};
    game.maxLevel = WishHotel::kFloors;
    game.tokenIcon = "mode_icon.png";
    game.downloadsFirst = true;
    game.music = "game_bgm";
    game.spines = {{"token_light", {"token_fx"}}};
    const std::pair<const char*, const char*> popups[] = {
        {"TOKEN_SALE_DIALOG", "_sale"},
        {"CHIPS_BUY_TOKEN_DIALOG", "_token_converse"},
        {"COLLECT_LEVEL_DIALOG", "_final_reward"},
        {"REPLAY_DIALOG", "_replay"},
        {"MATH_DIALOG", "_math"},
        {"MATH_SUCCESS_DIALOG", "_math_success"},
        {"FIREWORK_DIALOG", "_firework"},
        {"FIREWORK_FAIL_DIALOG", "_firework_fail"},
        {"FIREWORK_REWARD_DIALOG", "_firework_reward"},
        {"LOTTERY_DIALOG", "_lottery"},
        {"LOTTERY_WISH_DIALOG", "_lottery_wish"},
        {"LOTTERY_RESULT_DIALOG", "_lottery_result"},
        {"CATALOG_DIALOG", "_lottery_candy"},
        {"COLLECT_SET_DIALOG", "_lottery_candy_collect"},
    };
    // Each dialog name is the game's name plus a suffix, so "MATH_DIALOG" maps to the name
    // followed by "_math".
    for (const auto& [key, suffix] : popups) game.popupNameEnum[key] = game.name + suffix;
    game.hasCatalog("CANDY JAR", {"BONBONS", "LOLLIPOPS", "CANDY CANES"});
    game.highBonusPicture = "dialog_candy_collection/dialog_candy_collection9.png";
    game.popupNameEnum.erase("COLLECT_CATALOG_DIALOG"); // the last set's dialog pays that too
    // There is more to do while a door game is unfinished or a whole wish is left; half a wish
    // does not count, as a pull costs one.
    game.hasMore = [](const Value& state) {
        constexpr int kUnfinishedGame = 2;
        bool hasDoorGame = false;
        for (const Value& door : state["door"].list()) hasDoorGame |= door[2] == kUnfinishedGame;
        return hasDoorGame || state["act_wild"].number() >= 1;
    };
    return game;
}

// The dialog is built only when its key is opened, with the data of that opening. The maker holds
// the hotel by reference, so the hotel must outlive its registration.
template <class Dialog>
void addHotelDialog(NewYearController& hotel, const char* key)
{
    hotel.addDialog(key, [&hotel](const Value& data) { return std::make_shared<Dialog>(hotel, data); });
}

} // namespace

NewYearController::NewYearController() : NewYearState(describeHotel())
{
    onGranted("wish_hotel_make_a_wish", &NewYearController::onSendSelectWish);
    installScreens();
}

void NewYearController::installScreens()
{
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<HotelBoard>(*this, data); },
        {{"room_lift.png", "Open doors with your keys. The lift takes you to the floor's prize."},
         {"room_detective.png", "Other doors hide coins, wishes, a case to solve or fireworks."},
         {"room_wish.png", "Spend wishes in the lottery, and collect its candies for more."}});
    addHotelDialog<HotelSaleDialog>(*this, "TOKEN_SALE_DIALOG");
    addHotelDialog<HotelDetectiveDialog>(*this, "MATH_DIALOG");
    addHotelDialog<HotelFireworkDialog>(*this, "FIREWORK_DIALOG");
    addHotelDialog<HotelLotteryDialog>(*this, "LOTTERY_DIALOG");
    addHotelDialog<HotelWishDialog>(*this, "LOTTERY_WISH_DIALOG");
    addHotelDialog<HotelResultDialog>(*this, "LOTTERY_RESULT_DIALOG");
    for (const char* key : {"MATH_SUCCESS_DIALOG", "FIREWORK_REWARD_DIALOG"})
        addHotelDialog<GamePrizeDialog>(*this, key);
    // This maker ignores the data it is given, as the notice's words and picture are fixed.
    addDialog("FIREWORK_FAIL_DIALOG", [this](const Value&) {
        return std::make_shared<GameNoticeDialog>(
            *this, GameNoticeDialog::Notice{"A DUD!",
                                            getPicturePath("dud.png"),
                                            "The show is over, and the pot is gone. Better luck next time!",
                                            {"OK", "ok"}});
    });
}

// A door game is opened first only if no multiplier has to be chosen. When its dialog closes, the
// method calls itself and reaches the board, since no unfinished game is left. If the player left
// the game unfinished, or cannot play on, the callback runs instead; without that check the same
// dialog would open again at once.
void NewYearController::openMainDialog(const Value& data, Once<Value> callback)
{
    const char* doorGame = isNeedChooseMul() ? nullptr : getUnfinishedDoorGame();
    if (!doorGame) return NewYearState::openMainDialog(data, std::move(callback));
    openDialogByKey(doorGame, {}, [this, data, callback](const Value&) {
        getUnfinishedDoorGame() || !canPlay() ? callback({}) : openMainDialog(data, callback);
    });
}

// --- Commands ---

void NewYearController::onReply(const Value& reply, const char* event,
                                std::initializer_list<const char*> replaced)
{
    // Cleared before anyone hears of the reply, so a move without wishes does not report those of
    // the move before. The wish counter fills it in later, when it takes the gain in.
    wonWishes = 0;
    // For a replaced field, absence from the reply means that it is gone. If a detective reply
    // brings "box" but no "ans", the old clues are cleared and the suitcases are left alone. A
    // reply without a block for this activity clears nothing.
    Value block = reply["activity_data"][std::to_string(getActId())];
    for (const char* field : replaced)
        if (block.isTable() && state().has(field) && !block.has(field)) state().set(field, {});
    // The event comes last, so its listeners are told after the reply has been passed on.
    tellReply(reply);
    EventCenter::pushEvent(eventName(event), reply);
}

void NewYearController::sendSelectWish(const Value& fields, Once<> made)
{
    // While one wish is waiting for its answer, another is not sent; the callback is handed on
    // only with a request that goes out.
    if (!wish_.waiting()) wish_.send("wish_hotel_make_a_wish", fields, std::move(made));
}

void NewYearController::onSendSelectWish(const Value& reply)
{
    // The reply is handled before the wait ends, so whoever waits for the wish finds the state
    // already up to date.
    onReply(reply, "SELECT_WISH");
    wish_.finish();
}

// --- Animations and music ---

Skeleton* NewYearController::createSpine(std::string_view name, Node& node, Vec2 pos) const
{
    // Goes plays once and is not retained, Stays plays once and is retained, and Loops repeats and
    // is retained as well.
    enum Ending { Goes, Stays, Loops };
    static constexpr struct {
        const char *name, *file, *animation; // a file that begins with "/" lies outside the package
        int z;
        Ending ending;
    } kSpines[] = {
        {"mat", "main/cd", "jz", 1, Stays},
        {"box", "main/box", "open1_jz", 1, Stays},
        {"new", "/header_footer_v2/style1/spines/3new/spine", "new_idle", 1, Loops},
        {"math_box", "math_game/y_men", "animation", 1, Goes},
        {"accept_num_math", "math_game/jieshou", "animation", -1, Goes},
        {"accept_wish_math", "main_hotal/js", "animation", 1, Goes},
        {"lion_hand", "/commonEffect/lion_hand/gonghuixiaoshou", "idle", 1, Loops},
        {"shield_down", "lottery_main/baojika", "animation_71", 1, Goes},
        {"refresh_result", "lottery_main/shuaxin", "animation_182_279", 10, Goes},
        {"and_reward_light1", "lottery_results/kapian1", "animation", 1, Loops},
        {"and_reward_light2", "lottery_results/kapian2", "animation", 1, Loops},
        {"and_reward_light3", "lottery_results/kapian3", "animation", 1, Loops},
        {"math_show_light", "main_hotal/zc", "animation", 1, Goes},
        {"fire_jump_accept", "game_a_collect/jieshou1", "animation", 1, Goes},
    };
    // The first entry with the name wins. "mat" loads "main/cd" from the spines folder of this
    // activity, while the file of "new" only loses its leading slash and is taken as a path of its
    // own.
    for (const auto& [known, file, animation, z, ending] : kSpines)
        if (name == known)
            return SpineTools::addSpineAnimation(
                node,
                {.file = *file == '/' ? file + 1 : "activities/" + getActivityName() + "/spines/" + file,
                 .animateName = animation,
                 .pos = pos,
                 .zOrder = z,
                 .isLoop = ending == Loops,
                 .isRetain = ending != Goes});
    return nullptr;
}

void NewYearController::playMusic(const std::string& name)
{
    // One marker for each name that is playing, so a repeated call before recoverLastMusic changes
    // nothing. The entries of a std::map do not move, so a marker keeps its address while other
    // names come and go.
    auto [marker, isNew] = musicMarkers_.try_emplace(name);
    if (!isNew) return;
    // "firework_bgm" takes "game_bgm" from the firework package, "lottery_bgm" takes "pull_bgm"
    // from the hotel's own, and other names take the hotel's "game_bgm".
    std::string package = name == "firework_bgm" ? "new_firework_party" : getActivityName();
    PopupMusic::playBgMusic(marker->second, "activities/" + package + "/sounds/" +
                                                (name == "lottery_bgm" ? "pull_bgm" : "game_bgm"));
}

void NewYearController::recoverLastMusic(const std::string& name)
{
    // Taking the entry out makes a second call, or one for a name that is not playing, do nothing.
    // The extracted node keeps the marker alive until the music has been given back.
    if (auto marker = musicMarkers_.extract(name)) PopupMusic::recoverLastMusic(marker.mapped());
}
