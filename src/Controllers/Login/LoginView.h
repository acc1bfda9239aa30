#pragma once

#include "src/Controllers/Login/LoadingView.h"

class SpriteBar;

/// The loading screen: shows how far the game has come, and lets a new player in at the touch of a button.
class LoginView : public LoadingView {
public:
    LoginView();

    void addTotalByte(double bytes) override;
    void updateLoadingPercent(double percent) override;
    bool isLobbyResourcePreloadFinished() const override { return waitingPictures_ == 0; }
    void startLobbyResourcePreload(Once<> ended) override;
    bool isOffering() const override { return choices_.isVisible(); }
    void showProgressView() override;
    void showBtnView() override;
    void hideFish() override;
    void onLoginToGame() override;

protected:
    void onEnter() override;
    void onExit() override;
    void update(double seconds) override;

private:
    void bindButtons();
    void showFetchedBackground();
    void fit();
    void preload();
    void finishLoading();
    void offer(const std::vector<const char*>& choices);
    void showAccount();
    void goOn();
    void signIn(const std::string& platform);
    void bindEmail();

    Node& progress_;
    Node& choices_;
    Handle<Label> percentLabel_;
    double percent_ = 0, totalBytes_ = 0;
    bool hasEnded_ = false;
    bool hasChosen_ = false; // when the lobby has to be fetched again, he is not asked again
    int waitingPictures_ = 0;
    Once<> preloaded_;
};
