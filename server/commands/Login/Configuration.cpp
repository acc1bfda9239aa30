#include "server/Command.h"

namespace {

/// Settings that can change without a new build. Which there are depends on the name of the file.
Value getJsonConfig(Call& call)
{
    return {{"file_name", call.fields["file_name"].text()},
            {"content", {{"Notice", Value::list({"FB", "NT"})}}}};
}

const Command configurationCommands[] = {
    {"get_json_config", getJsonConfig, Command::Open},
};

} // namespace
