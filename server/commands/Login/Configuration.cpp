#include "server/Command.h"
#include "server/Days.h"

namespace {

/// The keys of the events center's notices. Of the game's pages elsewhere, each day invites to one.
Value noticesOn(int64_t day)
{
    constexpr const char* kPages[] = {"FUF", "FUI", "DRW", "FUT"};
    return Value::list({"FB", "NT", "SF", kPages[day % std::ssize(kPages)]});
}

/// Settings that can change without a new build. Which there are depends on the name of the file.
Value getJsonConfig(Call& call)
{
    return {{"file_name", call.fields["file_name"].text()},
            {"content", {{"Notice", noticesOn(Days::of(call.now()))}}}};
}

const Command configurationCommands[] = {
    {"get_json_config", getJsonConfig, Command::Open},
};

} // namespace
