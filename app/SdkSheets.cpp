#include "app/SdkSheets.h"

#include "engine/draw/ColorLayer.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Controllers/Login/LoginPlatforms.h"
#include "src/UI/BackKey.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupAnimation.h"

namespace {

/// The layout's `cancel_btn` and the other button end it.
Node& slideIn(const std::string& layout, const char* agreeButton, std::function<void(bool hasAgreed)> ended)
{
    constexpr int kAboveAll = 1000;
    constexpr float kHeight = 700;
    constexpr double kSlide = 0.25;
    Node& view = Stage::shared().overlay().add(std::make_shared<Node>(), kAboveAll);
    OnScreen::on(Layer::Cover, view);
    view.setPosition(Screen::center().x, 0);
    auto& shade = view.add(std::make_shared<ColorLayer>(Color{5, 2, 16}, Size{4000, 8000}, 0));
    shade.setTouch(*PopupAnimation::touchShield()->touch());
    shade.run(fadeTo(kSlide, 150));

    Node& card = view.add(CreatorUITools::getInstance().createUi(layout));
    card.setPosition(0, -kHeight);
    card.run(moveTo(kSlide, {0, 0}));

    auto leave = [&view, &card, ended = std::move(ended)](bool hasAgreed) {
        if (view.marks()["isLeaving"]) return;
        view.mark("isLeaving", true);
        card.run(moveTo(kSlide, {0, -kHeight}));
        view.run(sequence(fadeOut(kSlide), call([&view] { view.removeFromParent(); })));
        ended(hasAgreed);
    };
    auto cancel = [leave] { leave(false); };
    card.need<Button>(std::string("root.") + agreeButton).onClick([leave] { leave(true); });
    card.need<Button>("root.cancel_btn").onClick(cancel);
    BackKey::listen(view, cancel);
    return view;
}

} // namespace

void showPaymentSheet(const PaymentSheet& sheet)
{
    Node& view = slideIn("purchase/ui/sheet", "pay_btn", [ended = sheet.ended](bool hasPaid) {
        ended(hasPaid ? PaymentSheet::Outcome::Succeed : PaymentSheet::Outcome::Cancel);
    });
    view.setName("payment_sheet");
    view.need<Label>("sheet.root.seller").setText(sheet.seller);
    view.need<Label>("sheet.root.item").setText(sheet.item);
    view.need<Label>("sheet.root.price").setText(sheet.price);
}

void showSignInSheet(const std::string& platform, const SignInSimulator::Answered& answered)
{
    std::string title = LoginPlatforms::titleOf(platform);
    Node& view = slideIn("purchase/ui/sign_in_sheet", "sign_in_btn", answered);
    view.need<Label>("sign_in_sheet.root.platform").setText("Test " + title);
    view.need<Label>("sign_in_sheet.root.account").setText("Your " + title + " account");
}
