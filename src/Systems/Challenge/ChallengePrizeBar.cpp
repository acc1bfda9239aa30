/*
 * Shows the prizes of a token record in a bar that slides down from the top, lets them fly to
 * their places and slides away again. createPrize must come first, since it builds the row and the
 * payout that showPrize relies on. From there a chain of timed actions leads through slideOut, an
 * optional merge, collectPrize and sidebarCheckFunc to startHandleProcess, which handles the cards
 * and then calls back. Throughout, `row_` is the row that flights start from.
 */
#include "src/Systems/Challenge/ChallengePrizeBar.h"

#include "engine/scene/Stage.h"
#include "src/Common/ServerClock.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/Challenge/ChallengeArt.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/Systems/ChargeBonus/ChargeBonusController.h"
#include "src/Systems/CommonRewards/RewardFlight.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/SpineTools.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr Vec2 kPrizeBarShown{0, -117};
constexpr double kPrizeBarSlide = 10 / 60.0, kPrizeBarFade = 0.5;

Action slidePrizeBar(Vec2 to, Action fade)
{
    return together(eased(ease::sineInOut, moveTo(kPrizeBarSlide, to)), std::move(fade));
}

// Uses no bar, so it may run after the bar has gone. Without a header or a bar position only the
// effect is left out; the booster is still entered.
void onPrizeBoosterArrived()
{
    auto header = User::getInstance().header();
    if (auto place = header ? header->levelBarPosition() : std::nullopt)
        SpineTools::addSpineAnimation(
            Stage::shared().overlay(),
            {.file = "challenge/spines/spin_challenge/ad", .animateName = "animation4", .pos = *place});
    double end = ChallengeControl::getInstance().getDoubleBoosterInfo();
    // The end is in seconds, the clock in milliseconds. An end that has passed is not written, so
    // it can't replace the stored one.
    if (end > ServerClock::getServerTime() / 1000) DataCenter::set("user.booster_info._double_xp_ts", end);
    ChargeBonusController::getInstance().announceStart();
}

} // namespace

ChallengePrizeBar::ChallengePrizeBar(Node& fly_node) : fly_node_(fly_node)
{
    CreatorUITools::getInstance().createUi("challenge/ui/prize_bar", *this);
    setName("prize_bar");
    setVisible(false);
    OnScreen::on(Layer::Win, *this);
}

void ChallengePrizeBar::createPrize(const Value& payout_list)
{
    payout_ = ChallengePayout(payout_list);
    awaitsTokens_ = false;
    need("node_layout").removeAllChildren();
    auto& row = createRow(payout_.cells, ChallengePayout::kPerLine);
    // The cells start hidden; slideOut pops them up one after another.
    for (RewardCell* cell : row.nodeList()) cell->setVisible(false);
    resize(sizeFor(row, payout_.lineCount()));
}

/// As wide as its prizes need it.
Size ChallengePrizeBar::sizeFor(const CommonRewardLayout& row, size_t lines)
{
    // 9 prizes make 2 lines and a height of 115 + 85 = 200. A row 500 wide gives 620, while one of
    // 690 is held at 712. The line count becomes a float before 1 is taken off, so that 0 lines
    // can't wrap around.
    constexpr float kLeast = 300, kWidest = 712, kMargins = 120, kLine = 115, kNextLine = 85;
    return {std::clamp(row.totalWidth() + kMargins, kLeast, kWidest),
            kLine + kNextLine * (static_cast<float>(lines) - 1)};
}

void ChallengePrizeBar::resize(Size size)
{
    need("sprt_bg").setSize(size);
    need("node_layout").setPosition(0, -size.height / 2);
}

CommonRewardLayout& ChallengePrizeBar::createRow(const Rewards& rewards, size_t perLine)
{
    CommonRewardLayout::Style style{
        .cell = {.size = 98, .num_scale = 1.2f}, .spacing = 12, .perLine = perLine, .maxWidth = 690};
    auto& row = need("node_layout").add(std::make_shared<CommonRewardLayout>(rewards, style));
    // From here on, lookups by reward name go to the new row, even while an old one is still
    // fading.
    row_ = Handle<CommonRewardLayout>(row);
    return row;
}

Vec2 ChallengePrizeBar::hiddenPosition() const
{
    // Depends on the current background height, so it has to be asked for again after a merge has
    // changed the size.
    return kPrizeBarShown + Vec2{0, need("sprt_bg").height()};
}

void ChallengePrizeBar::showPrize(TokenRecord record, Once<> callback)
{
    // Stored before the wait, because slideOut reads the record as soon as the layer lets it run.
    record_ = std::move(record);
    callback_ = std::move(callback);
    OnScreen::await(Layer::Win, *this, [this] { slideOut(); });
}

void ChallengePrizeBar::slideOut()
{
    constexpr double kPopGap = 5 / 60.0;
    const Value& paid = record_.fields;
    // The last cell starts to pop after (n - 1) gaps, and half a second is left for it. 7 prizes
    // give 0.5 + 0.5 = 1 s. The cast keeps an empty list from wrapping around.
    double popWait = (static_cast<double>(payout_.prizeCount) - 1) * kPopGap + 0.5;
    double collectWait = paid["win"] || paid["delta_chips"] || paid["delta_quest_skip"] ? 3 : 1;

    setVisible(true);
    setOpacity(0);
    setPosition(hiddenPosition());
    Jukebox::playMusic("Tab_popups_open", {.resPath = ChallengeConfig::kSounds});
    run(slidePrizeBar(kPrizeBarShown, fadeIn(kPrizeBarSlide)));
    ActionTools::popupSuccessively({row_->nodeList().begin(), row_->nodeList().end()}, 0, kPopGap);
    // The check for the end must not come before collectPrize has marked the tokens as awaited. A
    // merge delays that by 1 s, while the check starts after 1.3 s at the earliest and first looks
    // 0.2 s later.
    run(sequence(delay(popWait), call([this] { payout_.needsMerge ? merge() : collectPrize(); }),
                 delay(collectWait + 0.3), call([this] { sidebarCheckFunc(0); })));
}

void ChallengePrizeBar::merge()
{
    ChallengeArt::createSpine("prize_fx", *this);
    if (auto* effect = find<Skeleton>("spinePrizeFx")) {
        effect->setPosition(need("node_layout").position());
        SpineTools::spChangeAnimation(*effect, payout_.lineCount() > 1 ? "ani2" : "ani1", false);
    }
    Jukebox::playMusic("Reward_Merge", {.resPath = ChallengeConfig::kSounds});
    // Has to precede createRow, which points `row_` at the totals; afterwards this would fade out
    // and remove the new row.
    row_->run(sequence(fadeOut(kPrizeBarFade), removeSelf()));
    auto& totals = createRow(payout_.totals, payout_.totals.size());
    // The totals fit on one line, so a bar of two lines shrinks in height as well.
    Size before = need("sprt_bg").size(), after = sizeFor(totals, 1);
    run(progress(kPrizeBarFade, 0, 1, [this, before, after](double part) {
        auto share = static_cast<float>(part);
        resize({std::lerp(before.width, after.width, share), std::lerp(before.height, after.height, share)});
    }));
    totals.setOpacity(0);
    // The totals appear once the old cells have faded, and fly only when fully shown.
    totals.run(sequence(delay(kPrizeBarFade), fadeIn(kPrizeBarFade), call([this] { collectPrize(); })));
}

/// Coins and chips fly also without a cell, since their flight moves the header's counters.
void ChallengePrizeBar::collectPrize()
{
    flyTokens();
    flyBooster();
    Rewards flown = record_.prize.rewards();
    // Tokens and the booster have flights of their own, started above, and would otherwise fly
    // twice. Of the rest, a reward without a cell in the current row has nowhere to start from.
    std::erase_if(flown, [this](const Reward& reward) {
        using enum RewardKind;
        if (reward.kind == Coins || reward.kind == Chips) return false;
        return reward.kind == Token || reward.kind == ExpBooster || !row_->find(reward.name());
    });
    RewardFlight::playCommonCollectPrizesAni(flown, *row_);
    record_.prize.creditFlown();
}

void ChallengePrizeBar::flyTokens()
{
    // One search is enough, as the payout adds all tokens up into a single total.
    auto tokens = std::ranges::find(payout_.totals, RewardKind::Token, &Reward::kind);
    if (tokens == payout_.totals.end()) return;
    // Set before the flight is requested, so that a callback that comes at once is not
    // overwritten. The handle covers a bar that is gone by the time the tokens land.
    awaitsTokens_ = true;
    ActivitySidebarController::getInstance().fly(RewardFlight::eventOf(*tokens), tokens->amount,
                                                 {row_->need(tokens->name()), tokens->picture()},
                                                 [self = Handle<ChallengePrizeBar>(*this)] {
                                                     if (self) self->awaitsTokens_ = false;
                                                 });
}

void ChallengePrizeBar::flyBooster()
{
    Node* cell = row_->find(Reward{RewardKind::ExpBooster}.name());
    // Needs both a cell to start from and the record's own word that a booster was paid.
    if (cell && record_.fields["exp_booster"]) RewardFlight::flyEXPBooster(*cell, onPrizeBoosterArrived);
}

/// The tokens start from their cell when it is their turn in the sidebar, so the bar stays open for them.
void ChallengePrizeBar::sidebarCheckFunc(int checks)
{
    constexpr int kMostChecks = 25;
    run(sequence(delay(0.2), call([this, checks] {
                     // Looks every 0.2 s. Tokens that never report back hold the bar for 25 more
                     // rounds, about 5.2 s in all, and then it leaves anyway.
                     if (checks < kMostChecks && awaitsTokens_) return sidebarCheckFunc(checks + 1);
                     run(sequence(slidePrizeBar(hiddenPosition(), fadeOut(kPrizeBarSlide)), hide(),
                                  call([this] { startHandleProcess(); })));
                 })));
}

void ChallengePrizeBar::startHandleProcess()
{
    // The cells go only now, when the bar is hidden, since flights may start from them until then.
    need("node_layout").removeAllChildren();
    // The record is moved out, so the bar keeps no prize that has been handled. The callback is
    // likewise emptied before it runs: it is called once, and may itself start the next showPrize
    // without having its new callback wiped.
    RewardChain::startHandleProcess(std::exchange(record_, {}).prize.cardData(),
                                    {.from = ChallengeConfig::kName, .is_direct = true, .flyNode = fly_node_},
                                    [self = Handle<ChallengePrizeBar>(*this)] {
                                        if (self) std::exchange(self->callback_, {})();
                                    });
}
