/*
 * Builds the menu that drops from the header: a profile row, a time bonus, and a grid of entries
 * and switches. The constructor adds all cells first, and only then arranges them and sizes the
 * background, since both depend on the number of cells. Entries run their action and close the
 * menu through the callback of the owner, while switches write to the device's store and redraw
 * themselves.
 */
#include "src/Systems/HeaderFooter/SettingMenu.h"

#include "engine/draw/Sprite.h"
#include "engine/io/Store.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/HControllers/AudioControl.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Advantisement/AdvantisementControl.h"
#include "src/Systems/CommonUI/Avatar.h"
#include "src/Systems/CommonUI/Features.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"
#include "src/Systems/Lobby/TimeBonusNode.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/InfoPages.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/RedPointTools.h"

namespace {

constexpr float kColumn = 110, kLine = 112, kHead = 178, kProfileRow = 96;
constexpr const char* kAwards = "achievements";

} // namespace

SettingMenu::SettingMenu(bool isInTheme, std::function<void()> close) : close_(std::move(close))
{
    setName("setting_tip");
    // A button far larger than the menu, behind it, so that a tap anywhere outside closes it.
    auto& around = add(std::make_shared<Button>(), -1);
    around.setName("around");
    around.setSize({4000, 4000});
    around.onClick(close_);
    CreatorUITools::getInstance().createUi("header_footer_v2/style1/ui/setting_tip", *this);
    Node& root = need("root");
    root.need("profile_node.icon_node").add(std::make_shared<Avatar>(76)).followPlayer();
    root.need<Button>("profile_node.enter_btn").onClick([this] {
        Features::open("profile");
        close_();
    });

    // Without the profile row everything below moves up by its height, and the background gets
    // shorter by as much.
    float shorter = Features::isPresent("profile") ? 0 : kProfileRow;
    root.need("profile_node").setVisible(shorter == 0);

    auto bonus = std::make_shared<TimeBonusNode>("header_footer_v2/style1/ui/setting_time_bonus");
    // The list's own y is subtracted, so the bonus ends up kHead below the root's origin wherever
    // the layout has put the list.
    bonus->setPosition(0, -kHead - root.need("icon_list").y());
    root.need("icon_list").add(bonus);

    for (const Entry& entry : entries(isInTheme)) addCell(entry);
    auto refreshMute = [](bool) { AudioControl::getInstance().refreshMute(); };
    addSwitch("Music", "img_music", "music", refreshMute);
    addSwitch("Sound", "img_sound", "sound", refreshMute);
    if (AdvantisementControl::getInstance().checkSettingAds()) addAdvertSwitch();
    // Must come before the list is moved, as it reads the list's y. Afterwards the shift would be
    // cancelled out for the cells.
    size_t lines = layOutCells();
    root.need("icon_list").setPosition(root.need("icon_list").position() + Vec2{0, shorter});
    // Four cells make two lines: 178 + 2 * 112 + 88 = 490 high, or 394 without the profile row.
    root.need("bg").setSize({361, kHead + kLine * static_cast<float>(lines) + 88 - shorter});
    ActionTools::scaleShow(root, 0, 0.2);
}

std::vector<SettingMenu::Entry> SettingMenu::entries(bool isInTheme)
{
    Entry speed{"Speed", "img_speed", [] { PopupController::getInstance().popupDialogDirectly("setting"); }};
    if (!isInTheme) return {{"Help", "img_help", InfoPages::openHelp}, speed};
    // A theme offers the way out where the lobby offers help. Awards come with the number of those
    // waiting, which the cell shows as a red count.
    std::vector<Entry> entries = {{"Lobby", "img_exit", HeaderFooterControl::leaveTheme}, speed};
    if (Features::isUnlocked(kAwards)) // in the lobby, the footer leads there
        entries.push_back({"Awards", "img_achievement", [] { Features::open(kAwards); },
                           AchievementController::getInstance().getAchievementRedCount()});
    return entries;
}

/// Three in a line, the last line in the middle; four make a square. Returns the number of lines.
size_t SettingMenu::layOutCells()
{
    size_t count = cells_.size(), columns = count == 4 ? 2 : 3;
    float top = -kHead - kLine - need("root.icon_list").y();
    for (size_t i = 0; i < count; ++i) {
        // The number of cells left, counted from the start of this line, tells how full the line
        // is. Of five cells, the fourth has column 0 and 5 - 3 + 0 = 2 in its line, so it stands
        // at -0.5 * 110 = -55 and the fifth at 55. In a full line of three they stand at -110, 0
        // and 110.
        size_t column = i % columns, inLine = std::min(columns, count - i + column);
        float fromMiddle = static_cast<float>(column) - static_cast<float>(inLine - 1) / 2;
        cells_[i]->setPosition(fromMiddle * kColumn, top - static_cast<float>(i / columns) * kLine);
    }
    // Rounds up: five cells in three columns take (5 + 2) / 3 = 2 lines.
    return (count + columns - 1) / columns;
}

Node& SettingMenu::addCell(const Entry& entry)
{
    Node& list = need("root.icon_list");
    Node& cell = list.add(CreatorUITools::getInstance().createUi("header_footer_v2/style1/ui/setting_item"));
    // layOutCells places the cells in the order in which they were added here.
    cells_.push_back(&cell);
    cell.setName(entry.icon);
    cell.need("line").setVisible(false);
    cell.need<Sprite>("icon").setPicture("#header_footer_v2/style1/textures/setting_tip/" +
                                         std::string(entry.icon) + ".png");
    cell.need<Label>("label").setText(entry.name);
    RedPointTools::updateCommonRedCount(cell.need("red_node"), entry.waiting, 0.8f);
    auto& button = cell.need<Button>("enter_btn");
    button.setPressedNode(cell.need("icon"));
    // Both actions are copied, because the entry may be a temporary that is gone long before the
    // click.
    button.onClick([open = entry.open, close = close_] {
        open();
        close();
    });
    return cell;
}

/// 1 or 0 in the device's store.
void SettingMenu::addSwitch(const char* name, const char* icon, const char* setting,
                            std::function<void(bool isOn)> switched)
{
    Node& cell = addCell({name, icon, [] {}});
    // The name of the setting is kept as a pointer and must outlive the menu, as literals and
    // static constants do.
    auto refresh = [cell = Handle<Node>(cell), setting] {
        // A setting that was never stored counts as on.
        bool isOn = Store::shared().integer(setting, 1) != 0;
        cell->need("icon").setOpacity(isOn ? 255 : 150);
        cell->need("line").setVisible(!isOn); // strikes the icon through
    };
    refresh();
    cell.need<Button>("enter_btn").onClick([refresh, setting, switched] {
        // This is the new state, the reverse of the stored one. On a first tap nothing is stored,
        // so 1 is read and the switch goes off.
        bool isOn = Store::shared().integer(setting, 1) == 0;
        Store::shared().set(setting, isOn ? 1 : 0);
        // Called after the new value is stored, so a callback that ignores its argument and reads
        // the setting finds the right one.
        switched(isOn);
        refresh();
    });
}

/// It starts as the server says, which keeps it for the player on all devices.
void SettingMenu::addAdvertSwitch()
{
    auto& adverts = AdvantisementControl::getInstance();
    const char* setting = AdvantisementConfig::kSwitchState;
    // Overwrites what the device had stored, and must come before addSwitch, which draws the cell
    // from the store at once.
    Store::shared().set(setting, adverts.getUserAdsType() == AdUserType::SwitchedOn ? 1 : 0);
    addSwitch("Adverts", "img_adverts", setting, [&adverts](bool isOn) { adverts.sendSettingIsOpen(isOn); });
}
