/*
 * Draws a loading screen that lasts a fixed time and does not measure real progress. load stacks
 * the background, the logo and a row of hidden coins, lets each coin appear after its own delay,
 * and calls back when the whole time has run.
 */
#include "src/Systems/Activity/Activities/XmasMiniGame2025/XmasScene.h"

#include "engine/draw/Sprite.h"
#include "engine/scene/Screen.h"
#include "rules/XmasMiniGame2025/PusherCoins.h"
#include "src/Common/CurrentScene.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/XmasActController.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"

namespace {

struct {
    int CoinCnt = 65;
    // CoinWidth is the step from coin to coin, not their size: they are fitted into 52.8 and
    // overlap, from x -325 to 315 about the middle.
    float CoinScale = 1.2f, CoinWidth = 10;
    Vec2 CoinStartPosition{-325, 0};
} constexpr GameLoadingConfig;

constexpr double kLoading = 0.8; // seconds
constexpr float kCoinSide = 44;

} // namespace

XmasScene::XmasScene(Value from) : CoverableScene(CurrentScene::kCoinPusher), fromInfo(std::move(from)) {}

void XmasScene::load(std::function<void()> loaded)
{
    const auto& game = XmasActController::getInstance();
    auto& background = add(std::make_shared<Sprite>(game.getPicturePath("background.png")));
    background.setPosition(Screen::center());
    // The larger ratio fills the screen both ways and lets the rest hang over: 1.5 across and 2
    // down give a scale of 2.
    background.setScale(
        std::max(Screen::width() / background.width(), Screen::height() / background.height()));
    auto& logo = add(std::make_shared<Sprite>(game.getPicturePath("logo.png")));
    logo.setPosition(Screen::center() + Vec2{0, 140});
    auto& row = add(std::make_shared<Node>());
    row.setPosition(Screen::center());
    for (int i = 0; i < GameLoadingConfig.CoinCnt; ++i) {
        auto& coin = row.add(std::make_shared<Sprite>(XmasActController::coinPicture(STAR)));
        BoardKit::fitInto(coin, kCoinSide * GameLoadingConfig.CoinScale);
        coin.setPosition(GameLoadingConfig.CoinStartPosition +
                         Vec2{GameLoadingConfig.CoinWidth * static_cast<float>(i), 0});
        coin.setVisible(false);
        // Coin 0 shows at once and coin 64 after about 0.79 seconds, just before the callback at
        // 0.8.
        coin.run(sequence(delay(kLoading * i / GameLoadingConfig.CoinCnt), show()));
    }
    // Prizes fly to the header's counters, which show themselves above the board.
    HeaderFooterControl::getInstance().openLobby(*this).setVisible(false);
    run(sequence(delay(kLoading), call(std::move(loaded))));
}
