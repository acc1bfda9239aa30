/*
 * Adds the script steps that prepare the device, write the client's data and imitate links and
 * sign-ins, with one expectation that reads the data back. Each takes its arguments from the line
 * and passes them to a shared object, so nothing is kept here. The tables are filled during static
 * initialisation.
 */
#include "engine/core/Json.h"
#include "engine/io/Store.h"
#include "platform/Device.h"
#include "platform/sdk/SdkSimulator.h"
#include "platform/sdk/SignInSimulator.h"
#include "src/Model/DataCenter.h"
#include "src/Ports/DeepLink.h"
#include "tools/Matching.h"
#include "tools/Scenario.h"

#include <stdexcept>

// Compares only what is wanted: {"a": 1} is matched by {"a": 1, "b": 2}, but not the other way
// round. Nested tables follow the same rule, and an empty wanted table accepts any table. Other
// values must be the same.
bool matches(const Value& found, const Value& wanted)
{
    if (!wanted.isTable()) return found.sameAs(wanted);
    if (!found.isTable()) return false;
    for (const auto& [key, value] : wanted.fields())
        if (!matches(found[key], value)) return false;
    return true;
}

namespace {

void expectData(Scenario&, Scenario::Line& line)
{
    std::string path = line.word();
    Value wanted = line.value();
    Value found = DataCenter::roots().at(path);
    if (!matches(found, wanted))
        throw std::runtime_error("there is " + (found.exists() ? json::write(found) : "nothing"));
}

const bool dataSteps = [] {
    const auto add = Scenario::addStep;
    add("device", "device NAME: the device profile; before start",
        [](Scenario&, Scenario::Line& line) { Device::shared().use(line.word()); });
    add("store", "store KEY VALUE: a value in the device's own store; before start",
        [](Scenario&, Scenario::Line& line) {
            // The key is taken first in a statement of its own, because value uses up the rest of
            // the line and argument order is not fixed.
            std::string key = line.word();
            Store::shared().set(key, line.value());
        });
    add("set", "set PATH VALUE: writes to the data store", [](Scenario&, Scenario::Line& line) {
        std::string path = line.word();
        DataCenter::set(path, line.value());
    });
    add("merge", "merge PATH VALUE: merges into a table of the data store",
        [](Scenario&, Scenario::Line& line) {
            std::string path = line.word();
            DataCenter::mergeAt(path, line.value());
        });
    add("link", "link TEXT: a link opens the game, as \"gift_welcome\"",
        [](Scenario& s, Scenario::Line& line) {
            // The reply is laid ready before anyone asks for it. A running client is made to look
            // at once; otherwise the reply waits until the game asks for it.
            SdkSimulator::of(Sdk::Kind::Attribution).setReplyOnce("takeDeepLink", line.word());
            if (s.isRunning()) Ports::DeepLink::tryCheckOut();
        });
    add("account", "account PLATFORM ID: the player is signed in there (fb, google, apple, samsung)",
        [](Scenario&, Scenario::Line& line) {
            std::string platform = line.word();
            SignInSimulator::signIn(platform, line.word());
        });
    Scenario::addExpectation("data", "data PATH VALUE: of a table, at least these entries; null is missing",
                             expectData);
    return true;
}();

} // namespace
