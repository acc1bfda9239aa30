// The haunted house. The client's HauntTheHouseController describes its state. The secret has what each
// pumpkin holds, by its number: "candy", "show" or "buff".

#include "rules/Games.h"
#include "rules/HauntTheHouseMiniGame2025/HauntedHouse.h"
#include "server/commands/MiniGame/GameTurn.h"

#include <cmath>

namespace {

namespace House = HauntedHouse;

const std::vector<double> kHauntsOfLevel = {2, 3, 4, 5, 6, 7, 8, 8, 9, 9, 10, 10, 11, 12, 14};
/// Of a haunt that scares three guests, with its share of the buffs and shows that a round brings.
constexpr double kUsualExperience = 20;
constexpr int kMostPumpkins = 8, kPumpkinsAtFirst = 3;
constexpr int kNotAllowed = 300001; // the `code` of a refused haunt

/// Choosing a crowd pays, but waiting for the perfect one does not.
double experienceFor(int guests)
{
    return guests > 0 ? 4 + 4 * guests : 0;
}

// --- Pumpkins ---

void addPumpkin(const GameTurn& turn, int64_t pumpkin)
{
    constexpr double kShowChance = 0.2, kBuffChance = 0.2;
    Value list = turn.state["pumpkin_list"];
    if (list.length() >= kMostPumpkins || list.placeOf(pumpkin) > 0) return;
    double lot = turn.call.random().real();
    list.add(pumpkin);
    turn.secret.set(std::to_string(pumpkin), lot < kShowChance                 ? "show"
                                             : lot < kShowChance + kBuffChance ? "buff"
                                                                               : "candy");
}

void hidePumpkins(const GameTurn& turn, int count)
{
    float ceiling = House::floorConfig[House::floorsAt(turn.level()) - 1].bottom +
                    House::floorConfig[House::floorsAt(turn.level()) - 1].height;
    for (int pumpkin : turn.shuffled(std::size(House::hiddenPumpkins))) {
        if (count == 0) return;
        if (House::pumpkinAt(pumpkin)->y > ceiling || turn.state["pumpkin_list"].placeOf(pumpkin) > 0)
            continue;
        addPumpkin(turn, pumpkin);
        --count;
    }
}

/// Scared guests let one fall where they stood.
void dropPumpkin(const GameTurn& turn, const House::Room& room)
{
    for (int place : turn.shuffled(House::kPumpkinsInRow)) {
        int64_t pumpkin = room.floor * 100 + place;
        float x = House::pumpkinAt(pumpkin)->x;
        if (x > room.room_range.min && x < room.room_range.max) return addPumpkin(turn, pumpkin);
    }
}

// --- The game ---

void openHouse(GameTurn& turn)
{
    for (const char* buff : {"buff_exp", "buff_scope"}) turn.state.set(buff, 0);
    turn.state.set("exp", turn.state["target_list"][turn.level() - 1].number());
    turn.state.set("pumpkin_list", Value::table());
    hidePumpkins(turn, kPumpkinsAtFirst);
}

void storeGuide(const Value& state, double step)
{
    for (const char* field : {"guide", "guide2"}) state.set(field, step);
}

void beginHaunting(GameTurn& turn)
{
    storeGuide(turn.state, turn.state["guide_once"].number());
    turn.state.set("target_list", Value::table());
    for (double target = 0; double haunts : kHauntsOfLevel)
        turn.state["target_list"].add(target += haunts * kUsualExperience);
}

const TokenGame hauntedHouse(Games::kHauntTheHouseMiniGame2025,
                             {.moves = kHauntsOfLevel,
                              .deal = openHouse,
                              .levelsPerBoard = static_cast<int>(kHauntsOfLevel.size()),
                              .begin = beginHaunting,
                              .reachedLevels = House::reachedLevels,
                              .catalogSets = static_cast<int>(House::kCandiesInSet.size()),
                              .catalogSizes = House::kCandiesInSet});

/// The guests whom the player sees near enough. They walk about on his screen alone.
Value guestsAmong(const GameTurn& turn, const Value& persons)
{
    auto guests = static_cast<size_t>(House::guestsUpTo(House::floorsAt(turn.level())));
    Value found = Value::table();
    for (const Value& person : persons.list())
        if (person.place(guests) && found.placeOf(person) == 0 && found.length() < House::kMaxScareNum)
            found.add(person);
    return found;
}

void scareGuests(GameTurn& turn, int count)
{
    constexpr double kPlaysPerGuest = 0.03, kBuffedShare = 0.1;
    double exp = std::round(experienceFor(count) * (1 + kBuffedShare * turn.state["buff_exp"].number()));
    turn.state.set("exp", turn.state["exp"].number() + exp);
    turn.winCoins(kPlaysPerGuest * count);
}

/// {room, furniture, persons}
Value haunt(Call& call)
{
    constexpr double kDropChance = 0.3;
    GameTurn turn(call, hauntedHouse);
    auto refuse = [&](const char* reason) {
        Value reply = call.refuse(reason);
        reply.set("code", kNotAllowed);
        return reply;
    };
    if (!turn.state) return refuse("no_activity");
    const House::Room* room = House::findRoom(call.fields["room"].countUpTo(std::size(House::roomConfig)));
    if (!room || room->floor > House::floorsAt(turn.level()) ||
        !call.fields["furniture"].place(room->items.size()))
        return refuse("no_such_furniture");
    if (House::reachedLevels(turn.state) == std::ssize(kHauntsOfLevel)) return refuse("collect_first");
    Value guests = guestsAmong(turn, call.fields["persons"]);
    if (guests.empty()) return refuse("nobody_there");
    if (!turn.pay()) return refuse("no_tokens");

    scareGuests(turn, static_cast<int>(guests.length()));
    if (call.random().chance(kDropChance)) dropPumpkin(turn, *room);
    return turn.reply();
}

/// False when both are at their highest.
bool growBuff(const GameTurn& turn)
{
    constexpr std::pair<const char*, int> kBuffs[] = {{"buff_exp", House::kMaxBuffExp},
                                                      {"buff_scope", House::kMaxBuffScope}};
    for (int number : turn.shuffled(std::size(kBuffs))) {
        const auto& [field, most] = kBuffs[number - 1];
        if (turn.state[field].number() >= most) continue;
        turn.state.set(field, turn.state[field].number() + 1);
        return true;
    }
    return false;
}

/// {pumpkin, persons}. It costs nothing, and finds a candy for the catalogue, a buff for the rest of the
/// round, or a show that scares guests anywhere in the house.
Value pickPumpkin(Call& call)
{
    GameTurn turn(call, hauntedHouse);
    Value list = turn.state["pumpkin_list"], pumpkin = call.fields["pumpkin"];
    if (!turn.isOpen() || list.placeOf(pumpkin) == 0) return turn.refuse("no_such_pumpkin");
    list.removeItem(list.placeOf(pumpkin));
    std::string find = turn.secret[pumpkin.toText()].text("candy");
    turn.secret.set(pumpkin.toText(), {});

    int guests = static_cast<int>(guestsAmong(turn, call.fields["persons"]).length());
    if (find == "show" && guests > 0)
        scareGuests(turn, guests);
    else if (find != "buff" || !growBuff(turn))
        turn.findCatalogPiece();
    return turn.reply();
}

/// Pays all levels that have been reached. The last one ends the round.
Value collectHauntLevels(Call& call)
{
    GameTurn turn(call, hauntedHouse);
    int reached = House::reachedLevels(turn.state), first = turn.level();
    if (!turn.isOpen() || reached < first) return turn.refuse("not_reached");
    for (int level = first; level <= reached; ++level) turn.passLevel();
    if (turn.isOpen()) hidePumpkins(turn, reached - first + 1);
    return turn.reply();
}

const Addition hauntGuide("set_activity_guide", [](Call& call, const Value& reply) {
    Value steps = reply[Games::kHauntTheHouseMiniGame2025.guide], state = call.activity(hauntedHouse.id);
    if (steps && state) storeGuide(state, steps["s1"].number());
});
const Command hauntCommand("haunt_the_house_haunt", haunt, Command::Grants);
const Command pumpkinCommand("haunt_the_house_pick_pumpkin", pickPumpkin, Command::Grants);
const Command hauntLevelsCommand("haunt_the_house_collect_pass", collectHauntLevels, Command::Grants);

} // namespace
