/*
 * Shows a long map of stops, moves the hero along it and lets the player collect what the stops
 * hold. The constructor builds road, scenery and button once; showState then redraws the stops,
 * the panel and the button's caption from the state. At rest, onIdle first walks the hero to the
 * level that spins have reached and then offers free games that wait. The button does the most
 * urgent thing first, in the same order that chooses its caption. While isWalking_ is set, redraws
 * leave the hero alone and onIdle starts nothing.
 */
#include "src/Systems/Activity/Activities/FeatureRoad/FeatureRoadBoard.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Screen.h"
#include "engine/widgets/Gauge.h"
#include "src/Systems/Activity/Activities/FeatureRoad/FeatureRoadController.h"
#include "src/Systems/Activity/Boards/BoardRoad.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/ActionTools.h"
#include "src/UI/UICommonButton.h"

namespace {

using FeatureRoads::kStops;

constexpr float kPadSide = 124;
/// From the middle of the map's width, and from the middle of the road's height.
constexpr Vec2 NormalPosition[kStops] = {
    {42, -2967},  {-200, -2619}, {45, -2550}, {221, -2390}, {125, -1950}, {-145, -1880}, {107, -1583},
    {133, -1284}, {-108, -801},  {177, -774}, {140, -500},  {-140, -318}, {-33, -88},    {168, 315},
    {-52, 343},   {-7, 546},     {195, 696},  {139, 883},   {-42, 1021},  {-152, 1427},  {182, 1453},
    {-32, 1716},  {219, 1960},   {-32, 2222}, {212, 2465},  {-5, 2900}};
constexpr Size kMap{720, 6300};
constexpr float kRoadMiddle = 3120;

// Moves the stops to the map's own coordinates: the first, {42, -2967}, comes to {402, 153}, and
// the last listed, {-5, 2900}, to {355, 6020}, both within the map.
std::vector<Vec2> placesOfStops()
{
    std::vector<Vec2> places;
    for (Vec2 stop : NormalPosition) places.push_back(stop + Vec2{kMap.width / 2, kRoadMiddle});
    return places;
}

} // namespace

FeatureRoadBoard::FeatureRoadBoard(FeatureRoadController& game, const Value& data)
    : GameBoard(game, "game_boards/ui/road", data), game_(game)
{
    root().need("top.time").setPosition(0, root().need("top.time").y());
    // The road comes first: the scenery looks for room among its children, and arrange sizes it.
    addRoad();
    addScenery();
    button_ =
        &UICommonButton::create(stage().need("panel.button_node"),
                                {.label_str = "SPIN", .touchFunc = [this] { doNextThing(); }, .btn_size = 2});
    arrange();
}

Node& FeatureRoadBoard::addPicture(Node& parent, const std::string& name, float side) const
{
    return BoardKit::fitInto(parent.add(std::make_shared<Sprite>(game_.getPicturePath(name))), side);
}

// --- The map ---

void FeatureRoadBoard::addRoad()
{
    constexpr float kStone = 44, kGap = 62; // from stone to stone, and from a stop to the first
    std::vector<Vec2> places = placesOfStops();
    road_ = &stage().need("road").add(
        std::make_shared<BoardRoad>(Size{kMap.width, GameBoard::kStage.height}, kMap, places));
    // The stones are centred between two stops. A way of 200 has (200 - 124) / 44, cut to 1, plus
    // 1 = 2 stones, at 78 and 122. Stops less than 124 apart get a single stone in the middle, and
    // very close ones none.
    for (size_t i = 1; i < places.size(); ++i) {
        Vec2 way = places[i] - places[i - 1];
        float length = way.length();
        auto stones = static_cast<int>((length - 2 * kGap) / kStone) + 1;
        for (int stone = 0; stone < stones; ++stone) {
            float at = length / 2 + kStone * (static_cast<float>(stone) - static_cast<float>(stones - 1) / 2);
            // The order of -1 puts the stones beneath the stops.
            auto& sprite =
                road_->content().add(std::make_shared<Sprite>(game_.getPicturePath("stone.png")), -1);
            sprite.setPosition(places[i - 1] + way * (at / length));
        }
    }
    road_->onMoved([this] { fadeAtTop(); });
    addPicture(road_->piece(), "hero.png", 120).setPosition(0, 96); // the stop stays in sight
}

/// What comes near the frame's top fades, so that nothing is cut in two.
void FeatureRoadBoard::fadeAtTop()
{
    constexpr float kGone = 50, kWhole = 110; // below the view's upper edge
    // The view's upper edge in the map's coordinates. A node 80 below it gets (80 - 50) / 60 = 0.5
    // and so an opacity of 127; from 110 down it is whole, and within 50 it is gone.
    float edge = road_->content().height() - road_->offset();
    for (const auto& node : road_->content().children()) {
        float share = std::clamp((edge - node->y() - kGone) / (kWhole - kGone), 0.0f, 1.0f);
        node->setOpacity(static_cast<int>(255 * share));
    }
}

/// Beside the stops at the road's bends, where there is room.
void FeatureRoadBoard::addScenery()
{
    constexpr float kFromMiddle = 280, kRoom = 215;
    int number = 0;
    // Tries both sides, at 80 and 640 across, every 40 up the map.
    for (float y = 120; y < kMap.height; y += 40)
        for (float side : {-1.f, 1.f}) {
            Vec2 at{kMap.width / 2 + side * kFromMiddle, y};
            // The children include the stones and the scenery placed so far, so the pictures also
            // keep this distance from each other.
            auto isNear = [at, kRoom = kRoom](const std::shared_ptr<Node>& node) {
                return (node->position() - at).length() < kRoom;
            };
            if (std::ranges::any_of(road_->content().children(), isNear)) continue;
            // The number rises only for a picture that is placed, so the three kinds take turns
            // however many spots are skipped.
            addPicture(road_->content(), format("scenery_%d.png", ++number % 3 + 1), 110).setPosition(at);
        }
}

void FeatureRoadBoard::onScreenResize()
{
    GameBoard::onScreenResize();
    // A resize can come before addRoad has run, and arrange needs the road.
    if (road_) arrange();
}

/// The map takes all the room between the frame's top and the panel.
void FeatureRoadBoard::arrange()
{
    constexpr float kPanel = 170;
    // The top frame is scaled, so its height of 232 has to be scaled along with it.
    float height = Screen::height(), top = 232 * root().need("top").scale().y;
    // Sets its own place and scale for the stage, so arrange must run after GameBoard's resize and
    // not before it.
    root().need("stage").setPosition(0, 0);
    root().need("stage").setScale(1);
    // Centres the road in what is left. With a height of 1280 and an unscaled top it stands at -31
    // and is 878 high, from -470 to 408: 170 above the lower edge and 232 below the upper one.
    stage().need("road").setPosition(0, (kPanel - top) / 2);
    stage().need("panel").setPosition(0, (kPanel - height) / 2);
    road_->setSize({kMap.width, height - top - kPanel});
    // The new height moves the view's upper edge, so the fading is worked out again.
    fadeAtTop();
}

void FeatureRoadBoard::showStop(int stop)
{
    // Stops count from 1, the road's places from 0.
    Node& place = road_->place(stop - 1);
    place.removeAllChildren();
    bool isDue = game_.isReached(stop) && !game_.isCollected(stop);
    if (isDue) ActionTools::respirationNode(addPicture(place, "light.png", 250));
    int board = game_.getRoadIndexToFBIndex(stop);
    if (board > 0 && !game_.isCollected(stop)) // whose games have been played is a stop like any other
        place.add(game_.getFBRoadNode(board));
    else
        showPrize(stop, place);
    if (game_.isCollected(stop)) {
        auto& tick = place.add(std::make_shared<Sprite>("game_boards/nopack/tick.png"));
        tick.setPosition(34, -30);
    }
    // A stop takes taps only while its prize is due. The button is larger than the pad, and the
    // next redraw removes it with the rest of the stop.
    if (!isDue) return;
    auto& button = place.add(std::make_shared<Button>());
    button.setName("btn");
    button.setSize({150, 150});
    button.onClick([this, stop] { collectStop(stop); });
}

void FeatureRoadBoard::showPrize(int stop, Node& place)
{
    addPicture(place, game_.isReached(stop) ? "pad.png" : "pad_ahead.png", kPadSide);
    // A collected stop keeps its pad, and showStop puts the tick on it.
    if (game_.isCollected(stop)) return;
    Node& prize = place.add(std::make_shared<Node>());
    prize.setName("prize");
    prize.setPosition(0, 16);
    CommonRewardLayout::fill(prize, Rewards::described(game_.state()["prize_list"][stop]),
                             {.cell = {.size = 104}, .maxWidth = 110});
}

// --- What to do ---

void FeatureRoadBoard::showState()
{
    for (int stop = 1; stop <= kStops; ++stop) showStop(stop);
    // walkOn stores the new stop before the hero sets out, so standing him there during the walk
    // would make him jump to its end.
    if (!isWalking_) road_->standAt(game_.getSeenStop() - 1);
    Node& panel = stage().need("panel");
    bool isAtTheEnd = game_.getCurLevel() >= kStops;
    panel.need<Gauge>("bar").setPercentage(isAtTheEnd ? 100 : game_.getTokenProgress());
    // Names the stop ahead: at level 4 with 30 percent it reads "STOP 5: 30%".
    panel.need<Label>("percent").setText(
        isAtTheEnd ? "" : format("STOP %d: %d%%", game_.getCurLevel() + 1, game_.getTokenProgress()));
    panel.need<Label>("text").setText(
        isAtTheEnd ? "You are at the end of the road!"
                   : format("Free games at stop %d", game_.getFBIndexToRoadIndex(game_.getShowFbIndex())));
    // Each later line overrules the ones above, so the most urgent comes last. doNextThing checks
    // the same conditions from the other end; the two must change together, or the button would do
    // something other than it says.
    const char* caption = "SPIN";
    if (game_.isRoadDone()) caption = "NEW ROAD";
    if (game_.checkResumeFeature()) caption = "PLAY";
    if (game_.getDuePrizeCount() > 0) caption = "COLLECT";
    button_->setCaption(caption);
}

void FeatureRoadBoard::onIdle()
{
    if (isWalking_) return;
    if (game_.getSeenStop() < game_.getCurLevel()) return walkOn();
    // The games are offered once by themselves. Closing their dialog settles the board, and
    // without the flag that would open it again at once. The flag drops when no games wait, so the
    // next ones are offered again.
    if (!game_.checkResumeFeature())
        hasOffered_ = false;
    else if (!std::exchange(hasOffered_, true))
        playGames();
}

/// Along the stops that spins have reached since the player was here.
void FeatureRoadBoard::walkOn()
{
    isWalking_ = true;
    // If a move is under way when the hero arrives, settling is left to that move.
    auto arrived = [this] {
        isWalking_ = false;
        if (!isBusy()) settle();
    };
    // Has to be worked out before setSeenStop, which would make the difference 0. From stop 3 to
    // level 5 it is 2 steps.
    int steps = game_.getCurLevel() - game_.getSeenStop();
    game_.setSeenStop(game_.getCurLevel());
    road_->walk(steps, arrived);
}

void FeatureRoadBoard::doNextThing()
{
    if (isBusy()) return;
    if (game_.getDuePrizeCount() > 0) return collectAll();
    if (game_.checkResumeFeature()) return playGames();
    if (game_.isRoadDone()) return layNewRoad();
    goToReels();
}

void FeatureRoadBoard::collectStop(int stop)
{
    if (isBusy()) return;
    // A stop with games has no prize to collect here; it leads to the games instead.
    if (game_.getRoadIndexToFBIndex(stop) > 0) return playGames();
    if (!beginMove(0)) return;
    Node& place = road_->place(stop - 1);
    BoardKit::pulse(place);
    game_.requestCollectReward(game_.AsWon, stop, awaitMove([this, &place](const Prize& prize) {
                                   BoardKit::playSound("win");
                                   finishMove(prize, place);
                               }));
}

void FeatureRoadBoard::collectAll()
{
    if (!beginMove(0)) return;
    // The 0 in place of a stop's number asks for all that are due.
    game_.requestCollectReward(game_.AsWon, 0, awaitMove([this](const Prize& prize) {
                                   // The prizes are shown in a dialog on top, so the move ends
                                   // with settle when that closes and not with finishMove.
                                   openOver("COLLECT_LEVEL_DIALOG",
                                            {{"prize", PrizeParcel::wrap(prize)}, {"title", "ROAD PRIZES!"}},
                                            [this](const Value&) { settle(); });
                               }));
}

void FeatureRoadBoard::playGames()
{
    openOver("RESUME_FEATURE_DIALOG", {}, [this](const Value&) { settle(); });
}

void FeatureRoadBoard::layNewRoad()
{
    if (!beginMove(0)) return;
    // The board may be closed before the answer comes. The handle tells whether it still exists,
    // and settle is called only then.
    auto answered = [self = Handle<Node>(*this), this] {
        if (self) settle();
    };
    game_.requestResetAct({answered, answered});
}
