#include "src/Systems/Community/CommunityController.h"

#include "platform/sdk/Sdk.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Ports/Services.h"
#include "src/Systems/Community/FaceBook/FaceBookControl.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/PopupController.h"

namespace {

constexpr int kActivity = 30059;
constexpr const char* kPopup = "community_dialog";

struct Card {
    const char* name;
    bool (*isOffered)() = nullptr; // without it, while there is a popup of the card's name,
    void (*open)() = nullptr;      // which opens then
};

bool always()
{
    return true;
}

const Card kCards[] = {
    {"facebook", [] { return !FaceBookControl::getInstance().isConnected(); },
     [] { FaceBookControl::getInstance().connect(); }},
    {"email"},
    {"store"},
    {"invite"},
    {"notification", [] { return !Services::value("SettingControl.isOpenNotifStatus").boolean(); },
     [] { Sdk::of(Sdk::Kind::Push).call("requestPermission"); }},
    {"vl_bucks"},
    {"union"},
    {"friends"},
    {"supergroup", always, [] { LoginControl::getInstance().openSetttingsOthers05Url(); }},
    {"whatsapp", always, [] { LoginControl::getInstance().openSetttingsOthers06Url(); }},
    {"timebonus", always, [] {}}, // the lobby shows it
};

bool isOffered(const Card& card)
{
    return card.isOffered ? card.isOffered()
                          : PopupController::getInstance().getPopupDialogConfig(card.name) != nullptr;
}

} // namespace

std::vector<std::string> CommunityController::cards() const
{
    std::vector<std::string> names;
    for (const Card& card : kCards)
        if (isOffered(card)) names.emplace_back(card.name);
    return names;
}

double CommunityController::coins(const std::string& card)
{
    return activity(kActivity)["coins"][card].toNumber();
}

void CommunityController::open(const std::string& name)
{
    for (const Card& card : kCards)
        if (name == card.name)
            card.open ? card.open()
                      : PopupController::getInstance().addDialogToPopupTail(name, {{"from", "community"}});
}

Node& CommunityController::createLobbyAd(Node& parent, const std::string&) const
{
    return parent.add(CreatorUITools::getInstance().createUi("commontips/ui/adv"));
}

void CommunityController::lobbyAdTouch(const Value&, const Value&, const std::string&) const
{
    PopupController::getInstance().addDialogToPopupTail(kPopup, {{"form", "adv"}, {"act_id", kActivity}});
}
