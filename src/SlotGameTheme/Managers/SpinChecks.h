#pragma once

#include "src/Common/Chain.h"
#include "src/Ports/Port.h"
#include "src/SlotGameTheme/core/SlotDataManager.h"

class SlotSystemManager;

/// What the rest of the game does after each spin, before the next may start. Many checks open a popup and
/// wait until it has closed.
///
/// A feature takes part by providing the port that its row calls, and keeps its own rules behind that port.
class SpinChecks : public Object {
public:
    explicit SpinChecks(SlotSystemManager& owner) : owner_(owner) {}

    /// Notes what a spin's reply offers: a rating prompt (`rate_us` is 1), and coins for an advert.
    void onReply(const Value& rate_us, const Value& win_ads_coins);

    /// The chain after a spin, for the player's current level.
    std::vector<Chain::Step> afterSpin();
    /// How many checks have shown something.
    int shownCount() const { return shown_; }
    bool isLevelUp() const { return isLevelUp_; }
    int currentLevel() const { return currentLevel_; }

private:
    using Next = Once<>;
    enum When { Always, PaidSpin, LevelUp };  // those of a level-up run after paid spins only
    enum Prompt { KeepsPrompt, TakesPrompt }; // whether the player is asked for push messages after it
    struct Row {
        const char* name;
        When when;
        std::function<void(SpinChecks&, const Next&)> run;
        const Port<bool()>* condition = nullptr;
    };
    static const std::vector<Row>& rows();
    static std::function<void(SpinChecks&, const Next&)> push(const char* event, const Value& data = {});
    static std::function<void(SpinChecks&, const Next&)> tell(const char* service);
    static std::function<void(SpinChecks&, const Next&)> ask(const char* service);
    bool isDue(const Row& row) const;

    void shown(Prompt prompt = KeepsPrompt);
    void popup(const char* key, const Value& data, const Next& next);

    bool isRatingDue() const;
    bool isQuestDone() const;
    void check_AdsBigwin(const Next& next);
    void check_ad_coin_restore(const Next& next);
    void check_fortunechest(const Next& next);
    void check_jp_Notification(const Next& next);
    void check_cross_day_event(const Next& next);
    void check_road_map(const Next& next);
    void check_union_unlock(const Next& next);
    void check_repeat_win(const Next& next);
    void check_achievement_finish(const Next& next);
    void check_rateus(const Next& next);
    void check_guide(const Next& next);
    void check_improve_dialog(const Next& next);
    void check_challenge_token(const Next& next);
    void check_challenge_extra_prize(const Next& next);
    void check_coins_swell(const Next& next);
    void check_stamp_sprint(const Next& next);
    void check_bingo_painting_unlock(const Next& next);
    void check_big_win_wheel(const Next& next);
    void check_lounge_state(const Next& next);
    void check_quest_flag(const Next& next);
    void check_quest(const Next& next);

    SlotSystemManager& owner_;
    SlotDataManager& data_ = SlotDataManager::getInstance();
    bool needShowAdBigwin_ = false, needShowCoinsSwell_ = false; // until their turn
    // Of the chain that runs:
    bool isLevelUp_ = false, isPromptDue_ = false, skipAchievement_ = false, checkQuestFlag_ = false;
    int currentLevel_ = 0, shown_ = 0;
};
