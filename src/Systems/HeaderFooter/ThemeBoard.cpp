/*
 * Shows a drawer of rows above the footer: the fixed features, the entries that depend on the bet,
 * and rows that other systems add through events. `build` stacks them from the bottom up, with
 * `top_` as the height reached so far, and `showBet` then fills in what depends on the bet. Each
 * entry remembers the progress and number it shows, so that `isTrue` can compare them with fresh
 * ones and an open board is rebuilt when they differ. A change of bet just refreshes the entries
 * in place.
 */
#include "src/Systems/HeaderFooter/ThemeBoard.h"

#include "engine/draw/Sprite.h"
#include "engine/scene/Screen.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ProgressBar.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/SlotGameTheme/Managers/SpinActivity.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/Systems/CommonUI/Features.h"
#include "src/UI/CreatorUI/CreatorLayout.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Panel.h"

#include <algorithm>

namespace {

// `feature` is the key for Features and also becomes the name of the item's node.
struct Cell {
    const char* feature;
    const char* name;
    const char* icon;
};
constexpr Cell kCells[] = {
    {"events", "EVENTS", "header_footer_v2/style3/nopack/icon_events.png"},
    {"collection", "COLLECTION", "header_footer_v2/style3/nopack/icon_collection.png"},
    {"achievements", "AWARDS", "header_footer_v2/style3/nopack/icon_awards.png"},
    {"fortune_chest", "CHEST", "header_footer_v2/style3/nopack/icon_chest.png"},
};
/// Classes derived from Theme_Board_BaseConfig. The first has the first entry, and the other one for each
/// event that takes part in spins; it is told the `activity_name`.
constexpr const char *kLadderEntry = "Systems/Challenge/ThemeBoardConfig",
                     *kEventEntry = "Systems/Activity/MiniGame/ThemeBetBoard";
// The event that asks for a row, and the name under which its listeners find the function that
// adds one.
constexpr std::pair<const char*, const char*> kSpecialBoardRows[] = {
    {EVENTNAMES::THEME_BOARD::JUDGE_SPECIAL_TOP, "spawnSpecialTopFunc"},
    {EVENTNAMES::THEME_BOARD::JUDGE_SPECIAL_TOP_MID, "spawnSpecialTopMidFunc"},
    {EVENTNAMES::THEME_BOARD::JUDGE_SPECIAL_TOP_MOST, "spawnSpecialTopMostFunc"},
};
constexpr float kBoardMargin = 28;
constexpr double kMove = 0.25;

Node& addBoardItem(Node& row, const std::string& layout, const std::string& icon, const std::string& name)
{
    Node& item = row.add(CreatorUITools::getInstance().createUi("header_footer_v2/style3/ui/" + layout));
    item.need<Sprite>("icon").setPicture(icon);
    item.need<Label>("label_name").setText(name);
    return item;
}

void spreadBoardItems(Node& row)
{
    constexpr float kRoom = 540, kWidest = 170;
    auto count = static_cast<float>(row.children().size());
    // Four items stand 135 apart, from -202.5 to 202.5. Two would have 270 each, but are held to
    // 170 and stand at -85 and 85. An empty row gets a step too, but the loop then has nothing to
    // place.
    float step = std::min(kWidest, kRoom / count), x = -step * (count - 1) / 2;
    for (const auto& item : row.children()) item->setPosition(std::exchange(x, x + step), 0);
}

void dimIcon(Node& item, bool isLocked)
{
    item.need("icon").setColor(isLocked ? Color{150, 150, 150} : Color{255, 255, 255});
}

} // namespace

bool ThemeBoard::hasEntries()
{
    // Just the fixed features count here. Events alone do not bring up the drawer, whose tab the
    // footer hides when this is false.
    return std::ranges::any_of(kCells, Features::isPresent, &Cell::feature);
}

ThemeBoard::ThemeBoard(BaseSlotControl& theme) : theme_(theme)
{
    CreatorUITools::getInstance().createUi("header_footer_v2/style3/ui/theme_board", *this);
    setName("bet_board");
    setVisible(false);
    need<Button>("panel.btn_close").onClick([this] { close(); });
    EventCenter::registerObjectEvent(
        EVENTNAMES::THEME::CHANGE_BET, [this](const Value&) { showBet(kMove); }, *this);
    auto programmeChanged = [this](const Value& changed) {
        // News that names an `act_id` does not rebuild the board at once. If it alters what an
        // entry shows, the check each second finds it.
        if (isOpen_ && !changed.has("act_id")) build();
    };
    EventCenter::registerObjectEvent(EVENTNAMES::ACTIVITY_C::UPDATE_DATA, programmeChanged, *this);
    auto eachSecond = [this](const Value&) {
        if (isOpen_ && !isTrue()) build();
    };
    EventCenter::registerObjectEvent(EVENTNAMES::HEADER::REFRESH_TIME, eachSecond, *this);
    EventCenter::registerObjectEvent(
        EVENTNAMES::SYSTEM::SCREEN_RESIZE, [this](const Value&) { fit(); }, *this);
}

/// The rows are made anew each time, as events begin and end while the player stays in the theme.
void ThemeBoard::build()
{
    Node& panel = need("panel");
    // Rows and entries go together, because each entry points to a node in these rows.
    panel.need("rows").removeAllChildren();
    entries_.clear();
    top_ = kBoardMargin;
    addFeatures();
    addEntries();
    addSpecialRows();
    // Has to run once all entries are there: it stores the progress and number that `isTrue`
    // compares, and with 0 seconds nothing moves.
    showBet(0);
    // With a margin of 28, a feature row of 130 and one row of entries of 200, `top_` is 358 and
    // the frame becomes 386 high.
    float height = top_ + kBoardMargin;
    for (const char* name : {"bg_frame", "mask"})
        panel.need(name).setSize({panel.need(name).width(), height});
    panel.need("btn_close").setPosition(0, height);
    // Comes after the new height is set, as the scale is worked out from it.
    fit();
}

void ThemeBoard::open()
{
    Panel::open(*this, [this] { close(); });
    build();
    isOpen_ = true;
    // Ends a closing that is still under way, which would otherwise hide the board that has just
    // been opened.
    stopAll();
    setVisible(true);
    setOpacity(0);
    setScale(1, 0.2f);
    run(together(fadeIn(kMove), eased(ease::backOut, scaleTo(kMove, 1))));
    EventCenter::pushEvent(EVENTNAMES::THEME_FOOTER::OPEN_BOARD);
}

/// Between header and footer.
void ThemeBoard::fit()
{
    constexpr float kHeaderAndFooter = 330;
    Node& panel = need("panel");
    // A screen 1280 high leaves 950. A frame of 386 keeps its size, while one of 1000 is scaled to
    // 0.95. The height read here is the unscaled one, so repeated calls do not shrink the panel
    // further.
    panel.setScale(std::min(1.0f, (Screen::height() - kHeaderAndFooter) / panel.need("bg_frame").height()));
}

void ThemeBoard::close()
{
    // The close button, the Panel and the toggle can all lead here, so a second call must not send
    // the events again.
    if (!std::exchange(isOpen_, false)) return;
    EventCenter::pushEvent(EVENTNAMES::THEME_FOOTER::START_CLOSE_BOARD);
    stopAll();
    // The board is hidden after the movement, and CLOSE_BOARD follows that, while
    // START_CLOSE_BOARD has already gone out at its beginning.
    run(sequence(together(fadeOut(kMove), scaleTo(kMove, 1, 0.2f)), hide(),
                 call([] { EventCenter::pushEvent(EVENTNAMES::THEME_FOOTER::CLOSE_BOARD); })));
}

// Puts a row on top of the ones so far, with its origin at half its height, and a line between it
// and the row below. A first row of 130 sits at 93 and raises `top_` to 158. The next one of 200
// has its line at 158 and sits at 258.
Node& ThemeBoard::addRow(std::shared_ptr<Node> row, float height)
{
    Node& rows = need("panel.rows");
    if (!rows.children().empty())
        rows.add(std::make_shared<Sprite>("header_footer_v2/style3/nopack/board_line.png"))
            .setPosition(0, top_);
    row->setPosition(0, top_ + height / 2);
    top_ += height;
    return rows.add(std::move(row));
}

void ThemeBoard::addFeatures()
{
    Node& row = addRow(std::make_shared<Node>(), 130);
    for (const Cell& cell : kCells) {
        if (!Features::isPresent(cell.feature)) continue;
        Node& item = addBoardItem(row, "board_item_act2", cell.icon, cell.name);
        item.setName(cell.feature);
        item.need<Button>("btn_icon").onClick([feature = cell.feature] { Features::open(feature); });
        bool isLocked = !Features::isUnlocked(cell.feature);
        // A locked feature is dimmed but can still be tapped, and `Features::open` is called for
        // it just the same.
        item.need("lock").setVisible(isLocked);
        dimIcon(item, isLocked);
    }
    spreadBoardItems(row);
}

// Makes new configs at each call. Their order must stay the same between calls, since `isTrue`
// compares them pair by pair with the entries shown.
std::vector<std::shared_ptr<Theme_Board_BaseConfig>> ThemeBoard::dueEntries()
{
    std::vector<std::shared_ptr<Theme_Board_BaseConfig>> configs{
        ClassRegistry::create<Theme_Board_BaseConfig>(kLadderEntry)};
    for (const SpinActivity* event : SpinActivity::activityConfigs())
        if (SpinActivity::takesPart(event->key))
            configs.push_back(
                ClassRegistry::create<Theme_Board_BaseConfig>(kEventEntry, {{"activity_name", event->key}}));
    // A class that could not be created gives null, which the callers do not check for.
    std::erase(configs, nullptr);
    return configs;
}

/// Whether a board that is built now would tell the same.
bool ThemeBoard::isTrue() const
{
    auto tellsAsShown = [bet = theme_.getCurBet()](const auto& due, const Entry& shown) {
        return due->getActIcon() == shown.config->getActIcon() && due->getProgress(bet) == shown.progress &&
               due->getNum(bet) == shown.number;
    };
    auto isOver = [](const auto& row) {
        auto* special = dynamic_cast<const ThemeBoardRow*>(row.get());
        return special && !special->isDue();
    };
    // Also false when the number of entries differs, so an event that begins or ends leads to a
    // rebuild.
    return std::ranges::equal(dueEntries(), entries_, tellsAsShown) &&
           std::ranges::none_of(need("panel.rows").children(), isOver);
}

void ThemeBoard::addEntries()
{
    constexpr size_t kPerRow = 3;
    auto configs = dueEntries();
    // Seven configs make rows of three, three and one.
    for (size_t first = 0; first < configs.size(); first += kPerRow) {
        Node& row = addRow(std::make_shared<Node>(), 200);
        for (size_t i = first; i < std::min(first + kPerRow, configs.size()); ++i) addEntry(row, configs[i]);
        spreadBoardItems(row);
    }
}

void ThemeBoard::addEntry(Node& row, const std::shared_ptr<Theme_Board_BaseConfig>& config)
{
    Node& item = addBoardItem(row, "board_item", config->getActIcon(), config->getActName());
    item.need<ProgressBar>("progress_node.progress_content").setRadial(180);
    // A spin closes the board, and from then on no tap may change the bet.
    item.need<Button>("btn_icon").onClick([this, config] {
        if (!isOpen_) return;
        // Read before the tap takes effect, so that the line after it can tell whether the config
        // has raised the bet. A negative progress means that the entry is locked at this bet.
        double bet = theme_.getCurBet();
        config->onClickIcon(theme_, config->getProgress(bet) < 0);
        if (theme_.getCurBet() > bet) floatRaisedBet(config->getActIcon());
    });
    entries_.push_back({config, Handle<Node>(item)});
    config->applyMPExtraTokenUI(itemOf(entries_.back()));
}

void ThemeBoard::addSpecialRows()
{
    // Listeners may keep this function longer than the board lives, hence the Handle. A row that
    // reports no height of its own is given the usual one.
    Value spawn = Value::function([self = Handle<ThemeBoard>(*this)](const Value& node) {
        constexpr float kUsualHeight = 140;
        if (auto row = node.object<Node>(); row && self)
            self->addRow(row, row->height() > 0 ? row->height() : kUsualHeight);
        return Value();
    });
    for (const auto& [event, function] : kSpecialBoardRows)
        EventCenter::pushEvent(event,
                               {{function, spawn},
                                {"actItemConstructParam",
                                 {{"theme_ctl", Value(theme_.shared_from_this())}, {"bVIPLounge", false}}}});
}

// Made anew for each use, because it carries the current bet. The node must still exist, which
// holds as `build` clears entries and rows together.
Theme_Board_BaseConfig::Item ThemeBoard::itemOf(const Entry& entry) const
{
    Node& item = *entry.item;
    return {item, item.need("progress_node"), item.need<Label>("labelNum"), theme_.getCurBet()};
}

void ThemeBoard::showBet(double seconds)
{
    for (Entry& entry : entries_) {
        Theme_Board_BaseConfig::Item item = itemOf(entry);
        // The stored value keeps its sign, so that `isTrue` sees a lock come or go. The bar
        // further down gets at least 0.
        double progress = entry.progress = entry.config->getProgress(item.bet);
        entry.number = entry.config->getNum(item.bet);
        bool isLocked = progress < 0;
        bool wasLocked = std::exchange(entry.isLocked, isLocked);
        // When the board has just been built, the lock is told that its state was the same before,
        // so that a new board does not play a change that nobody caused.
        Theme_Board_BaseConfig::showLock(item.node.need<Skeleton>("bet_lock"), isLocked,
                                         seconds > 0 ? wasLocked : isLocked);
        dimIcon(item.node, isLocked);
        for (const char* light : {"spine_light", "progress_node.progress_sp"})
            item.node.need(light).setVisible(!isLocked);
        item.progress_node.need<ProgressBar>("progress_content").progressTo(seconds, std::max(progress, 0.0));
        item.node.need("label_locked").setVisible(isLocked);
        item.labelNum.setVisible(!isLocked);
        item.labelNum.setText(FONTS::formatByCount4(entry.number, 5, true));
        entry.config->refreshMPExtraTokenUI(item, !isLocked);
    }
}

/// Tells the bet that a tap on a locked entry has chosen, and what it wins.
void ThemeBoard::floatRaisedBet(const std::string& icon)
{
    constexpr float kAbove = 130, kRise = 60;
    constexpr double kShown = 1.6;
    // Quick taps would otherwise pile up tips on top of each other.
    if (Node* before = find("theme_board_tip")) before->removeFromParent();
    Node& tip = add(CreatorUITools::getInstance().createUi("header_footer_v2/style1/ui/theme_board_tip"));
    Node& row = tip.need("item_node.layout_node");
    row.need<Label>("lbl").setText(FONTS::format(theme_.getCurBet(), true));
    Node& win = tip.need("item_node.win_node");
    win.need<Sprite>("icon").setPicture(icon);
    for (Node* line : {&row, &win}) {
        line->component<CreatorLayout>()->setSpacingX(10);
        // Comes after the text and the picture are set, as the layout has to reckon with their
        // final widths.
        line->component<CreatorLayout>()->updateLayout();
    }
    Node& panel = need("panel");
    // Starts above the panel as it is seen: a frame of 1000 at a scale of 0.95 puts the tip at
    // 1080.
    tip.setPosition(0, panel.scale().y * panel.need("bg_frame").height() + kAbove);
    // It rises for the whole 1.6 seconds and fades during the last 0.3 of them.
    tip.run(sequence(together(moveBy(kShown, {0, kRise}), sequence(delay(kShown - 0.3), fadeOut(0.3))),
                     removeSelf()));
}
