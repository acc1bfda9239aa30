/*
 * Builds the house as a tree of nodes in house units, scaled down to the stage, and keeps it in
 * step with the stored game state. The constructor makes the furniture and floor covers; showState
 * then opens floors, invites guests, and adds or removes pumpkins as the level and the pumpkin
 * list change. Taps on furniture and pumpkins are handed on through taps_. Every 0.15 seconds the
 * guests' positions are compared with the reach of each piece to switch its light. Guests hold a
 * reference to openFloors_, so that counter also tells them how far they may go.
 */
#include "src/Systems/Activity/Activities/HauntTheHouseMiniGame2025/HauntHouseView.h"

#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Systems/Activity/Activities/HauntTheHouseMiniGame2025/HauntGuest.h"
#include "src/Systems/Activity/Activities/HauntTheHouseMiniGame2025/HauntTheHouseController.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Banner.h"

namespace House = HauntedHouse;

namespace {

/// The house stands above the board's counters, with a strip of garden on both sides.
constexpr float kHouseScale = 0.54f, kGround = 118, kGarden = 70;
// In house units the house with its garden spans 241 to 2325, which is 2084 wide; at a scale of
// 0.54 it takes about 1125 on the stage.
constexpr float kLeftEdge = 311 - kGarden, kRightEdge = 2255 + kGarden;
constexpr float kHouseWidth = (kRightEdge - kLeftEdge) * kHouseScale;

/// Where the first guests stand while the guide runs.
constexpr float kGuideStart = 750;

// Later names are drawn in front: guests walk before furniture and pumpkins, the ghost flies
// before guests, and a cover darkens whatever is on its floor.
enum HouseLayer { Furniture = 1, Pumpkins, Guests, Ghost, Covers };

// Rooms and pieces count from 1, the tables from 0. The range is not checked here, so a piece must
// follow the numbering of roomConfig.
const Rect& boxOf(HauntHouseView::Piece piece)
{
    return House::roomConfig[piece.room - 1].items[piece.number - 1];
}

} // namespace

// Members are set up in the order of their declaration, so house_ exists before ghost_ is added to
// it. No floor is open and no guest is present until showState is first called.
HauntHouseView::HauntHouseView(const HauntTheHouseController& game, Taps taps)
    : ScrollView(Axis::Horizontal), game_(game), taps_(std::move(taps)),
      house_(content().add(std::make_shared<Node>())), ghost_(house_.add(std::make_shared<Node>(), Ghost))
{
    setName("house");
    house_.setName("rooms");
    house_.setScale(kHouseScale);
    auto& picture = house_.add(std::make_shared<Sprite>(game.getPicturePath("house.png")));
    picture.setScale(1 / kHouseScale);
    picture.setAnchor(0, 0);
    // kGround is a distance on the stage, so it is divided by the scale: 118 / 0.54 puts the
    // picture's lower edge about 218.5 house units below the ground floor.
    picture.setPosition(kLeftEdge, House::floorConfig[0].bottom - kGround / kHouseScale);
    // A multimap, because pieces of equal area must all be kept.
    std::multimap<float, Piece, std::greater<>> pieces; // by size, so that small ones stand in front
    for (int room = 1; room <= std::ssize(House::roomConfig); ++room)
        for (int number = 1; number <= std::ssize(House::roomConfig[room - 1].items); ++number) {
            const Rect& box = boxOf({room, number});
            pieces.insert({box.width * box.height, {room, number}});
        }
    for (const auto& [area, piece] : pieces) addFurniture(piece);
    for (int floor = 2; floor <= House::kFloors; ++floor) addFloorCover(floor);

    auto& figure = ghost_.add(std::make_shared<Sprite>(game.getPicturePath("ghost.png")));
    figure.setScale(1 / kHouseScale);
    ActionTools::floatingBreathNode(figure);
    ghost_.setPosition(kGuideStart + 150, House::floorConfig[0].pos_y + 330);
    // Guests walk without telling the house, so the lights have to be polled.
    run(forever(sequence(delay(0.15), call([this] { showLights(); }))));
}

// On a stage narrower than the house the content is as wide as the house and can be scrolled; on a
// wider one the house stands in the middle. At a width of 1000 its left edge lies at 0, at 1400 at
// about 137.
void HauntHouseView::fit(float width)
{
    setSize({width, kHeight});
    float all = std::max(width, kHouseWidth);
    setContentSize({all, kHeight});
    house_.setPosition((all - kHouseWidth) / 2 - kLeftEdge * kHouseScale,
                       kGround - House::floorConfig[0].bottom * kHouseScale);
}

// --- The house ---

void HauntHouseView::addFurniture(Piece piece)
{
    const Rect& box = boxOf(piece);
    auto& holder = house_.add(std::make_shared<Node>(), Furniture);
    holder.setName(format("piece_%d_%d", piece.room, piece.number));
    holder.setPosition(box.center());
    auto& light = holder.add(std::make_shared<Sprite>(game_.getPicturePath("light.png")));
    light.setName("light");
    light.setSize({box.width + 150, box.height + 150});
    light.setVisible(false);
    auto& picture = holder.add(
        std::make_shared<Sprite>(game_.getPicturePath(format("item_%d_%d.png", piece.room, piece.number))));
    picture.setName("picture");
    picture.setSize({box.width, box.height});
    auto& button = holder.add(std::make_shared<Button>());
    button.setName("btn");
    button.setSize({box.width, box.height});
    button.setPressedNode(picture);
    button.onClick([this, piece] { taps_.furniture(piece); });
}

void HauntHouseView::addFloorCover(int floor)
{
    const auto& [line, bottom, height] = House::floorConfig[floor - 1];
    float width = kRightEdge - kLeftEdge - 2 * kGarden;
    auto& cover = house_.add(std::make_shared<Sprite>(game_.getPicturePath("dark.png")), Covers);
    cover.setName(format("cover_%d", floor));
    cover.setSize({width, height});
    cover.setOpacity(170);
    // The cover's opacity must not pass on to the lock and the text, which would turn pale with
    // it.
    cover.setCascade(false, false);
    cover.setPosition(kLeftEdge + kGarden + width / 2, bottom + height / 2);
    auto& button = cover.add(std::make_shared<Button>());
    button.setName("btn");
    button.setSize({width, height});
    button.setPosition(width / 2, height / 2);
    button.setFeedback(Button::Feedback::None);
    std::string text = format("REACH LEVEL %d", floor);
    button.onClick([floor] { Banner::show(format("Reach level %d to open this floor.", floor)); });
    for (float x : {0.22f, 0.78f}) { // a narrow screen shows one of them whole, and nothing of the other
        auto& lock = cover.add(std::make_shared<Sprite>(game_.getPicturePath("lock.png")));
        lock.setScale(1 / kHouseScale);
        lock.setPosition(width * x, height / 2 + 60);
        BoardKit::addText(cover, text, 60, width / 2).setPosition(width * x, height / 2 - 110);
    }
}

void HauntHouseView::openFloors(int count)
{
    // Starts above the last count, so a repeated call with the same count invites nobody twice.
    // Floor 1 has no cover, hence the test for null.
    for (int floor = openFloors_ + 1; floor <= count; ++floor) {
        inviteGuests(floor);
        if (Node* cover = house_.find(format("cover_%d", floor))) {
            cover->need<Button>("btn").setTouchable(false);
            // Now the lock and the text have to fade along with the cover. The first opening takes
            // no time; a floor won later fades in view for a second.
            cover->setCascade(true, false);
            cover->run(sequence(fadeOut(openFloors_ == 0 ? 0 : 1), removeSelf()));
        }
    }
    // Set after the loop, because the fade above depends on the old count.
    openFloors_ = count;
}

void HauntHouseView::inviteGuests(int floor)
{
    bool isGuided = !game_.hasSeenGuide(1);
    // Numbers run on from the floors below, so a guest's number follows from the house's tables
    // and not from when his floor was opened.
    int number = House::guestsUpTo(floor - 1);
    for (int room = 1; room <= std::ssize(House::roomConfig); ++room) {
        const House::Room& place = House::roomConfig[room - 1];
        if (place.floor != floor) continue;
        auto [left, right] = place.start_range_x();
        for (int i = 0; i < place.npc_num; ++i) {
            double x = Random::shared().between(left, right);
            // For the guide, the guests of room 1 stand 60 apart around kGuideStart, close to the
            // ghost: four of them at 630, 690, 750 and 810.
            if (isGuided && room == 1) x = kGuideStart + 60.0 * (i - place.npc_num / 2);
            guests_[++number] = &house_.add(
                std::make_shared<HauntGuest>(game_, number, room, static_cast<float>(x), openFloors_),
                Guests);
        }
    }
}

void HauntHouseView::showState()
{
    int floors = House::floorsAt(game_.getCurLevel());
    if (floors < openFloors_) { // a new round
        for (const auto& [number, guest] : std::exchange(guests_, {})) guest->removeFromParent();
        // A count of zero makes openFloors invite guests from floor 1 again. Going from 3 floors
        // to 1 puts back covers 3 and 2.
        for (int floor = std::exchange(openFloors_, 0); floor > floors; --floor) addFloorCover(floor);
    }
    openFloors(floors);
    Value list = game_.state()["pumpkin_list"];
    // Only differences are applied, so a pumpkin that stays keeps its node and does not pop up
    // again.
    std::erase_if(pumpkins_, [&list](const auto& shown) {
        if (list.placeOf(shown.first) > 0) return false;
        shown.second->removeFromParent();
        return true;
    });
    for (const Value& number : list.list())
        if (!pumpkins_.contains(static_cast<int>(number.integer())))
            addPumpkin(static_cast<int>(number.integer()));
}

// A number without a place in the house gets no entry in pumpkins_, and pumpkin() throws for it.
void HauntHouseView::addPumpkin(int number)
{
    constexpr float kSide = 96;
    auto place = House::pumpkinAt(number);
    if (!place) return;
    auto& holder = house_.add(std::make_shared<Node>(), Pumpkins);
    holder.setName(format("pumpkin_%d", number));
    pumpkins_[number] = &holder;
    holder.setPosition(*place);
    auto& picture = holder.add(std::make_shared<Sprite>(game_.getPicturePath("pumpkin.png")));
    BoardKit::fitInto(picture, kSide);
    // The pause is drawn once for each pumpkin and then repeats, so they do not all wiggle in
    // step.
    picture.run(forever(sequence(delay(Random::shared().between(1.5, 3)), rotateTo(0.1, 10),
                                 rotateTo(0.1, -10), rotateTo(0.1, 0))));
    auto& button = holder.add(std::make_shared<Button>());
    button.setName("btn");
    button.setSize({kSide + 24, kSide + 24});
    button.setPressedNode(picture);
    button.onClick([this, number] { taps_.pumpkin(number); });
    ActionTools::scaleShow(holder);
}

Node& HauntHouseView::furniture(Piece piece) const
{
    return house_.need(format("piece_%d_%d", piece.room, piece.number));
}

// --- Guests ---

Rect HauntHouseView::reachOf(Piece piece) const
{
    constexpr float kReach = 130, kReachPerBuff = 24;
    const House::Room& room = House::roomConfig[piece.room - 1];
    // With buff_scope at 2 the reach is 130 + 2 * 24 = 178 to either side, a strip 356 wide.
    float reach = kReach + kReachPerBuff * static_cast<float>(game_.state()["buff_scope"].number());
    float middle = boxOf(piece).center().x;
    return {middle - reach, House::floorConfig[room.floor - 1].bottom, 2 * reach,
            House::floorConfig[room.floor - 1].height};
}

std::vector<int> HauntHouseView::guestsNear(Piece piece) const
{
    std::vector<int> near;
    Rect reach = reachOf(piece);
    // The strip takes no notice of walls, so the room is compared too; otherwise guests next door
    // would count.
    for (const auto& [number, guest] : guests_)
        if (guest->room() == piece.room && guest->canBeScared() && reach.contains(guest->position()))
            near.push_back(number);
    return near;
}

std::vector<int> HauntHouseView::allGuests() const
{
    std::vector<int> all;
    for (const auto& [number, guest] : guests_) all.push_back(number);
    return all;
}

HauntGuest* HauntHouseView::guest(int number) const
{
    auto found = guests_.find(number);
    return found == guests_.end() ? nullptr : found->second;
}

/// Furniture shines while guests are near, and blue beside a crowd.
void HauntHouseView::showLights()
{
    constexpr size_t kCrowd = 4;
    constexpr Color kGreen = Color::hex(0x7CFF8A), kBlue = Color::hex(0x6AC8FF);
    for (int room = 1; room <= std::ssize(House::roomConfig); ++room)
        for (int number = 1; number <= std::ssize(House::roomConfig[room - 1].items); ++number) {
            size_t near = guestsNear({room, number}).size();
            Node& light = furniture({room, number}).need("light");
            light.setVisible(near > 0);
            light.setColor(near >= kCrowd ? kBlue : kGreen);
        }
}

// --- The ghost ---

void HauntHouseView::haunt(Piece piece)
{
    constexpr double kFlight = 0.18, kInside = 0.7;
    Node& haunted = furniture(piece);
    Node& picture = haunted.need("picture");
    ActionTools::stopShakeScene(picture);
    ActionTools::shakeScene(picture, kInside, 10, 0.05);
    Vec2 out = haunted.position() + Vec2{0, boxOf(piece).height / 2 + 60};
    // A new haunt may begin while the last one still runs, and both would then move the ghost. The
    // closing fadeIn brings him back from whatever opacity the stop left him with.
    ghost_.stopAll();
    ghost_.setScale(out.x < ghost_.x() ? -1 : 1, 1);
    // He takes 0.18 seconds to fly in, stays for 0.7 and needs 0.3 to come out above the piece.
    // The shaking starts together with the flight.
    ghost_.run(sequence(together(moveTo(kFlight, haunted.position()), fadeTo(kFlight, 60)), delay(kInside),
                        together(eased(ease::backOut, moveTo(0.3, out)), fadeIn(0.2))));
}
