#include "tools/scenario/LostFields.h"

#include "engine/core/CallStack.h"
#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "server/LocalNetwork.h"
#include "src/Model/DataCenter.h"

#include <cstdio>
#include <utility>

namespace {

constexpr double kTimeToStore = 0.1; // until the client has surely dealt with a message
constexpr double kTimeToBlame = 1;   // a field that goes later went for another reason

bool hasFewerFields(const Value& before, const Value& after)
{
    if (!after.isTable()) return false;
    for (const auto& [key, field] : before.fields())
        if (!after.has(key)) return true;
    return false;
}

/// The function that called the data store. One without a name is told by its address, for addr2line.
std::string writer()
{
    std::string caller;
    bool isStore = false;
    for (const std::string& line : split(CallStack::now(), '\n')) {
        if (std::exchange(isStore, line.find(" DataCenter::") != line.npos) && !isStore) return line;
        caller = line;
    }
    return caller;
}

} // namespace

LostFields::LostFields(LocalNetwork& network)
{
    network.meddle = [this, earlier = network.meddle](const std::string& command, const Value& reply) {
        report();
        watch(); // the store is a new one after each start of the client
        return replies_.tell(command, earlier ? earlier(command, reply) : reply);
    };
}

void LostFields::watch()
{
    DataCenter::setWatcher(
        [this](const char*, const std::string& path, const Value& before, const Value& after) {
            if (hasFewerFields(before, after)) writers_[path] = writer();
        });
}

void LostFields::report()
{
    if (!DataCenter::get("user.user_id")) return;
    std::map<std::string, std::string> losses; // fields by command and table
    std::erase_if(replies_.leftOut, [&](const SparseReplies::LeftOut& field) {
        double age = Clock::now() - field.time;
        if (age < kTimeToStore) return false;
        size_t dot = field.path.rfind('.');
        bool isLost = !DataCenter::roots().at("user." + field.path).exists();
        if (isLost)
            losses[field.command + ": " + field.path.substr(0, dot)] += " " + field.path.substr(dot + 1);
        return isLost || age > kTimeToBlame;
    });
    for (const auto& [place, fields] : losses) {
        std::string path = "user." + place.substr(place.find(' ') + 1);
        while (!writers_.contains(path) && path.find('.') != path.npos) path.resize(path.rfind('.'));
        const char* unseen = "a write that the data store did not see";
        printf("%s lost%s, by %s\n", place.c_str(), fields.c_str(),
               writers_.contains(path) ? writers_[path].c_str() : unseen);
    }
}
