/*
 * Shows the tower's state and turns taps into moves. A tap on the climb button, a lamp or a sum
 * passes the checks for that move, begins it and sends a request; the answer starts an animation,
 * and the animation's end finishes the move. For lamps and wild pieces the state from before the
 * request is kept, since the later steps compare the reply with it. Whenever the board is idle, it
 * offers a waiting feature, reports a return to an earlier floor, or guides a new player.
 */
#include "src/Systems/Activity/Activities/GenieTreasure/GenieTreasureMainDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/ClipNode.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Common/Counted.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Activity/Activities/GenieTreasure/GenieTreasureConfig.h"
#include "src/Systems/Activity/Activities/GenieTreasure/GenieTreasureController.h"
#include "src/Systems/Activity/Activities/GenieTreasure/GenieTreasureFloor.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/Systems/Activity/Boards/FeatureBetRow.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Banner.h"

namespace {

using namespace GenieTreasureConfig;

// Sums are numbered from 1 across both lists: 1 to 3 are the gems, 4 to 6 the boosters.
constexpr int kGems = 3, kSums = 6; // gems, then boosters
constexpr Vec2 kFloorPlace{GenieTreasureFloor::kSize.width / 2, GenieTreasureFloor::kSize.height / 2};

/// One of the feature's sums: its place in a list of the state, and how many there is room for.
struct Sum {
    std::string list;
    int place, target;

    double countIn(const Value& state) const { return state[list][place].number(); }
    std::string gainField() const { return format("delta_%s_%d", list.c_str(), place); }
};

// Splits a running number into list and place. Number 5 gives (5 - 1) % 3 + 1 = 2, so the second
// booster, whose gain is in the reply as delta_booster_2. Places in the state count from 1 but the
// target arrays from 0, hence the separate index.
Sum sumAt(int number)
{
    int place = (number - 1) % kGems + 1;
    auto kind = static_cast<size_t>(place - 1);
    if (number <= kGems) return {"gem", place, GenieTower::kGemTarget[kind]};
    return {"booster", place, GenieTower::kBoosterTarget[kind]};
}

} // namespace

GenieTreasureMainDialog::GenieTreasureMainDialog(GenieTreasureController& game, const Value& data)
    : GameBoard(game, game.getUiPath("board"), data), game_(game)
{
    // Floors slide in and out of this box, so it clips what lies beyond one floor's size. It must
    // exist before the first floor is added, because addFloor looks it up by name.
    auto& view = stage().need("tower").add(std::make_shared<ClipNode>());
    view.setName("view");
    view.setSize(GenieTreasureFloor::kSize);
    view.clipToBox();
    ActionTools::respirationNode(stage().need("genie"));
    addMap();
    addSums();
    addSpeed();
    stage().need<Button>("climb.btn").onClick([this] { afterMove([this] { climb(); }); });
    FeatureBetRow::addSwitch(stage().need("boost"), game_);
}

// Speed 1 leaves durations as they are and speed 2 halves them. Durations that are not multiplied
// by this stay the same at every speed.
double GenieTreasureMainDialog::pace() const
{
    return 1.0 / game_.getSpeedLevel();
}

// --- What the board shows ---

void GenieTreasureMainDialog::addMap()
{
    constexpr float kPitch = 22;
    for (int level = 1; level <= GenieTower::kTop; ++level) {
        int type = GenieTower::floorAt(level);
        Node& dot = stage().need("map").add(
            std::make_shared<Sprite>(game_.getPicturePath(format("dot_%d.png", type))));
        dot.setName(format("floor_%d", level));
        // Centres the column of dots on the map's origin. With thirty floors the first dot is at
        // 22 * (1 - 15.5) = -319 and the last at 319.
        dot.setPosition(0, kPitch * (static_cast<float>(level) - (GenieTower::kTop + 1) / 2.f));
    }
    // The dots were added after the climber and would otherwise cover it.
    stage().need("map.climber").bringToFront();
}

void GenieTreasureMainDialog::addSums()
{
    sums_ = &BoardGrid::fill(stage().need("sums"), 1, kSums, {112, 120});
    for (int sum = 1; sum <= kSums; ++sum) {
        Node& cell = sums_->cell({1, sum});
        Node& light = cell.add(std::make_shared<Sprite>("game_boards/nopack/current.png"));
        light.setName("light");
        // Relies on the rewards being numbered with the three gems first and the three boosters
        // right after them, in the order of the sums.
        Node& picture =
            cell.add(std::make_shared<Sprite>(game_.getRewardPicture(GenieTower::Gem1 + sum - 1)));
        BoardKit::fitInto(picture, 76).setPosition(0, 14);
        Label& count = BoardKit::addText(cell, "", 26, 90);
        count.setName("count");
        count.setPosition(0, -38);
    }
    // The grid has a single row, so the column is the sum's number.
    sums_->listen({.tapped = [this](BoardGrid::Place place) { chooseWild(place.column); }});
}

void GenieTreasureMainDialog::addSpeed()
{
    auto show = [this] {
        stage().need<Label>("speed.caption").setText(format("X%d", game_.getSpeedLevel()));
    };
    show();
    stage().need<Button>("speed.btn").onClick([this, show] {
        // Goes up by one and from kFastest back to 1.
        game_.setSpeedLevel(game_.getSpeedLevel() % kFastest + 1);
        show();
    });
}

// Only adds a floor and returns it. The caller has to get rid of the old one and point floor_ at
// the new one: showState clears the view first, while moveFloors lets the old floor slide out and
// remove itself. A tap goes through afterMove before it reaches chooseLamp.
GenieTreasureFloor& GenieTreasureMainDialog::addFloor(Vec2 position)
{
    auto& added =
        stage().need("tower.view").add(std::make_shared<GenieTreasureFloor>(game_, [this](int lamp) {
            afterMove([this, lamp] { chooseLamp(lamp); });
        }));
    added.setPosition(position);
    return added;
}

void GenieTreasureMainDialog::showState()
{
    // All floors go, also one that is still sliding, so floor_ has to be set again at once.
    stage().need("tower.view").removeAllChildren();
    floor_ = &addFloor(kFloorPlace);
    stage().need("reveal").setVisible(false);
    stage().need<Label>("floor_name").setText(headline());
    std::string buffs;
    for (const auto& [buff, name] : kBuffs)
        if (double count = game_.getBuff(buff); count > 0)
            buffs += format("%s%s: %.0f", buffs.empty() ? "" : "   ", name, count);
    stage().need<Label>("buffs").setText(buffs);
    showMap();
    showSums();
    showClimbButton();
}

/// What the player has to choose, or else where he is.
std::string GenieTreasureMainDialog::headline() const
{
    if (double gems = game_.getBuff("wild_gem"); gems > 0) return counted("CHOOSE {} GEM(S)", gems);
    if (double boosters = game_.getBuff("wild_booster"); boosters > 0)
        return counted("CHOOSE {} BOOSTER(S)", boosters);
    // While a feature waits, lamps can't be chosen, so the headline names the floor instead.
    if (game_.isPickableFloor() && !game_.checkResumeFeature()) return "PICK A LAMP";
    return game_.isInTower() ? format("FLOOR %d", game_.getLevel()) : "THE LAMP TOWER";
}

// Floors below the player are pale. At the tower's foot the level is 0, for which there is no dot,
// so the climber is hidden and stays where it was.
void GenieTreasureMainDialog::showMap() const
{
    Node& map = stage().need("map");
    for (int level = 1; level <= GenieTower::kTop; ++level)
        map.need(format("floor_%d", level)).setOpacity(level < game_.getLevel() ? 110 : 255);
    map.need("climber").setVisible(game_.isInTower());
    if (Node* floor = map.find(format("floor_%d", game_.getLevel())))
        map.need("climber").setPosition(floor->position());
}

// A count turns green when it reaches its target. The light marks the sums that can be tapped for
// a wild piece; for a gem it depends on wild_gem, for a booster on wild_booster.
void GenieTreasureMainDialog::showSums() const
{
    for (int number = 1; number <= kSums; ++number) {
        Sum sum = sumAt(number);
        Node& cell = sums_->cell({1, number});
        double count = sum.countIn(game_.state());
        cell.need<Label>("count").setText(format("%.0f/%d", count, sum.target));
        cell.need("count").setColor(Color::hex(count >= sum.target ? 0x8CFF9E : 0xFFFFFF));
        cell.need("light").setVisible(game_.getBuff("wild_" + sum.list) > 0);
    }
}

// The captions are tested in the same order as the cases in climb(), so that the button says what
// a tap will do. Change both together.
void GenieTreasureMainDialog::showClimbButton() const
{
    bool hasFeature = game_.checkResumeFeature();
    const char* caption = hasFeature                    ? "PLAY"
                          : game_.hasPendingWild()      ? "CHOOSE"
                          : game_.isPickableFloor()     ? "PICK"
                          : game_.getBuff("replay") > 0 ? "FREE"
                                                        : "CLIMB";
    stage().need<Label>("climb.caption").setText(caption);
    Node& badge = stage().need("climb.feature");
    // This runs again with each showState, so the former jars have to go first.
    badge.removeAllChildren();
    auto jars = hasFeature ? game_.createFGItem() : nullptr;
    if (!jars) return;
    badge.add(jars);
    if (game_.getMultiCache() > 1)
        BoardKit::addText(badge, format("X%d", game_.getMultiCache()), 34, 90).setPosition(0, -40);
}

void GenieTreasureMainDialog::onIdle()
{
    if (game_.checkResumeFeature()) {
        // The exchange marks the feature as offered and tells whether it was before. The dialog
        // therefore opens by itself once; climb() clears the mark to open it again, and so does an
        // idle board without a feature.
        if (std::exchange(hasOffered_, true)) return;
        return openOver("RESUME_FEATURE_DIALOG", {}, [this](const Value&) { settle(); });
    }
    hasOffered_ = false;
    if (game_.hasFeatureFrom()) {
        // Stored before the banner shows, so that the next idle pass does not repeat the message.
        game_.setFeatureFromCache(1);
        Banner::show(format("The vortex has brought you back to floor %d.", game_.getLevel()));
    }
    // A guide that is shown ends the pass, so the steps come one at a time: climb, pick a lamp,
    // look at the sums.
    if (guide(1, stage().need("climb"), "Tap CLIMB! Each staff lifts you to the next floor.")) return;
    if (game_.isPickableFloor() && guide(2, floor_->lamp(2), "Now pick a lamp, and see what it holds."))
        return;
    if (game_.isPicked()) guide(3, *sums_, "Gems and boosters make your free games better.");
}

// --- Climbing ---

void GenieTreasureMainDialog::climb()
{
    // What waits comes before a new climb: first the feature, then wild pieces, then the floor's
    // lamps. For the last two the tap only shows the player where to choose, and no move begins.
    if (isBusy()) return;
    if (game_.checkResumeFeature()) {
        hasOffered_ = false;
        return onIdle();
    }
    if (game_.hasPendingWild() || game_.isPickableFloor()) {
        Banner::show(game_.hasPendingWild() ? "Tap the gems that you want!" : "Tap one of the lamps!");
        return game_.hasPendingWild() ? BoardKit::pulse(*sums_) : floor_->inviteToPick();
    }
    // A free climb costs nothing, any other one staff. Nothing is sent if the move can't begin.
    if (!beginMove(game_.getBuff("replay") > 0 ? 0 : 1)) return;
    BoardKit::pulse(stage().need("climb"));
    game_.requestClimb(awaitMove([this](const Prize& prize) { playClimb(prize); }));
}

// The stored state is already that of the new floor, so level 1 means that the player has just
// entered the tower.
void GenieTreasureMainDialog::playClimb(const Prize& prize)
{
    bool isFirst = game_.getLevel() == 1, isLast = prize.reply().has("delta_feature");
    game_.playMusic(isFirst ? "gameEnter" : "upward");
    moveFloors(1, [this, prize, isLast] {
        floor_->spreadLamps(pace());
        if (prize.reply().has("pass_level_reward")) game_.playMusic("celebrate");
        if (isLast) game_.playMusic("vortexEnter");
        // The move finishes only when the lamps have come to rest. A floor without lamps needs no
        // wait, and one that brings the feature holds for SHOW_DURATION at any speed.
        double wait = isLast                  ? SHOW_DURATION
                      : floor_->find("lamps") ? (LAMP_APPEAR + LAMP_SPREAD) * pace()
                                              : 0;
        run(sequence(delay(wait), call([this, prize] { finishMove(prize, *floor_); })));
    });
}

// Both floors move by the same way, so they stay joined. For direction 1 the way is 700 down: the
// new floor starts at y 1050, 700 above its place, and ends at 350. For -1 it starts 700 below.
// The new floor is built from the stored state, so the reply must be in it before this is called.
void GenieTreasureMainDialog::moveFloors(int direction, std::function<void()> arrived)
{
    Vec2 way{0, -GenieTreasureFloor::kSize.height * static_cast<float>(direction)};
    double seconds = FLY_UP_DURATION * pace();
    floor_->run(sequence(eased(ease::quadInOut, moveBy(seconds, way)), removeSelf()));
    floor_ = &addFloor(kFloorPlace - way);
    floor_->run(sequence(eased(ease::quadInOut, moveBy(seconds, way)), call(std::move(arrived))));
    stage().need<Label>("floor_name").setText(format("FLOOR %d", game_.getLevel()));
    showMap();
}

// --- The lamps ---

void GenieTreasureMainDialog::chooseLamp(int lamp)
{
    // beginMove comes last because it starts the move; the other checks must have passed by then.
    if (isBusy() || !game_.isPickableFloor() || game_.checkResumeFeature() || !beginMove(0)) return;
    game_.playMusic("lampMove");
    BoardKit::pulse(floor_->lamp(lamp));
    // Taken before the request, because the reply changes the stored state. The buffs that held
    // for this choice and the sums before the gain are read from here.
    before_ = game_.getActData();
    game_.requestChoose(lamp, awaitMove([this, lamp](const Prize& prize) { playChoice(prize, lamp); }));
}

// Opens all three lamps, with the unpicked ones pale unless the all_get buff held when the player
// chose. The gains fly off after the reveal has faded in, stayed and faded out, so this delay must
// match the one in showReward.
void GenieTreasureMainDialog::playChoice(const Prize& prize, int picked)
{
    const Value& reply = prize.reply();
    bool opensAll = before_["buff_info"]["all_get"].toNumber() > 0;
    for (int lamp = 1; lamp <= GenieTower::kLamps; ++lamp)
        floor_->openLamp(lamp, static_cast<int>(reply["res_info"][lamp].integer(1)),
                         lamp == picked || opensAll);
    game_.playMusic(format("attackBox%d", reply["pre_type"].countUpTo(2) + 1));
    showReward(prize, static_cast<int>(reply["res_info"][picked].integer(1)));
    run(sequence(delay((FADE_IN + SHOW_DURATION + FADE_OUT) * pace()), call([this, prize] {
                     flyToSums(prize);
                     endChoice(prize);
                 })));
}

void GenieTreasureMainDialog::showReward(const Prize& prize, int reward)
{
    // The table starts at 0 and rewards at 1. The clamp keeps an unknown number within the table.
    const LampReward& shown = LAMP_REWARD_UI[std::clamp(reward, 1, GenieTower::kRewards) - 1];
    Node& reveal = stage().need("reveal");
    std::string name(shown.name), text(shown.text);
    std::ranges::replace(name, '\n', ' ');
    double amount = shown.quantity.empty() ? 0 : prize.reply()[shown.quantity].number();
    // A positive amount in the reply replaces the reward's text and is written larger; otherwise
    // the general text stays.
    if (amount > 0) text = "+" + FONTS::format(amount, false, false, 3);
    reveal.need("text").setScale(amount > 0 ? 1.8f : 1);
    reveal.need<Sprite>("picture").setPicture(game_.getRewardPicture(reward));
    BoardKit::fitInto(reveal.need("picture"), 130);
    reveal.need<Label>("name").setText(name);
    reveal.need<Label>("text").setText(text);
    reveal.setVisible(true);
    reveal.setOpacity(0);
    reveal.run(sequence(fadeIn(FADE_IN * pace()), call([this] { game_.playMusic("genieShow"); }),
                        delay(SHOW_DURATION * pace()), fadeOut(FADE_OUT * pace())));
    bool isDoubled = reward < GenieTower::Replay; // the last two lead to another floor, which they do once
    if (isDoubled && before_["buff_info"]["double"].toNumber() > 0) showDouble();
}

// The mark grows, flies to the picture's corner and removes itself. It has to, because the reveal
// node is used again for the next reward.
void GenieTreasureMainDialog::showDouble() const
{
    Node& mark =
        stage().need("reveal").add(std::make_shared<Sprite>(game_.getRewardPicture(GenieTower::Double)));
    mark.setScale(0);
    Vec2 corner = stage().need("reveal.picture").position() + Vec2{52, -44};
    mark.run(
        sequence(eased(ease::backOut, scaleTo(APPEAR_DURATION * pace(), APPEAR_SCALE)),
                 together(moveTo(FLY_DURATION * pace(), corner), scaleTo(FLY_DURATION * pace(), LAND_SCALE)),
                 delay((FADE_IN + SHOW_DURATION + FADE_OUT) * pace()), removeSelf()));
}

// Sends a picture to each sum that has a gain field in the reply. The counts are redrawn only when
// a picture lands, so the number changes as it arrives.
void GenieTreasureMainDialog::flyToSums(const Prize& prize) const
{
    for (int sum = 1; sum <= kSums; ++sum) {
        if (!prize.reply().has(sumAt(sum).gainField())) continue;
        Node& cell = sums_->cell({1, sum});
        Node& flier = stage().need("flying").add(
            std::make_shared<Sprite>(game_.getRewardPicture(GenieTower::Gem1 + sum - 1)));
        BoardKit::fitInto(flier, 84).setPosition(stage().need("reveal").position());
        flier.run(sequence(jumpTo(0.45, stage().fromWorld(cell.toWorld({})), 60, 1), call([this, &cell] {
                               BoardKit::pulse(cell);
                               showSums();
                           }),
                           removeSelf()));
        game_.playMusic("jarActivate");
    }
}

/// The new state may be that of another floor.
void GenieTreasureMainDialog::endChoice(const Prize& prize)
{
    // Slightly longer than the 0.45 seconds of a picture's flight to the sums, so the move does
    // not finish while one is in the air.
    constexpr double kFlight = 0.5;
    bool hasFeature = prize.reply().has("delta_feature");
    if (hasFeature) game_.playMusic("vortexEnter");
    auto finish = [this, prize] { finishAfterNotice(prize); };
    // The slide to the earlier floor takes the place of the wait.
    if (prize.reply().has("delta_replay")) return moveFloors(-1, finish);
    run(sequence(delay(kFlight), call(finish)));
}

/// Gems and boosters for which there was no room are paid in coins.
void GenieTreasureMainDialog::finishAfterNotice(const Prize& prize)
{
    auto finish = [this, prize](const Value&) { finishMove(prize, stage().need("reveal")); };
    bool isMaxedOut = false;
    for (int number = 1; number <= kSums; ++number) {
        Sum sum = sumAt(number);
        double found = prize.reply()[sum.gainField()].number();
        // Compares with the sums before the move, since the stored ones already include the reply.
        // With a target of 10, 9 before and 2 found give 11 and bring the notice; 1 found gives
        // exactly 10 and does not.
        isMaxedOut |= found > 0 && sum.countIn(before_) + found > sum.target;
    }
    isMaxedOut ? openOver("MAX_OUT_DIALOG", {}, finish) : finish({});
}

// Each tap turns one wild piece into the tapped kind, so two wild gems take two taps. Sum 5 sends
// {0, 1, 0} for the boosters and zeros for the gems.
void GenieTreasureMainDialog::chooseWild(int sum)
{
    bool isGem = sum <= kGems;
    if (isBusy() || game_.getBuff(isGem ? "wild_gem" : "wild_booster") <= 0 || !beginMove(0)) return;
    // The zeros are copied deeply before the choice is set, so that the 1 can't show up in both
    // lists.
    Value chosen = Value::list({0, 0, 0}), none = chosen.deepCopy();
    chosen.set((sum - 1) % kGems + 1, 1);
    before_ = game_.getActData();
    game_.requestWildChoose(isGem ? chosen : none, isGem ? none : chosen,
                            awaitMove([this, sum](const Prize& prize) {
                                BoardKit::pulse(sums_->cell({1, sum}));
                                game_.playMusic("jarActivate");
                                showSums();
                                finishAfterNotice(prize);
                            }));
}
