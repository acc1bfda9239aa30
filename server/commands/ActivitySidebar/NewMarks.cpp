#include "server/Command.h"

namespace {

/// What the player has opened: for each flag and type, the run of the event in which he did, or 1. The flag
/// of an event is its id.
Value runOf(Call& call, const std::string& flag, const std::string& type)
{
    bool isPerSeason = type == "s1" || type == "s3";
    double id = Value(flag).toNumber(0);
    Value state = isPerSeason && id > 0 && id < 1e9 ? call.activity(static_cast<int>(id)) : Value();
    return state["start_ts"].number(1);
}

void tellMarks(Call& call, const Value& reply)
{
    Value marks = Value::table();
    for (const auto& [flag, types] : call.player().of("pop_up_new").fields()) {
        Value cleared = Value::table();
        for (const auto& [type, run] : types.fields())
            if (run == runOf(call, flag.toText(), type.toText())) cleared.set(type, 1);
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
    marks[flag].set(type, runOf(call, flag, type));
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
