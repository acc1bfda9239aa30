#pragma once

#include "rules/Collection/CollectionConfig.h"

#include <map>
#include <optional>

/// Cards and sets, as the server has them (`user.card_system`) and as the player last saw them (the client
/// copy, kept on the device). Screens play each difference once and then update that part of the copy.
/// With `use_system_data`, a query reads the copy. A base of CollectionControl.
class CollectionAlbum {
public:
    enum class CardState { Missing = 1, Owned };
    enum class SetState { Locked, InProgress, Completed };
    /// Both 0 when there is none.
    struct Lines {
        int first = 0, last = 0;
    };

    /// Always a table.
    Value getData(bool use_system_data = false) const;
    Value getSystemData() const { return recordData_; }

    static std::string convertSetIdx(int set_idx) { return CollectionConfig::convertSetIdx(set_idx); }
    static int convertSetId(const Value& set_id) { return CollectionConfig::convertSetId(set_id); }
    /// Reads a reply's [set id, card index].
    static std::optional<CardInfo> getCardInfo(const Value& card_data);

    // --- Cards ---
    CardState getCardState(int set_idx, int card_idx, bool use_system_data = false) const;
    /// Copies held, and those beyond the first.
    int getCardNum(int set_idx, int card_idx) const;
    int getCardExtraCount(int set_idx, int card_idx) const;
    /// Takes a copy out of the block while it is being sent to a friend.
    void deleteCardNum(int set_idx, int card_idx);
    static bool isGoldenCard(int card_idx);
    static std::string getCardName(int set_idx, int card_idx);
    /// Distinct cards owned, and those of the whole album at the season's end.
    int getCardCount(bool use_system_data = false) const;
    int getCardMaxCount() const;
    static int getCardCountEachSet() { return CollectionConfig::CARD_COUNT_EACH_SET; }
    bool isFinished() const { return getCardCount() >= getCardMaxCount(); }
    /// Every card of the sets that have opened is owned.
    bool isOpenFinished() const { return getCardCount() >= getCardCountEachSet() * getSetMaxCount(); }

    // --- Sets ---
    static std::string getSetName(int set_idx = 1);
    /// The lists `path`, `zorder` and `pos` of a card's pieces in the set's scene; card 0 is the background.
    static Value getDecorationConfig(int set_idx, int card_idx);
    /// The sets that have opened, and their full lines.
    int getSetMaxCount() const;
    int getLineCount() const { return getSetMaxCount() / CollectionConfig::SET_COUNT_EACH_LINE; }
    /// Distinct cards that unlock the set; 999 for one that has not opened.
    int getSetNeedCount(int set_idx) const;
    bool isSetLocked(int set_idx, bool use_system_data = false) const;
    int getSetCurProgress(int set_idx, bool use_system_data = false) const;
    static int getSetTarProgress(int /*set_idx*/) { return getCardCountEachSet(); }
    bool isSetCompleted(int set_idx) const { return getSetCurProgress(set_idx) >= getCardCountEachSet(); }
    SetState getSetState(int set_idx) const;
    /// Leaves out the lines that are new in this season.
    bool isExistSetCompleted() const;
    /// A normal card of the set has a duplicate.
    bool isSetCanSend(int set_idx) const { return !duplicatesOf(set_idx).empty(); }
    /// For each unlocked set, the duplicates of its normal cards by card index.
    std::map<int, std::map<int, int>> getDumpSetList() const;

    // --- What the player has not seen yet ---
    /// False while the set has a card that the copy lacks.
    bool isCompletedDecoration(int set_idx) const;
    /// The lines that are locked only in the copy. Tags that waited for them become new tags.
    Lines isCanUnlockNewSet();
    /// A set's new tag is on from the reveal of a new card until updateSystemSetData().
    static bool hasNewTag(int set_idx);
    static void setNewTag(int set_idx, bool isOn = true);
    bool isHasNewCard() const;

    // --- Updating the copy ---
    /// Replaces a field that the copy has; with an empty key, the whole copy.
    void updateSystemData(std::string_view key, const Value& data);
    /// The player has seen the set. Pushes UPDATE_SET_DATA.
    void updateSystemSetData(int set_idx);
    /// The player has seen the lines unlock up to this one; without a line, all of them.
    void updateSystemUnlockData(std::optional<int> line = {});
    /// Takes `exc_points`, `exc_target` and `exc_count` from the table, or else from the server's block.
    void updateSystemProgressData(const Value& temp_data = {});

protected:
    void initSystemData();
    void checkSystemCollectCount();
    void refreshGooglePlayTask() const;

private:
    Value rowOf(int set_idx, bool use_system_data = false) const;
    std::map<int, int> duplicatesOf(int set_idx) const;
    void storeCopy() const;

    Value recordData_ = Value::table();
};
