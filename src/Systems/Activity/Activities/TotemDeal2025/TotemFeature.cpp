/*
 * Answers questions about a reveal straight from its block, without caching, so each call reads
 * the block again. Money goes from points to dollars to coins, at the ratio of coins() to cash().
 * The board queries build on cell(): settledCell() looks one board ahead, landingIn() finds the
 * totem, and rowsAfter() replays the landings so far.
 */
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemFeature.h"

#include "src/Model/PrizeDataGenerator.h"

#include <algorithm>
#include <cmath>

using namespace TotemDealBoard;

bool TotemFeature::isSound() const
{
    int sectorCount = static_cast<int>(sectors().size());
    for (const Value& stop : block_.at("wheel.stop").list())
        if (!stop.whole(0, sectorCount - 1)) return false;
    return spins() > 0 && steps() > 0;
}

double TotemFeature::cash() const
{
    return block_.at("wheel.wheel_cash").number() + block_.at("respin_bonus.respin_cash").number();
}

double TotemFeature::coins() const
{
    if (block_["coins"].isNumber()) return block_["coins"].number();
    return PrizeDataGenerator::getStoreCoins({{"cash", cash()}})["coins"].number();
}

double TotemFeature::coinsOfCash(double part) const
{
    // A proportional share of the total: if 20 dollars pay 1,000,000 coins, 5 dollars are 250,000.
    // With no dollars the result is 0 instead of a division by zero.
    return cash() > 0 ? std::round(coins() * part / cash()) : 0;
}

double TotemFeature::coinsOfPoints(double points) const
{
    // Points are hundredths of c_bet, so 50 points at a c_bet of 4 are 2 dollars.
    return coinsOfCash(points / 100 * block_["c_bet"].number());
}

std::vector<TotemFeature::WheelPrize> TotemFeature::sectors() const
{
    std::vector<WheelPrize> sectors;
    for (const Value& sector : block_.at("wheel.display.1").list())
        sectors.push_back({static_cast<int>(sector["totem"][1].integer()), sector["cash"].number()});
    return sectors;
}

int TotemFeature::stopOf(int spin) const
{
    // The list is indexed from 1, but the stop stored in it is a sector from 0.
    return static_cast<int>(block_.at("wheel.stop")[spin + 1].integer());
}

int TotemFeature::totemOf(int column) const
{
    std::string place = "respin_bonus.special_type_list." + std::to_string(column + 1); // also as a text key
    return static_cast<int>(block_.at(place).integer());
}

int TotemFeature::cell(int step, Place place) const
{
    return static_cast<int>(history()[step + 1][place.column + 1][place.row + 1].integer());
}

// The next board shows what the totem changed, but also what landed since, so a cell that is empty
// in this step must stay 0. With 5 steps, step 2 reads board 3, and step 4, the last, reads
// itself.
int TotemFeature::settledCell(int step, Place place) const
{
    if (step < 0 || cell(step, place) == 0) return 0;
    return cell(std::min(step + 1, steps() - 1), place);
}

/// The last board is full, and only an elephant opens rows.
int TotemFeature::rowsAfter(int step) const
{
    // Rows open from the bottom, so the next closed one is kRows - rows - 1. Step -1 skips the
    // loop and gives kFirstRows.
    int rows = kFirstRows;
    for (int earlier = 0; earlier <= step; ++earlier)
        if (auto landing = landingIn(earlier); landing && landing->type == Elephant)
            while (rows < kRows && cell(steps() - 1, {0, kRows - rows - 1}) != 0) ++rows;
    return rows;
}

std::optional<TotemFeature::Landing> TotemFeature::landingIn(int step) const
{
    for (int column = 0; column < kColumns; ++column)
        for (int row = 0; row < kRows; ++row) {
            int type = cell(step, {column, row});
            if (type != Caiman && type != Elephant && type != Panther) continue;
            Landing landing{type, {column, row}, {}, 0};
            Value told = block_["respin_bonus"][type == Caiman ? "green_pos" : "red_pos"][column + 1];
            // Reveals that were bought from earlier versions of the server have a panther's list itself.
            if (type == Panther && told[1].isTable()) told = told[1];
            for (const Value& item : told.list()) {
                // Targets hold column and row from 0, while a bare number is the points to add.
                auto atColumn = item[1].whole(0, kColumns - 1), atRow = item[2].whole(0, kRows - 1);
                if (atColumn && atRow)
                    landing.targets.push_back({*atColumn, *atRow});
                else if (item.isNumber())
                    landing.extra = static_cast<int>(item.integer());
            }
            return landing;
        }
    return {};
}

double TotemFeature::coinsAfter(int step) const
{
    // Converting the sum rounds once; adding up the rounded coins of single cells could differ
    // slightly.
    double points = 0;
    for (int column = 0; column < kColumns; ++column)
        for (int row = 0; row < kRows; ++row) points += settledCell(step, {column, row});
    return coinsOfPoints(points);
}
