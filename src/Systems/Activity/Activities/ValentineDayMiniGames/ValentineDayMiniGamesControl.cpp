/*
 * Describes the keepsakes game to the shared pairs code and works out which album places changed
 * since the player last looked. getPlayCollectToolIdList compares the present list with the one
 * markAlbumSeen stored, and getAlbum turns the result into unseen ids. When the album has just
 * been filled, a list of ones stands in for the state's own. The board's look at a new round
 * depends on a flag kept in the device store.
 */
#include "src/Systems/Activity/Activities/ValentineDayMiniGames/ValentineDayMiniGamesControl.h"

#include "rules/Games.h"
#include "rules/MatchingPairs/PairsTable.h"
#include "src/Common/Feature.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Activities/MatchingPairs/PairsAlbumDialog.h"
#include "src/Systems/Activity/Activities/ValentineDayMiniGames/KeepsakeBoard.h"

namespace {

const Feature<ValentineDayMiniGamesControl> keepsakeFeature;
const CardStampChallengeConfig::Game keepsakeStamps(Games::kValentineDayMiniGames.id,
                                                    {"matching_loves_matching"});

MiniGameDescriptor withKeepsakes(MiniGameDescriptor game)
{
    game.storing = MiniGameDescriptor::Storing::TopLevel;
    game.holdsCopy = false;
    game.abType = 0;
    game.readsAbType = true;
    game.choiceClearsNewMark = false;
    game.spines = {{"token_light", {"token_booster/9token"}},
                   {"lion_hander", {"lion_hander/gonghuixiaoshou", "idle", 999}},
                   {"show_illustrated", {"star/10sz", "animation", 999, false}},
                   {"accept_magnifier", {"fdj/1zjm_fdj_js", "animation", 999, false}},
                   {"dis_card", {"zjm/1zjm_hide", "animation", 1, false}},
                   {"accept_illustrated", {"zjm/1zjm_icon_js", "animation", 1, false}},
                   {"show_lizi", {"show_lizi/2lizi", "animation3", 1, false}},
                   {"guide_icon_occ", {"icon_acc/icon_jieshou", "ani_lizi", 999, false}}};
    return game;
}

Value keepsakesAllAt(int count)
{
    Value list = Value::table();
    for (int id = 1; id <= PairsTable::kKeepsakes; ++id) list.add(count);
    return list;
}

} // namespace

ValentineDayMiniGamesControl::ValentineDayMiniGamesControl()
    : PairsGameController(
          withKeepsakes(describe(Games::kValentineDayMiniGames, "valentine_day_mini_games", "VALENTINE_DAY")),
          false)
{
    installScreens([this](const Value& data) { return std::make_shared<KeepsakeBoard>(*this, data); },
                   "A card with a gift holds a keepsake. Find all eleven for another prize.");
    addDialog("ALBUM_DIALOG",
              [this](const Value& data) { return std::make_shared<PairsAlbumDialog>(*this, data); });
}

void ValentineDayMiniGamesControl::onChooseMulti()
{
    // Stores the album as seen, so keepsakes found up to this choice no longer show as new.
    markAlbumSeen();
    PairsGameController::onChooseMulti();
}

void ValentineDayMiniGamesControl::clearCustomCacheData()
{
    PairsGameController::clearCustomCacheData();
    // Clearing the cache arms the flag, so the next idle on level 1 shows the cards again.
    setIsFirstSeeNewRound(1);
}

void ValentineDayMiniGamesControl::setIsFirstSeeNewRound(int value) const
{
    libMM::setIntegerForKey(deviceKey("is_first_see_new_round"), value);
}

// --- Keepsakes ---

PairsGameController::Album ValentineDayMiniGamesControl::getAlbum(bool isJustFull)
{
    // A just filled album is drawn as complete whatever the state's list says by then.
    Album album{"KEEPSAKES",
                isJustFull ? keepsakesAllAt(1) : getIllustratedList(),
                {},
                {{PairsTable::kKeepsakes, state()["illustrated_prize"]}},
                isJustFull};
    Changes changes = getPlayCollectToolIdList(isJustFull);
    // `first` is the place before the first change, so ids start one later. With no change, first
    // is 98 and last is 0, and the loop does not run. The difference is tested again because
    // unchanged places can lie between two changes.
    for (int id = changes.first + 1; id <= changes.last; ++id)
        if (changes.differences[id - 1] > 0) album.unseen.push_back(id);
    return album;
}

void ValentineDayMiniGamesControl::markAlbumSeen()
{
    libMM::setTableForKey(deviceKey("illustrated_list"), getIllustratedList());
}

Value ValentineDayMiniGamesControl::getIllustratedList() const
{
    Value list = state()["illustrated_list"];
    // Callers get a table of their own in either case, with zeros where the state has no list.
    return list.isTable() ? list.deepCopy() : keepsakesAllAt(0);
}

ValentineDayMiniGamesControl::Changes
ValentineDayMiniGamesControl::getPlayCollectToolIdList(bool is_will_done) const
{
    Value list = is_will_done ? keepsakesAllAt(1) : getIllustratedList();
    Value seen = seenCounts(deviceKey("illustrated_list"), list, PairsTable::kKeepsakes);
    Changes changes;
    // Changes at places 3 and 5 give first = 2 and last = 5, with a 0 kept for place 4. A count
    // that fell is a change too and widens the range, though getAlbum takes only those that rose.
    for (int place = 1; list[place]; ++place) {
        changes.differences.push_back(list[place].number() - seen[place].number());
        if (changes.differences.back() == 0) continue;
        changes.first = std::min(changes.first, place - 1);
        changes.last = place;
    }
    // The prize takes the place behind the keepsakes: with eleven of them, `last` becomes 12. Its
    // own difference is added so that differences[last - 1] exists.
    if (is_will_done) {
        changes.differences.push_back(1);
        changes.last = PairsTable::kKeepsakes + 1;
    }
    return changes;
}
