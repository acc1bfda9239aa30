/*
 * Runs the one spin of a PrizeWheel. The button locks the dialog and asks the server; an accepted
 * reply turns the wheel to the sector it names, and the callback of that turn stores the wrapped
 * prize as the result and closes.
 */
#include "src/Systems/Activity/Boards/Dialogs/GameWheelDialog.h"

#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/UICommonButton.h"

GameWheelDialog::GameWheelDialog(MiniGameController& played, Wheel wheel)
    : GameDialog(played, "game_boards/ui/wheel", {}), wheel_(std::move(wheel))
{
    setText("title", wheel_.title);
    root()
        .need("wheel_node")
        .add(std::make_shared<PrizeWheel>(wheel_.sectors, wheel_.motion))
        .setScale(0.96f);
    UICommonButton::create(root().need("spin_node"), {"SPIN", [this] { spin(); }});
}

void GameWheelDialog::spin()
{
    // Stays set for good: every answer ends in hide(), and until it comes closesOnBack() refuses
    // to close.
    isSpinning_ = true;
    root().need<Button>("spin_node.btn").setEnabled(false);
    root().need("default_close").setVisible(false);
    Handle<Node> self(*this);
    auto answered = [self, this](const Prize& prize) {
        if (!self) return;
        if (prize.isRefused()) return hide();
        root().need<PrizeWheel>("wheel_node.wheel").spinTo(wheel_.wonSector(prize.reply()), [this, prize] {
            setResult(PrizeParcel::wrap(prize));
            hide();
        });
    };
    wheel_.requestSpin({answered, [self, this] {
                            if (self) hide();
                        }});
}
