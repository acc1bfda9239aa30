/*
 * Places the heads of a room's players on the floors of the cake and lets the player's own head
 * jump up. showRoom sorts the leaderboard by floor, trims each crowd to its limit and records its
 * size in crowd_. The own head is placed last from `focus`, because ownStand reads crowd_. climb
 * moves the head that showRoom left in own_, so it does nothing before a room is shown.
 */
#include "src/Systems/Activity/Activities/CakeClimb/CakeHeads.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "rules/CakeClimb/CakeClimbRules.h"
#include "src/Model/User.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityConfig.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityController.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_CakeRoomHistory.h"
#include "src/Systems/CommonUI/Avatar.h"
#include "src/UI/ActionTools.h"

namespace {

namespace Config = Act_5007804_ActivityConfig;

constexpr float kRadians = 3.14159265f / 180;
// The first is a size, the second a factor on the size of the floor's other heads.
constexpr float kPodiumHead = 62, kOwnHead = 1.25f;

/// The front edge of what a stage's players stand on: the plate, and the upper side of each floor.
struct Ledge {
    float y, halfWidth;
};
// Indexed by stage, from the plate at 0 to the top floor, so it needs an entry for every stage up
// to kStages. Heights count from the middle of the picture.
constexpr Ledge kLedges[] = {{-292, 200}, {-184, 186}, {-76, 156}, {32, 126}, {140, 96}, {252, 70}};

/// The podium stands on the top floor.
int floorOf(const Value& focus)
{
    // The podium's stage is folded into the top floor; isOnPodium then tells by the placing who
    // stands higher.
    return std::min(focus["stage"].countUpTo(CakeClimbRules::kPodiumStage), CakeClimbRules::kStages);
}

bool isOnPodium(int floor, int64_t placing)
{
    // The placing alone is not enough: a leader who is still on a lower floor stands there.
    return floor == CakeClimbRules::kStages && placing >= 1 && placing <= 3;
}

} // namespace

CakeHeads::Stand CakeHeads::onStage(int stage, int number, int count)
{
    const auto& [degrees, radius] = Config::arcLayout.at(static_cast<size_t>(stage));
    const Ledge& ledge = kLedges[stage];
    // The heads stand on an arc seen from the front. The scale makes half the arc's chord as wide
    // as the ledge's half.
    float widest = degrees / 2 * kRadians, scale = ledge.halfWidth / (radius * std::sin(widest));
    // Heads keep their diameter plus a gap, measured along the arc, until they no longer fit; then
    // they share the whole arc. With 0.4 radians to each side and 5 heads, the step is at most
    // 0.2, and the outermost stand at the ledge's ends.
    float step = (Config::layoutHeadDiameter + Config::minGap) / radius;
    if (count > 1) step = std::min(step, 2 * widest / static_cast<float>(count - 1));
    // Centres the row: 3 heads get -1, 0 and 1 steps, 4 heads get -1.5, -0.5, 0.5 and 1.5.
    float angle = step * (static_cast<float>(number) - static_cast<float>(count - 1) / 2);
    float size = Config::layoutHeadDiameter * scale * 0.8f;
    // The middle of the arc is on the front edge, and the outer heads stand higher, as if further
    // back.
    Vec2 foot{radius * std::sin(angle) * scale, ledge.y + radius * (1 - std::cos(angle)) * scale};
    return {foot + Vec2{0, size / 2}, size};
}

CakeHeads::Stand CakeHeads::onPodium(int64_t placing)
{
    // First in the middle, second to the left, third to the right. Callers check with isOnPodium
    // that the placing is 1 to 3, since it is used as an index.
    constexpr Vec2 kPlaces[] = {{0, 300}, {-70, 280}, {70, 280}};
    return {kPlaces[placing - 1], kPodiumHead};
}

CakeHeads::Stand CakeHeads::ownStand(const Value& focus) const
{
    int stage = floorOf(focus);
    if (isOnPodium(stage, focus["placing"].integer())) return onPodium(focus["placing"].integer());
    // An empty floor counts as one head, which puts the player in its middle.
    int count = std::max(1, crowd_.at(static_cast<size_t>(stage)));
    Stand stand = onStage(stage, count / 2, count);
    // A little lower and larger than the others, so that the own head stands out in front. On the
    // podium it keeps the common size.
    return {stand.place - Vec2{0, 10}, stand.size * kOwnHead};
}

Node& CakeHeads::addHead(const Value& entry, const Stand& stand)
{
    auto& head = add(std::make_shared<Avatar>(stand.size));
    head.updateHead(entry["user_icon_id"].integer(), entry["user_frame_id"].integer());
    head.setPosition(stand.place);
    return head;
}

void CakeHeads::showRoom(const Value& leaderBoard, const Value& focus)
{
    removeAllChildren();
    auto& cake = Act_5007804_ActivityController::getInstance();
    std::vector<std::vector<Value>> stages(CakeClimbRules::kStages + 1);
    for (const Value& entry : leaderBoard.list()) {
        int stage = cake.deriveClimbStageByToken(entry["score"].number());
        bool isOwn = entry["user_id"] == User::getInstance().getUserID();
        int64_t placing = entry["placing"].integer();
        // The player's own entry becomes an empty Value: it marks his floor without being drawn.
        // On the podium he is skipped altogether, since addOwnHead draws him.
        if (!isOnPodium(stage, placing))
            stages.at(static_cast<size_t>(stage)).push_back(isOwn ? Value() : entry);
        else if (!isOwn)
            addHead(entry, onPodium(placing)).setZ(10);
    }
    crowd_.clear();
    for (auto& crowd : stages) {
        bool isOwn = std::erase_if(crowd, [](const Value& entry) { return !entry; }) > 0;
        // The player takes one of the places. If the limit were 8, ten others and the player would
        // leave room for 7, hide 3 and show 8 heads. The min keeps the unsigned difference from
        // wrapping around.
        size_t room = Config::fullPlayerCount - isOwn, hidden = crowd.size() - std::min(crowd.size(), room);
        crowd.resize(crowd.size() - hidden);
        // The player stands in the middle of his floor.
        if (isOwn) crowd.insert(crowd.begin() + std::ssize(crowd) / 2, Value());
        // crowd_ gets one count per floor, so its size before the push is the number of this
        // floor.
        int count = static_cast<int>(crowd.size()), stage = static_cast<int>(crowd_.size());
        // The label takes the place that one more head at the end of the row would have.
        if (hidden > 0) addHiddenCount(hidden, onStage(stage, count, count + 1));
        crowd_.push_back(count);
        for (int i = 0; i < count; ++i)
            if (crowd[static_cast<size_t>(i)])
                addHead(crowd[static_cast<size_t>(i)], onStage(stage, i, count));
    }
    addOwnHead(focus);
}

void CakeHeads::addHiddenCount(size_t hidden, const Stand& last)
{
    auto& label = add(std::make_shared<Label>("commonfonts/Glober_Heavy.ttf", 28), 15);
    label.setText("+" + std::to_string(hidden));
    label.setColor(Color::hex(0xFFE08A));
    label.setOutline(Color::hex(0x5A1040), 4);
    label.setPosition(last.place + Vec2{-4, -last.size / 2});
}

void CakeHeads::addOwnHead(const Value& focus)
{
    Stand stand = ownStand(focus);
    auto& head = add(std::make_shared<Avatar>(stand.size), 20);
    head.setName("own_head");
    head.followPlayer();
    head.setPosition(stand.place);
    auto& tag = head.add(std::make_shared<Sprite>("activities/act_5007804/nopack/you.png"), 5);
    tag.setName("you");
    tag.setPosition(0, stand.size / 2 + 14);
    ActionTools::respirationNode(tag);
    own_ = head;
}

void CakeHeads::climb(const Value& from, const Value& to,
                      const std::function<void(Vec2 place, bool isPodium)>& landed)
{
    namespace Timing = Config::cakeRoomTransitionConfig;
    if (!own_) return;
    std::vector<Action> way;
    // The places are worked out now, but the jumps run after this call returns, so `landed` and
    // the place are copied into the action.
    auto jumpOn = [&](const Value& focus, bool isPodium) {
        Vec2 place = ownStand(focus).place;
        way.push_back(delay(isPodium ? Timing::stage5ToPodiumWait : 0.15));
        way.push_back(jumpTo(Timing::selfJumpDuration, place, 70, 1));
        way.push_back(call([landed, place, isPodium] { landed(place, isPodium); }));
    };
    int top = floorOf(to);
    // From stage 2 to 4 this jumps on 3 and 4. The focus passed on has no placing, so the top
    // floor is landed on first, even on the way to the podium. Going down adds no jumps.
    for (int stage = floorOf(from) + 1; stage <= top; ++stage) jumpOn({{"stage", stage}}, false);
    using History = Act_5007804_CakeRoomHistory;
    bool isHigher = History::normalizeRoomStage(from) < History::normalizeRoomStage(to);
    if (isHigher && isOnPodium(top, to["placing"].integer())) jumpOn(to, true);
    // With nothing to climb, no action runs and `landed` is not called.
    if (!way.empty()) own_->run(sequenceOf(std::move(way)));
}
