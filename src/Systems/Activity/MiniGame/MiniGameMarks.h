#pragma once

#include "src/Systems/Activity/MiniGame/MiniGameState.h"

/// The part of a MiniGameController that remembers what the player has seen. A marker on the device holds the
/// end of the run in which it was set, so each new run begins without any.
class MiniGameMarks : public MiniGameState {
public:
    using MiniGameState::MiniGameState;

    bool isFirstOpenBooster() const { return isUnmarked("_booster"); }
    void updateOpenBoosterEndTs() const { setMarker("_booster"); }

    /// The bubble for the run's first tokens is due.
    bool isNeedPopTips1(double before, double after) const { return before < after && isUnmarked("_tips01"); }
    void updatePopTips01Ts() const { setMarker("_tips01"); }
    /// The token bar is full, or has just passed 40, 70 or 90 percent.
    bool isNeedPopTips2(double before, double after) const;

    /// The mark on the game's icon: getRedPointCnt(), or an exclamation mark while anything else waits for
    /// the player, such as free games or a prize.
    int getIconMark() const;

    // --- Catalogue: the block's `catalog` has a list of states for each set. Sets count from 1 ---

    /// The kit's screens ask the virtual four, so a game with another form or other marks overrides them.
    virtual Value getCatalogSets() const { return state()[descriptor().catalogField]; }
    virtual bool isUnSeePiece(int set, int piece) const;
    virtual void markSeeCandy(int set) const;
    bool isUnSeeCandy(int set) const;
    bool isSetCandyComplete(int set) const;
    /// The set is complete, and its prize waits for the player.
    virtual bool isSetDue(int set) const;

    // --- Guide, in any of its forms. Steps count from 1 ---

    virtual bool hasSeenGuide(int step) const;
    void markGuideSeen(int step);
    /// The value in one of the guide's slots. Setting it takes effect at once.
    int getGuideStep(int slot = 1) const;
    void setGuideStep(int value, int slot = 1) const;

protected:
    bool isUnmarked(std::string_view suffix) const;
    void setMarker(std::string_view suffix) const;
    void clearCustomCacheData() override;
    /// An album's counts as the player saw them last, stored under `key`. When any of the `current` ones is
    /// lower, a new album has begun, and those take their place.
    static Value seenCounts(const std::string& key, const Value& current, int size);

private:
    double runEnd() const { return state()[descriptor().END_TIME_FIELD].number(); }
    std::string markerKey(std::string_view name) const;
    std::string candyKey(int set, int piece) const;
    std::string slotPath(int slot) const;
};
