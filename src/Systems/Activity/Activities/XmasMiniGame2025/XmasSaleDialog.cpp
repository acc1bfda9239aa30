/*
 * Builds both sale dialogs of the coin pusher on one layout. A factory gathers texts and pictures
 * in a Goods and picks the offer from the game state; the constructor then adds the offer's store
 * coins, lays the pictures out and chooses the button. An offer with a price and an item id gets a
 * button that leads to buy, anything else an OK that just closes the dialog.
 */
#include "src/Systems/Activity/Activities/XmasMiniGame2025/XmasSaleDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "rules/XmasMiniGame2025/PusherCoins.h"
#include "src/Common/FONTS.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Event/EventCenter.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/XmasActController.h"
#include "src/Systems/CommonRewards/PurchaseBtn.h"
#include "src/Systems/CommonRewards/Rewards.h"
#include "src/UI/UICommonButton.h"

std::shared_ptr<CreatorNode> XmasSaleDialog::bank(MiniGameController& played, const Value& data)
{
    Goods goods{"COIN BANK",
                "All coins that got lost at the sides wait here. Bring them back into the machine!",
                "The lost coins are back in the machine!",
                {},
                XmasActController::spawnPurchaseBankCoin(played.state()["bank"])};
    // The row of lost coins decides whether there is anything to sell. With nothing in it the
    // offer stays null, so the text changes, the bank's picture is added and the constructor ends
    // at the OK button.
    Value offer = goods.firstRow->children().empty() ? Value() : played.state()["sales"][1];
    if (!offer) {
        goods.text = "Coins that get lost at the sides gather here. Come back when there are some!";
        goods.pictures.emplace_back(played.getPicturePath("bank.png"), "");
    }
    return std::shared_ptr<XmasSaleDialog>(new XmasSaleDialog(played, data, goods, offer));
}

std::shared_ptr<CreatorNode> XmasSaleDialog::items(MiniGameController& played, const Value& data)
{
    Value offer = played.state()["sales"][2], benefits = offer["benefits"];
    // A benefit that the offer lacks gives an empty amount, so its picture is still shown, without
    // a number.
    auto countOf = [&benefits](const char* item) {
        return benefits[item] ? "x" + benefits[item].toText() : "";
    };
    Goods goods{"MACHINE ITEMS",
                "Walls keep all coins in, and long pushers sweep the whole machine.",
                "The items are at your machine!",
                {{played.getPicturePath("wall.png"), countOf("cd_wild")},
                 {played.getPicturePath("pusher_item.png"), countOf("cd_wild_2")}}};
    return std::shared_ptr<XmasSaleDialog>(new XmasSaleDialog(played, data, goods, offer));
}

XmasSaleDialog::XmasSaleDialog(MiniGameController& played, const Value& data, Goods goods, const Value& offer)
    : GameDialog(played, played.getUiPath("sale"), data)
{
    setText("title", goods.title);
    setText("text", goods.text);
    double coins = PrizeDataGenerator::getStoreCoins(offer["benefits"])["coins"].number(),
           price = PurchaseBtn::priceOf(offer);
    // This has to come before addPictures, which counts the pictures for its layout: two items and
    // the coins make three, drawn at scale 1.4 instead of 1.8.
    if (coins > 0)
        goods.pictures.emplace_back(Reward{RewardKind::Coins}.picture(),
                                    FONTS::formatByCount4(coins, 5, true));
    addPictures(goods);
    // The button is tapped after the constructor has returned, so it holds its own copies of offer
    // and goods.
    if (price > 0 && offer["item_id"])
        UICommonButton::create(root().need("main_node"),
                               {format("$%.2f", price), [this, offer, goods] { buy(offer, goods.thanks); }});
    else
        UICommonButton::create(root().need("main_node"), {"OK", [this] { hide(); }});
}

void XmasSaleDialog::addPictures(const Goods& goods) const
{
    constexpr int kPerRow = 5;
    constexpr float kPitch = 116, kSide = 96;
    auto count = static_cast<int>(goods.pictures.size());
    int first = goods.firstRow ? static_cast<int>(goods.firstRow->children().size()) : 0;
    bool isOneLine = first + count <= 3; // few things are shown large, beside each other
    root().need("goods").setScale(!isOneLine ? 1.f : first + count == 3 ? 1.4f : 1.8f);
    // On one line the row moves left by half the width of the pictures, and they move right by
    // half the row's. One coin and one picture end up at -58 and 58, centred together.
    if (first > 0)
        root()
            .need("goods")
            .add(goods.firstRow)
            .setPosition(isOneLine ? -kPitch * static_cast<float>(count) / 2 : 0, 0);
    for (int i = 0; i < count; ++i) {
        // A row that is not full is centred by its own number: of seven pictures, five stand at
        // -232 to 232 and the last two at -58 and 58.
        int row = i / kPerRow, inRow = std::min(kPerRow, count - row * kPerRow);
        float besideFirst = isOneLine ? static_cast<float>(first) : 0;
        int line = row + (first > 0 && !isOneLine ? 1 : 0);
        Node& cell = root().need("goods").add(std::make_shared<Node>());
        cell.setPosition(kPitch * (static_cast<float>(2 * (i % kPerRow) - inRow + 1) + besideFirst) / 2,
                         -1.25f * kPitch * static_cast<float>(line));
        BoardKit::fitInto(cell.add(std::make_shared<Sprite>(goods.pictures[static_cast<size_t>(i)].first)),
                          kSide);
        BoardKit::addText(cell, goods.pictures[static_cast<size_t>(i)].second, 30, kSide)
            .setPosition(0, -kSide * 0.62f);
    }
}

void XmasSaleDialog::buy(const Value& offer, const std::string& thanks)
{
    auto bought = [self = Handle<Node>(*this), this, offer](const Value&) {
        EventCenter::pushEvent(game.eventName("BUY_BOOSTER"), offer);
        if (!self) return;
        delegateCallbackToPurchaseQueue();
        hide();
    };
    PurchaseControl::getInstance().betterBuy(
        {.item_id = offer["item_id"].integer(),
         .callback = bought,
         .extra_params = {{"tip", thanks}, {"event", game.getActivityName()}}});
}
