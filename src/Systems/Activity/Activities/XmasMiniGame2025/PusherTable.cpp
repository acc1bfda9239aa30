/*
 * Keeps the machine's coins in step with the server's list and runs the machine while strokes are
 * left. show() compares the list with the machine and queues what is missing, and update() drops
 * the queue coin by coin, advances the machine and reports what fell. Between a move here and the
 * server's answer the two differ, and ahead_ and gone_ remember these coins so that show() neither
 * removes nor drops them wrongly. start() grants the strokes, and beginStroke() counts them down
 * and spends the items. The pile is written to the device often and to the server more rarely,
 * marked with its round.
 */
#include "src/Systems/Activity/Activities/XmasMiniGame2025/PusherTable.h"

#include "engine/core/Random.h"
#include "engine/skeleton/Skeleton.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/MachineView.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/XmasActController.h"
#include "src/UI/ActionTools.h"

using namespace MachineTables;

namespace {

/// Seconds between two savings: on the device, and on the server.
constexpr double kKeepEvery = 3, kSaveEvery = 15;

float somewhere(Range range)
{
    return static_cast<float>(Random::shared().between(range.min, range.max));
}

} // namespace

PusherTable::PusherTable(XmasActController& game, Events events)
    : game_(game), events_(std::move(events)),
      machine_(static_cast<float>(game.state()["front_friction"].number(Friction::FLOOR)),
               static_cast<float>(game.state()["edge_friction"].number(Friction::FLOOR_SIDE))),
      view_(add(std::make_shared<MachineView>(machine_)))
{
    setName("machine");
    setUpdating(true);
    machine_.chooseStroke = [this] { return beginStroke(); };
    view_.setTouch({.began = [](const Touch&) { return true; },
                    .moved = {},
                    .ended =
                        [this](const Touch& touch) {
                            Vec2 seen = view_.fromWorld(touch.position);
                            // The place is sought at the board's height and, failing that, at the
                            // height from which coins fall. The x that is reported is the board's
                            // in both cases.
                            Vec3 place = view_.pointAt(seen, kBoardTop);
                            // The pusher's top hides the back of the board.
                            if (contains(AVAILABLE_AREA, place) ||
                                contains(AVAILABLE_AREA, view_.pointAt(seen, kSpawnY)))
                                events_.tapped(place.x);
                        },
                    .cancelled = {}});
    fill();
}

PusherTable::~PusherTable() = default;

// --- The coins ---

/// The coins belong to one round of one run of the event.
std::string PusherTable::currentRound() const
{
    return game_.state()["end_ts"].toText() + "/" + game_.state()["round"].toText();
}

/// As they lay when the player left, on this device or another.
void PusherTable::fill()
{
    round_ = currentRound();
    // The device's pile is tried before the server's. One from another round is passed over, and
    // if restoring fails, the next is tried.
    for (const Value& saved :
         {game_.getCacheTableForKey(XmasActController::LOCAL_COIN_STATE), game_.savedBoard()})
        if (saved["round"] == round_ && machine_.restore(saved["coins"])) return;
    layOut();
}

/// In layers of whole coins, which lie still from the beginning.
void PusherTable::layOut()
{
    constexpr float kPitch = 35;
    constexpr struct {
        int columns, rows;
        float firstZ, top;
    } kFields[] = {{3, 3, 40, 16}, {3, 3, -98, 30}};
    int place = 0;
    for (const auto& [id, type] : game_.state()["board"].fields()) {
        auto kind = PusherCoins::kindOf(type);
        if (!kind || kind == COIN_TOWER) continue; // the tower rises later
        // The coins go to the two fields in turn, nine to a layer. Place 20 is the tenth after the
        // first in the front field: layer 1, column 1, row 0, which gives x = 6, z = 46 and a
        // height of 23.
        const auto& field = kFields[place % 2];
        int there = place++ / 2, perLayer = field.columns * field.rows, layer = there / perLayer;
        auto column = static_cast<float>(there % field.columns),
             row = static_cast<float>(there % perLayer / field.columns);
        // Layers are shifted in turn to either side, so that a coin rests across those below it
        // and not exactly on one.
        float shift = layer % 2 ? 6.f : -6.f;
        machine_.drop(Value(id.toNumber()).integer(), *kind,
                      (column - static_cast<float>(field.columns - 1) / 2) * kPitch * 0.85f + shift,
                      field.firstZ + row * kPitch + shift, field.top + 2 + static_cast<float>(layer) * 5);
    }
}

/// The next round has a machine of its own.
void PusherTable::startAnew()
{
    for (const auto& [id, coin] : machine_.coins()) machine_.remove(id);
    ahead_.clear();
    gone_.clear();
    waiting_.clear();
    fill();
}

void PusherTable::show()
{
    if (round_ != currentRound()) startAnew();
    Value board = game_.state()["board"];
    auto isListed = [&board](int64_t id) { return board.has(std::to_string(id)); };
    // A coin that the list now has is no longer ahead of the server, and one that it has dropped
    // need not be remembered as fallen. This has to come before the comparisons below, which rely
    // on both sets.
    std::erase_if(ahead_, isListed);
    std::erase_if(gone_, [&](int64_t id) { return !isListed(id); });
    std::erase_if(waiting_, [&](const auto& coin) { return !isListed(coin.first); });
    for (const auto& [id, coin] : machine_.coins())
        if (!isListed(id) && !ahead_.contains(id)) machine_.remove(id);
    for (const auto& [key, type] : board.fields()) {
        int64_t id = Value(key.toNumber()).integer();
        auto kind = PusherCoins::kindOf(type);
        bool isWaiting = std::ranges::count(waiting_, id, &std::pair<int64_t, int>::first) > 0;
        // A coin that has just fallen is often still listed. Without the look into gone_ it would
        // be dropped a second time.
        if (kind && !machine_.has(id) && !gone_.contains(id) && !isWaiting) waiting_.push_back({id, *kind});
    }
    machine_.setWalls(game_.getWallCnt() > 0 && game_.areItemsInUse());
}

void PusherTable::start()
{
    constexpr int kStrokes = 5;
    // The count is set and not added to, so many moves in a row don't pile up strokes.
    strokes_ = kStrokes;
}

void PusherTable::drop(int64_t id, int type, float x)
{
    start();
    // The list doesn't have this coin yet, and show() would remove it if it were not noted here.
    ahead_.insert(id);
    machine_.drop(id, type, std::clamp(x, kSpawnX.min, kSpawnX.max), somewhere(kSpawnZ));
}

void PusherTable::takeBack(int64_t id)
{
    // Once the server has listed the coin, it is no longer in ahead_, and a late refusal leaves it
    // in the machine.
    if (ahead_.erase(id)) machine_.remove(id);
}

void PusherTable::bringBack(const Value& ids)
{
    // These coins are still listed but not in the machine, so forgetting that they fell is enough
    // for show() to queue them again.
    for (const Value& id : ids.list()) gone_.erase(id.integer());
    show();
}

void PusherTable::dropNext()
{
    constexpr double kPause = 0.12;
    // untilNext_ runs on below zero while nothing waits, so the first coin after a break falls at
    // once and those after it keep the pause.
    if (waiting_.empty() || untilNext_ > 0) return;
    auto [id, type] = waiting_.front();
    waiting_.erase(waiting_.begin());
    dropExtra(id, type);
    untilNext_ = kPause;
}

void PusherTable::dropExtra(int64_t id, int type)
{
    if (type == COIN_TOWER) {
        machine_.raiseTower(id);
        show("spawnTowerEffect", kTowerPlace);
        return;
    }
    Vec3 place{somewhere(kSpawnX), kSpawnY + 20, somewhere(kSpawnZ)};
    machine_.drop(id, type, place.x, place.z, place.y);
    if (type == STAR_MEGA)
        megaCoins_.push_back({id, show("megaCoinFire", place)});
    else
        show(type == GAIN_SLOT ? "extraSlotCoinLight" : "extraCoinLight", place);
}

/// They burn until they land in a cloud of dust.
void PusherTable::followMegaCoins(double seconds)
{
    constexpr double kUntilFast = 0.15;
    constexpr float kFalling = -5;
    for (Burning& coin : megaCoins_) {
        coin.age += seconds;
        auto place = machine_.placeOf(coin.id);
        // A coin that has just been dropped is still slow, so its speed is not looked at for the
        // first 0.15 seconds. After that, the first moment at which it falls no faster than 5
        // counts as its landing.
        if (place && (coin.age < kUntilFast || machine_.climbOf(coin.id) < kFalling)) {
            if (coin.fire) coin.fire->setPosition(view_.project(*place));
            continue;
        }
        if (coin.fire) coin.fire->removeFromParent();
        // 0 marks the entry for removal after the loop. A coin that has left the machine meanwhile
        // loses its fire, but raises no dust.
        coin.id = 0;
        if (!place) continue;
        show("megaCoinDust", *place);
        ActionTools::shakeScene(view_, 0.25, 8);
    }
    std::erase_if(megaCoins_, [](const Burning& coin) { return coin.id == 0; });
}

Skeleton* PusherTable::show(std::string_view effect, Vec3 place)
{
    return game_.createSpine(effect, *this, view_.project(place));
}

// --- Time ---

void PusherTable::update(double seconds)
{
    // Everything below stands still as well: the queue, the effects and the clocks for saving.
    // Coins that show() has queued wait for the next start().
    if (events_.isCovered() || strokes_ == 0) return;
    untilNext_ -= seconds;
    dropNext();
    std::vector<CoinMachine::Fall> falls = machine_.advance(seconds);
    followMegaCoins(seconds);
    for (const auto& fall : falls) {
        // Noted before the event is sent, so that a show() called in answer to it doesn't drop the
        // coin again.
        gone_.insert(fall.id);
        if (!fall.isLost) game_.createSpine("coinFallEffect", *this, placeOf(fall));
    }
    if (!falls.empty()) events_.fell(falls);
    sinceKept_ += seconds;
    sinceSaved_ += seconds;
    // save() also keeps the pile on the device and resets both clocks, so the two are never done
    // in the same step.
    if (sinceSaved_ >= kSaveEvery)
        save();
    else if (sinceKept_ >= kKeepEvery)
        keep();
}

/// Items are used up by strokes, one each.
Pusher PusherTable::beginStroke()
{
    // After start() the count is 5, so four calls get past this line and may use an item. The
    // fifth brings it to 0, and update() then stops.
    if (--strokes_ <= 0) return Pusher_Short; // the next one, once the machine runs again
    double walls = game_.getWallCnt(), pushes = game_.getPushCnt(),
           longOnes = game_.state()["long_push"].number();
    bool isInUse = game_.areItemsInUse();
    machine_.setWalls(walls > 0 && isInUse);
    if (!isInUse || walls + pushes + longOnes <= 0) return Pusher_Short;
    // The counts were read above, before this request, so the choice below rests on what the
    // player had when the stroke began.
    game_.requestConsumeWild(1);
    // A super push goes before a long one. With walls alone the stroke is short, yet one use is
    // still requested.
    return pushes > 0 ? Pusher_Super : longOnes > 0 ? Pusher_Long : Pusher_Short;
}

void PusherTable::shake(int level)
{
    start();
    machine_.shake(level);
}

Vec2 PusherTable::placeOf(const CoinMachine::Fall& fall) const
{
    // The height is fixed and z is held at 165, just past the board's edge at 160, so that the
    // effect appears where the coin went over and not deep in the shaft.
    return view_.project({fall.place.x, 15, std::min(fall.place.z, 165.f)});
}

Value PusherTable::keep()
{
    sinceKept_ = 0;
    // round_ is the round of the coins that lie here. The game's state may already be in the next
    // one until show() has run.
    Value saved{{"round", round_}, {"coins", machine_.save()}};
    game_.setCacheTableForKey(XmasActController::LOCAL_COIN_STATE, saved);
    return saved;
}

void PusherTable::save()
{
    sinceSaved_ = 0;
    // keep() writes the pile to the device and returns it, so both places get the same one.
    game_.requestSaveBoardData({{"board_data", keep()}});
}
