/*
 * Shows a holiday shop as a dialog and registers it for the shops in `HolidayShopRows::kAll`. The
 * constructor builds the cards once, and `refresh` then redraws prices, stock and the gift from a
 * fresh copy of the state. `buy` and `signIn` both send their request with the callback from
 * `payFrom`, which locks the dialog until an answer comes and then flies the prize from the card
 * or the gift.
 */
#include "src/Common/ClassRegistry.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Activity/Activities/HolidayShop/HolidayShops.h"
#include "src/Systems/Activity/Generic/ActivityCard.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/RewardFlight.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Banner.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/LabelNumRoll.h"
#include "src/UI/PopupMusic.h"
#include "src/UI/UICommonButton.h"

#include <cmath>

namespace {

/// The shelves of any holiday shop, with the player's tokens above them and the daily gift below.
class HolidayShopDialog : public ActivityCard {
public:
    HolidayShopDialog(const std::string& name, const Value& data)
        : ActivityCard(name, "activity_common/ui/shop", data), shop_(HolidayShops::getInstance().of(name)),
          tokens_(root().need<Label>("purse.tokens")), gift_(root().need("gift")),
          giftButton_(
              UICommonButton::create(gift_.need("collect_node"), {"COLLECT", [this] { signIn(); }, 3}))
    {
        auto& roll = LabelNumRoll::of(tokens_);
        roll.nrInit(0, 25, [](double count) { return FONTS::format(std::floor(count), true); });
        // The stored count is taken here, so the `refresh` below finds no difference and the
        // number does not roll on opening.
        roll.nrSetCurValue(shop_.getToken(true));
        root().need("purse.token").mark(RewardFlight::kPurseOf, name);
        PopupMusic::playInTheme(*this);
        // The cards have to exist before `refresh`, which walks through `cards_`.
        fillShelves();
        refresh();
    }

private:
    static constexpr int kColumns = 3, kMostGoods = 6;

    void onCountDownEndDo() override { tellItIsOver(); }

    void onShow() override
    {
        if (isFromActivityCenter())
            ActivitySidebarController::getInstance().sendSidebarPopUpInfo(activityName);
    }

    void fillShelves()
    {
        Value state = shop_.getData();
        // Goods are numbered from 1; the first missing number ends the shelves, as does the sixth
        // good.
        for (int index = 1; index <= kMostGoods && state["goods"].has(index); ++index) {
            Node& card = root().need("goods").add(
                CreatorUITools::getInstance().createUi("activity_common/ui/shop_good"));
            card.setName("good_" + std::to_string(index));
            // Three goods stand on a shelf, with the middle column at x = 0. Good 5 gets column 1
            // and shelf 1, and so the position (0, -274).
            int column = (index - 1) % kColumns, shelf = (index - 1) / kColumns;
            card.setPosition(202 * static_cast<float>(column - 1), -274 * static_cast<float>(shelf));
            CommonRewardLayout::fill(
                card.need("root.prize"), Rewards::described(state["goods"][index]["prize"]),
                {.cell = {.size = 144, .icon_scale = 1.15f, .common_item_btn = true}, .maxWidth = 176});
            card.need<Button>("root.btn_buy").onClick([this, index] { buy(index); });
            card.need("root.glow").setOpacity(130);
            // What is kept is the card's inner `root`, from which the paths in `showGood` start.
            // Good 1 is at index 0.
            cards_.push_back(&card.need("root"));
        }
        CommonRewardLayout::fill(gift_.need("prize"), Rewards::described(state["sign_prize"]),
                                 {.cell = {.size = 104, .num_scale = 1.2f}, .spacing = 0, .maxWidth = 190});
    }

    void refresh() override
    {
        Value state = shop_.getData(true);
        if (state.empty()) return; // the shop has closed, and so will the dialog
        // The cached count is still the one on screen, as `getData` does not touch it. It must be
        // read before `getToken(true)` replaces it: with 120 shown and 80 stored, the label rolls
        // to 80 in half a second.
        double shown = shop_.getToken();
        if (shop_.getToken(true) != shown) LabelNumRoll::of(tokens_).nrStartRoll({}, shop_.getToken(), 0.5);
        std::string today = FONTS::format(state["today_token"].number(), true);
        // A state without a limit shows the day's count alone, otherwise it reads like "30 / 100".
        if (Value limit = state["today_limit"]) today += " / " + FONTS::format(limit.number(), true);
        root().need<Label>("purse.today").setText(today);
        // Runs after the token count is renewed, because `showGood` compares the prices with it.
        for (int index = 1; Node * card : cards_) showGood(*card, state["goods"][index++]);

        bool isWaiting = state["is_sign"] == 0;
        giftButton_.setVisible(isWaiting);
        gift_.need("tomorrow").setVisible(!isWaiting);
        gift_.need("prize").setOpacity(isWaiting ? 255 : 130);
    }

    void showGood(Node& card, const Value& good)
    {
        bool isSoldOut = good["left"].number() < 1;
        bool isInReach = !isSoldOut && good["price"].number() <= shop_.getToken();
        card.need<Label>("left").setText(isSoldOut ? "" : std::to_string(good["left"].integer()) + " LEFT");
        card.need<Label>("btn_buy.price").setText(FONTS::format(good["price"].number(), true));
        card.need("btn_buy").setVisible(!isSoldOut);
        card.need("btn_buy").setGrey(!isInReach);
        card.need("glow").setVisible(isInReach);
        card.need("sold_out").setVisible(isSoldOut);
        card.need("prize").setOpacity(isSoldOut ? 110 : 255);
    }

    void buy(int index)
    {
        if (isWaiting_) return;
        // Too few tokens are noticed here, without a request: the purse blinks and a banner tells
        // how to earn more.
        if (shop_.getData()["goods"][index]["price"].number() > shop_.getToken()) {
            ActionTools::redBlinkNode(tokens_);
            return Banner::show("Spin any slot to earn more tokens.");
        }
        HolidayShops::getInstance().buy(activityID, index,
                                        payFrom(cards_[static_cast<size_t>(index - 1)]->need("prize")));
    }

    void signIn()
    {
        if (!isWaiting_) HolidayShops::signIn(activityID, payFrom(gift_.need("prize")));
    }

    /// No other request is sent until this callback has ended.
    Once<Prize> payFrom(Node& source)
    {
        isWaiting_ = true;
        // The dialog may be gone when the answer comes. `self` is tested before `source` is
        // touched, since that node belongs to the dialog.
        auto answered = [self = Handle<HolidayShopDialog>(*this), &source](const Prize& prize) {
            if (!self) return;
            self->isWaiting_ = false;
            if (!prize.isRefused()) prize.flyFrom(source);
        };
        // The second function answers with an empty prize, so that this way of ending clears
        // `isWaiting_` too.
        return {answered, [answered] { answered({}); }};
    }

    HolidayShopController& shop_;
    Label& tokens_;
    Node& gift_;
    Button& giftButton_;
    std::vector<Node*> cards_;
    bool isWaiting_ = false;
};

// Each row gives two entries with the same dialog, such as "veterans_day_shop/ActivityDialog" and
// "veterans_day_shop/ActivityCenterDialog". The functions refer to their row, so `kAll` has to
// outlive them.
const auto holidayShopDialogs = [] {
    std::vector<ClassRegistry::Entry> entries;
    for (const auto& row : HolidayShopRows::kAll)
        for (const char* role : {"/ActivityDialog", "/ActivityCenterDialog"})
            entries.emplace_back(std::string(row.name) + role,
                                 [&row](const Value& data, const Once<>& closed) {
                                     auto dialog = std::make_shared<HolidayShopDialog>(row.name, data);
                                     dialog->onClosed([closed](const Value&) { closed(); });
                                     return dialog;
                                 });
    return entries;
}();

} // namespace
