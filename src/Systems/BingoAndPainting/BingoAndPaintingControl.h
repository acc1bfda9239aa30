#pragma once

#include "engine/core/Singles.h"
#include "src/Controllers/Download/DownloadResource.h"
#include "src/Systems/Activity/ActivityBase/BaseActController.h"
#include "src/Systems/BingoAndPainting/BingoAndPaintingConfig.h"
#include "src/Systems/CommonRewards/Claim.h"
#include "src/Systems/Profile/ProfileControl.h"

namespace EVENTNAMES::BINGO_AND_PAINTING {
/// {index}: a line is asked for; without an index all are.
inline constexpr const char* SEND_COLLECT_REWARD = "BINGO_AND_PAINTING.SEND_COLLECT_REWARD";
inline constexpr const char* COLLECT_REWARD = "BINGO_AND_PAINTING.COLLECT_REWARD";
/// Of every reply to "consume_chips"; without data it was not about the board, or refused.
inline constexpr const char* ON_RESIGN_SUCCESS = "BINGO_AND_PAINTING.ON_RESIGN_SUCCESS";
inline constexpr const char* OPEN_GIFT_BOX = "BINGO_AND_PAINTING.OPEN_GIFT_BOX";
inline constexpr const char* ON_COLLECT_INBOX_REWARD = "BINGO_AND_PAINTING.ON_COLLECT_INBOX_REWARD";
inline constexpr const char* ON_BATCH_SPIN = "BINGO_AND_PAINTING.ON_BATCH_SPIN";
inline constexpr const char* ON_COLLECT_COINS = "BINGO_AND_PAINTING.ON_COLLECT_COINS";
} // namespace EVENTNAMES::BINGO_AND_PAINTING

/// The monthly painting board: five missions with five targets each uncover the 25 tiles of a picture. Tile
/// (k - 1) * 5 + i is target i of mission k. Line i has tile i of every mission, and pays a prize once all
/// five are uncovered. The server's block `user.bingo_painting`:
///
///     end_ts, all_finish      -1: the run is over for this player
///     mission_info            for each mission {deed, finish (targets reached), current, target}
///     collect_flag            1 for each line whose prize was collected
///     prize_list              the lines' reward descriptors
///     bg_num                  the picture, a background of the profile
///     day, day_flag           today, and 1 for each day on which the player came
///     max_resign_day          the latest missed day that can be bought back; 0 for none
///     resign_price            in chips
class BingoAndPaintingControl : public BaseActController, public Single<BingoAndPaintingControl> {
public:
    struct Progress {
        int cells, lines;
        bool operator==(const Progress&) const = default;
    };
    struct Task {
        int index, type; // the tile and its mission
        double current, target;
        bool operator==(const Task&) const = default;
    };

    BingoAndPaintingControl();

    // --- State ---

    /// A copy; an empty table without a block.
    Value getData() const;
    /// The prize that an ended run has left in the inbox; null for none.
    Value getInboxExpireData() const;
    /// Seconds; -1 without a run.
    double getActOverTS() const;
    bool isAvailable() const;
    bool checkIsOver() const { return getData()["all_finish"] == -1; }
    bool isNearEnding() const;
    Progress getTaskProgress() const;
    static Progress getMaxProgress() { return {25, 5}; }
    /// Of so many complete lines, or of all.
    int getUnCollectRewardCnt(std::optional<int> lines = {}) const;
    std::vector<Task> getTaskViewPopData() const;

    // --- Adverts and automatic popups ---

    /// 2 while a run is new to the player, else 1.
    int checkAutoPopType() const;
    /// The board opens by itself on this return to the lobby. Remembers the time of a yes.
    bool needShowAd();
    /// True on the player's first day of a run.
    bool needShowLobbyAdv() const;
    bool needShowActivityCenterAdv() const { return needShowLobbyAdv(); }
    /// The player has not seen this run. It counts as seen afterwards.
    bool isFirstEnter();
    /// The run counts as seen, and nothing of it as shown.
    void updateSystemEndTs();
    /// An offer of missed days may open by itself once a day.
    void setResignAutoPop();
    bool checkResignAutoPop() const;
    void setPopupTs();
    /// When the latest popup of this run opened by itself.
    double getPopupTs() const;

    // --- What the player has been shown ---

    void saveCompleteCache();
    void saveCompleteCacheByIndex(int cell);
    /// {cell: true or false}
    Value getCompleteCache() const;
    Progress getShownProgress() const;
    /// Lines that were completed since saveRewardUnlock().
    std::vector<int> checkNewRewardUnlock() const;
    void saveRewardUnlock();

    // --- Requests ---

    /// Collects a line, or all.
    void collectReward(std::optional<int> line, Once<Prize> answered);
    /// Buys a missed day back; `bought` ends as Spending says.
    void buyResign(int day, const Once<>& bought);
    void collectInboxReward(Once<Prize> answered);

    // --- Package and music ---

    DownloadResource::List getResource() const;
    /// The pictures of earlier runs that the token store offers.
    ProfileControl::Ids getExpiredBackground() const;
    static std::string getUiPath(std::string_view name)
    {
        return BingoAndPaintingConfig::kResources.getCreatorUIPath(name);
    }
    /// The music "bgm1", "bgm2" ... of the package.
    void playBgMusic(int index = 1);
    void playMusic(std::string_view name, bool loop = false);
    static void stopMusic(std::string_view name);
    void recoverLastMusic();

private:
    void markCollected(std::optional<int> line) const;
    void onCollected(const Value& reply);
    void onConsumeChips(const Value& reply);
    void onCollectExpired(const Value& reply);
    void onBatchSpin(const Value& reply);
    void fetchPackages();

    DownloadResource packages_;
    Claim collect_{*this, "bingo_painting_collect_prize", [this](const Value& reply) { onCollected(reply); }};
    Pending<> resign_;
    int playingMusic_ = 0; // 0 for none
};
