/*
 * Connects the coin pusher with the server, with its dialogs and with the rest of the client.
 * Commands go out through the request methods; replies come back through the handlers set in the
 * constructor or through the queue and claims that the class holds. The game runs in its own
 * scene: enterGameScene checks whether the player may go in, innerEnterGameScene remembers the
 * theme he came from and starts the scene, and the main dialog's result leads to exitGameScene.
 * ALevelScene marks the whole visit, and bResetGameExit carries the wish for a new round beyond
 * it.
 */
#include "src/Systems/Activity/Activities/XmasMiniGame2025/XmasActController.h"

#include "engine/core/Json.h"
#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "rules/Games.h"
#include "rules/MiniGame/GameLevels.h"
#include "rules/XmasMiniGame2025/PusherCoins.h"
#include "src/Common/Feature.h"
#include "src/Config/Config.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Ports/CoinPusher.h"
#include "src/Ports/Lobby.h"
#include "src/Ports/MiniGames.h"
#include "src/Ports/Theme.h"
#include "src/SlotGameTheme/Config/SlotCommands.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/SlotGameTheme/core/ThemeEntrance.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/XmasActConfig.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/XmasMainDialog.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/XmasSaleDialog.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/XmasScene.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/XmasSlotDialog.h"
#include "src/Systems/Activity/ActivityBase/EventLayout.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/Boards/Dialogs/GameNoticeDialog.h"
#include "src/Systems/CommonRewards/Balance.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/UI/Popup/PopupController.h"

namespace {

const Feature<XmasActController> coinPusherFeature;
const CardStampChallengeConfig::Game coinPusherStamps(Games::kXmasMiniGame2025.id, {"coin_dozer_click"});

} // namespace

XmasActController::XmasActController() : MiniGameController(XmasActConfig::describe())
{
    // Replies to drops go to the queue that sent them, which passes the state on through tellReply
    // before it answers the caller.
    on("coin_dozer_click", [this](const Value& reply) { drops_.receive(reply); });
    for (const char* command :
         {"coin_dozer_save_board_data", "coin_dozer_consume_wild", "coin_dozer_is_pause"})
        on(command, [this](const Value& reply) { tellReply(reply); });
    // The event goes out only if tellReply accepts the reply, so a refused reset does not reach
    // its listeners.
    on("coin_dozer_is_reset", [this](const Value& reply) {
        if (tellReply(reply)) EventCenter::pushEvent(eventName("ON_RESET"));
    });
    // Items that were bought elsewhere wait until the player is back at the machine.
    onEvent(eventName("BUY_BOOSTER"), [this](const Value& purchase) {
        Value benefits = purchase["benefits"];
        // Asking for the pause here is what makes bought items wait; useItems on the board lifts
        // it again.
        if (benefits["cd_wild"].number() > 0 || benefits["cd_wild_2"].number() > 0) requestIsPause(true);
    });
    Ports::CoinPusher::isInXmasScene.provide(*this, &XmasActController::isInXmasScene);
    // After an exit with a reset this stays true until beginNewRound, reset or an ordinary exit
    // clears the flag, and only while the game can be played.
    Ports::CoinPusher::wantsNewRound.provide(*this, [this] { return bResetGameExit && canPlay(); });
    Ports::CoinPusher::beginNewRound.provide(*this, [this] {
        bResetGameExit = false;
        enterGameScene();
    });
    installScreens();
}

// Waiting drops and the wish for a new round belong to the state that is being thrown away, so
// they go with it.
void XmasActController::reset()
{
    MiniGameController::reset();
    drops_.clear();
    bResetGameExit = false;
}

void XmasActController::installScreens()
{
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<XmasMainDialog>(*this, data); },
        {{"rule_drop.png", "Tap the table to drop a coin. What falls over the front edge is yours."},
         {"rule_special.png", "Special coins bring gems, giant coins, cards and turns of the mini-slot."},
         {"rule_wall.png", "Coins in the gaps go to your bank. Walls, pushers and shakes help you."}});
    addDialog("SLOT_RES_DIALOG",
              [this](const Value& data) { return std::make_shared<XmasSlotDialog>(*this, data); });
    addDialog("ONE_MORE_SLOT_DIALOG", [this](const Value&) { return XmasSlotDialog::offerAnother(*this); });
    addDialog("OPEN_PACK_DIALOG", [this](const Value& data) { return makePackDialog(data); });
    addDialog("BANK_DIALOG", [this](const Value& data) { return XmasSaleDialog::bank(*this, data); });
    addDialog("BOOSTER_ACTIVE_DIALOG",
              [this](const Value& data) { return XmasSaleDialog::items(*this, data); });
}

std::shared_ptr<CreatorNode> XmasActController::makePackDialog(const Value& data)
{
    Value piece = data["piece"];
    // Both numbers count from 1 and are limited to 4 sets and 6 pieces. Without a usable number
    // the first set or piece is taken, which keeps the lookups below inside their arrays.
    int set = piece[1].place(4).value_or(1), item = piece[2].place(6).value_or(1);
    std::string name =
        XmasActConfig::SetContentConfig[static_cast<size_t>(set - 1)][static_cast<size_t>(item - 1)];
    auto dialog = std::make_shared<GameNoticeDialog>(
        *this, GameNoticeDialog::Notice{"NEW FIND!",
                                        getCatalogPicture(set, item),
                                        name + ", of the set \"" +
                                            descriptor().catalogSetNames[static_cast<size_t>(set - 1)] + "\"",
                                        {"GREAT", "ok"}});
    // The find comes out of the coin that has brought it.
    constexpr double kClosed = 0.6;
    // The coin stands where the picture will be, grows for 0.6 seconds and removes itself. The
    // picture is hidden for the same time, so one replaces the other without a gap.
    Node& picture = dialog->root().need("picture");
    Node& coin = dialog->root().add(std::make_shared<Sprite>(coinPicture(GAIN_COLLECTION)));
    coin.setPosition(picture.position());
    coin.run(sequence(eased(ease::backOut, scaleTo(kClosed, 1.8f)), removeSelf()));
    picture.setVisible(false);
    // The action runs on the picture itself, so the reference that the call holds is still good
    // when it fires.
    picture.run(sequence(delay(kClosed), show(), call([this, &picture] {
                             Vec2 middle{picture.width() / 2, picture.height() / 2};
                             createSpine("transEffect", picture, middle);
                             createSpine("collectRecv", picture, middle);
                         })));
    return dialog;
}

// --- State ---

bool XmasActController::areItemsInUse() const
{
    return state()["pause"] != 1 && Socket::getInstance().isConnected();
}

Value XmasActController::savedBoard() const
{
    // The board is kept in the state as JSON text, not as a table. With nothing saved, the default
    // "{}" parses to an empty table.
    return json::parse(state()["board_data"].text("{}")).value;
}

void XmasActController::setCacheTableForKey(std::string_view key, const Value& table) const
{
    // The activity's name goes in front of the key, so that other activities can use the same key
    // without overwriting this one. getCacheTableForKey must build the key in the same way.
    libMM::setTableForKey(getActivityName() + "_" + std::string(key), table);
}

Value XmasActController::getCacheTableForKey(std::string_view key) const
{
    return libMM::getTableForKey(getActivityName() + "_" + std::string(key));
}

std::string XmasActController::coinPicture(int type)
{
    const std::string sheet = "activities/xmas_mini_game_2025/textures/pusher";
    Sheets::load(sheet + ".plist");
    // The tower has no frame of its own here and borrows the star's. The sheet is loaded first
    // because the returned name refers to a frame in it.
    return "#" + sheet + "/" + std::string(PusherCoins::E_COIN_NAME[type == COIN_TOWER ? STAR : type]) +
           ".png";
}

std::shared_ptr<Node> XmasActController::spawnBankCoin(std::string_view coinName, double coinCnt)
{
    constexpr float kSide = 96;
    // Type 0 stands for an unknown name. Callers have to expect null then.
    int type = PusherCoins::typeOf(coinName);
    if (type == 0) return nullptr;
    auto coin = std::make_shared<Node>();
    coin->setName(std::string(coinName));
    coin->setSize({kSide, kSide});
    Node& picture = BoardKit::fitInto(coin->add(std::make_shared<Sprite>(coinPicture(type))), kSide);
    picture.setPosition(kSide / 2, kSide / 2);
    BoardKit::addText(*coin, format("x%.0f", coinCnt), 30, kSide).setPosition(kSide / 2, -kSide * 0.12f);
    return coin;
}

std::shared_ptr<Node> XmasActController::spawnPurchaseBankCoin(const Value& bankCoinList)
{
    constexpr float kWidest = 700, kGap = 20;
    auto row = std::make_shared<Node>();
    // Goes through the known kinds and not through the list, so the order in the row is fixed and
    // names outside kBankTypes are left out. A count of 0 gives no coin.
    for (int type : PusherCoins::kBankTypes) {
        std::string_view name = PusherCoins::E_COIN_NAME[type];
        if (double count = bankCoinList[name].number(); count > 0) row->add(spawnBankCoin(name, count));
    }
    EventLayout::adaptRootContent(*row, kWidest, kGap);
    return row;
}

// --- Requests ---

void XmasActController::onReceive(const Value& reply, const char* event, const Value& extra) const
{
    // A refused reply raises no event. For the others the state has been taken over by now, so
    // this activity's part is emptied in what listeners get. That happens on a deep copy, because
    // the reply itself may still be in use. Fields in extra replace those of the same name.
    if (!tellReply(reply)) return;
    Value told = reply.deepCopy();
    told["activity_data"].set(std::to_string(getActId()), {});
    for (const auto& [name, value] : extra.fields()) told.set(name, value);
    EventCenter::pushEvent(eventName(event), told);
}

void XmasActController::requestClickRefreshQueue(const Value& coin, Once<Prize> answered)
{
    // The check tells the queue whether the reply's board contains the dropped coin. A reply
    // without a board counts as a yes, since it says nothing against the coin.
    drops_.send(coin, std::move(answered), [this, id = coin["id"].toText()](const Value& reply) {
        Value board = reply["activity_data"][std::to_string(getActId())]["board"];
        return !board || board.has(id);
    });
}

void XmasActController::requestCoinCollect(const Value& data, Once<Prize> answered)
{
    collect_.send(data, std::move(answered));
}

void XmasActController::requestSaveBoardData(const Value& data) const
{
    // Written as text, which savedBoard parses again.
    Socket::getInstance().send("coin_dozer_save_board_data",
                               {{"board_data", json::write(data["board_data"])}});
}

void XmasActController::requestOneMoreSlot(bool hasTower, const Once<Value>& bought)
{
    // The slot may win nothing, so that only the chips tell.
    requestConsumeChips(
        {{"type", "coin_dozer"}, {"is_tower", hasTower ? 1 : 0}},
        [] { return User::getInstance().getChips(); }, bought);
}

void XmasActController::requestCollectChallenge(int collectType, int collectIndex, Once<Prize> answered)
{
    // The reply handler of challenge_ adds this value to its event, so it has to be stored before
    // sending. Collecting level 3 alone sends and later reports 3; collecting all levels leaves it
    // empty.
    FRecordSendChallengeIndex = collectType == GameLevels::kCollectOne ? Value(collectIndex) : Value();
    challenge_.send({{"type", collectType}, {"index", FRecordSendChallengeIndex}}, std::move(answered));
}

void XmasActController::requestConsumeWild(int pushCount) const
{
    Socket::getInstance().send("coin_dozer_consume_wild", {{"num", pushCount}});
}

void XmasActController::requestIsPause(bool isPaused) const
{
    Socket::getInstance().send("coin_dozer_is_pause", {{"pause", isPaused ? 1 : 0}});
}

void XmasActController::requestIsReset(bool wantsReset) const
{
    Socket::getInstance().send("coin_dozer_is_reset", {{"reset", wantsReset ? 1 : 0}});
}

// --- The scene ---

void XmasActController::openMainDialog(const Value&, Once<Value> callback)
{
    // The callback is answered at once and does not wait for the player to leave. What the dialog
    // returns is handled in innerEnterGameScene.
    enterGameScene();
    callback({});
}

bool XmasActController::checkNeedUpdatePackage()
{
    constexpr int kFirstWithGame = 1056;
    // The first number that passes is 1056 itself; 1055 is sent to the manual update.
    return Config::versionCode() < kFirstWithGame;
}

void XmasActController::enterGameScene()
{
    // Being in the scene already ends the call here, so a second tap cannot start a second scene.
    // The same check is why returnToFrom must clear ALevelScene before a new round begins.
    if (isInXmasScene() || !canPlay()) return;
    if (checkNeedUpdatePackage()) return PopupController::getInstance().popupDialogDirectly("update_manual");
    if (yieldToChooser()) return;
    AchievementController::getInstance().switchToManualMode();
    EventCenter::pushEvent(EVENTNAMES::ACTIVITY_CENTER::CLOSE);
    if (!isNeedChooseMul()) return innerEnterGameScene();
    openAt(OpenStyle::AtOnce, kChoosePopup, {{"act_type", getActId()}}, [this](const Value&) {
        // Both conditions are asked again after the popup: it can close without a choice, and the
        // activity can end while it is open. In either case the player stays where he is.
        if (!isNeedChooseMul() && canPlay()) innerEnterGameScene();
    });
}

void XmasActController::innerEnterGameScene()
{
    // Stays empty when the player does not come from a slot theme, and returnToFrom then chooses
    // the lobby.
    Value from;
    if (auto theme = CurrentScene::getThemeCtl<BaseSlotControl>()) {
        from = {{"themeid", theme->getThemeId()},
                {"from", SlotDataManager::getInstance().isQuestTheme() ? "quest" : CurrentScene::kCoinPusher},
                {"isLounge", Ports::Theme::isLounge()},
                {"curThemeBet", theme->getCurBet()}};
        // A theme can be left in the middle of a spin or feature, so the balance is fetched anew
        // before the theme is given up.
        if (theme->isSpinOrFeatureState()) Balance::getInstance().refresh();
        Ports::Lobby::setCurrentThemeId(-1);
        Socket::getInstance().send(SlotCommands::OUT_OF_THEME);
    }
    // The choice of a multiplier has switched back when it closed.
    AchievementController::getInstance().switchToManualMode();
    PopupController::getInstance().clearPopupList();
    auto scene = std::make_shared<XmasScene>(from);
    // From here on isInXmasScene answers true, even before the scene has loaded.
    ALevelScene = scene;
    Stage::shared().runScene(scene);
    // The callback keeps its own handle to the scene it was made for. An answer that belongs to an
    // earlier visit no longer matches ALevelScene and is ignored.
    auto left = [this, scene = ALevelScene](const Value& result) {
        // When the client ends, the dialog closes with its scene.
        if (!scene || scene != ALevelScene || !scene->isRunning()) return;
        // "reset" leaves for a new round, and any other result is an ordinary exit. "spin" goes on
        // to the favourite theme, but only if the exit has ended in the lobby.
        exitGameScene(result == "reset");
        if (result == "spin" && CurrentScene::isInLobby()) LobbyThemeControl::getInstance().enterFavourite();
    };
    // The dialog opens once loading is done. If it ends without a result, the second function
    // passes an empty one, which counts as an ordinary exit.
    scene->load([this, left] { openDialogByKey("MAIN_DIALOG", {}, {left, [left] { left({}); }}); });
}

void XmasActController::exitGameScene(bool bResetGame)
{
    // A second call after the exit finds no scene and does nothing.
    if (!ALevelScene) return;
    Value from = ALevelScene->fromInfo;
    // Set before returning, because wantsNewRound reads the flag and the way back may already open
    // the chooser.
    bResetGameExit = bResetGame;
    returnToFrom(bResetGame, from);
}

/// Back to the theme with the bet of that time, or to the lobby. A theme announces by itself, once it is
/// entered, what was achieved meanwhile.
void XmasActController::returnToFrom(bool bResetGame, const Value& from)
{
    auto& entrance = ThemeEntrance::getInstance();
    // The theme is entered as part of the condition. If that fails, or after a reset, the code
    // goes on to the lobby below.
    if (from && !bResetGame &&
        entrance.enterTheme(static_cast<int>(from["themeid"].integer()), from["from"].text(),
                            from["isLounge"] == true)) {
        if (auto theme = CurrentScene::getThemeCtl<BaseSlotControl>())
            theme->registerEnterThemeCallFunc(
                Value::function([bet = from["curThemeBet"].number()](const Value& next) {
                    // The theme is looked up again because this runs later, when another one may
                    // have been entered or none. next is called either way, so that the callbacks
                    // behind this one still run.
                    if (auto entered = CurrentScene::getThemeCtl<BaseSlotControl>()) entered->setCurBet(bet);
                    next();
                    return Value();
                }));
        ALevelScene = {};
        return;
    }
    Ports::Lobby::initScene(CurrentScene::kCoinPusher, true);
    // Must come before beginNextRound: while the handle is set, enterGameScene takes the player to
    // be inside and returns at once.
    ALevelScene = {};
    AchievementController::getInstance().switchToAutoMode(
        {.isShow = true, .place = OpenStyle::Tail, .LobbyState = true});
    if (bResetGame && checkIsActActive()) beginNextRound();
}

/// The next theme asks again, unless the player has come back from the new round.
void XmasActController::beginNextRound()
{
    // With the chooser active, the player picks a game first and beginNewRound may follow from
    // there. Otherwise the scene is entered directly.
    if (Ports::MiniGames::getIsChooseGameActive()) return Ports::MiniGames::openChooseGameDialog({});
    enterGameScene();
}
