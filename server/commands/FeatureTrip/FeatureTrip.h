#pragma once

#include "rules/GameFacts.h"
#include "server/EventRules.h"
#include "server/Product.h"

#include <optional>

/// The features that an event's board wins: free games, played in a reward theme of the event's own
/// (server/slots/FeatureGames.h). One line beside the board's rules does all but winning them:
///
///     const FeatureTrip carnivalTrip(Games::kCircusCarnivalGame, {});
///     ...
///     carnivalTrip.award(call, {.bet = bet, .games = 5, .rows = 4});
///
/// A feature waits until its coins have been collected in the theme, however often the player comes and goes.
/// Until then the event's state has:
///
///     feature_state              the feature's type; 0 when none waits
///     bet, row, fg_num, hammer   how it is played: `fg_num` games are left. A board may need that name
///                                for itself
///     buy_bet                    the offer to raise its bet: {item_id, price, benefits, bet}; empty once it
///                                is raised, or the free games have begun
///
/// What an ended run leaves goes to the inbox, as the entry's `features`, and is played from there.
/// `prize_dict` then tells their state: {"1": 2}.
///
/// An event whose state shows in a way of its own what waits derives from this class.
class FeatureTrip : public GameFacts {
public:
    /// The bet of free games, as a share of the player's usual one.
    static constexpr double kBetShare = 0.1;

    struct Rules {
        double price = 4.99; // of the higher bet, in US dollars
        /// The feature is paid, and the event still runs.
        std::function<void(Call& call)> played = nullptr;
        /// The store items of the higher bet for features of the types 1, 2 and so on; else there is one.
        std::vector<int64_t> higherBetItems = {};
    };
    struct Feature {
        double bet;
        int games = 5, rows = 3, hammers = 0;
        int type = 1; // 1 or more; the board gives it its meaning
    };

    FeatureTrip(const GameFacts& game, Rules own, CodePlace where = CodePlace::current());
    virtual ~FeatureTrip() = default;
    /// Null for an event without features.
    static const FeatureTrip* find(int id);

    /// False, and nothing changes, while another feature waits.
    bool award(Call& call, const Feature& feature) const;
    static bool waits(const Value& state) { return state["feature_state"].number() != 0; }

    // --- For the commands that all events share ---

    /// Opens the theme for the feature that waits in the event.
    Value collect(Call& call) const;
    void moveToMail(Call& call, const Value& state, const Value& mail) const;
    /// With the higher bet, a waiting feature pays on average at least what a coin pack of that price holds.
    void priceHigherBet(Call& call, const Value& state) const;
    /// The same for the first of the mail's features.
    Value collectMail(Call& call, const Value& mail) const;
    /// A free game has been played. The event, or the mail, offers what is left.
    void countDown(Call& call) const;
    /// These free games, which the theme still holds, are paid. A theme without events does nothing.
    static void finish(Call& call, int64_t theme, const Value& game, const Value& reply);

    const Rules rules;

protected:
    virtual std::optional<Feature> waitingIn(const Value& state) const;
    /// Writes the feature that waits.
    virtual void keep(const Value& state, const Feature& feature) const;
    /// The feature that waits is paid, or in the mail.
    virtual void clear(const Value& state) const;
    /// The mail's `features` have changed.
    virtual void describeMail(const Value& mail) const;
    void offerHigherBet(Call& call, const Value& state) const;

private:
    Offer raiseOffer(const Value& state) const;
    std::vector<Offer> offers(Call& call) const;
    void raiseBet(Call& call, Order& order) const;
    /// False when the theme holds free games already.
    bool open(Call& call, const Value& feature, bool isFromMail) const;
    /// The theme's free games that have begun.
    Value gamesIn(Call& call) const;

    std::optional<Command> command_;
    Product higherBet_;
};
