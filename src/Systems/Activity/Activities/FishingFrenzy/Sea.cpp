/*
 * Runs the fish, the visiting lords, the ice and the nets. Each update either counts down the ice
 * or moves the fish and the lord, while nets have updates of their own and fly on through a frozen
 * sea. Nets and weapons report back through a callback when they reach a fish. The fish are
 * children of this node, and the two lists hold bare pointers to them, so a fish must stay a child
 * as long as it is listed.
 */
#include "src/Systems/Activity/Activities/FishingFrenzy/Sea.h"

#include "engine/core/Random.h"
#include "engine/scene/Screen.h"
#include "engine/text/Label.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/FlyingNet.h"
#include "src/Systems/Activity/Activities/FishingFrenzy/SeaWater.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/UI/ActionTools.h"

#include <algorithm>
#include <cmath>

std::string Sea::pictureOf(std::string_view name)
{
    // Loads the sheet before naming a picture in it, so callers need not have done so.
    constexpr std::string_view kSheet = "activities/fishing_frenzy/textures/sea";
    Sheets::load(std::string(kSheet) + ".plist");
    return "#" + std::string(kSheet) + "/" + std::string(name) + ".png";
}

Sea::Sea()
{
    setName("sea");
    setUpdating(true);
    add(std::make_shared<SeaWater>(), -1000).setName("water");
    for (const SeaFish::Kind& kind : FishingFrenzyConfig::fishConfig) {
        // A pool_num of 0 marks a lord, which still gets one fish through the max() below; other
        // kinds get pool_num fish each.
        bool isLord = kind.pool_num == 0;
        for (int i = 0; i < std::max(1, kind.pool_num); ++i) {
            double firstRest = Random::shared().between(-12, 6);
            auto& fish = add(std::make_shared<SeaFish>(kind, pictureOf(kind.picture), firstRest),
                             static_cast<int>(kind.z_pos));
            (isLord ? lords_ : fish_).push_back(&fish);
        }
    }
}

void Sea::update(double seconds)
{
    if (frozenFor_ > 0) {
        frozenFor_ -= seconds;
        if (frozenFor_ > 0) return;
        // The ice goes before thawed() is called, and the fish swim again only from the next
        // frame.
        showIce(false);
        return thawed();
    }
    for (SeaFish* fish : fish_) fish->swim(seconds);
    callLord(seconds);
}

/// One lord at a time, with a pause between.
void Sea::callLord(double seconds)
{
    constexpr double kShortestPause = 20, kLongestPause = 45;
    if (lord_) {
        lord_->swim(seconds);
        // Once the lord rests, the pointer is cleared before the listener hears of it, so no lord
        // is current during that call.
        if (!lord_->isResting()) return;
        lord_ = nullptr;
        return lordChanged(nullptr);
    }
    untilLord_ -= seconds;
    if (untilLord_ > 0) return;
    // Drawn as a lord sets out, but counted down only after it has left, since the branch above
    // returns while one is there.
    untilLord_ = Random::shared().between(kShortestPause, kLongestPause);
    // Needs at least one kind with a pool_num of 0 in the config.
    lord_ = lords_[static_cast<size_t>(Random::shared().whole(0, std::ssize(lords_) - 1))];
    lord_->setOut();
    announce("OCEAN LORD", lord_->kind().name);
    lordChanged(lord_);
}

void Sea::announce(std::string_view heading, std::string_view text)
{
    constexpr float kHeader = 380; // of the board, with the heading's height
    Node& sign = add(std::make_shared<Node>(), 3);
    sign.setName("sign");
    // Stays at 160 on tall screens and moves down on low ones to clear the header: a height of
    // 1000 gives 500 - 380 = 120.
    sign.setPosition(0, std::min(160.f, Screen::height() / 2 - kHeader));
    BoardKit::addText(sign, heading, 44, 640).setPosition(0, 54);
    Label& name = BoardKit::addText(sign, text, 76, 660);
    name.setColor(Color::hex(0xFFD060));
    BoardKit::playSound("round");
    sign.setScale(0);
    sign.run(sequence(eased(ease::backOut, scaleTo(0.35, 1)), delay(1.4), fadeOut(0.4), removeSelf()));
}

// --- Looking for fish ---

SeaFish* Sea::fishAt(Vec2 point) const
{
    SeaFish* nearest = nullptr;
    auto look = [&](SeaFish* fish) {
        if (!fish->isInSight() || (fish->position() - point).length() > fish->radius()) return;
        // Despite its name, this keeps the fish with the highest z, not the one closest to the
        // point. On equal z the later one wins, so a lord, looked at last, comes before a common
        // fish.
        if (!nearest || fish->z() >= nearest->z()) nearest = fish;
    };
    std::ranges::for_each(fish_, look);
    std::ranges::for_each(lords_, look);
    return nearest;
}

// Each fish in sight has the same chance, so a kind with five in sight is five times as likely as
// a single lord.
SeaFish* Sea::anyFish() const
{
    std::vector<SeaFish*> inSight;
    for (const auto* group : {&fish_, &lords_})
        std::ranges::copy_if(*group, std::back_inserter(inSight), &SeaFish::isInSight);
    if (inSight.empty()) return nullptr;
    return inSight[static_cast<size_t>(Random::shared().whole(0, std::ssize(inSight) - 1))];
}

// A resting fish counts as gone, so callers that hold a uid across frames must expect null.
SeaFish* Sea::find(int uid) const
{
    for (const auto* group : {&fish_, &lords_})
        for (SeaFish* fish : *group)
            if (fish->uid() == uid && !fish->isResting()) return fish;
    return nullptr;
}

// --- Ice ---

void Sea::freeze(double seconds)
{
    // Zero or less leaves any present ice as it is. A positive time replaces what is left instead
    // of adding to it: 5 seconds on top of 3 makes 5.
    if (seconds <= 0) return;
    // In a sea that opens frozen, the fish first set out and then take their places.
    for (int step = 0; step < 2; ++step)
        for (SeaFish* fish : fish_) fish->swim(0);
    frozenFor_ = seconds;
    showIce(true);
}

void Sea::showIce(bool shown)
{
    for (const auto* group : {&fish_, &lords_})
        for (SeaFish* fish : *group) {
            // Ice from an earlier freeze fades out while the new one fades in. When hiding, this
            // is the only step that runs.
            if (Node* old = fish->Node::find("ice")) old->run(sequence(fadeOut(0.3), removeSelf()));
            if (!shown || fish->isResting()) continue;
            Node& ice = fish->add(std::make_shared<Sprite>(pictureOf("ice")));
            ice.setName("ice");
            ice.setPosition(fish->width() / 2, fish->height() / 2);
            // Makes the ice a tenth larger than the fish, whatever the picture's size: a fish 200
            // wide and a picture 100 wide give a scale of 2.2.
            ice.setScale(1.1f * fish->width() / ice.width(), 1.1f * fish->height() / ice.height());
            ice.setOpacity(0);
            ice.run(fadeIn(0.25));
        }
}

// --- Nets ---

void Sea::shoot(Vec2 from, Vec2 at, SeaFish* target, bool isDouble, Hit hit)
{
    ++netsInFlight_;
    add(std::make_shared<FlyingNet>(*this, from, at, target, isDouble,
                                    [this, hit](SeaFish& fish) {
                                        // Counted down before the callback, so that code which
                                        // asks there whether nets are still flying no longer finds
                                        // this one.
                                        --netsInFlight_;
                                        hit(fish);
                                    }),
        1);
}

// Throws a weapon from the spot where the last strike aimed to this fish, so that successive
// strikes form a chain. The callback runs on landing, and only if the fish can still be found.
void Sea::strike(const SeaFish::Kind& caught, const SeaFish& fish, Hit hit)
{
    constexpr double kJump = 0.35;
    std::string_view name = caught.weapon ? caught.weapon : "spark";
    Node& weapon = add(std::make_shared<Sprite>(pictureOf(name)), 2);
    weapon.setName("weapon");
    // Must come before struckAt_ is overwritten below, or the weapon would start at its own goal.
    weapon.setPosition(struckAt_);
    BoardKit::fitInto(weapon, caught.set == FishingFrenzyConfig::Lord ? 260 : 150);
    struckAt_ = fish.position();
    // The drill goes by way of the side edge opposite the fish, at half height between start and
    // goal. For a fish at x 200 on a screen 720 wide, that edge is at -360.
    Vec2 edge{std::copysign(Screen::width() / 2, -struckAt_.x), (weapon.y() + struckAt_.y) / 2};
    Action way = name == "drill" ? sequence(moveTo(kJump / 2, edge), moveTo(kJump / 2, struckAt_))
                                 : jumpTo(kJump, struckAt_, 150, 1);
    // The fish may have gone to rest before the weapon lands, so its uid is kept and looked up
    // again. The spot is copied too, as another strike may have moved struckAt_ by then.
    auto land = [this, shakes = name == "hammer", uid = fish.uid(), at = struckAt_, hit = std::move(hit)] {
        burst(at, 14);
        BoardKit::playSound("hit");
        if (shakes) ActionTools::shakeScene(*this, 0.25, 9);
        if (SeaFish* struck = find(uid)) hit(*struck);
    };
    // The spin lasts as long as either way of flying, so landing follows both; the hit is told
    // before the weapon fades.
    weapon.run(sequence(together(way, rotateBy(kJump, 360)), call(land),
                        together(scaleBy(0.2, 1.4f), fadeOut(0.2)), removeSelf()));
}

void Sea::burst(Vec2 at, int bubbles)
{
    for (int i = 0; i < bubbles; ++i) {
        Random& random = Random::shared();
        Node& bubble = add(std::make_shared<Sprite>(pictureOf("bubble")), 2);
        bubble.setPosition(at);
        bubble.setScale(static_cast<float>(random.between(0.2, 0.7)));
        double time = random.between(0.5, 1.1);
        Vec2 way{random.between(-90, 90), random.between(40, 190)};
        // Every bubble has its own time and way and removes itself at the end, so callers have
        // nothing to clean up.
        bubble.run(sequence(eased(ease::quadOut, together(moveBy(time, way), fadeOut(time))), removeSelf()));
    }
}
