#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"
#include "src/Systems/HeaderFooter/GameHeader.h"
#include "src/Systems/HeaderFooter/SlotFooter.h"

class PlayScene;

/// Puts the header over lobby and themes and the footer below the reels, and answers what others ask of them.
class HeaderFooterControl : public Controller, public Single<HeaderFooterControl> {
public:
    HeaderFooterControl();

    /// Adds the header to the lobby scene.
    GameHeader& openLobby(Node& scene);
    /// Adds header and footer to a play scene, and passes them to its theme.
    void openTheme(PlayScene& scene);
    /// Takes the player back to the lobby.
    static void leaveTheme();

    Handle<GameHeader> getCurHeader() const { return header_; }
    Handle<SlotFooter> getCurFooter() const { return footer_; }
    /// The coins of level-ups that the player was not shown yet. The server has added them already.
    double unshownCoins() const;

private:
    GameHeader& addHeader(Node& layer, GameHeader::Place place);
    void fit();

    Handle<GameHeader> header_;
    Handle<SlotFooter> footer_;
    bool isEnterThemeLoading_ = false;
};
