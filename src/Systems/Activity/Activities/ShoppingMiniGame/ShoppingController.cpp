/*
 * Runs the box cutting game between the server and the open board. Cuts are sent through the queue
 * `cuts_`, and replies to the cut command return to it; for a settled cut it calls
 * onSendPackageTrackerCut2, which tells the board by events and then runs the caller's callback.
 * The controller also edits the lists of covering boxes that the open board owns, so those methods
 * need setObjMain first. Scissors wait in a list of their own, and checkScissorsList releases one
 * per call.
 */
#include "src/Systems/Activity/Activities/ShoppingMiniGame/ShoppingController.h"

#include "rules/Games.h"
#include "src/Common/Feature.h"
#include "src/Event/EventCenter.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Activities/ShoppingMiniGame/ShoppingConfig.h"
#include "src/Systems/Activity/Activities/ShoppingMiniGame/ShoppingEvents.h"
#include "src/Systems/Activity/Activities/ShoppingMiniGame/ShoppingMainDialog.h"

namespace {

const Feature<ShoppingController> shoppingFeature;
const CardStampChallengeConfig::Game shoppingStamps(Games::kShoppingMiniGame.id,
                                                    {ShoppingController::kCutCommand});

MiniGameDescriptor describeShopping()
{
    auto game =
        MiniGameDescriptor::seasonal(Games::kShoppingMiniGame, "shopping_mini_game", "SHOPPING_MINI_GAME");
    game.storing = MiniGameDescriptor::Storing::Deep;
    game.wholeFields = {"map", "goods_list", "pass_level_reward"};
    // Taken from the table of looks, so a new row there also raises the highest level. The 20 rows
    // now give 20.
    game.maxLevel = std::size(ShoppingConfig::mapConfig);
    game.guideForm = MiniGameDescriptor::GuideForm::Value;
    game.popupNameEnum.insert({{"COLLECT_LEVEL_DIALOG", "shopping_mini_game_gift"},
                               {"COLLECT_ROUND_DIALOG", "shopping_mini_game_final_gift"},
                               {"CATALOG_DIALOG", "shopping_mini_game_candy"},
                               {"COLLECT_SET_DIALOG", "shopping_mini_game_candy_set_complete"},
                               {"COLLECT_CATALOG_DIALOG", "shopping_mini_game_candy_complete"},
                               {"REPLAY_DIALOG", "shopping_mini_game_replay"},
                               {"CHIPS_BUY_TOKEN_DIALOG", "shopping_mini_game_booster"}});
    game.hasCatalog("CANDIES", {"LOLLIPOPS", "TOFFEES", "CANDY CANES", "GUMMY BEARS"});
    game.tokenIcon = "mode_icon.png";
    game.downloadsFirst = game.opensOnce = true;
    game.musicOutlastsDialogs = false;
    game.spines = {{"mat", {"main/cd", "jz", 1}},
                   {"box", {"main/box", "open1_jz", 1}},
                   {"cut1", {"main/box", "h1", 1, false}},
                   {"cut2", {"main/box", "h2", 1, false}},
                   {"cut3", {"main/box", "h3", 1, false}},
                   {"goods_light", {"main/zg", "fen", -1}},
                   {"fireworks", {"main/lz", "animation1", 99, false}},
                   {"gift_card", {"main/ka", "jz", -1}},
                   {"gift_card_light", {"main/xx", "ka", 2, false}},
                   {"scissors", {"main/jd", "all", 1}},
                   {"giftBox_light", {"main/gz", "sg1", 1}},
                   {"change_level", {"main/fs", "in", 1, false}},
                   {"new", {"3new", "new_idle", 1}}};
    return game;
}

// Prizes are grouped by kind, so this searches the list of each kind. A prize with a `way` is what
// marks scissors, whatever its kind is called.
bool bringsScissors(const Value& reply)
{
    for (const auto& [kind, prizes] : reply["prize_info"].fields())
        for (const Value& prize : prizes.list())
            if (prize.has("way")) return true;
    return false;
}

} // namespace

ShoppingController::ShoppingController() : MiniGameController(describeShopping())
{
    // Replies go to the queue and not straight to the board, because several cuts may be under way
    // and the queue has to find the one that is answered.
    on(kCutCommand, [this](const Value& reply) { cuts_.receive(reply); });
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<ShoppingMainDialog>(*this, data); },
        {{"box_1.png", "Cut boxes open and free all goods on your list to win the level's gift."},
         {"scissors.png", "Scissors open whole lines for free. Gift cards add 10% to the gift's coins."},
         {"candy_jar.png", "Collect the candies in the boxes: each full set pays a prize."}});
}

void ShoppingController::reset()
{
    // After the base class has reset, the waiting cuts and scissors go too, so scissors queued for
    // the former board cannot be released on the next one.
    MiniGameController::reset();
    cuts_.clear();
    clearScissorsList();
}

ShoppingController::Place ShoppingController::placeOf(const Value& pos)
{
    // Limits both coordinates. Lists count from 1, so [3, 5] is row 3, column 5.
    constexpr int kMostLines = 100;
    return {pos[1].countUpTo(kMostLines), pos[2].countUpTo(kMostLines)};
}

const ShoppingConfig::Map& ShoppingController::getMapConfig() const
{
    // The level is clamped before 1 is taken off for the array index. Level 0 uses index 0, level
    // 20 uses index 19, and level 25 also uses 19, so a level outside the table still gets looks.
    return ShoppingConfig::mapConfig[std::clamp(getCurLevel(), 1,
                                                static_cast<int>(std::size(ShoppingConfig::mapConfig))) -
                                     1];
}

void ShoppingController::playSound(std::string_view name) const
{
    Jukebox::playMusic(name, {.resPath = "activities/shopping_mini_game/sounds/"});
}

// --- Cuts ---

void ShoppingController::sendPackageTrackerCut(const Value& request, bool is_two_layer_box,
                                               Once<Prize> answered)
{
    // Both cuts of a two-layer box have the same position; the first one's reply shows the second layer.
    auto showsSecondLayer = [this, pos = request["pos"].deepCopy()](const Value& reply) {
        Value map = reply["activity_data"][std::to_string(getActId())]["map"];
        // The first entry of a cell tells its layer. Where no number is found, -1 is compared
        // instead.
        return map[pos[1]][pos[2]][1].toNumber(-1) == double{ShoppingBoard::SecondLayer};
    };
    // The test tells the first cut's reply from the second's. It holds a deep copy of the position
    // because it runs after this call has returned. Other boxes get an empty test, as their
    // position needs no further distinction.
    cuts_.send(request, std::move(answered),
               is_two_layer_box ? MoveQueue::IsOwn(showsSecondLayer) : MoveQueue::IsOwn());
}

void ShoppingController::onSendPackageTrackerCut2(const Prize& prize, const Once<Prize>& answered) const
{
    using namespace EVENTNAMES::SHOPPING_MINI_GAME;
    auto disable = [](std::initializer_list<const char*> events) {
        for (const char* event : events) EventCenter::pushEvent(event, {{"disable_btn", true}});
    };
    const Value& reply = prize.reply();
    // The `disable_btn` value sets the direction, not the event's name. This must come before the
    // disabling below: when the level is passed, the same event is pushed again with true, and the
    // later one has to win.
    EventCenter::pushEvent(MAIN_BOX_BTN_ENABLE2, {{"disable_btn", false}});
    tellReply(reply);
    EventCenter::pushEvent(PACKAGE_TRACKER_CUT, reply);
    answered(prize);

    // Scissors or a full catalog set block MAIN_BOX_BTN_ENABLE alone. A passed level blocks the
    // other two as well. This follows `answered`, so the caller's callback runs before the buttons
    // are blocked.
    bool passesLevel = reply.has("pass_level_reward");
    if (passesLevel || reply.has("catalog_set_reward") || bringsScissors(reply))
        disable({MAIN_BOX_BTN_ENABLE});
    if (passesLevel) disable({MAIN_BTN_ENABLE, MAIN_BOX_BTN_ENABLE2});
    // Steps below 3 hide the guide after a cut. Step 4 blocks the buttons only if the cut brought
    // a new gift, and step 3 does neither.
    int guideStep = getUserGuideRemoteValue();
    if (guideStep < 3) EventCenter::pushEvent(HIDE_GUIDE2);
    if (guideStep == 4 && reply.has("new_gift")) disable({MAIN_BOX_BTN_ENABLE, MAIN_BTN_ENABLE});
}

// --- Cover boxes ---

void ShoppingController::setObjMain(ShoppingMainDialog& dialog)
{
    objMain_ = dialog;
}

ShoppingMainDialog* ShoppingController::getObjMain() const
{
    // The cast holds because setObjMain alone fills the handle, and it accepts nothing but a
    // ShoppingMainDialog.
    return objMain_ ? static_cast<ShoppingMainDialog*>(&*objMain_) : nullptr;
}

std::vector<ShoppingController::Place>* ShoppingController::coverBoxesAt(Place coordinate)
{
    // The cell's third entry is the index of the goods beneath it, which is looked up among the
    // board's goods. The result points into the board's own list, so use it at once and do not
    // keep it.
    if (!getObjMain()) return nullptr;
    Value index = getData()["map"][coordinate.row][coordinate.column][3];
    for (auto& goods : getObjMain()->goods_list)
        if (index == goods.goods_index) return &goods.cover_box_list;
    return nullptr;
}

bool ShoppingController::isLastCoverBox(Place coordinate)
{
    // Only the number of boxes is checked, not whether this one is among them. Ask before
    // refreshCoverBoxLists removes the box; afterwards, a count of 1 would mean a different box.
    auto* boxes = coverBoxesAt(coordinate);
    return boxes && boxes->size() == 1;
}

void ShoppingController::refreshCoverBoxLists(int layersLeft, Place coordinate)
{
    // The index comes from the stored map but the list from the open board, and after a pass these
    // can differ. With level 5 stored and level 4 on screen, the same place could name other
    // goods, so nothing is erased. A box with 1 layer left also stays.
    auto* boxes = coverBoxesAt(coordinate);
    if (layersLeft == 0 && boxes && getData()["level"] == getObjMain()->level) std::erase(*boxes, coordinate);
}

bool ShoppingController::isLevelUp() const
{
    // One goods item with a box left makes this false. A board without goods gives true, as all_of
    // does for an empty range.
    return getObjMain() && std::ranges::all_of(getObjMain()->goods_list, [](const auto& goods) {
               return goods.cover_box_list.empty();
           });
}

// --- Scissors ---

void ShoppingController::addScissorsList(const Value& coordinate, int way)
{
    // A null coordinate is dropped here, so checkScissorsList never releases scissors without a
    // place.
    if (coordinate) scissors_list.push_back({{"coordinate", coordinate}, {"way", way}});
}

bool ShoppingController::checkScissorsList()
{
    if (scissors_list.empty()) return false;
    // The entry is copied and removed before the event is pushed, so a listener may add scissors
    // or call this again without meeting the same entry. After adding A and B, three calls push A,
    // push B and return false.
    Value next = scissors_list.front();
    scissors_list.pop_front();
    EventCenter::pushEvent(EVENTNAMES::SHOPPING_MINI_GAME::SCISSORS_CUT_END, next);
    return true;
}
