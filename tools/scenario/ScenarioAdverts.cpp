/*
 * Scripts how the next advert ends, whether the player is offered adverts and how many coins count
 * as lost, and checks how loud the music is. The steps register during static initialization,
 * before a scenario can be played. The outcome goes to the advert simulator, while offers and lost
 * coins are edits of the server's player, which wait for the first new player when there is none
 * yet.
 */
#include "platform/sdk/AdvertSimulator.h"
#include "server/commands/Advantisement/Adverts.h"
#include "src/HControllers/AudioControl.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

#include <algorithm>
#include <map>
#include <stdexcept>

namespace {

void setAdvertOutcome(Scenario&, Scenario::Line& line)
{
    using enum AdvertSimulator::Outcome;
    static const std::map<std::string, AdvertSimulator::Outcome> outcomes = {
        {"succeed", Succeed}, {"fail", Fail}, {"cancel", Cancel},
        {"silent", Silent},   {"late", Late}, {"none", None}};
    auto outcome = outcomes.find(line.word());
    if (outcome == outcomes.end()) throw std::runtime_error("no advert ends so");
    AdvertSimulator::setNextOutcome(outcome->second);
}

void allowAdverts(Scenario& scenario, Scenario::Line& line)
{
    // A new player gets the type Never from ScenarioServer::begin(), and an edit that waited for
    // him runs after that, so this type wins.
    auto type = line.empty() ? AdUserType::On : static_cast<AdUserType>(line.number());
    scenario.server().change([type](Player& player) { Adverts::setUserType(player, type); });
}

void expectMusicVolume(Scenario& scenario, Scenario::Line& line)
{
    scenario.client();
    auto& audio = AudioControl::getInstance();
    auto music = audio.getCurMusicParams();
    auto playing = Sound::shared().playing();
    // Music that is set but whose file is not among the playing sounds counts as 0, so `volume 0`
    // also holds in silence. The comparison below is exact, without a tolerance.
    bool isHeard = music && std::ranges::count(playing, music->audioFile) > 0;
    double volume = isHeard ? audio.getVolume().value_or(0) : 0;
    if (volume != line.number()) throw std::runtime_error("it is " + std::to_string(volume));
}

const bool advertSteps = [] {
    Scenario::addStep(
        "advert",
        "advert OUTCOME: the next advert shows no placeholder, and ends so: succeed, fail, cancel, "
        "silent (the game is not told), late (it succeeds, and the game is told later), or none (there is no "
        "video)",
        setAdvertOutcome);
    Scenario::addStep("adverts",
                      "adverts [TYPE]: the player is offered adverts, or has this advert user type",
                      allowAdverts);
    Scenario::addStep("lost", "lost COINS: the server counts so many as lost in the latest spins",
                      [](Scenario& scenario, Scenario::Line& line) {
                          // The number is read now, since the edit may run when the line is long
                          // gone.
                          scenario.server().change([coins = line.number()](Player& player) {
                              player.of("adverts").set("lost", coins);
                          });
                      });
    Scenario::addExpectation("volume", "volume NUMBER: at which the music is heard, 0 to 1",
                             expectMusicVolume);
    return true;
}();

} // namespace
