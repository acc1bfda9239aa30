#pragma once

#include "src/Systems/Activity/Activities/MatchingPairs/PairsGameController.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/Systems/Activity/Boards/GameBoard.h"

class PairCard;

/// The board of both editions of the matching game: the cards, the album's button and the magnifier. The
/// player goes on picking while pairs are sent and paid. Misses go to the server with the next pair, or once
/// there is a connection again.
class PairsBoard : public GameBoard {
public:
    PairsBoard(PairsGameController& game, const Value& data);

protected:
    virtual std::string cardBack() const = 0;
    virtual void onCardTurned(Node& /*cell*/, bool /*isSecond*/, bool /*isPair*/) {}
    /// The server's pairs have been shown. Must lead to finishMove() or settle().
    virtual void finishPairs(const Prize& prize, Node& source) = 0;
    virtual void openAlbum();

    void showState() override;
    void onIdle() override;
    double playHide() override;
    void onScreenResize() override;
    /// Null for a position that the table does not have.
    PairCard* cardAt(const Value& pos) const;
    void showPrize(const Prize& prize, const char* title);

private:
    void showCards(const PairsTable& table);
    void dealCards(const PairsTable& table);
    void showAlbum() const;
    void placeHand() const;

    void pick(BoardGrid::Place place);
    bool payForPick(bool isSecond);
    void turnMissBack();
    void useMagnifier();
    void sendDuePicks();
    void burst(const Value& pair);
    void playPairs(const Prize& prize);
    void flyTo(Node& target, const Value& from, const std::string& picture, const char* spine);

    PairsGameController& game_;
    Value dealt_;             // the level and faces of the cards that are laid out
    Value miss_;              // the two cards that are still shown
    bool takesPicks_ = false; // while a move is under way; not while cards of a passed level lie there
};
