/*
 * Shows the top tier of the prize pool as cards and sends the tapped one to the server as the
 * player's wish. An agreed wish closes the dialog. If the request ends otherwise, the state
 * decides whether the wish was taken after all, and if not, the cards can be tapped again.
 */
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelWishDialog.h"

#include "src/Systems/Activity/Activities/NewYearMiniGame2025/NewYearController.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/Banner.h"

HotelWishDialog::HotelWishDialog(NewYearController& hotel, const Value& data)
    : GameDialog(hotel, hotel.getUiPath("wish"), data), hotel_(hotel)
{
    Value state = hotel.getData(true), pool = state["reward_pool"];
    // The tiers come in the order 3, 4, 5, so the last one holds the five-star prizes.
    std::vector<Value> wishes = NewYearController::splitRewardPool(pool).back();
    for (size_t place = 0; const auto& card : root().need("cards").children()) {
        card->setVisible(place < wishes.size());
        if (!card->isVisible()) continue;
        const Value& wish = wishes[place++];
        // The place in the whole pool, not among the cards: the state's wish and the server's
        // index both count that way.
        auto entry = static_cast<int>(pool.placeOf(wish));
        CommonRewardLayout::fill(card->need("items"), Rewards::described(wish[2]), {.cell = {.size = 150}});
        card->need("tick").setVisible(state["wish"][1] == entry);
        card->need<Button>("btn").setPressedNode(*card);
        card->need<Button>("btn").onClick([this, entry, &picked = *card] { wishFor(entry, picked); });
    }
}

void HotelWishDialog::wishFor(int entry, Node& card)
{
    // One request at a time: later taps are ignored until the failure branch clears the flag.
    if (std::exchange(isAsking_, true)) return;
    BoardKit::pulse(card);
    BoardKit::playSound("pick");
    Handle<Node> self(*this);
    auto made = [self, this] {
        if (self) hide();
    };
    hotel_.sendSelectWish({{"index", entry}}, {made, [self, this, entry] {
                                                   if (!self) return;
                                                   if (hotel_.state()["wish"][1] == entry) return hide();
                                                   isAsking_ = false;
                                                   Banner::show("That did not work. Please try again.");
                                               }});
}
