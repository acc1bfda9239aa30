/*
 * Takes links from the platform and sorts them: a login code goes to its own popup, invitations
 * and payment links stay for those who ask about them, and the others are checked with the server.
 * `tryCheckOut` starts the check, `onChecked` shows the result, and closing that popup may lead
 * back to `tryCheckOut`. There is one `link_`, so no new link is taken while a check runs or its
 * popup waits.
 */
#include "src/Systems/DeepLink/DeepLinkControl.h"

#include "platform/sdk/Sdk.h"
#include "src/Common/Feature.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Event/EventNames.h"
#include "src/Ports/DeepLink.h"
#include "src/Ports/Lobby.h"
#include "src/UI/Popup/PopupController.h"

namespace {

constexpr const char* kInvitation = "invite_";
constexpr std::string_view kWebLogin = "web_login_"; // followed by the official site's one-time code

} // namespace

const Feature<DeepLinkControl> deepLinkFeature;

DeepLinkControl::DeepLinkControl() : Controller(ResetTurn::DeepLinkControl)
{
    on("check_gift_link", &DeepLinkControl::onChecked);
    onEvent(EVENTNAMES::LOBBY::SET_READY, [this](const Value&) { tryCheckOut(); });
    Ports::DeepLink::getDeeplinkParam.provide(*this, &DeepLinkControl::getDeeplinkParam);
    Ports::DeepLink::takePaymentLink.provide(*this, &DeepLinkControl::takePaymentLink);
    Ports::DeepLink::isFromInvite.provide(*this, &DeepLinkControl::isFromInvite);
    Ports::DeepLink::tryCheckOut.provide(*this, &DeepLinkControl::tryCheckOut);
}

void DeepLinkControl::reset()
{
    // Other links outlast the reset, so a gift link can still be checked after the next login.
    if (isFromInvite()) link_.clear();
}

const std::string& DeepLinkControl::getDeeplinkParam()
{
    takeFromPlatform();
    return link_;
}

bool DeepLinkControl::isFromInvite() const
{
    return link_.starts_with(kInvitation);
}

bool DeepLinkControl::isFromPayment() const
{
    return link_.find("PAYMENT_LINK") != link_.npos;
}

bool DeepLinkControl::takePaymentLink()
{
    takeFromPlatform(); // nobody else asks while the purchase's dialogs are open
    if (!isFromPayment()) return false;
    link_.clear();
    return true;
}

bool DeepLinkControl::takeFromPlatform()
{
    if (check_.waiting() || isGiftShown_) return false; // a further link waits with the platform
    std::string fresh = Sdk::of(Sdk::Kind::Attribution).ask("takeDeepLink").text(); // once for each opening
    // With "web_login_123" the code becomes "123", and a link that already waits in `link_` is
    // kept.
    if (fresh.starts_with(kWebLogin))
        webLoginCode_ = fresh.substr(kWebLogin.size());
    else if (!fresh.empty())
        link_ = fresh;
    // True even without a fresh link, since an earlier one may still wait to be checked.
    return true;
}

void DeepLinkControl::tryCheckOut()
{
    if (!takeFromPlatform()) return;
    // The link is already stored by now, so returning here only postpones it; the lobby's ready
    // event tries again.
    if (!LoginControl::getInstance().isLogined() || !Ports::Lobby::isEnteredLobby()) return;
    auto& popups = PopupController::getInstance();
    Asked byLink(popups.isInOwnWindow());
    if (!webLoginCode_.empty())
        popups.addDialogToPopupTail("web_otp_login_dialog", {{"code", std::exchange(webLoginCode_, {})}});
    if (link_.empty() || isFromInvite() || isFromPayment()) return;
    check_.send("check_gift_link", {{"link", link_}});
}

void DeepLinkControl::onChecked(const Value& reply)
{
    if (!check_.waiting()) return; // it came late or twice
    check_.finish();
    std::string result = reply["result"].text("invalid");
    bool isGift = result == "gift" || result == "bonus";
    // A gift's link is kept, because `collect` sends it to the server.
    if (!isGift) link_.clear();
    isGiftShown_ = true;
    auto closed = [this](const Value& end) {
        isGiftShown_ = false;
        // An empty link means this one is settled and the next may be taken; `kUnanswered` checks
        // the same link again.
        if (link_.empty() || end == kUnanswered) tryCheckOut();
    };
    auto& popups = PopupController::getInstance();
    Asked byLink(popups.isInOwnWindow());
    popups.addDialogToPopupTail(isGift ? "gift_link" : "gift_link_result", reply,
                                {closed, [this] { isGiftShown_ = false; }});
}
