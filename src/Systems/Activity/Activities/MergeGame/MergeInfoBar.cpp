/*
 * Fills the bar in one pass, started by show(): kindOf() sorts the situation into a kind, from
 * which the title, the line and the buttons follow. Buttons are made anew each time and hand the
 * choice to the callbacks in `actions_`; the bar itself changes nothing on the board. placeLine()
 * runs last, since the room for the line depends on whether there are buttons. setTall() changes
 * the layout that the next show() uses.
 */
#include "src/Systems/Activity/Activities/MergeGame/MergeInfoBar.h"

#include "engine/core/Text.h"
#include "src/Common/Counted.h"
#include "src/Common/FONTS.h"
#include "src/UI/UICommonButton.h"

#include <algorithm>

MergeInfoBar::MergeInfoBar(Node& bar, MergeController& game, Actions actions)
    : bar_(bar), game_(game), actions_(std::move(actions))
{
    bar.need<Button>("btn_details").onClick([this] {
        // `value_` is read at the click, so the dialog tells of what the bar showed last.
        game_.openDialogByKey("DETAILS_DIALOG", {{"value", value_}});
    });
}

MergeInfoBar::Kind MergeInfoBar::kindOf(std::optional<Place> selected) const
{
    const MergeFood* food = selected ? game_.board.foodAt(*selected) : nullptr;
    // A selected cell without a thing counts as no selection. A sale that can be undone goes
    // before all other advice.
    if (!food && !game_.state()["last_sale"].empty()) return Kind::UndoSell;
    if (!food) {
        const MergeOrders& orders = game_.orders;
        // The second list is asked only if the first has nothing. With neither, it depends on the
        // room for a bag whether the player is sent to the bags or told that the board is full.
        if (orders.getAutoMergeList() || orders.getAutoMergeFallbackList()) return Kind::Unselect;
        return game_.hasRoomForBag() ? Kind::NothingToMerge : Kind::Stuck;
    }
    // The state goes before the type: a coin in a bubble has to be freed before it can be
    // collected, so it must not get as far as the types.
    if (MergeMap::isInBubble(food->value)) return Kind::Bubble;
    if (MergeMap::isDimmed(food->value)) return Kind::Lock;
    int type = MergeMap::typeOf(food->value);
    // Types above the pot are the wild ones; the tests below rely on their being gone.
    if (type > MergeMap::kPot) return Kind::SelectWild;
    return type == MergeMap::kCoins ? Kind::Coins : type == MergeMap::kPot ? Kind::Pot : Kind::Normal;
}

std::string MergeInfoBar::lineOf(Kind kind, int value) const
{
    // Without a selection the value is 0, and the kinds that occur then use neither number.
    int level = MergeMap::levelOf(value), top = MergeMap::topLevel(MergeMap::typeOf(value));
    switch (kind) {
    case Kind::Unselect:
        return "Drag two matching things together.";
    case Kind::NothingToMerge:
        return "Tap a bag to fill the board.";
    case Kind::Stuck:
        // The advice goes from best to last resort: finish an order, then merge, then sell. A
        // merge may still be possible here, because this kind only means that the two lists for
        // automatic merging were empty.
        if (std::ranges::any_of(game_.orders.all(), &MergeOrders::Order::isReady))
            return format("Tap the %s that is ready.", game_.edition.order);
        return game_.board.canMergeAny() ? "Drag a thing onto one that it fits."
                                         : "Sell something to make room.";
    case Kind::UndoSell:
        return "You can take the last sale back.";
    case Kind::SelectWild:
        return value == MergeMap::kJuniorWild ? "Raises levels 1 to 3." : "Raises levels 4 to 6.";
    case Kind::Lock:
        return format("Merge one of level %d into it.", level);
    case Kind::Bubble:
        return "It bursts when the time is up!";
    case Kind::Coins:
    case Kind::Pot:
        return level < top ? "Merge it for a bigger prize." : "The biggest prize!";
    case Kind::Normal:
        break;
    }
    // Level 3 of a type that ends at 8 reads "Level 3 of 8".
    return format(level < top ? "Level %d of %d" : "Top level!", level, top);
}

void MergeInfoBar::show(std::optional<Place> selected)
{
    Kind kind = kindOf(selected);
    // 0 stands for no thing, and then the title is taken from the kind instead of the thing's
    // name.
    value_ = selected && game_.board.foodAt(*selected) ? game_.board.foodAt(*selected)->value : 0;
    std::string title = kind == Kind::Unselect         ? "MERGE!"
                        : kind == Kind::NothingToMerge ? "NEW THINGS!"
                        : kind == Kind::Stuck          ? "BOARD FULL!"
                        : kind == Kind::UndoSell       ? "SOLD"
                                                       : "";
    bar_.need<Label>("title").setText(value_ > 0 ? game_.getFoodName(value_) : title);
    bar_.need<Label>("line").setText(lineOf(kind, value_));
    bar_.need("btn_details").setVisible(value_ > 0 && game_.hasDialog("DETAILS_DIALOG"));
    // The old buttons must go before new ones are added, and placeLine() takes an empty holder as
    // a sign that there is nothing to choose.
    for (const char* holder : {"main_node", "other_node"}) bar_.need(holder).removeAllChildren();
    // The default place is never acted on: the buttons that appear without a thing call actions
    // that take no place.
    showChoices(kind, selected.value_or(Place{}), value_);
    placeLine();
}

/// Where nothing can be chosen, the line has the room of the buttons.
void MergeInfoBar::placeLine()
{
    bool isAlone = bar_.need("main_node").children().empty() && bar_.need("other_node").children().empty();
    bool isLarge = isAlone || isTall_;
    auto& line = bar_.need<Label>("line");
    line.setFontSize(isLarge ? 30 : 22);
    line.setLineHeight(isLarge ? 34 : 26);
    line.setBox({340, isLarge ? 0.f : 32.f});
    // In a low bar the buttons are at -34, so a line above them is small and at 16; alone it is
    // larger and moves down to -18. A tall bar has room for the large line at 54 either way.
    line.setPosition(0, isTall_ ? 54 : isAlone ? -18 : 16);
}

void MergeInfoBar::setTall(bool isTall)
{
    isTall_ = isTall;
    float top = isTall ? 122 : 46;
    bar_.need("title").setPosition(0, top);
    bar_.need("btn_details").setPosition(158, top);
    bar_.need("main_node").setPosition(0, isTall ? -26 : -34);
    // Tall, the holders are 86 apart, one above the other. Low, they share one spot, and the
    // buttons are kept apart by their own x.
    bar_.need("other_node").setPosition(0, isTall ? -112 : -34);
}

void MergeInfoBar::showChoices(Kind kind, Place place, int value)
{
    // Each button keeps the place it was made for, whatever is selected later.
    auto sell = [this, place](MergeController::Way way) {
        return [this, place, way] { actions_.sell(way, place); };
    };
    // `way` is kept as a bare pointer, so it has to be a literal or something else that outlives
    // the button.
    auto spend = [this, place](const char* way) {
        return [this, place, way] { actions_.spendChips(way, place); };
    };
    bool canSplit = MergeMap::canSplit(value);
    double price = game_.getSellCoins(value);
    switch (kind) {
    case Kind::Normal:
        // A single button stands in the middle; with a second one they stand at -86 and 86.
        // Without a price above 0 the caption leaves the number out.
        addButton("main_node", "green", canSplit ? -86 : 0,
                  {price > 0 ? "SELL " + FONTS::formatByCount4(price, 4, true) : "SELL",
                   sell(MergeController::Way::Sell)});
        if (canSplit)
            addButton("other_node", "blue", 86,
                      {format("SPLIT: %d CHIP", MergeMap::kSplitChips), spend("split")});
        break;
    case Kind::Coins:
    case Kind::Pot:
        addButton("main_node", "green", 0,
                  {kind == Kind::Pot ? "OPEN" : "COLLECT", sell(MergeController::Way::Collect)});
        break;
    case Kind::Bubble:
        addButton("main_node", "green", 0,
                  {counted("FREE IT: {} CHIP(S)", MergeMap::bubbleChips(value, game_.getTokenPerConsume())),
                   spend("bubble")});
        break;
    case Kind::UndoSell:
        // Continues into the next case, so that merging is offered beside the undo. In an edition
        // without that help, the undo is alone and in the middle.
        addButton("other_node", "violet", game_.edition.helpsToMerge ? -86 : 0, {"UNDO", actions_.undoSale});
        [[fallthrough]];
    case Kind::Unselect:
        if (game_.edition.helpsToMerge)
            addButton("main_node", "green", kind == Kind::UndoSell ? 86 : 0,
                      {"MERGE FOR ME", actions_.autoMerge});
        break;
    // No buttons here, which lets placeLine() give the advice the whole room.
    case Kind::NothingToMerge:
    case Kind::Stuck:
    case Kind::SelectWild:
    case Kind::Lock:
        break;
    }
}

void MergeInfoBar::addButton(const char* holder, const char* colour, float x, const Choice& choice) const
{
    // In a tall bar `x` is ignored, as the holders are already apart there.
    UICommonButton::create(bar_.need(holder), {.label_str = choice.caption,
                                               .touchFunc = choice.chosen,
                                               .btn_size = isTall_ ? 0.9 : 0.58,
                                               .btn_color = colour,
                                               .btn_pos = {isTall_ ? 0 : x, 0},
                                               .isCommonSpine = false});
}
