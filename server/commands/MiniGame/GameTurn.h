#pragma once

#include "server/commands/MiniGame/TokenGame.h"

/// A player's game while one command runs. A move checks the request, pays, changes the board and replies:
///
///     Value draw(Call& call)
///     {
///         GameTurn turn(call, raffle);
///         if (!isOnBoard(turn.state, call.fields["pos"])) return turn.refuse("no_such_place");
///         if (!turn.pay()) return turn.refuse("no_tokens");
///         turn.winCoins(0.5);
///         if (isCleared(turn.state)) turn.passLevel();
///         return turn.reply({{"pos", call.fields["pos"]}});
///     }
///     const Command drawCommand("raffle_draw", draw, Command::Grants);
class GameTurn {
public:
    GameTurn(Call& running, const TokenGame& played) : GameTurn(running, played, running.activity(played.id))
    {
    }
    GameTurn(Call& call, const TokenGame& game, Value state);

    Call& call;
    const TokenGame& game;
    const Value state; // null unless the game runs; the client is told all of it
    /// What the client must not know of the board. It is emptied before each deal.
    const Value secret;

    int level() const { return static_cast<int>(state["cur_level"].integer(1)); }
    double multiplier() const { return state["chosen_multi"].number(1); }
    double tokensHeld() const { return state[game.currency].number(); }
    /// The game runs, and its multiplier is chosen. A move that costs nothing must ask this itself.
    bool isOpen() const { return state && (!game.hasMultiplier() || state["confirm_flag"] != 1); }
    /// The numbers 1 to `count` in any order.
    std::vector<int> shuffled(int count) const;
    /// What so many tokens are worth.
    double coinsFor(double tokens) const;

    /// Takes the tokens of so many plays, and counts them for the card-stamp challenge. False, and nothing is
    /// taken, unless the game is open and the player has them.
    [[nodiscard]] bool pay(double plays = 1);
    /// Tells a player who has none yet that he has 0 of these, for a deal.
    void tellCounts(std::initializer_list<const char*> fields) const;
    /// Keeps free moves in a field of the state. They are counted as tokens, so that those saved at a low
    /// multiplier are worth no more at a high one.
    void saveMoves(const char* field, double moves) const;
    /// Takes one of them. False unless the game is open and has one.
    [[nodiscard]] bool useMove(const char* field) const;
    /// Adds a reward descriptor to what the reply pays.
    void win(const Value& prize);
    /// Adds the coins that so many plays are worth, and returns them.
    double winCoins(double plays);
    /// Adds a piece to the catalogue: the reply gets `catalog_piece` [set, piece]. A completed set pays its
    /// prize, and the last one also that of all sets, after which the catalogue is empty again.
    Value findCatalogPiece(double atMultiplier);
    Value findCatalogPiece() { return findCatalogPiece(multiplier()); }
    /// The same for a piece that the game names. The catalogue counts how often it was found.
    void findCatalogPiece(int set, int piece);
    /// A catalogue or an album outlasts rounds, so its prizes have the average multiplier in them at which
    /// its pieces were found.
    void countPiece(double atMultiplier) const;
    double piecesMultiplier() const;
    /// Pays a set that waits for it, as above. False when none does.
    bool collectCatalogSet(const Value& set);
    /// The set is complete, and its prize has not been collected.
    bool isCatalogSetDue(const Value& set) const;
    /// The same for the whole catalogue, after its sets.
    bool collectCatalog();
    bool isCatalogDue() const;
    /// Once the old one is collected.
    bool renewCatalog() const;
    /// Pays the level and deals the next. The last level also pays a listed grand prize, and the next round
    /// then waits for its multiplier.
    void passLevel();

    /// Both carry the state. reply() books all that was won.
    Value reply(const Value& fields = {});
    Value refuse(std::string_view reason) const;

    // --- For TokenGame ---

    void beginRun();
    void addTokens(double tokens) const;
    void chooseMultiplier(double multiplier) const;
    /// Keeps the event's dollar in step with the player's bets, and so the prizes that are not won yet. True
    /// when it has changed.
    bool updateScale() const;

private:
    /// The same as win(). The reply of a game that `namesPrizes` has the prize in this field, too.
    void winNamed(const char* field, const Value& prize);
    void beginRound();
    void deal();
    void beginCatalog() const;
    void addCatalogPiece(const Value& set, const Value& piece, double count);
    bool isSetCollected(const Value& set) const;
    void payCatalogSet(const Value& set);
    void priceCatalog() const;
    std::vector<double> levelCoins() const;
    void priceLevels() const;
    void raisePrizes() const;
    void suggestMultiplier() const;

    Value won_ = Value::table(), told_ = Value::table();
    double spent_ = 0;
};
