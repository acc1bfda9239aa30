/*
 * Draws the harvest board and plays its waterings. The constructor builds the order rows, the
 * field and the can once, and showState fills them from the controller's state. A tap on the can
 * goes through water to the controller's request; playDrop then walks the reply's drops, land
 * updates the crop that each one hits, and pick sends a won crop to its order. The counts in
 * owned_ link the two halves: showCrop writes them and showOrder adds them up, so crops have to be
 * shown before their orders.
 */
#include "src/Systems/Activity/Activities/JoyfulHarvest/JoyfulHarvestMainDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/SpriteBar.h"
#include "src/Systems/Activity/Activities/JoyfulHarvest/JoyfulHarvestConfig.h"
#include "src/Systems/Activity/Activities/JoyfulHarvest/JoyfulHarvestController.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/Systems/Activity/Boards/FeatureBetRow.h"
#include "src/UI/CreatorUITools.h"

namespace {

using namespace HarvestField;

constexpr float kOrderPitch = 88;
constexpr Size kCropPitch{172, 160};
// The array owned_ has 13 slots and is indexed by crop numbers from 1, so more than 12 crops would
// need a larger one.
constexpr int kCropCount = static_cast<int>(kCrops.size());

} // namespace

JoyfulHarvestMainDialog::JoyfulHarvestMainDialog(JoyfulHarvestController& game, const Value& data)
    : GameBoard(game, game.getUiPath("board"), data), game_(game)
{
    addOrders();
    addField();
    addCan();
    FeatureBetRow::addSwitch(stage().need("boost"), game_);
    // Comes after addOrders, because it looks up the rows made there.
    JoyfulHarvestMainDialog::onScreenResize();
}

/// On a low screen the orders stand in pairs, so that the field can grow.
void JoyfulHarvestMainDialog::onScreenResize()
{
    constexpr float kOrderWidth = 712, kFieldGrowth = 1.45f;
    GameBoard::onScreenResize();
    bool isWide = isStageWide();
    // Two columns share the width, and rows may shrink but not grow: a stage 1300 wide gives 650 /
    // 712, about 0.91, while 1424 or more gives 1.
    float scale = isWide ? std::min(1.f, stageWidth() / 2 / kOrderWidth) : 1;
    for (int order = 1; order <= kOrders; ++order) {
        Node& row = orderNode(order);
        float column = static_cast<float>((order - 1) % 2) - 0.5f;
        auto line = static_cast<float>(isWide ? (order - 1) / 2 : order - 1);
        row.setScale(scale);
        row.setPosition(isWide ? column * kOrderWidth * scale : 0, -kOrderPitch * scale * line);
    }
    stage().need("field").setScale(isWide ? kFieldGrowth : 1);
    stage().need("field").setPosition(0, isWide ? 36 : -46);
}

// --- The orders ---

void JoyfulHarvestMainDialog::addOrders()
{
    for (int order = 1; order <= kOrders; ++order) {
        Node& row =
            stage().need("orders").add(CreatorUITools::getInstance().createUi(game_.getUiPath("order")));
        // orderNode finds the row by this name.
        row.setName(format("order_%d", order));
        row.need<Sprite>("badge").setPicture(game_.getPicturePath(format("badge_%d.png", order)));
        row.need<Label>("cows").setText(std::to_string(kCows[static_cast<size_t>(order - 1)]));
    }
}

Node& JoyfulHarvestMainDialog::orderNode(int order) const
{
    return stage().need("orders").need(format("order_%d", order));
}

// Sums the order's crops from owned_, not from the controller's state, so the row agrees with the
// crops as shown. Each order needs a crop with maxOwned above zero, since the sum is a divisor: 3
// owned of 8 put the bar at 37.5.
void JoyfulHarvestMainDialog::showOrder(int order, int games, int progress)
{
    int owned = 0, needed = 0;
    for (int number = 1; number <= kCropCount; ++number) {
        if (crop(number).order != order) continue;
        owned += owned_[static_cast<size_t>(number)];
        needed += crop(number).maxOwned;
    }
    Node& row = orderNode(order);
    row.need<SpriteBar>("bar").setPercentage(100.0 * owned / needed);
    row.need<Label>("count").setText(format("%d/%d", owned, needed));
    row.need<Label>("games").setText(std::to_string(games));
    row.need<SpriteBar>("step").setPercentage(100.0 * progress / kProgressMax);
    row.need("filled").setVisible(owned >= needed);
}

// --- The field ---

void JoyfulHarvestMainDialog::addField()
{
    using namespace JoyfulHarvestConfig;
    // A plain pointer that owns nothing. It is set before the loop because cropNode goes through
    // it.
    field_ = &BoardGrid::fill(stage().need("field"), kRows, kColumns, kCropPitch);
    for (int number = 1; number <= kCropCount; ++number) {
        Node& cell = cropNode(number);
        cell.add(CreatorUITools::getInstance().createUi(game_.getUiPath("crop"))).setName("bed");
        cell.need<Sprite>("bed.fruit").setPicture(game_.getPicturePath(format("crop_%d.png", number)));
        cell.need<Sprite>("bed.tag").setPicture(
            game_.getPicturePath(format("tag_%d.png", crop(number).order)));
    }
}

Node& JoyfulHarvestMainDialog::cropNode(int number) const
{
    constexpr int kColumns = JoyfulHarvestConfig::kColumns;
    // Crops are numbered from 1, row by row, and the grid also counts from 1. Were there 4
    // columns, crop 6 would lie in row 5 / 4 + 1 = 2 and column 5 % 4 + 1 = 2.
    return field_->cell({(number - 1) / kColumns + 1, (number - 1) % kColumns + 1});
}

void JoyfulHarvestMainDialog::showCrop(int number, int owned, int exp)
{
    constexpr float kPlants[] = {0.6f, 0.85f, 1}, kFruits[] = {0.34f, 0.56f, 0.78f};
    const Crop& kind = crop(number);
    bool isDone = owned >= kind.maxOwned;
    // stageOf counts from 1; less one, its result has to be 0, 1 or 2 to index the two size
    // tables.
    auto stage = static_cast<size_t>(JoyfulHarvestConfig::stageOf(kind, exp) - 1);
    Node& bed = cropNode(number).need("bed");
    bed.need("plant").setVisible(!isDone);
    bed.need("plant").setScale(kPlants[stage]);
    bed.need("fruit").setScale(isDone ? 1 : kFruits[stage]);
    bed.need("light").setVisible(isDone);
    bed.need<Label>("count").setText(format("%d/%d", owned, kind.maxOwned));
    owned_[static_cast<size_t>(number)] = owned;
}

// --- The can ---

void JoyfulHarvestMainDialog::addCan()
{
    stage().need<Button>("can.btn").onClick([this] { afterMove([this] { water(); }); });
    stage().need<Button>("multi.btn").onClick([this] {
        // Steps by one up to the last multiplier and then starts again at 1. Were the last one 5,
        // a choice of 4 would become 5, and 5 would become 5 % 5 + 1 = 1.
        game_.setMultiCache(game_.getMultiCache() % kMultipliers.back() + 1);
        BoardKit::playSound("pick");
        showCan();
    });
}

void JoyfulHarvestMainDialog::showCan()
{
    stage().need<Label>("can.caption").setText(game_.checkResumeFeature() ? "PLAY" : "WATER");
    stage().need<Label>("multi.count").setText(format("X%d", game_.getMultiCache()));
}

void JoyfulHarvestMainDialog::showState()
{
    // This loop must come first, as it refreshes the owned_ counts that showOrder reads in the
    // next one.
    for (int number = 1; number <= kCropCount; ++number) {
        Value grown = game_.state()["crops"][number];
        showCrop(number, grown[1].countUpTo(crop(number).maxOwned), grown[2].countUpTo(INT32_MAX));
    }
    for (int order = 1; order <= kOrders; ++order)
        showOrder(order, game_.getFGCount(order), game_.getFGProgress(order));
    showCan();
}

void JoyfulHarvestMainDialog::onIdle()
{
    if (game_.checkResumeFeature()) {
        // A waiting feature is offered by itself just once; without the flag, each further idle
        // moment would open the dialog again. The flag falls when no feature waits, or when the
        // player taps the can.
        if (std::exchange(hasOffered_, true)) return;
        return openOver("RESUME_FEATURE_DIALOG", {}, [this](const Value&) { settle(); });
    }
    hasOffered_ = false;
    if (guide(1, stage().need("can"), "My field is thirsty. Tap the can to water it!")) return;
    // The second hint is held back until crop 11 or crop 12 has been owned at least once.
    if (game_.state()["crops"][11][1].integer() + game_.state()["crops"][12][1].integer() == 0) return;
    if (guide(2, orderNode(kOrders), "Ripe crops fill the orders. A full one wins the level!")) return;
    guide(3, stage().need("multi"), "In a hurry? Use more water at once.");
}

// --- Watering ---

/// With less water than the player has chosen, the rest of it.
void JoyfulHarvestMainDialog::water()
{
    if (isBusy()) return;
    if (game_.checkResumeFeature()) {
        // Lets onIdle open the dialog again, since the player has now asked for it.
        hasOffered_ = false;
        return onIdle();
    }
    // With 3 water and a choice of 5 this gives 3. With none it still gives 1, and beginMove is
    // asked about that. The choice has to be at least 1, or the bounds of the clamp would cross.
    int multi = std::clamp(game_.getWaterCnt(), 1, game_.getMultiCache());
    if (!beginMove(multi)) return;
    Node& can = stage().need("can.btn");
    // A swing still running is dropped. Both turns go to fixed angles, so the can ends upright
    // wherever it was stopped.
    can.stopAll();
    can.run(sequence(eased(ease::sineOut, rotateTo(0.2, 24)), delay(0.5),
                     eased(ease::backOut, rotateTo(0.3, 0))));
    game_.requestWaterCrop(multi, awaitMove([this](const Prize& prize) { playDrop(prize, 1); }));
}

// Launches one drop and calls itself for the next after 0.14 s, so that falls of 0.26 s overlap.
// The first missing entry ends the chain. The move then finishes 0.14 + 0.7 = 0.84 s after the
// last launch, which leaves room for the fall and for pick's flight, together 0.71 s.
void JoyfulHarvestMainDialog::playDrop(const Prize& prize, int number)
{
    constexpr double kBetween = 0.14, kFall = 0.26, kLast = 0.7;
    constexpr float kHeight = 150;
    Value drop = prize.reply()["drops"][number];
    if (!drop) {
        run(sequence(delay(kLast), call([this, prize] { finishMove(prize, stage().need("can")); })));
        return;
    }
    auto crop = drop["crop"].place(kCropCount);
    // An entry without a usable crop is passed over at once, so that it does not break the chain.
    if (!crop) return playDrop(prize, number + 1);
    // The field has its own position and scale, so the crop's place is converted through world
    // coordinates into those of the stage.
    Vec2 at = stage().fromWorld(cropNode(*crop).toWorld({0, 0}));
    Node& flier = stage().need("flying").add(std::make_shared<Sprite>(game_.getPicturePath("drop.png")));
    flier.setPosition(at + Vec2{0, kHeight});
    flier.run(sequence(eased(ease::sineIn, moveTo(kFall, at)),
                       call([this, drop, crop] { land(*crop, drop); }), removeSelf()));
    run(sequence(delay(kBetween), call([this, prize, number] { playDrop(prize, number + 1); })));
}

// The drop carries the totals to show, not increments. They are stored by showCrop before pick
// starts, so the order row counts this crop when the flier arrives.
void JoyfulHarvestMainDialog::land(int number, const Value& drop)
{
    showCrop(number, drop["owned"].countUpTo(crop(number).maxOwned), drop["exp"].countUpTo(INT32_MAX));
    BoardKit::pulse(cropNode(number).need("bed"));
    BoardKit::playSound("step");
    if (drop.has("win")) pick(number, drop);
}

void JoyfulHarvestMainDialog::pick(int number, const Value& drop)
{
    int order = crop(number).order;
    BoardKit::playSound("win");
    BoardKit::showGain(cropNode(number), {0, 40}, drop["win"].number());
    // The callback below keeps this reference, which relies on the order rows staying in place for
    // the whole flight.
    Node& badge = orderNode(order).need("badge");
    Node& flier = stage().need("flying").add(
        std::make_shared<Sprite>(game_.getPicturePath(format("crop_%d.png", number))));
    BoardKit::fitInto(flier, 80).setPosition(stage().fromWorld(cropNode(number).toWorld({0, 20})));
    // The order's row changes when the crop reaches the badge, not when the drop lands. Games and
    // progress come from this drop, while the owned count is whatever owned_ holds by then.
    flier.run(sequence(jumpTo(0.45, stage().fromWorld(badge.worldCenter()), 100, 1),
                       call([this, order, drop, &badge] {
                           BoardKit::pulse(badge);
                           showOrder(order, static_cast<int>(drop["fg_num"][1].integer()),
                                     static_cast<int>(drop["fg_num"][2].integer()));
                       }),
                       removeSelf()));
}
