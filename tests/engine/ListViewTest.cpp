/*
 * Scrolls a list of 300 by 400 and checks which rows can be seen, where they stand and how many
 * cells were built for them. The maker names each cell after its row, and seen reads those names
 * back in order of place. Jumps and changes of the row count are followed by frames where the list
 * needs them to bring its cells up to date.
 */
#include "engine/widgets/ListView.h"
#include "tests/engine/Fingers.h"

namespace {

struct ListView_ : Fingers {
    ListView_()
    {
        // With its lower left corner at the origin the list covers 0 to 400 in y, the range that
        // seen compares with.
        list.setAnchor(0, 0);
        list.setSize({300, 400});
    }
    ListView::Maker maker()
    {
        // The list hands over an old cell to fill again, or null when a new one is needed. built
        // counts both cases, created only the second.
        return [this](int row, std::shared_ptr<Node> reuse) {
            ++built;
            if (!reuse) ++created;
            auto cell = reuse ? reuse : std::make_shared<Node>();
            cell->setName(std::to_string(row));
            return cell;
        };
    }
    /// The rows whose middle can be seen, from the top.
    std::string seen()
    {
        // The key sorts from the top down and then by x: x stays below 1000 here, so it can't
        // outweigh one unit of y.
        std::map<float, std::string> names;
        for (auto& cell : list.content().children()) {
            Vec2 at = cell->worldCenter();
            if (at.y > 0 && at.y < 400) names[-at.y * 1000 + at.x] = cell->name();
        }
        std::string text;
        for (auto& [place, name] : names) text += name + " ";
        return text;
    }
    ListView& list = scene->add(std::make_shared<ListView>());
    int built = 0, created = 0;
};

TEST_F(ListView_, keepsFewCellsAndBuildsFewAFrame)
{
    list.setRows(10000, 100, maker());
    EXPECT_EQ(seen(), "1 2 3 4 ");
    int most = 0;
    for (int i = 0; i < 300; ++i) {
        int before = built;
        list.jumpTo(list.offset() + 77);
        frames(1);
        most = std::max(most, built - before);
    }
    // A step of 77 is less than a row of 100, so at most one new row comes into sight a frame.
    EXPECT_LE(most, 3);
    EXPECT_LT(created, 15);
    list.scrollToRow(5000);
    frames(4);
    EXPECT_EQ(seen(), "5000 5001 5002 5003 ");
    EXPECT_EQ(list.cellAt(5000)->name(), "5000");
    EXPECT_EQ(list.cellAt(1), nullptr);
}

TEST_F(ListView_, rowsOfDifferentLengthsStandOneBelowTheOther)
{
    // 20 stand before the first row, 30 after the last and 10 between two. Rows count from 1, so
    // odd ones are 50 long, and the middle of row 1 is at 400 - 20 - 25 = 355.
    list.setSpacing(20, 30, 10);
    list.setRows(
        50, [](int row) { return row % 2 ? 50 : 100; }, maker());
    EXPECT_EQ(list.cellAt(1)->worldCenter(), (Vec2{150, 400 - 20 - 25}));
    EXPECT_EQ(list.cellAt(3)->worldCenter(), (Vec2{150, 400 - 20 - 50 - 10 - 100 - 10 - 25}));
    EXPECT_EQ(list.content().height(), 20 + 25 * 150 + 49 * 10 + 30);
}

TEST_F(ListView_, aGridHasSeveralCellsInALine)
{
    list.setColumns(3);
    list.setRows(8, 200, maker());
    EXPECT_EQ(seen(), "1 2 3 4 5 6 ");
    EXPECT_EQ(list.cellAt(2)->worldCenter(), (Vec2{150, 300}));
    list.scrollToRow(8);
    frames(1);
    // 8 cells in threes make 3 lines, 600 high in all, so the end shows the lower two lines.
    EXPECT_EQ(seen(), "4 5 6 7 8 ");
}

TEST_F(ListView_, staysInPlaceWhenRowsComeAndGo)
{
    list.setRows(100, 100, maker());
    list.scrollToRow(50);
    frames(5);
    list.setRowCount(200);
    EXPECT_EQ(seen(), "50 51 52 53 ");
    // Row 50 is gone, so the list moves back to its new end, where a view of 400 holds the last
    // four rows.
    list.setRowCount(10);
    frames(1);
    EXPECT_EQ(seen(), "7 8 9 10 ");
    list.setRowCount(0);
    EXPECT_EQ(seen(), "");
}

TEST_F(ListView_, aMakerThatFailsIsNotAskedInEveryFrame)
{
    int asked = 0;
    list.setRows(3, 100, [&asked](int, std::shared_ptr<Node>) {
        ++asked;
        return nullptr;
    });
    frames(10);
    // All three rows fit in the view, so each is asked for once and its null is remembered over
    // the ten frames.
    EXPECT_EQ(asked, 3);
}

} // namespace
