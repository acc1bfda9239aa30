/*
 * Builds the chain of checks that runs after a spin. rows() fixes their order, and afterSpin()
 * resets the state of the chain and wraps each row in a step that passes straight on when the row
 * isn't due. A check gets `next` and either calls it or hands it to a dialog, port, service or
 * event that is to call it; until then the chain stands still. Checks also talk through member
 * flags, which earlier rows set and later ones read, while onReply() notes offers that wait for
 * their turn.
 */
#include "src/SlotGameTheme/Managers/SpinChecks.h"

#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Ports/Achievements.h"
#include "src/Ports/Activities.h"
#include "src/Ports/Ads.h"
#include "src/Ports/BigWinWheel.h"
#include "src/Ports/Challenge.h"
#include "src/Ports/Clash.h"
#include "src/Ports/Collection.h"
#include "src/Ports/CrossDay.h"
#include "src/Ports/FortuneChest.h"
#include "src/Ports/Painting.h"
#include "src/Ports/RateUs.h"
#include "src/Ports/Services.h"
#include "src/Ports/Store.h"
#include "src/Ports/SuspensionHeader.h"
#include "src/Ports/VIP.h"
#include "src/SlotGameTheme/Managers/SlotSystemManager.h"
#include "src/SlotGameTheme/Managers/SpinActivity.h"
#include "src/UI/Popup/MayOpen.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupController.h"

namespace App = EVENTNAMES;

namespace {

constexpr int kBeginner = 2; // the highest level of one who is still guided
constexpr const char* kOfferAfterSpin = "after spin";
/// The player's id until he is asked, perhaps in another theme or over another connection.
constexpr const char* kRatingDue = "extra.rating_due_for";

} // namespace

// --- The chain after a spin ---

const std::vector<SpinChecks::Row>& SpinChecks::rows()
{
    using Self = SpinChecks;
    // The order carries meaning. check_road_map sets skipAchievement_ before
    // check_achievement_finish reads it, check_quest_flag sets checkQuestFlag_ before
    // check_challenge_token does, and the rows that may take the prompt stand before
    // check_improve_dialog, which gives way to them.
    static const std::vector<Row> rows = {
        {"pushFortuneChestCheckEvent", Always, push(App::FORTUNE_CHEST::ON_CHECK_RECIVE_CHEST)},
        {"check_AdsBigwin", PaidSpin, &Self::check_AdsBigwin},
        {"check_ad_coin_restore", PaidSpin, &Self::check_ad_coin_restore},
        {"check_quest_flag", Always, &Self::check_quest_flag},
        {"update_quest_progress", Always, push(App::QUEST::SPIN_UPDATE)},
        {"check_fortunechest", Always, &Self::check_fortunechest},
        {"check_road_map", LevelUp, &Self::check_road_map},
        {"check_union_unlock", LevelUp, &Self::check_union_unlock},
        {"check_level_up_packs", PaidSpin,
         [](Self& self, const Next& next) {
             // Counted only if something opened; `next` has been handed over in either case.
             if (Ports::Collection::openLevelUpPacks(next)) self.shown();
         }},
        {"check_20020_pop_bubble", PaidSpin, &Self::check_repeat_win},
        {"check_achievement_finish", Always, &Self::check_achievement_finish},
        {"check_jp_Notification", PaidSpin, &Self::check_jp_Notification},
        {"check_rateus", PaidSpin, &Self::check_rateus},
        {"check_guide", PaidSpin, &Self::check_guide},
        {"check_lounge_state", PaidSpin, &Self::check_lounge_state},
        {"check_improve_dialog", PaidSpin, &Self::check_improve_dialog},
        {"check_big_win_wheel", PaidSpin, &Self::check_big_win_wheel},
        {"check_challenge_token", PaidSpin, &Self::check_challenge_token},
        {"check_challenge_extra_prize", PaidSpin, &Self::check_challenge_extra_prize},
        {"check_digger_winner", PaidSpin, ask("diggerWinnerCtl.spinEnd")},
        {"check_magic_alchemy", PaidSpin, tell("magicAlchemyCtl.spinEnd")},
        {"check_super_challenge", PaidSpin, tell("superChallengeCtl.spinEnd")},
        {"check_coins_swell", PaidSpin, &Self::check_coins_swell},
        {"check_triggered_mission1", PaidSpin, ask("triggeredMissionCtl.spinEnd")},
        {"check_triggered_mission2", PaidSpin, ask("triggeredMissionCtl.spinEnd")},
        {"check_bingo_painting_unlock", LevelUp, &Self::check_bingo_painting_unlock},
        {"check_update_clash_score", PaidSpin, push(App::BIG_GUY_CLASH::PLAYER_UPDATE_SCORE),
         &Ports::Clash::isClashOpen},
        {"check_clash_trigger", PaidSpin,
         [](Self&, const Next& next) { Ports::Clash::popupMatchDialog(next); },
         &Ports::Clash::checkCanTriggerClash},
        {"check_stamp_sprint", PaidSpin, &Self::check_stamp_sprint},
        {"check_cross_day_event", PaidSpin, &Self::check_cross_day_event, &Ports::CrossDay::hasPending},
        {"check_quest", PaidSpin, &Self::check_quest},
        {"checkUnionPoint", Always, tell("winnerUnionCtl.onCheckSpin")},
        {"checkWeekTournament", Always, tell("weeklyTournamentCtl.onCheckSpin")},
        {"checkPassPoint", Always, push(App::ACTIVITY_B::COLLECT_TOKEN, {{"from", "theme_spin"}})},
    };
    return rows;
}

std::function<void(SpinChecks&, const Once<>&)> SpinChecks::push(const char* event, const Value& data)
{
    // The table of rows lives as long as the program, so each event gets its own copy of the data,
    // and a listener that changes it can't alter what later spins send. Only the pointer to the
    // event's name is kept, so the name must be a lasting string.
    return [event, data](SpinChecks&, const Next& next) {
        EventCenter::pushEvent(event, data.deepCopy());
        next();
    };
}

std::function<void(SpinChecks&, const Once<>&)> SpinChecks::tell(const char* service)
{
    // The chain doesn't wait for what the service does; ask() is for a service that must finish
    // first.
    return [service](SpinChecks&, const Next& next) {
        Services::tell(service);
        next();
    };
}

std::function<void(SpinChecks&, const Once<>&)> SpinChecks::ask(const char* service)
{
    // The service gets `next` itself, so the following row starts when the service calls it.
    return [service](SpinChecks&, const Next& next) { Services::askThen(service, next); };
}

// Asked when the chain reaches the row, not when the chain is built, so it sees what earlier rows
// have changed. In free games only the Always rows pass: a level gained there doesn't start the
// LevelUp rows, even though isLevelUp_ is true.
bool SpinChecks::isDue(const Row& row) const
{
    if (row.when != Always && data_.getFreeGameState()) return false;
    if (row.when == LevelUp && !isLevelUp_) return false;
    return !row.condition || (*row.condition)();
}

std::vector<Chain::Step> SpinChecks::afterSpin()
{
    // The level is read once here, so the checks of one chain agree on it. needShowAdBigwin_ and
    // needShowCoinsSwell_ are left alone because they may have been waiting since before this
    // chain, and checkQuestFlag_ is set anew by its own row.
    isLevelUp_ = User::getInstance().getChangeLevel();
    currentLevel_ = User::getInstance().getLevel();
    isPromptDue_ = true;
    skipAchievement_ = false;
    shown_ = 0;
    std::vector<Chain::Step> steps;
    // The steps hold references to rows of a static table, which stay valid, and `this`, so this
    // object must outlive the chain it returns.
    for (const Row& row : rows())
        steps.push_back(
            {row.name, [this, &row](const Next& next) { isDue(row) ? row.run(*this, next) : next(); }});
    return steps;
}

void SpinChecks::shown(Prompt prompt)
{
    ++shown_;
    // Taken once, the prompt stays taken until afterSpin() starts another chain.
    if (prompt == TakesPrompt) isPromptDue_ = false;
}

void SpinChecks::popup(const char* key, const Value& data, const Next& next)
{
    // Counted when the dialog is queued, before the player sees it. The chain goes on from the
    // dialog's callback, whose result is ignored.
    shown();
    PopupController::getInstance().addDialogToPopupTail(key, data, [next](const Value&) { next(); });
}

// --- What the replies say is due ---

void SpinChecks::onReply(const Value& rate_us, const Value& win_ads_coins)
{
    // A reply only raises an offer and never withdraws one: a later reply with 0 leaves both as
    // they are until their checks use them up.
    if (win_ads_coins.toNumber() > 0) needShowAdBigwin_ = true;
    // Storing the id rather than a plain flag keeps the question from reaching another player who
    // logs in before it is asked.
    if (rate_us.toNumber() == 1) DataCenter::set(kRatingDue, User::getInstance().getUserID());
}

// --- Ratings and adverts. A rating goes before an advert. ---

bool SpinChecks::isRatingDue() const
{
    return DataCenter::get(kRatingDue) == Value(User::getInstance().getUserID()) &&
           !Services::isTrue("platform.isUrlForbidden");
}

void SpinChecks::check_AdsBigwin(const Next& next)
{
    bool isOffered = std::exchange(needShowAdBigwin_, false); // for the win of this spin, so it can't wait
    bool isKnown = DataCenter::get("user.win_ads_data").exists(); // a new connection forgets it
    bool isRated = isRatingDue() && Ports::RateUs::isCanShowRateUs();
    // mayOpen() comes last, so it is asked only when the advert could otherwise open. Any refusal
    // here drops the offer, as the flag is already cleared.
    if (!isOffered || !isKnown || isRated || !Ports::Ads::checkWatchAds() ||
        !mayOpen(Reason::Offer, kOfferAfterSpin))
        return next();
    // Done by hand, since popup() counts the dialog but leaves the prompt due.
    isPromptDue_ = false;
    popup("ads_bigwin_popup", Value::table(), next);
}

void SpinChecks::check_ad_coin_restore(const Next& next)
{
    Value lost = DataCenter::get("user.lose_ads_coin")["coins_data"];
    // A refusal leaves the lost coins stored, so a later paid spin can offer them again. They are
    // cleared below only once the popup is certain to be queued.
    if (!lost || !Ports::Ads::canShowAds() || !mayOpen(Reason::Offer, kOfferAfterSpin)) return next();
    DataCenter::set("user.lose_ads_coin", {});
    popup("ad_coin_restore", {{"lose_ads_coins", lost}}, next);
}

void SpinChecks::check_rateus(const Next& next)
{
    // A due rating waits only if it could be shown but mayOpen() refuses for now. If
    // isCanShowRateUs() says no, the code goes on, clears the note and leaves it to
    // popup_rate_us() to report whether anything opened.
    if (!isRatingDue() || (Ports::RateUs::isCanShowRateUs() && !mayOpen(Reason::Question))) return next();
    DataCenter::set(kRatingDue, {});
    if (Ports::RateUs::popup_rate_us({{"from", "collect_coins"}, {"isPlayMusic", true}}, next))
        shown(TakesPrompt);
}

void SpinChecks::check_improve_dialog(const Next& next)
{
    // An earlier dialog that took the prompt, such as a rating or an advert, makes this one stay
    // away for the rest of the chain.
    if (!isPromptDue_) return next();
    shown();
    Services::askThen("ImproveController.onCheckBigWin", next);
}

void SpinChecks::check_big_win_wheel(const Next& next)
{
    if (!SpinActivity::takesPart("big_win_wheel")) return next();
    Ports::BigWinWheel::onCheckFinish(next);
}

// --- Rewards and levels ---

void SpinChecks::check_lounge_state(const Next& next)
{
    if (Ports::VIP::checkVipBoostEnd(next)) shown(TakesPrompt);
}

void SpinChecks::check_fortunechest(const Next& next)
{
    // The callback must exist before showWaitingChest() can say whether there is a chest, so both
    // share this flag. If the callback runs during that call, the flag is still false and the
    // chain simply goes on; if it runs after a chest was shown, the guide dialog may follow first.
    auto hasChest = std::make_shared<bool>(false);
    auto closed = [next, hasChest] {
        if (!*hasChest || !Services::isTrue("usrGuideCtl.shouldAutoPopupGuideCheck")) return next();
        PopupController::getInstance().addDialogToPopupTail("user_guide_check_dialog", {{"from", "auto"}},
                                                            [next](const Value&) { next(); });
    };
    *hasChest = Ports::FortuneChest::showWaitingChest(closed);
    if (*hasChest) shown();
}

void SpinChecks::check_jp_Notification(const Next& next)
{
    JackpotControl::getInstance().showSelfJackpotNotification();
    next();
}

void SpinChecks::check_cross_day_event(const Next& next)
{
    // Counted without a test, because the row's hasPending condition has already held.
    shown();
    Ports::CrossDay::tryFlushPending(next);
}

/// Each hundredth level also shows what was achieved, and then moves the road map's icon.
void SpinChecks::check_road_map(const Next& next)
{
    Services::ask(
        "roadMapCtl.checkShowRoadMap", {}, [self = Handle<SpinChecks>(*this), next](const Value& answer) {
            // The answer may come after this object is gone. The handle then is empty, and the
            // chain is still passed on.
            if (!self || !answer["is_show"]) return next();
            self->shown(TakesPrompt);
            if (!answer["is_hundred_level"]) return next();
            // The achievements are shown right here, so check_achievement_finish must not open
            // them a second time in this chain.
            self->skipAchievement_ = true;
            Ports::Achievements::setSpinState(false);
            // Three things run in turn: the achievements close, the service updates the header,
            // and only then does the chain go on.
            Ports::Achievements::switchToAutoMode({{"isShow", true}, {"collectToHeader", true}}, [next] {
                Services::askThen("roadMapCtl.updateSuspensionHeader", next);
            });
        });
}

void SpinChecks::check_union_unlock(const Next& next)
{
    // Counted before the service answers, so each level-up after a paid spin takes the prompt,
    // whatever the service then shows.
    shown(TakesPrompt);
    Services::askThen("winnerUnionCtl.checkUnlockAndPop", next);
}

void SpinChecks::check_repeat_win(const Next& next)
{
    constexpr double kWorthIt = 10; // bets
    double win = data_.getTotalWin();
    // The limit is inclusive: with a bet of 500, a win of 5000 sends the event and 4999 doesn't.
    // The chain doesn't wait for the sidebar.
    if (Ports::Activities::canPlay("repeat_win") && win >= kWorthIt * data_.getCurBet())
        EventCenter::pushEvent(App::REPEAT_WIN::UPDATE_ACTIVITY_SIDEBAR, {{"win", win}});
    next();
}

void SpinChecks::check_achievement_finish(const Next& next)
{
    // Stands before the early return, so the state is reset after free spins too.
    Ports::Achievements::setSpinState(false);
    if (data_.getFreeGameState() || skipAchievement_) return next();
    if (Ports::Achievements::switchToAutoMode({{"isShow", true}}, next)) shown();
}

void SpinChecks::check_coins_swell(const Next& next)
{
    constexpr int kFromLevel = 100;
    // Level 100 itself doesn't count; the first that can is 101. Once raised, the flag outlasts
    // this chain, so an offer that mayOpen() refuses now is tried again after later paid spins,
    // without another level-up.
    if (isLevelUp_ && currentLevel_ > kFromLevel && Ports::Store::isMulChangeLevel(currentLevel_))
        needShowCoinsSwell_ = true;
    if (!needShowCoinsSwell_ || !mayOpen(Reason::Offer, kOfferAfterSpin)) return next();
    needShowCoinsSwell_ = false;
    popup("coins_swell_popup", {{"from", "level_up"}}, next);
}

void SpinChecks::check_stamp_sprint(const Next& next)
{
    // Either of the two states is enough to open the dialog.
    bool isDue = Services::isTrue("StampSprintController.isStampSprintCanCollect") ||
                 Services::isTrue("StampSprintController.isStampSprintUltimateCollect");
    if (!isDue) return next();
    Services::askThen("StampSprintController.openMainDialog", next, {{"style", 1}});
}

void SpinChecks::check_bingo_painting_unlock(const Next& next)
{
    constexpr int kUnlocks = 30;
    // The row runs only on a level-up and the test is for equality, so this belongs to the spin
    // that brings the player to level 30.
    if (currentLevel_ != kUnlocks || !Ports::Painting::isAvailable()) return next();
    Ports::Painting::updateSystemEndTs();
    popup("bingo_and_painting_main", {}, next);
}

// --- Guides, quests, challenges ---

void SpinChecks::check_guide(const Next& next)
{
    constexpr int kStep = 4;
    if (currentLevel_ > kBeginner) return next();
    ThemeFooter* footer = owner_.getFooter();
    // The footer may be null. Its mark is cleared before the event goes out, so reaching level two
    // is announced once, and the chain goes on without waiting.
    if (footer && footer->getIsInLevelUpToTwo()) {
        shown(TakesPrompt);
        footer->clearIsInLevelUpToTwo();
        EventCenter::pushEvent(App::USER::LEVEL_TWO);
        return next();
    }
    // Otherwise the guide runs only if the stored index stands exactly at this step, and here the
    // chain does wait for it.
    if (DataCenter::get("config.spinGuideIndex").integer() != kStep) return next();
    shown(TakesPrompt);
    Services::askThen("usrGuideCtl.checkUserSpinGuide", next,
                      {{"step", kStep}, {"nodes", owner_.getUserGuideNodes()}});
}

bool SpinChecks::isQuestDone() const
{
    return data_.isQuestTheme() && Services::isTrue("questCtl.isFinishedTask");
}

void SpinChecks::check_quest_flag(const Next& next)
{
    // Noted near the start of the chain for check_challenge_token; check_quest asks again for
    // itself when its turn comes.
    checkQuestFlag_ = !data_.getFreeGameState() && isQuestDone();
    next();
}

void SpinChecks::check_quest(const Next& next)
{
    if (!isQuestDone()) return next();
    shown();
    owner_.popupQuestCompleteDialog(next);
}

/// The challenge above the reels takes its token.
void SpinChecks::check_challenge_token(const Next& next)
{
    constexpr int kGuideEnds = 20;
    if (Ports::SuspensionHeader::getCurrentSystemKey() != "challenge") return next();
    if (!Ports::Challenge::hasChallengeNode()) return next();
    bool isGuide = Ports::Challenge::isGuideMode();
    // While the guide lasts, a spin without a level-up brings no progress.
    if (isGuide && !isLevelUp_) return next();
    const char* event = isGuide ? App::CHALLENGE::GUIDE_PROGRESS : App::CHALLENGE::START_ADD_PROGRESS;
    // If the chain waits, `next` travels in the event as `callback`, and the receiver has to call
    // it. In guide mode a level-up to 20 waits, while one to 19 doesn't unless the quest has just
    // been finished.
    bool waits = checkQuestFlag_ || (isGuide && currentLevel_ == kGuideEnds);
    Value data = waits ? Value{{"callback", callable(next)}} : Value();
    OnScreen::await(Layer::Win, [event, data] { EventCenter::pushEvent(event, data); });
    // Goes on at once, whether or not the event has been sent by then.
    if (!waits) next();
}

void SpinChecks::check_challenge_extra_prize(const Next& next)
{
    if (Ports::SuspensionHeader::getCurrentSystemKey() != "challenge") return next();
    // Sent after each paid spin while the challenge is in the header, even if no popup follows.
    EventCenter::pushEvent(App::CHALLENGE::UPDATE_EXTRA_ITEM);
    if (!Ports::Challenge::isExtraPrizePromotionDue()) return next();
    popup("challenge_main_popup", {{"is_auto", true}, {"from", "extra_prize"}}, next);
}
