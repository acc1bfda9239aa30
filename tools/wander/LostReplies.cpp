/*
 * Plays a scenario once to find the first tap that makes the server pay for each granting command.
 * Then it plays the scenario again from the start for each such tap, loses the reply to that
 * command and repeats the tap. An error in the second answer to the same command counts as a
 * refusal. Each replay has a `Scenario` of its own, so one lost reply does not affect the next.
 */
#include "tools/wander/LostReplies.h"

#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "server/Command.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

#include <cstdio>
#include <set>
#include <stdexcept>

namespace {

using Lines = std::vector<std::string>;
/// The line of a tap, and the command with which the server pays for it.
using Place = std::pair<size_t, std::string>;

void play(Scenario& scenario, const std::string& line)
{
    // Both passes leave out the same lines, so an index found in the first still fits the second.
    if (!line.starts_with("picture") && !line.starts_with("carry")) scenario.playLine(line);
}

/// The first tap for each command.
std::vector<Place> placesOf(const Lines& lines)
{
    Scenario scenario(Files::temporaryFolder("lost_replies"));
    std::string paid;
    scenario.server().network().meddle = [&paid](const std::string& command, const Value& fields) {
        const Command* known = Command::find(command);
        // A command that is answered with an error has paid nothing. When one line brings several
        // grants, the last is kept.
        if (known && known->kind == Command::Grants && !fields.has("error")) paid = command;
        return fields;
    };
    std::vector<Place> places;
    std::set<std::string> seen;
    for (size_t line = 0; line < lines.size(); ++line) {
        paid.clear();
        play(scenario, lines[line]);
        // The insertion comes last: a command that was paid on another kind of line stays open for
        // a later tap.
        if (lines[line].starts_with("tap ") && !paid.empty() && seen.insert(paid).second)
            places.emplace_back(line, paid);
    }
    return places;
}

/// What the server says against the second tap; empty when it pays, or is not asked.
std::string refusalAt(const Place& place, const Lines& lines)
{
    constexpr double kUntilKnown = 30; // seconds
    const auto& [line, command] = place;
    Scenario scenario(Files::temporaryFolder("lost_replies"));
    for (size_t earlier = 0; earlier < line; ++earlier) play(scenario, lines[earlier]);
    // Only now, so that earlier replies to the same command still arrive.
    scenario.server().network().silence(command);
    play(scenario, lines[line]);
    scenario.step(kUntilKnown);

    std::string refusal;
    // Set after the first tap and the wait, so it hears only what the second tap brings.
    scenario.server().network().meddle = [&](const std::string& answered, const Value& fields) {
        if (answered == command && fields.has("error")) refusal = fields["error"].toText();
        return fields;
    };
    try {
        play(scenario, lines[line]);
    } catch (const std::exception&) {
        return ""; // the button has gone
    }
    scenario.step(1);
    return refusal;
}

} // namespace

bool LostReplies::playScenario(const std::string& file)
{
    auto text = Files::readPath(file);
    if (!text) throw std::runtime_error("there is no file " + file);
    Lines lines;
    for (const std::string& line : split(*text, '\n')) lines.push_back(trim(line));
    bool isFine = true;
    for (const Place& place : placesOf(lines)) {
        std::string refusal = refusalAt(place, lines);
        if (refusal.empty()) continue;
        isFine = false;
        fprintf(stderr, "%s:%zu: %s\n    after a lost reply, the server refuses %s: %s\n", file.c_str(),
                place.first + 1, lines[place.first].c_str(), place.second.c_str(), refusal.c_str());
    }
    return isFine;
}
