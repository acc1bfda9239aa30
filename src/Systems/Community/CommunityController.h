#pragma once

#include "engine/core/Singles.h"
#include "engine/scene/Node.h"
#include "src/Network/Controller.h"

/// Shows players, a card each, how to earn coins outside the slots.
class CommunityController : public Controller, public Single<CommunityController> {
public:
    /// Whether there is any card to show.
    bool checkIsPopup() const { return !cards().empty(); }
    /// The package with the day's content.
    std::string getTodayResKey() const { return "commontips"; }

    /// An advert in the inbox, and a tap on it.
    Node& createLobbyAd(Node& parent, const std::string& act_name) const;
    void lobbyAdTouch(const Value& params, const Value& is_direct, const std::string& act_name) const;

    /// Names of the cards for this player, the most rewarding first. A card's layout has its name.
    std::vector<std::string> cards() const;
    /// The coins that the server promises for the card; 0 when it names none.
    static double coins(const std::string& card);
    /// Opens what the card advertises.
    static void open(const std::string& card);
};
