/*
 * Shows one item of the token store and redeems it. The opening data selects the item, its limit
 * bounds the quantity, and the request locks the buttons until the reply. A refusal unlocks them
 * and computes the limit again; a success presents the reward and then closes the dialog. The
 * token balance last shown is kept, so that a later update can reveal a redeem whose reply never
 * came.
 */
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Store/TokenMarket.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonUI/Avatar.h"
#include "src/Systems/Profile/ProfileControl.h"
#include "src/Systems/VIP/VIPController.h"
#include "src/UI/Banner.h"

#include <stdexcept>

namespace {

// Missing fields mean the normal item number 1. Data that matches nothing on the market throws, so
// the dialog is never built without an item.
MarketItem marketItemOf(const Value& data)
{
    for (const MarketItem& item : AchievementDefinitions::get().market())
        if (data["type"].text("normal") == TokenMarket::typeOf(item) &&
            data["index"].integer(1) == item.index)
            return item;
    throw std::invalid_argument("the token store has no such item");
}

/// Redeems one item of the token store, in a quantity that the player chooses. It is opened with {type,
/// index}: "normal" and the catalogue number, or the kind and id of an item for the profile.
class AchievementStoreCollectDialog : public CreatorNode {
public:
    explicit AchievementStoreCollectDialog(const Value& data)
        : CreatorNode("achievement_packs/achievement_base/ui/store_collect"), item_(marketItemOf(data)),
          reward_(TokenMarket::rewardOf(item_)), rewardNode_(root().need("center_node.reward_node")),
          selector_(root().need("center_node.btn"))
    {
        // Comes before onDataChanged, which writes the amount for the chosen quantity into the
        // cell made here.
        createCommonReward();
        // Other kinds are redeemed singly, so the selector goes and the reward moves into the room
        // it leaves.
        selector_.setVisible(item_.type == MarketItem::Type::Normal);
        if (!selector_.isVisible()) root().need("center_node").setPosition(0, -44);
        bind("close_btn", [this] { hide(); });
        root().need("close_btn").mark("sound", "common_btn_close_music");
        bind("btn_node.btn", [this] { onCollectBtnClicked(); });
        bind("center_node.btn.add_btn", [this] { raiseCount(current_count + 1); });
        bind("center_node.btn.max_btn", [this] { raiseCount(limit_.count); });
        bind("center_node.btn.sub_btn", [this] { lowerCount(current_count - 1); });
        bind("center_node.btn.min_btn", [this] { lowerCount(1); });
        EventCenter::registerObjectEvent(
            EVENTNAMES::ACHIEVEMENT::ON_RED_POINT_UPDATE, [this](const Value&) { onDataChanged(); }, *this);
        // Sets the balance, the limit and the labels for the first time. It can't hide the dialog
        // here, as nothing has been asked yet.
        onDataChanged();
    }

private:
    static AchievementController& ctl() { return AchievementController::getInstance(); }

    bool closesOnBack() const override { return !is_buttons_disabled; }

    void bind(const std::string& button, const std::function<void()>& handler)
    {
        // Each button goes through this check, so a tap does nothing while a request is under way
        // or the dialog is leaving.
        onClick("root." + button, [this, handler] {
            if (!is_buttons_disabled && !isHiding()) handler();
        });
    }

    /// An avatar is shown in the player's frame, and a frame around the player's avatar.
    void createCommonReward()
    {
        root().need<Label>("center_node.name").setText(TokenMarket::titleOf(reward_));
        bool isHead = item_.type == MarketItem::Type::Avatar, isFrame = item_.type == MarketItem::Type::Frame;
        if (isHead || isFrame) {
            const ProfileControl& profile = ProfileControl::getInstance();
            rewardNode_.add(std::make_shared<Avatar>(210.0f))
                .updateHead(isHead ? item_.index : profile.getWorn(ProfileItems::kAvatar),
                            isFrame ? item_.index : profile.getWorn(ProfileItems::kFrame));
            // No cell is made for an avatar or a frame, so cell_ stays empty and setCount passes
            // over it.
            return;
        }
        RewardCell::Style style{
            .size = 260, .icon_scale = item_.ownedList() ? 2.f : 1.f, .common_item_btn = true};
        cell_ = *CommonRewardLayout::fill(rewardNode_, {reward_}, {.cell = style}).nodeList().front();
    }

    /// After a request whose reply is lost, fewer tokens tell that the item has been redeemed.
    void onDataChanged()
    {
        // While the reply is awaited, an update must not change the quantity or close the dialog;
        // the reply's own handler does what is needed.
        if (is_buttons_disabled) return;
        if (hasAsked_ && ctl().getToken() < balance_) return hide();
        showBalance();
        limit_ = TokenMarket::calculateMaxPurchaseCount(item_);
        // The quantity follows a limit that has shrunk, but never falls below 1: 5 with a limit of
        // 3 becomes 3, and with a limit of 0 it becomes 1. The outer max makes the limit of 0
        // work, where std::clamp would have its bounds reversed.
        setCount(std::max(1, std::min(current_count, limit_.count)));
    }

    void showBalance()
    {
        balance_ = ctl().getToken();
        root().need<Label>("token_node.count").setText(FONTS::formatByCount(balance_, 8));
    }

    void raiseCount(int count)
    {
        // Tests the present quantity and not the wanted one, since the max button asks for the
        // limit itself. At 3 of 5, add gives 4 and max gives 5; at 5 both show the banner.
        if (current_count < limit_.count) return setCount(count);
        Banner::show(limit_.isBoostCap ? "Vboost days capped at 20!"
                                       : "Maximum quantity for redemption reached.");
    }

    void lowerCount(int count)
    {
        if (current_count > 1) return setCount(count);
        Banner::show("Minimum quantity for redemption reached.");
    }

    /// A button at its limit is grey, and still answers with a banner.
    void setCount(int count)
    {
        current_count = count;
        selector_.need<Label>("count").setText(std::to_string(count));
        // The quantity can exceed the limit, as it stays at 1 when the limit is 0, so equality
        // would not be enough.
        for (const char* name : {"add_btn", "max_btn"}) selector_.need(name).setGrey(count >= limit_.count);
        for (const char* name : {"sub_btn", "min_btn"}) selector_.need(name).setGrey(count == 1);
        if (cell_) cell_->setData(reward_.amount * count);
        root().need<Label>("btn_node.btn.count").setText(FONTS::format(item_.price * count, true));
    }

    void onCollectBtnClicked()
    {
        // Set before sending, so that a second tap can't send the request twice.
        is_buttons_disabled = hasAsked_ = true;
        // The dialog may be gone when the reply arrives, so the callback holds a Handle.
        ctl().sendCollectItem(item_, current_count, [self = Handle(*this)](const Prize& prize) {
            if (self) self->onRedeemAchievementMarket(prize);
        });
    }

    void onRedeemAchievementMarket(const Prize& prize)
    {
        if (prize.isRefused()) {
            // Must be cleared before onDataChanged, which otherwise returns at once. That call
            // also closes the dialog if the tokens have gone down in spite of the refusal.
            is_buttons_disabled = false;
            return onDataChanged();
        }
        showBalance();
        ctl().onEnterLobby();
        auto close = [self = Handle(*this)] {
            if (self) self->hide();
        };
        // From here on the buttons stay locked, so each way of presenting the reward has to end in
        // close.
        if (item_.ownedList()) return showProfileItem(close);
        if (reward_.kind == RewardKind::VipBoost) VIPController::getInstance().popupVipDialogDirectly();
        // Both ways in which the flight can end close the dialog.
        prize.flyFrom(rewardNode_, {close, close},
                      {.chain = {.from = "AchievementStoreCollectDialog",
                                 .is_direct = reward_.kind == RewardKind::WildCard}});
    }

    /// This dialog stays below the popup of an avatar or a frame, and closes with it.
    void showProfileItem(const std::function<void()>& close) const
    {
        // The popup may end with a value or without one, and either closes this dialog.
        Once<Value> closed{[close](const Value&) { close(); }, close};
        PopupController& popups = PopupController::getInstance();
        if (item_.type == MarketItem::Type::Avatar)
            return popups.popupDialogDirectly("collect_avatar", {{"head_id", item_.index}}, closed);
        if (item_.type == MarketItem::Type::Frame)
            return popups.popupDialogDirectly("collect_frame", {{"frame_id", item_.index}}, closed);
        popups.popupDialogDirectly("profile_collect",
                                   {{"item_type", "background"}, {"item_id", item_.index}});
        // A background's popup gets no callback, so the dialog closes right after opening it.
        close();
    }

    // Declared before reward_, which the constructor derives from it; members are initialised in
    // this order.
    MarketItem item_;
    Reward reward_; // of one unit
    Node &rewardNode_, &selector_;
    Handle<RewardCell> cell_;
    TokenMarket::Limit limit_;
    // The balance is the one last shown, and onDataChanged compares the current tokens with it.
    int current_count = 1, balance_ = 0;
    // Stays true after a refusal, so fewer tokens at any later update still close the dialog.
    bool hasAsked_ = false;
    bool is_buttons_disabled = false; // from the request until it is refused or lost
};

const AchievementPopup<AchievementStoreCollectDialog> redeemPopup("achievement_store_collect_dialog");

} // namespace
