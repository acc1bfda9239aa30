#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/Activities/MatchingPairs/PairsGameController.h"

/// The earlier matching game, whose album holds keepsakes. The reply to a move pays a level and a full album
/// at once. The state also has `illustrated_list`, 1 for each keepsake that is found, and
/// `illustrated_prize`.
class ValentineDayMiniGamesControl : public PairsGameController, public Single<ValentineDayMiniGamesControl> {
public:
    /// What has changed since the player saw the album. `first` is the place before the first change.
    struct Changes {
        std::vector<double> differences = {};
        int first = 98, last = 0;
    };

    ValentineDayMiniGamesControl();

    int getRedPointCnt() const override { return 0; }

    Album getAlbum(bool isJustFull = false) override;
    void markAlbumSeen() override;
    Value getIllustratedList() const;
    /// With `is_will_done` all keepsakes count as found, and the prize is one more place behind them.
    Changes getPlayCollectToolIdList(bool is_will_done) const;

    bool isNewRoundStart() const { return getIsFirstSeeNewRound() == 1 && state()["level"] == 1; }
    void setIsFirstSeeNewRound(int value) const;

private:
    void onChooseMulti() override;
    void clearCustomCacheData() override;
};
