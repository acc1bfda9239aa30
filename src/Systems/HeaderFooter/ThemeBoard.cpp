#include "src/Systems/HeaderFooter/ThemeBoard.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/CommonUI/Features.h"
#include "src/UI/BackKey.h"
#include "src/UI/CreatorUITools.h"

#include <algorithm>

namespace {

struct Cell {
    const char* feature;
    const char* name;
    const char* icon;
};
constexpr Cell kCells[] = {
    {"events", "EVENTS", "header_footer_v2/style3/nopack/icon_events.png"},
    {"collection", "COLLECTION", "header_footer_v2/style3/nopack/icon_collection.png"},
    {"achievements", "AWARDS", "header_footer_v2/style3/nopack/icon_awards.png"},
};
constexpr float kStep = 112;
constexpr double kMove = 0.25;

} // namespace

bool ThemeBoard::hasEntries()
{
    return std::ranges::any_of(kCells, Features::isPresent, &Cell::feature);
}

void ThemeBoard::bind(Node& board)
{
    auto count = static_cast<float>(std::ranges::count_if(kCells, Features::isPresent, &Cell::feature));
    float x = -kStep * (count - 1) / 2;
    for (const Cell& cell : kCells) {
        if (!Features::isPresent(cell.feature)) continue;
        Node& item = board.need("cells").add(
            CreatorUITools::getInstance().createUi("header_footer_v2/style3/ui/board_item_act2"));
        item.setPosition(x, 0);
        item.need<Sprite>("icon").setPicture(cell.icon);
        item.need<Label>("label_name").setText(cell.name);
        item.setName(cell.feature);
        item.need<Button>("btn_icon").onClick([feature = cell.feature] { Features::open(feature); });
        x += kStep;
    }
    for (const char* path : {"close_node.sprt_close", "close_node.btn_close"})
        board.need<Button>(path).onClick([&board] { close(board); });
    BackKey::taps(board.need<Button>("close_node.btn_close"));
}

void ThemeBoard::open(Node& board)
{
    if (board.isVisible()) return close(board);
    for (const auto& item : board.need("cells").children()) {
        bool isUnlocked = Features::isUnlocked(item->name());
        item->need("lock").setVisible(!isUnlocked);
        item->need("icon").setColor(isUnlocked ? Color{255, 255, 255} : Color{150, 150, 150});
    }
    board.stopAll();
    board.setVisible(true);
    board.setOpacity(0);
    board.setScale(1, 0.2f);
    board.run(together(fadeIn(kMove), eased(ease::backOut, scaleTo(kMove, 1))));
    EventCenter::pushEvent(EVENTNAMES::THEME_FOOTER::OPEN_BOARD);
}

void ThemeBoard::close(Node& board)
{
    EventCenter::pushEvent(EVENTNAMES::THEME_FOOTER::START_CLOSE_BOARD);
    board.stopAll();
    board.run(sequence(together(fadeOut(kMove), scaleTo(kMove, 1, 0.2f)), hide(),
                       call([] { EventCenter::pushEvent(EVENTNAMES::THEME_FOOTER::CLOSE_BOARD); })));
}
