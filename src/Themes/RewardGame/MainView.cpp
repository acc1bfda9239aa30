/*
 * Builds a slot view whose boards take their number of rows from the data received on entering the
 * theme. The constructor adds the pictures, fills the base and free boards with clipped reels, and
 * stacks the logo above them; initThemeAdaption() then reports the height of that stack so that it
 * can be fitted to the screen. The registry entry at the end creates the view by name.
 */
#include "engine/core/Text.h"
#include "engine/draw/ClipNode.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Screen.h"
#include "src/Common/ClassRegistry.h"
#include "src/SlotGameTheme/Common/BaseSlotView.h"
#include "src/SlotGameTheme/core/SlotDataManager.h"
#include "src/SlotGameTheme/core/SlotUIManager.h"
#include "src/UI/CreatorUI/MRControllerBase.h"

namespace rewardgame {

namespace {

constexpr int kColumns = 5;
constexpr Size kCell{134, 130};
constexpr float kRim = 22, kLogoHeight = 170, kGap = 10;

/// The boards have as many rows as the feature. The event's logo stands above them, and its picture behind.
class MainView : public BaseSlotView {
public:
    // The row count is kept within 3 to 8, and a missing one counts as 3. It must be set before
    // the body runs, as boards and positions are measured from it.
    explicit MainView(const std::string& layout)
        : BaseSlotView(layout),
          rows_(std::clamp<int64_t>(
              SlotDataManager::getInstance().getEnterThemeData()["free_game"]["row"].integer(3), 3, 8))
    {
        addPicture(mainThemeScene().need("scene"), "background");
        addPicture(content().need("logo"), "logo");
        for (const char* board : {"base_board", "free_board"})
            addBoard(content().need("node_board_root").need(board));
        // Centres logo and board as one stack. With three rows the board is 390 high, or 434 with
        // its rims: the logo sits at 222 and the boards at -90, so the board's upper rim ends at
        // 127 and the logo begins at 137, one kGap higher.
        content().need("logo").setPosition(0, (boardHeight() + 2 * kRim + kGap) / 2);
        content().need("node_board_root").setPosition(0, -(kLogoHeight + kGap) / 2);
    }

    void initThemeAdaption() override
    {
        Value band{{"adaptation_solution", Value::list({Value::list({0, "middle"})})}};
        // Counts the gap twice, once between logo and board and once as a margin around the stack:
        // 624 for three rows.
        double height = boardHeight() + 2 * kRim + kLogoHeight + 2 * kGap;
        adaptThemePosAndScale2(
            {{"adapt_config", {{"theme_height", height}, {"have_rank", band}, {"no_rank", band}}}});
        Node& scene = mainThemeScene().need("scene");
        // Never shrinks the background; it grows only on screens higher than 1560, to 1.25 at
        // 1950.
        scene.setScale(std::max(1.f, Screen::height() / 1560));
    }

private:
    Node& content() const { return mainThemeScene().need("down_node.down_node"); }
    float boardHeight() const { return kCell.height * static_cast<float>(rows_); }
    static void addPicture(Node& parent, const char* name)
    {
        parent.add(std::make_shared<Sprite>(SlotUIManager::getInstance().art()->getPngFile(name)));
    }

    void addBoard(Node& board) const
    {
        Size size{kCell.width * kColumns, boardHeight()};
        board.setSize(size);
        auto& art = *SlotUIManager::getInstance().art();
        auto addSlice = [&](const char* name, float rim) {
            Node& slice = board.add(std::make_shared<NineSlice>(art.getPngFile(name)));
            // The rim is added on both sides, so a field of 670 with a rim of 4 becomes 678 wide.
            slice.setSize({size.width + 2 * rim, size.height + 2 * rim});
            slice.setPosition(size.width / 2, size.height / 2);
        };
        addSlice("field", 4);
        Value columns = Value::table();
        for (int column = 1; column <= kColumns; ++column) {
            auto& clip = board.add(std::make_shared<ClipNode>());
            clip.setName(format("reel%d", column));
            clip.setAnchor(0, 0);
            clip.setPosition(kCell.width * static_cast<float>(column - 1), 0);
            clip.setSize({kCell.width, size.height});
            // Cuts off whatever of the reel lies outside its column and the visible rows.
            clip.clipToBox();
            Node& reel = clip.add(std::make_shared<Node>());
            reel.setName("reel");
            // The reel's origin is the middle of its bottom edge, hence x = 67 in a column 134
            // wide.
            reel.setAnchor(0.5f, 0);
            reel.setPosition(kCell.width / 2, 0);
            reel.setSize({kCell.width, size.height});
            // This path is made of the two names set above and must change with them.
            columns.add({{"reelNode", format("reel%d.reel", column)},
                         {"cellWidth", kCell.width},
                         {"cellHeight", kCell.height},
                         {"rowCount", rows_}});
        }
        // Added after the reels, while the field went in before them, so that the frame lies over
        // their edges.
        addSlice("frame", kRim);
        // Comes last, when all the reels named in the configuration exist below the board.
        addController(board, "slotBoardConfig", {{"reelColumns", columns}});
    }

    int64_t rows_;
};

// Registers itself when the program's static objects are set up; the name is the key by which the
// view is found.
const ClassRegistry::Entry mainViewEntry("Themes/RewardGame/MainView", [](const Value& data, const Once<>&) {
    return std::make_shared<MainView>(data["path"].text());
});

} // namespace

} // namespace rewardgame
