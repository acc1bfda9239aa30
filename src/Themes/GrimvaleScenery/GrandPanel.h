#pragma once

#include "src/Themes/GrimvaleScenery/SceneryHost.h"

namespace grimvale {

/// The panel of the grand jackpot above the reels, with the game's title over it where the screen has room.
class GrandPanel : public SceneryPart {
public:
    explicit GrandPanel(const SceneryHost& host);

    // --- While the jackpot is won ---
    void showParticle(const std::string& file);
    void pulseText();
    void stopEffects();

private:
    void followScreen();
    void adaptTopLogo();
    void playGrandLogo();
    void playTitle(Node& words, Node& subtitle, const Node& decoration) const;

    Node &panel_, &logo_, &effect_;
    Handle<Node> text_;
    Handle<Particles> particle_;
};

} // namespace grimvale
