#include "src/Systems/DeepLink/DeepLinkControl.h"

#include "platform/sdk/Sdk.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Model/User.h"
#include "src/Ports/Services.h"
#include "src/UI/Popup/PopupController.h"

namespace {

constexpr const char* kInvitation = "invite_";
constexpr const char* kGift = "gift_link"; // the popup, which stays open until the gift is collected

} // namespace

DeepLinkControl::DeepLinkControl()
{
    on("check_gift_link", &DeepLinkControl::onChecked);
    on("collect_gift_link", &DeepLinkControl::onCollected);
    provideServices();
}

void DeepLinkControl::provideServices()
{
    auto provide = [this](const char* name, std::function<Value()> answer) {
        Services::provideValue(std::string("DeepLinkControl.") + name, *this,
                               [answer = std::move(answer)](const Value&) { return answer(); });
    };
    provide("getDeeplinkParam", [this] { return getDeeplinkParam(); });
    provide("isFromInvite", [this] { return isFromInvite(); });
    provide("reset", [this] { return reset(), Value(); });
    for (const char* name : {"tryCheckOut", "checkoutReward"})
        provide(name, [this] { return tryCheckOut(), Value(); });
}

bool DeepLinkControl::isFromInvite() const
{
    return link_.starts_with(kInvitation);
}

void DeepLinkControl::tryCheckOut()
{
    std::string fresh = Sdk::of(Sdk::Kind::Attribution).ask("takeDeepLink").text(); // once for each opening
    if (!fresh.empty()) link_ = fresh;
    if (link_.empty() || isFromInvite() || isChecking_ || !LoginControl::getInstance().isLogined()) return;
    if (PopupController::getInstance().checkPopupListHasAct(kGift)) return;
    isChecking_ = true;
    Socket::getInstance().send("check_gift_link", {{"link", link_}});
}

void DeepLinkControl::onChecked(const Value& reply)
{
    isChecking_ = false;
    std::string result = reply["result"].text("invalid");
    bool isGift = result == "gift" || result == "bonus";
    PopupController::getInstance().addDialogToPopupTail(isGift ? kGift : "gift_link_result", reply);
    if (!isGift) link_.clear();
}

void DeepLinkControl::collect(Once<Value> collected)
{
    if (!collect_.waiting()) collect_.send("collect_gift_link", {{"link", link_}}, std::move(collected));
}

void DeepLinkControl::onCollected(const Value& reply)
{
    link_.clear();
    if (collect_.waiting()) return collect_.finish(reply["rewards"]);
    User::getInstance().addCoins(reply["rewards"]["coins"].toNumber()); // nobody looks any more
}
