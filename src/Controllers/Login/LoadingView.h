#pragma once

#include "engine/text/Label.h"
#include "engine/widgets/Gauge.h"
#include "src/UI/Popup/CreatorNode.h"

/// Base of the loading screen, which stands from the start, or from a new login, until the lobby opens. What
/// it does not offer is passed over.
class LoadingView : public CreatorNode {
public:
    using CreatorNode::CreatorNode;

    /// The login scene, with a new loading screen in it when there is one. The back key ends the application.
    static Handle<LoadingView> openScene();

    /// The screen calls `enter` whenever, from its side, the lobby may be entered.
    void registerCall(std::function<void()> enter) { enter_ = std::move(enter); }
    virtual void exit() { removeFromParent(); }

    virtual void addTotalByte(double /*bytes*/) {}
    virtual void updateLoadingPercent(double /*percent*/) {}
    /// Says how much of the packages has arrived. The bar never moves back.
    void showDownload(double received, double total, double percent);
    /// The button by which a new player enters.
    void pulsePlayButton();

    /// Resources of the lobby that are made ready before it opens.
    virtual bool isLobbyResourcePreloadFinished() const { return true; }
    virtual void startLobbyResourcePreload(Once<> ended) { ended(); }

    virtual void showProgressView() {}
    virtual void showBtnView() {}
    virtual void hideFish() {}
    virtual void playLabelAction() {}
    /// The player has signed in on a platform.
    virtual void onLoginToGame() {}

protected:
    void enter() const
    {
        if (enter_) enter_();
    }

    Handle<Gauge> processBar;
    Handle<Label> lbProcess; // the screen's own words, until packages are counted

private:
    std::function<void()> enter_;
    Handle<Label> newProcess_;
    bool isPulsing_ = false;
};
