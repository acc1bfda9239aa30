/*
 * Shows a hotel floor whose doors hide coins, wishes, bonus games or the lift to the next floor. A
 * tap sends the chosen door, and the answer swings it open, pays out and finishes the move. The
 * doors are drawn anew from the state by showState(), so animations on them must be over or
 * expendable by then. An unfinished bonus game takes over: it opens by itself once after its door
 * was opened, and until it is done a tap on a door leads back to it.
 */
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelBoard.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelWishCounter.h"
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/NewYearConfig.h"
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/NewYearController.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/RedPointTools.h"
#include "src/UI/UICommonButton.h"

namespace {

constexpr float kOpenLeaf = 0.13f; // of its width

} // namespace

HotelBoard::HotelBoard(NewYearController& hotel, const Value& data)
    : GameBoard(hotel, hotel.getUiPath("board"), data), hotel_(hotel),
      wishes_(stage().need("wish_node").add(std::make_shared<HotelWishCounter>(hotel)))
{
    hotel.clearCardCatalogRound();
    hotel.clearCardIndex();
    UICommonButton::create(stage().need("lottery.lottery_node"),
                           {"LOTTERY", [this] { enterRoom("LOTTERY_DIALOG"); }, 2, "violet"});
    EventCenter::registerObjectEvent(
        hotel.eventName("REFRESH_LOTTERY_RED_POINT"), [this](const Value&) { showLotteryBadge(); }, stage());
    HotelBoard::onScreenResize();
}

void HotelBoard::onScreenResize()
{
    constexpr float kColumn = 270;
    GameBoard::onScreenResize();
    // A side above 0 is the x of a free column beside the house; otherwise both parts go below it.
    float side = growBeside(stage().need("house"), {720, 950}, {0, 62}, kColumn);
    stage().need("wish_node").setPosition(side > 0 ? Vec2{side, 100} : Vec2{-200, -475});
    stage().need("lottery").setPosition(side > 0 ? Vec2{side, -100} : Vec2{170, -475});
}

// --- The state ---

void HotelBoard::showState()
{
    int floor = hotel_.getCurLevel();
    bool isHighEnd = NewYearController::isBonusLevel(floor);
    stage()
        .need<Sprite>("house.hall")
        .setPicture(hotel_.getPicturePath(isHighEnd ? "hall_gold.png" : "hall.png"));
    stage().need<Label>("house.floor").setText(format(isHighEnd ? "SUITES - FLOOR %d" : "FLOOR %d", floor));
    stage().need("house.doors").removeAllChildren();
    Value doors = hotel_.state()["door"];
    int played = 0;
    // On a bonus floor this picks the hint: none found says both games are here, one says one
    // more, and with two it is about the lift again.
    for (const Value& door : doors.list()) played += door[1] == "detective" || door[1] == "firework";
    stage()
        .need<Label>("house.hint")
        .setText(hotel_.getUnfinishedDoorGame() ? "A game is waiting for you!"
                 : isHighEnd && played == 0     ? "Both bonus games are on this floor!"
                 : isHighEnd && played == 1     ? "One more bonus game is on this floor!"
                                                : "Which door hides the lift?");
    // The layout depends on the number of doors, and a number without a layout shows none. Places
    // count from 0 but doors from 1, so pos is raised before use.
    if (auto places = NewYearConfig::doorPosConfig.find(doors.length());
        places != NewYearConfig::doorPosConfig.end())
        for (int pos = 0; Vec2 place : places->second) ++pos, addDoor(pos, place, doors[pos]);
    wishes_.setActWild(hotel_.getWishes());
    showLotteryBadge();
}

void HotelBoard::addDoor(int pos, Vec2 place, const Value& door)
{
    Node& node =
        stage().need("house.doors").add(CreatorUITools::getInstance().createUi(hotel_.getUiPath("door")));
    node.setName("door_" + std::to_string(pos));
    node.setPosition(place);
    // Like hotel rooms: door 2 on floor 3 is 302.
    node.need<Label>("leaf.number").setText(std::to_string(hotel_.getCurLevel() * 100 + pos));
    if (NewYearController::isBonusLevel(hotel_.getCurLevel()))
        node.need<Sprite>("leaf.wood").setPicture(hotel_.getPicturePath("leaf_gold.png"));
    auto& button = node.need<Button>("btn");
    button.setPressedNode(node);
    button.onClick([this, pos] { chooseDoor(pos); });
    // The third value is the door's state. At 0 it stays shut, at 2 it is open with something left
    // to do, and otherwise it is finished.
    if (door[2] == 0) return;

    showRoom(node, door[1]);
    node.need("leaf").setScale(kOpenLeaf, 1);
    // This door keeps its button, so that a tap can lead back into the game.
    if (door[2] == 2) {
        ActionTools::respirationNode(node.need("content"));
        hotel_.createSpine("lion_hand", node, {30, -70});
        return;
    }
    button.setVisible(false);
    node.need("room").setColor(Color::hex(0x5A4488));
    node.need("content").setOpacity(175);
}

void HotelBoard::showRoom(Node& door, const Value& kind) const
{
    // Kinds that are not listed show coins.
    std::string picture = "room_coins.png";
    for (const char* known : {"lift", "wish", "detective", "firework"})
        if (kind == known) picture = format("room_%s.png", known);
    door.need<Sprite>("content").setPicture(hotel_.getPicturePath(picture));
}

void HotelBoard::showLotteryBadge()
{
    // Capped at 100 before the cast. Less than one whole wish gives 0, and the badge falls back to
    // the other count.
    auto pulls = static_cast<int>(std::min(hotel_.getWishes(), 100.0));
    RedPointTools::updateCommonRedCount(stage().need("lottery.badge"),
                                        pulls > 0 ? pulls : hotel_.getLotteryRedPointCnt());
}

void HotelBoard::onIdle()
{
    const char* doorGame = hotel_.getUnfinishedDoorGame();
    // The exchange clears the flag whether or not a game is found, so the room is not entered
    // again by itself after the player leaves it.
    if (std::exchange(entersDoorGame_, false) && doorGame) return enterRoom(doorGame);
    if (Node* door = stage().find("house.doors.door_1");
        door && guide(1, *door, "Welcome to my hotel! Open the doors until you find the lift."))
        return;
    if (hotel_.getWishes() > 0)
        guide(3, stage().need("lottery"), "You have won a wish. Spend it in the lottery!");
}

// --- A door ---

void HotelBoard::enterRoom(const char* dialogKey)
{
    // Settling on return draws the floor anew with what has changed in the room.
    if (!isBusy()) openOver(dialogKey, {}, [this](const Value&) { settle(); });
}

void HotelBoard::chooseDoor(int pos)
{
    if (const char* doorGame = hotel_.getUnfinishedDoorGame()) return enterRoom(doorGame);
    if (!beginMove()) return;
    // Shakes the leaf until openDoor() stops it.
    doorAt(pos).need("leaf").run(forever(sequence(scaleTo(0.07, 0.95f, 1), scaleTo(0.07, 1))));
    hotel_.sendChooseDoor({{"pos", pos}},
                          awaitMove([this, pos](const Prize& prize) { openDoor(pos, prize); }));
}

void HotelBoard::openDoor(int pos, const Prize& prize)
{
    constexpr double kSwing = 0.3;
    Node &door = doorAt(pos), &content = door.need("content");
    // The lift has gone up to doors that are all shut.
    Value opened = hotel_.state()["door"][pos], room = opened[2].number() == 0 ? Value("lift") : opened[1];
    showRoom(door, room);
    // The endless shake must stop first, or it would keep changing the scale that the swing sets.
    door.need("leaf").stopAll();
    door.need("leaf").run(eased(ease::backOut, scaleTo(kSwing, kOpenLeaf, 1)));
    content.setScale(0.4f);
    content.run(eased(ease::backOut, scaleTo(kSwing, 1.15f)));
    entersDoorGame_ = hotel_.getUnfinishedDoorGame();
    hotel_.createSpine(room == "lift" ? "mat" : "box", door.need("light"));
    if (entersDoorGame_) hotel_.createSpine("math_show_light", door);
    BoardKit::playSound(room == "lift" ? "win" : "hit");

    // Runs after this method has returned, so prize and room are copied. The content is a
    // reference and relies on the doors not being redrawn before the payout.
    auto payOut = [this, &content, prize, room] {
        wishes_.collectWildReward(content, stage().need("fly_node"),
                                  hotel_.endsRound(prize.reply()) ? "final_reward" : "");
        // Coins are paid after 0.2 seconds, other finds after 0.5, which leaves more time to see
        // them.
        run(sequence(delay(room == "coins" ? 0.2 : 0.5),
                     call([this, prize] { finishMove(prize, stage().need("source")); })));
    };
    stage().need("source").setPosition(
        stage().fromWorld(content.worldCenter())); // the doors are drawn anew while coins fly
    run(sequence(delay(kSwing), call(payOut)));
}
