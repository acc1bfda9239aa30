#pragma once

#include "engine/Stage.h"

/// The lobby, as it lies on the screen.
class LobbyScene : public Scene {
public:
    LobbyScene();
};
