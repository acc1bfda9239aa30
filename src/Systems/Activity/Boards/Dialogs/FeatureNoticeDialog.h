#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"

class FeatureBoardController;

/// What an event with a reward theme has to say: a feature waits; its bet can be raised; tokens wait;
/// or spins earn more with the event's switch on.
class FeatureNoticeDialog : public GameDialog {
public:
    enum Subject { Feature, HigherBet, Tokens, Boost };

    FeatureNoticeDialog(FeatureBoardController& played, Subject subject);

private:
    void showPicture(const std::shared_ptr<Node>& shown);
    void showFeature();
    void showHigherBet();
    void showTokens();
    void showBoost();
    void addButton(const char* holder, const std::string& caption, std::function<void()> tapped, float x = 0);
    void playFeature();

    FeatureBoardController& event_;
};
