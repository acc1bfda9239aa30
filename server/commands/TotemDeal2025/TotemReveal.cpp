/*
 * Draws a whole reveal in advance: a wheel, then a board that fills with coins. The wheel's stops
 * decide which totems join the board, where they act one after another on the coins and on the
 * number of open rows. Both parts are valued in dollars derived from the same least worth. A
 * reveal that falls short of it is thrown away and drawn anew, wheel and board together.
 */
#include "server/commands/TotemDeal2025/TotemReveal.h"

#include "rules/TotemDeal2025/TotemDealBoard.h"

#include <algorithm>
#include <vector>

namespace {

using namespace TotemDealBoard;

constexpr int kWheelSpins = 3,
              kRespins = 5; // no more spins than respins, as each totem acts in one of its own

// Goes from the end and swaps each item with a random one at or before it, which makes all orders
// equally likely. An empty or single list stays as it is.
template <class T>
void shuffle(Random& random, std::vector<T>& items)
{
    for (size_t left = items.size(); left > 1; --left)
        std::swap(items[left - 1],
                  items[static_cast<size_t>(random.whole(0, static_cast<int64_t>(left) - 1))]);
}

/// Each spin ends on another sector, and at least one on a totem.
Value spinWheel(Random& random, double leastDollars)
{
    auto totem = [](Totem type) { return Value{{"totem", Value::list({type})}}; };
    // The three cash sectors are worth 2, 3 and 5 fifteenths of the least worth. As one stop has
    // to be a totem, the wheel gives at most 8/15, and the board must bring the rest.
    auto cash = [leastDollars](double part) { return Value{{"cash", leastDollars * part / 15}}; };
    // Totems stand at the even indices, on which hasTotem relies.
    Value sectors = Value::list({totem(Caiman), cash(2), totem(Elephant), cash(3), totem(Panther), cash(5)});
    std::vector<int> order{0, 1, 2, 3, 4, 5};
    auto hasTotem = [](int sector) { return sector % 2 == 0; };
    // Three of the six sectors are cash, so one order in twenty would begin with cash alone; it is
    // shuffled again.
    do shuffle(random, order);
    while (std::none_of(order.begin(), order.begin() + kWheelSpins, hasTotem));

    Value stops = Value::table();
    double won = 0;
    for (int spin = 0; spin < kWheelSpins; ++spin) {
        stops.add(order[static_cast<size_t>(spin)]);
        // Stops count from 0 but lists from 1. A totem's sector has no cash and adds 0.
        won += sectors[order[static_cast<size_t>(spin)] + 1]["cash"].number();
    }
    return {{"display", Value::list({sectors})}, {"stop", stops}, {"wheel_cash", won}};
}

/// Fills the board step by step.
class Respins {
public:
    Respins(Random& random, const Value& wheel, double dealBet) : random_(random), dealBet_(dealBet)
    {
        // The three columns picked are sorted, so totems stand from left to right in the order of
        // their spins, each in its own column. With fewer totems, the last columns picked go
        // unused. The rows are drawn from those open at the start, so a totem never waits in a
        // closed one.
        std::vector<int> columns{0, 1, 2, 3, 4};
        shuffle(random_, columns);
        std::sort(columns.begin(), columns.begin() + kWheelSpins);
        for (const Value& stop : wheel["stop"].list())
            if (Value won = wheel["display"][1][stop.number() + 1]["totem"][1])
                totems_.push_back({static_cast<int>(won.integer()),
                                   {columns[totems_.size()],
                                    static_cast<int>(random_.whole(kRows - kFirstRows, kRows - 1))}});
    }

    // In each step the cells land, the board is recorded, and then the totem acts, so its effect
    // shows in the next record. At most three totems act in five steps: by the end all have become
    // coins, and the last record is the board whose points are summed.
    Value play()
    {
        for (size_t step = 0; step < kRespins; ++step) {
            land(step);
            history_.add(snapshot());
            if (step < totems_.size()) act(totems_[step]);
        }
        Value types = Value::list({0, 0, 0, 0, 0});
        for (const auto& [type, place] : totems_) types.set(place.column + 1, type);
        double points = 0;
        for (const auto& column : cells_)
            for (int cell : column) points += cell;
        return {{"special_type_list", types},
                {"history", history_},
                {"green_pos", green_},
                {"red_pos", red_},
                {"respin_cash", points / 100 * dealBet_}};
    }

private:
    struct Place {
        int column, row;
        bool operator==(const Place&) const = default;
        Value toValue() const { return Value::list({column, row}); }
    };
    struct LandingTotem {
        int type;
        Place place;
    };

    int& at(Place place) { return cells_[place.column][place.row]; }

    // Only the lowest rows_ rows are open and searched. The result is shuffled, so callers can cut
    // it short and still have a random choice.
    std::vector<Place> placesWith(bool (*isWanted)(int cell))
    {
        std::vector<Place> places;
        for (int column = 0; column < kColumns; ++column)
            for (int row = kRows - rows_; row < kRows; ++row)
                if (isWanted(at({column, row}))) places.push_back({column, row});
        shuffle(random_, places);
        return places;
    }

    int drawCoin()
    {
        int coin = 0;
        // Entries of the reel below kLeastCoin are passed over by drawing again.
        while (coin < kLeastCoin)
            coin = kBonusReel[static_cast<size_t>(random_.whole(0, kBonusReel.size() - 1))];
        return coin;
    }

    /// An even share of the free cells gets coins, in the last step all. Totems that land later keep their
    /// cells free.
    void land(size_t step)
    {
        auto free = placesWith([](int cell) { return cell == 0; });
        for (size_t i = step; i < totems_.size(); ++i) std::erase(free, totems_[i].place);
        // With 20 cells left in the first step, 20 / 5 = 4 get coins. The last step divides by 1
        // and fills all that remain.
        free.resize(free.size() / (kRespins - step));
        for (Place place : free) at(place) = drawCoin();
        if (step < totems_.size()) at(totems_[step].place) = totems_[step].type;
    }

    void act(const LandingTotem& totem)
    {
        constexpr size_t kTargets = 3;
        // Coins are told from empty cells and totems by their size, so totem types must stay below
        // kLeastCoin.
        auto targets = placesWith([](int cell) { return cell >= kLeastCoin; });
        targets.resize(std::min(targets.size(), kTargets));
        Value told = Value::table();
        if (totem.type == Elephant) {
            // The new rows are empty and get coins in the later steps. The wheel has one elephant
            // sector and never stops on it twice, so rows_ cannot pass kRows.
            rows_ += static_cast<int>(random_.whole(1, kRows - kFirstRows));
        } else if (totem.type == Caiman) {
            for (Place place : targets) at(place) *= 2;
        } else {
            // From 50 to 300 points, told ahead of the cells.
            int extra = 50 * static_cast<int>(random_.whole(1, 6));
            told.add(extra);
            for (Place place : targets) at(place) += extra;
        }
        for (Place place : targets) told.add(place.toValue());
        if (totem.type == Caiman) green_.set(totem.place.column + 1, told);
        if (totem.type == Panther) red_[totem.place.column + 1].add(told);
        // The totem becomes a coin only after the targets were chosen, so it never acts on its own
        // cell.
        at(totem.place) = drawCoin();
    }

    Value snapshot() const
    {
        Value board = Value::table();
        for (const auto& column : cells_) {
            Value cells = Value::table();
            for (int cell : column) cells.add(cell);
            board.add(cells);
        }
        return board;
    }

    // Each column needs a list from the start, as a panther adds to the one it finds there.
    static Value emptyLists()
    {
        Value lists = Value::table();
        for (int column = 0; column < kColumns; ++column) lists.add(Value::table());
        return lists;
    }

    Random& random_;
    const double dealBet_;
    int cells_[kColumns][kRows] = {}, rows_ = kFirstRows;
    std::vector<LandingTotem> totems_;
    Value history_ = Value::table(), green_ = emptyLists(), red_ = emptyLists();
};

} // namespace

Value TotemReveal::draw(Random& random, int64_t id, double leastDollars)
{
    // At this rate the board alone would need 3750 points to reach the least worth.
    const double dealBet = leastDollars * 2 / 75; // for 100 points of the board
    for (;;) {
        Value wheel = spinWheel(random, leastDollars);
        Value feature{{"bonus_id", id},
                      {"c_bet", dealBet},
                      {"wheel", wheel},
                      {"respin_bonus", Respins(random, wheel, dealBet).play()}};
        if (dollarsOf(feature) >= leastDollars) return feature;
    }
}

double TotemReveal::dollarsOf(const Value& feature)
{
    return feature.at("wheel.wheel_cash").number() + feature.at("respin_bonus.respin_cash").number();
}
