#include "tools/wander/Wanderer.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/scene/Stage.h"
#include "server/Comforts.h"
#include "server/Levels.h"
#include "server/commands/MiniGame/TokenGame.h"
#include "src/Common/RunningTheme.h"
#include "src/Model/User.h"
#include "src/SlotGameTheme/core/ThemeEntrance.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/scenario/ScenarioServer.h"
#include "tools/wander/AchievementHunt.h"
#include "tools/wander/Newcomer.h"
#include "tools/wander/Reach.h"

#include <cmath>
#include <cstdio>
#include <stdexcept>

namespace {

constexpr double kReluctance = 0.002; // to go elsewhere; for comparison, what was touched once has 1

constexpr double kNonsense = 60; // seconds until a server that spoils replies is healthy for a while

double usualBet()
{
    Player player;
    player.level = User::getInstance().getLevel();
    return Levels::defaultBet(player);
}

} // namespace

Wanderer::Wanderer(uint64_t seed, Life life)
    : seed_(seed), life_(life), random_(seed), scenario_(Files::temporaryFolder("wander")),
      faults_(random_, scenario_, watch_), habits_(random_), diary_("wander_" + std::to_string(seed)),
      whims_({{100, [this] { return tap(); }},
              {60, [this] { return wait(); }},
              {6, [this] { return drag(); }},
              {3, [this] { return hold(); }},
              {3, [this] { return back(); }},
              {0.6, [this] { return away(); }},
              {0.4, [this] { return size(); }},
              {0.1, [this] { return restart(); }},
              {0.5, [this] { return visit(); }},
              {0.3, [this] { return link(); }},
              {0.5, [] { return "draw"; }},
              {4, [this] { return openEvent(); }},
              {0.5, [this] { return sitDown(); }}}),
      isLoyal_(random_.chance(0.5))
{
    faults_.spoilsReplies = !isLoyal_;
    if (life_.isPlain) {
        scenario_.server().network().meddle = Comforts::leaveOut;
        scenario_.server().network().keepsOrder = true; // the replies have no numbers that would tell it
    }
    if (life_.spoils) spoiler_.emplace(scenario_, life_.spoils);
}

bool Wanderer::play(double seconds)
{
    fprintf(stderr, "all steps are written to %s\n", diary_.file().c_str());
    if (life_.days > 0) season_.emplace(random_, scenario_, life_.days, seconds);
    try {
        begin();
        while (played_ < seconds) turn();
        if (spoiler_) recover();
        if (season_) endSeason();
    } catch (const std::exception& error) {
        if (scenario_.isRunning()) scenario_.client().savePicture(diary_.file() + ".png");
        diary_.printEnd();
        fprintf(stderr, "\nseed %llu, after %.0f seconds: %s\n", static_cast<unsigned long long>(seed_),
                played_, error.what());
        return false;
    }
    diary_.remove();
    printf("seed %llu: %d steps, %zu things touched, %d spins\n", static_cast<unsigned long long>(seed_),
           steps_, habits_.count(),
           watch_.commands().contains("batch_spin") ? watch_.commands().at("batch_spin") : 0);
    if (season_) season_->printIncome();
    if (season_) printf("events not visited:%s\n", season_->missed().c_str());
    if (spoiler_) spoiler_->printSummary();
    printReach(watch_, life_.event, life_.hunts);
    return true;
}

void Wanderer::begin()
{
    perform("seed " + std::to_string(seed_));
    if (ThemeEntrance::prefersOlderBase) perform("base older");
    for (const std::string& step :
         Newcomer::draw(random_, seed_, {life_.event, life_.hunts, season_.has_value()}))
        perform(step);
    if (random_.chance(0.7))
        weatherEnds_ = random_.between(60, 300); // first prizes are mostly won in the calm
    if (spoiler_) weatherEnds_ = kNonsense;
    faults_.hasPackages = random_.chance(0.5) && !spoiler_;
    if (faults_.hasPackages) perform("bare");
    if (random_.chance(0.5)) allowTesting();
    perform("start");
}

void Wanderer::turn()
{
    if (!scenario_.isRunning()) return perform("start"); // the player had closed the game
    if (season_ && season_->isDayOver(played_)) return nextDay();
    changeWeather();
    if (!scenario_.isRunning()) return;
    // Some things on a usable screen never answer. A player then tries to leave.
    if (watch_.isGettingStuck() && random_.chance(0.3)) return perform("back");
    targets_ = TouchTargets();
    if (life_.theme && CurrentScene::isInLobby() && random_.chance(0.2)) return perform(visit());
    if (season_ && seekEvent()) return;
    if (std::string opened = event() && random_.chance(0.1) ? openEvent() : ""; !opened.empty())
        return perform(opened);
    bool isFault = isRough_ && random_.chance(0.15);
    bool isEvening = season_ && season_->isEvening(played_);
    bool isPlaying = !isFault && (played_ < playsUntil_ || isEvening) && random_.chance(0.85);
    bool isInGame = played_ < gamesUntil_ && PopupController::getInstance().getDialogCount() > 0;
    if (isInGame && !isFault && !watch_.isGettingStuck() && random_.chance(0.9)) return perform(playGame());
    bool isHunting = life_.hunts && !isFault && random_.chance(0.2);
    std::string step = isFault     ? faults_.draw()
                       : isHunting ? hunt()
                       : isPlaying ? playOn()
                                   : drawWhim(random_, whims_);
    if (!step.empty()) perform(step);
}

/// The event that is played, or has its turn; 0 for none in particular.
int Wanderer::event()
{
    return season_ ? season_->event(played_) : life_.event;
}

/// Out of coins there is little to do in a theme.
bool Wanderer::isPoor() const
{
    return User::getInstance().hasUserID() && User::getInstance().getCoins() < 10 * usualBet();
}

/// Testers can ask the server for a feature.
void Wanderer::allowTesting()
{
#ifdef VEXA_QA
    perform("qa");
#endif
}

/// There are quiet stretches too, in which all has to go well again.
void Wanderer::changeWeather()
{
    if (played_ < weatherEnds_) return;
    if (spoiler_) return recover();
    isRough_ = !isRough_;
    weatherEnds_ = played_ + (isRough_ ? random_.between(10, 90) : random_.between(60, 300));
    if (!isRough_ && !faults_.isLineUp()) perform(faults_.line());
    if (!watch_.isMisinformed()) return;
    perform("quit"); // holdings can be compared again after a start
    perform("start");
}

void Wanderer::recover()
{
    spoiler_->recover([this](const std::string& step) { perform(step); });
    weatherEnds_ = played_ + kNonsense;
}

void Wanderer::perform(const std::string& step)
{
    ++steps_;
    std::string word = step.substr(0, step.find(' '));
    bool isTouch = word == "tap" || word == "touch" || word == "drag" || word == "hold" || word == "back";
    int errorsBefore = errors::count();
    double before = Clock::now();
    diary_.write(step);
    faults_.note(step);
    int spoilt = spoiler_ ? spoiler_->count() : 0;
    try {
        scenario_.playLine(step);
    } catch (const std::exception& error) {
        bool isNonsense = spoiler_ && spoiler_->isOn();
        if (errors::count() != errorsBefore || !(isTouch || isNonsense)) throw;
        diary_.write("# " + std::string(error.what())); // something above the node took the touch
    }
    if (word == "start") watch_.onStart();
    if (spoiler_ && spoiler_->count() != spoilt) watch_.misinform();
    if (word == "away" || word == "start")
        watch_.forgive();
    else
        played_ += Clock::now() - before;
    if (!scenario_.isRunning()) return;
    watch_.look(scenario_, isTouch);
    learn(isTouch);
}

// --- A season ---

/// Some nights the client just stays open.
void Wanderer::nextDay()
{
    if (!faults_.isLineUp()) perform(faults_.line());
    double morning = season_->endDay(played_);
    if (random_.chance(0.3)) {
        perform(format("away %.0f", morning - Clock::wall()));
    } else {
        perform(random_.chance(0.5) ? "quit" : "kill");
        season_->measureRest();
        perform(format("clock %.0f", morning));
        season_->chooseGames();
        perform("supply");
        perform("start");
    }
    season_->checkMorning();
    watch_.onNewDay();
    visited_ = 0;
}

/// Takes a step towards the event whose turn it is, from wherever the player is.
bool Wanderer::seekEvent()
{
    if (event() == 0 || event() == visited_ || watch_.isGettingStuck() || random_.chance(0.5)) return false;
    std::string step = openEvent();
    bool isElsewhere = CurrentScene::inTheme() || PopupController::getInstance().getDialogCount() > 0;
    if (step.empty() && isElsewhere) step = "back";
    if (!step.empty()) perform(step);
    return !step.empty();
}

/// What the player owns is safe, and so is what waits for him in the inbox.
void Wanderer::endSeason()
{
    if (!faults_.isLineUp()) perform(faults_.line());
    for (const char* step : {"quit", "start", "until 120 owned", "quit"}) perform(step);
    season_->end();
}

// --- The player ---

const TouchTargets::Target* Wanderer::target(bool scrolls)
{
    bool stays = played_ < stays_ && !(life_.theme && isPoor());
    return habits_.choose(targets_, {scrolls, watch_.isGettingStuck(), stays ? kReluctance : 3});
}

/// Stays a while in a scene before it goes elsewhere.
void Wanderer::learn(bool isTouch)
{
    std::string scene = Stage::shared().scene() ? Stage::shared().scene()->name() : "";
    bool isElsewhere = std::exchange(scene_, scene) != scene;
    // A buy button always asks the server. If that counted, the wanderer would never leave the store.
    size_t requests = watch_.requests() - watch_.purchaseRequests();
    bool hasAsked = std::exchange(requests_, requests) != requests;
    bool hasMoved = std::exchange(moves_, watch_.moves()) != watch_.moves();
    if (isElsewhere) stays_ = played_ + 10 * std::pow(60, random_.real()); // 10 seconds to 10 minutes
    if (isElsewhere && life_.theme && CurrentScene::inTheme()) stays_ += 3600;
    if (isTouch) habits_.learn(hasAsked, hasMoved);
}

std::string Wanderer::tap()
{
    const auto* found = target(false);
    if (!found) return format("touch %.0f %.0f", random_.between(0, 720), random_.between(0, 1470));
    std::string name = scenarioName(scenario_, *found->node);
    return name.empty() ? format("touch %.0f %.0f", found->place.x, found->place.y) : "tap " + name;
}

std::string Wanderer::hold()
{
    const auto* found = target(false);
    std::string name = found ? scenarioName(scenario_, *found->node) : "";
    return name.empty() ? "" : format("hold %s %.1f", name.c_str(), random_.between(0.2, 3));
}

std::string Wanderer::drag()
{
    const auto* found = target(true);
    std::string name = found ? scenarioName(scenario_, *found->node) : "";
    double far = random_.between(-600, 600), aside = random_.between(-60, 60);
    bool isUpright = random_.chance(0.5);
    return name.empty()
               ? ""
               : format("drag %s %.0f %.0f", name.c_str(), isUpright ? aside : far, isUpright ? far : aside);
}

std::string Wanderer::back()
{
    bool leadsAway = CurrentScene::inTheme() && PopupController::getInstance().openDialogs().empty();
    return life_.theme && leadsAway && random_.chance(0.95) ? "" : "back";
}

std::string Wanderer::wait()
{
    return format("step %.2f", 0.1 * std::pow(100, random_.real())); // 0.1 to 10 seconds
}

/// Mostly for moments, at times for days.
std::string Wanderer::away()
{
    return format("away %.0f", std::pow(200'000, random_.real()));
}

std::string Wanderer::size()
{
    static constexpr const char* kShapes[] = {"720 1470", "720 960", "720 1600", "1080 2340", "1536 2048"};
    return std::string("size ") + kShapes[random_.whole(0, std::size(kShapes) - 1)];
}

std::string Wanderer::restart()
{
    if (isLoyal_) return "";
    perform(random_.chance(0.5) ? "quit" : "kill");
    return "start";
}

/// Their own theme, or the small one that no icon in the lobby leads to.
std::string Wanderer::visit()
{
    if (!CurrentScene::isInLobby()) return "";
    if (life_.theme && isPoor())
        perform(format("coins %.0f", 200 * usualBet()));
    else if (!faults_.hasPackages && !life_.event && random_.chance(0.25))
        perform(format("coins %d", random_.chance(0.3) ? 0 : 5'000)); // too few for any bet
    if (life_.theme) {
        playsUntil_ = played_ + random_.between(300, 3000);
        return format("visit %d", life_.theme);
    }
    if (faults_.hasPackages) return "";
    perform("visit 1");
    perform("step 0.1"); // the theme's reply tells of the coins
    auto player = scenario_.server().player();
    if (!player || User::getInstance().getCoins() == player->coins) return "";
    perform("quit"); // there was no reply, or a refusal
    return "start";
}

/// With so many screens to look at, chance alone would hardly ever spin.
std::string Wanderer::sitDown()
{
    playsUntil_ = played_ + (life_.hunts ? random_.between(20, 90) : random_.between(60, 600));
    return "";
}

/// The next step towards a spin. While the reels roll by themselves, there is time to look at other things.
std::string Wanderer::playOn()
{
    if (auto theme = RunningTheme::get(); theme && theme->isAutoSpin())
        return random_.chance(0.5) ? wait() : tap();
    for (const auto& found : targets_.all())
        if (found.path.find(".autoplay.") != std::string::npos && random_.chance(0.3))
            return format("touch %.0f %.0f", found.place.x, found.place.y);
        else if (found.path.ends_with(".spin_btn") && random_.chance(0.2))
            return "hold spin_btn 1.5";
    for (const auto& found : targets_.all())
        if (found.path.ends_with(".spin_btn") || found.path.ends_with(".theme_12002.btn")) {
            perform(format("touch %.0f %.0f", found.place.x, found.place.y));
            return format("step %.2f", random_.between(0.3, 3));
        }
    if (PopupController::getInstance().openDialogs().empty()) return random_.chance(0.5) ? wait() : tap();
    return random_.chance(0.3) ? "back" : drawWhim(random_, whims_);
}

std::string Wanderer::openEvent()
{
    int opened = event();
    bool mayOpen = opened && CurrentScene::isInLobby() &&
                   ActivityCenterControl::getInstance().canPlay(opened) &&
                   PopupController::getInstance().getDialogCount() == 0;
    if (!mayOpen) return "";
    if (TokenGame::find(opened)) gamesUntil_ = played_ + random_.between(30, 300);
    if (season_) {
        gamesUntil_ = std::min(gamesUntil_, season_->turnEnds());
        season_->noteVisit(opened);
    }
    visited_ = opened;
    return format("open %d", opened);
}

std::string Wanderer::hunt()
{
    if (random_.chance(0.3)) return AchievementHunt::drawDeed(random_);
    return played_ < playsUntil_ ? "" : AchievementHunt::nextStep(random_, targets_);
}

/// Any button but those that close. A level takes many moves, which chance alone would hardly ever make.
std::string Wanderer::playGame()
{
    const auto& all = targets_.all();
    bool isOnBoard = PopupController::getInstance().openDialogs().size() == 1;
    habits_.touchAnything();
    std::string step = !isOnBoard && random_.chance(0.2) ? "back" : habits_.drag(scenario_, targets_);
    if (step.empty() && !all.empty()) {
        const auto& found = all[static_cast<size_t>(random_.whole(0, std::ssize(all) - 1))];
        if (found.node->name().find("close") == std::string::npos || !isOnBoard)
            step = format("touch %.0f %.0f", found.place.x, found.place.y);
    }
    if (!step.empty()) perform(step);
    if (!scenario_.isRunning()) return "start"; // that has closed the game
    return format("step %.2f", random_.between(0.05, 0.8));
}

std::string Wanderer::link()
{
    static constexpr const char* kLinks[] = {"gift_welcome", "gift_daily", "gift_carnival", "bonus_thanks",
                                             "gift_unknown"};
    return std::string("link ") + kLinks[random_.whole(0, std::size(kLinks) - 1)];
}
