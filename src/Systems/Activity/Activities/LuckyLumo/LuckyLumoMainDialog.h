#pragma once

#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoPanel.h"
#include "src/Systems/Activity/ActivityBase/ActivityScreen.h"

class LuckyLumoController;
class LuckyLumoDrum;

/// The raffle's screen: the drum with the time to the next draw, the prizes, the day's timetable, and the
/// panel of missions and winners. A draw that falls while it is open is held before the player's eyes.
class LuckyLumoMainDialog : public ActivityScreen {
public:
    LuckyLumoMainDialog(LuckyLumoController& raffle, const Value& data);

private:
    void onShowStart() override;
    void onCovered() override { showGuide(); }
    void onExit() override;
    void onScreenResize() override;
    void placeTall(float top);
    void placeShort(float top);
    void leave();
    void showGuide();

    void showState();
    void showSchedule() const;
    void tick();
    void showCountDown(const std::string& caption, const std::string& text) const;
    void holdDraw(int64_t due);
    void awaitWinners(int64_t due, int turns);
    void showWinner(const Value& winners);
    void updateRecords();

    LuckyLumoController& raffle_;
    Node &tickets_, &drumPlace_; // the guide lifts them out of the layout
    LuckyLumoDrum& drum_;
    LuckyLumoPanel panel_;
    int64_t nextDraw_ = 0;
    bool isDrawing_ = false, isCounted_ = false, hasAsked_ = false;
};
