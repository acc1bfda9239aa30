#include "src/Systems/DeepLink/GiftLinkDialogs.h"

#include "engine/core/Clock.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Systems/CommonRewards/RewardFlight.h"
#include "src/Systems/DeepLink/DeepLinkControl.h"
#include "src/UI/CreatorUI/CreatorLayout.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/UICommonButton.h"

namespace {

const std::string kLayouts = "deep_link/ui/";

std::string layoutOf(const Value& gift)
{
    if (gift["result"].text() == "bonus") return "broadcast";
    return gift["vvip"].toNumber() == 1 ? "vvip_link_dialog" : "link_dialog";
}

/// Presents a gift, which its button collects.
class GiftDialog : public CreatorNode {
public:
    explicit GiftDialog(const Value& gift) : CreatorNode(kLayouts + layoutOf(gift))
    {
        for (const auto& [kind, amount] : gift["rewards"].fields()) addReward(kind.text(), amount.toNumber());
        CreatorLayout::on(items()).updateLayout();
        if (auto* badge = root().find<Sprite>("vip_tier")) showTier(*badge);
        Node* place = root().find("btn_node");
        UICommonButton::create(place ? *place : root().need("btn_collect"),
                               {"COLLECT", [this] { collect(); }});
    }

protected:
    bool closesOnBack() const override { return false; }

private:
    Node& items() const { return root().need("items"); }

    void addReward(const std::string& kind, double amount)
    {
        Node& cell = items().add(CreatorUITools::getInstance().createUi(kLayouts + "reward_item"));
        cell.setName(kind); // where its coins start to fly
        Node& place = cell.need("ach_benefits");
        auto& icon = place.add(std::make_shared<Sprite>("commonpics/commonRewards/" + kind + ".png"));
        icon.setPosition(0, 22);
        icon.setScale(0.8f);
        auto& label = place.add(std::make_shared<Label>("commonfonts/commonCoins.fnt", 40));
        label.setPosition(0, -70);
        label.shrinkToWidth(200);
        label.setText(FONTS::format(amount));
    }

    static void showTier(Sprite& badge)
    {
        int64_t tier = DataCenter::get("user.vip_level").integer();
        badge.setVisible(tier > 0);
    }

    void collect()
    {
        enableButtons(false);
        Handle<GiftDialog> dialog = *this;
        auto collected = [dialog](const Value& rewards) {
            if (!dialog || !dialog->isRunning())
                return User::getInstance().addCoins(rewards["coins"].toNumber()), void();
            double seconds = RewardFlight::commonShowRewards(rewards, dialog->items());
            dialog->run(sequence(delay(seconds), call([dialog] { dialog->hide(); })));
        };
        DeepLinkControl::getInstance().collect({collected, [dialog] {
                                                    if (dialog) dialog->enableButtons(true);
                                                }});
    }
};

/// Why a link brings nothing.
class GiftResultDialog : public CreatorNode {
public:
    explicit GiftResultDialog(const Value& reply)
        : CreatorNode(kLayouts + (isVvip(reply) ? "vvip_result_dialog" : "result_dialog"))
    {
        std::string message = messageOf(reply) + (isVvip(reply) ? "_vvip" : "");
        Node& content =
            root().need("content_node").add(CreatorUITools::getInstance().createUi(kLayouts + message));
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
        return result == "expired" ? "reward_out_of_time" : "invalid_link";
    }
};

} // namespace

void GiftLinkDialogs::install()
{
    PopupEntry entry;
    entry.packages = {{"system", "deep_link"}};
    entry.create = [](const std::string&, const Value& gift) { return std::make_shared<GiftDialog>(gift); };
    PopupController::getInstance().mergePopupConfig("gift_link", entry);
    entry.create = [](const std::string&, const Value& reply) {
        return std::make_shared<GiftResultDialog>(reply);
    };
    PopupController::getInstance().mergePopupConfig("gift_link_result", entry);
}
