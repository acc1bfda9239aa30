/*
 * Invents disturbances for a scenario, each as one line of text such as "late login 3.5". The
 * constructor lists the makers in whims_, and most of them aim at a command that the client has
 * already sent. An empty string means that no fault came of the draw. note() reads a step back and
 * tells the watch what to expect, so the step words there have to match those made here.
 */
#include "tools/wander/Faults.h"

#include "engine/core/Text.h"
#include "tools/scenario/LocalResources.h"
#include "tools/scenario/Scenario.h"
#include "tools/wander/Watch.h"

namespace {

/// Their replies say who plays. No server would leave that out.
bool isLogin(const std::string& command)
{
    return command == "login" || command == "reconnect";
}

} // namespace

Faults::Faults(Random& random, Scenario& scenario, Watch& watch)
    : random_(random), scenario_(scenario), watch_(watch),
      whims_({{10, [this] { return line(); }},
              {5, [this] { return "silence " + command(); }},
              {5, [this] { return format("late %s %.1f", command().c_str(), random_.between(0.1, 20)); }},
              {5, [this] { return "twice " + command(); }},
              {5, [this] { return refuse(); }},
              {3, [this] { return incomplete(); }},
              {2, [this] { return strangePush(); }},
              {1, [] { return "restart"; }},
              {3, [this] { return package(); }},
              {2, [this] { return spoil(); }},
              {2, [this] { return advert(); }}})
{
}

void Faults::note(const std::string& step)
{
    auto words = split(step, ' ');
    // The first group names its command as the second word, and the watch is told whether the
    // reply is spoiled. The second group disturbs the client as a whole.
    const std::string& word = words.front();
    if (word == "silence" || word == "late" || word == "twice" || word == "refuse" || word == "spoil")
        watch_.disturbNext(words[1], word == "spoil");
    else if (word == "line" || word == "restart" || word == "push" || word == "coins")
        watch_.disturb();
}

/// Something that the client has sent before.
std::string Faults::command()
{
    const auto& known = watch_.commands();
    // Before anything has been sent, the login is the one command to aim at.
    if (known.empty()) return "login";
    return std::next(known.begin(), random_.whole(0, static_cast<int64_t>(known.size()) - 1))->first;
}

std::string Faults::line()
{
    // The state flips on each call, so a lost line comes back with the next one.
    isUp_ = !isUp_;
    return isUp_ ? "line up" : "line down";
}

std::string Faults::refuse()
{
    std::string refused = command();
    // Either login command is refused as a reconnect, with a reason of its own.
    if (isLogin(refused)) return R"(refuse reconnect {"multi_user":1})";
    if (refused != "batch_spin") return "refuse " + refused + R"( {"error":"refused"})";
    // This command reports its errors inside a list, with one entry here, so the general form of
    // refusal is not used for it.
    return "refuse batch_spin " + std::string(random_.chance(0.5) ? R"({"list":[{"cs_error":1}]})"
                                                                  : R"({"list":[{"out_of_coins":1}]})");
}

std::string Faults::incomplete()
{
    std::string answered = command();
    // An empty reply to a login would leave out who plays, so logins are passed over.
    return isLogin(answered) ? "" : "refuse " + answered + " {}";
}

std::string Faults::spoil()
{
    std::string answered = command();
    return isLogin(answered) || !spoilsReplies
               ? ""
               : format("spoil %s %d", answered.c_str(), static_cast<int>(random_.whole(1, 99'999)));
}

std::string Faults::strangePush()
{
    std::string pushed = command();
    // These are left out because a push of them would pass for an answer.
    bool isAnswer = isLogin(pushed) || pushed == "batch_spin" || pushed == "collect_coins";
    return isAnswer ? "" : "push " + pushed + " {}";
}

std::string Faults::advert()
{
    static constexpr const char* kOutcomes[] = {"fail", "silent", "none"};
    return std::string("advert ") + kOutcomes[random_.whole(0, std::size(kOutcomes) - 1)];
}

std::string Faults::package()
{
    if (!hasPackages) return "";
    auto& asked = scenario_.resources().shelf().asked;
    // The draw below needs at least one resource that has been asked for. One that belongs to no
    // pack gives no fault either.
    if (asked.empty()) return "";
    std::string pack = ResourceShelf::packOf(asked[random_.whole(0, static_cast<int64_t>(asked.size()) - 1)]);
    static constexpr const char* kFaults[] = {"slow", "broken", "missing", "forged"};
    return pack.empty() ? "" : "package " + pack + " " + kFaults[random_.whole(0, std::size(kFaults) - 1)];
}
