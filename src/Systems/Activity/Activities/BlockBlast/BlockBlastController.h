#pragma once

#include "engine/core/Singles.h"
#include "rules/BlockBlast/BlockBoard.h"
#include "rules/MiniGame/GameLevels.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The block puzzle: blocks fill rows and columns of a board, whose points climb a pass of prizes. The state
/// has:
///
///     hole               the board, as in BlockBoard
///     block_list         the three blocks offered
///     act_wild           the fans, which turn the blocks offered
///     act_wild_2         the magnets, which pull all blocks to one side
///     score, best_score  the points of this board, and the most of the run
///     record_flag        1: this board has the best score
///     failed_flag        1: no block fits, and no fan or magnet can help
///     pass_score         the points of this challenge
///     target_list        those that each level takes in all
///     level              the prizes of the levels below it are earned; `collect_flag` has 0 for those that
///                        wait
class BlockBlastController : public MiniGameController, public Single<BlockBlastController> {
public:
    /// The pages of the guide's dialog that are no steps, by `index`.
    enum GuidePage { FanPage = 11, MagnetPage, OutOfSpacePage };

    BlockBlastController();

    // --- Moves ---

    /// Puts a block of the list with its upper left corner at this place. ADD_BLOCK follows with the reply.
    void sendAddBlock(int index, BlockBoard::Place corner, Once<Prize> answered);
    void sendUseFan(Once<Prize> answered);
    /// One of BlockBoard::kWays.
    void sendUseMagnet(std::string_view way, Once<Prize> answered);
    /// An empty board, or a new challenge on the old one.
    void sendIsReset(bool isNewBoard, Once<Prize> answered);
    /// Collects all levels that wait.
    void sendCollectPassPrize(Once<Prize> answered);

    /// Turning the blocks offered would change none of them.
    bool isUseFanAllUnChangeBlock() const;

    // --- Colour of the blocks: it stays until refreshCurBlockColor(), which always changes it ---

    std::string getCurBlockColor() const;
    void refreshCurBlockColor() const;

    // --- Pass ---

    int getCurLevel() const override { return GameLevels::next(state()); }
    /// The prizes that are earned and not collected, by level.
    Value getWaitingCollectPassRewardList() const;
    /// What they add up to.
    Rewards getCanCollectMergePrizeList() const { return mergePrize(getWaitingCollectPassRewardList()); }
    static Rewards mergePrize(const Value& reward_list);

    // --- Leaderboard ---

    /// REFRESH_RANK follows the reply. `isOperateUser` is for the operator's view of debug builds.
    void requestGetPassRanking(bool isOperateUser = false, Once<> answered = {});
    /// {leader_board, focus} of the latest reply.
    const Value& getAllRankInfo() const { return ranking_; }
    /// 999 without a place.
    int64_t getSelfRank() const { return ranking_.at("focus.placing").integer(999); }
    /// The player's own entry before the latest reply.
    const Value& getOldSelfRankData() const { return old_focus; }
    /// The prizes of the leaderboard's bands.
    Value getRankRewardConfig() const;

    // --- Catalogue ---

    /// The pieces that the player has not seen yet.
    int getJewelsRedPointCount() const;
    double getCardMul() const override;

    void reset() override;

private:
    void storeBoard(const Value& reply) const;
    void installScreens();
    std::shared_ptr<CreatorNode> createRankDialog(const Value& data) const;
    void onSendGetPassRanking(const Value& reply);

    Claim add_, wild_, reset_, collect_;
    Pending<> rankingRequest_;
    Value ranking_ = Value::table(), old_focus = Value::table();
};
