/*
 * Describes the lobby's community adverts: which view each one shows and what a tap on it does.
 * The rows pair functions for both, and the helpers here serve those whose choice depends on the
 * slot or on where the tap came from.
 */
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/Registry/Vocabulary.h"
#include "src/Systems/Community/CommunityController.h"

namespace ActivityRows {
namespace {

/// A slot with an `act_name` is for that card alone.
Node* communitySlotAd(const Row& row, Node& parent, const Value& slot)
{
    // Either branch yields a builder, which is called at once with the same arguments.
    bool isFaceBook = slot["act_name"] == CommunityController::kFaceBookCard;
    return (isFaceBook ? moduleAd("Systems/Community/FaceBook/LobbyAd")
                       : layout("commontips/ui/adv"))(row, parent, slot);
}

void openCommunitySlot(const Row&, const TouchRequest& request)
{
    // Existence is passed beside the text, so a slot without a card can be told from one whose
    // name is empty.
    Value card = request.slot["act_name"];
    CommunityController::getInstance().lobbyAdTouch(request.params, card.exists(), card.text());
}

/// From the lobby's advert, its page of the events center or else the notices.
void openFollowRewards(const Row& row, const TouchRequest& request)
{
    // A tap from elsewhere, one marked as from the inbox, or a missing events center leads to the
    // activity's own popup.
    if (!request.isFrom(Origin::kLobby) || request.params["from_inbox"] || !hasEventsCenterPopup())
        return tail("@_popup")(row, request);
    // Page 1 if the events center shows this activity, otherwise page 4.
    int page = ActivityCenterControl::getInstance().isActivityShowInActivityCenter(row.id()) ? 1 : 4;
    open(row, OpenStyle::Tail, kEventsCenterPopup,
         {{"form", Origin::kLobby}, {"act_id", row.id()}, {"default_page", page}}, request.callback);
}

// "community_pop_old" takes its files from the package "community_pop", so the row's name and its
// package differ.
Rows communityAdverts()
{
    // clang-format off
    return {
        Row("rank", 1003, ifPresent("weeklyTournamentCtl", level(0)), withFixedData({{"from", "rank_adv"}, {"default_page", 2}}, storeDirect("weekly_tournament_main")), moduleAd("Systems/Store/Adv/RankAdv")).package("week_tournament"),
        Row("vvip", 1005, ifBuilt(level(0)), directWithoutData("@"), moduleAd("Systems/Community/Vvip/LobbyAd")),
        Row("super_group", 1007, {}, directWithoutData("@"), moduleAd("Systems/Community/SuperGroup/LobbyAd")),
        Row("community_pop_old", 1010, {}, openCommunitySlot, communitySlotAd).package("community_pop"),
        Row("new_theme_questionnaire", 12, level(2), emptyTap).tapOpens(),
        Row("follow_rewards_whatsapp", 50085, {}, notingAutoPop(openFollowRewards), moduleAd("Systems/Community/WhatsApp/LobbyAd")),
    };
    // clang-format on
}

const Family communityAdvertFamily(12, communityAdverts);

} // namespace
} // namespace ActivityRows
