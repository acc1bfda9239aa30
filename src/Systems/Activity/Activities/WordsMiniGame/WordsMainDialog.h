#pragma once

#include "src/Systems/Activity/Boards/GameBoard.h"

class WordsMiniGameController;

/// The word game's board: the tray with a word in each row, the jar of spare cookies, and the three packs.
class WordsMainDialog : public GameBoard {
public:
    WordsMainDialog(WordsMiniGameController& game, const Value& data);

private:
    void showState() override;
    void onIdle() override;
    void onScreenResize() override;
    void showTray();
    void showPacks();
    void showCrumbs(double count) const;
    /// Null for a place that the tray does not have.
    Node* plateAt(const Value& row, const Value& column) const;

    void openPack(int type);
    void playPack(int type, const Prize& prize);
    /// Each returns the seconds that it takes.
    double dealCookies(const Value& cookies, Vec2 from);
    double celebrateWords(const Value& words, double wait);
    void land(const Value& cookie);

    WordsMiniGameController& game_;
    float cookieScale_ = 1; // on the bench
    bool isBeside_ = false; // the packs stand beside the tray
};
