#pragma once

#include "engine/scene/Node.h"

class RuriZavudeController;

/// The hats of a magic house, over the board. It is hidden unless the state has hats to lift.
class JFHatPanel : public Node {
public:
    /// `picked` is told whether the player takes his coins; otherwise he lifts a hat.
    JFHatPanel(const RuriZavudeController& game, std::function<void(bool isClose)> picked);

    void showState();
    /// The hat that was tapped rises over so many coins, or over smoke.
    void playLift(bool isWon, double coins);

private:
    static constexpr const char* kHatNames[] = {"hat_1", "hat_2", "hat_3", "hat_4"};

    const RuriZavudeController& game_;
    std::string tapped_ = kHatNames[0];
};
