/*
 * Fills the multiplier cards of the time bonus's dialog and tells the dialog which factor each one
 * adds. Every filler decides whether its boost is on, sets labels, icon and countdown to match,
 * and ends in showMultiplier, which makes the BoostCard. Before collection the VIP and starter
 * pack cards go by the player's running boosts, afterwards by what the server paid. Last, the
 * cards in use are spread evenly around the middle.
 */
#include "src/Systems/CashBonus/BoostCards.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "rules/CashBonus/FreeCoinRules.h"
#include "src/Common/ServerClock.h"
#include "src/Ports/Services.h"
#include "src/Systems/Store/PromotionControl.h"
#include "src/Systems/VIP/VIPController.h"
#include "src/UI/Labels/CountDownLabel.h"

namespace {

/// `label_mul` names the offer, and flies away when it applies; `label_mul2` then stays on the card.
BoostCard showMultiplier(Node& card, double offered, double multiplier, bool isOn)
{
    auto &front = card.need<Label>("label_mul"), &back = card.need<Label>("label_mul2");
    front.setText(format("%gX", offered));
    front.setColor(isOn ? Color{255, 255, 255} : Color{157, 157, 157});
    back.setText(format("%gX", multiplier));
    back.setVisible(isOn);
    // A boost that is off returns 1 whatever its label offers, so the dialog neither flies nor
    // multiplies it.
    return {&card, isOn ? multiplier : 1};
}

void showBoostTime(Node& card, bool isOn, double endTs)
{
    card.need("enable").setVisible(isOn);
    card.need("disable").setVisible(!isOn);
    card.need("disable").setGrey(true);
    if (isOn)
        CountDownLabel::start(card.need<Label>("enable.node_countdown.label_countdown"),
                              [endTs] { return ServerClock::getTsLeftTime(endTs); });
}

void showIconIfThere(Sprite& icon, const std::string& picture)
{
    // Without the file the icon keeps the picture that it already has.
    if (Files::exists(picture)) icon.setPicture(picture);
}

BoostCard fillRankCard(Node& card, double multiplier)
{
    // The title is looked up by the current level, and doubles as the path of the icon's picture.
    Value title = Services::value("weeklyTournamentCtl.getWeeklyRankTitleByLevel",
                                  Services::value("weeklyTournamentCtl.getCurrentLevel"));
    if (title) showIconIfThere(card.need<Sprite>("sprt_icon"), title.text());
    return showMultiplier(card, multiplier, multiplier, true);
}

BoostCard fillVipCard(Node& card, double paid, bool isCollected)
{
    const auto& vip = VIPController::getInstance();
    // The offer follows from the VIP level, while `paid` is the server's factor. After collection
    // a `paid` of 1 means that no boost applied: the card turns grey but still names the offer.
    double offered = FreeCoinRules::vipMultiplier(vip.getVipLevel());
    bool isOn = isCollected ? paid > 1 : vip.isVipBoostAvailable();
    showBoostTime(card, isOn, vip.getVipBoostEndTs());
    showIconIfThere(card.need<Sprite>("sprt_vip"),
                    format("commonpics/commonVip/%d_small.png", vip.getVipLevel()));
    return showMultiplier(card, offered, isCollected ? paid : offered, isOn);
}

BoostCard fillStarterPackCard(Node& card, double paid, bool isCollected)
{
    double endTs = PromotionControl::getInstance().getDoubleBoosterEndTs();
    // The running booster counts as 2 while it has time left. After collection the clock no longer
    // matters, so a booster that ended meanwhile still shows the factor it paid.
    double running = ServerClock::getTsLeftTime(endTs) > 0 ? 2 : 1;
    double multiplier = isCollected ? paid : running;
    // Over means that the boost is off and the pack can no longer be bought, so there is nothing
    // left to offer and the tip takes the place of the multiplier.
    bool isOn = multiplier > 1, isOver = !isOn && !PromotionControl::getInstance().isCanBuyStarterPack();
    showBoostTime(card, isOn, endTs);
    card.need("sprt_tip").setVisible(isOver);
    card.need("sprt_tip").setGrey(true);
    // Has to follow showBoostTime, which makes `disable` visible for a boost that is off.
    if (isOver)
        for (const char* name : {"disable", "label_mul"}) card.need(name).setVisible(false);
    return showMultiplier(card, multiplier, multiplier, isOn);
}

void centreInRow(const std::vector<BoostCard>& cards)
{
    constexpr float kSpacing = 208;
    // Three cards stand at -208, 0 and 208, two at -104 and 104. The list must not be empty, as
    // its unsigned size less 1 would wrap around; fillBoostCards adds at least two cards.
    float x = -kSpacing * static_cast<float>(cards.size() - 1) / 2;
    for (const BoostCard& card : cards)
        card.node->setPosition(std::exchange(x, x + kSpacing), card.node->position().y);
}

} // namespace

std::vector<BoostCard> fillBoostCards(Node& root, const Value& cash_bonus, bool isCollected)
{
    std::vector<BoostCard> cards;
    Node& rank = root.need("node_rank");
    rank.setVisible(Services::isTrue("weeklyTournamentCtl.isAvailable"));
    // A hidden rank card stays out of the list, so the others are centred without a gap. A missing
    // multiplier reads as 1, which means no boost.
    if (rank.isVisible()) cards.push_back(fillRankCard(rank, cash_bonus["wt_multi"].number(1)));
    cards.push_back(
        fillVipCard(root.need("node_vip_boost"), cash_bonus["vip_tb_mul"].number(1), isCollected));
    cards.push_back(fillStarterPackCard(root.need("node_starter_pack"), cash_bonus["booster_multi"].number(1),
                                        isCollected));
    centreInRow(cards);
    return cards;
}
