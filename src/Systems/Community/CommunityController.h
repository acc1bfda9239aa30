#pragma once

#include "engine/core/Singles.h"
#include "engine/scene/Node.h"
#include "src/Network/Controller.h"

/// Shows players, a card each, how to earn coins outside the slots.
class CommunityController : public Controller, public Single<CommunityController> {
public:
    /// Whether there is any card to show.
    bool checkIsPopup() const { return !cards().empty(); }
    /// Whether one of them pays coins now.
    static bool hasCoins();
    /// The package with the day's content.
    std::string getTodayResKey() const { return "commontips"; }

    static constexpr const char* kFaceBookCard = "facebook";
    /// A tap on its advert, or on that of a single card.
    void lobbyAdTouch(const Value& params, const Value& is_direct, const std::string& act_name) const;

    /// Opens a page of res/links.json, and shows its address for devices on which no browser opens.
    static void visitPage(const char* name);
    /// Opens the game's page on Facebook, in Facebook's application if it is there.
    static void visitFanPage();
    static void askForNotifications();

    /// One way to coins.
    struct Card {
        const char* name; // also that of its layout
        bool (*isOffered)();
        void (*open)(Node& button);
        double (*coins)() = nullptr; // the amount that the card promises, if it names one
        double (*wait)() = nullptr;  // seconds until it pays again, if it ever does
        bool isWaiting() const { return wait && wait() > 0; }
    };
    /// The cards for this player: those that pay coins first, now or later, then the others in an order that
    /// changes daily.
    std::vector<Card> cards() const;
};
