/*
 * Builds a wheel of power-ups, turns it to a result that is fixed beforehand, and reports when it
 * has rested for a moment. The constructor works out the final angle from the power-up and hands
 * it to the spinner. A tap or a timer then leads to spin(), the spinner's end leads to
 * celebrate(), and that calls `stopped`.
 */
#include "src/Systems/FortuneChest/ChestWheel.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "rules/FortuneChest/ChestRules.h"
#include "src/HControllers/Jukebox.h"
#include "src/UI/ActionTools.h"
#include "src/UI/BaseWheelExtend.h"
#include "src/UI/CreatorUITools.h"

#include <algorithm>
#include <utility>

namespace {
// The full circle is shared equally: eight power-ups, for example, would give sectors of 45
// degrees.
constexpr float kSectorAngle = 360.f / std::size(ChestRules::kPowerUps);
constexpr int kPatienceTag = 1;
} // namespace

ChestWheel::ChestWheel(double powerUp, std::function<void()> stopped) : stopped_(std::move(stopped))
{
    constexpr double kPatience = 2;
    setName("chest_wheel");
    setScale(1.3f);
    CreatorUITools::getInstance().createUi("fortune_chest/ui/turntable_node", *this);
    need("jiemian_node")
        .add(std::make_shared<Sprite>("fortune_chest/nopack/wheel_pointer.png"))
        .setPosition(2.5f, 80);
    add(CreatorUITools::getInstance().createUi("fortune_chest/ui/guide2")).setPosition(0, 310);
    // powerUp must equal an entry of kPowerUps, since its index picks the sector where the wheel
    // rests.
    auto sector = std::ranges::find(ChestRules::kPowerUps, powerUp) - std::begin(ChestRules::kPowerUps);
    // Sector i is built turned by i times kSectorAngle, so the face has to end turned back by as
    // much. With eight sectors, index 2 would sit at 90 degrees and endAngle would be -90.
    Value motion{{"speedUpTime", 0.3},
                 {"rotateTime", 0.4},
                 {"speedDownTime", 1.6},
                 {"maxSpeed", 800},
                 {"endAngle", -kSectorAngle * static_cast<float>(sector)}};
    // spinner_ is set before the tap and the timer below are armed, since both lead to spin(),
    // which uses it.
    spinner_ = &buildFace().attach(std::make_shared<BaseWheelExtend>(motion, [this] { celebrate(); }));

    auto& screen = need<Button>("common_btn");
    screen.setVisible(true);
    screen.setFeedback(Button::Feedback::None);
    screen.onClick([this] { spin(); });
    run(sequence(delay(kPatience), call([this] { spin(); })), kPatienceTag);
    ActionTools::graduallyShow(*this, 0.1, 0.2);
}

Node& ChestWheel::buildFace()
{
    constexpr float kTextRadius = 128;
    constexpr Vec2 kMiddle{5.5f, -11}; // of the frame
    Node& face = need("item_node").add(std::make_shared<Sprite>("fortune_chest/nopack/wheel_face.png"));
    face.setPosition(kMiddle);
    float turn = 0;
    for (double powerUp : ChestRules::kPowerUps) {
        auto& sector = face.add(std::make_shared<Node>());
        sector.setPosition(face.width() / 2, face.height() / 2);
        // exchange() returns the angle before the step, so the first power-up stands at 0 degrees.
        // Turning the sector node swings its label around the middle of the face.
        sector.setRotation(std::exchange(turn, turn + kSectorAngle));
        auto& text = sector.add(std::make_shared<Label>("commonfonts/Glober-Heavy.ttf", 40));
        text.setText(numberText(powerUp) + "X");
        text.setOutline(Color::hex(0x3A0A5E), 3);
        text.setPosition(0, kTextRadius);
    }
    return face;
}

void ChestWheel::spin()
{
    // After a tap the timer must not start the wheel a second time.
    stop(kPatienceTag);
    need("common_btn").setVisible(false);
    Jukebox::playMusic("wheel_spin", {.resPath = "fortune_chest/sounds/"});
    spinner_->start();
}

void ChestWheel::celebrate()
{
    Jukebox::stopMusic("wheel_spin");
    Jukebox::playMusic("wheel_green", {.resPath = "commontips/sounds/"});
    ActionTools::graduallyShow(need("bg_spine"), 0, 0.2);
    run(sequence(delay(1.2), call(stopped_)));
}
