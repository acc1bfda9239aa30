/*
 * Plays picks on the device first and settles them with the server later. addPairCache() adds a
 * pick to a list on the device, and sendLoveMatching() moves that list into a request and into
 * sent_. getTable() plays both over the server's map, so cards and tokens are up to date before
 * the reply. onGameReply() then drops sent_, stores the reply and pushes the event. One request
 * for picks is under way at a time, and a magnifier goes out after them.
 */
#include "src/Systems/Activity/Activities/MatchingPairs/PairsGameController.h"

#include "rules/MatchingPairs/LoveNotes.h"
#include "src/Config/Config.h"
#include "src/Event/EventCenter.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/Activities/MatchingPairs/PairsRequests.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/Systems/Activity/Boards/MovePrize.h"

namespace {

Value lastPickEntry(const Value& list)
{
    // Lists count from 1, so the length is also the last index.
    return list[static_cast<int>(list.length())];
}

} // namespace

MiniGameDescriptor PairsGameController::describe(const GameFacts& facts, std::string name, std::string events)
{
    auto game = MiniGameDescriptor::seasonal(facts, std::move(name), std::move(events));
    game.styles = {OpenStyle::Front, OpenStyle::Tail, OpenStyle::AtOnce};
    game.defaultStyle = 1;
    game.tokenIcon = "theme_board_icon.png";
    game.chooseModeCoins = "choose_mode_coin.png";
    game.guideForm = MiniGameDescriptor::GuideForm::Value;
    game.afterChoice = "CHOOSE_LEVEL_DIALOG";
    game.popupNameEnum.insert({{"CHOOSE_LEVEL_DIALOG", game.name + "_select"},
                               {"COLLECT_LEVEL_DIALOG", game.name + "_prize"},
                               {"REPLAY_DIALOG", game.name + "_replay"},
                               {"TOKEN_SALE_DIALOG", game.name + "_no_token"},
                               {"ALBUM_DIALOG", game.name + "_album"}});
    game.hasMore = hasMagnifier;
    return game;
}

PairsGameController::PairsGameController(MiniGameDescriptor descriptor, bool keepsLonePick)
    : MiniGameController(std::move(descriptor)), keepsLonePick_(keepsLonePick)
{
    onBackWhileClosed([this] { sendLeftPicks(); });
}

void PairsGameController::installScreens(MakeDialog board, std::string albumRule)
{
    BoardKit::install(
        *this, std::move(board),
        {{"rule_pair.png", "Turn two cards for each try. Find all pairs to win the level's prize."},
         {"magnifier_icon.png", "A magnifier finds a pair for free. Match two of them to win another."},
         {"album.png", std::move(albumRule)}});
}

std::string PairsGameController::deviceKey(std::string_view name) const
{
    return std::to_string(getActId()) + "_" + std::string(name);
}

double PairsGameController::getToken() const
{
    // With a balance of 10, a price of 2 and 3 plays, 4 are left; 6 plays give 0, not -2.
    return std::max(0.0, MiniGameController::getToken() - getTable().plays * getTokenPerConsume());
}

int64_t PairsGameController::getIsFirstSeeNewRound() const
{
    return libMM::getIntegerForKey(deviceKey("is_first_see_new_round"), 1);
}

// --- The album ---

std::optional<int> PairsGameController::getNoteId(const Value& pos, const Value& note_heart_info)
{
    for (const auto& [id, place] : note_heart_info.fields())
        if (place.sameAs(pos)) return static_cast<int>(Value(id.toNumber()).integer());
    return {};
}

/// A full album is paid, and begins anew.
Once<Prize> PairsGameController::watchAlbum(Once<Prize> answered)
{
    // Counted once before the request and again on the reply: fewer different pieces than before
    // mean that the server has emptied a full album. The flag is set before `answered` runs, which
    // may read it.
    auto found = [this] { return LoveNotes::different(state()["illustrated_list"]); };
    return [this, found, before = found(), answered](const Prize& prize) {
        hasFilledAlbum_ = found() < before;
        answered(prize);
    };
}

// --- Picks ---

PairsTable PairsGameController::getTable() const
{
    PairsTable table(state()["map"]);
    // The sent picks go first, as the later ones were made on top of them.
    Value underWay = PairsRequests::getInstance().matching.waiting() ? sent_ : Value();
    for (const Value& list : {underWay, getMatchingListCache()})
        for (const Value& entry : list.list()) table.play(entry);
    return table;
}

bool PairsGameController::addPairCache(const Value& pos) const
{
    // The open card may be known to the server alone; a lone pick that is not open is out of date.
    Value open = getTable().openCard(), list = getMatchingListCache();
    // With `a` still open, a pick of `b` turns [[a]] into [[a, b]]. If `a` is no longer open, the
    // list becomes [[b]], and the pick is the first of a new try.
    if (lastPickEntry(list).length() == 1) list.removeItem(list.length());
    list.add(open ? Value::list({open, pos}) : Value::list({pos}));
    setMatchingListCache(list);
    return open.exists();
}

Value PairsGameController::getMatchingListCache() const
{
    if (isEmptyData()) return Value::table();
    std::string end = state()["end_ts"].toText();
    Value list = libMM::getTableForKey(deviceKey("matching_list_cache"));
    // A list without a stored end counts as this run's. The copy is the caller's to change, as
    // addPairCache() does.
    if (list.empty() || libMM::getStringForKey(deviceKey("end_ts"), end) == end) return list.deepCopy();
    clearMatchingListCache();
    return Value::table();
}

void PairsGameController::setMatchingListCache(const Value& list) const
{
    if (!list.isTable()) return;
    libMM::setTableForKey(deviceKey("matching_list_cache"), list.deepCopy());
    libMM::setStringForKey(deviceKey("end_ts"), state()["end_ts"].toText());
}

void PairsGameController::clearMatchingListCache() const
{
    libMM::setTableForKey(deviceKey("matching_list_cache"), Value::table());
}

// --- Requests ---

bool PairsGameController::canSend() const
{
    return isOnline() && !PairsRequests::getInstance().matching.waiting();
}

void PairsGameController::sendLoveMatching(Once<Prize> callback, const Cheat& cheat)
{
    // Outside debug mode a cheat is ignored.
    auto [cheat_flag, map] = Config::appDebugMode ? cheat : Cheat{};
    Value list = getMatchingListCache(), last = lastPickEntry(list);
    // A list holds nothing new if its one entry is a lone pick that the server already shows open.
    // keepsLonePick_ can leave such a list below.
    bool isKnown = list.length() == 1 && last.length() == 1 &&
                   PairsTable(state()["map"]).stateAt(last[1]) == PairsTable::Open;
    if (!canSend() || (cheat_flag != 1 && (list.empty() || isKnown))) return callback({});

    Value fields{{"cheat_flag", cheat_flag != 0 ? Value(cheat_flag) : Value()}};
    // Set before the list is cleared, so that getTable() still shows these picks while the reply
    // is due.
    sent_ = cheat_flag == 1 ? Value() : list;
    if (sent_) {
        fields.set("matching_list", list);
        fields.set("map", map);
    }
    PairsRequests::getInstance().matching.send(
        fields, watchAlbum([this, callback](const Prize& prize) {
            if (prize.isRefused()) clearMatchingListCache(); // later picks rest on the refused ones
            callback(prize);
        }));
    clearMatchingListCache();
    // The open card goes back into the list, where the next pick can turn it into a pair.
    if (keepsLonePick_ && sent_ && last.length() == 1) setMatchingListCache(Value::list({last}));
}

void PairsGameController::sendLeftPicks()
{
    sendLoveMatching([this](const Prize& prize) {
        bool isLevel = prize.reply().has("pass_level_reward");
        if (!isLevel && !hasFilledAlbum()) {
            MovePrize::toldAnyway(*this, prize);
            return;
        }
        Value data = BoardKit::levelPrize(*this, prize);
        // A level's prize keeps its own title even when the same move has filled the album.
        if (!isLevel) data.set("title", kFullAlbumTitle);
        openDialogByKey("COLLECT_LEVEL_DIALOG", data, {}, OpenStyle::Tail);
    });
}

void PairsGameController::sendLoveNotes(Once<Prize> callback)
{
    // Checked here as well, since sendLoveMatching() answers at once when it cannot send, and the
    // magnifier would then overtake the picks.
    if (!canSend()) return callback({});
    sendLoveMatching([this, callback](const Prize&) {
        clearMatchingListCache(); // the server knows the open card, and the magnifier takes it
        PairsRequests::getInstance().note.send({}, watchAlbum(callback));
    });
}

void PairsGameController::onGameReply(const char* event, const Value& reply)
{
    // Dropped before the reply is stored, or the same picks could be played again on a map that
    // already has them.
    sent_ = {};
    tellReply(reply);
    EventCenter::pushEvent(eventName(event), reply);
}
