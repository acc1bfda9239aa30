/*
 * Shows the sheets for paying, for the web shop and for signing in. All three go through
 * slideIn(), which builds a layout over the game, wires its buttons and the back key, and reports
 * the number of the tapped button; the callers then fill in the labels and turn the number into
 * their own answer. A sheet leaves once, and its answer goes out while it is still sliding away.
 */
#include "app/SdkSheets.h"

#include "engine/core/Text.h"
#include "engine/draw/ColorLayer.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "platform/sdk/BrowserSimulator.h"
#include "rules/Store/StoreItems.h"
#include "src/Common/Links.h"
#include "src/Controllers/Login/LoginPlatforms.h"
#include "src/UI/BackKey.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupAnimation.h"

namespace {

/// `ended` gets the number of the tapped button, from 1, and 0 for the layout's `cancel_btn`.
Node& slideIn(const std::string& layout, const std::vector<std::string>& buttons,
              std::function<void(int button)> ended)
{
    constexpr int kAboveAll = 1000;
    constexpr float kHeight = 700;
    constexpr double kSlide = 0.25;
    Node& view = Stage::shared().overlay().add(std::make_shared<Node>(), kAboveAll);
    OnScreen::on(Layer::Cover, view);
    view.setPosition(Screen::center().x, 0);
    // Starts invisible and fades in with the sliding card, but has the touch shield from the
    // beginning, so the game below gets no taps during the slide.
    auto& shade = view.add(std::make_shared<ColorLayer>(Color{5, 2, 16}, Size{4000, 8000}, 0));
    shade.setTouch(*PopupAnimation::touchShield()->touch());
    shade.run(fadeTo(kSlide, 150));

    Node& card = view.add(CreatorUITools::getInstance().createUi(layout));
    // The card starts at y -700 and moves to 0 in a quarter of a second; leaving takes the same
    // way back.
    card.setPosition(0, -kHeight);
    card.run(moveTo(kSlide, {0, 0}));

    // Buttons and back key each hold a copy of this, with its own copy of `ended`. The references
    // stay good because the handlers belong to the view's own nodes.
    auto leave = [&view, &card, ended = std::move(ended)](int button) {
        // A second tap during the quarter second of leaving ends here; otherwise one sheet could
        // report two payments.
        if (view.marks()["isLeaving"]) return;
        view.mark("isLeaving", true);
        card.run(moveTo(kSlide, {0, -kHeight}));
        view.run(sequence(fadeOut(kSlide), call([&view] { view.removeFromParent(); })));
        ended(button);
    };
    auto cancel = [leave] { leave(0); };
    // Each handler captures the number by value before it is raised, so the first button reports 1
    // and the second 2. A reference would show all of them the final count.
    for (int number = 1; const std::string& button : buttons)
        card.need<Button>("root." + button).onClick([leave, number = number++] { leave(number); });
    card.need<Button>("root.cancel_btn").onClick(cancel);
    BackKey::listen(view, cancel);
    return view;
}

} // namespace

void showPaymentSheet(const PaymentSheet& sheet)
{
    // The button's number serves as a yes or no: 1 for `pay_btn`, 0 for cancelling. `ended` is
    // copied because the sheet is only a reference, and the player answers after this function has
    // returned.
    Node& view = slideIn("purchase/ui/sheet", {"pay_btn"}, [ended = sheet.ended](int hasPaid) {
        ended(hasPaid ? PaymentSheet::Outcome::Succeed : PaymentSheet::Outcome::Cancel);
    });
    view.setName("payment_sheet");
    view.need<Label>("sheet.root.seller").setText(sheet.seller);
    view.need<Label>("sheet.root.item").setText(sheet.item);
    view.need<Label>("sheet.root.price").setText(sheet.price);
}

void showWebShop(const std::string& account)
{
    using namespace STORE_ITEMS;
    std::vector<std::string> packs;
    // The names follow the price table, pack_1 for its first price, so the layout needs a node for
    // each price. A further price without its node breaks the sheet.
    for (size_t number = 1; number <= std::size(kBucksPackPrices); ++number)
        packs.push_back("pack_" + std::to_string(number));
    Node& view = slideIn("purchase/ui/web_shop", packs, [account](int pack) {
        // Besides opening nothing on cancelling, this keeps the index below from becoming -1.
        if (pack == 0) return;
        double price = kBucksPackPrices[pack - 1];
        // The price finds the item, and the item its product, so each pack's price must have an
        // item in the store: the result of find() is used unchecked.
        int64_t item = idOf(kBucksProduct, 1, price);
        Links::openUrl(BrowserSimulator::kPaymentPage + ("checkout?account=" + account) +
                       "&item=" + std::to_string(item) + "&product=" + find(item)->productId() +
                       format("&price=%.2f&name=%.0f+Bucks", price, bucksInPack(price)));
    });
    view.setName("web_shop");
    for (size_t i = 0; i < packs.size(); ++i) {
        Node& pack = view.need("web_shop.root." + packs[i]);
        pack.need<Label>("name").setText(format("%.0f Bucks", bucksInPack(kBucksPackPrices[i])));
        pack.need<Label>("price").setText(format("$%.2f", kBucksPackPrices[i]));
    }
}

void showSignInSheet(const std::string& platform, const SignInSimulator::Answered& answered)
{
    std::string title = LoginPlatforms::titleOf(platform);
    // `answered` gets slideIn's number as it is: 1 for signing in, 0 for cancelling.
    Node& view = slideIn("purchase/ui/sign_in_sheet", {"sign_in_btn"}, answered);
    view.need<Label>("sign_in_sheet.root.platform").setText("Test " + title);
    view.need<Label>("sign_in_sheet.root.account").setText("Your " + title + " account");
}
