/*
 * Defines the two popups that `DeepLinkControl` queues by name after a link was checked, both
 * built from the server's reply. The gift dialog shows the rewards and sends the claim through
 * `DeepLinkControl::collect`; the other one explains why there is no gift. The gift dialog's
 * result tells the controller whether to ask about the link again.
 */
#include "engine/core/Clock.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Controllers/Download/ResourcePath.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/DeepLink/DeepLinkControl.h"
#include "src/Systems/VIP/VIPController.h"
#include "src/UI/BackKey.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

constexpr ResourcePath kDeepLink{"deep_link"};

std::string layoutOf(const Value& gift)
{
    // This comes first, so a bonus uses "broadcast" even when `vvip` is 1.
    if (gift["result"].text() == "bonus") return "broadcast";
    return gift["vvip"].toNumber() == 1 ? "vvip_link_dialog" : "link_dialog";
}

/// Presents a gift, which its button collects.
class GiftDialog : public CreatorNode {
public:
    explicit GiftDialog(const Value& gift) : CreatorNode(kDeepLink.getCreatorUIPath(layoutOf(gift)))
    {
        CommonRewardLayout::fill(
            items(), Rewards::described(gift["rewards"]),
            {.cell = {.size = 200, .decorate = addFrame}, .spacing = 28, .maxWidth = 560});
        // The layouts differ: the tier badge is filled just where there is one, and the button
        // goes into `btn_node` or else into `btn_collect`.
        if (auto* badge = root().find<Sprite>("vip_tier")) showTier(*badge);
        Node* place = root().find("btn_node");
        BackKey::taps(UICommonButton::create(place ? *place : root().need("btn_collect"),
                                             {"COLLECT", [this] { collect(); }}));
    }

protected:
    bool closesOnBack() const override { return false; }

private:
    Node& items() const { return root().need("items"); }

    static void addFrame(Node& behind)
    {
        behind.add(CreatorUITools::getInstance().createUi(kDeepLink.getCreatorUIPath("reward_item")));
    }

    static void showTier(Sprite& badge)
    {
        int tier = VIPController::getInstance().getVipLevel();
        badge.setPicture("#deep_link/textures/link_dialog/vip_" + std::to_string(tier) + ".png");
    }

    void collect()
    {
        // A second tap must not send a second claim while the first is under way.
        enableButtons(false);
        // The reply may come when the dialog is gone, so both callbacks test the handle first.
        Handle<GiftDialog> dialog = *this;
        auto collected = [dialog](const Prize& prize) {
            if (dialog) prize.flyFrom(dialog->items(), [dialog] { dialog->hide(); });
        };
        auto unanswered = [dialog] {
            if (!dialog) return;
            // The result has to be set before hiding, because the controller's closing callback
            // compares it with `kUnanswered` to decide whether to check the link again.
            dialog->setResult(DeepLinkControl::kUnanswered);
            dialog->hide();
        };
        DeepLinkControl::getInstance().collect({collected, unanswered});
    }
};

/// Why a link brings nothing.
class GiftResultDialog : public CreatorNode {
public:
    explicit GiftResultDialog(const Value& reply)
        : CreatorNode(kDeepLink.getCreatorUIPath(isVvip(reply) ? "vvip_result_dialog" : "result_dialog"))
    {
        // The message is also the layout's name: "collected" with `next` 3600 and `vvip` 1 gives
        // "reward_collected_vvip", and with `next` 0 "reward_collected2_vvip".
        std::string message = messageOf(reply) + (isVvip(reply) ? "_vvip" : "");
        Node& content = root()
                            .need("content_node")
                            .add(CreatorUITools::getInstance().createUi(kDeepLink.getCreatorUIPath(message)));
        // Just some messages have a countdown. The end is fixed once, here, and the remaining time
        // is worked out from the clock: with `next` 3600, ten seconds later it is 3590.
        if (auto* time = content.find<Label>("time_label"))
            CountDownLabel::start(
                *time, [end = Clock::now() + reply["next"].toNumber()] { return end - Clock::now(); });
        UICommonButton::create(root().need("btn_node"), {"OK", [this] { hide(); }});
    }

private:
    static bool isVvip(const Value& reply) { return reply["vvip"].toNumber() == 1; }
    static std::string messageOf(const Value& reply)
    {
        std::string result = reply["result"].text();
        if (result == "collected")
            return reply["next"].toNumber() > 0 ? "reward_collected" : "reward_collected2";
        // Results other than "collected" and "expired", a missing one included, read as an invalid
        // link.
        return result == "expired" ? "reward_out_of_time" : "invalid_link";
    }
};

const Popup<GiftDialog> giftPopup("gift_link", {"deep_link"});
const Popup<GiftResultDialog> giftResultPopup("gift_link_result", {"deep_link"});

} // namespace
