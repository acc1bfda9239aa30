/*
 * Takes the pending level-ups from User one at a time, shows each in an animated layout and pays
 * its coins when the animation says so. The unpaid sum is kept in coinsCache_, which pay empties,
 * so each reward must be paid before next takes another.
 */
#include "src/Systems/HeaderFooter/LevelUpTip.h"

#include "engine/scene/Stage.h"
#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/User.h"
#include "src/Ports/Packages.h"
#include "src/Systems/HeaderFooter/GameHeader.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/OnScreen.h"

LevelUpTip::LevelUpTip(GameHeader& header) : header_(header)
{
    setName("levelUpTip");
    OnScreen::on(Layer::Win, *this);
    next();
}

void LevelUpTip::next()
{
    removeAllChildren();
    auto bonus = User::getInstance().getLevelUpBonus();
    if (!bonus) return;
    coinsCache_ = bonus->coins;
    // Without the layout's package the reward is paid unseen and the next one tried, until none is
    // left.
    if (!Ports::Packages::isHere({"system", "level_up"})) {
        pay(false);
        return next();
    }
    Jukebox::playMusic("level_up");
    CreatorUITools::getInstance().createUi("level_up/ui/level_up_tip_node", *this);
    Node& tip = need("root.animation_node");
    auto& coins = tip.need<Label>("coins_node.label_coins");
    coins.setText(FONTS::format(bonus->coins, true));
    tip.need("board_node.extra_node").setVisible(bonus->max_bet.has_value());
    if (bonus->max_bet)
        tip.need<Label>("board_node.extra_node.bet_label").setText(FONTS::format(*bonus->max_bet, true));
    else
        tip.need("board_node.tip_bg").setSize({268, 100});

    tip.component<Animation>()->onEvent([this](const std::string& event) {
        if (event == "on_hide_coins_sp") pay(true);
        if (event != "on_close") return;
        // next removes the node whose animation is reporting this event, so it is put off until
        // that call has returned.
        run(sequence(delay(0), call([this] {
                         next();
                         if (isEmpty()) removeFromParent();
                     })));
    });
}

void LevelUpTip::payAll()
{
    pay(true);
    while (!User::getInstance().levelUpQueue().isEmpty()) {
        next();
        pay(true);
    }
}

void LevelUpTip::pay(bool isSeen)
{
    // Emptied first, so a later call, such as the one on exit, cannot pay twice.
    double coins = std::exchange(coinsCache_, 0);
    if (coins == 0) return;
    User& user = User::getInstance();
    if (isSeen && header_) {
        Vec2 from = need("root.animation_node.coins_node").worldCenter();
        // The flight starts before the balance rises, so the header's counter waits for the
        // landing.
        header_->flyCoins(from, *Stage::shared().scene());
    }
    user.addCoins(coins, isSeen);
}
