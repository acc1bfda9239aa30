#include "engine/text/Label.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Community/FaceBook/FaceBookControl.h"
#include "src/UI/CreatorUITools.h"

namespace {

/// The lobby's banner for a slot of this {width, height}. Null when a connection brings no coins, and while
/// the package is missing.
std::shared_ptr<Object> createFaceBookLobbyAd(const Value& slot, const Once<>&)
{
    constexpr const char* kLayout = "activities/facebook_new/ui/lobby_ad";
    double coins = FaceBookControl::getInstance().promisedReward();
    if (coins <= 0 || !CreatorUITools::getInstance().hasLayout(kLayout)) return nullptr;
    auto advert = CreatorUITools::getInstance().createUi(kLayout);
    advert->setName("facebook_advert");
    advert->need<Label>("lbl").setText(FONTS::format(coins, true));
    Node& board = advert->need("ad");
    auto width = static_cast<float>(slot["width"].number()),
         height = static_cast<float>(slot["height"].number());
    float scale = std::min(width / board.width(), height / board.height());
    advert->setScale(scale);
    board.setSize({width / scale, height / scale});
    return advert;
}

const ClassRegistry::Entry faceBookLobbyAdEntry{"Systems/Community/FaceBook/LobbyAd", createFaceBookLobbyAd};

} // namespace
