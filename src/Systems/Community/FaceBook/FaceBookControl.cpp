/*
 * Follows the reward for connecting from the promise to its collection. The replies to a
 * connection and to a login put the waiting coins into reward_, and onCollected() sets it back to
 * 0. Popups, queued or direct, lead the player from one step to the next, and the banner is
 * refreshed after a connection or the download of the package. The promised amount is not held
 * here but read from DataCenter at each call.
 */
#include "src/Systems/Community/FaceBook/FaceBookControl.h"

#include "src/Common/Feature.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Network/Keeper.h"
#include "src/UI/Popup/PopupController.h"

namespace {

constexpr const char* kFaceBookPopup = "facebook_new_popup";
constexpr const char* kPackage = "facebook_new";

void refreshBanner()
{
    EventCenter::pushEvent(EVENTNAMES::LOBBY::REFRESH_ADV);
}

} // namespace

const Feature<FaceBookControl> faceBookFeature;
const KeptBlock faceBookBlock{"facebook"};

FaceBookControl::FaceBookControl()
{
    on("check_facebook_login", &FaceBookControl::onConnected);
    on("login", &FaceBookControl::takeReward);
    // When the account data has no reward left while reward_ still holds coins, the payment went
    // through, and the collection ends here as it would have with the reply.
    onEvent(EVENTNAMES::USER::BLOCKS_REFRESHED, [this](const Value&) {
        bool isPaid = DataCenter::get("user.facebook.first_login_reward").toNumber() <= 0;
        if (reward_ > 0 && isPaid) onCollected(); // its reply was lost
    });
    onEvent(EVENTNAMES::LOBBY::SET_READY, [this](const Value&) { offerWaitingReward(); });
    onEvent(EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS, [](const Value& package) {
        if (package["down_key"] == kPackage) refreshBanner();
    });
}

bool FaceBookControl::isConnected() const
{
    return LoginControl::getInstance().isPlatformAccountBound(ACCOUNT_PLATFORM::FACEBOOK);
}

void FaceBookControl::connect()
{
    LoginControl::getInstance().loginPlatform(ACCOUNT_PLATFORM::FACEBOOK);
}

void FaceBookControl::invite() const
{
    int type = promisedReward() > 0 ? RewardInvitation : PlainInvitation;
    PopupController::getInstance().addDialogToPopupFront(kFaceBookPopup, {{"type", type}});
}

double FaceBookControl::promisedReward() const
{
    return DataCenter::get("user.facebook.connect_reward").number();
}

void FaceBookControl::takeReward(const Value& reply)
{
    reward_ = reply["facebook"]["first_login_reward"].toNumber();
}

void FaceBookControl::onConnected(const Value& reply)
{
    takeReward(reply);
    refreshBanner();
}

/// For a player whose game ended between connecting and collecting.
void FaceBookControl::offerWaitingReward() const
{
    auto& popups = PopupController::getInstance();
    // The check keeps a further SET_READY event from queueing the dialog twice.
    if (reward_ > 0 && !popups.checkPopupListHasAct(kFaceBookPopup))
        popups.addDialogToPopupTail(kFaceBookPopup, {{"type", static_cast<int>(Connected)}});
}

void FaceBookControl::showReward() const
{
    PopupController::getInstance().popupDialogDirectly(kFaceBookPopup,
                                                       {{"type", static_cast<int>(Connected)}});
}

bool FaceBookControl::hasMailItem() const
{
    // The row needs the package as well, since the layouts of the dialogs come from it. A
    // connected account with reward_ at 0 has no row.
    auto& downloads = DownloadController::getInstance();
    return (!isConnected() || reward_ > 0) && !downloads.needDownload(DOWNLOAD_TYPE::SYSTEM, kPackage);
}

void FaceBookControl::onCollected()
{
    // Cleared before the event, so that its listeners read 0 and a later data refresh does not end
    // the collection again.
    reward_ = 0;
    EventCenter::pushEvent(EVENTNAMES::EVT_FACEBOOK_FIRST_LOGIN_COIN);
}
