#pragma once

#include "engine/core/Singles.h"
#include "rules/Games.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The yarn puzzle: spools on a platform unravel a knit from below. The state has:
///
///     level           from 1
///     map             the columns, each a list of colour ids from the needle down
///     platform        {color, count} for each slot; colour 0 is a free one
///     total_color     {color, left}: the spools in the tray
///     spool_length    the stitches that fill a spool
///     chest           {progress, target}, in full spools
///     act_wild        the scissors; a cut takes as many as the multiplier
class WoolSwipeController : public MiniGameController, public Single<WoolSwipeController> {
public:
    static constexpr int ACTIVITY_TYPE = Games::kWoolSwipe.id;
    /// The value of the first guide step once the guide's knit is unravelled.
    static constexpr int kGuideGameDone = 2;

    WoolSwipeController();

    /// The multiplier if it is due, and the level's dialog unless this level was begun.
    void openMainDialog(const Value& data = {}, Once<Value> callback = {}) override;
    /// Without a level, the current one.
    void setLevelChosen(std::optional<int> level = {}) const;
    bool checkLevelChosen() const;

    // --- Moves. The first three push UPDATE_TOKEN, and ON_LEVEL_COMPLETE when due; the last RESET_GAME ---

    void sendPutSpool(const Value& map, const Value& platform, int yarn, Once<Prize> answered);
    void sendDeleteSpool(int index, Once<Prize> answered);
    void sendCutBottomRow(Once<Prize> answered);
    void sendResetGame(Once<Prize> answered);

    // --- State ---

    static std::optional<Color> getColorById(int64_t color_id);
    int getCurLevel() const override;
    double getWildBuff() const { return act_wild.value_or(getTokenByName("act_wild")); }
    /// The count that holds until the next reply. Without one, the state's holds again.
    void updateWildBuff(std::optional<double> buff = {}) { act_wild = buff; }
    /// How far the board's stage is scaled down to fit the screen.
    void setShrinkScale(float scale) { shrink_scale = scale; }
    float getShrinkScale() const { return shrink_scale; }
    Value getChestData() const { return state()["chest"].isTable() ? state()["chest"] : Value::table(); }
    int getRedPointCnt() const override;
    /// Keeps it on the device, and pushes ENABLE_DOUBLE_BOOSTER when it has changed.
    void updateDoubleBoosterState(int boosterState) const;

    bool checkGuideGame() const { return state()["map"].length() == 3; }
    /// It holds at once, and the server hears of it a moment later.
    void setGuideStepWithDelay(int g_num, int step) const;

    // --- Catalogue: a piece is new until its set has been shown with it ---

    bool isUnSeePiece(int set, int piece) const override;
    void markSeeCandy(int set) const override;
    /// {id, win} for each set that the latest move has completed; last, "all" for the whole catalogue.
    const Value& getRewardList() const { return reward_list; }

protected:
    void reset() override;

private:
    void installScreens();
    void receiveGameData(const Value& reply);
    void onResetGame(const Value& reply) const;
    /// The sets as they were shown last. Each run begins without any.
    Value getSeenCatalog() const;

    Claim put_, delete_, cut_, reset_;
    std::optional<double> act_wild;
    float shrink_scale = 1;
    Value reward_list;
};
