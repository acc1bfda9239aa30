/*
 * Slides a payment card up over a darkened screen and reports how the player left it. The pay
 * button, the cancel button and the back key all lead to one closing function, which starts the
 * way out, calls `ended` at once and removes the view when the fade is over.
 */
#include "tools/PaymentSheetView.h"

#include "engine/draw/ColorLayer.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/UI/BackKey.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/PopupAnimation.h"

void showPaymentSheet(const PaymentSheet& sheet)
{
    constexpr int kAboveAll = 1000;
    constexpr float kHeight = 700;
    constexpr double kSlide = 0.25;
    Node& view = Stage::shared().overlay().add(std::make_shared<Node>(), kAboveAll);
    view.setName("payment_sheet");
    view.setPosition(Screen::center().x, 0);
    auto& shade = view.add(std::make_shared<ColorLayer>(Color{5, 2, 16}, Size{4000, 8000}, 0));
    shade.setTouch(*PopupAnimation::touchShield()->touch());
    shade.run(fadeTo(kSlide, 150));

    Node& card = view.add(CreatorUITools::getInstance().createUi("purchase/ui/sheet"));
    card.need<Label>("root.seller").setText(sheet.seller);
    card.need<Label>("root.item").setText(sheet.item);
    card.need<Label>("root.price").setText(sheet.price);
    card.setPosition(0, -kHeight);
    card.run(moveTo(kSlide, {0, 0}));

    // `ended` is copied because the buttons are pressed long after `sheet` may be gone.
    auto leave = [&view, &card, ended = sheet.ended](PaymentSheet::Outcome outcome) {
        // Buttons and back key can still fire during the 0.25 s of fading; the mark keeps `ended`
        // from being called twice.
        if (view.marks()["isLeaving"]) return;
        view.mark("isLeaving", true);
        card.run(moveTo(kSlide, {0, -kHeight}));
        view.run(sequence(fadeOut(kSlide), call([&view] { view.removeFromParent(); })));
        ended(outcome);
    };
    auto cancel = [leave] { leave(PaymentSheet::Outcome::Cancel); };
    card.need<Button>("root.pay_btn").onClick([leave] { leave(PaymentSheet::Outcome::Succeed); });
    card.need<Button>("root.cancel_btn").onClick(cancel);
    BackKey::listen(view, cancel);
}
