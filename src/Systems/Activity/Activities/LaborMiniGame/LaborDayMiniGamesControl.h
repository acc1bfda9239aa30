#pragma once

#include "engine/core/Singles.h"
#include "rules/LaborMiniGame/ToolPile.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The tool game: pairs of free tiles are taken off a pile. They are played on the device at once, also
/// offline, and sent in batches. The state is that of ToolPile, with the catalogue as `illustrated_list`.
class LaborDayMiniGamesControl : public MiniGameController, public Single<LaborDayMiniGamesControl> {
public:
    LaborDayMiniGamesControl();

    /// What is left after the pairs that the server has not answered yet.
    double getToken() const override;
    int getRedPointCnt() const override;
    /// The tokens at X1 that clear the level; 0 for the final one.
    int getCurLevelAllToken() const { return ToolPile::tokensOf(getPile().level); }

    // --- Pairs ---

    /// The server's pile, with all pairs since played on it.
    ToolPile getPile() const;
    /// Keeps a pair of tiles on the device until it is sent.
    void saveLocalSelect(const Value& pair) const;
    /// Without those from an ended run. While the other game of the console is played there are none, but
    /// they stay on the device.
    Value getMatchedPairs() const;
    /// The player is online, and no pairs are on their way.
    bool canSend() const;
    /// Sends the pairs, and says whether it did. Until it can they stay on the device.
    bool sendLaborDayDisBlock(bool is_shuffle, Once<Prize> answered);
    /// The same while no board waits for the answer.
    void sendLeftPairs();

    // --- Catalogue: a set for each level, with its tools ---

    /// 1 for each tool that has been found.
    Value getIllustratedList() const;
    /// The pair of this kind would be the first. The final tool is celebrated with its level.
    bool isFirstDisATool(int kind) const;
    /// The tools that the player has not seen in the catalogue yet. With `is_will_done` all are found.
    std::vector<int> getPlayCollectToolIdList(bool is_will_done = false) const;
    void updateCacheIllustratedList() const;
    /// The animation of a tool's collection; empty for no tool.
    static std::string getSelectCollectToolSpine(int id);
    std::string getToolPicture(int kind) const;

    Value getCatalogSets() const override;
    std::string getCatalogPicture(int set, int piece) const override;
    bool isUnSeePiece(int set, int piece) const override;
    void markSeeCandy(int set) const override;

protected:
    void onChooseMulti() override;

private:
    Claim eliminate_;
    Value sent_; // the pairs of the latest request, until its reply
};
