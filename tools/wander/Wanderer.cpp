#include "tools/wander/Wanderer.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "server/EventRules.h"
#include "server/Levels.h"
#include "server/commands/BigGuyClash/Clash.h"
#include "server/commands/FeatureRoad/FeatureRoad.h"
#include "server/commands/MiniGame/TokenGame.h"
#include "src/Common/CurrentScene.h"
#include "src/Model/ClashRules.h"
#include "src/Model/User.h"
#include "src/SlotGameTheme/core/ThemeEntrance.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/packages/LocalResources.h"
#include "tools/wander/AchievementHunt.h"

#include <cmath>
#include <cstdio>
#include <filesystem>
#include <stdexcept>

namespace {

constexpr double kReluctance = 0.002; // to go elsewhere; for comparison, what was touched once has 1
constexpr size_t kLinesTold = 80, kLongestLog = 200;

double usualBet()
{
    Player player;
    player.level = User::getInstance().getLevel();
    return Levels::defaultBet(player);
}

/// Their replies say who plays. No server would leave that out.
bool isLogin(const std::string& command)
{
    return command == "login" || command == "reconnect";
}

/// It is named after the event, or waits for the event's package.
bool isPopupOf(int event, const std::string& key)
{
    for (const Value& row : Calendar::rows().list())
        if (row["switch"] && row["id"] == event) return key.find(row["name"].text()) != std::string::npos;
    const ActivityConfigEntry& entry = *ActivityQueries::getActivityByActivityNumberConfig(event);
    const PopupEntry* popup = PopupController::getInstance().getPopupDialogConfig(key);
    return key.starts_with(entry.name) ||
           (popup && !popup->packages.empty() && popup->packages.front().key == entry.plainKey());
}

} // namespace

const std::vector<Wanderer::Whim> Wanderer::player = {
    {100, &Wanderer::tap},     {60, &Wanderer::wait},  {6, &Wanderer::drag},        {3, &Wanderer::hold},
    {3, &Wanderer::back},      {0.6, &Wanderer::away}, {0.4, &Wanderer::size},      {0.1, &Wanderer::restart},
    {0.5, &Wanderer::visit},   {0.3, &Wanderer::link}, {0.5, &Wanderer::drawFrame}, {4, &Wanderer::openEvent},
    {0.5, &Wanderer::sitDown},
};

const std::vector<Wanderer::Whim> Wanderer::faults = {
    {10, &Wanderer::line},       {5, &Wanderer::silence},       {5, &Wanderer::late},
    {5, &Wanderer::twice},       {5, &Wanderer::refuse},        {3, &Wanderer::incomplete},
    {2, &Wanderer::strangePush}, {1, &Wanderer::serverRestart}, {3, &Wanderer::packageFault},
    {2, &Wanderer::spoil},       {2, &Wanderer::advertFault},
};

Wanderer::Wanderer(uint64_t seed, int theme, int event, bool hunts)
    : seed_(seed), theme_(theme), event_(event), hunts_(hunts), random_(seed),
      scenario_(Files::temporaryFolder("wander")),
      diaryFile_(std::filesystem::temp_directory_path() / ("wander_" + std::to_string(seed) + ".txt")),
      diary_(diaryFile_), isLoyal_(random_.chance(0.5))
{
    logs::setLevel(logs::Level::Debug);
    logs::setSink([this](logs::Level, std::string_view line) {
        tell(format("#%9.2f  ", Clock::now()) + std::string(line.substr(0, kLongestLog)));
    });
}

Wanderer::~Wanderer()
{
    logs::setSink(nullptr); // the client still writes while it ends
}

bool Wanderer::play(double seconds)
{
    fprintf(stderr, "all steps are written to %s\n", diaryFile_.c_str());
    try {
        perform("seed " + std::to_string(seed_));
        if (ThemeEntrance::prefersOlderBase) perform("base older");
        drawPlayer();
        if (random_.chance(0.7))
            weatherEnds_ = random_.between(60, 300); // first prizes are mostly won in the calm
        isBare_ = random_.chance(0.5);
        if (isBare_) perform("bare");
        if (random_.chance(0.5)) allowTesting();
        perform("start");
        while (played_ < seconds) turn();
    } catch (const std::exception& error) {
        if (scenario_.isRunning()) scenario_.client().savePicture(diaryFile_ + ".png");
        report(error.what());
        return false;
    }
    std::filesystem::remove(diaryFile_);
    printf("seed %llu: %d steps, %zu things touched, %d spins\n", static_cast<unsigned long long>(seed_),
           steps_, habits_.size(),
           watch_.commands().contains("batch_spin") ? watch_.commands().at("batch_spin") : 0);
    printReach();
    return true;
}

void Wanderer::printReach() const
{
    std::string sent, opened, neverSent, neverOpened;
    auto isWanted = [&](const std::string& name) { return !hunts_ || AchievementHunt::owns(name); };
    for (const auto& [command, count] : watch_.commands()) sent += " " + command;
    for (const std::string& command : event_ ? EventRules::commandsOf(event_) : Command::names())
        if (!watch_.commands().contains(command) && isWanted(command)) neverSent += " " + command;
    for (const std::string& key : watch_.popups()) opened += " " + key;
    for (const std::string& key : watch_.popupKeys())
        if (!watch_.popups().contains(key) && isWanted(key) && (!event_ || isPopupOf(event_, key)))
            neverOpened += " " + key;
    printf("sent:%s\nopened:%s\nnever sent:%s\nnever opened:%s\n", sent.c_str(), opened.c_str(),
           neverSent.c_str(), neverOpened.c_str());
}

/// One in four is new to the game; the others have any level up to 200, and are poor or rich for it.
void Wanderer::drawPlayer()
{
    constexpr double kYear = 365 * 86400;
    constexpr int kLevelForEvents = 100;
    perform(format("clock %.0f", Clock::wall() + random_.between(0, 4 * kYear)));
    if (random_.chance(0.5)) perform(format("account fb %llu", static_cast<unsigned long long>(seed_)));
    perform(event_ ? format("event %d", event_) : "calendar");
    if (!event_ && seed_ % 4 != 0) perform("adverts");
    if (!event_ && !hunts_ && random_.chance(0.25)) return perform("ladder");
    Player drawn;
    drawn.level = random_.whole(event_ || hunts_ ? kLevelForEvents : 2, 200);
    if (event_ == Clash::kSwitch) drawn.level = ClashRules::kUnlockLevel;
    perform(format("level %d", static_cast<int>(drawn.level)));
    perform(format("coins %.0f", Levels::defaultBet(drawn) * 10 * std::pow(300, random_.real())));
    perform(format("chips %.0f", std::pow(100'000, random_.real())));
    // An hour of play is too short for the last levels and a full album, so every second player begins there.
    if (const TokenGame* game = TokenGame::find(event_); game && seed_ % 2 == 0)
        perform(format(R"(game %d {"chosen_multi": %d, "cur_level": %d, "act_wild": 20, "almost": 1})",
                       event_, game->rules.multipliers.front(),
                       static_cast<int>(random_.whole(1, std::ssize(game->rules.moves)))));
    if (FeatureRoad::find(event_) && seed_ % 2 == 0)
        perform(format(R"(road %d {"level": 26, "collected": 19})", event_));
    // Half an hour of play completes no set, so some players begin one card before a set and the season's
    // task.
    if (seed_ % 3 == 0)
        perform(R"(cards {"count": 7, "next": [[1, 8]], "stored": [2, 1, 1], "points": 30, )"
                R"("task": {"normal_current": 12, "gold_current": 1}})");
    perform("ladder");
    perform(format(R"(badges {"picks": %d})", static_cast<int>(seed_ % 5 * 3)));
    perform(hunts_ ? AchievementHunt::drawBlock(random_)
                   : format(R"(achievements {"token": %d})", static_cast<int>(seed_ % 4 * 1500)));
}

void Wanderer::turn()
{
    if (!scenario_.isRunning()) return perform("start"); // the player had closed the game
    changeWeather();
    if (!scenario_.isRunning()) return;
    // Some things on a usable screen never answer. A player then tries to leave.
    if (watch_.isGettingStuck() && random_.chance(0.3)) return perform("back");
    targets_ = TouchTargets();
    if (theme_ && CurrentScene::isInLobby() && random_.chance(0.2)) return perform(visit());
    if (std::string opened = event_ && random_.chance(0.1) ? openEvent() : ""; !opened.empty())
        return perform(opened);
    bool isFault = isRough_ && random_.chance(0.15);
    bool isPlaying = !isFault && played_ < playsUntil_ && random_.chance(0.85);
    bool isInGame = played_ < gamesUntil_ && PopupController::getInstance().getDialogCount() > 0;
    if (isInGame && !isFault && !watch_.isGettingStuck() && random_.chance(0.9)) return perform(playGame());
    bool isHunting = hunts_ && !isFault && random_.chance(0.2);
    std::string step = isHunting ? hunt() : isPlaying ? playOn() : draw(isFault ? faults : player);
    if (!step.empty()) perform(step);
}

/// Testers can ask the server for a feature.
void Wanderer::allowTesting()
{
#ifdef VEXA_QA
    perform("qa");
#endif
}

/// Out of coins there is little to do in a theme.
bool Wanderer::isPoor() const
{
    return User::getInstance().hasUserID() && User::getInstance().getCoins() < 10 * usualBet();
}

/// There are quiet stretches too, in which all has to go well again.
void Wanderer::changeWeather()
{
    if (played_ < weatherEnds_) return;
    isRough_ = !isRough_;
    weatherEnds_ = played_ + (isRough_ ? random_.between(10, 90) : random_.between(60, 300));
    if (!isRough_ && !isUp_) perform(line());
    if (!watch_.isMisinformed()) return;
    perform("quit"); // holdings can be compared again after a start
    perform("start");
}

std::string Wanderer::draw(const std::vector<Whim>& whims)
{
    double sum = 0;
    for (const Whim& whim : whims) sum += whim.often;
    double place = random_.real() * sum;
    for (const Whim& whim : whims)
        if ((place -= whim.often) < 0) return (this->*whim.line)();
    return "";
}

void Wanderer::perform(const std::string& step)
{
    ++steps_;
    std::string word = step.substr(0, step.find(' '));
    bool isTouch = word == "tap" || word == "touch" || word == "drag" || word == "hold" || word == "back";
    int errorsBefore = errors::count();
    double before = Clock::now();
    tell(step);
    noteFault(step);
    try {
        scenario_.playLine(step);
    } catch (const std::exception& error) {
        if (!isTouch || errors::count() != errorsBefore) throw;
        tell("# " + std::string(error.what())); // something above the node took the touch
    }
    if (word == "start") watch_.onStart();
    if (word == "away" || word == "start")
        watch_.forgive();
    else
        played_ += Clock::now() - before;
    if (!scenario_.isRunning()) return;
    watch_.look(scenario_, isTouch);
    learn(isTouch);
}

void Wanderer::noteFault(const std::string& step)
{
    auto words = split(step, ' ');
    const std::string& word = words.front();
    if (word == "silence" || word == "late" || word == "twice" || word == "refuse" || word == "spoil")
        watch_.disturbNext(words[1], word == "spoil");
    else if (word == "line" || word == "restart" || word == "push" || word == "coins")
        watch_.disturb();
}

/// Steps, and as comments what happened meanwhile.
void Wanderer::tell(const std::string& line)
{
    diary_ << line << std::endl; // it should be whole after a crash
    lastLines_.push_back(line);
    if (lastLines_.size() > kLinesTold) lastLines_.pop_front();
}

void Wanderer::report(const std::string& fault)
{
    for (const std::string& line : lastLines_) fprintf(stderr, "%s\n", line.c_str());
    fprintf(stderr, "\nseed %llu, after %.0f seconds: %s\n", static_cast<unsigned long long>(seed_), played_,
            fault.c_str());
}

// --- The player ---

/// Prefers what was not touched yet and what does something, and stays a while before it goes elsewhere.
const TouchTargets::Target* Wanderer::target(bool scrolls)
{
    auto weight = [&](const TouchTargets::Target& target) {
        const Habit& habit = habits_[target.path];
        double touches = habit.touches + 1;
        bool isWayOut = 3 * habit.ways > habit.touches;
        if (watch_.isGettingStuck() && latest_ == &habit) return 0.01; // something else may answer
        if (watch_.isGettingStuck() && (isWayOut || habit.touches == 0)) return isWayOut ? 1000.0 : 30.0;
        if (isWayOut) return played_ < stays_ && !(theme_ && isPoor()) ? kReluctance : 3;
        return (1 + 5 * habit.requests) / touches + (scrolls && target.canScroll ? 5 : 0);
    };
    double sum = 0;
    for (const auto& target : targets_.all()) sum += weight(target);
    double place = random_.real() * std::max(sum, 10 * kReluctance);
    for (const auto& target : targets_.all()) {
        if ((place -= weight(target)) >= 0) continue;
        latest_ = &habits_[target.path];
        ++latest_->touches;
        return &target;
    }
    return nullptr;
}

void Wanderer::learn(bool isTouch)
{
    std::string scene = Stage::shared().scene() ? Stage::shared().scene()->name() : "";
    bool isElsewhere = std::exchange(scene_, scene) != scene;
    // A buy button always asks the server. If that counted, the wanderer would never leave the store.
    size_t requests = watch_.requests() - watch_.purchaseRequests();
    bool hasAsked = std::exchange(requests_, requests) != requests;
    bool hasMoved = std::exchange(moves_, watch_.moves()) != watch_.moves();
    if (isElsewhere) stays_ = played_ + 10 * std::pow(60, random_.real()); // 10 seconds to 10 minutes
    if (isElsewhere && theme_ && CurrentScene::inTheme()) stays_ += 3600;
    if (!latest_ || !isTouch) return;
    latest_->ways += hasMoved; // by chance too, when the line came back just then
    latest_->requests += hasAsked;
    if (hasAsked) latest_->usefulWay = latest_->way;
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
    return theme_ && leadsAway && random_.chance(0.95) ? "" : "back";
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
    if (theme_ && isPoor())
        perform(format("coins %.0f", 200 * usualBet())); // the theme's reply tells of them
    else if (!isBare_ && !event_ && random_.chance(0.25))
        perform(format("coins %d", random_.chance(0.3) ? 0 : 5'000)); // too few for any bet
    if (theme_) return format("visit %d", theme_);
    return isBare_ ? "" : "visit 1";
}

/// With so many screens to look at, chance alone would hardly ever spin.
std::string Wanderer::sitDown()
{
    playsUntil_ = played_ + (hunts_ ? random_.between(20, 90) : random_.between(60, 600));
    return "";
}

/// The next step towards a spin.
std::string Wanderer::playOn()
{
    for (const auto& found : targets_.all())
        if (found.path.ends_with(".spin_btn") || found.path.ends_with(".theme_12002.btn")) {
            perform(format("touch %.0f %.0f", found.place.x, found.place.y));
            return format("step %.2f", random_.between(0.3, 3));
        }
    if (PopupController::getInstance().openDialogs().empty()) return random_.chance(0.5) ? wait() : tap();
    return random_.chance(0.3) ? "back" : draw(player);
}

std::string Wanderer::openEvent()
{
    bool mayOpen = event_ && CurrentScene::isInLobby() &&
                   ActivityCenterControl::getInstance().canPlay(event_) &&
                   PopupController::getInstance().getDialogCount() == 0;
    if (mayOpen && TokenGame::find(event_)) gamesUntil_ = played_ + random_.between(30, 300);
    return mayOpen ? format("open %d", event_) : "";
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
    latest_ = nullptr;
    std::string step = !isOnBoard && random_.chance(0.2) ? "back" : dragInGame();
    if (step.empty() && !all.empty()) {
        const auto& found = all[static_cast<size_t>(random_.whole(0, std::ssize(all) - 1))];
        if (found.node->name().find("close") == std::string::npos || !isOnBoard)
            step = format("touch %.0f %.0f", found.place.x, found.place.y);
    }
    if (!step.empty()) perform(step);
    if (!scenario_.isRunning()) return "start"; // that has closed the game
    return format("step %.2f", random_.between(0.05, 0.8));
}

/// Some games are played by dragging one thing onto another, a little aside, or to a place where nothing can
/// be touched. What has moved the game when it was dragged is dragged more often, and to about the same
/// place.
std::string Wanderer::dragInGame()
{
    auto habitOf = [this](const TouchTargets::Target& target) -> Habit& {
        return habits_["drag " + target.path];
    };
    double sum = 0;
    bool hasMoved = false;
    std::vector<double> sums;
    for (const auto& target : targets_.all()) {
        const Habit& habit = habitOf(target);
        bool closes = target.path.find("close") != std::string::npos;
        sums.push_back(sum += closes ? 0 : (1 + 20.0 * habit.requests) / (habit.touches + 1));
        hasMoved |= 20 * habit.requests > habit.touches;
    }
    if (sum == 0 || !random_.chance(hasMoved ? 0.7 : 0.3)) return "";
    auto drawn = std::ranges::upper_bound(sums, random_.real() * sum) - sums.begin();
    const auto& dragged = targets_.all().at(static_cast<size_t>(drawn));
    std::string name = scenarioName(scenario_, *dragged.node);
    if (name.empty()) return "";
    latest_ = &habitOf(dragged);
    ++latest_->touches;
    latest_->way = drawWay(dragged.place);
    return format("drag %s %.0f %.0f", name.c_str(), latest_->way.x, latest_->way.y);
}

/// For something that lies here.
Vec2 Wanderer::drawWay(Vec2 from)
{
    auto aside = [this](double far) {
        return Vec2{static_cast<float>(random_.between(-far, far)),
                    static_cast<float>(random_.between(-far, far))};
    };
    if (latest_->usefulWay != Vec2{} && random_.chance(0.5)) return latest_->usefulWay + aside(200);
    if (random_.chance(0.3)) return aside(200);
    if (random_.chance(0.3)) {
        const auto& all = targets_.all();
        return all[static_cast<size_t>(random_.whole(0, std::ssize(all) - 1))].place - from;
    }
    Rect screen = Screen::bounds();
    return Vec2{screen.x + static_cast<float>(random_.between(0, screen.width)),
                screen.y + static_cast<float>(random_.between(0, screen.height))} -
           from;
}

std::string Wanderer::link()
{
    static constexpr const char* kLinks[] = {"gift_welcome", "gift_daily", "gift_carnival", "bonus_thanks",
                                             "gift_unknown"};
    return std::string("link ") + kLinks[random_.whole(0, std::size(kLinks) - 1)];
}

std::string Wanderer::drawFrame()
{
    return "draw";
}

// --- What goes wrong ---

/// Something that the client has sent before.
std::string Wanderer::command()
{
    const auto& known = watch_.commands();
    if (known.empty()) return "login";
    return std::next(known.begin(), random_.whole(0, static_cast<int64_t>(known.size()) - 1))->first;
}

std::string Wanderer::line()
{
    isUp_ = !isUp_;
    return isUp_ ? "line up" : "line down";
}

std::string Wanderer::silence()
{
    return "silence " + command();
}

std::string Wanderer::late()
{
    return format("late %s %.1f", command().c_str(), random_.between(0.1, 20));
}

std::string Wanderer::twice()
{
    return "twice " + command();
}

std::string Wanderer::refuse()
{
    std::string refused = command();
    if (isLogin(refused)) return R"(refuse reconnect {"multi_user":1})";
    if (refused != "batch_spin") return "refuse " + refused + R"( {"error":"refused"})";
    return "refuse batch_spin " + std::string(random_.chance(0.5) ? R"({"list":[{"cs_error":1}]})"
                                                                  : R"({"list":[{"out_of_coins":1}]})");
}

std::string Wanderer::incomplete()
{
    std::string answered = command();
    return isLogin(answered) ? "" : "refuse " + answered + " {}";
}

std::string Wanderer::spoil()
{
    std::string answered = command();
    return isLogin(answered) || isLoyal_
               ? ""
               : format("spoil %s %d", answered.c_str(), static_cast<int>(random_.whole(1, 99'999)));
}

std::string Wanderer::strangePush()
{
    std::string pushed = command();
    bool isAnswer = isLogin(pushed) || pushed == "batch_spin" || pushed == "collect_coins";
    return isAnswer ? "" : "push " + pushed + " {}";
}

std::string Wanderer::serverRestart()
{
    return "restart";
}

std::string Wanderer::advertFault()
{
    static constexpr const char* kOutcomes[] = {"fail", "silent", "none"};
    return std::string("advert ") + kOutcomes[random_.whole(0, std::size(kOutcomes) - 1)];
}

std::string Wanderer::packageFault()
{
    if (!isBare_) return "";
    auto& asked = scenario_.resources().shelf().asked;
    if (asked.empty()) return "";
    std::string pack = ResourceShelf::packOf(asked[random_.whole(0, static_cast<int64_t>(asked.size()) - 1)]);
    static constexpr const char* kFaults[] = {"slow", "broken", "missing", "forged"};
    return pack.empty() ? "" : "package " + pack + " " + kFaults[random_.whole(0, std::size(kFaults) - 1)];
}
