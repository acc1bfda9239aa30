#pragma once

#include "src/Themes/GrimvaleScenery/SceneryHost.h"

namespace grimvale {

/// The feathers on the frame of the reels. They ruffle, with light over the whole board, when a good result
/// comes.
class BoardFeather : public SceneryPart {
public:
    explicit BoardFeather(const SceneryHost& host);
    void playSpecial();

private:
    void playFeather();
    void playBoardEffect();

    Node& effectLayer_;
    Handle<Skeleton> feather_;
    std::shared_ptr<Skeleton> effect_;
};

} // namespace grimvale
