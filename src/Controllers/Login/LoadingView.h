#pragma once

#include "engine/text/Label.h"
#include "engine/widgets/Gauge.h"
#include "src/UI/Popup/CreatorNode.h"

/// Base of the loading screen, shown from launch or a new login until the lobby opens. Its hooks are
/// optional.
class LoadingView : public CreatorNode {
public:
    using CreatorNode::CreatorNode;

    /// Runs the login scene and returns its new loading screen, if one is registered. The back key asks
    /// whether to quit.
    static Handle<LoadingView> openScene();

    /// The screen calls `enter` whenever it is ready for the lobby to open.
    void registerCall(std::function<void()> enter) { enter_ = std::move(enter); }
    virtual void exit() { removeFromParent(); }

    virtual void addTotalByte(double /*bytes*/) {}
    virtual void updateLoadingPercent(double /*percent*/) {}
    /// Adds the label that counts the downloads. Returns false when it is there already.
    bool addDownloadLabel();
    /// Says how much of the packages has arrived, and has the bar follow. It never moves back.
    void showDownload(double received, double total);
    /// Pulses the button by which a new player enters.
    void pulsePlayButton();

    /// Whether the lobby's resources have been preloaded.
    virtual bool isLobbyResourcePreloadFinished() const { return true; }
    virtual void startLobbyResourcePreload(Once<> ended) { ended(); }

    /// Whether the player is to choose how to go on. Only their choice opens the lobby then.
    virtual bool isOffering() const { return false; }
    virtual void showProgressView() {}
    virtual void showBtnView() {}
    virtual void hideFish() {}
    virtual void playLabelAction() {}
    /// The player has bound an account of a platform.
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
