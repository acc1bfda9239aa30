#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelRoomDialog.h"

#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelWishCounter.h"
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/NewYearController.h"
#include "src/Systems/Activity/Boards/MovePrize.h"
#include "src/Systems/Activity/Boards/MoveWatch.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/Labels/Known.h"
#include "src/UI/Popup/OnScreen.h"

HotelRoomDialog::HotelRoomDialog(NewYearController& played, const char* layout, std::string music)
    : GameDialog(played, played.getUiPath(layout), {}), hotel(played),
      wishes(root().need("wish_node").add(std::make_shared<HotelWishCounter>(played))),
      music_(std::move(music))
{
    EventCenter::registerObjectEvent(
        EVENTNAMES::ACTIVITY_C::UPDATE_DATA,
        [this](const Value& changed) {
            if (!isBusy_ && changed["act_id"].number(activityID) == activityID) settle();
        },
        root());
}

void HotelRoomDialog::onShowStart()
{
    playsMusic_ = true;
    hotel.playMusic(music_);
    showState();
}

void HotelRoomDialog::onExit()
{
    if (std::exchange(playsMusic_, false)) hotel.recoverLastMusic(music_);
    GameDialog::onExit();
}

Once<Prize> HotelRoomDialog::awaitMove(std::function<void(const Prize&)> play)
{
    isBusy_ = true;
    BoardKit::playSound("move");
    Handle<Node> self(*this);
    auto answered = [self, this, play, &game = hotel](const Prize& won) {
        Prize prize = MovePrize::toldAnyway(game, won);
        if (!self || isHiding()) return;
        if (prize.isRefused()) return settle();
        MoveWatch::start(
            *this, [this, turn = turn_] { return turn == turn_ && !isHiding(); }, [this] { settle(); });
        play(prize);
    };
    return {answered, [self, this] {
                if (self) settle();
            }};
}

void HotelRoomDialog::settle()
{
    if (isHiding()) return;
    ++turn_;
    if (!isUnderWay()) return hide();
    isBusy_ = false;
    wishes.setActWild(hotel.getWishes());
    showState();
}

void HotelRoomDialog::openOver(const char* dialogKey, const Value& data,
                               std::function<void(const Value&)> then)
{
    if (isHiding()) return;
    isBusy_ = true;
    ++turn_;
    BoardKit::openOver(hotel, *this, dialogKey, data, std::move(then));
}

void HotelRoomDialog::leaveFor(const char* dialogKey, const char* title, const Prize& prize,
                               const Node& source)
{
    constexpr double kLookAtIt = 0.4;
    wishes.collectWildReward(source, root().need("fly_node"));
    auto leave = [=, this] {
        if (isHiding()) return;
        hotel.openDialogByKey(dialogKey, {{"title", title}, {"prize", PrizeParcel::wrap(prize)}},
                              takeClosed());
        hide();
    };
    run(sequence(delay(kLookAtIt), call([this, leave] { OnScreen::await(Layer::Dialog, *this, leave); })));
}

void HotelRoomDialog::guide(Node& node, const char* text)
{
    openOver("GUIDE_DIALOG", {{"node", Value(node.shared_from_this())}, {"text", text}},
             [this](const Value&) { settle(); });
}

void HotelRoomDialog::showPrize(Node& node, const Value& prize)
{
    double coins = Rewards::described(prize).amountOf(RewardKind::Coins);
    Known::show(node.need<Label>("coins"), coins > 0, FONTS::formatByCount4(coins, 5, true),
                &node.need("coin"));
    Known::show(node.need<Label>("wishes"), prize["wishes"].number() > 0,
                FONTS::format(prize["wishes"].number(), true), &node.need("star"));
}
