#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelLotteryDialog.h"

#include "engine/core/Text.h"
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelWishCounter.h"
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/NewYearController.h"
#include "src/Systems/Activity/Boards/MovePrize.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Banner.h"
#include "src/UI/UICommonButton.h"

HotelLotteryDialog::HotelLotteryDialog(NewYearController& played, const Value&)
    : HotelRoomDialog(played, "lottery", "lottery_bgm")
{
    hotel.refreshLotteryRedPointTs();
    onClick("root.wish.btn_wish", [this] { makeWish(); }).setPressedNode(root().need("wish"));
    onClick("root.candy.btn_candy", [this] { openCatalog(); }).setPressedNode(root().need("candy"));
    UICommonButton::create(root().need("pull_node"), {"PULL", [this] { pull(); }, 2});
}

// --- The state ---

bool HotelLotteryDialog::isUnderWay() const
{
    return !hotel.isEmptyData();
}

void HotelLotteryDialog::showState()
{
    Value data = hotel.getData(true);
    bool hasWish = !data["wish"].empty();
    CommonRewardLayout::fill(root().need("wish.items"), Rewards::described(data["wish"][2]),
                             {.cell = {.size = 130}});
    root().need("wish.empty").setVisible(!hasWish);
    setText("wish.caption", hasWish ? "YOUR WISH" : "MAKE A WISH");
    auto pulls = data["pulls_to_wish"].whole(0, INT32_MAX);
    setText("promise", !pulls       ? "Any pull may make your wish come true!"
                       : *pulls > 1 ? format("Your wish comes true within %d pulls!", *pulls)
                                    : "The next pull makes your wish come true!");
    root().need("globe").stopAll();
    root().need("globe").setRotation(0);
    showPool(data["reward_pool"]);
    showCandy();
}

void HotelLotteryDialog::showPool(const Value& pool)
{
    for (int tier = 3; std::vector<Value> entries : NewYearController::splitRewardPool(pool)) {
        NewYearController::sortRewardPool(entries);
        Rewards prizes;
        for (const Value& entry : entries)
            if (!entry[2].has("game_card"))
                std::ranges::copy(Rewards::described(entry[2]), std::back_inserter(prizes));
        CommonRewardLayout::fill(root().need(format("tier_%d.items", tier++)), prizes,
                                 {.cell = {.size = 104, .num_scale = 1.15f}, .spacing = 24, .maxWidth = 380});
    }
}

void HotelLotteryDialog::showCandy()
{
    hotel.clearCardCatalogRound();
    hotel.clearCardIndex();
    int found = 0, all = 0;
    bool hasNews = false;
    for (int set = 1; Value candies = hotel.state()["catalog"][set]; ++set) {
        for (const Value& flag : candies.list()) ++all, found += flag != 0;
        hasNews |= hotel.isUnSeeCandy(set, hotel.isSetCandyComplete(set));
    }
    Node& candy = root().need("candy");
    setText("candy.caption", all > 0 ? format("CANDY %d/%d", found, all) : "CANDY");
    candy.need<Sprite>("picture").setPicture(hotel.getCatalogPicture(1, 1));
    BoardKit::fitInto(candy.need("picture"), 130);
    candy.need("bonus").setVisible(hotel.getCardMul() > 1);
    hotel.loadCardMulNode(candy.need("bonus"));
    candy.need("news").removeAllChildren();
    if (hasNews) hotel.createSpine("new", candy.need("news"));
}

void HotelLotteryDialog::showAfterFunc()
{
    if (isBusy() || hotel.getGuideList()[2] > 0) return;
    hotel.setGuideStep(1, 3);
    guide(root().need("wish"),
          "Wish for a five-star prize. Each pull brings a candy, and may make it come true!");
}

// --- Taps ---

void HotelLotteryDialog::makeWish()
{
    if (!isBusy()) openOver("LOTTERY_WISH_DIALOG", {}, [this](const Value&) { settle(); });
}

void HotelLotteryDialog::openCatalog()
{
    if (!isBusy()) openOver("CATALOG_DIALOG", {}, [this](const Value&) { settle(); });
}

void HotelLotteryDialog::pull()
{
    if (isBusy()) return;
    if (hotel.state()["wish"].empty()) return makeWish();
    if (hotel.lacks("act_wild")) {
        ActionTools::redBlinkNode(wishes.need("Label_Wish"));
        return Banner::show("Find more wishes behind the hotel's doors.");
    }
    wishes.setActWild(std::max(0.0, hotel.getWishes() - 1));
    root().need("globe").run(forever(sequence(rotateTo(0.07, 7), rotateTo(0.07, -7))));
    hotel.sendWishHotelPull(awaitMove([this](const Prize& prize) {
        hotel.createSpine("refresh_result", root().need("fly_node"), root().need("globe").position());
        run(sequence(delay(0.5), call([this, prize] { showResult(prize); })));
    }));
}

/// A set that the pull has completed is paid in a dialog of its own.
void HotelLotteryDialog::showResult(const Prize& prize)
{
    root().need("globe").stopAll();
    Value reply = prize.reply();
    if (!reply.has("catalog_set_reward") && !reply.has("catalog_grand_reward"))
        return openOver("LOTTERY_RESULT_DIALOG", {{"reply", reply}, {"prize", PrizeParcel::wrap(prize)}},
                        [this, reply](const Value&) { endPull(reply); });
    double coins = MovePrize::coinsNamed(hotel, reply, {"catalog_set_reward", "catalog_grand_reward"});
    auto [set, pulled] = prize.split(std::min(coins, prize.rewards().amountOf(RewardKind::Coins)));
    auto showSet = [this, set = MovePrize::toldAnyway(hotel, set), reply](const Value&) {
        const char* title = reply.has("catalog_grand_reward") ? "ALL CANDIES!" : "SET COMPLETE!";
        openOver("COLLECT_SET_DIALOG", {{"title", title}, {"prize", PrizeParcel::wrap(set)}},
                 [this, reply](const Value&) { endPull(reply); });
    };
    openOver("LOTTERY_RESULT_DIALOG", {{"reply", reply}, {"prize", PrizeParcel::wrap(pulled)}}, showSet);
}

void HotelLotteryDialog::endPull(const Value& reply)
{
    if (reply.has("catalog_grand_reward")) hotel.clearCacheCandySee();
    if (hotel.state()["wish"].empty()) hotel.clearLotteryRedPointTs();
    settle();
}
