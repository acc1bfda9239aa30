#include "src/Themes/GrimvaleScenery/Characters.h"

#include "engine/core/Random.h"

#include <utility>

namespace grimvale {

namespace {

constexpr double kHillFade = 2, kSkinFade = 0.4;

using Mix = std::pair<const char*, const char*>;
const std::vector<Mix> kMixes[] = {
    {{"idle", "anticipation"}, {"anticipation", "action"}, {"action", "idle"}},
    {{"idle", "anticipation1"},
     {"idle", "anticipation2"},
     {"anticipation1", "idle"},
     {"anticipation2", "idle"},
     {"idle", "action1"},
     {"idle", "action2"},
     {"action1", "action2"},
     {"action2", "action1"},
     {"action1", "idle"},
     {"action2", "idle"}},
};

/// What follows an action of the second character.
const char* other(const std::string& action)
{
    return action == "action1" ? "action2" : "action1";
}

} // namespace

Characters::Characters(const SceneryHost& host)
    : SceneryPart(host), root_(host.part("wolf_node")), hill_(root_.need("bg1"))
{
    hill_.setOpacity(255);
    make(1);
    make(2);
    schedule(2, "action1");
    schedule(1, "action");
}

void Characters::make(int index)
{
    Figure& made = figure(index);
    Value config = host_.config("wolf_logo_config")[index];
    Node& place = root_.need("wolf" + std::to_string(index));
    made.animations = config["anim_config"];
    made.glow = place.need("node_special");
    std::string idle = made.animations["idle"].text();
    made.normal = host_.playLoop(config["spine_path_normal_key"].text().c_str(), idle.c_str(),
                                 place.need("node_normal"));
    made.special = host_.playLoop(config["spine_path_special_key"].text().c_str(), idle.c_str(), *made.glow);
    for (const auto& skeleton : {made.normal, made.special})
        for (const auto& [from, to] : kMixes[index - 1])
            skeleton->setMix(made.animations[from].text(), made.animations[to].text(), 0.2);
    made.normal->onEnd([this, index, idle](const std::string& ended) {
        if (ended != idle) figure(index).status = "idle";
    });
    made.glow->setOpacity(0);
}

void Characters::play(int index, const std::string& status, bool show_skin)
{
    Figure& played = figure(index);
    std::string before = std::exchange(played.status, status), role = status;
    if (index == 2 && status == "anticipation")
        role = before == "action2" ? "anticipation2" : "anticipation1";
    for (const auto& skeleton : {played.normal, played.special}) {
        skeleton->play(played.animations[role].text(), false);
        skeleton->queue(played.animations["idle"].text(), true);
    }
    played.glow->stopAll();
    if (!show_skin) return played.glow->run(fadeTo(kSkinFade, 0));
    double shown = host_.config("special_type_delay").number() - 0.5;
    played.glow->run(fadeTo(kSkinFade, 255));
    played.glow->run(sequence(delay(shown), fadeTo(kSkinFade, 0)));
}

void Characters::playAnticipation(bool show_skin)
{
    play(1, "anticipation", show_skin);
    play(2, "anticipation", show_skin);
}

// --- Now and then they do something ---

void Characters::schedule(int index, const std::string& action)
{
    auto extra = static_cast<double>(Random::shared().whole(1, index == 1 ? 6 : 5));
    actWhenCalm(index, action, (index == 1 ? 24 : 17) + extra);
}

void Characters::actWhenCalm(int index, const std::string& action, double wait)
{
    auto act = [this, index, action] {
        if (figure(index).status == "anticipation") return actWhenCalm(index, action, 5);
        play(index, action, false);
        schedule(index, index == 1 ? action : other(action));
    };
    root_.stop(index);
    root_.run(sequence(delay(wait), call(act)), index);
}

// --- Free games ---

void Characters::setFreeSceneShowState(bool animated)
{
    fade(hill_, hill_.opacity(), 0, kHillFade, animated);
}

void Characters::setFreeSceneHideState()
{
    hill_.run(fadeTo(kHillFade, 255));
}

} // namespace grimvale
