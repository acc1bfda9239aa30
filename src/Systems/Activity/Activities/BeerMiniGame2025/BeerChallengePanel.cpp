/*
 * Builds and refills the list of the challenge's levels that lies over the bingo card. The
 * constructor loads the frame once and leaves it hidden; open() shows it, and show() builds the
 * rows anew from the stored state. The panel stores nothing about progress itself: a tap on a
 * collect button only passes the type of the collect to the callback.
 */
#include "src/Systems/Activity/Activities/BeerMiniGame2025/BeerChallengePanel.h"

#include "engine/core/Text.h"
#include "src/Config/BingoCard.h"
#include "src/Systems/Activity/Activities/BeerMiniGame2025/BeerActConfig.h"
#include "src/Systems/Activity/Activities/BeerMiniGame2025/BeerActController.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/UICommonButton.h"

BeerChallengePanel::BeerChallengePanel(const BeerActController& game, std::function<void(int)> collect)
    : game_(game), collect_(std::move(collect))
{
    setName("challenge_panel");
    setVisible(false);
    CreatorUITools::getInstance().createUi(game.getUiPath("challenge"), *this);
    need("cover").setTouch(
        {.began = [this](const Touch& touch) { return need("cover").containsWorld(touch.position); },
         .moved = {},
         .ended = {},
         .cancelled = {}});
    UICommonButton::create(need("back_node"),
                           {"BACK", [this] { setVisible(false); }, 2, "violet", {}, false, false});
    UICommonButton::create(need("all_node"),
                           {"COLLECT ALL", [this] { collect_(BingoCard::kCollectAll); }, 2});
}

// The panel is made visible before show() runs, because show() returns at once while it is hidden.
void BeerChallengePanel::open()
{
    setVisible(true);
    setScale(0.9f);
    run(eased(ease::backOut, scaleTo(0.2, 1)));
    show();
}

void BeerChallengePanel::show()
{
    using BeerActConfig::ChallengePosInfo;
    if (!isVisible()) return;
    // True when more than the current level can be collected: at level 2 with 3 reached both are
    // due, while with 2 reached the row's own button is enough.
    bool hasSeveral = BingoCard{game_.state()}.reachedLevels() > game_.getCurLevel();
    need("all_node").setVisible(hasSeveral);
    // Beside COLLECT ALL the back button mirrors its x; alone it moves to the middle.
    need("back_node").setPosition(hasSeveral ? -need("all_node").x() : 0, need("back_node").y());
    need("levels").removeAllChildren();
    for (int level = 1; level <= game_.getMaxLevel(); ++level) {
        Node& row = need("levels").add(std::make_shared<Node>());
        row.setName(format("level_%d", level));
        row.setPosition(ChallengePosInfo.unitInitPos +
                        Vec2{0, ChallengePosInfo.bottomHeight +
                                    ChallengePosInfo.unitDelatY * static_cast<float>(level - 1)});
        showLevel(row, level);
    }
}

void BeerChallengePanel::showLevel(Node& row, int level) const
{
    CreatorUITools::getInstance().createUi(game_.getUiPath("challenge_row"), row);
    double target = game_.state()["target_list"][level].number(),
           count = game_.state()["bingo_count"].number();
    // Levels are collected in order, so only the current one can be due. A later level that is
    // reached as well shows a full count, as 5 / 5 for 7 bingos, but no button.
    bool isNext = level == game_.getCurLevel(), isCollected = level < game_.getCurLevel();
    bool isDue = isNext && count >= target;
    row.need<Label>("name").setText(level == game_.getMaxLevel() ? "GRAND\nPRIZE"
                                                                 : format("LEVEL %d", level));
    row.need<Label>("count").setText(
        isCollected || isDue ? "" : format("%.0f / %.0f\nBINGOS", std::min(count, target), target));
    row.need("tick").setVisible(isCollected);
    row.need("btn_collect").setVisible(isDue);
    row.need<Button>("btn_collect").onClick([this] { collect_(BingoCard::kCollectOne); });
    CommonRewardLayout::fill(row.need("prize"), Rewards::described(game_.getLevelPrize(level)),
                             {.cell = {.size = 88, .num_scale = 1.35f}, .spacing = 4, .maxWidth = 330})
        .setOpacity(isCollected ? 110 : 255);
    if (isNext) game_.createSpine("challengeUnitUnlock", row);
}
