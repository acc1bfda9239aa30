// What leads to the board: its advert, which is also its page in the events center and its rules, the poster
// in the lobby, and the icon in the sidebar.

#include "engine/draw/ClipNode.h"
#include "engine/draw/NineSlice.h"
#include "engine/text/Label.h"
#include "src/Common/ClassRegistry.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/ActivitySidebar/TipItems/SidebarItem.h"
#include "src/Systems/BingoAndPainting/PaintingCanvas.h"
#include "src/Systems/BingoAndPainting/PaintingProgress.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

using Painting = BingoAndPaintingControl;

// Shows the run's picture under a fixed pattern of covers, with a prize, the time left and a
// button to the board. It is built in two ways: by its popup key and, through the class registry,
// as a page.
class BingoAndPaintingAdvDialog : public ActivityBaseDialogCreator {
public:
    explicit BingoAndPaintingAdvDialog(const Value& data)
        : ActivityBaseDialogCreator(BingoAndPaintingConfig::kName, Painting::getUiPath("advert"), data)
    {
        ActivityDress::addBackdrop(root().need("dress"), ActivityLook::of(activityName), {632, 1012},
                                   {-130, 196}, 420);
        auto& board = Painting::getInstance();
        Value state = board.getData();
        auto& canvas = root().need("canvas").add(std::make_shared<PaintingCanvas>());
        canvas.showPicture(state["bg_num"].integer());
        // The pattern does not depend on the player's progress: it picks the even cells and those
        // above 17, so 4 and 19 match while 5 does not.
        canvas.cover([](int cell) { return cell % 2 == 0 || cell > 17; }, false);
        // Entry 5 belongs to the last of the five lines, so the other lines' prizes are not
        // advertised here.
        CommonRewardLayout::fill(root().need("prize"), Rewards::described(state["prize_list"][5]),
                                 {.cell = {.size = 112}, .spacing = 6, .perLine = 1});
        root().need<Label>("news").setText(board.checkAutoPopType() == 2 ? "A new picture\nto win!"
                                                                         : "Win this\npicture!");
        // The label gets a function instead of a number, so the remaining seconds can be read from
        // the board again.
        CountDownLabel::start(root().need<Label>("time_label"), [&board] { return board.getActOverTS(); });
        UICommonButton::create(root().need("play_node"), {"LET'S PAINT", [this] { play(); }});
    }

private:
    /// Above the open board it only closes.
    void play()
    {
        // Looked up before close(), so that closing this dialog cannot influence the answer.
        bool isAboveBoard =
            PopupController::getInstance().getDialogByKey(BingoAndPaintingConfig::kMain) != nullptr;
        close(true);
        if (!isAboveBoard) Painting::getInstance().openMainDialog({{"style", 1}});
    }
};

/// The poster shows the picture itself.
class BingoAndPaintingAdvNode : public Node {
public:
    explicit BingoAndPaintingAdvNode(Size size)
    {
        ActivityLook look = ActivityLook::of(BingoAndPaintingConfig::kName);
        // A slot of 300 by 300 is tall, as 300 > 210, and has the title above the picture; one of
        // 300 by 200 is wide and has it beside the picture.
        bool isTall = size.height > 0.7f * size.width;
        // For 300 by 300 the side is min(260, 186) = 186; for 300 by 200 it is 200 - 36 = 164.
        float side = isTall ? std::min(size.width - 40, size.height * 0.62f) : size.height - 36;
        // Positions count from the poster's centre. The offsets keep the picture 18 inside the
        // edge in a tall slot and 22 in a wide one, whatever its side.
        Vec2 pictureAt =
            isTall ? Vec2{0, 18 + (side - size.height) / 2} : Vec2{(side - size.width) / 2 + 22, 0};
        ActivityDress::addBackdrop(*this, look, {size.width - 16, size.height - 16}, pictureAt, side);
        add(std::make_shared<NineSlice>("activity_common/nopack/poster_frame.png")).setSize(size);
        auto& canvas = add(std::make_shared<PaintingCanvas>());
        canvas.setPosition(pictureAt);
        // A side of 552 leaves the canvas at its own scale; 186 gives about 0.34.
        canvas.setScale(side / 552);
        canvas.showPicture(Painting::getInstance().getData()["bg_num"].integer());
        canvas.cover([](int cell) { return cell % 3 != 0; }, false);
        // The height left for the title in a tall slot. The 40 is made up of 18 beyond the
        // picture, 12 beyond the title and 10 between them: a height of 300 with a side of 186
        // leaves 74.
        float rest = size.height - side - 40;
        if (isTall)
            ActivityDress::addTitle(*this, look, {0, size.height / 2 - 12 - rest / 2},
                                    {size.width - 44, rest});
        else
            ActivityDress::addTitle(*this, look, {side / 2 + 8, 0},
                                    {size.width - side - 64, size.height - 44});
    }
};

/// Its badge counts the lines that can be collected.
class BingoAndPaintingSideItem : public SidebarItem {
public:
    // The count is asked for through a function, and PaintingProgress::CHANGED triggers the
    // update. The control sends that event after marking lines as collected, so the badge can drop
    // without new data from the server.
    BingoAndPaintingSideItem() : SidebarItem(BingoAndPaintingConfig::kName)
    {
        registerRedPoint({.func = [] { return Painting::getInstance().getUnCollectRewardCnt(); }});
        EventCenter::registerObjectEvent(
            PaintingProgress::CHANGED, [this](const Value&) { updateWithData(); }, *this);
    }
};

std::shared_ptr<Object> makePaintingAdvert(const Value& told, const Once<>&)
{
    return std::make_shared<BingoAndPaintingAdvDialog>(told["data"]);
}

// "AdvNode" and "BingoAndPaintingSideItem" must stay equal to LOBBY_ADV and SIDER_BAR in
// paintingConfig(), which name these classes by text.
const ClassRegistry::Entry paintingClasses[] = {
    {BingoAndPaintingConfig::kName, "ActivityCenterDialog", makePaintingAdvert},
    {BingoAndPaintingConfig::kName, "AdvNode",
     [](const Value& slot, const Once<>&) {
         return std::make_shared<BingoAndPaintingAdvNode>(Size{
             static_cast<float>(slot["width"].number(300)), static_cast<float>(slot["height"].number(300))});
     }},
    {BingoAndPaintingConfig::kName, "BingoAndPaintingSideItem",
     [](const Value&, const Once<>&) { return std::make_shared<BingoAndPaintingSideItem>(); }}};
const Popup<BingoAndPaintingAdvDialog> paintingAdvertPopup(BingoAndPaintingConfig::kAdvert,
                                                           {BingoAndPaintingConfig::kName, "activity_common",
                                                            "game_boards"});

} // namespace
