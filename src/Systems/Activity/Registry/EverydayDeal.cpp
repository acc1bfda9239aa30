/*
 * Shows and opens the everyday deal, dressed for the festival that is running. One row joins three
 * functions: the level decides whether the deal is visible, the tap picks between the deal dialog
 * and the starter pack, and the advert builder chooses a module, a package or a layout. Two tables
 * keyed by festival id supply the countdown node and the looping animations. An advert listens for
 * finished downloads and replaces itself when a holiday promotion's package arrives, so the build
 * path can run again.
 */
#include "engine/scene/Actions.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/libMM.h"
#include "src/Ports/Store.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/Registry/Vocabulary.h"
#include "src/UI/ActionTools.h"
#include "src/UI/SpineTools.h"

namespace ActivityRows {
namespace {

double everydayDealLevel(const Row&)
{
    // A festival deal is shown at level 1 whatever the deal state is; without one, state 1 is
    // needed and a stamp rush offer hides the deal.
    if (Ports::Store::isFestivalDeal()) return 1;
    return Ports::Store::getDealState() == 1 && !Ports::Store::isStampRushOffer() ? 1 : kHidden;
}

void openEverydayDeal(const Row&, const TouchRequest& request)
{
    OpenStyle style = request.isFrom(Origin::kStore) ? OpenStyle::AtOnce : OpenStyle::Tail;
    int state = Ports::Store::getDealState();
    bool isStarterPack = state >= 99 && state <= 102;
    // States 99 to 102, both ends included, open the starter pack; others, such as 1 or 103, go to
    // the deal dialog.
    if (!isStarterPack) {
        request.data().set("from", Origin::kLobby);
        return Ports::Store::popupDealDialog(style, request.data(), request.callback);
    }
    // Only an automatic popup is held back by the stored 1; a tap still opens the starter pack.
    if (request.isFrom(Origin::kAutoPop) && libMM::getIntegerForKey("login_starter_pack_pop") == 1) return;
    Ports::Store::popupStarterPackDialog(style, request.params["data"], request.callback);
}

// --- The advert wears the dress of the running festival offer ---

struct FestivalLoop {
    // May repeat, with one entry for each skeleton to be played: 40035 has moon, tree and title.
    int festival;
    // The skeleton is a node path below root. A null crazyAnimation makes the ordinary animation
    // play during a crazy deal too.
    const char *skeleton, *animation, *crazyAnimation = nullptr;
};

// clang-format off
constexpr FestivalLoop kFestivalLoops[] = {
    {20022, "spine", "ggw1", "ggw2"},
    {40001, "spine_node.logo", "idle_loop2"},
    {40006, "spine_node.logo", "logo1", "logo2"},
    {40010, "words_spine", "ani2", "ani1"},
    {40014, "title", "logo2", "logo1"},
    {40016, "spine_bg", "ggw"}, {40016, "spine_title", "ggw_sale"},
    {40022, "hei5", "ggw"},
    {40032, "spine_title", "adx"},
    {40033, "spine_ggw", "animation"},
    {40034, "spine_ggw", "animation"},
    {40035, "moon", "yueliang"}, {40035, "tree", "tree"}, {40035, "title", "logo"},
    {40044, "xin_m", "animation_ggw"}, {40044, "title", "title"},
};
// clang-format on

/// The festivals whose advert shows their time left, with the node that holds it.
const std::map<int, const char*> kFestivalTimeNodes = {
    {40016, "time_node"}, // thanksgiving_sale
    {40035, "countdown"}, // spring_festival_offer
    {40049, "time_node"}, // easter_offer_25
    {40062, "time_node"}, // memorial_day_offer
    {40080, "time_node"}, // beer_offer
    {40087, "time_node"}, // halloween_offer_2025
    {40093, "time_node"}, // thanksgiving_offer_2025
    {40096, "time_node"}, // shopping_offer
    {40099, "time_node"}, // christmas_offer_2025
    {40105, "time_node"}, // new_year_offer_2026
    {40117, "time_node"}, // spring_festival_offer_2026
    {40123, "time_node"}, // easter_offer_2026
    {40126, "time_node"}, // mlk_day_offer_2026
    {40130, "time_node"}, // feast_offer_2026
    {40145, "Node_Time"}, // father_day_offer_2026
    {40150, "time_node"}, // memorial_day_offer_2026
    {40151, "Node_Time"}, // independence_day_offer_2026
    {40161, "Node_Time"}, // confetti_day_offer_2026
    {40177, "Node_Time"}, // labor_day_offer_2026
};

// The name given here completes the path root.spine_node.logo, which kFestivalLoops uses for 40001
// and 40006. The result is null if the advert has no holder or the file does not load.
Skeleton* addFestivalLogo(Node& advert, const char* file)
{
    Node* holder = advert.find("root.spine_node");
    auto logo = holder ? SpineTools::load(file) : nullptr;
    if (!logo) return nullptr;
    logo->setName("logo");
    return &holder->add(logo);
}

void runNewYearClock(Node& advert)
{
    Node *hours = advert.find("root.hour_hand"), *minutes = advert.find("root.minute_hand");
    if (!hours || !minutes) return;
    hours->setRotation(90);
    auto tick = [minutes] {
        // Server time is in milliseconds, and each second turns the hand by 6 degrees: 75000 gives
        // 75, then second 15, then 90 degrees.
        auto second = static_cast<int64_t>(ServerClock::getNewServerTime() / 1000) % 60;
        minutes->setRotation(6 * static_cast<float>(second));
    };
    minutes->run(forever(sequence(call(tick), delay(1))));
}

void animateFestival(Node& advert, int festival)
{
    bool isCrazy = isCrazyDealOffered();
    if (Node* title = advert.find("root.title"); title && festival == 20002)
        ActionTools::respirationNode(*title);
    if (festival == 20010) runNewYearClock(advert);
    // Both logos must be in place before the loop below, which looks them up by path to play them.
    if (festival == 40006) addFestivalLogo(advert, "activities/independence_day_offer/spines/ggw1");
    if (festival == 40001)
        if (auto* logo = addFestivalLogo(advert, "activities/easter_offer/spines/new/40001_CrazyOffer"))
            logo->setSkin(isCrazy ? "crazy_offer" : "easter_offer");
    // There is no break after a match, since a festival can have several skeletons. With a crazy
    // deal 20022 plays ggw2 in place of ggw1, while 40016 keeps its loops.
    for (const FestivalLoop& loop : kFestivalLoops) {
        if (loop.festival != festival) continue;
        if (auto* skeleton = advert.find<Skeleton>("root." + std::string(loop.skeleton)))
            skeleton->play(isCrazy && loop.crazyAnimation ? loop.crazyAnimation : loop.animation, true);
    }
}

Node* dressedDealAd(const Row& deal, Node& parent, const Value& slot)
{
    auto [path, kind] = Ports::Store::getDealAdvPath();
    // Any kind but ui is built as a module for the deal's own row and gets no countdown or
    // festival animation from here.
    if (kind != "ui") return moduleAd(path.c_str())(deal, parent, slot);

    // The festival's row gives the advert its time, its package and the poster's title.
    int festival = Ports::Store::isFestivalAvaliable();
    const Row* offer = ActivityConfig::getInstance().find(festival);
    // These three use the advert from packageAd, as their own offer rows do, and so leave the path
    // unused.
    bool bringsItsAdvert = festival == 40135 || festival == 40155 || festival == 40167;
    Advert build = bringsItsAdvert ? packageAd() : layout(path.c_str());
    if (auto host = kFestivalTimeNodes.find(festival); host != kFestivalTimeNodes.end())
        build = countdown(build, host->second);
    Node* advert = build(offer ? *offer : deal, parent, slot);
    if (advert) animateFestival(*advert, festival);
    return advert;
}

bool isHolidayPromotionPackage(const Value& package)
{
    auto isNamed = [&](int id) { return package["down_key"] == ActivityQueries::getActivityName(id); };
    return package["down_type_enum"] == DOWNLOAD_TYPE::SYSTEM &&
           std::ranges::any_of(ActivityTables::ActivityHolidayPromotionList, isNamed);
}

/// It is built again when the package of a holiday promotion has come.
Node* everydayDealAd(const Row& deal, Node& parent, const Value& slot)
{
    Node* advert = dressedDealAd(deal, parent, slot);
    if (!advert) return nullptr;
    // The row and the parent are captured by reference and must outlive the advert; the slot is
    // copied, since the caller's may be gone by then.
    auto rebuild = [&deal, &parent, slot, advert](const Value& package) {
        if (!isHolidayPromotionPackage(package)) return;
        everydayDealAd(deal, parent, slot);
        advert->removeFromParent(); // last, since it ends this listener
    };
    // The rebuilt advert registers its own listener through the same function, so a further
    // package replaces that one in turn.
    EventCenter::registerObjectEvent(EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS, rebuild, *advert);
    return advert;
}

Rows everydayDeal()
{
    // clang-format off
    return {
        Row("deal", 1000, everydayDealLevel, openEverydayDeal, everydayDealAd).neverPops(),
    };
    // clang-format on
}

const Family everydayDealFamily(10, everydayDeal);

} // namespace
} // namespace ActivityRows
