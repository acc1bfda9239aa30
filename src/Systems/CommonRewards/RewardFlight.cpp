/*
 * Sends pictures of rewards across the screen and tells callers how long that takes.
 * playCommonCollectPrizesAni looks up the cell of each reward and lets flyReward choose the way by
 * the reward's row in RewardKinds: coins and chips go through the header, event items to a purse
 * or the sidebar, and much of the rest through flyPicture. This path leaves the balances alone,
 * while flyCoinsOnButton and commonShowRewards also change those of the User.
 */
#include "src/Systems/CommonRewards/RewardFlight.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/text/Label.h"
#include "rules/HolidayShop/HolidayShopRows.h"
#include "rules/Pass/HolidayPassRows.h"
#include "src/Common/FONTS.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/User.h"
#include "src/Ports/Collection.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/ChargeBonus/ChargeBonusController.h"
#include "src/Systems/CommonRewards/RewardKinds.h"
#include "src/Systems/Quest/QuestSkips.h"
#include "src/UI/FlightPath.h"
#include "src/UI/Popup/CreatorNode.h"
#include "src/UI/Popup/OnScreen.h"

#include <algorithm>

namespace {

Vec2 anchorOf(const Node& node)
{
    return node.parent() ? node.parent()->toWorld(node.position()) : Vec2{};
}

double flyCoins(const Node& from, double coins, Node& flyNode)
{
    User& user = User::getInstance();
    auto header = user.header();
    // Without a header nothing flies and the time is 0, but the coins are still added below.
    double seconds = header ? header->flyCoins(anchorOf(from), flyNode) : 0;
    user.addCoins(coins, true);
    return seconds;
}

double flyChips(const Node& from, Node& flyNode)
{
    auto header = User::getInstance().header();
    return header ? header->flyChips(anchorOf(from), flyNode) : 0;
}

/// A reward's picture that swells and then flies to a place in the world, or rises and fades without one.
double flyPicture(const Reward& reward, const Node& from, std::optional<Vec2> to, const Once<>& arrived = {})
{
    constexpr double kSwell = 0.2, kWay = 0.7;
    constexpr float kSide = 120, kRise = 160;
    auto& picture = Stage::shared().overlay().add(std::make_shared<Sprite>(reward.picture()));
    OnScreen::on(Layer::Win, picture);
    // Fits the longer side to 120: a picture of 240 by 160 gets a scale of 0.5, starts at 0.35,
    // swells to 0.5 and lands at 0.25.
    float scale = kSide / std::max({picture.width(), picture.height(), 1.0f});
    Vec2 start = from.worldCenter();
    Jukebox::playMusic("prize_fly");
    picture.setPosition(start);
    picture.setScale(scale * 0.7f);
    Action way = to ? together(FlightPath::flatArc(start, *to).move(kWay), scaleTo(kWay, scale / 2))
                    : together(moveBy(kWay, {0, kRise}), fadeOut(kWay));
    // Takes 0.2 + 0.7 = 0.9 seconds, as returned. The callback runs before the picture removes
    // itself, whether it flew to a place or only faded.
    picture.run(
        sequence(eased(ease::backOut, scaleTo(kSwell, scale)), std::move(way), call(arrived), removeSelf()));
    return kSwell + kWay;
}

/// Null outside of dialogs.
const Node* windowOf(const Node& node)
{
    const Node* window = &node;
    while (window && !dynamic_cast<const CreatorNode*>(window)) window = window->parent();
    return window;
}

bool reads(const Node& node, const std::string& text)
{
    auto* label = dynamic_cast<const Label*>(&node);
    // A hidden node ends the search in its branch, so text below it does not count as shown.
    return node.isVisible() &&
           ((label && label->text() == text) ||
            std::ranges::any_of(node.children(), [&text](const auto& child) { return reads(*child, text); }));
}

/// Names an amount that neither a cell nor the window shows, not even in short.
void raiseAmount(const Reward& reward, const Node& from)
{
    std::string amount = FONTS::format(reward.amount, true);
    std::string gain = "+" + FONTS::format(reward.amount, false, false, 3);
    const Node* window = windowOf(from);
    if (window && (reads(*window, amount) || reads(*window, gain))) return;
    auto& label =
        Stage::shared().overlay().add(std::make_shared<Label>("commonfonts/commonCoins.fnt", 56.f), 1);
    label.setName("raised_amount");
    OnScreen::on(Layer::Win, label);
    label.setText("+" + amount);
    // Keeps the whole text on the screen: its centre stays half its width plus 8 away from either
    // edge, so a text 184 wide is never centred further left than 100.
    float margin = label.textSize().width / 2 + 8;
    Vec2 start = from.worldCenter();
    label.setPosition(std::min(std::max(start.x, margin), Screen::width() - margin), start.y + 60);
    label.run(sequence(eased(ease::backOut, moveBy(0.4, {0, 70})), delay(0.8), fadeOut(0.3), removeSelf()));
}

/// Packs fly only while the collection is locked. Afterwards the reward chain opens them.
double flyPacks(const Reward& reward, Node& cell)
{
    // Wild cards share the Packs flight in the table but stop here, and count as no time.
    if (reward.kind != RewardKind::CardPack || Ports::Collection::isUnlock()) return 0;
    int kind = reward.variant == "2" ? 2 : 1;
    double seconds = Ports::Collection::handleCollection(ActivitySidebarController::getFlyLayer(),
                                                         {{kind, cell, reward.amount}});
    // The collection may report no flight; then the picture rises from the cell instead.
    return seconds > 0 ? seconds : flyPicture(reward, cell, {});
}

const Node* purseIn(const Node& node, const std::string& event)
{
    // Depth first, the node itself before its children, so the outermost purse on a branch is
    // taken.
    if (node.marks()[RewardFlight::kPurseOf] == event) return &node;
    for (const auto& child : node.children())
        if (const Node* purse = purseIn(*child, event)) return purse;
    return nullptr;
}

/// 0 when the event has neither a purse in this window nor an icon.
double flyToEvent(const Reward& reward, Node& cell, int activityId)
{
    std::string event = RewardFlight::eventOf(reward);
    // The event that a reward names itself goes before the caller's id, which serves items without
    // one.
    if (event.empty()) event = ActivityQueries::getActivityName(activityId);
    const Node* window = windowOf(cell);
    if (const Node* purse = window ? purseIn(*window, event) : nullptr)
        return flyPicture(reward, cell, purse->worldCenter());
    double seconds =
        ActivitySidebarController::getInstance().fly(event, reward.amount, {cell, reward.picture()});
    if (seconds > 0) Jukebox::playMusic("prize_fly");
    return seconds;
}

double flyReward(const Reward& reward, Node& cell, int activityId)
{
    using enum RewardKinds::Flight;
    Node& sky = Stage::shared().overlay();
    auto header = User::getInstance().header();
    switch (RewardKinds::of(reward.kind).flight) {
    case Coins:
        // Asks the header directly and not through the flyCoins above, which would also credit the
        // coins.
        return header ? header->flyCoins(cell.worldCenter(), sky) : 0;
    case Chips:
        return header ? header->flyChips(cell.worldCenter(), sky) : 0;
    case Packs:
        return flyPacks(reward, cell);
    case Stamps: // the reward chain hands them to StampControl
        // The 0.9 seconds of this picture are not reported, so a caller that waits for the landing
        // does not wait for it.
        flyPicture(reward, cell, {});
        return 0;
    case Skips:
        flyPicture(reward, cell, {});
        return QuestSkips::flyMultipleSkips(reward.amount);
    case Booster:
        return RewardFlight::flyEXPBooster(cell,
                                           [] { ChargeBonusController::getInstance().announceStart(); });
    case ToEvent:
        if (reward.kind == RewardKind::Point) return 0; // the dialogs of long passes have a badge for them
        // A time of 0 means neither purse nor icon, and leads on to the rising picture at the end.
        if (double seconds = flyToEvent(reward, cell, activityId)) return seconds;
        break;
    case Rise:
        break;
    }
    return flyPicture(reward, cell, {});
}

/// The first that runs: nobody has told which one is meant.
template <class Row, size_t count>
std::string runningOf(const Row (&rows)[count])
{
    for (const Row& row : rows)
        if (ActivityCenterControl::getInstance().canPlay(row.id)) return row.name;
    return "";
}

} // namespace

// Tries the shop's common name first, then a variant that is a number, taken as an activity's id,
// then the running pass. Otherwise the variant must be the name of a configured activity, or the
// reward belongs to none.
std::string RewardFlight::eventOf(const Reward& reward)
{
    using enum RewardKind;
    if (reward.kind != Token && reward.kind != Pass) return "";
    if (reward.variant == "holiday_store") return runningOf(HolidayShopRows::kAll);
    if (double id = 0; parseNumber(reward.variant, id))
        return ActivityQueries::getActivityName(ActivityQueries::idOf(id));
    if (reward.kind == Pass || reward.variant == "holiday_pass") return runningOf(HolidayPassRows::kAll);
    return ActivityQueries::getActivityConfig(reward.variant) ? reward.variant : "";
}

double RewardFlight::playCommonCollectPrizesAni(const Rewards& rewards, Node& source, int activityId)
{
    double longest = 0;
    for (const Reward& reward : rewards) {
        Node* cell = source.findDeep(reward.name());
        if (!cell && reward.kind == RewardKind::Coins) raiseAmount(reward, source);
        // The maximum and not the sum, as all flights start in the same call: 0.9 and 1.4 seconds
        // give 1.4.
        longest = std::max(longest, flyReward(reward, cell ? *cell : source, activityId));
    }
    return longest;
}

double RewardFlight::flyEXPBooster(const Node& cell, const Once<>& arrived)
{
    auto header = User::getInstance().header();
    // A missing position turns the flight into a rise, and the callback still runs at its end.
    return flyPicture({RewardKind::ExpBooster}, cell, header ? header->levelBarPosition() : std::nullopt,
                      arrived);
}

double RewardFlight::flyCoinsOnButton(const Node& button, double coins)
{
    return flyCoins(button, coins, *Stage::shared().scene());
}

double RewardFlight::flyChipsOnButton(const Node& button)
{
    return flyChips(button, *Stage::shared().scene());
}

double RewardFlight::commonShowRewards(const Value& rewards, Node& node, Node* flyNode)
{
    // Only the drawing moves to `flyNode`; the starting points are still looked up below `node`.
    Node& sky = flyNode ? *flyNode : node;
    auto startOf = [&node](const char* child) -> Node& {
        Node* found = node.find(child);
        return found ? *found : node;
    };
    double seconds = 0;
    if (rewards["coins"]) seconds = flyCoins(startOf("coins"), rewards["coins"].toNumber(), sky);
    double chips = rewards["chips"].toNumber();
    if (chips > 0) {
        seconds = flyChips(startOf("chips"), sky) + 1;
        User::getInstance().creditChips(chips, true);
    }
    return seconds;
}
