/*
 * Builds the dialog that announces one mini-game: a dressed backdrop, a countdown, a prize row and
 * a button that leads into the game. The registered maker finds the game's controller by its name,
 * and create() constructs the dialog and then has it filled in a second step. For a game with
 * multipliers the prize row runs an endless cycle through a few of them; for other games it shows
 * one fixed sum. Layout paths, scales and durations come from the game's promo configuration.
 */
#include "src/Systems/Activity/MiniGame/BaseMiniGamePromoDialog.h"

#include "engine/io/Files.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/CommonUI/CommonCountDownNode.h"
#include "src/Systems/CommonUI/Multipliers.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Labels/LabelTools.h"
#include "src/UI/UICommonButton.h"

#include <algorithm>
#include <cmath>

namespace {

/// The multipliers whose prizes a player sees, by the one that he has chosen.
const std::vector<int>& multipliersAround(int chosen)
{
    // Each key is also in its own row, so the chosen multiplier is among those shown: 3 gives 2,
    // 3, 5 and 10.
    static const std::map<int, std::vector<int>> MUL_TABLE = {{1, {1, 2, 3, 5}},  {2, {1, 2, 3, 5}},
                                                              {3, {2, 3, 5, 10}}, {5, {3, 5, 10, 20}},
                                                              {10, {5, 10, 20}},  {20, {5, 10, 20}}};
    // A multiplier without a row, such as 4, takes the row of 1, so at() finds an entry for every
    // input.
    return MUL_TABLE.at(MUL_TABLE.contains(chosen) ? chosen : 1);
}

std::shared_ptr<Object> makeGamePromo(const Value& told, const Once<>& closed)
{
    auto dialog = BaseMiniGamePromoDialog::create<BaseMiniGamePromoDialog>(
        *MiniGameController::find(told["activity_name"].text()), told["data"]);
    dialog->onClosed([closed](const Value&) { closed(); });
    return dialog;
}

const ClassRegistry::Entry gamePromoClasses[] = {
    {"Systems/Activity/MiniGame/ActivityDialog", makeGamePromo},
    {"Systems/Activity/MiniGame/ActivityCenterDialog", makeGamePromo},
};

} // namespace

BaseMiniGamePromoDialog::BaseMiniGamePromoDialog(MiniGameController& game, const Value& data)
    : ActivityBaseDialogCreator(game.getActivityName(), game.descriptor().promo.layout, data), ActCtrl(game),
      config(game.descriptor().promo), prizeRow_(root().need(config.reward_coin_node_path))
{
    ActivityLook look = ActivityLook::of(activityName);
    Node& dress = root().need("dress");
    Vec2 motifAt{0, 150};
    ActivityDress::addBackdrop(dress, look, {612, 1012}, motifAt, 520);
    // The game's own picture, if there is one, takes the place of the motifs.
    if (std::string picture = game.getPicturePath("hero.png"); Files::exists(picture)) {
        auto& hero = dress.add(std::make_shared<Sprite>(picture));
        // Fits the picture to a height of 310 and keeps its proportions: 400 by 620 becomes 200 by
        // 310.
        hero.setSize({hero.width() * 310 / hero.height(), 310});
        hero.setPosition(motifAt);
        ActionTools::floatingBreathNode(hero);
    } else {
        ActivityDress::addMotifs(dress, look, motifAt, 300);
    }
    ActivityDress::addTitle(dress, look, {0, 394}, {510, 160});
    root().need<Label>("line_label").setText(look.line);

    EventCenter::registerObjectEvent(
        EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { close(); }, *this);
}

// Runs after the constructor, because virtual calls made there would not reach a subclass's
// getBaseRewardCoin() or onInitActDialog().
void BaseMiniGamePromoDialog::initActDialog()
{
    Button_Redirect =
        &UICommonButton::create(root().need("Node_Redirect"), {.label_str = config.button_label,
                                                               .touchFunc = [this] { onClickRedirectBtn(); },
                                                               .btn_color = config.button_type});
    initCountDown();
    initCommonMultiNode();
    onInitActDialog();
}

void BaseMiniGamePromoDialog::initCountDown()
{
    countDownNode = &root().need("Node_Time").add(std::make_shared<CommonCountDownNode>());
    countDownNode->updateWithTime(
        [this] { return ActivityCenterControl::getInstance().getActivityLeftTime(activityName); });
    // Without a background in the configuration, the label and the clock keep their own scale and
    // place, and the other countdown settings are not applied.
    if (config.countdown_bg.empty()) return;
    countDownNode->updateBg(config.countdown_bg, config.countdown_bg_pos);
    countDownNode->time_label().setScale(config.label_scale);
    countDownNode->time_label().setPosition(config.label_position);
    countDownNode->clock().setScale(config.clock_scale);
    countDownNode->clock().setPosition(config.clock_position);
}

void BaseMiniGamePromoDialog::initCommonMultiNode()
{
    // Until a choice is stored, 10 is assumed, so the row turns through 5, 10 and 20, as far as
    // the game offers them.
    int chosen = ActCtrl.state().has("chosen_multi") ? ActCtrl.getChoseMulti() : 10;
    double base = getBaseRewardCoin(ActCtrl.descriptor().hasMultiplier ? chosen : 1);
    root().need("Node_Reward").setVisible(base > 0);
    root().need("Node_Reward.raise").setVisible(ActCtrl.getGrandUp()); // it comes on top of the shown coins
    if (!ActCtrl.descriptor().hasMultiplier) {
        prizeRow_.setPosition(0, prizeRow_.y());
        return showCoins(base);
    }

    auto& star =
        root().need(config.reward_multi_node_path).add(std::make_shared<ChooseMultiStar>(chosen, [this] {
            ActCtrl.onClickChooseMultiStar();
        }));
    star.setName("star");
    Node& label_mul = star.need("label_mul");
    // Each multiplier gets one turn: set the star and the coins, fade in, hold, fade out, wait for
    // the fade. With a base of 1,000 and the multipliers 5, 10 and 20, the row shows 5,000, 10,000
    // and 20,000, then starts again. The base is read once, when the dialog is built.
    std::vector<Action> cycle;
    for (int multiplier : offeredAround(chosen)) {
        auto appear = [this, &star, &label_mul, multiplier, base] {
            star.setMultiplier(multiplier);
            showCoins(base * multiplier);
            for (Node* part : {&label_mul, &prizeRow_}) ActionTools::graduallyShow(*part);
        };
        auto vanish = [this, &label_mul] {
            for (Node* part : {&label_mul, &prizeRow_}) ActionTools::graduallyHide(*part);
        };
        cycle.push_back(sequence(call(appear), delay(config.multi_animation_interval), call(vanish),
                                 delay(config.multi_fade_duration)));
    }
    star.run(forever(sequenceOf(std::move(cycle))));
}

std::vector<int> BaseMiniGamePromoDialog::offeredAround(int chosen) const
{
    std::vector<int> offered = ActCtrl.getMulList(), shown = multipliersAround(chosen);
    // An empty offer filters nothing. If the game offers 1, 5 and 10, the row 5, 10, 20 shrinks to
    // 5 and 10. Should nothing remain, the chosen one stands alone, so the cycle always has a
    // turn.
    if (!offered.empty())
        std::erase_if(shown, [&](int multiplier) { return std::ranges::count(offered, multiplier) == 0; });
    return shown.empty() ? std::vector{chosen} : shown;
}

double BaseMiniGamePromoDialog::getBaseRewardCoin(int chooseMulValue) const
{
    constexpr double kRaised = 1.05;
    double coins = ActCtrl.getGrandPrize();
    if (coins <= 0) coins = ActCtrl.state()["grand_reward"]["coins"].number();
    // While the prize is raised, the raise and the multiplier are both divided out: 10,500 at
    // multiplier 5 gives 10,500 / 1.05 / 5 = 2,000. The max() keeps a multiplier of 0 from
    // dividing by zero.
    return ActCtrl.getGrandUp() ? coins / kRaised / std::max(1, chooseMulValue) : coins;
}

void BaseMiniGamePromoDialog::showCoins(double coins)
{
    auto& label = prizeRow_.need<Label>("Label_Coin");
    // The division by 1.05 can leave a fraction, which is rounded away before the text is made.
    label.setText(FONTS::formatCoinsByCount(std::round(coins)));
    LabelTools::adaptForTwoElement(prizeRow_.need("coin"), label, config.adapt_root_width);
}

void BaseMiniGamePromoDialog::onClickRedirectBtn()
{
    auto self = shared_from_this(); // a game may have a scene of its own, which ends this one
    // If the game can no longer be played when the button is tapped, the dialog just closes.
    if (ActivityCenterControl::getInstance().canPlay(activityName)) {
        ActivitySidebarController::getInstance().sendSidebarPopUpInfo(activityName);
        ActCtrl.openMainDialog({{"style", 1}});
    }
    close();
}
