#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelFireworkDialog.h"

#include "engine/draw/Sprite.h"
#include "rules/NewYearMiniGame2025/WishHotel.h"
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/NewYearController.h"
#include "src/UI/UICommonButton.h"

HotelFireworkDialog::HotelFireworkDialog(NewYearController& played, const Value&)
    : HotelRoomDialog(played, "firework", "firework_bgm")
{
    for (int pos = 1; pos <= WishHotel::kRockets; ++pos)
        onClick("root.rockets.rocket_" + std::to_string(pos) + ".btn", [this, pos] {
            light(pos);
        }).setPressedNode(root().need("rockets.rocket_" + std::to_string(pos)));
    auto take = [this] {
        if (!isBusy())
            hotel.sendPlayFirework({{"collect", 1}},
                                   awaitMove([this](const Prize& prize) { endShow(prize); }));
    };
    UICommonButton::create(root().need("take_node"), {"TAKE POT", take, 2});
}

bool HotelFireworkDialog::isUnderWay() const
{
    const char* doorGame = hotel.getUnfinishedDoorGame();
    return doorGame && std::string_view(doorGame) == "FIREWORK_DIALOG";
}

void HotelFireworkDialog::showState()
{
    Value told = hotel.state()["firework_stage"];
    int64_t stage = told.integer();
    bool isFirst = told == 0; // else there may be a pot to take
    for (int number = 1; number <= WishHotel::kPots; ++number) {
        Node& pot = root().need("pot_" + std::to_string(number));
        showPrize(pot, hotel.state()["firework_prizes"][number]);
        pot.need("mark").setVisible(number == stage);
        pot.setOpacity(number < stage ? 110 : 255);
    }
    for (const auto& place : root().need("rockets").children()) {
        auto& rocket = place->need<Sprite>("picture");
        rocket.stopAll();
        rocket.setGrey(false);
        rocket.setPosition(0, 0);
        rocket.setRotation(0);
        rocket.run(fadeIn(0.2));
    }
    setText("hint", isFirst ? "Light a rocket. The first is always safe!"
                            : "One is a dud. Light another, or take the pot?");
    root().need("take_node").setVisible(!isFirst);
    root().need("wish_node").setPosition(isFirst ? 0 : -180, root().need("wish_node").y());
}

void HotelFireworkDialog::showAfterFunc()
{
    if (isBusy() || hotel.getGuideList()[3] > 0) return;
    hotel.setGuideStep(1, 5);
    guide(root().need("rockets"), "Each rocket raises the pot. Stop in time: a dud loses it all!");
}

void HotelFireworkDialog::light(int pos)
{
    if (isBusy()) return;
    Node& rocket = root().need("rockets.rocket_" + std::to_string(pos) + ".picture");
    rocket.run(forever(sequence(rotateTo(0.05, 4), rotateTo(0.05, -4))));
    hotel.sendPlayFirework({{"pos", pos}},
                           awaitMove([this, &rocket](const Prize& prize) { launch(rocket, prize); }));
}

void HotelFireworkDialog::launch(Node& rocket, const Prize& prize)
{
    constexpr double kClimb = 0.45;
    rocket.stopAll();
    rocket.setOpacity(255);
    if (!isUnderWay() && prize.empty() && hotel.getWishes() <= wishes.getActWild()) {
        BoardKit::playSound("miss");
        rocket.setGrey(true);
        rocket.run(together(jumpBy(0.4, {0, -30}, 70, 1), rotateTo(0.4, 95)));
        return run(sequence(delay(0.4),
                            call([this, prize] { leaveFor("FIREWORK_FAIL_DIALOG", "", prize, root()); })));
    }
    Node* pot = root().find("pot_" + std::to_string(hotel.state()["firework_stage"].integer()));
    Vec2 top = (pot ? *pot : root()).worldCenter();
    rocket.run(sequence(moveTo(kClimb, rocket.parent()->fromWorld(top)), fadeOut(0.05)));
    run(sequence(delay(kClimb), call([this, place = root().fromWorld(top)] { burst(place); }), delay(0.45),
                 call([this, prize] { isUnderWay() ? settle() : endShow(prize); })));
}

void HotelFireworkDialog::burst(Vec2 place)
{
    BoardKit::playSound("win");
    Node& sky = root().need("fly_node");
    hotel.createSpine("fire_jump_accept", sky, place);
    auto& sparks = sky.add(std::make_shared<Sprite>(hotel.getPicturePath("room_firework.png")));
    sparks.setPosition(place);
    sparks.setScale(0.2f);
    sparks.run(
        sequence(together(eased(ease::backOut, scaleTo(0.5, 2.2f)), sequence(delay(0.3), fadeOut(0.35))),
                 removeSelf()));
}

void HotelFireworkDialog::endShow(const Prize& prize)
{
    leaveFor("FIREWORK_REWARD_DIALOG", "WHAT A SHOW!", prize, root().need("pot_3"));
}
