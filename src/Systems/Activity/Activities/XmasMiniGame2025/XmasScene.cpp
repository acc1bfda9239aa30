#include "src/Systems/Activity/Activities/XmasMiniGame2025/XmasScene.h"

#include "src/Common/CurrentScene.h"

XmasScene::XmasScene(Value from) : CoverableScene(CurrentScene::kCoinPusher), fromInfo(std::move(from)) {}
