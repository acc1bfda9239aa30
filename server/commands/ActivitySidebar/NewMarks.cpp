#include "rules/BingoAndPainting/PaintingRules.h"
#include "server/Command.h"
#include "server/commands/Collection/CardSeason.h"

#include <algorithm>
#include <map>

namespace {

using Runs = std::vector<Calendar::Run>;

/// When the feature's present season began; 1 for a feature without seasons. The flag of an event is its id,
/// but for two.
double seasonStart(Call& call, const Runs& runs, const std::string& flag)
{
    static const std::map<std::string, int> kNamedEvents = {{"bingo_painting", PaintingRules::kPainting},
                                                            {"buckback", 9001}};
    if (flag == "card") return static_cast<double>(CardSeason(call.now()).start());
    auto named = kNamedEvents.find(flag);
    double id = named == kNamedEvents.end() ? Value(flag).toNumber(0) : named->second;
    auto run = std::ranges::find(runs, id, &Calendar::Run::id);
    return run == runs.end() ? 1 : static_cast<double>(run->start);
}

/// What the player has opened: for each flag and type, the season in which he did, or 1.
double seasonOf(Call& call, const Runs& runs, const std::string& flag, const std::string& type)
{
    return type == "s1" || type == "s3" ? seasonStart(call, runs, flag) : 1;
}

void tellMarks(Call& call, const Value& reply)
{
    Runs runs = call.server.calendar.runsAt(call.now());
    Value marks = Value::table();
    for (const auto& [flag, types] : call.player().of("pop_up_new").fields()) {
        Value cleared = Value::table();
        for (const auto& [type, season] : types.fields())
            if (season == seasonOf(call, runs, flag.toText(), type.toText())) cleared.set(type, 1);
        if (!cleared.empty()) marks.set(flag, cleared);
    }
    reply.set("pop_up_new", marks);
}

Value setPopUpNewInfo(Call& call)
{
    constexpr size_t kLongestFlag = 40, kMostFlags = 500;
    std::string flag = call.fields["name"].text(), type = call.fields["type"].text();
    Value marks = call.player().of("pop_up_new");
    bool isType = type.size() == 2 && type >= "s1" && type <= "s4";
    if (!isType || flag.empty() || flag.size() > kLongestFlag || marks.count() >= kMostFlags)
        return call.refuse("no_mark");
    if (!marks[flag].isTable()) marks.set(flag, Value::table());
    marks[flag].set(type, seasonOf(call, call.server.calendar.runsAt(call.now()), flag, type));
    Value reply = Value::table();
    tellMarks(call, reply);
    return reply;
}

/// With a new programme, the marks of new runs return.
void marksAtKeepalive(Call& call, const Value& reply)
{
    if (reply.has("daily_config")) tellMarks(call, reply);
}

const Addition newMarkAdditions[] = {{"login", tellMarks}, {"keepalive", marksAtKeepalive}};
const Command newMarkCommand("set_pop_up_new_info", setPopUpNewInfo);

} // namespace
