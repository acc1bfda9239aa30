/*
 * Shows a count of wishes and animates newly won ones as a star that flies onto it. The shown
 * count and the state's count are kept apart, because their difference is what a move has won.
 * setActWild with the new count must therefore not come before collectWildReward, or the gain
 * reads as zero. During flights the counter sits on another node, and the last landing brings it
 * home.
 */
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelWishCounter.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/NewYearController.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/LabelNumRoll.h"

#include <cmath>

namespace {

constexpr int kWishesOnTop = 99;

} // namespace

HotelWishCounter::HotelWishCounter(NewYearController& hotel) : hotel_(hotel)
{
    setName("wishes");
    CreatorUITools::getInstance().createUi(hotel.getUiPath("wishes"), *this);
    LabelNumRoll::of(need<Label>("Label_Wish")).nrInit(0, 25, [](double count) {
        return FONTS::formatByCount4(std::floor(count), 5);
    });
    setActWild(hotel.getWishes());
}

void HotelWishCounter::setActWild(double count)
{
    wishes_ = count;
    need("Label_Wish").setVisible(hotel_.state().has("act_wild"));
    // While a star is in the air its roll drives the label, so only the stored count changes;
    // endFlight writes it once no flight is left.
    if (flights_ == 0) LabelNumRoll::of(need<Label>("Label_Wish")).nrSetCurValue(count);
}

double HotelWishCounter::collectWildReward(const Node& start_node, Node& fly_node, std::string_view from)
{
    constexpr double kFlight = 0.5, kRoll = 0.5;
    // With 3 wishes shown and 5 in the state, 2 were won. The stored count rises to 5 before the
    // star lands, so a second, overlapping call counts only what came later.
    hotel_.wonWishes = hotel_.getWishes() - wishes_;
    if (hotel_.wonWishes <= 0) return 0;
    // Only the first flight notes the parent; a second one would record the temporary node as
    // home.
    if (++flights_ == 1) {
        flying_.emplace(Layer::Win);
        home_ = *parent();
        changeParent(fly_node, true, kWishesOnTop);
    }
    wishes_ = hotel_.getWishes();
    need("Sprite_Have").setVisible(from != "final_reward");
    hotel_.playSound("ticket_fly");

    Node& landing = need("Node_FlyEnd");
    auto& star = landing.add(std::make_shared<Sprite>(hotel_.getPicturePath("room_wish.png")), kWishesOnTop);
    star.setPosition(landing.fromWorld(start_node.worldCenter()));
    star.run(sequence(
        together(moveTo(kFlight, {}), sequence(scaleTo(kFlight / 3, 1.2f), scaleTo(kFlight * 2 / 3, 0.6f))),
        removeSelf()));
    run(sequence(delay(kFlight), call([this, &landing, end = wishes_] {
                     hotel_.createSpine("accept_wish_math", landing);
                     LabelNumRoll::of(need<Label>("Label_Wish")).nrStartRoll({}, end, kRoll);
                 }),
                 delay(kRoll), call([this] { endFlight(); })));
    return kFlight + kRoll;
}

void HotelWishCounter::endFlight()
{
    need("Sprite_Have").setVisible(true);
    if (--flights_ > 0) return;
    flying_.reset();
    setActWild(wishes_);
    if (!home_) return;
    changeParent(*home_, false, kWishesOnTop); // the window may have changed its shape since
    setPosition({});
    setScale(1);
}
