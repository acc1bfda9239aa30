/*
 * Decides which bubbles, marks and guide steps are still due, from what the device remembers and
 * from the stored block. Markers for once in a run hold that run's end as their value, while
 * catalogue pieces have it in their key. The icon's mark asks for tokens first, then for
 * unfinished features, the game's own check and sets with a waiting prize. Guide progress lies in
 * the account's data instead, in the form that the descriptor names.
 */
#include "src/Systems/Activity/MiniGame/MiniGameMarks.h"

#include "src/Model/DataCenter.h"
#include "src/Model/RunMarks.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/ActivityQueries.h"
#include "src/UI/RedPointTools.h"

std::string MiniGameMarks::markerKey(std::string_view name) const
{
    return descriptor().markerPrefix + std::to_string(getActId()) + std::string(name);
}

bool MiniGameMarks::isUnmarked(std::string_view suffix) const
{
    return libMM::isOtherRun(markerKey("_end_ts") + std::string(suffix), runEnd());
}

void MiniGameMarks::setMarker(std::string_view suffix) const
{
    libMM::setIntegerForKey(markerKey("_end_ts") + std::string(suffix), runEnd());
}

void MiniGameMarks::clearCustomCacheData()
{
    libMM::setIntegerForKey(getActivityName() + "_first_tip", 0);
    libMM::setStringForKey(getActivityName() + "_remind_dialog_show_ts", "0");
}

bool MiniGameMarks::isNeedPopTips2(double before, double after) const
{
    double full = state()["token_count"].number(100);
    // At the full mark every change of the count is news, below it only a step over a mark. With a
    // full mark of 100, going from 35 to 45 passes 40, and from 45 to 60 passes none.
    if (after >= full) return before != after;
    return std::ranges::any_of(std::array{0.4, 0.7, 0.9},
                               [&](double mark) { return before / full < mark && after / full >= mark; });
}

int MiniGameMarks::getIconMark() const
{
    int mark = getRedPointCnt();
    if (mark != 0 || isEmptyData()) return mark;
    bool hasMore = checkResumeFeature() || (descriptor().hasMore && descriptor().hasMore(state()));
    for (int set = static_cast<int>(getCatalogSets().length()); set > 0 && !hasMore; --set)
        hasMore = isSetDue(set);
    return hasMore ? RedPointTools::kExclamation : 0;
}

// --- Catalogue ---

std::string MiniGameMarks::candyKey(int set, int piece) const
{
    // The end goes through integer() because to_string() of a double would add six decimals. For
    // round 2, set 3 and piece 4 the key ends in 234.
    return markerKey("_candy_see_") + std::to_string(Value(runEnd()).integer()) +
           std::to_string(state()["catalog_round"].integer(1)) + std::to_string(set) + std::to_string(piece);
}

bool MiniGameMarks::isUnSeePiece(int set, int piece) const
{
    return getCatalogSets()[set][piece] == 1 && libMM::getIntegerForKey(candyKey(set, piece)) == 0;
}

bool MiniGameMarks::isUnSeeCandy(int set) const
{
    Value pieces = getCatalogSets()[set];
    for (int piece = 1; pieces[piece]; ++piece)
        if (isUnSeePiece(set, piece)) return true;
    return false;
}

void MiniGameMarks::markSeeCandy(int set) const
{
    // `piece` also rises for pieces that are not found yet, so that it stays the place which
    // isUnSeePiece() looks up.
    for (int piece = 0; const Value& found : getCatalogSets()[set].list())
        if (++piece; found.number() > 0)
            RunMarks::set(markerKey("_candy_see_"), Value(runEnd()).integer(), candyKey(set, piece), 1);
}

bool MiniGameMarks::isSetCandyComplete(int set) const
{
    return getCatalogSets()[set].placeOf(0) == 0;
}

bool MiniGameMarks::isSetDue(int set) const
{
    if (!descriptor().collectsSets || !isSetCandyComplete(set)) return false;
    return !state()[descriptor().catalogSetField][set].empty() &&
           state()[descriptor().setsCollectedField][set] != 1;
}

Value MiniGameMarks::seenCounts(const std::string& key, const Value& current, int size)
{
    Value seen = libMM::getTableForKey(key).deepCopy();
    while (static_cast<int>(seen.length()) < size) seen.add(0);
    // One lower count is enough. With {3, 0, 2} remembered, {3, 1, 2} returns the old counts, so
    // that the caller can tell what is new, while {1, 0, 0} is stored and returned.
    for (int id = 1; current[id]; ++id) {
        if (current[id].number() >= seen[id].number()) continue;
        libMM::setTableForKey(key, current.deepCopy());
        return current.deepCopy();
    }
    return seen;
}

// --- Guide ---

std::string MiniGameMarks::slotPath(int slot) const
{
    return "user.activity_guide." + descriptor().guideType + ".s" + std::to_string(slot);
}

int MiniGameMarks::getGuideStep(int slot) const
{
    return std::max(0, ActivityQueries::idOf(DataCenter::get(slotPath(slot))));
}

void MiniGameMarks::setGuideStep(int value, int slot) const
{
    DataCenter::set(slotPath(slot), value);
    if (slot == 1 && !isEmptyData()) state().set("guide_once", value);
    requestRecordUserGuide(value, slot);
}

bool MiniGameMarks::hasSeenGuide(int step) const
{
    using enum MiniGameDescriptor::GuideForm;
    // A bit that has no answer counts as seen, so the guide does not start on a guess.
    if (descriptor().guideForm == Bits) return getUserGuide(step).value_or(true);
    return descriptor().guideForm == Slots ? getGuideStep(step) > 0 : getUserGuideRemoteValue() >= step;
}

void MiniGameMarks::markGuideSeen(int step)
{
    using enum MiniGameDescriptor::GuideForm;
    if (descriptor().guideForm == Bits) return setUserGuide(step);
    // The value comes first and the slot second: Slots puts 1 into the step's own slot, Value puts
    // the step itself into slot 1.
    descriptor().guideForm == Slots ? setGuideStep(1, step) : setGuideStep(step);
}
