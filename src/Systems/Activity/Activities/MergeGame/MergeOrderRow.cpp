/*
 * Draws one card for each open order, side by side and centred, and shrinks the whole row when it
 * gets too wide. Everything is thrown away and made anew on show(), which reads the slots as they
 * were last bound, so the binding must be refreshed before it. Taps go out through one callback
 * with the card's order.
 */
#include "src/Systems/Activity/Activities/MergeGame/MergeOrderRow.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/Known.h"

namespace {

constexpr float kSlotWidth = 88, kCardRim = 28, kCardGap = 10, kRowWidth = 704;

// One thing would need 28 + 88 = 116, but a card is at least 144 wide. Two things give 204.
float widthOfCard(const MergeOrders::Order& order)
{
    return std::max(2 * kCardRim + kSlotWidth,
                    kCardRim + kSlotWidth * static_cast<float>(order.food_list.size()));
}

} // namespace

MergeOrderRow::MergeOrderRow(MergeController& game, std::function<void(const MergeOrders::Order&)> tapped)
    : game_(game), tapped_(std::move(tapped))
{
    setName("row");
}

void MergeOrderRow::show()
{
    removeAllChildren();
    // Starting at minus one gap leaves gaps just between cards: two cards of 144 make 298.
    float width = -kCardGap;
    for (const MergeOrders::Order& order : game_.orders.all()) width += widthOfCard(order) + kCardGap;
    // Up to 704 the row keeps its size. The inner limit of 1 covers a row without orders, whose
    // width is -10.
    setScale(std::min(1.f, kRowWidth / std::max(1.f, width)));
    float x = -width / 2;
    for (const MergeOrders::Order& order : game_.orders.all()) {
        addCard(order, x + widthOfCard(order) / 2, widthOfCard(order));
        x += widthOfCard(order) + kCardGap;
    }
}

// The number comes from the mission list and not from the place in the row, so sorting does not
// change a card's name. Pointers from here end with the next show().
Node* MergeOrderRow::cardOf(const MergeOrders::Order& order) const
{
    return find("order_" + std::to_string(order.number));
}

void MergeOrderRow::addCard(const MergeOrders::Order& order, float x, float width)
{
    Node& card = add(std::make_shared<Node>());
    card.setName("order_" + std::to_string(order.number));
    card.setPosition(x, 0);
    CreatorUITools::getInstance().createUi("game_boards/ui/merge_order", card);
    for (const char* part : {"bg", "ready", "btn"}) {
        Node& sized = card.need("root").need(part);
        sized.setSize({width + (part == std::string_view("ready") ? 10.f : 0.f), sized.height()});
    }
    bool isReady = order.isReady();
    card.need("root.ready").setVisible(isReady);
    if (isReady) {
        ActionTools::respirationNode(card);
        game_.createSpine("order_success", card);
    }
    double coins = order.prize["coins"].number();
    Known::show(card.need<Label>("root.prize.coins"), coins > 0, FONTS::format(coins, false, false, 3),
                &card.need("root.prize.icon"));
    // The handler keeps its own copy of the order, with the slots as they were when the card was
    // drawn.
    card.need<Button>("root.btn").onClick([this, order] { tapped_(order); });

    Node& slots = card.need("root.slots");
    if (coins <= 0) slots.setPosition(0, 0); // in the middle
    // Centres the things: three of them stand at -88, 0 and 88.
    float left = -kSlotWidth * static_cast<float>(order.food_list.size() - 1) / 2;
    for (const MergeOrders::Slot& slot : order.food_list) {
        Node& place = slots.add(std::make_shared<Node>());
        place.setPosition(left, 0);
        left += kSlotWidth;
        BoardKit::fitInto(place.add(std::make_shared<Sprite>(game_.getFoodPicture(slot.value))), 84);
        if (!slot.selected_food) continue;
        Node& tick = place.add(std::make_shared<Sprite>("game_boards/nopack/tick.png"));
        tick.setScale(0.6f);
        tick.setPosition(26, -24);
    }
}
