/*
 * Answers questions about cards and sets from two tables of one shape: the server's block, and a
 * copy kept on the device of what the player has been shown. What the block has and the copy lacks
 * is what the screens still have to play. Queries reach either table through getData(), and the
 * update methods move parts of the block into the copy and save it through storeCopy().
 * initSystemData() has to run before them, since they would otherwise save a still empty copy over
 * the stored one.
 */
#include "src/Systems/Collection/CollectionAlbum.h"

#include "platform/Device.h"
#include "platform/sdk/Sdk.h"
#include "src/Event/EventCenter.h"
#include "src/Model/libMM.h"
#include "src/Systems/Collection/CardCatalogue.h"
#include "src/Systems/Collection/CollectionBlock.h"
#include "src/Systems/Collection/CollectionEvents.h"
#include "src/Systems/Collection/CollectionSeason.h"

namespace {

constexpr const char* kClientCopyKey = "card_system_data";

std::string newTagKey(int set_idx)
{
    return "collection_set_" + std::to_string(set_idx) + "new_tag";
}

} // namespace

Value CollectionAlbum::getData(bool use_system_data) const
{
    return use_system_data ? recordData_ : CollectionBlock::get();
}

Value CollectionAlbum::rowOf(int set_idx, bool use_system_data) const
{
    // Rows are keyed by convertSetIdx(), not by the plain set index. Inside a row, the card index
    // leads to the number of copies.
    return getData(use_system_data)["album"][convertSetIdx(set_idx)];
}

std::optional<CardInfo> CollectionAlbum::getCardInfo(const Value& card_data)
{
    int set_idx = convertSetId(card_data[1]);
    double card_idx = card_data[2].toNumber();
    // The range test is written as a negation so that a NaN, which fails both comparisons, is
    // refused too. A set id that converts to 0 is refused as well.
    if (set_idx == 0 || !(card_idx >= 1 && card_idx <= getCardCountEachSet())) return {};
    return CardInfo{set_idx, static_cast<int>(card_idx)};
}

// --- Cards ---

CollectionAlbum::CardState CollectionAlbum::getCardState(int set_idx, int card_idx,
                                                         bool use_system_data) const
{
    return rowOf(set_idx, use_system_data)[card_idx].number() > 0 ? CardState::Owned : CardState::Missing;
}

int CollectionAlbum::getCardNum(int set_idx, int card_idx) const
{
    return CollectionBlock::count(rowOf(set_idx)[card_idx]);
}

int CollectionAlbum::getCardExtraCount(int set_idx, int card_idx) const
{
    return std::max(0, getCardNum(set_idx, card_idx) - 1);
}

void CollectionAlbum::deleteCardNum(int set_idx, int card_idx)
{
    // With no copy left nothing is written, so the count cannot fall below 0.
    if (int copies = getCardNum(set_idx, card_idx)) rowOf(set_idx).set(card_idx, copies - 1);
}

bool CollectionAlbum::isGoldenCard(int card_idx)
{
    return card_idx > CollectionConfig::kNormalCardsEachSet && card_idx <= getCardCountEachSet();
}

std::string CollectionAlbum::getCardName(int set_idx, int card_idx)
{
    return CardCatalogue::cardTitle(set_idx, card_idx).value_or("Collection");
}

int CollectionAlbum::getCardCount(bool use_system_data) const
{
    return std::min(CollectionBlock::count(getData(use_system_data)["collect_count"]), getCardMaxCount());
}

int CollectionAlbum::getCardMaxCount() const
{
    return CollectionConfig::cardsOfSeason(CollectionSeason::getSeason());
}

// --- Sets ---

std::string CollectionAlbum::getSetName(int set_idx)
{
    return CardCatalogue::setTitle(set_idx).value_or("Card Set");
}

Value CollectionAlbum::getDecorationConfig(int set_idx, int card_idx)
{
    return CardCatalogue::decoration(set_idx, card_idx);
}

int CollectionAlbum::getSetMaxCount() const
{
    return static_cast<int>(getData()["album"].count());
}

int CollectionAlbum::getSetNeedCount(int set_idx) const
{
    if (set_idx > getSetMaxCount()) return 999;
    return CollectionConfig::kCardsToUnlockLine * std::max(0, CollectionConfig::lineOfSet(set_idx) - 1);
}

bool CollectionAlbum::isSetLocked(int set_idx, bool use_system_data) const
{
    // Players own more than 999 cards in later seasons, so the need count alone does not lock a future set.
    return set_idx > getSetMaxCount() || getCardCount(use_system_data) < getSetNeedCount(set_idx);
}

int CollectionAlbum::getSetCurProgress(int set_idx, bool use_system_data) const
{
    Value row = rowOf(set_idx, use_system_data);
    int owned = 0;
    // Adds one for each card held, however many copies there are: a row with 3, 0 and 1 copies
    // gives 2.
    for (int card = 1; card <= getCardCountEachSet(); ++card) owned += row[card].number() > 0;
    return owned;
}

CollectionAlbum::SetState CollectionAlbum::getSetState(int set_idx) const
{
    if (isSetLocked(set_idx)) return SetState::Locked;
    return isSetCompleted(set_idx) ? SetState::Completed : SetState::InProgress;
}

bool CollectionAlbum::isExistSetCompleted() const
{
    for (int set = CollectionSeason::getOldSetCount(); set >= 1; --set)
        if (isSetCompleted(set)) return true;
    return false;
}

std::map<int, int> CollectionAlbum::duplicatesOf(int set_idx) const
{
    std::map<int, int> duplicates;
    // Golden cards come after the normal ones in a set, so the loop ends before them and their
    // duplicates are never offered.
    for (int card = 1; card <= CollectionConfig::kNormalCardsEachSet; ++card)
        if (int extra = getCardExtraCount(set_idx, card)) duplicates[card] = extra;
    return duplicates;
}

std::map<int, std::map<int, int>> CollectionAlbum::getDumpSetList() const
{
    std::map<int, std::map<int, int>> sets;
    // The walk ends at the first locked set. It cannot run on, because isSetLocked() holds for
    // every index above getSetMaxCount().
    for (int set = 1; !isSetLocked(set); ++set) sets[set] = duplicatesOf(set);
    return sets;
}

// --- What the player has not seen yet ---

bool CollectionAlbum::isCompletedDecoration(int set_idx) const
{
    // Only a card owned in the block and missing in the copy counts as a difference; one that is
    // missing in both does not.
    for (int card = 1; card <= getCardCountEachSet(); ++card)
        if (getCardState(set_idx, card) == CardState::Owned &&
            getCardState(set_idx, card, true) == CardState::Missing)
            return false;
    return true;
}

CollectionAlbum::Lines CollectionAlbum::isCanUnlockNewSet()
{
    Lines lines;
    for (int line = 2; line <= getLineCount(); ++line) {
        int first = CollectionConfig::firstSetOfLine(line);
        if (!isSetLocked(first, true) || isSetLocked(first)) continue;
        lines = {lines.first ? lines.first : line, line};
        for (int set = first; set < first + CollectionConfig::SET_COUNT_EACH_LINE; ++set) {
            if (libMM::getIntegerForKey("pre_" + newTagKey(set)) != 1) continue;
            setNewTag(set);
            // The waiting mark is cleared once it has become a new tag, so a second call before
            // updateSystemUnlockData() returns the same lines but does not switch the tags on
            // again.
            libMM::setIntegerForKey("pre_" + newTagKey(set), 0);
        }
    }
    return lines;
}

bool CollectionAlbum::hasNewTag(int set_idx)
{
    return libMM::getIntegerForKey(newTagKey(set_idx)) == 1;
}

void CollectionAlbum::setNewTag(int set_idx, bool isOn)
{
    libMM::setIntegerForKey(newTagKey(set_idx), isOn);
}

bool CollectionAlbum::isHasNewCard() const
{
    for (int set = getSetMaxCount(); set >= 1; --set)
        if (hasNewTag(set)) return true;
    return false;
}

// --- The copy ---

void CollectionAlbum::initSystemData()
{
    recordData_ = libMM::getTableForKey(kClientCopyKey);
    // With nothing stored on the device, the present block is taken as already seen, so old cards
    // are not played as new. The deep copy keeps later changes of the block out of the copy.
    if (recordData_.empty()) recordData_ = getData().deepCopy();
    const Value defaults{{"exc_points", 0},
                         {"exc_target", CollectionConfig::exchangeTarget.front()},
                         {"exc_count", 0},
                         {"collect_count", 0}};
    for (const auto& [key, value] : defaults.fields())
        if (!recordData_[key]) recordData_.set(key, value);
}

void CollectionAlbum::updateSystemData(std::string_view key, const Value& data)
{
    if (!data.exists()) return;
    if (key.empty() && data.isTable()) recordData_ = data.deepCopy();
    // A key that the copy does not have is ignored, so this cannot add fields.
    if (recordData_[key]) recordData_.set(key, data.deepCopy());
    storeCopy();
}

void CollectionAlbum::updateSystemSetData(int set_idx)
{
    setNewTag(set_idx, false);
    // A copy that was made while the collection was locked has no album yet.
    if (!recordData_["album"].isTable()) recordData_.set("album", Value::table());
    // If the server has no row for the set, the copy keeps the row it had.
    if (Value row = rowOf(set_idx)) recordData_["album"].set(convertSetIdx(set_idx), row.deepCopy());
    storeCopy();
    // The event goes out after the copy is written, so a listener that queries the copy finds the
    // new row.
    EventCenter::pushEvent(EVENTNAMES::COLLECTION::UPDATE_SET_DATA, {{"set_idx", set_idx}});
}

void CollectionAlbum::updateSystemUnlockData(std::optional<int> line)
{
    Value count = getData()["collect_count"];
    if (line) count = getSetNeedCount(CollectionConfig::firstSetOfLine(*line));
    if (count) recordData_.set("collect_count", count);
    storeCopy();
}

void CollectionAlbum::updateSystemProgressData(const Value& temp_data)
{
    Value source = temp_data ? temp_data : getData();
    // A field that the source lacks keeps its old value in the copy.
    for (const char* key : {"exc_points", "exc_target", "exc_count"})
        if (source[key]) recordData_.set(key, source[key]);
    storeCopy();
}

/// The copy's count stays at what the last line needs, so that a line that opens later plays its unlock.
void CollectionAlbum::checkSystemCollectCount()
{
    // With four full lines open, the cap is three times kCardsToUnlockLine. A fifth line needs
    // four times that, so it stays locked in the copy until its unlock has been shown.
    int most = getSetNeedCount(getSetMaxCount());
    if (recordData_["collect_count"].number() > most) recordData_.set("collect_count", most);
    storeCopy();
}

void CollectionAlbum::storeCopy() const
{
    libMM::setTableForKey(kClientCopyKey, recordData_);
    refreshGooglePlayTask();
}

void CollectionAlbum::refreshGooglePlayTask() const
{
    // The count sent is that of the server's block, not of the copy that was just saved.
    if (Device::shared().isGoogle())
        Sdk::of(Sdk::Kind::System).call("syncCollectionCardCount", {{"count", getCardCount()}});
}
