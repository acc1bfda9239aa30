#pragma once

#include "src/Systems/Activity/Activities/FishingFrenzy/FishingFolds.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/FishingFrenzyConfig.h"
#include "src/Systems/Activity/Boards/GameBoard.h"

#include <deque>

class CatalogButton;
class FishingFrenzyController;
class FishingPassBar;
class Sea;
class SeaFish;

/// The fishing game's screen. A tap casts a net at once; once it has hit, the server is asked. All shots from
/// the first until the last is answered are one move of the board, after which it shows the prizes that have
/// dialogs of their own.
class FishingFrenzyMainDialog : public GameBoard {
public:
    FishingFrenzyMainDialog(FishingFrenzyController& game, const Value& data);

    bool hasBulletOrFrozenInGame() const;

protected:
    void showState() override;
    void goOn() override;
    void onIdle() override;
    void onShowStart() override;
    void onScreenResize() override;
    void onExit() override;

private:
    using Fish = FishingFrenzyConfig::Fish;
    using Bullet = FishingFrenzyConfig::Bullet;

    void listen();
    void showFooter();
    void finishRound();
    bool showGuide();

    void changeBet();
    void lowerBet();
    void chooseBet(int index);
    void toggleDouble();
    void freeze();
    /// What the server says that is left of the ice.
    double frozenSeconds() const;
    void setAuto(bool isOn);

    void shootAt(Vec2 point, bool isAuto);
    void hit(SeaFish& fish, Bullet bullet, double bet, bool isAuto);
    void playAnswer(const Prize& prize, Node& net, int uid);
    void playCatch(const Prize& prize, Node& net, SeaFish* fish);
    void dealBlows();
    int blowsLeft() const;
    /// A dialog waits for the end of the shots.
    bool isDialogDue() const;
    /// Ends the move once nothing is under way any more.
    void restIfQuiet();
    void rest();
    /// Opens it at once, or after the shots. Nothing but the end of the round covers the frozen sea.
    void openSoon(const char* dialogKey);
    void openAfterNets(const char* dialogKey);
    bool isKeptOpenByIce() const;

    FishingFrenzyController& game_;
    Sea& sea_;
    FishingPassBar& pass_;
    Node& footer_;
    FishingFolds folds_;
    Vec2 finger_;
    int unanswered_ = 0, unansweredBlows_ = 0;
    bool isShooting_ = false, isAuto_ = false, lacksTokens_ = false, isBlowing_ = false;
    std::deque<Prize> completions_; // replies that complete a set of the catalogue
};
