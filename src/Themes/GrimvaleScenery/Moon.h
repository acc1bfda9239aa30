#pragma once

#include "src/Themes/GrimvaleScenery/SceneryHost.h"

namespace grimvale {

/// The moon above the village with its two rings. In free games it is large and has the colour of their type,
/// 1 to 5; without a type (0) the colour stays.
class Moon : public SceneryPart {
public:
    explicit Moon(const SceneryHost& host);

    /// Moves the moon to its free-game position and look.
    void setFreeSceneShowState(bool animated, int fg_type);
    /// Moves the moon back to its base-game position, keeping its look.
    void setFreeSceneHideState();
    void showBaseMoonState(bool animated);

    /// A glow while the player waits for a good result.
    void showWin(bool is_free, int fg_type);
    void hideWin();

private:
    void PlayMoonEffectIdle(bool is_free);
    void showFreeMoonState(int fg_type, bool animated);
    void clearWin();

    struct Ring {
        Node &base, &free;
    };
    Node& group_;
    Node &idle_, &moon_, &freeMoon_, &slider_;
    Ring inner_, outer_;
    Node &winBase_, &winFree_;
    Handle<Skeleton> glow_; // the idle one
    std::shared_ptr<Skeleton> win_;
    bool isWinShown_ = false;
};

} // namespace grimvale
